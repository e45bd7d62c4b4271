// The refrigerants that the program designs with, and every figure that depends on the refrigerant alone.
import type { Refrigerant } from '../records.ts';

export interface RefrigerantChoice {
  id: Refrigerant;
  title: string;
  /** What it is used for. */
  note: string;
  /** Global warming potential. */
  gwp: number;
}

/** Refrigerants in the order in which they are offered. */
export const REFRIGERANTS: readonly RefrigerantChoice[] = [
  {
    id: 'R507A',
    title: 'R507A',
    note: 'самый распространённый на рынке РФ для средне- и низкотемпературных камер; высокий GWP, под ограничения F-gas',
    gwp: 3985,
  },
  {
    id: 'R448A',
    title: 'R448A',
    note: 'основная замена R404A для средне- и низкотемпературных камер',
    gwp: 1387,
  },
  { id: 'R449A', title: 'R449A', note: 'аналог R448A, близкие характеристики', gwp: 1397 },
  {
    id: 'R404A',
    title: 'R404A',
    note: 'традиционный, высокий GWP — для обслуживания старых систем',
    gwp: 3922,
  },
  {
    id: 'R290',
    title: 'R290 (пропан)',
    note: 'природный, горючий (A3) — небольшие моноблоки и агрегаты, ограничение заправки',
    gwp: 3,
  },
  { id: 'R134a', title: 'R134a', note: 'среднетемпературные камеры (+2…+12 °C)', gwp: 1430 },
];

type ByRefrigerant<Value> = Readonly<Record<Refrigerant, Value>>;

/** The fluid whose properties the refrigerant has. */
export const COOLPROP_FLUID: ByRefrigerant<string> = {
  R507A: 'R507A',
  R448A: 'R448A.mix',
  R449A: 'R449A.mix',
  R404A: 'R404A',
  R290: 'R290',
  R134a: 'R134a',
};

/** Charge for each m³ of a room above which it needs a leak detector, kg/m³. */
export const PRACTICAL_LIMIT: ByRefrigerant<number> = {
  R507A: 0.53,
  R448A: 0.388,
  R449A: 0.357,
  R404A: 0.52,
  R290: 0.008,
  R134a: 0.25,
};

/** Density in the liquid line, kg/m³. */
export const LIQUID_RHO: ByRefrigerant<number> = {
  R507A: 1023,
  R448A: 1075,
  R449A: 1075,
  R404A: 1019,
  R290: 484,
  R134a: 1187,
};

/** Heat that a kilogram takes up in the coolers, kJ/kg. */
export const EFFECT: ByRefrigerant<number> = {
  R507A: 111,
  R448A: 150,
  R449A: 147,
  R404A: 115,
  R290: 282,
  R134a: 149,
};

/** Compressor capacity against R404A, for which the makers' tables are. Without a factor there is none. */
export const REF_FACTOR: Partial<ByRefrigerant<number>> = { R404A: 1, R507A: 1, R448A: 0.95, R449A: 0.95 };

export function isRefrigerant(id: string): id is Refrigerant {
  return Object.hasOwn(COOLPROP_FLUID, id);
}

/** Leak detectors are made for one of two gases. */
export type LeakGas = 'hfc' | 'propane';

export function leakGas(refrigerant: Refrigerant): LeakGas {
  return refrigerant === 'R290' ? 'propane' : 'hfc';
}
