// Texts in the middle of something drawn to scale: turned where it is narrow, smaller where it is small.
import { sumOf } from '../../../core/text/numbers.ts';
import { boxAround, boxesOverlap, type ScreenBox } from '../boxes.ts';
import { sheetTextWidth } from './texts.ts';

export interface LabelLine {
  text: string;
  size: number;
}

export interface LabelPlace {
  /** Baselines below the middle, before the label is turned about it. */
  lines: (LabelLine & { down: number; width: number })[];
  turned: boolean;
  /** The box around all lines. */
  box: ScreenBox;
}

const PITCH = 1.35;
const INSET_MM = 1;
/** Smaller letters cannot be read; a text is squeezed then. */
const LEAST_SHARE = 0.6;

export function boxLabel(box: ScreenBox, lines: readonly LabelLine[]): LabelPlace {
  const { x, y, w, h } = box;
  const fit = bestFit(box, lines);
  const { wide, high, turned } = fit;
  const share = Math.max(LEAST_SHARE, fit.share);
  const width = (turned ? h : w) - 2 * INSET_MM;
  let down = (-share * high) / 2;
  const placed = fit.lines.map(({ text, size }) => {
    down += share * PITCH * size;
    return { text, size: share * size, down: down - 0.32 * share * size, width };
  });
  const [along, across] = [Math.min(width, share * wide), share * high];
  const [bw, bh] = turned ? [across, along] : [along, across];
  return {
    lines: placed,
    turned,
    box: { x: x + w / 2 - bw / 2, y: y + h / 2 - bh / 2, w: bw, h: bh },
  };
}

interface Fit {
  lines: readonly LabelLine[];
  wide: number;
  high: number;
  turned: boolean;
  /** Share of the letters' full height. */
  share: number;
}

/** A long text is broken at its blanks where that leaves larger letters, or spares one to turn the sheet. */
function bestFit(box: ScreenBox, lines: readonly LabelLine[]): Fit {
  const fit = fitOf(box, lines);
  const broken = (fit.share < 1 || fit.turned) && breakLongest(lines);
  if (!broken) return fit;
  const other = bestFit(box, broken);
  const least = fit.turned && !other.turned ? 0.9 : 1.1;
  return other.share > least * fit.share ? other : fit;
}

function fitOf({ w, h }: ScreenBox, lines: readonly LabelLine[]): Fit {
  const wide = Math.max(...lines.map(({ text, size }) => sheetTextWidth(text, size)));
  const high = sumOf(lines.map(({ size }) => PITCH * size));
  const shareOf = (along: number, across: number) =>
    Math.min(1, (along - 2 * INSET_MM) / wide, across / high);
  const [level, upright] = [shareOf(w, h), shareOf(h, w)];
  const turned = upright > 1.25 * level;
  return { lines, wide, high, turned, share: turned ? upright : level };
}

/** The lines with the longest one broken at the blank nearest its middle. */
function breakLongest(lines: readonly LabelLine[]): LabelLine[] | undefined {
  const longest = lines.toSorted((a, b) => b.text.length * b.size - a.text.length * a.size)[0]!;
  const { text, size } = longest;
  const fromMiddle = (at: number) => Math.abs(at - text.length / 2);
  const blanks = [...text.matchAll(/ /g)].map(({ index }) => index);
  const at = blanks.sort((a, b) => fromMiddle(a) - fromMiddle(b))[0];
  if (at === undefined) return undefined;
  const halves = [text.slice(0, at), text.slice(at + 1)].map((half) => ({ text: half, size }));
  return lines.flatMap((line) => (line === longest ? halves : [line]));
}

/**
 * The part of a box around which its label stands clear of things drawn in it, as near the middle as can be; all of it
 * where none is free.
 */
export function clearOf(
  box: ScreenBox,
  lines: readonly LabelLine[],
  things: readonly ScreenBox[],
): ScreenBox {
  const { w, h } = boxLabel(box, lines).box;
  const inside = things.filter((thing) => boxesOverlap(thing, box));
  const shifts = (room: number) =>
    [0, 0.12, 0.24, 0.36, 0.48].flatMap((share) => [-share * room, share * room]);
  const spots = shifts(box.w - w - 2).flatMap((dx) => shifts(box.h - h - 2).map((dy) => ({ dx, dy })));
  const free = spots
    .sort((a, b) => Math.hypot(a.dx, a.dy) - Math.hypot(b.dx, b.dy))
    .find(({ dx, dy }) => {
      const label = boxAround(box.x + box.w / 2 + dx, box.y + box.h / 2 + dy, w, h);
      return !inside.some((thing) => boxesOverlap(label, thing, 0.5));
    });
  if (!free) return box;
  const { dx, dy } = free;
  const size = { w: box.w - 2 * Math.abs(dx), h: box.h - 2 * Math.abs(dy) };
  return { x: box.x + Math.max(0, 2 * dx), y: box.y + Math.max(0, 2 * dy), ...size };
}
