/*
 * Checks which defrost results from the settings and the room temperature, and which kinds count
 * as drawing power.
 */
import { expect, it } from 'vitest';
import { defrostInForce, drawsPower } from './defrost.ts';
import { DEFROSTS } from './purposes.ts';

it.each([
  { settings: undefined, t: 2, id: 'air' },
  { settings: {}, t: 1.9, id: 'electric' },
  { settings: { purpose: 'produce' }, t: 1, id: 'air' },
  { settings: { purpose: 'blastFreeze' }, t: -30, id: 'hotGas' },
  { settings: { purpose: 'blastFreeze', defrost: 'water' }, t: -30, id: 'water' },
] as const)('$settings at $t °C: $id', ({ settings, t, id }) => {
  expect(defrostInForce(settings, t).id).toBe(id);
});

// `JSON.parse` returns `any`, so the unknown kind gets past the type check; `defrostOf` then finds
// nothing and the purpose decides.
it('takes the kind of the purpose when a file names one that does not exist', () => {
  const settings = JSON.parse('{"purpose":"frozen","defrost":"steam"}');
  expect(defrostInForce(settings, -20).id).toBe('electric');
});

it('draws power unless the room air does the work', () => {
  // The comparison also fixes the order of the kinds in `DEFROSTS`.
  expect(DEFROSTS.filter(drawsPower).map((kind) => kind.id)).toEqual([
    'electric',
    'hotGas',
    'water',
    'reverse',
  ]);
});
