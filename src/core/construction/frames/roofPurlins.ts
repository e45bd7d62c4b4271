// How far apart purlins may stand under roof panels, and where they then lie.
import { interp } from '../../data/interp.ts';
import type { WallId } from '../../records.ts';
import type { RoofGeometry } from '../../room/roof.ts';
import { stepsIn } from '../steel/bays.ts';

/** Purlins lie no nearer to each other, m along the slope. */
export const LEAST_PURLIN_STEP_M = 1.5;
/** Two purlins lie this far beside a ridge, one for each slope, m on the plan. */
export const RIDGE_M = 0.1;
/** Distances between purlins, tried in this order. */
const PURLIN_STEPS = [3, 2.5, 2, LEAST_PURLIN_STEP_M] as const;

/** What a roof panel carries, kgf/m², at purlin spans of 1.5 … 3.5 m: on two supports, and on more. */
const ROOF_PANEL_CAPACITY: readonly { thicknessMm: number; one: number[]; two: number[] }[] = [
  { thicknessMm: 80, one: [460, 339, 267, 218, 184], two: [340, 248, 194, 158, 132] },
  { thicknessMm: 100, one: [578, 427, 336, 276, 233], two: [409, 302, 237, 192, 160] },
  { thicknessMm: 120, one: [696, 515, 406, 334, 282], two: [481, 356, 279, 227, 189] },
  { thicknessMm: 150, one: [873, 647, 511, 420, 335], two: [577, 428, 335, 272, 227] },
  { thicknessMm: 200, one: [1109, 822, 649, 534, 452], two: [718, 534, 419, 340, 284] },
];

const CAPACITY_SPANS = [1.5, 2, 2.5, 3, 3.5];

/** Snow that a roof panel carries, kgf/m². `continuous`: the panel lies on three supports or more. */
export function roofPanelCapacity(thicknessMm: number, spanM: number, continuous: boolean): number {
  if (spanM > 3.5) return 0;
  const thinnest = ROOF_PANEL_CAPACITY[0]!.thicknessMm;
  const thickest = ROOF_PANEL_CAPACITY.at(-1)!.thicknessMm;
  const capacities = ROOF_PANEL_CAPACITY.map((row) =>
    interp(CAPACITY_SPANS, continuous ? row.two : row.one, Math.max(1.5, spanM)),
  );
  if (thicknessMm <= thinnest) return (capacities[0]! * thicknessMm) / thinnest;
  return interp(
    ROOF_PANEL_CAPACITY.map((row) => row.thicknessMm),
    capacities,
    Math.min(thicknessMm, thickest),
  );
}

/** kg/m² of a panel with its steel sheets. */
export function panelWeight(filler: string, thicknessMm: number): number {
  const isOneOf = (...names: string[]) =>
    names.some((name) => filler.toLowerCase().includes(name.toLowerCase()));
  const density = isOneOf('мин', 'MW', 'вата') ? 115 : isOneOf('EPS', 'ПСБ', 'полистир') ? 15 : 40;
  return 10 + (density * thicknessMm) / 1000;
}

export interface PurlinStep {
  /** Largest distance along the slope. */
  stepM: number;
  continuous: boolean;
  allowKgf: number;
}

/** The widest step at which the panel carries the snow, kgf/m², else the narrowest one. */
export function purlinStep(thicknessMm: number, slopeM: number, snowKgf: number): PurlinStep {
  const steps = PURLIN_STEPS.map((stepM): PurlinStep => {
    const continuous = slopeM > 1.05 * stepM + 1e-9;
    const allowKgf = roofPanelCapacity(thicknessMm, stepM, continuous);
    return { stepM, continuous, allowKgf };
  });
  return steps.find(({ allowKgf }) => allowKgf >= snowKgf) ?? steps.at(-1)!;
}

/** Where the purlins lie across the roof, and how far apart on the plan. All `parts` of a slope have equally many. */
export function purlinPlaces(
  { kind, run, cos }: RoofGeometry,
  stepM: number,
  lowWall: WallId | undefined,
  parts: number,
): { places: number[]; spacing: number } {
  const intervals = parts * stepsIn(run / parts, stepM * cos);
  const slope = Array.from({ length: intervals + 1 }, (_, i) => (run * i) / intervals);
  const spacing = run / intervals;
  if (kind === 'gable') {
    slope[intervals] = run - RIDGE_M;
    return { places: [...slope, ...slope.map((at) => 2 * run - at).reverse()], spacing };
  }
  const lowAtOrigin = lowWall === 'wallA' || lowWall === 'wallB';
  return { places: lowAtOrigin ? slope : slope.map((at) => run - at).reverse(), spacing };
}
