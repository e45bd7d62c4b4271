import { expect, it } from 'vitest';
import { DEFAULT_SITE_BUILDING } from '../../../core/plan/building.ts';
import { shownHall } from './shownHall.ts';

// 48 × 24 m with columns every 6 and 12 m, behind walls of 0.15 m.
const hall = { b: DEFAULT_SITE_BUILDING, ox: 10, oy: 0 };

it.each([
  { where: 'in a corner', room: [0.5, 0.5, 2.4, 2.1], shown: [-0.15, -0.15, 7.65, 13.65] },
  { where: 'in the middle', room: [20, 10, 3, 3], shown: [16.5, -0.15, 9, 24.3] },
  { where: 'along most of it', room: [0.5, 0.5, 30, 4], shown: [-0.15, -0.15, 48.3, 13.65] },
])('shows what lies around a room $where', ({ room: [x, y, length, width], shown }) => {
  const part = shownHall(hall, [{ x: hall.ox + x!, y: y!, length: length!, width: width! }]);
  const values = [part.x - hall.ox, part.y, part.length, part.width];
  for (const [i, value] of values.entries()) expect(value).toBeCloseTo(shown[i]!, 9);
});
