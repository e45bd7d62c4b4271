// Which catalogue models suit a room. A model with stronger fans or heaters warms the room and so has to give
// more itself: each is held against its own need.
import { COOLERS, capacityW, isModelPoint } from '../coolers/coolerCatalog.ts';
import { drawsPower } from '../coolers/defrost.ts';
import { balanceFromCoolers, modelDefrostKw, modelFanKw } from '../coolers/design.ts';
import type { CoolerFigures } from '../coolers/designedCoolers.ts';
import { ENOUGH, SHORTFALL_PCT } from '../coolers/reserve.ts';
import { defrostFollowsCooler, fansFollowCooler } from '../coolers/settings.ts';
import type { CoolerKind, CoolerModel } from '../data/coolerModels.ts';
import { calculate } from '../loads/calculate.ts';
import type { ChamberInput } from '../records.ts';
import { decimalText, num, roundTo, TOLERANCE } from '../text/numbers.ts';
import { followsCoolers, withCoolerLoads } from './coolerLoads.ts';

/** What one cooler has to give when all coolers of the room are of this model, W. */
export type CoolerNeed = (model: CoolerModel) => number;

/**
 * What one cooler has to give, for any model. It takes at most three balances of the room; every model after that is
 * arithmetic.
 */
export function coolerNeedFn(input: ChamberInput, design: CoolerFigures): CoolerNeed {
  const { count, qEach, r } = design;
  const constant = () => qEach * 1000;
  if (!followsCoolers({ input })) return constant;
  const fansCount = fansFollowCooler(input.fans);
  const heatersCount = defrostFollowsCooler(input.defrost) && drawsPower(r.defrost);
  // Q0 is the larger of the day and the worst hour. Each grows along a line of its own: heaters add to the day alone.
  const balanceWith = (fanKwEach: number, defrostKwTotal: number) => {
    const loads = balanceFromCoolers({ ...design, fanKwEach, defrostKwTotal });
    const { q0Daily, peak = q0Daily } = calculate(withCoolerLoads(input, loads));
    return { q0Daily, peak };
  };
  const bare = balanceWith(0, 0);
  const withFans = fansCount ? balanceWith(1, 0) : bare;
  const withHeaters = heatersCount ? balanceWith(0, 10) : bare;
  if (![bare, withFans, withHeaters].every((sums) => Object.values(sums).every(Number.isFinite))) {
    return constant;
  }
  const needKw = (model: CoolerModel, givenKw: number) => {
    const fanKw = modelFanKw(model, r);
    const heaterKw = modelDefrostKw(model, r, givenKw, input.room.tRoom) * count;
    const grown = (sum: keyof typeof bare) =>
      bare[sum] + (withFans[sum] - bare[sum]) * fanKw + ((withHeaters[sum] - bare[sum]) / 10) * heaterKw;
    return Math.max(grown('q0Daily'), grown('peak')) / count;
  };
  // Heaters that the maker does not state are estimated by what the cooler gives: by its own need, not by the present
  // one.
  return (model) => needKw(model, needKw(model, qEach)) * 1000;
}

/** What the models are held against. Absent: not asked for. */
export interface RatingQuery {
  brand: string;
  kind: CoolerKind;
  tRoom: number;
  /** Difference between room air and evaporation, K. */
  dt1: number;
  /** Capacity that one cooler needs by the present design. */
  qEachW: number;
  /** The largest surplus that still fits, %. */
  rangePct: number;
  finMm?: number;
  throwM?: number;
  /** The fans have to run at low speed. */
  quiet: boolean;
  refrigerant?: string;
  needW?: CoolerNeed;
  /** What the chosen compressors give. */
  unitW?: number;
  /** Number of coolers in the room. */
  count: number;
}

export interface ModelRating {
  m: CoolerModel;
  /** Capacity at the regime of the room. */
  capW: number;
  needW: number;
  /** Reserve over the need. */
  reservePct: number;
  /** `capW` is no figure of the maker's. */
  calculated: boolean;
  /** Why the model does not fit, for the user; empty when it does. */
  why: string[];
  /** The model gives too little. */
  small: boolean;
}

export function rateCoolerModel(m: CoolerModel, query: RatingQuery): ModelRating {
  const { tRoom, dt1, refrigerant, unitW = 0, count, qEachW, rangePct } = query;
  const capW = capacityW(m, tRoom, dt1, refrigerant);
  const unitShareW = count > 0 ? unitW / count : 0;
  const needW = Math.max(query.needW?.(m) ?? qEachW, unitShareW);
  const reservePct = roundTo((capW / needW - 1) * 100, 1e-9);
  const small = reservePct < -SHORTFALL_PCT;
  const why: string[] = [];
  if (small) {
    const belowUnit = unitShareW > 0 && capW < ENOUGH * unitShareW - TOLERANCE;
    why.push(`${belowUnit ? 'слабее агрегата' : 'мала'}: ${num(reservePct)} %`);
  } else if (reservePct > rangePct + TOLERANCE) {
    why.push(`велика: +${num(reservePct)} %`);
  }
  return {
    m,
    capW,
    needW,
    reservePct,
    calculated: !isModelPoint(m, tRoom, dt1, refrigerant),
    why: [...why, ...unmetDemands(m, query)],
    small,
  };
}

function unmetDemands(m: CoolerModel, { tRoom, finMm, throwM, quiet }: RatingQuery): string[] {
  const why: string[] = [];
  if (m.tcMinC !== null && tRoom < m.tcMinC) why.push(`для камер от ${decimalText(m.tcMinC)} °C`);
  if (finMm !== undefined && m.finMm < finMm - 0.01) {
    why.push(`шаг ламелей ${num(m.finMm, 1)} мм < ${num(finMm, 1)}`);
  }
  if (throwM !== undefined && m.throwM && m.throwM < throwM - 0.01) {
    why.push(`продув ${num(m.throwM, 1)} м < ${num(throwM, 1)}`);
  }
  if (m.speed && quiet !== (m.speed === 'L')) {
    why.push(quiet ? 'нужна малая скорость (L)' : 'малая скорость вентиляторов (L)');
  }
  return why;
}

export interface ModelGroups {
  /** Models that fit, by capacity, as the others are. */
  fit: ModelRating[];
  /** The smallest model that is only too large, where none fits. */
  nearest?: ModelRating;
  others: ModelRating[];
  /** Models of the maker and the kind. */
  total: number;
}

export function groupCoolerModels(query: RatingQuery): ModelGroups {
  const ratings = COOLERS.filter(({ brand, kind }) => brand === query.brand && kind === query.kind)
    .map((model) => rateCoolerModel(model, query))
    .sort((a, b) => a.capW - b.capW || a.m.model.localeCompare(b.m.model));
  const fit = ratings.filter(({ why }) => why.length === 0);
  const isOnlyTooLarge = ({ why }: ModelRating) => why.every((reason) => reason.startsWith('велика'));
  const nearest = fit.length === 0 ? ratings.find(isOnlyTooLarge) : undefined;
  return {
    fit,
    ...(nearest && { nearest }),
    others: ratings.filter((rating) => rating.why.length > 0 && rating !== nearest),
    total: ratings.length,
  };
}
