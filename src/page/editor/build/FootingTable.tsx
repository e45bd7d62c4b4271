import type { Footing } from '../../../core/construction/footings.ts';
import { num, numFixed } from '../../../core/text/numbers.ts';
import table from '../../kit/table.module.css';
import styles from './BuildResults.module.css';

export function FootingTable({ footings }: { footings: readonly Footing[] }) {
  return (
    <div className={styles.frame}>
      <table className={table.table}>
        <thead>
          <tr>
            <th>Марка</th>
            <th className={table.number}>Шт</th>
            <th className={table.number}>Подошва, м</th>
            <th className={table.number}>Подколонник, м</th>
            <th className={table.number}>Глубина, м</th>
            <th className={table.number}>Бетон, м³/шт</th>
            <th className={table.number}>Арм., кг/шт</th>
            <th>Проверка</th>
          </tr>
        </thead>
        <tbody>
          {footings.map(({ mark, qty, B, hPlate, bColumn, depth, concreteM3, rebarKg, pressure, uplift }) => (
            <tr key={mark}>
              <td>{mark}</td>
              <td className={table.number}>{qty}</td>
              <td className={table.number}>{[numFixed(B, 1), numFixed(B, 1), numFixed(hPlate)].join('×')}</td>
              <td className={table.number}>{[numFixed(bColumn, 1), numFixed(bColumn, 1)].join('×')}</td>
              <td className={table.number}>{numFixed(depth)}</td>
              <td className={table.number}>{numFixed(concreteM3)}</td>
              <td className={table.number}>{num(rebarKg)}</td>
              <td>{uplift ? `${pressure}; ${uplift}` : pressure}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
