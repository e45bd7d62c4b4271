// The values of a project that are edited by name: their titles, what they take, how they are read and written.
import { PURPOSES, purposeOf } from '../../coolers/purposes.ts';
import { MODERN_INSULATION } from '../../data/insulation.ts';
import { insulation, materials } from '../../data/tbal/tables.ts';
import { splitLayers, WALL_BASES } from '../../data/wallBases.ts';
import { ROOM_SIZE_RANGE } from '../../plan/roomOperations.ts';
import type {
  Adjacency,
  CalcMethod,
  ChamberInput,
  Door,
  DoorProtection,
  InternalLoads,
  ProductLoad,
  ProductMode,
  PurposeId,
  RoofInput,
  RoofKind,
  RoomInput,
  Surface,
  SurfaceId,
  WallId,
} from '../../records.ts';
import { condenserMargin, editEquipment } from '../../refrigeration/equipment.ts';
import { clearDoors } from '../../room/doorEdits.ts';
import { doorsOf } from '../../room/doorTypes.ts';
import { isCooled, purposeIn } from '../../room/purpose.ts';
import { isPitched } from '../../room/roof.ts';
import { isWall, SURFACE_IDS, WALLS } from '../../room/surfaces.ts';
import type { NumberRange } from '../../text/numbers.ts';
import { type EnumValues, type FieldKind, type FieldValue, numFieldKind } from './fieldKinds.ts';
import {
  chooseProduct,
  relayout,
  setArrival,
  setEnd,
  setHumidity,
  setMode,
  setPurpose,
  setRoomT,
  toggleCooled,
} from './regimeSetters.ts';
import {
  beyondTOf,
  editDoor,
  setAdjacency,
  setBeyondT,
  setExistingWall,
  setInsulationMaterial,
  setInsulationMm,
  setManualBeyond,
  setRoofKind,
  setWallBase,
  setWallBaseMm,
  setWallBearing,
} from './surfaceSetters.ts';

/** A field of a room. Surface and door fields apply to the one with `index`; the first door is 0. */
export interface FieldSpec {
  title: string;
  kind: FieldKind;
  target?: 'surface' | 'door';
  /** The value for the list of changes. */
  get(input: ChamberInput, index: number): unknown;
  /** Changes the input it is given. The value has passed the check of its kind. */
  set(input: ChamberInput, value: FieldValue, index: number): void;
}

export const METHODS: Readonly<Record<CalcMethod, string>> = {
  modern: 'современная',
  tbal: 'как TBAL 2.05',
};

export const MODES: Readonly<Record<ProductMode, string>> = {
  storage: 'хранение',
  cooling: 'охлаждение',
  freezing: 'шоковая заморозка',
};

const PROTECTION: Readonly<Record<DoorProtection, string>> = {
  none: 'без защиты',
  stripCurtain: 'ПВХ-завеса',
  airCurtain: 'воздушная завеса',
};

/** What the user may say lies beyond a surface; neighbours follow from the plan. */
export const ADJ: Readonly<Record<Exclude<Adjacency, 'adjacentRoom'>, string>> = {
  outdoor: 'улица',
  corridor: 'коридор / помещение',
  ground: 'грунт',
};

const ROOF_KINDS: Readonly<Record<RoofKind, string>> = {
  flat: 'плоский потолок',
  shed: 'односкатная из сэндвич-панелей',
  gable: 'двухскатная из сэндвич-панелей',
};

export const WALL_NAMES_LOWER: Readonly<Record<WallId, string>> = {
  wallA: 'стена А',
  wallB: 'стена Б',
  wallC: 'стена В',
  wallD: 'стена Г',
};

const purposeValues: EnumValues = Object.fromEntries(PURPOSES.map(({ id, title }) => [id, title]));

const insulationNames = layerNames(MODERN_INSULATION, insulation, materials);
const baseNames = layerNames(WALL_BASES, materials);

/** Short names of surfaces. Latin and Cyrillic letters look alike and mean different walls: B is Б, В is the third. */
export const SURFACE_ALIASES: ReadonlyMap<string, readonly SurfaceId[]> = new Map([
  ['a', ['wallA']],
  ['а', ['wallA']],
  ['b', ['wallB']],
  ['б', ['wallB']],
  ['c', ['wallC']],
  ['в', ['wallC']],
  ['d', ['wallD']],
  ['г', ['wallD']],
  ['walls', WALLS],
  ['стены', WALLS],
  ['all', SURFACE_IDS],
  ['все', SURFACE_IDS],
  ['потолок', ['ceiling']],
  ['пол', ['floor']],
]);

/** Where the value stands in the input of a room, or a word of its own for what stands elsewhere. */
type FieldName =
  | keyof ChamberInput
  | `room.${keyof RoomInput}`
  | `roof.${keyof RoofInput}`
  | `product.${keyof ProductLoad}`
  | `internal.${keyof InternalLoads}`
  | `surface.${keyof Surface}`
  | `door.${keyof Door}`
  | 'purpose'
  | 'condenserMarginPct'
  | 'product'
  | `surface.${'insulation' | 'base'}${'Mm' | 'Material'}`
  | 'surface.existingWall';

const FIELDS = {
  'room.length': sizeField('length', 'Длина, м'),
  'room.width': sizeField('width', 'Ширина, м'),
  'room.height': roomField('height', 'Высота, м (у скатной кровли — внизу, у карниза)', 1.5, 30),
  'roof.kind': {
    title: 'Кровля',
    kind: { type: 'enum', values: ROOF_KINDS },
    get: ({ roof }) => ROOF_KINDS[roof?.kind ?? 'flat'],
    set: (input, value: RoofKind) => setRoofKind(input, value),
  },
  'roof.highM': roofField('highM', 'Высота вверху (у верхней стены или в коньке), м', numFieldKind(1.5, 30)),
  'roof.lowWall': roofField(
    'lowWall',
    'Скат к стене (односкатная — вода стекает к ней; двухскатная — конёк параллельно ей)',
    { type: 'enum', values: WALL_NAMES_LOWER },
  ),
  'roof.eaveM': roofField('eaveM', 'Свес кровли у карниза, м', numFieldKind(0, 1.5)),
  'roof.vergeM': roofField('vergeM', 'Свес кровли у торцов, м', numFieldKind(0, 1)),
  'room.tRoom': {
    ...roomField('tRoom', 'Температура в камере, °C', -60, 40),
    set: (input, value: number) => setRoomT(input, value),
  },
  'room.rhRoom': {
    ...roomField('rhRoom', 'Влажность в камере, %', 10, 100),
    set: (input, value: number) => setHumidity(input, value),
  },
  purpose: {
    title: 'Назначение',
    kind: { type: 'enum', values: purposeValues },
    get: (input) => purposeOf(purposeIn(input)).title,
    set: (input, value: PurposeId) => setPurpose(input, value),
  },
  existingRoom: {
    ...flagField(
      'existingRoom',
      'Существующее помещение (уже построено): учитывается в расчёте соседних камер и на планах, но не в смете, подборе оборудования и КП',
    ),
    set: (input, value: boolean) => {
      if (value) {
        input.existingRoom = true;
        return;
      }
      delete input.existingRoom;
      delete input.machineRoom; // only an existing room can be one
      toggleCooled(input, isCooled(input));
    },
  },
  existingBuilding: flagField('existingBuilding', 'Камера в существующем здании'),
  runHours: inputField('runHours', 'Работа оборудования, ч/сут', 1, 24),
  safetyFactor: inputField('safetyFactor', 'Коэффициент запаса', 1, 2),
  condenserMarginPct: {
    title:
      'Запас по конденсатору к теплоотводу выбранного компрессора (холод в режиме + мощность; без модели — по требуемой производительности), % (по умолчанию 40: вентиляторы конденсаторов дают меньше воздуха, чем по каталогу)',
    kind: numFieldKind(0, 200),
    get: (input) => condenserMargin(input.equipment ?? {}),
    set: (input, value: number) => {
      input.equipment = editEquipment(input.equipment, { condenserMarginPct: value });
    },
  },
  mode: {
    title: 'Обработка продукта',
    kind: { type: 'enum', values: MODES },
    get: (input) => MODES[input.mode],
    set: (input, value: ProductMode) => setMode(input, value),
  },
  product: {
    title: 'Продукт',
    kind: { type: 'text' },
    get: (input) => input.products[0]?.name,
    set: (input, value: string) => chooseProduct(input, value),
  },
  'product.storedMass': {
    ...productField('storedMass', 'Масса на хранении, кг', 0, 100_000_000),
    set: (input, value: number) => {
      needProduct(input).storedMass = value;
      if (input.storage) input.storage.massManual = true; // else the layout of the goods decides it
    },
  },
  'product.mass': productField('mass', 'Суточное поступление (масса партии), кг', 0, 10_000_000),
  'product.tIn': {
    ...productField('tIn', 't поступающей продукции, °C', -60, 90),
    set(input, value: number) {
      needProduct(input);
      setArrival(input, value);
    },
  },
  'product.tOut': {
    ...productField('tOut', 'Конечная t продукта, °C', -60, 40),
    set(input, value: number) {
      needProduct(input);
      setEnd(input, value);
    },
  },
  'product.processHours': productField('processHours', 'Время обработки, ч', 0.1, 240),
  'product.batchesPerDay': productField('batchesPerDay', 'Партий в сутки', 0, 48),
  'internal.people': internalField('people', 'Персонал, чел.', 500),
  'internal.lightingHours': internalField('lightingHours', 'Освещение, ч/сут', 24),
  'internal.lightingWPerM2': internalField('lightingWPerM2', 'Освещение, Вт/м²', 50),
  'internal.forkliftKw': internalField('forkliftKw', 'Погрузчики, кВт', 500),
  'surface.insulationMm': surfaceField(
    'Изоляция, мм',
    numFieldKind(0, 400),
    (surface) => splitLayers(surface).ins?.thicknessMm,
    setInsulationMm,
  ),
  'surface.insulationMaterial': surfaceField(
    'Изоляция (панели камеры; у стены здания — доп. утепление со стороны камеры, «— нет —» — без него)',
    { type: 'enum', values: insulationNames },
    (surface) => splitLayers(surface).ins?.material,
    setInsulationMaterial,
  ),
  'surface.baseMaterial': surfaceField(
    `Основа; у стены существующего здания — её конструкция. Варианты: ${WALL_BASES.map(({ name }) => name).join(', ')}`,
    { type: 'enum', values: baseNames },
    (surface) => splitLayers(surface).base?.material,
    setWallBase,
  ),
  'surface.baseMm': surfaceField(
    'Основа, мм',
    numFieldKind(1, 1000),
    (surface) => splitLayers(surface).base?.thicknessMm,
    setWallBaseMm,
  ),
  'surface.adjacency': surfaceField(
    'За ограждением',
    { type: 'enum', values: ADJ },
    (surface) => (surface.manual ?? surface).adjacency,
    (input, index, value: Adjacency) => {
      setAdjacency(input, index, value);
      // The balance reads what was set by hand and nothing else.
      const surface = input.surfaces[index]!;
      if (surface.manual) setManualBeyond(input, index, { adjacency: value }, surface);
    },
  ),
  'surface.tOutside': surfaceField(
    't за ограждением, °C (у наружного — по городу объекта; своё число — вручную поверх)',
    numFieldKind(-60, 80),
    (surface, input) => beyondTOf(input, surface),
    setBeyondT,
  ),
  'surface.existingWall': surfaceField(
    'Стена существующего здания (панели не ставим)',
    { type: 'boolean' },
    (surface) => surface.noPanels === true,
    (input, index, value: boolean) => setExistingWall(input, wallIdOf(input, index), value),
  ),
  'surface.bearing': surfaceField(
    'Каркас кровли опирается на стену здания (без колонн и фундаментов у неё)',
    { type: 'boolean' },
    (surface) => surface.noPanels === true && surface.bearing !== false,
    (input, index, value: boolean) => {
      const wall = wallIdOf(input, index);
      if (!input.surfaces[index]!.noPanels) {
        throw new Error('Сначала отметьте стену как стену существующего здания (surface.existingWall).');
      }
      setWallBearing(input, wall, value);
    },
  ),
  'door.width': doorField('width', 'Ширина двери, м', 0.5, 10),
  'door.height': doorField('height', 'Высота двери, м', 1, 10),
  'door.passesPerDay': doorField('passesPerDay', 'Проходов в сутки', 0, 5000),
  'door.secondsPerPass': doorField('secondsPerPass', 'Время на проход, с', 0, 600),
  'door.openMinutesPerDay': doorField('openMinutesPerDay', 'Открыта без прохода, мин/сут', 0, 1440),
  'door.protection': {
    title: 'Защита проёма',
    kind: { type: 'enum', values: PROTECTION },
    target: 'door',
    get: (input, index) => PROTECTION[doorsOf(input)[index]?.protection ?? 'none'],
    set: (input, value: DoorProtection, index) =>
      editDoor(input, index, (door) => {
        door.protection = value;
      }),
  },
  noDoors: {
    ...flagField(
      'noDoors',
      'Своих дверей нет (коридор, тамбур между камерами: двери камер, открывающиеся в него, учтены в самих камерах)',
    ),
    set: (input, value: boolean) => {
      if (value) clearDoors(input);
      else delete input.noDoors;
    },
  },
} satisfies Partial<Record<FieldName, FieldSpec>>;

/** Fields of a room in the order in which they are listed to the user, by the names that come from outside. */
export const CHAMBER_FIELDS: Readonly<Record<string, FieldSpec>> = FIELDS;

/** Fields of the project: the edit itself writes these. */
export const PROJECT_FIELDS: Readonly<Record<string, Pick<FieldSpec, 'title' | 'kind'>>> = {
  city: { title: 'Город (климат всех камер)', kind: { type: 'text' } },
  method: { title: 'Методика (все камеры)', kind: { type: 'enum', values: METHODS } },
  'meta.name': { title: 'Название проекта', kind: { type: 'text' } },
  'meta.customer': { title: 'Заказчик', kind: { type: 'text' } },
};

/** What a number of a room may be, also where it is typed into a field of the screen. */
export function fieldRange(field: keyof typeof FIELDS): NumberRange | undefined {
  const { kind } = FIELDS[field];
  return kind.type === 'number' ? [kind.min, kind.max] : undefined;
}

/** A value that stands in the room's input, or in a part of it. */
function partField<Part extends object>(
  partOf: (input: ChamberInput) => Part,
  key: keyof Part,
  title: string,
  kind: FieldKind,
): FieldSpec {
  return {
    title,
    kind,
    get: (input) => partOf(input)[key],
    set: (input, value) => Object.assign(partOf(input), { [key]: value }),
  };
}

function inputField(key: keyof ChamberInput, title: string, min: number, max: number): FieldSpec {
  return partField((input) => input, key, title, numFieldKind(min, max));
}

function roomField(key: keyof RoomInput, title: string, min: number, max: number): FieldSpec {
  return partField(({ room }) => room, key, title, numFieldKind(min, max));
}

function roofField(key: keyof RoofInput, title: string, kind: FieldKind): FieldSpec {
  return partField(needRoof, key, title, kind);
}

function productField(key: keyof ProductLoad, title: string, min: number, max: number): FieldSpec {
  return partField(needProduct, key, title, numFieldKind(min, max));
}

function internalField(key: keyof InternalLoads, title: string, max: number): FieldSpec {
  return partField(({ internal }) => internal, key, title, numFieldKind(0, max));
}

/** A side of the room: its goods are laid out anew. */
function sizeField(key: 'length' | 'width', title: string): FieldSpec {
  const field = roomField(key, title, ...ROOM_SIZE_RANGE);
  return {
    ...field,
    set(input, value, index) {
      field.set(input, value, index);
      relayout(input);
    },
  };
}

function flagField(key: 'existingRoom' | 'existingBuilding' | 'noDoors', title: string): FieldSpec {
  return {
    title,
    kind: { type: 'boolean' },
    get: (input) => input[key] === true,
    set: (input, value: boolean) => {
      if (value) input[key] = true;
      else delete input[key];
    },
  };
}

function surfaceField<Value extends FieldValue>(
  title: string,
  kind: FieldKind,
  read: (surface: Surface, input: ChamberInput) => unknown,
  write: (input: ChamberInput, index: number, value: Value) => void,
): FieldSpec {
  return {
    title,
    kind,
    target: 'surface',
    get: (input, index) => read(input.surfaces[index]!, input),
    set: (input, value: Value, index) => write(input, index, value),
  };
}

function doorField(
  key: 'width' | 'height' | 'passesPerDay' | 'secondsPerPass' | 'openMinutesPerDay',
  title: string,
  min: number,
  max: number,
): FieldSpec {
  return {
    title,
    kind: numFieldKind(min, max),
    target: 'door',
    get: (input, index) => doorsOf(input)[index]?.[key],
    set: (input, value: number, index) =>
      editDoor(input, index, (door) => {
        door[key] = value;
      }),
  };
}

function needProduct({ products }: ChamberInput): ProductLoad {
  const [first] = products;
  if (!first) throw new Error('В камере нет продукта: сначала выберите продукт (поле product).');
  return first;
}

function needRoof({ roof }: ChamberInput): RoofInput {
  if (!isPitched(roof)) throw new Error('Сначала задайте скатную кровлю (поле roof.kind).');
  return roof;
}

function wallIdOf({ surfaces }: ChamberInput, index: number): WallId {
  const { id } = surfaces[index]!;
  if (!isWall(id)) throw new Error('Только для стен А–Г.');
  return id;
}

/** Materials of the tables, each once, and the choice of none. */
function layerNames(...tables: (readonly { name: string }[])[]): EnumValues {
  return { '': '— нет —', ...Object.fromEntries(tables.flat().map(({ name }) => [name, name])) };
}
