import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { type Clock, type Folder, Office } from '../../../tools/testing/madeUpOffice.ts';
import { estimateOf } from '../../core/project/derived.ts';
import { newProject, newProjectCost, toProjectFile } from '../../core/project/file/projectFile.ts';
import { kinship } from '../../core/project/file/versions.ts';
import { isBlankProject } from '../../core/project/newProjectForm.ts';
import type { ProjectState } from '../../core/records.ts';
import { int } from '../../core/text/numbers.ts';
import { pricesOfToday } from '../company/prices.ts';
import { savedText } from './fileStatus.ts';
import type { PriceKeeper } from './keptPrices.ts';

let office: Office;
let clock: Clock;
let folder: Folder;
/** What the program asked and told since the last look. */
let heard: string[];
let answers: boolean[];
/** Happens while the next question stands there. */
let meanwhile: () => void;
/** The last line under the header. */
let notice: string;
const heardNow = () => heard.splice(0);

beforeEach(() => {
  office = new Office();
  ({ clock, folder } = office);
  heard = [];
  answers = [];
  meanwhile = () => {};
  notice = '';
});
afterEach(() => vi.unstubAllGlobals());

function openWindow(keepPrices?: PriceKeeper) {
  const open = office.openWindow({
    ...(keepPrices && { keepPrices }),
    ask: async (question) => {
      heard.push(question);
      meanwhile();
      meanwhile = () => {};
      return answers.shift() ?? false;
    },
    tell: (text) => heard.push(text),
    say: (text) => {
      notice = text;
    },
  });
  return {
    ...open,
    /** Leaves a text in a field that has not handed it over. */
    leaveInField: (comment: string) => office.fields.push(() => type(open, comment)),
    header: () => savedText(open.getStatus()).text,
  };
}
type Window = Pick<ReturnType<typeof openWindow>, 'history'>;

function type({ history }: Window, comment: string): void {
  history.set((project) => ({ ...project, meta: { ...project.meta, comment } }));
}
const typedIn = ({ history }: Window) => history.get().present.meta.comment;

/** Puts a project into the folder, as it was saved last week. */
function put(name: string, comment = ''): string {
  const project: ProjectState = newProject();
  project.meta = { ...project.meta, name, comment, id: `p-${name}` };
  const file = `1 ${name}/${name}.nivalocalc.json`;
  folder.put(file, JSON.stringify(toProjectFile(project, undefined, new Date(clock.now() - 1e8))));
  return file;
}
const commentIn = (file: string): string => JSON.parse(folder.files.get(file)!.text).meta.comment;
const colleagueWrites = (file: string, comment: string) =>
  folder.colleague(file, (project) => {
    project.meta.comment = comment;
  });

/** A window with this project open, and its file. */
async function openWith(name: string) {
  const file = put(name);
  const window = openWindow();
  const opening = window.openFromList(file);
  await clock.pass(0);
  expect(await opening).toBe(true);
  return { window, file };
}

it('saves 5 s after the last edit, and in steady typing a minute after the first', async () => {
  const { window, file } = await openWith('А');
  type(window, '1');
  await clock.pass(4000);
  type(window, '2');
  await clock.pass(4999);
  expect(commentIn(file)).toBe('');
  await clock.pass(1);
  expect(commentIn(file)).toBe('2');
  expect(folder.older).toHaveLength(1);
  for (let second = 0; second < 60; second++) {
    type(window, `${second}`);
    await clock.pass(1000);
  }
  expect(commentIn(file)).toBe('59');
  window.history.set((project) => ({ ...project, activeId: 'c2' })); // looking at another room is no edit
  await clock.pass(100_000);
  expect(folder.older).toHaveLength(2);
});

it('adds the prices to a file without them, which nobody takes for edited, and to every save', async () => {
  const cost = newProjectCost();
  const file = put('А');
  const before = folder.files.get(file)!;
  folder.files.set(file, { ...before, text: JSON.stringify({ ...JSON.parse(before.text), cost }) });
  const inFile = () => JSON.parse(folder.files.get(file)!.text).cost.remembered;
  let sku = '1';
  const window = openWindow((project) => ({ ...project, cost: { ...cost, remembered: { pipe: { sku } } } }));
  window.openFromList(file);
  await clock.pass(60_000);
  expect([inFile(), folder.files.get(file)!.modified]).toEqual([{ pipe: { sku: '1' } }, before.modified]);
  sku = '2';
  window.checkFile();
  await clock.pass(60_000);
  expect([inFile(), folder.older]).toEqual([{ pipe: { sku: '1' } }, []]);
  type(window, 'правка');
  await clock.pass(60_000);
  expect([inFile(), folder.older.length]).toEqual([{ pipe: { sku: '2' } }, 1]);
});

it('gives an older version that becomes a project of its own a number of its own', async () => {
  const kept = (number: string) => {
    const cost = newProjectCost();
    const text = JSON.stringify({
      ...toProjectFile(newProject()),
      cost: { ...cost, kp: { ...cost.kp, number } },
    });
    return text;
  };
  folder.put('2026/7 А/А.nivalocalc.json', kept('7'));
  const window = openWindow();
  const numberOf = () => window.history.get().present.cost!.kp.number;
  for (const [number, own] of [
    ['7', '1'],
    ['8', '8'], // nobody else's: the proposal was sent with it from another computer
  ] as const) {
    window.openFile(Promise.resolve(kept(number)));
    await clock.pass(0);
    type(window, 'правка');
    window.save();
    await clock.pass(0);
    const isTold = notice.includes(`№ ${number} уже у другого проекта`);
    expect(isTold).toBe(number !== own);
    window.history.undo();
    expect(numberOf()).toBe(own);
    window.history.redo();
    const { file } = window.getStatus().link!;
    expect(JSON.parse(folder.files.get(file)!.text).cost.kp.number).toBe(own);
    expect(file).toMatch(number === own ? / проект\// : /^1 /);
  }
});

it('keeps what is typed while a slow save is under way, and saves it after that', async () => {
  const { window, file } = await openWith('А');
  type(window, 'до');
  folder.slow = 10_000;
  await clock.pass(9000);
  type(window, 'после');
  await clock.pass(6000);
  expect(commentIn(file)).toBe('до');
  await clock.pass(15_000);
  expect([commentIn(file), heardNow()]).toEqual(['после', []]);
});

it('takes the number of an open field along: Ctrl+S, the projects list', async () => {
  const { window, file } = await openWith('А');
  window.leaveInField('9');
  window.save();
  await clock.pass(0);
  expect(commentIn(file)).toBe('9');
  window.leaveInField('10');
  window.leaveEditor();
  await clock.pass(0);
  expect(commentIn(file)).toBe('10');
});

it('shows the file of a colleague at once, but never over own edits', async () => {
  const { window, file } = await openWith('А');
  colleagueWrites(file, 'коллега');
  window.checkFile();
  await clock.pass(0);
  expect(typedIn(window)).toBe('коллега');
  type(window, 'я');
  colleagueWrites(file, 'снова коллега');
  window.checkFile();
  await clock.pass(60_000);
  expect([typedIn(window), commentIn(file), heardNow()]).toEqual(['я', 'снова коллега', []]);
  expect(window.header()).toMatch(
    /^⚠ Файл проекта в папке новее \(03\.03\.2027, \d\d:\d\d\)\. Автосохранение/,
  );
});

it('asks about a newer file, and lets the user decide for either', async () => {
  const { window, file } = await openWith('А');
  type(window, 'я');
  colleagueWrites(file, 'коллега');
  await clock.pass(5000);
  expect(heardNow()).toEqual([expect.stringMatching(/^Файл проекта в папке новее .* открыть свежую/s)]);
  answers = [false, true];
  window.save();
  await clock.pass(0);
  expect(heardNow()).toEqual([expect.anything(), expect.stringMatching(/^Сохранить .* ПОВЕРХ/)]);
  expect([commentIn(file), JSON.parse(folder.older.at(-1)!.text).meta.comment]).toEqual(['я', 'коллега']);
  colleagueWrites(file, 'снова');
  type(window, 'ещё');
  answers = [true];
  await clock.pass(5000);
  expect(typedIn(window)).toBe('снова');
});

it('names in its file all texts that the project was made from', async () => {
  const { window, file } = await openWith('А');
  const before = [folder.files.get(file)!.text];
  const save = async (comment: string) => {
    type(window, comment);
    await clock.pass(5000);
    const { text } = folder.files.get(window.getStatus().link!.file)!;
    expect(before.map((earlier) => kinship(text, earlier))).toEqual(before.map(() => 'newer'));
    before.push(text);
  };
  await save('я');
  // A comparison with an account has seen to another text.
  const stored = JSON.parse(before.at(-1)!);
  folder.put(file, JSON.stringify({ ...stored, versions: { other: 3, ...stored.versions } }));
  before.push(JSON.stringify({ versions: { other: 3 } }));
  await save('ещё');
  expect(heardNow()).toEqual([]);
  // The user writes over what a colleague has saved.
  colleagueWrites(file, 'коллега');
  before.push(folder.files.get(file)!.text);
  answers = [false, true];
  type(window, 'поверх');
  window.save();
  await save('поверх коллеги');
  // Another project has taken its place.
  folder.move(put('Б'), file);
  await save('рядом');
  expect(window.getStatus().link!.file).not.toBe(file);
});

it('asks again when something was typed while the question stood there', async () => {
  const { window, file } = await openWith('А');
  type(window, 'я');
  colleagueWrites(file, 'коллега');
  answers = [true, false];
  meanwhile = () => type(window, 'после вопроса');
  await clock.pass(5000);
  expect([typedIn(window), heardNow().length]).toEqual(['после вопроса', 2]);
});

it('writes only over the newer version that the user was asked about', async () => {
  const { window, file } = await openWith('А');
  type(window, 'я');
  colleagueWrites(file, 'коллега');
  answers = [false, true];
  meanwhile = () => colleagueWrites(file, 'снова коллега');
  window.save();
  await clock.pass(0);
  expect([commentIn(file), heardNow().length]).toEqual(['снова коллега', 4]);
});

it('does not call a project saved that got an edit during the look at its file', async () => {
  const { window, file } = await openWith('А');
  colleagueWrites(file, 'коллега');
  folder.slow = 1000;
  window.save();
  await clock.pass(500);
  type(window, 'я');
  await clock.pass(1000);
  expect([notice, heardNow().length]).toEqual(['Открыт «А» из облака.', 2]);
});

it('says how the price of a project has moved since its last save', async () => {
  const { saleGross } = estimateOf(newProject(), pricesOfToday()).res;
  const noticeFor = async (noted: number) => {
    const file = put(`П ${noted}`);
    folder.colleague(file, (project) => Object.assign(project, { digest: { saleGross: noted } }));
    const opening = openWindow().openFromList(file);
    await clock.pass(0);
    expect(await opening).toBe(true);
    return notice.replace(/\s/g, ' ');
  };
  expect(await noticeFor(1000)).toBe(
    `Открыт «П 1000» из облака. Цена пересчитана: при сохранении была 1 000 ₽, теперь ${int(saleGross).replace(/\s/g, ' ')} ₽.`,
  );
  expect(await noticeFor(Math.round(saleGross * 1.004))).toMatch(/из облака\.$/);
});

it('says so once of the project that an ended window has left, and leaves what is said of another', async () => {
  const { window, file } = await openWith('А');
  window.hide();
  const other = put('Б');
  const { text, modified } = folder.files.get(file)!;
  const digest = { saleGross: 1000 }; // an older program counted so
  folder.files.set(file, { text: JSON.stringify({ ...JSON.parse(text), digest }), modified });
  const shownBy = async (next: ReturnType<typeof openWindow>) => {
    next.tellRecounted();
    await clock.pass(0);
    return notice;
  };
  notice = '';
  const next = openWindow();
  expect(await shownBy(next)).toMatch(/^Цена пересчитана: при сохранении была 1\s000 ₽/);
  notice = '';
  expect(await shownBy(next)).toBe('');
  const third = openWindow();
  third.openFromList(other);
  await clock.pass(0);
  expect(await shownBy(third)).toBe('Открыт «Б» из облака.');
});

describe('a file that changes its place', () => {
  it.each([
    { case: 'moved by hand', change: () => {}, comment: 'я', questions: 0 },
    { case: 'renamed by a colleague', change: colleagueWrites, comment: 'коллега', questions: 1 },
  ])('$case, is found again: no second one', async ({ change, comment, questions }) => {
    const { window, file } = await openWith('А');
    const moved = '2 Архив/А.nivalocalc.json';
    folder.move(file, moved);
    change(moved, 'коллега');
    type(window, 'я');
    await clock.pass(5000);
    expect([...folder.files.keys()]).toEqual([moved]);
    expect([commentIn(moved), heardNow().length]).toEqual([comment, questions]);
  });

  it('is found by the next window when the last one was closed while it renamed the project', async () => {
    const { window } = await openWith('А');
    folder.losesAnswers = true;
    window.history.set(({ meta, ...project }) => ({ ...project, meta: { ...meta, name: 'Б' } }));
    await clock.pass(5000);
    window.hide();
    folder.losesAnswers = false;
    type(openWindow(), 'дальше');
    await clock.pass(5000);
    expect([...folder.files.keys()]).toEqual(['1 А/Б.nivalocalc.json']);
    expect([commentIn('1 А/Б.nivalocalc.json'), heardNow()]).toEqual(['дальше', []]);
  });

  it('is written anew when somebody has deleted it under the edits', async () => {
    const { window, file } = await openWith('А');
    folder.remove(file);
    window.checkFile();
    await clock.pass(60_000);
    expect(folder.files.size).toBe(0); // nothing new to save
    type(window, 'я');
    await clock.pass(5000);
    expect([commentIn(file), heardNow()]).toEqual(['я', []]);
  });

  it('is found again when another project has taken its place', async () => {
    const { window, file } = await openWith('А');
    const moved = '2 Архив/А.nivalocalc.json';
    folder.move(file, moved);
    await clock.pass(1000);
    folder.move(put('Б', 'чужой'), file);
    type(window, 'я');
    await clock.pass(5000);
    expect([commentIn(moved), commentIn(file), folder.files.size]).toEqual(['я', 'чужой', 2]);
  });

  it('is the same file when a comparison elsewhere has made a project of its own of this copy', async () => {
    const original = put('А', 'подлинник');
    const copy = '1 А — копия/А.nivalocalc.json';
    folder.files.set(copy, folder.files.get(original)!);
    const window = openWindow();
    window.openFromList(copy);
    await clock.pass(0);
    const { text, modified } = folder.files.get(copy)!;
    folder.files.set(copy, { text: text.replace('"p-А"', '"p-new"'), modified });
    window.checkFile();
    await clock.pass(0);
    type(window, 'я');
    await clock.pass(5000);
    expect([commentIn(copy), commentIn(original), heardNow()]).toEqual(['я', 'подлинник', []]);
    expect(JSON.parse(folder.files.get(copy)!.text).meta.id).toBe('p-new');
  });

  it('gives its place to another project, and the user who chooses that one gets it', async () => {
    const { window, file } = await openWith('А');
    await clock.pass(1000);
    folder.move(put('Б', 'чужой'), file);
    window.openFromList(file);
    await clock.pass(0);
    expect([typedIn(window), commentIn(file), folder.files.size]).toEqual(['чужой', 'чужой', 2]);
  });
});

it('does not take an older version by itself when the folder was set back', async () => {
  const { window, file } = await openWith('А');
  const before = folder.files.get(file)!;
  type(window, 'день работы');
  await clock.pass(5000);
  folder.files.set(file, before);
  window.checkFile();
  await clock.pass(60_000);
  expect([typedIn(window), heardNow()]).toEqual(['день работы', []]);
  expect(window.header()).toMatch(/^⚠ Файл проекта в папке новее/);
});

it('opens another project without a question while the first is still being saved', async () => {
  const other = put('Б');
  const { window, file } = await openWith('А');
  type(window, 'а');
  folder.slow = 3000;
  await clock.pass(5000);
  const opening = window.openFromList(other);
  await clock.pass(10_000);
  expect(await opening).toBe(true);
  type(window, 'б');
  await clock.pass(20_000);
  expect([commentIn(file), commentIn(other), heardNow()]).toEqual(['а', 'б', []]);
});

it('leaves a refused project in a file of its own beside the newer one', async () => {
  const other = put('Б');
  const { window, file } = await openWith('А');
  type(window, 'я');
  colleagueWrites(file, 'коллега');
  window.save();
  await clock.pass(0);
  expect(heardNow()).toHaveLength(2);
  window.openFromList(other);
  await clock.pass(0);
  const copy = '1 А/А (черновик 03-03, 14-05).nivalocalc.json';
  expect([commentIn(file), commentIn(copy), heardNow()]).toEqual(['коллега', 'я', []]);
  expect(window.history.get().present.meta.name).toBe('Б');
});

it('stays with a project that can be saved nowhere, unless the user lets it go', async () => {
  const { window } = await openWith('А');
  type(window, 'я');
  folder.isGone = true;
  await clock.pass(5000);
  expect(window.header()).toBe('⚠ Папка проектов недоступна: сетевой путь не найден');
  const file = Promise.resolve(JSON.stringify(toProjectFile(newProject())));
  const stays = window.openFile(file);
  await clock.pass(0);
  expect([await stays, typedIn(window)]).toEqual([false, 'я']);
  expect(heardNow()).toEqual([
    'Правки проекта «А» не сохранены: сетевой путь не найден\n\nОК — всё равно перейти к другому проекту (правки пропадут).\nОтмена — остаться в этом.',
  ]);
  answers = [true];
  const leaves = window.openFile(file);
  await clock.pass(0);
  expect([await leaves, typedIn(window)]).toEqual([true, '']);
});

it('tries an unreachable folder again by itself every 30 s', async () => {
  const { window, file } = await openWith('А');
  folder.isGone = true;
  type(window, '1');
  await clock.pass(40_000);
  expect(window.header()).toBe('⚠ Папка проектов недоступна: сетевой путь не найден');
  folder.isGone = false;
  type(window, '2'); // brings no try forward
  await clock.pass(24_999);
  expect(commentIn(file)).toBe('');
  await clock.pass(1);
  expect([commentIn(file), window.header()]).toEqual(['2', 'Сохранено 14:06 · А']);
});

it('tries again for what was typed during a failing save, also after the clock was set back', async () => {
  const { window, file } = await openWith('А');
  folder.isGone = true;
  folder.slow = 2000;
  type(window, '1');
  await clock.pass(6000);
  type(window, '2');
  await clock.pass(2000);
  folder.isGone = false;
  clock.adjusted = -3_600_000;
  type(window, '3');
  await clock.pass(35_000);
  expect(commentIn(file)).toBe('3');
});

it('goes on after a window that was closed while a save was under way, without a question', async () => {
  const { window, file } = await openWith('А');
  type(window, 'последнее');
  folder.losesAnswers = true;
  await clock.pass(5000);
  window.hide();
  folder.losesAnswers = false;
  const next = openWindow();
  expect(typedIn(next)).toBe('последнее');
  type(next, 'дальше');
  await clock.pass(5000);
  expect([commentIn(file), heardNow()]).toEqual(['дальше', []]);
});

it.each([
  { case: 'closed', end: (window: Window & { hide: () => void }) => window.hide() },
  { case: 'killed', end: () => office.storage.kill() },
])('finds the file of a new project again whose window was $case before it heard of it', async ({ end }) => {
  const window = openWindow();
  folder.answersAfter = () => 5000;
  window.create({ name: 'Юг', city: 'Сочи', customer: '', kind: 'new', type: 'outdoor' }, {});
  await clock.pass(6000);
  office.storage.flush();
  await clock.pass(1000);
  end(window);
  folder.recover();
  const next = openWindow();
  await clock.pass(0);
  const [file] = [...folder.files.keys()];
  expect(next.getStatus().link?.file).toBe(file);
  type(next, 'дальше');
  next.save();
  await clock.pass(0);
  expect([folder.files.size, commentIn(file!), heardNow()]).toEqual([1, 'дальше', []]);
});

it('takes the file after a killed window whose draft had not reached the disk, but asks for later edits', async () => {
  const { window, file } = await openWith('А');
  type(window, 'старый черновик');
  await clock.pass(400);
  office.storage.flush();
  type(window, 'сохранено');
  await clock.pass(5000);
  for (const isTyping of [false, true]) {
    office.storage.kill();
    const next = openWindow();
    expect(typedIn(next)).toBe('старый черновик');
    if (isTyping) type(next, 'сразу дальше');
    await clock.pass(5000);
    expect([typedIn(next), heardNow().length]).toEqual(isTyping ? ['сразу дальше', 1] : ['сохранено', 0]);
  }
  expect(commentIn(file)).toBe('сохранено');
});

it.each<{ what: string; isGone?: true; isDiskFull?: true; edits: boolean; asks: boolean }>([
  { what: 'that the file will get', edits: true, asks: false },
  { what: 'that the draft keeps while the folder is away', isGone: true, edits: true, asks: false },
  { what: 'that neither can be written', isGone: true, isDiskFull: true, edits: true, asks: true },
  { what: 'none of which is unsaved', isGone: true, isDiskFull: true, edits: false, asks: false },
])('asks before a window closes over edits $what: $asks', async ({ isGone, isDiskFull, edits, asks }) => {
  const { window } = await openWith('А');
  Object.assign(folder, { isGone });
  Object.assign(office, { isDiskFull });
  if (edits) type(window, 'правка');
  await clock.pass(5000);
  if (edits) type(window, 'и ещё одна');
  expect(window.wouldLose()).toBe(asks);
  folder.recover();
  office.isDiskFull = false;
  await clock.pass(60_000);
  expect(window.wouldLose()).toBe(false);
});

it('says that a new project is nowhere on a full disk', async () => {
  const window = openWindow();
  Object.assign(office, { isDiskFull: true });
  expect(window.wouldLose()).toBe(false); // nothing has been done yet
  window.history.set((project) => ({ ...project, meta: { ...project.meta, name: 'Юг' } }));
  await clock.pass(400);
  expect(window.header()).toContain('Черновик не сохраняется');
  expect(window.wouldLose()).toBe(true);
});

it('lets a deleted project stay deleted', async () => {
  const other = put('Б');
  const { window, file } = await openWith('А');
  type(window, 'а');
  await clock.pass(5000);
  folder.remove(file);
  window.forgetFile(file);
  expect(isBlankProject(window.history.get().present)).toBe(true);
  const next = openWindow(); // also after a new start
  next.openFromList(other);
  await clock.pass(0);
  expect([...folder.files.keys()]).toEqual([other]);
});

it('does not bring back a project that is deleted while its last edits are being saved', async () => {
  const { window, file } = await openWith('А');
  type(window, 'а');
  colleagueWrites(file, 'коллега');
  folder.slow = 1000;
  window.leaveEditor();
  await clock.pass(1500); // refused, and being looked at
  folder.remove(file);
  window.forgetFile(file);
  await clock.pass(60_000);
  expect([folder.files.size, heardNow(), window.header()]).toEqual([0, [], 'Сохранено в браузере 14:05']);
});

describe('another projects folder', () => {
  const change = async (
    window: Awaited<ReturnType<typeof openWith>>['window'],
    files: [string, string][],
  ) => {
    const changing = window.changeFolder(async () => {
      const former = new Map(folder.files);
      folder.files.clear();
      for (const [path, text] of files) folder.put(path, text);
      return [...former.values()].map(({ text }) => JSON.parse(text).meta.comment).join();
    });
    await clock.pass(0);
    return changing;
  };

  it('leaves the file behind with its last edits, and touches no other project there', async () => {
    const { window, file } = await openWith('А');
    type(window, 'мой');
    const stranger = JSON.stringify({ meta: { id: 'p-Б', comment: 'чужой' } });
    expect(await change(window, [[file, stranger]])).toBe('мой');
    type(window, 'дальше');
    await clock.pass(100_000);
    expect([...folder.files.values()].map(({ text }) => text)).toEqual([stranger]);
    expect([notice, window.header(), heardNow()]).toEqual([
      'Проект «А» остался в прежней папке. Ctrl+S сохранит его и в новую.',
      'Сохранено в браузере 14:05',
      [],
    ]);
    window.save();
    await clock.pass(0);
    expect([folder.files.size, commentIn(file)]).toEqual([2, 'чужой']);
  });

  it('goes on in the same project when the folder was moved with all that lies in it', async () => {
    const { window, file } = await openWith('А');
    await change(window, [[file, folder.files.get(file)!.text]]);
    type(window, 'дальше');
    await clock.pass(5000);
    expect([folder.files.size, commentIn(file), heardNow()]).toEqual([1, 'дальше', []]);
  });
});

it('gives a project its first file at sign-out, and only one', async () => {
  const window = openWindow();
  await window.putAway();
  expect(folder.files.size).toBe(0); // nobody has done anything in it
  type(window, 'мой');
  window.history.set(({ meta, ...project }) => ({ ...project, meta: { ...meta, name: 'Мой' } }));
  for (const _ of [1, 2]) {
    window.putAway();
    await clock.pass(0);
  }
  expect([...folder.files.keys()]).toEqual(['1 проект/Мой.nivalocalc.json']);
});

it('stops waiting when the user does, and a late answer changes nothing', async () => {
  const other = put('Б');
  const { window } = await openWith('А');
  folder.slow = 60_000;
  const opening = window.openFromList(other);
  await clock.pass(3000);
  expect(window.getStatus().waitingFor).toBe('Открывается «Б»…');
  window.giveUp();
  expect(await opening).toBe(false);
  await clock.pass(100_000);
  expect([window.history.get().present.meta.name, window.getStatus().waitingFor]).toEqual(['А', '']);
});

it('keeps the user waiting for one look at a file at most', async () => {
  const other = put('Б');
  const { window } = await openWith('А');
  folder.losesAnswers = true;
  for (let times = 0; times < 5; times++) window.checkFile();
  await clock.pass(0);
  folder.losesAnswers = false;
  const opening = window.openFromList(other);
  await clock.pass(0);
  expect(window.getStatus().waitingFor).toBe('Открывается «Б»…');
  await clock.pass(30_000);
  expect(await opening).toBe(true);
});

it('says that nothing is kept when the browser refuses the draft of a project without a file', async () => {
  const window = openWindow();
  office.storage.setItem = () => {
    throw new Error('QuotaExceededError');
  };
  type(window, 'я');
  await clock.pass(400);
  expect(window.header()).toBe('⚠ Черновик не сохраняется: нажмите Ctrl+S, чтобы записать проект в папку');
});
