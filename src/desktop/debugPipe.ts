// The browser's debugging protocol over two pipes: JSON messages, each ended by a zero byte. No port is open.
import type { Readable, Writable } from 'node:stream';

// biome-ignore lint/suspicious/noExplicitAny: messages of a foreign protocol, read where they are used.
type Params = any;

/** Sends a command to the browser, or to the page of a session, and resolves with its result. */
export type Send = (method: string, params?: object, sessionId?: string) => Promise<Params>;

export type OnEvent = (method: string, params: Params, sessionId: string) => void;

/** Connects both pipes. Calls that still wait when the browser ends fail. */
export function connectPipe(toBrowser: Writable, fromBrowser: Readable, onEvent: OnEvent): Send {
  const waiting = new Map<number, { resolve(result: Params): void; reject(error: Error): void }>();
  let lastId = 0;
  let parts: Buffer[] = [];

  fromBrowser.on('data', (data: Buffer) => {
    let start = 0;
    for (let end = data.indexOf(0); end >= 0; end = data.indexOf(0, start)) {
      parts.push(data.subarray(start, end));
      receive(JSON.parse(Buffer.concat(parts).toString()));
      parts = [];
      start = end + 1;
    }
    parts.push(data.subarray(start));
  });
  fromBrowser.on('close', () => {
    for (const { reject } of waiting.values()) reject(new Error('окно программы закрыто'));
    waiting.clear();
  });
  toBrowser.on('error', () => {}); // the browser has ended: `close` tells it

  function receive({ id, result, error, method, params, sessionId = '' }: Params): void {
    const call = waiting.get(id);
    waiting.delete(id);
    if (id === undefined) onEvent(method, params, sessionId);
    else if (error) call?.reject(new Error(error.message));
    else call?.resolve(result);
  }

  return (method, params = {}, sessionId) =>
    new Promise((resolve, reject) => {
      const id = ++lastId;
      waiting.set(id, { resolve, reject });
      toBrowser.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
    });
}
