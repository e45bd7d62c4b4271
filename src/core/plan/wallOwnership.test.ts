/*
 * Checks who builds the panels of a wall that two rooms share, which room buys a door in it, and
 * how rooms without a place are joined up. Rooms are laid out by origin and [length, width,
 * height] in metres and, except in the last case, pass through syncLinks before anything is asked
 * about them. wallA and wallC lie at the low and high x of a room, wallB and wallD at the low and
 * high y, so neighbours meet on opposite walls.
 */
import { describe, expect, it } from 'vitest';
import { named, room, surface } from '../../../tools/objects/testRooms.ts';
import type { ChamberInput, Door, WallId } from '../records.ts';
import { doorsToSupply } from './doorsToSupply.ts';
import { syncLinks } from './links.ts';
import { relinkLegacy } from './relinkLegacy.ts';
import { partitionsOf, setPartitionOff, wallOwnership } from './wallOwnership.ts';

it('builds what an existing room does not cover to the top', () => {
  const old = { existingRoom: true as const };
  const rooms = syncLinks([
    room('Камера', [0, 0], [10, 6, 4]),
    room('Склад', [3, 6], [4, 5, 4.5], old),
    room('Навес', [10, 0], [5, 6, 3], old),
  ]);
  // Ownership takes the last layer of a wall for its panel; a material of its own makes this one
  // recognisable in the layers read below.
  for (const { layers } of named(rooms, 'Навес').input.surfaces) layers.at(-1)!.material = 'Кирпич';
  const { skip, walls, raise } = wallOwnership(rooms, 'Камера');
  // «Склад» is 4.5 m high against 4 m and covers 3 to 7 of the 10 m, which leaves two own
  // stretches. «Навес» covers all of wallC but reaches only 3 m, so it takes nothing and wallC has
  // no entry.
  expect(walls).toEqual({
    wallD: {
      taken: [{ a0: 3, a1: 7, chamberId: 'Склад', name: 'Склад' }],
      own: [
        [0, 3],
        [7, 10],
      ],
    },
  });
  // Raised spans are collected only for neighbours that are not existing rooms.
  expect([skip, raise]).toEqual([[], {}]);
  const layers = surface(syncLinks(rooms), 'Камера', 'wallC').existingLayers!;
  expect(layers.map(({ material }) => material)).toEqual(['Сэндвич-панель PIR', 'Кирпич']);
  expect(partitionsOf(rooms)).toEqual([]);
});

it('builds a gable wall itself where an existing room reaches only its eaves', () => {
  const gable = { kind: 'gable', highM: 6, eaveM: 0.25, vergeM: 0.1 } as const;
  // The existing room runs along the full 10 m of wallD. Once it takes the wall no own stretch is
  // left, so wallD lands in skip; an empty list means that the store builds it.
  const takenFrom = (lowWall: WallId, height: number) => {
    const store = room('Склад', [0, 0], [10, 8, 5], { roof: { ...gable, lowWall } });
    const rooms = syncLinks([store, room('Цех', [0, 8], [10, 6, height], { existingRoom: true })]);
    return wallOwnership(rooms, 'Склад').skip;
  };
  // With wallA as the low wall, wallD is a gable up to 6 m, and a neighbour of 5 m leaves its top
  // open.
  expect(takenFrom('wallA', 5)).toEqual([]);
  expect(takenFrom('wallA', 6)).toEqual(['wallD']);
  expect(takenFrom('wallB', 5)).toEqual(['wallD']); // its eaves are there
});

describe('a wall between two chambers', () => {
  const rooms = syncLinks([
    room('A', [0, 0], [6, 4, 4]),
    room('B', [6, 0], [5, 4, 5]),
    room('C', [11, 0], [5, 4, 5]),
  ]);

  it('is built by the earlier one, up to the higher one', () => {
    // A is lower but earlier in the list, so it builds all 4 m and carries them up to B's 5 m.
    expect(wallOwnership(rooms, 'A')).toEqual({
      skip: [],
      walls: {},
      thicker: {},
      raise: { wallC: [{ a0: 0, a1: 4, hM: 5, name: 'B' }] },
    });
    expect(wallOwnership(rooms, 'B').skip).toEqual(['wallA']);
    const wall = { wall: 'wallC', lengthM: 4, off: false };
    // A standing partition is found from the side that loses it: B has A among the taken spans of
    // wallA, so the owner is A and the wall its opposite, wallC.
    expect(partitionsOf(rooms)).toEqual([
      { ...wall, owner: 'A', other: 'B', sameHeight: false },
      { ...wall, owner: 'B', other: 'C', sameHeight: true },
    ]);
  });

  it('can be left out and put back', () => {
    // Only B stores the id of C, yet both skip the wall, because either room's list is enough.
    const open = setPartitionOff(rooms, 'B', 'C', true);
    expect([wallOwnership(open, 'B').skip, wallOwnership(open, 'C').skip]).toEqual([
      ['wallA', 'wallC'],
      ['wallA'],
    ]);
    expect(wallOwnership(open, 'C').walls.wallA!.taken).toMatchObject([{ chamberId: 'B', off: true }]);
    // Both rooms now list the span as taken; the earlier one is named owner and the pair is still
    // counted once.
    expect(partitionsOf(open)[1]).toMatchObject({ owner: 'B', wall: 'wallC', other: 'C', off: true });
    expect(open[0]).toBe(rooms[0]);
    // Putting back clears the id from both rooms, so their order does not matter, and an emptied
    // list is dropped from the input.
    expect(setPartitionOff(open, 'C', 'B', false)).toEqual(rooms);
  });
});

it('has one builder between two boxes in one workshop, and none on the walls of the workshop', () => {
  const rooms = syncLinks([
    room('Цех', [0, 0], [20, 10, 6]),
    room('Бокс 1', [0, 0], [4, 4, 3]),
    room('Бокс 2', [4, 0], [4, 4, 3]),
  ]);
  // Both walls of the first box lie on the workshop's. The second has only wallB there; its wallA
  // is taken by the first box.
  expect(wallOwnership(rooms, 'Бокс 1').skip).toEqual(['wallA', 'wallB']);
  expect(wallOwnership(rooms, 'Бокс 2').skip).toEqual(['wallA', 'wallB']);
  expect(partitionsOf(rooms)).toMatchObject([{ owner: 'Бокс 1', wall: 'wallC', other: 'Бокс 2' }]);
});

describe('a door between two rooms is bought once', () => {
  const onto = (wall: Door['wall'], changes: Partial<Door> = {}): Pick<ChamberInput, 'door'> => ({
    door: { ...room('', [0, 0], [1, 1, 1]).input.door, wall: wall!, ...changes },
  });
  const uncooled = { equipment: { cooler: { purpose: 'none' as const } } };
  // Gives the design temperatures of the doors that each listed room buys. It is -18 even when the
  // room at 15 buys the door.
  const bought = (left: Partial<ChamberInput>, right: Partial<ChamberInput>) => {
    const rooms = syncLinks([
      room('Левая', [0, 0], [10, 4, 4], { tRoom: 15, ...left }),
      room('Правая', [10, 0], [10, 4, 4], { tRoom: -18, ...right }),
    ]);
    return [...doorsToSupply(rooms)].map(([id, doors]) => [id, doors.map(({ tDesign }) => tDesign)]);
  };
  const noDoors = { noDoors: true as const };

  // An existing room is absent from the result, while a new room that buys nothing keeps an empty
  // list.
  it.each([
    {
      what: 'by the cooled room',
      left: { ...uncooled, ...onto('wallC') },
      right: noDoors,
      bought: [
        ['Левая', []],
        ['Правая', [-18]],
      ],
    },
    {
      what: 'by its owner, when both are cooled',
      left: onto('wallC'),
      right: noDoors,
      bought: [
        ['Левая', [-18]],
        ['Правая', []],
      ],
    },
    {
      what: 'by the earlier of two uncooled rooms that both have it',
      left: { ...uncooled, ...onto('wallC') },
      right: { ...uncooled, ...onto('wallA') },
      bought: [
        ['Левая', [-18]],
        ['Правая', []],
      ],
    },
    {
      what: 'by the chamber, when the other room exists',
      left: { existingRoom: true as const },
      right: onto('wallA'),
      bought: [['Правая', [-18]]],
    },
    {
      what: 'not at all, when it is an opening',
      left: onto('wallC', { kind: 'ПР' }),
      right: noDoors,
      bought: [
        ['Левая', []],
        ['Правая', []],
      ],
    },
  ])('$what', ({ left, right, bought: expected }) => {
    expect(bought(left, right)).toEqual(expected);
  });
});

it('links the rooms of an old file that stood apart', () => {
  // Without a place the rooms have only their sizes and their order to go by.
  const old = (name: string) => {
    const { place: _, ...chamber } = room(name, [0, 0], [6, 4, 4]);
    return chamber;
  };
  const { chambers, fixes } = relinkLegacy([old('Камера 1'), old('Склад'), old('Тамбур')]);
  expect(fixes).toEqual([
    '«Склад» была не связана — пристроена к стене В камеры «Камера 1».',
    '«Тамбур» была не связана — пристроена к стене Г камеры «Камера 1».',
  ]);
  // The first room stays at the origin; the others start at its length of 6 m and its width of 4
  // m.
  expect(chambers.map(({ at }) => at)).toEqual([
    { x: 0, y: 0 },
    { x: 6, y: 0 },
    { x: 0, y: 4 },
  ]);
  // A second run finds the rooms placed and reports nothing.
  expect(relinkLegacy(chambers).fixes).toEqual([]);
});
