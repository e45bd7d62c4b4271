// What a room is for, as its input says it.
import type { ChamberInput, ProductLoad, PurposeId } from '../records.ts';

/** Whether rooms of a purpose store goods. */
const STORES_GOODS: Readonly<Record<PurposeId, boolean>> = {
  none: false,
  auto: true,
  chilled: true,
  produce: true,
  frozen: true,
  blastChill: false,
  blastFreeze: false,
  workshop: false,
  dispatch: false,
};

/** Purposes of rooms that goods only pass through. */
export const PASSING: readonly PurposeId[] = ['workshop', 'dispatch'];

/** Rooms of one kind are made for the same air: stores, and halls in which people work. */
export function kindOfRoom(purpose: PurposeId): PurposeId | 'store' | 'hall' {
  if (STORES_GOODS[purpose]) return 'store';
  return PASSING.includes(purpose) ? 'hall' : purpose;
}

/** The purpose chosen for the room's coolers; none, or one that this version does not know, is "auto". */
export function purposeIn(input: Pick<ChamberInput, 'equipment'>): PurposeId {
  const purpose = input.equipment?.cooler?.purpose;
  return purpose !== undefined && Object.hasOwn(STORES_GOODS, purpose) ? purpose : 'auto';
}

/** Whether the room has coolers: existing rooms and rooms of the purpose "none" have none. */
export function isCooled(input: Pick<ChamberInput, 'existingRoom' | 'equipment'>): boolean {
  return !input.existingRoom && purposeIn(input) !== 'none';
}

export function storesGoods(input: ChamberInput): boolean {
  return STORES_GOODS[purposeIn(input)];
}

/** Mass of a product in the full room. Where goods are only cooled or frozen, that is one batch at most. */
export function heldKg(input: ChamberInput, { storedMass, mass }: ProductLoad): number {
  if (input.mode === 'storage') return storedMass;
  return storesGoods(input) ? Math.max(storedMass, mass) : Math.min(storedMass, mass);
}
