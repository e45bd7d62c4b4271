// A simulated user works through random days: he types, opens and creates projects in two tabs of a browser, closes and
// loses them, while the folder is slow, gone, moved or left for a backup of it, and a colleague writes into the same
// files, also out of touch. Every edit has a mark of its own, and every project one of its own, so that nothing can
// vanish and nothing can land in the wrong place.
//
// DAYS=5000 npx vitest run savingLaws   tries more of them.
import { afterEach, expect, it, vi } from 'vitest';
import { randomFrom } from '../../../tools/objects/randomPlans.ts';
import { Office } from '../../../tools/testing/madeUpOffice.ts';
import { newProject, toProjectFile } from '../../core/project/file/projectFile.ts';
import type { ProjectMeta, ProjectState } from '../../core/records.ts';
import type { OpenProject } from './openProject.ts';
import { dropDraft, leftDrafts } from './projectDraft.ts';

const DAYS = Number(process.env.DAYS ?? 120);
const STEPS = 40;
/** A browser's storage reaches the disk this late, and a draft the storage, ms. */
const FLUSH_MS = 55_000;
const DRAFT_MS = 400;

afterEach(() => vi.unstubAllGlobals());

it(`loses no edit in ${DAYS} days, and never mixes up two projects`, async () => {
  for (let seed = 1; seed <= DAYS; seed++) await workThrough(seed);
}, 600_000);

/** The marks of the edits that a text or a project holds. */
function marksIn(text: string): Set<string> {
  return new Set(text.match(/\be\d+\b/g));
}
const idIn = (text: string): string => JSON.parse(text).meta.id;
/** Which project it is, as the customer's name tells: also of a draft that has a file of its own. */
function projectIn(text: string): string {
  return /"customer": ?"(P\d*)/.exec(text)?.[1] ?? '';
}

async function workThrough(seed: number): Promise<void> {
  const random = randomFrom(seed);
  const chance = (percent: number) => random(100) < percent;
  const office = new Office();
  const { clock, folder, storage } = office;
  const log: string[] = [];
  const faults: string[] = [];

  const typedAt = new Map<string, number>();
  /** Marks that the user agreed to lose, deleted, or had typed a moment before the window was killed. */
  const given = new Set<string>();
  /** Marks that he took back, and those that he ever did: a save under way may still lack them. */
  const undone = new Set<string>();
  const onceUndone = new Set<string>();
  /**
   * Projects that may be there twice: one that he deleted while a window went on with it, one with a draft beside it.
   */
  const doubled = new Set<string>();
  /** Files that lie outside the projects folder. */
  const elsewhere: string[] = [];
  let projects = 0;
  let moves = 0;
  /** Marks in files that the user wanted to be written over. */
  const overwritten = new Set<string>();
  /** The open tabs, and the one that he works in. */
  const tabs = new Map<number, OpenProject>();
  let tab = 1;
  let open: OpenProject;
  const present = () => open.history.get().present;
  const marksOf = ({ history }: OpenProject) => marksIn(history.get().present.meta.comment);
  const marksHere = () => marksOf(open);

  const mark = () => {
    const name = `e${typedAt.size + 1}`;
    typedAt.set(name, clock.time);
    return name;
  };
  const edited = (meta: ProjectMeta): ProjectMeta => ({
    ...meta,
    comment: `${meta.comment} ${mark()}`,
    name: chance(5) ? `Склад ${random(4)}` : meta.name,
  });
  const type = (where = open) => where.history.set((project) => ({ ...project, meta: edited(project.meta) }));
  const named = (project: ProjectState): ProjectState => ({
    ...project,
    meta: { ...project.meta, customer: `P${++projects}` },
  });
  /** Text of a further project. No two are written in the same moment. */
  const sample = (): string => {
    const { meta, ...rest } = named(newProject());
    const project = { ...rest, meta: { ...edited(meta), id: `p-${projects}` } };
    return JSON.stringify(toProjectFile(project, undefined, new Date(projects)));
  };

  folder.onWrite = (path, old, text) => {
    log.push(`${stamp()} written ${path}: ${[...marksIn(text)].join(' ')}`);
    if (path.includes('(черновик')) doubled.add(projectIn(text));
    if (old === undefined) return;
    if (!['', projectIn(text)].includes(projectIn(old))) faults.push(`${path} takes another project`);
    const here = marksIn(text);
    const lost = [...marksIn(old)].filter(
      (one) => ![here, given, onceUndone, overwritten].some((marks) => marks.has(one)),
    );
    if (lost.length > 0) faults.push(`${path} loses ${lost} without a question`);
  };
  const stamp = () => new Date(clock.time).toISOString().slice(14, 23);

  /** He reads a question, maybe while an edit from elsewhere arrives, and answers anything. */
  const askIn = (asking: number) => async (question: string) => {
    const where = tabs.get(asking)!;
    const seen = marksOf(where);
    await clock.wait(random(4) * 1000);
    if (chance(20) && tabs.get(asking) === where) type(where);
    const consent = chance(40);
    log.push(`${stamp()} ${question.slice(0, 50)}… ${consent}`);
    if (!consent) return false;
    if (question.startsWith('Сохранить')) {
      const there = folder.files.get(where.getStatus().link!.file)?.text ?? '';
      for (const one of marksIn(there)) overwritten.add(one);
    } else for (const one of seen) given.add(one);
    return true;
  };
  const openWindow = () => {
    open = office.openWindow({ ask: askIn(tab) }, tab);
    tabs.set(tab, open);
    if (present().meta.customer === '') open.history.set(named, 'silent');
  };
  let flushedAt = clock.time;
  const flush = () => {
    storage.flush();
    flushedAt = clock.time;
  };
  /** A backup of the folder. */
  let backup = new Map(folder.files);
  const separateCopies = () => {
    const ids = new Set<string>();
    for (const [path, { text, modified }] of folder.files) {
      const project = JSON.parse(text);
      if (ids.has(project.meta.id)) project.meta.id = `p-copy${++moves}`;
      ids.add(project.meta.id);
      folder.files.set(path, { text: JSON.stringify(project), modified });
    }
  };
  const anyFile = () => [...folder.files.keys()][random(folder.files.size)]!;

  const steps: Record<string, () => unknown> = {
    type,
    typeMore: async () => {
      for (let letters = random(30); letters > 0; letters--) {
        type();
        await clock.pass(100 + random(3000));
      }
    },
    undo: () => {
      const before = marksHere();
      open.history.undo();
      for (const one of before) {
        if (marksHere().has(one)) continue;
        undone.add(one);
        onceUndone.add(one);
      }
    },
    redo: () => {
      const before = marksHere();
      open.history.redo();
      for (const one of marksHere()) {
        if (before.has(one)) continue;
        undone.delete(one);
        typedAt.set(one, clock.time);
      }
    },
    lookAtOtherRoom: () => open.history.set((project) => ({ ...project, activeId: `c${random(3)}` })),
    save: () => open.save(),
    focus: () => open.checkFile(),
    open: () => open.openFromList(anyFile()),
    openAndWork: async () => {
      open.openFromList(anyFile());
      await clock.pass(random(3000));
      type();
    },
    openFile: () => {
      const text = sample();
      elsewhere.push(text);
      open.openFile(Promise.resolve(text));
    },
    create: () =>
      open.create(
        { name: 'Новый', city: 'Сочи', customer: `P${++projects}`, kind: 'new', type: 'outdoor' },
        {},
      ),
    home: () => open.leaveEditor(),
    signOut: () => open.putAway(),
    giveUp: () => open.giveUp(),
    delete: () => {
      const { link } = open.getStatus();
      if (!link || !folder.files.has(link.file) || folder.files.size < 2 || folder.slow > 0) return;
      doubled.add(projectIn(JSON.stringify(present())));
      for (const one of marksHere()) given.add(one);
      folder.remove(link.file);
      open.forgetFile(link.file);
      // Whoever goes on in the empty project gives it something to be known by.
      if (present().meta.customer === '') open.history.set(named, 'silent');
    },
    colleague: () =>
      folder.colleague(anyFile(), (project) => {
        project.meta.comment += ` ${mark()}`;
      }),
    move: () => {
      const path = anyFile();
      folder.move(path, `${++moves} архив/${path.slice(path.lastIndexOf('/') + 1)}`);
    },
    lock: () => {
      folder.locked.clear();
      if (chance(50)) folder.locked.add(anyFile());
    },
    /** Copies a project in a file manager, with its id. */
    copy: () => {
      const path = anyFile();
      const { text } = folder.files.get(path)!;
      folder.put(`${++moves} копия/${path.slice(path.lastIndexOf('/') + 1)}`, text);
      doubled.add(projectIn(text));
    },
    /** A synchronising program takes the version of a colleague who was out of touch, and sets the other one aside. */
    setAside: () => {
      const path = anyFile();
      const { text } = folder.files.get(path)!;
      const common = folder.older.findLast((one) => idIn(one.text) === idIn(text))?.text ?? text;
      folder.put(`${++moves} рядом/Склад-НОУТБУК.nivalocalc.json`, text);
      doubled.add(projectIn(text));
      folder.put(path, common);
      folder.colleague(path, (project) => {
        project.meta.comment += ` ${mark()}`;
      });
    },
    /** The sync of another computer makes a project of its own of each copy, and leaves the time of the file. */
    compareElsewhere: () => separateCopies(),
    /** Moves the clock by an hour at most, as after a journey or an empty battery. */
    clock: () => {
      clock.adjusted = (random(121) - 60) * 60_000;
    },
    /** A backup or a synchronised folder brings an older version back; he notices it on his next look. */
    setBack: async () => {
      folder.recover();
      open.giveUp();
      await clock.pass(60_000);
      const path = anyFile();
      const { text, modified } = folder.files.get(path)!;
      const old = folder.older.findLast((one) => idIn(one.text) === idIn(text) && one.modified < modified);
      if (!old) return;
      const here = path === open.getStatus().link?.file ? marksHere() : new Set();
      for (const one of marksIn(text)) if (!here.has(one)) given.add(one);
      folder.files.set(path, old);
      open.checkFile();
      await clock.pass(0);
    },
    /** Somebody deletes a project and makes another one of the same name. */
    replaceByOther: () => {
      const path = anyFile();
      folder.remove(path);
      folder.put(path, sample());
    },
    folder: () => {
      folder.isGone = chance(25);
      folder.slow = chance(40) ? random(12_000) : 0;
      folder.losesAnswers = chance(10);
      folder.answersAfter = () => (chance(30) ? random(15_000) : 0);
    },
    backUp: () => {
      backup = new Map(folder.files);
    },
    /** The folder gets another name while he works; some time later he chooses it there. */
    moveFolder: async () => {
      folder.isGone = true;
      type();
      await clock.pass(random(20_000));
      open.changeFolder(async () => {
        folder.recover();
        return 'папка';
      });
    },
    otherFolder: () =>
      open.changeFolder(async () => {
        elsewhere.push(...Array.from(folder.files.values(), ({ text }) => text));
        // What is open stays behind, and may get a file here, too.
        for (const { history } of tabs.values())
          doubled.add(projectIn(JSON.stringify(history.get().present)));
        folder.recover();
        folder.files.clear();
        for (const [path, file] of backup) folder.files.set(path, file);
        return 'копия';
      }),
    close: () => {
      open.hide();
      flush();
      openWindow();
    },
    otherTab: () => {
      tab = 3 - tab;
      open = tabs.get(tab)!;
      if (!open) openWindow();
    },
    closeTab: () => {
      open.hide();
      office.closeTab(tab);
      tabs.delete(tab);
      steps.otherTab!();
    },
    /** What a closed tab has left lies in the projects list. */
    openDraft: () => {
      const left = leftDrafts(office.taken);
      const draft = left[random(left.length || 1)];
      if (draft) open.openDraft(draft).then((isOpen) => isOpen && dropDraft(draft.place));
    },
    /** The page breaks down soon after another project was opened; the browser goes on. */
    openAndCrash: async () => {
      open.openFromList(anyFile());
      await clock.pass(random(1000));
      const here = marksHere();
      openWindow();
      for (const one of here) if (typedAt.get(one)! >= clock.time - DRAFT_MS) given.add(one);
    },
    kill: () => {
      const seen = [...tabs.values()].flatMap((window) => [...marksOf(window)]).concat(leftMarks());
      storage.kill();
      for (const one of tabs.keys()) office.closeTab(one);
      tabs.clear();
      openWindow();
      // The last letters have reached no disk yet.
      for (const one of seen) if (typedAt.get(one)! >= flushedAt - DRAFT_MS) given.add(one);
    },
  };
  const names = Object.keys(steps);
  const leftMarks = () =>
    leftDrafts(office.taken).flatMap(({ project }) => [...marksIn(project.meta.comment)]);

  for (const name of ['А', 'Б']) {
    folder.put(`${name}/${name}.nivalocalc.json`, sample());
  }
  steps.backUp!();
  openWindow();
  open!.hide();
  flush();
  for (let step = 0; step < STEPS; step++) {
    const name = chance(40) ? 'type' : names[random(names.length)]!;
    log.push(`${stamp()} ${name} in ${present().meta.customer} ${folder.isGone ? 'gone' : folder.slow}`);
    const done = steps[name]!();
    if (['typeMore', 'openAndWork', 'openAndCrash', 'setBack', 'moveFolder'].includes(name)) await done;
    await clock.pass(chance(70) ? random(8000) : random(90_000));
    if (faults.length > 0) break;
    if (clock.time - flushedAt >= FLUSH_MS) flush();
  }

  const ids = Array.from(folder.files.values(), ({ text }) => text)
    .filter((text) => !doubled.has(projectIn(text)))
    .map(idIn);
  if (new Set(ids).size < ids.length) faults.push(`two files of one project: ${[...folder.files.keys()]}`);
  const all = Array.from(folder.files.values(), ({ text }) => projectIn(text));
  const there = all.filter((project) => !doubled.has(project));
  if (new Set(there).size < there.length) faults.push(`a project is there twice: ${there.sort()}`);
  const places = [
    ...Array.from(tabs.values(), ({ history }) => JSON.stringify(history.get().present)),
    ...leftDrafts(office.taken).map(({ project }) => JSON.stringify(project)),
    ...elsewhere,
    ...[...folder.files.values(), ...folder.older].map(({ text }) => text),
  ];
  const found = new Set(places.flatMap((text) => [...marksIn(text)]));
  const lost = [...typedAt.keys()].filter((one) => !found.has(one) && !given.has(one) && !undone.has(one));
  if (lost.length > 0) faults.push(`lost ${lost}`);
  expect(faults, `day ${seed}:\n${log.join('\n')}`).toEqual([]);
}
