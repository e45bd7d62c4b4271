// Queries over the database of past objects. It is made elsewhere; here a small one stands in for it.
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync, type SQLInputValue } from 'node:sqlite';
import { afterAll, expect, it } from 'vitest';
import { runTool } from '../tools.ts';
import { archiveStats, openArchive } from './archiveQueries.ts';
import { openPast } from './past.ts';

/**
 * Columns without types: SQLite keeps each value as it was put in, so a number stays a number and
 * a text a text.
 */
const TABLES: Record<string, string> = {
  projects:
    'id, title, date, year, customer, city, outcome, tags, total, vat_pct, q0_kw, t_min, t_max, chambers, brands, refrigerants, final_doc, summary',
  documents: 'id, project_id, rel, kind, date, total, final, latest, note, dup_of',
  sections: 'id, doc_id, title, t_min, t_max, total',
  lines:
    'id, doc_id, project_id, source, category, name, qty, unit, price, sum, year, date, dup, supplier_id',
  equipment:
    'id, doc_id, project_id, section_id, line_id, source, dup, year, type, title, comp_brand, comp_model, comp_type, comp_count, hp, brand, model, refrigerant, q_kw, t0, tk, t_room_min, t_room_max, qty, price',
  chambers:
    'id, project_id, source, name, purpose, t_min, t_max, length, width, height, area_m2, volume_m3, ins_wall_mm, q0_kw, product, product_mass, region, t_out',
  markups: 'project_id, pct, heads, vals',
  invoices: 'project_id, direction, number, date, total, supplier_id',
  suppliers: 'id, name',
  meta: 'key, value',
};

const folder = mkdtempSync(join(tmpdir(), 'kelvora-archive-'));
/**
 * Opened before `archive.sqlite` is there, which does no harm as long as no tool is asked before
 * the tables are filled.
 */
const past = openPast({ indexDir: folder });
afterAll(() => rmSync(folder, { recursive: true }));

const db = new DatabaseSync(join(folder, 'archive.sqlite'));
for (const [table, columns] of Object.entries(TABLES)) db.exec(`CREATE TABLE ${table} (${columns})`);
// The order of the columns matters: `bm25` in `searchArchive` gives its weights 0, 4, 3, 2, 1 by
// position, so `a` counts most and `d` least.
db.exec('CREATE VIRTUAL TABLE search USING fts5(project_id UNINDEXED, a, b, c, d)');
/**
 * An array in a template is joined with commas, so `{ id: 7, name: 'Холод' }` becomes `(id,name)
 * VALUES (?,?)`. Columns that are not named stay NULL, which many of the tests rely on.
 */
const add = (table: string, row: Record<string, SQLInputValue>) => {
  const names = Object.keys(row);
  db.prepare(`INSERT INTO ${table} (${names}) VALUES (${names.map(() => '?')})`).run(...Object.values(row));
};

add('projects', {
  id: '2024-001',
  title: 'Склад 100% мяса',
  date: '2024-05-01',
  year: 2024,
  total: 1000.6,
  final_doc: 1,
});
// The newer object has no final document and an empty customer, for the cases where something is
// not known.
add('projects', {
  id: '2025-019',
  title: 'Овощи',
  date: '2025-02-01',
  year: 2025,
  customer: '',
  outcome: 'кп',
});
// Both objects have a word that «Ёлку» finds, one in the heaviest column and one in the lightest,
// so their order shows the weights at work.
add('search', { project_id: '2024-001', a: 'елкин', b: 'bitzer', c: '', d: '' });
add('search', { project_id: '2025-019', a: 'агро', b: '', c: '', d: 'елка' });
// Only one bound is known here, so the search has to take -18 for both ends of the range.
add('chambers', { id: 1, project_id: '2024-001', t_min: -18 });
add('chambers', { id: 2, project_id: '2025-019', t_min: 0, t_max: 4 });
add('documents', { id: 1, project_id: '2024-001', rel: '2024/ТКП.xlsx', kind: 'offer' });
add('documents', { id: 2, project_id: '2024-001', rel: 'план.dwg', kind: 'drawing' });
// The null stands inside the JSON text and has to come out again as a member of the list.
add('markups', { project_id: '2024-001', pct: 20, heads: '["Цена"]', vals: '[null]' });
add('suppliers', { id: 7, name: 'Холод' });
add('meta', { key: 'built', value: '2026-01-01' });
const UNIT = { doc_id: 1, project_id: '2024-001', source: 'sale', dup: 0, year: 2024, type: 'unit_rack' };
// Zero pieces is a known number and must be kept. The room has only its upper temperature, which
// has to serve as `t_room`.
add('equipment', {
  id: 1,
  line_id: 1,
  ...UNIT,
  title: 'ККБ',
  comp_brand: 'Dorin',
  refrigerant: 'R-404A',
  q_kw: 10,
  t_room_max: -18,
  qty: 0,
  price: 300,
});
// It belongs to the same line as the unit but has neither price nor power, and its type does not
// begin with `unit`, so it is no match for a wanted unit.
add('equipment', {
  id: 2,
  line_id: 1,
  ...UNIT,
  type: 'evaporator',
  title: 'ВО',
  brand: 'LU-VE',
  model: 'F30',
});
// The prices are out of order on purpose: the one in the middle of the list is 300, but the median
// is 200.
for (const [i, price] of [100, 300, 200].entries()) {
  const line = {
    id: i + 1,
    doc_id: 1,
    project_id: '2024-001',
    source: 'cost',
    dup: 0,
    year: 2024,
    date: `2024-0${i + 1}`,
  };
  add('lines', { ...line, name: `Агрегат DORIN Н${i} H1002 ${'я'.repeat(200)}`, price, supplier_id: 7 });
}
// A sale without a year or a supplier, which has to form a group of its own beside the three
// costs.
add('lines', {
  id: 9,
  source: 'sale',
  dup: 0,
  name: 'Агрегат Dorin H1002',
  price: 500,
  project_id: '2025-019',
});

/**
 * The tools answer with JSON as text, so a member that is undefined is gone by the time a test
 * sees it.
 */
const ask = (tool: string, input: object) =>
  JSON.parse(runTool(tool, input, { project: undefined, past, onEdit: () => {} }).content);

// Bounds count as inside: `t_max: -18` finds the room at -18, and 10 to 10 finds the unit of 10
// kW. With -5 as the lowest, the room at -18 drops out and the one from 0 to 4 stays. A `doc_kind`
// does not narrow the search in this database.
it.each([
  [{}, ['2025-019', '2024-001']],
  [{ query: 'АГРО' }, ['2025-019']],
  [{ query: 'Ёлку' }, ['2024-001', '2025-019']], // the first column weighs most
  [{ t_min: -5 }, ['2025-019']],
  [{ t_max: -18 }, ['2024-001']],
  [{ q_min: 10, q_max: 10 }, ['2024-001']],
  [{ refrigerant: 'r-404 a' }, ['2024-001']],
  [{ outcome: 'кп', doc_kind: 'счёт' }, ['2025-019']],
])('objects for %j: %j', (input, ids) => {
  const { found, projects } = ask('search_kp', input);
  expect([found, projects.map(({ project }: { project: string }) => project)]).toEqual([ids.length, ids]);
});

it('leaves out what is not known, but not zeros', () => {
  // The newest object comes first, so the second one is that of 2024.
  const [, old] = ask('search_kp', {}).projects;
  const unit = { type: 'unit_rack', title: 'ККБ', compressor: 'Dorin', refrigerant: 'R-404A', q_kw: 10 };
  expect(old).toEqual({
    ...{
      project: '2024-001',
      title: 'Склад 100% мяса',
      date: '2024-05-01',
      total: 1001,
      file: '2024/ТКП.xlsx',
    },
    units: [
      { ...unit, t_room: -18, qty: 0, price: 300 },
      { type: 'evaporator', title: 'ВО', brand: 'LU-VE F30' },
    ],
  });
});

it('opens an object by its number or a part of its title, in which % is a letter', () => {
  const card = ask('get_kp_project', { project: '100% МЯСА' });
  expect(card).toMatchObject({
    project: { id: '2024-001' },
    final_file: '2024/ТКП.xlsx',
    documents: [{ file: '2024/ТКП.xlsx' }],
    markups: [{ pct: 20, heads: ['Цена'], values: [null] }],
  });
  // Without a final document there are no lines, although one line names this object: the lines
  // are those of the document, not of the object.
  expect(ask('get_kp_project', { project: '2025-019' })).toMatchObject({ final_file: null, lines: [] });
  // With LIKE this would fit «Склад 100% мяса», since % would stand for anything between the two
  // letters.
  expect(ask('get_kp_project', { project: 'с%а' })).toEqual({
    error: 'Нет объекта «с%а». Найдите id через search_kp.',
  });
});

it('ranks past units, and gives prices by years', () => {
  expect(ask('find_similar_kp', { t_room: -18, q0_kw: 10 }).matches).toMatchObject([
    { project: '2024-001', title: 'Склад 100% мяса', unit: 'ККБ', t_room: -18, file: '2024/ТКП.xlsx' },
  ]);
  // The plural in the question has to find the singular in the names.
  const { found, by_year, examples } = ask('price_history', { query: 'агрегаты dorin h1002' });
  expect(found).toBe(4);
  // The price per kW comes from the one line that has a unit: 100 for 10 kW gives 10. The sale has
  // no unit, so that member is missing there.
  expect(by_year).toEqual([
    { source: 'cost', year: 2024, n: 3, median: 200, min: 100, max: 300, median_per_kw: 10 },
    { source: 'sale', year: null, n: 1, median: 500, min: 500, max: 500 },
  ]);
  // The newest line comes first. It is the third one, with the price 200.
  expect(examples[0]).toMatchObject({ date: '2024-03', supplier: 'Холод', price: 200 });
  expect(examples[0].name).toHaveLength(160);
  expect(ask('price_history', { category: 'door' })).toMatchObject({ found: 0, by_year: [] });
  expect(ask('price_history', {}).error).toMatch(/^Задайте query/);
});

it('counts a database that cannot be read as none', () => {
  expect(archiveStats({ indexDir: folder })).toEqual({
    projects: 2,
    lines: 4,
    equipment: 2,
    built: '2026-01-01',
  });
  const broken = join(folder, 'broken');
  mkdirSync(broken);
  // The file is there but is no database, which differs from a missing file: opening it has to
  // fail quietly too.
  writeFileSync(join(broken, 'archive.sqlite'), 'x'.repeat(2000));
  expect([openArchive({ indexDir: broken }), archiveStats({ indexDir: broken })]).toEqual([undefined, null]);
});
