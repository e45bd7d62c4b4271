import { balanceFromCoolers, type CoolerDesign } from '../../../../core/coolers/design.ts';
import { defrostFollowsCooler, fansFollowCooler } from '../../../../core/coolers/settings.ts';
import { balanceMatchesCoolers } from '../../../../core/placement/chamberCoolers.ts';
import type { DefrostInput, FansInput } from '../../../../core/records.ts';
import { decimalText, numFixed } from '../../../../core/text/numbers.ts';
import { lowerFirst } from '../../../../core/text/words.ts';
import { LinkButton } from '../../../kit/Button.tsx';
import { classes } from '../../../kit/classes.ts';
import { FieldSection } from '../../../kit/fields/Field.tsx';
import table from '../../../kit/table.module.css';
import { Remark } from '../../Remark.tsx';
import type { RoomInputProps } from '../../roomInput.ts';
import styles from '../Specification.module.css';

/** The fans and the defrost that the heat balance counts, beside those of the designed coolers. */
export function BalanceByCoolers({ input, dsg, update }: RoomInputProps & { dsg: CoolerDesign }) {
  const { fans, defrost } = input;
  const designed = balanceFromCoolers(dsg);
  const follows = fansFollowCooler(fans) && defrostFollowsCooler(defrost);
  const matches = balanceMatchesCoolers(input, dsg);
  const follow = () =>
    update((changed) => {
      changed.fans.manual = false;
      changed.defrost.manual = false;
    });
  return (
    <FieldSection title="Тепловой баланс">
      <table className={classes(table.table, styles.compare)}>
        <thead>
          <tr>
            <th>Статья</th>
            <th>Сейчас в балансе</th>
            <th>По подбору ВО</th>
          </tr>
        </thead>
        <tbody>
          <tr>
            <td>Вентиляторы ВО</td>
            <td>{fansText(fans)}</td>
            <td>{fansText(designed.fans)}</td>
          </tr>
          <tr>
            <td>Оттайка</td>
            <td>{defrost.enabled ? defrostText(defrost) : 'не учитывается'}</td>
            <td>
              {designed.defrost.enabled
                ? defrostText(designed.defrost)
                : `не нужна: ${lowerFirst(dsg.r.defrost.title)}`}
            </td>
          </tr>
        </tbody>
      </table>
      <Remark kind={matches ? 'ok' : 'warn'}>
        {!matches &&
          `Баланс считает вентиляторы и оттайку иначе, чем подобранные ВО${follows ? '' : ' (заданы вручную)'}. `}
        {matches &&
          (follows
            ? 'Вентиляторы и оттайка идут в баланс по подобранным ВО и пересчитываются сами.'
            : 'Баланс совпадает с подбором ВО (значения заданы вручную). ')}
        {!(matches && follows) && <LinkButton onClick={follow}>Брать из подбора ВО</LinkButton>} Для оттайки
        горячим газом, водой и реверсом в «мощность» записано тепло оттайки, эквивалентное ТЭНам. Править
        вручную — ниже, в разделе «Вентиляторы и оттайка в балансе».
      </Remark>
    </FieldSection>
  );
}

function fansText({ method, percent, count, powerKwEach }: FansInput): string {
  return method === 'percent'
    ? `${decimalText(percent)} % от ΣQ (предварительно)`
    : `${count} × ${numFixed(powerKwEach)} кВт`;
}

function defrostText({ heaterKw, cyclesPerDay, minutesPerCycle, fractionToRoom }: DefrostInput): string {
  return `${numFixed(heaterKw, 1)} кВт × ${decimalText(cyclesPerDay)} × ${decimalText(minutesPerCycle)} мин, доля ${numFixed(fractionToRoom)}`;
}
