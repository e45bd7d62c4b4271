// The heat balance of one room: every item with its formula steps, and Q0, on which the coolers, compressors
// and the price stand.
import type { CalcMethod, ChamberInput, LoadId } from '../records.ts';
import { decimalText, fixed, sumOf } from '../text/numbers.ts';
import { coldDoors, infiltration, ventilation } from './airExchange.ts';
import { doorLoads } from './doorLoads.ts';
import { coldWalls, walls } from './envelope.ts';
import { defrost, forklifts, lighting, people, respiration } from './internal.ts';
import { type CalcContext, type CalcStep, contextOf, type LoadItem, peakOf } from './items.ts';
import { coldProduct, product } from './product.ts';

/** The heat balance of a room, kW. */
export interface CalcResult {
  /** The load items in a fixed order, the fans last. */
  loads: LoadItem[];
  /** All items but the fans, credits included. */
  base: number;
  /** The credits: 0 or negative. */
  credit: number;
  /** Heat of a day without work; absent without credits. */
  qMin?: number;
  /** Mean of the day, the fans included. */
  sumAsTbal: number;
  /** The refrigerating capacity that the room needs. */
  q0: number;
  /** The day's heat as capacity of equipment that runs `runHours`. */
  q0Daily: number;
  /** Heat of the worst hour of the shift; absent in the table method. */
  peak?: number;
  method: CalcMethod;
  /** The steps of the sums and of Q0. */
  steps: CalcStep[];
}

/** Loads that go on while nobody works. */
const PERMANENT_LOADS: readonly LoadId[] = ['walls', 'ventilation', 'respiration', 'defrost', 'doors'];

export function calculate(input: ChamberInput): CalcResult {
  const ctx = contextOf(input);
  const items = itemsOf(input, ctx).map((item) => withManualSettings(item, input));
  const base = sumOf(items.map(({ kw }) => kw));
  const credit = sumOf(items.map((item) => (item.credit ? item.kw : 0)));
  const fans = withManualSettings(fansOf(input, base - credit), input);

  const sums = { loads: [...items, fans], base, credit, sumAsTbal: base + fans.kw };
  const capacity = ctx.method === 'modern' ? modernCapacity(input, sums, ctx) : tableCapacity(input, sums);
  return {
    ...sums,
    ...capacity,
    steps: [...sumSteps(sums), ...capacity.steps],
    method: ctx.method,
  };
}

type Sums = Pick<CalcResult, 'loads' | 'base' | 'credit' | 'sumAsTbal'>;
type Capacity = Pick<CalcResult, 'q0' | 'q0Daily' | 'peak' | 'qMin' | 'steps'>;

function sumSteps({ base, credit }: Sums): CalcStep[] {
  if (!(credit < 0)) return [kwStep('ΣQ без вентиляторов', undefined, base)];
  return [
    kwStep('ΣQ без вентиляторов, положительные статьи', undefined, base - credit),
    kwStep('Отрицательные статьи', 'отток к более холодным: ограждения, двери, холодный продукт', credit),
  ];
}

/** Q0 by the table method. The fans come on top: neither the reserve nor the running time touches them. */
function tableCapacity({ safetyFactor, runHours }: ChamberInput, { loads, base }: Sums): Capacity {
  const q0 = base * safetyFactor * (24 / runHours) + loads.at(-1)!.kw;
  return { q0, q0Daily: q0, steps: [kwStep('Q0', 'ΣQ·K·24/τ + Qво', q0)] };
}

/**
 * Q0 by the modern method: the larger one of the day, not below a day without work, and of the worst hour of the shift.
 */
function modernCapacity({ safetyFactor, runHours }: ChamberInput, sums: Sums, ctx: CalcContext): Capacity {
  const { loads, base, credit, sumAsTbal } = sums;
  const fansKw = loads.at(-1)!.kw;
  const perKw = safetyFactor * (24 / runHours);
  const numbers = (sum: string) =>
    `(${sum} + ${fixed(fansKw, 2)})·${decimalText(safetyFactor)}·24/${decimalText(runHours)}`;
  const hasCredits = credit < 0;

  const q0OfDay = sumAsTbal * perKw;
  const daySum = hasCredits
    ? `(ΣQ + Qотр + Qво)·K·24/τ = ${numbers(`${fixed(base - credit, 2)} − ${fixed(-credit, 2)}`)}`
    : `(ΣQ + Qво)·K·24/τ = ${numbers(fixed(base, 2))}`;
  const steps = [kwStep('Qсут', daySum, q0OfDay)];

  const permanent = sumOf(loads.map(({ id, kw }) => (PERMANENT_LOADS.includes(id) ? kw : 0)));
  const qMin = (permanent + fansKw) * perKw;
  const q0Daily = hasCredits ? Math.max(q0OfDay, qMin) : q0OfDay;
  if (hasCredits) {
    const rule = '(Qогр + Qвен + Qдых + Qотт + Qдв + Qво)·K·24/τ';
    const formula = `${rule} = ${numbers(fixed(permanent, 2))}, без отрицательных статей`;
    steps.push(kwStep('Qмин, день без работы', formula, qMin));
  }
  if (q0Daily > q0OfDay) {
    const why =
      'не ниже дня без работы: отрицательные статьи без работы пропадают, а постоянные теплопритоки остаются';
    steps.push(kwStep('Qсут, принят', why, q0Daily));
  }

  const peak = sumOf(loads.map(peakOf)) * safetyFactor;
  const { shiftHours, productInflowHours } = ctx.ops;
  const withoutCredits = hasCredits
    ? '; отрицательные статьи не входят: в худший час двери закрыты, холодного продукта нет'
    : '';
  const shift = `ΣQмгн·K, смена ${decimalText(shiftHours)} ч, приёмка ${decimalText(productInflowHours)} ч${withoutCredits}`;
  steps.push(kwStep('Qпик в смену', shift, peak));

  const q0 = Math.max(q0Daily, peak);
  const day = hasCredits && qMin === q0Daily ? 'день без работы' : 'суточный баланс';
  steps.push(kwStep('Q0', `определяет ${peak > q0Daily ? 'пиковая нагрузка' : day}`, q0));
  return { q0, q0Daily, peak, ...(hasCredits && { qMin }), steps };
}

function kwStep(label: string, formula: string | undefined, value: number): CalcStep {
  return { label, ...(formula !== undefined && { formula }), value, unit: 'кВт' };
}

/** The load items in the order in which the user reads them. */
function itemsOf(input: ChamberInput, ctx: CalcContext): LoadItem[] {
  const items = [
    walls(input, ctx),
    coldWalls(input, ctx),
    ventilation(input, ctx),
    infiltration(input, ctx),
    coldDoors(input, ctx),
    product(input, ctx),
    coldProduct(input, ctx),
    respiration(input, ctx),
    lighting(input),
    people(input, ctx),
    forklifts(input, ctx),
    defrost(input),
    ctx.method === 'modern' ? doorLoads(input, ctx) : undefined,
  ];
  return items.filter((item) => item !== undefined);
}

/** The motors of the air coolers; before anybody chose coolers, a share of the other gains. */
function fansOf({ fans, runHours, equipment }: ChamberInput, gains: number): LoadItem {
  const { percent, count, powerKwEach } = fans;
  const known = areFansKnown(fans);
  const kw = known ? count * powerKwEach : (percent / 100) * gains * (24 / runHours);
  const isEstimate = fans.manual === false && !equipment?.cooler?.catalogModel;
  const formula = known
    ? `${count} · ${decimalText(powerKwEach)} кВт (${isEstimate ? 'оценка: модель не выбрана' : 'фактическая мощность'})`
    : `${decimalText(percent)}% · ΣQ · 24/τ (предварительно)`;
  return {
    id: 'fans',
    title: 'Двигатели вентиляторов ВО',
    kw,
    enabled: true,
    steps: [{ label: 'Qво', formula, value: kw, unit: 'кВт' }],
  };
}

export function areFansKnown({ method, count }: ChamberInput['fans']): boolean {
  return method === 'detailed' && count > 0;
}

/** The item as the engineer set it: switched off, or with a value of his own. */
function withManualSettings(item: LoadItem, { disabled, overrides }: ChamberInput): LoadItem {
  if (disabled.includes(item.id)) return { ...item, kw: 0, peakKw: 0, enabled: false };
  const given = overrides?.[item.id];
  if (typeof given !== 'number') return item;
  const kw = item.credit ? 0 - Math.abs(given) : given;
  const peakRatio = item.kw > 0 ? peakOf(item) / item.kw : 1;
  const note = `Задано вручную: ${decimalText(kw)} кВт (расчёт: ${fixed(item.kw, 2)} кВт).`;
  return {
    ...item,
    kw,
    peakKw: item.credit ? 0 : kw * peakRatio,
    steps: [...item.steps, kwStep('Задано вручную вместо расчёта', undefined, kw)],
    notes: [...(item.notes ?? []), note],
  };
}
