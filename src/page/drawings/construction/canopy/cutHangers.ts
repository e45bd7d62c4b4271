// The hangers of ceilings in a section: those it cuts, and of the lines beside it the nearest ones.
import type { HangerLine } from '../../../../core/construction/panels/hangers.ts';
import { clamp } from '../../../../core/text/numbers.ts';
import type { CanopyView } from './canopyView.ts';
import type { RoomCut } from './cutRooms.ts';

export interface CutHanger {
  /** Place in the section, and the top of the ceiling that hangs there. */
  at: number;
  ceiling: number;
  /** Its line runs through the section: both angles of the hanger are seen. */
  isCut: boolean;
  /** It hangs on a truss, not on beams between two. */
  isOnTruss: boolean;
}

/** The line of a neighbour reaches no further into a room: to the far side of the wall between them. */
const WALL_M = 0.3;

const isSame = (a: number, b: number) => Math.abs(a - b) < 0.01;

/** Whether a line runs along the trusses and not under one, as only those of common ceilings do. */
export function isBetweenTrusses({ x1, x2, contour }: HangerLine): boolean {
  return contour !== true && isSame(x1, x2);
}

/** The hangers over the rooms that a section cuts. `across` and `cutAt`: as for `roomCuts`. */
export function cutHangers(
  { hangers }: CanopyView,
  cuts: readonly RoomCut[],
  across: boolean,
  cutAt: number,
): CutHanger[] {
  const lines = hangers.map((line) => {
    const { x1, x2, y1, y2, at } = line;
    const [from, to, depth, depthTo] = across ? [y1, y2, x1, x2] : [x1, x2, y1, y2];
    return { from, to, depth, depthTo, at, isOnTruss: !isBetweenTrusses(line) };
  });
  const isOver = ({ from, to }: RoomCut, at: number) => at > from - 0.01 && at < to + 0.01;
  // At an end a hanger hangs beside the wall, which may go on above the ceiling.
  const over = ({ inside, room }: RoomCut, at: number) => ({ at: clamp(at, ...inside), ceiling: room.h });
  const through = lines
    .filter(({ from, to, depth, depthTo }) => {
      return isSame(from, to) && Math.min(depth, depthTo) <= cutAt && Math.max(depth, depthTo) >= cutAt;
    })
    .flatMap(({ from, isOnTruss }) => {
      const cut = cuts.find((one) => isOver(one, from));
      return cut ? [{ ...over(cut, from), isCut: true, isOnTruss }] : [];
    });
  const beside = cuts.flatMap((cut) => {
    const [near, far] = cut.depth;
    const linesOver = lines.filter(
      (line) =>
        isSame(line.depth, line.depthTo) &&
        line.depth > near &&
        line.depth < far &&
        Math.min(line.from, line.to) < cut.to - WALL_M &&
        Math.max(line.from, line.to) > cut.from + WALL_M,
    );
    const [nearest] = linesOver.sort((a, b) => Math.abs(a.depth - cutAt) - Math.abs(b.depth - cutAt));
    if (!nearest) return [];
    return nearest.at
      .map((share) => nearest.from + share * (nearest.to - nearest.from))
      .filter((at) => isOver(cut, at))
      .map((at) => ({ ...over(cut, at), isCut: false, isOnTruss: nearest.isOnTruss }));
  });
  return [...through, ...beside];
}
