// What the editor calls its places: stages of work, the screens inside them, the pictures beside them and the
// layers of those pictures.
import type { LoadId } from '../records.ts';
import type { ScreenId } from '../screens.ts';
import type { StageId } from './objectTypes.ts';

export const VIEW_TITLES = {
  plan: 'План',
  elev: 'Фасады и разрезы',
  wh3d: '3D склада',
  room3d: '3D камеры',
  cut: 'Раскрой панелей',
  doc: 'Документ',
};
export type ViewId = keyof typeof VIEW_TITLES;

export interface ProjectStage {
  id: StageId;
  /** Screens of the stage; the first one opens with it. */
  screens: readonly ScreenId[];
  views: readonly ViewId[];
}

/** Stages in the order of work. Their titles and hints are texts of the page. */
export const STAGES: readonly ProjectStage[] = [
  { id: 'layout', screens: ['rooms'], views: ['plan', 'elev', 'wh3d'] },
  { id: 'mode', screens: ['product', 'ops'], views: ['plan', 'elev', 'room3d', 'wh3d'] },
  { id: 'storage', screens: ['storage'], views: ['plan', 'wh3d'] },
  { id: 'envelope', screens: ['walls', 'panels'], views: ['room3d', 'plan', 'elev', 'wh3d', 'cut'] },
  { id: 'equip', screens: ['coolers', 'equipment', 'plan'], views: ['plan', 'elev', 'wh3d', 'room3d'] },
  { id: 'build', screens: ['build'], views: ['doc'] },
  { id: 'cost', screens: ['cost'], views: ['doc'] },
];

export function stageById(id: StageId): ProjectStage {
  return STAGES.find((stage) => stage.id === id)!;
}

/** The properties of the object belong to the first stage. */
export function stageOfScreen(screen: ScreenId): StageId {
  return STAGES.find(({ screens }) => screens.includes(screen))?.id ?? 'layout';
}

// ---------------------------------------------------------------- the steps of a room

export const CHAMBER_STEPS = ['product', 'storage', 'walls', 'ops', 'coolers', 'equipment'] as const;
export type ChamberStep = (typeof CHAMBER_STEPS)[number];

/** The steps of a room: one without cold has only its walls. */
export function chamberStepsFor(cooled: boolean): readonly ScreenId[] {
  return cooled ? CHAMBER_STEPS : ['walls'];
}

export function isChamberStep(screen: ScreenId): screen is ChamberStep {
  return CHAMBER_STEPS.some((step) => step === screen);
}

/** The step that decides an item of the balance. */
export const LOAD_STEP: Readonly<Record<LoadId, ChamberStep>> = {
  product: 'product',
  coldProduct: 'product',
  respiration: 'product',
  walls: 'walls',
  coldWalls: 'walls',
  infiltration: 'walls',
  coldDoors: 'walls',
  doors: 'walls',
  ventilation: 'ops',
  lighting: 'ops',
  people: 'ops',
  forklifts: 'ops',
  fans: 'coolers',
  defrost: 'coolers',
};

// ---------------------------------------------------------------- layers

export const LAYER_TITLES = {
  building: 'Здание, оси, колонны',
  grid: 'Сетка',
  doors: 'Двери и ворота',
  storage: 'Складирование (боксы, стеллажи)',
  coolers: 'Воздухоохладители',
  jets: 'Струи воздухоохладителей',
  units: 'Агрегаты и конденсаторы',
  routes: 'Холодильные трассы',
  outwall: 'Наружные стены',
  dims: 'Размеры',
  labels: 'Подписи',
};
export type LayerId = keyof typeof LAYER_TITLES;

/** The pictures that a layer belongs to. */
export const LAYER_VIEWS: Readonly<Record<LayerId, readonly ViewId[]>> = {
  building: ['plan', 'elev', 'wh3d'],
  grid: ['plan'],
  doors: ['plan', 'elev', 'wh3d'],
  storage: ['plan', 'wh3d'],
  coolers: ['plan', 'wh3d'],
  jets: ['plan'],
  units: ['plan', 'elev', 'wh3d'],
  routes: ['plan', 'wh3d'],
  outwall: ['plan'],
  dims: ['plan', 'elev'],
  labels: ['plan', 'elev', 'wh3d'],
};

export const HIDDEN_LAYERS_DEFAULT: Readonly<Record<StageId, readonly LayerId[]>> = {
  layout: [],
  mode: ['jets', 'routes'],
  storage: ['jets', 'units', 'routes'],
  envelope: ['storage', 'coolers', 'jets', 'units', 'routes'],
  equip: [],
  build: [],
  cost: [],
};
