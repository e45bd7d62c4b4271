// Heat of the goods and their packaging: what is taken out of them, and what they take from the room when
// they arrive colder than they leave.
import type { ChamberInput, PackagingLoad, ProductLoad } from '../records.ts';
import { decimalText, fixed } from '../text/numbers.ts';
import { batchesADayText, phamFreezingTime } from './freezing.ts';
import { type CalcContext, type CalcStep, creditItem, type LoadItem, SEC_PER_DAY } from './items.ts';

/** Heat that 1 kg gives off while it cools from `t1` to `t2`, kJ; 0 when it does not cool. */
export function productEnthalpyDrop(p: ProductLoad, t1: number, t2: number): number {
  if (t1 <= t2) return 0;
  if (t2 >= p.tFreeze) return p.cpAbove * (t1 - t2);
  if (t1 <= p.tFreeze) return p.cpBelow * (t1 - t2);
  return p.cpAbove * (t1 - p.tFreeze) + p.latent + p.cpBelow * (p.tFreeze - t2);
}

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
      steps.push(...(phamFreezingTime(p, input.room.tRoom)?.steps ?? []));
      if (p.tOut > p.tFreeze) {
        notes.push(
          `${p.name}: конечная температура ${decimalText(p.tOut)} °C выше точки замерзания ${decimalText(p.tFreeze)} °C — продукт не замораживается.`,
        );
      }
    }
  }
  for (const packaging of input.packaging) {
    if (modern && packaging.tIn < packaging.tOut) continue;
    const goods = packagingGoods(packaging, input);
    count({ ...goods, dh: Math.max(0, goods.dh) });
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
      packagingGoods(packaging, input),
      `cp·(tн − tк) = ${decimalText(cp)}·(${decimalText(tIn)} − ${decimalText(tOut)})`,
    );
  }
  if (steps.length === 0) return undefined;
  const note =
    'Продукт поступает холоднее камеры и, прогреваясь до конечной температуры, забирает тепло её воздуха. Конечная температура — та, до которой продукт успевает прогреться, пока он в камере: если он уходит раньше, задайте её ниже температуры камеры.';
  return creditItem('coldProduct', COLD_TITLE, kw, steps, note);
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

export function processHours(pace: ProductLoad | undefined): number {
  return Math.max(0.1, pace?.processHours ?? 24);
}

function batches(pace: ProductLoad | undefined): number {
  return pace?.batchesPerDay ?? 1;
}

function dailyBatchesStep({ label, pace }: Goods, value: number, input: ChamberInput): CalcStep {
  const formula = `M·n·Δh/86400, n = ${batchesADayText(pace, input)}`;
  return { label: `${label}: среднесуточно`, formula, value, unit: 'кВт' };
}

function packagingGoods({ material, mass, cp, tIn, tOut }: PackagingLoad, { products }: ChamberInput): Goods {
  return { label: `Тара: ${material}`, mass, dh: cp * (tIn - tOut), pace: products[0] };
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
