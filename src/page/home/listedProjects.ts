// The projects of the folder as the home shows them: found, sorted and grouped.
import { readDigest } from '../../core/project/digest.ts';
import { PROJECT_STATUSES } from '../../core/project/file/projectFile.ts';
import type { ProjectDigest } from '../../core/records.ts';
import { int, num } from '../../core/text/numbers.ts';
import { currencySignOf, type RegionChoice } from '../../core/text/region.ts';
import { searchKey } from '../../core/text/words.ts';
import type { ProjectListItem } from '../../store/records.ts';

export interface ListedProject extends Omit<ProjectListItem, 'digest'> {
  digest?: ProjectDigest | undefined;
  /** All that the search looks through. */
  searched: string;
}

export function listedProject(item: ProjectListItem): ListedProject {
  const { name, customer, city, engineer, kpNumber, file } = item;
  const searched = searchKey([name, customer, city, engineer, kpNumber && `№${kpNumber}`, file].join(' '));
  return { ...item, digest: readDigest(item.digest), searched };
}

// ---------------------------------------------------------------- order

export type SortId = 'modified' | 'name' | 'city' | 'q0' | 'sale';

interface ProjectSort {
  id: SortId;
  title: string;
  /** What the projects are sorted by: the smallest comes first. */
  key: (project: ListedProject) => string | number;
}

const newestFirst = ({ modified }: ListedProject) => -modified;

export const PROJECT_SORTS: readonly ProjectSort[] = [
  { id: 'modified', title: 'по дате изменения', key: newestFirst },
  { id: 'name', title: 'по названию', key: ({ name }) => name },
  { id: 'city', title: 'по городу', key: ({ city }) => city },
  { id: 'q0', title: 'по холоду, кВт', key: ({ digest }) => -(digest?.q0Kw ?? 0) },
  { id: 'sale', title: 'по цене', key: ({ digest }) => -(digest?.saleGross ?? 0) },
];

const alphabet = new Intl.Collator('ru', { numeric: true });

/** The projects in the chosen order. Among equal ones the newest comes first. */
export function sortProjects(projects: readonly ListedProject[], id: SortId): ListedProject[] {
  const { key } = PROJECT_SORTS.find((sort) => sort.id === id)!;
  const compare = (a: ListedProject, b: ListedProject) => {
    const [left, right] = [key(a), key(b)];
    if (typeof left === 'number' && typeof right === 'number') return left - right;
    return alphabet.compare(String(left), String(right));
  };
  return projects.toSorted((a, b) => compare(a, b) || newestFirst(a) - newestFirst(b));
}

// ---------------------------------------------------------------- search and groups

export const NO_STATUS = 'Без статуса';

export function statusOf({ status }: Pick<ListedProject, 'status'>): string {
  return status || NO_STATUS;
}

/** The projects in which every word of the search occurs somewhere. An empty status stands for all of them. */
export function findProjects(
  projects: readonly ListedProject[],
  search: string,
  status: string,
): readonly ListedProject[] {
  const words = searchKey(search).split(/\s+/).filter(Boolean);
  if (words.length === 0 && status === '') return projects;
  return projects.filter(
    (project) =>
      (status === '' || statusOf(project) === status) &&
      words.every((word) => project.searched.includes(word)),
  );
}

export const GROUPINGS = [
  { id: 'none', title: 'Без групп' },
  { id: 'city', title: 'По городу' },
  { id: 'status', title: 'По статусу' },
] as const;
export type Grouping = (typeof GROUPINGS)[number]['id'];

export interface ProjectGroup {
  /** "" for the only group of an ungrouped list. */
  title: string;
  projects: readonly ListedProject[];
}

export function groupProjects(projects: readonly ListedProject[], by: Grouping): ProjectGroup[] {
  if (by === 'none') return [{ title: '', projects }];
  const isByCity = by === 'city';
  const groups = Map.groupBy(projects, (project) =>
    isByCity ? project.city || 'Город не указан' : statusOf(project),
  );
  const titles = isByCity ? [...groups.keys()].sort(alphabet.compare) : inStatusOrder(groups.keys());
  return titles.map((title) => ({ title, projects: groups.get(title)! }));
}

/** The statuses that occur, with the number of their projects. */
export function countStatuses(projects: readonly ListedProject[]): { status: string; count: number }[] {
  const groups = Map.groupBy(projects, statusOf);
  return inStatusOrder(groups.keys()).map((status) => ({ status, count: groups.get(status)!.length }));
}

/** The statuses in their order. Those that only files edited elsewhere have come last. */
function inStatusOrder(statuses: Iterable<string>): string[] {
  const order = [...PROJECT_STATUSES, NO_STATUS];
  const placeOf = (status: string) => (order.includes(status) ? order.indexOf(status) : order.length);
  return [...statuses].sort((a, b) => placeOf(a) - placeOf(b) || alphabet.compare(a, b));
}

// ---------------------------------------------------------------- texts

/** The name itself, else with the first number from 2 that no project of the list has. */
export function uniqueName(name: string, taken: readonly string[]): string {
  const base = name.trim();
  const keys = new Set(taken.map((other) => other.trim().toLowerCase()));
  let free = base;
  for (let n = 2; keys.has(free.toLowerCase()); n++) free = `${base} (${n})`;
  return free;
}

/** A power in kW, without the unit. */
export function powerText(q0Kw: number): string {
  return num(q0Kw, q0Kw < 100 ? 1 : 0);
}

/** "1,3 млн ₽", "640 тыс. ₽", in the money of the project. */
export function saleText(saleGross: number, project: RegionChoice): string {
  const sum = saleGross >= 1e6 ? `${num(saleGross / 1e6, 1)} млн` : `${int(saleGross / 1000)} тыс.`;
  return `${sum} ${currencySignOf(project)}`;
}
