// Copies of the users' projects, for their other computers. A deleted one stays in the list with its last hash.
import { createHash } from 'node:crypto';
import type { DatabaseSync } from 'node:sqlite';
import { isRecord, onlyText } from '../core/plainRecords.ts';
import { type Body, Refusal } from '../server/answer.ts';
import { together } from '../server/together.ts';

interface StoredProject {
  id: string;
  name: string;
  text: string;
  /** Changes with every save and deletion; see `nextRevision`. */
  rev: number;
  /** SHA-256 of the text. */
  hash: string;
  /** ms. */
  updated: number;
  deleted: 0 | 1;
}

export function listProjects(database: DatabaseSync, account: number): { items: unknown[] } {
  const items = database
    .prepare('SELECT id, name, rev, hash, updated, deleted FROM projects WHERE account = ?')
    .all(account);
  return { items: items.map((item) => ({ ...item, deleted: item.deleted === 1 })) };
}

export function readProject(
  database: DatabaseSync,
  account: number,
  id: string,
): Pick<StoredProject, 'text' | 'rev' | 'name'> {
  const project = projectOf(database, account, id);
  if (!project || project.deleted) throw unknownProject();
  const { text, rev, name } = project;
  return { text, rev, name };
}

/** Whether a revision has ever been here: a service that was set back to a backup knows nothing of later ones. */
export function knowsRevision(
  database: DatabaseSync,
  account: number,
  id: string,
  rev: number,
): { known: boolean } {
  const former = database.prepare('SELECT 1 FROM revisions WHERE account = ? AND id = ? AND rev = ?');
  const isPresent = projectOf(database, account, id)?.rev === rev;
  return { known: isPresent || former.get(account, id, rev) !== undefined };
}

/**
 * Whether a project has had this text here before the present one. Asked for texts of earlier programs, which do not say
 * from which versions they were made.
 */
export function hadText(database: DatabaseSync, account: number, id: string, hash: string): { had: boolean } {
  const former = database.prepare('SELECT 1 FROM texts WHERE account = ? AND id = ? AND hash = ?');
  return { had: former.get(account, id, hash) !== undefined };
}

/** Stores a project, also one that was deleted, unless it has changed since the client saw it. */
export function saveProject(
  database: DatabaseSync,
  account: number,
  { id, text, baseRev, force }: Body,
): { rev: number } {
  const project = parsedProject(onlyText(text));
  if (onlyText(id) === '' || !project) throw new Refusal(400, 'Это не проект Кельвора.');
  const name = isRecord(project.meta) ? onlyText(project.meta.name) : '';
  const hash = createHash('sha256').update(onlyText(text)).digest('hex');
  // Another process may have the same file open: it must not save between the look and the write.
  return together(database, () => {
    const known = projectOf(database, account, onlyText(id));
    if (known && known.rev !== baseRev && force !== true) throw movedOn();
    const rev = nextRevision(known);
    if (known) keepRevision(database, account, known);
    database
      .prepare(
        `INSERT OR REPLACE INTO projects (account, id, name, text, rev, hash, updated, deleted)
         VALUES (?, ?, ?, ?, ?, ?, ?, 0)`,
      )
      .run(account, onlyText(id), name, onlyText(text), rev, hash, Date.now());
    return { rev };
  });
}

/**
 * Deletes a project. `baseRev` is the revision that the user has deleted: a project that has changed since then stays.
 */
export function deleteProject(database: DatabaseSync, account: number, { id: given, baseRev }: Body): void {
  const id = onlyText(given);
  together(database, () => {
    const known = projectOf(database, account, id);
    if (!known) throw unknownProject();
    if (known.deleted) return;
    if (baseRev !== undefined && baseRev !== known.rev) throw movedOn();
    keepRevision(database, account, known);
    database
      .prepare(
        `UPDATE projects SET text = '', rev = ?, updated = ?, deleted = 1 WHERE account = ? AND id = ?`,
      )
      .run(nextRevision(known), Date.now(), account, id);
  });
}

/**
 * The time in ms, raised above the last revision. The page remembers revisions by account, whichever server gave
 * them: counters of two servers would be taken for each other, and the newer project overwritten.
 */
function nextRevision(known: StoredProject | undefined): number {
  return Math.max(Date.now(), (known?.rev ?? 0) + 1);
}

/** Notes a revision and the hash of its text, before another one takes its place. */
function keepRevision(database: DatabaseSync, account: number, { id, rev, hash }: StoredProject): void {
  database.prepare('INSERT OR IGNORE INTO texts (account, id, hash) VALUES (?, ?, ?)').run(account, id, hash);
  database
    .prepare('INSERT OR IGNORE INTO revisions (account, id, rev) VALUES (?, ?, ?)')
    .run(account, id, rev);
}

function projectOf(database: DatabaseSync, account: number, id: string): StoredProject | undefined {
  return database.prepare('SELECT * FROM projects WHERE account = ? AND id = ?').get(account, id) as
    | StoredProject
    | undefined;
}

function parsedProject(text: string): Record<string, unknown> | undefined {
  try {
    const project: unknown = JSON.parse(text);
    return isRecord(project) && project.format === 'nivalo-calc' ? project : undefined;
  } catch {
    return undefined;
  }
}

function movedOn(): Refusal {
  return new Refusal(409, 'Проект изменён на другом устройстве.');
}

function unknownProject(): Refusal {
  return new Refusal(404, 'Такого проекта на сервере нет.');
}
