// The models of one maker against the need of a room, and the judgement on the chosen one.
import {
  COOLERS,
  type CoolerBrand,
  catalogKind,
  coolerBrand,
  findModel,
} from '../../../core/coolers/coolerCatalog.ts';
import { finAuto } from '../../../core/coolers/coolerDefaults.ts';
import type { CoolerDesign } from '../../../core/coolers/design.ts';
import { ENOUGH, spokenReserve } from '../../../core/coolers/reserve.ts';
import { DEFAULT_RANGE_PCT } from '../../../core/coolers/settings.ts';
import type { CoolerKind, CoolerModel } from '../../../core/data/coolerModels.ts';
import { memoByRef } from '../../../core/memo.ts';
import {
  coolerNeedFn,
  groupCoolerModels,
  type ModelGroups,
  type ModelRating,
  type RatingQuery,
  rateCoolerModel,
} from '../../../core/placement/modelRating.ts';
import type { ChamberInput } from '../../../core/records.ts';
import { equipmentOf, MOST_COOLERS } from '../../../core/refrigeration/equipment.ts';
import { unitCapacityW } from '../../../core/refrigeration/unitConfig.ts';
import { roundTo, TOLERANCE } from '../../../core/text/numbers.ts';

export function modelsOf(brand: string, kind: CoolerKind | undefined): CoolerModel[] {
  return kind ? COOLERS.filter((model) => model.brand === brand && model.kind === kind) : [];
}

export interface ModelRanking {
  /** The maker whose models are listed. */
  brand: CoolerBrand;
  kind?: CoolerKind;
  /** Evaporation, °C. */
  t0: number;
  rangePct: number;
  /** Smallest fin pitch that suits. */
  finMm: number;
  /** What the chosen compressors give. */
  unitW?: number;
  /** `query` and `groups` are there only where the catalogues have the kind of cooler. */
  query?: RatingQuery;
  groups?: ModelGroups;
}

export const rankModels = memoByRef((input: ChamberInput, design: CoolerDesign): ModelRanking => {
  const { tRoom } = input.room;
  const { refrigerant, cooler = {} } = equipmentOf(input.equipment);
  const { r, qEach, count, throwM } = design;
  const { catalogBrand, catalogModel, rangePct = DEFAULT_RANGE_PCT } = cooler;
  const brand = coolerBrand(catalogBrand ?? findModel(catalogModel)?.brand);
  const finMm = cooler.finMm ?? finAuto(tRoom, r.type.id, r.purpose.id);
  const unitW = unitCapacityW(input);
  const ranking = {
    brand,
    t0: roundTo(tRoom - r.dt, 0.1),
    rangePct,
    finMm,
    ...(unitW !== undefined && { unitW }),
  };
  const kind = catalogKind(r.type.id);
  if (!kind) return ranking;
  const query: RatingQuery = {
    brand: brand.name,
    kind,
    tRoom,
    dt1: r.dt,
    qEachW: qEach * 1000,
    rangePct,
    finMm,
    ...(kind === 'cubic' && { throwM }),
    quiet: r.purpose.id === 'workshop',
    refrigerant,
    needW: coolerNeedFn(input, design),
    ...(unitW !== undefined && { unitW }),
    count,
  };
  return { ...ranking, kind, query, groups: groupCoolerModels(query) };
});

export interface ChoiceJudgement {
  /** All coolers together give less than the condensing unit. */
  weak: boolean;
  /** The model itself gives less than a cooler needs. */
  small: boolean;
  /** Coolers of another type are wanted. */
  otherKind: boolean;
  /** What would do: another model, or more of this one. */
  better?: ModelRating;
  count?: number;
  /** What else speaks against the model. */
  reasons: string[];
}

/** How good the chosen model is; nothing while none is chosen. */
export function judgeChoice(
  { model, count }: Pick<CoolerDesign, 'model' | 'count'>,
  q0: number,
  { unitW, kind, query, groups }: Pick<ModelRanking, 'unitW' | 'kind' | 'query' | 'groups'>,
): ChoiceJudgement | undefined {
  if (!model) return undefined;
  const { m, capW } = model;
  const weak = unitW !== undefined && capW * count < ENOUGH * unitW - TOLERANCE;
  const small = spokenReserve(model.reservePct) < 0;
  const suggestion = groups && (groups.fit[0] ?? groups.nearest);
  const needed = capW > 0 ? Math.ceil(Math.max(q0 * 1000, unitW ?? 0) / capW - 1e-6) : 0;
  return {
    weak,
    small,
    otherKind: m.kind !== kind,
    ...(suggestion && suggestion.m.model !== m.model && { better: suggestion }),
    ...((weak || small) && needed > count && needed <= MOST_COOLERS && { count: needed }),
    reasons: query ? rateCoolerModel(m, query).why.filter((reason) => !ABOUT_CAPACITY.test(reason)) : [],
  };
}

const ABOUT_CAPACITY = /^(мала|велика|слабее агрегата): /;
