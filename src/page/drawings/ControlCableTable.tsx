import type { ElectricalScheme } from '../../core/refrigeration/electrical.ts';
import { num } from '../../core/text/numbers.ts';
import table from '../kit/table.module.css';
import { timesText } from './feederTable.ts';

/** The control cables of a panel, a row for each line. */
export function ControlCableTable({ scheme }: { scheme: Pick<ElectricalScheme, 'control'> }) {
  return (
    <table className={table.table}>
      <thead>
        <tr>
          <th>Линия</th>
          <th>Куда</th>
          <th>Кабель</th>
          <th className={table.number}>Длина, м</th>
          <th>Назначение</th>
        </tr>
      </thead>
      <tbody>
        {scheme.control.map(({ tag, to, mark, cores, mm2, lengthM, count, purpose }) => (
          <tr key={tag}>
            <td>{tag}</td>
            <td>{to}</td>
            <td>
              {mark} {cores}×{num(mm2, 2)}
            </td>
            <td className={table.number}>
              {num(lengthM)}
              {timesText(count)}
            </td>
            <td>{purpose}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}
