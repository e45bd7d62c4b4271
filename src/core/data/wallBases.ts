// What stands under the insulation of a room or forms the wall of an existing building.
import type { Layer, Surface } from '../records.ts';
import { modernByName } from './insulation.ts';

/** Titles of the groups, in the order in which they are listed. */
export const WALL_BASE_GROUPS = {
  panel: 'Сэндвич-панели здания',
  masonry: 'Кладка',
  concrete: 'Бетон и железобетон',
  light: 'Лёгкие и прочие',
};

export interface WallBase {
  /** Base layers name their construction by it. */
  name: string;
  group: keyof typeof WALL_BASE_GROUPS;
  /** Conductivity in damp operating conditions (Б), as under a cold room. */
  lambda: number;
  /** Conductivity in dry conditions (А); only shown. */
  lambdaA?: number;
  /** kg/m³. */
  density: number;
  /** Usual thicknesses, mm. */
  thicknesses: readonly number[];
  /** Thickness for a new layer, or for one whose thickness is not usual here. */
  defaultMm: number;
  source: string;
  note?: string;
}

const SP50 = 'СП 50.13330, прил. Т, табл. Т.1, условия Б';
const GOST_AERATED = 'ГОСТ 31359-2007, прил. А (влажность 5 %)';
const PANEL_SRC = 'как у панелей камеры: λ заявленная + старение и стыки';

export const WALL_BASES: readonly WallBase[] = [
  {
    name: 'Сэндвич-панель здания ПИР',
    group: 'panel',
    lambda: panelLambda('Сэндвич-панель PIR'),
    density: 40,
    thicknesses: [50, 60, 80, 100, 120, 150, 200],
    defaultMm: 100,
    source: PANEL_SRC,
    note: 'Склады последних 10 лет — чаще всего ПИР 100–150 мм. Толщину видно по торцу панели у проёма или на нащельнике.',
  },
  {
    name: 'Сэндвич-панель здания ППУ',
    group: 'panel',
    lambda: panelLambda('Сэндвич-панель PUR (ППУ)'),
    density: 40,
    thicknesses: [50, 60, 80, 100, 120, 150, 200],
    defaultMm: 100,
    source: PANEL_SRC,
    note: 'Пенополиуретан: по теплу как ПИР. Старые панели (15+ лет) могут иметь просевший или отслоившийся утеплитель — тогда толщину берите меньше фактической.',
  },
  {
    name: 'Сэндвич-панель здания минвата',
    group: 'panel',
    lambda: panelLambda('Сэндвич-панель минвата'),
    density: 110,
    thicknesses: [50, 80, 100, 120, 150, 200, 250],
    defaultMm: 120,
    source: PANEL_SRC,
    note: 'Частый вариант для складов и производств (НГ). Теплоизоляция в 2 раза хуже ПИР; от сырости со стороны камеры промокает — при отрицательной t камеры лучше поставить свою стену из панелей.',
  },
  {
    name: 'Сэндвич-панель здания ППС',
    group: 'panel',
    lambda: panelLambda('Сэндвич-панель EPS (ПСБ-С)'),
    density: 20,
    thicknesses: [50, 80, 100, 150, 200],
    defaultMm: 100,
    source: PANEL_SRC,
    note: 'Пенополистирол: бюджетные и старые здания.',
  },
  {
    name: 'Кирпич керамический полнотелый',
    group: 'masonry',
    lambda: 0.81,
    lambdaA: 0.7,
    density: 1800,
    thicknesses: [120, 250, 380, 510, 640],
    defaultMm: 380,
    source: `${SP50} (кирпич глиняный обыкновенный на цементно-песчаном растворе)`,
    note: 'Толщина кладки: в полкирпича 120, в кирпич 250, в 1,5 кирпича 380, в 2 кирпича 510 мм.',
  },
  {
    name: 'Кирпич силикатный',
    group: 'masonry',
    lambda: 0.87,
    lambdaA: 0.76,
    density: 1800,
    thicknesses: [120, 250, 380, 510, 640],
    defaultMm: 380,
    source: `${SP50} (кирпич силикатный на цементно-песчаном растворе)`,
  },
  {
    name: 'Кирпич керамический пустотелый',
    group: 'masonry',
    lambda: 0.64,
    lambdaA: 0.58,
    density: 1400,
    thicknesses: [120, 250, 380, 510],
    defaultMm: 380,
    source: `${SP50} (керамический пустотный 1400 кг/м³ брутто на цементно-песчаном растворе)`,
  },
  {
    name: 'Газобетон D400',
    group: 'masonry',
    lambda: 0.117,
    lambdaA: 0.113,
    density: 400,
    thicknesses: [200, 250, 300, 375, 400, 500],
    defaultMm: 300,
    source: GOST_AERATED,
    note: 'Кладка на клею (шов 2–3 мм). На цементном растворе λ кладки выше на 20–25 %.',
  },
  {
    name: 'Газобетон D500',
    group: 'masonry',
    lambda: 0.147,
    lambdaA: 0.141,
    density: 500,
    thicknesses: [200, 250, 300, 375, 400, 500],
    defaultMm: 300,
    source: GOST_AERATED,
    note: 'Самый распространённый газобетон. Кладка на клею; на цементном растворе λ выше на 20–25 %.',
  },
  {
    name: 'Газобетон D600',
    group: 'masonry',
    lambda: 0.183,
    lambdaA: 0.16,
    density: 600,
    thicknesses: [200, 250, 300, 375, 400],
    defaultMm: 300,
    source: GOST_AERATED,
  },
  {
    name: 'Пенобетон D800 (неавтоклавный)',
    group: 'masonry',
    lambda: 0.37,
    lambdaA: 0.33,
    density: 800,
    thicknesses: [200, 300, 400],
    defaultMm: 300,
    source: `${SP50} (газо- и пенобетон 800 кг/м³)`,
  },
  {
    name: 'Керамзитобетонные блоки',
    group: 'masonry',
    lambda: 0.52,
    lambdaA: 0.44,
    density: 1200,
    thicknesses: [190, 390],
    defaultMm: 390,
    source: `${SP50} (керамзитобетон 1200 кг/м³)`,
    note: 'Пустотные блоки теплее сплошного керамзитобетона — расчёт идёт с запасом.',
  },
  {
    name: 'Железобетон',
    group: 'concrete',
    lambda: 2.04,
    lambdaA: 1.92,
    density: 2500,
    thicknesses: [120, 160, 180, 200, 250, 300],
    defaultMm: 200,
    source: `${SP50} (железобетон 2500 кг/м³)`,
    note: 'Стеновые панели, монолит, плиты перекрытия и пола.',
  },
  {
    name: 'Бетон тяжёлый',
    group: 'concrete',
    lambda: 1.86,
    lambdaA: 1.74,
    density: 2400,
    thicknesses: [100, 150, 200, 250, 300],
    defaultMm: 200,
    source: `${SP50} (бетон на гравии или щебне 2400 кг/м³)`,
    note: 'Стяжки и подготовка пола, монолит без армирования.',
  },
  {
    name: 'Профлист (холодная стена)',
    group: 'light',
    lambda: 58,
    density: 7850,
    thicknesses: [1],
    defaultMm: 1,
    source: `${SP50} (сталь)`,
    note: 'Неутеплённый ангар или навес: стена почти не сопротивляется теплу — теплоприток как от улицы. Если стена утеплена минватой, добавьте её в колонку «Изоляция».',
  },
  {
    name: 'Дерево (брус, доска)',
    group: 'light',
    lambda: 0.18,
    lambdaA: 0.14,
    density: 500,
    thicknesses: [50, 100, 150, 200],
    defaultMm: 150,
    source: `${SP50} (сосна и ель поперёк волокон)`,
  },
];

export const wallBaseByName: ReadonlyMap<string, WallBase> = new Map(
  WALL_BASES.map((base) => [base.name, base]),
);

export function isWallBase(name: string | undefined): boolean {
  return name !== undefined && wallBaseByName.has(name);
}

/**
 * The layer that carries a surface and the one that insulates it, both as they stand in the surface. A single
 * layer of a room's own surface is its panel; a single layer of an existing building's wall is the wall.
 */
export function splitLayers({ noPanels, layers }: Pick<Surface, 'noPanels' | 'layers'>): {
  base?: Layer;
  ins?: Layer;
} {
  const [first] = layers;
  const last = layers.at(-1);
  if (!first || !last) return {};
  if (layers.length > 1) return { base: first, ins: last };
  return noPanels ? { base: first } : { ins: first };
}

/** A building's panel insulates like the room's panel with the same core. */
function panelLambda(name: string): number {
  return modernByName.get(name)!.lambda;
}
