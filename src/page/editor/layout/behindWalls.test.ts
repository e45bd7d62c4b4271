/*
 * Checks the rows that behindWalls gives for the room «А»: their order, names, temperatures and
 * notes. Each case places rooms by corner and size, passes them through rowsOf and compares short
 * strings, one per row. The cases run from plain neighbours to the walls of an old building and to
 * values entered by hand.
 */
import { expect, it } from 'vitest';
import { named, room } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../../../core/plan/building.ts';
import { syncLinks } from '../../../core/plan/links.ts';
import { applySite } from '../../../core/plan/site.ts';
import type { Chamber, Site } from '../../../core/records.ts';
import { WALL_LETTERS } from '../../../core/room/surfaces.ts';
import { behindWalls } from './behindWalls.ts';

const HALL: Site = { kind: 'reconstruction', building: { ...DEFAULT_SITE_BUILDING } }; // 48 × 24 m, 25 °C

/**
 * Links are synced before the site is applied, and behindWalls reads the result. An empty note
 * adds no brackets.
 */
function rowsOf(chambers: Chamber[], site?: Site): string[] {
  return behindWalls(applySite(syncLinks(chambers), site), 'А').map(
    ({ wall, name, t, note }) => `${WALL_LETTERS[wall]} ${name} ${t}${note && ` (${note})`}`,
  );
}

it('names every neighbour with its stretch, and the street for the rest', () => {
  // «А» spans 0 to 6 m along its wall В and «Б» starts at 2 m, so they share 2–6 m; the other 2 m
  // are the street.
  const rooms = [room('А', [0, 0], [10, 6, 4]), room('Б', [10, 2], [5, 8, 4], { tRoom: -18 })];
  expect(rowsOf(rooms)).toEqual([
    'А Улица 28',
    'Б Улица 28',
    'В «Б» -18 (2–6 м)',
    'В Улица 28 (остальная часть)',
    'Г Улица 28',
  ]);
});

it('has no rest where neighbours leave none', () => {
  // Rooms 4 and 5 cover 4 + 6 = 10 m of wall Г, its whole length, so no row for the rest follows.
  const around = [
    room('1', [-5, 0], [5, 6, 4]),
    room('2', [0, -5], [10, 5, 4]),
    room('3', [10, 0], [5, 6, 4]),
    room('4', [0, 6], [4, 5, 4]),
    room('5', [4, 6], [6, 5, 4]),
  ];
  expect(rowsOf([room('А', [0, 0], [10, 6, 4]), ...around])).toEqual([
    'А «1» 2 (0–6 м)',
    'Б «2» 2 (0–10 м)',
    'В «3» 2 (0–6 м)',
    'Г «4» 2 (0–4 м)',
    'Г «5» 2 (4–10 м)',
  ]);
});

it('sees the hall of an old building, and through its wall what stands outside', () => {
  // 150 mm of wall between both; the neighbour is half as high.
  const rooms = [room('А', [38, 0], [10, 6, 4]), room('Б', [48.15, 0], [5, 3, 2])];
  expect(rowsOf(rooms, HALL)).toEqual([
    'А Зал здания 25',
    'Б Улица (через стену здания) 28',
    'В «Б» 2 (через стену здания, 0–3 м, 50 % высоты)',
    'В Улица (через стену здания) 28 (остальная часть)',
    'Г Зал здания 25',
  ]);
});

it('sees from outside the hall and the rooms in it', () => {
  // «Б» takes 3 of the 6 m behind wall А at full height, which leaves the hall 50 % of the area.
  const rooms = [room('А', [48.15, 0], [10, 6, 4]), room('Б', [38, 0], [10, 3, 4])];
  expect(rowsOf(rooms, HALL)[0]).toBe('А «Б» 2 (через стену здания, 0–3 м)');
  expect(rowsOf(rooms, HALL)[1]).toBe('А Зал здания 25 (через стену здания, 50 % площади)');
});

it('tells the word of the engineer from that of the plan', () => {
  // «А» lies wholly inside «Цех», yet the manual entry on its first wall wins because it is looked
  // at before the host.
  const chambers = [room('А', [2, 2], [4, 4, 3]), room('Цех', [0, 0], [12, 12, 6], { tRoom: 15 })];
  const [wallA, , wallC] = named(chambers, 'А').input.surfaces;
  wallA!.manual = { adjacency: 'corridor', tOutside: 12 };
  expect(rowsOf(chambers).slice(0, 2)).toEqual([
    'А Коридор или помещение 12 (задано вручную на шаге «Ограждения»)',
    'Б «Цех» 15 (внутри него, в его воздухе)',
  ]);
  // Passed alone, «А» has no host or neighbour, so the wall's own fields speak.
  Object.assign(wallC!, { adjacency: 'adjacentRoom', tOutside: 8, adjacentName: 'Сосед' });
  expect(rowsOf([chambers[0]!])[2]).toBe('В Сосед 8 (задано на шаге «Ограждения», на плане нет)');
});
