import { expect, it } from 'vitest';
import { boxAround } from './boxes.ts';

it('centres a box', () => {
  expect(boxAround(10, 20, 4, 6)).toEqual({ x: 8, y: 17, w: 4, h: 6 });
});
