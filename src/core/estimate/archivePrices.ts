// What the firm's past proposals say a line costs, and why.
import { ARCHIVE_PRICES, type ArchivePart, type PriceStat } from '../data/prices/archive.ts';
import { vfdPrice } from '../refrigeration/marketPrices.ts';
import { NODE } from '../refrigeration/nodeNumbers.ts';
import { decimalText, money, parseDecimal, roundTo } from '../text/numbers.ts';
import { archiveDoorPrice, archivePriceByOpening } from './doorPrices.ts';
import { type DefaultPrice, type EstimateLine, equipmentKey, estimated, isRoofPanel } from './line.ts';
import { eevKitPrice } from './materialPrices.ts';
import { condenserLinePrice, routePrice } from './routePrices.ts';
import { coolerPrice, remoteCondenserPrice, type UnitContext, unitPrice } from './unitPrices.ts';

/** The price by the archive of proposals; nothing where it has no such position. */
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
    case NODE.unit:
      return unit && unitPrice(line, unit);
    case NODE.oilSeparator:
      return partPrice('oilSeparator', 'маслоотделитель');
    case NODE.condenser:
      return unit && line.remoteCondenser && remoteCondenserPrice(unit);
    case NODE.filterDrier:
      return partPrice('filter', 'фильтр-осушитель');
    case NODE.sightGlass:
      return partPrice('sightGlass', 'смотровое стекло');
    case NODE.solenoidValve:
      return partPrice('solenoid', 'соленоидный вентиль');
    case NODE.expansionValve:
      return line.title.toLowerCase().includes('электрон')
        ? { ...eevKitPrice(), status: 'оценка' }
        : partPrice('trv', 'ТРВ');
    case NODE.cooler:
      return unit && coolerPrice(line, unit);
    case NODE.accumulator:
      return partPrice('accumulator', 'отделитель жидкости');
    case NODE.controller:
      return partPrice('coolerController', 'контроллер / щит ВО');
    case NODE.pipes:
      return routePrice(line, unit?.q0);
    case NODE.condensingPressureRegulator:
      return partPrice('condPressureReg', 'регулятор давления конденсации');
    case NODE.frequencyConverter:
      return drivePrice(line);
    case NODE.condenserLine:
      return condenserLinePrice(line, unit?.q0);
    default:
      return undefined;
  }
}

/** Price of roof panels against wall panels of the same thickness. */
const ROOF_PANEL = 1.06;

function panelPrice(line: EstimateLine, thicknessMm: number): DefaultPrice {
  const { base, perUnit, n } = ARCHIVE_PRICES.panels;
  const wall = base + perUnit * thicknessMm;
  const note =
    `панель по толщине: ${money(base)} + ${decimalText(perUnit)} ₽ × мм; ${n} строк ТКП 2023–2026, ` +
    'закупка = цена ТКП / коэффициент группы (×1,3; с 2026 г. ×1,25)';
  if (!isRoofPanel(line.key)) return estimated(wall, note);
  const factor = decimalText(ROOF_PANEL);
  return estimated(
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

function drivePrice({ spec }: EstimateLine): DefaultPrice | undefined {
  const [, amperes] = /не меньше (\d+(?:[.,]\d+)?) А/.exec(spec) ?? [];
  if (amperes === undefined) return undefined;
  const { rub, note } = vfdPrice(parseDecimal(amperes)!);
  return estimated(rub, note);
}
