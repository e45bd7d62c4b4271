// The models to choose from, and the judgement on the chosen one.
import { COOLERS } from '../../../../core/coolers/coolerCatalog.ts';
import type { CoolerDesign } from '../../../../core/coolers/design.ts';
import { ENOUGH, spokenReserve } from '../../../../core/coolers/reserve.ts';
import type { CoolerKind, CoolerModel } from '../../../../core/data/coolerModels.ts';
import type { ModelRanking } from '../../../../core/placement/modelRanking.ts';
import { type ModelRating, rateCoolerModel } from '../../../../core/placement/modelRating.ts';
import { MOST_COOLERS } from '../../../../core/refrigeration/equipment.ts';
import { TOLERANCE } from '../../../../core/text/numbers.ts';

export function modelsOf(brand: string, kind: CoolerKind | undefined): CoolerModel[] {
  return kind ? COOLERS.filter((model) => model.brand === brand && model.kind === kind) : [];
}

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
