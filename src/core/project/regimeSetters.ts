// Purpose, air, product and treatment of a room hang together: each of these setters changes one of them with
// all that follows from it.
//
// They change the input they are given: hand them a copy.
import { inPurposeRange, purposeOf, purposeRh } from '../coolers/purposes.ts';
import { type CatalogProduct, catalogByKey } from '../data/catalog.ts';
import { DEFAULT_GEOMETRY } from '../loads/freezing.ts';
import { setExistingRoom } from '../plan/roomOperations.ts';
import type { Chamber, ChamberInput, ProductLoad, ProductMode, PurposeId } from '../records.ts';
import { editEquipment } from '../refrigeration/equipment.ts';
import { productLoad, USUAL_ARRIVAL_T } from '../room/defaultInput.ts';
import { purposeIn, storesGoods } from '../room/purpose.ts';
import { productRegime, regimeT } from '../room/regime.ts';
import { roundTo } from '../text/numbers.ts';
import { editInputs } from './editInputs.ts';

/** What the user sees as the type of a room; "plain" is one of the project without cold. */
export type RoomType = 'chamber' | 'plain' | 'existing' | 'machine';

/** Purposes that treat the product. */
const PURPOSE_MODE: Partial<Record<PurposeId, ProductMode>> = {
  blastFreeze: 'freezing',
  blastChill: 'cooling',
};

/** Time to treat a batch while nobody said it, h. */
const PROCESS_HOURS = { freezing: 12, cooling: 8 };
/** Temperature of a product that was to be cooled below its freezing point, °C. */
const COOLED_T = 3;
/** Goods count as frozen through at this temperature, °C. */
const FROZEN_THROUGH_T = -18;
/** Goods that are cooled or frozen arrive at least so much warmer than they leave, K. */
const PROCESS_MARGIN_K = 5;
/** Goods that a store cools arrive so much warmer than it is, K. */
const ARRIVAL_MARGIN_K = 3;
/** Air of an office where there was a cold room. */
const PLAIN_AIR = { tRoom: 20, rhRoom: 50 };
/** Lowest temperature of a room without cold, °C. */
const PLAIN_MIN_T = 10;
/** A blast freezer is at least as cold as the first value and gets the second, °C. */
const BLAST_FREEZER = { warmest: -25, usual: -30 };
/** A room as cold as this goes on as a store for frozen goods, °C. */
const FROZEN_STORE_T = -10;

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

/** Moves the air of the room into the range of its purpose: to the product's regime when that fits. */
export function fitToPurpose(input: ChamberInput, purpose = purposeIn(input)): void {
  const row = purposeOf(purpose);
  if (!row.t || inPurposeRange(row, input.room.tRoom)) return;
  const product = productOf(input);
  const regime = productRegime(product, input);
  if (regime && inPurposeRange(row, regimeT(regime))) {
    applyRegime(input, product);
    return;
  }
  storeAt(input, row.tTyp ?? (row.t[0] + row.t[1]) / 2);
  input.room.rhRoom = purposeRh(row) ?? input.room.rhRoom;
}

/**
 * Sets another temperature of the room. Stored goods that were to end at the old one end at the new one, and so does
 * their packaging. While the number is being typed, `before` is the room as it was: the -2 on the way to -20 freezes
 * nothing.
 */
export function setRoomT(input: ChamberInput, tRoom: number, before: ChamberInput = input): void {
  const old = before.room.tRoom;
  const arrival = before.products[0]?.tIn;
  input.room.tRoom = tRoom;
  if (input.mode !== 'storage') return;
  for (const [i, product] of input.products.entries()) {
    const was = before.products[i];
    if (was?.tOut !== old) continue;
    Object.assign(product, { tIn: was.tIn, tOut: tRoom });
    fitArrival(product, input.mode);
  }
  for (const [i, packaging] of input.packaging.entries()) {
    const was = before.packaging[i];
    if (was?.tOut !== old) continue;
    const tIn = was.tIn === arrival ? input.products[0]!.tIn : was.tIn;
    Object.assign(packaging, { tIn, tOut: tRoom });
  }
}

/** Lets goods arrive warmer than they leave, and not thawed into a store for frozen ones. */
export function fitProductIn({ mode, products: [product] }: ChamberInput): void {
  if (product) fitArrival(product, mode);
}

function fitArrival(product: ProductLoad, mode: ProductMode): void {
  const { tIn, tOut, tFreeze } = product;
  if (mode !== 'storage') {
    const floor = Math.max(tOut, tFreeze);
    if (tIn <= floor) product.tIn = roundTo(floor + PROCESS_MARGIN_K, 0.01);
  } else if (tOut < tFreeze) {
    if (tIn > tFreeze) product.tIn = Math.max(tOut, FROZEN_THROUGH_T);
  } else if (tIn < tFreeze) {
    product.tIn = arrivalAt(tOut);
  }
}

export function setPurpose(input: ChamberInput, purpose: PurposeId): void {
  const before = purposeIn(input);
  setCoolerPurpose(input, purpose);
  if (purpose === 'none') {
    if (input.room.tRoom < PLAIN_MIN_T) Object.assign(input.room, PLAIN_AIR);
    return;
  }
  if (purpose === 'workshop' || purpose === 'dispatch') {
    delete input.storage;
    for (const product of input.products) product.storedMass = 0;
  }
  const wasForTreatment = input.mode === 'freezing' || before === 'blastChill';
  // Goods that are cooled end above their freezing point: not in a store for frozen ones.
  const onlyStores = purpose === 'frozen' || (wasForTreatment && purpose !== 'auto');
  const mode = PURPOSE_MODE[purpose] ?? (onlyStores ? 'storage' : input.mode);
  // Not `setMode`: it would choose the purpose in its turn.
  if (mode !== input.mode) applyMode(input, mode);
  fitToPurpose(input, purpose);
}

export function toggleCooled(input: ChamberInput, on: boolean): void {
  const isCold = purposeIn(input) !== 'none';
  if (on === isCold) return;
  if (!on) {
    setPurpose(input, 'none');
    return;
  }
  setCoolerPurpose(input, 'auto');
  applyRegime(input, productOf(input));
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
  if (!regime) return;
  storeAt(input, regimeT(regime));
  if (!regime.max && regime.rh !== undefined) input.room.rhRoom = regime.rh;
}

/** Puts another product in the place of the first one: as much of it, arriving as warm, stored as it needs. */
export function chooseProduct(input: ChamberInput, key: string): void {
  const [old, ...others] = input.products;
  const product = productLoad(key, old && handlingOf(old));
  input.products = [product, ...others];
  const item = catalogByKey.get(key);
  applyRegime(input, item);
  const storedT = item?.regime?.t ?? item?.frozenT ?? input.room.tRoom;
  // In a dispatch room the next product may be ice cream after milk, or the other way round.
  if (purposeIn(input) === 'dispatch' && storedT < product.tFreeze !== product.tOut < product.tFreeze) {
    product.tOut = storedT;
    storeAt(input, input.room.tRoom);
  }
  fitProductIn(input);
}

/** Sets another treatment of the product, while the purpose of the room stays. */
function applyMode(input: ChamberInput, mode: ProductMode): void {
  input.mode = mode;
  const [product] = input.products;
  if (!product) return;
  if (mode === 'storage') {
    product.tOut = input.room.tRoom;
    return;
  }
  product.processHours ??= PROCESS_HOURS[mode];
  if (mode === 'cooling') {
    if (product.tOut < product.tFreeze) product.tOut = COOLED_T;
    return;
  }
  product.geometry ??= { ...DEFAULT_GEOMETRY };
  if (product.tOut > product.tFreeze) product.tOut = FROZEN_THROUGH_T;
  if (input.room.tRoom > BLAST_FREEZER.warmest) input.room.tRoom = BLAST_FREEZER.usual;
}

/** Sets another treatment of the product, and the purpose that goes with it. */
export function setMode(input: ChamberInput, mode: ProductMode): void {
  applyMode(input, mode);
  fitProductIn(input);
  const purpose = purposeIn(input);
  const wanted = purpose === 'none' ? undefined : purposeForMode(input, purpose);
  if (!wanted || wanted === purpose) return;
  setCoolerPurpose(input, wanted);
  fitToPurpose(input, wanted);
}

/** Forgets where coolers were placed by hand: the program places them anew. */
export function relayout({ equipment }: ChamberInput): void {
  delete equipment?.coolers;
  delete equipment?.evaporators;
}

function purposeForMode({ mode, room }: ChamberInput, purpose: PurposeId): PurposeId | undefined {
  if (mode === 'freezing') return 'blastFreeze';
  if (mode === 'cooling') return purpose === 'blastFreeze' ? 'blastChill' : undefined;
  if (!PURPOSE_MODE[purpose]) return undefined;
  return room.tRoom <= FROZEN_STORE_T ? 'frozen' : 'chilled';
}

/** What the catalogue knows of the product of a room. */
export function productOf({ products }: ChamberInput): CatalogProduct | undefined {
  return catalogByKey.get(products[0]?.key ?? '');
}

/**
 * Sets another temperature of the room, and stores its product at it whatever that ended at before. Frozen goods pass
 * through a dispatch room as they are.
 */
function storeAt(input: ChamberInput, tRoom: number): void {
  const [product] = input.products;
  const staysFrozen = purposeIn(input) === 'dispatch' && product && product.tOut < product.tFreeze;
  keepCooling(input, tRoom);
  setRoomT(input, tRoom);
  if (staysFrozen) {
    const frozen = { tIn: FROZEN_THROUGH_T, tOut: FROZEN_THROUGH_T };
    for (const goods of [...input.products, ...input.packaging]) Object.assign(goods, frozen);
    return;
  }
  if (input.mode === 'storage' && product) product.tOut = tRoom;
  fitProductIn(input);
}

/**
 * Lets goods that a store cools arrive warmer than its new air as well: bananas are not warmed from 4 to 13.5 °C. Such
 * an arrival follows the air back, too, when the next product is stored colder.
 */
function keepCooling(input: ChamberInput, tRoom: number): void {
  const [product] = input.products;
  if (!product || input.mode !== 'storage' || !storesGoods(input) || tRoom < product.tFreeze) return;
  const { tIn, tOut } = product;
  const cooledNoMore = tIn > tOut && tIn < tRoom;
  const wasRaised = tOut > USUAL_ARRIVAL_T && tIn === arrivalAt(tOut);
  if (!cooledNoMore && !wasRaised) return;
  for (const goods of [product, ...input.packaging]) if (goods.tIn === tIn) goods.tIn = arrivalAt(tRoom);
}

function arrivalAt(tRoom: number): number {
  return roundTo(tRoom + ARRIVAL_MARGIN_K, 0.01);
}

/** The part of a load that does not depend on its product. */
function handlingOf(load: ProductLoad): Partial<ProductLoad> {
  const {
    key: _key,
    name: _name,
    tFreeze: _tFreeze,
    cpAbove: _cpAbove,
    cpBelow: _cpBelow,
    latent: _latent,
    respiration: _respiration,
    respirationCurve: _respirationCurve,
    ...handling
  } = load;
  return handling;
}
