// What suppliers write into the cells and titles of their prices: the number, the currency, and whether the tax is in
// it.
import { parseDecimal } from '../text/numbers.ts';
import { searchKey } from '../text/words.ts';
import type { PriceCurrency } from './priceBook.ts';
import { isUnit } from './units.ts';

// ---------------------------------------------------------------- currencies

/**
 * The last ones are told to the user: no rate is known for them. The "€" of a Western Windows is a "Ђ" in the letters
 * of a Russian one, which itself writes "?" for "₽".
 */
const CURRENCY_WORDS: readonly (readonly [PriceCurrency | undefined, string])[] = [
  ['EUR', 'eur|euros?|€|ђ|евро'],
  ['USD', 'usd|us\\$|\\$|(?:us )?dollars?|долл[а-я]*(?:\\.?\\s*сша)?'],
  ['CNY', 'cny|rmb|¥|yuan|юан[а-я]*'],
  ['RUB', 'rub|rur|₽|\\?|руб[а-я]*(?:\\.?\\s*рф)?|р'],
  [undefined, 'у\\.?\\s?е|gbp|£|chf|jpy|kzt|₸|тенге|byn|uah|₴|uzs|try|₺|aed|krw|pln|amd|gel|azn|kgs|tjs'],
];

/** "тыс. руб."; the "от 100 тыс. руб." of an order is in roubles. */
const THOUSANDS = '(?:(?<!\\p{L}.{1,20}\\d\\s?)тыс[а-я]*\\.?\\s*)?';
const CURRENCY = new RegExp(
  `(?<!\\p{L})${THOUSANDS}(?:${CURRENCY_WORDS.map(([, words]) => `(${words})`).join('|')})(?!\\p{L})\\.?`,
  'u',
);

export interface WrittenCurrency {
  /** Absent: the program does not know the currency. */
  currency?: PriceCurrency;
  /** The currency as it is written. */
  text: string;
}

export function isThousands(written: WrittenCurrency | undefined): boolean {
  return /^тыс/i.test(written?.text ?? '');
}

/** The first currency that a text names; behind "у.е." stands what is meant. */
export function currencyIn(text: string): WrittenCurrency | undefined {
  const found = CURRENCY.exec(text.toLowerCase());
  if (!found) return undefined;
  const [currency] = CURRENCY_WORDS[found.slice(1).findIndex((word) => word !== undefined)]!;
  const end = found.index + found[0].length;
  const written = { ...(currency && { currency }), text: text.slice(found.index, end).trim() };
  const meant = /(?<!\p{L})у/iu.test(written.text) ? currencyIn(text.slice(end)) : undefined;
  const isMeant = meant?.currency && meant.currency !== 'RUB'; // roubles are the rate: "1 у.е. = 105 руб."
  return isMeant ? { ...meant, text: written.text } : written;
}

/** What stands before the currency of prices: "Цены указаны в", "Прайс", "Валюта:"; not "Цены при курсе". */
const PRICES_IN =
  /(?<!\p{L})(?:цен[аы]|прайс\S*|валюта|price(?:s| list)?|currency)(?:\s|(?:(?!курс|оплат|[.;!]\s).)*(?:\s(?:в|in)\s|[,:(])\s*)$/u;
/** "Расценки завода в", "Quoted in": money that is not of rates, payment, delivery or orders is that of the prices. */
const IN_MONEY = /(?:(?<!\p{L})(?:в|in)\s|[:—–]\s*)$/u;
const NOT_OF_PRICES =
  /курс|оплат|плат[её]ж|достав|пересч|заказ|запрос|rate|payment|deliver|freight|order|request/;

/**
 * The currency that a text states for the prices below it: "Цены в евро", "Клапаны, EUR", "EUR, excl. VAT". "При курсе до
 * 105 руб./евро" and "от 1 000 EUR" state none.
 */
export function currencyStated(text: string): WrittenCurrency | undefined {
  const key = text.slice(0, 200).toLowerCase();
  const found = [...key.matchAll(new RegExp(CURRENCY, 'gu'))].find(({ index }) => {
    const before = key.slice(0, index);
    const after = key.slice(index);
    return (
      PRICES_IN.test(before) ||
      (/[,(]\s*$/.test(before) && /^\S+$/.test(after)) ||
      (index === 0 && /^\S+,/.test(after)) ||
      (IN_MONEY.test(before) && !NOT_OF_PRICES.test(before))
    );
  });
  return found && currencyIn(key.slice(found.index));
}

// ---------------------------------------------------------------- VAT

const WITHOUT_VAT =
  /(?:без|б\/)\s*(?:учета\s+)?ндс|(?:ндс|vat)\s(?:не|not|excl|сверх|дополн)|не\s+(?:вкл|облаг)\S*\s+ндс|(?:\+|плюс)\s*(?:ндс|vat)|(?:excl\S*|without|net of|not incl\S*)\s+vat/;
/** An "с" may be the Latin letter of the same key. */
const WITH_VAT =
  /(?<!\p{L})(?:[сc]|[сc] уч\p{L}*\.?|вкл\p{L}*\.?|в\s?т\.?\s?ч\.?|в том числе|incl\p{L}*\.?|with)[\s/]*(?:\d+\s?%\s*)?(?:ндс|vat)|(?:ндс|vat)[\s\d%]*(?:вкл|вход|в\s?т\.?\s?ч|в том числе|в цен|incl)/u;

/** The tax in a sum: "в т.ч. НДС". */
export const TAX_WITHIN = /^в\s?(?:т\.?\s?ч|том числе)/i;

/** Whether a text says that the tax is in the prices; nothing when it says neither. */
export function vatIn(text: string): boolean | undefined {
  const key = searchKey(text).replace(/\s+/g, ' ');
  if (WITHOUT_VAT.test(key)) return false;
  return WITH_VAT.test(key) || undefined;
}

// ---------------------------------------------------------------- prices

/** A number: thousands apart by blanks, or digits with points and commas; not that of "руб./м2". */
const NUMBER = /(?<![мm])(?:\d{1,3}(?:[\s'’]\d{3})+(?:[.,]\d+)?(?!\d)|(?<!\S)[.,]\d+|\d[\d.,]*)/i;
/** "/шт", "за 1 кв. м" */
const FOR_ONE = /(?:\/|(?<!\p{L})за\s)\s*(?:1\s)?[\p{L}.\s-]*[23²³]?\s*$/u;

/** Most characters in a price cell: longer cells are texts. */
const LONGEST_PRICE = 80;

export type DecimalSign = ',' | '.';

/**
 * The number in a price cell: "1 234,56 ₽", "3150 руб./шт", "1,234.56". Nothing where there is none, or where more is
 * said than a price: "от 3150". Without the sign of its column, the last comma or point decides.
 */
export function parsePrice(text: string, decimal?: DecimalSign): number | undefined {
  const found = text.length > LONGEST_PRICE ? undefined : NUMBER.exec(text);
  if (!found) return undefined;
  const before = text.slice(0, found.index);
  const after = text.slice(found.index + found[0].length);
  if (/[-−]\s*$/.test(before) || !isOnlyMoney(`${before} ${after}`)) return undefined;
  const digits = digitsOf(found[0]);
  const isComma = decimal ? decimal === ',' : digits.lastIndexOf(',') > digits.lastIndexOf('.');
  return parseDecimal(digits.replaceAll(isComma ? '.' : ',', ''));
}

/** No units that could be counted with, but a price for one is not that of a piece. */
const PACK = /^(?:уп|пачк|короб|рулон|бухт|баллон|барабан|pack|box|roll)\S*$/i;

/** The unit that a price or its title is for: "руб./м2", "Цена за 1 кв. м с НДС, руб."; "за ед." leaves it open. */
export function unitIn(text: string): string | undefined {
  const named = text
    .slice(0, LONGEST_PRICE)
    .matchAll(/(?:\/|(?<!\p{L})(?:за|цена|per)\s)\s*(?:1\s)?(?=(\S+)(\s\S+)?)/giu);
  const words = [...named].flatMap(([, one = '', next = '']) => [one + next, one]);
  return words
    .map((word) => word.replace(/[,)](?!\d).*/, ''))
    .find((word) => !/^ед/i.test(word) && (isUnit(word) || PACK.test(word)));
}

/** Whether what stands around a number names nothing but its currency, its tax and that it is for one. */
function isOnlyMoney(text: string): boolean {
  const key = searchKey(text).replace(FOR_ONE, '').replace(CURRENCY, '');
  return /^[\s.,*=—–-]*(?:\(?(?:с|без|вкл\S*|в т\.?\s?ч\.?)\s+ндс\)?)?[\s.*]*$/.test(key);
}

/**
 * Which sign stands before the decimals of a column. Nothing when none does, or when its cells disagree. Prices have two
 * decimals at most: where each has three digits behind its sign, "48,900", these are thousands, unless a "1134" or a
 * "0,185" shows otherwise.
 */
export function decimalSignOf(cells: readonly string[]): DecimalSign | undefined {
  const numbers = cells.map((cell) => digitsOf(NUMBER.exec(cell)?.[0] ?? ''));
  const has = (form: RegExp) => numbers.some((digits) => form.test(digits));
  const isComma = has(/\.\d{3}[.,]|,(?:\d{1,2}|\d{4,})$/);
  const isPoint = has(/,\d{3}[.,]|\.(?:\d{1,2}|\d{4,})$/);
  if (isComma || isPoint) return isComma && isPoint ? undefined : isComma ? ',' : '.';
  if (has(/^\d{4}|^0[.,]/) || has(/\./) === has(/,/)) return undefined;
  return has(/\./) ? ',' : '.';
}

/** A number without what groups its digits or ends a sentence. */
function digitsOf(number: string): string {
  return number.replace(/[\s'’]|[.,]+$/g, '');
}
