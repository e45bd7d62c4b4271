// What the assistant finds in the index of past proposals: documents, units like a wanted one, and their texts.
import type { DatabaseSync, SQLInputValue } from 'node:sqlite';
import { roundTo } from '../../core/text/numbers.ts';
import { stemOf } from '../../core/text/stems.ts';
import { type ArchiveFile, withoutYo } from './database.ts';

/** Characters of a document that the model gets at a time. */
const PAGE = 30_000;

export interface SearchInput {
  query?: string | undefined;
  t_min?: number | undefined;
  t_max?: number | undefined;
  q_min?: number | undefined;
  q_max?: number | undefined;
  refrigerant?: string | undefined;
  year_from?: number | undefined;
  year_to?: number | undefined;
  outcome?: string | undefined;
  doc_kind?: string | undefined;
  limit?: number | undefined;
}

export interface SimilarInput {
  t_room: number;
  q0_kw?: number | undefined;
  refrigerant?: string | undefined;
  limit?: number | undefined;
}

/** A row of `docs`. */
interface DocRow {
  path: string;
  rel: string;
  year: number | null;
  doc_kind: string;
  date: string | null;
  customer: string | null;
  city: string | null;
  object: string | null;
  currency: string | null;
  total: number | null;
  summary: string;
}

/** A row of `units`. */
interface UnitRow {
  title: string;
  brand: string | null;
  model: string | null;
  ctype: string;
  ccount: number | null;
  refrigerant: string | null;
  q0_kw: number | null;
  t0_c: number | null;
  t_room: number | null;
  qty: number | null;
  price: number | null;
}

/** The temperature that a unit `u` is for: its own, else the lowest of its document's rooms. */
const UNIT_T = 'coalesce(u.t_room, (SELECT min(r.t_room) FROM rooms r WHERE r.path = u.path))';

// ---------------------------------------------------------------- documents

export function searchKp(db: DatabaseSync, input: SearchInput): { found: number; docs: object[] } {
  const { query = '', refrigerant, limit = 10 } = input;
  const words = ftsQuery(query);
  const ofDocument = conditions([
    ['docs_fts MATCH ?', words],
    ['year >= ?', input.year_from],
    ['year <= ?', input.year_to],
    ['doc_kind = ?', input.doc_kind],
  ]);
  // All of them hold for one and the same unit.
  const ofUnit = conditions([
    [`${UNIT_T} >= ?`, input.t_min],
    [`${UNIT_T} <= ?`, input.t_max],
    ['u.q0_kw >= ?', input.q_min],
    ['u.q0_kw <= ?', input.q_max],
    ['instr(upper(u.refrigerant), ?)', refrigerant && compact(refrigerant)],
  ]);
  const hasUnit = `docs.path IN (SELECT u.path FROM units u WHERE ${ofUnit.sql})`;
  const where = ofUnit.values.length > 0 ? `${ofDocument.sql} AND ${hasUnit}` : ofDocument.sql;
  // Of several words most documents have one: those that have the rare ones come first, the newest of equally good ones.
  const best = words.includes(' OR ') ? 'round(bm25(docs_fts), 1), ' : '';
  const rows = db
    .prepare(
      `SELECT docs.* FROM docs ${words && 'JOIN docs_fts ON docs_fts.path = docs.path'} WHERE ${where}
       ORDER BY ${best}year DESC, date DESC LIMIT ?`,
    )
    .all(...ofDocument.values, ...ofUnit.values, limit) as unknown as DocRow[];
  return { found: rows.length, docs: rows.map((row) => docOut(db, row)) };
}

/** The conditions whose value is given, joined. Models send empty texts for what they do not ask. */
export function conditions(all: readonly [sql: string, value: SQLInputValue | undefined][]): {
  sql: string;
  values: SQLInputValue[];
} {
  const given = all.flatMap(([sql, value]) => (value === undefined || value === '' ? [] : [{ sql, value }]));
  return {
    sql: ['1', ...given.map(({ sql }) => sql)].join(' AND '),
    values: given.map(({ value }) => value),
  };
}

/**
 * A search for any of the words, each in all its forms. They stand in quotes, so that nothing in them is an operator.
 */
export function ftsQuery(text: string): string {
  const words = withoutYo(text.toLowerCase()).match(/[\p{L}\p{N}]{2,}/gu) ?? [];
  return words.map((word) => `"${stemOf(word)}"*`).join(' OR ');
}

function docOut(db: DatabaseSync, doc: DocRow): object {
  const { path, rel, year, doc_kind, date, customer, city, object, total, currency, summary } = doc;
  const about = { file: rel, year, kind: doc_kind, date, customer, city, object, total, currency, summary };
  const units = unitsOf(db, path).map((unit) => ({ title: unit.title, ...unitOut(unit) }));
  return { ...about, units };
}

function unitsOf(db: DatabaseSync, path: string): UnitRow[] {
  return db.prepare('SELECT * FROM units WHERE path = ? ORDER BY id').all(path) as unknown as UnitRow[];
}

function unitOut({ brand, model, ctype, ccount, refrigerant, q0_kw, t0_c, t_room, qty, price }: UnitRow) {
  const compressor = [brand, model].filter(Boolean).join(' ') || null;
  return { compressor, type: ctype, count: ccount, refrigerant, q0_kw, t0_c, t_room, qty, price };
}

// ---------------------------------------------------------------- units like a wanted one

export function findSimilar(db: DatabaseSync, input: SimilarInput): { note: string; matches: object[] } {
  const rows = db
    .prepare(
      `SELECT u.*, ${UNIT_T} AS t_room, d.rel, d.year, d.date, d.customer, d.city, d.currency
       FROM units u JOIN docs d ON d.path = u.path ORDER BY u.id`,
    )
    .all() as unknown as (UnitRow & DocRow)[];
  const scored = rows.map((row) => {
    const { t_room: t, q0_kw: q, refrigerant, year } = row;
    return { row, score: similarity(input, { t, q, refrigerant, year }) };
  });
  const best = scored.sort((a, b) => a.score - b.score).slice(0, input.limit ?? 8);
  return {
    note: 'Цены — из КП своего года (цена продажи того года), не текущая закупка.',
    matches: best.map(({ row, score }) => {
      const { rel: file, year, date, customer, city, title: unit, currency } = row;
      const about = { score: roundTo(score, 0.1), file, year, date, customer, city, unit };
      return { ...about, ...unitOut(row), currency };
    }),
  };
}

export interface PastUnit {
  /** Temperature of its room, °C. */
  t: number | null;
  /** Capacity, kW. */
  q: number | null;
  refrigerant: string | null;
  year: number | null;
}

/** How far a past unit is from what a room needs; 0 for the very same of this year. */
export function similarity(
  { t_room, q0_kw, refrigerant }: SimilarInput,
  unit: PastUnit,
  thisYear = new Date().getFullYear(),
): number {
  const temperature = unit.t === null ? 1.5 : Math.abs(unit.t - t_room) / 5;
  const capacity = (wanted: number) =>
    unit.q === null || unit.q <= 0 ? 1.5 : Math.abs(Math.log(unit.q / wanted)) / 0.3;
  const isAlike = !refrigerant || compact(unit.refrigerant ?? '').includes(compact(refrigerant));
  const age = unit.year === null ? 0 : Math.max(0, thisYear - unit.year) * 0.1;
  return temperature + (q0_kw === undefined ? 0 : capacity(q0_kw)) + (isAlike ? 0 : 0.5) + age;
}

/** A refrigerant without blanks and in capitals: "R404A" for "r 404a". */
export function compact(refrigerant: string): string {
  return refrigerant.replace(/\s/g, '').toUpperCase();
}

// ---------------------------------------------------------------- texts

/** A part of a document that the index knows; no other file is ever read. */
export function openKpFile(db: DatabaseSync, input: { file: string; offset?: number | undefined }): object {
  const { file: asked, offset = 0 } = input;
  // Systems write the same name in several ways, and a model writes it once more.
  const names = [asked, asked.replaceAll('/', '\\'), asked.replaceAll('\\', '/')].flatMap((name) => [
    name,
    name.normalize('NFC'),
    name.normalize('NFD'),
  ]);
  const list = JSON.stringify(names);
  const found = db
    .prepare(
      `SELECT path, rel, kind, text FROM files
       WHERE rel IN (SELECT value FROM json_each(?)) OR path IN (SELECT value FROM json_each(?))`,
    )
    .get(list, list) as Pick<ArchiveFile, 'path' | 'rel' | 'kind' | 'text'> | undefined;
  if (!found) return { error: 'Файла нет в индексе базы КП. Возьмите путь (file) из результатов поиска.' };
  const { path, rel: file, kind, text } = found;
  if (kind === 'scan' || !text) {
    const doc = db.prepare('SELECT json FROM docs WHERE path = ?').get(path);
    return {
      file,
      note: 'Скан PDF: текстового слоя нет, ниже — извлечённые данные.',
      extracted: doc ? JSON.parse(doc.json as string) : null,
    };
  }
  const part = text.slice(offset, offset + PAGE);
  const to = offset + part.length;
  // Half a character at the cut would make the service refuse the answer.
  return { file, from: offset, to, total: text.length, more: to < text.length, text: part.toWellFormed() };
}
