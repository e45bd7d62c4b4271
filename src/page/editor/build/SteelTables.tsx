import { type LoadRow, lengthText, type MemberRow } from '../../../core/construction/steel/steelTables.ts';
import { int, numFixed } from '../../../core/text/numbers.ts';
import { DataTable } from '../../kit/DataTable.tsx';
import styles from './BuildResults.module.css';

export function MemberTable({ members }: { members: readonly MemberRow[] }) {
  return (
    <div className={styles.frame}>
      <DataTable
        head={['Элемент', 'Сечение', 'L, м', 'Кол.', 'Масса, кг', 'Усилие']}
        align="llrrrl"
        rows={members.map((row) => [
          row.role,
          row.section,
          lengthText(row),
          row.qty,
          int(row.massKg),
          [row.force, row.use !== undefined && `${int(row.use * 100)} %`].filter(Boolean).join(' · '),
        ])}
      />
    </div>
  );
}

export function LoadTable({ loads }: { loads: readonly LoadRow[] }) {
  return (
    <div className={styles.frame}>
      <DataTable
        head={['Нагрузка', 'Норм.', 'Расч.', 'Примечание']}
        align="lrrl"
        rows={loads.map(({ name, normative, design, note }) => [
          name,
          numFixed(normative),
          numFixed(design),
          note,
        ])}
      />
    </div>
  );
}
