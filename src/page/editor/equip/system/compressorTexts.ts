// What the compressor section says of a choice and of the models it offers.
import type { Compressor } from '../../../../core/data/compressors/catalog.ts';
import type { CompressorCapacity } from '../../../../core/refrigeration/unit/capacity.ts';
import { RETAIL_DISCOUNT } from '../../../../core/refrigeration/unit/compressors.ts';
import type { CompressorCandidate } from '../../../../core/refrigeration/unit/selection.ts';
import { basisWord } from '../../../../core/refrigeration/unit/unitWords.ts';
import type { Remark } from '../../../../core/remark.ts';
import { numFixed, roundTo } from '../../../../core/text/numbers.ts';

export interface UnitRemarks {
  /** Remarks that go with the control of the unit. */
  infos: Remark[];
  warnings: Remark[];
  /** How many compressors would do; stands where no model is found. */
  count?: Remark;
}

/**
 * The remarks on a unit by where they stand. The line of a chosen model says itself whether its series and its data
 * suit the regime.
 */
export function unitRemarks(remarks: readonly Remark[], hasModel: boolean): UnitRemarks {
  const shown = remarks.filter(
    ({ code }) =>
      code !== 'unitCount' && !(hasModel && (code === 'unitSeries' || code === 'unitWithoutData')),
  );
  const count = remarks.find(({ code }) => code === 'unitCount');
  return {
    infos: shown.filter(({ level }) => level === 'info'),
    warnings: shown.filter(({ level }) => level !== 'info'),
    ...(count && { count }),
  };
}

/** " — 8,49 кВт каждый (каталог), запас 6 %" behind the name of the chosen model. */
export function chosenCapacityText(
  model: Compressor,
  capacity: CompressorCapacity | undefined,
  qEachW: number,
  count: number,
): string {
  if (!capacity) return ' — для этого режима или хладагента в каталоге нет данных';
  const basis = basisWord(model, capacity.calculated);
  const reserve = numFixed(roundTo((capacity.w / qEachW - 1) * 100, 1e-9), 0);
  return ` — ${numFixed(capacity.w / 1000)} кВт${count > 1 ? ' каждый' : ''} (${basis}), запас ${reserve} %`;
}

/** What the figures of an offered model rest on, what its motor is made for, and what it costs. */
export function candidateText({ c, fit, calculated, note }: CompressorCandidate): string {
  const motor = fit.warn ? `⚠ ${fit.warn}; ` : fit.info ? `${fit.info}; ` : '';
  const recalculated = note ? `пересчёт: ${note}` : 'пересчёт';
  const basis = c.estimated && note ? note : calculated ? recalculated : 'каталог';
  return `${motor}${basis}${priceText(c)}`;
}

function priceText({ priceRetailRub }: Compressor): string {
  if (!priceRetailRub) return '';
  const own = numFixed(roundTo(priceRetailRub * (1 - RETAIL_DISCOUNT), 1), 0);
  return `; цена ${own} ₽ (розница ${numFixed(priceRetailRub, 0)} ₽ − ${RETAIL_DISCOUNT * 100} %)`;
}
