// Where the price of an estimate line can come from: what its cell offers, and the words for what is in force. All
// sums here are with VAT.
import { memoByRef } from '../memo.ts';
import type { CostSettings, PriceChoice } from '../records.ts';
import { money } from '../text/numbers.ts';
import { articleKey } from '../text/words.ts';
import { articleTitle, findItem } from './articleNames.ts';
import { itemNetPrice, type PricedLine } from './cost.ts';
import type { EstimateLine } from './line.ts';
import type { PriceBook, PriceItem } from './priceBook.ts';
import { matchPriceItems } from './priceMatches.ts';
import { unitsIn } from './units.ts';

export interface PriceOption {
  /** Unique in the list. */
  id: string;
  title: string;
  /** What picking it stores for the line; nothing leaves the line to the program. */
  choice: PriceChoice | undefined;
  /** The entry is the one in force. */
  isOn: boolean;
}

/** The price is typed: before the first digit nothing is stored for a line without a price. */
export const BY_HAND = 'manual';

/** Least number of characters in a search; a shorter one counts as none. */
const SEARCH_FROM = 2;
const MOST_FOUND = 12;

/** The entries of the cell's list; with a search only the articles that it finds. */
export function priceOptions(
  line: PricedLine,
  choice: PriceChoice | undefined,
  book: PriceBook,
  settings: CostSettings,
  search = '',
): PriceOption[] {
  const article = (item: PriceItem): PriceOption => {
    const { supplier, sku } = item;
    return {
      id: `item|${supplier}|${sku}`,
      title: articleText(item, itemNetPrice(item, supplierOf(item, book), settings), item.unit, settings),
      choice: { supplier, sku },
      isOn: item === line.item,
    };
  };
  // The first of two articles with one number counts: the other could not be chosen.
  const known = (items: PriceItem[]) => items.filter((item) => findItem(item, book) === item);
  if (search.trim().length >= SEARCH_FROM) return known(findItems(search, book.items)).map(article);
  const matches = known(matchPriceItems(line, book.items));
  const chosen = line.item && !matches.includes(line.item) ? [line.item] : [];
  const isIncluded = line.source === 'included';
  const isTyped = !isIncluded && choice?.manualPrice !== undefined;
  return [
    {
      id: 'default',
      title: defaultText(line, settings),
      choice: line.inUnit && {},
      isOn: !isIncluded && !isTyped && !line.item,
    },
    {
      id: BY_HAND,
      title: 'Цена вручную',
      choice: line.defaultCost === undefined ? undefined : { manualPrice: line.defaultCost },
      isOn: isTyped,
    },
    ...(line.group === 'equipment'
      ? [{ id: 'included', title: 'Входит в агрегат', choice: { included: true }, isOn: isIncluded }]
      : []),
    ...[...chosen, ...matches].map(article),
  ];
}

/** The price in force and where it comes from: "Архив ТКП: 1 220 ₽/шт". */
export function priceText(
  line: PricedLine,
  choice: PriceChoice | undefined,
  settings: Pick<CostSettings, 'vatPct'>,
): string {
  if (line.source === 'included') return 'Входит в агрегат';
  if (choice?.manualPrice !== undefined) return `Вручную: ${each(choice.manualPrice, line.unit, settings)}`;
  if (line.item) {
    const unit = unitsIn(line.unit, line.item.unit) === undefined ? line.item.unit : line.unit;
    return articleText(line.item, line.unitCost ?? 0, unit, settings);
  }
  const { supplier, sku } = choice ?? {};
  const gone = sku === undefined ? '' : ` · ${sku} (${supplier}): нет в прайсе`;
  return defaultText(line, settings) + gone;
}

const STATUS_TITLES = { счёт: 'По счёту поставщика', архив: 'Архив ТКП', оценка: 'Оценка' };

function defaultText({ defaultCost, priceStatus, unit }: EstimateLine, settings: Vat): string {
  if (defaultCost === undefined) return '— нет цены —';
  const status = priceStatus ? STATUS_TITLES[priceStatus] : 'По настройкам навеса';
  return `${status}: ${each(defaultCost, unit, settings)}`;
}

function articleText(item: PriceItem, net: number, unit: string, settings: Vat): string {
  return `${articleTitle(item)} · ${each(net, unit, settings)} (${item.supplier})`;
}

type Vat = Pick<CostSettings, 'vatPct'>;

function each(net: number, unit: string, { vatPct }: Vat): string {
  return `${money(net * (1 + vatPct / 100))}/${unit}`;
}

function supplierOf({ supplier }: PriceItem, { suppliers }: PriceBook) {
  return suppliers.find(({ name }) => name === supplier);
}

/** Articles that hold every word of a search somewhere in their name or number. */
function findItems(search: string, items: readonly PriceItem[]): PriceItem[] {
  const words = articleKey(search).split(/\s+/);
  const texts = searchTexts(items);
  const found: PriceItem[] = [];
  for (let i = 0; i < items.length && found.length < MOST_FOUND; i++) {
    if (words.every((word) => texts[i]!.includes(word))) found.push(items[i]!);
  }
  return found;
}

const searchTexts = memoByRef((items: readonly PriceItem[]) =>
  items.map(({ name, sku }) => articleKey(`${name} ${sku}`)),
);
