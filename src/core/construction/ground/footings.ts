// Socket footings under columns.
import { roundCm } from '../../plan/rects.ts';
import type { BuildSettings } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import { decimalText, fixed, roundTo, roundUp, sumOf } from '../../text/numbers.ts';
import type { SteelSection } from '../steel/sections.ts';

/** Weights, kN/m³. */
const CONCRETE_KN = 24;
const SOIL_KN = 18;

/** The pedestal of a footing ends so far under the ground, and the socket begins there. */
export const PEDESTAL_COVER_M = 0.05;

/** Footings of one kind, each with a socket for a column. */
export interface Footing {
  mark: string;
  qty: number;
  /** Side and thickness of the base plate, and side of the pedestal on it. */
  B: number;
  hPlate: number;
  bColumn: number;
  depth: number;
  /** Concrete of one footing; 0 where no base is wide enough. */
  concreteM3: number;
  rebarKg: number;
  excavationM3: number;
  pressure: string;
  uplift?: string;
  /** The check of the tilt; only where the base would be smaller if the wind could not tilt it. */
  tilt?: string;
}

/** The footing of a row of columns among all rows of a canopy, whose edge rows have their own. */
export function footingOfRow<F>([edge, middle]: readonly F[], row: number, rows: number): F {
  return middle && row > 0 && row < rows - 1 ? middle : edge!;
}

/** What a column brings down to its footing, design values in kN and kN·m. */
export interface FootingForces {
  axial: number;
  /** The least axial force, in a storm without snow; a normative value, negative where the wind lifts the roof. */
  leastAxial: number;
  moment: number;
  uplift: number;
}

/**
 * Sizes a footing against the pressure on the soil, the tilt and the lift of the wind. Estimates of a first sizing,
 * not taken from a norm: 1.25 and 1.3 turn design forces back into normative ones; the edge of the base may press a
 * fifth more than R; the load stays within the middle half of the base; nine tenths of the weight count against the lift.
 */
export function designFooting(
  mark: string,
  qty: number,
  forces: FootingForces,
  column: Pick<SteelSection, 'h'>,
  embedment: number,
  { soilKPa, rebarKgM3 }: Pick<BuildSettings, 'soilKPa' | 'rebarKgM3'>,
  foundationDepthM: number,
): Footing {
  const columnM = column.h / 1000;
  const axial = forces.axial / 1.25;
  const moment = forces.moment / 1.3;
  const bColumn = Math.max(0.9, roundUp(columnM + 2 * (0.075 + 0.2), 0.1));
  const depth = Math.max(foundationDepthM, embedment + 0.25 + 0.3);
  const kind = { mark, qty, bColumn, depth: roundCm(depth) };
  let isTilted = false;
  for (let B = Math.max(1.2, roundCm(bColumn + 0.3)); B <= MAX_BASE_M; B = roundTo(B + 0.1, 0.1)) {
    const hPlate = B <= 1.8 ? 0.3 : 0.45;
    const socket = (columnM + 0.15) ** 2 * embedment;
    const concrete = B ** 2 * hPlate + bColumn ** 2 * (depth - hPlate) - socket;
    const weight = CONCRETE_KN * concrete + SOIL_KN * (B ** 2 - bColumn ** 2) * (depth - hPlate);
    const mean = (axial + weight) / B ** 2;
    const edge = mean * (1 + (6 * moment) / (axial + weight) / B);
    const holds = mean <= soilKPa && edge <= 1.2 * soilKPa && 0.9 * weight >= forces.uplift;
    // The same wind tilts a footing further when no snow holds it down.
    const leastLoad = Math.min(axial, forces.leastAxial) + weight;
    const stands = moment <= (leastLoad * B) / 4;
    if (!holds || !stands) {
      isTilted = holds;
      continue;
    }
    const concreteM3 = roundCm(concrete);
    return {
      ...kind,
      B,
      hPlate,
      concreteM3,
      rebarKg: roundTo(concreteM3 * rebarKgM3, 1),
      excavationM3: roundCm((B + 0.6) ** 2 * (depth + 0.1)),
      pressure: `p = ${fixed(mean, 0)} кПа, pmax = ${fixed(edge, 0)} кПа при R = ${decimalText(soilKPa)} кПа`,
      ...(forces.uplift > 0 && {
        uplift: `отрыв ${fixed(forces.uplift, 1)} кН < 0,9·G = ${fixed(0.9 * weight, 1)} кН`,
      }),
      ...(isTilted && {
        tilt: `без снега e = ${fixed(moment / leastLoad, 2)} м ≤ B/4 = ${fixed(B / 4, 2)} м`,
      }),
    };
  }
  const unknown = { concreteM3: 0, rebarKg: 0, excavationM3: 0, pressure: 'не подобран' };
  return { ...kind, B: MAX_BASE_M, hPlate: 0.45, ...unknown };
}

const MAX_BASE_M = 4;

/** Said of footings for which no base is wide enough. */
export function footingRemarks(footings: readonly Footing[]): Remark[] {
  return footings
    .filter(({ concreteM3 }) => concreteM3 === 0)
    .map(({ mark }) =>
      remark('footingTooWide', `${mark}: подошва больше 4 м — нужен индивидуальный расчёт фундамента.`),
    );
}

/** Concrete of all footings, m³. */
export function footingConcrete(footings: readonly Footing[]): number {
  return sumOf(footings.map(({ qty, concreteM3 }) => qty * concreteM3));
}

/** Soil that must be filled in again around the footings, m³. */
export function pitsFill(footings: readonly Footing[]): number {
  return sumOf(
    footings.map(
      ({ qty, B, excavationM3, concreteM3 }) => qty * Math.max(0, excavationM3 - concreteM3 - blinding(B)),
    ),
  );
}

/** Concrete of the blinding under a square base, m³: 0.1 m thick, 0.1 m wider on every side. */
function blinding(B: number): number {
  return (B + 0.2) ** 2 * 0.1;
}
