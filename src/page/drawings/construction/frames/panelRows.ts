// The panel layouts of a building side by side: roofs above, walls below.
import type { PanelSurface } from '../../../../core/construction/panels/panelCut.ts';
import { type Elevation, panelElevation } from '../../../../core/construction/panels/panelElevation.ts';
import { num, sumOf } from '../../../../core/text/numbers.ts';
import { plural } from '../../../../core/text/words.ts';
import { scaleFor } from '../../sheet/scale.ts';
import { sheetTextWidth } from '../../sheet/texts.ts';

export interface PlacedSurface {
  surface: PanelSurface;
  elevation: Elevation;
  /** Lower left corner of the surface on the sheet. */
  x: number;
  y: number;
  /** Lines of the caption, one under the other; the last one stands on the surface. */
  caption: string[];
}

export const CAPTION = { size: 2.4, pitch: 3.3 } as const;
/** Gaps between two surfaces, and between the rows. */
const GAP_MM = 14;
const ROWS_GAP_MM = 20;
const FIELD = { x: 25, y: 32, w: 385, h: 180 };

/** Roofs first, then walls, in as many rows as make the largest drawing. */
export function panelRows(surfaces: readonly PanelSurface[]): { scale: number; placed: PlacedSurface[] } {
  const groups = [surfaces.filter(({ roof }) => roof), surfaces.filter(({ roof }) => !roof)];
  const rowsAt = (scale: number) => groups.flatMap((group) => wrapped(group, scale));
  const scale = scaleFor((one) => {
    const rows = rowsAt(one);
    const high = sumOf(rows.map((row) => tallest(row) / one)) + ROWS_GAP_MM * (rows.length - 1);
    return high <= FIELD.h && rows.every((row) => widthOf(row, one) <= FIELD.w);
  });
  let y: number = FIELD.y;
  const placed = rowsAt(scale).flatMap((row, i) => {
    y += tallest(row) / scale + (i > 0 ? ROWS_GAP_MM : 0);
    const base = y;
    let x = FIELD.x + (FIELD.w - widthOf(row, scale)) / 2;
    return row.map((surface): PlacedSurface => {
      const left = x;
      x += surface.runMm / scale + GAP_MM;
      return {
        ...{ surface, x: left, y: base },
        elevation: panelElevation(surface),
        caption: captionOf(surface, surface.runMm / scale + GAP_MM - 2),
      };
    });
  });
  return { scale, placed };
}

function wrapped(surfaces: readonly PanelSurface[], scale: number): PanelSurface[][] {
  const rows: PanelSurface[][] = [];
  for (const surface of surfaces) {
    const row = rows.at(-1);
    if (row && widthOf([...row, surface], scale) <= FIELD.w) row.push(surface);
    else rows.push([surface]);
  }
  return rows;
}

function widthOf(row: readonly PanelSurface[], scale: number): number {
  return sumOf(row.map(({ runMm }) => runMm / scale)) + GAP_MM * (row.length - 1);
}

function tallest(row: readonly PanelSurface[]): number {
  return Math.max(...row.map(({ lengthMm }) => lengthMm));
}

/** The caption of a surface, in as many lines as its width asks for. */
function captionOf(
  { title, pieces, roof, filler, thicknessMm, lengthMm }: PanelSurface,
  width: number,
): string[] {
  const panel = `${filler} ${num(thicknessMm)} мм`;
  const count = `${title}: ${pieces.length} шт`;
  const rows = roof?.rows ?? [];
  const cut =
    rows.length > 1
      ? `${rows.length} ${plural(rows.length, 'ряд', 'ряда', 'рядов')} по ${rows[0]} мм`
      : `${rows[0] ?? lengthMm} мм`;
  const parts = roof ? [`${count} × ${cut},`, panel] : [`${count},`, panel];
  const lines: string[] = [];
  for (const word of parts.flatMap((part) => part.split(' '))) {
    const longer = `${lines.at(-1)} ${word}`;
    if (lines.length > 0 && sheetTextWidth(longer, CAPTION.size) <= width) lines[lines.length - 1] = longer;
    else lines.push(word);
  }
  return lines;
}
