// Sandwich panels side by side: how a surface is cut into them, whole ones first, the remainder sawn last.
//
// Lengths of a layout are whole millimetres: they decide which panels are equal. A run goes from left to right
// as one sees the surface from outside, and counts from the inner left corner of its wall.
import type { ChamberInput, PanelSettings, SurfaceId } from '../../records.ts';
import { numFixed, roundTo, roundUp } from '../../text/numbers.ts';
import type { CeilingRow, RoofSlope } from './overheadShapes.ts';

/** Nominal widths on offer, mm. */
export const PANEL_WIDTHS: readonly number[] = [1000, 1150, 1200];

export const DEFAULT_PANELS: Readonly<PanelSettings> = { widthMm: 1150, floorPanels: false };

/** How much shorter a ceiling panel is than its span, mm. */
export const CEILING_GAP_MM = 20;

export interface PanelPiece {
  widthMm: number;
  /** Distance from the start of the run to the left edge. */
  offsetMm: number;
  /** The panel is not sawn lengthwise. */
  full: boolean;
  /** The panel needs a cut-out for a door. */
  opening: boolean;
  /** Ordered length where it is not that of the surface. */
  lengthMm?: number;
  /** The upper edge once it is trimmed, from left to right. */
  top?: TopPoint[];
}

export type TopPoint = [runMm: number, heightMm: number];

export interface PanelOpening {
  offsetMm: number;
  widthMm: number;
  heightMm: number;
}

/** A surface, or a part of it, laid with panels. */
export interface PanelSurface {
  /** Slopes of a roof and rows of a common ceiling are "ceiling" too. */
  id: SurfaceId;
  /** Tells apart several surfaces of one id. */
  key?: string;
  /** Text on who builds the rest of the wall, and for whom it is thicker. */
  shared?: string;
  title: string;
  thicknessMm: number;
  filler: string;
  /** Length of the surface across the panels. */
  runMm: number;
  /** Length along the panels; where they differ, that of the longest. */
  lengthMm: number;
  /** Start of the run; negative: outside the inner corner. */
  startMm: number;
  /** Height at which a stretch over a lower room begins, m. */
  footM?: number;
  /** Wall at which the run of a level surface starts; it ends at the opposite wall. */
  from?: 'wallA' | 'wallB';
  pieces: PanelPiece[];
  /** Area before the openings are taken out. */
  grossAreaM2: number;
  netAreaM2: number;
  /** The first opening, and all of them. */
  door?: PanelOpening;
  doors?: PanelOpening[];
  roof?: RoofSlope;
  /** The row of a common ceiling, and whether its trusses follow one another along x. */
  contour?: CeilingRow & { alongX: boolean };
}

/** How the panels of a room are laid. A width that nobody makes counts as the usual one. */
export function panelSettings(input: ChamberInput): Readonly<PanelSettings> {
  const { panels = DEFAULT_PANELS } = input;
  return PANEL_WIDTHS.includes(panels.widthMm) ? panels : { ...panels, widthMm: DEFAULT_PANELS.widthMm };
}

/** Panels along a run. */
export function splitPanels(runMm: number, panelWidthMm: number): PanelPiece[] {
  const pieces: PanelPiece[] = [];
  for (let offset = 0; runMm - offset > 0.5; offset += panelWidthMm) {
    const width = Math.min(panelWidthMm, runMm - offset);
    pieces.push({
      widthMm: roundTo(width, 1),
      offsetMm: roundTo(offset, 1),
      full: width >= panelWidthMm - 0.5,
      opening: false,
    });
  }
  return pieces;
}

/** Whole millimetres of a length in metres. */
export function inMm(metres: number): number {
  return roundTo(metres * 1000, 1);
}

/** Panels are ordered in steps of a centimetre. */
export function orderLength(mm: number): number {
  return roundUp(mm, 10);
}

/** A length in metres as remarks name it: 6,2. */
export function metresText(mm: number, decimals = 1): string {
  return numFixed(mm / 1000, decimals);
}

/** m² of a rectangle in millimetres. */
export function areaM2(widthMm: number, lengthMm: number): number {
  return (widthMm * lengthMm) / 1e6;
}

/** Whether an upper edge is worth trimming. */
export function isSloped(top: readonly TopPoint[]): boolean {
  const heights = top.map(([, height]) => height);
  return Math.max(...heights) - Math.min(...heights) > 5;
}

/** m² of a panel as it is mounted, under its trimmed upper edge. */
export function cutArea({ widthMm, top }: PanelPiece, lengthMm: number): number {
  if (!top) return areaM2(widthMm, lengthMm);
  let doubled = 0;
  for (let i = 1; i < top.length; i++) {
    doubled += (top[i]![0] - top[i - 1]![0]) * (top[i]![1] + top[i - 1]![1]);
  }
  return doubled / 2e6;
}
