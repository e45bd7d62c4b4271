// How the choices of the engineer are stored: what he clears is left to the program again.
import type { CoolerDesign } from '../../../core/coolers/design.ts';
import type { ChamberInput, CompressorChoice, CoolerSettings } from '../../../core/records.ts';
import { type Equipment, type EquipmentPatch, editEquipment } from '../../../core/refrigeration/equipment.ts';
import { roundTo } from '../../../core/text/numbers.ts';
import type { RoomInputProps } from '../roomInput.ts';

/** New values by key; undefined gives the choice back to the program. */
export type CoolerPatch = { [Key in keyof CoolerSettings]?: CoolerSettings[Key] | undefined };

export interface EquipEdits {
  /** Changes the cooler settings; `replace` also drops the number, the places and the throw of the coolers. */
  setS: (patch: CoolerPatch, replace?: boolean) => void;
  /** Changes the equipment record. */
  setEq: (patch: EquipmentPatch) => void;
}

/** What a part of the coolers' step gets. */
export interface CoolerPartProps extends EquipEdits {
  /** Input of the room in the working list. */
  input: ChamberInput;
  dsg: CoolerDesign;
}

export function equipEdits(update: RoomInputProps['update']): EquipEdits {
  const setEq = (patch: EquipmentPatch) =>
    update((input) => {
      input.equipment = editEquipment(input.equipment, patch);
    });
  return {
    setEq,
    setS: (patch, replace = false) =>
      update((input) => {
        input.equipment = editEquipment(input.equipment, {
          cooler: valuesOf({ ...input.equipment?.cooler, ...patch }),
          ...(replace && { coolers: undefined, evaporators: undefined, throwM: undefined }),
        });
      }),
  };
}

function valuesOf(patch: CoolerPatch): CoolerSettings {
  return Object.fromEntries(Object.entries(patch).filter(([, value]) => value !== undefined));
}

/** A quantity that exists only above zero; anything else gives it back to the program. */
export function positive(value: number): number | undefined {
  return value > 0 ? value : undefined;
}

export function atLeastZero(value: number): number | undefined {
  return value >= 0 ? value : undefined;
}

/** A temperature difference, to 0.1 K. */
export function kelvins(value: number): number | undefined {
  return positive(roundTo(value, 0.1));
}

/** The edit that sets so many coolers, placed by the program. */
export function coolerCount(typed: number, most: number): EquipmentPatch {
  return { evaporators: wholeWithin(typed, most), coolers: undefined };
}

export function wholeWithin(typed: number, most: number): number {
  return Math.min(most, Math.max(1, roundTo(typed, 1)));
}

/** The edit that sets another type, maker or number of compressors, which asks for another model. */
export function compressorChoice({ compressor }: Equipment, change: CompressorChoice): EquipmentPatch {
  const { model: _, ...kept } = compressor ?? {};
  return { compressor: { ...kept, ...change } };
}
