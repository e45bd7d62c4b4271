// Materials of walls, floors and ceilings by name, over all tables that know any.
import { modernByName } from '../data/insulation.ts';
import { insulation, materials } from '../data/tbal/tables.ts';
import { wallBaseByName } from '../data/wallBases.ts';
import type { Layer } from '../records.ts';
import { lowerFirst } from '../text/words.ts';

/** Conductivity of a material that no table knows, W/(m·K). */
const UNKNOWN_LAMBDA = 0.04;

// Some names stand in several tables with different values: the first table in this order counts.
const lambdaByName = new Map<string, number>();
for (const { name, lambda } of [
  ...modernByName.values(),
  ...wallBaseByName.values(),
  ...materials,
  ...insulation,
]) {
  if (!lambdaByName.has(name)) lambdaByName.set(name, lambda);
}

/** W/(m·K) of a material, which a layer copies when the material is chosen. */
export function lambdaOf(material: string): number {
  return lambdaByName.get(material) ?? UNKNOWN_LAMBDA;
}

export function layerOf(material: string, thicknessMm: number): Layer {
  return { material, lambda: lambdaOf(material), thicknessMm };
}

/** Insulation by the letters that everybody knows it by; the first match counts. */
const SHORT_FILLERS: readonly [pattern: RegExp, short: string][] = [
  [/pir/i, 'PIR'],
  [/pur|ппу/i, 'PUR'],
  [/xps/i, 'XPS'],
  [/eps|псб/i, 'EPS'],
  [/минерал|минват/i, 'минвата'],
  [/железобетон/i, 'ж/б'],
];

/** "PIR", "минвата", "сэндвич-панели 100 мм": a material in a row of layers. */
export function fillerShort(material: string): string {
  const existing = /^Сэндвич-панель здания (.*)$/.exec(material)?.[1];
  if (existing !== undefined) return `сэндвич-панели ${existing}`;
  return SHORT_FILLERS.find(([pattern]) => pattern.test(material))?.[1] ?? lowerFirst(material);
}
