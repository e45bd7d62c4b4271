/*
 * Lists the control lines of a scheme in a table, where each row has to keep its cells in the
 * order of the headings and of the letters in align, and the count follows the length.
 */
import type { ElectricalScheme } from '../../../core/refrigeration/electrical/electrical.ts';
import { num } from '../../../core/text/numbers.ts';
import { DataTable } from '../../kit/DataTable.tsx';
import { timesText } from './feederTable.ts';

/** The control cables of a panel, a row for each line. */
export function ControlCableTable({ scheme }: { scheme: Pick<ElectricalScheme, 'control'> }) {
  return (
    <DataTable
      head={['Линия', 'Куда', 'Кабель', 'Длина, м', 'Назначение']}
      align="lllrl"
      rows={scheme.control.map(({ tag, to, mark, cores, mm2, lengthM, count, purpose }) => [
        tag,
        to,
        `${mark} ${cores}×${num(mm2, 2)}`,
        `${num(lengthM)}${timesText(count)}`,
        purpose,
      ])}
    />
  );
}
