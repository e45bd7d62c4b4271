import { expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { syncLinks } from '../../plan/links.ts';
import { applySite } from '../../plan/site.ts';
import type { Chamber } from '../../records.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { chamberOutlines } from '../panels/outlines.ts';
import { wallGaps } from './wallGaps.ts';

/** Two rooms of 6 × 4 m side by side, in panels of 100 mm. */
function gapsOf(change: (left: Chamber, right: Chamber) => void) {
  const rooms = [room('Цех', [0, 0], [6, 4, 3]), room('Фасовка', [6, 0], [6, 4, 3])] as const;
  change(...rooms);
  const chambers = applySite(syncLinks([...rooms]), undefined);
  return chamberOutlines(chambers).map((outline) =>
    wallGaps(outline, chambers).map(({ isOld, ...rect }) => [
      ...Object.values(rect).map((metres) => Math.round(metres * 1000) + 0),
      ...(isOld ? ['old'] : []),
    ]),
  );
}

it.each<[string, Parameters<typeof gapsOf>[0], ReturnType<typeof gapsOf>]>([
  ['all is built', () => {}, [[], []]],
  [
    'the partition is left out', // its middle lies at x = 6 m: each room has a half of it, and of the neighbour's
    (left) => Object.assign(left.input, { partitionOff: ['Фасовка'] }),
    [[[5950, 0, 100, 4000]], [[5950, 0, 100, 4000]]],
  ],
  [
    'an outer wall is taken out',
    (_, right) => Object.assign(right.input, { panelsOff: ['wallC'] }),
    [[], [[12_000, 0, 100, 4000]]],
  ],
  [
    'the room leans on an old wall', // which has no panels outside the room
    (left) => Object.assign(surfaceOf(left.input, 'wallB')!, { noPanels: true }),
    [[[0, 0, 5950, 100, 'old']], []],
  ],
  [
    'two walls are taken out that meet',
    (left) => Object.assign(left.input, { panelsOff: ['wallA', 'wallB'] }),
    [
      [
        [-100, -100, 100, 4100],
        [-100, -100, 6050, 100],
      ],
      [],
    ],
  ],
])('where %s', (_, change, gaps) => {
  expect(gapsOf(change)).toEqual(gaps);
});
