// Where the names of rooms stand in a lit picture: over their rooms, moved aside where they would cover each other.

/** A name above a point of the picture, px; y downwards. */
export interface LabelAnchor {
  x: number;
  y: number;
  w: number;
  h: number;
  /** The name was put there by hand: it stays. */
  isFixed: boolean;
}

/** Where the lower middle of the label stands in the end. */
export interface LabelPlace {
  x: number;
  y: number;
  /** The name stands near its room, with nothing over it and no edge through it. */
  isGood: boolean;
  /** False: it has no place of its own. */
  isShown: boolean;
}

interface Frame {
  width: number;
  height: number;
}

const ROWS = 10;
/** A name higher or lower than so many times its height seems to belong to another room. */
const FAR = 2;
/** Gap between two names, and to the edges of the picture, px. */
const GAP = { x: 6, y: 4 };

/**
 * Places of the names in the order of the anchors. Those moved by hand come first, then the nearer ones. `onlyNear`: a
 * name that finds no place near its room is left out, not put where it seems to belong to another one.
 */
export function placeSceneLabels(
  anchors: readonly LabelAnchor[],
  frame: Frame,
  onlyNear = false,
): LabelPlace[] {
  const order = anchors
    .map((anchor, i) => ({ anchor, i }))
    .sort((a, b) => Number(b.anchor.isFixed) - Number(a.anchor.isFixed) || b.anchor.y - a.anchor.y);
  const placed: LabelAnchor[] = [];
  const places: LabelPlace[] = [];
  for (const { anchor, i } of order) {
    const options = anchor.isFixed
      ? [anchor]
      : shiftsOf(anchor).map(({ dx, dy }) => ({ ...anchor, x: anchor.x + dx, y: anchor.y + dy }));
    const free = options.filter((option) => !placed.some((other) => overlap(option, other)));
    const best = free.find((option) => isInside(option, frame)) ?? free[0] ?? anchor;
    const isClear = free.includes(best) && Math.abs(best.y - anchor.y) <= FAR * anchor.h;
    const isShown = isClear || anchor.isFixed || !onlyNear;
    if (isShown) placed.push(best);
    places[i] = { x: best.x, y: best.y, isGood: isClear && isInside(best, frame), isShown };
  }
  return places;
}

/** Shifts to try, the nearest first; upwards is a little better than down, aside better than both. */
function shiftsOf({ w, h }: LabelAnchor): { dx: number; dy: number }[] {
  const step = (h + 8) / 2;
  const rows = Array.from({ length: 2 * ROWS + 1 }, (_, i) => (i - ROWS) * step);
  const columns = [0, -1, 1].map((side) => side * (0.55 * w + 6));
  const costOf = ({ dx, dy }: { dx: number; dy: number }) =>
    Math.abs(dy) * (dy < 0 ? 0.85 : 1) + 0.9 * Math.abs(dx);
  return rows.flatMap((dy) => columns.map((dx) => ({ dx, dy }))).sort((a, b) => costOf(a) - costOf(b));
}

function overlap(a: LabelAnchor, b: LabelAnchor): boolean {
  return Math.abs(a.x - b.x) < (a.w + b.w) / 2 + GAP.x && a.y - a.h < b.y + GAP.y && b.y - b.h < a.y + GAP.y;
}

function isInside({ x, y, w, h }: LabelAnchor, { width, height }: Frame): boolean {
  return x - w / 2 >= 6 && x + w / 2 <= width - 6 && y - h >= 4 && y <= height - 4;
}
