// What hangs under the roof of a frame, and how deep: models and drawings ask here, and all that has to fit below.
import { type RoofTruss, underTrusses } from '../../room/underRoof.ts';
import { latticeOver, type TrussBar, trussSections } from '../steel/trussLattice.ts';
import type { FrameDesign } from './frame.ts';

export interface HungTruss extends RoofTruss {
  bars: readonly TrussBar[];
}

export interface HungRafters {
  /** None where the rafters are beams, which follow the slope. */
  trusses: HungTruss[];
  /** Height that they leave free at a place across the ridge, or over the stretch from there `to` another one. */
  freeAt: (s: number, to?: number) => number;
}

/** `roofAt`: height under the roof panels, across the ridge. */
export function hungRafters(
  { rafter: { truss, depth }, purlin, rows }: Pick<FrameDesign, 'rafter' | 'purlin' | 'rows'>,
  roofAt: (s: number) => number,
): HungRafters {
  const topAt = (s: number) => roofAt(s) - purlin.h / 1000;
  // No roof is lower between two places than at one of them.
  if (!truss) return { trusses: [], freeAt: (s, to = s) => Math.min(topAt(s), topAt(to)) - depth };
  const trusses = rows.slice(1).map(({ at: to }, i): HungTruss => {
    const from = rows[i]!.at;
    // It is as deep as a beam at its lower end only.
    const z = Math.min(topAt(from), topAt(to)) - depth;
    const { bars } = latticeOver(truss.nodes, (u) => topAt(from + u) - z, trussSections(truss));
    return { from, to, z, bars };
  });
  return { trusses, freeAt: (s, to) => underTrusses(trusses, s, to) };
}

/** Height that is free everywhere: that of the lowest columns. */
export function leastFreeM({ rows }: Pick<FrameDesign, 'rows'>): number {
  return Math.min(...rows.map(({ colH }) => colH));
}
