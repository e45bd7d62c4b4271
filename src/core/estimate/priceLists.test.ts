import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { describe, expect, it } from 'vitest';
import { NAME_JOINT } from './articleNames.ts';
import { type PriceList, parsePriceList } from './priceLists.ts';

// Each sample is a list as suppliers send them, and below "=>" all that the program makes of it. A sample without that fails
// and shows it.
const SAMPLES = readFileSync(join(import.meta.dirname, 'priceListSamples.txt'), 'utf8')
  .trimEnd()
  .split(/\n\n(?=# )/)
  .map((sample) => /^# (?<about>[^\n]*)\n(?<list>.*?)(?:\n=> (?<read>.*))?$/s.exec(sample)!.groups!);

it.each(SAMPLES)('reads $about', ({ list, read }) => {
  const { columns, withVat, items, skipped, ...open } = parsePriceList(list!, 'Север');
  const tax = withVat === undefined ? '' : `, ${withVat ? 'с' : 'без'} НДС`;
  const found = [
    columns + tax,
    ...items.map(({ sku, name, price, currency, unit }) => {
      return `${sku === name ? '' : `${sku}: `}${name} — ${price} ${currency}/${unit}`;
    }),
    ...skipped.map(({ name, why }) => `нет: ${name} — ${why}`),
    ...[open.otherMoney, open.sameTitle, open.unclearTax].flatMap((text) => (text ? `неясно: ${text}` : [])),
  ];
  expect(found).toEqual(read?.split('\n'));
});

it.each([
  ['Итого: 358000, Сумма НДС: 64557', true],
  ['Итого: 358000, Доставка: 15000, Всего с НДС: 373000', true],
  ['Итого: 358000, Скидка: 17900, Итого со скидкой, с НДС: 340100', true],
  ['Итого: 358000, Итого с НДС 22 %: 436760', false],
  ['Итого: 358000, Доставка: 15000, НДС 22 %: 82060, Всего к оплате: 455060', false],
  ['Итого: 358000, Скидка: 35800, К оплате: 322200, НДС 22 %: 70884, Всего: 393084', false],
  ['Итого: 358000, Скидка 10 %, К оплате: 322200, НДС 22 %: 70884, Всего: 393084', undefined],
  ['Итого с НДС 5 %: 375900', false],
  ['Итого с НДС и монтажом: 450000', undefined],
])('tells by the totals of an offer whether its prices hold the tax: %s', (totals, withVat) => {
  const rows = totals.split(/(?<=\d), /).map((total) => `;;${total.replace(': ', ';')}`);
  const offer = ['Наименование;Кол-во;Цена;Сумма', 'Дверь;3;48000;144000', 'Ворота;1;214000;214000', ...rows];
  expect(parsePriceList(offer.join('\n'), 'Север').withVat).toBe(withVat);
});

it.each([
  ['Цены в евро', 'Менеджер: Р. Иванов', '', 'EUR'],
  ['Цены в евро', 'Пусконаладка — в рублях', '', 'EUR'],
  ['Quoted in EUR', '', 'Монтаж в рублях', 'EUR'],
  ['', '', 'Шеф-монтаж: EUR 450 в день', 'RUB'],
  ['', 'Поддоны: евро', '', 'RUB'],
  ['', '', 'Итого, тыс. руб.;200', 'RUB'],
])('takes the price below "%s" and "%s", above "%s" in %s', (head, note, end, currency) => {
  const { items } = parsePriceList([head, 'Товар;Цена', note, 'Агрегат;200000', end].join('\n'), 'Север');
  expect(items).toMatchObject([{ price: 200_000, currency }]);
});

/** Titles of columns that name a price, a buyer or an order, and hold no price. */
const NO_PRICES = [
  ...[
    'Дилерская скидка',
    'Розничная наценка, %',
    'Скидка на цену',
    'Рост цены',
    'Изменение цены, %',
    'Изм. цены, %',
  ],
  ...['Опт от, шт', 'Опт, от шт', 'Мин. опт, шт', 'Минимальная закупка', 'Закупка от, шт', 'Сумма заказа'],
  ...[
    'Прошлая цена',
    'Старая цена',
    'Дата изменения цены',
    'Группа цен',
    'Price group',
    'Стоимость доставки',
  ],
];
it.each(NO_PRICES)('takes no price from «%s», which stands before it', (title) => {
  const { items } = parsePriceList(`Наименование;${title};Цена, руб.\nКлапан;7;6200`, 'Север');
  expect(items.map(({ price }) => price)).toEqual([6200]);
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
      'the currency of a cell before that of its column, and that before the title',
      'Код;Товар;Цена, €;Валюта\nA;Вентиль;1 890,00 $;руб.\nB;Фильтр;5;юани\nC;Клапан;7;',
      ['A Вентиль 1890 USD', 'B Фильтр 5 CNY', 'C Клапан 7 EUR'],
    ],
    [
      'roubles at the rate of the euro, and a name with "евро" in it',
      'Товар;Цена в рублях по курсу евро\nЕвровинт;5',
      ['Евровинт Евровинт 5 RUB'],
    ],
    ['a short title over the currencies', 'Товар;Цена;Вал.\nВинт;5;EUR', ['Винт Винт 5 EUR']],
    [
      'currencies by their codes',
      'Товар;Цена;Код валюты\nВинт;5;EUR\nГайка;6;978',
      ['Винт Винт 5 EUR', 'Гайка Гайка 6 RUB'],
      { unknownCurrencies: ['978'] },
    ],
    [
      'names under another title, the models before their makers',
      'Марка;Модель;Цена\nBitzer;4NES;5\n\nТип;Цена\nВВГ 3х2,5;6',
      ['4NES Bitzer 4NES Bitzer 5 RUB', 'ВВГ 3х2,5 ВВГ 3х2,5 6 RUB'],
    ],
    [
      'names beside the numbers of positions',
      'Позиция;Обозначение;Цена за тонну\n1;Балка;5\n2;Швеллер;6',
      ['Балка Балка 5 RUB', 'Швеллер Швеллер 6 RUB'],
    ],
    [
      'articles without a price that begin like a title',
      'Код;Модель;Цена, EUR\n1;EVJ-1;5\n2;Модель EVJ-2;цена по запросу\n3;Изделие;уточняйте цену\n4;Тип 5;цена снижена\n5;EVJ-4;7',
      ['1 EVJ-1 5 EUR', '5 EVJ-4 7 EUR'],
    ],
    [
      'articles without a price in other words, and titles with such words in them',
      'Модель;Цена, EUR;Срок\nМодель Б;цена снята;\nМодели на заказ;price on request;\n4FES;7;\nИзделие (ГОСТ 32603);Цена, руб.;Срок (уточняйте)\nЩит;9;\nТовар;Цена без НДС;\nВинт;5;',
      ['4FES 4FES 7 EUR', 'Щит Щит 9 RUB', 'Винт Винт 5 RUB'],
    ],
    [
      'names under their own title before models and types',
      'Тип;Модель;Наименование;Цена\nA;B;Винт;5',
      ['B Винт A 5 RUB'],
    ],
    ['roubles beside "у.е."', 'Товар;Цена, у.е.;Цена, руб.\nВинт;5;525', ['Винт Винт 525 RUB']],
    [
      'the price, not what was changed or taken off it',
      'Товар;Скидка на цену, %;Цена старая;Цена новая\nВинт;30;4;5',
      ['Винт Винт 5 RUB'],
    ],
    ['the price of the later year', 'Товар;Цена 2026, руб.;Цена 2027, руб.\nВинт;5;6', ['Винт Винт 6 RUB']],
    [
      'the price of the later day',
      'Товар;Цена до 31.01.2027;Цена с 01.02.2027\nВинт;5;6',
      ['Винт Винт 6 RUB'],
    ],
    ['"old" within another word', 'Товар;Цена Gold;Цена Silver\nВинт;5;6', ['Винт Винт 5 RUB']],
    [
      'currencies without a rate',
      'Товар;Цена;Валюта\nВинт;5 у.е.;\nГайка;7;GBP',
      ['Винт Винт 5 RUB', 'Гайка Гайка 7 RUB'],
      { unknownCurrencies: ['у.е.', 'GBP'] },
    ],
    [
      'names and prices two header rows apart, under numbers of the columns',
      'Ценовая группа/ Номенклатура;Номенклатура.Артикул;Оптовая;\n;;включает НДС;\n;;Цена;Ед.\n1;2;3;4\nВентиль;A;96,00 EUR;шт',
      ['A Вентиль 96 EUR'],
      { withVat: true, skipped: [] },
    ],
    [
      'several tables, each by its own columns',
      'Товар;Ед.;Цена\nТруба;м;1.250.000\nКод;Товар;Цена, EUR;Масса\nF-1;Отвод;65.000;24\nТовар;Ед.;Цена\nМуфта;шт;7',
      ['Труба Труба 1250000 RUB', 'F-1 Отвод 65000 EUR', 'Муфта Муфта 7 RUB'],
      { skipped: [] },
    ],
    [
      'tables with other titles beside each other, and none of the prices beside those without names',
      'Размер;Цена;;Модель;Цена;;Товар;Цена\n1/4;5;;4FES;6;;Отвод;7',
      ['4FES 4FES 6 RUB', 'Отвод Отвод 7 RUB'],
    ],
    [
      'English titles over the units of the prices',
      'Code no.;Description;Price\n;;EUR/m2\nA;Panel;5\nB;Panel;6',
      ['A Panel 5 EUR', 'B Panel 6 EUR'],
    ],
    [
      'the price, not the sum or a group of prices; the tax within the sums',
      'Ценовая группа;Товар;Стоимость;Цена, у.е. (EUR)\n1;Винт;50;5\n;;В т.ч. НДС:;9',
      ['Винт Винт 5 EUR'],
      { withVat: true, unknownCurrencies: [] },
    ],
    [
      'the unit that stands below the title of the price',
      'Товар;Цена;\n;Ед. изм.;с НДС\nПанель;м2;5',
      ['Панель Панель 5 RUB'],
    ],
    [
      'the price of goods, not of the works beside them',
      'Товар;Материалы;Работы\n;Стоимость;Стоимость\nПанель;5;3',
      ['Панель Панель 5 RUB'],
    ],
    [
      'sizes that are called those of the whole',
      'Товар;Общая толщина, мм;Цена\nПанель;80;5\nПанель;100;6',
      ['Панель 80 Панель 80 5 RUB', 'Панель 100 Панель 100 6 RUB'],
    ],
    [
      'the tax within the sums in a column of its own',
      'Товар;Кол-во;Цена за ед.;Сумма;в т.ч. НДС 22%\nДверь;2;148500;297000;53557',
      ['Дверь Дверь 148500 RUB'],
      { withVat: true },
    ],
    [
      'the tax that comes on top of the sums',
      'Товар;Цена;Сумма\nВинт;5;50\n;Сумма НДС:;11\n;Итого с НДС:;61',
      ['Винт Винт 5 RUB'],
      { withVat: false },
    ],
    [
      'the tax that is within the sums without a word on it',
      'Товар;Цена;Сумма\nВинт;6,1;61\nГайка;6,1;61\n;Итого:;122\n;НДС 22 %:;22\n;К оплате:;122',
      ['Винт Винт 6.1 RUB', 'Гайка Гайка 6.1 RUB'],
      { withVat: true },
    ],
    [
      'what a note below the list says, for all of it',
      'Товар;Цена\nВинт;5\nГайка;7\n;\n* Цены указаны в евро с учётом НДС, доставка 500 руб.;',
      ['Винт Винт 5 EUR', 'Гайка Гайка 7 EUR'],
      { withVat: true },
    ],
    [
      'what a note between the rows says, for those below it',
      'Товар;Цена\nЦены действительны при заказе от 1 000 EUR;\nВинт;5\nИмпорт, USD;\nГайка;7\nЦены на вентили в EUR;\nВентиль;9',
      ['Винт Винт 5 RUB', 'Гайка Гайка 7 USD', 'Вентиль Вентиль 9 EUR'],
    ],
    [
      'sums of articles are none',
      'Товар;Старая цена;Цена\nВинт;4;5\nИтого:;;5\nНДС 22 %;;1,1\nВсего с НДС;;6,1\nВинты Итог;;5\nСумма:;;5\nTotal ACD 32;;9',
      ['Винт Винт 5 RUB', 'Total ACD 32 Total ACD 32 9 RUB'],
      {
        withVat: undefined,
        skipped: ['Итого:', 'НДС 22 %', 'Всего с НДС', 'Винты Итог', 'Сумма:'].map((name) => ({
          name,
          why: 'это сумма',
        })),
      },
    ],
    [
      'more commas in the names than columns',
      'Код;Наименование;Цена\nA;Труба, медь, 12, мягкая, бухта;120,5\nB;Труба, медь, 15, мягкая;150',
      ['A Труба, медь, 12, мягкая, бухта 120.5 RUB', 'B Труба, медь, 15, мягкая 150 RUB'],
    ],
    ['tabs and commas', 'Код\tТовар\tЦена\nA\t"Труба, 12, м"\t"1,250.00"', ['A Труба, 12, м 1250 RUB']],
    [
      'headings, names and remarks that speak of a price',
      '№;Товар;Тип;Цена;\nТрубы, цены за метр;;;;\n1;Труба;М1;5;\n2;Марка А;М2;;цена по акции\n3;Винт;М3;7;',
      ['Труба М1 Труба М1 5 RUB', 'Винт М3 Винт М3 7 RUB'],
    ],
    [
      'a name below the titles that speaks of a price',
      'Описание;Модель;Цена\nМанометр, цена деления 0,1;;5\nВентиль;М2;7',
      ['Манометр, цена деления 0,1 Манометр, цена деления 0,1 5 RUB', 'М2 Вентиль 7 RUB'],
    ],
    [
      'the price of one below the title of a sum',
      'Код;Товар;Стоимость;\n;;Сумма;Цена за ед.\n1;Винт;50;5',
      ['1 Винт 5 RUB'],
    ],
    [
      'the price of one, not of all that were ordered, below one title',
      'Товар;Кол-во;Стоимость, руб.;\n;;за ед.;всего\nВинт;10;5;50\nТовар;Цена;\n;сумма;за шт.\nГайка;70;7',
      ['Винт Винт 5 RUB', 'Гайка Гайка 7 RUB'],
    ],
    [
      'prices of the sizes that stand above them, with the tax that is named there',
      'Товар;Толщина 9 мм, с НДС;;Толщина 13 мм, с НДС;\n;Артикул;Цена;Артикул;Цена\nТрубка;T9;5;T13;6',
      ['Трубка 9 мм Трубка 9 мм 5 RUB', 'Трубка 13 мм Трубка 13 мм 6 RUB'],
      { withVat: true },
    ],
    [
      'the price, not the tax in it, below one title',
      'Товар;Цена за единицу, руб.;\n;всего;в т.ч. НДС\nВинт;122;22',
      ['Винт Винт 122 RUB'],
    ],
    [
      'thousands, by what stands above the table or in its title',
      'Цены в тыс. руб. без НДС\nТовар;Цена\nЩит;74,5\nТовар;Цена, тыс. евро\nЧиллер;38,4',
      ['Щит Щит 74500 RUB', 'Чиллер Чиллер 38400 EUR'],
    ],
    [
      'no thousands from the sum of an order, nor from the unit',
      'Товар;Цена до 100 тыс. руб.;Цена от 100 тыс. руб.\nЩит;745;700\nТовар;Цена за тыс.шт.,руб.\nАнкер;900',
      ['Щит Щит 745 RUB', 'Анкер Анкер 900 RUB'],
    ],
    [
      'roubles whose sign a Russian Windows does not know',
      'Товар;Цена\nВинт; 1 005,00   ? \nГайка; -   ? ',
      ['Винт Винт 1005 RUB'],
    ],
    [
      'no prices from a further table that has none',
      'Товар;Вес;Цена;Изм., %\nВинт;1;5;2\nТовар;Цена;Вес;\nШкаф;по запросу;80;',
      ['Винт Винт 5 RUB'],
      { items: [{ unit: 'шт' }] as PriceList['items'] },
    ],
    [
      'numbers that several names share',
      'Артикул;Товар;Цена\n4,60711E+12;Винт;1\n4,60711E+12;Гайка;2\n-;Шайба;3\nб/н;Болт;4\n7;Ось;5\n7;Вал;6\n8;Паз;7',
      [
        ...['Винт Винт 1 RUB', 'Гайка Гайка 2 RUB', 'Шайба Шайба 3 RUB', 'Болт Болт 4 RUB'],
        ...['Ось Ось 5 RUB', 'Вал Вал 6 RUB', '8 Паз 7 RUB'],
      ],
    ],
    [
      'names that several prices share',
      '№;Товар;Размер;Ед.;Цена;Вес\n1;Дверь;800х2000;шт;5;1\n2;Дверь;900х2000;шт;6;2\n3;Дверь;900х2000;шт;7;3\n4;Порог;;шт;1;4',
      ['Дверь 800х2000 Дверь 800х2000 5 RUB', 'Дверь 900х2000 Дверь 900х2000 6 RUB', 'Порог Порог 1 RUB'],
      { skipped: [{ name: 'Дверь · 900х2000', why: 'повторяется с другой ценой, 7' }] },
    ],
    ['prices for other amounts', 'Код;Товар;Цена от 10 шт;Цена от 50 шт\nA;Винт;5;4', ['A Винт 5 RUB']],
    [
      'sizes that stand before the names or behind the prices',
      'Толщина;Товар;Цена;Размер\n80;Панель;5;1х2\n100;Панель;6;1х2',
      ['Панель 80 1х2 Панель 80 1х2 5 RUB', 'Панель 100 1х2 Панель 100 1х2 6 RUB'],
    ],
    [
      'a name that was merged over several sizes',
      'Товар;Толщина;Цена\nПанель;80;5\n;100;6\nКровля;;\n;100;7\n;150;8\n;;26',
      [
        ...['Панель 80 Панель 80 5 RUB', 'Панель 100 Панель 100 6 RUB'],
        ...['Кровля 100 Кровля 100 7 RUB', 'Кровля 150 Кровля 150 8 RUB'],
      ],
    ],
    [
      'names that stand under several headings',
      '№;Товар;Цена\n1;Двери СТ;\n1.1;РДО;5\n1.2;ОД;7\n2;Двери НТ;\n2.1;РДО;6\n2.2;РДД;8',
      [
        ...['Двери СТ РДО Двери СТ РДО 5 RUB', 'ОД ОД 7 RUB'],
        ...['Двери НТ РДО Двери НТ РДО 6 RUB', 'РДД РДД 8 RUB'],
      ],
    ],
    [
      'no sizes as prices from tables without names',
      'Размер;Цена СТ\n800х2000;5\nТовар;Ед.;Цена;Вес\nОтвод;шт;5;1\nДиаметр;Длина;Стенка, мм;Цена\n1/4;15;0,76;268\nТовар;Ед.;Цена;\nТолщиномер;шт;7;\nТолщина, мм;60;80;100\nСтеновая;18;21;24',
      ['Отвод Отвод 5 RUB', 'Толщиномер Толщиномер 7 RUB'],
      {
        skipped: ['800х2000', '1/4', 'Стеновая'].map((name) => ({
          name,
          why: 'у таблицы нет столбца «Наименование» или «Цена»',
        })),
      },
    ],
    [
      'headings over prices of several sizes',
      'Товар;Цена 80 мм;Цена 100 мм\nRAL;1;2\nСтены;;\nRAL;3;4\nКровля;;\nRAL;5;6',
      [
        ...['RAL 80 мм RAL 80 мм 1 RUB', 'RAL 100 мм RAL 100 мм 2 RUB'],
        ...['Стены RAL 80 мм Стены RAL 80 мм 3 RUB', 'Стены RAL 100 мм Стены RAL 100 мм 4 RUB'],
        ...['Кровля RAL 80 мм Кровля RAL 80 мм 5 RUB', 'Кровля RAL 100 мм Кровля RAL 100 мм 6 RUB'],
      ],
    ],
    [
      'a price for each of several sizes',
      'Товар;Цена 80 мм, руб.;Цена 80 мм, EUR;Цена 100 мм, руб.\nПанель;18,5;0,2;21\nКровля;;;22',
      [
        'Панель 80 мм Панель 80 мм 18.5 RUB',
        'Панель 100 мм Панель 100 мм 21 RUB',
        'Кровля 100 мм Кровля 100 мм 22 RUB',
      ],
    ],
    ['thousands with points', 'Товар;Цена\nА;250.000\nБ;1.250.000', ['А А 250000 RUB', 'Б Б 1250000 RUB']],
    ['thousands beside hundreds', 'Товар;Цена\nА;1.250\nБ;980', ['А А 1250 RUB', 'Б Б 980 RUB']],
    ['thousands everywhere', 'Товар;Цена\nА;1.250\nБ;98.000', ['А А 1250 RUB', 'Б Б 98000 RUB']],
    ['three decimals', 'Товар;Цена\nА;1.250\nБ;0.185', ['А А 1.25 RUB', 'Б Б 0.185 RUB']],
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
    const found = list.items.map(({ sku, name, price, currency }) => `${sku} ${name} ${price} ${currency}`);
    expect(found.map((article) => article.replaceAll(NAME_JOINT, ' '))).toEqual(articles);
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
    { header: 'Товар;Сумма;Итоговая цена', name: 0, price: 2 },
    { header: 'Товар;Общая стоимость;Стоимость единицы', name: 0, price: 2 },
    { header: 'Товар;Total price;Unit price', name: 0, price: 2 },
    { header: 'Товар;Цена, в т.ч. НДС;Цена монтажа', name: 0, price: 1 },
    { header: 'Общее описание;Цена', name: 0, price: 1 },
    { header: 'Цены на товары;;\nКод;Товар;Цена', name: 1, price: 2, sku: 0 },
    { header: 'Название фирмы;Цены с НДС;\nКод;Товар;Цена', name: 1, price: 2, sku: 0 },
  ])('under $header', ({ header, name, price, sku = name }) => {
    // Each cell says where it stands: column 2 has the price 13.
    const { items } = parsePriceList(`${header}\n11;12;13;14;15`, 'Медь');
    expect(items).toMatchObject([{ name: `${name + 11}`, price: price + 11, sku: `${sku + 11}` }]);
  });

  it.each(['a;b', 'Код товара;Цена', 'Цены на товары;', 'Товар;Дата цены', 'Товар;Ед.;С НДС, руб.'])(
    'under %s is refused',
    (header) => {
      expect(() => parsePriceList(`${header}\n1;2`, 'Медь')).toThrow('Не нашёл строку заголовков');
    },
  );

  it.each([
    ['Товар;Цвет;Цена;;\n;;80 мм;100 мм;120 мм', 'Панель;белая;10;20;30\nПанель;серая;11;21;31', 6],
    ['Товар;Размер;Остаток;Цена', 'Муфта;20;1500;8\nМуфта;25;1400;12', 2],
    ['Товар;Размер;Кол-во, м;Цена', 'Труба;20;15;8\nТруба;25;40;12', 2],
    ['Товар;Размер;Прежняя цена;Цена', 'Муфта;20;7;8\nМуфта;25;11;12', 2],
  ])('renewed with other numbers keeps the names of its articles: %s', (titles, articles, count) => {
    const skus = (rows: string) => parsePriceList(`${titles}\n${rows}`, 'Медь').items.map(({ sku }) => sku);
    // Sizes stay; all that stands behind them has risen.
    const renewed = articles.replace(
      /(;[^;\n]+;)(.*)/g,
      (_, size, others) => size + others.replace(/\d+/g, '9$&'),
    );
    expect(new Set(skus(articles)).size).toBe(count);
    expect(skus(renewed)).toEqual(skus(articles));
  });

  it('with an endless word in its head is read at once', () => {
    const begin = performance.now();
    parsePriceList(`Товар ${'номенклатурн'.repeat(30_000)};Цена\n1;2`, 'Медь');
    expect(performance.now() - begin).toBeLessThan(5000); // 38 s, when the patterns got all of it
  });
});
