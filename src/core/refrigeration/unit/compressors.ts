// Types, makers and series of compressors: what their makers allow, and how a single one is found.
import { COMPRESSORS, type Compressor } from '../../data/compressors/catalog.ts';
import type { CompressorType, Refrigerant } from '../../records.ts';
import { rounded, roundTo } from '../../text/numbers.ts';

/** The types as they stand inside a sentence. */
export const TYPE_TEXT: Readonly<Record<CompressorType, string>> = {
  piston: 'полугерметичный поршневой',
  hermetic: 'герметичный поршневой',
  scroll: 'спиральный',
  screw: 'винтовой',
};

/** Types in the order in which they are offered. */
export const COMPRESSOR_TYPE_TITLES: readonly { id: CompressorType; title: string }[] = [
  { id: 'piston', title: 'Поршневой полугерметичный' },
  { id: 'hermetic', title: 'Поршневой герметичный' },
  { id: 'scroll', title: 'Спиральный' },
  { id: 'screw', title: 'Винтовой' },
];

export interface CompressorBrand {
  name: string;
  /** Whether the catalogue holds capacities of this maker. */
  available: boolean;
  /** Where they come from, or why there are none. */
  note: string;
}

/** Makers in the order in which they are offered. */
export const BRANDS: Readonly<Record<CompressorType, readonly CompressorBrand[]>> = {
  piston: [
    { name: 'Bitzer', available: true, note: 'ECOLINE, каталог KP-104-4' },
    {
      name: 'Frascold',
      available: false,
      note: 'в открытом каталоге только диапазоны мощности, таблиц по моделям нет',
    },
    { name: 'Dorin', available: true, note: 'серия H, каталог HFC/HFO' },
    { name: 'Refcomp', available: false, note: 'открытого каталога с таблицами не нашёл' },
    {
      name: 'RDL',
      available: true,
      note: 'серия RSH по прайсу Радойл 25.07.2025; мощность по Bitzer той же геометрии (оценка)',
    },
  ],
  hermetic: [
    {
      name: 'Danfoss',
      available: true,
      note: 'Maneurop MTZ (средние температуры) и NTZ (низкие), quick reference FRCC.PK.003.B2.02: R404A/R507A, tк 45 °C',
    },
    {
      name: 'Tecumseh',
      available: true,
      note: 'серии TAJ, FH, TAG: таблицы R404A при tк 40 °C, средне- (MBP) и низкотемпературные (LBP)',
    },
    {
      name: 'Embraco',
      available: false,
      note: 'таблиц по моделям под R404A/R507A в открытом доступе не нашёл',
    },
  ],
  scroll: [
    {
      name: 'Copeland',
      available: true,
      note: 'ZB (средние температуры), каталог ZBKQ 04/2024; низкотемпературных ZF в открытом каталоге нет',
    },
  ],
  screw: [{ name: 'Bitzer', available: false, note: 'каталог винтовых в открытом доступе не нашёл' }],
};

/** The maker of a type while a room names none. */
export const DEFAULT_BRAND: Readonly<Record<CompressorType, string>> = {
  piston: 'Bitzer',
  hermetic: 'Danfoss',
  scroll: 'Copeland',
  screw: 'Bitzer',
};

/** Evaporation below this is low-temperature duty, °C. */
const LOW_TEMP_T0 = -20;
/** How much less than a retail price the firm pays, as a share. */
export const RETAIL_DISCOUNT = 0.35;

/** Whether this evaporation is low-temperature duty. */
export function isLowTemp(t0: number): boolean {
  return t0 < LOW_TEMP_T0 - 1e-9;
}

/** What the maker of a series says about it. */
export interface CompressorFamily {
  name: string;
  /** What the series is made for: medium temperatures, low ones, or both. */
  duty: 'MT' | 'LT' | 'both';
  /** Lowest and highest evaporation of the series, °C. */
  t0Min?: number;
  t0Max?: number;
  /** Refrigerants of the series; absent: any. */
  refrigerants?: readonly Refrigerant[];
  /** Highest temperature at the compressor's outlet, °C, and who says so. */
  maxDischargeC: number;
  dischargeSource: string;
  maxStartsPerHour?: number;
  /** What the maker has instead for low and for medium temperatures. */
  ltText?: string;
  mtText?: string;
}

export const T_DISCHARGE_GENERIC = {
  maxDischargeC: 135,
  dischargeSource: 'типичный предел производителей (Danfoss MTZ/NTZ — 135 °C)',
};

const ALL_HFC: readonly Refrigerant[] = ['R404A', 'R507A', 'R448A', 'R449A', 'R134a'];

/** Series by maker and name. */
export const FAMILY: Readonly<Record<string, CompressorFamily>> = {
  'Bitzer|ECOLINE': {
    name: 'Bitzer ECOLINE',
    duty: 'both',
    refrigerants: ALL_HFC,
    ...T_DISCHARGE_GENERIC,
  },
  'Dorin|H': { name: 'Dorin H', duty: 'both', refrigerants: ALL_HFC, ...T_DISCHARGE_GENERIC },
  'RDL|RSH': { name: 'RDL RSH', duty: 'both', ...T_DISCHARGE_GENERIC },
  'Copeland|ZB (ZBKQ)': {
    name: 'Copeland ZB',
    duty: 'MT',
    t0Min: -25,
    refrigerants: ALL_HFC,
    ...T_DISCHARGE_GENERIC,
    ltText:
      'низкотемпературные спиральные Copeland — ZF/ZFI с впрыском пара (EVI) или жидкости; их таблиц в программе нет, подбор в Copeland Select',
  },
  'Danfoss|MTZ': {
    name: 'Danfoss MTZ',
    duty: 'MT',
    t0Min: -30,
    refrigerants: ALL_HFC,
    maxDischargeC: 135,
    dischargeSource: 'руководство Danfoss MT/MTZ (2025)',
    maxStartsPerHour: 12,
    ltText: 'для низких температур Danfoss выпускает NTZ',
  },
  'Danfoss|NTZ': {
    name: 'Danfoss NTZ',
    duty: 'LT',
    t0Min: -45,
    t0Max: -10,
    refrigerants: ['R404A', 'R507A'],
    maxDischargeC: 135,
    dischargeSource: 'руководство Danfoss NTZ (2025)',
    maxStartsPerHour: 12,
    mtText: 'для средних температур Danfoss выпускает MTZ',
  },
  'Tecumseh|MBP': {
    name: 'Tecumseh MBP',
    duty: 'MT',
    refrigerants: ['R404A', 'R507A', 'R448A', 'R449A'],
    ...T_DISCHARGE_GENERIC,
    ltText: 'для низких температур — Tecumseh LBP',
  },
  'Tecumseh|LBP': {
    name: 'Tecumseh LBP',
    duty: 'LT',
    refrigerants: ['R404A', 'R507A', 'R448A', 'R449A'],
    ...T_DISCHARGE_GENERIC,
    mtText: 'для средних температур — Tecumseh MBP',
  },
};

type Series = Pick<Compressor, 'brand' | 'series'>;

/** A series that no row names, as a data pack may bring, has no limits of its own. */
export function familyOf({ brand, series }: Series): CompressorFamily {
  const key = `${brand}|${series}`;
  if (Object.hasOwn(FAMILY, key)) return FAMILY[key]!;
  return { name: `${brand} ${series}`, duty: 'both', ...T_DISCHARGE_GENERIC };
}

export function refrigerantAllowed(compressor: Series, refrigerant: Refrigerant): boolean {
  return familyOf(compressor).refrigerants?.includes(refrigerant) ?? true;
}

export function findCompressor(brand?: string, model?: string): Compressor | undefined {
  return COMPRESSORS.find((compressor) => compressor.brand === brand && compressor.model === model);
}

/** The scroll compressor of the same size whose capacity a valve changes smoothly. */
export interface DigitalTwin {
  model: string;
  hp: number;
  /** Capacity at −10/45 °C with R448A or R449A. */
  capKwNominal: number;
  source: string;
}

/** Digital compressors by the Copeland model of constant capacity. */
export const ZBD: Readonly<Record<string, Omit<DigitalTwin, 'source'>>> = {
  ZB21KQE: { model: 'ZBD21KCE', hp: 3, capKwNominal: 5 },
  ZB29KQE: { model: 'ZBD29KCE', hp: 4, capKwNominal: 6.7 },
  ZB38KQE: { model: 'ZBD38KCE', hp: 5, capKwNominal: 8.5 },
  ZB45KQE: { model: 'ZBD45KCE', hp: 6, capKwNominal: 10 },
  ZB58KQE: { model: 'ZBD57KCE', hp: 7.5, capKwNominal: 12.9 },
  ZB76KQE: { model: 'ZBD76K5E', hp: 10, capKwNominal: 17.6 },
  ZB114KQE: { model: 'ZBD114K5E', hp: 15, capKwNominal: 25.5 },
};
export const DIGITAL_SIZES: readonly string[] = Object.keys(ZBD);

const DIGITAL_SRC = 'Copeland Scroll Digital DSC107-EN-2409: номинал R448A/R449A при −10/45 °C';

export function digitalTwin(compressor?: Compressor): DigitalTwin | undefined {
  if (compressor?.brand !== 'Copeland' || !Object.hasOwn(ZBD, compressor.model)) return undefined;
  return { ...ZBD[compressor.model]!, source: DIGITAL_SRC };
}

/** "−25 °C", "+4 °C": a temperature in the remarks on a series or a motor. */
export function tText(t: number): string {
  const sign = t < 0 ? '−' : t > 0 ? '+' : '';
  return `${sign}${rounded(Math.abs(roundTo(t, 0.1)))} °C`;
}
