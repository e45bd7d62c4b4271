import { expect, it } from 'vitest';
import type { ChamberInput, StackKindId, StorageSettings } from '../records.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { setPackagingMass, setPackagingMaterial } from './packaging.ts';
import { applyStorage, countedPlaces, storageLayout } from './storage.ts';
import { resetLayout, setLoadUnit, setStackKind } from './storageEdits.ts';

const typed: StorageSettings = {
  kind: 'pallets',
  unit: 'euro',
  fillPct: 80,
  a: 900,
  b: 1300,
  h: 2000,
  kgPerUnit: 700,
  maxTiers: 3,
  gapMm: 50,
  aisleMm: 3000,
  depthWall: 2,
  along: 'x',
  massManual: true,
};

function edited(storage: StorageSettings, edit: (input: ChamberInput) => void): StorageSettings | undefined {
  const input = { ...defaultInput(), storage: { ...storage } };
  edit(input);
  return input.storage;
}

it('keeps what still holds of a layout', () => {
  expect(edited(typed, (input) => setStackKind(input, 'racks'))).toEqual({ kind: 'racks', fillPct: 80 });
  expect(edited(typed, (input) => setStackKind(input, undefined))).toBeUndefined();
  expect(edited(typed, (input) => setLoadUnit(input, 'fin'))).toEqual({
    kind: 'pallets',
    unit: 'fin',
    fillPct: 80,
    gapMm: 50,
    aisleMm: 3000,
    depthWall: 2,
    along: 'x',
    massManual: true,
  });
  expect(edited(typed, resetLayout)).toEqual({
    kind: 'pallets',
    unit: 'euro',
    fillPct: 80,
    massManual: true,
  });
});

it.each<[kind: StackKindId | undefined, tareManual: boolean, left: string[]]>([
  ['shelves', false, []],
  ['shelves', true, ['Дерево']],
  [undefined, false, ['Дерево']],
])('after boxes, goods on "%s" come in them if that was typed (%s): %j', (kind, tareManual, left) => {
  const input: ChamberInput = { ...defaultInput(), storage: { kind: 'bins' } };
  applyStorage(input);
  if (tareManual) setPackagingMass(input, 300);
  setStackKind(input, kind);
  expect(input.packaging.map(({ material }) => material)).toEqual(left);
});

it('counts hanging goods by metres of track, however long a place is', () => {
  const layout = storageLayout({ ...defaultInput(), storage: { kind: 'hanging', a: 2000 } })!;
  const { kgPerUnit, sizeU, capacityKg } = layout;
  expect([countedPlaces(layout), kgPerUnit / sizeU, capacityKg]).toEqual([60, 250, 15_000]);
});

it('packs the product as the engineer says', () => {
  const input = defaultInput(); // arrives at 4 °C, stored at 1.5 °C
  setPackagingMaterial(input, 'Дерево');
  setPackagingMass(input, 300);
  expect(input.packaging).toEqual([{ material: 'Дерево', cp: 2.72, mass: 300, tIn: 4, tOut: 1.5 }]);
  input.storage = { kind: 'pallets' };
  setPackagingMaterial(input, '');
  expect([input.packaging, input.storage.tareManual]).toEqual([[], true]);
});
