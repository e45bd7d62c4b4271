// The roof of the canopy: profiled sheet on purlins and trusses, sized under snow and what hangs below.
import type { BuildSettings } from '../../records.ts';
import { snowLoad } from '../siteLoads.ts';
import { type Purlin, pickPurlin } from '../steel/members.ts';
import { G, LOAD_FACTORS } from '../steel/sections.ts';
import {
  bottomBending,
  designTruss,
  type HungLine,
  type TrussDesign,
  trussPanels,
} from '../steel/trusses.ts';

/** Purlins and trusses carry themselves too: both are chosen again with their weight. */
const ROUNDS = 4;

/** The roof of the canopy with what lies on it, kPa on the plan. */
export interface CanopyRoof {
  truss: TrussDesign;
  purlin: Purlin;
  /** How far apart the purlins lie at most, m on the plan. */
  spacing: number;
  /** Cosine of the slope. */
  cos: number;
  roofing: number;
  trusses: number;
  snow: number;
  ceiling: number;
  /** The whole load with its load factors, and the permanent part of it without them. */
  design: number;
  permanent: number;
}

/** Designs the roof. `ceiling`: what hangs from the trusses, kPa; `hung`: where it does, across the canopy. */
export function canopyRoof(
  span: number,
  step: number,
  rows: readonly number[] | undefined,
  ceiling: number,
  hung: readonly HungLine[],
  settings: BuildSettings,
): CanopyRoof {
  const { purlinStepM, roofingKPa, slopePct } = settings;
  const cos = 1 / Math.sqrt(1 + (slopePct / 100) ** 2);
  const snow = snowLoad(settings);
  // The purlins lie on the ends and in the middle of the panels, whose length is only near two purlin steps.
  const panels = trussPanels(span, settings, rows);
  const spacing = Math.max(purlinStepM, panels.p / 2);
  const purlin = pickPurlin(step, spacing, { roofing: roofingKPa, snow }, ROUNDS);
  const roofing = (roofingKPa + (purlin.section.mass * G) / spacing) / cos;
  const others = roofing * LOAD_FACTORS.roofing + snow * LOAD_FACTORS.snow + ceiling * LOAD_FACTORS.ceiling;
  const onTrusses = hung.flatMap(({ at, kN }) =>
    [...Map.groupBy(at, (place) => Math.floor(place / span))].map(([truss, places]) => {
      return { at: places.map((place) => place - truss * span), kN };
    }),
  );
  const bending = bottomBending(panels, onTrusses);
  const trussUnder = (own: number) =>
    designTruss(span, (others + own * LOAD_FACTORS.steel) * step, settings, rows, bending);
  const weightOf = ({ mass }: TrussDesign) => (mass * G) / (span * step);
  let truss = trussUnder(0.15);
  for (let round = 1; round < ROUNDS; round++) truss = trussUnder(weightOf(truss));
  const trusses = weightOf(truss);
  const design = others + trusses * LOAD_FACTORS.steel;
  return {
    truss,
    purlin,
    spacing,
    cos,
    roofing,
    trusses,
    snow,
    ceiling,
    design,
    permanent: roofing + trusses + ceiling,
  };
}
