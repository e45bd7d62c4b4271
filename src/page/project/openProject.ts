// The one open project: saved by itself, never lost on the way to another one. The rules:
//
// - Unsaved is what differs from the state last written to its file or read from it; nothing else remembers it.
// - What works on the file waits for its turn, and there takes the newest state and the newest link.
// - A save vouches for what it wrote. What was typed meanwhile is unsaved.
// - Unsaved work gives way only after it lies in a file, or after the user has agreed; that is looked at once
//   more at the very moment of the change.
// - Draft, link and the unsaved mark are kept together, so that a killed window goes on where it was.
import { newProject } from '../../core/project/file/projectFile.ts';
import { sameHistoryState } from '../../core/project/history.ts';
import { isBlankProject, type NewProjectForm } from '../../core/project/newProjectForm.ts';
import type { CompanyBrand } from '../../core/proposal/company.ts';
import type { ProjectState } from '../../core/records.ts';
import { errorText } from '../kit/useRequest.ts';
import { folderNumber } from '../store/folderNumber.ts';
import { baseOf } from '../store/projectStore.ts';
import { CloudConflict } from '../store/storeRequest.ts';
import { autosave, RETRY_MS } from './autosave.ts';
import type { FileStatus } from './fileStatus.ts';
import {
  freshText,
  leftBehindText,
  newerTrouble,
  otherNumberText,
  replaceQuestion,
  sameNumberText,
} from './fileTexts.ts';
import { movedPriceText } from './keptPrices.ts';
import { LinkedFile, NewerFile, type StoredText } from './linkedFile.ts';
import { chooseVersion, inPlaceOf } from './newerFile.ts';
import { otherProject, type ProjectSource } from './otherProject.ts';
import type { Draft } from './projectDraft.ts';
import { type ProjectHistory, projectHistory } from './projectHistory.ts';
import type { Surroundings } from './surroundings.ts';
import { type Turn, turns } from './turns.ts';
import { wayOut } from './wayOut.ts';

const DRAFT_MS = 400;
/** How long another projects folder waits for the last save into the former one. */
const LAST_SAVE_MS = 5000;

export interface OpenProject {
  history: ProjectHistory;
  getStatus: () => FileStatus;
  subscribe: (tell: () => void) => () => void;
  /** Saves the project, as Ctrl+S does. */
  save: () => Promise<void>;
  /** "Сохранить" in the projects list, for a project that lies only in the browser. */
  saveToProjects: () => Promise<void>;
  /** `create`, `openFromList` and `openFile` answer whether the project asked for is the open one now. */
  create: (form: NewProjectForm, brand: CompanyBrand) => Promise<boolean>;
  openFromList: (file: string) => Promise<boolean>;
  openFile: (text: Promise<string>) => Promise<boolean>;
  /** Goes on with what an ended window has left; whether it is the open project now. */
  openDraft: (draft: Draft) => Promise<boolean>;
  /** Looks whether somebody else has changed the file. */
  checkFile: () => Promise<void>;
  /** Called when the editor shows a project: tells of what has changed since an ended window had it. */
  tellRecounted: () => Promise<void>;
  /** Called when the user goes to the projects list. */
  leaveEditor: () => void;
  /** Waits until the file is written that is being written. */
  settle: () => Promise<void>;
  /** Called when the user signs out: what lies in no file gets one, nobody is asked, and the project stays. */
  putAway: () => Promise<void>;
  /**
   * Called when the file was deleted: the project does not come back by itself. Only what no file has had stays as a
   * draft.
   */
  forgetFile: (file: string) => void;
  /**
   * `move` makes another folder the projects folder and gives its path. Nothing is written meanwhile, and the open
   * project stays in its file.
   */
  changeFolder: (move: () => Promise<string>) => Promise<string | undefined>;
  /** Whether work would be lost if the window were closed now: neither the file nor the draft can hold it. */
  wouldLose: () => boolean;
  /** Called when the page may be gone in a moment. */
  hide: () => void;
  /** Does not wait any longer for what the user waits for. */
  giveUp: () => void;
}

export function openProject(around: Surroundings): OpenProject {
  const { now, later, last, folder, ask, tell, say, handOverField } = around;
  const history = projectHistory(last?.project ?? newProject(), now);
  const present = () => history.get().present;
  const keepDraft = () => {
    stopDraft?.();
    stopDraft = undefined;
    const isTaken = around.keepDraft(file.draft);
    const isOnlyCopy = file.isUnsaved && (!file.link || saver.trouble() !== undefined);
    if (!isTaken || !isOnlyCopy) return show({ draft: isTaken ? now() : 'refused' });
    around.hasRoomForDraft().then((hasRoom) => show({ draft: hasRoom ? now() : 'refused' }));
  };
  const file = new LinkedFile(history, folder, now, keepDraft, around.sent, last);
  const queue = turns(later, () => show());

  let status: FileStatus = { link: file.link, waitingFor: '', opened: 0 };
  const subscribers = new Set<() => void>();
  const show = (change: Partial<FileStatus> = {}) => {
    status = {
      ...status,
      ...change,
      link: file.link,
      waitingFor: queue.waitingFor(),
      trouble: saver.trouble(),
    };
    for (const redraw of [...subscribers]) redraw();
  };

  // ---------------------------------------------------------------- saving

  let stopDraft: (() => void) | undefined;
  let isChecking = false;

  const isSame = (state: ProjectState | undefined) =>
    state !== undefined && sameHistoryState(present(), state);
  const savingText = () => `Сохраняется «${present().meta.name}»…`;

  const saver = autosave({
    now,
    later,
    file,
    queue,
    savingText,
    save: (turn) => save(turn, { silent: true }),
    onTrouble: () => (saver.trouble() ? keepDraft() : show()),
  });
  const follow = (savedAt: number | undefined, since?: number) => {
    status = { ...status, savedAt };
    saver.follow(since);
  };

  /** What the next save has to say: the proposal may have been printed with its former number. */
  let aboutNumber = '';
  /**
   * An older version saved as a project of its own still has the number of another proposal: it gets that of its
   * folder.
   */
  const takeOwnNumber = async (turn: Turn, limitMs?: number) => {
    const { meta, cost } = present();
    const number = cost?.kp.number;
    if (!number || !file.needsFolder) return;
    const { items } = await turn.wait(folder.list(), limitMs);
    if (items.every(({ kpNumber }) => kpNumber !== number)) return;
    const made = await turn.wait(folder.createKpFolder(meta.name), limitMs);
    file.moveInto(made.folder);
    history.amend('meta', (one) => ({ ...one, folder: made.folder }));
    history.amend('cost', (one) => ({ ...one, kp: { ...one.kp, number: String(made.number) } }));
    aboutNumber = otherNumberText(number, made.number);
  };

  /** Whether another proposal of the year has the typed number: a free one has become that of the folder. */
  const sameNumber = async (turn: Turn, path: string) => {
    const number = present().cost?.kp.number ?? '';
    if (folderNumber(path, number) === undefined) return '';
    const { items } = await turn.wait(folder.list());
    const ofYear = items.filter((item) => item.file !== path && item.file.startsWith(path.slice(0, 5)));
    return ofYear.some(({ kpNumber }) => kpNumber === number) ? sameNumberText(number) : '';
  };

  /**
   * Writes the project into its file, and answers its path and what was said of its number; throws what keeps the file
   * from being written.
   */
  const write = async (turn: Turn, options: Parameters<LinkedFile['write']>[1] = {}) => {
    const since = now();
    await file.findFirst(turn, options.limitMs); // else it would find its own number taken
    await takeOwnNumber(turn, options.limitMs);
    history.set(await turn.wait(around.priceKeeper(), options.limitMs), 'silent');
    const { file: path } = await file.write(turn, options);
    follow(now(), since);
    const about = aboutNumber;
    aboutNumber = '';
    if (about) say(about);
    return { path, about };
  };

  const save = async (turn: Turn, { silent = false, force = false }): Promise<void> => {
    try {
      const { path, about } = await write(turn, { force, limitMs: silent ? RETRY_MS : undefined });
      if (silent) return;
      const remark = about || (await sameNumber(turn, path).catch(() => '')); // it is saved all the same
      say(`${savedIn(path)} ${remark}`.trimEnd());
      around.count('project_save');
    } catch (error) {
      if (error instanceof NewerFile) return resolveNewer(turn, error.found, silent);
      if (error instanceof CloudConflict) return replaceNamesake(turn);
      if (file.link) saver.failed(errorText(error));
      if (!silent) tell(`Не удалось сохранить в папку проектов: ${errorText(error)}`);
    }
  };

  // ---------------------------------------------------------------- a file changed elsewhere

  const replaceNamesake = async (turn: Turn) => {
    if (await turn.wait(ask(replaceQuestion(present().meta.name)))) return save(turn, { force: true });
    saver.stop('Автосохранение остановлено: файл с таким именем уже есть.');
  };

  const resolveNewer = async (turn: Turn, newer: StoredText, silent: boolean): Promise<void> => {
    const { modified } = newer;
    const own = { present, isSame, isUnsaved: () => file.isUnsaved, ask };
    const choice = await chooseVersion(turn, { modified, silent }, own);
    if (choice === 'undecided') return saver.stop(newerTrouble(modified));
    if (choice === 'own') {
      file.writeOver(newer);
      return save(turn, {});
    }
    try {
      takeFresh(newer);
    } catch (error) {
      tell(`Не удалось загрузить свежую версию: ${errorText(error)}`);
    }
  };

  const takeFresh = ({ text, modified }: StoredText) => {
    const { fixes: _, ...newer } = around.parse(text);
    replace(inPlaceOf(present(), newer), { link: { file: file.link!.file, modified }, text });
    say(freshText(newer.meta.name, modified));
  };

  // ---------------------------------------------------------------- another project

  const leaving = wayOut({ now, present, isSame, file, folder, write, ask, handOverField });

  const replace = (project: ProjectState, { link, text, first }: ProjectSource) => {
    history.set(() => project, 'reset');
    const { id } = project.meta;
    file.takeOver(link ? { ...link, ...(id !== undefined && { id }) } : null, text, first);
    follow(link?.modified);
  };
  const replaceByOther: typeof replace = (project, source) => {
    replace(project, source);
    show({ opened: status.opened + 1 });
  };
  const { open, create } = otherProject({
    around,
    present,
    file,
    queue,
    savingText,
    write,
    leaving,
    opened: () => status.opened,
    replaceBy: replaceByOther,
  });

  /** The project of this file is the open one; false when another has taken its place there. */
  const openLinked = async (turn: Turn): Promise<boolean> => {
    try {
      const newer = await file.findNewer(turn);
      if (newer) await resolveNewer(turn, newer, false);
    } catch {
      // The folder does not answer, but the window has the project.
    }
    return file.link !== null;
  };

  // ---------------------------------------------------------------- edits

  /** What an ended window has left may come from an older program, which counted otherwise. */
  let isLeft = last?.link != null && !last.unsaved;
  const tellRecounted = async () => {
    const isShownFirst = isLeft && status.opened === 0;
    isLeft = false;
    if (!isShownFirst || !file.link || file.isUnsaved) return;
    const project = present();
    const { text, modified } = await folder.read(file.link.file);
    if (Math.abs(modified - file.link.modified) > 1) return; // a colleague's, which is about to take its place
    const { fixes = [] } = around.parse(text);
    const about = [...fixes, await movedPriceText(project, text)].join(' ').trimEnd();
    if (about) say(about);
  };

  let before = present();
  history.subscribe(() => {
    const after = present();
    const isEdit = !sameHistoryState(before, after);
    before = after;
    stopDraft ??= later(keepDraft, DRAFT_MS);
    if (isEdit) saver.plan();
  });
  saver.plan();

  const checkFile = async () => {
    if (isChecking) return; // a folder that hangs must not make a queue of looks
    isChecking = true;
    const checking = queue.run('', false, async (turn) => {
      try {
        await file.findFirst(turn, RETRY_MS);
        if (!file.link) return;
        const newer = await file.findNewer(turn, RETRY_MS);
        if (newer && file.isUnsaved) saver.stop(newerTrouble(newer.modified));
        else if (newer) takeFresh(newer);
        else if (file.link) saver.plan();
        else await save(turn, { silent: true }); // another project lies there now
      } catch {
        // The next save tells of it.
      }
    });
    await checking.finally(() => {
      isChecking = false;
    });
  };
  // The last window may have ended before it heard that its project has a file.
  if (last && !last.link && !isBlankProject(last.project)) checkFile();

  const asked = async (about: string, work: (turn: Turn) => Promise<boolean>) =>
    (await queue.run(about, true, work)) ?? false;

  return {
    history,
    getStatus: () => status,
    subscribe(redraw) {
      subscribers.add(redraw);
      return () => subscribers.delete(redraw);
    },
    async save() {
      handOverField();
      await queue.run(savingText(), true, async (turn) => {
        try {
          // Without an edit the same text once more would only push an older copy out.
          const newer = file.isUnsaved ? undefined : await file.findNewer(turn);
          if (newer) return resolveNewer(turn, newer, false);
          if (!file.isUnsaved && file.link && !file.isGone) return say(savedIn(file.link.file));
        } catch {
          // The save tells of it.
        }
        return save(turn, {});
      });
    },
    async saveToProjects() {
      await queue.run(savingText(), true, async (turn) => {
        const { name } = present().meta;
        try {
          const { about } = await write(turn);
          say(`«${name}» сохранён в папку проектов. ${about}`.trimEnd());
        } catch (error) {
          tell(
            error instanceof CloudConflict
              ? `В папке проектов уже есть «${name}». Переименуйте расчёт в свойствах объекта (щелчок по названию в шапке) и сохраните снова.`
              : `Не удалось сохранить: ${errorText(error)}`,
          );
        }
      });
    },
    create: (form, brand) => asked(`Создаётся «${form.name}»…`, (turn) => create(turn, form, brand)),
    openFromList: (path) =>
      asked(`Открывается «${baseOf(path)}»…`, async (turn) => {
        if (path === file.link?.file && (await openLinked(turn))) return true;
        const read = async () => {
          const { text, modified } = await folder.read(path);
          return { text, link: { file: path, modified } };
        };
        const opened = (name: string) => `Открыт «${name}» из облака.`;
        return open(turn, read, { opened, failed: 'Не удалось открыть проект' });
      }),
    openDraft: (draft) =>
      asked(`Открывается «${draft.project.meta.name}»…`, async (turn) => {
        if (!(await leaving.begin(turn)())) return false;
        history.set(() => draft.project, 'reset');
        file.restore(draft);
        keepDraft();
        follow(undefined);
        show({ opened: status.opened + 1 });
        checkFile();
        return true;
      }),
    openFile: (text) =>
      asked('Открывается файл…', (turn) => {
        const opened = (name: string) => `Открыт «${name}».`;
        return open(turn, async () => ({ text: await text }), { opened, failed: 'Не удалось открыть файл' });
      }),
    checkFile,
    tellRecounted: () => tellRecounted().catch(() => {}), // the list is right, and nothing is lost
    leaveEditor() {
      handOverField();
      saver.run();
    },
    async settle() {
      await queue.run(savingText(), true, async () => {});
    },
    async putAway() {
      await queue.run('', false, async (turn) => {
        if (!leaving.isSafe()) await leaving.putAway(turn, RETRY_MS).catch(() => {}); // the draft stays
      });
    },
    forgetFile(path) {
      if (file.link?.file !== path) return;
      queue.giveUp(); // a save under way would bring it back
      const isDeleted = !file.isUnsaved;
      file.forget();
      if (isDeleted) replaceByOther(newProject(), {});
      else follow(undefined);
    },
    async changeFolder(move) {
      handOverField();
      await queue.run(savingText(), false, async (turn) => {
        // Where it cannot be saved any more, the draft keeps it.
        if (file.link && file.isUnsaved) await write(turn, { limitMs: LAST_SAVE_MS }).catch(() => {});
      });
      return queue.run('', false, async (turn) => {
        const dir = await turn.wait(move());
        if (!file.link) return dir;
        await file.followFolder(turn);
        follow(file.link ? status.savedAt : undefined);
        if (!file.link) say(leftBehindText(present().meta.name));
        return dir;
      });
    },
    wouldLose() {
      if (leaving.isSafe()) return false;
      keepDraft();
      return status.draft === 'refused';
    },
    hide() {
      handOverField();
      keepDraft();
    },
    giveUp: queue.giveUp,
  };
}

function savedIn(path: string): string {
  return `Сохранено в папку проектов: «${baseOf(path)}».`;
}
