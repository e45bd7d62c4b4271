import type { ReactNode } from 'react';
import styles from './table.module.css';

export interface DataTableProps {
  head: readonly string[];
  /** A letter for each column: "l" for words, "r" for figures. */
  align: string;
  rows: readonly (readonly ReactNode[])[];
}

/** A dense table that is only read. */
export function DataTable({ head, align, rows }: DataTableProps) {
  const look = (column: number) => (align[column] === 'r' ? styles.number : undefined);
  return (
    <table className={styles.table}>
      <thead>
        <tr>
          {head.map((title, i) => (
            <th key={title} className={look(i)}>
              {title}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map((cells, row) => (
          <tr key={row}>
            {cells.map((cell, i) => (
              <td key={i} className={look(i)}>
                {cell}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}
