// How the elements of a model look in the vector views. What is shaded by its direction needs its colour as a
// value; the outlines are tokens of the page.
import type { ModelLayer } from '../../core/plan/modelElement.ts';

interface LayerLook {
  title: string;
  colour: string;
  /** How far the layer rises when the model is taken apart; below 0 it sinks. */
  lift: number;
}

/** Layers in the order of their list: from the roof down. */
export const MODEL_LAYERS: Readonly<Record<ModelLayer, LayerLook>> = {
  roof: { title: 'Кровля', colour: '#c25b2e', lift: 4.5 },
  purlins: { title: 'Прогоны', colour: '#0f7b6c', lift: 3 },
  trusses: { title: 'Фермы', colour: '#3d6a9e', lift: 2 },
  bracing: { title: 'Связи', colour: '#7a828c', lift: 2 },
  hangers: { title: 'Подвесы потолка', colour: '#d55e00', lift: 1.5 },
  columns: { title: 'Колонны', colour: '#2f3e52', lift: 1 },
  coolers: { title: 'Воздухоохладители', colour: '#0072b2', lift: 0 },
  units: { title: 'Агрегаты', colour: '#4d5a68', lift: 0 },
  route: { title: 'Трасса', colour: '#d55e00', lift: 0 },
  storage: { title: 'Складирование', colour: '#c9a26b', lift: 0 },
  chambers: { title: 'Камеры', colour: '#56b4e9', lift: 0 },
  curb: { title: 'Подбетонка и песок', colour: '#b9b2a4', lift: 0 },
  floor: { title: 'Пол', colour: '#c9c3b6', lift: -1 },
  foundations: { title: 'Фундаменты', colour: '#a7adb5', lift: -2 },
  grid: { title: 'Оси', colour: '#9aa3ad', lift: 0 },
};

export const LAYER_ORDER = Object.keys(MODEL_LAYERS) as ModelLayer[];

const TONE_COLOURS: Readonly<Record<string, string>> = {
  existing: '#d5d8dc',
  active: '#56b4e9',
  frozen: '#7fb8e6',
  chilled: '#a9d8f2',
  cooler: '#2f86c9',
  unit: '#4d5a68',
  roof: '#d9825e',
  heat: '#ead7cd',
  sand: '#e8dcc0',
  fill: '#cdbf9c',
  floor: '#cfc9bd',
  concrete: '#bdb6a8',
};

/** Colour of a box or a face: many tones, such as those of goods, have the colour of their layer. */
export function colourOf({ tone = '', layer }: { tone?: string; layer: ModelLayer }): string {
  return Object.hasOwn(TONE_COLOURS, tone) ? TONE_COLOURS[tone]! : MODEL_LAYERS[layer].colour;
}

/** A colour written #rrggbb, lighter or darker by a factor. */
export function shadeColour(colour: string, factor: number): string {
  const channels = [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16));
  return `rgb(${channels.map((channel) => Math.round(Math.min(255, channel * factor))).join(',')})`;
}
