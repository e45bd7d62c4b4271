import type { Footing } from '../../../core/construction/ground/footings.ts';
import { num, numFixed } from '../../../core/text/numbers.ts';
import { DataTable } from '../../kit/DataTable.tsx';
import styles from './BuildResults.module.css';

export function FootingTable({ footings }: { footings: readonly Footing[] }) {
  return (
    <div className={styles.frame}>
      <DataTable
        head={[
          'Марка',
          'Шт',
          'Подошва, м',
          'Подколонник, м',
          'Глубина, м',
          'Бетон, м³/шт',
          'Арм., кг/шт',
          'Проверка',
        ]}
        align="lrrrrrrl"
        rows={footings.map(
          ({ mark, qty, B, hPlate, bColumn, depth, concreteM3, rebarKg, pressure, uplift, tilt }) => [
            mark,
            qty,
            [numFixed(B, 1), numFixed(B, 1), numFixed(hPlate)].join('×'),
            [numFixed(bColumn, 1), numFixed(bColumn, 1)].join('×'),
            numFixed(depth),
            numFixed(concreteM3),
            num(rebarKg),
            [pressure, uplift, tilt].filter((text) => text !== undefined).join('; '),
          ],
        )}
      />
    </div>
  );
}
