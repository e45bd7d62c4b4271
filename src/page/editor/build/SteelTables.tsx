import type { LoadRow, MemberRow } from '../../../core/construction/steelTables.ts';
import { int, numFixed } from '../../../core/text/numbers.ts';
import table from '../../kit/table.module.css';
import styles from './BuildResults.module.css';

export function MemberTable({ members }: { members: readonly MemberRow[] }) {
  return (
    <div className={styles.frame}>
      <table className={table.table}>
        <thead>
          <tr>
            <th>Элемент</th>
            <th>Сечение</th>
            <th className={table.number}>L, м</th>
            <th className={table.number}>Кол.</th>
            <th className={table.number}>Масса, кг</th>
            <th>Усилие</th>
          </tr>
        </thead>
        <tbody>
          {members.map(({ role, section, length, qty, massKg, force, use }) => (
            <tr key={role}>
              <td>{role}</td>
              <td>{section}</td>
              <td className={table.number}>{length > 0 && numFixed(length)}</td>
              <td className={table.number}>{qty}</td>
              <td className={table.number}>{int(massKg)}</td>
              <td>
                {force}
                {use !== undefined && ` · ${int(use * 100)} %`}
              </td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}

export function LoadTable({ loads }: { loads: readonly LoadRow[] }) {
  return (
    <div className={styles.frame}>
      <table className={table.table}>
        <thead>
          <tr>
            <th>Нагрузка</th>
            <th className={table.number}>Норм.</th>
            <th className={table.number}>Расч.</th>
            <th>Примечание</th>
          </tr>
        </thead>
        <tbody>
          {loads.map(({ name, normative, design, note }) => (
            <tr key={name}>
              <td>{name}</td>
              <td className={table.number}>{numFixed(normative)}</td>
              <td className={table.number}>{numFixed(design)}</td>
              <td>{note}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
