// Leaders: texts on a shelf with a line to what they name, at a place where nothing else is written.
import { boxesOverlap, boxInside, overlapArea, type ScreenBox } from '../../kit/labels.ts';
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

/** Around shelf and texts. */
export function leaderBox({ x, tx, ty, lines }: PlacedLeader): ScreenBox {
  const w = shelfLength(lines);
  const h = 1 + LEADER_PITCH * (lines.length - 1) + TEXT_SIZES.s;
  return { x: tx >= x ? tx : tx - w, y: ty - h, w, h: h + 0.6 };
}

export interface LeaderRoom {
  /** Never written over, nor crossed by a leader's line. */
  taken: readonly ScreenBox[];
  /** Not written over, but a leader's line may cross it. */
  solid?: readonly ScreenBox[];
  /** Rather left free: hatches and lines. */
  busy?: readonly ScreenBox[];
  /** Where texts may stand; anywhere in the frame without it. */
  inside?: ScreenBox;
}

/** The nearest free place for each leader, one after the other. */
export function placeLeaders(
  leaders: readonly LeaderText[],
  { taken, solid = [], busy = [], inside = FRAME }: LeaderRoom,
): PlacedLeader[] {
  const occupied = [...taken];
  const before: PlacedLeader[] = [];
  return leaders.map((leader) => {
    let best: PlacedLeader | undefined;
    let least = Number.POSITIVE_INFINITY;
    for (const [dx, dy] of OFFSETS) {
      const place = { ...leader, tx: leader.x + dx, ty: leader.y + dy };
      const box = leaderBox(place);
      const way = Math.hypot(dx, dy);
      if (way >= least || !boxInside(box, inside)) continue;
      if (occupied.some((other) => boxesOverlap(box, other, 1) || crosses(place, other))) continue;
      if (solid.some((other) => boxesOverlap(box, other, 0.5))) continue;
      if (before.some((other) => meet(place, other) || crosses(other, box))) continue;
      const covered = busy.reduce((sum, other) => sum + overlapArea(box, other), 0);
      const cost = way + (60 * covered) / (box.w * box.h);
      if (cost >= least) continue;
      [best, least] = [place, cost];
    }
    const placed = best ?? { ...leader, tx: leader.x + 10, ty: leader.y - 10 };
    occupied.push(leaderBox(placed));
    before.push(placed);
    return placed;
  });
}

/** Tried places of the shelf, seen from the point; steep enough that the line reads as one. */
const OFFSETS: readonly (readonly [dx: number, dy: number])[] = [-1, 1].flatMap((side) =>
  [6, 10, 15, 21, 28, 36, 45, 60, 80].flatMap((dx) =>
    [-1, 1].flatMap((up) =>
      [5, 8, 12, 17, 23, 30, 38, 47, 60, 75, 90].map((dy) => [side * dx, up * dy] as const),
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

/** Whether the lines of two leaders cross. */
function meet(a: PlacedLeader, b: PlacedLeader): boolean {
  const side = (of: PlacedLeader, x: number, y: number) =>
    (of.tx - of.x) * (y - of.y) - (of.ty - of.y) * (x - of.x);
  return side(a, b.x, b.y) * side(a, b.tx, b.ty) < 0 && side(b, a.x, a.y) * side(b, a.tx, a.ty) < 0;
}
