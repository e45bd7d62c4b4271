import type { ReactNode } from 'react';
import styles from './SubHeading.module.css';

export interface SubHeadingProps {
  title: string;
  /** Stands quietly behind the title. */
  about?: string | undefined;
  /** Stands at the right end. */
  action?: ReactNode;
}

/** The heading of a few fields inside a section. */
export function SubHeading({ title, about, action }: SubHeadingProps) {
  return (
    <div className={styles.line}>
      <h4>
        {title}
        {about && <small> · {about}</small>}
      </h4>
      {action}
    </div>
  );
}
