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

it('keeps such a version among the older copies when a project goes on from it', async ({ dir }) => {
  const ofAnna = projectText({}, { versions: { anna: 1 } });
  const ofBoris = projectText({}, { versions: { boris: 1 } });
  const files = {
    'Юг.nivalocalc.json': projectText({}, { versions: { start: 1 } }),
    'Юг.nivalocalc-PC.json': ofAnna,
    'Юг.nivalocalc-NOUTBUK.json': ofBoris,
  };
  mkdirSync(join(dir, HOME), { recursive: true });
  for (const [name, text] of Object.entries(files)) writeFileSync(join(dir, HOME, name), text);
  writeFileSync(join(dir, 'Север.nivalocalc.json'), projectText({}, { versions: { anna: 1, later: 1 } }));
  nameSetAside(dir);
  expect(readFileSync(join(dir, HOME, '.versions/Юг-PC.nivalocalc.json'), 'utf8')).toBe(ofAnna);
  expect(readFileSync(join(dir, HOME, 'Юг-NOUTBUK.nivalocalc.json'), 'utf8')).toBe(ofBoris);
  expect(await listProjects(dir)).toHaveLength(3);
});
