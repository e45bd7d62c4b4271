import type { ReactNode, Ref } from 'react';
import styles from './TableScreen.module.css';

/** Sections of fields and tables in the place of a picture. */
export function TableScreen({ ref, children }: { ref?: Ref<HTMLDivElement>; children: ReactNode }) {
  return (
    <div ref={ref} className={styles.screen}>
      {children}
    </div>
  );
}
