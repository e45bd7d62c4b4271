// What wide ceilings hang on: lines of angles from the trusses of the canopy, and under the panels a beam along each
// line. Those in an existing building are hung by the same rules (`hallHangers.ts`).
import type { AnyChamber, BuildSettings } from '../../records.ts';
import { fixed, numFixed, roundTo, roundUp, sumOf } from '../../text/numbers.ts';
import { usableBuild } from '../buildSettings.ts';
import type { CanopyLayout } from '../canopy/trussLayout.ts';
import {
  ANGLES,
  bears,
  CHANNELS,
  LOAD_FACTORS,
  pickSection,
  R,
  type SteelSection,
} from '../steel/sections.ts';
import type { HungLine } from '../steel/trusses.ts';
import { type CeilingGroup, type Interval, inCeilingGroup, joinIntervals } from './commonCeilings.ts';
import type { ChamberOutline } from './outlines.ts';

/** The hangers of one ceiling, in metres. */
export interface CeilingHangers {
  name: string;
  /** Span between the walls; for a common ceiling, between the trusses. */
  spanM: number;
  /** 0: the panels reach from wall to wall. */
  lines: number;
  hangers: number;
  /** Length of one hanger. */
  hangerLenM: number;
  /** The beam along a line. */
  beam?: string;
  /** A common ceiling, and its steel. */
  contour?: true;
  kg?: number;
  note?: string;
}

/** A line as it is drawn, in metres from the corner of the canopy's columns. */
export interface HangerLine {
  chamber: string;
  contour?: true;
  x1: number;
  y1: number;
  x2: number;
  y2: number;
  /** Places of the hangers, 0 … 1 along the line. */
  at: number[];
  beam: string;
}

const ANGLE = ANGLES['63×5'];
const PAIR = '2∟63×5';
/** Factor on the steel of hangers and beams, for bolts and offcuts. */
const FASTENERS = 1.1;
/** Distance between hangers that no truss carries. */
export const HANGER_STEP_M = 1.5;
/** What a hanger is longer than the gap above its ceiling: it reaches into the beam there. */
export const HANGER_EXTRA_M = 0.1;

/**
 * Steel of a ceiling: `lines` of `perLine` hangers `hangerM` long over `run`, under a ceiling `spanM` wide, with
 * beams over `beamSpanM`. `pPoint` is what one hanger carries, kN.
 */
export function hangerSteel(
  lines: number,
  perLine: number,
  run: number,
  hangerM: number,
  spanM: number,
  beamSpanM: number,
  { ceilingKPa }: Pick<BuildSettings, 'ceilingKPa'>,
): { kg: number; beam: SteelSection; pPoint: number } {
  const lineLoad = (ceilingKPa * LOAD_FACTORS.ceiling * spanM) / (lines + 1);
  const beam = pickSection(CHANNELS, (one) => bears(one, (lineLoad * beamSpanM ** 2) / 8));
  const kg = lines * (perLine * hangerM * 2 * ANGLE.mass + run * beam.mass) * FASTENERS;
  return { kg, beam, pPoint: lineLoad * beamSpanM };
}

/**
 * Whether the ceiling is sold. Somebody else supplies one that was taken out, and its hangers; the trusses carry it all
 * the same.
 */
export function isCeilingOurs({ input }: AnyChamber): boolean {
  return !input.panelsOff?.includes('ceiling');
}

/**
 * The ceilings under the canopy: common ones first, then the other rooms'. `H`: height of the trusses' underside. `hung`:
 * what the lines of all ceilings bring to a truss, also of those that somebody else supplies.
 */
export function canopyHangers(
  layout: CanopyLayout,
  groups: readonly CeilingGroup[],
  H: number,
  trussPanelM: number,
  build: BuildSettings,
): { ceilings: CeilingHangers[]; lines: HangerLine[]; kg: number; contourKg: number; hung: HungLine[] } {
  const settings = usableBuild(build);
  const common = groups.map((group) => commonCeiling(group, layout, H, trussPanelM, settings));
  const own = layout.out
    .filter(({ c }) => !inCeilingGroup(groups, c.id))
    .map((outline) => ({ ...ownCeiling(outline, layout, H, settings), isOurs: isCeilingOurs(outline.c) }));
  const ours = [...common, ...own.filter(({ isOurs }) => isOurs)];
  return {
    ceilings: ours.map(({ ceiling }) => ceiling),
    lines: ours.flatMap(({ lines }) => lines),
    kg: sumOf(ours.map(({ kg }) => kg)),
    contourKg: sumOf(common.map(({ ceiling }) => ceiling.kg ?? 0)),
    hung: [...common, ...own].flatMap(({ lines, kN }) =>
      lines.map((line) => ({ at: placesOnTruss(line, layout), kN })),
    ),
  };
}

interface HungCeiling {
  ceiling: CeilingHangers;
  lines: HangerLine[];
  kg: number;
  /** What comes from one hanger, or from a beam between the trusses, to a truss. */
  kN: number;
}

/** Where the hangers of a line hang on a truss, metres across the canopy from its first columns. */
function placesOnTruss({ x1, y1, x2, y2, at }: HangerLine, { alongX, Braw }: CanopyLayout): number[] {
  const [from, to] = alongX ? [y1, y2] : [Braw - x1, Braw - x2];
  return from === to ? [from] : at.map((share) => from + share * (to - from));
}

/** One ceiling over several rooms: a pair of angles under every truss that crosses them. */
function commonCeiling(
  group: CeilingGroup,
  layout: CanopyLayout,
  H: number,
  trussPanelM: number,
  { ceilingKPa, offsetM }: BuildSettings,
): HungCeiling {
  const { alongX, step, trussAt } = layout;
  const lineLoad = ceilingKPa * LOAD_FACTORS.ceiling * step;
  const spacing = Math.min(trussPanelM, Math.sqrt((8 * R * 2 * ANGLE.W) / (100 * lineLoad)));
  const hangerM = Math.max(0.1, H - (group.height + group.thicknessMm / 1000) + HANGER_EXTRA_M);
  const [x, y] = [layout.x0 - offsetM, layout.y0 - offsetM];
  const lines: HangerLine[] = [];
  let hangers = 0;
  let kg = 0;
  for (const truss of trussAt) {
    for (const [from, to] of crossed(group, truss, alongX)) {
      const perLine = hangersAlong(to - from, spacing);
      hangers += perLine;
      kg += (to - from + perLine * hangerM) * 2 * ANGLE.mass * FASTENERS;
      const ends = alongX
        ? { x1: truss - x, y1: from - y, x2: truss - x, y2: to - y }
        : { x1: from - x, y1: truss - y, x2: to - x, y2: truss - y };
      lines.push({ chamber: 'общий потолок', contour: true, ...ends, at: evenly(perLine), beam: PAIR });
    }
  }
  const ceiling: CeilingHangers = {
    name: `Общий потолок: ${group.names.join(', ')}`,
    spanM: roundTo(step, 0.01),
    lines: lines.length,
    hangers,
    hangerLenM: roundTo(hangerM, 0.01),
    beam: PAIR,
    contour: true,
    kg: roundTo(kg, 1),
    note: `потолок по наружному контуру ${group.ids.length} камер: панели от фермы до фермы (${numFixed(step)} м) на спаренном уголке ${PAIR} под нижним поясом каждой фермы, ${lines.length} лин., ${hangers} подвесов ${PAIR} длиной ${numFixed(hangerM)} м через ${numFixed(spacing)} м; у наружных стен — на стеновых панелях, перегородки — до потолка`,
  };
  return { ceiling, lines, kg, kN: lineLoad * spacing };
}

/** Where a truss passes over the rooms of a group, across the canopy. */
function crossed({ rects }: CeilingGroup, truss: number, alongX: boolean): Interval[] {
  const spans = rects
    .map(({ x, y, l, w }) => (alongX ? { u: x, du: l, v: y, dv: w } : { u: y, du: w, v: x, dv: l }))
    .filter(({ u, du }) => truss - u > EDGE_M && u + du - truss > EDGE_M)
    .map(({ v, dv }): Interval => [v, v + dv]);
  return joinIntervals(spans);
}

/** A truss this near the edge of a room does not carry its ceiling. */
const EDGE_M = 0.05 + 1e-9;

/** A room's own ceiling: lines parallel to its long side. */
function ownCeiling(
  outline: ChamberOutline,
  layout: CanopyLayout,
  H: number,
  settings: BuildSettings,
): HungCeiling {
  const { c, name } = outline;
  const { short, long, lines } = hangerLines(c, settings);
  const spanM = roundTo(short, 0.01);
  if (lines === 0) {
    return { ceiling: { name, spanM, lines, hangers: 0, hangerLenM: 0 }, lines: [], kg: 0, kN: 0 };
  }
  const lengthwise = c.input.room.length >= c.input.room.width;
  const crossesTrusses = lengthwise === layout.alongX;
  const at = crossesTrusses
    ? (trussesOver(outline, layout) ?? evenly(2))
    : evenly(hangersAlong(long, HANGER_STEP_M));
  const perLine = at.length;
  const beamSpanM = crossesTrusses ? layout.step : HANGER_STEP_M;
  const hangerM = H - outline.h + HANGER_EXTRA_M;
  const { kg, beam, pPoint } = hangerSteel(lines, perLine, long, hangerM, short, beamSpanM, settings);
  const x = outline.x - layout.x0 + settings.offsetM;
  const y = outline.y - layout.y0 + settings.offsetM;
  const drawn = Array.from({ length: lines }, (_, i): HangerLine => {
    const share = (i + 1) / (lines + 1);
    const [dx, dy] = [outline.l * share, outline.w * share];
    const ends = lengthwise
      ? { x1: x, y1: y + dy, x2: x + outline.l, y2: y + dy }
      : { x1: x + dx, y1: y, x2: x + dx, y2: y + outline.w };
    return { chamber: name, ...ends, at, beam: beam.name };
  });
  const capacity = 2 * ANGLE.A * R;
  const extraBeams = crossesTrusses
    ? ''
    : ' — линия идёт вдоль ферм: подвесы через 1,5 м к дополнительным балкам между фермами';
  const ceiling: CeilingHangers = {
    name,
    spanM,
    lines,
    hangers: lines * perLine,
    hangerLenM: roundTo(hangerM, 0.01),
    beam: beam.name,
    note: `${linesText(lines, perLine, hangerM)}; усилие ${fixed(pPoint, 1)} кН (несущая способность ${fixed(capacity, 0)} кН); балка под панели ${beam.name}${extraBeams}`,
  };
  const perBeam = settings.ceilingKPa * LOAD_FACTORS.ceiling * layout.step * HANGER_STEP_M;
  return { ceiling, lines: drawn, kg, kN: crossesTrusses ? pPoint : perBeam };
}

/** Places of the trusses over a room, 0 … 1 along the canopy; nothing where none crosses it. */
function trussesOver({ x, y, l, w }: ChamberOutline, layout: CanopyLayout): number[] | undefined {
  const [from, length] = layout.alongX ? [x, l] : [y, w];
  const over = layout.trussAt.filter((truss) => truss - from > EDGE_M && from + length - truss > EDGE_M);
  return over.length > 0 ? over.map((truss) => (truss - from) / length) : undefined;
}

/** The sides of a room, and how many lines its ceiling needs between the walls. */
export function hangerLines(
  { input }: AnyChamber,
  { maxCeilingSpanM }: BuildSettings,
): { short: number; long: number; lines: number } {
  const { length, width } = input.room;
  const short = Math.min(length, width);
  return {
    short,
    long: Math.max(length, width),
    lines: Math.max(0, roundUp(short / maxCeilingSpanM, 1) - 1),
  };
}

export function hangersAlong(length: number, step: number): number {
  return Math.max(2, roundUp(length / step, 1) + 1);
}

/** Places at equal distances on a line, from end to end, 0 … 1. */
function evenly(count: number): number[] {
  return Array.from({ length: count }, (_, i) => i / (count - 1));
}

export function linesText(lines: number, perLine: number, hangerM: number): string {
  return `${lines} лин. × ${perLine} подвесов ${PAIR} длиной ${fixed(hangerM, 2)} м`;
}
