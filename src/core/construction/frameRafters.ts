// How rafters hang under the roof of a frame: models and drawings ask here, and all that must fit below.
import { TOLERANCE } from '../text/numbers.ts';
import type { FrameDesign } from './frame.ts';
import { latticeOver, type TrussBar, trussSections } from './trussLattice.ts';

/** A truss between two rows of columns. */
export interface HungTruss {
  from: number;
  to: number;
  /** Height of its level bottom chord. */
  z: number;
  bars: readonly TrussBar[];
}

export interface HungRafters {
  /** None where the rafters are beams, which follow the slope. */
  trusses: HungTruss[];
  /** Height that they leave free. */
  freeAt: (s: number) => number;
}

/** Height that is free under all rafters: they hang lowest at the eaves. */
export function leastFreeM({ geo, purlin, rafter }: Pick<FrameDesign, 'geo' | 'purlin' | 'rafter'>): number {
  return geo.low - purlin.h / 1000 - rafter.depth;
}

/** `roofAt`: height under the roof panels, across the ridge. */
export function hungRafters(
  { rafter: { truss, depth }, purlin, rows }: Pick<FrameDesign, 'rafter' | 'purlin' | 'rows'>,
  roofAt: (s: number) => number,
): HungRafters {
  const topAt = (s: number) => roofAt(s) - purlin.h / 1000;
  if (!truss) return { trusses: [], freeAt: (s) => topAt(s) - depth };
  const trusses = rows.slice(1).map(({ at: to }, i): HungTruss => {
    const from = rows[i]!.at;
    // It is as deep as a beam at its lower end only.
    const z = Math.min(topAt(from), topAt(to)) - depth;
    const { bars } = latticeOver(truss.nodes, (u) => topAt(from + u) - z, trussSections(truss));
    return { from, to, z, bars };
  });
  const isUnder = ({ from, to }: HungTruss, s: number) => s >= from - TOLERANCE && s <= to + TOLERANCE;
  return {
    trusses,
    freeAt: (s) => Math.min(...trusses.filter((one) => isUnder(one, s)).map(({ z }) => z)),
  };
}
