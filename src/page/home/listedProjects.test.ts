/*
 * Checks the list functions on five fixed projects that pass through `listedProject`, as those of
 * the folder do. Their ages follow the order of creation, so the expected results also show how
 * ties are settled.
 */
import { expect, it } from 'vitest';
import type { ProjectListItem } from '../../store/records.ts';
import {
  countStatuses,
  findProjects,
  groupProjects,
  listedProject,
  powerText,
  type SortId,
  saleText,
  sortProjects,
  uniqueName,
} from './listedProjects.ts';

let saved = 0;

/** Each is newer than the one before. */
function project(name: string, more: Partial<ProjectListItem> & { q0Kw?: number } = {}) {
  const texts = { customer: '', engineer: '', status: '', city: '', kpNumber: '' };
  const { q0Kw, ...rest } = more;
  // Without `q0Kw` the digest is left out entirely, which covers projects whose power is unknown.
  const digest = q0Kw === undefined ? {} : { digest: { q0Kw, plan: { rooms: [] } } as never };
  return listedProject({
    name,
    file: `2026/1/${name}.nivalocalc.json`,
    modified: ++saved,
    size: 1,
    chambers: 1,
    ...texts,
    ...digest,
    ...rest,
  });
}
const namesOf = (projects: readonly { name: string }[]) => projects.map(({ name }) => name);

const PROJECTS = [
  project('Склад 10 · Кубань', { city: 'Краснодар', status: 'Сдан', q0Kw: 5 }),
  project('Склад 9 · Кубань', { city: 'Анапа', status: 'Архив', q0Kw: 40 }),
  project('Ёлка', { customer: 'ООО «Склад»', status: 'Расчёт', kpNumber: '17' }),
  project('Цех', { city: 'Анапа' }),
  project('Цех', { q0Kw: 5 }),
];

it.each([
  ['кубань склад', '', ['Склад 9 · Кубань', 'Склад 10 · Кубань']],
  ['елка склад', '', ['Ёлка']],
  [' 17 ', '', ['Ёлка']],
  ['№ 17', '', ['Ёлка']],
  ['№17', '', ['Ёлка']],
  ['', 'Без статуса', ['Цех', 'Цех']],
  ['кубань', 'Архив', ['Склад 9 · Кубань']],
  ['кубань ель', '', []],
])('finds "%s" of status "%s"', (search, status, names) => {
  expect(namesOf(findProjects(sortProjects(PROJECTS, 'name'), search, status))).toEqual(names);
});

// The numbers are positions in `PROJECTS`, where a higher one is newer. By "q0", 40 kW (1) leads,
// the two with 5 kW follow as 4 and 0, and those without power count as 0 and come last.
it.each<[SortId, number[]]>([
  ['modified', [4, 3, 2, 1, 0]],
  ['name', [2, 1, 0, 4, 3]],
  ['city', [4, 2, 3, 1, 0]],
  ['q0', [1, 4, 0, 3, 2]],
  ['sale', [4, 3, 2, 1, 0]],
])('sorts by %s, the newest of equal ones first', (sort, order) => {
  // `indexOf` compares objects, not names, so the two called "Цех" stay distinct.
  expect(sortProjects(PROJECTS, sort).map((one) => PROJECTS.indexOf(one))).toEqual(order);
});

it('groups every project, also one with a status of its own', () => {
  const titles = (by: 'city' | 'status') =>
    groupProjects(PROJECTS, by).map(({ title, projects }) => `${title} ${projects.length}`);
  expect(titles('city')).toEqual(['Анапа 2', 'Город не указан 2', 'Краснодар 1']);
  // "Архив" is not among the known statuses and therefore comes even after "Без статуса".
  expect(titles('status')).toEqual(['Расчёт 1', 'Сдан 1', 'Без статуса 2', 'Архив 1']);
  expect(countStatuses(PROJECTS).at(-1)).toEqual({ status: 'Архив', count: 1 });
});

it('gives a copy a name of its own', () => {
  expect(uniqueName('Склад (копия)', ['Склад'])).toBe('Склад (копия)');
  // Case is ignored when names are compared, so "(2)" counts as taken and 3 is next.
  expect(uniqueName('Склад (копия)', ['Склад (копия)', 'склад (копия) (2)'])).toBe('Склад (копия) (3)');
});

it('writes power and price shortly', () => {
  const texts = [
    powerText(99.96),
    powerText(7.25),
    powerText(1234.5),
    saleText(999_600, {}),
    saleText(1_250_000, { country: 'KZ' }),
    saleText(1_250_000, { country: 'KZ', currency: 'EUR' }),
  ];
  // Rounding comes after the unit is chosen: 999 600 is below a million and becomes "1 000 тыс.",
  // not "1 млн". Non-breaking spaces are replaced to keep the expected texts readable.
  expect(texts.map((text) => text.replaceAll('\u00a0', ' '))).toEqual([
    '100',
    '7,3',
    '1 235',
    '1 000 тыс. ₽',
    '1,3 млн ₸',
    '1,3 млн €',
  ]);
});
