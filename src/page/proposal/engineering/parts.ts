// What the sections are written with. Keys and numbers come later, when the whole document stands (`tkpBlocks`).
import type { KpNoteSection } from '../../../core/proposal/kpSections.ts';
import { numDisplay, sumOf } from '../../../core/text/numbers.ts';
import type { TkpContext } from './context.ts';
import type { TableContent, TkpCell, TkpColumn, TkpDrawing, TkpFlow, TkpRow } from './tkpBlock.ts';

/** A block without its number. */
export type TkpPart = TablePart | FigurePart | FlowPart;

export interface TablePart extends TableContent {
  part: 'table';
}

export interface FigurePart {
  part: 'figure';
  title: string;
  drawing: TkpDrawing;
  /** Takes the rest of its page. */
  fill?: boolean;
  /** Names the page in its title block. */
  isSheet?: boolean;
  /** Tables that stay with the figure on one page. */
  tables?: readonly TablePart[];
  note?: string;
}

export interface FlowPart extends Pick<TkpFlow, 'node' | 'keepNext'> {
  part: 'flow';
  /** Name of a block that is looked for; others are counted. */
  key?: string;
}

type Column = readonly [heading: string, width: number, align?: 'r' | 'c'];

export function table(
  title: string,
  cols: readonly Column[],
  rows: readonly (TkpRow | TkpRow['c'])[],
  more: Pick<TableContent, 'cls' | 'note'> = {},
): TablePart {
  return {
    part: 'table',
    title,
    cols: cols.map(([h, w, a]): TkpColumn => ({ h, w, ...(a && { a }) })),
    rows: rows.map((row) => ('c' in row ? row : { c: row })),
    ...more,
  };
}

/** A table of names and values; a name without a value is left out. */
export function pairs(title: string, rows: readonly (readonly [string, TkpCell])[], width = 38): TablePart {
  return table(
    title,
    [
      ['Наименование', width],
      ['Значение', 100 - width],
    ],
    rows.filter(([, value]) => value),
  );
}

/** Rows with a running number in front. */
export function numbered(rows: readonly TkpRow['c'][]): TkpRow['c'][] {
  return rows.map((cells, i) => [String(i + 1), ...cells]);
}

export function subheading(no: string, title: string): FlowPart {
  return { part: 'flow', keepNext: true, node: { draw: 'subheading', no, title } };
}

export function paragraphs(text: string): FlowPart[] {
  return pieces(text).map((piece) => ({ part: 'flow', node: { draw: 'paragraph', text: piece } }));
}

/** A scheme with its tables on one page; the engineer's note stands there too where it is short. */
export function schemeSheet(figure: Omit<FigurePart, 'part'>, note: string): TkpPart[] {
  return withNote({ part: 'figure', isSheet: true, ...figure }, note);
}

/** The figure with a note; a long one stands behind it, or the figure would shrink for it. */
export function withNote(figure: FigurePart, note: string): TkpPart[] {
  if (linesOf(note) > SHORT_NOTE) return [figure, ...noteParts(note)];
  return [note ? { ...figure, note: noteText(note) } : figure];
}

/** The engineer's note on an item of the proposal, where there is one. */
export function noteOf({ note }: Pick<TkpContext, 'note'>, item: KpNoteSection): FlowPart[] {
  return noteParts(note(item));
}

function noteParts(note: string): FlowPart[] {
  return note ? pieces(noteText(note)).map((text) => ({ part: 'flow', node: { draw: 'note', text } })) : [];
}

function noteText(note: string): string {
  return `Примечание. ${note}`;
}

// ---------------------------------------------------------------- long texts

const LINE_LETTERS = 100;
const MOST_LINES = 50;
const SHORT_NOTE = 6;

function linesOf(text: string): number {
  return sumOf(text.split('\n').map((line) => Math.max(1, Math.ceil(line.length / LINE_LETTERS))));
}

/** A text that a page could not hold, in parts: cut at a line break, else after a sentence. */
function pieces(text: string): string[] {
  if (linesOf(text) <= MOST_LINES) return [text];
  const units = text
    .split(/(?<=\n)/)
    .flatMap((line) => (linesOf(line) > MOST_LINES ? sentences(line) : [line]));
  const found: string[] = [];
  for (const unit of units) {
    const longer = `${found.at(-1) ?? ''}${unit}`;
    if (found.length > 0 && linesOf(longer.trimEnd()) <= MOST_LINES) found[found.length - 1] = longer;
    else found.push(unit);
  }
  return found.map((piece) => piece.trim()).filter(Boolean);
}

/** The sentences of a text with the blanks behind them; what has no end is cut between two words. */
function sentences(text: string): string[] {
  return text
    .split(/(?<=[.!?…;] )/)
    .flatMap((sentence) => (linesOf(sentence) > MOST_LINES ? sentence.split(/(?<= )/) : [sentence]));
}

// ---------------------------------------------------------------- figures of the calculation

/** A value as a text: the larger it is, the fewer decimals. */
export function stepValueText(value: number): string {
  const size = Math.abs(value);
  const decimals = size === 0 ? 0 : size >= 100 ? 1 : size >= 10 ? 2 : 3;
  return numDisplay(value, decimals);
}
