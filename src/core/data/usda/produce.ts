// Fruit, vegetables and herbs: how the USDA handbook says to store them, what they breathe, and the advice
// that the user reads.
import { decimalText, type NumberRange } from '../../text/numbers.ts';
import { interp } from '../interp.ts';
import produceRows from './produce.json' with { type: 'json' };

export interface ProduceRecord {
  id: string;
  nameEn: string;
  nameRu: string;
  group: string;
  /** Page of the handbook. */
  page: number;
  /** °C and %. */
  storageTemp: NumberRange | null;
  storageRh: NumberRange | null;
  storageLife: StorageLife | null;
  /** Highest freezing point. */
  freezingPoint: number | null;
  /** Gases of a controlled atmosphere, %. */
  o2: NumberRange | null;
  co2: NumberRange | null;
  /** `below`: where chilling does harm, °C. */
  chilling: { sensitive: boolean; below?: number | null } | null;
  ethyleneSensitivity: keyof typeof ETHYLENE_LEVELS | null;
  /** µL/(kg·h) in the handbook's words. */
  ethyleneProduction: string | null;
  /** Measured points by rising temperature. */
  respiration: RespirationPoint[];
  /** Paragraphs of the handbook; empty where there is none. */
  original: { storage: string; ca: string; chilling: string; ethylene: string; retail: string };
  /** A remark of our own. */
  note?: string;
}

export interface StorageLife {
  min: number;
  max: number;
  unit: 'дн.' | 'нед.' | 'мес.';
}

export interface RespirationPoint {
  t: number;
  /** mg CO₂/(kg·h). */
  rate: number;
}

type ProduceOverride = Partial<
  Pick<ProduceRecord, 'storageTemp' | 'storageRh' | 'storageLife' | 'freezingPoint' | 'note'>
>;

const NO_REGIME = 'Режим в справочнике не указан.';

/** Regimes that the handbook gives only in passing or for another use, by produce id. */
const OVERRIDES: Record<string, ProduceOverride> = {
  apple: {
    storageTemp: [-1, 4],
    note: 'Температура зависит от сорта: большинство сортов −1…0 °C, чувствительные к охлаждению (McIntosh, Cortland и др.) 2…4 °C.',
  },
  'annual-culinary-herbs': {
    note: 'Кервель, кориандр, укроп — 0 °C; базилик чувствителен к холоду, хранят при 12 °C.',
  },
  'banana-and-plantain': {
    storageRh: [90, 95],
    note: 'Зелёные бананы 13–14 °C; плантаны 9–12 °C. Ниже 13 °C — повреждение охлаждением.',
  },
  nectarine: { storageTemp: [-1, 0], storageRh: [90, 95], storageLife: life(2, 4, 'нед.') },
  orange: {
    storageTemp: [3, 8],
    storageRh: [90, 95],
    storageLife: life(3, 8, 'нед.'),
    note: 'Режим зависит от района выращивания: калифорнийские 3–8 °C, флоридские 0–1 °C.',
  },
  pear: { storageRh: [90, 95], storageLife: life(2, 7, 'мес.') },
  persimmon: { storageTemp: [0, 1], storageLife: life(2, 3, 'мес.'), freezingPoint: -2 },
  potato: {
    storageTemp: [7, 10],
    storageRh: [95, 98],
    storageLife: life(5, 10, 'мес.'),
    note: 'Столовый картофель после лечебного периода (20 °C) — 7…10 °C; семенной 2…4 °C; для переработки 8…12 °C.',
  },
  'pumpkin-and-winter-squash': { storageRh: [50, 70] },
  quince: { storageTemp: [-0.5, 0] },
  'sweet-corn': { storageTemp: [0, 0], storageRh: [95, 98], storageLife: life(5, 8, 'дн.') },
  sweetpotato: {
    storageTemp: [13, 15],
    storageRh: [85, 95],
    storageLife: life(6, 12, 'мес.'),
    note: 'После лечебного периода (29–32 °C, 85–95 %, 4–7 дн.).',
  },
  tomato: {
    storageTemp: [12.5, 15],
    storageLife: life(1, 3, 'нед.'),
    note: 'Зрелые зелёные 12,5–15 °C; спелые 7–10 °C, несколько дней. Ниже 10 °C — повреждение охлаждением.',
  },
  strawberry: { storageTemp: [0, 0], storageRh: [90, 95], storageLife: life(7, 10, 'дн.') },
  'swiss-chard': { storageTemp: [0, 0], storageRh: [95, 100], storageLife: life(10, 14, 'дн.') },
  turnip: { storageTemp: [0, 0], storageRh: [90, 95], storageLife: life(4, 5, 'мес.') },
  date: { storageTemp: [0, 0], storageRh: [70, 75], storageLife: life(6, 12, 'мес.') },
  garlic: {
    storageTemp: [-1, 0],
    storageRh: [60, 70],
    storageLife: life(6, 7, 'мес.'),
    note: 'Длительное хранение: −1…0 °C, 60–70 %. При 20–30 °C — 1–2 мес.',
  },
  onion: {
    storageTemp: [0, 0],
    storageRh: [65, 70],
    storageLife: life(1, 8, 'мес.'),
    note: 'Сухой лук: 0 °C, 65–70 %. Зелёный лук в пучках: 0 °C, 95–98 %, 3–4 нед.',
  },
  lemon: { storageTemp: [7, 12], storageLife: life(1, 6, 'мес.') },
  cranberry: { storageTemp: [2, 5] },
  'currant-gooseberry-and-elderberry': { storageTemp: [-0.5, 0] },
  fig: { storageLife: life(7, 10, 'дн.') },
  peach: { storageLife: life(2, 4, 'нед.') },
  'plum-and-fresh-prune': { storageLife: life(2, 5, 'нед.') },
  'grape-table': { storageLife: life(1, 6, 'мес.') },
  'mamey-apple': { storageTemp: null, storageRh: null, storageLife: null, note: NO_REGIME },
  sapodilla: { storageTemp: [12, 16], storageRh: [85, 90], storageLife: life(2, 3, 'нед.') },
  sapote: { storageTemp: [13, 18], storageRh: [85, 90], storageLife: life(2, 6, 'нед.') },
  'star-apple': { storageTemp: [3, 6], storageRh: [90, 90], storageLife: life(3, 3, 'нед.') },
  'white-sapote': { storageTemp: null, storageRh: null, storageLife: null, note: NO_REGIME },
  'black-sapote': { note: NO_REGIME },
  lucuma: { note: NO_REGIME },
};

/** All kinds of produce in the order of the handbook, corrected. */
export const produce: readonly ProduceRecord[] = (produceRows as ProduceRecord[]).map((record) => ({
  ...record,
  ...OVERRIDES[record.id],
}));

/** Heat of 1 mg CO₂/(kg·h), W/t: 61 kcal per tonne and day. */
export const W_PER_T_PER_MG_CO2 = (61 * 4186.8) / 86_400;

export const USDA_SOURCE = {
  title: 'USDA Agriculture Handbook 66 (2016)',
  url: 'https://www.ars.usda.gov/ARSUserFiles/oc/np/CommercialStorage/CommercialStorage.pdf',
};

export const UC_DAVIS_SOURCE = {
  title: 'UC Davis Postharvest Technology Center — Produce Facts',
  url: 'https://postharvest.ucdavis.edu/produce-facts-sheets',
};

const ETHYLENE_LEVELS = { high: 'высокая', medium: 'средняя', low: 'низкая' };

/**
 * Heat of respiration at `t`, W/t: exponential between measured points and beyond them, a factor of 2.5 per
 * 10 K from a single point, none in frozen produce.
 */
export function respirationHeatWPerT(points: readonly RespirationPoint[], t: number, tFreeze = -1): number {
  const curve = points.toSorted((a, b) => a.t - b.t);
  const [first] = curve;
  if (!first || t < tFreeze) return 0;
  if (curve.length === 1) return first.rate * 2.5 ** ((t - first.t) / 10) * W_PER_T_PER_MG_CO2;
  const temperatures = curve.map((point) => point.t);
  const logarithms = curve.map((point) => Math.log(point.rate));
  return Math.exp(interp(temperatures, logarithms, t)) * W_PER_T_PER_MG_CO2;
}

/** What the handbook advises, one line a subject. */
export function storageAdvice(record: ProduceRecord): string[] {
  const { note, freezingPoint } = record;
  const lines = [regimeLine(record)];
  if (note !== undefined) lines.push(note);
  if (freezingPoint !== null) lines.push(`Наивысшая точка замерзания: ${decimalText(freezingPoint)} °C.`);
  if (record.chilling) lines.push(chillingLine(record.chilling));

  const ethylene: string[] = [];
  if (record.ethyleneProduction) ethylene.push(`выделение ${ethyleneText(record.ethyleneProduction)}`);
  if (record.ethyleneSensitivity) {
    ethylene.push(`чувствительность ${ETHYLENE_LEVELS[record.ethyleneSensitivity]}`);
  }
  if (ethylene.length > 0) lines.push(`Этилен: ${ethylene.join('; ')}.`);

  const gases: string[] = [];
  if (record.o2) gases.push(`O₂ ${produceRangeText(record.o2, ' %')}`);
  if (record.co2) gases.push(`CO₂ ${produceRangeText(record.co2, ' %')}`);
  if (gases.length > 0) lines.push(`Регулируемая газовая среда: ${gases.join(', ')}.`);
  return lines;
}

/** A range as a text: "0…5 °C", or one number where both ends are the same. */
export function produceRangeText([low, high]: NumberRange, unit: string): string {
  return `${low === high ? '' : `${decimalText(low)}…`}${decimalText(high)}${unit}`;
}

/** The handbook's wording of an ethylene production in Russian. */
export function ethyleneText(text: string): string {
  return text
    .replace(/very (low|little)/i, 'очень низкое')
    .replace(/varies greatly/i, 'сильно зависит от сорта и зрелости')
    .replace(/varies;?/i, 'зависит от зрелости:')
    .replaceAll(' to ', '–')
    .replace(/\(ripe;?\s*/i, '(спелые, ')
    .replace(/(?<=\d)\.(?=\d)/g, ',')
    .replace(/([<>]?)\s*([\d,–]+)/, '$1$2 мкл/(кг·ч)')
    .replace(/\s+/g, ' ')
    .trim();
}

function regimeLine({ storageTemp, storageRh, storageLife }: ProduceRecord): string {
  if (!storageTemp) return 'Режим хранения в справочнике не указан.';
  let line = `Оптимальное хранение: ${produceRangeText(storageTemp, ' °C')}`;
  if (storageRh) line += `, относительная влажность ${produceRangeText(storageRh, ' %')}`;
  if (!storageLife) return `${line}.`;
  const { min, max, unit } = storageLife;
  return `${line}; срок хранения ${[...new Set([min, max])].map(decimalText).join('–')} ${unit}`; // its unit ends in "."
}

function chillingLine({ sensitive, below }: NonNullable<ProduceRecord['chilling']>): string {
  if (!sensitive) return 'К охлаждению не чувствителен.';
  const harm = below ? `: повреждается ниже ${decimalText(below)} °C` : '';
  return `Чувствителен к охлаждению${harm} — не хранить ниже рекомендованной температуры.`;
}

function life(min: number, max: number, unit: StorageLife['unit']): StorageLife {
  return { min, max, unit };
}
