// The ways to write a room's name and size into the room, and the places for each.
import { clamp, TOLERANCE } from '../../../core/text/numbers.ts';
import { approxTextWidth } from '../../kit/textWidth.ts';
import { wrapWords } from '../../kit/wrapWords.ts';
import { boxAround, type ScreenBox } from '../boxes.ts';
import type { LabelSpot } from './labels.ts';

const MIN_FONT = 7.5;
const MAX_FONT = 12.5;

export interface LabelVariant {
  /** Lines of the name. */
  lines: string[];
  fs: number;
  /** The subtitle, maybe empty. */
  sub: string;
  /** The subtitle stands on a line of its own. */
  two: boolean;
  /** The name was shortened. */
  cut: boolean;
  tw: number;
  th: number;
  /** 0 is the best way to write it. */
  rank: number;
}

/** What all places of one way to write a label have in common: where it stands, its box says. */
export interface RoomLabelText extends LabelVariant {
  /** Turned by 90° to read upwards. */
  rot: boolean;
}

/** The name in one line, in two, or cut, as large as the width allows. */
export function fitRoomName(name: string, width: number): { lines: string[]; fs: number; cut: boolean } {
  const usable = Math.max(width, approxTextWidth('Камера 10', MIN_FONT));
  const whole = [[name], balanced(name)].find((lines) => lines && fits(lines, sizeFor(lines, width), usable));
  if (whole) return { lines: whole, fs: sizeFor(whole, width), cut: false };
  const kept = Math.max(3, Math.floor(usable / 4.5 + TOLERANCE) - 1);
  return { lines: [`${name.slice(0, kept).trimEnd()}…`], fs: MIN_FONT, cut: true };
}

/** The name for paper, where nobody can ask for the whole of it: a long one takes up to four lines before it is cut. */
export function wrapRoomName(name: string, width: number): { lines: string[]; fs: number; cut: boolean } {
  const fit = fitRoomName(name, width);
  if (!fit.cut) return fit;
  const lines = [3, 4].map((most) => splitLines(name, most)).find((some) => fits(some, MIN_FONT, width));
  return lines ? { lines, fs: sizeFor(lines, width), cut: false } : fit;
}

/** A text in at most so many lines, as even as its words allow. */
export function splitLines(text: string, most: number): string[] {
  const words = text.split(/\s+/);
  for (let letters = longest(words); ; letters++) {
    const lines = wrapWords(words.join(' '), (line) => line.length <= letters);
    if (lines.length <= most) return lines;
  }
}

/** Two lines for a text that is too long for one; the size may fall below what can be read. */
export function splitTwoLines(text: string, width: number): { lines: string[]; fs: number } {
  const lines = (text.length * 5.6 > width && balanced(text)) || [text];
  return { lines, fs: Math.min(10, width / (longest(lines) * 0.6)) };
}

export function labelVariant(
  lines: string[],
  fs: number,
  sub: string,
  two: boolean,
  cut: boolean,
  rank: number,
): LabelVariant {
  const name = Math.max(...lines.map((line) => approxTextWidth(line, fs)));
  const more = (lines.length - 1) * fs;
  const size = two
    ? { tw: Math.max(name, sub.length * 5), th: fs + 13 + more }
    : { tw: name + (sub ? sub.length * 5 + 6 : 0), th: fs + 2 + more };
  return { lines, fs, sub, two, cut, rank, ...size };
}

/** Shares of a length to try, from the middle outwards. */
export function spotFractions(length: number, step: number): number[] {
  const n = Math.max(7, Math.ceil(length / step));
  const offMiddle = (i: number) => Math.abs(2 * i - (n - 1));
  return Array.from({ length: n }, (_, i) => i)
    .sort((a, b) => offMiddle(a) - offMiddle(b))
    .map((i) => i / (n - 1));
}

/**
 * Every place in a room for every way to write its label. The middle is cheapest, with `topBias` the middle of
 * the top edge. Turned ways count only in a room that is clearly taller than wide.
 */
export function labelSpots(
  room: ScreenBox,
  variants: readonly LabelVariant[],
  turned: readonly LabelVariant[],
  topBias = false,
): LabelSpot<RoomLabelText>[] {
  const step = Math.max(4, Math.sqrt((room.w * room.h) / 1500));
  const across = spotFractions(room.w, step);
  const down = spotFractions(room.h, step);
  const midX = room.x + room.w / 2;
  const midY = room.y + room.h / 2;

  const spotsOf = (variant: LabelVariant, rot: boolean): LabelSpot<RoomLabelText>[] => {
    const [w, h] = rot ? [variant.th, variant.tw] : [variant.tw, variant.th];
    if (w > room.w - 6 || h > room.h - 4) return [];
    const data = { ...variant, rot };
    const kind = 60 * variant.rank + (rot ? 35 : 0) + 12 * Math.max(0, 11 - variant.fs);
    return down.flatMap((fy) =>
      across.map((fx) => {
        const cx = clamp(room.x + fx * room.w, room.x + w / 2 + 3, room.x + room.w - w / 2 - 3);
        const cy = clamp(room.y + fy * room.h, room.y + h / 2 + 2, room.y + room.h - h / 2 - 2);
        const box = boxAround(cx, cy, w, h);
        const away = topBias
          ? 2 * Math.abs(box.y - room.y) + Math.abs(cx - midX)
          : Math.hypot(cx - midX, cy - midY);
        return { box, data, cost: away + kind };
      }),
    );
  };
  return [
    ...variants.flatMap((variant) => spotsOf(variant, false)),
    ...(room.h > 1.4 * room.w ? turned.flatMap((variant) => spotsOf(variant, true)) : []),
  ];
}

/** The split into two lines whose longer line is shortest; nothing for a single word. */
function balanced(text: string): string[] | undefined {
  const words = text.split(/\s+/);
  const splits = words
    .slice(1)
    .map((_, i) => [words.slice(0, i + 1).join(' '), words.slice(i + 1).join(' ')]);
  const shortest = Math.min(...splits.map(longest));
  return splits.find((lines) => longest(lines) === shortest);
}

function longest(lines: readonly string[]): number {
  return Math.max(...lines.map((line) => line.length));
}

function sizeFor(lines: readonly string[], width: number): number {
  return clamp(width / (longest(lines) * 0.6), MIN_FONT, MAX_FONT);
}

function fits(lines: readonly string[], fs: number, usable: number): boolean {
  return longest(lines) * fs * 0.6 <= usable + TOLERANCE;
}
