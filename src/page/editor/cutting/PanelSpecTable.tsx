import type { PanelSpecRow } from '../../../core/construction/panels/panelSpec.ts';
import { num, numFixed, sumOf } from '../../../core/text/numbers.ts';
import { classes } from '../../kit/classes.ts';
import table from '../../kit/table.module.css';
import styles from './PanelsScreen.module.css';

/** Panels as one orders them. */
export function PanelSpecTable({ rows }: { rows: readonly PanelSpecRow[] }) {
  const total = (figure: (row: PanelSpecRow) => number) => sumOf(rows.map(figure));
  return (
    <div className={styles.frame}>
      <table className={classes(table.table, styles.spec)}>
        <thead>
          <tr>
            <th>Панель</th>
            <th>Наполнитель</th>
            <th className={table.number}>Толщина, мм</th>
            <th className={table.number}>Длина, мм</th>
            <th className={table.number}>Ширина, мм</th>
            <th className={table.number}>Кол-во</th>
            <th className={table.number}>Площадь, м²</th>
            <th>Примечание</th>
          </tr>
        </thead>
        <tbody>
          {rows.map((row) => {
            const { kind, filler, thicknessMm, lengthMm, widthMm, qty, full, areaM2, note } = row;
            return (
              <tr
                key={[kind, filler, thicknessMm, lengthMm, widthMm, note].join()}
                className={full ? undefined : styles.sawn}
              >
                <td>{kind}</td>
                <td>{filler}</td>
                <td className={table.number}>{thicknessMm}</td>
                <td className={table.number}>{lengthMm}</td>
                <td className={table.number}>{widthMm}</td>
                <td className={table.number}>{num(qty)}</td>
                <td className={table.number}>{numFixed(areaM2)}</td>
                <td>{note}</td>
              </tr>
            );
          })}
        </tbody>
        <tfoot>
          <tr>
            <td colSpan={5}>Итого</td>
            <td className={table.number}>{num(total(({ qty }) => qty))}</td>
            <td className={table.number}>{numFixed(total(({ areaM2 }) => areaM2))}</td>
            <td />
          </tr>
        </tfoot>
      </table>
    </div>
  );
}
