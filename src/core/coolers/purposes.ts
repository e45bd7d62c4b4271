// What a room is for, and the kinds of air coolers and defrost it can have. The purpose is the one choice
// from which every other setting of a cooler follows.
import type { CoolerTypeId, DefrostKindId, FanMotor, ProductMode, PurposeId } from '../records.ts';
import { FROZEN_ROOM_T } from '../room/regime.ts';
import { inRange, type NumberRange, roundTo } from '../text/numbers.ts';

export interface RoomPurpose {
  id: PurposeId;
  title: string;
  /** Room temperatures of the purpose, °C; absent: any. */
  t?: NumberRange;
  /** The temperature a room gets when it is moved into the range, °C. */
  tTyp?: number;
  /** Air humidity in words: "85–90", "—" (no design quantity here) or "по вводу" (as entered). */
  rh: string;
  type: CoolerTypeId;
  /** Difference between room air and evaporation, K; absent: by humidity. */
  dt?: number;
  /** Defrost kind at a room temperature. */
  defrost: (t: number) => DefrostKindId;
  fans: FanMotor;
  /** Air changes per hour through the coolers. */
  circ?: NumberRange;
  /** The air flow is raised to the lower bound of `circ` when the heat alone needs less. */
  circRaise?: true;
  /** Highest air speed where people work, m/s. */
  vZone?: number;
  /** Air speed at the product, m/s. */
  vProduct?: number;
  /** Noise limit at 3 m, dB(A). */
  noiseDb?: number;
  /** Hint under the choice. */
  note: string;
}

export interface CoolerType {
  id: CoolerTypeId;
  title: string;
  /**
   * Where the cooler hangs: at a wall, blowing to the opposite one, or along the middle of the ceiling, blowing to both
   * sides.
   */
  mount: 'wall' | 'ceiling';
  /** Longest throw, m; of a ceiling cooler to each side. */
  throwMax: number;
  /** Air speed at the outlet, m/s. */
  v0: number;
  /** Jets of one cooler. */
  jets: number;
  /** Fan power per 1000 m³/h of a small cooler, kW. */
  fanKwPer1000: number;
  /** Lowest room temperature at which air alone defrosts them, °C; absent: that of the defrost kind. */
  airDefrostFromC?: number;
  note: string;
}

export interface DefrostKind {
  id: DefrostKindId;
  title: string;
  /** Lowest room temperature at which the kind works, °C. */
  tMin?: number;
  /** Share of the defrost heat that reaches the room. */
  fraction: number;
  /** Defrosts a day. */
  cycles: number;
  /** Length of one defrost, min. */
  minutes: number;
  /** Defrost heat as heater power per kW of cooling, at a room temperature. */
  kwPerKw: (t: number) => number;
  note: string;
}

const electricBelow = (limit: number) => (t: number) => (t < limit ? 'electric' : 'air');

/** Purposes of rooms in the order in which they are offered. */
export const PURPOSES = rowsWithIds<PurposeId, RoomPurpose>({
  none: {
    title: 'Без холода (офис, тех. помещение)',
    rh: '—',
    type: 'cubic',
    defrost: () => 'off',
    fans: 'AC',
    note: 'Помещение не охлаждаем: без воздухоохладителей, агрегата и трассы, в смете только его панели. Его температура идёт в баланс соседних камер через общие стены.',
  },
  auto: {
    title: 'Авто по температуре',
    rh: 'по вводу',
    type: 'cubic',
    defrost: electricBelow(2),
    fans: 'AC',
    note: 'Как раньше: кубический ВО на стене, ΔT по влажности, ТЭНы ниже +2 °C. Расход и кратность не проверяются.',
  },
  chilled: {
    title: 'Хранение охлаждённого (мясо, молочка)',
    t: [-2, 6],
    tTyp: 2,
    rh: '85–90',
    type: 'cubic',
    dt: 7,
    defrost: electricBelow(2),
    fans: 'AC',
    note: 'Кубические ВО под потолком, продув к противоположной стене; скорость у продукта 0,2–0,5 м/с.',
  },
  produce: {
    title: 'Овощи и фрукты (аграрная серия)',
    t: [-1, 13],
    tTyp: 2,
    rh: '90–95',
    type: 'agro',
    dt: 4,
    defrost: electricBelow(1),
    fans: 'EC',
    circ: [20, 60],
    note: 'Большая поверхность и малый ΔT 3–5 К держат влажность 90–95 % и не сушат продукт. Кратность циркуляции 20–60 в час; EC-вентиляторы снижают обдув после охлаждения.',
  },
  frozen: {
    title: 'Хранение замороженного',
    t: [-30, -15],
    tTyp: FROZEN_ROOM_T,
    rh: '90–95',
    type: 'cubic',
    dt: 7,
    defrost: () => 'electric',
    fans: 'AC',
    note: 'Кубические ВО, ТЭНы или горячий газ, обогрев поддона и дренажа, диффузор с обогревом.',
  },
  blastChill: {
    title: 'Шоковое охлаждение',
    t: [-8, 2],
    tTyp: -3,
    rh: '—',
    type: 'shock',
    dt: 8,
    defrost: () => 'electric',
    fans: 'AC',
    vProduct: 2,
    note: 'Цикл охлаждения с +70 до +3 °C за 90 мин; скорость у продукта 1,5–3 м/с, высоконапорные вентиляторы. Оттайка после цикла.',
  },
  blastFreeze: {
    title: 'Шоковая заморозка',
    t: [-45, -25],
    tTyp: -30,
    rh: '—',
    type: 'shock',
    dt: 8,
    defrost: () => 'hotGas',
    fans: 'AC',
    vProduct: 4,
    note: 'Заморозка до −18 °C в центре за 240 мин; скорость у продукта 3–6 м/с, переменный шаг ламелей против быстрого обмерзания. Оттайка после цикла.',
  },
  workshop: {
    title: 'Цех фасовки или разделки',
    t: [6, 14],
    tTyp: 10,
    rh: '60–75',
    type: 'twoWay',
    dt: 9,
    defrost: () => 'air',
    fans: 'EC',
    circ: [10, 20],
    circRaise: true,
    vZone: 0.3,
    noiseDb: 60,
    note: 'Люди на рабочих местах: двухпоточные ВО под потолком по всей длине, мягкая струя, скорость в рабочей зоне не выше 0,3 м/с, малый шум.',
  },
  dispatch: {
    title: 'Экспедиция или зона приёмки',
    t: [0, 10],
    tTyp: 5,
    rh: '70–85',
    type: 'twoWay',
    dt: 8,
    defrost: electricBelow(2),
    fans: 'AC',
    circ: [10, 30],
    circRaise: true,
    vZone: 0.5,
    noiseDb: 65,
    note: 'Двухпоточные или кубические ВО; люди и погрузчики, скорость в зоне до 0,5 м/с.',
  },
});

/** Kinds of coolers in the order in which they are offered. */
export const TYPES = rowsWithIds<CoolerTypeId, CoolerType>({
  cubic: {
    title: 'Кубический (однопоточный)',
    mount: 'wall',
    throwMax: 20,
    v0: 8,
    jets: 1,
    fanKwPer1000: 0.065,
    note: 'Под потолком у стены, дует к противоположной стене.',
  },
  twoWay: {
    title: 'Двухпоточный потолочный',
    mount: 'ceiling',
    throwMax: 8,
    v0: 4,
    jets: 2,
    fanKwPer1000: 0.055,
    note: 'Под потолком по оси помещения, дует в обе стороны; мягкая струя.',
  },
  lowProfile: {
    title: 'Низкопрофильный',
    mount: 'wall',
    throwMax: 12,
    v0: 6,
    jets: 1,
    fanKwPer1000: 0.05,
    note: 'Малые камеры, потолок до 3 м.',
  },
  agro: {
    title: 'Аграрная серия',
    mount: 'wall',
    throwMax: 40,
    v0: 7,
    jets: 1,
    fanKwPer1000: 0.065,
    airDefrostFromC: 1, // the large surface
    note: 'Большая поверхность, малый ΔT, большой расход воздуха.',
  },
  shock: {
    title: 'Шок-фростер (скороморозильный)',
    mount: 'wall',
    throwMax: 20,
    v0: 10,
    jets: 1,
    fanKwPer1000: 0.12,
    note: 'Высоконапорные вентиляторы 150–300 Па, воздух через тележки с продуктом.',
  },
});

/** Kinds of defrost in the order in which they are offered. */
export const DEFROSTS = rowsWithIds<DefrostKindId, DefrostKind>({
  off: {
    title: 'Не нужна',
    tMin: 2,
    fraction: 0,
    cycles: 0,
    minutes: 0,
    kwPerKw: () => 0,
    note: 'Камера выше +2 °C, ВО не обмерзает.',
  },
  air: {
    title: 'Естественная (вентиляторами)',
    tMin: 2,
    fraction: 0,
    cycles: 4,
    minutes: 30,
    kwPerKw: () => 0,
    note: 'Компрессор стоит, вентиляторы обдувают теплообменник воздухом камеры.',
  },
  electric: {
    title: 'Электрическая (ТЭНы)',
    fraction: 0.4,
    cycles: 4,
    minutes: 25,
    kwPerKw: (t) => (t < -10 ? 0.8 : 0.6),
    note: 'ТЭНы в теплообменнике, обогрев поддона и дренажа; мощность — в электрощит.',
  },
  hotGas: {
    title: 'Горячим газом',
    fraction: 0.25,
    cycles: 4,
    minutes: 12,
    kwPerKw: () => 0.6,
    note: 'Узел горячего газа в схеме агрегата, отделитель жидкости; обогрев дренажа.',
  },
  water: {
    title: 'Водяная (оросительная)',
    fraction: 0.15,
    cycles: 1,
    minutes: 15,
    kwPerKw: () => 0.5,
    note: 'Подвод воды и слив, обогрев слива; для крупных шок-фростеров и туннелей.',
  },
  reverse: {
    title: 'Реверсом цикла',
    fraction: 0.25,
    cycles: 4,
    minutes: 12,
    kwPerKw: () => 0.6,
    note: 'Агрегат с 4-ходовым клапаном.',
  },
});

/** The rows of a table, each with its key as `id`. A kind without a row does not compile. */
function rowsWithIds<Id extends string, Row extends { id: Id }>(
  rows: Record<Id, Omit<Row, 'id'>>,
): readonly Row[] {
  return (Object.keys(rows) as Id[]).map((id) => ({ id, ...rows[id] }) as Row);
}

const purposeById = new Map<string, RoomPurpose>(PURPOSES.map((purpose) => [purpose.id, purpose]));
const typeById = new Map<string, CoolerType>(TYPES.map((type) => [type.id, type]));
const defrostById = new Map<string, DefrostKind>(DEFROSTS.map((kind) => [kind.id, kind]));

/** The purpose with this id; without one, or with one that no row has, "auto". */
export function purposeOf(id?: string): RoomPurpose {
  return purposeById.get(id ?? 'auto') ?? purposeById.get('auto')!;
}

export function typeOf(id?: string): CoolerType | undefined {
  return id === undefined ? undefined : typeById.get(id);
}

export function defrostOf(id?: string): DefrostKind | undefined {
  return id === undefined ? undefined : defrostById.get(id);
}

export function inPurposeRange(purpose: RoomPurpose, t: number): boolean {
  return !purpose.t || inRange(t, purpose.t);
}

/** The humidity that a purpose stands for, %; nothing when it names none. */
export function purposeRh(purpose: RoomPurpose): number | undefined {
  const range = /^(\d+)–(\d+)$/.exec(purpose.rh);
  return range ? roundTo((Number(range[1]) + Number(range[2])) / 2, 1) : undefined;
}

/** The purpose to propose for a room of this temperature and use. */
export function purposeForTemperature(t: number, mode: ProductMode, produceFirst: boolean): PurposeId {
  if (mode === 'freezing') return 'blastFreeze';
  const candidates: PurposeId[] = [
    ...(produceFirst ? (['produce'] as const) : []),
    'chilled',
    'frozen',
    'dispatch',
    'workshop',
    ...(produceFirst ? [] : (['produce'] as const)),
    ...(mode === 'cooling' ? (['blastChill'] as const) : []),
  ];
  return candidates.find((id) => inPurposeRange(purposeOf(id), t)) ?? 'auto';
}
