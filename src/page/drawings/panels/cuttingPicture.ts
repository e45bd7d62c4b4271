// A surface cut into panels as the customer's fitter gets it on paper: what stands where in the drawing, and the text
// under it. A drawing is 300 units wide, whatever its width on paper.
import type { PanelSurface } from '../../../core/construction/panels/panelCut.ts';
import {
  type Elevation,
  type ElevationPanel,
  panelElevation,
} from '../../../core/construction/panels/panelElevation.ts';
import { OPPOSITE, WALL_LETTERS } from '../../../core/room/surfaces.ts';
import { int, numFixed } from '../../../core/text/numbers.ts';
import { joinAnd, plural } from '../../../core/text/words.ts';
import { type ElevationView, elevationView, toTenth } from './elevationView.ts';

export const CUTTING_WIDTH = 300;
const MOST_WIDE = 296;
const MOST_HIGH = 200;
const MARGIN = 2;

/** The grid that the drawings stand in, mm of paper. */
export const CUTTING_GRID = { columns: 4, gap: 4, width: 182 };
/** Size of the figures, 7.5 pt: smaller ones cannot be read on a building site. */
const FIGURE_MM = 2.65;
/** Width of a digit in heights of the font. */
const DIGIT = 0.58;
/** The sign between two sizes, at which no line breaks. */
const TIMES = '\u00a0×\u00a0';

export interface CuttingPicture {
  /** Columns of the grid that it needs for its figures to be read. */
  columns: number;
  view: ElevationView;
  /** Size of the run and of the whole drawing, units. */
  width: number;
  height: number;
  elevation: Elevation;
  fontSize: number;
  /** Figures, written upwards around their middles. */
  figures: { x: number; y: number; text: string }[];
  /** Texts above and below the drawing. */
  size: string;
  caption: string;
}

export function cuttingPicture(surface: PanelSurface): CuttingPicture {
  const elevation = panelElevation(surface);
  const { widthMm, heightMm, panels } = elevation;
  const scale = Math.min(MOST_WIDE / widthMm, MOST_HIGH / heightMm);
  const width = widthMm * scale;
  const view = elevationView(scale, (CUTTING_WIDTH - width) / 2, MARGIN + heightMm * scale);
  const columns = columnsFor(scale * Math.max(...panels.map(({ piece }) => piece.widthMm)));
  const fontSize = toTenth(fontFor(columns));
  const textOf = figureTexts(surface, String);
  const figures = panels.flatMap((panel) => {
    const text = textOf(panel);
    const y = figurePlace(panel, elevation, view, fontSize, text);
    return y === undefined ? [] : [{ x: view.x(middleOf(panel)), y, text }];
  });
  const written = new Set(figures.map(({ text }) => text));
  const allWritten = panels.every((panel) => !panel.piece.full || written.has(textOf(panel)));
  const sizeOf = figureTexts(surface, int);
  return {
    columns,
    view,
    width: toTenth(width),
    height: toTenth(heightMm * scale + 2 * MARGIN),
    elevation,
    fontSize,
    figures,
    size: sizeText(surface, elevation),
    caption: [
      panelsText(surface, elevation, sizeOf),
      ...(allWritten ? [] : [listText(panels, sizeOf)]),
      ...openingsText(elevation),
      ...wayText(surface),
    ].join(', '),
  };
}

// ---------------------------------------------------------------- figures in the drawing

/** Fewest columns with which a figure fits on a panel that is so many units wide. */
function columnsFor(panel: number): number {
  let columns = 1;
  while (columns < CUTTING_GRID.columns && fontFor(columns) + 1 > panel) columns++;
  return columns;
}

/** Units of a figure that can be read. */
function fontFor(columns: number): number {
  const { gap, width, columns: all } = CUTTING_GRID;
  const column = (width - (all - 1) * gap) / all;
  return (FIGURE_MM * CUTTING_WIDTH) / (columns * column + (columns - 1) * gap);
}

/** Whether the panels differ in their lengths: then each figure has them. */
export function hasLengths({ pieces, lengthMm }: PanelSurface): boolean {
  return new Set(pieces.map((piece) => piece.lengthMm ?? lengthMm)).size > 1;
}

/** The width of a panel; its length too where panels of a surface differ in it. */
function figureTexts(surface: PanelSurface, write: (mm: number) => string): FigureText {
  const differ = hasLengths(surface);
  return ({ piece, lengthMm }) => write(piece.widthMm) + (differ ? `${TIMES}${write(lengthMm)}` : '');
}

/** The place of a figure below the upper edge, clear of doors and joints; nothing where there is no room. */
function figurePlace(
  panel: ElevationPanel,
  { openings, roof }: Elevation,
  { scale, y }: ElevationView,
  fontSize: number,
  text: string,
): number | undefined {
  const { offsetMm, widthMm } = panel.piece;
  const right = offsetMm + widthMm;
  const doors = openings.filter((door) => door.offsetMm < right && door.offsetMm + door.widthMm > offsetMm);
  const bottom = Math.max(0, ...doors.map(({ heightMm }) => heightMm));
  const edge = Math.min(...panel.outline.slice(2).map(([, up]) => up));
  const top = roof?.joints[0] ?? edge;
  const length = text.length * DIGIT * fontSize;
  const room = (top - bottom) * scale;
  if (widthMm * scale < fontSize || room < length + 2) return undefined;
  const below = roof ? room / 2 : Math.min(room / 2, length / 2 + 0.4 * fontSize);
  return toTenth(y(top) + below);
}

function middleOf({ piece: { offsetMm, widthMm } }: ElevationPanel): number {
  return offsetMm + widthMm / 2;
}

// ---------------------------------------------------------------- texts around it

function sizeText({ runMm, lengthMm, roof }: PanelSurface, { panels }: Elevation): string {
  if (roof) return `${int(runMm)}${TIMES}${int(roof.slopeMm)} по скату`;
  return `${int(runMm)}${TIMES}${panels.some(({ trimmed }) => trimmed) ? 'до\u00a0' : ''}${int(lengthMm)}`;
}

type FigureText = (panel: ElevationPanel) => string;

function panelsText(
  { roof, lengthMm }: PanelSurface,
  { panels, roof: edges }: Elevation,
  textOf: FigureText,
): string {
  const n = panels.length;
  const count = `${n} ${plural(n, 'панель', 'панели', 'панелей')}`;
  if (roof && edges) {
    const { rows, overlapMm, pct } = roof;
    const length = `по ${int(rows[0] ?? lengthMm)} мм`;
    const inRows = `в ${rows.length} ${plural(rows.length, 'ряд', 'ряда', 'рядов')} ${length} с нахлёстом ${int(overlapMm)} мм`;
    const slope = `уклон ${numFixed(pct, 1)} %; снизу ${edges.bottom}, сверху ${edges.top}`;
    return `${count} ${rows.length > 1 ? inRows : length}, ${slope}`;
  }
  const isTrimmed = panels.some(({ trimmed }) => trimmed);
  const sawn = panels.filter(({ piece }) => !piece.full);
  const sizes = new Set(sawn.map(textOf));
  return [
    `${count}${isTrimmed ? ' по закупке целые (пунктир), подрезка по скату на месте' : ''}`,
    ...(sawn.length > 0 ? [`${sawn.length > 1 ? 'доборные' : 'доборная'} ${joinAnd([...sizes])} мм`] : []),
  ].join(', ');
}

/** Lists the figures of all panels in order, for a drawing that has no room for those of whole panels. */
function listText(panels: readonly ElevationPanel[], textOf: FigureText): string {
  const runs: { text: string; count: number }[] = [];
  for (const panel of panels) {
    const text = textOf(panel);
    const last = runs.at(-1);
    if (last?.text === text) last.count++;
    else runs.push({ text, count: 1 });
  }
  const list = runs.map(({ text, count }) => (count > 1 ? `${count} по ${text}` : text));
  return `слева направо: ${list.join('; ')}`;
}

function openingsText({ openings }: Elevation): string[] {
  if (openings.length === 0) return [];
  const texts = openings
    .toSorted((a, b) => a.offsetMm - b.offsetMm)
    .map(
      ({ widthMm, heightMm, offsetMm }) =>
        `${int(widthMm)}${TIMES}${int(heightMm)} в ${int(offsetMm)} от левого края`,
    );
  return [`${openings.length > 1 ? 'проёмы' : 'проём'} ${texts.join(', ')}`];
}

/** How the drawing of a ceiling lies over the room. */
function wayText({ from }: PanelSurface): string[] {
  return from ? [`от стены ${WALL_LETTERS[from]} к стене ${WALL_LETTERS[OPPOSITE[from]]}`] : [];
}
