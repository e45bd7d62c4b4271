/*
 * Checks how metres of a plan become units of a picture and back. `planExtent` measures a plan, or
 * the extent is given by hand, and `unitsPlanPicture` fits it into the fixed width. The last case
 * goes on to `axesOf`, which needs the same placed building as the extent, or no band would be
 * kept for the bubbles.
 */
import { expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { planWarehouse } from '../../../core/placement/units.ts';
import { buildingOf, DEFAULT_SITE_BUILDING } from '../../../core/plan/building.ts';
import { syncLinks } from '../../../core/plan/links.ts';
import { applySite } from '../../../core/plan/site.ts';
import { axesOf, planExtent, symbolSizes, unitsPlanPicture } from './unitsPlanPicture.ts';

it('shows one room with its unit, and finds the point of the plan again', () => {
  const rooms = syncLinks([room('Камера 1', [0, 0], [12, 6, 4])]);
  const plan = planWarehouse(rooms);
  expect(plan.plans[0]).toMatchObject({ coolers: [{ x: 0.5, y: 5 }], outdoor: { x: -1, y: 5 } });
  const picture = unitsPlanPicture(planExtent(plan));
  // 13 m from the unit to wall В and 2.5 m on both sides: 640 / 18 units a metre, 11 m high.
  expect([picture.scale, picture.height]).toEqual([expect.closeTo(35.556, 3), expect.closeTo(391.11, 2)]);
  expect([picture.x(-3.5), picture.y(-2.5), picture.y(8.5)]).toEqual([
    0,
    picture.height,
    expect.closeTo(0, 9),
  ]);
  const back = picture.planPoint({ x: picture.x(11.5), y: picture.y(2) });
  expect(back).toEqual({ x: expect.closeTo(11.5, 9), y: expect.closeTo(2, 9) });
});

it('keeps a low plan in the middle of a picture of its least height', () => {
  // With the margins 100 m are shown, so the scale is 640 / 100 = 6.4. The plan needs 5 × 6.4 + 2
  // × 38 = 108 units; the 112 left of 220 are halved above and below it.
  const picture = unitsPlanPicture({ left: 0, right: 95, bottom: 0, top: 5, withAxes: false });
  expect([picture.scale, picture.height]).toEqual([6.4, 220]);
  expect(picture.y(2.5)).toBeCloseTo(110, 9);
});

it('leaves an old building room for the bubbles of its axes', () => {
  const building = { ...DEFAULT_SITE_BUILDING, length: 60, width: 24, stepX: 1.5 };
  const rooms = applySite(syncLinks([room('Камера 1', [10, 8], [12, 6, 4], { noDoors: true })]), {
    kind: 'reconstruction',
    building,
  });
  const placed = buildingOf(rooms, 'Камера 1')!;
  expect([placed.ox, placed.oy]).toEqual([-10, -8]);
  const plan = planWarehouse(rooms);
  const picture = unitsPlanPicture(planExtent(plan, placed));
  const marks = axesOf(placed, picture, symbolSizes(picture, 1));
  // A bubble has a radius of 8, so its centre must keep more than that from the upper and the
  // right edge.
  expect(marks.row).toBeGreaterThan(8);
  expect(marks.column).toBeLessThan(picture.width - 8);
  // Axes 1.5 m apart are closer than two bubbles: the first and the last one keep theirs.
  const bubbles = marks.xs.map((axis) => axis.hasBubble);
  expect([bubbles[0], bubbles[1], bubbles.at(-1)]).toEqual([true, false, true]);
});
