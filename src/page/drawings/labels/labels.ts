// Where the texts of a drawing go so that they can be read. It knows boxes and texts only.
import { boxAroundAll, boxesOverlap, boxInside, coveredArea, type ScreenBox } from '../boxes.ts';

/** One possible place of a label; `data` is what its caller needs to draw it there. */
export interface LabelSpot<Data = unknown> {
  box: ScreenBox;
  data: Data;
  cost?: number;
}

interface Request {
  /** Unique: the answer is found under it. */
  key: string;
  /** Higher ones are placed first. */
  priority: number;
  /** The label has to stand wholly inside this box. */
  inside?: ScreenBox;
  /** Room kept free around labels already placed. */
  pad?: number;
}

export interface LabelRequest<Data = unknown> extends Request {
  spots: readonly LabelSpot<Data>[];
  /** Boxes that are never covered, not even by a forced label. */
  avoid?: readonly ScreenBox[];
  /** Boxes that may be covered at a cost of `softW` per unit of area. */
  soft?: readonly ScreenBox[];
  softW?: number;
  /** Without a free place the label goes where it collides least. */
  force?: boolean;
}

export interface OptionRequest<Data = unknown> extends Request {
  options: readonly LabelSpot<Data>[];
}

const COLLISION_COST = 1_000_000;

/** The cheapest free place for every label, important ones first. A label without one has no entry. */
export function placeLabels<Data>(
  requests: readonly LabelRequest<Data>[],
  taken: readonly ScreenBox[] = [],
  penalty: readonly ScreenBox[] = [],
  weight = 1,
): Map<string, LabelSpot<Data>> {
  const occupied = [...taken];
  const placed = new Map<string, LabelSpot<Data>>();
  for (const request of byPriority(requests)) {
    const { inside, spots, softW = 1, pad = 1.5, force } = request;
    // Most of a drawing lies elsewhere.
    const reach = inside ?? boxAroundAll(spots.map(({ box }) => box));
    const near = (boxes: readonly ScreenBox[] = []) => boxes.filter((box) => boxesOverlap(reach, box, pad));
    const others = near(occupied);
    const avoid = near(request.avoid);
    const dear = near(penalty);
    const soft = near(request.soft);
    let best: LabelSpot<Data> | undefined;
    let bestCost = Number.POSITIVE_INFINITY;
    for (const spot of spots) {
      const { box } = spot;
      let cost = spot.cost ?? 0;
      if (cost >= bestCost - 1e-9) continue; // what it covers only adds to it
      if (inside && !boxInside(box, inside)) continue;
      if (avoid.some((other) => boxesOverlap(box, other))) continue;
      if (others.some((other) => boxesOverlap(box, other, pad))) {
        if (!force) continue;
        cost += COLLISION_COST + 1000 * coveredArea(box, others);
      }
      cost += coveredArea(box, dear) * weight + coveredArea(box, soft) * softW;
      if (cost < bestCost - 1e-9) {
        best = spot;
        bestCost = cost;
      }
    }
    if (!best) continue;
    occupied.push(best.box);
    placed.set(request.key, best);
  }
  return placed;
}

/** The first free option of every label, important labels first; costs are not read. */
export function firstFreeOption<Data>(
  requests: readonly OptionRequest<Data>[],
  taken: readonly ScreenBox[] = [],
): Map<string, LabelSpot<Data>> {
  const occupied = [...taken];
  const placed = new Map<string, LabelSpot<Data>>();
  for (const { key, options, inside, pad = 2 } of byPriority(requests)) {
    const free = options.find(
      ({ box }) =>
        (!inside || boxInside(box, inside)) && !occupied.some((other) => boxesOverlap(box, other, pad)),
    );
    if (!free) continue;
    occupied.push(free.box);
    placed.set(key, free);
  }
  return placed;
}

/** How far up and left a box has to move to stand clear of what lies within `reach` before it. */
export function nudgeLabel(
  obstacles: readonly ScreenBox[],
  { x, y, w, h }: ScreenBox,
  reach: number,
  margin: number,
  gap: number,
): { xL: number; yT: number } {
  // Seen along one axis: obstacles reach from `near` to `far`, the rest says which of them lie in the way.
  const clear = (start: number, inTheWay: readonly { near: number; far: number }[]) => {
    let edge = start;
    for (let step = 0; step <= obstacles.length; step++) {
      const hit = inTheWay.filter(({ near, far }) => far > edge - reach && near < edge - 0.5);
      if (hit.length === 0) break;
      edge = Math.min(...hit.map(({ near }) => near)) - gap;
    }
    return edge;
  };
  const above = obstacles.filter((o) => o.x < x + w + margin && o.x + o.w > x - margin);
  const beside = obstacles.filter((o) => o.y < y + h + margin && o.y + o.h > y - margin);
  return {
    xL: clear(
      x,
      beside.map((o) => ({ near: o.x, far: o.x + o.w })),
    ),
    yT: clear(
      y,
      above.map((o) => ({ near: o.y, far: o.y + o.h })),
    ),
  };
}

/** Which marks of a row are drawn so that none touch: the ends first, then the rest from the start. */
export function spacedTicks(positions: readonly number[], size: number, gap = 3): boolean[] {
  const last = positions.length - 1;
  const order = [...new Set([0, last, ...positions.keys()])].filter((i) => i in positions);
  const kept: number[] = [];
  const drawn = positions.map(() => false);
  for (const i of order) {
    const position = positions[i]!;
    if (!kept.every((other) => Math.abs(position - other) >= size + gap)) continue;
    kept.push(position);
    drawn[i] = true;
  }
  return drawn;
}

function byPriority<R extends Request>(requests: readonly R[]): R[] {
  return requests.toSorted((a, b) => b.priority - a.priority);
}
