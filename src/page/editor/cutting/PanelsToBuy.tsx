import { mergePanelSpec } from '../../../core/construction/panelSpec.ts';
import { type RoofKitItem, roofKit } from '../../../core/construction/roofKit.ts';
import { num, numFixed, sumOf } from '../../../core/text/numbers.ts';
import { FieldSection } from '../../kit/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import table from '../../kit/table.module.css';
import { PanelSpecTable } from './PanelSpecTable.tsx';
import styles from './PanelsScreen.module.css';
import type { PanelsProps } from './panelsProps.ts';
import { sharedWallsText } from './sharedWallsText.ts';

/** The purchase list of all panels, what else a roof takes, and which room has how much. */
export function PanelsToBuy({ editor, entries, several, pitched }: PanelsProps) {
  const spec = mergePanelSpec(entries.map(({ layout }) => layout.spec));
  const kit = roofKit(entries, editor.project.build);
  const sum = (areas: number[]) => numFixed(sumOf(areas), 1);
  return (
    <FieldSection title={several ? 'Спецификация панелей по складу' : 'Спецификация панелей'}>
      <PanelSpecTable rows={spec} />
      <Note>
        Площадь панелей по закупке {sum(spec.map(({ areaM2 }) => areaM2))} м²: доборные считаются целыми
        панелями, обрезки оплачены. По ширине распила{pitched && ' и подрезке по уклону'} —{' '}
        {sum(spec.map(({ cutAreaM2 }) => cutAreaM2))} м², за вычетом проёмов —{' '}
        {sum(entries.map(({ layout }) => layout.netAreaM2))} м². В КП, смету и монтаж идёт площадь по закупке.
      </Note>
      {kit.length > 0 && <RoofKitTable kit={kit} />}
      {several && <RoomsTable entries={entries} />}
    </FieldSection>
  );
}

function RoofKitTable({ kit }: { kit: readonly RoofKitItem[] }) {
  return (
    <>
      <h4 className={styles.heading}>Комплектация кровли: крепёж и доборные элементы</h4>
      <div className={styles.frame}>
        <table className={table.table}>
          <thead>
            <tr>
              <th>Позиция</th>
              <th className={table.number}>Кол-во</th>
              <th>Ед.</th>
              <th>Примечание</th>
            </tr>
          </thead>
          <tbody>
            {kit.map(({ name, qty, unit, note }) => (
              <tr key={name}>
                <td>{name}</td>
                <td className={table.number}>{num(qty, 2)}</td>
                <td>{unit}</td>
                <td>{note}</td>
              </tr>
            ))}
          </tbody>
        </table>
      </div>
      <Note>
        Для заказа. В смете крепёж и планки входят в строку «Фасонные элементы, крепёж, герметик» (процент от
        стоимости панелей). Длина самореза — по толщине панели, Вельмар: панель + опора до 12,5 мм.
      </Note>
    </>
  );
}

function RoomsTable({ entries }: Pick<PanelsProps, 'entries'>) {
  return (
    <div className={styles.frame}>
      <table className={table.table}>
        <thead>
          <tr>
            <th>Камера</th>
            <th className={table.number}>Панелей</th>
            <th className={table.number}>Площадь, м²</th>
            <th>Общие стены: чьи панели</th>
          </tr>
        </thead>
        <tbody>
          {entries.map((entry) => (
            <tr key={entry.chamber.id}>
              <td>{entry.chamber.name}</td>
              <td className={table.number}>{num(sumOf(entry.layout.spec.map(({ qty }) => qty)))}</td>
              <td className={table.number}>{numFixed(entry.layout.totalAreaM2, 1)}</td>
              <td>{sharedWallsText(entry)}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
