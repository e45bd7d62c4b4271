// A frame in the room's own plan, x along its length and y along its width.
import { axisLabel } from '../../plan/building.ts';
import type { WallId, WorkingChamber } from '../../records.ts';
import { roofGeom } from '../../room/roof.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { panelMm } from '../panels/surfacePanels.ts';
import type { FrameDesign } from './frame.ts';
import { frameAxes } from './frameGrid.ts';
import { type HungRafters, hungRafters } from './frameRafters.ts';

/** `s` counts across the ridge, `f` along it. */
export interface FrameGeometry extends HungRafters {
  axis: 'x' | 'y';
  /** Extent across the ridge and along it. */
  S: number;
  F: number;
  P: (s: number, f: number) => [x: number, y: number];
  /** The walls at the ends of `s`, and the gable walls at the ends of `f`. */
  sWalls: [WallId, WallId];
  fWalls: [WallId, WallId];
  frameNames: string[];
  rowNames: string[];
  columns: ColumnSpot[];
  supports: SupportSpot[];
  /** Height under the roof panels. */
  hAt: (s: number) => number;
  /** Thickness of a wall's panels, m. */
  t: (wall: WallId) => number;
  /** Whether it is a wall of an existing building. */
  existing: (wall: WallId) => boolean;
  /** How far the roof reaches beyond a wall. */
  overhang: (wall: WallId) => number;
}

interface Spot {
  s: number;
  f: number;
  x: number;
  y: number;
}

export interface ColumnSpot extends Spot {
  /** Numbers of its frame and its row in the lists of the design. */
  frame: number;
  row: number;
  /** Mark of its footing. */
  mark: 'ФК1' | 'ФК2';
}

/** A bracket on a wall of the building, and what lies on it. */
export interface SupportSpot extends Spot {
  kind: 'rafter' | 'purlin';
  wall: WallId;
}

export function frameGeometry(design: FrameDesign, { input }: WorkingChamber): FrameGeometry {
  const roof = roofGeom(input.room, input.roof);
  const { axis, S, F, sWalls, fWalls, hAt } = frameAxes(roof);
  const P = (s: number, f: number): [number, number] => (axis === 'y' ? [f, s] : [s, f]);
  const spot = (s: number, f: number): Spot => {
    const [x, y] = P(s, f);
    return { s, f, x, y };
  };
  const existing = (wall: WallId) => surfaceOf(input, wall)?.noPanels === true;
  const overhang = (wall: WallId) => {
    if (existing(wall) || !input.roof) return 0;
    return roof.eaveWalls.includes(wall) ? input.roof.eaveM : input.roof.vergeM;
  };
  // A column at a wall stands inside it.
  const half = design.column.h / 2000;
  const inside = (at: number, end: number) => {
    if (isAt(at, 0)) return half;
    return isAt(at, end) ? end - half : at;
  };
  const columns: ColumnSpot[] = [];
  const supports: SupportSpot[] = [];
  for (const [frame, { at, kept, wall: gable }] of design.frames.entries()) {
    if (!kept) {
      for (const s of design.purlinAt) supports.push({ ...spot(s, at), kind: 'purlin', wall: gable! });
      continue;
    }
    for (const [row, { at: s, onWall, wall }] of design.rows.entries()) {
      if (onWall) supports.push({ ...spot(s, at), kind: 'rafter', wall: wall! });
      else columns.push({ ...spot(inside(s, S), inside(at, F)), frame, row, mark: wall ? 'ФК1' : 'ФК2' });
    }
  }
  return {
    axis,
    S,
    F,
    P,
    sWalls,
    fWalls,
    columns,
    supports,
    hAt,
    ...hungRafters(design, hAt),
    existing,
    overhang,
    frameNames: design.frames.map((_, i) => String(i + 1)),
    rowNames: design.rows.map((_, i) => axisLabel(i)),
    t: (wall) => panelMm(input, wall) / 1000,
  };
}

/** Whether two places along a frame are the same, m. */
export function isAt(at: number, place: number): boolean {
  return Math.abs(at - place) < 1e-6;
}
