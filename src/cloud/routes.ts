// Which call does what, by method and path below /v1/. A call without a result is answered by `{ok: true}`, one that
// gives a function by what that writes.
import { type Body, Refusal } from '../server/answer.ts';
import {
  type AccountStore,
  changePassword,
  deleteAccount,
  login,
  logout,
  readProfile,
  register,
  type SignedIn,
  saveProfile,
} from './accounts.ts';
import { toAssistant } from './assistant.ts';
import { countEvents } from './counters.ts';
import { readManifest, readPack } from './dataPacks.ts';
import { deleteProject, hadText, knowsRevision, listProjects, readProject, saveProject } from './projects.ts';

type ForAll = (
  store: AccountStore,
  body: Body,
  query: URLSearchParams,
  user: SignedIn | undefined,
) => unknown;
type ForSignedIn = (store: AccountStore, user: SignedIn, body: Body, query: URLSearchParams) => unknown;

export const FOR_ALL = new Map<string, ForAll>([
  ['POST auth/register', register],
  ['POST auth/login', login],
  ['POST auth/reset', refuseReset],
  ['POST auth/reset/confirm', refuseReset],
  ['POST stats', ({ database }, body) => countEvents(database, body)],
  ['GET data/manifest', ({ packs }) => readManifest(packs)],
  ['GET data/pack', ({ packs }, _, query, user) => readPack(packs, query, user !== undefined)],
]);

export const FOR_SIGNED_IN = new Map<string, ForSignedIn>([
  ['POST auth/logout', logout],
  ['POST auth/password', changePassword],
  ['POST auth/delete', deleteAccount],
  ['GET profile', (store, user, _, query) => readProfile(store, user, query.get('unless') ?? '')],
  ['POST profile', saveProfile],
  ['GET projects', ({ database }, { id }) => listProjects(database, id)],
  ['GET projects/file', ({ database }, { id }, _, query) => readProject(database, id, query.get('id') ?? '')],
  [
    'GET projects/known',
    ({ database }, { id }, _, query) =>
      knowsRevision(database, id, query.get('id') ?? '', Number(query.get('rev'))),
  ],
  [
    'GET projects/had',
    ({ database }, { id }, _, query) => hadText(database, id, query.get('id') ?? '', query.get('hash') ?? ''),
  ],
  ['POST projects/save', ({ database }, { id }, body) => saveProject(database, id, body)],
  ['POST projects/delete', ({ database }, { id }, body) => deleteProject(database, id, body)],
  ['POST ai/chat', ({ assistant }, { id }, body) => toAssistant(assistant, '/api/chat', id, body)],
  ['POST ai/reset', ({ assistant }, { id }, body) => toAssistant(assistant, '/api/chat/reset', id, body)],
  // Nothing uploads photos yet.
  ['GET projects/photos', () => ({ items: [] })],
  ['GET projects/photo', () => refuse(404, 'Такого фото на сервере нет.')],
]);

/** Calls whose bodies hold a project, files or the firm's price lists. */
export const LARGE = new Set(['projects/save', 'profile', 'ai/chat']);

/** What this service does not do, with the way around it. */
const NOT_HERE: [prefix: string, text: string][] = [
  ['company/bank', 'Поиск по БИК на этом сервере не подключён. Заполните реквизиты вручную.'],
  ['company/', 'Поиск по ИНН на этом сервере не подключён. Заполните реквизиты вручную.'],
];

export function refuseUnknown(path: string): never {
  const text = NOT_HERE.find(([prefix]) => path.startsWith(prefix))?.[1];
  return text ? refuse(501, text) : refuse(404, 'нет такого адреса');
}

function refuseReset(): never {
  refuse(
    501,
    'Этот сервер не отправляет писем, пароль не восстановить. Зарегистрируйтесь с другой почтой: проекты в папке на этом компьютере останутся.',
  );
}

function refuse(status: number, text: string): never {
  throw new Refusal(status, text);
}
