import type { ReactNode } from 'react';
import styles from './Settings.module.css';

export interface SettingsCardProps {
  title?: string;
  /** What the settings in it do, in one sentence. */
  lead?: string;
  children: ReactNode;
}

export function SettingsCard({ title, lead, children }: SettingsCardProps) {
  return (
    <section className={styles.card} aria-label={title}>
      {(title || lead) && (
        <header>
          {title && <h3>{title}</h3>}
          {lead && <p className={styles.lead}>{lead}</p>}
        </header>
      )}
      {children}
    </section>
  );
}
