import { expect, it } from 'vitest';
import { catalogByKey, catalogGroups, catalogProducts } from './catalog.ts';
import { products } from './tbal/tables.ts';

it('has each good of its sources once, under its own name or another one', () => {
  const names = catalogProducts.map(({ nameRu }) => nameRu);
  expect(new Set(names).size).toBe(names.length);
  expect(catalogByKey.size).toBe(names.length);
  const known = [...names, ...catalogProducts.flatMap(({ otherNames = [] }) => otherNames)];
  expect(products.filter(({ name }) => !known.includes(name))).toEqual([]);
  expect(catalogGroups).toEqual([
    'Бахчевые',
    'Грибы',
    'Зелень и травы',
    'Молочные',
    'Мясо',
    'Овощи',
    'Переработанные',
    'Прочие',
    'Рыба и морепродукты',
    'Фрукты',
    'Цитрусовые',
    'Ягоды',
  ]);
});

it('orders names as a Russian index does', () => {
  const names = catalogProducts.map((product) => product.nameRu);
  expect(names[0]).toBe('Арбузы');
  // Punctuation comes before letters, ё stands with е.
  expect(names.indexOf('Лук-порей')).toBe(names.indexOf('Лук репчатый') + 1);
  expect(names.indexOf('Свёкла')).toBeLessThan(names.indexOf('Сельдерей корневой'));
});

it.each([
  [
    'usda:apple',
    {
      tFreeze: -2,
      cpAbove: 3.85,
      cpBelow: 1.88,
      latent: 281,
      respirationTbal: [53, 175, 356],
      thermoSource: 'TBAL 2.05',
      regime: { t: 1.5, rh: 93, range: [-1, 4], rhRange: [90, 95], source: 'USDA AH-66' },
    },
  ],
  ['usda:carrot', { tFreeze: -1.2, thermoSource: 'справочные таблицы ASHRAE' }],
  [
    'usda:cherry-sweet',
    {
      cpAbove: 3.78412,
      cpBelow: 1.94228,
      latent: 293.92,
      thermoSource: 'оценка по Сибелю (влагосодержание 88 %), tзам −1 °C',
    },
  ],
  ['usda:sweetpotato', { tFreeze: -1.9 }],
  ['usda:quince', { regime: { t: -0.2, rh: 90 } }],
  ['usda:garlic', { regime: { t: -0.5, rh: 65 } }],
  ['usda:tomato', { regime: { t: 13.8, rh: 93 } }],
  ['usda:pea', { frozenT: -18 }],
  ['usda:netted-melon', { cpAbove: catalogByKey.get('usda:honeydew-melon')!.cpAbove }],
  // 244 kJ/(t·h) / 3.6 = 68 W/t.
  ['tbal:Сыры', { regime: { t: 4, rh: 85 }, respirationTbal: [68, 68, 68] }],
  ['tbal:Шоколад', { regime: { t: 17, rh: 60, rhRange: [50, 75] } }],
  ['own:Лекарства', { regime: { t: 5, rh: 60, range: [2, 8] }, group: 'Прочие' }],
  ['tbal:Мороженое', { frozenT: -25 }],
  ['tbal:Яйца', { regime: { t: 0, rh: 85 }, frozenT: -18 }],
  ['tbal:Финики сушеные', { group: 'Переработанные' }],
  ['tbal:Говядина постная', { group: 'Мясо' }],
])('%s has its own figures', (key, fields) => {
  expect(catalogByKey.get(key)).toMatchObject(fields);
});

it('leaves out what the sources do not say', () => {
  const has = (key: string, field: string) => Object.hasOwn(catalogByKey.get(key)!, field);
  expect(catalogByKey.get('usda:cassava')?.regime).toStrictEqual({
    t: 2.5,
    range: [0, 5],
    source: 'USDA AH-66',
  });
  expect(has('usda:lettuce', 'respirationCurve')).toBe(false);
  expect(has('usda:lettuce', 'respirationTbal')).toBe(false);
  expect(has('usda:apple', 'frozenT')).toBe(false);
  expect(has('tbal:Мороженое', 'regime')).toBe(false);
  const unknown = catalogProducts.filter((product) => product.usda && !product.regime);
  expect(unknown.map((product) => product.key).sort()).toEqual([
    'usda:black-sapote',
    'usda:lucuma',
    'usda:mamey-apple',
    'usda:white-sapote',
  ]);
});

it.each(['Вишня', 'Шпинат', 'Дыни', 'Яблоки'])('does not offer %s twice', (name) => {
  expect(catalogByKey.has(`tbal:${name}`)).toBe(false);
});
