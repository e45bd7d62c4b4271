// The bars of a truss under a roof, for drawings and models of canopy and frames.
import { type SectionBrief, sectionBrief } from './sections.ts';
import type { TrussDesign } from './trusses.ts';

/** Top chord, bottom chord, diagonals at supports and elsewhere, posts. */
export const BAR_MARKS = ['В1', 'Н1', 'Р1', 'Р2', 'С1'] as const;
export type BarMark = (typeof BAR_MARKS)[number];

/** A bar from one node to the next: metres from the left end, and up from the bottom chord. */
export interface TrussBar {
  mark: BarMark;
  u1: number;
  z1: number;
  u2: number;
  z2: number;
  section: SectionBrief;
}

export type TrussSections = Record<'top' | 'bot' | 'dE' | 'dI' | 'post', SectionBrief>;

export interface Lattice {
  bars: TrussBar[];
  /** Nodes of the level bottom chord, and of the top chord, which follows the roof. */
  bottom: readonly number[];
  top: { u: number; z: number }[];
}

type Node = readonly [u: number, z: number];

/** A node this near a column stands on it, m. */
const NEAR_M = 0.02;

export function trussSections({ top, bot, secE, secI, secP }: TrussDesign): TrussSections {
  return {
    top: sectionBrief(top),
    bot: sectionBrief(bot),
    dE: sectionBrief(secE),
    dI: sectionBrief(secI),
    post: sectionBrief(secP),
  };
}

/** The bars between these nodes of the bottom chord. `inner`: supports between the ends. */
export function latticeOver(
  bottom: readonly number[],
  depthAt: (u: number) => number,
  sections: TrussSections,
  inner: readonly number[] = [],
): Lattice {
  const supports = [bottom[0]!, ...inner, bottom.at(-1)!];
  const isSupport = (u: number) => supports.some((at) => Math.abs(at - u) < NEAR_M);
  const middles = bottom.slice(1).map((u, i) => (bottom[i]! + u) / 2);
  const top = bottom
    .flatMap((u, i) => (i === 0 ? [u] : [middles[i - 1]!, u]))
    .map((u) => ({ u, z: depthAt(u) }));

  const bar = (mark: BarMark, section: SectionBrief, [u1, z1]: Node, [u2, z2]: Node): TrussBar => {
    return { mark, u1, z1, u2, z2, section };
  };
  const chord = (mark: BarMark, section: SectionBrief, nodes: Node[]) =>
    nodes.slice(1).map((node, i) => bar(mark, section, nodes[i]!, node));
  const diagonals = middles.flatMap((u, i) => {
    const [left, right] = [bottom[i]!, bottom[i + 1]!];
    const [mark, section] =
      isSupport(left) || isSupport(right) ? (['Р1', sections.dE] as const) : (['Р2', sections.dI] as const);
    const peak: Node = [u, depthAt(u)];
    return [bar(mark, section, [left, 0], peak), bar(mark, section, peak, [right, 0])];
  });
  const bars = [
    ...chord(
      'В1',
      sections.top,
      top.map(({ u, z }) => [u, z]),
    ),
    ...chord(
      'Н1',
      sections.bot,
      bottom.map((u) => [u, 0]),
    ),
    ...diagonals,
    ...bottom.map((u) => bar('С1', sections.post, [u, 0], [u, depthAt(u)])),
  ];
  return { bars, bottom, top };
}
