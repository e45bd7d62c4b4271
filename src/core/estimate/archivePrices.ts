// What the firm's past proposals say a line costs, and why. Units, condensers and coolers follow from the size of
// their compressors, routes from their tubes, small parts have a median.

import type { Compressor } from '../data/compressors/catalog.ts';
import { interp } from '../data/interp.ts';
import { ARCHIVE_PRICES, type ArchivePart, type PriceStat } from '../data/prices/archive.ts';
import { RETAIL_DISCOUNT } from '../refrigeration/compressors.ts';
import {
  compressorMarketPrice,
  DIGITAL_CONTROLLER,
  DIGITAL_PRICE,
  vfdPrice,
} from '../refrigeration/marketPrices.ts';
import { decimalText, money, numDisplay, numFixed, rounded, roundTo } from '../text/numbers.ts';
import { archiveDoorPrice, archivePriceByOpening } from './doorPrices.ts';
import { type DefaultPrice, type EstimateLine, equipmentKey, isRoofPanel } from './line.ts';
import { eevKitPrice } from './materialPrices.ts';
import type { UnitText } from './unitText.ts';

/** The condensing unit for which a line is bought, with the margin of its condenser. */
export type UnitContext = UnitText & { condMarginPct?: number };

/** Nothing where the archive has no such position. */
export function archivePrice(line: EstimateLine, unit?: UnitContext): DefaultPrice | undefined {
  const { group, thicknessMm, door, spec } = line;
  if (group === 'panels' && thicknessMm !== undefined) return panelPrice(line, thicknessMm);
  if (group === 'doors') return door ? archiveDoorPrice(door, thicknessMm) : archivePriceByOpening(spec);
  return nodePrice(line, equipmentKey(line.key)?.node, unit);
}

function nodePrice(
  line: EstimateLine,
  node: number | undefined,
  unit: UnitContext | undefined,
): DefaultPrice | undefined {
  switch (node) {
    case 1:
      return unit && unitPrice(line, unit);
    case 2:
      return partPrice('oilSeparator', 'маслоотделитель');
    case 4:
      return unit && line.remoteCondenser && remoteCondenserPrice(unit);
    case 7:
      return partPrice('filter', 'фильтр-осушитель');
    case 8:
      return partPrice('sightGlass', 'смотровое стекло');
    case 9:
      return partPrice('solenoid', 'соленоидный вентиль');
    case 10:
      return line.title.toLowerCase().includes('электрон')
        ? { ...eevKitPrice(), status: 'оценка' }
        : partPrice('trv', 'ТРВ');
    case 11:
      return unit && coolerPrice(line, unit);
    case 12:
      return partPrice('accumulator', 'отделитель жидкости');
    case 16:
      return partPrice('coolerController', 'контроллер / щит ВО');
    case 18:
      return routePrice(line, unit?.q0);
    case 19:
      return partPrice('condPressureReg', 'регулятор давления конденсации');
    case 20:
      return drivePrice(line);
    case 25:
      return condenserLinePrice(unit?.q0);
    default:
      return undefined;
  }
}

function estimate(cost: number, note: string): DefaultPrice {
  return { unitCost: roundTo(cost, 1), status: 'оценка', note };
}

/** Roof panels against wall panels of the same thickness. */
const ROOF_PANEL = 1.06;

function panelPrice(line: EstimateLine, thicknessMm: number): DefaultPrice {
  const { base, perUnit, n } = ARCHIVE_PRICES.panels;
  const wall = base + perUnit * thicknessMm;
  const note =
    `панель по толщине: ${money(base)} + ${decimalText(perUnit)} ₽ × мм; ${n} строк ТКП 2023–2026, ` +
    'закупка = цена ТКП / коэффициент группы (×1,3; с 2026 г. ×1,25)';
  if (!isRoofPanel(line.key)) return estimate(wall, note);
  const factor = decimalText(ROOF_PANEL);
  return estimate(
    wall * ROOF_PANEL,
    `кровельная = стеновая той же толщины × ${factor} (медиана 6 пар кровля/стена в ТКП 2022–2024, разброс 1,0–1,21); ${note}`,
  );
}

function partPrice(part: ArchivePart, label: string): DefaultPrice {
  const stat = ARCHIVE_PRICES.simple[part];
  return { unitCost: roundTo(stat.price, 1), status: 'архив', note: `${label}: ${medianText(stat)}` };
}

function medianText({ n, year, indexed, low, high }: PriceStat): string {
  const { targetYear } = ARCHIVE_PRICES;
  if (n === undefined || year === undefined)
    return `медиана архива ТКП 2022–2026 гг. в ценах ${targetYear} г.`;
  const range = low === undefined || high === undefined ? '' : ` (${money(low)}–${money(high)})`;
  return `медиана ${n} строк архива ${year} г.${indexed ? `, индексация к ${targetYear} г.` : ''}${range}`;
}

// ---------------------------------------------------------------- compressors, condensers, coolers

/** Capacity that one horsepower of compressor gives at an evaporation, kW. */
const KW_PER_HP = {
  t0: [-40, -35, -30, -25, -20, -10, 0, 5],
  kw: [0.4, 0.55, 0.75, 1, 1.25, 1.85, 2.8, 3.3],
};

function hpFor(q0: number, t0: number): number {
  return q0 / interp(KW_PER_HP.t0, KW_PER_HP.kw, Math.min(5, Math.max(-40, t0)));
}

/** One compressor. */
function costByHp(hp: number): number {
  const { a, b } = ARCHIVE_PRICES.compressor;
  return a * Math.max(hp, 1) ** b;
}

/** Condensers of the archive were chosen with this margin, %. */
const ARCHIVE_MARGIN_PCT = 40;

function marginFactor({ condMarginPct = ARCHIVE_MARGIN_PCT }: UnitContext): number {
  return (1 + condMarginPct / 100) / (1 + ARCHIVE_MARGIN_PCT / 100);
}

function unitPrice(line: EstimateLine, unit: UnitContext): DefaultPrice {
  const { q0, t0, count, compressor } = unit;
  const hp = unit.hp ?? hpFor(q0, t0) / count;
  const each = compressorCost(compressor, hp);
  const compressors = each.rub * count;
  const digital = digitalExtra(line, each.rub);
  const parts = unitPartsCost();
  const common = compressors + digital.rub + parts;
  const size = `≈ ${numFixed(hp * count, 1)} л.с. (${numFixed(q0, 1)} кВт при t0 ${numDisplay(t0, 0)} °C)`;
  const compressorText = `компрессор${count > 1 ? 'ы' : ''} ${money(compressors)} ${each.basis}${digital.text}`;
  const partsText = `ресивер, щит, ТЭН картера, реле, виброгасители, рама и сборка ${money(parts)}`;
  if (line.remoteCondenser) {
    return estimate(
      common,
      `агрегат без конденсатора ${size}: ${compressorText}, ${partsText}; конденсатор выносной — отдельной строкой`,
    );
  }
  const byLaw = costByHp(hp) * count;
  const condenser = byLaw * ARCHIVE_PRICES.condenserRatio.ratio * marginFactor(unit);
  const lawText = Math.abs(byLaw - compressors) > 1 ? ` по формуле архива (${money(byLaw)})` : '';
  const condenserText = `${condenserBasis(`от компрессора${lawText}`)}; ${marginText(unit)}`;
  return estimate(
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
  const { n, medianErrorPct } = ARCHIVE_PRICES.compressor;
  return { rub: costByHp(hp), basis: `по ${n} ценам архива (погрешность ~${medianErrorPct} %)` };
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

function unitPartsCost(): number {
  const { receiver, crankHeater, controlPanel, assembly, unitFrame, vibration, pressureSwitch } =
    ARCHIVE_PRICES.simple;
  const single = [receiver, crankHeater, controlPanel, assembly, unitFrame];
  return single.reduce((sum, { price }) => sum + price, 2 * (vibration.price + pressureSwitch.price));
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

function remoteCondenserPrice(unit: UnitContext): DefaultPrice {
  const { q0, t0, count } = unit;
  const byLaw = costByHp(hpFor(q0, t0) / count) * count;
  const factor = marginFactor(unit);
  const margin = factor === 1 ? '' : `, × ${numFixed(factor)} на запас ${rounded(unit.condMarginPct!)} %`;
  const basis = condenserBasis(`от цены компрессора по формуле архива (${money(byLaw)})`);
  return estimate(
    byLaw * ARCHIVE_PRICES.condenserRatio.ratio * factor,
    `выносной конденсатор: ${basis}${margin}`,
  );
}

/** The coolers of the archive's rooms, to which the ratio belongs. */
const ARCHIVE_COOLERS = 2;

function coolerPrice({ cooler, qty }: EstimateLine, { q0, t0 }: UnitContext): DefaultPrice {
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
  return estimate(
    total / count,
    `ВО${cooler ? ` ${cooler.brand} ${cooler.model}` : ''}: ${ratio} от цены ${basis} (${n} расчётов архива, разброс ${low}–${high})${moreText}, на ${qty} шт.`,
  );
}

function drivePrice({ spec }: EstimateLine): DefaultPrice | undefined {
  const [, amperes] = /не меньше (\d+(?:[.,]\d+)?) А/.exec(spec) ?? [];
  if (amperes === undefined) return undefined;
  const { rub, note } = vfdPrice(Number(amperes.replace(',', '.')));
  return estimate(rub, note);
}

// ---------------------------------------------------------------- pipe routes

/** Suction and liquid tubes by the load that they carry up to, kW; outer diameters in mm. */
const SUCTION_MM = [
  [5, 16],
  [10, 22],
  [20, 28],
  [35, 35],
  [60, 42],
  [Infinity, 54],
] as const;
const LIQUID_MM = [
  [10, 10],
  [25, 12],
  [Infinity, 16],
] as const;
/** A route of a room whose load is not known, kW. */
const USUAL_ROUTE_KW = 10;
const FITTINGS = 1.2;

function tubeMm(sizes: readonly (readonly [upToKw: number, mm: number])[], q0: number): number {
  return sizes.find(([upToKw]) => q0 <= upToKw + 1e-9)?.[1] ?? sizes.at(-1)![1];
}

/** The price of the next larger size; of the largest one beyond the table. */
function priceBySize(table: Readonly<Record<string, PriceStat>>, mm: number): number {
  const sizes = Object.keys(table).map(Number);
  const larger = sizes.filter((size) => size >= mm);
  return table[larger.length > 0 ? Math.min(...larger) : Math.max(...sizes)]!.price;
}

function tubesPrice(q0: number): { perM: number; text: string } {
  const { copper, insulation } = ARCHIVE_PRICES;
  const suction = tubeMm(SUCTION_MM, q0);
  const liquid = tubeMm(LIQUID_MM, q0);
  const copperRub = priceBySize(copper, suction) + priceBySize(copper, liquid);
  const insulationRub = priceBySize(insulation, suction) + priceBySize(insulation, 16);
  return {
    perM: (copperRub + insulationRub) * FITTINGS,
    text: `медь ${suction} и ${liquid} мм ${money(copperRub)}, изоляция ${money(insulationRub)}`,
  };
}

function routePrice({ qty, route }: EstimateLine, q0: number = USUAL_ROUTE_KW): DefaultPrice {
  const main = tubesPrice(q0);
  const branch = route ? tubesPrice(q0 / route.coolers) : main;
  const tail = ' (медианы архива), +20 % фитинги и хомуты — оценка; кабели — в строке кабелей щита';
  if (!route || branch.perM === main.perM) return estimate(main.perM, `1 м трассы: ${main.text}${tail}`);
  const lengthM = Math.max(qty, 1e-6);
  const branchM = Math.min(route.branchM, lengthM);
  const mainM = lengthM - branchM;
  return estimate(
    (main.perM * mainM + branch.perM * branchM) / lengthM,
    `1 м трассы в среднем: магистраль ${numFixed(mainM, 1)} м — ${main.text}; ` +
      `ответвления к ${route.coolers} ВО ${numFixed(branchM, 1)} м — ${branch.text}${tail}`,
  );
}

/** Discharge and liquid lines between a unit and its remote condenser. */
function condenserLinePrice(q0: number = USUAL_ROUTE_KW): DefaultPrice {
  const { copper } = ARCHIVE_PRICES;
  const liquid = tubeMm(LIQUID_MM, q0);
  const discharge = Math.max(liquid, roundTo(tubeMm(SUCTION_MM, q0) * 0.75, 1));
  const copperRub = priceBySize(copper, discharge) + priceBySize(copper, liquid);
  return estimate(
    copperRub * FITTINGS + 100,
    `1 м трассы до конденсатора: медь ${discharge} и ${liquid} мм ${money(copperRub)} (медианы архива), ` +
      '+20 % фитинги и хомуты, +100 ₽ крепёж — оценка; кабель вентиляторов — в строке кабелей щита',
  );
}
