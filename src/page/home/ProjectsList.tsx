import { type KeyboardEvent, type MouseEvent, useRef } from 'react';
import { useFocusHeir } from '../kit/useFocusHeir.ts';
import type { ListedProject, ProjectGroup } from './listedProjects.ts';
import styles from './ProjectsList.module.css';
import { PROJECT_COLUMNS, ProjectRow, ProjectsTable } from './ProjectsTable.tsx';
import { ProjectTile } from './ProjectTile.tsx';

export type ProjectsView = 'tiles' | 'list';

/** What a tile's buttons do; a double click and Enter open. */
export type ProjectAction = 'open' | 'copy' | 'remove';

export interface ProjectsListProps {
  groups: readonly ProjectGroup[];
  view: ProjectsView;
  /** The file of the open project. */
  openFile: string | undefined;
  selected: string | undefined;
  onSelect: (file: string) => void;
  /** The file being copied or deleted. */
  busy: string | undefined;
  onAction: (action: ProjectAction, file: string) => void;
}

/** Items that are drawn at once: as many as a large window shows. */
const DRAWN_AT_ONCE = 40;

/** The projects as tiles or as a table. One stop of the Tab key; the arrows move inside. */
export function ProjectsList(props: ProjectsListProps) {
  const { groups, view, openFile, selected, onSelect, busy, onAction } = props;
  const all = groups.flatMap(({ projects }) => projects);
  const entry = all.some(({ file }) => file === selected) ? selected : all[0]?.file;
  const first = new Set(all.slice(0, DRAWN_AT_ONCE));
  const item = (project: ListedProject) => ({
    project,
    atOnce: first.has(project),
    isOpen: project.file === openFile,
    isSelected: project.file === selected,
    isBusy: project.file === busy,
    isEntry: project.file === entry,
  });

  const list = useRef<HTMLElement>(null);
  useFocusHeir(list, '[data-file]');

  const press = ({ target }: MouseEvent) => {
    const pressed = target as Element;
    const file = fileAt(pressed);
    if (file === undefined) return;
    const button = pressed.closest<HTMLElement>('[data-do]');
    if (button) onAction(button.dataset.do as ProjectAction, file);
    else onSelect(file);
  };
  const pressTwice = ({ target }: MouseEvent) => {
    const file = fileAt(target as Element);
    if (file !== undefined && !(target as Element).closest('button')) onAction('open', file);
  };
  const pressKey = (event: KeyboardEvent) => {
    const here = event.target as HTMLElement;
    const { file } = here.dataset;
    if (file === undefined) return;
    if (event.key === 'Enter') onAction('open', file);
    const items = [...event.currentTarget.querySelectorAll<HTMLElement>('[data-file]')];
    const next = neighbour(items, items.indexOf(here), event.key);
    if (!next) return;
    event.preventDefault();
    next.focus();
    onSelect(next.dataset.file!);
  };

  const frame = {
    ref: (element: HTMLElement | null) => {
      list.current = element;
    },
    role: 'grid',
    'aria-label': 'Список проектов',
    onClick: press,
    onDoubleClick: pressTwice,
    onKeyDown: pressKey,
  };
  if (view === 'list') {
    return (
      <ProjectsTable {...frame}>
        {groups.map(({ title, projects }) => (
          <tbody key={title}>
            {title && (
              <tr className={styles.groupRow}>
                <th colSpan={PROJECT_COLUMNS.length} scope="rowgroup">
                  {groupTitle(title, projects)}
                </th>
              </tr>
            )}
            {projects.map((project) => (
              <ProjectRow {...item(project)} key={project.file} />
            ))}
          </tbody>
        ))}
      </ProjectsTable>
    );
  }
  // biome-ignore-start lint/a11y/useSemanticElements: tiles flow as the window allows, a table does not
  // biome-ignore-start lint/a11y/useFocusableInteractive: the tiles have the focus
  return (
    <div {...frame}>
      {groups.map(({ title, projects }) => (
        <section key={title} role="rowgroup" aria-label={title || undefined}>
          {title && <h2 className={styles.groupTitle}>{groupTitle(title, projects)}</h2>}
          <div role="row" className={styles.tiles}>
            {projects.map((project) => (
              <ProjectTile {...item(project)} key={project.file} />
            ))}
          </div>
        </section>
      ))}
    </div>
  );
  // biome-ignore-end lint/a11y/useSemanticElements: the tiles end here
  // biome-ignore-end lint/a11y/useFocusableInteractive: the tiles end here
}

function groupTitle(title: string, { length }: readonly ListedProject[]): string {
  return `${title} · ${length}`;
}

function fileAt(element: Element): string | undefined {
  return element.closest<HTMLElement>('[data-file]')?.dataset.file;
}

/** Where an arrow leads from one of the items, as they lie on the screen. */
function neighbour(items: readonly HTMLElement[], from: number, key: string): HTMLElement | undefined {
  switch (key) {
    case 'ArrowLeft':
      return items[from - 1];
    case 'ArrowRight':
      return items[from + 1];
    case 'Home':
      return items[0];
    case 'End':
      return items.at(-1);
    case 'ArrowUp':
      return inNextRow(items.slice(0, from).reverse(), items[from]!);
    case 'ArrowDown':
      return inNextRow(items.slice(from + 1), items[from]!);
    default:
      return undefined;
  }
}

/** The item of the nearest other row that lies closest under or over this one. `following` leads away from it. */
function inNextRow(following: readonly HTMLElement[], here: HTMLElement): HTMLElement | undefined {
  const { left, top } = here.getBoundingClientRect();
  let best: HTMLElement | undefined;
  let rowTop: number | undefined;
  let distance = Number.POSITIVE_INFINITY;
  for (const item of following) {
    const place = item.getBoundingClientRect();
    if (Math.abs(place.top - top) < 1) continue;
    rowTop ??= place.top;
    if (Math.abs(place.top - rowTop) >= 1) break;
    if (Math.abs(place.left - left) < distance) {
      best = item;
      distance = Math.abs(place.left - left);
    }
  }
  return best;
}
