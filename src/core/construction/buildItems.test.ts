import { expect, it } from 'vitest';
import { type BuildItem, buildPrice, mergeItems } from './buildItems.ts';

it('adds up lines with one key and keeps what they say', () => {
  const line = (key: string, qty: number, spec: string): BuildItem => ({
    key,
    title: key,
    spec,
    qty,
    unit: 'м²',
    kind: 'work',
    price: 'floorPerM2',
  });
  const canopy = [line('floor', 10.1, 'плита 180 мм'), line('curb', 1, 'а'), line('fill', 2, '')];
  const frames = [line('frame', 5, 'рамы'), line('floor', 20.2, 'плита 180 мм'), line('curb', 2, 'б')];
  expect(
    mergeItems(canopy, frames, [line('curb', 3, ''), line('fill', 1, 'песок')]).map(
      ({ key, qty, spec }) => `${key} ${qty} ${spec}`,
    ),
  ).toEqual(['floor 30.3 плита 180 мм', 'curb 6 а; б', 'fill 3 песок', 'frame 5 рамы']);
  expect(canopy[0]!.qty).toBe(10.1);
});

it('prices a line that stored prices do not know yet', () => {
  expect([buildPrice({}, 'stripPerM3'), buildPrice({ stripPerM3: 0 }, 'stripPerM3')]).toEqual([650, 0]);
});
