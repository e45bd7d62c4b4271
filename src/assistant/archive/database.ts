// The index of past proposals: every file of the archive, its text, where it stands on its way, and what was read out
// of it.
import { DatabaseSync, type SQLInputValue } from 'node:sqlite';
import { searchKey } from '../../core/text/words.ts';
import { together } from '../../server/together.ts';
import type { IndexStats } from '../messages.ts';
import type { ExtractedDoc } from './record.ts';

export type FileStatus = 'new' | 'text' | 'skipped' | 'error' | 'queued' | 'done';

/** The statuses from which a file may come into each status. */
const STEPS: Readonly<Record<FileStatus, readonly FileStatus[]>> = {
  // Changed on disk, or it could not be opened the last time.
  new: ['new', 'text', 'skipped', 'error', 'queued', 'done'],
  // Read; or its batch has ended without an answer for it.
  text: ['new', 'queued'],
  skipped: ['new'],
  // A file not to be read; a scan that is gone when it is sent; an answer that is of no use.
  error: ['new', 'text', 'queued'],
  queued: ['text'],
  done: ['queued'],
};

/** A row of `files`. */
export interface ArchiveFile {
  /** Absolute path. */
  path: string;
  /** Path below the root of the archive, as the system writes it. */
  rel: string;
  year: number | null;
  ext: string;
  size: number;
  /** Time of the last change, ms. */
  mtime: number;
  status: FileStatus;
  kind: 'text' | 'scan' | null;
  truncated: 0 | 1;
  pages: number | null;
  text: string | null;
  error: string | null;
  batch_id: string | null;
}

const TABLES = `
  CREATE TABLE IF NOT EXISTS files (
    path TEXT PRIMARY KEY,
    rel TEXT NOT NULL,
    year INTEGER,
    ext TEXT,
    size INTEGER,
    mtime INTEGER,
    status TEXT NOT NULL DEFAULT 'new',
    kind TEXT,
    truncated INTEGER DEFAULT 0,
    pages INTEGER,
    text TEXT,
    error TEXT,
    batch_id TEXT,
    updated TEXT
  );
  -- With all that a scan asks about a file: it then reads none of the long texts.
  CREATE INDEX IF NOT EXISTS files_known ON files(rel, path, size, mtime, status);
  CREATE INDEX IF NOT EXISTS files_status ON files(status);

  CREATE TABLE IF NOT EXISTS docs (
    path TEXT PRIMARY KEY,
    rel TEXT,
    year INTEGER,
    doc_kind TEXT,
    date TEXT,
    customer TEXT,
    city TEXT,
    object TEXT,
    currency TEXT,
    total REAL,
    vat_included INTEGER,
    summary TEXT,
    json TEXT
  );
  CREATE TABLE IF NOT EXISTS units (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    path TEXT,
    title TEXT,
    kind TEXT,
    room TEXT,
    brand TEXT,
    model TEXT,
    ctype TEXT,
    ccount INTEGER,
    refrigerant TEXT,
    q0_kw REAL,
    t0_c REAL,
    t_room REAL,
    qty INTEGER,
    price REAL
  );
  CREATE INDEX IF NOT EXISTS units_path ON units(path);
  CREATE TABLE IF NOT EXISTS rooms (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    path TEXT,
    name TEXT,
    t_room REAL,
    length REAL,
    width REAL,
    height REAL,
    volume REAL,
    product TEXT,
    q0_kw REAL
  );
  CREATE INDEX IF NOT EXISTS rooms_path ON rooms(path);
  CREATE VIRTUAL TABLE IF NOT EXISTS docs_fts
    USING fts5(path UNINDEXED, rel, customer, city, object, summary, models, products);

  CREATE TABLE IF NOT EXISTS batches (id TEXT PRIMARY KEY, created TEXT, status TEXT, count INTEGER);
  -- Files whose answer is still to be read.
  CREATE TABLE IF NOT EXISTS requests (
    batch_id TEXT,
    custom_id TEXT,
    path TEXT,
    PRIMARY KEY (batch_id, custom_id)
  );
  CREATE INDEX IF NOT EXISTS requests_path ON requests(path);
  -- What the answers of batches have cost, by months.
  CREATE TABLE IF NOT EXISTS spend (month TEXT PRIMARY KEY, usd REAL, requests INTEGER);
`;

/** Tables in which a file is found by its path; beside them the full-text one, which is read from end to end for it. */
const BY_PATH = ['files', 'docs', 'units', 'rooms', 'requests'];

export function openDb(file: string): DatabaseSync {
  // The command line and the service may have the same file open: each waits for the other.
  const db = new DatabaseSync(file, { timeout: 5000 });
  try {
    // The folder may lie on a network drive, where a write-ahead log does not work.
    db.exec('PRAGMA journal_mode = DELETE');
    db.exec(TABLES);
    if (!hasProducts(db)) addProducts(db);
    // SQLite's own functions know only the letters A to Z.
    db.function('search_key', { deterministic: true }, (text) => searchKey(String(text ?? '')));
    return db;
  } catch (error) {
    db.close();
    throw error;
  }
}

function hasProducts(db: DatabaseSync): boolean {
  return (
    db.prepare("SELECT 1 FROM pragma_table_info('docs_fts') WHERE name = 'products'").get() !== undefined
  );
}

/** Adds to an index of the first versions what its rooms were for: it finds no document by that. */
function addProducts(db: DatabaseSync): void {
  together(db, () => {
    if (hasProducts(db)) return; // another program has been quicker
    const rows = db
      .prepare(
        `SELECT *, (SELECT group_concat(product, '; ') FROM rooms WHERE rooms.path = docs_fts.path) AS products
         FROM docs_fts`,
      )
      .all() as { products: string | null; [column: string]: string | null }[];
    db.exec(`DROP TABLE docs_fts; ${TABLES}`);
    for (const { products, ...row } of rows) {
      insert(db, 'docs_fts', { ...row, products: withoutYo(products) });
    }
  });
}

/** Brings a file into a status, with what else changes in its row. False when it is not where it could come from. */
export function moveOn(
  db: DatabaseSync,
  path: string,
  status: FileStatus,
  changes: Partial<ArchiveFile> = {},
): boolean {
  const columns = Object.keys(changes).map((column) => `${column} = ?, `);
  const from = STEPS[status].map((one) => `'${one}'`).join(', ');
  const { changes: count } = db
    .prepare(
      `UPDATE files SET ${columns.join('')}status = ?, updated = datetime() WHERE path = ? AND status IN (${from})`,
    )
    .run(...(Object.values(changes) as SQLInputValue[]), status, path);
  return count > 0;
}

/** Files that lie elsewhere now, by their old paths; all that is known of them goes with them. */
export function moveFiles(
  db: DatabaseSync,
  moves: ReadonlyMap<string, Pick<ArchiveFile, 'path' | 'rel' | 'year' | 'mtime'>>,
): void {
  const updates = BY_PATH.map((table) => db.prepare(`UPDATE ${table} SET path = ? WHERE path = ?`));
  const place = db.prepare('UPDATE files SET rel = ?, year = ?, mtime = ? WHERE path = ?');
  const placeOfDoc = db.prepare('UPDATE docs SET rel = ?, year = ? WHERE path = ?');
  for (const [from, { path, rel, year, mtime }] of moves) {
    for (const update of updates) update.run(path, from);
    place.run(rel, year, mtime, path);
    placeOfDoc.run(rel, year, path);
  }
  const found = db
    .prepare('SELECT rowid AS id, path FROM docs_fts WHERE path IN (SELECT value FROM json_each(?))')
    .all(JSON.stringify([...moves.keys()]));
  const update = db.prepare('UPDATE docs_fts SET path = ?, rel = ? WHERE rowid = ?');
  for (const { id, path: from } of found) {
    const { path, rel } = moves.get(from as string)!;
    update.run(path, withoutYo(rel), id!);
  }
}

/** Puts what was read out of a document in the place of what was known of it. */
export function saveExtraction(
  db: DatabaseSync,
  { path, rel, year }: Pick<ArchiveFile, 'path' | 'rel' | 'year'>,
  doc: ExtractedDoc,
): void {
  const { customer, city, object, summary, units, rooms } = doc;
  for (const table of ['units', 'rooms', 'docs_fts', 'docs']) {
    db.prepare(`DELETE FROM ${table} WHERE path = ?`).run(path);
  }
  insert(db, 'docs', {
    path,
    rel,
    year,
    doc_kind: doc.doc_kind,
    date: doc.date,
    customer,
    city,
    object,
    currency: doc.currency,
    total: doc.total,
    vat_included: doc.vat_included === null ? null : Number(doc.vat_included),
    summary,
    json: JSON.stringify(doc),
  });
  for (const unit of units) {
    insert(db, 'units', {
      path,
      title: unit.title,
      kind: unit.kind,
      room: unit.room,
      brand: unit.compressor_brand,
      model: unit.compressor_model,
      ctype: unit.compressor_type,
      ccount: unit.compressor_count,
      refrigerant: unit.refrigerant,
      q0_kw: unit.q0_kw,
      t0_c: unit.t0_c,
      t_room: unit.t_room,
      qty: unit.qty,
      price: unit.price,
    });
  }
  for (const { name, t_room, length, width, height, volume_m3, product, q0_kw } of rooms) {
    const volume = volume_m3 ?? ((length ?? 0) * (width ?? 0) * (height ?? 0) || null);
    insert(db, 'rooms', { path, name, t_room, length, width, height, volume, product, q0_kw });
  }
  const products = rooms.flatMap(({ product }) => product ?? []).join('; ');
  const texts = Object.entries({ rel, customer, city, object, summary, models: modelsOf(doc), products });
  insert(db, 'docs_fts', {
    path,
    ...Object.fromEntries(texts.map(([name, text]) => [name, withoutYo(text)])),
  });
}

/** Adds a row to a table. `row`: values by the names of the columns. */
function insert(db: DatabaseSync, table: string, row: Record<string, SQLInputValue>): void {
  const columns = Object.keys(row);
  const places = columns.map(() => '?').join(', ');
  db.prepare(`INSERT INTO ${table} (${columns.join(', ')}) VALUES (${places})`).run(...Object.values(row));
}

/** "Bitzer ККБ-1; BS-200 ВО" */
export function modelsOf({ units, evaporators }: Pick<ExtractedDoc, 'units' | 'evaporators'>): string {
  const names = [
    ...units.map((unit) => [unit.compressor_brand, unit.compressor_model, unit.title]),
    ...evaporators.map(({ brand, model, title }) => [brand, model, title]),
  ];
  return names.map((parts) => parts.filter(Boolean).join(' ')).join('; ');
}

/** The text without ё, which the full-text search takes for a letter of its own. */
export function withoutYo(text: string | null): string {
  return (text ?? '').replaceAll('ё', 'е').replaceAll('Ё', 'Е');
}

export function indexStats(db: DatabaseSync): IndexStats {
  const statuses = db.prepare('SELECT status, count(*) AS n FROM files GROUP BY status').all();
  const countOf = (table: string) => Number(db.prepare(`SELECT count(*) AS n FROM ${table}`).get()!.n);
  return {
    ...Object.fromEntries(statuses.map(({ status, n }) => [status, n])),
    docs: countOf('docs'),
    units: countOf('units'),
  };
}
