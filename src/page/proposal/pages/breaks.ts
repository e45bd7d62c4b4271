// Where a long sheet may be cut into pages: headings go with what follows them, sums with what they add up, and a
// table leaves no single row on either side. Plain numbers, without a page.
import { sumOf } from '../../../core/text/numbers.ts';

/** A piece of a sheet that stays whole. Its edges are in pixels from the top of the sheet's content. */
export interface BreakUnit {
  top: number;
  bottom: number;
  /** A heading: it never ends a page. */
  head?: boolean;
  /** A sum, a caption, a signature: it never begins one. */
  tailRow?: boolean;
  /** For a table row or a line of a long text: the number of the table body, or text, that it belongs to. */
  tbody?: number;
}

/** What stands around several units, such as a table: every page repeats what it has above its first unit. */
export interface BreakBox {
  top: number;
  /** Units from `first` up to, but without, `end`. */
  first: number;
  end: number;
}

/** Rows of a table body that stay together on either side of a break. */
const ROWS_TOGETHER = 2;
/** Share of the room on a page: what fills less stands on no page of its own if it need not. */
export const LEAST_FILLED = 1 / 3;
/** The same for what a last page may take over: heads of tables come on top of it. */
const MOST_TAKEN = 0.9;
/** Rules may undo each other; then the break stays where it is. */
const MOST_PASSES = 50;
/** Rows that may be pulled onto a page to end their table there. */
const MOST_ROWS_PULLED = 6;

/** The first unit of the next page, when a page begins with `start` and has so much room. */
export function nextBreak(
  units: readonly BreakUnit[],
  boxes: readonly BreakBox[],
  start: number,
  room: number,
): number {
  const repeated = sumOf(
    boxes
      .filter(({ first, end }) => first < start && start < end)
      .map(({ top, first }) => Math.max(0, units[first]!.top - top)),
  );
  const pageBottom = units[start]!.top - repeated + room;
  const firstOver = units.findIndex(({ bottom }, i) => i > start && bottom > pageBottom);
  return firstOver < 0 ? units.length : adjustBreak(units, start, firstOver);
}

/** The first unit that is no heading. A page holds at least that: a title does not stand alone. */
export function firstContent(units: readonly BreakUnit[], start: number): number {
  const at = units.findIndex(({ head }, i) => i >= start && !head);
  return at < 0 ? start : at;
}

/**
 * Where the last page begins instead of `last`, so that it is not left nearly empty. It stays where the page before,
 * which begins with `start`, would then be, or where too much would come over.
 */
export function fullerEnd(units: readonly BreakUnit[], start: number, last: number, room: number): number {
  const { bottom } = units.at(-1)!;
  const leftFrom = (at: number) => bottom - units[at]!.top;
  let at = last;
  while (at > start + 1 && leftFrom(at) < LEAST_FILLED * room) at = adjustBreak(units, start, at - 1);
  const isLowBefore = units[at]!.top - units[start]!.top < LEAST_FILLED * room;
  return isLowBefore || leftFrom(at) > MOST_TAKEN * room ? last : at;
}

/** The break moved back to where one may be; the page keeps at least one unit. */
export function adjustBreak(units: readonly BreakUnit[], start: number, wanted: number): number {
  let at = wanted;
  for (let pass = 0; pass < MOST_PASSES; pass++) {
    const before = at;
    while (at - 1 > start && units[at - 1]!.head) at--;
    while (at - 1 > start && units[at]?.tailRow) at--;
    at = keepRowsTogether(units, start, at);
    if (at === before) break;
  }
  return Math.max(at, start + 1);
}

function keepRowsTogether(units: readonly BreakUnit[], start: number, at: number): number {
  const tbody = units[at]?.tbody;
  if (tbody === undefined || units[at - 1]?.tbody !== tbody) return at;
  const first = units.findIndex((unit) => unit.tbody === tbody);
  const after = lastRow(units, at) + 1 - at;
  const before = at - Math.max(first, start);
  const missing = ROWS_TOGETHER - after;
  if (missing > 0 && before - missing >= ROWS_TOGETHER) return at - missing;
  return before < ROWS_TOGETHER && first > start ? first : at;
}

/**
 * How much further a page could reach when its spacing were tighter: up to the end of the table that it cuts, or by
 * one unit. Nothing where too many rows are left.
 */
export function furtherBreak(units: readonly BreakUnit[], at: number): number | undefined {
  let end = lastRow(units, at) + 1;
  if (end - at > MOST_ROWS_PULLED) return undefined;
  while (end < units.length && adjustBreak(units, 0, end) !== end) end++;
  return end;
}

/** The last row of the table body that the unit belongs to; the unit itself outside tables. */
function lastRow(units: readonly BreakUnit[], at: number): number {
  const { tbody } = units[at]!;
  return tbody === undefined ? at : units.findLastIndex((unit) => unit.tbody === tbody);
}
