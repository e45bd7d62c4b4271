// The air in which a product is stored, and whether a room has it.
import { type CatalogProduct, catalogByKey } from '../data/catalog.ts';
import type { StorageRegime } from '../data/storageRegime.ts';
import { TBAL } from '../data/tbal/tables.ts';
import type { ChamberInput, ProductLoad } from '../records.ts';
import { inRange, TOLERANCE } from '../text/numbers.ts';
import { purposeIn, storesGoods } from './purpose.ts';

/** Frozen goods are stored at this temperature or below, °C. */
const FROZEN_T = -18;
/** What a room for frozen goods is kept at, °C. */
export const FROZEN_ROOM_T = -20;
/** A room as cold as this stores frozen goods while nobody chose its purpose, °C. */
export const FROZEN_FROM_T = -10;
/** Fresh goods bear air that is colder than their freezing point by no more than this, K. */
const FRESH_BELOW_FREEZING_K = 3;

function frozenStorage(input: ChamberInput): boolean {
  const purpose = purposeIn(input);
  return purpose === 'frozen' || (purpose === 'auto' && input.room.tRoom <= FROZEN_FROM_T);
}

/** The regime of a product in this room; nothing where goods are treated or only pass through. */
export function productRegime(
  product: Pick<CatalogProduct, 'regime' | 'frozenT'> | undefined,
  input: ChamberInput,
): StorageRegime | undefined {
  if (!product || input.mode === 'freezing' || !storesGoods(input)) return undefined;
  const { regime, frozenT } = product;
  if (frozenT !== undefined && (frozenStorage(input) || !regime)) {
    return { t: frozenT, max: true, source: TBAL };
  }
  if (frozenStorage(input)) {
    const t = Math.min(FROZEN_T, regime?.t ?? FROZEN_T);
    return { t, max: true, source: 'как для замороженных продуктов' };
  }
  return regime && { ...regime };
}

/** The room temperature to set for a regime. */
export function regimeT(regime: StorageRegime): number {
  return regime.max ? Math.min(regime.t, FROZEN_ROOM_T) : regime.t;
}

/** Whether room air of `t` °C and `rh` per cent lies within the regime. */
export function regimeMatches(regime: StorageRegime, t: number, rh: number): boolean {
  if (regime.max) return inRange(t, [Number.NEGATIVE_INFINITY, regime.t]);
  if (!inRange(t, regime.range ?? [regime.t - 1, regime.t + 1])) return false;
  if (regime.rh === undefined) return true;
  return inRange(rh, regime.rhRange ?? [regime.rh - 5, regime.rh + 5]);
}

/** Whether goods stay fresh in air that is colder than their freezing point: onions at −2 °C. */
export function isFreshBelowFreezing(
  { key, tFreeze }: Pick<ProductLoad, 'key' | 'tFreeze'>,
  input: ChamberInput,
): boolean {
  const isStoredFresh = catalogByKey.get(key)?.regime !== undefined && !frozenStorage(input);
  const below = tFreeze - input.room.tRoom;
  return isStoredFresh && below > 0 && below <= FRESH_BELOW_FREEZING_K + TOLERANCE;
}

/** The air below which goods count as frozen, °C. What ends below its freezing point is frozen for the balance. */
export function frozenBelowT(
  product: Pick<ProductLoad, 'key' | 'tFreeze'> & { tOut?: number },
  input: ChamberInput,
): number {
  const { tFreeze, tOut = tFreeze } = product;
  const isFresh = tOut >= tFreeze && isFreshBelowFreezing(product, input);
  return isFresh ? input.room.tRoom : tFreeze;
}
