// Lays measured blocks onto framed pages: numbers in, pages out.
import { sumOf } from '../../../core/text/numbers.ts';
import type { Capacities, PaperSize } from './gostPaper.ts';

/** A block as it was measured, in pixels. */
export interface MeasuredBlock {
  key: string;
  size: PaperSize;
  /** Height with the spacing under it. */
  h: number;
  /** A heading: stays with what follows. */
  keepNext?: boolean;
  breakBefore?: boolean;
  /** Shrinks where it is higher than a page. */
  scalable?: boolean;
  /** A drawing: takes the rest of its page. */
  fill?: boolean;
  table?: MeasuredTable;
}

export interface MeasuredTable {
  /** Height of all that is none of the parts below. */
  pad: number;
  cap: number;
  /** Height of the caption where the table goes on. */
  contCap: number;
  head: number;
  rows: readonly number[];
  /** Rows that must not end a page. */
  glue: readonly boolean[];
  note: number;
}

export interface TkpPage {
  size: PaperSize;
  pieces: TkpPiece[];
}

/** What of a block stands on a page. */
export interface TkpPiece {
  key: string;
  /** Rows of a table, the last one not included. */
  from?: number;
  to?: number;
  /** The table began on an earlier page. */
  cont?: true;
  /** Height on the page, of all but drawings. */
  h?: number;
  /** Height of a drawing. */
  fill?: number;
  /** Scale of a block higher than a page. */
  scale?: number;
  /** Scale of blocks that save a page by it. */
  squeeze?: number;
}

export interface PaginatedPage extends TkpPage {
  /** The page was opened because the one before it was full. */
  flow: boolean;
  used: number;
  cap: number;
}

/** A drawing gets at least this share of a page: what fills less than a third of one has it underneath. */
const LEAST_DRAWING = 2 / 3;
const SMALLEST_SCALE = 0.2;
/** Rows of a table that stand together at both ends of a break. */
const ROWS_TOGETHER = 2;

export function paginateBlocks(blocks: readonly MeasuredBlock[], capacities: Capacities): PaginatedPage[] {
  const pages: Pages = { all: [], capacities, drawings: [], drawingsFrom: 0, onlyHeadings: true };
  for (const [i, block] of blocks.entries()) {
    const page = pages.all.at(-1);
    if (page?.size !== block.size || (block.breakBefore && page.pieces.length > 0)) {
      openPage(pages, block.size, false);
    }
    if (block.table) placeTable(pages, block.key, block.table);
    else if (block.fill) placeDrawing(pages, block);
    else
      placeFlow(pages, block, block.keepNext ? needWithNext(blocks, i, lastOf(pages).cap) : { h: block.h });
  }
  return pages.all;
}

/** The pages so far, and what stands on the last one. */
interface Pages {
  all: PaginatedPage[];
  capacities: Capacities;
  /** Drawings that share the rest of the page, and where it begins. */
  drawings: { piece: TkpPiece; h: number }[];
  drawingsFrom: number;
  onlyHeadings: boolean;
}

function openPage(pages: Pages, size: PaperSize, flow: boolean): void {
  const { first, a4, a3 } = pages.capacities;
  const cap = size === 'a3' ? a3 : pages.all.length > 0 ? a4 : first;
  pages.all.push({ size, pieces: [], flow, used: 0, cap });
  pages.drawings = [];
  pages.onlyHeadings = true;
}

function lastOf({ all }: Pages): PaginatedPage {
  return all.at(-1)!;
}

function roomOn({ cap, used }: PaginatedPage): number {
  return cap - used;
}

function add(pages: Pages, piece: TkpPiece, h: number): void {
  const page = lastOf(pages);
  page.pieces.push({ ...piece, h });
  page.used += h;
}

/** The height that must be left on a page. */
interface Need {
  h: number;
  /** Mostly for a drawing: the page opened for it is none that ran over. */
  forDrawing?: boolean;
}

/** What a heading needs: itself, the headings that follow at once, and the start of what they are about. */
function needWithNext(blocks: readonly MeasuredBlock[], index: number, cap: number): Need {
  const { size } = blocks[index]!;
  let headings = 0;
  for (let i = index; i < blocks.length; i++) {
    const block = blocks[i]!;
    if (i > index && (block.size !== size || block.breakBefore)) break;
    if (!block.keepNext) {
      return block.fill
        ? { h: headings + LEAST_DRAWING * cap, forDrawing: true }
        : { h: headings + Math.min(cap, startHeight(block)) };
    }
    headings += block.h;
  }
  return { h: headings };
}

function startHeight({ h, table }: MeasuredBlock): number {
  if (!table) return h;
  const { pad, cap, head, rows, note } = table;
  const isWhole = rows.length <= ROWS_TOGETHER;
  return pad + cap + head + sumOf(rows.slice(0, ROWS_TOGETHER)) + (isWhole ? note : 0);
}

function placeFlow(pages: Pages, block: MeasuredBlock, need: Need): void {
  const { key, h, scalable = false, keepNext = false } = block;
  const { used, cap, pieces } = lastOf(pages);
  // On the next page a figure would leave its headings behind, or a page nearly empty: then it shrinks.
  const isLow = used < (1 - LEAST_DRAWING) * cap && h <= cap;
  const staysHere = scalable && (pages.onlyHeadings || isLow);
  const isEmpty = pieces.length === 0;
  if (need.h > roomOn(lastOf(pages)) && !isEmpty && !staysHere) {
    openPage(pages, block.size, !need.forDrawing);
  }
  const room = roomOn(lastOf(pages));
  if (h > room && scalable) {
    const scale = Math.max(SMALLEST_SCALE, room / h);
    add(pages, { key, scale }, scale * h);
    lastOf(pages).used = lastOf(pages).cap;
  } else {
    add(pages, { key }, h);
  }
  pages.onlyHeadings &&= keepNext;
}

function placeDrawing(pages: Pages, { key, size, h }: MeasuredBlock): void {
  const { cap, pieces } = lastOf(pages);
  const natural = sumOf(pages.drawings.map((drawing) => drawing.h)) + h;
  const joins = pages.drawings.length > 0 && pages.drawingsFrom + natural <= cap;
  if (!joins) {
    const isTooFull = roomOn(lastOf(pages)) < LEAST_DRAWING * cap && pieces.length > 0;
    if (pages.drawings.length > 0 || isTooFull) openPage(pages, size, false);
    pages.drawingsFrom = lastOf(pages).used;
  }
  const piece: TkpPiece = { key };
  const page = lastOf(pages);
  page.pieces.push(piece);
  page.used = page.cap;
  pages.drawings.push({ piece, h });
  const room = page.cap - pages.drawingsFrom;
  const total = sumOf(pages.drawings.map((drawing) => drawing.h));
  for (const drawing of pages.drawings) {
    drawing.piece.fill = room * (total > 0 ? drawing.h / total : 1 / pages.drawings.length);
  }
  pages.onlyHeadings = false;
}

function placeTable(pages: Pages, key: string, table: MeasuredTable): void {
  const { pad, cap, contCap, head, rows, glue, note } = table;
  for (let from = 0, isPlaced = false; !isPlaced; ) {
    const { size, pieces } = lastOf(pages);
    const overhead = pad + (from > 0 ? contCap : cap) + head;
    const room = roomOn(lastOf(pages)) - overhead;
    const taken = rowsThatFit(rows.slice(from), glue.slice(from), note, room);
    const isTooShort = taken < Math.min(ROWS_TOGETHER, rows.length - from);
    const leavesHeading = pages.onlyHeadings && taken > 0;
    if (isTooShort && pieces.length > 0 && !leavesHeading) {
      openPage(pages, size, true);
      continue;
    }
    // On a page of its own a row is placed however high it is.
    const to = Math.min(rows.length, from + Math.max(1, taken));
    isPlaced = to === rows.length;
    const height = overhead + sumOf(rows.slice(from, to)) + (isPlaced ? note : 0);
    add(pages, { key, from, to, ...(from > 0 && { cont: true }) }, height);
    pages.onlyHeadings = false;
    if (!isPlaced) openPage(pages, size, true);
    from = to;
  }
}

/** How many of the rows go onto a page; the note needs room under the last one. */
function rowsThatFit(rows: readonly number[], glue: readonly boolean[], note: number, room: number): number {
  let taken = 0;
  let height = 0;
  while (taken < rows.length) {
    height += rows[taken]!;
    if (height + (taken + 1 === rows.length ? note : 0) > room) break;
    taken++;
  }
  const withoutGlued = (count: number): number =>
    count > 0 && count < rows.length && glue[count - 1] ? withoutGlued(count - 1) : count;
  taken = withoutGlued(taken);
  const isLastAlone = rows.length - taken === 1;
  return isLastAlone && taken > ROWS_TOGETHER ? withoutGlued(taken - 1) : taken;
}
