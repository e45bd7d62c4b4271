import type { ReactNode } from 'react';
import styles from './FigureCards.module.css';

/** A figure of the program with its name and what it rests on. */
export interface Figure {
  title: string;
  value: string;
  note?: ReactNode;
}

export function FigureCards({ figures }: { figures: readonly Figure[] }) {
  return (
    <dl className={styles.cards}>
      {figures.map(({ title, value, note }) => (
        <div key={title}>
          <dt>{title}</dt>
          <dd>
            <b>{value}</b>
            {note && <small>{note}</small>}
          </dd>
        </div>
      ))}
    </dl>
  );
}
