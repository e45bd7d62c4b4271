import { beforeEach, expect, it } from 'vitest';
import { inBrowser } from '../../../../tools/inBrowser.ts';

const CSV = 'Север\nАртикул;Наименование;Цена\n1;Вентиль;100\n2;Фильтр;\n';
/** In the older encoding of Windows a Russian letter is one byte. */
const WINDOWS = Buffer.from(
  [...CSV].map((letter) => (letter > '~' ? letter.charCodeAt(0) - 0x350 : letter.charCodeAt(0))),
);

let loadPriceList: typeof import('./loadPriceList.ts').loadPriceList;
let prices: typeof import('../../company/prices.ts');

beforeEach(async () => {
  inBrowser('http://127.0.0.1');
  prices = await import('../../company/prices.ts');
  ({ loadPriceList } = await import('./loadPriceList.ts'));
});

const file = (name: string, text: string | Buffer = CSV) => new File([text as BlobPart], name);
const NOW = new Date('2026-12-31T09:00:00Z');

it('reads the letters of Windows and calls the supplier like the file', async () => {
  expect(await loadPriceList(file('Север.2026.csv', WINDOWS), ' ', 'EUR', NOW)).toEqual({
    kind: 'ok',
    text:
      '«Север.2026»: загружено 1 позиций, пропущено строк без цены: 1. ' +
      'Столбцы — наименование: «Наименование», цена: «Цена», артикул: «Артикул», валюта EUR.',
  });
  expect(prices.loadPriceBook()).toEqual({
    suppliers: [
      {
        name: 'Север.2026',
        discountPct: 0,
        pricesWithVat: false,
        loadedAt: '2026-12-31T09:00:00.000Z',
        items: 1,
      },
    ],
    items: [{ supplier: 'Север.2026', sku: '1', name: 'Вентиль', unit: 'шт', price: 100, currency: 'EUR' }],
  });
});

it('replaces the former list of a supplier and keeps his terms', async () => {
  await loadPriceList(file('a.csv'), 'Север', 'RUB', NOW);
  const { suppliers, items } = prices.loadPriceBook();
  prices.savePriceBook({ suppliers: [{ ...suppliers[0]!, discountPct: 7, pricesWithVat: true }], items });
  await loadPriceList(file('b.csv', CSV.replace('100', '200')), 'Север', 'RUB', NOW);
  expect(prices.loadPriceBook()).toMatchObject({
    suppliers: [{ name: 'Север', discountPct: 7, pricesWithVat: true }],
    items: [{ price: 200 }],
  });
});

it.each([
  ['Цена', false],
  ['Цена без НДС, руб.', false],
  ['Цена, руб. с НДС', true],
  ['Стоимость (вкл. НДС)', true],
])('reads from the title "%s" whether the tax is in the prices', async (title, pricesWithVat) => {
  await loadPriceList(file('a.csv', CSV.replace('Цена', title)), 'Север', 'RUB', NOW);
  expect(prices.loadPriceBook()).toMatchObject({ suppliers: [{ pricesWithVat }] });
});

it.each([
  ['прайс.XLSX', CSV, 'Это файл Excel.'],
  ['a.csv', 'Наименование;Цена\nВентиль;\n', 'В файле не найдено ни одной позиции с ценой.'],
  ['a.csv', 'Вентиль;100\n', 'Не нашёл строку заголовков'],
])('changes nothing for a file without prices: %s', async (name, text, why) => {
  expect(await loadPriceList(file(name, text), '', 'RUB', NOW)).toMatchObject({
    kind: 'error',
    text: expect.stringContaining(`Не удалось загрузить прайс: ${why}`),
  });
  expect(prices.loadPriceBook().suppliers).toEqual([]);
});
