// Colleagues work in one folder that a synchronising program carries between their computers, late and in parts. Each
// has an account of his own, or two computers of one; some have an earlier program. Projects are made, edited, renamed,
// copied, deleted and fetched out of the trash. Every edit has a mark of its own, so that nothing can vanish. In the end
// one colleague deletes a project.
//
// HISTORIES=20000 npx vitest run sharedFolderLaws   tries more of them.
import { afterEach, expect, it, vi } from 'vitest';
import { randomFrom } from '../../../tools/objects/randomPlans.ts';
import { Computer, madeUpService } from '../../../tools/testing/madeUpAccount.ts';
import { SharedFolder } from '../../../tools/testing/sharedFolder.ts';
import { saveName } from '../../core/project/file/versions.ts';

const HISTORIES = Number(process.env.HISTORIES ?? 400);
const STEPS = 40;
const MINUTE = 60_000;
/** Rounds without any change: some things wait for ten minutes. */
const QUIET = 5;
const ENDING = '.nivalocalc.json';

afterEach(() => void vi.useRealTimers());

it(`keeps every text, comes to rest, and deletes for all, in ${HISTORIES} histories`, async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  for (let seed = 1; seed <= HISTORIES; seed++) await live(seed);
}, 900_000);

const marksIn = (text: string): string[] => text.match(/\be\d+\b/g) ?? [];

/** Which save each project has. */
const savesIn = (texts: string[]) =>
  texts.map((text) => `${JSON.parse(text).meta.id} ${saveName(text)}`).sort();

async function live(seed: number): Promise<void> {
  const random = randomFrom(seed);
  const chance = (percent: number) => random(100) < percent;
  const pick = <One>(list: readonly One[]): One => list[random(list.length)]!;
  const log: string[] = [];
  const history = () => `history ${seed}:\n${log.join('\n')}`;
  const services = [madeUpService(), madeUpService(), madeUpService()];
  const folder = new SharedFolder();
  let time = Date.UTC(2027, 2, 3);
  const colleagues = ['А', 'Б', 'В'].slice(0, 2 + random(2)).map((name, i) => {
    const disk = new Computer(name, () => time + i / 10);
    disk.isEarlier = chance(15);
    return { name, disk, service: services[chance(80) ? i : 0]! };
  });
  type Colleague = (typeof colleagues)[number];
  let edits = 0;
  /** Marks in texts that a user has deleted. */
  const given = new Set<string>();

  const make = ({ name, disk }: Colleague) => {
    const meta = { id: disk.newId(), name: 'Склад', folder: `${name} новый ${++edits}` };
    const project = { format: 'nivalo-calc', savedAt: disk.savedAt(), versions: { [meta.id]: 1 }, meta };
    disk.write(`${meta.folder}/Склад${ENDING}`, JSON.stringify({ ...project, comment: ` e${edits}` }));
    log.push(`${name} makes e${edits}`);
  };
  const edit = ({ name, disk }: Colleague, path: string) => {
    const { text, modified } = disk.files.get(path)!;
    const project = JSON.parse(text);
    project.comment += ` e${++edits}`;
    let file = path;
    if (chance(30)) {
      // The file follows the project's name, its folder the proposal's number.
      project.meta.name = `Склад ${random(5)}`;
      const place = path.slice(0, path.indexOf('/')).replace(/^\d+_/, '');
      const wanted = `${chance(50) ? `${random(9)}_` : ''}${place}/${project.meta.name}${ENDING}`;
      if (!disk.files.has(wanted)) file = wanted;
    }
    disk.files.delete(path);
    disk.write(file, text, modified);
    disk.edit(file, JSON.stringify(project));
    log.push(`${name} edits ${path}, now ${file}: e${edits}`);
  };
  const remove = ({ name, disk }: Colleague, path: string) => {
    const marks = marksIn(disk.files.get(path)!.text);
    for (const mark of marks) given.add(mark);
    disk.delete(path);
    log.push(`${name} deletes ${path}: ${marks}`);
  };
  const fetchBack = ({ name, disk }: Colleague) => {
    const back = disk.fetch()!;
    disk.write(`${name} назад ${log.length}/Склад${ENDING}`, back.text, back.modified);
    log.push(`${name} fetches ${marksIn(back.text)} out of the trash`);
  };
  const act = (colleague: Colleague) => {
    const { name, disk } = colleague;
    const path = pick([...disk.files.keys()]);
    const what = random(20);
    if (path === undefined || what === 0) return make(colleague);
    if (what === 1) remove(colleague, path);
    else if (what === 2) {
      const { text, modified } = disk.files.get(path)!;
      disk.write(`${name} копия ${log.length}/Склад — копия${ENDING}`, text, modified);
      log.push(`${name} copies ${path}: ${marksIn(text)}`);
    } else if (what === 3 && disk.trash.size > 0) {
      if (chance(70)) return fetchBack(colleague);
      disk.trash.clear();
      log.push(`${name} empties the trash`);
    } else edit(colleague, path);
  };
  const compare = async ({ name, disk, service }: Colleague): Promise<number> => {
    vi.setSystemTime(time);
    const { pushed, pulled, created, trashed, errors } = (await disk.compare(service))!;
    log.push(`${name} compares: ${JSON.stringify({ pushed, pulled, created, trashed, errors })}`);
    return pushed.length + pulled.length + created.length + trashed.length + errors.length;
  };
  const exchange = ({ name, disk }: Colleague, most?: number): number => {
    const exchanged = folder.exchange(disk, name, most);
    if (exchanged > 0) log.push(`${name} exchanges ${exchanged} files`);
    return exchanged;
  };
  /** All compare and exchange until nothing moves; the texts that all have then. */
  const rest = async (): Promise<string[]> => {
    // All compare before the folder brings anything, or one after the other.
    const isInStep = chance(50);
    let quiet = 0;
    for (let round = 0; round < 40 && quiet < QUIET; round++) {
      time += 3 * MINUTE;
      let moved = 0;
      for (const colleague of colleagues) {
        moved += await compare(colleague);
        if (!isInStep) moved += exchange(colleague);
      }
      for (const colleague of [...colleagues, ...colleagues]) moved += exchange(colleague);
      quiet = moved === 0 ? quiet + 1 : 0;
    }
    expect(quiet, history()).toBe(QUIET);
    const held = colleagues.map(({ disk }) =>
      Array.from(disk.files, ([path, { text }]) => `${path} ${text}`).sort(),
    );
    for (const other of held.slice(1)) expect(other, history()).toEqual(held[0]);
    const saves = savesIn(Array.from(colleagues[0]!.disk.files.values(), ({ text }) => text));
    for (const { service } of colleagues) {
      const copies = (await service.list()).filter(({ deleted }) => !deleted);
      const texts = await Promise.all(copies.map(async ({ id }) => (await service.read(id)).text));
      expect(savesIn(texts), history()).toEqual(saves);
    }
    return held[0]!;
  };

  for (let step = 0; step < STEPS; step++) {
    time += MINUTE * (1 + random(100));
    const colleague = pick(colleagues);
    const what = random(10);
    if (what < 4) act(colleague);
    else if (what < 7) await compare(colleague);
    else exchange(colleague, chance(30) ? 1 + random(3) : undefined);
  }
  const found = new Set((await rest()).flatMap(marksIn));
  const lost = Array.from({ length: edits }, (_, i) => `e${i + 1}`).filter(
    (mark) => !found.has(mark) && !given.has(mark),
  );
  expect(lost, history()).toEqual([]);

  const [one, other] = colleagues as [Colleague, Colleague];
  const path = pick([...one.disk.files.keys()]);
  if (path === undefined) return;
  const { id } = JSON.parse(one.disk.files.get(path)!.text).meta;
  const mark = marksIn(one.disk.files.get(path)!.text).at(-1)!;
  remove(one, path);
  // The other one saves it before he knows, or somebody wants it back.
  const isSaved = chance(25);
  if (isSaved) edit(other, path);
  for (let step = 0; step < 6; step++) {
    time += MINUTE;
    const colleague = pick(colleagues);
    if (chance(50)) await compare(colleague);
    else exchange(colleague, chance(50) ? 1 : undefined);
  }
  const isFetched = !isSaved && chance(30);
  if (isFetched) {
    if (chance(50)) await rest();
    fetchBack(one);
  }
  const texts = await rest();
  if (isSaved) expect(texts.flatMap(marksIn), history()).toContain(`e${edits}`);
  else if (isFetched) expect(texts.flatMap(marksIn), history()).toContain(mark);
  else
    expect(
      texts.filter((text) => text.includes(`"id":"${id}"`) || text.includes(`"id": "${id}"`)),
      history(),
    ).toEqual([]);
}
