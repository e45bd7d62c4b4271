// A made-up office for tests of saving: a clock that the test moves, a projects folder that can be slow or gone,
// a colleague who works in the same files, and a browser whose storage reaches the disk late.
import { AsyncLocalStorage } from 'node:async_hooks';
import { vi } from 'vitest';
import '../../src/core/project/derived.ts'; // loaded by the first project that is opened: no day waits for that
import { parseProject } from '../../src/core/project/file/projectFile.ts';
import type { ProjectFile } from '../../src/core/records.ts';
import type { PriceKeeper } from '../../src/page/project/keptPrices.ts';
import { type OpenProject, openProject } from '../../src/page/project/openProject.ts';
import { draftIn, keepDraft, placesByDraft } from '../../src/page/project/projectDraft.ts';
import { createKpFolder } from '../../src/page/store/folders.ts';
import { listCloud, readCloud, saveCloud } from '../../src/page/store/projectStore.ts';

/** 3 March 2027, 14:05. */
const START = new Date(2027, 2, 3, 14, 5).getTime();

export class Clock {
  time = START;
  /** How far the computer's clock was put forward, ms; what waits does not notice. */
  adjusted = 0;
  #waiting: { at: number; run: () => void }[] = [];

  now = () => this.time + this.adjusted;

  later = (run: () => void, ms: number) => {
    const entry = { at: this.time + ms, run };
    this.#waiting.push(entry);
    return () => {
      this.#waiting = this.#waiting.filter((other) => other !== entry);
    };
  };

  wait = (ms: number) => new Promise<void>((done) => this.later(done, ms));

  /** Lets so much time go by, with all that happens in it. */
  async pass(ms: number): Promise<void> {
    const end = this.time + ms;
    for (;;) {
      await settled();
      const [next] = this.#waiting.toSorted((a, b) => a.at - b.at);
      if (!next || next.at > end) break;
      this.#waiting = this.#waiting.filter((other) => other !== next);
      this.time = Math.max(this.time, next.at);
      next.run();
    }
    this.time = end;
  }
}

/** Done when everything has happened that waits for no time. */
function settled(): Promise<void> {
  return new Promise((done) => setImmediate(done));
}

export interface StoredFile {
  text: string;
  modified: number;
}

/** The local API over a folder in memory: it answers one request after another, as the program does. */
export class Folder {
  readonly files = new Map<string, StoredFile>();
  /** Versions that were written over, and deleted files. */
  readonly older: StoredFile[] = [];
  /** Files that another program has open: nothing can be written there. */
  readonly locked = new Set<string>();
  /** How long an answer takes, ms. */
  slow = 0;
  isGone = false;
  /** What is asked is done, but its answer comes so much later, or never. */
  answersAfter = () => 0;
  losesAnswers = false;
  /** Hears of every write by a window before it happens. */
  onWrite = (_path: string, _old: string | undefined, _text: string) => {};
  #clock: Clock;
  #busyUntil = 0;
  #lastTime = 0;
  #folders = 0;
  #versions = 0;

  constructor(clock: Clock) {
    this.#clock = clock;
  }

  recover(): void {
    this.locked.clear();
    this.isGone = false;
    this.slow = 0;
    this.answersAfter = () => 0;
    this.losesAnswers = false;
  }

  /** Stands in for the page's `fetch`. */
  fetch = async (address: string, options: { body?: string } = {}) => {
    const clock = this.#clock;
    this.#busyUntil = Math.max(clock.time, this.#busyUntil) + this.slow;
    await clock.wait(this.#busyUntil - clock.time);
    const reply = this.#answer(address, options);
    await clock.wait(this.answersAfter());
    return this.losesAnswers ? new Promise(() => {}) : reply;
  };

  #answer(address: string, { body }: { body?: string }) {
    const url = new URL(address, 'http://127.0.0.1');
    const answer = (status: number, reply: object) => ({
      ok: status === 200,
      status,
      json: async () => reply,
    });
    if (this.isGone) return answer(500, { error: 'сетевой путь не найден' });
    const request = { ...Object.fromEntries(url.searchParams), ...JSON.parse(body ?? '{}') };
    if (body && this.locked.has(request.file)) return answer(500, { error: 'файл занят' });
    switch (url.pathname) {
      case '/api/projects': {
        const items = Array.from(this.files, ([file, { text }]) => {
          const { meta, cost } = JSON.parse(text);
          return { file, id: meta.id, kpNumber: cost?.kp.number ?? '' };
        });
        return answer(200, { items });
      }
      case '/api/projects/file': {
        const found = this.files.get(request.file);
        return found ? answer(200, found) : answer(404, { error: 'файла нет' });
      }
      case '/api/projects/save':
        return this.#save(request, answer);
      case '/api/projects/rename': {
        const renamed = `${request.file.slice(0, request.file.lastIndexOf('/'))}/${request.name}`;
        if (!this.files.has(request.file) || this.files.has(renamed)) return answer(500, { error: 'занято' });
        return answer(200, { file: renamed, modified: this.move(request.file, renamed) });
      }
      case '/api/projects/kp-folder/create': {
        const number = ++this.#folders;
        return answer(200, { folder: `${number} ${request.name}`, number, path: `/${number}` });
      }
      default:
        throw new Error(`Unknown address ${url.pathname}`);
    }
  }

  #save(
    request: {
      file: string;
      text: string;
      baseModified?: number;
      mustExist?: boolean;
      force: boolean;
      keepTime?: boolean;
    },
    answer: (status: number, reply: object) => unknown,
  ) {
    const { text, baseModified, mustExist, force, keepTime } = request;
    const path = request.file.includes('/') ? request.file : `${++this.#folders} проект/${request.file}`;
    const old = this.files.get(path);
    if (mustExist && !old) return answer(409, { modified: 0 });
    const isSame = old?.modified === baseModified && [undefined, idIn(text)].includes(idIn(old?.text));
    if (old && !force && !isSame) return answer(409, { modified: old.modified });
    this.onWrite(path, old?.text, text);
    if (old && keepTime) {
      this.files.set(path, { ...old, text });
      return answer(200, { file: path, modified: old.modified });
    }
    return answer(200, { file: path, modified: this.put(path, text) });
  }

  /** Writes a file as anybody may; gives its time. */
  put(path: string, text: string): number {
    const old = this.files.get(path);
    if (old) this.older.push(old);
    this.#lastTime = Math.max(this.#clock.now(), this.#lastTime + 2); // no two versions look the same
    this.files.set(path, { text, modified: this.#lastTime });
    return this.#lastTime;
  }

  move(path: string, to: string): number {
    const found = this.files.get(path)!;
    this.files.delete(path);
    this.files.set(to, found);
    return found.modified;
  }

  remove(path: string): void {
    this.older.push(this.files.get(path)!);
    this.files.delete(path);
  }

  /** A colleague opens the file, changes its content and saves it. */
  colleague(path: string, change: (project: ProjectFile) => void): void {
    const project: ProjectFile = JSON.parse(this.files.get(path)!.text);
    change(project);
    project.savedAt = `${new Date(this.#clock.now()).toISOString()} ${++this.#versions}`;
    this.put(path, JSON.stringify(project));
  }
}

function idIn(text = '{}'): string | undefined {
  return JSON.parse(text).meta?.id;
}

/** The storage of a browser. Killed, it is as it was when it last reached the disk. */
export class BrowserStorage {
  #kept = new Map<string, string>();
  #onDisk = new Map<string, string>();

  getItem = (key: string) => this.#kept.get(key) ?? null;
  setItem = (key: string, text: string) => {
    this.#kept.set(key, text);
  };
  removeItem = (key: string) => {
    this.#kept.delete(key);
  };

  flush(): void {
    this.#onDisk = new Map(this.#kept);
  }
  kill(): void {
    this.#kept = new Map(this.#onDisk);
  }
}

/** How the window hears answers that asks now. */
const hearing = new AsyncLocalStorage<<Answer>(answer: Promise<Answer>) => Promise<Answer>>();

/** What a window asks and tells its user. */
export interface User {
  ask: (question: string) => Promise<boolean>;
  tell?: (text: string) => void;
  say?: (text: string) => void;
  /** Stands in for what the program does with the prices of a project. */
  keepPrices?: PriceKeeper;
}

/** A made-up computer and its browser. Opening a tab anew ends the window in it at once, whatever it was doing. */
export class Office {
  readonly clock = new Clock();
  readonly folder = new Folder(this.clock);
  readonly storage = new BrowserStorage();
  /** The disk of the browser, which takes drafts all the same. */
  isDiskFull = false;
  /** Fields whose text was not handed over yet. */
  fields: (() => void)[] = [];
  /** The window in each tab, and the place that this one has in the browser. */
  readonly #tabs = new Map<number, { window: number; place: number }>();
  #windows = 0;
  /** What each window has sent, on the disk at once. */
  #sent = new Map<string, string[]>();

  /** Places of the open windows. */
  get taken(): ReadonlySet<number> {
    return new Set(Array.from(this.#tabs.values(), ({ place }) => place));
  }

  closeTab(tab: number): void {
    this.#tabs.delete(tab);
  }

  openWindow(user: User, tab = 1): OpenProject {
    const { ask, tell = () => {}, say = () => {}, keepPrices = (project) => project } = user;
    vi.stubGlobal('localStorage', this.storage);
    // With several windows, only the one that asks hears the answer.
    vi.stubGlobal('fetch', (address: string, options?: { body?: string }) =>
      hearing.getStore()!(this.folder.fetch(address, options)),
    );
    this.closeTab(tab);
    const mine = ++this.#windows;
    const place = placesByDraft().find((one) => !this.taken.has(one))!;
    this.#tabs.set(tab, { window: mine, place });
    const isOpen = () => this.#tabs.get(tab)?.window === mine;
    /** An answer that finds no window is heard by nobody. */
    const heard = <Answer>(answer: Promise<Answer>) =>
      new Promise<Answer>((resolve, reject) => answer.then((value) => isOpen() && resolve(value), reject));
    const asking =
      <Given extends unknown[], Answer>(run: (...given: Given) => Answer) =>
      (...given: Given) =>
        hearing.run(heard, () => run(...given));
    this.fields = [];
    const windowId = `w${mine}`;
    return openProject({
      now: this.clock.now,
      later: (run, ms) => this.clock.later(() => isOpen() && run(), ms),
      last: draftIn(place),
      keepDraft: (draft) => keepDraft(place, draft),
      hasRoomForDraft: async () => !this.isDiskFull,
      sent: {
        windowId,
        note: (savedAt) => this.#sent.set(windowId, [...(this.#sent.get(windowId) ?? []), savedAt]),
        before: async (draftWindow) => this.#sent.get(draftWindow) ?? [],
      },
      folder: {
        read: asking(readCloud),
        list: asking(listCloud),
        save: asking((project, link, force, first, now, versions) =>
          saveCloud(project, link, force, undefined, first, now, versions),
        ),
        createKpFolder: asking(createKpFolder),
      },
      parse: parseProject,
      ask: (question) => heard(ask(question)),
      tell,
      say,
      handOverField: () => this.fields.pop()?.(),
      priceKeeper: async () => keepPrices,
      newCost: (cost) => cost,
      count: () => {},
    });
  }
}
