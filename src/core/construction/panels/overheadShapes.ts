// The shapes overhead that panels are laid on: slopes of a roof, rows of a common ceiling.
import type { WallId } from '../../records.ts';

export interface RoofSlope {
  kind: 'shed' | 'gable';
  eaveWall: WallId;
  /** The wall under the upper edge; only for a shed roof. */
  topWall?: WallId;
  slopeMm: number;
  /** Length of the slope on the plan. */
  planMm: number;
  /** Span from the inner face of the eave wall to the ridge or the opposite wall. */
  spanM: number;
  /** Lengths of the rows of panels up the slope, all equal. */
  rows: number[];
  /** Overlap of the rows; 0 with one row. */
  overlapMm: number;
  /** Overhangs; 0 where the roof meets a wall. */
  eaveM: number;
  topM: number;
  leftM: number;
  rightM: number;
  /** Walls under the verges at the start and the end of the run. */
  leftWall: WallId;
  rightWall: WallId;
  /** Edges that meet a wall instead of overhanging. */
  abut: { eave: boolean; top: boolean; left: boolean; right: boolean };
  deg: number;
  pct: number;
  /** The room's inner contour: across from the start of the run, up from the eave edge, mm. */
  inner: { u0: number; u1: number; s0: number; s1: number };
}

export interface CeilingRect {
  x: number;
  y: number;
  /** Length along x. */
  l: number;
  /** Width along y. */
  w: number;
}

/** A rectangle of the ceiling between two trusses. */
export interface CeilingRow extends CeilingRect {
  /** Number of the bay between two trusses, from 1. */
  bay: number;
}
