/*
 * Draws the side column with two sets of choices, status and grouping, between the buttons handed
 * in as children and the sync button. It keeps no state: the values in force come in as props and
 * each press goes out through a callback.
 */
import type { ReactNode } from 'react';
import { countStatuses, GROUPINGS, type Grouping, type ListedProject } from './listedProjects.ts';
import styles from './ProjectsRail.module.css';
import { SyncButton } from './SyncButton.tsx';

export interface ProjectsRailProps {
  /**
   * The home page passes the whole list here, not the found part, so the counts stay the same
   * while a search or status narrows the list.
   */
  projects: readonly ListedProject[];
  /** The status shown alone, "" for all. */
  status: string;
  /**
   * Pressing the status that is already on sends "", which brings back all projects.
   */
  onStatus: (status: string) => void;
  grouping: Grouping;
  /**
   * Unlike a status, a grouping is not switched off by a second press; the same id is just sent
   * again.
   */
  onGrouping: (grouping: Grouping) => void;
  /** The buttons that lead into a project. */
  children: ReactNode;
}

/** The column beside the list: ways into a project, and what the list shows. */
export function ProjectsRail(props: ProjectsRailProps) {
  const { projects, status, onStatus, grouping, onGrouping, children } = props;
  return (
    <nav className={styles.rail} aria-label="Проекты">
      <div className={styles.ways}>{children}</div>
      <section aria-label="Статус">
        <h2>Статус</h2>
        <Choice title="Все" count={projects.length} on={status === ''} onClick={() => onStatus('')} />
        {countStatuses(projects).map(({ status: one, count }) => (
          <Choice
            key={one}
            title={one}
            count={count}
            on={status === one}
            onClick={() => onStatus(status === one ? '' : one)}
          />
        ))}
      </section>
      <section aria-label="Группы">
        <h2>Группы</h2>
        {GROUPINGS.map(({ id, title }) => (
          <Choice key={id} title={title} on={grouping === id} onClick={() => onGrouping(id)} />
        ))}
      </section>
      <SyncButton />
    </nav>
  );
}

/**
 * A count of 0 is still drawn; only a choice without a count, such as a grouping, has no number.
 */
function Choice(props: { title: string; count?: number; on: boolean; onClick: () => void }) {
  const { title, count, on, onClick } = props;
  return (
    <button type="button" className={styles.choice} aria-pressed={on} onClick={onClick}>
      <span>{title}</span>
      {count !== undefined && <small>{count}</small>}
    </button>
  );
}
