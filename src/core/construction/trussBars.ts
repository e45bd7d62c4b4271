// One truss of the canopy bar by bar, as model and drawings show it.
import type { BuildSettings } from '../records.ts';
import { sumOf } from '../text/numbers.ts';
import { usableBuild } from './buildSettings.ts';
import type { CanopyDesign } from './canopy.ts';
import type { SectionBrief } from './sections.ts';
import { trussDepth } from './trusses.ts';

/** Top chord, bottom chord, diagonals at supports and elsewhere, posts. */
export const BAR_MARKS = ['В1', 'Н1', 'Р1', 'Р2', 'С1'] as const;
export type BarMark = (typeof BAR_MARKS)[number];

/** A bar from one node to the next: metres from the left support, and up from the level of the supports. */
export interface TrussBar {
  mark: BarMark;
  u1: number;
  z1: number;
  u2: number;
  z2: number;
  section: SectionBrief;
}

export interface TrussBars extends TrussLine {
  bars: TrussBar[];
  /** Nodes of the bottom chord, all at the level of the supports. */
  bottom: number[];
  top: { u: number; z: number }[];
  /** How far the top chord reaches beyond the outer columns. */
  consoleM: number;
  /** Rise over run. */
  slope: number;
}

/** What the roof makes of a truss. */
export interface TrussLine {
  span: number;
  /** Place half-way between its ends; under a gable that of the ridge, which may stand aside of there. */
  middle: number;
  /** Depth of the truss u metres from its left support; beyond its ends that of the consoles. */
  depthAt: (u: number) => number;
}

export interface BarSummary {
  mark: BarMark;
  section: SectionBrief;
  count: number;
  /** Length of all bars together. */
  lengthM: number;
  massKg: number;
}

export function trussLine({ B, spans, design }: CanopyDesign, build: BuildSettings): TrussLine {
  const settings = usableBuild(build);
  const span = B / spans; // what the design keeps of it is rounded
  const { middle = span / 2 } = design.truss;
  return { span, middle, depthAt: trussDepth(settings, span, middle) };
}

export function trussBars(canopy: CanopyDesign, build: BuildSettings): TrussBars {
  const { overhangM, slopePct } = usableBuild(build);
  const { truss } = canopy.design;
  const line = trussLine(canopy, build);
  const { span, depthAt } = line;
  const inner = truss.nodes?.slice(1, -1);
  const bottom = inner
    ? [0, ...inner, span]
    : Array.from({ length: truss.nP + 1 }, (_, i) => (span * i) / truss.nP);
  const middles = bottom.slice(1).map((u, i) => (bottom[i]! + u) / 2);
  const top = bottom
    .flatMap((u, i) => (i === 0 ? [u] : [middles[i - 1]!, u]))
    .map((u) => ({ u, z: depthAt(u) }));
  const supports = [0, ...(truss.sup ?? []), span];
  const isSupport = (u: number) => supports.some((at) => Math.abs(at - u) < NEAR_M);

  const bar = (mark: BarMark, section: SectionBrief, [u1, z1]: Node, [u2, z2]: Node): TrussBar => {
    return { mark, u1, z1, u2, z2, section };
  };
  const chord = (mark: BarMark, section: SectionBrief, nodes: Node[]) =>
    nodes.slice(1).map((node, i) => bar(mark, section, nodes[i]!, node));
  const diagonals = middles.flatMap((u, i) => {
    const [left, right] = [bottom[i]!, bottom[i + 1]!];
    const [mark, section] =
      isSupport(left) || isSupport(right) ? (['Р1', truss.dE] as const) : (['Р2', truss.dI] as const);
    const peak: Node = [u, depthAt(u)];
    return [bar(mark, section, [left, 0], peak), bar(mark, section, peak, [right, 0])];
  });
  return {
    bars: [
      ...chord(
        'В1',
        truss.top,
        top.map(({ u, z }) => [u, z]),
      ),
      ...chord(
        'Н1',
        truss.bot,
        bottom.map((u) => [u, 0]),
      ),
      ...diagonals,
      ...bottom.map((u) => bar('С1', truss.post, [u, 0], [u, depthAt(u)])),
    ],
    bottom,
    top,
    ...line,
    consoleM: overhangM,
    slope: slopePct / 100,
  };
}

type Node = readonly [u: number, z: number];

/** A node this near a column stands on it. */
const NEAR_M = 0.02;

/** The bars of a truss and of its two consoles by mark. */
export function barSummary({ bars, consoleM, slope }: TrussBars): BarSummary[] {
  const lengths = bars.map(({ mark, section, u1, z1, u2, z2 }) => ({
    mark,
    section,
    lengthM: Math.hypot(u2 - u1, z2 - z1),
  }));
  if (consoleM > 0) {
    const console = { ...lengths[0]!, lengthM: consoleM * Math.sqrt(1 + slope ** 2) };
    lengths.push(console, console);
  }
  return BAR_MARKS.flatMap((mark) => {
    const marked = lengths.filter((bar) => bar.mark === mark);
    const [first] = marked;
    if (!first) return [];
    const lengthM = sumOf(marked.map((bar) => bar.lengthM));
    const { section } = first;
    return [{ mark, section, count: marked.length, lengthM, massKg: lengthM * section.mass }];
  });
}
