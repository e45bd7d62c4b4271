// What suppliers write into the cells, titles and notes of their prices: the number, the currency, and whether the tax is in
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
  ['CNY', 'cny|rmb|¥|元|yuan|юан[а-я]*'],
  ['RUB', 'rub|rur|₽|\\?|руб[а-я]*(?:\\.?\\s*рф)?|р'],
  [
    undefined,
    'у\\.?\\s?е|условн[а-я]*\\sединиц[а-я]*|бел[а-я]*\\.?\\s*руб[а-я]*|gbp|£|chf|jpy|kzt|₸|тенге|byn|uah|₴|uzs|try|₺|aed|krw|pln|amd|gel|azn|kgs|tjs',
  ],
];

/** "тыс. руб.", "т.р."; the "от 100 тыс. руб." of an order is in roubles, and "за т. руб." is for a tonne. */
const TIMES = '(?:(?<!\\p{L}.{1,20}\\d\\s?|за\\s)(?:тыс[а-я]*\\.?|т\\.|млн\\.?)\\s*)?';
/** "E-mail: euro@holod.ru", "euro.ru" */
const ADDRESS = '[\\w.-]*@|\\.[a-z]';
const CURRENCY = new RegExp(
  `(?<!\\p{L})${TIMES}(?:${CURRENCY_WORDS.map(([, words]) => `(${words})`).join('|')})(?!\\p{L}|-\\p{L}|${ADDRESS})\\.?`,
  'u',
);
const CURRENCIES = new RegExp(CURRENCY, 'gu');

export interface WrittenCurrency {
  /** Absent: the program does not know the currency. */
  currency?: PriceCurrency;
  /** The currency as it is written. */
  text: string;
}

/** How many units of its currency a price below "тыс. руб." or "млн руб." stands for. */
export function timesIn({ text }: WrittenCurrency = { text: '' }): number {
  return /^т(?:ыс|\.)/i.test(text) ? 1000 : /^млн/i.test(text) ? 1_000_000 : 1;
}

/** The first currency that a text names; behind "у.е." stands what is meant. */
export function currencyIn(text: string): WrittenCurrency | undefined {
  return currenciesIn(text)[0];
}

function currenciesIn(text: string): (WrittenCurrency & { index: number })[] {
  const found = [...text.toLowerCase().matchAll(CURRENCIES)].flatMap((match) => {
    const [all, ...words] = match;
    const { index } = match;
    if (/^Евро\s[А-ЯЁ][а-яё]/.test(text.slice(index, index + 7))) return []; // "Евро Холод"
    const [currency] = CURRENCY_WORDS[words.findIndex((word) => word !== undefined)]!;
    const written = { text: text.slice(index, index + all.length).trim(), index };
    if (currency) return { ...written, currency };
    return /^[a-z]+$/.test(written.text) ? [] : written; // "Silica gel" is no money of Georgia
  });
  return found.map((written, i) => {
    const isOpen = /^у/i.test(written.text);
    const meant = isOpen && found.slice(i + 1).find((other) => 'currency' in other);
    // Roubles are the rate: "1 у.е. = 105 руб."
    return meant && meant.currency !== 'RUB' ? { ...meant, ...written } : written;
  });
}

/** Whether a cell holds nothing but a currency; a "?" may mean anything there. */
export function isCurrency(cell: string): boolean {
  return cell !== '?' && cell.length < 20 && /^\D+$/.test(cell) && currencyIn(cell)?.text === cell;
}

/** Longer texts are read up to here. */
const LONGEST_NOTE = 1000;

const OF_PRICES =
  /(?<!\p{L})(?:цен(?:[аыу]|ам|ах)|(?:прайс|прейск)[\p{L}-]*|стоимость|сумм[аы]|валюта|price(?:s| list)?|preise?|prezz[io]|fiyat\p{L}*|amounts?|quoted|currency)(?!\p{L})/u;
/** Their money and tax are not those of the goods. */
const SERVICES = 'достав|монтаж|наладк|deliver|freight|install';
/** Money behind these words is that of a rate, a payment, a service or an order. */
const OF_OTHERS = new RegExp(
  `${SERVICES}|курс|банк|сч[её]т|оплат|плат[её]ж|аванс|заказ|запрос|(?<!\\p{L})(?:rate|bank|iban|payment|account|order|request)`,
  'u',
);

/** A point before capitals and initials is that of an abbreviation: "incl. VAT", "zzgl. MwSt", "П. Р. Орлов". */
export function sentencesOf(text: string): string[] {
  return text.split(/(?<=[.;!?])\s+(?=\p{Lu}\p{Ll}*(?![\p{L}.]))/u);
}

/**
 * The currency that a text states for the prices below it. It stands beside or behind a word for them ("Прайс USD", "Цены
 * завода в евро", "RMB prices") or apart ("Клапаны, EUR", "EUR, excl. VAT"). A "Менеджер: Р. Иванов" or "Монтаж: EUR 450"
 * states none.
 */
export function currencyStated(text: string): WrittenCurrency | undefined {
  const stated = sentencesOf(text.slice(0, LONGEST_NOTE)).flatMap((sentence) => {
    const key = sentence.toLowerCase();
    const named = currenciesIn(sentence);
    return named.filter(({ index, text: written }) => {
      const parts = key.slice(0, index).split(OF_PRICES);
      const before = parts.at(-1)!;
      const after = key.slice(index + written.length);
      if (OF_OTHERS.test(before)) return false;
      const isBehind =
        parts.length > 1 && /(?:[,(:—–]\s*|\s-\s|^\s?(?:are |is )?|(?<!\p{L})(?:в|in)\s)$/u.test(before);
      const isApart =
        /(?:^|[,(])\s*(?:(?:в|in)\s)?$/.test(before) && /^\s*(?:[,;.)]|$|(?:[сc]|без)\s)/.test(after);
      return isBehind || /^\s(?:цен|price)/.test(after) || (isApart && named.length === 1);
    });
  });
  // "Импорт — в евро, остальное — в рублях" leaves each price open, "в евро, в рублях по курсу ЦБ" does not.
  const isEither = !isOfRate(text) && new Set(stated.map(({ currency }) => currency)).size > 1;
  return isEither ? undefined : stated[0];
}

export function isOfRate(text: string): boolean {
  return /курс|(?<!\p{L})rate/iu.test(text);
}

/** "При курсе до 105 руб./евро", "если курс изменится": prices that a rate may move are in roubles. */
const MOVED_BY_RATE = /(?<!\p{L})(?:при|если|измен|рост|колеб|нестаб|привяз|завис)/iu;

/**
 * Whether a sentence lets prices that name no currency look like others than those they were `taken` in. What is paid "в
 * рублях по курсу ЦБ" has its price in another one.
 */
export function isOfOtherMoney(text: string, taken: ReadonlySet<PriceCurrency>): boolean {
  const note = text.slice(0, LONGEST_NOTE);
  const isPaid = /оплат|плат[её]ж|сч[её]т|payment/i.test(note);
  if (isOfRate(note)) {
    if (isPaid) return taken.has('RUB');
    if (!taken.has('RUB') || MOVED_BY_RATE.test(note)) return false;
  }
  return currenciesIn(note).some(
    ({ currency }) => !(currency && taken.has(currency)) && !(isPaid && currency === 'RUB'),
  );
}

// ---------------------------------------------------------------- VAT

/** What stands right before the tax. An "с" may be the Latin letter of the same key. */
const BESIDE_VAT =
  /(?<!\p{L})(?:(?<without>без|б\/|ex|without|net of|netto di|ohne)|[сc]|with)(?: уч\p{L}*\.?)?[\s/]*(?:\d+\s?% )?ндс/u;
/** "НДС в стоимость не включён", "Цена + НДС" */
const ADDED_VAT =
  /\+|(?<!\p{L})(?:(?:нет?|not|plus|плюс)(?!\p{L})|сверх|дополн|добавля|added|e[xs][ck]l|zzgl|hariç|değil)/u;
/** "Цены включают НДС", "НДС в том числе" */
const INCLUDED_VAT = /(?<!\p{L})(?:вкл|вход|уче?т|в том числе|в цен|in[ck]l|dahil)/u;
/** "Работаем с НДС и без НДС" */
const EITHER_WAY = /ндс(?:\s*\/\s*|\s(?:и|или)\s)(?:[сc]|без)\s/;

/** The tax in a sum: "в т.ч. НДС". */
export const TAX_WITHIN = /^в\s?(?:т\.?\s?ч|том числе)/i;

/** Whether a text says that the tax is in the prices; nothing when it says neither. */
export function vatIn(text: string): boolean | undefined {
  const key = taxKey(text);
  if (EITHER_WAY.test(key)) return undefined;
  const beside = BESIDE_VAT.exec(key);
  if (beside) return !beside.groups!.without;
  const said = key.split(/[,;]/).find((part) => part.includes('ндс')) ?? '';
  return ADDED_VAT.test(said) ? false : INCLUDED_VAT.test(said) || undefined;
}

/** Behind these words stands the tax of a service or of one amount: "Минимальный заказ 30 000 руб. с НДС". */
const OTHER_TAX = new RegExp(`${SERVICES}|\\d\\s?${CURRENCY.source}`, 'u');

/** What a sentence says of the tax in the prices. */
export function vatStated(sentence: string): boolean | undefined {
  const key = taxKey(sentence);
  const before = key.slice(0, key.indexOf('ндс')).split(OF_PRICES).at(-1)!;
  return OTHER_TAX.test(before) ? undefined : vatIn(sentence);
}

export function namesTax(text: string): boolean {
  return /(?<!\p{L})ндс(?!\p{L})/u.test(taxKey(text));
}

const TAX_NAMES =
  /(?<!\p{L})(?:vat|tax|mwst|iva|kdv|налог\p{L}* (?:на добавленную стоимость|\(?ндс\)?))(?!\p{L})/gu;
/** "P.IVA 01234567890", "VAT No. …" */
const NUMBER_OF_FIRM = /(?:p\.\s?|partita\s)iva|(?:vat|tax)\s(?:id|no|num|reg)/g;

/** A text with one name for the tax, "ндс", and without what is short for "в том числе". */
function taxKey(text: string): string {
  return searchKey(text)
    .replace(/\s+/g, ' ')
    .replace(/в\s?т\.?\s?ч\.?/g, 'в том числе')
    .replace(NUMBER_OF_FIRM, '')
    .replace(TAX_NAMES, 'ндс');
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
