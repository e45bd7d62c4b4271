// Purpose, air, product and treatment of a room hang together: with each choice the program fills in what is usual
// (`usualAir`, `usualEnd`, `usualArrival`, `usualWork`). Whatever was not usual before was typed: it stays while it makes
// sense, and tonnes and arrivals wait until they do again.
//
// They change the input they are given: hand them a copy.
import { inPurposeRange, purposeOf, purposeRh } from '../../coolers/purposes.ts';
import { type CatalogProduct, catalogByKey, isSpoiledByFrost } from '../../data/catalog.ts';
import type { StorageRegime } from '../../data/storageRegime.ts';
import { DEFAULT_GEOMETRY } from '../../loads/freezing.ts';
import { copyRecord, isEqualRecord } from '../../plainRecords.ts';
import { setExistingRoom } from '../../plan/roomOperations.ts';
import type { Chamber, ChamberInput, ProductLoad, ProductMode, PurposeId, RoomAir } from '../../records.ts';
import { editEquipment } from '../../refrigeration/equipment.ts';
import { defaultInput, productLoad } from '../../room/defaultInput.ts';
import { PASSING, purposeIn, storesGoods } from '../../room/purpose.ts';
import {
  FROZEN_FROM_T,
  isFreshBelowFreezing,
  productRegime,
  regimeMatches,
  regimeT,
} from '../../room/regime.ts';
import { dropLayout } from '../../storage/storageEdits.ts';
import { clamp } from '../../text/numbers.ts';
import { editInputs } from './editInputs.ts';
import { FROZEN_THROUGH_T, fitArrival, followWork, keepAsTyped, usualArrival } from './roomWork.ts';

/** What the user sees as the type of a room; "plain" is one of the project without cold. */
export type RoomType = 'chamber' | 'plain' | 'existing' | 'machine';

/** Purposes that treat the product. */
const PURPOSE_MODE: Partial<Record<PurposeId, ProductMode>> = {
  blastFreeze: 'freezing',
  blastChill: 'cooling',
};

/** Purposes that keep whatever air is within their range. */
const KEEPING_AIR: readonly PurposeId[] = ['none', 'dispatch'];

/** Air of a new room, and how much of a product it stores. */
const { tRoom: USUAL_T, rhRoom: USUAL_RH } = defaultInput().room;
const { storedMass: USUAL_KG } = productLoad('');
/** Goods that are cooled end at this temperature, unless they are stored warmer, °C. */
const COOLED_T = 3;
/** Air of an office where there was a cold room. */
const PLAIN_AIR = { tRoom: 20, rhRoom: 50 };
/** Lowest temperature of a room without cold, °C. */
const PLAIN_MIN_T = 10;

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

/**
 * Sets another temperature of the room; its goods follow, but for what was typed. While the number is being typed,
 * `before` is the room as it was: the -2 on the way to -20 freezes nothing.
 */
export function setRoomT(input: ChamberInput, tRoom: number, before: ChamberInput = input): void {
  const old = copyRecord(before);
  input.room.tRoom = tRoom;
  if (input.mode === 'storage') followRoom(input, old, false);
}

/** Sets how warm the goods come. That says whether those that pass through a dispatch room are frozen. */
export function setArrival(input: ChamberInput, tIn: number): void {
  const [product] = input.products;
  if (!product) return;
  const isUsual = product.tOut === usualEnd(input, product);
  product.tIn = tIn;
  if (isUsual) product.tOut = usualEnd(input, { ...product, tOut: tIn });
}

export function setPurpose(input: ChamberInput, purpose: PurposeId): void {
  const before = purposeIn(input);
  const storedT = input.mode === 'storage' ? input.products[0]?.tOut : undefined;
  const wasForTreatment = input.mode === 'freezing' || before === 'blastChill';
  // Goods that are cooled end above their freezing point: not in a store for frozen ones.
  const onlyStores = purpose === 'frozen' || (wasForTreatment && purpose !== 'auto' && purpose !== 'none');
  choose(input, () => {
    applyMode(input, PURPOSE_MODE[purpose] ?? (onlyStores ? 'storage' : input.mode));
    setCoolerPurpose(input, purpose);
  });
  // The goods of a room without cold still say how cold it was.
  if (before === 'none' && purpose === 'auto' && storedT !== undefined) {
    setAir(input, { ...usualAir(input, storedT), tRoom: storedT });
  }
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
  const item = catalogByKey.get(key);
  const replace = () => {
    const [old = productLoad(key), ...others] = input.products;
    const { respiration: _, respirationCurve: _curve, ...handling } = old;
    const { storedMass, mass, tIn } = handling;
    // Where the room keeps its air, only the goods say whether they are frozen.
    const tOut = item?.regime?.t ?? item?.frozenT ?? COOLED_T;
    input.products = [{ ...handling, ...productLoad(key, { storedMass, mass, tIn, tOut }) }, ...others];
  };
  choose(input, replace, !productRegime(item, input));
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

/** What the catalogue knows of the product of a room. */
export function productOf({ products }: ChamberInput): CatalogProduct | undefined {
  return catalogByKey.get(products[0]?.key ?? '');
}

/** Makes a choice; air and goods follow. Typed air `mayStay` in the range of the purpose. */
function choose(input: ChamberInput, choice: () => void, mayStay = true): void {
  const old = copyRecord(input);
  choice();
  letStockWait(input, old);
  followWork(input, old);
  const { room } = input;
  const { tRoom, rhRoom } = room;
  const purpose = purposeIn(input);
  const usual = old.keptAir ?? usualAir(old);
  const isTyped = tRoom !== usual.tRoom || rhRoom !== usual.rhRoom;
  const suits = purpose === 'none' ? tRoom >= PLAIN_MIN_T : inPurposeRange(purposeOf(purpose), tRoom);
  const isSameUsual = isEqualRecord(usualAir(old), usualAir(input));
  delete input.keptAir;
  if (!suits || !mayStay || !(isTyped || isSameUsual || KEEPING_AIR.includes(purpose))) {
    Object.assign(room, usualAir(input, isTyped ? tRoom : USUAL_T));
  } else if (!isTyped) input.keptAir = { tRoom, rhRoom };
  followRoom(input, old);
}

/** Layout and tonnes wait while goods only pass through the room, tonnes also while they are only cooled in it. */
function letStockWait(input: ChamberInput, old: ChamberInput): void {
  const [passed, passes] = [old, input].map((one) => PASSING.includes(purposeIn(one)));
  const [held, holds] = [old, input].map(holdsStock);
  const { storage, waitingStorage } = input;
  if (passes && storage && purposeIn(old) !== purposeIn(input)) {
    dropLayout(input);
    input.waitingStorage = storage;
  } else if (!passes && waitingStorage) {
    input.storage ??= waitingStorage;
    delete input.waitingStorage;
  }
  if (holds === held && (passed || !passes)) return;
  for (const product of input.products) {
    if (holds) {
      product.storedMass ||= product.waitingMass ?? USUAL_KG;
      delete product.waitingMass;
    } else if (held || product.storedMass > 0) {
      product.waitingMass = product.storedMass;
      product.storedMass = 0;
    }
  }
}

function holdsStock(input: ChamberInput): boolean {
  return !PASSING.includes(purposeIn(input)) && !(storesGoods(input) && input.mode === 'cooling');
}

function setAir(input: ChamberInput, air: Partial<RoomAir>): void {
  const old = copyRecord(input);
  delete input.keptAir;
  Object.assign(input.room, air);
  followRoom(input, old, false);
}

/**
 * The air of the product, or else of the purpose. In a room "by temperature" its temperature says whether goods are
 * frozen: `t` is the one that was typed.
 */
function usualAir(input: ChamberInput, t = USUAL_T): RoomAir {
  const product = productOf(input);
  const regime = productRegime(product, { ...input, room: { ...input.room, tRoom: t } });
  const purpose = purposeIn(input);
  const air = regime
    ? regimeAir(regime, input)
    : purposeAir(purpose === 'auto' && input.mode === 'freezing' ? 'blastFreeze' : purpose, product);
  return { tRoom: USUAL_T, rhRoom: USUAL_RH, ...air };
}

/** The set point of a regime; or what its product bears as well, where the room is made for less. */
export function regimeAir(regime: StorageRegime, input: ChamberInput): { tRoom: number; rhRoom?: number } {
  const { rh, max } = regime;
  const t = regimeT(regime);
  const nearest = clamp(t, ...(purposeOf(purposeIn(input)).t ?? [t, t]));
  const tRoom = regimeMatches(regime, nearest, rh ?? 0) ? nearest : t;
  return { tRoom, ...(!max && rh && { rhRoom: rh }) };
}

function purposeAir(purpose: PurposeId, product: CatalogProduct | undefined): Partial<RoomAir> {
  if (purpose === 'none') return PLAIN_AIR;
  const row = purposeOf(purpose);
  if (purpose === 'blastChill' && product && isSpoiledByFrost(product)) {
    // The usual air would freeze them.
    const { t = COOLED_T, rh } = product.regime ?? {};
    return { tRoom: Math.min(t, row.t![1]), ...(rh && { rhRoom: rh }) };
  }
  const rhRoom = purposeRh(row);
  return { ...(row.tTyp && { tRoom: row.tTyp }), ...(rhRoom && { rhRoom }) };
}

/**
 * Lets goods and packaging follow a room that was `old`. After a choice a typed end stays only where goods are treated,
 * and a typed arrival only where it is no colder than the store.
 */
function followRoom(input: ChamberInput, old: ChamberInput, isChoice = true): void {
  const { mode } = input;
  for (const [i, product] of input.products.entries()) {
    const was = old.products[i] ?? product;
    const followsAir = mode === 'storage' && was.tOut === old.room.tRoom;
    const isTreated = mode !== 'storage' && was.tOut < product.tFreeze === (mode === 'freezing');
    const isTypedEnd = purposeIn(old) !== 'none' && was.tOut !== usualEnd(old, was);
    const endStays = isTypedEnd && (isChoice ? isTreated : !followsAir);
    // What has only followed the air goes on with it. Ice cream is never fresh.
    const isFrozenByAir = followsAir && catalogByKey.get(was.key)?.regime !== undefined;
    const goods = isChoice ? product : { ...was, ...(isFrozenByAir && { tOut: was.tFreeze }) };
    if (purposeIn(input) !== 'none') product.tOut = endStays ? was.tOut : usualEnd(input, goods);

    const isNew = i >= old.products.length;
    const typed = isNew || was.tIn === usualArrival(old, was) ? was.waitingTIn : was.tIn;
    // Who lets goods freeze in a store, or thaw in a workshop, does so at another temperature, too.
    const [endsFrozen, isFrosty] = [was.tOut, old.room.tRoom].map((t) => t < was.tFreeze);
    const isMeant = endsFrozen === isFrosty && !arrivesFit(was, mode);
    delete product.waitingTIn;
    product.tIn = usualArrival(input, product);
    if (typed === undefined) continue;
    const fits = arrivesFit({ ...product, tIn: typed }, mode);
    if (isChoice ? fits && typed >= product.tOut : fits || isMeant) {
      if (typed === product.tIn) keepAsTyped(input, 'tIn');
      product.tIn = typed;
    } else product.waitingTIn = typed;
  }
  const [first, firstWas] = [input.products[0], old.products[0]];
  for (const [i, packaging] of input.packaging.entries()) {
    for (const t of ['tIn', 'tOut'] as const) {
      if (first && old.packaging[i]?.[t] === firstWas?.[t]) packaging[t] = first[t];
    }
  }
}

function arrivesFit(product: ProductLoad, mode: ProductMode): boolean {
  return fitArrival(product, mode) === product.tIn;
}

/**
 * Stored goods end at the air of their room, but fresh ones do not freeze there. Frozen ones pass through a dispatch room
 * as they are.
 */
function usualEnd(input: ChamberInput, product: ProductLoad): number {
  const { key, tOut, tFreeze } = product;
  if (input.mode === 'freezing') return FROZEN_THROUGH_T;
  if (input.mode === 'cooling') return Math.max(COOLED_T, catalogByKey.get(key)?.regime?.t ?? COOLED_T);
  if (purposeIn(input) === 'dispatch' && tOut < tFreeze) return Math.max(FROZEN_THROUGH_T, tOut);
  return isFreshBelowFreezing(product, input) ? tFreeze : input.room.tRoom;
}
