// Where the trusses of the canopy stand over the rooms, and the truss of one span over any number of supports.
import { memoByRef } from '../memo.ts';
import { placeChambers } from '../plan/places.ts';
import type { AnyChamber, BuildSettings, WallId } from '../records.ts';
import { surfaceOf, WALLS } from '../room/surfaces.ts';
import { roundTo, roundUp, sumOf } from '../text/numbers.ts';
import { canopyChambers } from './buildItems.ts';
import { usableBuild } from './buildSettings.ts';
import { compressionLimit, pickSection, R, type SteelSection, slendernessOf, TUBES } from './sections.ts';
import { panelMm } from './surfacePanels.ts';

/** A room with its panels, in metres from the first room's corner. */
export interface ChamberOutline {
  c: AnyChamber;
  name: string;
  x: number;
  y: number;
  /** Along x and y. */
  l: number;
  w: number;
  /** To the top of the ceiling panels. */
  h: number;
}

export interface CanopyLayout {
  chambers: AnyChamber[];
  out: ChamberOutline[];
  /** Of all outlines. */
  x0: number;
  x1: number;
  y0: number;
  y1: number;
  /** Trusses follow one another along x and span along y. */
  alongX: boolean;
  /** Between the outermost column axes, along and across. */
  Lraw: number;
  Braw: number;
  bays: number;
  step: number;
  /** Like the outlines, from the first room's corner. */
  trussAt: number[];
}

/** A beam under 1 kN/m. */
export interface BeamSolution {
  /** The supports. */
  at: number[];
  /** Moment at x, kN·m: positive where the beam sags. */
  M: (x: number) => number;
  /** Shear just right of x (1) or just left of it (−1), kN. */
  V: (x: number, side: 1 | -1) => number;
  /** One for each support, kN. */
  reactions: number[];
}

/** What a truss takes of the settings. */
export type TrussShape = Pick<BuildSettings, 'roof' | 'slopePct' | 'purlinStepM' | 'trussEndM' | 'overhangM'>;

/** Forces in kN, lengths in m. */
export interface TrussDesign {
  /** Panels: their number, the longest one and the points between them. */
  nP: number;
  p: number;
  nodes: number[];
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
  /** Of one truss, by member. */
  len: { top: number; bot: number; dE: number; dI: number; posts: number };
  /** Of one truss with its gussets, kg. */
  mass: number;
  /** Depth in the middle, and at the ridge or the high end. */
  hMid: number;
  hMax: number;
  /** Under 1 kN/m. */
  reactions: number[];
}

/** Gussets and welds of a truss. */
export const GUSSETS = 1.12;

const LEAST_EXTENT_M = 0.1;

/** The outlines of these rooms, with their place among all of them. A wall that two of them share counts half. */
export function chamberOutlines(
  subset: readonly AnyChamber[],
  all: readonly AnyChamber[] = subset,
): ChamberOutline[] {
  const byId = new Map(subset.map((chamber) => [chamber.id, chamber]));
  const rects = subset.length > 0 ? placeChambers(all, all[0]!.id) : [];
  return rects.flatMap(({ id, x, y, length, width, height }) => {
    const c = byId.get(id);
    if (!c) return [];
    const thickness = (wall: WallId) => {
      const shared = byId.has(surfaceOf(c.input, wall)?.adjacentChamberId ?? '');
      return panelMm(c.input, wall) / (shared ? 2000 : 1000);
    };
    const [a, b, c2, d] = WALLS.map(thickness) as [number, number, number, number];
    return {
      c,
      name: c.name,
      x: x - a,
      y: y - b,
      l: length + a + c2,
      w: width + b + d,
      h: height + panelMm(c.input, 'ceiling') / 1000,
    };
  });
}

/** The grid of trusses over the rooms that stand in the open. */
export const trussLayout = memoByRef(
  (chambers: readonly AnyChamber[], build: BuildSettings): CanopyLayout => {
    const { offsetM, stepM } = usableBuild(build);
    const under = underCanopy(chambers);
    const out = chamberOutlines(under, chambers);
    const x0 = Math.min(...out.map(({ x }) => x));
    const x1 = Math.max(...out.map(({ x, l }) => x + l));
    const y0 = Math.min(...out.map(({ y }) => y));
    const y1 = Math.max(...out.map(({ y, w }) => y + w));
    const alongX = x1 - x0 >= y1 - y0 - 1e-9;
    const [length, width] = alongX ? [x1 - x0, y1 - y0] : [y1 - y0, x1 - x0];
    const Lraw = Math.max(LEAST_EXTENT_M, length + 2 * offsetM);
    const Braw = Math.max(LEAST_EXTENT_M, width + 2 * offsetM);
    const bays = stepsIn(Lraw, stepM);
    const step = Lraw / bays;
    const start = (alongX ? x0 : y0) - offsetM;
    const trussAt = Array.from({ length: bays + 1 }, (_, i) => start + i * step);
    return { chambers: under, out, x0, x1, y0, y1, alongX, Lraw, Braw, bays, step, trussAt };
  },
);

function underCanopy(chambers: readonly AnyChamber[]): AnyChamber[] {
  const open = canopyChambers(chambers);
  if (open.length > 0) return open;
  const built = chambers.filter(({ input }) => !input.existingRoom);
  return built.length > 0 ? built : [...chambers];
}

/** The fewest equal steps of at most `step` metres. */
export function stepsIn(length: number, step: number): number {
  return Math.max(1, roundUp(length / step, 1));
}

/** The beam on its ends and on the supports between them, solved by the equations of three moments. */
export function continuousBeam(span: number, supports: readonly number[]): BeamSolution {
  const at = [0, ...supports, span];
  const spans = at.slice(1).map((right, i) => right - at[i]!);
  const moments = supportMoments(spans);
  const spanAt = (x: number) => {
    const found = at.findIndex((right, i) => i > 0 && right >= x - 1e-9);
    return found === -1 ? spans.length - 1 : found - 1;
  };
  const M = (x: number) => {
    const i = spanAt(x);
    const [l, a] = [spans[i]!, x - at[i]!];
    return (a * (l - a)) / 2 + moments[i]! + ((moments[i + 1]! - moments[i]!) * a) / l;
  };
  const V = (x: number, side: 1 | -1) => {
    const i = spanAt(x + side * 1e-6);
    const l = spans[i]!;
    return l / 2 - (x - at[i]!) + (moments[i + 1]! - moments[i]!) / l;
  };
  const reactions = at.map((x, i) => (i < at.length - 1 ? V(x, 1) : 0) - (i > 0 ? V(x, -1) : 0));
  return { at, M, V, reactions };
}

/** Moments over all supports; those over the ends are 0. */
function supportMoments(spans: readonly number[]): number[] {
  const moments = spans.map(() => 0);
  moments.push(0);
  // Forward: moment i = load[i] − next[i] · moment i + 1.
  const next = [0];
  const load = [0];
  for (let i = 1; i < spans.length; i++) {
    const [left, right] = [spans[i - 1]!, spans[i]!];
    const pivot = 2 * (left + right) - left * next[i - 1]!;
    next.push(right / pivot);
    load.push((-(left ** 3 + right ** 3) / 4 - left * load[i - 1]!) / pivot);
  }
  for (let i = spans.length - 1; i > 0; i--) moments[i] = load[i]! - next[i]! * moments[i + 1]!;
  return moments;
}

/** The truss over `span` under `load`, kN/m. */
export function designTruss(
  span: number,
  load: number,
  shape: TrussShape,
  supports: readonly number[] = [],
): TrussDesign {
  const rise = shape.slopePct / 100;
  const cos = 1 / Math.sqrt(1 + rise ** 2);
  const gable = shape.roof === 'gable';
  const depthAt = (x: number) => shape.trussEndM + rise * (gable ? Math.min(x, span - x) : x);
  const beam = continuousBeam(span, supports);
  const nodes = panelPoints(span, shape, supports);
  const panels = nodes.slice(1).map((b, i) => {
    const a = nodes[i]!;
    const mid = (a + b) / 2;
    const depth = depthAt(mid);
    const length = Math.hypot((b - a) / 2, depth);
    const shear = Math.max(Math.abs(beam.V(a, 1)), Math.abs(beam.V(b, -1)));
    const atSupport = beam.at.some((x) => Math.abs(x - a) < 0.001 || Math.abs(x - b) < 0.001);
    return { width: b - a, mid, length, force: (load * shear * length) / depth, atSupport };
  });
  const p = Math.max(...panels.map(({ width }) => width));

  let sagging = 0;
  let hogging = 0; // over the supports the bottom chord is the one that is pressed
  for (const x of [...nodes, ...panels.map(({ mid }) => mid)]) {
    const force = (load * beam.M(x)) / depthAt(x);
    sagging = Math.max(sagging, force);
    hogging = Math.max(hogging, -force);
  }
  const topLength = p / 2 / cos;
  const top = pickSection(
    TUBES,
    (one) =>
      one.h >= 100 &&
      slendernessOf(one, topLength) <= 120 &&
      sagging / cos <= compressionLimit(one, topLength) &&
      hogging / cos <= one.A * R,
  );
  const botLength = Math.min(span / 2, 6);
  const pressedLength = Math.min(botLength, 3);
  const bot = pickSection(
    TUBES,
    (one) =>
      one.h >= 100 &&
      slendernessOf(one, botLength) <= 400 &&
      sagging <= one.A * R &&
      (hogging === 0 ||
        (slendernessOf(one, pressedLength) <= 150 && hogging <= compressionLimit(one, pressedLength))),
  );

  const diagonals = (group: typeof panels) => {
    const longest = Math.max(...group.map(({ length }) => length));
    const force = Math.max(...group.map((panel) => panel.force));
    return pickSection(TUBES, (one) => one.h >= 60 && isStrut(one, longest, force));
  };
  const atSupports = panels.filter(({ atSupport }) => atSupport);
  const others = panels.filter(({ atSupport }) => !atSupport);
  const secE = diagonals(atSupports);
  const secI = others.length > 0 ? diagonals(others) : secE;
  const posts = nodes.map(depthAt);
  const tallest = Math.max(...posts);
  const secP = pickSection(TUBES, (one) => isStrut(one, 0.8 * tallest, (load * p) / 2));

  const len = {
    top: (span + 2 * shape.overhangM) / cos,
    bot: span,
    dE: 2 * sumOf(atSupports.map(({ length }) => length)),
    dI: 2 * sumOf(others.map(({ length }) => length)),
    posts: sumOf(posts),
  };
  return {
    nP: panels.length,
    p,
    nodes,
    sup: [...supports],
    N: Math.max(sagging, hogging),
    Fd: Math.max(...panels.map(({ force }) => force)),
    top,
    bot,
    secE,
    secI,
    secP,
    len,
    mass:
      GUSSETS *
      (len.top * top.mass +
        len.bot * bot.mass +
        len.dE * secE.mass +
        len.dI * secI.mass +
        len.posts * secP.mass),
    hMid: depthAt(span / 2),
    hMax: depthAt(gable ? span / 2 : span),
    reactions: beam.reactions,
  };
}

function isStrut(section: SteelSection, length: number, force: number): boolean {
  return slendernessOf(section, length) <= 150 && force <= compressionLimit(section, length);
}

/** A panel holds two purlin steps: purlins stand on its ends and in its middle. */
function panelPoints(span: number, { roof, purlinStepM }: TrussShape, supports: readonly number[]): number[] {
  const panelsIn = (length: number) => roundTo(length / (2 * purlinStepM), 1);
  if (supports.length === 0) {
    let count = Math.max(2, panelsIn(span));
    if (roof === 'gable' && count % 2 === 1) count += 1; // a post stands under the ridge
    return Array.from({ length: count + 1 }, (_, i) => (i * span) / count);
  }
  const fixed = [0, ...supports, ...(roof === 'gable' ? [span / 2] : []), span];
  const keyPoints = [...new Set(fixed.map((x) => roundTo(x, 0.001)))].sort((a, b) => a - b);
  return keyPoints.flatMap((to, i) => {
    if (i === 0) return [to];
    const from = keyPoints[i - 1]!;
    const count = Math.max(1, panelsIn(to - from));
    return Array.from({ length: count }, (_, k) => from + ((k + 1) * (to - from)) / count);
  });
}
