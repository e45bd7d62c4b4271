// Main dimensions of a catalogue cooler, for its drawing and its card.
import type { CoolerModel } from '../data/coolerModels.ts';
import { roundTo } from '../text/numbers.ts';

/**
 * L length along the fans, H height, B depth; A from the left end to the first block on top, E between the
 * two blocks, C width of the bar on the side view.
 */
export type DimLetter = 'L' | 'H' | 'B' | 'A' | 'E' | 'C';

export interface CoolerDims {
  /** mm. */
  d: Record<DimLetter, number>;
  /** Letters with the maker's own value; the others are estimated. */
  exact: ReadonlySet<DimLetter>;
}

const LETTERS: readonly DimLetter[] = ['L', 'H', 'B', 'A', 'E', 'C'];

export function coolerDimensions(model: CoolerModel): CoolerDims {
  const stated: Partial<Record<DimLetter, number>> = {};
  for (const letter of LETTERS) {
    const value = model.dims?.[letter];
    if (value !== undefined && value > 0) stated[letter] = value;
  }
  const { L, H, B } = { ...sizeByFans(model), ...stated };
  const A = stated.A ?? roundTo(0.12 * L, 1);
  const E = stated.E ?? Math.max(0, L - 2 * A);
  const C = stated.C ?? roundTo(0.7 * B, 1);
  const exact = model.estimated ? [] : LETTERS.filter((letter) => stated[letter] !== undefined);
  return { d: { L, H, B, A, E, C }, exact: new Set(exact) };
}

/**
 * Where a cooler hangs, mm from its left end: at A, after E, and where that is not the other end yet, once for each
 * further fan.
 */
export function hangers({ L, A, E }: CoolerDims['d'], fans: number): number[] {
  const [second, last] = [A + E, L - A];
  const more = last - second > 0.1 * L ? fans - 1 : 0;
  return [A, second, ...Array.from({ length: more }, (_, i) => second + ((last - second) * (i + 1)) / more)];
}

/** The fans of a model as they are drawn and counted on: at least one, of a usual size (mm) where none is stated. */
export function fanRow({ fans, fanDiaMm }: Pick<CoolerModel, 'fans' | 'fanDiaMm'>) {
  return { count: Math.max(1, fans), diameter: fanDiaMm ?? 300 };
}

/** Estimates from the sizes that makers state for coolers of each kind. */
function sizeByFans(model: CoolerModel): Record<'L' | 'H' | 'B', number> {
  const { kind } = model;
  const { count: n, diameter: d } = fanRow(model);
  if (kind === 'twoWay') {
    return { L: n * (d + 160) + 320, H: roundTo(0.55 * d + 170, 1), B: roundTo(2 * d + 260, 1) };
  }
  if (kind === 'angled') {
    return { L: n * (d + 120) + 280, H: roundTo(0.75 * d + 120, 1), B: roundTo(d + 260, 1) };
  }
  return { L: n * (d + 110) + 250, H: roundTo(d + 190, 1), B: roundTo(0.8 * d + 260, 1) };
}

/** A dimension on the drawing: "L 860", or "L ≈ 1370" when it is estimated. */
export function dimLabel(letter: DimLetter, value: number, exact: boolean): string {
  return `${letter} ${exact ? '' : '≈ '}${roundTo(value, 1)}`;
}
