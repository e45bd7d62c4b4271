// Dimension lines: where the line, its ticks and its number stand, and chains whose numbers add up.
import { roundTo, TOLERANCE } from '../../../core/text/numbers.ts';
import { plural } from '../../../core/text/words.ts';
import { boxBetween, type ScreenBox } from '../boxes.ts';
import { shortMm, TEXT_SIZES } from './paper.ts';
import { rowsOf } from './rows.ts';
import { sheetTextWidth } from './texts.ts';

/** A dimension between two measured points. */
export interface Dim {
  x1: number;
  y1: number;
  x2: number;
  y2: number;
  text: string;
  /** Distance from the points to the dimension line, to the right as one goes from the first to the second. */
  off?: number;
  size?: number;
  /** False: no lines lead from the points to the dimension line. */
  ext?: boolean;
  /** The dimension before it has drawn its first end. */
  joined?: boolean;
  /** How far the number is pushed: along its line, and away from it. */
  along?: number;
  up?: number;
}

/** Gap between a dimension line and its number. */
const CLEAR_MM = 1.1;
/** How far lines run past each other. */
const PAST_MM = 1.5;
const TICK_MM = 0.84;

export interface DimLayout {
  lines: string;
  ticks: string;
  text: { x: number; y: number; turn: number; size: number };
  /** The boxes around the number, and around the dimension line with its ticks. */
  box: ScreenBox;
  line: ScreenBox;
}

export function dimLayout(dim: Dim): DimLayout {
  const { x1, y1, x2, y2, text, off = 0, size = TEXT_SIZES.s, ext = true, joined, along = 0, up = 0 } = dim;
  const length = Math.hypot(x2 - x1, y2 - y1);
  const u = { x: (x2 - x1) / (length || 1), y: (y2 - y1) / (length || 1) };
  const n = { x: -u.y, y: u.x };
  const from = { x: x1 + off * n.x, y: y1 + off * n.y };
  const to = { x: x2 + off * n.x, y: y2 + off * n.y };
  const past = PAST_MM * Math.sign(off);
  const extension = (x: number, y: number, end: Point) =>
    path({ x, y }, { x: end.x + past * n.x, y: end.y + past * n.y });
  const tick = ({ x, y }: Point) => {
    const d = { x: TICK_MM * (u.x + n.x), y: TICK_MM * (u.y + n.y) };
    return path({ x: x - d.x, y: y - d.y }, { x: x + d.x, y: y + d.y });
  };
  // Numbers are read from below and from the right.
  let turn = (Math.atan2(u.y, u.x) * 180) / Math.PI;
  if (turn >= 90 - TOLERANCE) turn -= 180;
  if (turn < -90 - TOLERANCE) turn += 180;
  const read = { x: Math.cos((turn * Math.PI) / 180), y: Math.sin((turn * Math.PI) / 180) };
  const away = CLEAR_MM + up;
  const x = (from.x + to.x) / 2 + away * read.y + along * read.x;
  const y = (from.y + to.y) / 2 - away * read.x + along * read.y;
  const run = { x: PAST_MM * u.x, y: PAST_MM * u.y };
  return {
    lines: [
      path({ x: from.x - run.x, y: from.y - run.y }, { x: to.x + run.x, y: to.y + run.y }),
      ...(ext && off !== 0 ? [...(joined ? [] : [extension(x1, y1, from)]), extension(x2, y2, to)] : []),
    ].join(''),
    ticks: (joined ? '' : tick(from)) + tick(to),
    text: { x, y, turn, size },
    box: turnedBox({ x, y }, read, sheetTextWidth(text, size), size),
    line: boxBetween(from, to, TICK_MM),
  };
}

interface Point {
  x: number;
  y: number;
}

function path(from: Point, to: Point): string {
  return `M${shortMm(from.x)} ${shortMm(from.y)}L${shortMm(to.x)} ${shortMm(to.y)}`;
}

/** The box around a text whose baseline is centred on a point. */
function turnedBox({ x, y }: Point, read: Point, width: number, size: number): ScreenBox {
  const middle = { x: x + 0.36 * size * read.y, y: y - 0.36 * size * read.x };
  const w = Math.abs(width * read.x) + Math.abs(0.72 * size * read.y);
  const h = Math.abs(width * read.y) + Math.abs(0.72 * size * read.x);
  return { x: middle.x - w / 2, y: middle.y - h / 2, w, h };
}

/** One stretch of a chain, in metres of the object. */
export interface ChainLink {
  from: number;
  to: number;
  text: string;
  along: number;
  up: number;
}

/** Stretches that differ by a rounded millimetre only are equal. */
const EQUAL_MM = 1;

/**
 * The dimensions from place to place, in rising order. Each is the difference of places rounded to the millimetre, so
 * together they are the whole. `perM`: millimetres of paper for a metre. Where numbers do not fit, equal steps share
 * one, and what still does not fit stands beside its stretch or above its neighbours.
 */
export function dimChain(places: readonly number[], perM: number, size: number = TEXT_SIZES.s): ChainLink[] {
  const mm = places.map((at) => roundTo(at * 1000, 1));
  const links = mm.slice(1).map((to, i) => ({ from: i, to: i + 1, mm: to - mm[i]! }));
  const fits = ({ mm: length }: { mm: number }) =>
    sheetTextWidth(String(length), size) + 1 <= (length * perM) / 1000;
  // The first and the last number may stand outside.
  const merged = links.slice(1, -1).every(fits) ? links : mergeEqual(links);
  const room = merged.map(({ from, to, mm: length }) => {
    const steps = to - from;
    const text = steps > 1 ? `${stepsText(steps, length)} = ${length}` : String(length);
    return { from: places[from]!, to: places[to]!, text };
  });
  return placed(room, perM, size);
}

type Steps = { from: number; to: number; mm: number };

function mergeEqual(links: readonly Steps[]): Steps[] {
  const runs: (Steps & { step: number })[] = [];
  for (const link of links) {
    const last = runs.at(-1);
    if (last && Math.abs(last.step - link.mm) <= EQUAL_MM) {
      last.to = link.to;
      last.mm += link.mm;
    } else runs.push({ ...link, step: link.mm });
  }
  return runs;
}

/** "4 × 1550", or "7 шагов" where a step is no whole millimetres. */
function stepsText(steps: number, mm: number): string {
  if (mm % steps === 0) return `${steps} × ${mm / steps}`;
  return `${steps} ${plural(steps, 'шаг', 'шага', 'шагов')}`;
}

/** Numbers too wide for their stretch: the first and the last go outside the chain, the others above it. */
function placed(links: readonly Omit<ChainLink, 'along' | 'up'>[], perM: number, size: number): ChainLink[] {
  const numbers = links.map((link, i) => {
    const width = sheetTextWidth(link.text, size) + 1;
    const length = (link.to - link.from) * perM;
    const isEnd = links.length > 1 && width > length && (i === 0 || i === links.length - 1);
    const along = isEnd ? (i === 0 ? -1 : 1) * (length / 2 + width / 2 + PAST_MM) : 0;
    const centre = ((link.from + link.to) / 2) * perM + along;
    const least = width > length && !isEnd ? 1 : 0; // above the lines that end the stretch
    return { link, along, least, from: centre - width / 2, to: centre + width / 2 };
  });
  const rows = rowsOf(numbers);
  return numbers.map(({ link, along }, i) => ({ ...link, along, up: rows[i]! * 1.05 * size }));
}
