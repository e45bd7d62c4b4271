import { describe, expect, it } from 'vitest';
import type { ChamberInput, Door, SharedDoor, Surface, SurfacePart } from '../records.ts';
import { defaultInput } from './defaultInput.ts';
import {
  doorAir,
  doorDesignT,
  exchangeDoors,
  opensToLinked,
  overlap,
  viaBuildingChamber,
} from './doorSides.ts';

/** The default room, 6 m along wall A, where its door is; the street has 28 °C and 64 %. */
function roomWith(wallA: Partial<Surface>, door: Partial<Door> = {}): ChamberInput {
  const input = defaultInput();
  Object.assign(input.surfaces[0]!, wallA);
  Object.assign(input.door, door);
  return input;
}

const freezer = { adjacency: 'adjacentRoom', adjacentName: 'Мороз', tOutside: -18, rhOutside: 90 } as const;
const linked = { ...freezer, adjacentChamberId: 'c2' };
const part = (a0: number, a1: number, change: Partial<SurfacePart> = {}): SurfacePart => ({
  chamberId: 'c2',
  name: 'Мороз',
  tOutside: -18,
  rhOutside: 90,
  a0,
  a1,
  lenShare: (a1 - a0) / 6,
  share: (a1 - a0) / 6,
  ...change,
});
const toFreezer = { t: -18, rh: 90, chamber: 'Мороз' };
const toStreet = { t: 28, rh: 64 };

describe('air beyond a door', () => {
  it.each([
    { name: 'a corridor', wall: {}, air: { t: 25, rh: 60 } },
    { name: 'whatever the user left open', wall: { adjacency: undefined }, air: { t: 25, rh: 64 } },
    { name: 'a whole linked wall', wall: linked, air: toFreezer },
    // Wall A runs from its far end: position 0.5 is 3 m, 0.49 is 3.06 m from the origin.
    { name: 'the end of the shared half', wall: { ...linked, linkShare: 0.5 }, air: toFreezer },
    { name: 'the other half', wall: { ...linked, linkShare: 0.5 }, door: { position: 0.49 }, air: toStreet },
    { name: 'a part', wall: { ...linked, parts: [part(0, 3)] }, air: toFreezer },
    { name: 'no part', wall: { ...linked, parts: [part(0, 2.9)] }, air: toStreet },
    {
      name: 'the rest of a wall inside a building',
      wall: { parts: [part(0, 1)], rest: { adjacency: 'corridor', tOutside: 12 } },
      air: { t: 12, rh: 60 },
    },
    {
      name: 'the hall beside a shorter neighbour',
      wall: { ...linked, linkShare: 0.5, rest: { adjacency: 'corridor', tOutside: 12 } },
      door: { position: 0.49 },
      air: { t: 12, rh: 60 },
    },
    {
      name: 'the hall of a building',
      wall: { parts: [part(0, 6, { chamberId: '', name: 'Зал здания', tOutside: 14, rhOutside: 55 })] },
      air: { t: 14, rh: 55 },
    },
    {
      name: 'a neighbour set by hand, over links and parts',
      wall: {
        ...linked,
        parts: [part(0, 6)],
        manual: { adjacency: 'adjacentRoom', tOutside: 4, adjacentName: 'Склад' },
      },
      air: { t: 4, rh: 60, chamber: 'Склад' },
    },
    {
      name: 'a street set by hand',
      wall: { ...linked, manual: { adjacency: 'outdoor', tOutside: 33, adjacentName: 'Двор' } },
      air: { t: 33, rh: 64 },
    },
    {
      name: 'air set on the door',
      wall: linked,
      door: { tBeyond: 7, rhBeyond: 75 },
      air: { t: 7, rh: 75, chamber: 'Мороз' },
    },
  ] as { name: string; wall: Partial<Surface>; door?: Partial<Door>; air: object }[])('$name', (row) => {
    const input = roomWith(row.wall, row.door);
    expect(doorAir(input, input.door, 'modern')).toEqual(row.air);
    expect(doorAir(input, input.door, 'tbal')).toEqual({ ...row.air, rh: row.door?.rhBeyond ?? 64 });
  });

  it('gives the door the colder of its two sides', () => {
    const cold = roomWith(linked);
    expect(doorDesignT(cold, cold.door)).toBe(-18);
    const warm = roomWith({});
    expect(doorDesignT(warm, warm.door)).toBe(warm.room.tRoom);
  });
});

it('knows the room behind the wall of an existing building', () => {
  const behind = roomWith({ ...linked, parts: [part(0, 6, { via: 'building' })] });
  expect(viaBuildingChamber(behind, behind.door)).toBe('Мороз');
  expect(opensToLinked(behind, behind.door)).toBe(false);
  const hall = roomWith({ parts: [part(0, 6, { via: 'building', chamberId: '' })] });
  expect(viaBuildingChamber(hall, hall.door)).toBeUndefined();
});

describe('doors through which a room exchanges air', () => {
  const neighbours = (position: number): SharedDoor => ({
    ...defaultInput().door,
    position,
    tBeyond: -18,
    rhBeyond: 90,
    fromId: 'c2',
    fromName: 'Мороз',
    fromIndex: 1,
  });
  const labels = (input: ChamberInput) => exchangeDoors(input, 'modern').doors.map(({ label }) => label);

  it('numbers them when there are several', () => {
    expect(labels(defaultInput())).toEqual(['Дверь']);
    const input = { ...defaultInput(), sharedDoors: [neighbours(0.1)] };
    expect(labels(input)).toEqual(['Дверь 1', 'Дверь 2 камеры «Мороз»']);
    expect(exchangeDoors(input, 'modern').doors[1]!.air).toEqual(toFreezer);
    expect(labels({ ...input, noDoors: true })).toEqual(['Дверь 2 камеры «Мороз»']);
  });

  it('counts an opening once that both rooms list', () => {
    const input = { ...defaultInput(), sharedDoors: [neighbours(0.6)] };
    const { doors, duplicates } = exchangeDoors(input, 'modern');
    expect(doors).toHaveLength(1);
    expect(duplicates).toEqual([{ own: 0, shared: input.sharedDoors[0] }]);
  });

  it('lets doors stand side by side', () => {
    const input = defaultInput(); // two doors of 2 m on the 6 m of wall A
    const at = (position: number): Door => ({ ...input.door, position });
    expect(overlap(input, at(1 / 6), at(0.5))).toBe(false);
    expect(overlap(input, at(0.17), at(0.5))).toBe(true);
    expect(overlap(input, at(0.5), { ...at(0.5), wall: 'wallC' })).toBe(false);
  });
});
