// Purpose, air, product and treatment of a room hang together: with each choice the program fills in what is usual
// (`usualValues.ts`), and what was typed stays (`typedValues.ts`).
//
// They change the input they are given: hand them a copy.
import { inPurposeRange, purposeOf } from '../../coolers/purposes.ts';
import type { CatalogProduct } from '../../data/catalog.ts';
import { DEFAULT_GEOMETRY } from '../../loads/freezing.ts';
import { setExistingRoom } from '../../plan/roomOperations.ts';
import type { Chamber, ChamberInput, ProductMode, PurposeId, RoomAir } from '../../records.ts';
import { editEquipment } from '../../refrigeration/equipment.ts';
import { productLoad } from '../../room/defaultInput.ts';
import { purposeIn } from '../../room/purpose.ts';
import { FROZEN_FROM_T, productRegime } from '../../room/regime.ts';
import { editInputs } from './editInputs.ts';
import { choose, typeIn } from './typedValues.ts';
import { PLAIN_MIN_T, productOf, purposeAir, regimeAir, usualAir } from './usualValues.ts';

/** What the user sees as the type of a room; "plain" is one of the project without cold. */
export type RoomType = 'chamber' | 'plain' | 'existing' | 'machine';

/** Purposes that treat the product. */
const PURPOSE_MODE: Partial<Record<PurposeId, ProductMode>> = {
  blastFreeze: 'freezing',
  blastChill: 'cooling',
};

/** A new purpose alone: the choice of coolers made for the old one is dropped, materials stay. */
export function setCoolerPurpose(input: ChamberInput, purpose: PurposeId): void {
  const { coating, casing } = input.equipment?.cooler ?? {};
  input.equipment = editEquipment(input.equipment, {
    cooler: { purpose, ...(coating && { coating }), ...(casing && { casing }) },
    dtEvap: undefined,
    coolers: undefined,
    evaporators: undefined,
    throwM: undefined,
    zoneM: undefined,
  });
}

/** Moves the air of the room into the range of its purpose: to the usual one of its product where that lies there. */
export function fitToPurpose(input: ChamberInput): void {
  const purpose = purposeIn(input);
  const row = purposeOf(purpose);
  if (inPurposeRange(row, input.room.tRoom)) return;
  const air = usualAir(input);
  setAir(input, inPurposeRange(row, air.tRoom) ? air : purposeAir(purpose, productOf(input)));
}

export function setRoomT(input: ChamberInput, tRoom: number): void {
  setAir(input, { tRoom });
}

export function setHumidity(input: ChamberInput, rhRoom: number): void {
  setAir(input, { rhRoom });
}

/** Sets how warm the goods come. That says whether those that pass through a dispatch room are frozen. */
export function setArrival(input: ChamberInput, tIn: number): void {
  choose(input, () => typeIn(input, { tIn }));
}

/** Sets how warm the goods leave. Those to be treated come warmer. */
export function setEnd(input: ChamberInput, tOut: number): void {
  choose(input, () => typeIn(input, { tOut }));
}

export function setPurpose(input: ChamberInput, purpose: PurposeId): void {
  const before = purposeIn(input);
  const wasForTreatment = input.mode === 'freezing' || before === 'blastChill';
  // Goods that are cooled end above their freezing point: not in a store for frozen ones.
  const onlyStores = purpose === 'frozen' || (wasForTreatment && purpose !== 'auto' && purpose !== 'none');
  choose(input, () => {
    applyMode(input, PURPOSE_MODE[purpose] ?? (onlyStores ? 'storage' : input.mode));
    setCoolerPurpose(input, purpose);
    // Frozen goods of a room without cold still say how cold it was.
    const { tOut = 0, tFreeze = 0 } = input.products[0] ?? {};
    if (before === 'none' && purpose === 'auto' && input.mode === 'storage' && tOut < tFreeze) {
      typeIn(input, { tRoom: tOut });
    }
  });
}

export function toggleCooled(input: ChamberInput, on: boolean): void {
  const isCold = purposeIn(input) !== 'none';
  if (on !== isCold) setPurpose(input, on ? 'auto' : 'none');
  // A chamber that was none before has no goods yet, and may still be as warm as a hall.
  if (on && input.products.length === 0 && input.room.tRoom >= PLAIN_MIN_T) setAir(input, usualAir(input));
}

/** The rooms with another type for one of them; the list it is given stays as it was. */
export function setRoomType(chambers: Chamber[], id: string, type: RoomType): Chamber[] {
  if (type === 'existing' || type === 'machine') {
    return setExistingRoom(chambers, id, true, type === 'machine');
  }
  return editInputs(
    setExistingRoom(chambers, id, false),
    (chamber) => chamber.id === id,
    (input) => toggleCooled(input, type === 'chamber'),
  );
}

/** Gives the room the air in which the product is stored, when there is one for this room. */
export function applyRegime(input: ChamberInput, product: CatalogProduct | undefined): void {
  const regime = productRegime(product, input);
  if (regime) setAir(input, regimeAir(regime, input));
}

/** Puts another product in the place of the first one: as much of it, stored as it needs. */
export function chooseProduct(input: ChamberInput, key: string): void {
  choose(input, () => {
    const [old = productLoad(key), ...others] = input.products;
    const { respiration: _, respirationCurve: _curve, ...handling } = old;
    const { storedMass, mass, tIn, tOut } = handling;
    input.products = [{ ...handling, ...productLoad(key, { storedMass, mass, tIn, tOut }) }, ...others];
    // Air that was typed for other goods gives way to theirs.
    if (productRegime(productOf(input), input)) typeIn(input, usualAir(input));
  });
}

/** Sets another treatment of the product, while the purpose of the room stays. */
function applyMode(input: ChamberInput, mode: ProductMode): void {
  const [product] = input.products;
  if (product && mode === 'freezing') product.geometry ??= { ...DEFAULT_GEOMETRY };
  input.mode = mode;
}

/** Sets another treatment of the product, and the purpose that goes with it. */
export function setMode(input: ChamberInput, mode: ProductMode): void {
  const purpose = purposeForMode(input, mode);
  choose(input, () => {
    applyMode(input, mode);
    if (purpose !== purposeIn(input)) setCoolerPurpose(input, purpose);
  });
}

/** Forgets where coolers were placed by hand: the program places them anew. */
export function relayout({ equipment }: ChamberInput): void {
  delete equipment?.coolers;
  delete equipment?.evaporators;
}

function purposeForMode(input: ChamberInput, mode: ProductMode): PurposeId {
  const purpose = purposeIn(input);
  if (purpose === 'none') return purpose;
  if (mode === 'freezing') return 'blastFreeze';
  if (mode === 'cooling') return purpose === 'blastFreeze' ? 'blastChill' : purpose;
  if (!PURPOSE_MODE[purpose]) return purpose;
  return input.room.tRoom <= FROZEN_FROM_T ? 'frozen' : 'chilled';
}

function setAir(input: ChamberInput, air: Partial<RoomAir>): void {
  choose(input, () => typeIn(input, air));
}
