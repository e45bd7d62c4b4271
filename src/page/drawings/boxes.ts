// Rectangles of a drawing, in its own units: pixels of the screen at zoom 1, y downwards.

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

/** Its upper, lower, left and right side, so thick inwards. */
export function sidesOf({ x, y, w, h }: ScreenBox, thickness = 0): ScreenBox[] {
  return [
    { x, y, w, h: thickness },
    { x, y: y + h - thickness, w, h: thickness },
    { x, y, w: thickness, h },
    { x: x + w - thickness, y, w: thickness, h },
  ];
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

/** The smallest box that holds all points. */
export function boxAroundPoints(points: readonly Point[]): ScreenBox {
  return boxAroundAll(points.map(({ x, y }) => ({ x, y, w: 0, h: 0 })));
}

export function boxesOverlap(a: ScreenBox, b: ScreenBox, pad = 0): boolean {
  return a.x < b.x + b.w + pad && b.x < a.x + a.w + pad && a.y < b.y + b.h + pad && b.y < a.y + a.h + pad;
}

export function boxInside(a: ScreenBox, b: ScreenBox): boolean {
  return a.x >= b.x && a.y >= b.y && a.x + a.w <= b.x + b.w && a.y + a.h <= b.y + b.h;
}

/** What two boxes have in common. */
export function commonBox(a: ScreenBox, b: ScreenBox): ScreenBox | undefined {
  const [x, y] = [Math.max(a.x, b.x), Math.max(a.y, b.y)];
  const [w, h] = [Math.min(a.x + a.w, b.x + b.w) - x, Math.min(a.y + a.h, b.y + b.h) - y];
  return w > 0 && h > 0 ? { x, y, w, h } : undefined;
}

export function overlapArea(a: ScreenBox, b: ScreenBox): number {
  const w = Math.min(a.x + a.w, b.x + b.w) - Math.max(a.x, b.x);
  const h = Math.min(a.y + a.h, b.y + b.h) - Math.max(a.y, b.y);
  return Math.max(0, w) * Math.max(0, h);
}

/** The largest box inside this one that keeps clear of the others; the box itself where they fill it. */
export function largestFree(box: ScreenBox, others: readonly ScreenBox[]): ScreenBox {
  let parts = [box];
  for (const other of others) {
    parts = parts.flatMap((part) => {
      if (!boxesOverlap(part, other)) return [part];
      const [right, bottom] = [part.x + part.w, part.y + part.h];
      return [
        { ...part, w: other.x - part.x },
        { ...part, h: other.y - part.y },
        { ...part, x: other.x + other.w, w: right - other.x - other.w },
        { ...part, y: other.y + other.h, h: bottom - other.y - other.h },
      ].filter(({ w, h }) => w > 0 && h > 0);
    });
  }
  return parts.sort((a, b) => b.w * b.h - a.w * a.h)[0] ?? box;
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
