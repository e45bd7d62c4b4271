// The models of one maker against the need of a room.
import { type CoolerBrand, catalogKind, coolerBrand, findModel } from '../coolers/coolerCatalog.ts';
import { finAuto } from '../coolers/coolerDefaults.ts';
import type { CoolerDesign } from '../coolers/design.ts';
import { DEFAULT_RANGE_PCT } from '../coolers/settings.ts';
import type { CoolerKind } from '../data/coolerModels.ts';
import { memoByRef } from '../memo.ts';
import type { ChamberInput } from '../records.ts';
import { equipmentOf } from '../refrigeration/equipment.ts';
import { unitCapacityW } from '../refrigeration/unit/unitConfig.ts';
import { roundTo } from '../text/numbers.ts';
import { coolerNeedFn, groupCoolerModels, type ModelGroups, type RatingQuery } from './modelRating.ts';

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
