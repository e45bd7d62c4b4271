// Words that several parts of the proposal share, as they stand within a sentence unless said otherwise.
import type { CoolerFigures } from '../../coolers/designedCoolers.ts';
import type { CoolerType } from '../../coolers/purposes.ts';
import type {
  Adjacency,
  ChamberInput,
  CoolerTypeId,
  Door,
  DoorKind,
  DoorProtection,
  LoadId,
  ProductMode,
  SystemOptionId,
} from '../../records.ts';
import { fmtMetres, num, numFixed, roundTo, roundUp, TOLERANCE } from '../../text/numbers.ts';
import { lowerFirst, plural } from '../../text/words.ts';
import type { KpBuildFlags } from './context.ts';
import type { KpColdChamber } from './rooms.ts';

/** "9,4 кВт". */
export function kwText(kw: number, decimals = 1): string {
  return `${numFixed(kw, decimals)} кВт`;
}

/** What each cooler without a model must give at least: together they make up what the room needs as it is printed. */
export function coolerNeed({ count, qEach }: Pick<CoolerFigures, 'count' | 'qEach'>): number {
  return count > 1 ? roundUp(roundTo(count * qEach, 0.1) / count, 0.1) : qEach;
}

/** "1,2 × 2,1 м": the size of a door's opening. */
export function openingText({ width, height }: Pick<Door, 'width' | 'height'>): string {
  return `${fmtMetres(width)} × ${fmtMetres(height)} м`;
}

/** Whether the first also reads smaller than the second where both stand in tenths, kW. */
export function readsSmaller(kw: number, other: number): boolean {
  return roundTo(kw, 0.1) < roundTo(other, 0.1) - TOLERANCE;
}

/** "2 камеры". */
export function chambersText(n: number): string {
  return `${n} ${plural(n, 'камера', 'камеры', 'камер')}`;
}

/** "3 партии". */
export function batchesText(n: number): string {
  return `${num(n, 1)} ${plural(n, 'партия', 'партии', 'партий')}`;
}

/** "2 помещения". */
export function roomsText(n: number): string {
  return `${n} ${plural(n, 'помещение', 'помещения', 'помещений')}`;
}

/** "2 двери". */
export function doorsText(n: number): string {
  return `${n} ${plural(n, 'дверь', 'двери', 'дверей')}`;
}

/** "2 воздухоохладителя". */
export function coolersText(n: number): string {
  return `${n} ${plural(n, 'воздухоохладитель', 'воздухоохладителя', 'воздухоохладителей')}`;
}

/** "2 агрегата". */
export function unitsText(n: number): string {
  return `${n} ${plural(n, 'агрегат', 'агрегата', 'агрегатов')}`;
}

const LOAD_TITLES: Readonly<Record<LoadId, string>> = {
  product: 'Охлаждение продукта и тары',
  respiration: 'Дыхание продукта',
  walls: 'Ограждения: стены, потолок, пол',
  fans: 'Вентиляторы воздухоохладителей',
  ventilation: 'Обменная вентиляция',
  defrost: 'Оттайка',
  lighting: 'Освещение',
  people: 'Персонал',
  infiltration: 'Инфильтрация через двери',
  doors: 'Двери: полотно и обогрев проёма',
  forklifts: 'Погрузчики',
  coldWalls: 'Отток тепла через ограждения к более холодным',
  coldDoors: 'Холодный воздух через двери из более холодных камер',
  coldProduct: 'Отогрев холодного продукта',
};

/** An item of the heat balance as a row of a table begins. */
export function loadTitle(id: LoadId, { mode }: Pick<ChamberInput, 'mode'>): string {
  return id === 'product' && mode === 'freezing' ? 'Заморозка продукта и тары' : LOAD_TITLES[id];
}

/** What several doors of a kind are. */
export const DOOR_KIND_PLURALS: Readonly<Record<DoorKind, string>> = {
  РДО: 'распашные одностворчатые',
  РДД: 'распашные двустворчатые',
  ОД: 'откатные',
  СВ: 'секционные',
  ПР: 'проёмы без двери',
};

/** What several coolers of a type are. */
const COOLER_TYPE_PLURALS: Readonly<Record<CoolerTypeId, string>> = {
  cubic: 'кубические (однопоточные)',
  twoWay: 'двухпоточные потолочные',
  lowProfile: 'низкопрофильные',
  agro: 'аграрная серия',
  shock: 'шок-фростеры (скороморозильные)',
};

/** "кубический (однопоточный)", and of several "кубические (однопоточные)". */
export function coolerTypeText({ id, title }: Pick<CoolerType, 'id' | 'title'>, count: number): string {
  return count > 1 ? COOLER_TYPE_PLURALS[id] : lowerFirst(title);
}

const COUNTED_DOORS: Readonly<
  Record<Exclude<DoorKind, 'СВ'>, readonly [one: string, few: string, many: string]>
> = {
  РДО: [
    'распашная одностворчатая дверь',
    'распашные одностворчатые двери',
    'распашных одностворчатых дверей',
  ],
  РДД: ['распашная двустворчатая дверь', 'распашные двустворчатые двери', 'распашных двустворчатых дверей'],
  ОД: ['откатная дверь', 'откатные двери', 'откатных дверей'],
  ПР: ['проём без двери', 'проёма без двери', 'проёмов без двери'],
};

/** "5 откатных дверей"; gates, which have no singular, are counted behind their name. */
export function doorsOfKindText(n: number, kind: DoorKind): string {
  if (kind === 'СВ') return `секционные ворота (${n} шт)`;
  return `${n} ${plural(n, ...COUNTED_DOORS[kind])}`;
}

export const PROTECTION_TITLES: Readonly<Record<DoorProtection, string>> = {
  none: 'без защиты проёма',
  stripCurtain: 'ПВХ-завеса',
  airCurtain: 'воздушная завеса',
};

export const MODE_NAMES: Readonly<Record<ProductMode, string>> = {
  storage: 'хранение',
  cooling: 'охлаждение',
  freezing: 'заморозка',
};

/** What lies beyond a wall that no room of the project stands behind. */
export const ADJACENCY_NAMES: Readonly<Record<Adjacency, string>> = {
  outdoor: 'улица',
  adjacentRoom: 'смежное помещение',
  corridor: 'помещение',
  ground: 'грунт',
};

/** Titles of the options in the order in which the proposal names them. */
export const OPTION_TITLES: Readonly<Record<SystemOptionId, string>> = {
  eev: 'электронный ТРВ',
  lowAmbient: 'зимний пуск',
  inverter: 'частотный привод',
  hotGasDefrost: 'оттайка горячим газом',
  oilSeparator: 'маслоотделитель',
  accumulator: 'отделитель жидкости',
  leakDetector: 'датчик утечки',
  largeReceiver: 'увеличенный ресивер',
  remoteMonitoring: 'удалённый мониторинг',
  heatRecovery: 'рекуперация тепла',
  acousticHood: 'шумозащитный кожух',
};
export const OPTION_ORDER = Object.keys(OPTION_TITLES) as readonly SystemOptionId[];

export function optionTitle({ eq }: Pick<KpColdChamber, 'eq'>, id: SystemOptionId): string {
  const isDigital = id === 'inverter' && eq.unit.control === 'digital';
  return isDigital ? 'цифровой ведущий компрессор' : OPTION_TITLES[id];
}

/** What the power that a system draws rests on. */
export function powerBasis({ exact }: Pick<KpColdChamber['eq'], 'exact'>): string {
  return exact ? 'расчёт цикла' : 'оценка';
}

/** The construction part as a heading. */
export function buildTitle({ canopy, frame }: Pick<KpBuildFlags, 'canopy' | 'frame'>): string {
  if (canopy && frame) return 'Навес, каркас здания и строительная часть';
  if (frame) return 'Каркас здания и строительная часть';
  return canopy ? 'Навес и строительная часть' : 'Строительная часть';
}

/** What the construction part covers, in the genitive. */
export function buildWords({ canopy, frame }: Pick<KpBuildFlags, 'canopy' | 'frame'>): string {
  if (canopy && frame) return 'навеса и каркаса здания';
  return canopy ? 'навеса' : 'каркаса здания';
}
