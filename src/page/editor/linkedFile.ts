// The open project's file in the projects folder, and what is known to lie in it.
import { isRecord } from '../../core/plainRecords.ts';
import { projectDigest } from '../../core/project/digest.ts';
import { sameHistoryState } from '../../core/project/history.ts';
import type { ProjectDigest, ProjectState } from '../../core/records.ts';
import type { SaveResult } from '../../store/records.ts';
import type { CloudLink } from '../home/projectStore.ts';
import { CloudConflict, StoreError } from '../home/storeRequest.ts';
import { loadsOf } from './derived.ts';
import type { Draft } from './projectDraft.ts';
import type { ProjectHistory } from './projectHistory.ts';
import type { SentSaves } from './sentSaves.ts';
import type { Turn } from './turns.ts';

/** The projects folder: `readCloud` and `saveCloud`. */
export interface ProjectsFolder {
  read: (file: string) => Promise<StoredText>;
  save: (
    project: ProjectState,
    link: CloudLink | null,
    force: boolean,
    digest: ProjectDigest,
    folder: string,
    now: Date,
  ) => Promise<SaveResult & { id: string }>;
}

export interface StoredText {
  text: string;
  /** The file's time, ms. */
  modified: number;
}

interface WriteOptions {
  /** Over whatever lies there. */
  force?: boolean;
  limitMs?: number | undefined;
}

export class LinkedFile {
  /** Absent: the project has no file yet. */
  link: CloudLink | null;
  /** The folder for its first file; "": the store makes one. */
  #home = '';
  /** The state last written to the file or read from it. */
  #saved: ProjectState | undefined;
  /**
   * `savedAt` of what the present is built on: the version known to lie there, and those sent without an answer
   * so far. Who finds one of them in the file finds nothing that is new to him.
   */
  #builtOn: readonly string[];
  /** The state that a draft gave back, as long as it is the present one. */
  readonly #restored: { project: ProjectState; windowId: string } | undefined;
  readonly #sent: SentSaves;
  readonly #history: ProjectHistory;
  readonly #folder: ProjectsFolder;
  readonly #now: () => number;
  readonly #onChange: () => void;

  /** `onChange` is called whenever link or content change, so that the draft says so, too. */
  constructor(
    history: ProjectHistory,
    folder: ProjectsFolder,
    now: () => number,
    onChange: () => void,
    sent: SentSaves,
    last?: Draft,
  ) {
    this.#history = history;
    this.#folder = folder;
    this.#now = now;
    this.#onChange = onChange;
    this.#sent = sent;
    this.#restored = last && { project: this.#present, windowId: last.windowId };
    this.link = last?.link ?? null;
    this.#builtOn = last?.builtOn ?? [];
    this.#saved = last && !last.unsaved ? this.#present : undefined;
  }

  get #present(): ProjectState {
    return this.#history.get().present;
  }

  /** Whether the present holds edits that lie in no file. */
  get isUnsaved(): boolean {
    return this.#saved === undefined || !sameHistoryState(this.#present, this.#saved);
  }

  /** The draft of the present. */
  get draft(): Draft {
    return {
      project: this.#present,
      link: this.link,
      unsaved: this.isUnsaved,
      builtOn: this.#builtOn,
      windowId: this.#sent.windowId,
    };
  }

  /**
   * Another project is the present one, and `text` what it was read from. One without a file may have a folder
   * for it already.
   */
  takeOver(link: CloudLink | null, text?: string, home = ''): void {
    this.link = link;
    this.#home = home;
    this.#saved = text === undefined ? undefined : this.#present;
    this.#builtOn = text === undefined ? [] : [marksOf(text).savedAt];
    this.#onChange();
  }

  /** The file was deleted on purpose: nothing of what lay there has to be saved again. */
  forget(): void {
    this.link = null;
    this.#saved = this.#present;
    this.#builtOn = [];
    this.#onChange();
  }

  /** Writes the present into the file, or into a new one. A conflict is only what somebody else has written. */
  async write(turn: Turn, options: WriteOptions = {}): Promise<SaveResult> {
    const { force = false, limitMs } = options;
    const project = this.#present;
    const { link } = this;
    const now = new Date(this.#now());
    const savedAt = now.toISOString();
    // Kept before it is sent: the answer may get lost with the window.
    this.#builtOn = [...this.#builtOn, savedAt].slice(-MOST_SENT);
    this.#onChange();
    this.#sent.note(savedAt);
    try {
      const saving = this.#folder.save(project, link, force, digestOf(project), this.#home, now);
      const { id, ...result } = await turn.wait(saving, limitMs);
      if (this.link !== link) return result; // forgotten meanwhile
      const withId = this.#history.setId(id);
      this.link = { ...result, id };
      this.#saved = withId(project);
      this.#builtOn = [savedAt];
      this.#onChange();
      return result;
    } catch (error) {
      if (!link || this.link !== link || !(error instanceof StoreError)) throw error;
      if (error.file) this.link = { ...link, file: error.file };
      if (!(error instanceof CloudConflict)) throw error;
      const newer = await this.findNewer(turn, limitMs);
      if (newer) throw new CloudConflict(newer.modified);
      return this.write(turn, options);
    }
  }

  /** What somebody else has written into the file; nothing when the present is built on what lies there. */
  async findNewer(turn: Turn, limitMs?: number): Promise<StoredText | undefined> {
    const { link } = this;
    if (!link) return undefined;
    const found = await turn.wait(this.#folder.read(link.file), limitMs);
    // Disks and synchronised folders round times differently.
    if (this.link !== link || Math.abs(found.modified - link.modified) <= 1) return undefined;
    const { savedAt, id } = marksOf(found.text);
    if (savedAt !== '' && this.#builtOn.includes(savedAt)) {
      this.link = { ...link, modified: found.modified };
      this.#onChange();
      return undefined;
    }
    if (id === link.id || id === undefined || link.id === undefined) {
      if (await turn.wait(this.#isOutdated(savedAt))) this.#saved = this.#present;
      return found;
    }
    // Another project has taken the place of this one, which needs a file of its own now.
    this.takeOver(null);
    return undefined;
  }

  /**
   * Whether the present is only the draft of a killed window, which had saved more before its end than its draft
   * says: the browser had not written that yet.
   */
  async #isOutdated(savedAt: string): Promise<boolean> {
    if (!this.#restored || savedAt === '') return false;
    const { project, windowId } = this.#restored;
    const sent = await this.#sent.before(windowId);
    return sent.includes(savedAt) && sameHistoryState(project, this.#present);
  }
}

const MOST_SENT = 20;

/** Also of a project that cannot be calculated: it has to be saved all the same. */
export function digestOf(project: ProjectState): ProjectDigest {
  let q0Kw = 0;
  try {
    q0Kw = loadsOf(project).totalQ0;
  } catch {
    // The editor shows what is wrong.
  }
  return projectDigest(project, q0Kw);
}

/** What tells one stored text from another: when it was written, and which project it is. */
function marksOf(text: string): { savedAt: string; id: string | undefined } {
  let stored: unknown;
  try {
    stored = JSON.parse(text);
  } catch {
    // A damaged file is nobody's.
  }
  const { savedAt, meta } = isRecord(stored) ? stored : {};
  const id = isRecord(meta) && typeof meta.id === 'string' ? meta.id : undefined;
  return { savedAt: typeof savedAt === 'string' ? savedAt : '', id };
}
