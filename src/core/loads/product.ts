// Heat of the goods and their packaging: what is taken out of them, and what they take from the room when
// they arrive colder than they leave.
import { purposeOf } from '../coolers/purposes.ts';
import { catalogByKey, isSpoiledByFrost } from '../data/catalog.ts';
import type { ChamberInput, PackagingLoad, ProductLoad } from '../records.ts';
import { purposeIn, storesGoods } from '../room/purpose.ts';
import { productRegime } from '../room/regime.ts';
import { roomVolume } from '../room/roof.ts';
import { stackedDensity } from '../storage/loading.ts';
import { storageLayout } from '../storage/storage.ts';
import { decimalText, fixed, num, roundTo, sumOf, TOLERANCE } from '../text/numbers.ts';
import { batchesADayText, phamFreezingTime } from './freezing.ts';
import { type CalcContext, type CalcStep, creditItem, type LoadItem, SEC_PER_DAY } from './items.ts';

/** Heat that 1 kg gives off while it cools from `t1` to `t2`, kJ; 0 when it does not cool. */
export function productEnthalpyDrop(p: ProductLoad, t1: number, t2: number): number {
  if (t1 <= t2) return 0;
  if (t2 >= p.tFreeze) return p.cpAbove * (t1 - t2);
  if (t1 <= p.tFreeze) return p.cpBelow * (t1 - t2);
  return p.cpAbove * (t1 - p.tFreeze) + p.latent + p.cpBelow * (p.tFreeze - t2);
}

/** Stored goods end no further from the temperature of the air, K. */
const STORED_WITHIN_K = 2;
/** Onions, cabbage and meat stay fresh in air that is colder than their freezing point by no more than this, K. */
const FRESH_BELOW_FREEZING_K = 3;
/** No blast chiller, and no other room, is made for goods that it cools by no more than this, K. */
const CHILLED_ALREADY_K = { blast: 5, other: 1 };
/** Fruit comes from the field no warmer than this, °C. What is hotter comes from the slaughter or the kitchen. */
const HOT_T = 32;

/** What is cooled, frozen or warmed: a product or its packaging. */
interface Goods {
  label: string;
  mass: number;
  /** Heat given off by 1 kg, kJ; negative when it warms. */
  dh: number;
  /** The product that sets the pace: its own, or that which the packaging holds. */
  pace: ProductLoad | undefined;
}

export function product(input: ChamberInput, ctx: CalcContext): LoadItem {
  const modern = ctx.method === 'modern';
  const steps: CalcStep[] = [];
  const notes: string[] = [];
  let kw = 0;
  let peakKw = 0;

  const count = (goods: Goods) => {
    const { daily, worst } = rates(goods, input, ctx);
    const { label, mass, dh, pace } = goods;
    peakKw += worst;
    if (input.mode === 'storage') {
      kw += daily;
      const formula = `G·Δh/86400 = ${decimalText(mass)} · ${fixed(dh, 1)} / 86400`;
      steps.push({ label, formula, value: daily, unit: 'кВт' });
      return;
    }
    // The table method has no peak: it counts the batch as if it were cooled all day.
    kw += modern ? daily : worst;
    const hours = processHours(pace);
    const formula = `M·Δh/(τ·3600) = ${decimalText(mass)} · ${fixed(dh, 1)} / (${decimalText(hours)}·3600)`;
    steps.push({ label: `${label}: при обработке`, formula, value: worst, unit: 'кВт' });
    if (modern) steps.push(dailyBatchesStep(goods, daily, input));
  };

  for (const p of input.products) {
    checkStorage(p, input, ctx);
    checkTakenForFrozen(p, input, ctx);
    checkHot(p, input, ctx);
    checkChilling(p, input, ctx);
    checkChillingAir(p, input, ctx);
    const excess = excessBatches(p, input);
    if (excess) ctx.warnings.push({ area: 'product', text: excess });
    if (modern && p.tIn < p.tOut) {
      notes.push(
        `${p.name}: поступает холоднее камеры (${decimalText(p.tIn)} °C) — см. отрицательную статью «${COLD_TITLE}».`,
      );
      continue;
    }
    const dh = productEnthalpyDrop(p, p.tIn, p.tOut);
    steps.push({ label: `Δh ${p.name}`, formula: dhFormula(p), value: dh, unit: 'кДж/кг' });
    count({ label: p.name, mass: p.mass, dh, pace: p });
    if (input.mode === 'freezing') {
      checkFreezing(p, input.room.tRoom, { steps, notes }, ctx);
      checkPartlyFrozen(p, ctx);
    } else if (input.mode === 'storage' && p.tIn > p.tFreeze && p.tOut < p.tFreeze) {
      const fresh = isFreshBelowFreezing(p, input)
        ? ` Если он остаётся свежим, задайте конечную t ${decimalText(p.tFreeze)} °C.`
        : '';
      ctx.warnings.push({
        area: 'product',
        text: `${p.name} поступает при ${decimalText(p.tIn)} °C и замерзает в камере хранения: если он приходит замороженным, укажите t поступления (обычно −18 °C), если его нужно заморозить — обработка «Шоковая заморозка».${fresh}`,
      });
    }
  }
  const excess = excessMass(input);
  if (excess) ctx.warnings.push({ area: 'product', text: excess });
  for (const packaging of input.packaging) {
    if (modern && packaging.tIn < packaging.tOut) continue;
    count(packagingGoods(packaging, Math.max(0, packagingHeat(packaging)), input));
  }
  return { id: 'product', title: 'Термообработка продукта и тары', kw, peakKw, enabled: true, steps, notes };
}

const COLD_TITLE = 'Отогрев холодного продукта и тары';

export function coldProduct(input: ChamberInput, ctx: CalcContext): LoadItem | undefined {
  if (ctx.method !== 'modern') return undefined;
  const steps: CalcStep[] = [];
  let kw = 0;

  const count = (goods: Goods, formula: string) => {
    const { label, mass, dh, pace } = goods;
    const { daily, worst } = rates(goods, input, ctx);
    kw += daily;
    steps.push({ label: `Δh ${label}`, formula, value: dh, unit: 'кДж/кг' });
    const massTimesHeat = `${decimalText(mass)} · (${fixed(dh, 1)})`;
    if (input.mode === 'storage') {
      const hours = ctx.ops.productInflowHours;
      steps.push(
        {
          label: `${label}: среднесуточно`,
          formula: `G·Δh/86400 = ${massTimesHeat} / 86400`,
          value: daily,
          unit: 'кВт',
        },
        {
          label: `${label}: в часы поступления (${decimalText(hours)} ч), в пик не входит`,
          formula: `G·Δh/(${decimalText(hours)}·3600)`,
          value: worst,
          unit: 'кВт',
        },
      );
      return;
    }
    steps.push(
      {
        label: `${label}: при обработке партии, в пик не входит`,
        formula: `M·Δh/(τ·3600) = ${massTimesHeat} / (${decimalText(processHours(pace))}·3600)`,
        value: worst,
        unit: 'кВт',
      },
      dailyBatchesStep(goods, daily, input),
    );
  };

  for (const p of input.products) {
    if (p.tIn >= p.tOut) continue;
    count(
      { label: p.name, mass: p.mass, dh: -productEnthalpyDrop(p, p.tOut, p.tIn), pace: p },
      warmFormula(p),
    );
  }
  for (const packaging of input.packaging) {
    if (packaging.tIn >= packaging.tOut) continue;
    const { cp, tIn, tOut } = packaging;
    count(
      packagingGoods(packaging, packagingHeat(packaging), input),
      `cp·(tн − tк) = ${decimalText(cp)}·(${decimalText(tIn)} − ${decimalText(tOut)})`,
    );
  }
  if (steps.length === 0) return undefined;
  const note =
    'Продукт поступает холоднее камеры и, прогреваясь до конечной температуры, забирает тепло её воздуха. Конечная температура — та, до которой продукт успевает прогреться, пока он в камере: если он уходит раньше, задайте её ниже температуры камеры.';
  return creditItem('coldProduct', COLD_TITLE, kw, steps, note);
}

/** Stored goods take the temperature of the air, unless they leave before they have warmed up. */
function checkStorage(product: ProductLoad, input: ChamberInput, ctx: CalcContext): void {
  const { name, tIn, tOut, tFreeze } = product;
  const { tRoom } = input.room;
  if (input.mode !== 'storage' || !storesGoods(input) || (tIn < tOut && tOut < tRoom)) return;
  if (Math.abs(tOut - tRoom) <= STORED_WITHIN_K + TOLERANCE) return;
  if (tOut === tFreeze && isFreshBelowFreezing(product, input)) return;
  ctx.warnings.push({
    area: 'product',
    text: `${name}: конечная температура ${decimalText(tOut)} °C, а воздух в камере ${decimalText(tRoom)} °C. При хранении продукт принимает температуру воздуха: проверьте одну из них.`,
  });
}

/**
 * Below their freezing point goods count as frozen, and as frozen before they came: cabbage at −1 °C would need no
 * cooling, whatever arrival was typed at 0 °C.
 */
function checkTakenForFrozen(product: ProductLoad, input: ChamberInput, ctx: CalcContext): void {
  const { name, tIn, tOut, tFreeze } = product;
  if (tIn !== tOut || tOut >= tFreeze || !isFreshBelowFreezing(product, input)) return;
  const t = decimalText(tFreeze);
  ctx.warnings.push({
    area: 'product',
    text: `${name}: конечная температура ${decimalText(tOut)} °C ниже точки замерзания ${t} °C. Расчёт считает, что продукт приходит уже замороженным, и холода на его охлаждение не даёт. Если он приходит свежим, задайте конечную t ${t} °C, а после неё t поступающей продукции.`,
  });
}

function isFreshBelowFreezing({ key, tFreeze }: ProductLoad, input: ChamberInput): boolean {
  const regime = input.mode === 'storage' ? productRegime(catalogByKey.get(key), input) : undefined;
  const below = tFreeze - input.room.tRoom;
  return regime !== undefined && !regime.max && below > 0 && below <= FRESH_BELOW_FREEZING_K + TOLERANCE;
}

/** A store is given a whole day to cool its goods: too long for hot ones. */
function checkHot({ name, tIn }: ProductLoad, input: ChamberInput, ctx: CalcContext): void {
  if (input.mode !== 'storage' || purposeIn(input) === 'none' || tIn <= HOT_T + TOLERANCE) return;
  ctx.warnings.push({
    area: 'product',
    text: `${name}: поступает при ${decimalText(tIn)} °C, а обработка — «Хранение». Если продукт охлаждают здесь, выберите «Охлаждение», если раньше — проверьте t поступающей продукции.`,
  });
}

/** Goods to be chilled come warm. While nobody has typed how warm, coolers would be chosen for next to nothing. */
function checkChilling({ name, tIn, tOut }: ProductLoad, input: ChamberInput, ctx: CalcContext): void {
  if (input.mode !== 'cooling') return;
  const isBlast = purposeIn(input) === 'blastChill';
  const leastK = CHILLED_ALREADY_K[isBlast ? 'blast' : 'other'];
  if (tIn < tOut || tIn - tOut > leastK + TOLERANCE) return;
  ctx.warnings.push({
    area: 'product',
    text: `${name}: ${isBlast ? 'в камеру шокового охлаждения' : 'на охлаждение'} поступает при ${decimalText(tIn)} °C и уходит при ${decimalText(tOut)} °C — охлаждать почти нечего. Проверьте t поступающей продукции: у ягод и овощей с поля 20–25 °C, у парного мяса около 38 °C, у горячих блюд 70 °C, и холода нужно в разы больше.`,
  });
}

/** Air that chills is colder than the goods end, and spoils none of them: meat bears the air of blast chillers. */
function checkChillingAir(
  { key, name, tOut, tFreeze }: ProductLoad,
  input: ChamberInput,
  ctx: CalcContext,
): void {
  const { tRoom } = input.room;
  if (input.mode !== 'cooling') return;
  const item = catalogByKey.get(key);
  const coldest = item && isSpoiledByFrost(item) ? tFreeze : purposeOf('blastChill').t![0];
  const air = `${name}: конечная температура ${decimalText(tOut)} °C, а воздух в камере ${decimalText(tRoom)} °C`;
  if (tRoom > tOut + TOLERANCE) {
    ctx.warnings.push({
      area: 'product',
      text: `${air}: до неё продукт здесь не охладится. Проверьте одну из них.`,
    });
  } else if (tRoom < coldest - TOLERANCE) {
    ctx.warnings.push({
      area: 'product',
      text: `${air}: такой воздух продукт подморозит. Поставьте не ниже ${decimalText(coldest)} °C или смените назначение камеры.`,
    });
  }
}

/** The loads count every entered batch, also those that no day has time for. */
export function excessBatches(p: ProductLoad, { mode }: ChamberInput): string | undefined {
  const hours = batches(p) * processHours(p);
  if (mode === 'storage' || batches(p) <= 1 || hours <= 24 + TOLERANCE) return undefined;
  return `Партий в сутки ${decimalText(batches(p))} по ${decimalText(processHours(p))} ч — вместе ${num(hours, 1)} ч (${p.name}). Проверьте число партий и время: холод считается на все партии, а в сутки успеет меньше.`;
}

/** A typed mass this much above what the layout holds is no rounding any more. */
const OVER_CAPACITY = 1.05;

/**
 * No room holds more than its layout, or than goods up to its ceiling. A small room begins with the mass of the one it
 * was copied from.
 */
export function excessMass(input: ChamberInput): string | undefined {
  if (input.mode !== 'storage') return excessVolume(input, 'В партии', 'mass');
  if (!storesGoods(input)) return undefined;
  const kg = sumOf(input.products.map(({ storedMass }) => storedMass));
  const capacity = input.storage?.massManual ? storageLayout(input)!.capacityKg : Infinity;
  if (kg > OVER_CAPACITY * capacity) {
    return `На хранении ${num(kg)} кг, а по расстановке в камеру входит ${num(capacity)} кг. Проверьте массу или способ хранения.`;
  }
  const excess = excessVolume(input, 'На хранении', 'storedMass');
  if (excess) return excess;
  const daily = sumOf(input.products.map(({ mass }) => mass));
  return kg > 0 && daily > OVER_CAPACITY * kg
    ? `За сутки поступает ${num(daily)} кг, а на хранении всего ${num(kg)} кг: столько в камеру не войдёт. Проверьте суточное поступление, по нему считается холод.`
    : undefined;
}

function excessVolume(input: ChamberInput, what: string, field: 'mass' | 'storedMass'): string | undefined {
  const kg = sumOf(input.products.map((one) => one[field]));
  const needed = sumOf(input.products.map((one) => one[field] / stackedDensity(one)));
  const volume = roomVolume(input);
  if (needed <= volume + TOLERANCE) return undefined;
  return `${what} ${num(kg)} кг: столько продукта занимает не меньше ${num(needed, 1)} м³, а объём камеры ${num(volume, 1)} м³. Проверьте массу.`;
}

/** Heat flow as a mean of the day, and while the goods arrive or are processed, kW. */
function rates({ mass, dh, pace }: Goods, input: ChamberInput, ctx: CalcContext) {
  if (input.mode === 'storage') {
    const daily = (mass * dh) / SEC_PER_DAY;
    return { daily, worst: (daily * 24) / ctx.ops.productInflowHours };
  }
  return {
    daily: (mass * batches(pace) * dh) / SEC_PER_DAY,
    worst: (mass * dh) / (processHours(pace) * 3600),
  };
}

function processHours(pace: ProductLoad | undefined): number {
  return Math.max(0.1, pace?.processHours ?? 24);
}

function batches(pace: ProductLoad | undefined): number {
  return pace?.batchesPerDay ?? 1;
}

function dailyBatchesStep({ label, pace }: Goods, value: number, input: ChamberInput): CalcStep {
  const formula = `M·n·Δh/86400, n = ${batchesADayText(pace, input)}`;
  return { label: `${label}: среднесуточно`, formula, value, unit: 'кВт' };
}

function packagingHeat({ cp, tIn, tOut }: PackagingLoad): number {
  return cp * (tIn - tOut);
}

function packagingGoods({ material, mass }: PackagingLoad, dh: number, input: ChamberInput): Goods {
  return { label: `Тара: ${material}`, mass, dh, pace: input.products[0] };
}

/** Whether the product freezes at all, and within the hours that the batch has. */
function checkFreezing(
  p: ProductLoad,
  tRoom: number,
  item: { steps: CalcStep[]; notes: string[] },
  ctx: CalcContext,
): void {
  if (p.tOut > p.tFreeze) {
    item.notes.push(
      `${p.name}: конечная температура ${decimalText(p.tOut)} °C выше точки замерзания ${decimalText(p.tFreeze)} °C — продукт не замораживается.`,
    );
  }
  const time = phamFreezingTime(p, tRoom);
  if (!time) {
    ctx.warnings.push({
      area: 'product',
      text: `Воздух ${decimalText(tRoom)} °C не обеспечивает заморозку ${p.name} до ${decimalText(p.tOut)} °C в центре.`,
    });
    return;
  }
  item.steps.push(...time.steps);
  const given = p.processHours ?? 24;
  if (time.hours > 1.05 * given) {
    ctx.warnings.push({
      area: 'product',
      text: `По методу Pham заморозка займёт ≈ ${fixed(time.hours, 1)} ч, а задано ${decimalText(given)} ч: увеличьте время, снизьте температуру воздуха или толщину продукта.`,
    });
  }
}

/** No frozen food has a larger heat capacity, kJ/(kg·K). */
const MOST_FROZEN_CP = 3;
/** Share of the water that may freeze on the way without a word. */
const LEAST_SHARE = 0.1;

/**
 * Ice cream comes from its freezer at -5 °C, and a good part of its water hardens later. What is not frozen yet is
 * about tFreeze/t of the water (Raoult); below the freezing point the balance counts no latent heat.
 */
function checkPartlyFrozen(
  { key, name, tIn, tOut, tFreeze, cpBelow, latent }: ProductLoad,
  ctx: CalcContext,
): void {
  if (tFreeze >= 0 || tIn > tFreeze || cpBelow > MOST_FROZEN_CP) return;
  const share = tFreeze / tIn - tFreeze / tOut;
  if (share < LEAST_SHARE) return;
  const own = catalogByKey.get(key)?.cpBelow ?? cpBelow;
  const cp = roundTo(own + (latent * share) / (tIn - tOut), 0.1);
  if (cpBelow >= cp - TOLERANCE) return; // as it was advised
  ctx.warnings.push({
    area: 'product',
    text: `${name}: поступает при ${decimalText(tIn)} °C, когда замёрзла ещё не вся вода, а ниже точки замерзания расчёт скрытой теплоты не считает. Задайте «cp после замерзания» ${num(cp, 1)} кДж/(кг·К): в ней будет и она.`,
  });
}

function dhFormula({ tIn, tOut, tFreeze, cpAbove, cpBelow, latent }: ProductLoad): string {
  if (tOut >= tFreeze) return `cp·Δt = ${decimalText(cpAbove)}·(${decimalText(tIn)} − ${decimalText(tOut)})`;
  if (tIn <= tFreeze)
    return `cp,зам·Δt = ${decimalText(cpBelow)}·(${decimalText(tIn)} − ${decimalText(tOut)})`;
  const above = `${decimalText(cpAbove)}·${fixed(tIn - tFreeze, 1)}`;
  const below = `${decimalText(cpBelow)}·${fixed(tFreeze - tOut, 1)}`;
  return `cp·(${decimalText(tIn)} − ${decimalText(tFreeze)}) + L + cp,зам·(${decimalText(tFreeze)} − ${decimalText(tOut)}) = ${above} + ${decimalText(latent)} + ${below}`;
}

function warmFormula({ tIn, tOut, tFreeze, cpAbove, cpBelow, latent }: ProductLoad): string {
  if (tIn >= tFreeze)
    return `cp·(tн − tк) = ${decimalText(cpAbove)}·(${decimalText(tIn)} − ${decimalText(tOut)})`;
  if (tOut <= tFreeze)
    return `cp,зам·(tн − tк) = ${decimalText(cpBelow)}·(${decimalText(tIn)} − ${decimalText(tOut)})`;
  const below = `${decimalText(cpBelow)}·${fixed(tFreeze - tIn, 1)}`;
  const above = `${decimalText(cpAbove)}·${fixed(tOut - tFreeze, 1)}`;
  return `−[cp,зам·(tзам − tн) + L + cp·(tк − tзам)] = −[${below} + ${decimalText(latent)} + ${above}]`;
}
