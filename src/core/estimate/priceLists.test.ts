import { describe, expect, it } from 'vitest';
import { parsePrice, parsePriceList } from './priceLists.ts';

it.each([
  ['2 000,5 руб', 2000.5],
  ['12 500,00 руб.', 12_500],
  ['3,150.00', 3150],
  ['1.250,00 ₽', 1250],
  ['1.234,5', 1234.5],
  ['12.500', 12.5],
  ['€ 99', 99],
  ['по запросу', undefined],
  ['', undefined],
])('%s is %s', (text, value) => {
  expect(parsePrice(text)).toBe(value);
});

describe('a price list', () => {
  it('is read below its titles', () => {
    const text = [
      '\uFEFFПрайс;;;;',
      'с 1 января;;;;',
      'Артикул;Наименование товара;Ед. изм.;Цена, руб.;Валюта',
      'T12;Труба 1/2";м;120;руб.',
      ';Труба 3/8";;90;',
      ';Раздел;;;',
      ';;;;',
      'V1;Клапан;шт;4 000,50;EUR',
    ].join('\r\n');
    const { items, skipped, columns } = parsePriceList(text, 'Медь', 'USD');
    expect(items).toEqual([
      { supplier: 'Медь', sku: 'T12', name: 'Труба 1/2"', unit: 'м', price: 120, currency: 'RUB' },
      { supplier: 'Медь', sku: 'Труба 3/8"', name: 'Труба 3/8"', unit: 'шт', price: 90, currency: 'USD' },
      { supplier: 'Медь', sku: 'V1', name: 'Клапан', unit: 'шт', price: 4000.5, currency: 'EUR' },
    ]);
    expect(skipped).toBe(1);
    expect(columns).toBe(
      'наименование: «Наименование товара», цена: «Цена, руб.», артикул: «Артикул», валюта: «Валюта»',
    );
  });

  it.each([
    { header: 'Код товара;Наименование товара;Цена', name: 1, price: 2, sku: 0 },
    { header: 'Код;Номенклатура;Цена', name: 1, price: 2, sku: 0 },
    { header: 'Номенклатура.Код;Номенклатура;Вид цены;Цена', name: 1, price: 3, sku: 0 },
    { header: 'Дата цены;Валюта цены;Цена за ед.;Артикул товара;Товар', name: 4, price: 2, sku: 3 },
    { header: 'Скидка, процентов;Описание;Название;Стоимость', name: 2, price: 3 },
    { header: 'Цена товара;Товар, артикул', name: 1, price: 0 },
    { header: 'Part number;Part name;Unit price', name: 1, price: 2, sku: 0 },
    { header: 'Товар;Цена в валюте', name: 0, price: 1 },
    { header: 'Цены на товары;;\nКод;Товар;Цена', name: 1, price: 2, sku: 0 },
    { header: 'Название фирмы;Цены с НДС;\nКод;Товар;Цена', name: 1, price: 2, sku: 0 },
  ])('under $header', ({ header, name, price, sku = name }) => {
    // Each cell says where it stands: column 2 has the price 3.
    const { items } = parsePriceList(`${header}\n1;2;3;4;5`, 'Медь');
    expect(items).toMatchObject([{ name: `${name + 1}`, price: price + 1, sku: `${sku + 1}` }]);
  });

  it.each(['Код товара;Цена', 'Цены на товары;', 'Товар;Дата цены'])('under %s is refused', (header) => {
    expect(() => parsePriceList(`${header}\n1;2`, 'Медь')).toThrow('Не нашёл строку заголовков');
  });

  it('with an endless word in its head is read at once', () => {
    const begin = performance.now();
    parsePriceList(`${'номенклатурн'.repeat(30_000)};Цена\n1;2`, 'Медь');
    expect(performance.now() - begin).toBeLessThan(5000); // 38 s, when the patterns got all of it
  });

  it('without names or prices is refused', () => {
    expect(() => parsePriceList('a;b\n1;2', 'Медь')).toThrow(
      'Не нашёл строку заголовков: нужны столбцы с наименованием и ценой.',
    );
    expect(parsePriceList('Название;Стоимость\nТруба;5', 'Медь').columns).toMatch(
      /артикула нет, валюта RUB$/,
    );
  });
});
