// The roof of a room: a flat ceiling, or a shed or gable roof of roof panels, as one geometry on which the
// heights, areas, volumes and outlines rest.
import type {
  ChamberInput,
  PlanPoint,
  RoofInput,
  RoofKind,
  RoomInput,
  RoomSize,
  SurfaceId,
  WallId,
} from '../records.ts';
import { rounded, roundTo, TOLERANCE } from '../text/numbers.ts';
import { isAlongX, isWall, OPPOSITE, OUT, WALL_LETTERS, wallLine } from './surfaces.ts';

/** Overhangs of a new roof at the eaves and at the verges, m. */
export const DEFAULT_ROOF_EAVE_M = 0.25;
const DEFAULT_ROOF_VERGE_M = 0.1;
/** The least slope at which panel roofs are mounted, degrees. */
export const MIN_ROOF_ANGLE_DEG = 7;
/** Above this slope the panels need stops against sliding at the eaves, degrees. */
export const STOPS_ROOF_ANGLE_DEG = 15;

export const ROOF_KIND_TITLES: Readonly<Record<RoofKind, string>> = {
  flat: 'Плоская: потолочные панели (под навесом или в здании)',
  shed: 'Односкатная из кровельных сэндвич-панелей',
  gable: 'Двухскатная из кровельных сэндвич-панелей',
};

export type Point3 = [x: number, y: number, z: number];
/** Height over a place on a wall, metres from the start of its run. */
export type ProfilePoint = [u: number, height: number];

export interface RoofGeometry {
  kind: RoofKind;
  /** Length and width of the room. */
  L: number;
  W: number;
  /** Height at the eaves, and at the high wall or the ridge. */
  low: number;
  high: number;
  /** The direction in which the height changes; absent for a flat ceiling. */
  axis?: 'x' | 'y';
  /** Horizontal distance from `low` to `high`. */
  run: number;
  /** The slope: rise over run, in per cent, in degrees, and the cosine of its angle. */
  tan: number;
  pct: number;
  deg: number;
  cos: number;
  /** Inner height over a point of the room; outside the room the same planes go on. */
  h: (x: number, y: number) => number;
  /** Walls under the low edges. */
  eaveWalls: WallId[];
  /** The wall under the high edge; only for a shed roof. */
  topWall?: WallId;
  /** Walls whose tops follow the slope. */
  gableWalls: WallId[];
  meanH: number;
  minH: number;
  maxH: number;
  /** m³ of air under the roof. */
  volume: number;
  /** m² along the slope. */
  roofArea: number;
}

/** Whether the room has a pitched roof of its own instead of a ceiling. */
export function hasPanelRoof(input: Pick<ChamberInput, 'roof'>): boolean {
  return isPitched(input.roof);
}

/** Whether the roof is pitched. A file may hold a flat one, whose other values mean nothing. */
export function isPitched(roof: RoofInput | undefined): roof is RoofInput {
  return roof?.kind === 'shed' || roof?.kind === 'gable';
}

/** A new roof, a metre higher at its top than at the eaves. */
export function defaultRoof(room: Pick<RoomInput, 'height'>, kind: RoofKind): RoofInput {
  return {
    kind,
    highM: roundTo(room.height + 1, 0.1),
    lowWall: 'wallB',
    eaveM: DEFAULT_ROOF_EAVE_M,
    vergeM: DEFAULT_ROOF_VERGE_M,
  };
}

export function roofGeom(room: RoomSize, roof?: RoofInput): RoofGeometry {
  const { length: L, width: W, height: low } = room;
  if (!isPitched(roof)) {
    return {
      kind: 'flat',
      L,
      W,
      low,
      high: low,
      run: 0,
      tan: 0,
      pct: 0,
      deg: 0,
      cos: 1,
      h: () => low,
      eaveWalls: [],
      gableWalls: [],
      meanH: low,
      minH: low,
      maxH: low,
      volume: L * W * low,
      roofArea: L * W,
    };
  }
  const { kind, lowWall } = roof;
  const high = Math.max(low, roof.highM); // a top below the eaves: the input check tells the user
  const axis = isAlongX(lowWall) ? 'y' : 'x';
  const span = axis === 'x' ? L : W;
  const run = kind === 'gable' ? span / 2 : span;
  const tan = run > 0 ? (high - low) / run : 0;
  const cos = 1 / Math.sqrt(1 + tan ** 2);
  const drainsToOrigin = lowWall === 'wallA' || lowWall === 'wallB';
  const uphill = (c: number): number => {
    if (kind === 'gable') return span / 2 - Math.abs(c - span / 2);
    return drainsToOrigin ? c : span - c;
  };
  const meanH = (low + high) / 2;
  return {
    kind,
    L,
    W,
    low,
    high,
    axis,
    run,
    tan,
    pct: 100 * tan,
    deg: (Math.atan(tan) * 180) / Math.PI,
    cos,
    h: (x, y) => low + tan * uphill(axis === 'x' ? x : y),
    eaveWalls: kind === 'shed' ? [lowWall] : axis === 'x' ? ['wallA', 'wallC'] : ['wallB', 'wallD'],
    ...(kind === 'shed' && { topWall: OPPOSITE[lowWall] }),
    gableWalls: axis === 'x' ? ['wallB', 'wallD'] : ['wallA', 'wallC'],
    meanH,
    minH: low,
    maxH: high,
    volume: L * W * meanH,
    roofArea: (L * W) / cos,
  };
}

/**
 * The heights under the roof along a wall, with the ridge where it crosses. `from` and `to` are metres from
 * the start of the wall's run and may lie beyond its ends; `offset` moves the line outwards.
 */
export function wallProfile(
  g: RoofGeometry,
  wall: WallId,
  from = 0,
  to = wallLine(wall, g.L, g.W).length,
  offset = 0,
): ProfilePoint[] {
  const pointAt = pointsOf(g, wall);
  const out = OUT[wall];
  const at = [from, to];
  if (g.kind === 'gable' && g.axis !== undefined) {
    const start = pointAt(0)[g.axis];
    const step = pointAt(1)[g.axis] - start; // ±1, or 0 along the ridge, which is then never met
    const ridge = ((g.axis === 'x' ? g.L : g.W) / 2 - start) / step;
    if (ridge > from + TOLERANCE && ridge < to - TOLERANCE) at.push(ridge);
  }
  return at
    .sort((a, b) => a - b)
    .map((u) => {
      const { x, y } = pointAt(u);
      return [u, g.h(x + offset * out.x, y + offset * out.y)];
    });
}

/** The outline of a wall: along the floor with its run, then back along the roof. */
export function wallPolygon(g: RoofGeometry, wall: WallId): Point3[] {
  const pointAt = pointsOf(g, wall);
  const profile = wallProfile(g, wall);
  const corner = ([u, z]: ProfilePoint): Point3 => {
    const { x, y } = pointAt(u);
    return [x, y, z];
  };
  const floor: ProfilePoint[] = [
    [0, 0],
    [wallLine(wall, g.L, g.W).length, 0],
  ];
  return [...floor, ...profile.reverse()].map(corner);
}

/** The points of the room so many metres along the wall's run, also beyond its ends. */
export function pointsOf(g: RoofGeometry, wall: WallId): (u: number) => PlanPoint {
  const { p0, p1, length } = wallLine(wall, g.L, g.W);
  const dx = (p1.x - p0.x) / (length || 1);
  const dy = (p1.y - p0.y) / (length || 1);
  return (u) => ({ x: p0.x + u * dx, y: p0.y + u * dy });
}

/** One plane, or the two slopes of a gable roof. */
export function roofPlanes(g: RoofGeometry): Point3[][] {
  const { L, W } = g;
  const plane = (x0: number, y0: number, x1: number, y1: number): Point3[] => [
    [x0, y0, g.h(x0, y0)],
    [x1, y0, g.h(x1, y0)],
    [x1, y1, g.h(x1, y1)],
    [x0, y1, g.h(x0, y1)],
  ];
  if (g.kind !== 'gable') return [plane(0, 0, L, W)];
  if (g.axis === 'y') return [plane(0, 0, L, W / 2), plane(0, W / 2, L, W)];
  return [plane(0, 0, L / 2, W), plane(L / 2, 0, L, W)];
}

/** Height of the highest point of a wall, m. */
export function wallTopM({ room, roof }: Pick<ChamberInput, 'room' | 'roof'>, wall: WallId): number {
  if (!isPitched(roof)) return room.height;
  return Math.max(...wallProfile(roofGeom(room, roof), wall).map(([, height]) => height));
}

/** m² of a wall under the roof. */
function wallArea(g: RoofGeometry, wall: WallId): number {
  const profile = wallProfile(g, wall);
  return profile.slice(1).reduce((area, [u, height], i) => {
    const [uBefore, heightBefore] = profile[i]!;
    return area + ((heightBefore + height) / 2) * (u - uBefore);
  }, 0);
}

/** m² of a surface; a pitched roof counts along its slope. */
export function surfaceAreaOf(id: SurfaceId, room: RoomInput, roof?: RoofInput): number {
  const g = roofGeom(room, roof);
  if (isWall(id)) return wallArea(g, id);
  return id === 'ceiling' ? g.roofArea : g.L * g.W;
}

/** Floor of the room, without that of the rooms inside it. */
export function floorM2({ room, inner }: Pick<ChamberInput, 'room' | 'inner'>): number {
  return Math.max(0, room.length * room.width - (inner?.floorM2 ?? 0));
}

/** m³ of air in the room, without the rooms that stand inside it. */
export function roomVolume(input: Pick<ChamberInput, 'room' | 'roof' | 'inner'>): number {
  return Math.max(0, roofGeom(input.room, input.roof).volume - (input.inner?.volumeM3 ?? 0));
}

/** The roof in words: "односкатная, уклон 16,7 % (9,5°), вода к стене Б". */
export function roofText(input: Pick<ChamberInput, 'room' | 'roof'>): string {
  const g = roofGeom(input.room, input.roof);
  if (g.kind === 'flat') return 'плоский потолок';
  const slope = `уклон ${rounded(g.pct, 1)} % (${rounded(g.deg, 1)}°)`;
  const eaves = g.eaveWalls.map((wall) => WALL_LETTERS[wall]).join(' и ');
  if (g.kind === 'shed') return `односкатная, ${slope}, вода к стене ${eaves}`;
  const ridge = g.axis === 'x' ? 'ширины' : 'длины';
  return `двухскатная, ${slope}, конёк вдоль ${ridge}, скаты к стенам ${eaves}`;
}

/** The size in words: "12 × 6 × 4…5 м". */
export function dimensionsText(input: Pick<ChamberInput, 'room' | 'roof'>, digits = 1): string {
  const g = roofGeom(input.room, input.roof);
  const heights = (g.kind === 'flat' ? [g.low] : [g.low, g.high]).map((height) => rounded(height, digits));
  return `${rounded(g.L, digits)} × ${rounded(g.W, digits)} × ${heights.join('…')} м`;
}
