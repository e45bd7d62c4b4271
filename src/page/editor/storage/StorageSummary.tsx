import { isCooled } from '../../../core/room/purpose.ts';
import { placesText, storageLayout } from '../../../core/storage/storage.ts';
import { numFixed, sumOf } from '../../../core/text/numbers.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import table from '../../kit/table.module.css';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';
import styles from './Storage.module.css';

/** How every cooled room of the object stores its goods, and how much they hold together. */
export function StorageSummary({ editor }: EditorProps) {
  const rows = editor.rooms
    .filter(({ input }) => isCooled(input))
    .map(({ id, name, input }) => ({ id, name, input, layout: storageLayout(input) }));
  const capacity = sumOf(rows.map(({ layout }) => layout?.capacityKg ?? 0));
  const stored = sumOf(
    rows.filter(({ layout }) => layout).map(({ input }) => input.products[0]?.storedMass ?? 0),
  );
  return (
    <FieldSection title={translate('storage.summary')}>
      {rows.length === 0 ? (
        <Note>{translate('storage.noCooled')}</Note>
      ) : (
        <table className={table.table}>
          <thead>
            <tr>
              <th className={styles.room}>{translate('storage.col.room')}</th>
              <th>{translate('storage.col.kind')}</th>
              <th className={table.number}>{translate('storage.col.cap')}</th>
            </tr>
          </thead>
          <tbody>
            {rows.map(({ id, name, layout }) => (
              <tr key={id}>
                <td>
                  <LinkButton onClick={() => editor.selectRoom(id)}>{name}</LinkButton>
                </td>
                <td>
                  {layout ? (
                    <>
                      {layout.title}
                      <small className={styles.count}>{placesText(layout)}</small>
                    </>
                  ) : (
                    <span className={styles.unset}>{translate('storage.unset')}</span>
                  )}
                </td>
                <td className={table.number}>{layout ? tonnes(layout.capacityKg) : '—'}</td>
              </tr>
            ))}
          </tbody>
          {rows.length > 1 && capacity > 0 && (
            <tfoot>
              <tr>
                <td colSpan={2}>{translate('storage.total')}</td>
                <td className={table.number}>{tonnes(capacity)}</td>
              </tr>
            </tfoot>
          )}
        </table>
      )}
      {capacity > 0 && <Note>{translate('storage.stored', { t: tonnes(stored) })}</Note>}
      <Note>{translate('storage.pick')}</Note>
    </FieldSection>
  );
}

function tonnes(kg: number): string {
  return numFixed(kg / 1000, 1);
}
