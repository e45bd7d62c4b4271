// What the engineer chooses of how goods stand. Every function changes the input it is given: hand it a copy.
import type { ChamberInput, StackKindId, StorageSettings, UnitPresetId } from '../records.ts';
import { isPackedByLayout } from './packaging.ts';

/** Sets another way to store, which keeps only how full the room is; without a kind the room has no layout. */
export function setStackKind(input: ChamberInput, kind: StackKindId | undefined): void {
  if (!kind) {
    delete input.storage;
    return;
  }
  const fillPct = input.storage?.fillPct;
  dropLayout(input);
  input.storage = { kind, ...(fillPct !== undefined && { fillPct }) };
}

/** Takes the layout away, and the packaging that it has worked out. */
function dropLayout(input: ChamberInput): void {
  if (isPackedByLayout(input)) input.packaging = [];
  delete input.storage;
}

/** Sets another load unit, which has sizes of its own; gaps, aisles, depths and rows stay. */
export function setLoadUnit(input: ChamberInput, unit: UnitPresetId): void {
  setStorage(input, {
    unit,
    a: undefined,
    b: undefined,
    h: undefined,
    kgPerUnit: undefined,
    maxTiers: undefined,
  });
}

/**
 * Gives back to the program what the layout works out by itself. Kind, unit, fill and what was typed into the balance
 * stay.
 */
export function resetLayout(input: ChamberInput): void {
  const { kind, unit, fillPct, massManual, tareManual } = input.storage ?? {};
  if (!kind) return;
  input.storage = { kind };
  setStorage(input, { unit, fillPct, massManual, tareManual });
}

/**
 * Changes storage settings. A value of `undefined` gives the choice back to the program. Rooms without a layout stay
 * without one.
 */
export function setStorage(
  { storage }: ChamberInput,
  change: { [key in keyof StorageSettings]?: StorageSettings[key] | undefined },
): void {
  if (!storage) return;
  Object.assign(storage, change);
  for (const key of Object.keys(change) as (keyof StorageSettings)[]) {
    if (storage[key] === undefined) delete storage[key];
  }
}
