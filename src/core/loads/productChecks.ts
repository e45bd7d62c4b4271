// What is wrong with the goods of a room: their temperatures, the time they are given, and how many they are.
import { purposeOf } from '../coolers/purposes.ts';
import { catalogByKey, isSpoiledByFrost } from '../data/catalog.ts';
import type { ChamberInput, ProductLoad, ProductMode } from '../records.ts';
import { type Remark, remark } from '../remark.ts';
import { purposeIn, storesGoods } from '../room/purpose.ts';
import { isFreshBelowFreezing } from '../room/regime.ts';
import { roomVolume } from '../room/roof.ts';
import { stackedDensity } from '../storage/loading.ts';
import { storageLayout } from '../storage/storage.ts';
import { decimalText, fixed, num, roundTo, sumOf, TOLERANCE } from '../text/numbers.ts';
import { phamFreezingTime } from './freezing.ts';
import { processHours } from './product.ts';

type ProductCheck = (product: ProductLoad, input: ChamberInput) => Remark | undefined;

/** What is asked about a product, by what happens to it here. */
const CHECKS: Readonly<Record<ProductMode, readonly ProductCheck[]>> = {
  storage: [checkStorage, checkTakenForFrozen, checkHot, checkFreezingStore],
  cooling: [checkChilling, checkChillingAir, checkBatches],
  freezing: [checkBatches, checkFreezing, checkPartlyFrozen],
};

export function checkProducts(input: ChamberInput): Remark[] {
  const found = input.products.flatMap((product) => CHECKS[input.mode].map((check) => check(product, input)));
  return [...found, checkMass(input)].filter((one) => one !== undefined);
}

// ---------------------------------------------------------------- storage

/** Stored goods end no further from the temperature of the air, K. */
const STORED_WITHIN_K = 2;
/** Fruit comes from the field no warmer than this, °C. What is hotter comes from the slaughter or the kitchen. */
const HOT_T = 32;

/** Stored goods take the temperature of the air, unless they leave before they have warmed up. */
function checkStorage(product: ProductLoad, input: ChamberInput): Remark | undefined {
  const { name, tIn, tOut, tFreeze } = product;
  const { tRoom } = input.room;
  if (!storesGoods(input) || (tIn < tOut && tOut < tRoom)) return undefined;
  if (Math.abs(tOut - tRoom) <= STORED_WITHIN_K + TOLERANCE) return undefined;
  if (tOut === tFreeze && isFreshBelowFreezing(product, input)) return undefined;
  const text = `${name}: конечная температура ${decimalText(tOut)} °C, а воздух в камере ${decimalText(tRoom)} °C. При хранении продукт принимает температуру воздуха: проверьте одну из них.`;
  return remark('storedAtOtherT', text);
}

/** Below their freezing point goods count as frozen, and as frozen before they came: fresh ones would get no cold. */
function checkTakenForFrozen(product: ProductLoad, input: ChamberInput): Remark | undefined {
  const { name, tIn, tOut, tFreeze } = product;
  if (tIn !== tOut || tOut >= tFreeze || !isFreshBelowFreezing(product, input)) return undefined;
  const t = decimalText(tFreeze);
  const text = `${name}: конечная температура ${decimalText(tOut)} °C ниже точки замерзания ${t} °C. Расчёт считает, что продукт приходит уже замороженным, и холода на его охлаждение не даёт. Если он приходит свежим, задайте конечную t ${t} °C, а после неё t поступающей продукции.`;
  return remark('takenForFrozen', text);
}

/** A store is given a whole day to cool its goods: too long for hot ones. */
function checkHot({ name, tIn }: ProductLoad): Remark | undefined {
  if (tIn <= HOT_T + TOLERANCE) return undefined;
  const text = `${name}: поступает при ${decimalText(tIn)} °C, а обработка — «Хранение». Если продукт охлаждают здесь, выберите «Охлаждение», если раньше — проверьте t поступающей продукции.`;
  return remark('hotArrival', text);
}

function checkFreezingStore(product: ProductLoad, input: ChamberInput): Remark | undefined {
  const { name, tIn, tOut, tFreeze } = product;
  if (tIn <= tFreeze || tOut >= tFreeze) return undefined;
  const fresh = isFreshBelowFreezing(product, input)
    ? ` Если он остаётся свежим, задайте конечную t ${decimalText(tFreeze)} °C.`
    : '';
  const text = `${name} поступает при ${decimalText(tIn)} °C и замерзает в камере хранения: если он приходит замороженным, укажите t поступления (обычно −18 °C), если его нужно заморозить — обработка «Шоковая заморозка».${fresh}`;
  return remark('freezesInStore', text);
}

// ---------------------------------------------------------------- cooling and freezing

/** No blast chiller, and no other room, is made for goods that it cools by no more than this, K. */
const CHILLED_ALREADY_K = { blast: 5, other: 1 };

/** Goods to be chilled come warm. While nobody has typed how warm, coolers would be chosen for next to nothing. */
function checkChilling({ name, tIn, tOut }: ProductLoad, input: ChamberInput): Remark | undefined {
  const isBlast = purposeIn(input) === 'blastChill';
  const leastK = CHILLED_ALREADY_K[isBlast ? 'blast' : 'other'];
  if (tIn < tOut || tIn - tOut > leastK + TOLERANCE) return undefined;
  const text = `${name}: ${isBlast ? 'в камеру шокового охлаждения' : 'на охлаждение'} поступает при ${decimalText(tIn)} °C и уходит при ${decimalText(tOut)} °C — охлаждать почти нечего. Проверьте t поступающей продукции: у ягод и овощей с поля 20–25 °C, у парного мяса около 38 °C, у горячих блюд 70 °C, и холода нужно в разы больше.`;
  return remark('littleToChill', text);
}

/** Air that chills is colder than the goods end, and spoils none of them: meat bears the air of blast chillers. */
function checkChillingAir(
  { key, name, tOut, tFreeze }: ProductLoad,
  { room: { tRoom } }: ChamberInput,
): Remark | undefined {
  const item = catalogByKey.get(key);
  const coldest = item && isSpoiledByFrost(item) ? tFreeze : purposeOf('blastChill').t![0];
  const air = `${name}: конечная температура ${decimalText(tOut)} °C, а воздух в камере ${decimalText(tRoom)} °C`;
  if (tRoom > tOut + TOLERANCE) {
    return remark('airTooWarmToChill', `${air}: до неё продукт здесь не охладится. Проверьте одну из них.`);
  }
  if (tRoom >= coldest - TOLERANCE) return undefined;
  const text = `${air}: такой воздух продукт подморозит. Поставьте не ниже ${decimalText(coldest)} °C или смените назначение камеры.`;
  return remark('airTooColdToChill', text);
}

/** The loads count every entered batch, also those that no day has time for. */
function checkBatches(product: ProductLoad): Remark | undefined {
  const { name, batchesPerDay = 1 } = product;
  const each = processHours(product);
  const hours = batchesPerDay * each;
  if (batchesPerDay <= 1 || hours <= 24 + TOLERANCE) return undefined;
  const text = `Партий в сутки ${decimalText(batchesPerDay)} по ${decimalText(each)} ч — вместе ${num(hours, 1)} ч (${name}). Проверьте число партий и время: холод считается на все партии, а в сутки успеет меньше.`;
  return remark('batchesPerDay', text);
}

/** Whether the product freezes at all, and within the hours that the batch has. */
function checkFreezing(product: ProductLoad, { room: { tRoom } }: ChamberInput): Remark | undefined {
  const { name, tIn, tOut, processHours: given = 24 } = product;
  if (tIn < tOut) return undefined;
  const time = phamFreezingTime(product, tRoom);
  if (!time) {
    const text = `Воздух ${decimalText(tRoom)} °C не обеспечивает заморозку ${name} до ${decimalText(tOut)} °C в центре.`;
    return remark('airDoesNotFreeze', text);
  }
  if (time.hours <= 1.05 * given) return undefined;
  const text = `По методу Pham заморозка займёт ≈ ${fixed(time.hours, 1)} ч, а задано ${decimalText(given)} ч: увеличьте время, снизьте температуру воздуха или толщину продукта.`;
  return remark('freezesSlowly', text);
}

/** No frozen food has a larger heat capacity, kJ/(kg·K). */
const MOST_FROZEN_CP = 3;
/** Share of the water that may freeze on the way without a word. */
const LEAST_SHARE = 0.1;

/**
 * Below the freezing point the balance counts no latent heat, though about tFreeze/t of the water is not frozen yet
 * (Raoult).
 */
function checkPartlyFrozen(product: ProductLoad): Remark | undefined {
  const { key, name, tIn, tOut, tFreeze, cpBelow, latent } = product;
  if (tFreeze >= 0 || tIn > tFreeze || cpBelow > MOST_FROZEN_CP) return undefined;
  const share = tFreeze / tIn - tFreeze / tOut;
  if (share < LEAST_SHARE) return undefined;
  const own = catalogByKey.get(key)?.cpBelow ?? cpBelow;
  const cp = roundTo(own + (latent * share) / (tIn - tOut), 0.1);
  if (cpBelow >= cp - TOLERANCE) return undefined; // as it was advised
  const text = `${name}: поступает при ${decimalText(tIn)} °C, когда замёрзла ещё не вся вода, а ниже точки замерзания расчёт скрытой теплоты не считает. Задайте «cp после замерзания» ${num(cp, 1)} кДж/(кг·К): в ней будет и она.`;
  return remark('partlyFrozen', text);
}

// ---------------------------------------------------------------- how many

/** A typed mass this much above what the layout holds is no rounding any more. */
const OVER_CAPACITY = 1.05;

/** No room holds more than its layout, or than goods up to its ceiling. */
function checkMass(input: ChamberInput): Remark | undefined {
  const batch = input.mode === 'storage' ? undefined : checkVolume(input, 'В партии', 'mass');
  if (batch || !storesGoods(input)) return batch;
  const kg = sumOf(input.products.map(({ storedMass }) => storedMass));
  const capacity = input.storage?.massManual ? storageLayout(input)!.capacityKg : Infinity;
  if (kg > OVER_CAPACITY * capacity) {
    const text = `На хранении ${num(kg)} кг, а по расстановке в камеру входит ${num(capacity)} кг. Проверьте массу или способ хранения.`;
    return remark('massOverPlaces', text);
  }
  const excess = checkVolume(input, 'На хранении', 'storedMass');
  if (excess || input.mode !== 'storage') return excess;
  const daily = sumOf(input.products.map(({ mass }) => mass));
  if (kg <= 0 || daily <= OVER_CAPACITY * kg) return undefined;
  const text = `За сутки поступает ${num(daily)} кг, а на хранении всего ${num(kg)} кг: столько в камеру не войдёт. Проверьте суточное поступление, по нему считается холод.`;
  return remark('dailyOverStored', text);
}

function checkVolume(input: ChamberInput, what: string, field: 'mass' | 'storedMass'): Remark | undefined {
  const kg = sumOf(input.products.map((one) => one[field]));
  const needed = sumOf(input.products.map((one) => one[field] / stackedDensity(one)));
  const volume = roomVolume(input);
  if (needed <= volume + TOLERANCE) return undefined;
  const text = `${what} ${num(kg)} кг: столько продукта занимает не меньше ${num(needed, 1)} м³, а объём камеры ${num(volume, 1)} м³. Проверьте массу.`;
  return remark('massOverVolume', text);
}
