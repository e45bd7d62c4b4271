// Settings and prices of the construction part: canopy, frames, foundations, floors; the loads and soils they
// choose from, and the cost lines that come out.
import { findCity } from '../data/ru/climate.ts';
import { memoByRef } from '../memo.ts';
import { isNumber } from '../plainRecords.ts';
import type {
  AnyChamber,
  BuildPrices,
  BuildSettings,
  SnowDistrict,
  SoilId,
  TerrainId,
  WindDistrict,
} from '../records.ts';
import { applyCity } from '../room/buildCity.ts';
import { hasPanelRoof } from '../room/roof.ts';
import { roundTo } from '../text/numbers.ts';

/** Largest span of ceiling panels without hangers, m. */
export const MAX_CEILING_SPAN_M = 6;

export const DEFAULT_BUILD: Readonly<BuildSettings> = {
  enabled: false,
  city: 'Краснодар',
  snow: 'II',
  wind: 'IV',
  terrain: 'A',
  roof: 'gable',
  slopePct: 14,
  offsetM: 1,
  overhangM: 0.5,
  stepM: 6,
  maxSpanM: 24,
  clearanceM: 0.8,
  trussEndM: 0.9,
  purlinStepM: 1.55,
  roofingKPa: 0.12,
  cladWalls: false,
  bracingPct: 12,
  soil: 'clay',
  topsoilMm: 300,
  soilKPa: 200,
  rebarKgM3: 70,
  slabMm: 180,
  prepMm: 100,
  sandMm: 150,
  heatBelowC: 0,
  maxCeilingSpanM: MAX_CEILING_SPAN_M,
  ceilingKPa: 0.3,
};

/** The settings of a project that has none yet, for the locality whose climate its rooms have. */
export function initialBuild(region: string): BuildSettings {
  return applyCity(DEFAULT_BUILD, findCity(region)?.name ?? DEFAULT_BUILD.city);
}

/** Roubles without VAT. Stored prices may lack the newer ones: these stand in for them. */
export const DEFAULT_BUILD_PRICES: Readonly<BuildPrices> = {
  steelPerT: 170_000,
  roofingPerM2: 1000,
  xpsPerM3: 9000,
  steelInstallPerT: 40_000,
  roofInstallPerM2: 450,
  foundationPerM3: 28_000,
  curbPerM3: 15_000,
  floorPerM2: 3200,
  floorHeatingPerM2: 1800,
  hangersPerT: 60_000,
  wallSupportPerPc: 4500,
  // By excavator, with removal by truck within 10 km.
  stripPerM3: 650,
  // Sand and gravel, delivered and compacted: about 1.2 m³ loose for one compacted.
  fillPerM3: 1700,
};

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
  /** Of the wind pressure at 10 m. */
  k10: number;
  alpha: number;
}

export const TERRAINS: Readonly<Record<TerrainId, Terrain>> = {
  A: { label: 'A — открытая местность, поля, побережье', k10: 1, alpha: 0.15 },
  B: { label: 'B — посёлки, лесные массивы, препятствия от 10 м', k10: 0.65, alpha: 0.2 },
  C: { label: 'C — городская застройка от 25 м', k10: 0.4, alpha: 0.25 },
};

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
  /** Inside a sentence. */
  text: string;
  /** In a list to choose from. */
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

/** One line of the construction part as the estimate takes it. */
export interface BuildItem {
  /** "build|" and a name. */
  key: string;
  title: string;
  /** May be empty. */
  spec: string;
  qty: number;
  unit: 'т' | 'м²' | 'м³' | 'шт';
  kind: 'supply' | 'work';
  price: keyof BuildPrices;
}

/** One list of several: lines with the same key add up in the place of the first one. */
export function mergeItems(...lists: readonly (readonly BuildItem[])[]): BuildItem[] {
  const merged = new Map<string, BuildItem>();
  for (const item of lists.flat()) {
    const known = merged.get(item.key);
    if (!known) {
      merged.set(item.key, { ...item });
      continue;
    }
    known.qty = roundTo(known.qty + item.qty, 0.01);
    if (item.spec !== '' && item.spec !== known.spec) {
      known.spec = known.spec === '' ? item.spec : `${known.spec}; ${item.spec}`;
    }
  }
  return [...merged.values()];
}

/** Roubles for a unit of a line. Prices stored before a line existed lack it. */
export function buildPrice(prices: Partial<BuildPrices>, key: keyof BuildPrices): number {
  return prices[key] ?? DEFAULT_BUILD_PRICES[key];
}

/** The rooms that stand in the open and need a canopy. Ask for working rooms: stored ones do not know the site. */
export function canopyChambers<C extends AnyChamber>(chambers: readonly C[]): C[] {
  return chambers.filter(
    ({ input }) => !input.existingBuilding && !input.existingRoom && !input.inside && !hasPanelRoof(input),
  );
}

/** The rooms with a pitched panel roof of their own, which rests on a steel frame. */
export function frameChambers<C extends AnyChamber>(chambers: readonly C[]): C[] {
  return chambers.filter(
    ({ input }) => hasPanelRoof(input) && !input.existingBuilding && !input.existingRoom,
  );
}

/**
 * The settings as the calculation can use them. A step that is still being typed, 0 on the way to 0,8, counts as
 * its default, and so does whatever a file has that no setting can be.
 */
export const usableBuild = memoByRef((build: BuildSettings): BuildSettings => {
  const wrong = (Object.keys(DEFAULT_BUILD) as (keyof BuildSettings)[]).filter(
    (key) => !isUsable(build, key),
  );
  const wrongOptional = OPTIONAL.filter((key) => build[key] !== undefined && !isUsable(build, key));
  if (wrong.length + wrongOptional.length === 0) return build;
  const usable: BuildSettings = {
    ...build,
    ...Object.fromEntries(wrong.map((key) => [key, DEFAULT_BUILD[key]])),
  };
  for (const key of wrongOptional) delete usable[key];
  return usable;
});

const OPTIONAL = ['sgKPa', 'w0KPa', 'frostMt', 'floorRiseM', 'foundationDepthM', 'bearingDepthM'] as const;

/** Something is divided by them. */
const STEPS: readonly (keyof BuildSettings)[] = [
  'stepM',
  'maxSpanM',
  'purlinStepM',
  'maxCeilingSpanM',
  'trussEndM',
];
const LEAST_STEP_M = 0.1;

/** A depth below the ground is no rise, but somebody may have meant it: the ground works take it as 0. */
const MAY_BE_NEGATIVE: readonly (keyof BuildSettings)[] = ['heatBelowC', 'floorRiseM'];

const CHOICES: Partial<Record<keyof BuildSettings, object>> = {
  snow: SNOW_KPA,
  wind: WIND_KPA,
  terrain: TERRAINS,
  soil: SOILS,
};

function isUsable(build: BuildSettings, key: keyof BuildSettings): boolean {
  const value = build[key];
  const choices = CHOICES[key];
  if (choices) return Object.hasOwn(choices, String(value));
  if (typeof DEFAULT_BUILD[key] !== 'number' && !OPTIONAL.some((one) => one === key)) return true;
  const least = STEPS.includes(key) ? LEAST_STEP_M : MAY_BE_NEGATIVE.includes(key) ? -Infinity : 0;
  return isNumber(value) && value >= least;
}
