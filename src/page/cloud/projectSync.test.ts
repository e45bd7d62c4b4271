// Two computers with folders of their own and one service, where something goes wrong in the middle.
import {
  cpSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { projectText, setTime } from '../../../tools/testing/folderTest.ts';
import { inBrowser, type Storage } from '../../../tools/testing/inBrowser.ts';
import { Computer, madeUpService } from '../../../tools/testing/madeUpAccount.ts';
import { openServer, type TestServer } from '../../../tools/testing/testServer.ts';
import { versionsOf, withSave } from '../../core/project/file/versions.ts';

const FILE = '2027/1_03.03.2027 Юг/Юг.nivalocalc.json';
const SOUTH = projectText({ id: 'p-south', name: 'Юг', folder: '2027/1_03.03.2027 Юг' }, { savedAt: 'noon' });
const EMAIL = 'anna@firma.example';
const PASSWORD = 'correct horse';

/** A computer: the program's server, and what its browser keeps. */
interface Desk {
  server: TestServer;
  storage: Storage;
}

let office: Desk;
let home: Desk;
beforeEach(async () => {
  office = { server: await openServer(), storage: new Map() };
  home = { server: await openServer(), storage: new Map() };
  home.storage.set('nivalo-calc:cloud-url', office.server.origin);
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('document', Object.assign(new EventTarget(), { visibilityState: 'visible' }));
});
afterEach(async () => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  await office.server.close();
  await home.server.close();
});

/** The page of a desk, as it starts. */
async function page({ server, storage }: Desk) {
  inBrowser(server.origin, storage);
  return { ...(await import('./account.ts')), ...(await import('./projectSync.ts')) };
}

async function compare(desk: Desk, options?: { mayRefill: boolean }): Promise<void> {
  const { connectCloudSync, runSync } = await page(desk);
  const end = connectCloudSync({ openFile: () => undefined, onPulled: () => {}, profile: async () => {} });
  await runSync(options);
  end();
}

/** A synchronised folder gets ten minutes to bring what is late. */
function passTenMinutes(): void {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 10 * 60_000 });
}

function write({ server }: Desk, customer: string): void {
  const path = join(server.projects, FILE);
  mkdirSync(join(path, '..'), { recursive: true });
  const before = existsSync(path) ? versionsOf(readFileSync(path, 'utf8')) : {};
  const versions = withSave(before, customer);
  writeFileSync(path, projectText({ id: 'p-south', name: 'Юг', customer }, { savedAt: customer, versions }));
}

const isProject = (path: string) => path.endsWith('.nivalocalc.json') && !/\.(trash|versions)/.test(path);

/** Customers of all projects in the folder. */
function customers({ server }: Desk, dir = server.projects): string[] {
  return readdirSync(dir, { recursive: true, encoding: 'utf8' })
    .filter(isProject)
    .map((path) => JSON.parse(readFileSync(join(dir, path), 'utf8')).meta.customer)
    .sort();
}

async function signInBoth(): Promise<void> {
  await (await page(office)).signIn('register', EMAIL, PASSWORD);
  await (await page(home)).signIn('login', EMAIL, PASSWORD);
}

it('sends no older text over a newer one after the service has ended in the middle of an answer', async () => {
  await signInBoth();
  write(home, 'А');
  const { connectCloudSync, runSync } = await page(home);
  const request = fetch;
  vi.stubGlobal('fetch', async (url: string, options?: RequestInit) => {
    const answer = await request(url, options);
    return url.endsWith('/v1/projects/save') ? new Response('{"re') : answer;
  });
  const end = connectCloudSync({ openFile: () => undefined, onPulled: () => {}, profile: async () => {} });
  await runSync();
  end();
  await compare(office);
  write(office, 'Б');
  await compare(office);
  await compare(home);
  passTenMinutes();
  for (const desk of [office, home]) await compare(desk);
  expect([customers(home), customers(office)]).toEqual([
    ['А', 'Б'],
    ['А', 'Б'],
  ]);
});

it('keeps the newer text when an account is made anew by a computer with an older one', async () => {
  await signInBoth();
  write(home, 'старый');
  await compare(home);
  await compare(office);
  write(office, 'новый');
  await compare(office);
  await (await page(office)).deleteAccount(PASSWORD);
  await (await page(home)).signIn('register', EMAIL, PASSWORD);
  await compare(home);
  await (await page(office)).signIn('login', EMAIL, PASSWORD);
  await compare(office);
  expect(customers(office)).toEqual(['новый', 'старый']);
});

it('fills an emptied folder only when asked: the projects may have been moved', async () => {
  await signInBoth();
  write(office, 'А');
  await compare(office);
  rmSync(join(office.server.projects, '2027'), { recursive: true });
  await compare(office);
  expect(customers(office)).toEqual([]);
  await compare(office, { mayRefill: true });
  expect(customers(office)).toEqual(['А']);
});

it('makes no second file of a project that cannot be read now', async () => {
  const service = madeUpService();
  let time = Date.UTC(2027, 2, 3);
  const computer = new Computer('А', () => time);
  const { text } = computer.write('Юг/Юг.nivalocalc.json', projectText({ id: 'p-south', name: 'Юг' }));
  await computer.compare(service);
  computer.files.clear();
  computer.isPartial = true;
  await computer.compare(service);
  expect(computer.files.size).toBe(0);
  computer.isPartial = false;
  await computer.compare(service);
  expect(computer.files.size).toBe(0); // a synchronised folder may still bring it
  time += 10 * 60_000;
  await computer.compare(service);
  expect([...computer.files.values()]).toMatchObject([{ text }]);
});

it.each<[what: string, happens: (anna: Computer, home: Computer) => void, isKept: boolean]>([
  ['deletes for all what a colleague in the same folder deletes', () => {}, false],
  ['keeps a deleted project that was saved elsewhere', (_, home) => home.edit(FILE, SOUTH), true],
  ['brings a deleted project back when the trash cannot tell', (anna) => anna.trash.clear(), true],
])('%s', async (_, happens, isKept) => {
  let time = Date.UTC(2027, 2, 3);
  const computer = (name: string) => new Computer(name, () => time);
  const [anna, boris, home] = [computer('А'), computer('Б'), computer('дома')];
  Object.assign(boris, { files: anna.files, trash: anna.trash });
  const [hers, his] = [madeUpService(), madeUpService()];
  const compareAll = async () => {
    await anna.compare(hers);
    for (const one of [home, boris]) await one.compare(his);
    time += 5 * 60_000;
  };
  anna.write(FILE, SOUTH);
  for (let round = 0; round < 2; round++) await compareAll();
  anna.delete(FILE);
  happens(anna, home);
  for (let round = 0; round < 6; round++) await compareAll();
  expect([anna.files.size, home.files.size]).toEqual(isKept ? [1, 1] : [0, 0]);
});

it('makes no copy of a text that the one here was made from', async () => {
  const service = madeUpService();
  const [anna, boris] = [new Computer('А', Date.now), new Computer('Б', Date.now)];
  boris.files = anna.files; // they work in one folder
  const file = 'Юг/Юг.nivalocalc.json';
  const text = (customer: string) =>
    projectText({ id: 'p-south', name: 'Юг', customer }, { savedAt: customer });
  anna.write(file, text('А'));
  await anna.compare(service);
  boris.edit(file, text('Б'));
  await boris.compare(service);
  // The folder is moved before the last text has reached the account.
  boris.edit(file, text('В'));
  const { files } = boris;
  boris.choose('Kelvora 2');
  boris.files = files;
  await boris.compare(service);
  const texts = [...files.values()].map((one) => one.text);
  expect(texts).toEqual([(await service.read('p-south')).text]);
  expect(texts[0]).toContain('"customer":"В"');
});

it('keeps what was written since a backup of the folder, when that is put back', async () => {
  await signInBoth();
  write(office, 'вчера');
  await compare(office);
  const path = join(office.server.projects, FILE);
  const backup = readFileSync(path);
  const yesterday = Date.now() - 86_400_000;
  write(office, 'сегодня');
  await compare(office);
  writeFileSync(path, backup);
  setTime(path, yesterday);
  await compare(office);
  expect(customers(office)).toEqual(['вчера']);
  passTenMinutes();
  for (const desk of [office, home, office, home]) await compare(desk);
  expect(JSON.parse(readFileSync(path, 'utf8')).meta.customer).toBe('вчера');
  expect([customers(office), customers(home)]).toEqual([
    ['вчера', 'сегодня'],
    ['вчера', 'сегодня'],
  ]);
});

it('brings an older copy of the projects up to date when its folder is chosen', async () => {
  await signInBoth();
  write(office, 'понедельник');
  await compare(office);
  const { projects, origin } = office.server;
  const backup = `${projects} копия`;
  cpSync(projects, backup, { recursive: true, preserveTimestamps: true });
  write(office, 'вторник');
  for (const desk of [office, home]) await compare(desk);
  for (const dir of [backup, projects, backup]) {
    await fetch(`${origin}/api/projects/dir`, { method: 'POST', body: JSON.stringify({ dir }) });
    for (const desk of [office, home]) await compare(desk);
    expect([customers(office, dir), customers(home)]).toEqual([['вторник'], ['вторник']]);
  }
});

it('ends the comparison of a folder that is being left', async () => {
  await signInBoth();
  write(office, 'понедельник');
  await compare(office);
  const backup = `${office.server.projects} копия`;
  cpSync(office.server.projects, backup, { recursive: true, preserveTimestamps: true });
  for (const customer of ['вторник', 'среда']) {
    write(office, customer);
    if (customer === 'вторник') await compare(office);
  }
  const { connectCloudSync, runSync } = await page(office);
  const { setProjectsDir } = await import('../store/folders.ts');
  const request = fetch;
  vi.stubGlobal('fetch', async (url: string, options?: RequestInit) => {
    const answer = await request(url, options);
    if (url.endsWith('/v1/projects')) await setProjectsDir(backup);
    return answer;
  });
  const end = connectCloudSync({ openFile: () => undefined, onPulled: () => {}, profile: async () => {} });
  await runSync();
  end();
  await compare(office);
  expect(customers(office, backup)).toEqual(['вторник']);
});

it('makes no copy of what a synchronised folder brings late', async () => {
  await signInBoth();
  write(home, '1');
  for (const desk of [home, office]) await compare(desk);
  const [atOffice] = readdirSync(office.server.projects, { recursive: true, encoding: 'utf8' }).filter(
    isProject,
  );
  write(home, '2');
  await compare(home);
  const late = readFileSync(join(home.server.projects, FILE));
  write(home, '3');
  await compare(home);
  const path = join(office.server.projects, atOffice!);
  writeFileSync(path, late);
  await compare(office);
  expect(customers(office)).toEqual(['3']);

  // Over what the account has, too: then somebody has put it back, and the newer text stays beside it.
  const { mtimeMs } = statSync(path);
  writeFileSync(path, late);
  setTime(path, mtimeMs); // some disks tell times apart only by seconds
  await compare(office);
  passTenMinutes();
  for (const desk of [office, home]) await compare(desk);
  expect([customers(office), customers(home)]).toEqual([
    ['2', '3'],
    ['2', '3'],
  ]);
});

it('takes no older text for one put back when a colleague has settled something else in it', async () => {
  const service = madeUpService();
  const boris = new Computer('Б', Date.now);
  const { text } = boris.write(FILE, projectText({ id: 'p-south', name: 'Юг' }, { versions: { boris: 1 } }));
  boris.edit(FILE, text);
  await boris.compare(service);
  const newest = boris.files.get(FILE)!.text;
  // The folder brings what her program has written over his first text meanwhile.
  boris.write(FILE, JSON.stringify({ ...JSON.parse(text), versions: { anna: 1, boris: 1 } }));
  await boris.compare(service);
  expect(Array.from(boris.files.values(), (one) => one.text)).toEqual([newest]);
});

it('gives a synchronised folder ten minutes to bring a copy that was made beside a project', async () => {
  const service = madeUpService();
  let time = Date.UTC(2027, 2, 3);
  const computer = (name: string) => new Computer(name, () => time);
  const [office, home, cottage] = [computer('О'), computer('Д'), computer('К')];
  const compareAll = async () => {
    for (const one of [office, home, cottage]) await one.compare(service);
    return [office, home, cottage].map(({ files }) => files.size);
  };
  for (const one of [office, home, cottage]) one.write(FILE, SOUTH);
  await compareAll();
  const copy = FILE.replace('Юг.', 'Юг — копия.');
  office.write(copy, SOUTH);
  expect(await compareAll()).toEqual([2, 1, 1]);
  home.files.set(copy, office.files.get(copy)!); // the cottage has a folder of its own
  time += 10 * 60_000;
  expect(await compareAll()).toEqual([2, 2, 2]);
  expect(idIn(home, copy)).toBe(idIn(office, copy));
});

it('leaves the versions of two colleagues as a synchronising program has laid them down', async () => {
  const FILES = { his: 'Юг/Юг.nivalocalc.json', hers: 'Юг/Юг-А.nivalocalc.json' };
  const start = projectText({ id: 'p-south', name: 'Юг', folder: 'Юг' }, { versions: { start: 1 } });
  const [anna, boris] = [new Computer('А', Date.now), new Computer('Б', Date.now)];
  const edit = (computer: Computer, customer: string) => {
    const project = JSON.parse(computer.files.get(FILES.his)!.text);
    computer.edit(FILES.his, JSON.stringify({ ...project, meta: { ...project.meta, customer } }));
    return computer.files.get(FILES.his)!.text;
  };
  for (const computer of [anna, boris]) computer.write(FILES.his, start);
  const service = madeUpService();
  edit(anna, 'А');
  await anna.compare(service);
  const hers = edit(anna, 'А, потом'); // which the account does not have yet
  const his = edit(boris, 'Б');
  for (const [computer, account] of [
    [anna, service],
    [boris, madeUpService()],
  ] as const) {
    computer.write(FILES.hers, hers);
    computer.write(FILES.his, his);
    await computer.compare(account);
    const customers = Array.from(computer.files, ([file, { text }]) => [
      file,
      JSON.parse(text).meta.customer,
    ]);
    expect(Object.fromEntries(customers)).toEqual({ [FILES.his]: 'Б', [FILES.hers]: 'А, потом' });
    expect(idIn(computer, FILES.his)).toBe('p-south');
  }
  expect(idIn(anna, FILES.hers)).toBe(idIn(boris, FILES.hers));
});

it('gives a copied project the same id at colleagues who have the folder on disks of their own', async () => {
  const text = projectText({ id: 'p-south', name: 'Юг' });
  const copy = 'Юг/Юг-PC.nivalocalc.json';
  const ids = [];
  for (const name of ['А', 'Б']) {
    const computer = new Computer(name, Date.now);
    for (const file of ['Юг/Юг.nivalocalc.json', copy]) computer.write(file, text);
    const service = madeUpService(); // each has an account of his own
    await computer.compare(service);
    ids.push(idIn(computer, copy));
    // Deleted and copied once more, it is another project: the account knows the first one as deleted.
    computer.delete(copy);
    await computer.compare(service);
    computer.write(copy, text);
    await computer.compare(service);
    expect(idIn(computer, copy)).not.toBe(ids.at(-1));
  }
  expect(ids).toEqual([ids[0], ids[0]]);
  expect(ids[0]).not.toBe('p-south');
});

function idIn(computer: Computer, file: string): string {
  return JSON.parse(computer.files.get(file)!.text).meta.id;
}
