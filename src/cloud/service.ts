// The account service under /v1/: the same inside the program and on a firm's own machine.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import { answerWith, Refusal, readBody } from '../server/answer.ts';
import { type AccountStore, signedIn } from './accounts.ts';
import type { AssistantPort } from './assistant.ts';
import { isDamaged, openDatabase, setAside } from './database.ts';
import { FOR_ALL, FOR_SIGNED_IN, LARGE, refuseUnknown } from './routes.ts';

/** Characters of the largest request bodies. */
const LARGE_BODY = 40_000_000;
const USUAL_BODY = 100_000;

export interface AccountService {
  /** Answers a request; false when it is not below /v1/. */
  handle(request: IncomingMessage, answer: ServerResponse): Promise<boolean>;
  close(): void;
}

/** The service for accounts and copies of projects. It keeps its data in `folder`, from the first request on. */
export function accountService(
  folder: string,
  log: (text: string) => void,
  assistant: AssistantPort = () => undefined,
): AccountService {
  let store: AccountStore | undefined;
  const packs = join(folder, 'packs');
  const newStore = () => ({ database: openDatabase(folder), wrong: new Map(), assistant, packs });

  function openStore(): AccountStore {
    try {
      store ??= newStore();
    } catch (error) {
      if (!isDamaged(error)) throw error;
      replaceDamaged();
      store = newStore();
    }
    return store;
  }

  /** Makes way for a new file. Projects are not lost with the damaged one, they lie in the projects folder. */
  function replaceDamaged(): void {
    close();
    log(`аккаунты: файл не читается, отложен как «${setAside(folder)}»`);
  }

  function close(): void {
    store?.database.close();
    store = undefined;
  }

  function refusalOf(error: unknown): Refusal {
    if (error instanceof Refusal) return error;
    log(`аккаунты: ${error}`);
    if (isDamaged(error)) replaceDamaged();
    return new Refusal(500, 'Сервер не справился с запросом. Попробуйте ещё раз.');
  }

  return {
    close,
    async handle(request, answer) {
      const url = new URL(request.url ?? '/', 'http://127.0.0.1');
      if (!url.pathname.startsWith('/v1/')) return false;
      const allowed = allowLocalPage(request, answer);
      if (request.method === 'OPTIONS') {
        answer.writeHead(allowed ? 204 : 403).end();
        return true;
      }
      await answerWith(answer, async () => {
        try {
          return await result(request, url, openStore());
        } catch (error) {
          throw refusalOf(error);
        }
      });
      return true;
    },
  };
}

async function result(request: IncomingMessage, url: URL, store: AccountStore): Promise<unknown> {
  const path = url.pathname.slice('/v1/'.length);
  const call = `${request.method} ${path}`;
  const forAll = FOR_ALL.get(call);
  const forSignedIn = FOR_SIGNED_IN.get(call);
  const user = signedIn(store.database, request.headers.authorization);
  // Nobody makes the server keep what it will not use.
  const limit = forAll || (forSignedIn && user) ? (LARGE.has(path) ? LARGE_BODY : USUAL_BODY) : 0;
  const body = await readBody(request, limit).catch(() => {
    throw new Refusal(400, 'Запрос не читается.');
  });
  if (forSignedIn && !user) throw new Refusal(401, 'Войдите в аккаунт заново.', { code: 'session' });
  if (!forAll && !forSignedIn) refuseUnknown(path);
  if (!body) throw new Refusal(413, 'Запрос слишком большой.');
  return forAll
    ? forAll(store, body, url.searchParams, user)
    : forSignedIn!(store, user!, body, url.searchParams);
}

/** Pages of other computers' programs ask a firm's service; pages of other sites may not. */
function allowLocalPage({ headers: { origin } }: IncomingMessage, answer: ServerResponse): boolean {
  answer.setHeader('Vary', 'Origin');
  if (!/^http:\/\/(127\.0\.0\.1|localhost)(:\d+)?$/i.test(origin ?? '')) return false;
  answer.setHeader('Access-Control-Allow-Origin', origin!);
  answer.setHeader('Access-Control-Allow-Headers', 'authorization, content-type');
  answer.setHeader('Access-Control-Max-Age', '86400');
  return true;
}
