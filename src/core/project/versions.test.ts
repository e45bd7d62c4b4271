import { expect, it } from 'vitest';
import type { Versions } from '../records.ts';
import { allVersions, holds, isMadeFrom, withSave } from './versions.ts';

const text = (versions: Versions) => JSON.stringify({ versions });

it.each<[what: string, own: object, other: object, isMade: boolean]>([
  ['one more save', { versions: { a: 2 } }, { versions: { a: 1 } }, true],
  ['opened and saved', { versions: { a: 2, b: 1 } }, { versions: { a: 2 } }, true],
  ['the same version', { versions: { a: 2 } }, { versions: { a: 2 } }, false],
  ['the earlier one', { versions: { a: 1 } }, { versions: { a: 2 } }, false],
  ['both edited', { versions: { a: 2, b: 1 } }, { versions: { a: 3 } }, false],
  ['made from the text of an earlier program', { versions: { noon: 1, a: 1 } }, { savedAt: 'noon' }, true],
  ['two texts of earlier programs', { savedAt: 'evening' }, { savedAt: 'noon' }, false],
  ['a text that says nothing', { versions: { a: 1 } }, {}, false],
])('%s', (_, own, other, isMade) => {
  expect(isMadeFrom(JSON.stringify(own), JSON.stringify(other))).toBe(isMade);
});

it('knows earlier texts of a project that was opened a thousand times, in a few kilobytes', () => {
  const texts: string[] = [];
  let versions: Versions = {};
  for (let opening = 0; opening < 1000; opening++) {
    versions = withSave(withSave(versions, `o${opening}`), `o${opening}`);
    texts.push(text(versions));
  }
  const last = texts.at(-1)!;
  expect(texts.slice(-50, -1).every((earlier) => isMadeFrom(last, earlier))).toBe(true);
  expect(texts.some((earlier) => holds(earlier, text(withSave(versions, 'next'))))).toBe(false);
  expect(JSON.stringify({ versions }, null, 2).length).toBeLessThan(2500);
});

it('settles two texts alike on every computer', () => {
  const [one, other] = [
    { a: 3, b: 1 },
    { a: 2, c: 4 },
  ];
  expect(allVersions(one, other)).toEqual(allVersions(other, one));
  for (const made of [one, other]) expect(isMadeFrom(text(allVersions(one, other)), text(made))).toBe(true);
});
