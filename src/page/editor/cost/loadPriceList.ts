import { mergeSupplierPrices, type PriceCurrency } from '../../../core/estimate/priceBook.ts';
import { parsePriceList } from '../../../core/estimate/priceLists.ts';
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
    const list = parsePriceList(textOf(await file.arrayBuffer()), name, currency);
    const { items, skipped, columns, withVat } = list;
    if (items.length === 0) throw new Error('В файле не найдено ни одной позиции с ценой.');
    const { book } = pricesOfToday();
    const { discountPct = 0, pricesWithVat = withVat } =
      book.suppliers.find((supplier) => supplier.name === name) ?? {};
    const supplier = {
      name,
      discountPct,
      pricesWithVat,
      loadedAt: now.toISOString(),
      items: items.length,
    };
    const trouble = savePriceBook(mergeSupplierPrices(book, supplier, items));
    const without = skipped > 0 ? `, пропущено строк без цены: ${skipped}` : '';
    const text = `«${name}»: загружено ${items.length} позиций${without}. Столбцы — ${columns}.`;
    return trouble ? { kind: 'warn', text: `${text} ${trouble}` } : { kind: 'ok', text };
  } catch (error) {
    return { kind: 'error', text: `Не удалось загрузить прайс: ${errorText(error)}` };
  }
}

const NO_SPREADSHEETS =
  'Это файл Excel. Откройте его в Excel и сохраните как «CSV UTF-8 (разделитель — запятая)», затем загрузите CSV.';

/** Older spreadsheets write the letters of Windows. */
function textOf(bytes: ArrayBuffer): string {
  const text = new TextDecoder().decode(bytes);
  return text.includes('\uFFFD') ? new TextDecoder('windows-1251').decode(bytes) : text;
}
