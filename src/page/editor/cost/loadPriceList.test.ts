import { beforeEach, expect, it } from 'vitest';
import { inBrowser } from '../../../../tools/testing/inBrowser.ts';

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
      '«Север.2026»: загружена 1 позиция, пропущено строк без цены: 1. ' +
      'Столбцы — наименование: «Наименование», цена: «Цена», артикул: «Артикул», валюта EUR. ' +
      'Например: «Вентиль · 1» — 100 € за шт. Пропущены: Фильтр — нет цены.',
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

it('replaces the former list of a supplier, keeps his terms and says so', async () => {
  await loadPriceList(file('a.csv'), 'Север', 'RUB', NOW);
  const { suppliers, items } = prices.loadPriceBook();
  prices.savePriceBook({ suppliers: [{ ...suppliers[0]!, discountPct: 7, pricesWithVat: true }], items });
  const { text } = await loadPriceList(file('b.csv', CSV.replace('100', '200')), 'Север', 'RUB', NOW);
  expect(text).toContain(' Прежний прайс «Север» (1 поз.) заменён: ');
  expect(prices.loadPriceBook()).toMatchObject({
    suppliers: [{ name: 'Север', discountPct: 7, pricesWithVat: true }],
    items: [{ price: 200 }],
  });
  // What the new list says of the tax counts more than the former setting.
  const plain = await loadPriceList(file('c.csv', CSV.replace('Цена', 'Цена без НДС')), 'Север', 'RUB', NOW);
  expect(plain.text).toContain('Цены теперь считаются без НДС');
  expect(prices.loadPriceBook().suppliers[0]).toMatchObject({ discountPct: 7, pricesWithVat: false });
});

it('tells that a list looks like a newer one of another supplier', async () => {
  await loadPriceList(file('Прайс январь.csv'), '', 'RUB', NOW);
  expect(
    await loadPriceList(file('Прайс март.csv', CSV.replace('100', '120')), '', 'RUB', NOW),
  ).toMatchObject({
    kind: 'warn',
    text: expect.stringContaining('есть и в прайсе «Прайс январь»'),
  });
});

it('shows the cheapest and the dearest article, whatever their currencies', async () => {
  const list = 'Товар;Цена;Ед.\nКлапан;100 EUR;шт.\nВинт;600 руб.;кг\nЩит;7000 руб.;шт\n';
  const { text } = await loadPriceList(file('a.csv', list), '', 'RUB', NOW);
  expect(text).toContain('Например: «Винт» — 600 ₽ за кг; «Клапан» — 100 € за шт.');
});

it('tells when a renewed list has other currencies', async () => {
  await loadPriceList(file('a.csv'), 'Север', 'EUR', NOW);
  expect(await loadPriceList(file('b.csv'), 'Север', 'RUB', NOW)).toMatchObject({
    kind: 'warn',
    text: expect.stringContaining('Цены теперь в RUB, прежние были в EUR'),
  });
});

it('tells of a currency without a rate', async () => {
  const report = await loadPriceList(file('a.csv', CSV.replace('100', '100 у.е.')), 'Север', 'USD', NOW);
  expect(report).toMatchObject({
    kind: 'warn',
    text: expect.stringContaining('Курса для «у.е.» нет, эти цены взяты в USD'),
  });
});

it('tells of another currency and of the tax where the list leaves them open', async () => {
  const rated = CSV.replace('Север', 'Счета в рублях по курсу ЦБ, НДС по ставке');
  const { kind, text } = await loadPriceList(file('a.csv', rated), '', 'RUB', NOW);
  expect(kind).toBe('warn');
  expect(text).toContain('«Счета в рублях по курсу ЦБ, НДС по ставке», а цены без валюты взяты в RUB');
  expect(text).toContain('не ясно, входит ли НДС в цены: они считаются без НДС');
  expect((await loadPriceList(file('a.csv', rated), '', 'EUR', NOW)).text).not.toContain('взяты в');
});

it('reads the "Текст Юникод" of a spreadsheet', async () => {
  const text = Buffer.from(`\uFEFF${CSV.replaceAll(';', '\t')}`, 'utf16le');
  await loadPriceList(file('Юникод.txt', text), '', 'RUB', NOW);
  expect(prices.loadPriceBook().items).toMatchObject([{ sku: '1', name: 'Вентиль', price: 100 }]);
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
