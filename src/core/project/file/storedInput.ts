// What a room from a file may hold. A person or another program may have written it, and one damaged record must
// not stop the plan, the systems or the price of all rooms.
import { isRecord } from '../../plainRecords.ts';
import type {
  ChamberInput,
  CompressorChoice,
  CoolerPlace,
  CoolerSettings,
  DefrostInput,
  Door,
  EquipmentInput,
  FansInput,
  InternalLoads,
  Layer,
  ManualBeyond,
  OperationsInput,
  PackagingLoad,
  PanelSettings,
  ProductGeometry,
  ProductLoad,
  RoofInput,
  RoomAir,
  RoomFromPlan,
  RoomInput,
  RoomUse,
  RoomWork,
  StorageSettings,
  Surface,
  SurfaceFromPlan,
} from '../../records.ts';
import { MOST_COMPRESSORS, MOST_COOLERS } from '../../refrigeration/equipment.ts';
import { defaultInput, productLoad } from '../../room/defaultInput.ts';
import { DEFAULT_OPERATIONS } from '../../room/defaults.ts';
import { lambdaOf } from '../../room/materials.ts';
import { SURFACE_IDS, WALLS } from '../../room/surfaces.ts';
import {
  count,
  each,
  type Lost,
  like,
  list,
  type Mend,
  must,
  number,
  oneOf,
  record,
  table,
  text,
  yesNo,
} from './mending.ts';

/** A room can be drawn longer than its fields allow, but not with zeros too many, m. */
const LONGEST_M = 1000;
const THICKEST_MM = 10_000;
const PANEL_MM = 100;

const any = number();
const fromZero = number(0);
const aboveZero = number(Number.MIN_VALUE);
/** A place along a wall, 0 … 1; sums of places may miss the ends by a little. */
const share = number(-0.01, 1.01);
const metres = number(0, LONGEST_M);
/** Temperature of air, °C. Beyond this range the properties of air are no more than numbers. */
const airT = number(-100, 100);
const wall = oneOf(WALLS);
const { door: usualDoor, surfaces: usualSurfaces, ...usual } = defaultInput();

const layer = record<Layer>(
  { material: text, lambda: fromZero, thicknessMm: number(0, THICKEST_MM) },
  ({ material = '' }) => ({ material, lambda: lambdaOf(String(material)), thicknessMm: PANEL_MM }),
);

/** Old files place their rooms by the links of their walls. */
type Link = 'adjacentChamberId' | 'linkOffset' | 'linkShare';

const surface = record<Omit<Surface, Exclude<keyof SurfaceFromPlan, Link>>>(
  {
    id: oneOf(SURFACE_IDS),
    layers: list(layer),
    manual: record<ManualBeyond>(
      { adjacency: text, tOutside: any, adjacentName: text },
      must('adjacency', 'tOutside'),
    ),
    ...each(text, 'adjacency', 'adjacentName', 'adjacentChamberId', 'finish', 'sunProtection'),
    ...each(any, 'tOutside', 'rhOutside', 'linkOffset', 'linkShare'),
    ...each(yesNo, 'noPanels', 'bearing', 'baseHeating'),
  },
  ({ id }) => ({ id: undefined, tOutside: usualSurfaces.find((one) => one.id === id)?.tOutside }),
);

/** The surfaces of a room. It holds them in order, so that one without an id is known by its place. */
const surfaces: Mend = (value, lost) => {
  if (!Array.isArray(value)) return undefined;
  const known = value.map((one, i) => {
    return isRecord(one) && !SURFACE_IDS.some((id) => id === one.id) ? { ...one, id: SURFACE_IDS[i] } : one;
  });
  return list(surface)(known, lost);
};

/** The protection of a door. An unknown one counts as none. */
const protection: Mend = (value, lost) => {
  if (value === 'none' || value === 'stripCurtain' || value === 'airCurtain') return value;
  lost.values += 1;
  return 'none';
};

const door = {
  protection,
  wall,
  position: share,
  home: record<NonNullable<Door['home']>>({ wall, position: share }, must('wall', 'position')),
  ...each(fromZero, 'width', 'height'),
  ...each(any, 'passesPerDay', 'secondsPerPass', 'openMinutesPerDay', 'thicknessMm', 'tBeyond', 'rhBeyond'),
  ...each(text, 'kind', 'temp', 'gateSeries'),
  ...each(yesNo, 'gasTight', 'gateManual', 'byOthers'),
};

/** Heat of respiration at three temperatures, or none. */
const respiration: Mend = (value, lost) => {
  const heats = list(any)(value, lost);
  return Array.isArray(heats) && heats.length === 3 ? heats : undefined;
};

/** Typed values, each with what the room was for then. As in a `record`, none of them can be forgotten. */
function typed<Owner extends ChamberInput | ProductLoad>(
  mends: Readonly<Record<keyof NonNullable<Owner['typed']>, Mend>>,
): Mend {
  const use = record<RoomUse>(
    { ...each(text, 'purpose', 'mode', 'goods'), endFrozen: yesNo },
    must('purpose', 'mode'),
  );
  const note = (value: Mend) => record({ value, use }, must('use'));
  return record(Object.fromEntries(Object.entries<Mend>(mends).map(([name, value]) => [name, note(value)])));
}

const geometrySizes = ['thicknessMm', 'airVelocity', 'density', 'kFrozen'] as const;
const product = record<ProductLoad>(
  {
    ...each(text, 'key', 'name'),
    ...each(any, 'tFreeze', 'cpAbove', 'cpBelow', 'latent', 'storedMass', 'mass', 'tIn', 'tOut'),
    ...each(any, 'processHours', 'batchesPerDay'),
    typed: typed<ProductLoad>(each(any, 'tIn', 'tOut', 'storedMass')),
    respiration,
    respirationCurve: list(record({ t: any, rate: fromZero }, must('t', 'rate'))),
    geometry: record<ProductGeometry>(
      { shape: text, ...each(any, ...geometrySizes, 'h') },
      must('shape', ...geometrySizes),
    ),
  },
  ({ key }) => {
    const { respiration: _, respirationCurve: _curve, ...needed } = productLoad(String(key));
    return { ...needed };
  },
);

const packaging = list(
  record<PackagingLoad>(
    { material: text, ...each(any, 'cp', 'mass', 'tIn', 'tOut') },
    must('cp', 'mass', 'tIn', 'tOut'),
  ),
);

const spot = record({ x: any, y: any }, must('x', 'y'));
const unitAtWall = record({ chamberId: text, wall, pos: share }, must('chamberId', 'wall', 'pos'));

const equipmentShape = {
  ...each(text, 'refrigerant', 'unitPlace'),
  ...each(
    any,
    'dtCond',
    'dtEvap',
    'pipeLength',
    'throwM',
    'zoneM',
    'unitOffsetM',
    'chargeKg',
    'condenserMarginPct',
  ),
  pipeAuto: yesNo,
  options: table(yesNo),
  cooler: record<CoolerSettings>({
    ...each(any, 'circMin', 'circMax', 'vZoneMax', 'vProduct', 'freeShare', 'noiseDb', 'finMm'),
    ...each(any, 'kOverride', 'rangePct'),
    ...each(text, 'purpose', 'type', 'defrost', 'fans', 'coating', 'casing', 'catalogModel', 'catalogBrand'),
  }),
  compressor: record<CompressorChoice>({
    ...each(text, 'type', 'brand', 'model'),
    count: count(MOST_COMPRESSORS),
  }),
  coolers: list(record<CoolerPlace>({ wall, pos: share, across: share }, must('wall', 'pos'))),
  outdoorUnit: (value: unknown, lost: Lost) =>
    value === 'roof' ? value : (unitAtWall(value, lost) ?? spot(value, lost)),
  condenserSpot: spot,
};

/**
 * The equipment of a room. The number of coolers may be as large as the list of their places, even beyond the limit of
 * its field.
 */
const equipment: Mend = (value, lost) => {
  const placed = isRecord(value) && Array.isArray(value.coolers) ? value.coolers.length : 0;
  const evaporators = count(Math.max(MOST_COOLERS, placed));
  return record<EquipmentInput>({ ...equipmentShape, evaporators })(value, lost);
};

const storage = record<StorageSettings>(
  {
    ...each(text, 'kind', 'unit', 'along'),
    ...each(any, 'fillPct', 'a', 'b', 'h', 'gapMm', 'wallGapMm', 'topGapMm', 'aisleMm', 'pileMm'),
    ...each(any, 'depthWall', 'depthInner', 'maxTiers', 'kgPerUnit'),
    ...each(yesNo, 'massManual', 'tareManual'),
  },
  must('kind'),
);

const air = { tRoom: airT, rhRoom: any };
const work = {
  ...each(any, 'people', 'peopleHours', 'forkliftKw', 'lightingHours', 'lightingWPerM2'),
  ...each(any, 'airChangesPerDay', 'passesPerDay', 'secondsPerPass', 'openMinutesPerDay'),
  ...each(any, 'processHours', 'batchesPerDay', 'tIn', 'storedMass'),
  kind: text,
  packaging,
  furtherProducts: list(product),
};

/** What follows from the plan is worked out anew when a file is read. */
export const storedInput = record<Omit<ChamberInput, keyof RoomFromPlan>>({
  ...like(usual),
  room: record<RoomInput>({ ...like(usual.room), tRoom: airT, ...each(metres, 'length', 'width', 'height') }),
  ventilation: record<ChamberInput['ventilation']>({ airChangesPerDay: any }),
  internal: record<InternalLoads>({ ...like(usual.internal), peopleHours: any }),
  fans: record<FansInput>({ ...like(usual.fans), manual: yesNo }),
  defrost: record<DefrostInput>({ ...like(usual.defrost), manual: yesNo }),
  ...each(text, 'method', 'psychrometrics'),
  runHours: aboveZero,
  operations: record<OperationsInput>({ ...like(DEFAULT_OPERATIONS), shiftHours: aboveZero }),
  surfaces,
  door: record<Door>(door),
  moreDoors: list(
    record<Door>(door, () => {
      const { wall: _, position: _position, ...needed } = usualDoor;
      return { ...needed };
    }),
  ),
  products: list(product),
  packaging,
  disabled: list(text),
  overrides: table(any),
  roof: record<RoofInput>(
    { kind: text, lowWall: wall, ...each(metres, 'highM', 'eaveM', 'vergeM') },
    must('kind'),
  ),
  equipment,
  like: table(record<RoomWork & Partial<RoomAir>>({ ...work, ...air })),
  typed: typed<ChamberInput>({ ...work, ...air, storage, massManual: yesNo }),
  storage,
  panels: record<PanelSettings>({ widthMm: any, floorPanels: yesNo }),
  panelsOff: list(oneOf(SURFACE_IDS)),
  partitionOff: list(text),
  ...each(yesNo, 'noDoors', 'sameInsulation', 'existingRoom', 'machineRoom', 'existingBuilding'),
});
