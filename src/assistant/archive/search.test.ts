// What the assistant finds among past proposals.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { DatabaseSync } from 'node:sqlite';
import { expect, it } from 'vitest';
import { recordOf } from '../../../tools/objects/madeUpArchive.ts';
import { modelsOf, openDb, saveExtraction } from './database.ts';
import type { ExtractedDoc, ExtractedUnit } from './record.ts';
import { findSimilar, openKpFile, type SearchInput, searchKp, similarity } from './search.ts';

const ROOM = {
  name: null,
  t_room: null,
  length: 6,
  width: 4,
  height: 3,
  volume_m3: null,
  product: null,
  q0_kw: null,
};
const [UNIT] = recordOf(0).units as [ExtractedUnit];

/** An index of these documents; the name of each has its year in front. */
function indexOf(docs: Record<string, Partial<ExtractedDoc>>): DatabaseSync {
  const db = openDb(':memory:');
  for (const [rel, doc] of Object.entries(docs)) {
    const year = Number(rel.slice(0, 4));
    db.prepare('INSERT INTO files (path, rel, year, text) VALUES (?, ?, ?, ?)').run(
      `/a/${rel}`,
      rel,
      year,
      rel,
    );
    saveExtraction(db, { path: `/a/${rel}`, rel, year }, { ...recordOf(0), ...doc });
  }
  return db;
}

it('keeps one record of a document, with the volume and the models', () => {
  const db = indexOf({ '2024/1': {} });
  const units = [{ ...UNIT, compressor_model: null, title: 'ККБ-1' }];
  const evaporators = [{ title: 'ВО', brand: null, model: 'BS-200', qty: 1, q_kw: 5, price: null }];
  const rooms = [ROOM, { ...ROOM, height: null }, { ...ROOM, volume_m3: 70 }];
  const doc = { ...recordOf(0), units, evaporators, rooms, vat_included: null };
  saveExtraction(db, { path: '/a/2024/1', rel: '2024/1', year: 2024 }, doc);
  expect(modelsOf(doc)).toBe('Bitzer ККБ-1; BS-200 ВО');
  const all = (sql: string) =>
    db
      .prepare(sql)
      .all()
      .flatMap((row) => Object.values(row));
  expect(all('SELECT volume FROM rooms')).toEqual([72, null, 70]);
  expect(all('SELECT count(*), max(vat_included) FROM docs')).toEqual([1, null]);
  expect(all('SELECT models FROM docs_fts')).toEqual(['Bitzer ККБ-1; BS-200 ВО']);
});

const unit = (t_room: number | null, q0_kw: number, refrigerant = 'r404a'): ExtractedUnit => ({
  ...UNIT,
  ...{ t_room, q0_kw, refrigerant },
});
const offers = indexOf({
  '2023/a': { city: 'Орёл', units: [unit(-18, 12), unit(5, 40)] },
  '2025/b': {
    city: 'Тверь',
    units: [unit(null, 10, 'R-404A')],
    rooms: [{ ...ROOM, t_room: -20, product: 'Рыба мороженая' }],
    doc_kind: 'счёт',
  },
  '2024/c': {
    city: 'Тверь',
    customer: 'ООО "Ёлка" NEAR*',
    units: [],
    summary: 'Камера шоковой заморозки для цеха в Казани.',
  },
});

it.each<[SearchInput, string[]]>([
  [{}, ['b', 'c', 'a']],
  [{ query: 'ОРЕЛ' }, ['a']],
  [{ query: 'ёл' }, ['c']],
  [{ query: 'шоковая заморозка' }, ['c']],
  [{ query: 'Казань' }, ['c']],
  [{ query: 'рыбы' }, ['b']], // only its room says so
  [{ query: '") OR NEAR( "* -тверь' }, ['c', 'b']], // "near" is a word, too
  [{ query: 'я, и !' }, ['b', 'c', 'a']],
  [{ t_min: -25, t_max: -15 }, ['b', 'a']],
  [{ t_min: 0, q_max: 20 }, []], // no unit is both
  [{ refrigerant: 'R 404a' }, ['a']],
  [{ year_from: 2024, doc_kind: 'счёт', refrigerant: '' }, ['b']],
  [{ limit: 1 }, ['b']],
])('%j finds %j', (input, names) => {
  const { found, docs } = searchKp(offers, input) as { found: number; docs: { file: string }[] };
  expect([found, docs.map(({ file }) => file.slice(5))]).toEqual([names.length, names]);
});

it('lists what fits several words best before what is newer', () => {
  const sold = (year: number, city: string) =>
    [`${year}/${city}`, { city, summary: 'Склад с холодом' }] as const;
  const many = Array.from({ length: 20 }, (_, i) => sold(2025, `Тверь${i}`));
  const index = indexOf(Object.fromEntries([sold(2021, 'Курск'), sold(2022, 'Курске'), ...many]));
  const { docs } = searchKp(index, { query: 'Курск склад холод', limit: 3 }) as { docs: { year: number }[] };
  expect(docs.map(({ year }) => year)).toEqual([2022, 2021, 2025]);
});

it('finds the products in an index that was made before they could be searched', () => {
  const folder = mkdtempSync(join(tmpdir(), 'kelvora-index-'));
  const file = join(folder, 'index.sqlite');
  const old = openDb(file);
  const rooms = [{ ...ROOM, product: 'Мёд' }];
  saveExtraction(old, { path: '/a/1', rel: '1', year: 2024 }, { ...recordOf(0), rooms });
  old.exec(`CREATE TABLE kept AS SELECT * FROM docs_fts; DROP TABLE docs_fts;
    CREATE VIRTUAL TABLE docs_fts USING fts5(path UNINDEXED, rel, customer, city, object, summary, models);
    INSERT INTO docs_fts SELECT path, rel, customer, city, object, summary, models FROM kept; DROP TABLE kept`);
  old.close();
  for (const time of ['first', 'second']) {
    const db = openDb(file);
    expect([time, searchKp(db, { query: 'мед' }).found]).toEqual([time, 1]);
    expect(searchKp(db, { query: 'Краснодаре' }).found).toBe(1);
    db.close();
  }
  rmSync(folder, { recursive: true });
});

it.each([
  { unit: { t: -18, q: 12, refrigerant: 'R404A', year: 2023 }, score: 1.308 }, // 0,4 + 0,608 + 0,3
  { unit: { t: -20, q: 10, refrigerant: 'r 404a', year: 2026 }, score: 0 },
  { unit: { t: null, q: 0, refrigerant: null, year: null }, score: 3.5 },
  { unit: { t: -20, q: 10, refrigerant: 'R404A', year: 2027 }, score: 0 },
])('$unit is $score away', ({ unit, score }) => {
  const wanted = { t_room: -20, q0_kw: 10, refrigerant: 'R404A' };
  expect(similarity(wanted, unit, 2026)).toBeCloseTo(score, 3);
});

it('lists the most similar units first, with the price of their year', () => {
  const { matches } = findSimilar(offers, { t_room: -20, q0_kw: 10, limit: 2 });
  expect(matches).toMatchObject([
    { file: '2025/b', t_room: -20 },
    { file: '2023/a', q0_kw: 12, price: UNIT.price },
  ]);
});

it('opens documents of the index page by page, and no other file', () => {
  const db = indexOf({ '2024/Йод.txt': {}, '2024/скан.pdf': {} });
  db.prepare("UPDATE files SET text = ?, rel = '2024\\Йод.txt' WHERE rel LIKE '%txt'").run(
    'я'.repeat(65_000),
  );
  db.exec("UPDATE files SET kind = 'scan', text = '' WHERE rel LIKE '%pdf'");
  const pages = [0, 30_000, 60_000, 70_000].map((offset) =>
    openKpFile(db, { file: '2024/Йод.txt'.normalize('NFD'), offset }),
  );
  expect(pages).toMatchObject([
    { file: '2024\\Йод.txt', from: 0, to: 30_000, total: 65_000, more: true },
    { to: 60_000, more: true },
    { to: 65_000, more: false },
    { text: '', more: false },
  ]);
  expect(openKpFile(db, { file: '/a/2024/скан.pdf' })).toMatchObject({ extracted: { city: 'Краснодар' } });
  expect(openKpFile(db, { file: '/etc/passwd' })).toEqual({
    error: expect.stringMatching(/^Файла нет в индексе/),
  });
});
