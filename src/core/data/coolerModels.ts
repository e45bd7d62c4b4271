// Air coolers as the makers' catalogues give them: one record for all makers, and what it must hold.

export interface CatalogueSource {
  title: string;
  /** Number, edition or date. */
  code: string;
  refrigerant: string;
  /** How the figures were taken over; shown nowhere. */
  note: string;
}

export type CoolerKind = 'cubic' | 'twoWay' | 'angled' | 'floor';

/** Standard rating conditions of EN 328 at which makers state capacities. */
export type RatedRegime = 'SC1' | 'SC2' | 'SC3' | 'SC4';

/** A cooler of a catalogue. Null: the maker does not state the value. */
export interface CoolerModel {
  brand: string;
  series: string;
  kind: CoolerKind;
  /** Unique over all makers: rooms keep their choice by it. */
  model: string;
  finMm: number;
  /** Lowest room temperature, °C. */
  tcMinC: number | null;
  /** Capacity at 0 °C and a temperature difference of 8 K, W. */
  qSc2W: number | null;
  /** Capacities at the regimes that the maker rates, W. */
  qScW?: Partial<Record<RatedRegime, number | null>>;
  /** Capacity at 2.5 °C and 10 K, W. */
  qTc25Dt10W?: number;
  /** Air flow of the whole unit; the powers below are those of the whole unit too. */
  airM3h: number;
  throwM: number | null;
  areaM2: number;
  /** Inner volume of the tubes. */
  tubeDm3?: number;
  fans: number;
  fanDiaMm: number | null;
  motorAcW: number | null;
  motorEcW: number | null;
  /** Heaters of coil and tray; 0: none, or none stated. */
  defrostW: number;
  soundDbA: number | null;
  soundKind: 'Lp 3 м' | 'pressure' | 'power' | null;
  /** Standard or low, of models listed at two fan speeds. */
  speed: 'S' | 'L' | null;
  /** 0: no page. */
  page: number;
  /** The maker's document, where the catalogue has several. */
  file?: string;
  /** The figures are worked out from the rest of the series and never pass for the maker's own. */
  estimated?: true;

  /** Dimensions by the letters of the maker's drawing, mm. */
  dims?: Partial<Record<string, number>>;
  weightKg?: number;
  inletMm?: number;
  outletMm?: number;
  /** Current of one fan. */
  fanCurrentA?: number;
  fanRpm?: number;
  /** Path of the maker's drawing in the page's folder. */
  drawing?: string;
  /** Further specifications in the maker's words. */
  extra?: { label: string; value: string }[];
  siteId?: number;
  url?: string;
  /** `defrostW` is 0 because it is not known. */
  noDefrostData?: true;
  priceEur?: number;
  docs?: { url: string; title: string }[];
}

export interface CoolerCatalogue<Model = CoolerModel> {
  source: CatalogueSource;
  models: Model[];
}

/** Share of the nominal capacity by refrigerant, room temperature (°C) and temperature difference (K). */
export type FactorTable = Record<string, Record<string, Record<string, number | null>>>;

export interface DeknaCatalogue extends CoolerCatalogue {
  /** Series codes in words. */
  series: Record<string, string>;
  k: FactorTable;
}

/** Temperature differences of a factor table, K. */
export const FACTOR_DT = { min: 4, max: 10 };

/**
 * Why a catalogue cannot be used; empty when it is in order. The selection reads the records as they are,
 * so whatever replaces a table has to pass here first.
 */
export function catalogueFaults(catalogue: CoolerCatalogue | DeknaCatalogue): string[] {
  const { models } = catalogue;
  if (!Array.isArray(models) || models.length === 0) return ['no models'];
  const names = new Set(models.map((model) => model?.model));
  return [
    ...(names.size < models.length ? ['two models share a name'] : []),
    ...models.flatMap((model, i) => modelFaults(model).map((fault) => `${model?.model ?? i}: ${fault}`)),
    ...('k' in catalogue ? deknaFaults(catalogue) : []),
  ];
}

function modelFaults(model: CoolerModel): string[] {
  if (typeof model !== 'object' || model === null) return ['no record'];
  const ratings = model.qScW
    ? Object.entries(model.qScW)
    : [
        ['SC2', model.qSc2W],
        ['', model.qTc25Dt10W],
      ];
  const rules: Record<string, boolean> = {
    name: typeof model.model === 'string' && model.model !== '',
    kind: ['cubic', 'twoWay', 'angled', 'floor'].includes(model.kind),
    speed: ['S', 'L', null].includes(model.speed),
    sound:
      model.soundDbA === null
        ? model.soundKind === null
        : ['Lp 3 м', 'pressure', 'power'].includes(model.soundKind ?? ''),
    'a positive figure': [model.finMm, model.airM3h, model.areaM2, model.fans].every((value) => value > 0),
    heaters: model.defrostW >= 0,
    'a figure or null': [
      ...[model.tcMinC, model.qSc2W, model.throwM, model.fanDiaMm],
      ...[model.motorAcW, model.motorEcW, model.soundDbA],
    ].every((value) => value === null || Number.isFinite(value)),
    'a rating': ratings.some(([, value]) => Number(value) > 0),
    'known regimes': Object.keys(model.qScW ?? {}).every((regime) => /^SC[1-4]$/.test(regime)),
    'qSc2W as in qScW': !model.qScW || (model.qScW.SC2 ?? null) === model.qSc2W,
  };
  return Object.keys(rules).filter((rule) => !rules[rule]);
}

/**
 * Faults of the factors: DEKNA's models are rated by them alone, and what another refrigerant lacks is read from R404A.
 */
function deknaFaults({ models, k }: DeknaCatalogue): string[] {
  const complete = k?.R404A;
  if (!complete || Object.keys(complete).length === 0) return ['no factors for R404A'];
  const cells = (table: FactorTable[string] | undefined) =>
    Object.entries(table ?? {})
      .flatMap(([t, row]) => Object.keys(row ?? {}).map((dt) => `${Number(t)} ${dt}`))
      .sort()
      .join();
  const columns = Array.from({ length: FACTOR_DT.max - FACTOR_DT.min + 1 }, (_, i) =>
    String(FACTOR_DT.min + i),
  );
  return [
    ...models
      .filter((model) => !(Number(model?.qSc2W) > 0))
      .map((model) => `${model?.model}: no nominal capacity`),
    ...Object.keys(complete)
      .filter((t) => !columns.every((dt) => Number(complete[t]?.[dt]) > 0))
      .map((t) => `R404A: a factor is missing at ${t} °C`),
    ...Object.keys(k)
      .filter((refrigerant) => cells(k[refrigerant]) !== cells(complete))
      .map((refrigerant) => `${refrigerant}: other regimes than R404A`),
  ];
}
