import { describe, expect, it } from 'vitest';
import { brief } from '../../../tools/testing/remarks.ts';
import type { ChamberInput, RoofInput, Surface, SurfaceId } from '../records.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { SURFACE_TITLES, surfaceText } from '../room/surfaces.ts';
import { surfaceTitle } from './envelope.ts';
import { checkDew, checkWalls } from './wallChecks.ts';

function withSurface(id: SurfaceId, change: Partial<Surface>, input = defaultInput()): ChamberInput {
  return { ...input, surfaces: input.surfaces.map((s) => (s.id === id ? { ...s, ...change } : s)) };
}

describe('what lies beyond', () => {
  const brick = [{ material: 'Кирпич', lambda: 0.79, thicknessMm: 380 }];
  const brickAbove = withSurface('ceiling', { layers: brick });
  it.each<{ what: string; id: SurfaceId; wall: Partial<Surface>; input?: ChamberInput; says?: string }>([
    { what: 'a street half a kelvin too cold', id: 'wallB', wall: { tOutside: 27.5 } },
    {
      what: 'a street colder than that',
      id: 'wallB',
      wall: { tOutside: 27.4 },
      says: 'colderThanStreet 27,4 28',
    },
    {
      what: 'a neighbour as warm as the street',
      id: 'wallC',
      wall: { tOutside: 28 },
      says: 'asWarmAsStreet',
    },
    {
      what: 'a machine room as warm as the street',
      id: 'wallC',
      wall: { tOutside: 28, adjacentChamberId: 'm' },
    },
    { what: 'ground beside a wall', id: 'wallD', wall: { adjacency: 'ground' }, says: 'groundBeyondWall' },
    {
      what: 'a building wall of chamber panels',
      id: 'wallB',
      wall: { noPanels: true },
      says: 'oldWallLikePanels',
    },
    { what: 'a building wall of brick', id: 'wallB', wall: { noPanels: true, layers: brick } },
    {
      what: 'a building wall like another wall',
      id: 'wallB',
      wall: { noPanels: true, layers: brick },
      input: brickAbove,
      says: 'oldWallLikePanels',
    },
  ])('$what', ({ id, wall, input, says }) => {
    const found = checkWalls(withSurface(id, wall, input));
    expect(found.map(brief)).toEqual(says === undefined ? [] : [says]);
    for (const { text } of found) expect(text).toContain(SURFACE_TITLES[id]);
  });
});

// Of a floor of 200 mm of concrete, 4.69 W/(m²·K), above ground of 16 °C. A panel of 40 mm lets in 0.55 · 48 W.
it.each<{ t: number; id: SurfaceId; mm: number; watts?: number }>([
  { t: -20, id: 'floor', mm: 0, watts: 169 },
  { t: -20, id: 'wallB', mm: 40, watts: 26 },
  { t: -20, id: 'wallB', mm: 80 },
  { t: 2, id: 'floor', mm: 0, watts: 66 },
  { t: 12, id: 'floor', mm: 0 },
  { t: 2, id: 'wallB', mm: 20 },
])('at $t °C, $mm mm of insulation in $id: $watts W/m² are too many', ({ t, id, mm, watts }) => {
  const input = { ...defaultInput(), room: { ...defaultInput().room, tRoom: t } };
  const layers = input.surfaces.find((surface) => surface.id === id)!.layers;
  const changed = layers.with(-1, { ...layers.at(-1)!, thicknessMm: mm });
  const found = checkWalls(withSurface(id, { layers: changed }, input));
  expect(found.map(({ code }) => code)).toEqual(watts === undefined ? [] : ['littleInsulation']);
  for (const one of found) {
    expect(brief(one).split(' ')).toEqual(expect.arrayContaining([`${Math.abs(t)}`, `${watts}`]));
    expect(one.text).toContain(surfaceText(id));
  }
});

describe('dew and frost', () => {
  const thin = { layers: [{ material: 'Сталь', lambda: 50, thicknessMm: 1 }] };
  const roof: RoofInput = { kind: 'gable', highM: 5, lowWall: 'wallB', eaveM: 0, vergeM: 0 };
  it.each<{ what: string; id: SurfaceId; tRoom?: number; change?: Partial<Surface>; says?: string }>([
    { what: 'frozen ground', id: 'floor', says: 'frostUnderFloor' },
    { what: 'a heated floor', id: 'floor', change: { baseHeating: true } },
    { what: 'a floor at 0 °C', id: 'floor', tRoom: 0 },
    // Bare steel between 28 and −20 °C: 28 − 48 · (1/23) / (1/8.7 + 1/23).
    { what: 'a wet wall', id: 'wallD', change: thin, says: 'dewOutside 14,8 20,6' },
    { what: 'a wet roof', id: 'ceiling', change: thin, says: 'dewOutside' },
    { what: 'a dry wall', id: 'wallD' },
  ])('$what', ({ id, tRoom = -20, change, says }) => {
    const base = defaultInput();
    const [surface] = withSurface(id, change ?? {}).surfaces.filter((one) => one.id === id);
    const input = { ...base, room: { ...base.room, tRoom }, surfaces: [surface!], roof };
    const found = checkDew(input, 'modern');
    expect(found.map(brief)).toEqual(says === undefined ? [] : [expect.stringMatching(`^${says}`)]);
    for (const { text } of found) expect(text).toContain(surfaceTitle(id, input));
  });
});
