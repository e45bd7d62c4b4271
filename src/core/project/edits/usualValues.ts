// What air, goods and work of a room are while nobody types anything else. It follows from what the room is for, how it
// treats its goods and which they are. Only rooms without cold and dispatch rooms (`KEEPING_AIR`) also keep air that they
// had before.
import { inPurposeRange, purposeOf, purposeRh } from '../../coolers/purposes.ts';
import { type CatalogProduct, catalogByKey, isSpoiledByFrost } from '../../data/catalog.ts';
import type { StorageRegime } from '../../data/storageRegime.ts';
import type {
  ChamberInput,
  ProductLoad,
  ProductMode,
  PurposeId,
  RoomAir,
  RoomUse,
  RoomWork,
} from '../../records.ts';
import { defaultInput, productLoad, USUAL_ARRIVAL_T } from '../../room/defaultInput.ts';
import { kindOfRoom, PASSING, purposeIn, storesGoods } from '../../room/purpose.ts';
import { isFreshBelowFreezing, productRegime, regimeMatches, regimeT } from '../../room/regime.ts';
import { clamp, roundTo } from '../../text/numbers.ts';

/** Goods count as frozen through at this temperature, °C. */
const FROZEN_THROUGH_T = -18;
/** Goods that are cooled end at this temperature, unless they are stored warmer, °C. */
const COOLED_T = 3;
/** Goods that are cooled or frozen arrive at least so much warmer than they leave, K. */
const PROCESS_MARGIN_K = 5;
/** Goods that a store cools arrive so much warmer than it is, K. */
const ARRIVAL_MARGIN_K = 3;
/** Purposes that keep whatever air is within their range. */
const KEEPING_AIR: readonly PurposeId[] = ['none', 'dispatch'];
/** Air of an office where there was a cold room. */
const PLAIN_AIR = { tRoom: 20, rhRoom: 50 };
/** Lowest temperature of a room without cold, °C. */
export const PLAIN_MIN_T = 10;
/** Time to treat a batch while nobody said it, h. */
const PROCESS_HOURS = { freezing: { processHours: 12 }, cooling: { processHours: 8 }, storage: {} };

/** What a new project begins with. */
const NEW = defaultInput();
const { tRoom: USUAL_T, rhRoom: USUAL_RH } = NEW.room;
const { storedMass: USUAL_KG } = productLoad('');
const { passesPerDay, secondsPerPass, openMinutesPerDay } = NEW.door;
const USUAL_WORK: RoomWork = {
  ...NEW.internal,
  passesPerDay,
  secondsPerPass,
  openMinutesPerDay,
  packaging: [],
  furtherProducts: [],
};

/** What the catalogue knows of the product of a room. */
export function productOf({ products }: ChamberInput): CatalogProduct | undefined {
  return catalogByKey.get(products[0]?.key ?? '');
}

// ---------------------------------------------------------------- air

/** The purpose that says which air a room needs. One "by temperature" that freezes its goods is a blast freezer. */
function airPurposeIn(input: ChamberInput): PurposeId {
  const purpose = purposeIn(input);
  return purpose === 'auto' && input.mode === 'freezing' ? 'blastFreeze' : purpose;
}

function suitsPurpose(purpose: PurposeId, tRoom: number): boolean {
  return purpose === 'none' ? tRoom >= PLAIN_MIN_T : inPurposeRange(purposeOf(purpose), tRoom);
}

/** Whether a room can have air that was typed for another use. */
export function suitsAir(input: ChamberInput, air: RoomAir, typedFor: RoomUse): boolean {
  const purpose = airPurposeIn(input);
  if (!suitsPurpose(purpose, air.tRoom)) return false;
  // Stores have one kind of air, rooms for people another. While no purpose is chosen, it may be for any of them.
  if (typedFor.purpose !== 'auto' && kindOfRoom(typedFor.purpose) !== kindOfRoom(purpose)) return false;
  const product = productOf(input);
  const regime = productRegime(product, { ...input, room: { ...input.room, ...air } });
  if (!regime || typedFor.goods === product?.key) return true;
  // Other goods have to bear it. Frozen ones bear any, and need no more than the usual.
  return !regime.max && regimeMatches(regime, air.tRoom, air.rhRoom);
}

/** The air of the product, or else of the purpose. A room that was made like another one has the air there. */
export function usualAir(input: ChamberInput): RoomAir {
  const purpose = airPurposeIn(input);
  const there: Partial<RoomAir> = input.like?.[sharedUse(input).air] ?? {};
  const { tRoom, rhRoom } = KEEPING_AIR.includes(purpose) ? input.room : there;
  if (tRoom !== undefined && rhRoom !== undefined && suitsPurpose(purpose, tRoom)) return { tRoom, rhRoom };
  const product = productOf(input);
  // In a store "by temperature" the one that was typed says whether goods are frozen.
  const { value = USUAL_T, use } = input.typed?.tRoom ?? {};
  const t = use && kindOfRoom(use.purpose) === 'store' ? value : USUAL_T;
  const regime = productRegime(product, { ...input, room: { ...input.room, tRoom: t } });
  const air = regime ? regimeAir(regime, input) : purposeAir(purpose, product);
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

export function purposeAir(purpose: PurposeId, product: CatalogProduct | undefined): Partial<RoomAir> {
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

// ---------------------------------------------------------------- goods

/**
 * What the layout of the goods says, where there is one. Goods only pass through some rooms, and those that a store only
 * cools are in it for a batch.
 */
export function usualMass(input: ChamberInput, { storedMass }: ProductLoad): number {
  if (PASSING.includes(purposeIn(input))) return 0;
  if (input.storage && !input.storage.massManual && storedMass > 0) return storedMass;
  if (storesGoods(input) && input.mode === 'cooling') return 0;
  return usualWork(input).storedMass ?? USUAL_KG;
}

/** How warm goods are stored. Below their freezing point, if like ice cream they are never fresh. */
export function storedT(key: string): number {
  const { regime, frozenT = USUAL_T } = catalogByKey.get(key) ?? {};
  return regime?.t ?? frozenT;
}

/**
 * Stored goods end at the air of their room, but fresh ones do not freeze there. Frozen ones pass through a dispatch room
 * as they are, and no goods that only pass through are cooled further than in their store.
 */
export function usualEnd(input: ChamberInput, product: ProductLoad): number {
  const { key, tIn, tOut, tFreeze } = product;
  const purpose = purposeIn(input);
  if (purpose === 'none') return tOut;
  if (input.mode === 'freezing') return FROZEN_THROUGH_T;
  if (input.mode === 'cooling') return Math.max(COOLED_T, storedT(key));
  if (purpose === 'dispatch' && tIn < tFreeze) return Math.max(FROZEN_THROUGH_T, tIn);
  if (isFreshBelowFreezing(product, input)) return tFreeze;
  const { tRoom } = input.room;
  return PASSING.includes(purpose) ? Math.max(tRoom, Math.min(tIn, storedT(key))) : tRoom;
}

/** Whether goods can leave as warm as somebody typed it for others. Stored ones end at the air of their room. */
export function suitsEnd(
  { mode }: ChamberInput,
  { key, tFreeze }: ProductLoad,
  tOut: number,
  typedFor = '',
): boolean {
  if (mode !== 'cooling') return mode === 'freezing' && tOut < tFreeze;
  // Only the goods for which it was typed are cooled further than in their store.
  return tOut >= tFreeze && (tOut >= storedT(key) || typedFor === key);
}

/** A room that was made like another one gets its goods as warm as somebody typed them there. */
export function usualArrival(input: ChamberInput, goods: ProductLoad): number {
  const t = storedT(goods.key);
  // Goods that are stored warm arrive warmer still: a store cools them.
  const isWarm = input.mode === 'storage' && storesGoods(input) && t > USUAL_ARRIVAL_T;
  const arrives = isWarm ? arrivalAt(t) : Math.max(t, USUAL_ARRIVAL_T);
  // Who lets goods leave colder than usual does not make them come colder.
  const tOut = Math.max(goods.tOut, usualEnd(input, { ...goods, tIn: t }));
  const usual = fitArrival({ ...goods, tIn: arrives, tOut }, input.mode);
  const { tIn = usual } = usualWork(input);
  return fitArrival({ ...goods, tIn: suitsArrival(input, goods, tIn) ? tIn : usual }, input.mode);
}

/** Whether goods can come as warm as somebody typed it, there or for others. */
export function suitsArrival(input: ChamberInput, goods: ProductLoad, tIn: number, typedFor = ''): boolean {
  // Only the goods for which it was typed come colder than their store.
  const isTooCold = storesGoods(input) && tIn < goods.tOut && typedFor !== goods.key;
  return !isTooCold && fitArrival({ ...goods, tIn }, input.mode) === tIn;
}

/** Goods to be treated arrive warmer than they leave, and no thawed ones come into a store for frozen goods. */
export function fitArrival({ tIn, tOut, tFreeze }: ProductLoad, mode: ProductMode): number {
  if (mode !== 'storage') {
    const floor = Math.max(tOut, tFreeze);
    return tIn <= floor ? roundTo(floor + PROCESS_MARGIN_K, 0.01) : tIn;
  }
  if (tOut < tFreeze) return tIn > tFreeze ? Math.max(tOut, FROZEN_THROUGH_T) : tIn;
  return tIn < tFreeze ? arrivalAt(tOut) : tIn;
}

function arrivalAt(tRoom: number): number {
  return roundTo(tRoom + ARRIVAL_MARGIN_K, 0.01);
}

// ---------------------------------------------------------------- work

/** People and machines, doors that stand open, fresh air: as in the last room for the same, or in a new project. */
export function usualWork(input: ChamberInput): RoomWork {
  const { like = {}, mode } = input;
  const { use, place } = sharedUse(input);
  // The first dispatch room takes over the people and forklifts of the stores.
  const ofPlace = like[place] ?? (place === 'dispatch' && like.store);
  return { ...USUAL_WORK, ...PROCESS_HOURS[mode], ...ofPlace, ...like[use] };
}

/** Rooms with one `use` are for the same; in those with one `place`, the same people and forklifts work. */
export function sharedUse(input: ChamberInput) {
  const { key = '' } = input.products[0] ?? {};
  const { usda, group = key } = catalogByKey.get(key) ?? {};
  const place = storesGoods(input) ? 'store' : purposeIn(input);
  return {
    place,
    // Fruit and vegetables are one kind of goods; meat, fish and milk are others.
    use: [place, input.mode, usda ? 'fresh' : group].join(' '),
    // The air of a store is for its goods alone.
    air: [kindOfRoom(airPurposeIn(input)), place === 'store' ? key : ''].join(' '),
  };
}
