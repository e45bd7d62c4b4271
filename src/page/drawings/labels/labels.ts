// Where the texts of a drawing go so that they can be read. It knows boxes and texts only, in the drawing's
// own units: pixels of the screen at zoom 1, y downwards.

export interface ScreenBox {
  x: number;
  y: number;
  w: number;
  h: number;
}

interface Point {
  x: number;
  y: number;
}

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

export function boxAround(cx: number, cy: number, w: number, h: number): ScreenBox {
  return { x: cx - w / 2, y: cy - h / 2, w, h };
}

/** The box around two points, with this much more on every side. */
export function boxBetween(p: Point, q: Point, margin = 0): ScreenBox {
  const corner = { x: Math.min(p.x, q.x), y: Math.min(p.y, q.y) };
  return widenedBox({ ...corner, w: Math.abs(p.x - q.x), h: Math.abs(p.y - q.y) }, margin);
}

/** The box with this much more on every side. */
export function widenedBox({ x, y, w, h }: ScreenBox, by: number): ScreenBox {
  return { x: x - by, y: y - by, w: w + 2 * by, h: h + 2 * by };
}

/** The smallest box that holds all of them. */
export function boxAroundAll(boxes: readonly ScreenBox[]): ScreenBox {
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const { x, y, w, h } of boxes) {
    left = Math.min(left, x);
    top = Math.min(top, y);
    right = Math.max(right, x + w);
    bottom = Math.max(bottom, y + h);
  }
  return { x: left, y: top, w: right - left, h: bottom - top };
}

export function boxesOverlap(a: ScreenBox, b: ScreenBox, pad = 0): boolean {
  return a.x < b.x + b.w + pad && b.x < a.x + a.w + pad && a.y < b.y + b.h + pad && b.y < a.y + a.h + pad;
}

export function boxInside(a: ScreenBox, b: ScreenBox): boolean {
  return a.x >= b.x && a.y >= b.y && a.x + a.w <= b.x + b.w && a.y + a.h <= b.y + b.h;
}

export function overlapArea(a: ScreenBox, b: ScreenBox): number {
  const w = Math.min(a.x + a.w, b.x + b.w) - Math.max(a.x, b.x);
  const h = Math.min(a.y + a.h, b.y + b.h) - Math.max(a.y, b.y);
  return Math.max(0, w) * Math.max(0, h);
}

/** What boxes leave free of a level or an upright line, in its order. */
export function freeParts(from: Point, to: Point, boxes: readonly ScreenBox[]): (readonly [Point, Point])[] {
  const isUpright = from.x === to.x;
  const [start, end] = isUpright ? [from.y, to.y] : [from.x, to.x];
  let parts: (readonly [a: number, z: number])[] = [[Math.min(start, end), Math.max(start, end)]];
  for (const { x, y, w, h } of boxes) {
    const [low, high, near, far] = isUpright ? [y, y + h, x, x + w] : [x, x + w, y, y + h];
    const across = isUpright ? from.x : from.y;
    if (across <= near || across >= far) continue;
    parts = parts
      .flatMap(([a, z]) => [[a, Math.min(z, low)] as const, [Math.max(a, high), z] as const])
      .filter(([a, z]) => a < z);
  }
  const point = (at: number) => (isUpright ? { x: from.x, y: at } : { x: at, y: from.y });
  return parts.map(([a, z]) => [point(a), point(z)] as const);
}

/** What the others cover of the box, each for itself. */
export function coveredArea(box: ScreenBox, others: readonly ScreenBox[]): number {
  return others.reduce((sum, other) => sum + overlapArea(box, other), 0);
}

function byPriority<R extends Request>(requests: readonly R[]): R[] {
  return requests.toSorted((a, b) => b.priority - a.priority);
}
