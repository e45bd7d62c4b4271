/*
 * Runs the project store against real files and checks both what its calls return and what then
 * lies on the disk. Each test works in the folder it receives as `dir` and mostly starts with
 * `place`, which sets the file's time to `TIME`. Conflict checks, kept times and the names of
 * older copies all hang on that time, so expectations can be exact. Where the store takes the
 * present moment, as for new proposal folders and the trash, the tests match only the form of the
 * name.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { afterEach, describe, expect } from 'vitest';
import { it, itOnLinux, projectText, setTime } from '../../tools/testing/folderTest.ts';
import { lockFiles } from '../../tools/testing/lockedFiles.ts';
import { projectFiles, safeRel } from './projectPaths.ts';
import {
  isInTrash,
  readProject,
  renameProject,
  type SaveOptions,
  savePhoto,
  saveProject,
  trashProject,
} from './projects.ts';

/**
 * Months count from zero here, so 1 is February. The milliseconds are there to show that they
 * survive into the copy's name.
 */
const TIME = Date.UTC(2025, 1, 10, 9, 5, 7, 123);
/**
 * The same moment as `TIME`, with dashes for colons and the dot, as names of older copies bear it.
 * The two must be changed together.
 */
const STAMP = '2025-02-10T09-05-07-123Z';
/**
 * Number and date in front make this a proposal folder, which may be renamed or trashed along with
 * its only project. A plain name such as "Иванов" is treated differently.
 */
const HOME = '2025/7_03.02.2025 Склад';
const EXT = '.nivalocalc.json';

/** Puts a project on the disk, last changed at `TIME`. */
function place(dir: string, file: string, text = projectText()): string {
  const path = join(dir, file);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, text);
  // Comes after the write, which would otherwise leave the present time on the file.
  setTime(path, TIME);
  return file;
}

describe('path of a project', () => {
  // Both kinds of slash separate, and empty parts drop out: "/a//b/c/d" leaves three folders and a
  // name, the deepest path that is accepted.
  it.for([
    ['2025\\7_03.02.2025\\Склад.NIVALOCALC.JSON', '2025/7_03.02.2025/Склад.nivalocalc.json'],
    ['/a//b/c/d', 'a/b/c/d.nivalocalc.json'],
  ] as const)('%s is %s', ([file, rel]) => {
    expect(safeRel(file)).toBe(rel);
  });

  // The first two leave no name, and "a/b/c/d/e" has four folders, one too many. The others
  // contain a folder part that is not allowed.
  it.for(['', '/', 'a/b/c/d/e', '../a', 'a/../b', '.trash/a', 'что?/a'])('%j is refused', (file) => {
    const refusal = { status: 400, message: 'неверный путь проекта' };
    expect(() => safeRel(file)).toThrow(expect.objectContaining(refusal));
  });
});

describe('save over a file', () => {
  it('makes no new projects folder while the old one is moved away', ({ dir }) => {
    const away = join(dir, 'away');
    // A `baseModified` says that the client has read the file from this folder before, so its
    // absence means that it was moved. Without that option the folder would simply be made.
    expect(() => saveProject('Склад', projectText(), { baseModified: TIME }, away)).toThrow(
      `нет папки ${away}`,
    );
    expect(existsSync(away)).toBe(false);
  });

  // Times may differ by one millisecond: `TIME + 1` passes, `TIME - 2` does not. A missing time
  // becomes NaN, which compares as false and so is a conflict; `keepTime` does not make up for it.
  // `force` skips the comparison.
  it.for<[options: SaveOptions, saved: boolean]>([
    [{ baseModified: TIME + 1 }, true],
    [{ baseModified: TIME - 2 }, false],
    [{}, false],
    [{ keepTime: true }, false],
    [{ force: true }, true],
  ])('with %j: %s', ([options, saved], { dir }) => {
    const file = place(dir, `${HOME}/Склад${EXT}`, '"старый"');
    if (!saved) {
      const conflict = { message: 'файл изменён в другом месте', modified: TIME };
      expect(() => saveProject(file, '"новый"', options, dir)).toThrow(expect.objectContaining(conflict));
      expect(readProject(file, dir)).toEqual({ text: '"старый"', modified: TIME });
      return;
    }
    const result = saveProject(file, '"новый"', options, dir);
    expect(readProject(file, dir)).toEqual({ text: '"новый"', modified: result.modified });
    // The copy is named after the time of the replaced file, not after the moment of the save.
    const copy = join(dir, HOME, '.versions', `Склад ${STAMP}${EXT}`);
    expect(readFileSync(copy, 'utf8')).toBe('"старый"');
  });

  it('refuses a text with another id than the file has got meanwhile', ({ dir }) => {
    // The file is placed anew with `TIME` at each call, so the times always agree and the ids
    // alone decide.
    const save = (there: Record<string, unknown>, text: Record<string, unknown>) =>
      saveProject(
        place(dir, `${HOME}/Склад${EXT}`, projectText(there)),
        projectText(text),
        { baseModified: TIME },
        dir,
      );
    expect(() => save({ id: 'p-copy' }, { id: 'p-1' })).toThrow('файл изменён в другом месте');
    // A conflict needs an id on both sides and a difference between them. Another name under the
    // same id is an ordinary change.
    save({}, { id: 'p-1' });
    save({ id: 'p-1' }, { id: 'p-1', name: 'Юг' });
  });

  it('without a trace for other clients, when the time is kept', ({ dir }) => {
    const file = place(dir, `${HOME}/Склад${EXT}`);
    const result = saveProject(file, '"новый"', { baseModified: TIME, keepTime: true }, dir);
    expect(result).toEqual({ file, modified: TIME });
    expect(readProject(file, dir)).toEqual({ text: '"новый"', modified: TIME });
    // The listing includes names with a dot, so a `.versions` folder or a leftover temporary file
    // would show up here.
    expect(readdirSync(join(dir, HOME))).toEqual([`Склад${EXT}`]);
  });

  it('keeps the last 20 copies of each project, numbered within a moment', ({ dir }) => {
    const file = place(dir, `${HOME}/Склад${EXT}`, '0');
    const other = place(dir, `${HOME}/Склад 2${EXT}`);
    // "Склад 2" begins with the other project's name. Its two copies would be lost if old copies
    // were counted by that beginning alone.
    for (const text of ['1', '2']) saveProject(other, text, { force: true }, dir);
    for (let save = 1; save <= 21; save++) {
      saveProject(file, String(save), { force: true }, dir);
      // With the same time each time, the copies all want the same name, and only a number keeps
      // them apart.
      setTime(join(dir, file), TIME); // as on a disk that counts whole seconds
    }
    const folder = join(dir, HOME, '.versions');
    // The 21 saves set aside the texts 0 to 20. One is too many, so "0" goes and 1 to 20 remain.
    const copies = readdirSync(folder).filter((name) => name.startsWith(`Склад ${STAMP}`));
    // Copy -1, without a number, held "0"; copy -k holds k - 1.
    expect(copies.map((name) => readFileSync(join(folder, name), 'utf8')).sort((a, b) => +a - +b)).toEqual(
      Array.from({ length: 20 }, (_, k) => String(k + 1)),
    );
    expect(readdirSync(folder).filter((name) => name.startsWith('Склад 2 '))).toHaveLength(2);
  });

  it('makes no second file of a project that goes on elsewhere, when asked so', ({ dir }) => {
    const file = `${HOME}/Склад${EXT}`;
    const options = { baseModified: TIME, mustExist: true };
    // The time 0 in the conflict tells the client that there is no file, as opposed to a newer
    // one.
    expect(() => saveProject(file, '"новый"', options, dir)).toThrow(
      expect.objectContaining({ modified: 0 }),
    );
    expect(saveProject(file, '"новый"', { baseModified: TIME }, dir).file).toBe(file);
  });

  it('refuses a text that is no project at all', ({ dir }) => {
    const file = place(dir, `${HOME}/Склад${EXT}`, '1');
    // The text is parsed before anything on the disk is touched, so even `force` cannot replace a
    // good file with half a text.
    expect(() => saveProject(file, '{"meta":', { force: true }, dir)).toThrow(SyntaxError);
    expect(readProject(file, dir).text).toBe('1');
  });
});

describe('a file that another program has open', () => {
  let unlock = () => {};
  // Runs after a failed expectation too; otherwise the lock would reach into later tests.
  afterEach(() => unlock());

  it('is saved, renamed and thrown away a moment later', ({ dir }) => {
    let refusals = 0;
    // Three attempts are refused and the fourth gets through, so each step succeeds only if it
    // tries again often enough.
    unlock = lockFiles(() => ++refusals % 4 !== 0);
    let file = place(dir, `${HOME}/Склад${EXT}`, '1');
    saveProject(file, '2', { force: true }, dir);
    ({ file } = renameProject(file, 'Юг', dir));
    expect(readProject(file, dir).text).toBe('2');
    trashProject(file, dir);
    expect(projectFiles(dir)).toEqual([]);
  });

  it('keeps its older copies, and one of each version, when a save is refused', ({ dir }) => {
    const file = place(dir, `${HOME}/Склад${EXT}`, '0');
    for (let save = 1; save <= 20; save++) saveProject(file, String(save), { force: true }, dir);
    const folder = join(dir, HOME, '.versions');
    const copies = () => readdirSync(folder).map((name) => +readFileSync(join(folder, name), 'utf8'));
    // Refuses only what is moved onto the project file itself, so the older copy can still be made
    // before the save fails.
    unlock = lockFiles((_, to) => to === join(dir, file));
    expect(() => saveProject(file, '21', { force: true }, dir)).toThrow('rename');
    // The file held "20" when the save failed. Its copy joins 0 to 19, and none is dropped yet: 21
    // copies.
    expect(copies().sort((a, b) => a - b)).toEqual(Array.from({ length: 21 }, (_, k) => k));
    unlock();
    saveProject(file, '21', { force: true }, dir);
    // The second attempt does not copy "20" once more, and now that the save has succeeded, "0"
    // goes: 20 copies.
    expect(copies().sort((a, b) => a - b)).toEqual(Array.from({ length: 20 }, (_, k) => k + 1));
  });
});

describe('save of a new project', () => {
  const YEAR = new Date().getFullYear();

  it('makes a proposal folder for each, numbered within the year', ({ dir }) => {
    // A bare name asks for a new proposal folder. The folder is named after the project's name in
    // the text, the file after the name the client sent.
    const first = saveProject('Склад', projectText({ name: 'Склад «Юг»' }), {}, dir);
    const second = saveProject('Склад', projectText(), {}, dir);
    expect([first.number, second.number]).toEqual([1, 2]);
    expect(first.file).toMatch(new RegExp(`^${YEAR}/1_\\d\\d\\.\\d\\d\\.${YEAR} Склад «Юг»/Склад\\${EXT}$`));
    expect(second.file).toMatch(new RegExp(`^${YEAR}/2_.* Склад/Склад\\${EXT}$`));
    expect(projectFiles(dir).sort()).toEqual([first.file, second.file]);
  });

  it('goes where the client says, but never beside another project when it is fresh', ({ dir }) => {
    mkdirSync(join(dir, HOME), { recursive: true });
    // The folder is there but holds no project, so even a fresh one may use it.
    const placed = saveProject(`${HOME}/Склад`, projectText(), { fresh: true }, dir);
    expect(placed).toEqual({ file: `${HOME}/Склад${EXT}`, modified: expect.any(Number) });
    // Now "Склад" lies there. The fresh project loses the folder part of its path and gets a
    // proposal folder of its own; without `fresh`, as below, it is written beside the other.
    const moved = saveProject(`${HOME}/Другой`, projectText(), { fresh: true }, dir);
    expect(moved.file).toMatch(new RegExp(`^${YEAR}/1_.* Другой/Другой`));
    expect(saveProject(`${HOME}/Третий`, projectText(), {}, dir).file).toBe(`${HOME}/Третий${EXT}`);
  });

  it('meets a project of the former layout as the file that it is', ({ dir }) => {
    place(dir, `Склад${EXT}`);
    // A file found at the root is taken as the target before a proposal folder is considered. The
    // save therefore meets a conflict and makes no second project.
    expect(() => saveProject('Склад', projectText(), { fresh: true }, dir)).toThrow('файл изменён');
    expect(saveProject('Склад', projectText(), { baseModified: TIME }, dir).file).toBe(`Склад${EXT}`);
  });

  itOnLinux('leaves no folder behind when the file cannot be written', ({ dir }) => {
    // 100 letters of three bytes: more than a file name may hold.
    expect(() => saveProject('雪'.repeat(100), projectText({ name: 'x' }), {}, dir)).toThrow('ENAMETOOLONG');
    // The short project name lets the proposal folder be made, so that only the file fails. The
    // folder is then taken away again, while the year folder stays.
    expect(readdirSync(join(dir, String(YEAR)))).toEqual([]);
  });
});

it('opens and saves a file named by hand', ({ dir }) => {
  // Two spaces, a space before the ending and capitals: the cleaned path names no such file, so it
  // is found by comparing cleaned names.
  const file = place(dir, `${HOME}/Склад  юг .NIVALOCALC.JSON`, '1');
  expect(readProject(file, dir).text).toBe('1');
  // The save must answer with the name on the disk. Writing under the clean name would leave two
  // files of one project.
  expect(saveProject(file, '2', { baseModified: TIME }, dir).file).toBe(file);
  expect(projectFiles(dir)).toEqual([file]);
  expect(() => readProject(`${HOME}/нет`, dir)).toThrow(expect.objectContaining({ status: 404 }));
});

describe('rename', () => {
  it('takes along the folder of a single project, and keeps text and time', ({ dir }) => {
    const file = place(dir, `${HOME}/Склад${EXT}`, '1');
    const renamed = renameProject(file, `Склад: север${EXT}`, dir);
    // The colon is dropped from both names, and the folder keeps its number and date.
    expect(renamed).toEqual({ file: `2025/7_03.02.2025 Склад север/Склад север${EXT}`, modified: TIME });
    expect(readProject(renamed.file, dir)).toEqual({ text: '1', modified: TIME });
    expect(projectFiles(dir)).toEqual([renamed.file]);
  });

  it('gives a taken name a number, once', ({ dir }) => {
    const long = 'ж'.repeat(100);
    place(dir, `${HOME}/${long}${EXT}`, '"чужой"');
    const { file } = renameProject(place(dir, `${HOME}/Склад${EXT}`, '"свой"'), long, dir);
    // 96 letters and " -2" make 99, no longer than the name asked for, so later requests do not
    // cut off the number. The folder stays because it holds two projects.
    expect(file).toBe(`${HOME}/${'ж'.repeat(96)} -2${EXT}`);
    expect(readProject(file, dir).text).toBe('"свой"');
    // The page asks again at each save, because the file does not bear the project's name.
    expect(renameProject(file, long, dir).file).toBe(file);
  });

  it('gives a taken folder a number', ({ dir }) => {
    mkdirSync(join(dir, '2025/7_03.02.2025 Юг'), { recursive: true });
    const { file } = renameProject(place(dir, `${HOME}/Склад${EXT}`), 'Юг', dir);
    expect(file).toBe(`2025/7_03.02.2025 Юг -2/Юг${EXT}`);
  });

  it('takes the number that the proposal was given, unless another one of the year has it', ({ dir }) => {
    mkdirSync(join(dir, '2025/3_01.02.2025 Юг'), { recursive: true });
    const file = place(dir, `${HOME}/Склад${EXT}`);
    // Number 3 belongs to another folder of 2025 and is ignored; 246 is free and replaces the 7,
    // while the date stays.
    expect(renameProject(file, 'Склад', dir, 3).file).toBe(file);
    const renamed = renameProject(file, 'Склад', dir, 246);
    expect(renamed).toEqual({ file: `2025/246_03.02.2025 Склад/Склад${EXT}`, modified: TIME });
  });

  it('leaves what somebody has written into the name of the folder until the project gets another one', ({
    dir,
  }) => {
    const file = place(dir, `${HOME}, отправлен/Склад${EXT}`);
    expect(renameProject(file, 'Склад', dir, 246).file).toBe(
      `2025/246_03.02.2025 Склад, отправлен/Склад${EXT}`,
    );
  });

  it('leaves folders alone that are shared or have a name of their own', ({ dir }) => {
    // "Иванов" holds a single project, but without number and date in front its name is not
    // touched.
    expect(renameProject(place(dir, `Иванов/Склад${EXT}`), 'Юг', dir).file).toBe(`Иванов/Юг${EXT}`);
    expect(renameProject(place(dir, `Склад${EXT}`), 'Юг', dir).file).toBe(`Юг${EXT}`);
  });

  itOnLinux('puts everything back when the folder cannot follow', ({ dir }) => {
    // In bytes, the file's name takes 79 × 3 + 16 = 253, within the 255 that Linux allows. The
    // folder's takes 19 + 1 + 237 = 257. So the file is renamed first, the folder fails, and the
    // file must be moved back.
    const file = place(dir, `2025/70000000_03.02.2025/Склад${EXT}`, '1');
    // With 79 letters of three bytes the file's name is short enough, the folder's is not.
    expect(() => renameProject(file, '雪'.repeat(79), dir)).toThrow('ENAMETOOLONG');
    expect(projectFiles(dir)).toEqual([file]);
  });
});

describe('trash', () => {
  const trashOf = (dir: string) => readdirSync(join(dir, '.trash'));

  it('takes the whole folder of a single project', ({ dir }) => {
    const file = place(dir, `${HOME}/Склад${EXT}`);
    place(dir, `${HOME}/КП.pdf`);
    trashProject(file, dir);
    expect(readdirSync(join(dir, '2025'))).toEqual([]);
    const [folder] = trashOf(dir);
    expect(folder).toMatch(/^7_03\.02\.2025 Склад \d{4}-\d\d-\d\dT\d\d-\d\d-\d\d-\d{3}Z$/);
    expect(readdirSync(join(dir, '.trash', folder!)).sort()).toEqual(['КП.pdf', `Склад${EXT}`]);
    expect(projectFiles(dir)).toEqual([]);
  });

  // The year folder holds just one project, so only its four-digit name keeps it from going along.
  // "Иванов" has one directly in it, but a second one below counts too.
  it.for([
    ['another project in the folder', `${HOME}/Склад${EXT}`, `${HOME}/Юг${EXT}`],
    ['a year folder', `2025/Склад${EXT}`, '2025/8_04.02.2025/КП.pdf'],
    ['projects in folders below', `Иванов/Склад${EXT}`, `Иванов/Юг/Юг${EXT}`],
    ['the projects folder itself', `Склад${EXT}`, 'Прочее/КП.pdf'],
  ] as const)('takes the file alone: %s', ([, file, neighbour], { dir }) => {
    place(dir, neighbour);
    trashProject(place(dir, file), dir);
    expect(existsSync(join(dir, neighbour))).toBe(true);
    expect(trashOf(dir)).toEqual([expect.stringMatching(/^Склад \S+Z\.nivalocalc\.json$/)]);
  });

  it('leaves what a synchronising program has set aside: a colleague has saved it', ({ dir }) => {
    const file = place(dir, `${HOME}/Склад${EXT}`, projectText({}, { versions: { anna: 1 } }));
    const later = projectText({}, { versions: { anna: 1, boris: 1 } });
    // This name lacks the project ending, so it would go unnoticed with the folder. It is made a
    // project first, because it holds boris's save that the deleted file lacks; the folder then
    // has two projects and stays.
    place(dir, `${HOME}/Склад.nivalocalc-NOUTBUK.json`, later);
    trashProject(file, dir);
    expect(projectFiles(dir)).toEqual([`${HOME}/Склад-NOUTBUK${EXT}`]);
  });
});

it('knows by its saves what was deleted', ({ dir }) => {
  const text = projectText({ id: 'p-1' }, { versions: { anna: 3, boris: 2 } });
  trashProject(place(dir, `${HOME}/Склад${EXT}`, text), dir);
  // Under the same id a lower count is enough: anna 2 is contained in anna 3, but boris 3 goes
  // beyond boris 2. Under the other id, the exact boris 2 is found and the lower anna 2 is not.
  const asked = [
    ['p-1', 'boris 2'],
    ['p-1', 'anna 2'],
    ['p-1', 'boris 3'],
    ['p-2', 'boris 2'],
    ['p-2', 'anna 2'],
    ['p-1', ''],
  ] as const;
  expect(asked.map(([id, save]) => isInTrash(id, save, dir))).toEqual([
    true,
    true,
    false,
    true,
    false,
    false,
  ]);
});

it('leaves a project that has changed since somebody wanted it gone', ({ dir }) => {
  const file = place(dir, `${HOME}/Склад${EXT}`);
  const { modified } = readProject(file, dir);
  // Five milliseconds are more than the one that is tolerated, so the project stays where it is.
  expect(() => trashProject(file, dir, modified - 5)).toThrow('файл изменён в другом месте');
  trashProject(file, dir, modified);
  expect(projectFiles(dir)).toEqual([]);
});

describe('site photos', () => {
  it('lie in the project folder, and the first of a name stays', ({ dir }) => {
    const file = place(dir, `${HOME}/Склад${EXT}`);
    const path = join(dir, HOME, 'Фото с объекта', 'Фасад.HEIF');
    expect(savePhoto(file, 'Фасад.HEIF', Buffer.from('1'), dir)).toEqual({ path, existed: false });
    // The second photo differs in its bytes, yet the first is kept and the answer says so.
    expect(savePhoto(file, 'Фасад.HEIF', Buffer.from('2'), dir)).toEqual({ path, existed: true });
    expect(readFileSync(path, 'utf8')).toBe('1');
  });

  it('need a project with a folder', ({ dir }) => {
    const photo = (file: string) => () => savePhoto(file, 'Фасад.jpg', Buffer.from('1'), dir);
    // A project at the root is refused by its path alone. The other path has a folder, so there it
    // is the missing file that counts.
    expect(photo(place(dir, `Склад${EXT}`))).toThrow('у проекта нет своей папки');
    expect(photo(`${HOME}/Удалён${EXT}`)).toThrow('файл не найден');
  });
});

it('never shows half a file: a failed write leaves the old one and no leftovers', ({ dir }) => {
  const file = place(dir, `${HOME}/Склад${EXT}`, '1');
  // A folder under this name makes the write fail before the project file is replaced. The name
  // must match the one that the writing code uses, process id included.
  mkdirSync(join(dir, HOME, `.Склад${EXT}.${process.pid}.tmp`)); // the place of the temporary file is taken
  expect(() => saveProject(file, '2', { force: true }, dir)).toThrow();
  expect(readFileSync(join(dir, file), 'utf8')).toBe('1');
  expect(statSync(join(dir, file)).mtimeMs).toBe(TIME);
});
