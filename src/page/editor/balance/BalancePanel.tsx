import { otherMethodBalance } from '../../../core/loads/projectLoads.ts';
import { balanceOf } from '../../../core/project/derived.ts';
import type { CalcMethod, LoadId } from '../../../core/records.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { classes } from '../../kit/classes.ts';
import { Note } from '../../kit/Note.tsx';
import { pageState } from '../../kit/pageState.ts';
import table from '../../kit/table.module.css';
import type { EditorProps } from '../editor.ts';
import styles from './BalancePanel.module.css';
import { BalanceRows } from './BalanceRows.tsx';
import { capacityLines, pctToCurrent } from './balanceTexts.ts';
import { METHOD_LABELS, useCompareTbal } from './methods.ts';
import { TbalSystems } from './TbalSystems.tsx';

const SHORT_LABELS: Readonly<Record<CalcMethod, string>> = { modern: 'Совр.', tbal: 'TBAL' };

/** The item whose formula is open, in whatever room. */
const openItem = pageState<LoadId | undefined>(undefined);

/** The refrigerating capacity that the open room needs, and what makes it. */
export function BalancePanel({ editor }: EditorProps) {
  const { project, room } = editor;
  const { input, name } = room;
  const [isCompared] = useCompareTbal();
  const opened = openItem.use();
  const balance = balanceOf(project, room.id);
  const other = isCompared ? otherMethodBalance(input) : undefined;
  const cooled = isCooled(input);
  const largest = Math.max(0.001, ...balance.loads.map(({ kw }) => Math.abs(kw)));

  const count = (id: LoadId, on: boolean) =>
    editor.editRoom((stored) => {
      const others = stored.disabled.filter((one) => one !== id);
      stored.disabled = on ? others : [...others, id];
    });

  return (
    <>
      {!cooled && (
        <Note kind="warn">
          Помещение без холода: баланс ниже — справочный, в итог склада, оборудование и смету не входит.
        </Note>
      )}
      <p className={styles.total}>
        <span>Требуемая холодопроизводительность · {name}</span>
        <b>{cooled ? `${numFixed(balance.q0)} кВт` : '—'}</b>
      </p>
      {capacityLines(balance, input).map((line) => (
        <p key={line} className={styles.line}>
          {line}
        </p>
      ))}
      {other && (
        <p className={styles.line}>
          {METHOD_LABELS[other.method]}: {numFixed(other.q0)} кВт ({pctToCurrent(balance.q0, other.q0)})
        </p>
      )}
      <table className={classes(table.table, styles.loads)}>
        <thead>
          <tr>
            <th aria-label="Учитывать" />
            <th>Статья</th>
            <th aria-label="Доля" />
            <th className={table.number}>кВт</th>
            {other && <th className={table.number}>{SHORT_LABELS[other.method]}</th>}
          </tr>
        </thead>
        <tbody>
          {balance.loads.map((item) => (
            <BalanceRows
              key={item.id}
              item={item}
              isCounted={!input.disabled.includes(item.id)}
              onCount={(on) => count(item.id, on)}
              share={Math.abs(item.kw) / largest}
              otherKw={other && (other.loads.find(({ id }) => id === item.id)?.kw ?? 0)}
              open={opened === item.id}
              onOpen={(open) => openItem.set(open ? item.id : undefined)}
            />
          ))}
        </tbody>
      </table>
      <Note>
        Нажмите на статью, чтобы увидеть формулу.
        {balance.loads.some(({ credit }) => credit) &&
          ' Статьи со знаком минус (штриховка) — тепло уходит к более холодным: через ограждения, двери, на отогрев холодного продукта. Они уменьшают суточный баланс, но не пик смены, и суточный баланс не опускается ниже дня без работы.'}
        {other &&
          ' Серый столбец — та же камера по другой методике; оранжевым выделены расхождения больше 5 %.'}
      </Note>
      {other && <TbalSystems q0Kw={balance.q0} tRoom={input.room.tRoom} tOutside={input.climate.tOutside} />}
    </>
  );
}
