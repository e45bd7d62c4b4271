// Which walls the dimensions around the equipment plan of a proposal measure, so that each room has its length and its
// width on one of the four sides.
import { type PlanRect, rightOf, roundMm, TOUCH, topOf } from '../../../core/plan/rects.ts';
import { rowsOf } from '../sheet/rows.ts';

export type PlanSide = 'below' | 'above' | 'left' | 'right';

/** Places of walls in rising order, m. */
type Walls = readonly number[];

/** The lines of dimensions on each side, from the plan outwards. */
export type MeasuredWalls = Readonly<Record<PlanSide, readonly Walls[]>>;

export function measuredWalls(rooms: readonly PlanRect[]): MeasuredWalls {
  const across = rooms.map((room) => ({ from: room.x, to: rightOf(room), near: room.y, far: topOf(room) }));
  const upright = rooms.map((room) => ({ from: room.y, to: topOf(room), near: room.x, far: rightOf(room) }));
  const [below, above] = linesOf(across.map(rounded));
  const [left, right] = linesOf(upright.map(rounded));
  return { below, above, left, right };
}

/** A room seen from one side of the plan: along it, and away from it. */
interface SeenRoom {
  from: number;
  to: number;
  near: number;
  far: number;
}

function rounded({ from, to, near, far }: SeenRoom): SeenRoom {
  return { from: roundMm(from), to: roundMm(to), near: roundMm(near), far: roundMm(far) };
}

/** Each side measures the rooms that face it; the first one also those in the middle, and the whole. */
function linesOf(rooms: readonly SeenRoom[]): [near: Walls[], far: Walls[]] {
  const isBeside = (a: SeenRoom, b: SeenRoom) => Math.min(a.to, b.to) - Math.max(a.from, b.from) > TOUCH;
  const facing = (isBefore: (a: SeenRoom, b: SeenRoom) => boolean) =>
    wallsOf(rooms.filter((room) => !rooms.some((other) => isBefore(other, room) && isBeside(other, room))));
  const near = facing((a, b) => a.near < b.near - TOUCH);
  const far = facing((a, b) => a.far > b.far + TOUCH);
  const all = wallsOf(rooms);
  const whole = [all[0]!, all.at(-1)!];
  const opposite = says([near, whole], far) ? [] : [far];
  const hidden = rooms
    .filter(({ from, to }) => !says([near, whole, ...opposite], [from, to]))
    .sort((a, b) => a.from - b.from);
  const rowOf = rowsOf(hidden);
  const rows = [...Map.groupBy(hidden, (_, i) => rowOf[i]!).values()].map(wallsOf);
  const lines: Walls[] = [];
  for (const line of [near, ...rows, whole]) if (!says(lines, line)) lines.push(line);
  return [lines, opposite];
}

function wallsOf(rooms: readonly SeenRoom[]): Walls {
  return [...new Set(rooms.flatMap(({ from, to }) => [from, to]))].sort((a, b) => a - b);
}

/** Whether each stretch of a line is one of the others' already. */
function says(others: readonly Walls[], line: Walls): boolean {
  return line
    .slice(1)
    .every((to, i) =>
      others.some((other) => other[other.indexOf(line[i]!) + 1] === to && other.includes(line[i]!)),
    );
}
