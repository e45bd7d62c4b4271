// The estimate as a table for a spreadsheet.
import { rounded } from '../text/numbers.ts';
import { type Estimate, GROUP_TITLES, type PricedLine, withRatesNote } from './cost.ts';
import { vatWords } from './vat.ts';
import type { EstimateWork } from './works.ts';

/** Spreadsheets know by it that the text is UTF-8. */
const BYTE_ORDER_MARK = '\uFEFF';

/** The estimate as a CSV file. With `vatPct` all sums are with VAT. */
export function estimateCsv(estimate: Estimate, vatPct = 0): string {
  const factor = 1 + vatPct / 100;
  const vatLabel = vatWords(vatPct);
  const money = (value: number | undefined) => (value === undefined ? '' : rounded(value * factor, 2));
  const lineRow = (line: PricedLine) => [
    quoted(GROUP_TITLES[line.group]),
    quoted(line.title),
    quoted(line.spec),
    quoted(line.chamber ?? ''),
    rounded(line.qty, 2),
    line.unit,
    money(line.unitCost),
    money(line.cost),
    money(line.sale),
    quoted(sourceText(line)),
    quoted(line.item?.sku ?? ''),
  ];
  const workRow = ({ title, note, cost, sale }: EstimateWork) => [
    quoted('Работы'),
    quoted(title),
    inQuotes(vatPct ? withRatesNote(note) : note),
    quoted(''),
    '1',
    'усл.',
    money(cost),
    money(cost),
    money(sale),
    quoted(''),
    quoted(''),
  ];
  const sumRow = (title: string, cost: string, sale: string) => [
    quoted(title),
    '',
    '',
    '',
    '',
    '',
    '',
    cost,
    sale,
    '',
    '',
  ];
  const { lines, works, costTotal, saleNet, vat } = estimate;
  const rows = [
    [
      'Группа',
      'Позиция',
      'Требование',
      'Камера',
      'Кол-во',
      'Ед.',
      `Цена закупки ${vatLabel}, ₽`,
      `Сумма закупки ${vatLabel}, ₽`,
      `Цена для заказчика ${vatLabel}, ₽`,
      'Поставщик',
      'Артикул',
    ],
    ...lines.map(lineRow),
    ...works.map(workRow),
    sumRow(`Итого ${vatLabel}`, money(costTotal), money(saleNet)),
    ...(vatPct ? [sumRow('в т. ч. НДС', rounded(costTotal * (factor - 1), 2), rounded(vat, 2))] : []),
  ];
  return BYTE_ORDER_MARK + rows.map((row) => row.join(';')).join('\r\n');
}

function sourceText({ source, item, priceStatus }: PricedLine): string {
  switch (source) {
    case 'price':
      return item?.supplier ?? '';
    case 'manual':
      return 'вручную';
    case 'included':
      return 'в составе агрегата';
    case 'none':
      return 'нет цены';
    case 'archive':
      return { счёт: 'по счёту поставщика', архив: 'архив ТКП', оценка: 'оценка' }[priceStatus ?? 'оценка'];
  }
}

/** A text from outside must not become a formula of the spreadsheet. */
function quoted(text: string): string {
  return inQuotes(/^[=+\-@\t\r\n]/.test(text) ? `'${text}` : text);
}

function inQuotes(text: string): string {
  return `"${text.replaceAll('"', '""')}"`;
}
