// Where a new room or a copy of one fits among the rooms of the plan.
import type { PlanPoint } from '../records.ts';
import {
  areaOf,
  cornerDistance,
  isFreeRect,
  overlaps,
  type PlanRect,
  pointInRect,
  pointInRooms,
  rectInside,
  rightOf,
  roundMm,
  roundRect,
  TINY,
  TOUCH,
  topOf,
} from './rects.ts';
import { stretchIntoGaps } from './snapping.ts';

export interface RoomPlacement {
  r: PlanRect;
  /** Length and width have changed places. */
  rotated: boolean;
  /** Smaller than asked, or stretched into gaps. */
  resized: boolean;
  /** The room contains the point it was asked for; else it stands at the nearest free spot. */
  under: boolean;
}

export interface PlacementOptions {
  /** Shortest side of a room. */
  min?: number;
  /** Aligns a rectangle with whatever the editor snaps to. */
  snap?: (r: PlanRect) => PlanRect;
  /** An area in which a room asked for there stays when it can. */
  inside?: PlanRect;
}

/**
 * A room of this size at the point: as asked, else a little smaller, else turned, else as large as fits, else
 * at the nearest free spot.
 */
export function placeNewRoom(
  p: PlanPoint,
  length: number,
  width: number,
  obstacles: readonly PlanRect[],
  { min = 1, snap = (r) => r, inside }: PlacementOptions = {},
): RoomPlacement | undefined {
  const square = Math.abs(length - width) <= TOUCH;
  const centred = (l: number, w: number) => snap({ x: p.x - l / 2, y: p.y - w / 2, length: l, width: w });
  const through = (l: number, w: number) => rectThroughPoint(p, l, w, obstacles, centred(l, w));
  const shrunk = (l: number, w: number) => {
    const r = shrinkToFit(p, l, w, obstacles, min);
    const snapped = r && snap(r);
    return snapped && isFreeRect(snapped, obstacles) && pointInRect(snapped, p) ? snapped : r;
  };
  const placed = (r: PlanRect, how: Partial<RoomPlacement>): RoomPlacement => {
    const rounded = roundRect(r);
    const stretched = stretchIntoGaps(rounded, obstacles, min);
    const resized = how.resized === true || stretched !== rounded;
    return { rotated: false, under: true, ...how, r: stretched, resized };
  };

  if (!pointInRooms(p, obstacles)) {
    const asked = through(length, width);
    if (asked) return placed(asked, {});
    const smaller = shrunk(length, width);
    const loss = smaller ? Math.max(length - smaller.length, width - smaller.width) : Infinity;
    if (smaller && loss < min - TINY) return placed(smaller, { resized: true });
    const turned = square ? undefined : through(width, length);
    if (turned) return placed(turned, { rotated: true });
    const smallerTurned = square ? undefined : shrunk(width, length);
    if (smaller && areaOf(smaller) >= (smallerTurned ? areaOf(smallerTurned) : 0) - TINY) {
      return placed(smaller, { resized: true });
    }
    if (smallerTurned) return placed(smallerTurned, { rotated: true, resized: true });
  }

  const nearest = (bounds?: PlanRect): RoomPlacement | undefined => {
    const asked = nearestFreeSpot(centred(length, width), obstacles, 3, bounds);
    const turned = square ? undefined : nearestFreeSpot(centred(width, length), obstacles, 3, bounds);
    if (turned && (!asked || centreDistance(turned, p) < centreDistance(asked, p) - 1e-6)) {
      return placed(turned, { rotated: true, under: false });
    }
    return asked && placed(asked, { under: false });
  };
  return (inside && pointInRect(inside, p) ? nearest(inside) : undefined) ?? nearest();
}

/** The nearest place that a rectangle reaches by being pushed off what it overlaps, `depth` times at most. */
export function nearestFreeSpot(
  r: PlanRect,
  obstacles: readonly PlanRect[],
  depth = 3,
  bounds?: PlanRect,
): PlanRect | undefined {
  const fits = (at: PlanRect) => !bounds || rectInside(at, bounds);
  if (isFreeRect(r, obstacles)) return fits(r) ? r : undefined;
  let best: PlanRect | undefined;
  let bestDistance = Infinity;
  let frontier = [{ at: r, distance: 0 }];
  const visited = new Set<string>();
  for (let level = 0; level < depth && frontier.length > 0; level++) {
    const next: typeof frontier = [];
    for (const { at } of frontier) {
      for (const u of obstacles) {
        if (!overlaps(at, u)) continue;
        const pushes = [
          { ...at, x: u.x - at.length },
          { ...at, x: rightOf(u) },
          { ...at, y: u.y - at.width },
          { ...at, y: topOf(u) },
        ];
        for (const pushed of pushes) {
          const spot = `${roundMm(pushed.x)} ${roundMm(pushed.y)}`;
          if (visited.has(spot)) continue;
          visited.add(spot);
          const distance = cornerDistance(pushed, r);
          if (distance >= bestDistance) continue;
          if (!isFreeRect(pushed, obstacles)) next.push({ at: pushed, distance });
          else if (fits(pushed)) [best, bestDistance] = [pushed, distance];
        }
      }
    }
    frontier = next.sort((a, b) => a.distance - b.distance).slice(0, 64);
  }
  return best;
}

/** The free rectangle of this size that contains the point and lies nearest to the wanted one. */
function rectThroughPoint(
  p: PlanPoint,
  length: number,
  width: number,
  obstacles: readonly PlanRect[],
  wanted: PlanPoint,
): PlanRect | undefined {
  const starts = (at: number, size: number, want: number, edges: readonly [low: number, high: number][]) => {
    const holds = (start: number) => start <= at + TINY && start + size >= at - TINY;
    const flush = [at - size, at, ...edges.flatMap(([low, high]) => [low - size, high])];
    return new Set([want, ...flush.filter(holds)]);
  };
  const xs = starts(
    p.x,
    length,
    wanted.x,
    obstacles.map((o) => [o.x, rightOf(o)]),
  );
  const ys = starts(
    p.y,
    width,
    wanted.y,
    obstacles.map((o) => [o.y, topOf(o)]),
  );
  const candidates = [...xs].flatMap((x) => [...ys].map((y) => ({ x, y, length, width })));
  return nearestFree(candidates, wanted, obstacles);
}

/**
 * The largest free rectangle around the point that is no longer and no wider than asked; of equal ones the
 * one whose centre lies nearest to the point.
 */
export function shrinkToFit(
  p: PlanPoint,
  length: number,
  width: number,
  obstacles: readonly PlanRect[],
  min: number,
): PlanRect | undefined {
  const reach = { x: p.x - length, y: p.y - width, length: 2 * length, width: 2 * width };
  const near = obstacles.filter((o) => overlaps(o, reach));
  // The largest one ends at an obstacle on both sides, or has the full length and touches one, or is centred.
  const lefts = [p.x - length, ...near.map(rightOf)].filter((x) => x <= p.x + TOUCH);
  const rights = [p.x + length, ...near.map((o) => o.x)].filter((x) => x >= p.x - TOUCH);
  const spans = [
    [p.x - length / 2, p.x + length / 2],
    ...lefts.flatMap((left) => [[left, left + length], ...rights.map((right) => [left, right])]),
    ...rights.map((right) => [right - length, right]),
  ] as [number, number][];
  let best: PlanRect | undefined;
  for (const [left, right] of spans) {
    const span = right - left;
    if (span < min - TINY || span > length + TINY || left > p.x + TOUCH || right < p.x - TOUCH) continue;
    const [bottom, top] = freeHeight(p.y, { x: left, y: reach.y, length: span, width: reach.width }, near);
    const height = Math.min(width, top - bottom);
    if (height < min - TINY) continue;
    const y = Math.min(Math.max(p.y - height / 2, bottom), top - height);
    const r = { x: left, y, length: span, width: height };
    const gain = best ? areaOf(r) - areaOf(best) : Infinity;
    if (gain > TINY || (gain > -TINY && centreDistance(r, p) < centreDistance(best!, p) - TINY)) best = r;
  }
  return best;
}

/** How far the strip is free below and above y; nothing when an obstacle lies across it. */
function freeHeight(
  y: number,
  strip: PlanRect,
  obstacles: readonly PlanRect[],
): [bottom: number, top: number] {
  let [bottom, top] = [strip.y, topOf(strip)];
  for (const o of obstacles) {
    if (!overlaps(o, strip)) continue;
    if (topOf(o) <= y + TOUCH) bottom = Math.max(bottom, topOf(o));
    else if (o.y >= y - TOUCH) top = Math.min(top, o.y);
    else return [y, y];
  }
  return [bottom, top];
}

/** A place for a copy: beside the source, else the nearest corner among all rooms, the source included. */
export function placeCopy(
  r: PlanRect,
  obstacles: readonly PlanRect[],
  bounds?: PlanRect,
): PlanRect | undefined {
  const fits = (at: PlanRect) => !bounds || rectInside(at, bounds);
  const beside = [{ x: rightOf(r) }, { y: topOf(r) }, { x: r.x - r.length }, { y: r.y - r.width }];
  const first = beside
    .map((shift) => roundRect({ ...r, ...shift }))
    .find((at) => fits(at) && isFreeRect(at, obstacles));
  if (first) return first;
  const xs = [r.x, ...obstacles.flatMap((o) => [rightOf(o), o.x - r.length, o.x, rightOf(o) - r.length])];
  const ys = [r.y, ...obstacles.flatMap((o) => [topOf(o), o.y - r.width, o.y, topOf(o) - r.width])];
  if (bounds) {
    xs.push(bounds.x, rightOf(bounds) - r.length);
    ys.push(bounds.y, topOf(bounds) - r.width);
  }
  const rows = [...new Set(ys.map(roundMm))];
  const candidates = [...new Set(xs.map(roundMm))].flatMap((x) => rows.map((y) => roundRect({ ...r, x, y })));
  return nearestFree(candidates.filter(fits), r, obstacles);
}

/** The first of the free rectangles whose corner lies nearest. */
function nearestFree(
  candidates: readonly PlanRect[],
  wanted: PlanPoint,
  obstacles: readonly PlanRect[],
): PlanRect | undefined {
  let best: PlanRect | undefined;
  let bestDistance = Infinity;
  for (const candidate of candidates) {
    const distance = cornerDistance(candidate, wanted);
    if (distance >= bestDistance - TINY || !isFreeRect(candidate, obstacles)) continue;
    [best, bestDistance] = [candidate, distance];
  }
  return best;
}

function centreDistance(r: PlanRect, p: PlanPoint): number {
  return cornerDistance({ x: r.x + r.length / 2, y: r.y + r.width / 2 }, p);
}
