// A title block as data: lines and cells in millimetres from its upper left corner. `TitleBlock` draws any of them.
import { sumOf } from '../../../core/text/numbers.ts';
import { wrapWords } from '../../kit/wrapWords.ts';
import { sheetTextWidth } from './texts.ts';

export interface TitleForm<Stamp> {
  width: number;
  height: number;
  ink: string;
  font: string;
  italic?: boolean;
  /** Space left free at both sides of a text. */
  inset: number;
  /** Distance from one line of a wrapped text to the next, as a share of its height. */
  pitch: number;
  lines: readonly FormLine[];
  cells: readonly FormCell<Stamp>[];
}

/** Lines of one weight, as an SVG path. */
export interface FormLine {
  weight: number;
  path: string;
}

export interface FormCell<Stamp> {
  x: number;
  y: number;
  w: number;
  h: number;
  text: string | ((stamp: Stamp) => CellText);
  /** Height of the letters. */
  size: number;
  /** Absent: the text is centred. */
  align?: 'left';
  /** The text reads from bottom to top. */
  turned?: boolean;
  /** A text too long for one line gets more of them; without it, it is squeezed. */
  wrap?: boolean;
}

export type CellText = string | readonly CellParagraph[];

export interface CellParagraph {
  text: string;
  bold?: boolean;
  /** Scale of the cell's letters. */
  scale?: number;
}

/** A line where it is drawn: the middle of its baseline, or its start in a cell aligned left. */
export interface CellLine {
  text: string;
  x: number;
  y: number;
  size: number;
  bold: boolean;
  /** Largest width of the line. */
  width: number;
}

/** Where the texts of a cell stand, before a turned cell is turned about its middle. */
export function cellLines<Stamp>(
  cell: FormCell<Stamp>,
  stamp: Stamp,
  { inset, pitch }: Pick<TitleForm<Stamp>, 'inset' | 'pitch'>,
): CellLine[] {
  const { text, size, align, wrap, turned } = cell;
  const said = typeof text === 'string' ? text : text(stamp);
  const paragraphs = (typeof said === 'string' ? [{ text: said }] : said).filter((one) => one.text !== '');
  const [across, down] = turned ? [cell.h, cell.w] : [cell.w, cell.h];
  const width = across - 2 * inset;
  const lines = wrap ? fittingLines(paragraphs, size, width, down, pitch) : linesOf(paragraphs, size);
  const centre = { x: cell.x + cell.w / 2, y: cell.y + cell.h / 2 };
  const x = align === 'left' ? centre.x - across / 2 + inset : centre.x;
  let top = centre.y - (pitch * heightOf(lines)) / 2;
  return lines.map((line) => {
    const y = top + (pitch / 2 + 0.35) * line.size;
    top += pitch * line.size;
    return { ...line, x, y, width };
  });
}

type LooseLine = Pick<CellLine, 'text' | 'size' | 'bold'>;

function linesOf(paragraphs: readonly CellParagraph[], size: number): LooseLine[] {
  return paragraphs.map(({ text, bold = false, scale = 1 }) => ({ text, bold, size: size * scale }));
}

function heightOf(lines: readonly LooseLine[]): number {
  return sumOf(lines.map(({ size }) => size));
}

/** The lines of a text, wrapped, in letters as large as the cell has room for. */
function fittingLines(
  paragraphs: readonly CellParagraph[],
  size: number,
  width: number,
  height: number,
  pitch: number,
): LooseLine[] {
  let lines: LooseLine[] = [];
  for (let share = 1; share > 0.3; share -= 0.05) {
    lines = linesOf(paragraphs, size * share).flatMap((line) => wrapLine(line, width));
    if (pitch * heightOf(lines) <= height) break;
  }
  return lines;
}

function wrapLine({ text, size, bold }: LooseLine, width: number): LooseLine[] {
  const lines = wrapWords(text, (line) => sheetTextWidth(line, size, bold) <= width);
  return lines.map((line) => ({ text: line, size, bold }));
}
