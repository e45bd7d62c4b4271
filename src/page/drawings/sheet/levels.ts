// Level marks beside a section, and how those that stand close step aside.
import { levelText } from '../../../core/construction/ground/groundLevels.ts';
import { roundTo } from '../../../core/text/numbers.ts';
import type { ScreenBox } from '../boxes.ts';
import { TEXT_SIZES } from './paper.ts';
import { sheetTextWidth } from './texts.ts';

export type LevelSide = 'right' | 'left';

export interface Level {
  /** Metres from the finished floor. */
  z: number;
  note?: string;
}

/** Height of a mark with its note, and the letters of the note. */
const MARK_MM = 7;
export const LEVEL_NOTE_SIZE = 2;
/** Distance from its tip to the top of its texts. */
const TEXTS_MM = 5.2;
const SHELF_MM = 14;
/** Distance from the tip to the texts, and between two columns of marks. */
export const LEVEL_INSET_MM = 1.5;
const GAP_MM = 2.5;

/** A level as a mark writes it; half a millimetre is none. */
export function levelValue(z: number): string {
  return levelText(roundTo(z, 0.001));
}

/** Width of a mark from the tip to the far end of the shelf or the note. */
export function levelWidth({ z, note = '' }: Level): number {
  const texts = Math.max(sheetTextWidth(levelValue(z), TEXT_SIZES.s), sheetTextWidth(note, LEVEL_NOTE_SIZE));
  return Math.max(SHELF_MM, LEVEL_INSET_MM + texts);
}

/** The box around a mark with its tip at a point. */
export function levelBox(level: Level, x: number, y: number, side: LevelSide): ScreenBox {
  const w = levelWidth(level);
  return { x: side === 'right' ? x : x - w, y: y - TEXTS_MM, w, h: TEXTS_MM + 0.6 };
}

export interface PlacedLevel extends Level {
  y: number;
  /** How far out of the column its tip stands. */
  aside: number;
}

/** What the column takes of the sheet beside its tips. */
export function columnWidth(levels: readonly Level[], toSheet: (z: number) => number): number {
  return Math.max(0, ...placeLevels(levels, toSheet).map((mark) => mark.aside + levelWidth(mark)));
}

/** The marks of one column from the top down. One that would touch others steps aside, as far as it must. */
export function placeLevels(levels: readonly Level[], toSheet: (z: number) => number): PlacedLevel[] {
  const placed: PlacedLevel[] = [];
  for (const level of [...levels].sort((a, b) => b.z - a.z)) {
    const mark = { ...level, y: toSheet(level.z) };
    const steps = [0, ...placed.map(farEnd)].sort((a, b) => a - b); // at the last one stands nothing
    const aside = steps.find((step) => !placed.some((other) => touches({ ...mark, aside: step }, other)))!;
    placed.push({ ...mark, aside });
  }
  return placed;
}

/** Whether a mark would stand in one above it, or in the line that leads there. */
function touches(mark: PlacedLevel, above: PlacedLevel): boolean {
  if (mark.aside >= farEnd(above)) return false;
  const isBefore = above.aside >= farEnd(mark);
  return mark.y - above.y < (isBefore ? TEXTS_MM : MARK_MM);
}

/** Where the next column of marks may begin. */
function farEnd(mark: PlacedLevel): number {
  return mark.aside + levelWidth(mark) + GAP_MM;
}
