// The air coolers of all makers, and what each of them gives at the regime of a room.
import {
  type CatalogueSource,
  type CoolerCatalogue,
  type CoolerKind,
  type CoolerModel,
  FACTOR_DT,
  type RatedRegime,
} from '../data/coolerModels.ts';
import { DEKNA_CATALOG } from '../data/dekna/catalog.ts';
import gemakFile from '../data/gemak/gee-gne-2023.json' with { type: 'json' };
import { interp } from '../data/interp.ts';
import karyerFile from '../data/karyer/unit-coolers.json' with { type: 'json' };
import luveFile from '../data/luve/commercial-2017.json' with { type: 'json' };
import sarbuzFile from '../data/sarbuz/sbe.json' with { type: 'json' };
import type { CoolerTypeId } from '../records.ts';
import { latentFactor } from './wetCoil.ts';

const luve = luveFile as CoolerCatalogue<Omit<CoolerModel, 'brand'>>;
const karyer = karyerFile as CoolerCatalogue;
const sarbuz = sarbuzFile as CoolerCatalogue;
const gemak = gemakFile as CoolerCatalogue;

// Hosts of the makers' sites, to be set to the real ones.
const KARYER_HOST = 'karyer.example';
const SARBUZ_HOST = 'sarbuz.example';
export const DEKNA_HOST = 'dekna.example';

export const COOLERS: readonly CoolerModel[] = [
  ...luve.models.map((model) => ({ brand: 'LU-VE', ...model })),
  ...karyer.models,
  ...sarbuz.models,
  ...gemak.models,
  ...DEKNA_CATALOG.models,
];

export const KIND_TITLES: Readonly<Record<CoolerKind, string>> = {
  cubic: 'кубический',
  twoWay: 'двухпоточный',
  angled: 'угловой (низкопрофильный)',
  floor: 'напольный',
};

/** The catalogue kind of a cooler type; no catalogue holds blast freezers. */
export function catalogKind(type: CoolerTypeId): CoolerKind | undefined {
  if (type === 'shock') return undefined;
  return type === 'twoWay' ? 'twoWay' : type === 'lowProfile' ? 'angled' : 'cubic';
}

export interface CoolerBrand {
  name: string;
  /** Whether there are data of this maker. */
  available: boolean;
  /** Series and where the data come from. */
  note: string;
  source: CatalogueSource;
  kinds: readonly CoolerKind[];
}

/** The makers in the order in which they are offered. */
export const COOLER_BRANDS: readonly CoolerBrand[] = [
  {
    name: 'DEKNA',
    available: true,
    note: `BS, BSE, BSF (кубические), DBS (двухпоточные), EV (низкопрофильные); подборщик ${DEKNA_HOST}: мощность по хладагенту и режиму, габариты, чертежи`,
    source: DEKNA_CATALOG.source,
    kinds: ['cubic', 'twoWay', 'angled'],
  },
  {
    name: 'LU-VE',
    available: true,
    note: 'коммерческая серия, каталог 30169755 11/2017',
    source: luve.source,
    kinds: ['cubic', 'twoWay', 'angled'],
  },
  {
    name: 'Karyer',
    available: true,
    note: `EA, EB (кубические), ED, ED-DP (двухпоточные), EG (угловые); каталог с ${KARYER_HOST}`,
    source: karyer.source,
    kinds: ['cubic', 'twoWay', 'angled'],
  },
  {
    name: 'Sarbuz',
    available: true,
    note: `SBE (кубические), каталог с ${SARBUZ_HOST}`,
    source: sarbuz.source,
    kinds: ['cubic'],
  },
  {
    name: 'Gemak',
    available: true,
    note: 'GEE и GNE (кубические), каталоги из рабочей папки',
    source: gemak.source,
    kinds: ['cubic'],
  },
];

/** The maker with that name; the first one while a room names none. */
export function coolerBrand(name?: string): CoolerBrand {
  return COOLER_BRANDS.find((brand) => brand.name === name) ?? COOLER_BRANDS[0]!;
}

const modelByName = new Map(COOLERS.map((model) => [model.model, model]));

/** The model with exactly this name and, when one is given, of this maker. */
export function findModel(name?: string, brand?: string): CoolerModel | undefined {
  const model = name === undefined ? undefined : modelByName.get(name);
  return brand === undefined || model?.brand === brand ? model : undefined;
}

/** Room air (°C), difference between room air and evaporation (K), capacity (W). */
export type RatingPoint = readonly [t: number, dt1: number, watts: number];

/** Room air and temperature difference of the rated regimes, coldest first. */
const SC_POINTS: Record<RatedRegime, readonly [t: number, dt1: number]> = {
  SC4: [-25, 6],
  SC3: [-18, 7],
  SC2: [0, 8],
  SC1: [10, 10],
};
const RATED_REGIMES = Object.keys(SC_POINTS) as RatedRegime[];

/** The regimes at which the maker states a capacity, coldest first. */
export function points(model: CoolerModel): RatingPoint[] {
  const rated: RatingPoint[] = model.qScW
    ? RATED_REGIMES.map((regime) => [...SC_POINTS[regime], model.qScW?.[regime] ?? 0])
    : [
        [0, 8, model.qSc2W ?? 0],
        [2.5, 10, model.qTc25Dt10W ?? 0],
      ];
  return rated.filter(([, , watts]) => watts !== 0);
}

/** What one cooler gives at this room temperature and temperature difference, W. */
export function capacityW(model: CoolerModel, t: number, dt1: number, refrigerant?: string): number {
  // The maker's factors already hold the moisture on the coil.
  if (model.brand === 'DEKNA' && model.qSc2W) return model.qSc2W * deknaK(t, dt1, refrigerant).k;
  const rated = points(model);
  const stated = rated.find((point) => isAt(point, t, dt1));
  if (stated) return stated[2];
  if (!model.qScW && model.qSc2W) return (((model.qSc2W * dt1) / 8) * latentFactor(t)) / latentFactor(0);
  if (rated.length === 0) return 0;
  const temperatures = rated.map(([tRated]) => tRated);
  const perKelvin = rated.map(([tRated, dtRated, watts]) => watts / (dtRated * latentFactor(tRated)));
  const held = Math.min(temperatures.at(-1)!, Math.max(temperatures[0]!, t));
  return interp(temperatures, perKelvin, held) * dt1 * latentFactor(t);
}

/** Whether the capacity at this regime is the maker's own figure, not worked out from others. */
export function isModelPoint(model: CoolerModel, t: number, dt1: number, refrigerant?: string): boolean {
  if (model.estimated) return false;
  if (model.brand === 'DEKNA') return deknaK(t, dt1, refrigerant).exact;
  return points(model).some((point) => isAt(point, t, dt1));
}

function isAt([t, dt1]: RatingPoint, tRoom: number, dtRoom: number): boolean {
  return near(t, tRoom) && near(dt1, dtRoom);
}

/** Whether two regime values are the same for the catalogues. */
function near(a: number, b: number): boolean {
  return Math.abs(a - b) < 0.05;
}

/** DEKNA's factors of the nominal capacity by refrigerant, room temperature and temperature difference. */
const DEKNA_K = DEKNA_CATALOG.k;

const deknaTemperatures = new Map(
  Object.entries(DEKNA_K).map(([refrigerant, rows]) => [
    refrigerant,
    Object.keys(rows)
      .map(Number)
      .sort((a, b) => a - b),
  ]),
);

/** The refrigerant whose factors serve for this one. */
function deknaRefrigerant(refrigerant?: string): string {
  return refrigerant && deknaTemperatures.has(refrigerant) ? refrigerant : 'R404A';
}

export interface DeknaFactor {
  k: number;
  /** The regime is one of the maker's table. */
  exact: boolean;
}

export function deknaK(t: number, dt1: number, refrigerant?: string): DeknaFactor {
  const table = deknaRefrigerant(refrigerant);
  // As on the maker's site, a broken difference reads the next whole kelvin.
  const column = Math.min(FACTOR_DT.max, Math.max(FACTOR_DT.min, Math.ceil(dt1 - 1e-6)));
  const inColumns = dt1 > FACTOR_DT.min - 1e-6 && dt1 < FACTOR_DT.max + 1e-6;

  const temperatures = deknaTemperatures.get(table)!;
  const held = Math.min(temperatures.at(-1)!, Math.max(temperatures[0]!, t));
  const low = temperatures.findLast((row) => row <= held)!;
  const high = temperatures.find((row) => row >= held)!;
  const onRow = held === t && (near(t, low) || near(t, high));

  const factors = (refrigerant: string) =>
    [low, high].map((row) => DEKNA_K[refrigerant]?.[row]?.[column] ?? 0);
  const own = factors(table);
  const complete = !own.includes(0);
  const [kLow, kHigh] = (complete ? own : factors('R404A')) as [number, number];
  const k = low === high ? kLow : kLow + ((kHigh - kLow) * (t - low)) / (high - low);
  return {
    k: dt1 < FACTOR_DT.min || dt1 > FACTOR_DT.max ? (k * dt1) / column : k,
    exact: (!refrigerant || table === refrigerant) && complete && inColumns && onRow,
  };
}

export interface ScRegime {
  id: RatedRegime | 'SC5';
  /** Room air, °C. */
  tAir: number;
  /** Evaporation, °C. */
  t0: number;
  dt1: number;
  /** Humidity of the room, %. */
  rh: number;
  title: string;
}

/** Standard rating conditions of EN 328. */
export const SC_REGIMES: readonly ScRegime[] = [
  { id: 'SC1', tAir: 10, t0: 0, dt1: 10, rh: 85, title: 'плюсовые камеры, цеха' },
  { id: 'SC2', tAir: 0, t0: -8, dt1: 8, rh: 85, title: 'охлаждённое хранение' },
  { id: 'SC3', tAir: -18, t0: -25, dt1: 7, rh: 95, title: 'замороженное хранение' },
  { id: 'SC4', tAir: -25, t0: -31, dt1: 6, rh: 95, title: 'глубокая заморозка' },
  { id: 'SC5', tAir: -34, t0: -40, dt1: 6, rh: 95, title: 'шоковая заморозка' },
];

/** The standard regime that a room has, if any. */
export function scRegimeAt(tAir: number, dt1: number, rh: number): ScRegime | undefined {
  return SC_REGIMES.find(
    (regime) => near(regime.tAir, tAir) && near(regime.dt1, dt1) && Math.abs(regime.rh - rh) < 0.5,
  );
}

/** The standard regime of the nearest room temperature; the warmer of two equally near. */
export function nearestScRegime(t: number): ScRegime {
  return SC_REGIMES.reduce((best, regime) =>
    Math.abs(regime.tAir - t) < Math.abs(best.tAir - t) ? regime : best,
  );
}
