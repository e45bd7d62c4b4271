// What swing and sliding doors cost: by a recent invoice for a door like it, else by the firm's past proposals.
import { ARCHIVE_PRICES, type PriceLaw } from '../data/prices/archive.ts';
import { INVOICE_PRICES, type InvoiceLine } from '../data/prices/invoices.ts';
import type { DoorKind } from '../records.ts';
import { decimalText, money, numFixed, parseDecimal, rounded, roundTo } from '../text/numbers.ts';
import { type DefaultPrice, type DoorClass, estimated } from './line.ts';

/** The leaf for which the archive's prices hold, mm. */
export const USUAL_LEAF_MM = 100;
/** A leaf thicker by 20 mm costs so many times more. */
const THICKER_BY_20 = 1.03;
/** Price of a door without heating as a share of a heated one's. */
const UNHEATED = 0.96;

/** How purchase prices follow from the archive, which holds prices for customers. */
const TO_PURCHASE = 'закупка = цена ТКП / ×1,3 (с 2026 г. ×1,2)';

const MONTH_MS = 30.44 * 86_400_000;
const OLDEST_INVOICE_MONTHS = 12;
/** A factor so near to 1 changes nothing worth saying. */
const SAME_PRICE = 0.005;

/** The price by the invoice for the most similar door; by the newer of two alike. */
export function invoiceDoorPrice(door: DoorClass, thicknessMm: number, now: Date): DefaultPrice | undefined {
  const [best] = INVOICE_PRICES.lines
    .flatMap((line) => {
      const { kind, door: bought, date } = line;
      if (kind !== 'door' || !bought || isSliding(bought.kind) !== isSliding(door.kind)) return [];
      if ((now.getTime() - Date.parse(date)) / MONTH_MS > OLDEST_INVOICE_MONTHS) return [];
      const areaM2 = bought.width * bought.height;
      const difference =
        (bought.kind === door.kind ? 0 : 1) +
        (bought.lt === door.lt ? 0 : 0.5) +
        Math.abs(Math.log(areaM2 / door.areaM2));
      return [{ line, bought: { ...bought, areaM2 }, difference }];
    })
    .sort((a, b) => a.difference - b.difference || b.line.date.localeCompare(a.line.date));
  if (!best) return undefined;
  const { line, bought } = best;
  const factor = archiveDoorCost(door, thicknessMm) / archiveDoorCost(bought, bought.thicknessMm);
  const net = line.priceGross / (1 + line.vatPct / 100);
  const conversion =
    Math.abs(factor - 1) >= SAME_PRICE
      ? `; пересчёт на ${door.kind} ${numFixed(door.areaM2)} м², полотно ${thicknessMm} мм${door.lt ? '' : ', СТ'} по зависимости архива ×${numFixed(factor)}`
      : '';
  return {
    unitCost: roundTo(net * factor, 1),
    status: 'счёт',
    note: `${invoiceText(line, net)}${conversion}`,
  };
}

function invoiceText({ supplier, doc, name }: InvoiceLine, net: number): string {
  return `${supplier}, ${doc}: ${name} — ${money(net)} без НДС`;
}

export function archiveDoorPrice(door: DoorClass, thicknessMm: number = USUAL_LEAF_MM): DefaultPrice {
  const { kind, lt, areaM2 } = door;
  const { base, perUnit, n, medianErrorPct } = doorLaw(kind);
  const thicker = roundTo((leafFactor(thicknessMm) - 1) * 100, 0.1);
  const remarks = [
    ...(lt ? [] : [`СТ −${rounded((1 - UNHEATED) * 100)} %`]),
    ...(thicknessMm === USUAL_LEAF_MM
      ? []
      : [`полотно ${thicknessMm} мм ${thicker < 0 ? '−' : '+'}${decimalText(Math.abs(thicker))} %`]),
  ];
  const words = isSliding(kind) ? 'откатных' : 'распашных';
  const law = `${money(base)} + ${money(perUnit)}/м² (${n} строк ТКП ${words}, погрешность ~${medianErrorPct} %)`;
  return estimated(
    archiveDoorCost(door, thicknessMm),
    `${[`${kind} ${numFixed(areaM2)} м²: ${law}`, ...remarks].join(', ')}; ${TO_PURCHASE}`,
  );
}

/** Openings above this have a sliding door, m². */
const LARGEST_SWING_M2 = 4;
const USUAL_OPENING_M2 = 1.8;

/** Price of a door of which only the opening is known, "проём 1,2×2,1 м". */
export function archivePriceByOpening(spec: string): DefaultPrice {
  const [, a, b] = /(\d+(?:[.,]\d+)?)×(\d+(?:[.,]\d+)?)/.exec(spec) ?? [];
  const areaM2 = a && b ? parseDecimal(a)! * parseDecimal(b)! : USUAL_OPENING_M2;
  const isLarge = areaM2 > LARGEST_SWING_M2;
  const { base, perUnit, n } = doorLaw(isLarge ? 'ОД' : 'РДО');
  return estimated(
    base + perUnit * areaM2,
    `${isLarge ? 'откатная' : 'распашная'} дверь по площади проёма ${rounded(areaM2, 2)} м²: ` +
      `${money(base)} + ${money(perUnit)}/м²; ${n} строк ТКП, ${TO_PURCHASE}`,
  );
}

function archiveDoorCost({ kind, lt, areaM2 }: DoorClass, thicknessMm: number): number {
  const { base, perUnit } = doorLaw(kind);
  return (base + perUnit * areaM2) * leafFactor(thicknessMm) * (lt ? 1 : UNHEATED);
}

function leafFactor(thicknessMm: number): number {
  return THICKER_BY_20 ** ((thicknessMm - USUAL_LEAF_MM) / 20);
}

function doorLaw(kind: DoorKind): PriceLaw {
  return isSliding(kind) ? ARCHIVE_PRICES.doors.sliding : ARCHIVE_PRICES.doors.swing;
}

function isSliding(kind: DoorKind): boolean {
  return kind === 'ОД';
}
