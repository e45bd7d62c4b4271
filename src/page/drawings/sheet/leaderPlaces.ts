// Leaders: texts on a shelf with a line to what they name, at a place where nothing else is written.
import { boxAround, boxesOverlap, boxInside, coveredArea, type ScreenBox } from '../boxes.ts';
import { FRAME, TEXT_SIZES } from './paper.ts';
import { sheetTextWidth } from './texts.ts';

export interface LeaderText {
  /** The point it names. */
  x: number;
  y: number;
  lines: readonly string[];
}

export interface PlacedLeader extends LeaderText {
  /** Where the shelf begins. */
  tx: number;
  ty: number;
}

export const LEADER_PITCH = 3.3;

export function shelfLength(lines: readonly string[]): number {
  return Math.max(...lines.map((line) => sheetTextWidth(line, TEXT_SIZES.s))) + 2;
}

/** The box around shelf and texts. */
export function leaderBox({ x, tx, ty, lines }: PlacedLeader): ScreenBox {
  const w = shelfLength(lines);
  const h = 1 + LEADER_PITCH * (lines.length - 1) + TEXT_SIZES.s;
  return { x: tx >= x ? tx : tx - w, y: ty - h, w, h: h + 0.6 };
}

export interface LeaderRoom {
  /** Boxes that are never written over, nor crossed by a leader's line. */
  taken: readonly ScreenBox[];
  /** Boxes that are not written over, but that a leader's line may cross. */
  solid?: readonly ScreenBox[];
  /** Boxes that are rather left free: hatches and lines. */
  busy?: readonly ScreenBox[];
  /** Where texts may stand; anywhere in the frame without it. */
  inside?: ScreenBox;
}

/** The nearest free place for each leader. One that the others leave no good place is placed before them. */
export function placeLeaders(leaders: readonly LeaderText[], room: LeaderRoom): PlacedLeader[] {
  let order = [...leaders];
  const first = new Set<LeaderText>();
  for (;;) {
    const placed: PlacedLeader[] = [];
    const stuck = order.find((leader) => {
      const { place, isClear } = nearestPlace(leader, placed, room);
      placed.push(place ?? { ...leader, tx: leader.x + 10, ty: leader.y - 10 });
      return !isClear && !first.has(leader);
    });
    if (!stuck) return placed;
    first.add(stuck);
    order = [stuck, ...order.filter((leader) => leader !== stuck)];
  }
}

function nearestPlace(
  leader: LeaderText,
  placed: readonly PlacedLeader[],
  { taken, solid = [], busy = [], inside = FRAME }: LeaderRoom,
): { place?: PlacedLeader | undefined; isClear: boolean } {
  const occupied = [...taken, ...placed.map(leaderBox)];
  const free = (place: PlacedLeader, box: ScreenBox) =>
    boxInside(box, inside) &&
    !occupied.some((other) => boxesOverlap(box, other, 1) || crosses(place, other)) &&
    !placed.some((other) => meet(place, other) || passes(place, other) || crosses(other, box));
  const costOf = ({ x, y, tx, ty }: PlacedLeader, box: ScreenBox) => {
    return Math.hypot(tx - x, ty - y) + (60 * coveredArea(box, busy)) / (box.w * box.h);
  };
  const places = OFFSETS.map(
    ([dx, dy]): PlacedLeader => ({ ...leader, tx: leader.x + dx, ty: leader.y + dy }),
  )
    .map((place) => ({ place, box: leaderBox(place) }))
    .filter(({ place, box }) => free(place, box))
    .map((one) => ({ ...one, cost: costOf(one.place, one.box) }))
    .sort((a, b) => a.cost - b.cost);
  const clear = places.find(({ box }) => !solid.some((other) => boxesOverlap(box, other, 0.5)));
  return { place: (clear ?? places[0])?.place, isClear: clear !== undefined };
}

/** Tried places of the shelf, seen from the point; steep enough that the line reads as one. */
const OFFSETS: readonly (readonly [dx: number, dy: number])[] = [-1, 1].flatMap((side) =>
  [4, 7, 11, 16, 22, 30, 40, 55, 75].flatMap((dx) =>
    [-1, 1].flatMap((up) =>
      [5, 8, 12, 17, 23, 30, 38, 47, 53, 60, 67, 75, 82, 90, 100, 110, 120, 130]
        .filter((dy) => dy > 0.4 * dx)
        .map((dy) => [side * dx, up * dy] as const),
    ),
  ),
);

/** Whether the leader's line runs through a box. */
function crosses({ x, y, tx, ty }: PlacedLeader, box: ScreenBox): boolean {
  let [from, to] = [0, 1];
  for (const [start, way, near, size] of [
    [x, tx - x, box.x, box.w],
    [y, ty - y, box.y, box.h],
  ] as const) {
    if (Math.abs(way) < 1e-9) {
      if (start < near || start > near + size) return false;
      continue;
    }
    const [a, b] = [(near - start) / way, (near + size - start) / way];
    from = Math.max(from, Math.min(a, b));
    to = Math.min(to, Math.max(a, b));
  }
  return from < to;
}

/** Whether the leader's line runs over what another one names, as if it named that too. */
function passes(place: PlacedLeader, { x, y }: PlacedLeader): boolean {
  return Math.hypot(place.x - x, place.y - y) > 3 && crosses(place, boxAround(x, y, 3, 3));
}

/** Whether the lines of two leaders cross. */
function meet(a: PlacedLeader, b: PlacedLeader): boolean {
  const side = (of: PlacedLeader, x: number, y: number) =>
    (of.tx - of.x) * (y - of.y) - (of.ty - of.y) * (x - of.x);
  return side(a, b.x, b.y) * side(a, b.tx, b.ty) < 0 && side(b, a.x, a.y) * side(b, a.tx, a.ty) < 0;
}
