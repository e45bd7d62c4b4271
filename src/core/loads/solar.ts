// The sun on outdoor walls and roofs, counted as degrees on top of the outdoor air.
import { interp } from '../data/interp.ts';
import type { SunInput, SunProtection, Surface, SurfaceFinish, SurfaceId } from '../records.ts';
import { isWall } from '../room/surfaces.ts';

/** The outer colours of a surface, as the engineer picks them. */
export const FINISH_TITLES: Readonly<Record<SurfaceFinish, string>> = {
  dark: 'Тёмная (тёмная краска, битум)',
  medium: 'Средняя (кирпич, бетон, серая/зелёная краска)',
  light: 'Светлая (белая краска, светлый металл)',
};

export const SUN_PROTECTION_TITLES: Readonly<Record<SunProtection, string>> = {
  none: 'Нет, открыта солнцу',
  cladding: 'Обшивка профлистом с вентзазором',
  shaded: 'В тени (навес, соседнее здание)',
};

/** K, after ASHRAE Refrigeration, ch. 24. A north wall gets nothing. */
const SUN_ALLOWANCE = new Map<SurfaceFinish, { east: number; south: number; west: number; roof: number }>([
  ['dark', { east: 5, south: 3, west: 5, roof: 11 }],
  ['medium', { east: 4, south: 3, west: 4, roof: 9 }],
  ['light', { east: 3, south: 2, west: 3, roof: 5 }],
]);

/** Share of the allowance that reaches the surface. */
const PROTECTION_FACTOR = new Map<SunProtection, number>([
  ['none', 1],
  ['cladding', 0.25],
  ['shaded', 0],
]);

/** Degrees from wall A: the walls run against the compass. */
const WALL_OFFSET = { wallA: 0, wallB: -90, wallC: -180, wallD: -270 };

/** Where a wall faces, degrees from north, clockwise, below 360. Nothing for ceiling and floor. */
export function wallAzimuth(id: SurfaceId, sun: SunInput): number | undefined {
  return isWall(id) ? (((sun.wallAAzimuth + WALL_OFFSET[id]) % 360) + 360) % 360 : undefined;
}

/** What the sun adds to the temperature beyond a surface, K. */
export function sunAllowance(
  surface: Pick<Surface, 'id' | 'adjacency' | 'finish' | 'sunProtection'>,
  sun?: SunInput,
): number {
  if (!sun?.enabled || surface.adjacency !== 'outdoor' || surface.id === 'floor') return 0;
  // A finish or protection that this version does not know counts as not chosen.
  const finish = SUN_ALLOWANCE.get(surface.finish ?? 'medium') ?? SUN_ALLOWANCE.get('medium')!;
  const factor = PROTECTION_FACTOR.get(surface.sunProtection ?? 'none') ?? 1;
  const azimuth = wallAzimuth(surface.id, sun);
  if (azimuth === undefined) return factor * finish.roof;
  const { east, south, west } = finish;
  return factor * interp([0, 90, 180, 270, 360], [0, east, south, west, 0], azimuth);
}

const COMPASS = [
  'север',
  'северо-восток',
  'восток',
  'юго-восток',
  'юг',
  'юго-запад',
  'запад',
  'северо-запад',
];

/** The nearest of eight directions, 0 … 360° from north. */
export function compassPoint(azimuth: number): string {
  return COMPASS[Math.round(azimuth / 45) % 8]!;
}
