import { type Partition, partitionsOf, setPartitionOff } from '../../../core/plan/wallOwnership.ts';
import { restoreSurface, surfaceName } from '../../../core/project/edits/deletes.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { Button, LinkButton } from '../../kit/Button.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import table from '../../kit/table.module.css';
import { tip } from '../../kit/tip.ts';
import type { EditorProps } from '../editor.ts';
import styles from './PanelsScreen.module.css';

/** Walls between two rooms, and the surfaces that were taken out of the cut. */
export function Partitions({ editor }: EditorProps) {
  const partitions = partitionsOf(editor.rooms);
  const removed = editor.rooms.flatMap(({ id, name, input }) =>
    input.existingRoom
      ? []
      : (input.panelsOff ?? []).map((s) => ({ id, s, name, surface: surfaceName(input, s) })),
  );
  if (partitions.length + removed.length === 0) return null;
  return (
    <FieldSection title="Общие стены, перегородки и убранные ограждения">
      {partitions.length > 0 && (
        <>
          <div className={styles.frame}>
            <table className={table.table}>
              <thead>
                <tr>
                  <th>Помещения</th>
                  <th className={table.number}>Общий участок, м</th>
                  <th>Панели</th>
                  <th />
                </tr>
              </thead>
              <tbody>
                {partitions.map((partition) => (
                  <PartitionRow
                    key={`${partition.owner} ${partition.other}`}
                    editor={editor}
                    partition={partition}
                  />
                ))}
              </tbody>
            </table>
          </div>
          <Note>
            Перегородку между частями одного помещения (например, Г-образного коридора из двух
            прямоугольников) уберите здесь: общий участок останется без панелей у обоих, остальная стена — в
            раскрое. В тепловом балансе стены не меняются.
          </Note>
        </>
      )}
      {removed.length > 0 && (
        <>
          <h4 className={styles.heading}>Убраны из раскроя и сметы</h4>
          <ul className={styles.removed}>
            {removed.map(({ id, s, name, surface }) => (
              <li key={`${id} ${s}`}>
                «{name}»: {surface} ·{' '}
                <LinkButton
                  aria-label={`вернуть: «${name}», ${surface}`}
                  onClick={() => {
                    editor.edit((now) => restoreSurface(now, id, s), 'push');
                    editor.notify('Ограждение возвращено в раскрой и смету.');
                  }}
                >
                  вернуть
                </LinkButton>
              </li>
            ))}
          </ul>
        </>
      )}
    </FieldSection>
  );
}

function PartitionRow({ editor, partition }: EditorProps & { partition: Partition }) {
  const { owner, wall, other, lengthM, off, sameHeight } = partition;
  const [first, second] = editor.rooms.filter(({ id }) => id === owner || id === other);
  const builder = editor.rooms.find(({ id }) => id === owner)!;
  const set = (next: boolean) => {
    editor.edit((now) => ({ ...now, chambers: setPartitionOff(now.chambers, owner, other, next) }), 'push');
    editor.notify(
      next
        ? 'Перегородка убрана из раскроя, сметы и КП. Вернуть — Ctrl+Z или «Вернуть перегородку».'
        : 'Перегородка возвращена в раскрой.',
    );
  };
  return (
    <tr className={off ? styles.off : undefined}>
      <td>
        «{first!.name}» — «{second!.name}»
      </td>
      <td className={table.number}>{numFixed(lengthM)}</td>
      <td>
        {off
          ? 'перегородки нет — не в раскрое и смете'
          : `один раз — у «${builder.name}», ${surfaceName(builder.input, wall)}`}
      </td>
      <td className={styles.action}>
        {off && <Button onClick={() => set(false)}>Вернуть перегородку</Button>}
        {!off && sameHeight && <Button onClick={() => set(true)}>Убрать из раскроя</Button>}
        {!off && !sameHeight && (
          <span {...tip('Над низким помещением стена высокого — наружная, без неё нельзя')}>
            разная высота — стена нужна
          </span>
        )}
      </td>
    </tr>
  );
}
