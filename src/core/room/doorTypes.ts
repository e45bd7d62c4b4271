// Which door this is: kinds, gate series, and what the program chooses while the engineer has not.
import type { ChamberInput, Door, DoorKind, DoorTemp, GateSeries as GateSeriesId } from '../records.ts';
import { roundTo } from '../text/numbers.ts';
import { purposeIn } from './purpose.ts';

/** Kinds of doors in the order in which they are offered. */
export const DOOR_KINDS: Readonly<Record<DoorKind, string>> = {
  РДО: 'распашная одностворчатая',
  РДД: 'распашная двустворчатая',
  ОД: 'откатная',
  СВ: 'секционные ворота',
  ПР: 'проём без двери',
};

export const DOOR_TEMPS: Readonly<Record<DoorTemp, string>> = {
  НТ: 'низкотемпературная (с обогревом)',
  СТ: 'среднетемпературная',
};

/** Leaf thicknesses on offer, mm. */
export const DOOR_THICKNESSES = [80, 100, 120, 150] as const;

/** Conductivity of the leaf insulation, W/(m·K). */
const DOOR_LAMBDA = 0.022;
const HEATER_W_PER_M = { frame: 40, threshold: 40, seal: 20 } as const;

/** Lintel above a sectional gate with standard and with low lift, m. */
export const GATE_HEADROOM = { standard: 0.5, low: 0.3 } as const;
/** Wall for the guides on each side of a gate, m. */
export const GATE_SIDE = 0.15;
const GATE_LIFT_M_PER_S = 0.2;
/** Time to drive through an open gate, s. */
const GATE_PASS_S = 10;

export interface GateSeries {
  id: GateSeriesId;
  title: string;
  panelMm: number;
  /** Heat transfer of the assembled gate, W/(m²·K). */
  uDoor: number;
  /** Leak through the seals of the closed gate at 50 Pa, m³/h per m². */
  q50: number;
  /** Air permeability by EN 12426. */
  airClass: number;
  /** Openings that the series covers, m. */
  wMin: number;
  wMax: number;
  hMin: number;
  hMax: number;
  note: string;
}

export const GATE_SERIES: Readonly<Record<GateSeriesId, GateSeries>> = {
  thermalpro: {
    id: 'thermalpro',
    title: 'DoorHan ISD thermalpro',
    panelMm: 80,
    uDoor: 0.59,
    q50: 6,
    airClass: 3,
    wMin: 2,
    wMax: 6,
    hMin: 2,
    hMax: 5,
    note: 'для холодильных складов: панель 80 мм, терморазрыв, уплотнение и обогрев по контуру',
  },
  ISD01: {
    id: 'ISD01',
    title: 'DoorHan ISD01',
    panelMm: 40,
    uDoor: 1,
    q50: 12,
    airClass: 2,
    wMin: 1.1,
    wMax: 8,
    hMin: 2,
    hMax: 8,
    note: 'для тёплых помещений: панель 40 мм',
  },
};

/** Usual gate openings, m. */
export const GATE_SIZES: readonly (readonly [width: number, height: number])[] = [
  [2.5, 2.5],
  [2.6, 3],
  [3, 3],
  [3, 3.5],
  [3, 4],
  [3.5, 3.5],
  [3.5, 4],
  [4, 4],
  [4, 4.5],
  [4.5, 4.5],
  [5, 5],
  [6, 5],
];

export interface GateDrive {
  model: string;
  kw: number;
  phases: 1 | 3;
}

const SMALL_DRIVE: GateDrive = { model: 'DoorHan Shaft-50', kw: 0.5, phases: 1 };
const LARGE_DRIVE: GateDrive = { model: 'DoorHan Shaft-120', kw: 0.75, phases: 3 };
const SMALL_DRIVE_MAX_M2 = 18;

/** A door with everything chosen that its record leaves to the program. */
export interface DoorSpec {
  temp: DoorTemp;
  kind: DoorKind;
  gasTight: boolean;
  /** 0 for an opening. */
  thicknessMm: number;
  /** Absent unless the door is a gate. Without a drive the gate is lifted by hand. */
  gate?: { spec: GateSeries; auto: boolean; drive: GateDrive | null };
  /** What the program chose. */
  auto: { temp: boolean; kind: boolean; thickness: boolean };
  heaters: DoorHeaters;
  /** W/(m²·K). */
  uLeaf: number;
}

export interface DoorHeaters {
  frameW: number;
  thresholdW: number;
  sealW: number;
  totalW: number;
}

/** The room's own doors, in the order in which they are numbered. */
export function doorsOf<AnyDoor>(input: {
  noDoors?: true;
  door: AnyDoor;
  moreDoors?: readonly AnyDoor[];
}): AnyDoor[] {
  return input.noDoors ? [] : [input.door, ...(input.moreDoors ?? [])];
}

/** Whether this is an opening without a door from this supply. */
export function isOpening(door: Door): boolean {
  return door.kind === 'ПР';
}

/** Whether nothing closes the opening. One that gets a door from somebody else is closed like any door. */
export function alwaysOpen(door: Door): boolean {
  return isOpening(door) && !door.byOthers;
}

function autoDoorTemp(tDesign: number): DoorTemp {
  return tDesign < 0 ? 'НТ' : 'СТ';
}

function autoDoorKind(door: Pick<Door, 'width' | 'height'>): DoorKind {
  if (door.width * door.height > 4) return 'ОД';
  return door.width > 1.4 ? 'РДД' : 'РДО';
}

function autoDoorThickness(temp: DoorTemp, tDesign: number): number {
  if (temp === 'СТ') return 80;
  return tDesign < DEEP_FROST_T ? 120 : 100;
}

function autoGateSeries(tDesign: number): GateSeriesId {
  return tDesign < 10 ? 'thermalpro' : 'ISD01';
}

function gateDrive(areaM2: number): GateDrive {
  return areaM2 > SMALL_DRIVE_MAX_M2 ? LARGE_DRIVE : SMALL_DRIVE;
}

/** Time to open a driven gate, pass and close it. */
export function gatePassSeconds(heightM: number): number {
  return roundTo((2 * heightM) / GATE_LIFT_M_PER_S + GATE_PASS_S, 1);
}

/** Below this temperature leaves are thicker and their seals heated, °C. */
const DEEP_FROST_T = -25;

/**
 * The door at its design temperature, the lower one of its two sides. A kind, class or series that this
 * version does not know counts as not chosen.
 */
export function resolveDoor(door: Door, tDesign: number): DoorSpec {
  const ownTemp = knownId(DOOR_TEMPS, door.temp);
  const ownKind = knownId(DOOR_KINDS, door.kind);
  const temp = ownTemp ?? autoDoorTemp(tDesign);
  const kind = ownKind ?? (door.gasTight ? 'ОД' : autoDoorKind(door));
  // Openings and gates have no leaf of a chosen thickness and are never gas-tight.
  const auto = { temp: ownTemp === undefined, kind: ownKind === undefined, thickness: true };
  const gasTight = false;
  if (kind === 'ПР') return { temp, kind, gasTight, thicknessMm: 0, auto, heaters: NO_HEATERS, uLeaf: 0 };
  const heaters = temp === 'НТ' ? doorHeaters(door, tDesign) : NO_HEATERS;
  if (kind === 'СВ') {
    const ownSeries = knownId(GATE_SERIES, door.gateSeries);
    const spec = GATE_SERIES[ownSeries ?? autoGateSeries(tDesign)];
    const drive = door.gateManual ? null : gateDrive(door.width * door.height);
    const gate = { spec, auto: ownSeries === undefined, drive };
    return { temp, kind, gasTight, thicknessMm: spec.panelMm, gate, auto, heaters, uLeaf: spec.uDoor };
  }
  const thicknessMm = door.thicknessMm ?? autoDoorThickness(temp, tDesign);
  return {
    temp,
    kind,
    gasTight: door.gasTight === true,
    thicknessMm,
    auto: { ...auto, thickness: door.thicknessMm === undefined },
    heaters,
    // 8 and 23 W/(m²·K) at the inner and the outer face.
    uLeaf: 1 / (1 / 8 + thicknessMm / 1000 / DOOR_LAMBDA + 1 / 23),
  };
}

const NO_HEATERS: DoorHeaters = { frameW: 0, thresholdW: 0, sealW: 0, totalW: 0 };

/** Heaters of a low-temperature door. */
function doorHeaters(door: Door, tDesign: number): DoorHeaters {
  const { width, height } = door;
  const frameW = HEATER_W_PER_M.frame * (2 * height + width);
  const thresholdW = HEATER_W_PER_M.threshold * width;
  const sealW = tDesign < DEEP_FROST_T ? HEATER_W_PER_M.seal * 2 * (height + width) : 0;
  return { frameW, thresholdW, sealW, totalW: frameW + thresholdW + sealW };
}

function knownId<Id extends string>(
  table: Readonly<Record<Id, unknown>>,
  id: Id | undefined,
): Id | undefined {
  return id !== undefined && Object.hasOwn(table, id) ? id : undefined;
}

export function doorKindTitle(kind: DoorKind): string {
  return DOOR_KINDS[kind];
}

/** "откатная герметичная дверь". */
export function doorTitle(kind: DoorKind, gasTight = false): string {
  if (!hasLeaf(kind)) return DOOR_KINDS[kind];
  return `${DOOR_KINDS[kind]}${gasTight ? ' герметичная' : ''} дверь`;
}

/** Whether the doors are gas-tight while nobody has decided it: apples are stored in a controlled atmosphere. */
function gasTightByDefault(input: ChamberInput): boolean {
  if (['workshop', 'dispatch', 'none'].includes(purposeIn(input))) return false;
  return input.products.some(({ key, name }) => key === 'usda:apple' || name.toLowerCase().includes('яблок'));
}

/** The door as it is offered and sold: an explicit false stays. */
export function withGasTightDefault(input: ChamberInput, door: Door): Door {
  if (door.gasTight !== undefined || !hasLeaf(door.kind) || !gasTightByDefault(input)) return door;
  return { ...door, gasTight: true };
}

export function hasGasTightDoor(input: ChamberInput): boolean {
  return doorsOf(input).some(
    (door) => hasLeaf(door.kind) && withGasTightDefault(input, door).gasTight === true,
  );
}

/** Whether it is a swing or a sliding door; gates and openings are never gas-tight. */
function hasLeaf(kind: DoorKind | undefined): boolean {
  return kind !== 'СВ' && kind !== 'ПР';
}
