// The database of past objects, which is made outside this program and only read here.
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync, type SQLInputValue } from 'node:sqlite';
import { roundTo } from '../../core/text/numbers.ts';
import { searchKey } from '../../core/text/words.ts';
import type { ArchiveStats } from '../messages.ts';
import { compact, conditions, ftsQuery, type PastUnit, type SearchInput } from './search.ts';

type Row = Record<string, SQLInputValue>;

/**
 * These names are put between quotes into the SQL of `units`, so they have to stay plain constants
 * without quotes of their own.
 */
const UNIT_TYPES = [
  ...['unit_rack', 'unit_split', 'unit_mono', 'unit', 'chiller', 'evaporator', 'condenser'],
];
/** Kinds of documents that say nothing. */
const NO_DOCUMENTS = ['drawing', 'image', 'junk', 'archive'];

/** Opens the archive, which the caller closes. Nothing when there is none that can be read. */
export function openArchive({ indexDir }: { indexDir: string }): DatabaseSync | undefined {
  const file = join(indexDir, 'archive.sqlite');
  if (!existsSync(file)) return undefined;
  // Declared outside the `try` so that the `catch` can close a database that opened but could not
  // be read.
  let db: DatabaseSync | undefined;
  try {
    // The timeout is in milliseconds: while another program has the file locked, a query waits up
    // to a second before it fails.
    db = new DatabaseSync(file, { readOnly: true, timeout: 1000 });
    // SQLite looks at the content of a file only with the first query. Without this one, a file
    // that is no database would pass here and fail later in the caller.
    db.prepare('SELECT count(*) FROM sqlite_schema').get();
    // SQLite's own functions know only the letters A to Z.
    db.function('search_key', { deterministic: true }, (text) => searchKey(String(text ?? '')));
    return db;
  } catch {
    db?.close();
    return undefined;
  }
}

export function archiveStats(config: { indexDir: string }): ArchiveStats | null {
  const db = openArchive(config);
  if (!db) return null;
  try {
    // A table name cannot be a bound value, so it goes into the SQL as it is. Pass only constants.
    const countOf = (table: string) => Number(db.prepare(`SELECT count(*) AS n FROM ${table}`).get()!.n);
    const built = db.prepare("SELECT value FROM meta WHERE key = 'built'").get()?.value ?? '';
    return {
      projects: countOf('projects'),
      lines: countOf('lines'),
      equipment: countOf('equipment'),
      built: String(built),
    };
  } catch {
    // A table that is missing gives the same answer as a missing database, so a half-made archive
    // shows no numbers at all.
    return null;
  } finally {
    // Runs after both returns above, so the database is closed on success as well as on failure.
    db.close();
  }
}

// ---------------------------------------------------------------- objects

export function searchArchive(db: DatabaseSync, input: SearchInput): object {
  const { query = '', t_min, t_max, q_min, q_max, refrigerant, limit = 10 } = input;
  // Without words the `search` table is not joined at all, and the order is by date alone.
  const words = ftsQuery(query);
  // `where.sql` follows `WHERE` directly, so it has to hold an expression even when nothing is
  // asked. For the refrigerant both sides lose their hyphens: «r-404 a» is compared as R404A with
  // the stored R-404A, and a part such as R404 is enough.
  const where = conditions([
    ['search MATCH ?', words],
    ['p.year >= ?', input.year_from],
    ['p.year <= ?', input.year_to],
    ['p.outcome = ?', input.outcome],
    [
      `p.id IN (SELECT project_id FROM equipment WHERE instr(replace(upper(refrigerant), '-', ''), ?))`,
      refrigerant && compact(refrigerant).replaceAll('-', ''),
    ],
  ]);
  // Each range has two placeholders, and `widest` fills the bound that was not given. Chambers fit
  // when they overlap the asked range. If a chamber has only one temperature, it serves as both
  // ends.
  const ranges: [sql: string, from: number | undefined, to: number | undefined, widest: number[]][] = [
    [
      `p.id IN (SELECT project_id FROM chambers
        WHERE coalesce(t_max, t_min) >= ? AND coalesce(t_min, t_max) <= ?)`,
      t_min,
      t_max,
      [-100, 100],
    ],
    [
      `p.id IN (SELECT project_id FROM equipment WHERE type LIKE 'unit%' AND q_kw BETWEEN ? AND ?)`,
      q_min,
      q_max,
      [0, 1_000_000],
    ],
  ];
  // A range nobody asked for is left out, not just made wide: otherwise objects without chambers
  // or units would drop out of every search.
  const asked = ranges.filter(([, from, to]) => from !== undefined || to !== undefined);
  // The values must come in the order of the placeholders: first those of `where`, then two for
  // each range, then the limit. With only `t_min: -5` this gives [-5, 100].
  const values = asked.flatMap(([, from, to, [least, most]]) => [from ?? least!, to ?? most!]);
  const sql = [where.sql, ...asked.map(([range]) => range)].join(' AND ');
  // `bm25` gives better hits a lower number, so ascending order puts the best first. Its weights
  // follow the columns of `search`, and the first, 0, belongs to `project_id`.
  const rows = db
    .prepare(
      `SELECT p.* FROM projects p ${words ? 'JOIN search ON search.project_id = p.id' : ''} WHERE ${sql}
       ORDER BY ${words ? 'bm25(search, 0, 4, 3, 2, 1), p.date DESC' : 'p.date DESC, p.id DESC'} LIMIT ?`,
    )
    .all(...where.values, ...values, limit) as Row[];
  // `found` counts the rows given back, so it is at most `limit` and does not tell how many
  // objects there are in all.
  return {
    note: 'Объекты из архива КП. Суммы — цена продажи в КП того года (total — итог итогового ТКП). project — id для get_kp_project, file — для open_kp_file.',
    found: rows.length,
    projects: rows.map((row) =>
      clean({
        project: row.id!,
        ...pick(row, 'title date customer city outcome tags'),
        total: whole(row.total),
        ...pick(row, 'vat_pct q0_kw t_min t_max chambers brands refrigerants'),
        file: fileOf(db, row.final_doc),
        units: units(db, row.final_doc, 6),
      }),
    ),
  };
}

/** Everything that is known of one object. */
export function getKpProject(db: DatabaseSync, { project: asked }: { project: string }): object {
  // An exact id goes first. Only without one is the text looked for in the titles, and of several
  // hits the newest wins. `search_key` makes both sides alike, and `instr` takes % and _ as plain
  // letters.
  const project = (db.prepare('SELECT * FROM projects WHERE id = ?').get(asked) ??
    db
      .prepare(
        'SELECT * FROM projects WHERE instr(search_key(title), search_key(?)) ORDER BY date DESC LIMIT 1',
      )
      .get(asked)) as Row | undefined;
  if (!project) return { error: `Нет объекта «${asked}». Найдите id через search_kp.` };
  // The summary is taken out here, so the answer does not carry it.
  const { summary: _, ...about } = project;
  // node:sqlite cannot bind undefined, hence null. `doc_id = NULL` is true for no row, so without
  // a final document sections, lines and equipment come out empty, not as an error.
  const doc = project.final_doc ?? null;
  const all = (sql: string, ...values: SQLInputValue[]) => db.prepare(sql).all(...values) as Row[];
  // For queries whose only placeholder is the id of the object.
  const ofProject = (sql: string) => all(sql, project.id!).map(clean);
  const kinds = NO_DOCUMENTS.map((kind) => `'${kind}'`).join(', ');
  // The outer members do not go through `clean`, so `final_file` is null and the lists are empty
  // where nothing is known, and the reader can tell that from a missing member.
  return {
    note: 'Итоговое ТКП — самое позднее (или помеченное «в работе»). Наценки и закупка (cost, invoices) — только для инженера, не для заказчика.',
    project: clean(about),
    final_file: fileOf(db, doc),
    sections: all('SELECT title, t_min, t_max, total FROM sections WHERE doc_id = ? ORDER BY id', doc).map(
      clean,
    ),
    lines: all(
      `SELECT category, substr(name, 1, 200) AS name, qty, unit, price, sum FROM lines
       WHERE doc_id = ? ORDER BY id LIMIT 120`,
      doc,
    ).map((line) => clean({ ...line, price: whole(line.price), sum: whole(line.sum) })),
    equipment: units(db, doc, 40),
    chambers: ofProject(
      `SELECT source, name, purpose, t_min, t_max, length, width, height, area_m2, volume_m3, ins_wall_mm, q0_kw,
       product, product_mass, region, t_out FROM chambers WHERE project_id = ? ORDER BY id`,
    ),
    documents: ofProject(
      `SELECT rel AS file, kind, date, total, final, latest, note FROM documents
       WHERE project_id = ? AND dup_of IS NULL AND kind NOT IN (${kinds}) ORDER BY kind, date`,
    ),
    markups: all(
      'SELECT pct, heads, vals FROM markups WHERE project_id = ? ORDER BY pct LIMIT 12',
      project.id!,
    ).map(({ pct, heads, vals }) => ({ pct, heads: jsonOf(heads), values: jsonOf(vals) })),
    invoices: ofProject(
      `SELECT direction, number, date, total, s.name AS supplier FROM invoices i
       LEFT JOIN suppliers s ON s.id = i.supplier_id WHERE project_id = ? ORDER BY date`,
    ),
  };
}

/** Coolers, condensers and condensing units of a document. */
function units(db: DatabaseSync, doc: SQLInputValue | undefined, limit = 8): object[] {
  // Shared by the short list of a search (6) and the card of an object (40). The limit cuts in the
  // order of the ids.
  const types = UNIT_TYPES.map((type) => `'${type}'`).join(', ');
  const rows = db
    .prepare(`SELECT * FROM equipment WHERE doc_id = ? AND type IN (${types}) ORDER BY id LIMIT ?`)
    .all(doc ?? null, limit) as Row[];
  return rows.map((row) => {
    // For units with a compressor, the compressor says which machine it is. Only coolers and
    // condensers are shown with their own brand and model.
    const hasBrand = row.type === 'evaporator' || row.type === 'condenser';
    // `joined` gives an empty text when neither part is known, and `clean` drops it. For the room
    // `??` is used and not `||`, so that 0 °C is kept as a temperature.
    return clean({
      ...pick(row, 'type title'),
      compressor: joined(row.comp_brand, row.comp_model),
      ...pick(row, 'comp_type comp_count'),
      brand: hasBrand ? joined(row.brand, row.model) : null,
      ...pick(row, 'refrigerant q_kw'),
      t0_c: row.t0,
      t_room: row.t_room_min ?? row.t_room_max,
      qty: row.qty,
      price: whole(row.price),
    });
  });
}

function fileOf(db: DatabaseSync, doc: SQLInputValue | undefined): SQLInputValue {
  // Null both when no document is asked for and when its row is missing.
  return db.prepare('SELECT rel FROM documents WHERE id = ?').get(doc ?? null)?.rel ?? null;
}

// ---------------------------------------------------------------- units

/** Past units like a wanted one. `score`: how far a unit is from that one. */
export function findSimilarArchive(
  db: DatabaseSync,
  { limit = 8 }: { limit?: number | undefined },
  score: (unit: PastUnit) => number,
): object {
  // All priced units of sales are read, because `score` is a function here and SQLite cannot sort
  // by it. The LEFT JOINs keep units whose object, document or section is not known. The
  // temperature falls back to that of the section.
  const rows = db
    .prepare(
      `SELECT e.*, coalesce(e.t_room_min, e.t_room_max, s.t_min) AS t_room, p.title AS object, p.customer, p.city,
       p.date, d.rel AS file
       FROM equipment e LEFT JOIN projects p ON p.id = e.project_id LEFT JOIN documents d ON d.id = e.doc_id
       LEFT JOIN sections s ON s.id = e.section_id
       WHERE e.type LIKE 'unit%' AND e.source = 'sale' AND e.dup = 0 AND e.price > 0 ORDER BY e.id`,
    )
    .all() as Row[];
  const scored = rows.map((row) => {
    const { t_room: t, q_kw: q, refrigerant, year } = row as unknown as PastUnit & Record<string, number>;
    // `score` gets null, not undefined, for an unknown temperature or power, and has to cope with
    // that.
    return { row, score: score({ t: t ?? null, q: q ?? null, refrigerant, year }) };
  });
  // A low score is a near unit, so ascending order puts the best first. Units with equal scores
  // stay in the order of their ids, since the sort is stable. The scores are rounded only
  // afterwards, so two that look equal may still differ.
  const best = scored.sort((a, b) => a.score - b.score).slice(0, limit);
  return {
    note: 'Агрегаты из ТКП архива. Цена — цена продажи в КП своего года, не текущая закупка.',
    matches: best.map(({ row, score }) =>
      clean({
        score: roundTo(score, 0.1),
        project: row.project_id,
        title: row.object,
        ...pick(row, 'customer city year date file'),
        unit: row.title,
        compressor: joined(row.comp_brand, row.comp_model),
        ...pick(row, 'comp_type comp_count hp refrigerant'),
        q0_kw: row.q_kw,
        t0_c: row.t0,
        tk_c: row.tk,
        ...pick(row, 't_room qty'),
        price: whole(row.price),
      }),
    ),
  };
}

// ---------------------------------------------------------------- records

/** The record without the members that say nothing. */
export function clean(record: Record<string, unknown>): Record<string, unknown> {
  // Only null, undefined and the empty text go. Zero, false and empty lists say something and
  // stay. Only the outer members are looked at.
  return Object.fromEntries(
    Object.entries(record).filter(([, value]) => value !== null && value !== undefined && value !== ''),
  );
}

/** Some columns of a row. `names` of the columns, with blanks between them. */
function pick(row: Row, names: string): Row {
  // The names need exactly one blank between them. A column the row does not have becomes null,
  // which `clean` takes out later.
  return Object.fromEntries(names.split(' ').map((name) => [name, row[name] ?? null]));
}

function joined(...parts: (SQLInputValue | undefined)[]): string {
  // Leaves out null and empty parts, so no stray blank remains: LU-VE and F30 give «LU-VE F30», a
  // brand alone gives just the brand.
  return parts.filter(Boolean).join(' ');
}

/** A sum of money without kopecks. */
export function whole(value: SQLInputValue | undefined): number | null {
  // 1000.6 becomes 1001. What is not a number, a text with digits included, gives null and not 0,
  // so an unknown price does not look like a free one.
  return typeof value === 'number' ? Math.round(value) : null;
}

function jsonOf(text: SQLInputValue | undefined): unknown {
  // The lists of the markups are stored as JSON text: '[null]' becomes a list with one null, while
  // a NULL in the column stays null.
  return typeof text === 'string' ? JSON.parse(text) : null;
}
