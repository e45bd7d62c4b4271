// Design climate of localities: Russian ones by the building codes, others from the regions of TBAL 2.05.
import type { SnowDistrict, WindDistrict } from '../../records.ts';
import { decimalText } from '../../text/numbers.ts';
import { searchKey } from '../../text/words.ts';
import { regions } from '../tbal/tables.ts';
import cityRows from './cities.json' with { type: 'json' };

/** One line of `cities.json`: a weather station, or a town that takes the climate of one. */
interface CityClimateRow {
  n: string;
  /** Federal subject. */
  r: string;
  /** Summer temperature of probability 0.98 and 0.95. */
  t98: number;
  t95: number;
  rh: number;
  /** "15ч": at 15 h in the hottest month; "16.2": by that table of the code. */
  rhSrc: string;
  p: number | null;
  tw92: number;
  tw98: number;
  tmin: number;
  mt: number;
  sg?: number;
  snow: string;
  wind: string;
  /** The station whose climate the town takes. */
  climateFrom?: string;
}

/** A locality. Outside Russia only the name and the summer air are known. */
export interface City {
  country: 'RU' | 'XX';
  /** Unique; projects store it. */
  name: string;
  /** Federal subject. */
  region?: string;
  /** Former names. */
  aliases?: string[];
  /** Summer design air, probability 0.98. */
  tSummer: number;
  rhSummer: number;
  /** Summer temperature of probability 0.95. */
  tSummer95?: number;
  /** Coldest five days, probability 0.92 and 0.98. */
  tWinter92?: number;
  tWinter98?: number;
  /** Absolute minimum. */
  tMin?: number;
  pressureHPa?: number | null;
  snow?: SnowDistrict;
  wind?: WindDistrict;
  /** Snow weight on the ground; absent: that of the district. */
  sgKPa?: number;
  /** Frost sum of a winter, °C·month, for the depth of foundations. 0: the ground does not freeze. */
  mt?: number;
  source: string;
}

export const CLIMATE_COUNTRIES = [
  { code: 'RU', name: 'Россия', norms: 'СП 131.13330.2025, СП 20.13330.2016' },
  { code: 'XX', name: 'Другие страны (база TBAL)', norms: 'TBAL 2.05' },
] as const;

/** Former and misspelt names in the TBAL regions, and the localities they mean. */
const OLD_NAMES = new Map([
  ['Горький', 'Нижний Новгород'],
  ['Куйбышев', 'Самара'],
  ['Свердловск', 'Екатеринбург'],
  ['Симферопль', 'Симферополь'],
]);

const russianCities = russian(cityRows as CityClimateRow[]);

/** Russian localities by federal subject, then the TBAL regions of other countries. */
export const CITIES: readonly City[] = [...russianCities, ...foreign()];

const byName = new Map<string, City>();
for (const city of CITIES) {
  for (const name of [city.name, ...(city.aliases ?? [])]) {
    if (!byName.has(searchKey(name))) byName.set(searchKey(name), city);
  }
}

/** The locality with that name or former name; letter case, ё and blanks around it do not matter. */
export function findCity(name: string | undefined): City | undefined {
  return name === undefined ? undefined : byName.get(searchKey(name));
}

function russian(rows: CityClimateRow[]): City[] {
  const names = rows.map((row) => row.n);
  const repeated = new Set(names.filter((name, i) => names.indexOf(name) !== i));
  return rows.map((row) => {
    const aliases = [...OLD_NAMES.keys()].filter((old) => OLD_NAMES.get(old) === row.n);
    return {
      country: 'RU',
      name: repeated.has(row.n) ? `${row.n} (${row.r})` : row.n,
      region: row.r,
      ...(aliases.length > 0 && { aliases }),
      tSummer: row.t98,
      rhSummer: row.rh,
      tSummer95: row.t95,
      tWinter92: row.tw92,
      tWinter98: row.tw98,
      tMin: row.tmin,
      pressureHPa: row.p,
      snow: row.snow as SnowDistrict,
      wind: row.wind as WindDistrict,
      ...(row.sg !== undefined && { sgKPa: row.sg }),
      mt: row.mt,
      source: sourceOf(row),
    };
  });
}

function foreign(): City[] {
  const russianNames = new Set(russianCities.map((city) => city.name));
  return regions
    .filter(({ name }) => !russianNames.has(name) && !OLD_NAMES.has(name))
    .map(({ name, tSummer, rhSummer, source }) => ({ country: 'XX', name, tSummer, rhSummer, source }));
}

function sourceOf({ climateFrom, rhSrc, sg, snow, wind }: CityClimateRow): string {
  return [
    `климат — СП 131.13330.2025${climateFrom ? ` по пункту «${climateFrom}»` : ''}`,
    rhSrc === '16.2' ? 'влажность по табл. 16.2' : 'влажность в 15 ч наиболее теплого месяца',
    sg === undefined
      ? `снег — район ${snow} по субъекту (сверить с картой СП 20)`
      : `снег — СП 20, табл. К.1: ${decimalText(sg)} кПа`,
    `ветер — район ${wind} по субъекту (сверить с картой СП 20)`,
  ].join('; ');
}
