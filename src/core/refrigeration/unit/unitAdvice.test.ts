import { expect, it } from 'vitest';
import { brief } from '../../../../tools/testing/remarks.ts';
import { type AdvicePeer, centralAdvice, monoblockAdvice } from './unitAdvice.ts';

it.each([
  [3, -10, 'monoblock 3 3'],
  [3.01, -10, undefined],
  [2.5, -20, 'monoblock 2,5 3'],
  [2.5, -25, undefined],
  [2, -25, 'monoblock 2 2'],
  [Number.NaN, -10, undefined],
])('a monoblock for %f kW at %f °C', (q0Kw, t0, expected) => {
  const advice = monoblockAdvice(q0Kw, t0);
  expect(advice && brief(advice)).toBe(expected);
});

it('offers one unit to rooms of one regime', () => {
  const peer = (name: string, t0: number, refrigerant: AdvicePeer['refrigerant'] = 'R507A') => ({
    id: name,
    name,
    t0,
    refrigerant,
    q0Kw: 5.5,
  });
  const rooms = [peer('А', -10), peer('Б', -12), peer('В', -14), peer('Г', -12, 'R448A')];
  // So many rooms at an evaporation with a refrigerant, their load, and so many compressors for them.
  expect(brief(centralAdvice(rooms, 'Б')!)).toBe('oneUnitForAll 3 12 507 16,5 3');
  expect(centralAdvice(rooms, 'Б')!.text).toContain('А, Б, В');
  expect(brief(centralAdvice(rooms, 'А')!)).toBe('oneUnitForAll 2 10 507 11 2');
  expect(centralAdvice(rooms, 'Г')).toBeUndefined();
  const many = Array.from({ length: 5 }, (_, i) => peer(String(i), -10));
  expect(brief(centralAdvice(many, '0')!)).toBe('oneUnitForAll 5 0 1 2 3 4 10 507 27,5 4');
});
