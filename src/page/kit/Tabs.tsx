import { Tabs as Base } from '@base-ui/react/tabs';
import type { ReactNode } from 'react';
import { classes } from './classes.ts';
import styles from './Tabs.module.css';
import { tip } from './tip.ts';
import { WarnBadge } from './WarnBadge.tsx';

export interface Tab<Id extends string = string> {
  id: Id;
  title: string;
  /** Takes the title's place where the window is narrow. */
  short?: string | undefined;
  /** Place of the tab in the order of work, before the title. */
  number?: number | undefined;
  /** The tooltip. */
  note?: string | undefined;
  /** Warnings waiting there. */
  warn?: number | undefined;
}

export interface TabsProps<Id extends string> {
  label: string;
  tabs: readonly Tab<Id>[];
  on: Id;
  onTab: (id: Id) => void;
  /** `bar`: the tabs of a whole screen; `plain`: those of a part of it. */
  look?: 'bar' | 'plain';
  /** Stands at the right end of the row. */
  children?: ReactNode;
}

/** A row of tabs. What they show is drawn by the caller, wherever it stands. */
export function Tabs<Id extends string>({ label, tabs, on, onTab, look = 'plain', children }: TabsProps<Id>) {
  return (
    <Base.Root className={classes(styles.row, styles[look])} value={on} onValueChange={onTab}>
      <Base.List className={styles.list} aria-label={label}>
        {tabs.map((tab) => (
          <Base.Tab key={tab.id} value={tab.id} className={styles.tab} {...tip(tab.note)}>
            {tab.number !== undefined && <span className={styles.number}>{tab.number}</span>}
            <span className={tab.short ? styles.full : styles.title}>{tab.title}</span>
            {tab.short && <span className={styles.short}>{tab.short}</span>}
            <WarnBadge n={tab.warn ?? 0} />
          </Base.Tab>
        ))}
      </Base.List>
      {children && <div className={styles.end}>{children}</div>}
    </Base.Root>
  );
}

/** The steps inside a side panel; a single one needs no tabs. */
export function StepTabs<Id extends string>(props: Omit<TabsProps<Id>, 'label' | 'look' | 'children'>) {
  return props.tabs.length < 2 ? null : <Tabs {...props} label="Шаги" />;
}
