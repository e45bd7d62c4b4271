// Where the outline of a room has no panels, as the cut leaves them out: walls taken out of it, partitions between
// rooms that are one, and walls of an old building.
import { wallOwnership } from '../../plan/wallOwnership.ts';
import type { AnyChamber, ChamberInput, WallId } from '../../records.ts';
import { isAlongX, OPPOSITE, surfaceOf, WALLS, wallLen } from '../../room/surfaces.ts';
import type { ChamberOutline } from '../panels/outlines.ts';
import { panelMm } from '../panels/surfacePanels.ts';

/** A part of the strip that the room's walls take inside its outline. */
export interface WallGap {
  x: number;
  y: number;
  l: number;
  w: number;
  /** An old wall stands at its outer edge. */
  isOld: boolean;
}

/** The drawings show all walls of a room as thick as this one. */
export function thickestWallMm(input: ChamberInput): number {
  return Math.max(...WALLS.map((wall) => panelMm(input, wall)));
}

/** A stretch this near a corner reaches it. */
const NEAR_M = 0.05;

/**
 * The parts of the outline where no panels of the room or of a neighbour stand. Corners belong to the walls that stand
 * there. `all`: every room of the plan.
 */
export function wallGaps({ c, corner, x, y, l, w }: ChamberOutline, all: readonly AnyChamber[]): WallGap[] {
  if (!all.some(leavesOut)) return [];
  const open = new Map(WALLS.map((wall) => [wall, openStretches(c, wall, all)]));
  const wallM = thickestWallMm(c.input) / 1000;
  return WALLS.flatMap((wall) => {
    const alongX = isAlongX(wall);
    const length = wallLen(wall, c.input.room);
    const [start, size, origin] = alongX ? [x, l, corner.x] : [y, w, corner.y];
    const [depthStart, depth] = alongX ? [y, w] : [x, l];
    const isFar = wall === 'wallC' || wall === 'wallD';
    // The walls at its two ends meet it where they begin, or where they end.
    const [first, last] = (alongX ? ['wallA', 'wallC'] : ['wallB', 'wallD']) as [WallId, WallId];
    const isOpenAt = (end: WallId) => {
      const at = isFar ? wallLen(end, c.input.room) : 0;
      return open.get(end)!.some(([a0, a1]) => at > a0 - NEAR_M && at < a1 + NEAR_M);
    };
    const from = start + (isOpenAt(first) ? 0 : wallM);
    const to = start + size - (isOpenAt(last) ? 0 : wallM);
    const across = depthStart + (isFar ? depth - wallM : 0);
    const isOld = surfaceOf(c.input, wall)?.noPanels === true;
    return open.get(wall)!.flatMap(([a0, a1]): WallGap[] => {
      const near = a0 < NEAR_M ? from : Math.max(from, origin + a0);
      const run = (a1 > length - NEAR_M ? to : Math.min(to, origin + a1)) - near;
      if (run <= 0) return [];
      return [
        alongX
          ? { x: near, y: across, l: run, w: wallM, isOld }
          : { x: across, y: near, l: wallM, w: run, isOld },
      ];
    });
  });
}

function leavesOut({ input }: AnyChamber): boolean {
  const { panelsOff = [], partitionOff = [], surfaces } = input;
  return panelsOff.length + partitionOff.length > 0 || surfaces.some(({ noPanels }) => noPanels);
}

type Stretch = readonly [a0: number, a1: number];

/** Stretches of a wall without panels, in metres from the wall's end nearer the room's origin. */
function openStretches(chamber: AnyChamber, wall: WallId, all: readonly AnyChamber[]): Stretch[] {
  const whole: Stretch = [0, wallLen(wall, chamber.input.room)];
  if (surfaceOf(chamber.input, wall)?.noPanels) return [whole];
  const { skip, walls } = wallOwnership(all, chamber.id);
  const { own, taken } = walls[wall] ?? { own: skip.includes(wall) ? [] : [whole], taken: [] };
  const isOff = ({ input }: AnyChamber, side: WallId) => input.panelsOff?.includes(side) === true;
  const byNeighbours = taken.filter(({ off, chamberId }) => {
    return off || isOff(all.find(({ id }) => id === chamberId)!, OPPOSITE[wall]);
  });
  return [...(isOff(chamber, wall) ? own : []), ...byNeighbours.map(({ a0, a1 }): Stretch => [a0, a1])];
}
