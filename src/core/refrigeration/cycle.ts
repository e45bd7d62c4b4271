// The refrigeration cycle of a room, point by point from the properties of its refrigerant.
import type { Refrigerant } from '../records.ts';
import type { PropertyFunction } from './properties.ts';
import { COOLPROP_FLUID } from './refrigerants.ts';

export interface CycleParams {
  fluid: string;
  /** Evaporation and condensation as dew temperatures, °C. */
  t0: number;
  tk: number;
  /** Duty of the compressor. */
  q0Kw: number;
  /** Superheat of the suction gas above the dew temperature, K. */
  superheat: number;
  /** Subcooling of the liquid below the bubble temperature, K. */
  subcool: number;
  /** Isentropic efficiency of the compression. */
  etaIs: number;
}

/** Points: suction at the compressor's inlet, discharge at its outlet, liquid at the condenser's outlet. */
export interface CycleState {
  /** Absolute pressures. */
  p0Bar: number;
  pkBar: number;
  massFlowKgS: number;
  /** What the compressor draws in; its swept volume is larger. */
  suctionM3h: number;
  powerKw: number;
  cop: number;
  /** Heat to reject. */
  qkKw: number;
  /** Discharge temperature, °C. */
  t2: number;
  /** kg/m³. */
  rhoSuction: number;
  rhoDischarge: number;
  rhoLiquid: number;
  /** Pa·s. */
  muSuction: number;
  muDischarge: number;
  muLiquid: number;
  /** Slopes of the saturation pressure, Pa/K: what a loss of pressure is worth in temperature. */
  dpdT0: number;
  dpdTk: number;
  dpdTkLiquid: number;
}

/** Viscosities where the properties give none, Pa·s. */
const USUAL_MU = { suction: 11e-6, discharge: 14e-6, liquid: 13e-5 };

export function refrigerationCycle(props: PropertyFunction, params: CycleParams): CycleState {
  const { fluid, q0Kw, superheat, subcool, etaIs } = params;
  const t0 = params.t0 + 273.15;
  const tk = params.tk + 273.15;
  const at = (output: string, name1: string, value1: number, name2: string, value2: number) =>
    props(output, name1, value1, name2, value2, fluid);

  const p0 = at('P', 'T', t0, 'Q', 1);
  const pk = at('P', 'T', tk, 'Q', 1);
  const t1 = at('T', 'P', p0, 'Q', 1) + superheat;
  const h1 = at('H', 'P', p0, 'T', t1);
  const rhoSuction = at('D', 'P', p0, 'T', t1);
  const h2 = h1 + (at('H', 'P', pk, 'S', at('S', 'P', p0, 'T', t1)) - h1) / etaIs;
  const t3 = at('T', 'P', pk, 'Q', 0) - subcool;
  const massFlowKgS = (q0Kw * 1000) / (h1 - at('H', 'P', pk, 'T', t3));
  const powerKw = (massFlowKgS * (h2 - h1)) / 1000;

  const viscosity = (usual: number, ...point: [string, number, string, number]) =>
    positive(() => at('V', ...point)) ?? usual;
  const slope = (kelvin: number, quality: 0 | 1) =>
    positive(() => at('P', 'T', kelvin + 0.5, 'Q', quality) - at('P', 'T', kelvin - 0.5, 'Q', quality)) ??
    Number.NaN;
  return {
    p0Bar: p0 / 1e5,
    pkBar: pk / 1e5,
    massFlowKgS,
    suctionM3h: (massFlowKgS / rhoSuction) * 3600,
    powerKw,
    cop: q0Kw / powerKw,
    qkKw: q0Kw + powerKw,
    t2: at('T', 'P', pk, 'H', h2) - 273.15,
    rhoSuction,
    rhoDischarge: at('D', 'P', pk, 'H', h2),
    rhoLiquid: at('D', 'P', pk, 'T', t3),
    muSuction: viscosity(USUAL_MU.suction, 'P', p0, 'T', t1),
    muDischarge: viscosity(USUAL_MU.discharge, 'P', pk, 'H', h2),
    muLiquid: viscosity(USUAL_MU.liquid, 'P', pk, 'T', t3),
    dpdT0: slope(t0, 1),
    dpdTk: slope(tk, 1),
    dpdTkLiquid: slope(tk, 0),
  };
}

/** A property that the cycle can do without: it may fail. */
function positive(property: () => number): number | undefined {
  try {
    const value = property();
    return value > 0 && Number.isFinite(value) ? value : undefined;
  } catch {
    return undefined;
  }
}

/** The cycle of a system at its regime. */
export function cycleParams(
  { t0, tk, qComp, lowTemp }: { t0: number; tk: number; qComp: number; lowTemp: boolean },
  refrigerant: Refrigerant,
): CycleParams {
  return {
    fluid: COOLPROP_FLUID[refrigerant],
    t0,
    tk,
    q0Kw: qComp,
    superheat: lowTemp ? 8 : 10,
    subcool: 3,
    etaIs: lowTemp ? 0.6 : 0.65,
  };
}

/** Cycles of 1 kW by their conditions: a change of the load alone costs nothing. */
const known = new WeakMap<PropertyFunction, Map<string, CycleState>>();
const MOST_KNOWN = 500;

export function cachedCycle(props: PropertyFunction, params: CycleParams): CycleState {
  const { fluid, t0, tk, superheat, subcool, etaIs, q0Kw } = params;
  const cycles = known.get(props) ?? new Map<string, CycleState>();
  known.set(props, cycles);
  const key = [fluid, t0, tk, superheat, subcool, etaIs].join('|');
  let unit = cycles.get(key);
  if (!unit) {
    unit = refrigerationCycle(props, { ...params, q0Kw: 1 });
    if (cycles.size > MOST_KNOWN) cycles.clear();
    cycles.set(key, unit);
  }
  return {
    ...unit,
    massFlowKgS: unit.massFlowKgS * q0Kw,
    suctionM3h: unit.suctionM3h * q0Kw,
    powerKw: unit.powerKw * q0Kw,
    qkKw: unit.qkKw * q0Kw,
  };
}
