import { expect, it } from 'vitest';
import type { Versions } from '../../records.ts';
import { holds, joinedVersions, kinship, withSave } from './versions.ts';

const text = (versions: Versions) => JSON.stringify({ versions });

it.each<[what: string, own: object, other: object, is: string]>([
  ['one more save', { versions: { a: 2 } }, { versions: { a: 1 } }, 'newer'],
  ['opened and saved', { versions: { a: 2, b: 1 } }, { versions: { a: 2 } }, 'newer'],
  ['one save, with prices noted in it', { versions: { a: 2 }, cost: 1 }, { versions: { a: 2 } }, 'same'],
  ['the earlier one', { versions: { a: 1 } }, { versions: { a: 2 } }, 'older'],
  ['both edited', { versions: { a: 2, b: 1 } }, { versions: { a: 3 } }, 'apart'],
  ['made from the text of an earlier program', { versions: { noon: 1, a: 1 } }, { savedAt: 'noon' }, 'newer'],
  ['two texts of earlier programs', { savedAt: 'evening' }, { savedAt: 'noon' }, 'apart'],
  ['a text that says nothing', { versions: { a: 1 } }, {}, 'apart'],
  ['changed by a foreign program', { versions: { a: 1 }, savedAt: 'now' }, { versions: { a: 1 } }, 'apart'],
  ['two that name each other', { versions: { b: 1, a: 1 } }, { versions: { a: 1, b: 1 } }, 'apart'],
])('%s', (_, own, other, is) => {
  expect(kinship(JSON.stringify(own), JSON.stringify(other))).toBe(is);
});

it('knows the texts of the last hundred openings, in a few kilobytes', () => {
  const texts: string[] = [];
  let versions: Versions = {};
  for (let opening = 0; opening < 1000; opening++) {
    versions = withSave(withSave(versions, `o${opening}`), `o${opening}`);
    texts.push(text(versions));
  }
  const last = texts.at(-1)!;
  expect(texts.map((earlier) => kinship(last, earlier)).lastIndexOf('apart')).toBe(899);
  expect(texts.some((earlier) => holds(earlier, text(withSave(versions, 'next'))))).toBe(false);
  expect(JSON.stringify({ versions }, null, 2).length).toBeLessThan(2500);
});

it('keeps its own name when another text has been seen to, however long both lists are', () => {
  const openings = (name: string) =>
    Object.fromEntries(Array.from({ length: 100 }, (_, i) => [`${name}${i}`, 1]));
  for (const [one, other] of [
    [
      { a: 3, b: 1 },
      { a: 2, c: 4 },
    ],
    [openings('a'), openings('b')],
  ] as const) {
    const joined = text(joinedVersions(one, other));
    expect([kinship(joined, text(one)), kinship(joined, text(other))]).toEqual(['same', 'newer']);
  }
});
