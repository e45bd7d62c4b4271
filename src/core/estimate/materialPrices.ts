// What doors and small materials cost the firm while no supplier's price is chosen, and why: worked out from
// the prices of open shops.
import { median } from '../data/median.ts';
import {
  CABLE_PRICES,
  DEALER,
  EEV_PARTS,
  GAS_TIGHT_DOOR_PRICE,
  GATE_PRICES,
  LIGHT_OFFER,
  MATERIAL_PRICES_DATE,
  REFRIGERANT_OFFERS,
  SHOP_VAT,
} from '../data/prices/shops.ts';
import type { GateSeries, Refrigerant } from '../records.ts';
import { GATE_SERIES } from '../room/doorTypes.ts';
import { decimalText, money, num, numFixed, roundTo, roundUp, sumOf } from '../text/numbers.ts';

export interface PriceEstimate {
  /** Whole roubles without VAT. */
  unitCost: number;
  /** What the price rests on, for the user. */
  note: string;
}

const ONE_SHOP = `предложение магазина, ${MATERIAL_PRICES_DATE}`;
const SHOPS = `предложения магазинов, ${MATERIAL_PRICES_DATE}`;
const WITHOUT_VAT = `закупка = / ${decimalText(SHOP_VAT)}`;
const DEALER_PRICE = 'закупка — без НДС 22 % и дилерской скидки ~13 %';

export interface GateToBuy {
  series: GateSeries;
  /** Size of the opening, m. */
  width: number;
  height: number;
  /** Drive of the gate; absent: it is lifted by hand. */
  drive?: string;
  /** The gate has a heated frame. */
  lt: boolean;
}

export function gatePrice({ series, width, height, drive }: GateToBuy): PriceEstimate {
  const { base, perM2, series: factors, drives } = GATE_PRICES;
  const areaM2 = width * height;
  const factor = factors[series];
  const driveRub = drives.get(drive ?? '') ?? 0;
  const retail = (base + perM2 * areaM2) * factor + driveRub;
  const seriesText = factor === 1 ? '' : ` × ${decimalText(factor)} (${series} к ISD01 по прайсу «от»)`;
  const driveText = driveRub > 0 ? ` + привод ${drive} ${money(driveRub)}` : '';
  return {
    unitCost: dealerCost(retail),
    note:
      `${GATE_SERIES[series].title} ${numFixed(areaM2)} м²: розница ISD01 ${money(base)} + ${money(perM2)}/м²` +
      `${seriesText}${driveText} = ${money(retail)} с НДС; ${DEALER_PRICE}. Оценка: запросите счёт DoorHan`,
  };
}

export function gateFramePrice(width: number, height: number): PriceEstimate {
  const perimeterM = 2 * height + width;
  return {
    unitCost: roundTo(perimeterM * GATE_PRICES.framePerM, 1),
    note: `периметр 2H + B = ${numFixed(perimeterM)} м × ${money(GATE_PRICES.framePerM)}/м (профтруба 100×100×4, анкеровка, окраска, работа) — оценка`,
  };
}

export function gasTightDoorPrice(width: number, height: number, lt: boolean): PriceEstimate {
  const { retail, refM2, exponent, lowTemp } = GAS_TIGHT_DOOR_PRICE;
  const areaM2 = width * height;
  const ownRetail = retail * (areaM2 / refM2) ** exponent * (lt ? lowTemp : 1);
  const size = decimalText(refM2);
  return {
    unitCost: dealerCost(ownRetail),
    note:
      `герметичная откатная (РГС) ${numFixed(areaM2)} м²: медиана магазинов ${money(retail)} с НДС за ${size} м² ` +
      `(DoorHan RGS, Вельмар ОД ГС) × (S/${size})^${decimalText(exponent)}${lt ? ` × ${decimalText(lowTemp)} (НТ)` : ''}` +
      ` = ${money(ownRetail)}; ${DEALER_PRICE}. Оценка: запросите счёт (DoorHan, Вельмар)`,
  };
}

/** The price of a kilogram. */
export function refrigerantPrice(id: Refrigerant): PriceEstimate {
  const own = REFRIGERANT_OFFERS[id];
  const offers = own ?? REFRIGERANT_OFFERS.R404A!;
  const perKg = median(offers.map(({ rub, kg }) => rub / kg));
  const list = offers.map(({ rub, kg }) => `${ONE_SHOP} — ${money(rub)} за баллон ${decimalText(kg)} кг`);
  const missing = `${id} в магазинах РФ на ${MATERIAL_PRICES_DATE} нет — по цене R404A, уточнить счётом; `;
  return {
    unitCost: netCost(perKg),
    note: `${own ? '' : missing}медиана ${money(perKg)} за кг с НДС (${list.join('; ')}), ${WITHOUT_VAT}`,
  };
}

export interface CableLength {
  mark: string;
  cores: number;
  mm2: number;
  m: number;
}

/** The price of a metre of all these cables together. */
export function cablePrice(cables: readonly CableLength[]): PriceEstimate {
  const { perMm2, leastPerM, shielded, fittings } = CABLE_PRICES;
  const lengthM = sumOf(cables.map(({ m }) => m));
  const retail = cables.reduce((sum, { mark, cores, mm2, m }) => {
    const perM = Math.max(leastPerM, perMm2 * cores * mm2) * (mark.includes('Э') ? shielded : 1);
    return sum + m * perM * fittings;
  }, 0);
  return {
    unitCost: lengthM > 0 ? netCost(retail / lengthM) : 0,
    note:
      `кабели по электросхеме щита, ${money(retail / SHOP_VAT)} за ${num(lengthM)} м: цена по сечению меди ` +
      `≈ ${decimalText(perMm2)} ₽ за мм² жил на метр с НДС (${SHOPS}), не дешевле ${leastPerM} ₽/м, экранированный +25 %, ` +
      `крепёж и наконечники +10 %, ${WITHOUT_VAT}`,
  };
}

/** Whether a room needs light fixtures made for deep frost. */
export function needsFrostLight(tRoom: number): boolean {
  return tRoom < -20;
}

/** Fixtures for so many watts of lighting. */
export function lightingPrice(watts: number, tRoom: number): PriceEstimate & { qty: number; spec: string } {
  const { name, model, watts: each, rub } = LIGHT_OFFER;
  const isCold = needsFrostLight(tRoom);
  const coldNote =
    '; для камеры ниже −20 °C нужен светильник с рабочей температурой до −40 °C (например, Световые технологии ARCTIC) — цену уточнить';
  return {
    qty: Math.max(1, roundUp(watts / each, 1)),
    spec: `светодиодные ${model}${isCold ? ', с рабочей температурой до −40 °C' : ''}; ${num(watts, 1)} Вт освещения по расчёту`,
    unitCost: netCost(rub),
    note: `${name} — ${money(rub)} с НДС, ${ONE_SHOP}${isCold ? coldNote : ''}, ${WITHOUT_VAT}`,
  };
}

/** An electronic expansion valve with its driver and sensors, for one cooler. */
export function eevKitPrice(): PriceEstimate {
  const parts = EEV_PARTS.map(({ part, offers }) => {
    const prices = offers.map(({ rub }) => rub);
    const rub = median(prices);
    const basis =
      offers.length > 1
        ? `${offers.length} предл. ${num(Math.min(...prices))}–${money(Math.max(...prices))}`
        : offers[0]!.model;
    return { rub, text: `${part} ${money(rub)} (${basis})` };
  });
  const retail = sumOf(parts.map(({ rub }) => rub));
  return {
    unitCost: netCost(retail),
    note:
      `комплект ЭРВ на ВО ${money(retail)} с НДС: ${parts.map(({ text }) => text).join(', ')} — Carel E2V + EVD Evolution, ` +
      `${SHOPS}; в архиве одна строка 2025 г. (14 470 ₽) — дешевле механического ТРВ, не взята; ${WITHOUT_VAT}`,
  };
}

function netCost(retail: number): number {
  return roundTo(retail / SHOP_VAT, 1);
}

function dealerCost(retail: number): number {
  return roundTo(retail / SHOP_VAT / DEALER, 1);
}
