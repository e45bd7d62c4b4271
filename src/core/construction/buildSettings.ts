// Settings of the construction part: canopy, frames, foundations, floors.
import { findCity } from '../data/ru/climate.ts';
import { memoByRef } from '../memo.ts';
import { isNumber } from '../plainRecords.ts';
import type { BuildSettings } from '../records.ts';
import { applyCity } from '../room/buildCity.ts';
import type { NumberRange } from '../text/numbers.ts';
import { SNOW_KPA, SOILS, TERRAINS, WIND_KPA } from './siteLoads.ts';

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

/**
 * Ranges of the numbers that can be typed. A half-typed number (0 on the way to 0,8) or one with a zero too many would
 * ask for thousands of trusses.
 */
export const BUILD_RANGES = {
  slopePct: [0, 100],
  offsetM: [0, 20],
  overhangM: [0, 5],
  stepM: [2, 24],
  maxSpanM: [3, 60],
  clearanceM: [0, 20],
  trussEndM: [0.3, 5],
  purlinStepM: [0.5, 6],
  roofingKPa: [0, 5],
  bracingPct: [0, 100],
  topsoilMm: [0, 3000],
  soilKPa: [50, 2000],
  rebarKgM3: [0, 500],
  slabMm: [0, 1000],
  prepMm: [0, 1000],
  sandMm: [0, 3000],
  heatBelowC: [-60, 40],
  maxCeilingSpanM: [1, 30],
  ceilingKPa: [0, 5],
  sgKPa: [0, 20],
  w0KPa: [0, 5],
  frostMt: [0, 500],
  floorRiseM: [0, 5],
  foundationDepthM: [0, 10],
  bearingDepthM: [0, 10],
} as const satisfies Record<NumberSetting, NumberRange>;

type NumberSetting = {
  [Key in keyof BuildSettings]-?: BuildSettings[Key] extends number | undefined ? Key : never;
}[keyof BuildSettings];

/**
 * The settings of a project that has none yet, for the locality whose climate its rooms have. The same record each
 * time: designs are remembered by it.
 */
export function initialBuild(region: string): BuildSettings {
  return initialOnce(DEFAULT_BUILD, region);
}

const initialOnce = memoByRef((defaults: BuildSettings, region: string) =>
  applyCity(defaults, findCity(region)?.name ?? defaults.city),
);

/** The settings with the construction part switched on, as its designs are shown before it is sold. */
export const switchedOn = memoByRef(
  (build: BuildSettings): BuildSettings => (build.enabled ? build : { ...build, enabled: true }),
);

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

/** Settings that something is divided by. */
const STEPS: readonly (keyof BuildSettings)[] = [
  'stepM',
  'maxSpanM',
  'purlinStepM',
  'maxCeilingSpanM',
  'trussEndM',
];
const LEAST_STEP_M = 0.1;
/** Ranges of stored numbers. An older file may exceed the range of a field, but not by a factor of ten. */
const RANGES: Partial<Record<keyof BuildSettings, NumberRange>> = BUILD_RANGES;
const OVER_RANGE = 10;

/**
 * Settings that may be negative. A floor below the ground has no rise, but somebody may have meant it: the ground works
 * take it as 0.
 */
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
  const most = OVER_RANGE * (RANGES[key]?.[1] ?? Infinity);
  return isNumber(value) && value >= least && value <= most;
}
