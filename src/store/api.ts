// The local API over the projects folder and the program's window, under /api/projects.
import { existsSync, mkdirSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { resolve } from 'node:path';
import { textOf } from '../core/plainRecords.ts';
import { answerWith, type Body, Refusal, readBody, routeOf } from '../server/answer.ts';
import { refuseForeign } from '../server/guard.ts';
import { readCompany, saveCompany } from './company.ts';
import {
  createKpFolder,
  expandRoot,
  folderPath,
  isFolder,
  openFolder,
  pickFolder,
  writeToFolder,
} from './kpFolders.ts';
import { migrateProjects } from './migrate.ts';
import { listProjects } from './projectList.ts';
import { isInTrash, readProject, renameProject, savePhoto, saveProject, trashProject } from './projects.ts';
import { type ProjectsFolder, presentPath, setProjectsDir } from './projectsFolder.ts';
import type { ShellHooks, TitleBar } from './shellHooks.ts';

/**
 * Shared by the GET route in the table and by `kpFolderAction`, which cuts it off to find the
 * action.
 */
const KP_FOLDER = '/api/projects/kp-folder';

/** Characters of the largest request body. */
const BODY_LIMIT = 20_000_000;

/** What is served, and what the program's window does for it. */
interface Store {
  /**
   * Its `path()` is for routes that must work even when the folder is gone, such as showing or
   * changing it; the others go through `dir`.
   */
  folder: ProjectsFolder;
  /** Path of the folder; fails when it was there and is gone. */
  dir: () => string;
  /**
   * A hook that is missing means that the window cannot do this. They are looked up at each
   * request, so one added later counts at once.
   */
  hooks: ShellHooks;
}

/** Gives the answer's body; an action without a result is answered by `{ok: true}`. */
type Route = (store: Store, request: IncomingMessage, url: URL) => unknown;

/**
 * Answers the requests under /api/projects; false when one is another's. `known`: projects folders of earlier starts.
 */
export function projectsApi(folder: ProjectsFolder, hooks: ShellHooks, known: readonly string[] = []) {
  // Made once and not per request: to tell a folder that has vanished from one that never was, it
  // must remember earlier requests.
  const dir = presentPath(folder, known);
  return async (request: IncomingMessage, answer: ServerResponse): Promise<boolean> => {
    // The base only makes a relative address parseable; nothing reads its host.
    const url = new URL(request.url ?? '/', 'http://127.0.0.1');
    // The prefix is compared without a slash after it, so `/api/projectsx` is also answered here,
    // with a 404 from the routes.
    if (!url.pathname.startsWith('/api/projects')) return false;
    // Comes before the body is read or a route runs. The refusal has been sent by then, so the
    // request counts as answered.
    if (refuseForeign(request, answer)) return true;
    // The route is chosen and run inside the callback, so that whatever it throws, a broken body
    // included, becomes a JSON answer.
    await answerWith(answer, () => {
      // Folder actions share their body and root and so have one function. Only POST goes there; a
      // GET under the same prefix is looked up in the table.
      const isKpFolder = request.method === 'POST' && url.pathname.startsWith(KP_FOLDER);
      const route = isKpFolder ? kpFolderAction : routeOf(ROUTES, request, url.pathname);
      return route({ folder, dir, hooks }, request, url);
    });
    return true;
  };
}

const ROUTES = new Map<string, Route>([
  [
    'GET /api/projects',
    async (store) => {
      // Fails for a folder that has vanished. The missing folder that `isMissing` reports below is
      // therefore one that has not been made yet.
      const dir = store.dir();
      // Filled by `listProjects` while it runs, so its size means something only after the await.
      const unread = new Set<string>();
      const items = await listProjects(dir, unread);
      return {
        dir,
        ...(!existsSync(dir) && { isMissing: true }),
        ...(unread.size > 0 && { isPartial: true }),
        items,
      };
    },
  ],
  ['GET /api/projects/file', ({ dir }, _, url) => readProject(url.searchParams.get('file') ?? '', dir())],
  ['POST /api/projects/save', withBody(save)],
  [
    'POST /api/projects/rename',
    withBody(({ file, name, number }, { dir }) =>
      renameProject(
        textOf(file),
        textOf(name),
        dir(),
        Number.isSafeInteger(number) ? Number(number) : undefined,
      ),
    ),
  ],
  [
    'POST /api/projects/delete',
    withBody(({ file, baseModified }, { dir }) => trashProject(textOf(file), dir(), numberOf(baseModified))),
  ],
  [
    'GET /api/projects/trash',
    ({ dir }, _, { searchParams }) => ({
      has: isInTrash(searchParams.get('id') ?? '', searchParams.get('save') ?? '', dir()),
    }),
  ],
  ['POST /api/projects/photo', withBody(photo)],
  ['POST /api/projects/migrate', withBody(migrate)],

  [
    'GET /api/projects/company',
    ({ dir }, _, url) => readCompany(dir(), Number(url.searchParams.get('unless') || Number.NaN)),
  ],
  [
    'POST /api/projects/company',
    withBody(({ data, baseModified }, { dir }) =>
      saveCompany(JSON.stringify(data ?? {}, null, 2), dir(), numberOf(baseModified)),
    ),
  ],

  [
    'GET /api/projects/dir',
    ({ folder, hooks }) => ({ dir: folder.path(), pick: hooks.pickFolder !== undefined, open: true }),
  ],
  [
    'POST /api/projects/dir',
    withBody(async ({ dir }, { folder }) => ({ dir: await setProjectsDir(folder, textOf(dir)) })),
  ],
  [
    'POST /api/projects/dir/pick',
    withBody(async ({ current }, { hooks }) => ({ dir: await pickFolder(textOf(current), hooks) })),
  ],
  ['POST /api/projects/dir/open', ({ folder, hooks }) => openFolder(folder.path(), hooks)],
  [
    `GET ${KP_FOLDER}/caps`,
    ({ hooks }, request) => ({
      pick: hooks.pickFolder !== undefined,
      pdf: printerFor(request, hooks) !== undefined,
    }),
  ],

  ['GET /api/projects/app', ({ hooks }) => ({ desktop: hooks.checkUpdates !== undefined })],
  ['POST /api/projects/app/update', ({ hooks }) => checkUpdates(hooks)],
  ['POST /api/projects/app/titlebar', withBody(paintTitleBar)],
]);

async function bodyOf(request: IncomingMessage): Promise<Body> {
  const body = await readBody(request, BODY_LIMIT);
  // `readBody` gives nothing for a body over the limit.
  if (!body) throw new Error('слишком большой проект');
  return body;
}

/**
 * The body is read and parsed before `run` starts, so an action never begins on half a request.
 */
function withBody(run: (body: Body, store: Store) => unknown): Route {
  return async (store, request) => run(await bodyOf(request), store);
}

/**
 * Strings are not converted: "5" counts as no time given, which leads to a conflict rather than to
 * a save on a doubtful base.
 */
function numberOf(value: unknown): number | undefined {
  return typeof value === 'number' ? value : undefined;
}

function save(body: Body, { dir }: Store) {
  const baseModified = numberOf(body.baseModified);
  // An unknown base time is left out instead of being passed as undefined, and a flag holds only
  // as true itself: the string "true" does not force a save.
  const options = {
    ...(baseModified !== undefined && { baseModified }),
    force: body.force === true,
    mustExist: body.mustExist === true,
    fresh: body.fresh === true,
    keepTime: body.keepTime === true,
  };
  return saveProject(textOf(body.file), textOf(body.text), options, dir());
}

function photo({ file, name, data }: Body, { dir }: Store) {
  const bytes = Buffer.from(textOf(data), 'base64');
  const { existed } = savePhoto(textOf(file), textOf(name), bytes, dir());
  return { existed };
}

/** Sorts flat projects into proposal folders: under `root` when there is such a folder, else where they are. */
async function migrate(body: Body, { folder }: Store) {
  // Taken before the switch below, after which `folder.path()` names the new folder.
  const from = folder.path();
  const root = textOf(body.root) === '' ? from : resolve(expandRoot(textOf(body.root)));
  // A root that does not exist is not an error; the projects are then sorted within their present
  // folder.
  const to = isFolder(root) ? root : from;
  const { moved } = migrateProjects(from, to);
  // The files move first. If that throws, the program keeps the folder it had.
  if (to !== from) await setProjectsDir(folder, to);
  return { dir: folder.path(), moved };
}

async function kpFolderAction({ folder, dir, hooks }: Store, request: IncomingMessage, { pathname }: URL) {
  const body = await bodyOf(request);
  const action = pathname.slice(KP_FOLDER.length);
  // Stands before `dir()` is asked, which would throw for a vanished folder, just when the user
  // needs to pick another.
  if (action === '/pick') return { root: await pickFolder(textOf(body.root) || folder.path(), hooks) };
  // A root from the request wins; only without one must the projects folder be present.
  const root = textOf(body.root) || dir();
  switch (action) {
    case '/create':
      // The first project makes the projects folder, whether it is saved first or gets its own folder first.
      if (!textOf(body.root)) mkdirSync(root, { recursive: true });
      return createKpFolder(root, textOf(body.name));
    case '/open': {
      const path = folderPath(root, textOf(body.folder));
      await openFolder(path, hooks);
      return { path };
    }
    case '/pdf': {
      // Checked before printing, so that a page outside the window gets its refusal and no file is
      // touched.
      const print = printerFor(request, hooks);
      if (!print) throw new Refusal(501, 'PDF в папку — только в программе для Windows');
      // The folder is looked for only after the printing, which takes a while: the project may
      // have been renamed in the meantime.
      return { path: writeToFolder(root, textOf(body.folder), textOf(body.file), '.pdf', await print()) };
    }
    default:
      throw new Refusal(404, 'нет такого адреса');
  }
}

/** Printing for the page that asks: only the program's own window can be printed. */
function printerFor(request: IncomingMessage, hooks: ShellHooks): ShellHooks['printPdf'] {
  // Where no hook tells windows apart, each request counts as the window's own. A false from the
  // hook stays false, since `??` replaces only null and undefined.
  return (hooks.isOwnWindow?.(request) ?? true) ? hooks.printPdf : undefined;
}

function checkUpdates(hooks: ShellHooks) {
  if (!hooks.checkUpdates) throw new Refusal(501, 'только в программе для Windows');
  return hooks.checkUpdates();
}

function paintTitleBar({ color, height }: Body, { hooks }: Store): void {
  // Unsuitable values are dropped without an error, so the page gets `{ok: true}` either way.
  if (typeof color !== 'string' || !/^#[0-9a-f]{6}$/i.test(color)) return;
  // The range is checked before rounding: 79.6 passes and becomes 80, while 80.4 is refused.
  if (typeof height !== 'number' || height < 28 || height > 80) return;
  const bar: TitleBar = { color, height: Math.round(height) };
  hooks.titleBar?.(bar);
}
