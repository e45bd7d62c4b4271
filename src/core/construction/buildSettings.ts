// Settings and prices of the construction part: canopy, frames, foundations, floors.
import type { BuildPrices, BuildSettings } from '../records.ts';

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
