import { expect, it } from 'vitest';
import { named, room, surface } from '../../../tools/objects/testRooms.ts';
import type { Chamber } from '../records.ts';
import { behindText } from '../room/behindText.ts';
import { doorAir } from '../room/doorSides.ts';
import { hostsOf, overlappingChambers } from './innerRooms.ts';
import { syncLinks } from './links.ts';

const names = (rooms: readonly Chamber[]) =>
  overlappingChambers(syncLinks(rooms)).map((pair) => pair.map((c) => c.id));

it('turns a freezer in the corner of a workshop towards the workshop', () => {
  const workshop = room('Цех', [0, 0], [20, 10, 6], { tRoom: 15 });
  for (const { layers } of workshop.input.surfaces) layers[0]!.thicknessMm = 80;
  const rooms = syncLinks([
    workshop,
    room('Бокс', [16, 6], [4, 4, 3], { tRoom: -18 }),
    room('Сосед', [20, 4], [5, 6, 6], { tRoom: 5 }),
  ]);
  expect(surface(rooms, 'Цех', 'wallC').parts).toMatchObject([
    { name: 'Сосед', a0: 4, a1: 10, tOutside: 5 },
    { name: 'Бокс', a0: 6, a1: 10, tOutside: 15 },
  ]);
  expect(surface(rooms, 'Цех', 'wallC').parts!.map(({ share }) => share)).toEqual([
    expect.closeTo(0.4, 9),
    expect.closeTo(0.2, 9),
  ]);
  expect(surface(rooms, 'Бокс', 'wallC')).toMatchObject({ adjacentChamberId: 'Сосед', tOutside: 5 });
  expect(surface(rooms, 'Бокс', 'wallD').existingLayers).toMatchObject([{ thicknessMm: 80 }]);
  for (const id of ['wallA', 'wallB', 'ceiling'] as const) {
    expect(surface(rooms, 'Бокс', id)).toMatchObject({ inHost: true, adjacentName: 'Цех', tOutside: 15 });
  }
  // The neighbour sees both, the freezer's stretch once: 4 of 6 m, half as high.
  const shares = surface(rooms, 'Сосед', 'wallA').parts!.map(({ name, share }) => [name, share]);
  expect(shares).toEqual([
    ['Цех', expect.closeTo(2 / 3, 9)],
    ['Бокс', expect.closeTo(1 / 3, 9)],
  ]);
  // His door in the middle of the wall opens into the freezer, not into the workshop around it.
  expect(named(rooms, 'Бокс').input.sharedDoors).toMatchObject([{ fromName: 'Сосед' }]);
  expect(named(rooms, 'Цех').input.sharedDoors).toBeUndefined();
  const { input } = named(rooms, 'Сосед');
  expect(doorAir(input, input.door, 'modern')).toMatchObject({ t: -18, chamber: 'Бокс' });
});

it('turns what a neighbour in the hall leaves of a wall towards the hall', () => {
  const freezer = room('Морозильник', [0, 0], [12, 10, 5], { tRoom: -20 });
  freezer.input.door = { ...freezer.input.door, wall: 'wallC', position: 0.85 };
  for (const [width, height] of [
    [5, 5],
    [10, 3],
  ] as const) {
    const box = room('Бокс', [12, 0], [12, width, height], { tRoom: -20 });
    const rooms = syncLinks([room('Зал', [0, 0], [30, 20, 7], { tRoom: 5 }), freezer, box]);
    expect(behindText(surface(rooms, 'Морозильник', 'wallC'))).toMatch(/^«Бокс» \d+ % · зал \d+ %$/);
    const { input } = named(rooms, 'Морозильник');
    expect(doorAir(input, input.door, 'modern').t).toBe(width < 10 ? 5 : -20);
  }
});

it('takes air, floor and wall from the host, and gives them back', () => {
  const drawn = [room('Зал', [0, 0], [12, 6, 6], { tRoom: 15 }), room('Бокс', [0, 1], [3, 3, 3])];
  const [hall, box] = syncLinks(drawn) as [Chamber, Chamber];
  expect(hall.input.inner).toEqual({ volumeM3: 27, floorM2: 9 });
  expect(hall.input.innerRooms).toMatchObject([{ id: 'Бокс', x: 0, y: 1, length: 3, width: 3 }]);
  expect(surface([hall], 'Зал', 'floor').parts).toMatchObject([{ share: 0.125, tOutside: 15 }]);
  expect(surface([hall], 'Зал', 'wallA').parts).toMatchObject([{ a0: 1, a1: 4, lenShare: 0.5, share: 0.25 }]);
  expect(box.input.inside).toEqual({ id: 'Зал', name: 'Зал' });

  const outside = syncLinks([hall, { ...box, place: { x: 20, y: 0 } }]);
  expect(named(outside, 'Зал').input).not.toHaveProperty('inner');
  expect(named(outside, 'Зал').input).not.toHaveProperty('innerRooms');
  expect(surface(outside, 'Зал', 'floor')).not.toHaveProperty('parts');
  expect(surface(outside, 'Бокс', 'ceiling')).toMatchObject({ adjacency: 'outdoor', tOutside: 33 });
  expect(surface(outside, 'Бокс', 'ceiling')).not.toHaveProperty('inHost');
});

it('knows which doors of an inner room open into its host', () => {
  // Two boxes side by side on wall B of the hall: one door to the street, one to the other box, one into the hall.
  const box = room('Бокс', [4, 0], [3, 3, 3]);
  const { door } = box.input;
  box.input.door = { ...door, wall: 'wallB' };
  box.input.moreDoors = [
    { ...door, wall: 'wallC' },
    { ...door, wall: 'wallD', position: 0.25, width: 1 },
  ];
  const other = room('Второй', [7, 0], [3, 3, 3], { noDoors: true });
  const [hall] = syncLinks([room('Зал', [0, 0], [12, 6, 6]), box, other]);
  // Wall D runs from its far end: a quarter of 3 m from there is 2.25 m from the near one.
  expect(hall!.input.innerRooms).toMatchObject([
    { id: 'Бокс', x: 4, doors: [{ wall: 'wallD', along: 2.25, width: 1 }] },
    { id: 'Второй', x: 7, doors: [] },
  ]);
});

it('leaves the rest of a wall to what the user knows beyond it', () => {
  const hall = room('Зал', [0, 0], [12, 6, 6], { tRoom: 5 });
  Object.assign(surface([hall], 'Зал', 'wallA'), { adjacency: 'corridor', tOutside: 15 });
  const rooms = syncLinks([hall, room('Бокс', [0, 1], [3, 3, 3])]);
  // The balance reads it for the three quarters of the wall that the box does not cover.
  const rest = { adjacency: 'corridor', tOutside: 15, adjacentName: 'Коридор' };
  expect(surface(rooms, 'Зал', 'wallA').rest).toEqual(rest);
});

it.each([
  { height: 5.97, host: 'Зал', clashes: [] },
  { height: 5.98, host: undefined, clashes: [['Зал', 'Бокс']] },
])(
  'takes a room of $height m for an inner one only when it is lower than the host',
  ({ height, host, clashes }) => {
    const drawn = [room('Зал', [0, 0], [12, 6, 6]), room('Бокс', [0, 1], [3, 3, height])];
    expect(hostsOf(syncLinks(drawn)).get('Бокс')).toBe(host);
    expect(names(drawn)).toEqual(clashes);
  },
);

it('gives no host to a room inside an inner room', () => {
  const drawn = [
    room('Зал', [0, 0], [20, 10, 8]),
    room('Цех', [0, 0], [10, 10, 6]),
    room('Бокс', [1, 1], [3, 3, 3]),
  ];
  expect([...hostsOf(syncLinks(drawn))]).toEqual([['Цех', 'Зал']]);
  expect(names(drawn)).toEqual([
    ['Зал', 'Бокс'],
    ['Цех', 'Бокс'],
  ]);
});
