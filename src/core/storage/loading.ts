// How much a full room holds, estimated from its floor before anybody has laid out the goods.
import { catalogByKey } from '../data/catalog.ts';
import type { CalcMethod, ProductLoad, RoomInput } from '../records.ts';
import { decimalText, fixed } from '../text/numbers.ts';

export const LOADING_KINDS = {
  pallets: 'Штабели на поддонах',
  racks: 'Стеллажи',
  hanging: 'Туши на подвесных путях',
  bulk: 'Навалом / в контейнерах',
};
export type LoadingKind = keyof typeof LOADING_KINDS;

/** Loading density by group of the product catalogue, kg/m³. */
const DENSITY_BY_GROUP: ReadonlyMap<string, number> = new Map([
  ['Мясо', 350],
  ['Рыба и морепродукты', 400],
  ['Молочные', 450],
  ['Фрукты', 320],
  ['Ягоды', 250],
  ['Цитрусовые', 330],
  ['Овощи', 330],
  ['Бахчевые', 350],
  ['Зелень и травы', 160],
  ['Грибы', 220],
  ['Переработанные', 450],
  ['Прочие', 380],
]);

/** Products that are packed denser or looser than their group, kg/m³. */
const DENSITY_BY_NAME: ReadonlyMap<string, number> = new Map([
  ['Картофель', 650],
  ['Морковь', 550],
  ['Свёкла', 600],
  ['Капуста белокочанная', 400],
  ['Лук репчатый', 500],
  ['Яблоки', 380],
  ['Груши', 380],
  ['Масло сливочное', 700],
  ['Сыры', 450],
  ['Яйца', 260],
  ['Мороженое', 450],
  ['Свинина', 450],
  ['Баранина', 300],
  ['Говядина постная', 350],
  ['Говядина жирная', 350],
  ['Птица, дичь', 400],
  ['Цветы срезанные', 60],
  ['Вино', 600],
]);

const OTHER_DENSITY = 350;
/** Carcasses on hanging tracks, by floor area. */
const HANGING_KG_PER_M2 = 250;
/** The table method knows one floor-use factor and one density, kg/m³. */
const TBAL_AREA_FACTOR = 0.84;
const TBAL_DENSITY = 300;

export interface LoadingOptions {
  kind: LoadingKind;
  /** What the user typed in place of the usual value. */
  stackHeight?: number;
  /** Share of the floor under goods. */
  areaFactor?: number;
  /** kg/m³, of hanging goods kg/m². */
  density?: number;
}

export interface LoadingEstimate {
  mass: number;
  /** Area of the floor, m². */
  area: number;
  areaFactor: number;
  stackHeight: number;
  density: number;
  formula: string;
}

/** kg/m³, of hanging goods kg/m². */
export function defaultDensity(name: string, group: string, kind: LoadingKind): number {
  if (kind === 'hanging') return HANGING_KG_PER_M2;
  return DENSITY_BY_NAME.get(name) ?? DENSITY_BY_GROUP.get(group) ?? OTHER_DENSITY;
}

/** Density of stacked goods, kg/m³. */
export function stackedDensity(product: Pick<ProductLoad, 'key' | 'name'> | undefined): number {
  const group = catalogByKey.get(product?.key ?? '')?.group ?? 'Прочие';
  return defaultDensity(product?.name ?? '', group, 'pallets');
}

/** Usual share of the floor under goods: aisles take a smaller share of a larger floor. */
export function defaultAreaFactor(area: number, kind: LoadingKind): number {
  const base = area <= 20 ? 0.55 : area <= 100 ? 0.68 : area <= 400 ? 0.75 : 0.82;
  return base * (kind === 'racks' ? 0.75 : kind === 'hanging' ? 0.9 : 1);
}

export function storedMass(
  /** With the floor that rooms inside it take, m². */
  room: Pick<RoomInput, 'length' | 'width' | 'height'> & { takenM2?: number | undefined },
  product: { name: string; group: string },
  options: LoadingOptions,
  method: CalcMethod,
): LoadingEstimate {
  const { kind } = options;
  const tbal = method === 'tbal';
  const area = room.length * room.width - (room.takenM2 ?? 0);
  const stackHeight = options.stackHeight ?? Math.max(0.5, room.height - 0.5);
  const areaFactor = options.areaFactor ?? (tbal ? TBAL_AREA_FACTOR : defaultAreaFactor(area, kind));
  const density =
    options.density ?? (tbal ? TBAL_DENSITY : defaultDensity(product.name, product.group, kind));
  const hanging = kind === 'hanging';
  const factors = [
    fixed(area, 1),
    fixed(areaFactor, 2),
    ...(hanging ? [] : [fixed(stackHeight, 2)]),
    decimalText(density),
  ];
  return {
    mass: area * areaFactor * (hanging ? 1 : stackHeight) * density,
    area,
    areaFactor,
    stackHeight,
    density,
    formula: `${hanging ? 'F·βF·q' : 'F·βF·hшт·ρ'} = ${factors.join(' · ').replaceAll('.', ',')}`,
  };
}
