import { describe, expect, it } from 'vitest';
import { type PriceList, parsePriceList } from './priceLists.ts';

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
      { supplier: 'Медь', sku: 'Труба 3/8"', name: 'Труба 3/8"', unit: 'шт', price: 90, currency: 'RUB' },
      { supplier: 'Медь', sku: 'V1', name: 'Клапан', unit: 'шт', price: 4000.5, currency: 'EUR' },
    ]);
    expect(skipped).toEqual([{ name: 'Раздел', why: 'нет цены' }]);
    expect(columns).toBe(
      'наименование: «Наименование товара», цена: «Цена, руб.», артикул: «Артикул», валюта: «Валюта»',
    );
  });

  it.each<[about: string, text: string, articles: string[], says?: Partial<PriceList>]>([
    [
      'the currency of the title',
      'Артикул;Наименование;Цена, EUR\nA;Вентиль;1890',
      ['A Вентиль 1890 EUR'],
      { columns: 'наименование: «Наименование», цена: «Цена, EUR», артикул: «Артикул», валюта EUR' },
    ],
    [
      'the currency of a cell before that of its column, and that before the title',
      'Код;Товар;Цена, €;Валюта\nA;Вентиль;1 890,00 $;руб.\nB;Фильтр;5;юани\nC;Клапан;7;',
      ['A Вентиль 1890 USD', 'B Фильтр 5 CNY', 'C Клапан 7 EUR'],
    ],
    [
      'roubles at the rate of the euro, and a name with "евро" in it',
      'Товар;Цена в рублях по курсу евро\nЕвровинт;5',
      ['Евровинт Евровинт 5 RUB'],
    ],
    ['a currency above the table', 'Цены в евро\n\nТовар;Цена\nВинт;5', ['Винт Винт 5 EUR']],
    [
      'currencies without a rate',
      'Товар;Цена;Валюта\nВинт;5 у.е.;\nГайка;7;RMB',
      ['Винт Винт 5 RUB', 'Гайка Гайка 7 RUB'],
      { unknownCurrencies: ['у.е.', 'RMB'] },
    ],
    [
      'the tax above the table',
      'Все цены с НДС 22 %\nТовар;Цена\nВинт;5',
      ['Винт Винт 5 RUB'],
      { withVat: true },
    ],
    [
      'a second header row',
      'Артикул;Наименование;Цена;\n;;без НДС, EUR;с НДС\nA;Вентиль;100;122',
      ['A Вентиль 100 EUR'],
      { withVat: false, skipped: [] },
    ],
    [
      'names and prices in two header rows',
      ';;Цена, руб.\nКод;Наименование;опт\nA;Вентиль;5',
      ['A Вентиль 5 RUB'],
    ],
    [
      'more commas in the names than columns',
      'Код;Наименование;Цена\nA;Труба, медь, 12, мягкая, бухта;120,5\nB;Труба, медь, 15, мягкая;150',
      ['A Труба, медь, 12, мягкая, бухта 120.5 RUB', 'B Труба, медь, 15, мягкая 150 RUB'],
    ],
    ['tabs and commas', 'Код\tТовар\tЦена\nA\t"Труба, 12, м"\t"1,250.00"', ['A Труба, 12, м 1250 RUB']],
    [
      'numbers that several names share',
      'Артикул;Товар;Цена\n4,60711E+12;Винт;1\n4,60711E+12;Гайка;2\n-;Шайба;3\nб/н;Болт;4\n7;Ось;5\n7;Вал;6\n8;Паз;7',
      [
        ...['Винт Винт 1 RUB', 'Гайка Гайка 2 RUB', 'Шайба Шайба 3 RUB', 'Болт Болт 4 RUB'],
        ...['Ось Ось 5 RUB', 'Вал Вал 6 RUB', '8 Паз 7 RUB'],
      ],
    ],
    ['thousands with points', 'Товар;Цена\nА;250.000\nБ;1.250.000', ['А А 250000 RUB', 'Б Б 1250000 RUB']],
    ['thousands beside hundreds', 'Товар;Цена\nА;1.250\nБ;980', ['А А 1250 RUB', 'Б Б 980 RUB']],
    ['three decimals everywhere', 'Товар;Цена\nА;1.250\nБ;980.000', ['А А 1.25 RUB', 'Б Б 980 RUB']],
    ['thousands of roubles', 'Товар;Цена, тыс. руб.\nАгрегат;1 250,5', ['Агрегат Агрегат 1250500 RUB']],
    ['thousands with commas', 'Товар;Цена\nА;"1,250"\nБ;980.50', ['А А 1250 RUB', 'Б Б 980.5 RUB']],
    [
      'what is no price',
      'Код;Товар;Цена\nA;Винт;от 5\nB;Гайка;по запросу\nC;Болт;\nD;;7\nКрепёж;;\nE;Ось;3 150 р./шт',
      ['E Ось 3150 RUB'],
      {
        skipped: [
          { name: 'Винт', why: '«от 5»' },
          { name: 'Гайка', why: '«по запросу»' },
          { name: 'Болт', why: 'нет цены' },
          { name: 'D', why: 'нет наименования' },
          { name: 'Крепёж', why: 'нет наименования' },
        ],
      },
    ],
  ])('gives its articles: %s', (_, text, articles, says = {}) => {
    const list = parsePriceList(text, 'Медь');
    expect(list.items.map(({ sku, name, price, currency }) => `${sku} ${name} ${price} ${currency}`)).toEqual(
      articles,
    );
    expect(list).toMatchObject(says);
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
