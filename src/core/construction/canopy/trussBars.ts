// One truss of the canopy bar by bar, as model and drawings show it.
import type { BuildSettings } from '../../records.ts';
import { sumOf } from '../../text/numbers.ts';
import { usableBuild } from '../buildSettings.ts';
import type { SectionBrief } from '../steel/sections.ts';
import { trussDepth } from '../steel/trusses.ts';
import { BAR_MARKS, type BarMark, type Lattice, latticeOver } from '../steel/trussLattice.ts';
import type { CanopyDesign } from './canopy.ts';

/** The bottom chord lies at the level of the supports. */
export interface TrussBars extends TrussLine, Lattice {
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
  return {
    ...latticeOver(bottom, depthAt, truss, truss.sup),
    ...line,
    consoleM: overhangM,
    slope: slopePct / 100,
  };
}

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
