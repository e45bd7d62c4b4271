// A surface cut into panels, seen from outside: shapes in millimetres from its lower left corner, x along the run and
// z up, or up the slope. Every drawing of such a surface is made of them.
import { isSloped, type PanelOpening, type PanelPiece, type PanelSurface } from './panelCut.ts';

export interface Elevation {
  widthMm: number;
  heightMm: number;
  panels: ElevationPanel[];
  openings: PanelOpening[];
  /** Absent unless the surface is a roof slope. */
  roof?: RoofElevation;
}

export type ElevationPoint = readonly [x: number, z: number];

export interface ElevationPanel {
  piece: PanelPiece;
  /** Length as bought. */
  lengthMm: number;
  /** What stands on the wall, from its lower left corner around it. */
  outline: ElevationPoint[];
  /** The panel is cut along the slope of the roof on site. */
  trimmed: boolean;
}

export interface RoofElevation {
  /** Places where one row of panels begins to lie over the next. */
  joints: number[];
  /** The contour of the room under it. */
  inner: { x: number; z: number; widthMm: number; heightMm: number };
  /** What lies at the lower and at the upper edge. */
  bottom: 'карниз' | 'примыкание к зданию';
  top: 'конёк' | 'верхний край' | 'примыкание к зданию';
}

export function panelElevation(surface: PanelSurface): Elevation {
  const { runMm, lengthMm, pieces, door, doors, roof } = surface;
  const elevation: Elevation = {
    widthMm: runMm,
    heightMm: lengthMm,
    panels: pieces.map((piece) => elevationPanel(piece, lengthMm)),
    openings: doors ?? (door ? [door] : []),
  };
  if (!roof) return elevation;
  const { rows, overlapMm, inner, abut, kind } = roof;
  return {
    ...elevation,
    roof: {
      joints: rows.slice(1).map((_, i) => (i + 1) * (rows[0]! - overlapMm)),
      inner: { x: inner.u0, z: inner.s0, widthMm: inner.u1 - inner.u0, heightMm: inner.s1 - inner.s0 },
      bottom: abut.eave ? 'примыкание к зданию' : 'карниз',
      top: kind === 'gable' ? 'конёк' : abut.top ? 'примыкание к зданию' : 'верхний край',
    },
  };
}

function elevationPanel(piece: PanelPiece, surfaceMm: number): ElevationPanel {
  const { offsetMm: left, widthMm, top, lengthMm = surfaceMm } = piece;
  const right = left + widthMm;
  const upper: readonly ElevationPoint[] = top ?? [
    [left, lengthMm],
    [right, lengthMm],
  ];
  return {
    piece,
    lengthMm,
    outline: [[left, 0], [right, 0], ...upper.toReversed()],
    trimmed: top !== undefined && isSloped(top),
  };
}
