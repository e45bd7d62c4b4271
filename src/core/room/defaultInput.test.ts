import { describe, expect, it } from 'vitest';
import { catalogByKey, catalogProducts } from '../data/catalog.ts';
import { defaultInput, outdoorInput, productLoad } from './defaultInput.ts';
import { lambdaOf } from './materials.ts';

describe('a new room', () => {
  it('stores apples at their own regime', () => {
    const input = defaultInput();
    expect(input.room).toMatchObject({ tRoom: 1.5, rhRoom: 93 });
    expect(input.products).toMatchObject([{ key: 'usda:apple', tIn: 4, tOut: 1.5 }]);
    expect('equipment' in input).toBe(false);
    const layers = input.surfaces.map((surface) => surface.layers.map(({ lambda }) => lambda));
    expect(layers).toEqual([[0.024], [0.024], [0.024], [0.024], [0.024], [2.04, 0.034]]);
  });

  it('shares nothing with the next one or with the catalogue', () => {
    const known = structuredClone([defaultInput(), catalogByKey.get('usda:apple')]);
    const input = defaultInput();
    spoil(input);
    expect([defaultInput(), catalogByKey.get('usda:apple')]).toEqual(known);
  });

  it('stands in the open when it is the first of its project', () => {
    const { surfaces } = outdoorInput();
    expect(surfaces.map(({ adjacency, tOutside }) => `${adjacency} ${tOutside}`)).toEqual([
      ...Array.from({ length: 4 }, () => 'outdoor 28'),
      'outdoor 33',
      'ground 16',
    ]);
    expect(surfaces.some((surface) => 'adjacentName' in surface)).toBe(false);
  });

  it('comes back from a file as it went in', () => {
    expect(JSON.parse(JSON.stringify(outdoorInput()))).toStrictEqual(outdoorInput());
  });
});

/** Changes every number that the record reaches. */
function spoil(record: object): void {
  for (const [key, value] of Object.entries(record)) {
    if (typeof value === 'number') Object.assign(record, { [key]: value + 1 });
    else if (typeof value === 'object') spoil(value);
  }
}

it('takes the first product of the catalogue for one that it lacks', () => {
  expect(productLoad('usda:dragon').key).toBe(catalogProducts[0]!.key);
  const apples = productLoad('usda:apple');
  expect(productLoad('usda:apple', { storedMass: 5 })).toEqual({ ...apples, storedMass: 5 });
});

it.each([
  ['Железобетон', 2.04], // of the wall bases, not of the old tables
  ['Пробковая плита', 0.043],
  ['железобетон', 0.04], // no table knows it
] as const)('λ of %s: %d', (material, lambda) => {
  expect(lambdaOf(material)).toBe(lambda);
});
