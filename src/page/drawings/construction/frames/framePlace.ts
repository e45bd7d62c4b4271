// Where the plan of a building with its own frame lies on its sheet, and which of its walls the axes are named at.
import type { WallId } from '../../../../core/records.ts';
import { isAlongX, OPPOSITE, wallLen } from '../../../../core/room/surfaces.ts';
import type { ScreenBox } from '../../boxes.ts';
import type { AxisLinesProps } from '../../sheet/AxisLines.tsx';
import type { DimChainProps } from '../../sheet/DimChain.tsx';
import { pickScale } from '../../sheet/scale.ts';
import type { FrameView } from './frameView.ts';

export interface FramePlace {
  scale: number;
  perM: number;
  /** Place of a point of the room's plan, which rises upwards. */
  x: (along: number) => number;
  y: (across: number) => number;
  /** The inner contour of the room. */
  inner: ScreenBox;
}

/** The plan stands lower where its axes are named above it. */
const LOWER_MM = 20;

export function framePlace(view: FrameView): FramePlace {
  const { L, W } = view.roof;
  const { sWalls, fWalls } = view.geometry;
  const isNamedAbove = [sWalls, fWalls].some((walls) => namedWall(view, walls) === 'wallD');
  const scale = Math.max(pickScale(L + 4.5, 330), pickScale(W + 4.5, 158));
  const perM = 1000 / scale;
  const left = 62 + (330 - L * perM) / 2;
  const bottom = 188 - (158 - W * perM) / 2 + (isNamedAbove ? LOWER_MM : 0);
  return {
    ...{ scale, perM },
    x: (along) => left + along * perM,
    y: (across) => bottom - across * perM,
    inner: { x: left, y: bottom - W * perM, w: L * perM, h: W * perM },
  };
}

/** Right and down on the sheet from the inside of a wall to its outside. */
export const OUTWARDS: Readonly<Record<WallId, 1 | -1>> = { wallA: -1, wallB: 1, wallC: 1, wallD: -1 };

/** Where a wall's inner face stands on the sheet, across the wall. */
export function innerFace({ inner: { x, y, w, h } }: FramePlace, wall: WallId): number {
  return { wallA: x, wallB: y + h, wallC: x + w, wallD: y }[wall];
}

function outerFace(view: FrameView, place: FramePlace, wall: WallId): number {
  return innerFace(place, wall) + OUTWARDS[wall] * view.wallM(wall) * place.perM;
}

/** The wall that names and dimensions stand at: the first one, unless an old wall is in the way only there. */
export function namedWall({ geometry }: FrameView, [first, second]: readonly [WallId, WallId]): WallId {
  return geometry.existing(first) && !geometry.existing(second) ? second : first;
}

/** Distances from the wall: to dimension lines, and to the bubbles of the axes. */
const DIM_MM = 5;
const WHOLE_MM = 11;
const BUBBLES_MM = 16;
const BEYOND_MM = 3;

export interface PlanAxes {
  lines: AxisLinesProps;
  dims: DimChainProps;
  /** What they take of the sheet beside the plan. */
  box: ScreenBox;
}

/** Axes that cross a wall, with their dimensions outside it. */
export function axesAt(
  view: FrameView,
  place: FramePlace,
  wall: WallId,
  axes: readonly { name: string; at: number }[],
): PlanAxes {
  const upright = isAlongX(wall);
  const out = OUTWARDS[wall];
  const wallFace = outerFace(view, place, wall);
  const footings = innerFace(place, wall) + out * footingReach(view) * place.perM;
  const face = out > 0 ? Math.max(wallFace, footings) : Math.min(wallFace, footings);
  const far = outerFace(view, place, OPPOSITE[wall]) - out * BEYOND_MM;
  const onSheet = axes.map(({ name, at }) => ({ name, at: upright ? place.x(at) : place.y(at) }));
  const depth = BUBBLES_MM + 8;
  const start = out > 0 ? face : face - depth;
  const { inner } = place;
  return {
    lines: {
      axes: upright ? onSheet : onSheet.reverse(),
      lines: upright ? 'upright' : 'level',
      bubblesAt: face + out * BUBBLES_MM,
      end: far,
    },
    dims: {
      places: axes.map(({ at }) => at),
      along: upright ? 'x' : 'y',
      zero: upright ? place.x(0) : place.y(0),
      perM: place.perM,
      from: wallFace,
      at: face + out * DIM_MM,
      wholeAt: face + out * WHOLE_MM,
    },
    box: upright
      ? { x: inner.x - 4, y: start, w: inner.w + 8, h: depth }
      : { x: start, y: inner.y - 4, w: depth, h: inner.h + 8 },
  };
}

/** Metres that footings reach beyond the inner face of a wall. */
function footingReach({ frame: { foundations, column } }: FrameView): number {
  return Math.max(0, ...foundations.map(({ B }) => (B - column.h / 1000) / 2));
}

/** A band outside a wall, from so far to so far along it and away from its inner face, in metres. */
export function wallBand(
  { roof: { L, W } }: FrameView,
  place: FramePlace,
  wall: WallId,
  depthM: number,
  [before, after]: readonly [number, number],
): ScreenBox {
  const length = wallLen(wall, { length: L, width: W });
  const { x, y, perM } = place;
  const along = (length + before + after) * perM;
  const across = depthM * perM;
  const face = innerFace(place, wall);
  const start = OUTWARDS[wall] > 0 ? face : face - across;
  return isAlongX(wall)
    ? { x: x(-before), y: start, w: along, h: across }
    : { x: start, y: y(length + after), w: across, h: along };
}
