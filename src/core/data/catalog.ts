// The products that a room can store: produce of the USDA handbook, of TBAL 2.05 what it does not replace, and goods
// that neither has.
import type { ProductLoad } from '../records.ts';
import { type NumberRange, roundTo } from '../text/numbers.ts';
import type { StorageRegime } from './storageRegime.ts';
import { products, TBAL, type TbalProduct, tbalByName } from './tbal/tables.ts';
import { type ProduceRecord, produce, type RespirationPoint } from './usda/produce.ts';

export interface CatalogProduct
  extends Pick<ProductLoad, 'key' | 'tFreeze' | 'cpAbove' | 'cpBelow' | 'latent'> {
  nameRu: string;
  /** Names of the TBAL products that it replaces. */
  otherNames?: string[];
  group: string;
  /** W/t at 0, 5 and 15 °C. */
  respirationTbal?: [number, number, number];
  respirationCurve?: RespirationPoint[];
  /** Produce of the handbook: its whole record. */
  usda?: ProduceRecord;
  /** Where freezing point, heat capacities and latent heat come from. */
  thermoSource: string;
  regime?: StorageRegime;
  /** Storage temperature of the frozen product. */
  frozenT?: number;
}

/** Produce ids and the TBAL products whose thermal properties they take. */
const TBAL_MATCH = new Map([
  ['apple', 'Яблоки'],
  ['apricot', 'Абрикосы'],
  ['artichoke', 'Артишоки'],
  ['eggplant', 'Баклажаны'],
  ['broccoli', 'Брокколи'],
  ['pea', 'Горошек зеленый'],
  ['mushroom', 'Грибы'],
  ['cabbage', 'Капуста белокочанная'],
  ['brussels-sprouts', 'Капуста брюссельская'],
  ['cauliflower', 'Капуста цветная'],
  ['potato', 'Картофель'],
  ['onion', 'Лук репчатый'],
  ['carrot', 'Морковь без ботвы'],
  ['cucumber', 'Огурцы'],
  ['olive', 'Оливки'],
  ['pepper', 'Перец свежий'],
  ['tomato', 'Помидоры зеленые'],
  ['turnip', 'Репа'],
  ['beet', 'Свекла'],
  ['asparagus', 'Спаржа'],
  ['bean', 'Фасоль стручковая'],
  ['chicory-belgian-endive-or-witloof-chicory', 'Цикорий'],
  ['garlic', 'Чеснок'],
  ['pineapple', 'Ананасы спелые'],
  ['orange', 'Апельсины'],
  ['watermelon', 'Арбузы'],
  ['banana-and-plantain', 'Бананы'],
  ['grape-table', 'Виноград'],
  ['grapefruit', 'Грейпфрут'],
  ['pear', 'Груши'],
  ['netted-melon', 'Дыни'],
  ['honeydew-melon', 'Дыни'],
  ['strawberry', 'Земляника садовая'],
  ['fig', 'Инжир свежий'],
  ['lemon', 'Лимоны'],
  ['raspberry', 'Малина'],
  ['mango', 'Манго'],
  ['mandarin-tangerine', 'Мандарины'],
  ['peach', 'Персики'],
  ['plum-and-fresh-prune', 'Сливы'],
  ['persimmon', 'Хурма'],
  ['blueberry', 'Черника'],
  ['quince', 'Айва'],
  ['celery', 'Сельдерей в пучках'],
]);

/** TBAL products that produce replaces in the list without taking their properties. */
const TBAL_ALIASES = new Map([
  ['tomato', 'Помидоры спелые'],
  ['cabbage', 'Капуста савойская'],
  ['onion', 'Лук зеленый'],
  ['greens-for-cooking', 'Шпинат'],
  ['bean', 'Фасоль зеленая (бобы)'],
  ['cherry-sweet', 'Вишня'],
]);

const PROCESSED = new Set([
  'Капуста квашеная',
  'Горох сухой',
  'Фасоль сушеная',
  'Инжир сушеный',
  'Финики сушеные',
  'Сок апельсиновый',
]);

const ASHRAE_STORAGE = 'ASHRAE Refrigeration, гл. 21';
/** Air for products of which TBAL knows only the frozen kind, or no humidity. */
const OWN_REGIMES = new Map<string, StorageRegime>([
  ['Яйца', { t: 0, rh: 85, source: ASHRAE_STORAGE }],
  ['Сыры', { t: 4, rh: 85, source: 'ГОСТ 32260-2013' }],
  ['Сметана (40%)', { t: 2, rh: 85 }],
  ['Пиво', { t: 3, rh: 75 }],
  ['Шоколад', { t: 17, rh: 60, rhRange: [50, 75] }],
]);

/** The 244 of TBAL are kJ/(t·h), as those of its potatoes: 68 W/t, near the 63 to 66 of other handbooks. */
const CHEESE_RESPIRATION: [number, number, number] = [68, 68, 68];

/** Goods that frost spoils, besides all fresh produce. */
const FROST_SPOILS = new Set(['Яйца', 'Лекарства', 'Цветы срезанные']);

/** TBAL groups that are called otherwise here. */
const GROUP_NAMES = new Map([
  ['Мясные', 'Мясо'],
  ['Рыбные', 'Рыба и морепродукты'],
]);

/**
 * Siebel's estimate for a food of which the share w = 0.88 is water, as in most produce: 0.837 + 3.349·w above
 * freezing, 0.837 + 1.256·w below, latent heat 334·w.
 */
const SIEBEL = { cpAbove: 3.78412, cpBelow: 1.94228, latent: 293.92 };

/** Goods that neither source has. Where the air has no source it is the usual one, and no proposal cites it. */
const OTHER_GOODS: readonly CatalogProduct[] = [
  {
    key: 'own:Лекарства',
    nameRu: 'Лекарства',
    group: 'Прочие',
    tFreeze: -0.5,
    cpAbove: 2.85,
    cpBelow: 1.59,
    latent: 200,
    thermoSource: 'оценка по Сибелю (влагосодержание 60 %)',
    regime: { t: 5, rh: 60, range: [2, 8], source: 'ГФ РФ, ОФС.1.1.0010' },
  },
  {
    key: 'own:Цветы срезанные',
    nameRu: 'Цветы срезанные',
    group: 'Прочие',
    tFreeze: -0.5,
    ...SIEBEL,
    thermoSource: 'оценка по Сибелю (влагосодержание 88 %)',
    regime: { t: 2, rh: 93, range: [0, 5], source: ASHRAE_STORAGE },
  },
  {
    key: 'own:Вино',
    nameRu: 'Вино',
    group: 'Прочие',
    tFreeze: -5,
    ...SIEBEL,
    thermoSource: 'оценка по Сибелю (влагосодержание 88 %)',
    regime: { t: 12, rh: 70, range: [8, 16] },
  },
  {
    key: 'own:Продукты в ассортименте',
    nameRu: 'Продукты в ассортименте',
    group: 'Прочие',
    tFreeze: -1,
    cpAbove: 3.18,
    cpBelow: 1.72,
    latent: 234,
    thermoSource: 'оценка по Сибелю (влагосодержание 70 %)',
    regime: { t: 2, rh: 85, range: [0, 4] },
  },
];

const replaced = new Set([...TBAL_MATCH.values(), ...TBAL_ALIASES.values()]);
const russian = new Intl.Collator('ru');

/** All products by group and name, in the order of the Russian alphabet. */
export const catalogProducts: readonly CatalogProduct[] = [
  ...produce.map(fromUsda),
  ...products.filter((product) => !replaced.has(product.name)).map(fromTbal),
  ...OTHER_GOODS,
].sort((a, b) => russian.compare(a.group, b.group) || russian.compare(a.nameRu, b.nameRu));

export const catalogByKey: ReadonlyMap<string, CatalogProduct> = new Map(
  catalogProducts.map((product) => [product.key, product]),
);

export const catalogGroups: readonly string[] = [...new Set(catalogProducts.map((product) => product.group))];

export function isSpoiledByFrost({ usda, nameRu }: CatalogProduct): boolean {
  return usda !== undefined || FROST_SPOILS.has(nameRu);
}

function fromUsda(record: ProduceRecord): CatalogProduct {
  const { id, nameRu, group, freezingPoint, storageTemp, storageRh, respiration } = record;
  const match = tbalByName.get(TBAL_MATCH.get(id) ?? '');
  const { cpAbove, cpBelow, latent } = match ?? SIEBEL;
  const product: CatalogProduct = {
    key: `usda:${id}`,
    nameRu,
    otherNames: [TBAL_MATCH, TBAL_ALIASES].flatMap((names) => names.get(id) ?? []),
    group,
    tFreeze: freezingPoint ?? match?.tFreeze ?? -1,
    cpAbove,
    cpBelow,
    latent,
    usda: record,
    thermoSource: match?.source ?? 'оценка по Сибелю (влагосодержание 88 %), tзам −1 °C',
  };
  if (match?.respiration) product.respirationTbal = match.respiration;
  if (respiration.length > 0) product.respirationCurve = respiration;
  if (storageTemp) {
    product.regime = {
      t: middle(storageTemp),
      ...(storageRh && { rh: roundTo(middle(storageRh), 1) }),
      range: storageTemp,
      ...(storageRh && { rhRange: storageRh }),
      source: 'USDA AH-66',
    };
  }
  if (match && match.frozenStoreTemp !== null) product.frozenT = match.frozenStoreTemp;
  return product;
}

function fromTbal(item: TbalProduct): CatalogProduct {
  const { name, tFreeze, cpAbove, cpBelow, latent, storeTemp, storeRh } = item;
  const product: CatalogProduct = {
    key: `tbal:${name}`,
    nameRu: name,
    group: PROCESSED.has(name) ? 'Переработанные' : (GROUP_NAMES.get(item.group) ?? item.group),
    tFreeze,
    cpAbove,
    cpBelow,
    latent,
    thermoSource: item.source,
  };
  if (item.respiration) product.respirationTbal = name === 'Сыры' ? CHEESE_RESPIRATION : item.respiration;
  const own = OWN_REGIMES.get(name);
  if (own) product.regime = own;
  else if (storeTemp !== null) {
    product.regime = { t: storeTemp, ...(storeRh && storeRh > 0 && { rh: storeRh }), source: TBAL };
  }
  if (item.frozenStoreTemp !== null) product.frozenT = item.frozenStoreTemp;
  return product;
}

/** The middle of a range to a tenth. */
function middle([low, high]: NumberRange): number {
  return roundTo((low + high) / 2, 0.1);
}
