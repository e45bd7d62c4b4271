import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect } from 'vitest';
import { it, projectText } from '../../tools/testing/folderTest.ts';
import { listProjects } from './projectList.ts';
import { nameSetAside } from './setAside.ts';

const HOME = '2027/1_03.03.2027 Юг';
const LONG = 'Ю'.repeat(99);

it('lists the versions that OneDrive, Dropbox, Syncthing and others have set aside', async ({ dir }) => {
  const names = {
    'Юг.nivalocalc.json': 'Юг.nivalocalc.json',
    'Юг.nivalocalc-NOUTBUK.json': 'Юг-NOUTBUK.nivalocalc.json',
    'Юг.nivalocalc (1).json': 'Юг (1).nivalocalc.json',
    'Юг (1).nivalocalc.json': 'Юг (1).nivalocalc.json',
    'Юг.nivalocalc (конфликтующая копия, Анна 2027-03-03).json':
      'Юг (конфликтующая копия, Анна 2027-03-03).nivalocalc.json',
    'Юг.nivalocalc.sync-conflict-20270303-140500-ABCDEFG.json':
      'Юг.sync-conflict-20270303-140500-ABCDEFG.nivalocalc.json',
    [`${LONG}.nivalocalc-A.json`]: `${LONG.slice(0, 96)}.nivalocalc.json`,
    [`${LONG}.nivalocalc-B.json`]: `${LONG.slice(0, 96)} -2.nivalocalc.json`,
    'КП.pdf': 'КП.pdf',
    'смета.json': 'смета.json',
  };
  mkdirSync(join(dir, HOME, '.versions'), { recursive: true });
  for (const name of Object.keys(names)) writeFileSync(join(dir, HOME, name), name);
  const older = join(dir, HOME, '.versions/Юг.nivalocalc-NOUTBUK.json');
  writeFileSync(older, '');
  nameSetAside(dir);
  const found = readdirSync(join(dir, HOME)).filter((name) => !name.startsWith('.'));
  const taken = { ...names, 'Юг.nivalocalc (1).json': 'Юг (1) -2.nivalocalc.json' };
  expect(
    Object.fromEntries(found.map((name) => [readFileSync(join(dir, HOME, name), 'utf8'), name])),
  ).toEqual(taken);
  expect(readdirSync(join(older, '..'))).toHaveLength(1);
  expect(await listProjects(dir)).toHaveLength(8);
  nameSetAside(dir);
  expect(readdirSync(join(dir, HOME)).filter((name) => !name.startsWith('.'))).toEqual(found);
});

it('shows only the last one of versions that go on from each other', async ({ dir }) => {
  const texts = Object.fromEntries(
    [['start'], ['anna'], ['boris'], ['start', 'vera'], ['anna', 'later']].map((openings) => [
      openings.at(-1),
      projectText({}, { versions: Object.fromEntries(openings.map((opening) => [opening, 1])) }),
    ]),
  );
  const files = {
    [`${HOME}/Юг.nivalocalc.json`]: texts.start,
    [`${HOME}/Юг.nivalocalc-PC.json`]: texts.anna,
    [`${HOME}/Юг.nivalocalc-NOUTBUK.json`]: texts.boris,
    [`${HOME}/Юг.nivalocalc-ZAL.json`]: texts.vera,
    'Север.nivalocalc.json': texts.later,
  };
  mkdirSync(join(dir, HOME), { recursive: true });
  for (const [path, text] of Object.entries(files)) writeFileSync(join(dir, path), text!);
  nameSetAside(dir);
  const read = (path: string) => readFileSync(join(dir, path), 'utf8');
  expect(read(`${HOME}/Юг.nivalocalc.json`)).toBe(texts.vera);
  expect(read(`${HOME}/Юг-NOUTBUK.nivalocalc.json`)).toBe(texts.boris);
  const older = readdirSync(join(dir, HOME, '.versions')).map((name) => read(`${HOME}/.versions/${name}`));
  expect(new Set(older)).toEqual(new Set([texts.start, texts.anna]));
  expect(await listProjects(dir)).toHaveLength(3);
});

it.for([' — копия', ' - Copy', ' копия 2', ' (другая копия)', ' — копия (2)', ' до скидки', '_03.03.2027'])(
  'lists what the user has copied as "Юг.nivalocalc%s.json"',
  async (mark, { dir }) => {
    const text = projectText({}, { versions: { anna: 1 } });
    mkdirSync(join(dir, HOME), { recursive: true });
    for (const name of ['Юг.nivalocalc', `Юг.nivalocalc${mark}`]) {
      writeFileSync(join(dir, HOME, `${name}.json`), text);
    }
    nameSetAside(dir);
    expect(readdirSync(join(dir, HOME))).toContain(`Юг${mark}.nivalocalc.json`);
  },
);
