/*
 * Draws the bar above the projects: search field, sort order, kind of view and a reload button.
 * The controls hold no values of their own; `ProjectsHome` keeps them and does the finding and
 * sorting.
 */
import { IconButton } from '../kit/Button.tsx';
import { SelectInput } from '../kit/fields/SelectField.tsx';
import { Segmented } from '../kit/fields/Switches.tsx';
import { TextInput } from '../kit/fields/TextField.tsx';
import { Icon } from '../kit/Icon.tsx';
import { PROJECT_SORTS, type SortId } from './listedProjects.ts';
import type { ProjectsView } from './ProjectsList.tsx';
import styles from './ProjectsTools.module.css';

/**
 * The select wants `value` where the sorts have `id`. Mapped once on loading, since the sorts do
 * not depend on props.
 */
const SORTS = PROJECT_SORTS.map(({ id, title }) => ({ value: id, title }));
/**
 * `as const` keeps the values as the literals of `ProjectsView`; as plain strings they would not
 * fit `onView`.
 */
const VIEWS = [
  { value: 'tiles', title: '▦ Плитки' },
  { value: 'list', title: '☰ Список' },
] as const;

export interface ProjectsToolsProps {
  search: string;
  onSearch: (search: string) => void;
  sort: SortId;
  onSort: (sort: SortId) => void;
  view: ProjectsView;
  /**
   * The home page also writes this choice to the browser storage, which it does not do with the
   * sort order.
   */
  onView: (view: ProjectsView) => void;
  onReload: () => void;
}

/** How the list is searched, sorted and shown. */
export function ProjectsTools(props: ProjectsToolsProps) {
  return (
    <div className={styles.tools}>
      <div className={styles.search}>
        <Icon name="search" />
        <TextInput
          type="search"
          aria-label="Поиск проектов"
          placeholder="Поиск: название, заказчик, город, инженер, № КП"
          autoFocus
          value={props.search}
          onChange={props.onSearch}
        />
      </div>
      <SelectInput
        className={styles.sort}
        aria-label="Сортировка"
        value={props.sort}
        onChange={props.onSort}
        options={SORTS}
      />
      <Segmented label="Вид списка" value={props.view} onChange={props.onView} options={VIEWS} />
      <IconButton
        icon="refresh"
        title="Обновить список: перечитать папку проектов"
        aria-label="Обновить список"
        onClick={props.onReload}
      />
    </div>
  );
}
