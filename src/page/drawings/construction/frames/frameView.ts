// What the three sheets of a building with its own frame have in common.
import { usableBuild } from '../../../../core/construction/buildSettings.ts';
import { type FrameGeometry, frameGeometry } from '../../../../core/construction/frames/frameGeometry.ts';
import type { BuildSettings, InnerRoom, WallId } from '../../../../core/records.ts';
import { type RoofGeometry, roofGeom } from '../../../../core/room/roof.ts';
import type { FrameSet } from './frameSets.ts';

export interface FrameView extends FrameSet {
  build: BuildSettings;
  geometry: FrameGeometry;
  roof: RoofGeometry;
  /** The rooms inside it, in its own plan. */
  boxes: readonly InnerRoom[];
  /** Distance from the inner to the outer face of a wall, m. */
  wallM: (wall: WallId) => number;
}

/** A wall of an existing building, as far as it is drawn. */
const OLD_WALL_M = 0.38;

export function frameView(set: FrameSet, build: BuildSettings): FrameView {
  const { frame, chamber } = set;
  const geometry = frameGeometry(frame, chamber);
  return {
    ...set,
    geometry,
    build: usableBuild(build),
    boxes: chamber.input.innerRooms ?? [],
    roof: roofGeom(chamber.input.room, chamber.input.roof),
    wallM: (wall) => (geometry.existing(wall) ? OLD_WALL_M : geometry.t(wall)),
  };
}

/** Whether brackets on walls of an old building carry a part of it. */
export function restsOnWalls({ frame: { supports } }: FrameView): boolean {
  return supports.rafter + supports.purlin > 0;
}

/** The exact step of the frames, which the design rounds. */
export function frameStepM({ geometry: { F }, frame: { bays } }: FrameView): number {
  return F / bays;
}
