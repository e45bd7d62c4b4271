/*
 * Pins how a stored equipment record is read over the defaults and edited, and what follows from
 * it. `equipmentOf` fills gaps for the reader, while `editEquipment` returns the record to store,
 * so the cases look at both results. Two tables then cover the condenser margin and the cooler's
 * mount and throw.
 */
import { describe, expect, it } from 'vitest';
import type { EquipmentInput } from '../records.ts';
import { condenserMargin, coolerMount, editEquipment, equipmentOf } from './equipment.ts';

describe('the stored record over the defaults', () => {
  it('takes a default for every key that holds no value', () => {
    const stored = { dtCond: undefined, pipeLength: null, refrigerant: 'R448A' } as unknown as EquipmentInput;
    expect(equipmentOf(stored)).toEqual({ refrigerant: 'R448A', dtCond: 12, options: {}, pipeLength: 15 });
  });

  it('takes an unknown refrigerant for none, and leaves it in the file', () => {
    const stored = { refrigerant: 'R22' } as unknown as EquipmentInput;
    expect(equipmentOf(stored).refrigerant).toBe('R507A');
    // The edit does not check the refrigerant, so the stored name survives; only reading replaces
    // it.
    expect(editEquipment(stored, { dtCond: 10 }).refrigerant).toBe('R22');
  });

  it('stores the defaults with the first choice, and forgets a choice given back', () => {
    const first = editEquipment(undefined, { dtCond: 10, evaporators: 3 });
    expect(first).toEqual({ refrigerant: 'R507A', dtCond: 10, options: {}, pipeLength: 15, evaporators: 3 });
    // The undefined overrides the stored 3, then the filter for empty values drops the key.
    expect(editEquipment(first, { evaporators: undefined })).not.toHaveProperty('evaporators');
  });
});

// Zero is a real choice and stays; NaN falls back to 40, and −5 is raised to 0.
it.each([
  { stored: undefined, pct: 40 },
  { stored: Number.NaN, pct: 40 },
  { stored: -5, pct: 0 },
  { stored: 0, pct: 0 },
  { stored: 25, pct: 25 },
])('condenser margin stored as $stored: $pct %', ({ stored, pct }) => {
  expect(condenserMargin(stored === undefined ? {} : { condenserMarginPct: stored })).toBe(pct);
});

// A stored throw wins, then the limit of a chosen type or purpose, then 20 m.
it.each<{ equipment: EquipmentInput; ceiling: boolean; throwM: number }>([
  { equipment: {}, ceiling: false, throwM: 20 },
  { equipment: { cooler: { type: 'twoWay' } }, ceiling: true, throwM: 8 },
  { equipment: { cooler: { purpose: 'produce' } }, ceiling: false, throwM: 40 },
  { equipment: { cooler: { purpose: 'workshop' }, throwM: 5 }, ceiling: true, throwM: 5 },
  // Settings that say nothing about the type.
  { equipment: { cooler: { fans: 'EC' } }, ceiling: false, throwM: 20 },
])('mount and throw for $equipment', ({ equipment, ...mount }) => {
  expect(coolerMount(equipment)).toEqual(mount);
});
