// The line to the window with the open project: the service asks over an event stream, the window answers by requests.
import { randomUUID } from 'node:crypto';
import type { ServerResponse } from 'node:http';
import type { AssistantProjectPayload } from '../core/assistant/assistantProject.ts';
import { isRecord } from '../core/plainRecords.ts';
import { openStream, sendRecord } from './eventStream.ts';
import type { BridgeMessage, EditEvent } from './messages.ts';

export const NO_PAGE =
  'Кельвора не подключён: откройте программу и проект, в «Настройки → Помощник ИИ» включите «Разрешить подключение».';
const NO_ANSWER = 'Окно Кельвора не ответило. Проверьте, что программа открыта и не занята.';
const ANSWER_MS = 15_000;
/** Time between two signs of life, which keep whoever stands between from closing a silent line. */
const PING_MS = 25_000;

/** The open project at the moment of one question about it. */
export interface Snapshot {
  id: string;
  /** The project, or `{error}` when the window could not make it. */
  project: AssistantProjectPayload;
}

export interface Bridge {
  isConnected: () => boolean;
  /** Gives the line to the window that asks for it; the one that had it is told. */
  attach: (page: ServerResponse) => void;
  /** False when nobody waits for this answer any more. */
  reply: (id: unknown, data: unknown) => boolean;
  /** `snapshot` and `edit` fail with the text for the user. */
  snapshot: () => Promise<Snapshot>;
  /** Has edits made on the project of the snapshot repeated on the open one. */
  edit: (snapshot: string, event: EditEvent, client: string) => Promise<void>;
}

export function openBridge(answerMs = ANSWER_MS): Bridge {
  let page: ServerResponse | undefined;
  const waiting = new Map<string, (data: unknown) => void>();

  const tell = (to: ServerResponse, message: BridgeMessage) => sendRecord(to, message);
  const ask = (message: BridgeMessage): Promise<unknown> => {
    if (!page) return Promise.reject(new Error(NO_PAGE));
    tell(page, message);
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => {
        waiting.delete(message.id);
        reject(new Error(NO_ANSWER));
      }, answerMs);
      waiting.set(message.id, (data) => {
        clearTimeout(timer);
        resolve(data);
      });
    });
  };

  return {
    isConnected: () => page !== undefined,
    attach(next) {
      if (page) {
        tell(page, { id: randomUUID(), kind: 'replaced' });
        page.end();
      }
      openStream(next);
      next.write(': kelvora\n\n');
      page = next;
      const ping = setInterval(() => next.write(': ping\n\n'), PING_MS);
      next.on('close', () => {
        clearInterval(ping);
        if (page === next) page = undefined;
      });
    },
    reply(id, data) {
      const answer = waiting.get(id as string);
      waiting.delete(id as string);
      answer?.(data);
      return answer !== undefined;
    },
    async snapshot() {
      const id = randomUUID();
      return { id, project: (await ask({ id, kind: 'snapshot' })) as AssistantProjectPayload };
    },
    async edit(snapshot, { ops, changes }, client) {
      const data = await ask({ id: randomUUID(), kind: 'edit', snapshot, ops, changes, client });
      if (isRecord(data) && typeof data.error === 'string') throw new Error(data.error);
    },
  };
}
