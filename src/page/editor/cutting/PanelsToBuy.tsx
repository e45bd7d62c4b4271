import { mergePanelSpec } from '../../../core/construction/panels/panelSpec.ts';
import { type RoofKitItem, roofKit } from '../../../core/construction/panels/roofKit.ts';
import { num, numFixed, sumOf } from '../../../core/text/numbers.ts';
import { DataTable } from '../../kit/DataTable.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { Note } from '../../kit/Note.tsx';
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
        <DataTable
          head={['Позиция', 'Кол-во', 'Ед.', 'Примечание']}
          align="lrll"
          rows={kit.map(({ name, qty, unit, note }) => [name, num(qty, 2), unit, note])}
        />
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
      <DataTable
        head={['Камера', 'Панелей', 'Площадь, м²', 'Общие стены: чьи панели']}
        align="lrrl"
        rows={entries.map((entry) => [
          entry.chamber.name,
          num(sumOf(entry.layout.spec.map(({ qty }) => qty))),
          numFixed(entry.layout.totalAreaM2, 1),
          sharedWallsText(entry),
        ])}
      />
    </div>
  );
}
