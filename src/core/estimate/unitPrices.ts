// Condensing units, remote condensers and air coolers: their prices follow from the size of the compressors.
import type { Compressor } from '../data/compressors/catalog.ts';
import { interp } from '../data/interp.ts';
import { ARCHIVE_PRICES } from '../data/prices/archive.ts';
import { compressorMarketPrice, DIGITAL_CONTROLLER, DIGITAL_PRICE } from '../refrigeration/marketPrices.ts';
import { RETAIL_DISCOUNT } from '../refrigeration/unit/compressors.ts';
import { decimalText, money, numDisplay, numFixed, rounded, roundTo, sumOf } from '../text/numbers.ts';
import { type DefaultPrice, type EstimateLine, estimated } from './line.ts';
import type { UnitText } from './unitText.ts';

/** The condensing unit for which a line is bought, with the margin of its condenser. */
export type UnitContext = UnitText & { condMarginPct?: number };

/** Capacity that one horsepower of compressor gives at an evaporation, kW. */
const KW_PER_HP = {
  t0: [-40, -35, -30, -25, -20, -10, 0, 5],
  kw: [0.4, 0.55, 0.75, 1, 1.25, 1.85, 2.8, 3.3],
};

function hpFor(q0: number, t0: number): number {
  return q0 / interp(KW_PER_HP.t0, KW_PER_HP.kw, Math.min(5, Math.max(-40, t0)));
}

/** Larger compressors are hardly sold: a unit that needs more gets several, hp. */
const LARGEST_HP = 50;

/**
 * How many compressors a unit is priced with. While none are chosen, these are as many as will carry the load: one giant
 * would be cheaper than anything that can be bought.
 */
function compressorCount({ q0, t0, count, hp, compressor, carrying }: UnitContext): number {
  if (hp !== undefined || compressor) return count;
  return Math.max(count, carrying ?? Math.ceil(hpFor(q0, t0) / LARGEST_HP));
}

/** The price of one compressor. */
function costByHp(hp: number): number {
  const { a, b } = ARCHIVE_PRICES.compressor;
  return a * Math.max(hp, 1) ** b;
}

/** Condensers of the archive were chosen with this margin, %. */
const ARCHIVE_MARGIN_PCT = 40;

function marginFactor({ condMarginPct = ARCHIVE_MARGIN_PCT }: UnitContext): number {
  return (1 + condMarginPct / 100) / (1 + ARCHIVE_MARGIN_PCT / 100);
}

export function unitPrice(line: EstimateLine, unit: UnitContext): DefaultPrice {
  const { q0, t0, compressor } = unit;
  const count = compressorCount(unit);
  const hp = unit.hp ?? hpFor(q0, t0) / count;
  const each = compressorCost(compressor, hp);
  const compressors = each.rub * count;
  const digital = digitalExtra(line, each.rub);
  const parts = unitPartsCost(count);
  const common = compressors + digital.rub + parts;
  const size = `≈ ${numFixed(hp * count, 1)} л.с. (${numFixed(q0, 1)} кВт при t0 ${numDisplay(t0, 0)} °C)`;
  const compressorText = `компрессор${count > 1 ? 'ы' : ''} ${money(compressors)} ${each.basis}${digital.text}`;
  const partsText = `ресивер, щит, ТЭН картера, реле, виброгасители, рама и сборка ${money(parts)}`;
  if (line.remoteCondenser) {
    return estimated(
      common,
      `агрегат без конденсатора ${size}: ${compressorText}, ${partsText}; конденсатор выносной — отдельной строкой`,
    );
  }
  const byLaw = costByHp(hp) * count;
  const condenser = byLaw * ARCHIVE_PRICES.condenserRatio.ratio * marginFactor(unit);
  const lawText = Math.abs(byLaw - compressors) > 1 ? ` по формуле архива (${money(byLaw)})` : '';
  const condenserText = `${condenserBasis(`от компрессора${lawText}`)}; ${marginText(unit)}`;
  return estimated(
    common + condenser,
    `агрегат ${size}: ${compressorText}, конденсатор ${money(condenser)} (${condenserText}), ${partsText}`,
  );
}

function compressorCost(compressor: Compressor | undefined, hp: number): { rub: number; basis: string } {
  if (compressor?.priceRetailRub) {
    const { brand, priceRetailRub } = compressor;
    return {
      rub: roundTo(priceRetailRub * (1 - RETAIL_DISCOUNT), 1),
      basis: `по прайсу ${brand} (розница ${money(priceRetailRub)} − ${rounded(RETAIL_DISCOUNT * 100)} %)`,
    };
  }
  const market = compressorMarketPrice(compressor);
  if (market) return { rub: market.cost, basis: market.note };
  const { n, medianErrorPct, hpMin, hpMax } = ARCHIVE_PRICES.compressor;
  const isKnown = hp >= hpMin && hp <= hpMax;
  const doubt = isKnown
    ? `погрешность ~${medianErrorPct} %`
    : `размер вне архива, там ${decimalText(hpMin)}–${decimalText(hpMax)} л.с.: запросите цену у поставщика`;
  return { rub: costByHp(hp), basis: `по ${n} ценам архива (${doubt})` };
}

/** A digital compressor in place of one of the plain ones, with its controller. */
function digitalExtra({ digital }: EstimateLine, plainRub: number): { rub: number; text: string } {
  if (!digital) return { rub: 0, text: '' };
  const { k, n, low, high } = DIGITAL_PRICE;
  const rub = plainRub * (k - 1) + DIGITAL_CONTROLLER.rub;
  const pairs = `медиана ${n} пар ZBD/ZB одного размера в интернет-магазинах, разброс ${decimalText(low)}–${decimalText(high)}`;
  return {
    rub,
    text: `, цифровой ${digital.model} вместо ${digital.instead} +${money(rub)} (компрессор ×${decimalText(k)} к обычному: ${pairs}; ${DIGITAL_CONTROLLER.note})`,
  };
}

/** Each compressor has a heater and two vibration dampers of its own. */
function unitPartsCost(compressors: number): number {
  const { receiver, crankHeater, controlPanel, assembly, unitFrame, vibration, pressureSwitch } =
    ARCHIVE_PRICES.simple;
  const common = sumOf([receiver, controlPanel, assembly, unitFrame].map(({ price }) => price));
  return common + 2 * pressureSwitch.price + compressors * (crankHeater.price + 2 * vibration.price);
}

function condenserBasis(of: string): string {
  const { ratio, n } = ARCHIVE_PRICES.condenserRatio;
  return `${decimalText(ratio)} ${of}, ${n} расчётов`;
}

function marginText(unit: UnitContext): string {
  const margin = `запас ${rounded(unit.condMarginPct ?? ARCHIVE_MARGIN_PCT)} %`;
  const factor = marginFactor(unit);
  return factor === 1
    ? `${margin}, как в архивных агрегатах`
    : `× ${numFixed(factor)} на ${margin} вместо ${ARCHIVE_MARGIN_PCT} % в архивных агрегатах`;
}

export function remoteCondenserPrice(unit: UnitContext): DefaultPrice {
  const { q0, t0 } = unit;
  const count = compressorCount(unit);
  const byLaw = costByHp(hpFor(q0, t0) / count) * count;
  const factor = marginFactor(unit);
  const margin = factor === 1 ? '' : `, × ${numFixed(factor)} на запас ${rounded(unit.condMarginPct!)} %`;
  const basis = condenserBasis(`от цены компрессора по формуле архива (${money(byLaw)})`);
  return estimated(
    byLaw * ARCHIVE_PRICES.condenserRatio.ratio * factor,
    `выносной конденсатор: ${basis}${margin}`,
  );
}

/** Number of coolers in the archive's rooms, to which the ratio belongs. */
const ARCHIVE_COOLERS = 2;

export function coolerPrice({ cooler, qty }: EstimateLine, { q0, t0 }: UnitContext): DefaultPrice {
  const { ratio, low, high, n } = ARCHIVE_PRICES.evaporatorRatio;
  const { b } = ARCHIVE_PRICES.compressor;
  const count = Math.max(1, qty);
  // A compressor gives 3 % more than its coolers take.
  const capacityKw = cooler ? cooler.capKw * count * 1.03 : q0;
  const more = Math.max(1, count / ARCHIVE_COOLERS) ** (1 - b);
  const total = costByHp(hpFor(capacityKw, t0)) * ratio * more;
  const basis = cooler
    ? `компрессора на мощность этих аппаратов в режиме камеры, ${numFixed(count * cooler.capKw, 1)} кВт`
    : 'компрессора на камеру';
  const moreText =
    more > 1
      ? `; ${count} ВО вместо ${ARCHIVE_COOLERS} — × ${numFixed(more)} (цена растёт с мощностью как у компрессора, степень ${decimalText(b)})`
      : '';
  return estimated(
    total / count,
    `ВО${cooler ? ` ${cooler.brand} ${cooler.model}` : ''}: ${decimalText(ratio)} от цены ${basis} (${n} расчётов архива, разброс ${decimalText(low)}–${decimalText(high)})${moreText}, на ${qty} шт.`,
  );
}
