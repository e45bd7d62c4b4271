// Up to three computers of one account work against each other, with wrong clocks, cut connections, lost answers,
// copied and locked files, and browsers that are killed; the service is set back to a backup. Projects folders are
// moved, or left for a backup of them or an empty one, and a synchronising program brings files of the other computers,
// setting aside what it would write over. Every edit has a mark of its own, so that nothing can vanish.
//
// HISTORIES=20000 npx vitest run syncLaws   tries more of them.
import { afterEach, expect, it, vi } from 'vitest';
import { randomFrom } from '../../../tools/objects/randomPlans.ts';
import { Computer, type Fate, madeUpService } from '../../../tools/testing/madeUpAccount.ts';

const HISTORIES = Number(process.env.HISTORIES ?? 400);
const STEPS = 30;
const HOUR = 3_600_000;

afterEach(() => void vi.useRealTimers());

it(`keeps every text, and agrees in the end, in ${HISTORIES} histories`, async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  for (let seed = 1; seed <= HISTORIES; seed++) await live(seed);
}, 600_000);

const idAt = ({ files }: Computer, path: string): string | undefined =>
  files.has(path) ? JSON.parse(files.get(path)!.text).meta.id : undefined;
const marksIn = (text: string): string[] => text.match(/\be\d+\b/g) ?? [];
const marksOf = (files: Computer['files']) => [...files.values()].flatMap(({ text }) => marksIn(text));

async function live(seed: number): Promise<void> {
  const random = randomFrom(seed);
  const chance = (percent: number) => random(100) < percent;
  const service = madeUpService();
  if (chance(25)) service.had = async () => false; // an older one
  const log: string[] = [];
  let time = Date.UTC(2027, 2, 3);
  const computers = ['А', 'Б', 'В'].slice(0, 1 + random(3)).map((name, i) => {
    // No two computers write in the same moment.
    const ahead = (random(7) - 3) * HOUR + i / 10;
    return {
      name,
      disk: new Computer(name, () => time + ahead),
      /** Ids of the files at the end of its last whole comparison. */
      settled: new Map<string, string>(),
    };
  });
  let edits = 0;
  /** Marks in texts that a user has deleted, or left in another folder when the account did not have them. */
  const given = new Set<string>();
  let folders = 0;
  let isSetBack = false;

  const edited = (text: string) => {
    const project = JSON.parse(text);
    project.comment = `${project.comment} e${++edits}`;
    if (chance(10)) project.meta.name = `Склад ${random(3)}`;
    return JSON.stringify(project);
  };
  /** What lies in folders that are not the chosen one, and not at the account, need not come back. */
  const leaveFolders = async () => {
    const copies = (await service.list()).filter(({ deleted }) => !deleted);
    const texts = await Promise.all(copies.map(async ({ id }) => (await service.read(id)).text));
    // What a service that was set back has again counts for nothing.
    const sent = isSetBack ? [] : texts.flatMap(marksIn);
    for (const { disk } of computers) {
      const kept = new Set([...sent, ...marksOf(disk.files)]);
      for (const mark of [...disk.folders.values()].flatMap(marksOf)) if (!kept.has(mark)) given.add(mark);
    }
  };
  const changeFolder = async ({ name, disk, settled }: (typeof computers)[number]) => {
    const known = [...disk.folders.keys()];
    const what = ['backs up', 'moves', 'leaves for a new', 'leaves for another'][random(4)]!;
    const dir =
      what === 'leaves for another' && known.length > 0 ? known[random(known.length)]! : `папка ${++folders}`;
    if (what === 'backs up' || what === 'moves') disk.folders.set(dir, new Map(disk.files));
    if (what !== 'backs up') {
      disk.choose(dir);
      disk.open.clear();
      settled.clear();
      await leaveFolders();
    }
    log.push(`${name} ${what} folder: ${dir}`);
  };
  const bringFile = (from: Computer, { name, disk }: (typeof computers)[number]) => {
    const path = [...from.files.keys()][random(from.files.size || 1)];
    const file = from.files.get(path ?? '');
    const found = [...disk.files].find(([other]) => idAt(disk, other) === idAt(from, path ?? ''));
    if (!file || !found || disk.locked.has(found[0]) || found[1].text === file.text) return;
    const [there, { text, modified }] = found;
    const isOlder = marksIn(text).every((mark) => marksIn(file.text).includes(mark));
    if (!isOlder) disk.write(`${name} рядом ${++edits}/Склад-НОУТБУК.nivalocalc.json`, text, modified);
    disk.write(there, file.text, file.modified);
    log.push(`${name} gets ${marksIn(file.text)} over ${marksIn(text)}${isOlder ? '' : ', set aside'}`);
  };
  const act = ({ name, disk }: (typeof computers)[number]) => {
    time += 1000 + random(HOUR);
    const path = [...disk.files.keys()][random(disk.files.size || 1)];
    const what = random(12);
    if (path === undefined || what === 0) {
      const id = chance(80) ? { id: disk.newId() } : {};
      const text = edited(
        JSON.stringify({
          ...{ format: 'nivalo-calc', savedAt: disk.savedAt(), versions: { [`${name} ${edits}`]: 1 } },
          ...{ meta: { ...id, name: 'Склад' }, comment: '' },
        }),
      );
      disk.write(`${name} новый ${edits}/Склад.nivalocalc.json`, text);
      log.push(`${name} makes e${edits}`);
      return;
    }
    const { text, modified } = disk.files.get(path)!;
    if (what === 1) {
      for (const mark of marksIn(text)) given.add(mark);
      disk.delete(path);
      log.push(`${name} deletes ${path}: ${marksIn(text)}`);
    } else if (what === 2) {
      disk.write(`${name} копия ${++edits}/Склад — копия.nivalocalc.json`, text, modified);
      log.push(`${name} copies ${path}`);
    } else if (what === 3 && disk.trash.size > 0) {
      const back = disk.fetch()!;
      disk.write(`${name} назад ${++edits}/Склад.nivalocalc.json`, back.text, back.modified);
      log.push(`${name} fetches ${marksIn(back.text)} out of the trash`);
    } else if (what === 4) {
      // The user has two tabs.
      if (!disk.open.delete(path) && disk.open.size < 2) disk.open.add(path);
    } else if (what === 5) {
      if (!disk.locked.delete(path)) disk.locked.add(path);
    } else {
      disk.edit(path, edited(text));
      log.push(`${name} edits ${path}: e${edits}`);
    }
  };

  let setBack = () => {};
  for (let step = 0; step < STEPS; step++) {
    if (chance(4)) setBack = service.backUp();
    if (chance(2)) {
      setBack();
      isSetBack = true;
      await leaveFolders();
      time += 60_000; // nobody does that within a moment
      log.push('the service is set back');
    }
    const computer = computers[random(computers.length)]!;
    if (chance(20)) computer.disk.flush();
    if (chance(3)) {
      computer.disk.kill();
      computer.settled.clear();
      log.push(`${computer.name}: the browser is killed`);
    }
    if (chance(4)) await changeFolder(computer);
    const other = computers[random(computers.length)]!;
    if (other !== computer && chance(10)) bringFile(other.disk, computer);
    if (chance(60)) {
      act(computer);
      continue;
    }
    vi.setSystemTime(time);
    let calls = chance(50) ? random(25) : Number.POSITIVE_INFINITY;
    const endsThen = chance(50);
    let meanwhile: Promise<unknown> | undefined;
    const fate: Fate = async () => {
      if (chance(2)) act(computers[random(computers.length)]!);
      const other = computers[random(computers.length)]!;
      if (other !== computer && chance(2)) {
        log.push(`${other.name} compares meanwhile`);
        meanwhile = other.disk.compare(service);
        await meanwhile;
      }
      calls -= 1;
      if (calls === 0 || (calls < 0 && endsThen)) throw new Error('связь прервалась');
    };
    log.push(`${computer.name} compares${Number.isFinite(calls) ? `, cut off after ${calls}` : ''}`);
    const { disk, settled } = computer;
    const listed = new Set(disk.files.keys());
    const originals = [...settled].filter(([path, id]) => idAt(disk, path) === id);
    const report = await disk.compare(service, fate);
    await meanwhile; // of two calls at once, one may have been cut off
    if (!report) continue;
    const others = originals.filter(
      ([path, id]) => ![id, undefined].includes(idAt(disk, path)) && !report.trashed.includes(path),
    );
    expect(others, `history ${seed}: a copy takes the id\n${log.join('\n')}`).toEqual([]);
    settled.clear();
    if (report.errors.length > 0 || report.isBehind) continue;
    for (const [id = '', paths] of Map.groupBy(disk.files.keys(), (path) => idAt(disk, path))) {
      if (id && paths.length === 1 && listed.has(paths[0]!)) settled.set(paths[0]!, id); // else new meanwhile
    }
  }

  for (const { disk } of computers) for (const files of [disk.open, disk.locked]) files.clear();
  // A deletion that was passed on shows in the round behind it only.
  let quiet = 0;
  for (let round = 0; round < 12 && quiet < 2; round++) {
    quiet += 1;
    for (const { name, disk } of computers) {
      time += HOUR;
      vi.setSystemTime(time);
      const { pushed, pulled, created, trashed, errors } = (await disk.compare(service))!;
      log.push(`${name}: ${JSON.stringify({ pushed, pulled, created, trashed, errors })}`);
      expect(errors, `history ${seed}:\n${log.join('\n')}`).toEqual([]);
      if (pushed.length + pulled.length + created.length + trashed.length > 0) quiet = 0;
    }
  }
  const held = computers.map(({ disk }) => [...disk.files.values()].map(({ text }) => text).sort());
  const found = new Set(held.flat().flatMap(marksIn));
  const lost = Array.from({ length: edits }, (_, i) => `e${i + 1}`).filter(
    (mark) => log.some((line) => line.endsWith(mark)) && !found.has(mark) && !given.has(mark),
  );
  // What was deleted may come back once, when a killed browser had forgotten which file had the id.
  const strangers = held
    .flat()
    .filter((text) => text.includes('с другого устройства') && !given.has(marksIn(text)[0]!));
  if (computers.length === 1 && folders === 0)
    expect(strangers, `history ${seed}:\n${log.join('\n')}`).toEqual([]);
  expect({ quiet, lost }, `history ${seed}:\n${log.join('\n')}`).toEqual({ quiet: 2, lost: [] });
  for (const other of held.slice(1)) {
    expect(other, `history ${seed}:\n${log.join('\n')}`).toEqual(held[0]);
  }
}
