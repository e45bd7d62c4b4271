// Kills the store's server at random moments while projects are created, saved, renamed and moved out of the former
// layout, and other programs hold their files. Then it looks at the disk: every project must be there once, whole, and
// as new as its last confirmed save, with one older copy of each version.
//
//   npx node tools/testing/crashTest.ts 300
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { projectsApi } from '../../src/store/api.ts';
import { migrateProjects } from '../../src/store/migrate.ts';
import { listProjects } from '../../src/store/projectList.ts';
import { readProject } from '../../src/store/projects.ts';
import { folderOfProcess } from '../../src/store/projectsFolder.ts';
import type { ProjectListItem } from '../../src/store/records.ts';
import { lockFiles } from './lockedFiles.ts';

/** What the client knows of a project. */
interface Known {
  id: string;
  file: string;
  modified: number;
  /** Number of the last save that the server confirmed. */
  confirmed: number;
}

export interface CrashReport {
  kills: number;
  projects: number;
  saves: number;
  /** Temporary files that the kills left behind: writes that were cut off halfway. */
  cutOff: number;
}

/** Projects that the test creates; later rounds save and rename these. */
const PROJECTS = 30;

/** A text long enough for a write to take its time. */
const PADDING = 'x'.repeat(200_000);

/** Fails with what it found when a project is lost, doubled, cut or older than its last confirmed save. */
export async function crashTest(kills: number): Promise<CrashReport> {
  const dir = mkdtempSync(join(tmpdir(), 'kelvora-crash-'));
  const known = new Map<string, Known>();
  const readCopies = new Map<string, string>();
  let saves = 0;
  try {
    for (let kill = 0; kill < kills; kill++) {
      const { server, origin } = await startStore(dir);
      if (known.size < PROJECTS) layFlat(dir, known, `flat-${kill}`);
      const firstSave = Promise.withResolvers<void>();
      const writing = write(origin, known, `p-${kill}`, firstSave.resolve);
      if (kill % 2 === 0) await Promise.race([firstSave.promise, writing]); // a busy machine may take long for it
      await wait(Math.random() * (Math.random() < 0.1 ? 3000 : 200));
      server.kill('SIGKILL');
      await once(server, 'exit');
      saves += await writing;
      await checkProjects(dir, known);
      checkCopies(dir, readCopies);
    }
    const cutOff = readdirSync(dir, { recursive: true, encoding: 'utf8' }).filter((name) =>
      name.endsWith('.tmp'),
    );
    return { kills, projects: known.size, saves, cutOff: cutOff.length };
  } finally {
    rmSync(dir, { recursive: true });
  }
}

/** Puts a project where earlier versions of the program kept theirs. */
function layFlat(dir: string, known: Map<string, Known>, id: string): void {
  const file = `${id}.nivalocalc.json`;
  writeFileSync(join(dir, file), textOf(id, 0));
  known.set(id, { id, file, modified: 0, confirmed: 0 });
}

function textOf(id: string, save: number): string {
  return JSON.stringify({ meta: { name: id, id }, save, padding: PADDING, end: true });
}

/** Creates a project, then saves and renames projects until the server is gone. Answers the confirmed saves. */
async function write(
  origin: string,
  known: Map<string, Known>,
  newId: string,
  onSave: () => void,
): Promise<number> {
  let saves = 0;
  const post = async (path: string, body: unknown) => {
    const answer = await fetch(`${origin}/api/projects/${path}`, {
      method: 'POST',
      body: JSON.stringify(body),
    });
    const result = (await answer.json()) as { file: string; modified: number; error?: string };
    if (answer.ok) return result;
    if (!result.error?.includes(': rename ')) throw new Error(`${path}: ${result.error}`);
    return undefined; // another program has the file open
  };
  /**
   * Asks where each project lies: not where it was after a move, nor always after a rename that was refused halfway.
   */
  const lookAgain = async () => {
    const answer = await fetch(`${origin}/api/projects`);
    const { items } = (await answer.json()) as { items: ProjectListItem[] };
    for (const { id, file, modified } of items) Object.assign(known.get(id!)!, { file, modified });
  };
  const save = async (project: Known) => {
    const { id, file, modified, confirmed } = project;
    const text = textOf(id, confirmed + 1);
    const saved = await post('save', { file, text, baseModified: modified });
    if (!saved) return;
    Object.assign(project, saved);
    project.confirmed++;
    known.set(id, project);
    saves++;
    onSave();
  };
  try {
    await post('migrate', {});
    await lookAgain();
    if (known.size < PROJECTS) await save({ id: newId, file: newId, modified: 0, confirmed: 0 });
    while (true) {
      for (const project of shuffled(known)) {
        await save(project);
        const name = `${project.id} ${Math.random().toString(36).slice(2, 6)}`;
        const renamed = await post('rename', { file: project.file, name });
        if (renamed) Object.assign(project, renamed);
        else await lookAgain();
      }
    }
  } catch (error) {
    // `fetch` fails with a TypeError when the connection breaks: the server is gone, as it should be.
    if (!(error instanceof TypeError)) throw error;
  }
  return saves;
}

function shuffled(known: Map<string, Known>): Known[] {
  const order = [...known.values()].map((project) => ({ project, place: Math.random() }));
  return order.sort((a, b) => a.place - b.place).map(({ project }) => project);
}

/** Compares the disk with what was confirmed, and takes over what the last moment still brought about. */
async function checkProjects(dir: string, known: Map<string, Known>): Promise<void> {
  migrateProjects(dir, dir); // as the next start does
  const items = await listProjects(dir);
  for (const { file, id } of items) {
    const { text, modified } = readProject(file, dir);
    const { save, end } = JSON.parse(text) as { save: number; end: boolean };
    const before = known.get(id!)?.confirmed ?? 0;
    if (!end || save < before || save > before + 1) throw new Error(`${file}: save ${save} after ${before}`);
    known.set(id!, { id: id!, file, modified, confirmed: save });
  }
  const ids = new Set(items.map(({ id }) => id));
  if (ids.size !== items.length) throw new Error('a project is there twice');
  for (const { id, file } of known.values()) if (!ids.has(id)) throw new Error(`${file} is lost`);
}

/** Parses the older copies that were not there at the last look. `read` has the save that each of them holds. */
function checkCopies(dir: string, read: Map<string, string>): void {
  for (const path of readdirSync(dir, { recursive: true, encoding: 'utf8' })) {
    const name = basename(path); // the folders are renamed, the copies are not
    if (!path.includes('.versions') || !name.endsWith('.json') || read.has(name)) continue;
    const { save } = JSON.parse(readFileSync(join(dir, path), 'utf8')) as { save: number };
    const version = `${name.replace(/ \S+$/, '')}: save ${save}`;
    if ([...read.values()].includes(version)) throw new Error(`two copies of ${version}`);
    read.set(name, version);
  }
}

async function startStore(dir: string): Promise<{ server: ChildProcess; origin: string }> {
  const server = spawn(process.execPath, [import.meta.filename, 'serve'], {
    env: { ...process.env, NIVALO_PROJECTS_DIR: dir },
    stdio: ['pipe', 'pipe', 'inherit'],
  });
  const [port] = await once(server.stdout!, 'data');
  return { server, origin: `http://127.0.0.1:${String(port).trim()}` };
}

/** Locks files as other programs do: they have some open for a moment, and some until the end. */
function lockSome(): void {
  const locked = new Map<string, boolean>();
  lockFiles((_, to) => {
    if (!locked.has(to)) locked.set(to, Math.random() < 0.03);
    return locked.get(to)! || Math.random() < 0.2;
  });
}

function serve(): void {
  lockSome();
  const answerProjects = projectsApi(folderOfProcess({}), {});
  const server = createServer((request, answer) => void answerProjects(request, answer));
  server.listen(0, '127.0.0.1', () => console.log((server.address() as AddressInfo).port));
  process.stdin.on('end', () => process.exit()).resume(); // the test itself was stopped
}

if (import.meta.main) {
  if (process.argv[2] === 'serve') serve();
  else console.log(await crashTest(Number(process.argv[2] ?? 300)));
}
