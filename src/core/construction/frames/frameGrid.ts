// Where the frames under a pitched roof and their columns stand, and which walls of an old building stand in for them.
import { roundCm } from '../../plan/rects.ts';
import type { AnyChamber, BuildSettings, ChamberInput, WallId } from '../../records.ts';
import type { RoofGeometry } from '../../room/roof.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { baysOver, evenPlaces, stepsIn } from '../steel/bays.ts';
import { doorwaysInWalls } from '../steel/doorways.ts';

/** Lengths in m: `S` across the ridge, `F` along it. */
export interface FrameGrid {
  axis: 'x' | 'y';
  S: number;
  F: number;
  frames: FrameLine[];
  /** Number of frames that stand. */
  kept: number;
  bays: number;
  /** The longest bay. */
  step: number;
  spans: number;
  span: number;
}

export interface FrameLine {
  at: number;
  /** False: the purlins rest on the gable wall, and no frame stands there. */
  kept: boolean;
  /** The gable wall at the first and the last frame. */
  wall?: WallId;
}

export interface ColumnRow {
  at: number;
  /** The wall at the first and the last row. */
  wall?: WallId;
  /** The wall carries the rafters: the row has no columns. */
  onWall: boolean;
  /** Height under the roof, and to the top of the columns. */
  h: number;
  colH: number;
}

/** Whether the frame may rest on that wall: one of an existing building that the user has not ruled out. */
export function isBearingWall({ input }: { input: ChamberInput }, wall: WallId): boolean {
  const surface = surfaceOf(input, wall);
  return surface?.noPanels === true && surface.bearing !== false;
}

/** The directions of a frame: `S` and its walls across the ridge, `F` and the gable walls along it. */
export function frameAxes(roof: RoofGeometry) {
  const { L, W } = roof;
  return roof.axis === 'x'
    ? {
        axis: 'x' as const,
        S: L,
        F: W,
        hAt: (s: number) => roof.h(s, 0),
        sWalls: ['wallA', 'wallC'] as [WallId, WallId],
        fWalls: ['wallB', 'wallD'] as [WallId, WallId],
      }
    : {
        axis: 'y' as const,
        S: W,
        F: L,
        hAt: (s: number) => roof.h(0, s),
        sWalls: ['wallB', 'wallD'] as [WallId, WallId],
        fWalls: ['wallA', 'wallC'] as [WallId, WallId],
      };
}

export function frameGrid(
  chamber: AnyChamber,
  roof: RoofGeometry,
  { stepM, maxSpanM }: BuildSettings,
): FrameGrid {
  const { axis, S, F, sWalls, fWalls } = frameAxes(roof);
  const withColumns = sWalls.filter((wall) => !isBearingWall(chamber, wall));
  const { at: places, step } = baysOver(F, stepM, doorwaysInWalls(chamber.input, withColumns));
  const frames = lines(places, fWalls).map(({ at, wall }): FrameLine => {
    return wall ? { at, kept: !isBearingWall(chamber, wall), wall } : { at, kept: true };
  });
  let spans = stepsIn(S, maxSpanM);
  if (roof.kind === 'gable' && spans > 1 && spans % 2 === 1) spans += 1; // a row stands under the ridge
  const kept = frames.filter((frame) => frame.kept).length;
  return { axis, S, F, frames, kept, bays: frames.length - 1, step, spans, span: S / spans };
}

/** The rows of columns. `structureM`: what purlins and rafters take of the height under the roof. */
export function columnRows(
  chamber: AnyChamber,
  roof: RoofGeometry,
  { spans }: FrameGrid,
  structureM: number,
): ColumnRow[] {
  const { S, hAt, sWalls } = frameAxes(roof);
  return lines(evenPlaces(S, spans), sWalls).map(({ at, wall }): ColumnRow => {
    const row = { at, h: roundCm(hAt(at)), colH: roundCm(Math.max(1, hAt(at) - structureM)) };
    return wall ? { ...row, onWall: isBearingWall(chamber, wall), wall } : { ...row, onWall: false };
  });
}

/** Lines at these places, with the walls at the first and the last of them. */
function lines(places: readonly number[], [first, last]: [WallId, WallId]) {
  return places.map((at, i) => ({
    at,
    wall: i === 0 ? first : i === places.length - 1 ? last : undefined,
  }));
}
