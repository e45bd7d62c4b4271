// For tests of the page's plain modules without a page: what a browser gives them, on the server of the test.
//
//   inBrowser(server.origin, storage);
//   const { signIn } = await import('./account.ts');
//
// Modules imported afterwards start anew, as after a reload. Another storage makes another computer.
import { vi } from 'vitest';

const request = globalThis.fetch;

/**
 * What a test of several computers has to fake: a page that is gone must not go on. What it has left for later would
 * reach the storage of the next one.
 */
export const PAGE_TIMERS: ('setTimeout' | 'clearTimeout')[] = ['setTimeout', 'clearTimeout'];

/** What a browser keeps for the page. */
export type Storage = Map<string, string>;

export function inBrowser(origin: string, storage: Storage = new Map()): Storage {
  vi.resetModules();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => storage.get(key) ?? null,
    setItem: (key: string, text: string) => storage.set(key, text),
    removeItem: (key: string) => storage.delete(key),
  });
  vi.stubGlobal('location', new URL(origin));
  vi.stubGlobal('fetch', (url: string, options?: RequestInit) => request(new URL(url, origin), options));
  return storage;
}
