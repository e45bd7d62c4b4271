// Suppliers title their tables in a thousand ways: whatever stands around an article, it keeps its own price.
import { expect, it } from 'vitest';
import { choiceBy, randomFrom } from '../../../tools/objects/randomPlans.ts';
import { NAME_JOINT } from './articleNames.ts';
import { parsePriceList } from './priceLists.ts';

const NAMES = [
  'Наименование',
  'Товар',
  'Модель / Model',
  'Марка кабеля',
  'Тип двери',
  'Изделие',
  'Description',
];
const PRICES = ['Цена', 'Цена с НДС', 'Стоимость', 'Розничная цена', 'Цена по договору', 'Price'];
const CURRENCIES = {
  ', руб.': 'RUB',
  ' (₽)': 'RUB',
  ', EUR': 'EUR',
  ' в евро': 'EUR',
  ', $': 'USD',
} as const;
const OTHERS = ['Срок (уточняйте)', 'Комментарий к цене', 'Наличие', 'Скидка, %', ''];
const ARTICLES = ['Модель X1', 'Тип 2', 'Модель', 'Изделие-9', 'Хомут', 'Кабель ВВГ 3х2,5', 'Дверь 800х2000'];
const WITHOUT_PRICE = [
  'цена по запросу',
  'уточняйте цену',
  'Цена снята',
  'price on request',
  'нет цены',
  '—',
  '',
];
const HEADINGS = ['Модели под заказ', 'Цены на фитинги', 'Типовые изделия', 'Раздел 2. Товары', 'Итого'];

it('gives every article of random tables its name, number, price and currency', () => {
  let prices = 0;
  for (let seed = 1; seed <= 500; seed++) {
    const random = randomFrom(seed);
    const oneOf = choiceBy(random);
    const rows: string[] = [];
    const expected: string[] = [];
    for (let table = 0; table < 3; table++) {
      const sign = oneOf(Object.keys(CURRENCIES) as (keyof typeof CURRENCIES)[]);
      const isNumbered = random(2) > 0;
      const add = (number: string, ...cells: string[]) =>
        rows.push([...(isNumbered ? [number] : []), ...cells].join(';'));
      add('Артикул', oneOf(NAMES), oneOf(OTHERS), oneOf(PRICES) + sign);
      for (const name of ARTICLES.filter((_, i) => (i + seed) % 3 === table)) {
        const number = `A${rows.length}`;
        if (random(5) === 0) add('', oneOf(HEADINGS), '', '');
        if (random(4) === 0) add(number, name, 'да', oneOf(WITHOUT_PRICE));
        else {
          const price = 10 + rows.length;
          add(number, name, 'да', `${price},00`);
          expected.push(`${isNumbered ? number : name} ${name} ${price} ${CURRENCIES[sign]}`);
        }
      }
    }
    prices += expected.length;
    const { items } = parsePriceList(rows.join('\n'), 'Медь');
    const found = items.map(({ sku, name, price, currency }) => `${sku} ${name} ${price} ${currency}`);
    expect(found, rows.join('\n')).toEqual(expected);
  }
  expect(prices).toBeGreaterThan(2000);
});

const SECTIONS = ['Стеновые панели', 'Кровельные панели'];
const COLOURS = ['RAL 9003', 'RAL 7035'];
const THICKNESSES = ['80 мм', '100 мм', '150 мм'];

it('tells panels apart by section, colour and thickness, however a list lays them out', () => {
  for (let layout = 0; layout < 64; layout++) {
    const [isNumbered, hasSections, hasUnits, isMerged, isBefore, isAcross] = Array.from(
      { length: 6 },
      (_, bit) => (layout >> bit) % 2 === 1,
    );
    const rowOf = (name: string, size: string, unit: string, prices: readonly (string | number)[]) => [
      ...(isNumbered ? [name && 'б/н'] : []),
      ...(isBefore && !isAcross ? [size] : []),
      name,
      ...(hasUnits ? [unit] : []),
      ...(isBefore || isAcross ? [] : [size]),
      ...prices,
    ];
    const titles = isAcross ? THICKNESSES.map((size) => `Цена ${size}, руб.`) : ['Цена, руб.'];
    const rows = [rowOf('Наименование', 'Толщина', 'Ед.', titles)];
    if (isNumbered) rows[0]![0] = 'Артикул';
    const expected: string[] = [];
    for (const section of SECTIONS) {
      if (hasSections) rows.push(rowOf(section, '', '', ['']).map((cell) => (cell === section ? cell : '')));
      for (const colour of COLOURS) {
        const name = hasSections ? colour : `${section} ${colour}`;
        const prices = THICKNESSES.map((_, i) => 2000 + expected.length + i);
        expected.push(...prices.map((price, i) => `${section} ${colour} ${THICKNESSES[i]} ${price}`));
        if (isAcross) rows.push(rowOf(name, '', 'м2', prices));
        else
          rows.push(
            ...prices.map((price, i) => rowOf(isMerged && i > 0 ? '' : name, THICKNESSES[i]!, 'м2', [price])),
          );
      }
    }
    const text = rows.map((row) => row.join(';')).join('\n');
    const found = parsePriceList(text, 'Медь').items.map(
      ({ name, price }) => `${name.replaceAll(NAME_JOINT, ' ')} ${price}`,
    );
    expect(found.sort(), text).toEqual(expected.sort());
  }
});

/** The price of one, and what offers have beside it below the same title. */
const PARTS = [
  ['ед.', 'всего'],
  ['за ед.', 'сумма'],
  ['единицы', 'общая'],
  ['Цена', 'Сумма'],
  ['без НДС', 'с НДС'],
];

it('takes the price of one, not of all that were ordered, however an offer divides its columns', () => {
  for (const title of ['Цена', 'Цена за единицу, руб.', 'Стоимость', 'Стоимость без НДС']) {
    for (const [one, other] of PARTS) {
      for (const beside of ['', 'Стоимость с НДС']) {
        const text = `Товар;Кол-во;${title};;${beside}\n;;${one};${other};\nВинт;2;10;20;24`;
        expect(parsePriceList(text, 'Медь').items, text).toMatchObject([{ price: 10, unit: 'шт' }]);
      }
    }
  }
});
