// The program's window: the machine's own browser without its bars, steered over a debugging pipe.
import { spawn } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Readable, Writable } from 'node:stream';
import { quietProfile } from './browserProfile.ts';
import { connectPipe, type Send } from './debugPipe.ts';
import type { Log } from './log.ts';

export interface WindowSettings {
  /** Program file of a Chromium-family browser. */
  browser: string;
  /** Further arguments for it. */
  browserArgs: string[];
  /** Folder for its profile, which no other browser uses. */
  profile: string;
  /** Address where the page lives. Every other address opens outside. */
  origin: string;
  openOutside: (url: string) => void;
  log: Log;
}

export interface ProgramWindow {
  /** Fails when the browser ends without showing the window. */
  opened: Promise<void>;
  /** Resolves when the user has closed it. */
  closed: Promise<void>;
  close(): Promise<void>;
  focus(): Promise<void>;
  printPdf(): Promise<Uint8Array>;
  paintTitle(color: string): Promise<void>;
  /** Whether a request to the proposal folders comes from this window. */
  isSender(request: IncomingMessage): boolean;
}

interface OpenPage {
  targetId: string;
  /** A new window that has not been sent anywhere yet. */
  empty: boolean;
}

/** Longest time until the window shows, enough for the first start on a slow disk. */
const START_MS = 30_000;

/** Longest time until the browser ends, enough for it to write its profile; the next start waits for its end. */
const END_MS = 5_000;

/** Requests whose answer depends on the window: they carry its key. */
const KEYED_PATH = '/api/projects/kp-folder/';
const KEY_HEADER = 'x-kelvora-window';

/** Runs in every page before its own code: links leave the program without a window flashing up for them. */
const LINKS_OUTSIDE = `(() => {
  const leaves = (url) => {
    const { protocol, origin } = new URL(url, location.href);
    return /^(https?|mailto|tel):$/.test(protocol) && origin !== location.origin;
  };
  const openInside = window.open;
  window.open = (url = '', ...rest) => {
    if (!leaves(url)) return openInside.call(window, url, ...rest);
    kelvoraOpenOutside(String(new URL(url, location.href)));
    return null;
  };
  addEventListener('click', (event) => {
    const link = event.target.closest?.('a[href]');
    if (event.defaultPrevented || !link || !leaves(link.href)) return;
    event.preventDefault();
    kelvoraOpenOutside(link.href);
  });
})()`;

/** Opens the window on the origin. */
export function openWindow(settings: WindowSettings): ProgramWindow {
  const { origin, log, openOutside } = settings;
  const key = randomUUID();
  /** Pages by debugging session; the first is the main window. */
  const pages = new Map<string, OpenPage>();
  const opened = Promise.withResolvers<void>();
  const closed = Promise.withResolvers<void>();

  quietProfile(settings.profile);
  const browser = spawn(settings.browser, browserArguments(settings), {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
  });
  const ended = (error: Error) => {
    opened.reject(error);
    closed.resolve();
  };
  browser.on('error', ended);
  browser.on('exit', (code) => ended(new Error(`браузер завершился: ${code}`)));
  const tooLate = setTimeout(() => browser.kill(), START_MS);
  const [toBrowser, fromBrowser] = browser.stdio.slice(3) as [Writable, Readable];
  const send = connectPipe(toBrowser, fromBrowser, (method, params, session) => {
    EVENTS[method]?.(params, session)?.catch((error: Error) => {
      // A page that closes before the answer leaves nothing to do.
      if (pages.size > 0) log(`окно: ${method}: ${error.message}`);
    });
  });

  // biome-ignore lint/suspicious/noExplicitAny: the protocol's own records.
  const EVENTS: Record<string, (params: any, session: string) => Promise<void>> = {
    async 'Target.attachedToTarget'({ sessionId, targetInfo: { targetId, url } }) {
      if (isInside(url)) {
        pages.set(sessionId, { targetId, empty: url === '' });
        await preparePage(send, sessionId, origin);
        opened.resolve();
      } else {
        // The browser's own pages, such as a new tab, have no place in the program.
        log(`окно: не открыто: ${url}`);
        await send('Target.closeTarget', { targetId });
      }
    },
    async 'Target.detachedFromTarget'({ sessionId }) {
      if (pages.delete(sessionId) && pages.size === 0) await end();
    },
    async 'Runtime.bindingCalled'({ payload }) {
      openOutside(payload);
    },
    async 'Fetch.requestPaused'({ requestId, request, frameId }, session) {
      const page = pages.get(session);
      // A frame inside the page shows what the page put there.
      if (page && frameId === page.targetId && !isInside(request.url)) {
        openOutside(request.url);
        if (page.empty) await send('Target.closeTarget', { targetId: page.targetId });
        else await send('Fetch.failRequest', { requestId, errorReason: 'Aborted' }, session);
        return;
      }
      if (page) page.empty = false;
      const isKeyed = request.url.startsWith(`${origin}${KEYED_PATH}`) && session === mainSession();
      const headers = Object.entries({ ...request.headers, [KEY_HEADER]: key });
      await send(
        'Fetch.continueRequest',
        { requestId, ...(isKeyed && { headers: headers.map(([name, value]) => ({ name, value })) }) },
        session,
      );
    },
  };

  /** Ends the browser: without its last page it may go on without a window. */
  function end(): Promise<void> {
    const tooLong = setTimeout(() => browser.kill(), END_MS);
    send('Browser.close').catch(() => {}); // it has ended already
    return closed.promise.finally(() => clearTimeout(tooLong));
  }

  function isInside(url: string): boolean {
    return url === '' || url === 'about:blank' || new URL(url).origin === origin;
  }

  function mainSession(): string {
    const [session] = pages.keys();
    if (session === undefined) throw new Error('окно программы закрыто');
    return session;
  }

  async function setWindowState(windowState: 'normal' | 'maximized', onlyFrom?: string): Promise<void> {
    const { windowId, bounds } = await send('Browser.getWindowForTarget', {}, mainSession());
    if (onlyFrom && bounds.windowState !== onlyFrom) return;
    await send('Browser.setWindowBounds', { windowId, bounds: { windowState } });
  }

  prepareBrowser(send, origin, log);
  return {
    opened: opened.promise
      .finally(() => clearTimeout(tooLate))
      .then(() => setWindowState('maximized').catch((error) => log(`окно: ${error.message}`))),
    closed: closed.promise,
    close: end,
    async focus() {
      await setWindowState('normal', 'minimized');
      await send('Page.bringToFront', {}, mainSession());
    },
    async printPdf() {
      const options = { printBackground: true, preferCSSPageSize: true };
      const { data } = await send('Page.printToPDF', options, mainSession());
      return Buffer.from(data, 'base64');
    },
    async paintTitle(color) {
      const expression = `document.querySelector('meta[name=theme-color]').content = ${JSON.stringify(color)}`;
      await send('Runtime.evaluate', { expression }, mainSession());
    },
    isSender: ({ headers }) => headers[KEY_HEADER] === key,
  };
}

/** Has the browser announce its pages, and lets the program's own one listen. */
function prepareBrowser(send: Send, origin: string, log: Log): void {
  // Only pages: the developer tools and the parts of the browser's own frame are targets, too.
  const filter = [{ type: 'page' }];
  send('Target.setAutoAttach', {
    autoAttach: true,
    waitForDebuggerOnStart: true,
    flatten: true,
    filter,
  }).catch(() => {}); // the browser has ended, and says so itself

  // Questions to the assistant are dictated, and a window without an address bar has no place to allow that.
  send('Browser.setPermission', {
    permission: { name: 'microphone' },
    setting: 'granted',
    origin,
  }).catch((error: Error) => log(`микрофон: ${error.message}`));
}

/** Puts the rules of the program into a new page, then lets it begin. */
async function preparePage(send: Send, session: string, origin: string): Promise<void> {
  const patterns = [{ urlPattern: '*', resourceType: 'Document' }, { urlPattern: `${origin}${KEYED_PATH}*` }];
  await Promise.all([
    send('Fetch.enable', { patterns }, session),
    send('Page.enable', {}, session),
    send('Runtime.enable', {}, session),
    send('Runtime.addBinding', { name: 'kelvoraOpenOutside' }, session),
    send('Page.addScriptToEvaluateOnNewDocument', { source: LINKS_OUTSIDE, runImmediately: true }, session),
    send('Runtime.runIfWaitingForDebugger', {}, session),
  ]);
}

function browserArguments({ origin, profile, browserArgs }: WindowSettings): string[] {
  return [
    `--app=${origin}/`,
    `--user-data-dir=${profile}`,
    '--remote-debugging-pipe',
    '--window-size=1440,900',
    '--no-first-run',
    '--no-default-browser-check',
    '--hide-crash-restore-bubble',
    '--disable-popup-blocking',
    // Edge would start itself anew in two cases, and its new window would be out of reach.
    '--edge-skip-compat-layer-relaunch',
    '--do-not-de-elevate',
    // The browser refuses to run for root in its sandbox; the second switch hides its remark about that.
    ...(process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : []),
    ...browserArgs,
  ];
}
