import { expect, it } from 'vitest';
import { room } from '../../../../../tools/objects/testRooms.ts';
import { DEFAULT_BUILD } from '../../../../core/construction/buildSettings.ts';
import { designCanopy } from '../../../../core/construction/canopy/canopy.ts';
import { syncLinks } from '../../../../core/plan/links.ts';
import { applySite } from '../../../../core/plan/site.ts';
import { canopyView } from './canopyView.ts';
import { roomCuts } from './cutRooms.ts';

it.each([
  { runs: 'x', size: [20, 10], at: [12, 0], box: [5, 4] },
  { runs: 'y', size: [10, 20], at: [6, 12], box: [4, 5] }, // the same, turned by a quarter
] as const)('a section along a canopy that runs along $runs cuts the box in a room', ({ size, at, box }) => {
  const rooms = [room('Склад', [0, 0], [...size, 6]), room('Бокс', [...at], [...box, 3])];
  const view = canopyView(designCanopy(applySite(syncLinks(rooms)), DEFAULT_BUILD), DEFAULT_BUILD);
  // Axes 1 m off the panels of 100 mm; the box stands at the store's first long wall, which bears its panels.
  const cuts = (across: number) => roomCuts(view, false, across).map((cut) => cut.boxes);
  expect(cuts(3)).toMatchObject([
    [{ room: { name: 'Бокс' }, from: 13, to: expect.closeTo(18.2), wallTop: 3 }],
  ]);
  expect(cuts(7)).toEqual([[]]);
});
