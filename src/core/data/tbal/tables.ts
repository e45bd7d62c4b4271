// Reference tables of the heat balance method TBAL 2.05, as the rest of the program reads them.
import airRows from './airEnthalpy.json' with { type: 'json' };
import densityRows from './densityFactor.json' with { type: 'json' };
import insulationRows from './insulation.json' with { type: 'json' };
import materialRows from './materials.json' with { type: 'json' };
import packagingRows from './packaging.json' with { type: 'json' };
import productRows from './products.json' with { type: 'json' };
import regionRows from './regions.json' with { type: 'json' };

export interface TbalProduct {
  /** "Молочные", "Мясные", "Овощи", "Прочие", "Рыбные" or "Фрукты". */
  group: string;
  name: string;
  tFreeze: number;
  /** kJ/(kg·K) above and below freezing. */
  cpAbove: number;
  cpBelow: number;
  /** kJ/kg. */
  latent: number;
  /** W/t at 0, 5 and 15 °C; nothing for what does not breathe. */
  respiration: [number, number, number] | null;
  storeTemp: number | null;
  /** Readers take 0 as no value. */
  storeRh: number | null;
  /** Storage temperature of the frozen product. */
  frozenStoreTemp: number | null;
  source: string;
}

export interface TbalRegion {
  name: string;
  /** Summer design air. */
  tSummer: number;
  rhSummer: number;
  source: string;
}

export interface TbalMaterial {
  name: string;
  lambda: number;
  source: string;
}

export interface PackagingMaterial {
  name: string;
  /** kJ/(kg·K). */
  cp: number;
  source: string;
}

export interface DensityRatioRow {
  /** Density of the cold air over that of the warm air. */
  densityRatio: number;
  /** Factor of the air flow through an open door. */
  fm: number;
}

export interface AirTableRow {
  t: number;
  /** Enthalpy of moist air at the humidities of `AIR_RH`, kJ/kg. */
  h: number[];
  /** Heat of one person at this room temperature, W. */
  peopleW: number;
}

/** Source label of the method's own figures. */
export const TBAL = 'TBAL 2.05';

/** Misprints of the original table, with the reason that the user reads. */
const FIXES: Record<string, Partial<TbalProduct> & { why: string }> = {
  Шоколад: {
    tFreeze: -2,
    why: 'В TBAL tзам = −29 °C — опечатка; принято −2 °C (оценка, уточнить).',
  },
  Мороженое: { storeRh: null, frozenStoreTemp: -25, why: 'В TBAL влажность хранения «−25 %».' },
  Пиво: {
    cpBelow: 1.9,
    why: 'В TBAL cp после замерзания = 0; принято 1,9 кДж/(кг·К) (оценка).',
  },
};

/** The first row of the table has no name and repeats butter: it is left out. */
export const products: readonly TbalProduct[] = productRows.filter((row) => row.name !== '').map(productOf);

export const tbalByName: ReadonlyMap<string, TbalProduct> = new Map(
  products.map((product) => [product.name, product]),
);

export const regions: readonly TbalRegion[] = regionRows.flatMap(({ name, tSummer, rhSummer }) =>
  tSummer === null || rhSummer === null ? [] : [{ name, tSummer, rhSummer, source: TBAL }],
);

/** Building materials. */
export const materials: readonly TbalMaterial[] = materialRows.map((row) => ({ ...row, source: TBAL }));

/** Insulation of old cold stores. */
export const insulation: readonly TbalMaterial[] = insulationRows.map((row) => ({ ...row, source: TBAL }));

export const packagingMaterials: readonly PackagingMaterial[] = packagingRows.map((row) => ({
  ...row,
  source: TBAL,
}));

export const densityFactor: readonly DensityRatioRow[] = densityRows;

/** Humidities of the air table, %. */
export const AIR_RH = [50, 55, 60, 65, 70, 75, 80, 85, 90, 95, 100] as const;

export const airTable: readonly AirTableRow[] = airRows.map((row) => ({
  t: row.t,
  h: AIR_RH.map((rh) => row[`h${rh}`]),
  peopleW: row.peopleW,
}));

function productOf(row: (typeof productRows)[number]): TbalProduct {
  const name = row.name.trim();
  const respiration: [number, number, number] = [row.resp1 ?? 0, row.resp2 ?? 0, row.resp3 ?? 0];
  const product: TbalProduct = {
    group: row.group,
    name,
    tFreeze: row.tFreeze,
    cpAbove: row.cpAbove,
    cpBelow: row.cpBelow,
    latent: row.latent,
    respiration: respiration.some((heat) => heat > 0) ? respiration : null,
    storeTemp: row.storeTemp,
    storeRh: row.storeRh,
    frozenStoreTemp: row.frozenStoreTemp,
    // Most products have their figures from other tables, and say so.
    source: row.source ?? TBAL,
  };
  if (!Object.hasOwn(FIXES, name)) return product;
  const { why, ...fields } = FIXES[name]!;
  return { ...product, ...fields, source: `${TBAL}, исправлено: ${why}` };
}
