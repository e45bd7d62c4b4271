// What the estimate knows of the parts of a refrigeration system, by their numbers in its specification.
import { ARCHIVE_PRICES, type ArchivePart, type PriceStat } from '../data/prices/archive.ts';
import { vfdPrice } from '../refrigeration/marketPrices.ts';
import { NODE } from '../refrigeration/nodeNumbers.ts';
import { money, parseDecimal, roundTo } from '../text/numbers.ts';
import { type DefaultPrice, type EstimateLine, estimated } from './line.ts';
import { eevKitPrice } from './materialPrices.ts';
import { condenserLinePrice, routePrice } from './routePrices.ts';
import { coolerPrice, remoteCondenserPrice, type UnitContext, unitPrice } from './unitPrices.ts';

interface SystemPart {
  /** A condensing unit is delivered with it. */
  inUnit?: true;
  /** Prices are remembered under its title and its requirement, not under the title alone. */
  knownBySpec?: true;
  /** Prices are remembered under its title alone, although each size is another article. */
  hasSizes?: true;
  /** The program's price does not follow the size. */
  pricedAlike?: true;
  /** The program's price; `unit` is the condensing unit of the room. Absent: its line brings one, or there is none. */
  price?: (line: EstimateLine, unit?: UnitContext) => DefaultPrice | undefined;
}

export const SYSTEM_PARTS: Readonly<Record<number, SystemPart>> = {
  [NODE.unit]: { knownBySpec: true, price: (line, unit) => unit && unitPrice(line, unit) },
  [NODE.oilSeparator]: { hasSizes: true, price: median('oilSeparator', 'маслоотделитель') },
  [NODE.highPressureSwitch]: { inUnit: true },
  [NODE.condenser]: {
    inUnit: true,
    knownBySpec: true,
    price: (line, unit) => unit && line.remoteCondenser && remoteCondenserPrice(unit),
  },
  [NODE.receiver]: { inUnit: true },
  [NODE.shutOffValve]: { inUnit: true },
  [NODE.filterDrier]: { hasSizes: true, price: median('filter', 'фильтр-осушитель') },
  [NODE.sightGlass]: { price: median('sightGlass', 'смотровое стекло') },
  [NODE.solenoidValve]: { price: median('solenoid', 'соленоидный вентиль') },
  [NODE.expansionValve]: { knownBySpec: true, pricedAlike: true, price: valvePrice },
  [NODE.cooler]: {
    knownBySpec: true,
    pricedAlike: true,
    price: (line, unit) => unit && coolerPrice(line, unit),
  },
  [NODE.accumulator]: { price: median('accumulator', 'отделитель жидкости') },
  [NODE.lowPressureSwitch]: { inUnit: true },
  [NODE.gauges]: { inUnit: true },
  [NODE.crankcaseHeater]: { inUnit: true },
  [NODE.controller]: { price: median('coolerController', 'контроллер / щит ВО') },
  [NODE.vibrationDampers]: { inUnit: true },
  [NODE.pipes]: { price: (line, unit) => routePrice(line, unit?.q0) },
  [NODE.condensingPressureRegulator]: { price: median('condPressureReg', 'регулятор давления конденсации') },
  [NODE.frequencyConverter]: { knownBySpec: true, price: drivePrice },
  [NODE.heatRecovery]: { knownBySpec: true },
  [NODE.condenserLine]: { price: (line, unit) => condenserLinePrice(line, unit?.q0) },
};

/** The price of a part that cost about the same in all past proposals. */
function median(part: ArchivePart, label: string): () => DefaultPrice {
  return () => {
    const stat = ARCHIVE_PRICES.simple[part];
    return { unitCost: roundTo(stat.price, 1), status: 'архив', note: `${label}: ${medianText(stat)}` };
  };
}

function medianText({ n, year, indexed, low, high }: PriceStat): string {
  const { targetYear } = ARCHIVE_PRICES;
  if (n === undefined || year === undefined)
    return `медиана архива ТКП 2022–2026 гг. в ценах ${targetYear} г.`;
  const range = low === undefined || high === undefined ? '' : ` (${money(low)}–${money(high)})`;
  return `медиана ${n} строк архива ${year} г.${indexed ? `, индексация к ${targetYear} г.` : ''}${range}`;
}

function valvePrice({ title }: EstimateLine): DefaultPrice {
  const isElectronic = title.toLowerCase().includes('электрон');
  return isElectronic ? { ...eevKitPrice(), status: 'оценка' } : median('trv', 'ТРВ')();
}

function drivePrice({ spec }: EstimateLine): DefaultPrice | undefined {
  const [, amperes] = /не меньше (\d+(?:[.,]\d+)?) А/.exec(spec) ?? [];
  if (amperes === undefined) return undefined;
  const { rub, note } = vfdPrice(parseDecimal(amperes)!);
  return estimated(rub, note);
}
