// How much refrigerant a system holds while the passport of its unit is not known.
import type { CoolerModel } from '../data/coolerModels.ts';
import type { Refrigerant } from '../records.ts';
import { parseDecimal, rounded, roundTo } from '../text/numbers.ts';
import { type CopperTube, flowArea, tubeFor, WIDEST } from './pipes.ts';
import { EFFECT, LIQUID_RHO } from './refrigerants.ts';

export interface ChargeRequest {
  refrigerant: Refrigerant;
  q0Kw: number;
  /** Route between the unit and the coolers, and the part of it that runs to single coolers. */
  pipeM: number;
  branchM?: number;
  coolers?: number;
  /** Liquid line from a remote condenser. */
  condenserLineM?: number;
  /** Inner volume of all coolers, litres, when the catalogue gives it. */
  coolerL?: number;
  /** The liquid lines that are ordered; absent: by the velocity in them. */
  liquidTubes?: { main: CopperTube; branch: CopperTube };
}

export interface ChargeEstimate {
  /** Whole charge, to 0.1 kg. */
  kg: number;
  /** Size of the main liquid line. */
  liquidPipe: string;
  /** Parts of the charge, not rounded: line, coolers, condenser, vapour with oil, receiver. */
  parts: { what: string; kg: number }[];
}

/** Smaller loads count as this, kW. */
const LEAST_KW = 0.3;
/** Highest velocity of the liquid, m/s. */
const LIQUID_V_MAX = 1;
/** Litres for each kW of load. */
const COOLER_L_PER_KW = 1.3;
const CONDENSER_L_PER_KW = 0.45;
/** Share of the volume that holds liquid. */
const FILL_COOLER = 0.25;
const FILL_CONDENSER = 0.3;
/** Vapour in the lines, and what the oil takes up. */
const VAPOUR_K = 1.1;
/** Share of the whole charge that the receiver holds. */
const RECEIVER_SHARE = 0.25;

export function estimateCharge(request: ChargeRequest): ChargeEstimate {
  const { refrigerant, pipeM, branchM = 0, condenserLineM = 0, coolerL } = request;
  const rho = LIQUID_RHO[refrigerant];
  const q0Kw = Math.max(LEAST_KW, request.q0Kw);
  const coolers = Math.max(1, request.coolers ?? 1);
  const byVelocity = (kw: number): CopperTube =>
    tubeFor(kw / EFFECT[refrigerant], rho, LIQUID_V_MAX) ?? WIDEST;

  const { main = byVelocity(q0Kw), branch = byVelocity(q0Kw / coolers) } = request.liquidTubes ?? {};
  const routeM = Math.max(0, pipeM);
  const inBranches = coolers > 1 ? Math.min(routeM, Math.max(0, branchM)) : 0;
  const inMain = routeM + Math.max(0, condenserLineM) - inBranches;

  const lineKg = (flowArea(main.id) * inMain + flowArea(branch.id) * inBranches) * rho;
  const coolersKg = ((FILL_COOLER * (coolerL ?? COOLER_L_PER_KW * q0Kw)) / 1000) * rho;
  const condenserKg = ((FILL_CONDENSER * CONDENSER_L_PER_KW * q0Kw) / 1000) * rho;
  const liquidKg = lineKg + coolersKg + condenserKg;
  const total = (liquidKg * VAPOUR_K) / (1 - RECEIVER_SHARE);

  const line =
    inBranches > 0 && branch !== main
      ? `${main.label}, ${rounded(inMain)} м, ответвления ${branch.label}, ${rounded(inBranches)} м`
      : `${main.label}, ${rounded(inMain + inBranches)} м`;
  return {
    kg: roundTo(total, 0.1),
    liquidPipe: main.label,
    parts: [
      { what: `жидкостная линия ${line}`, kg: lineKg },
      { what: 'воздухоохладители', kg: coolersKg },
      { what: 'конденсатор', kg: condenserKg },
      { what: 'пар в линиях, масло', kg: liquidKg * (VAPOUR_K - 1) },
      { what: 'ресивер', kg: total * RECEIVER_SHARE },
    ],
  };
}

/** Inner volume of the tubes of one cooler, litres, when its catalogue gives it. */
export function coolerTubeL(model?: Pick<CoolerModel, 'extra'>): number | undefined {
  const stated = model?.extra?.find(({ label }) => label.toLowerCase().includes('объём труб'));
  const [litres = ''] = /\d+([.,]\d+)?/.exec(stated?.value ?? '') ?? [];
  return parseDecimal(litres) || undefined;
}
