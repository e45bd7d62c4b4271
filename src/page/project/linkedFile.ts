// The open project's file in the projects folder, and what is known to lie in it.
import { isRecord, parseJson } from '../../core/plainRecords.ts';
import { joinedVersions, versionsOf, withSave } from '../../core/project/file/versions.ts';
import { sameHistoryState } from '../../core/project/history.ts';
import type { ProjectState, Versions } from '../../core/records.ts';
import type { ProjectListItem, SaveResult } from '../../store/records.ts';
import { type CloudLink, type FirstFile, newOpening, newProjectId } from '../store/projectStore.ts';
import { CloudConflict, StoreError } from '../store/storeRequest.ts';
import type { Draft } from './projectDraft.ts';
import type { ProjectHistory } from './projectHistory.ts';
import type { SentSaves } from './sentSaves.ts';
import type { Turn } from './turns.ts';

/** The projects folder: `readCloud`, `listCloud` and `saveCloud`, which adds the summary for the projects list. */
export interface ProjectsFolder {
  read: (file: string) => Promise<StoredText>;
  list: () => Promise<{ items: readonly Pick<ProjectListItem, 'file' | 'id' | 'kpNumber'>[] }>;
  save: (
    project: ProjectState,
    link: CloudLink | null,
    force: boolean,
    first: FirstFile,
    now: Date,
    versions?: Versions,
  ) => Promise<SaveResult & { id: string }>;
}

export interface StoredText {
  text: string;
  /** The file's time, ms. */
  modified: number;
}

/** A save found what somebody else has written. */
export class NewerFile extends CloudConflict {
  readonly found: StoredText;

  constructor(found: StoredText) {
    super(found.modified);
    this.found = found;
  }
}

interface WriteOptions {
  /** A new file takes the place of one that has its name. */
  force?: boolean;
  limitMs?: number | undefined;
}

export class LinkedFile {
  /** File of the project; absent: it has none yet. */
  link: CloudLink | null = null;
  /** The last look found no such file, and the project nowhere else. */
  isGone = false;
  /** Where the project's first file goes. */
  #first: FirstFile = { id: newProjectId() };
  /** A first save was sent, maybe by a window that is gone: the file may be there although nobody has said so. */
  #mayHaveFile = false;
  /** The state last written to the file or read from it. */
  #saved: ProjectState | undefined;
  /**
   * `savedAt` of what the present is built on: the version known to lie there, and those sent without an answer
   * so far. Who finds one of them in the file finds nothing that is new to him.
   */
  #builtOn: readonly string[] = [];
  /** The versions that the present was made from, and the name of this opening among them. */
  #versions: Versions = {};
  #opening = newOpening();
  /** The draft of an ended window that the present goes on from. */
  #restored: Draft | undefined;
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
    if (last) this.restore(last);
  }

  /** The present is the project of this draft: it goes on where its window had ended. */
  restore(draft: Draft): void {
    this.#restored = draft;
    this.link = draft.link;
    this.isGone = false;
    this.#first = draft.first ?? { id: newProjectId() };
    this.#mayHaveFile = draft.first !== undefined;
    this.#builtOn = draft.builtOn;
    this.#opensFrom(draft.versions);
    this.#saved = draft.unsaved ? undefined : this.#present;
  }

  get #present(): ProjectState {
    return this.#history.get().present;
  }

  /** Whether the present holds edits that lie in no file. */
  get isUnsaved(): boolean {
    return this.#saved === undefined || !sameHistoryState(this.#present, this.#saved);
  }

  /** Whether its first file will make a proposal folder. */
  get needsFolder(): boolean {
    return !this.link && !this.#first.folder;
  }

  /** Lets its first file go into this folder. */
  moveInto(folder: string): void {
    this.#first = { ...this.#first, folder };
  }

  /** The draft of the present. */
  get draft(): Draft {
    return {
      project: this.#present,
      link: this.link,
      first: this.link ? undefined : this.#first,
      unsaved: this.isUnsaved,
      builtOn: this.#builtOn,
      versions: this.#versions,
      windowId: this.#sent.windowId,
      keptAt: new Date(this.#now()).toISOString(),
    };
  }

  /**
   * Makes another project the present one; `text` is what it was read from. One without a file may have a folder for it
   * already.
   */
  takeOver(link: CloudLink | null, text?: string, first: FirstFile = {}): void {
    this.#becomeLinked(link, first);
    this.#saved = text === undefined ? undefined : this.#present;
    this.#builtOn = text === undefined ? [] : [marksOf(text).savedAt];
    this.#opensFrom(text === undefined ? {} : versionsOf(text));
    this.#onChange();
  }

  /** The file was deleted on purpose: nothing of what lay there has to be saved again. */
  forget(): void {
    this.#becomeLinked(null);
    this.#saved = this.#present;
    this.#onChange();
  }

  /**
   * The projects folder is another one now. Unless the project lies there, too, its file stays behind in the former
   * one: the same path there would be somebody else's.
   */
  async followFolder(turn: Turn): Promise<void> {
    const saved = this.#saved;
    if (this.link?.id !== undefined) {
      await this.#find(turn).catch(() => {}); // while the folder does not answer, nobody knows: the next save looks
      if (this.link && !this.isGone) return;
    }
    this.#becomeLinked(null);
    this.#saved = saved;
    this.#onChange();
  }

  /**
   * Links the present to a file, or to none. Without a known id its first file gets a new one: neither a deleted
   * project nor a foreign one goes on in it.
   */
  #becomeLinked(link: CloudLink | null, first: FirstFile = {}): void {
    this.link = link;
    this.isGone = false;
    this.#first = { id: newProjectId(), ...first };
    this.#mayHaveFile = first.id !== undefined;
  }

  /** The user wants the present over the version of that time. One that has come since stays a conflict. */
  writeOver({ modified, text }: StoredText): void {
    this.link = { ...this.link!, modified };
    this.#versions = joinedVersions(this.#versions, versionsOf(text));
  }

  /** Writes the present into the file, or into a new one. Throws `NewerFile` for what somebody else has written. */
  async write(turn: Turn, options: WriteOptions = {}): Promise<SaveResult> {
    const { force = false, limitMs } = options;
    await this.findFirst(turn, limitMs);
    const project = this.#present;
    const now = new Date(this.#now());
    const savedAt = now.toISOString();
    // Kept before it is sent: the answer may get lost with the window.
    this.#builtOn = [...this.#builtOn, savedAt].slice(-MOST_SENT);
    this.#versions = withSave(this.#versions, this.#opening);
    this.#mayHaveFile = !this.link;
    this.#onChange();
    this.#sent.note(savedAt);
    try {
      const link = this.link && this.isGone ? { ...this.link, modified: 0 } : this.link;
      const saving = this.#folder.save(project, link, force, this.#first, now, this.#versions);
      const { id, ...result } = await turn.wait(saving, limitMs);
      const withId = this.#takeId(id);
      this.link = { ...result, id };
      this.isGone = false;
      this.#saved = withId(project);
      this.#builtOn = [savedAt];
      this.#onChange();
      return result;
    } catch (error) {
      if (!this.link || !(error instanceof StoreError)) throw error;
      if (error.file) this.link = { ...this.link, file: error.file };
      if (!(error instanceof CloudConflict)) throw error;
      const newer = await this.findNewer(turn, limitMs);
      if (newer) throw new NewerFile(newer);
      return this.write(turn, { limitMs });
    }
  }

  /** What is saved from now on must not look like a version of an earlier opening. */
  #opensFrom(versions: Versions): void {
    this.#versions = versions;
    this.#opening = newOpening();
  }

  #becomeProject(id: string): void {
    const withId = this.#takeId(id);
    this.link = { ...this.link!, id };
    this.#saved = this.#saved && withId(this.#saved);
    if (this.#restored) this.#restored = { ...this.#restored, project: withId(this.#restored.project) };
    this.#onChange();
  }

  #takeId(id: string): (state: ProjectState) => ProjectState {
    return this.#history.amend('meta', (meta) => (meta.id === id ? meta : { ...meta, id }));
  }

  /** Looks for the file of a first save that nobody has answered. */
  async findFirst(turn: Turn, limitMs?: number): Promise<void> {
    if (this.link || !this.#mayHaveFile) return;
    const { items } = await turn.wait(this.#folder.list(), limitMs);
    const own = items.find(({ id }) => id === this.#first.id);
    this.#mayHaveFile = false;
    if (!own) return;
    // No file has this time: before the next save somebody looks at what lies there.
    this.link = { file: own.file, modified: 1 };
    this.#becomeProject(own.id!);
  }

  /**
   * What somebody else has written into the file; nothing when the present is built on what lies there. Afterwards
   * the link is what is known now: it may lead to another place, or be gone.
   */
  async findNewer(turn: Turn, limitMs?: number): Promise<StoredText | undefined> {
    const found = await this.#find(turn, limitMs);
    const { link } = this;
    // Disks and synchronised folders round times differently.
    if (!link || !found || Math.abs(found.modified - link.modified) <= 1) return undefined;
    const { savedAt } = marksOf(found.text);
    const isKnown = savedAt !== '' && this.#builtOn.includes(savedAt);
    if (isKnown) {
      this.link = { ...link, modified: found.modified };
      this.#versions = joinedVersions(this.#versions, versionsOf(found.text));
    }
    // An older version has come back: what the file held since then lies only here.
    else if (found.modified < link.modified) this.#saved = undefined;
    else if (await turn.wait(this.#isOutdated(savedAt))) this.#saved = this.#present;
    this.#onChange();
    return isKnown ? undefined : found;
  }

  /** The project's file, also where a colleague has moved it, or an own save whose answer got lost. */
  async #find(turn: Turn, limitMs?: number): Promise<StoredText | undefined> {
    const { link } = this;
    if (!link) return undefined;
    const read = (file: string) => turn.wait(this.#folder.read(file), limitMs);
    this.isGone = false;
    let failure: unknown;
    try {
      const found = await read(link.file);
      const { id = link.id, savedAt } = marksOf(found.text);
      if (id === link.id || link.id === undefined) return found;
      if (savedAt !== '' && this.#builtOn.includes(savedAt)) {
        // The file was a copy with the id of its original; a comparison has given it one of its own.
        this.#becomeProject(id!);
        return found;
      }
    } catch (error) {
      failure = error;
    }
    const { items } = await turn.wait(this.#folder.list(), limitMs);
    if (failure && items.some(({ file }) => file === link.file)) throw failure;
    const moved = items.find(({ id }) => id !== undefined && id === link.id);
    if (moved) {
      this.link = { ...link, file: moved.file };
      this.#onChange();
      return read(moved.file);
    }
    if (failure) this.isGone = true;
    else {
      // Another project has its place: this one needs a file of its own.
      this.#becomeLinked(null, { id: link.id! });
      this.#saved = undefined;
      this.#onChange();
    }
    return undefined;
  }

  /**
   * Whether the present is only the draft of a killed window, which had saved more before its end than its draft
   * says: the browser had not written that yet.
   */
  async #isOutdated(savedAt: string): Promise<boolean> {
    if (!this.#restored) return false;
    const { project, windowId, keptAt } = this.#restored;
    if (savedAt <= keptAt || !sameHistoryState(project, this.#present)) return false;
    return (await this.#sent.before(windowId)).includes(savedAt);
  }
}

const MOST_SENT = 20;

/** What tells one stored text from another: when it was written, and which project it is. A damaged one is nobody's. */
function marksOf(text: string): { savedAt: string; id: string | undefined } {
  const stored = parseJson(text);
  const { savedAt, meta } = isRecord(stored) ? stored : {};
  const id = isRecord(meta) && typeof meta.id === 'string' ? meta.id : undefined;
  return { savedAt: typeof savedAt === 'string' ? savedAt : '', id };
}
