// The local API over the projects folder and the program's window, under /api/projects.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { resolve } from 'node:path';
import { textOf } from '../core/plainRecords.ts';
import { type Body, failure, readBody, send, sendFailure } from '../server/answer.ts';
import { refuseForeign } from '../server/guard.ts';
import { readCompany, saveCompany } from './company.ts';
import {
  canPick,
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
import { projectsDir, setProjectsDir } from './projectPaths.ts';
import { readProject, renameProject, savePhoto, saveProject, trashProject } from './projects.ts';
import { shellHooks, type TitleBar } from './shellHooks.ts';

const KP_FOLDER = '/api/projects/kp-folder';

/** Characters of the largest request body. */
const BODY_LIMIT = 20_000_000;

/** Gives the answer's body; an action without a result is answered by `{ok: true}`. */
type Route = (request: IncomingMessage, url: URL) => unknown;

/** Answers a request under /api/projects; false when it is another's. */
export async function handleProjects(request: IncomingMessage, answer: ServerResponse): Promise<boolean> {
  const url = new URL(request.url ?? '/', 'http://127.0.0.1');
  if (!url.pathname.startsWith('/api/projects')) return false;
  if (refuseForeign(request, answer)) return true;
  try {
    const result = await routeOf(request, url)(request, url);
    send(answer, 200, result ?? { ok: true });
  } catch (error) {
    sendFailure(answer, error);
  }
  return true;
}

function routeOf({ method }: IncomingMessage, { pathname }: URL): Route {
  const route = ROUTES.get(`${method} ${pathname}`);
  if (route) return route;
  if (method === 'POST' && pathname.startsWith(KP_FOLDER)) return kpFolderAction;
  throw failure(404, 'нет такого адреса');
}

const ROUTES = new Map<string, Route>([
  ['GET /api/projects', async () => ({ dir: projectsDir(), items: await listProjects() })],
  ['GET /api/projects/file', (_, url) => readProject(url.searchParams.get('file') ?? '')],
  ['POST /api/projects/save', withBody(save)],
  ['POST /api/projects/rename', withBody(({ file, name }) => renameProject(textOf(file), textOf(name)))],
  ['POST /api/projects/delete', withBody(({ file }) => trashProject(textOf(file)))],
  ['POST /api/projects/photo', withBody(photo)],
  ['POST /api/projects/migrate', withBody(migrate)],

  ['GET /api/projects/company', () => readCompany()],
  ['POST /api/projects/company', withBody(({ data }) => saveCompany(JSON.stringify(data ?? {}, null, 2)))],

  ['GET /api/projects/dir', () => ({ dir: projectsDir(), pick: canPick(), open: true })],
  ['POST /api/projects/dir', withBody(async ({ dir }) => ({ dir: await setProjectsDir(textOf(dir)) }))],
  [
    'POST /api/projects/dir/pick',
    withBody(async ({ current }) => ({ dir: await pickFolder(textOf(current)) })),
  ],
  ['POST /api/projects/dir/open', () => openFolder(projectsDir())],
  [`GET ${KP_FOLDER}/caps`, (request) => ({ pick: canPick(), pdf: printerFor(request) !== undefined })],

  ['GET /api/projects/app', () => ({ desktop: shellHooks.checkUpdates !== undefined })],
  ['POST /api/projects/app/update', checkUpdates],
  ['POST /api/projects/app/titlebar', withBody(paintTitleBar)],
]);

async function bodyOf(request: IncomingMessage): Promise<Body> {
  const body = await readBody(request, BODY_LIMIT);
  if (!body) throw new Error('слишком большой проект');
  return body;
}

function withBody(run: (body: Body) => unknown): Route {
  return async (request) => run(await bodyOf(request));
}

function save(body: Body) {
  return saveProject(textOf(body.file), textOf(body.text), {
    ...(typeof body.baseModified === 'number' && { baseModified: body.baseModified }),
    force: body.force === true,
    mustExist: body.mustExist === true,
    fresh: body.fresh === true,
    keepTime: body.keepTime === true,
  });
}

function photo({ file, name, data }: Body) {
  const { existed } = savePhoto(textOf(file), textOf(name), Buffer.from(textOf(data), 'base64'));
  return { existed };
}

/** Sorts flat projects into proposal folders: under `root` when there is such a folder, else where they are. */
async function migrate(body: Body) {
  const from = projectsDir();
  const root = textOf(body.root) === '' ? from : resolve(expandRoot(textOf(body.root)));
  const to = isFolder(root) ? root : from;
  const { moved } = migrateProjects(from, to);
  if (to !== from) await setProjectsDir(to);
  return { dir: projectsDir(), moved };
}

async function kpFolderAction(request: IncomingMessage, { pathname }: URL) {
  const body = await bodyOf(request);
  const root = textOf(body.root) || projectsDir();
  switch (pathname.slice(KP_FOLDER.length)) {
    case '/pick':
      return { root: await pickFolder(root) };
    case '/create':
      return createKpFolder(root, textOf(body.name));
    case '/open': {
      const path = folderPath(root, textOf(body.folder));
      await openFolder(path);
      return { path };
    }
    case '/pdf': {
      const print = printerFor(request);
      if (!print) throw failure(501, 'PDF в папку — только в программе для Windows');
      return { path: writeToFolder(root, textOf(body.folder), textOf(body.file), '.pdf', await print()) };
    }
    default:
      throw failure(404, 'нет такого адреса');
  }
}

/** Printing for the page that asks: only the program's own window can be printed. */
function printerFor(request: IncomingMessage): (() => Promise<Uint8Array>) | undefined {
  return (shellHooks.isOwnWindow?.(request) ?? true) ? shellHooks.printPdf : undefined;
}

function checkUpdates() {
  if (!shellHooks.checkUpdates) throw failure(501, 'только в программе для Windows');
  return shellHooks.checkUpdates();
}

function paintTitleBar({ color, height }: Body): void {
  if (typeof color !== 'string' || !/^#[0-9a-f]{6}$/i.test(color)) return;
  if (typeof height !== 'number' || height < 28 || height > 80) return;
  const bar: TitleBar = { color, height: Math.round(height) };
  shellHooks.titleBar?.(bar);
}
