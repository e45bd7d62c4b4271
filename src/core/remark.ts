// What the program has to say of a project: one record, whoever finds it and wherever it is shown. A further remark gets a
// row in `REMARK_SCREENS`, and its text where it is found.
import type { ScreenId } from './screens.ts';

/** The screen where each remark is mended, by its code. */
export const REMARK_SCREENS = {
  // rooms on the plan
  roomTall: 'rooms',
  roomsOverlap: 'rooms',
  roomNotLower: 'rooms',
  roomNotSold: 'rooms',
  roomOnOldWall: 'rooms',
  roomOverOldTrusses: 'rooms',
  oldColumnsInRoom: 'rooms',
  machineRoomFull: 'rooms',
  roofTopLow: 'rooms',
  roofSlopeLow: 'rooms',
  roofSlopeHigh: 'rooms',
  roofInOldBuilding: 'rooms',
  roofInRoom: 'rooms',
  roofToOldWall: 'rooms',
  // goods
  storedAtOtherT: 'product',
  takenForFrozen: 'product',
  hotArrival: 'product',
  littleToChill: 'product',
  airTooWarmToChill: 'product',
  airTooColdToChill: 'product',
  batchesPerDay: 'product',
  massOverPlaces: 'product',
  massOverVolume: 'product',
  dailyOverStored: 'product',
  freezesInStore: 'product',
  airDoesNotFreeze: 'product',
  freezesSlowly: 'product',
  partlyFrozen: 'product',
  runHours: 'product',
  warmFromNextRoom: 'product',
  // places for them
  noPlace: 'storage',
  placeTooHigh: 'storage',
  doorWithoutWay: 'storage',
  fewTiers: 'storage',
  narrowerAisle: 'storage',
  // walls and doors
  colderThanStreet: 'walls',
  asWarmAsStreet: 'walls',
  groundBeyondWall: 'walls',
  oldWallLikePanels: 'walls',
  littleInsulation: 'walls',
  dewOutside: 'walls',
  frostUnderFloor: 'walls',
  gateGuides: 'walls',
  gateSize: 'walls',
  gateHeadroom: 'walls',
  doorWiderThanWall: 'walls',
  doorPastCorner: 'walls',
  doorHigherThanRoom: 'walls',
  doorToStreet: 'walls',
  doorWithoutExchange: 'walls',
  doorsOverlap: 'walls',
  noDoor: 'walls',
  doorEnteredTwice: 'walls',
  doorAtOldColumn: 'walls',
  doorNearWall: 'walls',
  doorToMachineRoom: 'walls',
  doorAtWall: 'walls',
  // work
  muchHeatOfWork: 'ops',
  fansByShare: 'ops',
  // coolers
  defrostLeftOut: 'coolers',
  coolersNotInOrder: 'coolers',
  coolerUnknown: 'coolers',
  coolerOfOtherType: 'coolers',
  coolerCapacity: 'coolers',
  coolerTooLarge: 'coolers',
  coolerLowestT: 'coolers',
  coolerThrow: 'coolers',
  typeThrow: 'coolers',
  purposeRange: 'coolers',
  finPitch: 'coolers',
  dtForHumidity: 'coolers',
  circulation: 'coolers',
  zoneSpeed: 'coolers',
  productSpeed: 'coolers',
  defrostTooCold: 'coolers',
  waterDefrost: 'coolers',
  hotGasDefrost: 'coolers',
  shockInStore: 'coolers',
  lowProfile: 'coolers',
  coolersWeakerThanUnit: 'coolers',
  // the condensing unit
  unitUnknown: 'equipment',
  unitRefrigerant: 'equipment',
  unitWithoutData: 'equipment',
  unitSeries: 'equipment',
  unitTooSmall: 'equipment',
  unitTooLarge: 'equipment',
  unitCount: 'equipment',
  unitInverter: 'equipment',
  unitDigital: 'equipment',
  unitNotModulated: 'equipment',
  unitDischarge: 'equipment',
  unitOverCoolers: 'equipment',
  pipesTooThin: 'equipment',
  hotGasOption: 'equipment',
  leakDetector: 'equipment',
  monoblock: 'equipment',
  oneUnitForAll: 'equipment',
  // equipment on the plan
  coolersMeet: 'plan',
  coolerInWall: 'plan',
  coolerOverDoor: 'plan',
  coolerOverRoom: 'plan',
  throwTooLong: 'plan',
  pipesLong: 'plan',
  unitInRoom: 'plan',
  unitBeforeDoor: 'plan',
  unitInOldBuilding: 'plan',
  unitAtSteel: 'plan',
  unitAtUnit: 'plan',
  unitOnRoof: 'plan',
  unitOutsideMachineRoom: 'plan',
  // panels
  partitionLeftOut: 'panels',
  ceilingsOnOldRoof: 'panels',
  ceilingSpan: 'panels',
  commonCeilingSpan: 'panels',
  commonCeilingThicker: 'panels',
  narrowPanel: 'panels',
  roofInRows: 'panels',
  // construction
  snowAtOldWall: 'build',
  snowAtRoom: 'build',
  roofToRoom: 'build',
  columnSpan: 'build',
  corridorWithoutColumns: 'build',
  middleColumns: 'build',
  columnInRoom: 'build',
  columnInDoorway: 'build',
  crossInDoorway: 'build',
  footingsMeet: 'build',
  footingUnderOldWall: 'build',
  footingTooWide: 'build',
  trussesInRoom: 'build',
  underRafters: 'build',
  sheetSlopeLow: 'build',
  steelAtLimit: 'build',
  wallGirts: 'build',
  wideRafters: 'build',
  roofPanelTooWeak: 'build',
  columnThroughColdFloor: 'build',
  frameOnOldWalls: 'build',
  floorLow: 'build',
  panelsNearGround: 'build',
  frostNotKnown: 'build',
  soilNotKnown: 'build',
  districtsNotKnown: 'build',
  // prices and the proposal
  noPrice: 'cost',
  framesNotSold: 'cost',
  articleGone: 'cost',
  priceOfOtherPart: 'cost',
  priceOfOtherUnit: 'cost',
  priceNotUsed: 'cost',
  replacedByOthers: 'cost',
  foreignVat: 'cost',
  noSender: 'cost',
  currencySign: 'project',
} as const satisfies Record<string, ScreenId>;

/** Two remarks never have one code: the compiler refuses a second row of the same name. */
export type RemarkCode = keyof typeof REMARK_SCREENS;

export interface Remark {
  /** What it is about. Tests and the assistant go by it: the text may be reworded at any time. */
  code: RemarkCode;
  text: string;
  /** "ok": looked at and in order; "info": good to know. The editor's list has the others. */
  level: 'ok' | 'info' | 'warn' | 'error';
  /** The room it is about; absent for the whole object, and while only the room itself is looked at. */
  chamberId?: string;
  /** For so many faults it stands in the badges, if not for one. */
  count?: number;
}

export function remark(code: RemarkCode, text: string, level: Remark['level'] = 'warn'): Remark {
  return { code, text, level };
}

/** Remarks that were found while the room itself was looked at, as the whole object has them. */
export function inRoom(chamberId: string, remarks: readonly Remark[]): Remark[] {
  return remarks.map((one) => ({ ...one, chamberId }));
}

/** Whether something is wrong, and not only worth knowing. */
export function isFault({ level }: Pick<Remark, 'level'>): boolean {
  return level === 'warn' || level === 'error';
}
