import { articleTitle, findItem, type SkippedRow } from '../../../core/estimate/articleNames.ts';
import { DEFAULT_COST_SETTINGS, itemNetPrice } from '../../../core/estimate/cost.ts';
import {
  CURRENCIES,
  mergeSupplierPrices,
  type PriceCurrency,
  type PriceItem,
  type Supplier,
} from '../../../core/estimate/priceBook.ts';
import { parsePriceList } from '../../../core/estimate/priceLists.ts';
import { encodingOf } from '../../../core/text/encoding.ts';
import { num } from '../../../core/text/numbers.ts';
import { CURRENCY_SIGN } from '../../../core/text/region.ts';
import { plural } from '../../../core/text/words.ts';
import { pricesOfToday, savePriceBook } from '../../company/prices.ts';
import { errorText } from '../../kit/useRequest.ts';

export interface LoadReport {
  kind: 'ok' | 'warn' | 'error';
  text: string;
}

/**
 * Reads a supplier's price list into the firm's price book, in place of his former one, and tells how that went.
 * Without a name the supplier is called like the file; `currency` is that of lists which name none.
 */
export async function loadPriceList(
  file: Pick<File, 'name' | 'arrayBuffer'>,
  typedName: string,
  currency: PriceCurrency,
  now = new Date(),
): Promise<LoadReport> {
  try {
    if (/\.xlsx?$/i.test(file.name)) throw new Error(NO_SPREADSHEETS);
    const name = typedName.trim() || file.name.replace(/\.[^.]*$/, '');
    const bytes = new Uint8Array(await file.arrayBuffer());
    const list = parsePriceList(new TextDecoder(encodingOf(bytes)).decode(bytes), name, currency);
    const { items, skipped, columns, withVat, unknownCurrencies, otherMoney, sameTitle, unclearTax } = list;
    if (items.length === 0) throw new Error('В файле не найдено ни одной позиции с ценой.');
    const { book } = pricesOfToday();
    const former = book.suppliers.find((one) => one.name === name);
    const formerCurrencies = currenciesOf(book.items.filter((item) => item.supplier === name));
    const currencies = currenciesOf(items);
    const supplier = {
      name,
      discountPct: former?.discountPct ?? 0,
      pricesWithVat: withVat ?? former?.pricesWithVat ?? false,
      loadedAt: now.toISOString(),
      items: items.length,
    };
    const trouble = savePriceBook(mergeSupplierPrices(book, supplier, items));
    const without = skipped.length > 0 ? `, пропущено строк без цены: ${skipped.length}` : '';
    const older = former ? undefined : olderList(items, book.items);
    const doubts = [
      older &&
        `Больше половины этих позиций есть и в прайсе «${older}». Если это его новый прайс, удалите «${name}» и загрузите файл под именем «${older}»: выбранное из него осталось при прежних ценах.`,
      former &&
        currencies !== formerCurrencies &&
        `Цены теперь в ${currencies}, прежние были в ${formerCurrencies}: ${CHOOSE_CURRENCY}.`,
      unknownCurrencies.length > 0 &&
        `Курса для «${unknownCurrencies.join('», «')}» нет, эти цены взяты в ${currency}: ${CHOOSE_CURRENCY} или пересчитайте цены в файле.`,
      otherMoney &&
        `В прайсе сказано «${shortened(otherMoney)}», а цены без валюты взяты в ${currency}: ${CHOOSE_CURRENCY}.`,
      sameTitle &&
        `Столбцов «${sameTitle}» несколько, взят первый, в ${currency}: если это не он, переименуйте его в файле и загрузите файл снова.`,
      unclearTax &&
        `В прайсе сказано «${shortened(unclearTax)}», но не ясно, входит ли НДС в цены: они считаются ${supplier.pricesWithVat ? 'с НДС' : 'без НДС'}, это меняет галочка «Цены с НДС» в таблице выше.`,
      trouble,
    ].filter(Boolean);
    const text = [
      `«${name}»: ${loadedText(items.length)}${without}. Столбцы — ${columns}. ${examplesText(items)}`,
      former && formerText(former, supplier),
      ...doubts,
      skippedText(skipped),
    ];
    return { kind: doubts.length > 0 ? 'warn' : 'ok', text: text.filter(Boolean).join(' ') };
  } catch (error) {
    return { kind: 'error', text: `Не удалось загрузить прайс: ${errorText(error)}` };
  }
}

const CHOOSE_CURRENCY =
  'если это не так, выберите другую в поле «Валюта, если в прайсе нет столбца» и загрузите файл снова';

/** Enough of a note to find it in the file. */
function shortened(text: string): string {
  return text.length > 90 ? `${text.slice(0, 80).trimEnd()}…` : text;
}

const NO_SPREADSHEETS =
  'Это файл Excel. Откройте его в Excel и сохраните как «CSV UTF-8 (разделитель — запятая)», затем загрузите CSV.';

function loadedText(count: number): string {
  const loaded = plural(count, 'загружена', 'загружено', 'загружено');
  return `${loaded} ${count} ${plural(count, 'позиция', 'позиции', 'позиций')}`;
}

/** The cheapest and the dearest article: a wrong column, currency or decimal sign shows there first. */
function examplesText(items: readonly PriceItem[]): string {
  const rouble = (item: PriceItem) => itemNetPrice(item, undefined, DEFAULT_COST_SETTINGS);
  const sorted = items.toSorted((a, b) => rouble(a) - rouble(b));
  const examples = [...new Set([sorted[0]!, sorted.at(-1)!])].map((item) => {
    const price = `${num(item.price, 2)} ${SIGNS[item.currency]}`;
    return `«${articleTitle(item)}» — ${price} за ${item.unit.replace(/\.$/, '')}`;
  });
  return `Например: ${examples.join('; ')}.`;
}

const SIGNS = { ...CURRENCY_SIGN, CNY: '¥' };

/** The supplier who has most of these articles already: files are often called by their month. */
function olderList(items: PriceItem[], known: readonly PriceItem[]): string | undefined {
  const listed = { suppliers: [], items };
  const { supplier } = items[0]!;
  const same = known.filter(({ sku, name }) => {
    const found = findItem({ supplier, sku }, listed);
    return found && (sku === name || found.name.startsWith(name)); // two suppliers may both have a number "12"
  });
  const bySupplier = [...Map.groupBy(same, (item) => item.supplier)];
  return bySupplier.findLast(([, shared]) => shared.length > items.length / 2)?.[0];
}

function currenciesOf(items: readonly PriceItem[]): string {
  return CURRENCIES.filter((one) => items.some(({ currency }) => currency === one)).join(' и ');
}

/** What has changed for a supplier who had a list before. */
function formerText(former: Supplier, { name, pricesWithVat }: Supplier): string {
  const tax = `Цены теперь считаются ${pricesWithVat ? 'с НДС' : 'без НДС'}: так сказано в прайсе.`;
  return (
    `Прежний прайс «${name}» (${former.items} поз.) заменён: другой лист того же файла загружайте под другим именем.` +
    (pricesWithVat === former.pricesWithVat ? '' : ` ${tax}`)
  );
}

const NAMED_SKIPPED = 10;

/** The skipped rows by their reasons. */
function skippedText(skipped: readonly SkippedRow[]): string {
  if (skipped.length === 0) return '';
  const byReason = Map.groupBy(skipped.slice(0, NAMED_SKIPPED), ({ why }) => why);
  const named = [...byReason].map(([why, rows]) => `${rows.map(({ name }) => name).join(', ')} — ${why}`);
  const more = skipped.length - NAMED_SKIPPED;
  return `Пропущены: ${named.join('; ')}${more > 0 ? `; ещё ${more}` : ''}.`;
}
