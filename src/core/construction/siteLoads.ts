// What the place of a building puts on it and under it: snow, wind, terrain and soil.
import type { BuildSettings, SnowDistrict, SoilId, TerrainId, WindDistrict } from '../records.ts';

/** Snow weight of the districts of СП 20.13330.2016, kPa. */
export const SNOW_KPA: Readonly<Record<SnowDistrict, number>> = {
  I: 0.5,
  II: 1,
  III: 1.5,
  IV: 2,
  V: 2.5,
  VI: 3,
  VII: 3.5,
  VIII: 4,
};

/** Wind pressure of the districts of СП 20.13330.2016, kPa. */
export const WIND_KPA: Readonly<Record<WindDistrict, number>> = {
  Ia: 0.17,
  I: 0.23,
  II: 0.3,
  III: 0.38,
  IV: 0.48,
  V: 0.6,
  VI: 0.73,
  VII: 0.85,
};

export interface Terrain {
  label: string;
  /** Factor on the wind pressure at 10 m. */
  k10: number;
  alpha: number;
}

export const TERRAINS: Readonly<Record<TerrainId, Terrain>> = {
  A: { label: 'A — открытая местность, поля, побережье', k10: 1, alpha: 0.15 },
  B: { label: 'B — посёлки, лесные массивы, препятствия от 10 м', k10: 0.65, alpha: 0.2 },
  C: { label: 'C — городская застройка от 25 м', k10: 0.4, alpha: 0.25 },
};

export interface SiteLoads {
  snowKPa: number;
  /** Pressure of the wind at the top. */
  windKPa: number;
}

/** How much stronger the wind is at a height, by СП 20.13330.2016. */
export function windFactor(terrain: TerrainId, heightM: number): number {
  const { k10, alpha } = TERRAINS[terrain];
  return k10 * (Math.max(heightM, 5) / 10) ** (2 * alpha);
}

/** Weight of the snow on the ground, kPa. */
export function snowLoad({ snow, sgKPa }: Pick<BuildSettings, 'snow' | 'sgKPa'>): number {
  return sgKPa ?? SNOW_KPA[snow];
}

/** Pressure of the wind at a height, kPa, and what it comes from. */
export function windLoad(
  { wind, w0KPa, terrain }: Pick<BuildSettings, 'wind' | 'w0KPa' | 'terrain'>,
  heightM: number,
): { w0: number; k: number; kPa: number } {
  const w0 = w0KPa ?? WIND_KPA[wind];
  const k = windFactor(terrain, heightM);
  return { w0, k, kPa: w0 * k };
}

export interface Soil {
  /** Frost coefficient of СП 22.13330.2016, m. */
  d0: number;
  heaving: boolean;
  /** Name inside a sentence. */
  text: string;
  /** Name in a list to choose from. */
  label: string;
}

export const SOILS: Readonly<Record<SoilId, Soil>> = {
  clay: { d0: 0.23, heaving: true, text: 'глина, суглинок', label: 'Глина, суглинок (пучинистый)' },
  sandyLoam: {
    d0: 0.28,
    heaving: true,
    text: 'супесь, песок мелкий или пылеватый',
    label: 'Супесь, песок мелкий или пылеватый (пучинистый)',
  },
  sand: {
    d0: 0.3,
    heaving: false,
    text: 'песок средний, крупный или гравелистый',
    label: 'Песок средний, крупный или гравелистый',
  },
  coarse: { d0: 0.34, heaving: false, text: 'крупнообломочный', label: 'Крупнообломочный' },
};
