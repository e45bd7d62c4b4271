/*
 * Draws projects as table rows from one list of column descriptions. Head and rows both walk
 * `PROJECT_COLUMNS`, so a column added there appears in both, and the group rows of `ProjectsList`
 * take their span from its length. A row is empty until `useNear` reports it near, but its `tr` is
 * there from the start for the arrow keys.
 */
import { type ComponentProps, memo, type ReactNode } from 'react';
import { fmtRelative, fmtWhen } from '../../core/text/dates.ts';
import { classes } from '../kit/classes.ts';
import table from '../kit/table.module.css';
import { tip } from '../kit/tip.ts';
import { useNear } from '../kit/useNear.ts';
import { type ListedProject, powerText, saleText } from './listedProjects.ts';
import styles from './ProjectsTable.module.css';
import type { ProjectItemProps } from './ProjectTile.tsx';
import { StatusBadge } from './StatusBadge.tsx';

interface Column {
  /**
   * Also the React key of the head cell and of each row's cell, so two columns must not share a
   * title.
   */
  title: string;
  width?: string;
  isNumber?: true;
  /** A small window leaves it out: the names have to be read. */
  isRare?: true;
  /**
   * An empty string, false or undefined leaves the cell blank, but React would print a bare 0.
   * That is why the chambers column turns 0 into ''.
   */
  cell: (project: ListedProject, isOpen: boolean) => ReactNode;
  /** What the pointer is told over the cell. */
  hint?: (project: ListedProject) => string;
}

/** The project takes the width that the others leave. */
export const PROJECT_COLUMNS: readonly Column[] = [
  {
    title: 'Проект',
    cell: ({ name }, isOpen) => (
      <div className={styles.name}>
        <strong {...tip(name)}>{name}</strong>
        {isOpen && <span> · открыт</span>}
      </div>
    ),
  },
  { title: 'Город', width: '11%', cell: ({ city }) => city },
  { title: 'Заказчик', width: '15%', cell: ({ customer }) => customer },
  {
    title: 'Статус',
    width: '124px',
    // A project without a status gets a dash here, whereas the tile asks `statusOf` for one.
    cell: ({ status }) => (status ? <StatusBadge status={status} /> : '—'),
  },
  { title: 'КП №', width: '68px', isRare: true, cell: ({ kpNumber }) => kpNumber },
  { title: 'Пом.', width: '52px', isNumber: true, isRare: true, cell: ({ chambers }) => chambers || '' },
  { title: 'кВт', width: '64px', isNumber: true, cell: ({ digest }) => digest && powerText(digest.q0Kw) },
  {
    title: 'Цена с НДС',
    width: '100px',
    isNumber: true,
    // Gives false when there is no price, which React draws as nothing; a price of 0 still reaches
    // `saleText`.
    cell: (project) => project.digest?.saleGross !== undefined && saleText(project.digest.saleGross, project),
  },
  {
    title: 'Изменён',
    width: '108px',
    isNumber: true,
    cell: ({ modified }) => fmtRelative(modified),
    hint: ({ modified }) => fmtWhen(modified),
  },
];

/** `children` are bodies of `ProjectRow`s. */
export function ProjectsTable({ children, ...rest }: ComponentProps<'table'>) {
  // The class comes after the spread, so a `className` from the caller is overridden, while the
  // grid role and the handlers of `ProjectsList` reach the table.
  return (
    <table {...rest} className={classes(table.table, styles.table)}>
      <thead>
        <tr>
          {PROJECT_COLUMNS.map((column) => (
            <th key={column.title} style={{ width: column.width }} className={looksOf(column)}>
              {column.title}
            </th>
          ))}
        </tr>
      </thead>
      {children}
    </table>
  );
}

/**
 * Must carry the same `data-file`, `tabIndex` and aria attributes as the tile, because
 * `ProjectsList` handles presses and keys for both views with the same code.
 */
export const ProjectRow = memo(function ProjectRow(props: ProjectItemProps) {
  const { project, atOnce, isOpen, isSelected, isBusy, isEntry } = props;
  const { ref, near } = useNear<HTMLTableRowElement>(atOnce);
  return (
    <tr
      ref={ref}
      className={styles.row}
      data-file={project.file}
      tabIndex={isEntry ? 0 : -1}
      aria-label={project.name}
      aria-selected={isSelected}
      aria-busy={isBusy || undefined}
    >
      {near &&
        PROJECT_COLUMNS.map((column) => (
          <td key={column.title} className={looksOf(column)} {...(column.hint && tip(column.hint(project)))}>
            {column.cell(project, isOpen)}
          </td>
        ))}
    </tr>
  );
});

/**
 * Used for head and body cells alike, so that a rare column gets its class in both and the cells
 * stay under their titles.
 */
function looksOf({ isNumber, isRare }: Column): string {
  return classes(isNumber && table.number, isRare && styles.rare);
}
