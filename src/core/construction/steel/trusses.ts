import type { BuildSettings } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import { roundTo, sumOf } from '../../text/numbers.ts';
import { continuousBeam, momentsUnderPoints } from './continuousBeam.ts';
import { latticeForces, type TrussPanel } from './latticeForces.ts';
import { compressionLimit, pickSection, R, type SteelSection, slendernessOf, TUBES } from './sections.ts';

/** The settings that a truss depends on. */
export type TrussShape = Pick<
  BuildSettings,
  'roof' | 'slopePct' | 'purlinStepM' | 'trussEndM' | 'overhangM'
> & {
  /** Two purlins lie this far beside the ridge; otherwise one lies on it. */
  besideRidgeM?: number;
};

/** What hangs from a truss at once: places from its left end, m, and the force at each, kN. */
export interface HungLine {
  at: readonly number[];
  kN: number;
}

/** How a truss is divided, whatever it carries. Lengths in m. */
export interface TrussPanels {
  /** The points between its panels, and the length of the longest one. */
  nodes: number[];
  p: number;
  /** Place half-way between the ends; under a gable that of its ridge, which may stand over a column near there. */
  middle: number;
}

/** Forces in kN, lengths in m. */
export interface TrussDesign extends TrussPanels {
  /** Number of panels. */
  nP: number;
  /** Supports between the ends. */
  sup: number[];
  /** The largest force of a chord and of a diagonal. */
  N: number;
  Fd: number;
  top: SteelSection;
  bot: SteelSection;
  /** Diagonals of the panels at supports, and of the others. */
  secE: SteelSection;
  secI: SteelSection;
  /** Posts. */
  secP: SteelSection;
  /** Lengths in one truss, by member. */
  len: { top: number; bot: number; dE: number; dI: number; posts: number };
  /** Mass of one truss with its gussets, kg. */
  mass: number;
  /** Depth in the middle, and at the ridge or the high end. */
  hMid: number;
  hMax: number;
  /** Reactions under 1 kN/m. */
  reactions: number[];
}

/** Gussets and welds of a truss. */
export const GUSSETS = 1.12;

/** The truss over `span` under `load`, kN/m. `bending`: of the bottom chord, kN·m in each panel. */
export function designTruss(
  span: number,
  load: number,
  shape: TrussShape,
  supports: readonly number[] = [],
  bending: readonly number[] = [],
): TrussDesign {
  const cos = 1 / Math.sqrt(1 + (shape.slopePct / 100) ** 2);
  const gable = shape.roof === 'gable';
  const { nodes, p, middle } = trussPanels(span, shape, supports);
  const depthAt = trussDepth(shape, span, middle);
  const beam = continuousBeam(span, supports);
  const { panels, posts } = latticeForces(load, nodes, depthAt, beam);

  const pieceAt = (x: number, moment = 0) => ({ force: (load * beam.M(x)) / depthAt(x), moment });
  const along = [...nodes, ...panels.map(({ mid }) => mid)].map((x) => pieceAt(x));
  // A purlin beside the ridge bends the chord between its nodes.
  const besideRidgeM = gable ? (shape.besideRidgeM ?? 0) : 0;
  const ridge = pieceAt(middle, ((load * p) / 4) * besideRidgeM * (1 - besideRidgeM / (p / 2)));
  const hung = panels.map(({ mid }, i) => pieceAt(mid, bending[i]));
  const top = pickTopChord([...along, ridge], p / 2, cos);
  const bot = pickBottomChord([...along, ...hung], span);

  const diagonals = (group: readonly TrussPanel[]) => {
    const longest = Math.max(...group.map(({ length }) => length));
    const force = Math.max(...group.map((panel) => panel.force));
    return pickSection(
      TUBES,
      (one) =>
        one.h >= 60 &&
        isStrut(one, longest, force) &&
        group.every(({ length, chordForce }) => isStrut(one, length, chordForce)),
    );
  };
  const atSupports = panels.filter(({ atSupport }) => atSupport);
  const others = panels.filter(({ atSupport }) => !atSupport);
  const secE = diagonals(atSupports);
  const secI = others.length > 0 ? diagonals(others) : secE;
  const heights = nodes.map(depthAt);
  const secP = pickPosts(posts, Math.max(...heights), (load * p) / 2);

  const len = {
    top: (span + 2 * shape.overhangM) / cos,
    bot: span,
    dE: 2 * sumOf(atSupports.map(({ length }) => length)),
    dI: 2 * sumOf(others.map(({ length }) => length)),
    posts: sumOf(heights),
  };
  const bars =
    len.top * top.mass + len.bot * bot.mass + len.dE * secE.mass + len.dI * secI.mass + len.posts * secP.mass;
  return {
    nP: panels.length,
    p,
    nodes,
    sup: [...supports],
    middle,
    N: Math.max(...along.map(({ force }) => Math.abs(force))),
    Fd: Math.max(...panels.flatMap(({ force, chordForce }) => [force, chordForce])),
    top,
    bot,
    secE,
    secI,
    secP,
    len,
    mass: GUSSETS * bars,
    hMid: depthAt(span / 2),
    hMax: depthAt(gable ? middle : span),
    reactions: beam.reactions,
  };
}

/** How the bottom chord bends in each panel by what hangs between its nodes, kN·m. */
export function bottomBending({ nodes }: TrussPanels, hung: readonly HungLine[]): number[] {
  const moments = hung.map(({ at, kN }) => momentsUnderPoints(nodes, at).map((moment) => moment * kN));
  return nodes.slice(1).map((_, i) => Math.max(0, ...moments.map((one) => one[i]!)));
}

/** Said of a truss whose chords are the heaviest ones. */
export function trussRemarks({ top, bot }: TrussDesign): Remark[] {
  if (![top, bot].includes(TUBES.at(-1)!)) return [];
  const text = 'Пояс фермы на пределе сортамента — уменьшите пролёт или шаг ферм.';
  return [remark('steelAtLimit', text)];
}

/** Panels of the truss over `span`. */
export function trussPanels(span: number, shape: TrussShape, supports: readonly number[] = []): TrussPanels {
  const middle = shape.roof === 'gable' ? ridgePlace(span, shape, supports) : span / 2;
  const nodes = panelPoints(span, shape, supports, middle);
  return { nodes, p: Math.max(...nodes.slice(1).map((b, i) => b - nodes[i]!)), middle };
}

/** How deep a truss is under its roof, x metres from its left end. Both slopes of a gable are equally steep. */
export function trussDepth(
  { roof, slopePct, trussEndM }: Pick<TrussShape, 'roof' | 'slopePct' | 'trussEndM'>,
  span: number,
  ridge: number,
): (x: number) => number {
  const longer = Math.max(ridge, span - ridge);
  return (x) => trussEndM + (slopePct / 100) * (roof === 'gable' ? longer - Math.abs(x - ridge) : x);
}

/**
 * A piece of a chord: the force in it, kN, and what bends it, kN·m. Where the truss sags, the force is more than 0: it presses
 * the top chord and pulls the bottom one. Over a column it is the other way round.
 */
interface ChordPiece {
  force: number;
  moment: number;
}

/** `purlinM`: how far apart the purlins hold it, on the plan. */
function pickTopChord(pieces: readonly ChordPiece[], purlinM: number, cos: number): SteelSection {
  const length = purlinM / cos;
  return pickSection(
    TUBES,
    (one) =>
      one.h >= 100 &&
      slendernessOf(one, length) <= 120 &&
      pieces.every(({ force, moment }) => carries(one, length, force / cos, moment)),
  );
}

function pickBottomChord(pieces: readonly ChordPiece[], span: number): SteelSection {
  const length = Math.min(span / 2, 6);
  const pressedLength = Math.min(length, 3);
  const isPressed = pieces.some(({ force }) => force < 0);
  return pickSection(
    TUBES,
    (one) =>
      one.h >= 100 &&
      slendernessOf(one, length) <= 400 &&
      (!isPressed || slendernessOf(one, pressedLength) <= 150) &&
      pieces.every(({ force, moment }) => carries(one, pressedLength, -force, moment)),
  );
}

/** Whether a section carries what presses it, or pulls it where that is less than 0, together with what bends it. */
function carries(section: SteelSection, length: number, pressing: number, moment: number): boolean {
  const limit = pressing > 0 ? compressionLimit(section, length) : section.A * R;
  return Math.abs(pressing) / limit + (moment * 100) / (section.Wx * R) <= 1;
}

/** One section for all posts. `forces`: on each of them; `least`: what the tallest has to carry at least, kN. */
function pickPosts(forces: readonly number[], tallest: number, least: number): SteelSection {
  const pressing = Math.max(least, ...forces);
  const pulling = -Math.min(...forces);
  return pickSection(TUBES, (one) => isStrut(one, 0.8 * tallest, pressing) && pulling <= one.A * R);
}

function isStrut(section: SteelSection, length: number, force: number): boolean {
  return slendernessOf(section, length) <= 150 && force <= compressionLimit(section, length);
}

/** Least distance between two nodes of a truss, m: a shorter panel would be all gussets. */
export function leastPanelM({ purlinStepM }: Pick<TrussShape, 'purlinStepM'>): number {
  return purlinStepM / 2;
}

/**
 * Place of the ridge: in the middle; where a column stands too near for a panel between them, over that column or
 * half-way between two, where the diagonals of their panel meet.
 */
function ridgePlace(span: number, shape: TrussShape, supports: readonly number[]): number {
  const middle = span / 2;
  const fromMiddle = (x: number) => Math.abs(x - middle);
  if (supports.every((x) => fromMiddle(x) >= leastPanelM(shape) - 1e-9)) return middle;
  const halfWays = supports.slice(1).map((x, i) => (x + supports[i]!) / 2);
  return [...supports, ...halfWays].reduce((one, x) => (fromMiddle(x) < fromMiddle(one) - 1e-9 ? x : one));
}

/** A panel holds two purlin steps: purlins stand on its ends and in its middle. */
function panelPoints(span: number, shape: TrussShape, supports: readonly number[], ridge: number): number[] {
  const { roof, purlinStepM } = shape;
  const panelsIn = (length: number) => roundTo(length / (2 * purlinStepM), 1);
  if (supports.length === 0) {
    let count = Math.max(2, panelsIn(span));
    if (roof === 'gable' && count % 2 === 1) count += 1; // a post stands under the ridge
    return Array.from({ length: count + 1 }, (_, i) => (i * span) / count);
  }
  const hasPost = roof === 'gable' && supports.every((x) => Math.abs(x - ridge) >= leastPanelM(shape) - 1e-9);
  const fixed = [0, ...supports, ...(hasPost ? [ridge] : []), span];
  const keyPoints = [...new Set(fixed.map((x) => roundTo(x, 0.001)))].sort((a, b) => a - b);
  return keyPoints.flatMap((to, i) => {
    if (i === 0) return [to];
    const from = keyPoints[i - 1]!;
    const count = Math.max(1, panelsIn(to - from));
    return Array.from({ length: count }, (_, k) => from + ((k + 1) * (to - from)) / count);
  });
}
