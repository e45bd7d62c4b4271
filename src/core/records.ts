// Every record that reaches the project file, with units and the meaning of absence. Types only.
//
// Lengths on the plan, of rooms and of doors are in metres, thicknesses in millimetres, temperatures in °C,
// humidity in per cent, powers in kW, masses in kg, money in roubles without VAT.
// An optional field that is not set has no key at all; a flag that is off is absent unless its comment
// gives false a meaning of its own.

// ---------------------------------------------------------------- the project

/** The project in memory: what the editor shows, undoes and saves. */
export interface ProjectState {
  meta: ProjectMeta;
  /** The rooms in list order, which decides their numbers, who carries a shared wall and whose climate counts. */
  chambers: Chamber[];
  /** The room open in the editor. */
  activeId: string;
  cost?: ProjectCost;
  build?: BuildSettings;
  site?: Site;
}

export interface ProjectMeta {
  name: string;
  customer: string;
  /** The engineer who leads the project. */
  engineer: string;
  /** A note that goes into the calculation report. */
  comment: string;
  /** One of the project statuses; absent shows as a dash. */
  status?: string;
  /** The id is given when the project is first saved into the projects folder. */
  id?: string;
  /** Absent counts as "warehouse". */
  objectType?: ObjectTypeId;
  contact?: string;
  phone?: string;
  address?: string;
  /** Country code of the number and money formats. */
  country?: string;
  /** Absent: the country's own currency. */
  currency?: string;
  /** Proposal folder named by files of earlier versions. */
  folder?: string;
}

export type ObjectTypeId = 'inside' | 'outdoor' | 'warehouse' | 'dry';

/**
 * How often a project was saved since each time that somebody opened it, by a name that the opening got. The last entry
 * is the text's own save.
 */
export type Versions = Readonly<Record<string, number>>;

/** The stored project, its keys in the order in which they are written. */
export interface ProjectFile extends ProjectState {
  format: 'nivalo-calc';
  version: 4;
  /** ISO 8601, UTC, milliseconds. */
  savedAt: string;
  /** From which versions it was made, its own among them. Earlier programs did not say. */
  versions?: Versions;
  digest?: ProjectDigest;
}

/** What the projects list shows without reading the whole project. */
export interface ProjectDigest {
  kind: SiteKind;
  /** Absent for a warehouse. */
  type?: Exclude<ObjectTypeId, 'warehouse'>;
  /** Climate city of the first room, "" without rooms. */
  city: string;
  /** Number of cooled rooms. */
  chambers: number;
  /** Number of all rooms. */
  rooms: number;
  q0Kw: number;
  /** Price with VAT, a whole number. */
  saleGross?: number;
  plan: { building?: [length: number, width: number]; rooms: DigestRoom[] };
}

export type DigestRoom = [x: number, y: number, length: number, width: number, roomClass: RoomClass];
export type RoomClass = 'machine' | 'existing' | 'frozen' | 'cold' | 'warm';

// ---------------------------------------------------------------- the site

export type SiteKind = 'new' | 'reconstruction';

export interface Site {
  kind: SiteKind;
  /** The existing building. A reconstruction always has one; with "new" it is kept in case the user switches back. */
  building?: SiteBuilding;
}

/** An existing building: its hall is the rectangle from (0, 0) to (length, width), the walls stand outside. */
export interface SiteBuilding {
  length: number;
  width: number;
  /** Height up to the bottom of the trusses. */
  height: number;
  wall: BuildingPart;
  roof: BuildingPart;
  floor: BuildingPart;
  /** Column step between the numbered axes, 0: no inner columns. */
  stepX: number;
  /** Column step between the lettered axes, 0: no inner columns. */
  stepY: number;
  /** Side of a square column. */
  columnMm: number;
  tHall: number;
  rhHall: number;
}

export interface BuildingPart {
  material: string;
  thicknessMm: number;
}

// ---------------------------------------------------------------- rooms on the plan

declare const list: unique symbol; // a mark for the compiler; no record holds it

interface Room {
  id: string;
  name: string;
  /** The user fixed the name: numbering leaves it alone. */
  named?: true;
  input: ChamberInput;
  /** Where the user put the room. */
  place?: ChamberPlace;
  /** The corner of smallest x and y on the plan, to 1 mm: worked out from the places. */
  at?: PlanPoint;
}

/** A room as it is stored. Every edit goes here. */
export interface Chamber extends Room {
  readonly [list]?: 'stored';
}

/** A room with the site and its own coolers applied. Everything shown, priced or printed reads this one. */
export interface WorkingChamber extends Room {
  /** The existing building, carried by the first room of the list. */
  building?: SiteBuilding;
  inBuilding?: true;
  /** The steel that equipment keeps clear of, carried by the first room, too. */
  steel?: Steel;
  readonly [list]: 'working';
}

export type AnyChamber = Chamber | WorkingChamber;

/** A room while its plan is worked out. */
export type Planned<Room extends AnyChamber> = Omit<Room, 'input'> & { input: PlannedInput };
export type PlannedInput = Omit<ChamberInput, 'surfaces'> & RoomFromPlan & { surfaces: PlannedSurface[] };
export type PlannedSurface = Surface & SurfaceFromPlan;

/**
 * All that the places of rooms, coolers, units and pipes hang on: whatever else changes in a room leaves them where they
 * are.
 */
export interface PlacedRoom extends Pick<Room, 'id' | 'place' | 'at'> {
  building?: SiteBuilding;
  steel?: Steel;
  input: PlacedInput;
}

export interface PlacedInput
  extends Pick<ChamberInput, 'roof' | 'noDoors' | 'equipment' | 'existingRoom' | 'machineRoom'> {
  room: RoomSize;
  door: Opening;
  moreDoors?: readonly Opening[];
  sharedDoors?: readonly Opening[];
  surfaces: readonly Pick<Surface, 'id' | 'adjacency'>[];
}

export interface Steel {
  /** Axes of the canopy's columns and the low ends of its crosses, as points and lines of the plan. */
  beside: readonly (PlanPoint & { length: number; width: number })[];
  /** The trusses over a room, by its id: from where to where across the ridge, and how high, m. */
  over: Readonly<Record<string, readonly { from: number; to: number; z: number }[]>>;
  /** Middles of the columns that stand in rooms, not in their walls. */
  inRooms: readonly PlanPoint[];
  /** The rooms under the canopy. */
  covered: readonly (PlanPoint & { length: number; width: number })[];
}

export type ChamberPlace = AnchoredPlace | PlanPoint;

/** A place behind a wall of another room. */
export interface AnchoredPlace {
  to: string;
  wall: WallId;
  /** Metres along that wall, from its end nearer the other room's origin. */
  offset: number;
}

export interface PlanPoint {
  x: number;
  y: number;
}

/** A and C stand across x (C at the larger x), B and D across y (D at the larger y). */
export type WallId = 'wallA' | 'wallB' | 'wallC' | 'wallD';
export type SurfaceId = WallId | 'ceiling' | 'floor';

// ---------------------------------------------------------------- the input of one room

/** What follows from the plan for a room. Everybody reads it, only the plan writes it, in a `Planned` room. */
export interface RoomFromPlan {
  /** Neighbours' doors that open into this room. */
  sharedDoors?: SharedDoor[];
  /** The room around this one. */
  inside?: { id: string; name: string };
  /** What the rooms inside this one take from it. */
  inner?: { volumeM3: number; floorM2: number };
  /** Where the rooms inside this one stand on its floor. */
  innerRooms?: InnerRoom[];
  /** The construction part that is sold heats the base of the floor. */
  heatedFloor?: true;
}

export interface ChamberInput extends Readonly<RoomFromPlan> {
  room: RoomInput;
  /** The climate is equal in all rooms of a project. */
  climate: ClimateInput;
  /** The six surfaces in the order of their ids. */
  surfaces: Surface[];
  sun: SunInput;
  /** Fresh air a day; absent: 70/√V. */
  ventilation: { airChangesPerDay?: number };
  /** The first own door. */
  door: Door;
  mode: ProductMode;
  /** The first one is the room's product; existing rooms have none. */
  products: ProductLoad[];
  packaging: PackagingLoad[];
  internal: InternalLoads;
  fans: FansInput;
  /** Absent counts as "modern". */
  method?: CalcMethod;
  operations?: OperationsInput;
  defrost: DefrostInput;
  /** Daily running time of the refrigeration equipment, h. */
  runHours: number;
  safetyFactor: number;
  /** Load items switched off. */
  disabled: LoadId[];
  moreDoors?: Door[];
  /** No own doors: the doors of the rooms that open into this one count there. */
  noDoors?: true;
  /** Absent: a flat ceiling. */
  roof?: RoofInput;
  /** Load items set by hand, kW. The value of a credit counts as negative. */
  overrides?: Partial<Record<LoadId, number>>;
  /** Absent: "ashrae" with the modern method, "tbalTable" with the table method. */
  psychrometrics?: Psychrometrics;
  equipment?: EquipmentInput;
  /** Absent: the room has no storage layout. */
  storage?: StorageSettings;
  /** What was typed of all that follows from purpose, treatment and product. */
  typed?: Typed<RoomWork & Partial<RoomAir> & { storage?: StorageSettings; massManual?: boolean }>;
  panels?: PanelSettings;
  /** Surfaces taken out of the panel cut. */
  panelsOff?: SurfaceId[];
  /** Neighbours to which the partition is left out; one of the two rooms is enough. */
  partitionOff?: string[];
  /** One insulation thickness for all panel surfaces. */
  sameInsulation?: true;
  /** A room that is already built: counts for its neighbours, is not sold. */
  existingRoom?: true;
  machineRoom?: true;
  /** The room stands in an existing building: by hand or derived. */
  existingBuilding?: true;
  /** Of the rooms that were there before this one: the air and work that was not usual, by what they were for. */
  like?: Record<string, RoomWork & Partial<RoomAir>>;
}

/** Typed values by their names, each with what the room was for then. Without a value, somebody took it away. */
export type Typed<Values> = { [Name in keyof Values]?: { value?: Values[Name]; use: RoomUse } };

/** What a room is for. */
export interface RoomUse {
  purpose: PurposeId;
  mode: ProductMode;
  /** The key of its product, where that matters. */
  goods?: string;
  /** Whether the goods leave it frozen, where that matters. */
  endFrozen?: boolean;
}

/** What goes on in a room: values of its input by their names there. */
export type RoomWork = Partial<
  ChamberInput['ventilation'] &
    Omit<InternalLoads, 'forkliftFactor'> &
    Pick<Door, 'passesPerDay' | 'secondsPerPass' | 'openMinutesPerDay' | 'kind'> &
    Pick<ProductLoad, 'processHours' | 'batchesPerDay' | 'tIn' | 'storedMass'> &
    Pick<ChamberInput, 'packaging'> & { furtherProducts: ProductLoad[] }
>;

/** A room inside another one, in the frame of the outer one. */
export interface InnerRoom extends PlanPoint {
  id: string;
  name: string;
  /** Length along x. */
  length: number;
  /** Width along y. */
  width: number;
  height: number;
  /** Its doors into the outer room, `along` being metres from the wall's end nearer the origin. */
  doors: { wall: WallId; along: number; width: number }[];
  /** Doors into it through walls of the outer room, as doors of that room. */
  outerDoors: Opening[];
}

/** Where a door cuts a wall, and how large. */
export type Opening = Pick<Door, 'wall' | 'position' | 'width' | 'height'>;

export type ProductMode = 'storage' | 'cooling' | 'freezing';
export type CalcMethod = 'modern' | 'tbal';
export type Psychrometrics = 'ashrae' | 'tbalTable';

export type LoadId =
  | 'walls'
  | 'coldWalls'
  | 'ventilation'
  | 'infiltration'
  | 'coldDoors'
  | 'product'
  | 'coldProduct'
  | 'respiration'
  | 'lighting'
  | 'people'
  | 'forklifts'
  | 'defrost'
  | 'doors'
  | 'fans';

export interface RoomAir {
  tRoom: number;
  rhRoom: number;
}

export interface RoomSize {
  /** Length along x. */
  length: number;
  /** Width along y. */
  width: number;
  /** Clear height; under a pitched roof that at the eaves. */
  height: number;
}

export interface RoomInput extends RoomAir, RoomSize {}

export interface ClimateInput {
  /** The locality's name. */
  region: string;
  tOutside: number;
  rhOutside: number;
}

export interface RoofInput {
  kind: RoofKind;
  /** Height at the high wall or the ridge. */
  highM: number;
  /** A shed roof drains to it; the ridge of a gable runs parallel to it. */
  lowWall: WallId;
  eaveM: number;
  vergeM: number;
}
export type RoofKind = 'flat' | 'shed' | 'gable';

export interface SunInput {
  enabled: boolean;
  /** Where wall A faces, degrees from north, clockwise. */
  wallAAzimuth: number;
}

// ---------------------------------------------------------------- surfaces

export type Adjacency = 'outdoor' | 'adjacentRoom' | 'corridor' | 'ground';

/** What follows from the plan for a surface, written in a `PlannedSurface`. */
export interface SurfaceFromPlan {
  /** The neighbour with the longest contact. */
  adjacentChamberId?: string;
  /** Metres from the wall's end nearer the origin; absent when 0. */
  linkOffset?: number;
  /** Shared part of the wall's length; absent when above 0.999. */
  linkShare?: number;
  /** The wall split by what lies beyond it. */
  parts?: SurfacePart[];
  /** What lies beyond the part of the wall that no part covers. */
  rest?: WallRest;
  /** The construction of the whole wall where a neighbour, host or building has one. */
  existingLayers?: Layer[];
  /** The surface faces the room around this one. */
  inHost?: true;
  /** Set by the existing building. */
  byBuilding?: true;
}

export interface Surface extends Readonly<SurfaceFromPlan> {
  id: SurfaceId;
  /** Absent: the user left open what lies beyond; `tOutside` holds. */
  adjacency?: Adjacency;
  /** Temperature beyond; follows the climate for "outdoor" unless `manual` is there. */
  tOutside: number;
  rhOutside?: number;
  /** What the user sees as the thing beyond. */
  adjacentName?: string;
  /** Layers from the base to the insulation, which comes last. A panel is one layer. */
  layers: Layer[];
  /** Set by hand: takes the place of links and parts. */
  manual?: ManualBeyond;
  /** A wall of an existing building: no panels; extra insulation on the room's side comes last. */
  noPanels?: true;
  /** Only with `noPanels`. False: the roof frame does not rest on this wall. */
  bearing?: boolean;
  /** Absent counts as "medium". */
  finish?: SurfaceFinish;
  /** Absent counts as "none". */
  sunProtection?: SunProtection;
  /** A floor on heated ground: `tOutside` is the temperature of the heated base. */
  baseHeating?: true;
}

export type SurfaceFinish = 'dark' | 'medium' | 'light';
export type SunProtection = 'none' | 'cladding' | 'shaded';

export interface Layer {
  material: string;
  lambda: number;
  thicknessMm: number;
}

export interface SurfacePart {
  /** Id of the room beyond; "" for the hall of the existing building. */
  chamberId: string;
  name: string;
  tOutside: number;
  rhOutside: number;
  /** Metres from the wall's end nearer the room's origin; both 0 on the floor of a host. */
  a0: number;
  a1: number;
  /** Share of the wall's length. */
  lenShare: number;
  /** Share of the surface's area. */
  share: number;
  /** Layers of this part, where they differ from the surface's own. */
  layers?: Layer[];
  /** Absent counts as "adjacentRoom". */
  adjacency?: Adjacency;
  /** What lies beyond is reached through the wall of the existing building. */
  via?: 'building';
}

export interface ManualBeyond {
  adjacency: Adjacency;
  tOutside: number;
  adjacentName?: string;
}

export interface WallRest extends ManualBeyond {
  rhOutside?: number;
  layers?: Layer[];
}

// ---------------------------------------------------------------- doors

export interface Door {
  height: number;
  width: number;
  protection: DoorProtection;
  passesPerDay: number;
  secondsPerPass: number;
  openMinutesPerDay: number;
  /** Absent counts as wall A. */
  wall?: WallId;
  /** 0 … 1, the door's centre along the run around the room; absent counts as 0.5. */
  position?: number;
  /** Where the room was made to have its main door. While nobody has placed that, its wall and position follow the plan. */
  home?: { wall: WallId; position: number };
  /** The program chooses `kind` to `gateSeries` while they are absent. */
  kind?: DoorKind;
  temp?: DoorTemp;
  thicknessMm?: number;
  gasTight?: boolean;
  gateSeries?: GateSeries;
  /** A sectional gate that is lifted by hand. */
  gateManual?: true;
  /** An opening for a door that somebody else supplies. */
  byOthers?: true;
  /** Temperature of the air beyond, set on the door itself. */
  tBeyond?: number;
  rhBeyond?: number;
}

export type DoorProtection = 'none' | 'stripCurtain' | 'airCurtain';
/** Swing single leaf, swing double leaf, sliding, sectional gate, opening without a door. */
export type DoorKind = 'РДО' | 'РДД' | 'ОД' | 'СВ' | 'ПР';
/** Low- and medium-temperature. */
export type DoorTemp = 'НТ' | 'СТ';
export type GateSeries = 'thermalpro' | 'ISD01';

/** A neighbour's door as seen from the room it opens into. */
export interface SharedDoor extends Door {
  tBeyond: number;
  rhBeyond: number;
  fromId: string;
  fromName: string;
  /** 0 for the neighbour's first door, 1 … for its further ones. */
  fromIndex: number;
  via?: 'building';
}

// ---------------------------------------------------------------- products and inner loads

export interface ProductLoad {
  /** "usda:" or "tbal:" and the product's name there; "own:" with a name for what neither has. */
  key: string;
  name: string;
  tFreeze: number;
  /** kJ/(kg·K) above and below freezing. */
  cpAbove: number;
  cpBelow: number;
  /** kJ/kg. */
  latent: number;
  /** W/t at 0, 5 and 15 °C, for the table method. */
  respiration?: [number, number, number];
  /** Heat of respiration by temperature, for the modern method. */
  respirationCurve?: { t: number; rate: number }[];
  storedMass: number;
  /** Daily inflow in storage, the batch in cooling and freezing. */
  mass: number;
  tIn: number;
  tOut: number;
  /** Time to treat one batch, h. */
  processHours?: number;
  /** Absent counts as 1. */
  batchesPerDay?: number;
  /** Shape of the product, for the freezing time. */
  geometry?: ProductGeometry;
  /** As that of the room. */
  typed?: Typed<Pick<ProductLoad, 'tIn' | 'tOut' | 'storedMass'>>;
}

export interface ProductGeometry {
  shape: 'slab' | 'cylinder' | 'sphere';
  thicknessMm: number;
  /** m/s. */
  airVelocity: number;
  /** kg/m³. */
  density: number;
  /** W/(m·K). */
  kFrozen: number;
  /** W/(m²·K), in place of the air velocity. */
  h?: number;
}

export interface PackagingLoad {
  material: string;
  /** kJ/(kg·K). */
  cp: number;
  /** Mass for a day or for a batch, as with the product. */
  mass: number;
  tIn: number;
  tOut: number;
}

export interface InternalLoads {
  lightingWPerM2: number;
  lightingHours: number;
  people: number;
  /** Absent: the shift in the modern method, the lighting hours in the table method. */
  peopleHours?: number;
  forkliftKw: number;
  /** Share of the forklift power, table method. */
  forkliftFactor: number;
}

export interface OperationsInput {
  shiftHours: number;
  productInflowHours: number;
  forkliftHours: number;
}

// ---------------------------------------------------------------- air coolers

export interface FansInput {
  /** Count times power, or a percentage of the gains. */
  method: 'detailed' | 'percent';
  percent: number;
  count: number;
  powerKwEach: number;
  /** False: the values follow the coolers. Absent: they follow while they equal the defaults. */
  manual?: boolean;
}

export interface DefrostInput {
  enabled: boolean;
  /** Power of all heaters. */
  heaterKw: number;
  cyclesPerDay: number;
  minutesPerCycle: number;
  /** Share of the heat that reaches the room. */
  fractionToRoom: number;
  /** Works like `manual` of the fans. */
  manual?: boolean;
}

export type PurposeId =
  'none' | 'auto' | 'chilled' | 'produce' | 'frozen' | 'blastChill' | 'blastFreeze' | 'workshop' | 'dispatch';
export type CoolerTypeId = 'cubic' | 'twoWay' | 'lowProfile' | 'agro' | 'shock';
export type DefrostKindId = 'off' | 'air' | 'electric' | 'hotGas' | 'water' | 'reverse';
export type FanMotor = 'AC' | 'EC';

/** The engineer's choice of air coolers. An absent key is chosen by the program. */
export interface CoolerSettings {
  /** Absent counts as "auto". */
  purpose?: PurposeId;
  type?: CoolerTypeId;
  defrost?: DefrostKindId;
  fans?: FanMotor;
  /** Coating of the fins. */
  coating?: 'al' | 'epoxy' | 'cu';
  casing?: 'painted' | 'stainless';
  /** Air changes an hour. A stored minimum also raises the air flow to it. */
  circMin?: number;
  circMax?: number;
  /** Highest air speed in the working zone, m/s. */
  vZoneMax?: number;
  /** Air speed at the product, m/s. */
  vProduct?: number;
  /** Free share of the cross-section, 0 … 1. */
  freeShare?: number;
  /** dB(A) at 3 m. */
  noiseDb?: number;
  /** Fin pitch. */
  finMm?: number;
  /** W/(m²·K), when it differs from the automatic value. */
  kOverride?: number;
  catalogModel?: string;
  /** Maker of the chosen model, or the one whose models the picker shows. */
  catalogBrand?: string;
  /** Width of the picker's band, when it is not 20 %. */
  rangePct?: number;
}

/** An air cooler placed by hand. */
export interface CoolerPlace {
  wall: WallId;
  /** Place along the wall's run, 0 … 1. */
  pos: number;
  /** Place across the room, 0 … 1, for ceiling coolers. */
  across?: number;
}

// ---------------------------------------------------------------- refrigeration

export type Refrigerant = 'R507A' | 'R448A' | 'R449A' | 'R404A' | 'R290' | 'R134a';

export type SystemOptionId =
  | 'lowAmbient'
  | 'eev'
  | 'inverter'
  | 'oilSeparator'
  | 'accumulator'
  | 'hotGasDefrost'
  | 'leakDetector'
  | 'remoteMonitoring'
  | 'heatRecovery'
  | 'acousticHood'
  | 'largeReceiver';

/** The stored equipment, read over the default one: only keys that hold a value count. */
export interface EquipmentInput {
  refrigerant?: Refrigerant;
  /** Condensing temperature above the outdoor design temperature, K. */
  dtCond?: number;
  /** An option without an entry follows its recommendation. */
  options?: Partial<Record<SystemOptionId, boolean>>;
  /** Route from the unit to the farthest cooler. */
  pipeLength?: number;
  /** False: `pipeLength` is the engineer's; absent: the plan's route. */
  pipeAuto?: boolean;
  /** Difference between room air and evaporation, K. */
  dtEvap?: number;
  cooler?: CoolerSettings;
  compressor?: CompressorChoice;
  /** Coolers placed by hand; a non-empty list wins over `evaporators`. */
  coolers?: CoolerPlace[];
  evaporators?: number;
  /** Allowed air throw. */
  throwM?: number;
  /** Width of one cooler's jet, or the step of ceiling coolers. */
  zoneM?: number;
  /** Absent: in the machine room when the project has one. */
  unitPlace?: 'outdoor';
  /** Absent: the shortest route decides. */
  outdoorUnit?: 'roof' | WallAnchor | PlanPoint;
  /** Place of the condenser, from the room's own corner, while the unit stands in the machine room. */
  condenserSpot?: PlanPoint;
  /** Distance of the outdoor unit from the wall. */
  unitOffsetM?: number;
  condenserMarginPct?: number;
  /** Refrigerant charge by the unit's passport. */
  chargeKg?: number;
}

export interface WallAnchor {
  chamberId: string;
  wall: WallId;
  /** Place along the wall's run, 0 … 1. */
  pos: number;
}

export type CompressorType = 'piston' | 'hermetic' | 'scroll' | 'screw';

export interface CompressorChoice {
  type?: CompressorType;
  brand?: string;
  /** Counts only together with `brand`. */
  model?: string;
  /** Absent counts as 1. */
  count?: number;
}

// ---------------------------------------------------------------- storage and panels

export type StackKindId = 'bins' | 'pallets' | 'racks' | 'driveIn' | 'shelves' | 'bulk' | 'hanging';
export type UnitPresetId =
  'bin-wood' | 'bin-plastic' | 'bin-veg' | 'euro' | 'euro-crates' | 'fin' | 'shelf' | 'bulk' | 'track';

/** How goods stand. An absent value comes from the kind or its load unit. */
export interface StorageSettings {
  kind: StackKindId;
  unit?: UnitPresetId;
  /** Share of the capacity that is in store, %. */
  fillPct?: number;
  /** Direction of the rows. */
  along?: 'x' | 'y';
  /** Size of a place along the row, in depth and upwards, mm. */
  a?: number;
  b?: number;
  h?: number;
  gapMm?: number;
  wallGapMm?: number;
  topGapMm?: number;
  /** 0: dense storage without aisles. */
  aisleMm?: number;
  /** Places in depth of a band at a wall and between two aisles. */
  depthWall?: number;
  depthInner?: number;
  maxTiers?: number;
  /** Height of loose goods. */
  pileMm?: number;
  /** Mass on one place; for loose goods on a m² of floor, for hanging goods on a place of track. */
  kgPerUnit?: number;
  /** The engineer typed the value: the layout leaves it alone. */
  massManual?: boolean;
  tareManual?: boolean;
}

export interface PanelSettings {
  /** Nominal width of wall, ceiling and floor panels. */
  widthMm: number;
  /** The floor is laid of sandwich panels. */
  floorPanels: boolean;
}

// ---------------------------------------------------------------- construction

export type SnowDistrict = 'I' | 'II' | 'III' | 'IV' | 'V' | 'VI' | 'VII' | 'VIII';
export type WindDistrict = 'Ia' | 'I' | 'II' | 'III' | 'IV' | 'V' | 'VI' | 'VII';
export type TerrainId = 'A' | 'B' | 'C';
export type SoilId = 'clay' | 'sandyLoam' | 'sand' | 'coarse';

export interface BuildSettings {
  /** The construction part goes into the estimate and the proposal. */
  enabled: boolean;
  city: string;
  snow: SnowDistrict;
  wind: WindDistrict;
  terrain: TerrainId;
  /** Roof of the canopy. */
  roof: 'gable' | 'shed';
  slopePct: number;
  /** Distance from the rooms' outer outline to the column axes. */
  offsetM: number;
  overhangM: number;
  /** Largest step of columns and frames. */
  stepM: number;
  maxSpanM: number;
  /** Height from the top of the rooms to the bottom of the trusses. */
  clearanceM: number;
  /** Truss depth at its support. */
  trussEndM: number;
  purlinStepM: number;
  roofingKPa: number;
  cladWalls: boolean;
  /** Bracing and fasteners as a share of the frame steel. */
  bracingPct: number;
  soil: SoilId;
  topsoilMm: number;
  /** Design resistance of the soil. */
  soilKPa: number;
  rebarKgM3: number;
  slabMm: number;
  prepMm: number;
  sandMm: number;
  /** Rooms colder than this get a heated floor base. */
  heatBelowC: number;
  /** Largest span of ceiling panels without hangers. */
  maxCeilingSpanM: number;
  ceilingKPa: number;
  /** Snow weight and wind pressure in place of the district's. */
  sgKPa?: number;
  w0KPa?: number;
  /** Frost sum, °C·month. */
  frostMt?: number;
  /** Height of the finished floor above the ground. */
  floorRiseM?: number;
  foundationDepthM?: number;
  bearingDepthM?: number;
  /** The room along whose walls the canopy's middle columns stand. */
  colRoom?: string;
  /** One common ceiling over touching rooms; absent: each room has its own. */
  ceiling?: 'contour';
}

/** Supply prices get a markup, work prices are the customer's. */
export interface BuildPrices {
  steelPerT: number;
  roofingPerM2: number;
  xpsPerM3: number;
  steelInstallPerT: number;
  roofInstallPerM2: number;
  foundationPerM3: number;
  curbPerM3: number;
  floorPerM2: number;
  floorHeatingPerM2: number;
  hangersPerT: number;
  wallSupportPerPc: number;
  stripPerM3: number;
  fillPerM3: number;
}

// ---------------------------------------------------------------- prices

export interface ProjectCost {
  settings: CostSettings;
  /** Price choices by the key of the estimate line. */
  choices: Record<string, PriceChoice>;
  kp: KpState;
  /**
   * Prices of the other lines by their match key, with their size where each has an article of its own; an empty record
   * means the program's price. Only for a position without an entry is the firm's memory asked. Absent in older files.
   */
  remembered?: Record<string, RememberedPrice>;
  /**
   * Of each door or panel that was taken out or priced: how much there was then of it and of others in its place, by their
   * keys. Absent in older files.
   */
  amounts?: Record<string, Record<string, number>>;
}

export type EstimateGroup = 'equipment' | 'panels' | 'doors' | 'materials' | 'construction';

export interface CostSettings {
  /** % added to the purchase cost. */
  markup: Record<EstimateGroup, number>;
  /** Accessories as a share of the panel cost. */
  panelAccessoriesPct: number;
  installPanels: { thicknessMm: number; perM2: number }[];
  /** Installation as a share of the equipment's sale price. */
  installEquipmentPct: number;
  overheadPct: number;
  vatPct: number;
  /** Roubles for one unit of a currency. */
  rates: Record<string, number>;
  build: BuildPrices;
  /** Rate of roof panels over that of wall panels; absent: 1.3. */
  roofInstallFactor?: number;
  /** Surcharge on the installation of gas-tight rooms; absent: 30. */
  gasTightInstallPct?: number;
}

/** How a line got its price. An empty choice on a line inside the unit means "priced like any other". */
export interface PriceChoice {
  /** The line comes inside the unit and costs nothing. */
  included?: boolean;
  /** Roubles without VAT a unit; 0 is a price. */
  manualPrice?: number;
  /** An article of a price list. */
  supplier?: string;
  sku?: string;
  /** Absent in older files, and where neither a price nor an article is chosen. */
  chosenFor?: ChosenFor;
}

/** The part that a price was chosen for, by which it is seen whether it still fits. */
export interface ChosenFor {
  title: string;
  spec: string;
  /** Maker and model, where one was chosen. */
  model?: string;
  /** The program's price then, where it tells the size. */
  cost?: number;
}

/** What was chosen for a position before. */
export interface RememberedPrice extends Pick<PriceChoice, 'supplier' | 'sku' | 'included'> {
  /** The size that the article was chosen for; absent: it fits any. */
  size?: string;
}

// ---------------------------------------------------------------- the commercial proposal

export interface KpState {
  /** "" without a number. */
  number: string;
  validDays: number;
  leadTime: string;
  /** The older one-line terms; kept in files, read by nothing. */
  payment: string;
  warranty: string;
  /** "" stands for the contacts of the company. */
  contacts: string;
  showLinePrices: boolean;
  service?: string;
  stages?: Stage[];
  included?: string[];
  excluded?: string[];
  /**
   * The program's own lines, by their subjects, that the engineer had before him when he wrote these lists: they follow
   * the object in them.
   */
  usual?: { included?: Record<string, string>; excluded?: Record<string, string> };
  /** False: prices without VAT. */
  vatIncl?: boolean;
  /** Absent counts as "systems". */
  priceView?: 'systems' | 'spec';
  view3d?: KpView3d;
  pitch?: KpPitch;
  /** Sections switched off; absent: those that start off. An empty list: none. */
  off?: string[];
  /** Estimate lines taken out of the proposal and its price. */
  hidden?: string[];
  /** Notes by section. */
  texts?: Record<string, string>;
  sections?: KpCustomSection[];
  extra?: KpExtraLine[];
  /** Look of the document; absent: the first one. */
  look?: string;
  /** False: without the company's photos. */
  photos?: boolean;
  /** "" or absent: the requisites of the company. */
  requisites?: string;
  /** Older place of the company's facts. */
  company?: CompanyFact[];
}

/** A payment. */
export interface Stage {
  pct: number;
  text: string;
}

export interface KpPitch {
  lead?: string;
  keyTitle?: string;
  key?: PitchCard[];
  benefits?: PitchPoint[];
  /** Who wrote last. */
  by?: 'ai' | 'engineer';
  /** ISO time of the last change. */
  at?: string;
  /** What the calculation said when the texts were written. */
  basis?: string;
}

export interface PitchCard {
  title: string;
  why: string;
  alt: string;
}

export interface PitchPoint {
  title: string;
  text: string;
}

export interface KpView3d {
  cam?: ViewCamera;
  /** Whether the canopy was shown when the camera was chosen. */
  canopy?: boolean;
  by?: 'engineer' | 'ai';
  /** Changed labels by room. */
  labels?: Record<string, LabelOverride>;
}

export interface LabelOverride {
  hide?: true;
  /** Shift of the label in scene units. */
  off?: [dx: number, dy: number, dz: number];
}

export interface ViewCamera {
  /** Direction in which the viewer stands, 0 … 360 degrees, counter-clockwise from x. */
  az: number;
  /** Height of the viewer above the horizon, 3 … 89 degrees. */
  el: number;
  /** Absent: 1, the whole warehouse. */
  zoom?: number;
  /** The rooms fill the frame, however large the building around them; absent: all of that is in it. */
  near?: boolean;
  /** Shift of the picture as fractions of the frame; absent: 0. */
  panX?: number;
  panY?: number;
}

export interface KpCustomSection {
  id: string;
  title: string;
  text: string;
  version: 'short' | 'full' | 'both';
}

/** A price line outside the calculation. */
export interface KpExtraLine {
  id: string;
  title: string;
  qty: number;
  unit: string;
  price: number;
  /** True: shown, but not in the total. */
  option?: boolean;
}

export interface CompanyFact {
  /** The large figure. */
  big: string;
  title: string;
  text: string;
}
