import { type ComponentProps, memo } from 'react';
import { fmtRelative, fmtWhen } from '../../core/text/dates.ts';
import { classes } from '../kit/classes.ts';
import table from '../kit/table.module.css';
import { tip } from '../kit/tip.ts';
import { useNear } from '../kit/useNear.ts';
import { powerText, saleText } from './listedProjects.ts';
import styles from './ProjectsTable.module.css';
import type { ProjectItemProps } from './ProjectTile.tsx';
import { StatusBadge } from './StatusBadge.tsx';

/** The project takes the width that the others leave. */
export const PROJECT_COLUMNS: readonly { title: string; width?: string; isNumber?: true }[] = [
  { title: 'Проект' },
  { title: 'Город', width: '11%' },
  { title: 'Заказчик', width: '15%' },
  { title: 'Статус', width: '124px' },
  { title: 'КП №', width: '68px' },
  { title: 'Пом.', width: '52px', isNumber: true },
  { title: 'кВт', width: '64px', isNumber: true },
  { title: 'Цена с НДС', width: '100px', isNumber: true },
  { title: 'Изменён', width: '108px', isNumber: true },
];

/** `children` are bodies of `ProjectRow`s. */
export function ProjectsTable({ children, ...rest }: ComponentProps<'table'>) {
  return (
    <table {...rest} className={classes(table.table, styles.table)}>
      <thead>
        <tr>
          {PROJECT_COLUMNS.map(({ title, width, isNumber }) => (
            <th key={title} style={{ width }} className={isNumber && table.number}>
              {title}
            </th>
          ))}
        </tr>
      </thead>
      {children}
    </table>
  );
}

export const ProjectRow = memo(function ProjectRow(props: ProjectItemProps) {
  const { project, atOnce, isOpen, isSelected, isBusy, isEntry } = props;
  const { name, city, customer, status, kpNumber, chambers, modified, digest } = project;
  const { ref, near } = useNear<HTMLTableRowElement>(atOnce);
  return (
    <tr
      ref={ref}
      className={styles.row}
      data-file={project.file}
      tabIndex={isEntry ? 0 : -1}
      aria-label={name}
      aria-selected={isSelected}
      aria-busy={isBusy || undefined}
    >
      {near && (
        <>
          <td>
            <div className={styles.name}>
              <strong {...tip(name)}>{name}</strong>
              {isOpen && <span> · открыт</span>}
            </div>
          </td>
          <td>{city}</td>
          <td>{customer}</td>
          <td>{status ? <StatusBadge status={status} /> : '—'}</td>
          <td>{kpNumber}</td>
          <td className={table.number}>{chambers || ''}</td>
          <td className={table.number}>{digest && powerText(digest.q0Kw)}</td>
          <td className={table.number}>
            {digest?.saleGross !== undefined && saleText(digest.saleGross, project)}
          </td>
          <td className={table.number} {...tip(fmtWhen(modified))}>
            {fmtRelative(modified)}
          </td>
        </>
      )}
    </tr>
  );
});
