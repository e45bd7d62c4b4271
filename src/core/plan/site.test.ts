import { describe, expect, it } from 'vitest';
import { named, room, surface } from '../../../tools/objects/testRooms.ts';
import type { Chamber, Site, Surface } from '../records.ts';
import { DEFAULT_SITE_BUILDING } from './building.ts';
import { syncLinks } from './links.ts';
import { applySite } from './site.ts';

/** A building of 48 × 24 × 6 m, walls of 150 mm, 25 °C in the hall. */
const site: Site = { kind: 'reconstruction', building: DEFAULT_SITE_BUILDING };
const working = (...rooms: Chamber[]) => applySite(syncLinks(rooms), site);
const partsOf = ({ parts = [] }: Surface) =>
  parts.map(({ name, a0, a1, share }) => [name, a0, a1, Number(share.toFixed(6))]);

it('turns a room that stands free in the hall towards it', () => {
  const rooms = working(room('Камера', [10, 10], [6, 4, 3]));
  for (const id of ['wallA', 'wallB', 'wallC', 'wallD', 'ceiling'] as const) {
    expect(surface(rooms, 'Камера', id)).toMatchObject({
      adjacency: 'corridor',
      tOutside: 25,
      adjacentName: 'Зал здания',
    });
  }
  expect(surface(rooms, 'Камера', 'floor').adjacency).toBe('ground');
  expect(rooms[0]).toMatchObject({ inBuilding: true, input: { existingBuilding: true } });
});

it('puts the wall of the building in front of the panels that stand at it', () => {
  const wall = surface(working(room('Камера', [0, 10], [6, 4, 3])), 'Камера', 'wallA');
  expect(wall).toMatchObject({
    adjacency: 'outdoor',
    tOutside: 28,
    adjacentName: 'Улица (через стену здания)',
  });
  expect(wall.existingLayers!.map(({ material }) => material)).toEqual([
    'Сэндвич-панель здания ПИР',
    'Сэндвич-панель PIR',
  ]);
});

describe('an annexe', () => {
  const rooms = working(
    room('Камера', [0, 0], [6, 4, 3]),
    room('Пристройка', [-6.15, -2], [6, 10, 8], { tRoom: 10 }),
  );

  it('sees through the wall the room, the hall above it and the hall beside it', () => {
    const wall = surface(rooms, 'Пристройка', 'wallC');
    expect(partsOf(wall)).toEqual([
      ['Камера', 2, 6, 0.15],
      ['Зал здания', 2, 6, 0.15],
      ['Зал здания', 6, 10, 0.3],
    ]);
    expect(wall).toMatchObject({
      adjacency: 'corridor',
      tOutside: 25,
      adjacentName: 'Зал здания (через стену здания)',
    });
    expect(wall.parts![0]!.layers).toHaveLength(3);
  });

  it('is seen from the room, and told of its door once', () => {
    expect(partsOf(surface(rooms, 'Камера', 'wallA'))).toEqual([['Пристройка', 0, 4, 1]]);
    const door = { via: 'building', fromId: 'Камера', wall: 'wallC', position: 0.4, tBeyond: 2 };
    expect(named(rooms, 'Пристройка').input.sharedDoors).toMatchObject([door]);
    const again = applySite(rooms as unknown as Chamber[], site);
    expect(named(again, 'Пристройка').input.sharedDoors).toHaveLength(1);
  });
});

it('counts a neighbour that touches the room and lies behind the wall of the building once', () => {
  const rooms = working(room('Камера', [42, 0], [6, 4, 3]), room('Соседняя', [48, 0], [5, 4, 6]));
  expect(surface(rooms, 'Камера', 'wallC')).not.toHaveProperty('parts');
  // Above the lower room there is still the hall.
  expect(partsOf(surface(rooms, 'Соседняя', 'wallA'))).toEqual([
    ['Камера', 0, 4, 0.5],
    ['Зал здания', 0, 4, 0.5],
  ]);
});

it('sees a workshop and the freezer in its corner, each where it is', () => {
  const rooms = working(
    room('Цех', [0, 0], [20, 10, 5]),
    room('Бокс', [0, 6], [4, 4, 3]),
    room('Пристройка', [-6.15, 0], [6, 10, 6]),
  );
  expect(partsOf(surface(rooms, 'Пристройка', 'wallC'))).toEqual([
    ['Цех', 0, 10, 0.633333],
    ['Зал здания', 0, 10, 0.166667],
    ['Бокс', 6, 10, 0.2],
  ]);
  // The workshop's wall, half as high again as the freezer, sees the annexe above and beside it.
  expect(partsOf(surface(rooms, 'Цех', 'wallA'))).toEqual([
    ['Бокс', 6, 10, 0.24],
    ['Пристройка', 0, 10, 0.76],
  ]);
});

it('leaves a freezer in a workshop to the air of the workshop', () => {
  const rooms = working(
    room('Цех', [10, 0], [20, 10, 5], { tRoom: 15 }),
    room('Бокс', [10, 6], [4, 4, 3], { tRoom: -18 }),
  );
  for (const id of ['wallB', 'wallC', 'ceiling'] as const) {
    expect(surface(rooms, 'Бокс', id)).toMatchObject({ tOutside: 15, adjacentName: 'Цех' });
  }
  // What the freezer leaves of the workshop's wall faces the hall.
  expect(surface(rooms, 'Цех', 'wallA').rest).toMatchObject({ adjacency: 'corridor', tOutside: 25 });
});

it('changes nothing in a new building, and forgets an old one', () => {
  const rooms = syncLinks([room('Камера', [0, 0], [6, 4, 3]), room('Склад', [-6.15, 0], [6, 4, 3])]);
  const fresh = applySite(rooms, { kind: 'new', building: DEFAULT_SITE_BUILDING });
  expect(fresh.every((chamber, i) => (chamber as unknown) === rooms[i])).toBe(true);
  const back = applySite(applySite(rooms, site) as unknown as Chamber[], { kind: 'new' });
  expect(back).toEqual(rooms);
});

it('keeps the records of rooms that an edit elsewhere leaves as they were', () => {
  const rooms = syncLinks([room('Камера', [0, 0], [6, 4, 3]), room('Склад', [20, 0], [6, 4, 3])]);
  const [first, second] = rooms as [Chamber, Chamber];
  const before = applySite(rooms, site);
  const warmer = { ...first, input: { ...first.input, room: { ...first.input.room, tRoom: 8 } } };
  const after = applySite(syncLinks([warmer, second]), site);
  expect([after[0] === before[0], after[1] === before[1]]).toEqual([false, true]);
});

it('gives what was set by hand the last word', () => {
  const chamber = room('Камера', [0, 0], [6, 4, 3]);
  surface([chamber], 'Камера', 'wallA').manual = { adjacency: 'adjacentRoom', tOutside: -5 };
  const wall = surface(working(chamber, room('Склад', [-6.15, 0], [6, 4, 3])), 'Камера', 'wallA');
  expect(wall).toMatchObject({ adjacency: 'adjacentRoom', tOutside: -5 });
  for (const gone of ['adjacentName', 'parts', 'rest']) expect(wall).not.toHaveProperty(gone);
});
