// What of an object the proposal sells: the lists of what the price includes and does not follow it.
import { buildRemarks } from '../construction/buildChecks.ts';
import { canopyChambers, frameChambers } from '../construction/buildItems.ts';
import { canopyEnabled, type FloorsBuilt, floorsBuilt, framesEnabled } from '../construction/construction.ts';
import { type EstimateLine, equipmentKey, isFloorPanel } from '../estimate/line.ts';
import { memoByContent } from '../memo.ts';
import { type StandingRoom, standingRooms } from '../plan/standingRooms.ts';
import type { BuildSettings, KpExtraLine, WorkingChamber } from '../records.ts';
import { NODE } from '../refrigeration/nodeNumbers.ts';
import { doorsOf, hasGasTightDoor } from '../room/doorTypes.ts';
import { isCooled } from '../room/purpose.ts';
import { surfaceOf } from '../room/surfaces.ts';
import { joinAnd, lowerFirst, roomQuoted, upperFirst } from '../text/words.ts';
import { buildTitle } from './content/vocabulary.ts';
import { isNamedIn } from './ownLines.ts';

/** What is delivered, by the kinds that a customer may have himself; "fittings" is other refrigeration equipment. */
export type Goods = 'panels' | 'doors' | 'units' | 'coolers' | 'fittings' | 'materials';

/** What the object needs, and no line of the estimate has. */
export type Missing =
  'gas' | 'air' | 'light' | 'doors' | 'curtains' | 'frame' | 'canopy' | 'girts' | 'design';

export interface SoldScope {
  goods: readonly Goods[];
  /** Refrigeration is sold. */
  cold: boolean;
  /** Ids of the rooms with refrigeration of the customer's own, or from a line of the engineer's own. */
  ownCold?: readonly string[];
  /** The construction part by its title; absent where it is not sold. */
  construction?: string;
  floors: FloorsBuilt;
  missing?: readonly Missing[];
  /** Some floors are of panels that are sold. */
  floorPanels?: boolean;
  /** All refrigerant was taken out of the price: the systems are charged all the same. */
  ownRefrigerant?: boolean;
  /** Ids of rooms that count as built, but that lines of the engineer's own name: the price says what is sold of them. */
  namedRooms?: readonly string[];
  /** What the engineer took out of the price. */
  removed?: string;
  /** Something was taken out, or others put up doors or the frame: nothing is sold "под ключ". */
  inPart?: boolean;
  /** Rooms that others build although no building stands there, and their walls. */
  byOthers?: string;
}

/** `lines`: all of the estimate; `hidden`: keys of those that the engineer took out; `extra`: lines of his own. */
export function soldScope(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
  lines: readonly EstimateLine[],
  { hidden = [], extra }: { hidden?: readonly string[]; extra?: readonly KpExtraLine[] } = {},
): SoldScope {
  const named = chambers.filter((room) => room.input.existingRoom && isNamedIn(extra, room));
  return scopeOnce(
    chambers,
    build,
    lines,
    hidden,
    named.map(({ id }) => id),
  );
}

const scopeOnce = memoByContent(
  (
    chambers: readonly WorkingChamber[],
    build: BuildSettings | undefined,
    lines: readonly EstimateLine[],
    hidden: readonly string[],
    namedRooms: readonly string[],
  ): SoldScope => {
    const canopy = canopyEnabled(chambers, build);
    const frame = framesEnabled(chambers, build);
    const built = chambers.filter(({ input }) => !input.existingRoom);
    const taken = new Set(hidden);
    // What comes inside the unit is sold with it, also where its line was taken out.
    const apart = lines.filter(({ inUnit }) => !inUnit);
    const sold = apart.filter(({ key }) => !taken.has(key));
    const gone = apart.filter(({ key }) => taken.has(key));
    const goods = new Set(sold.flatMap((line) => goodsOf(line) ?? []));
    // Lines of other rooms are the leak detectors of a machine room.
    const cooled = built.filter(({ input }) => isCooled(input));
    const served = ownersOf(sold);
    const cut = ownersOf(gone);
    const cold = cooled.some(({ id }) => served.has(id));
    const ownCold = cold ? cooled.filter(({ id }) => cut.has(id) && !served.has(id)) : [];
    const removed = removedText(gone, sold, ownCold);
    const byOthers = byOthersText(standingRooms(chambers), namedRooms);
    const has = (line: string) => sold.some(({ key }) => key === line);
    const hasHangers = lines.some(({ key }) => key === 'build|hallHangers');
    const isMissing: Readonly<Record<Missing, boolean>> = {
      gas: built.some(({ input }) => hasGasTightDoor(input)),
      air: cooled.some(({ input }) => input.storage?.kind === 'bulk'),
      light: cold && built.length > cooled.length,
      doors: built.some(({ input }) => doorsOf(input).some(({ byOthers }) => byOthers)),
      curtains: cooled.some(({ input }) => doorsOf(input).some(({ protection }) => protection !== 'none')),
      frame: !frame && frameChambers(chambers).length > 0,
      // A ceiling of panels is no roof.
      canopy:
        !canopy &&
        canopyChambers(chambers).some(({ input }) => surfaceOf(input, 'ceiling')?.adjacency === 'outdoor'),
      girts: (canopy || frame) && buildRemarks(chambers, build!).some(({ code }) => code === 'wallGirts'),
      design: canopy || frame,
    };
    const missing = (Object.keys(isMissing) as Missing[]).filter((one) => isMissing[one]);
    return {
      goods: [...goods],
      cold,
      ...(ownCold.length > 0 && { ownCold: ownCold.map(({ id }) => id) }),
      ...(canopy || frame
        ? { construction: buildTitle({ canopy: has('build|steel'), frame: has('build|frame') }) }
        : hasHangers && { construction: 'Подвеска потолков к конструкциям здания' }),
      floors: floorsBuilt(chambers, build),
      missing,
      floorPanels: sold.some(({ key }) => isFloorPanel(key)),
      ownRefrigerant: gone.some(isRefrigerant) && !sold.some(isRefrigerant),
      ...(namedRooms.length > 0 && { namedRooms }),
      ...(removed && { removed }),
      inPart: gone.length > 0 || isMissing.doors || isMissing.frame,
      ...(byOthers && { byOthers }),
    };
  },
);

// ---------------------------------------------------------------- goods

function goodsOf({ key, group }: EstimateLine): Goods | undefined {
  if (group === 'construction') return undefined;
  if (group !== 'equipment') return group;
  const { node } = equipmentKey(key)!;
  return node === NODE.unit ? 'units' : node === NODE.cooler ? 'coolers' : 'fittings';
}

function isRefrigerant({ key }: EstimateLine): boolean {
  return equipmentKey(key)?.node === NODE.refrigerant;
}

/** Rooms whose refrigeration has some of these lines. */
function ownersOf(lines: readonly EstimateLine[]): ReadonlySet<string> {
  return new Set(lines.flatMap(({ key }) => equipmentKey(key)?.owner ?? []));
}

/** What the customer has, where nothing of the kind is sold. */
const ALL_OF: Readonly<Record<Goods, string>> = {
  panels: 'сэндвич-панели и их монтаж',
  doors: 'двери',
  units: 'холодильные агрегаты',
  coolers: 'воздухоохладители',
  fittings: 'холодильная автоматика и арматура',
  materials: 'материалы для холодильных систем',
};
const REFRIGERATION: ReadonlySet<Goods | undefined> = new Set(['units', 'coolers', 'fittings', 'materials']);

/** Named in full: nobody signs for "others". */
function removedText(
  taken: readonly EstimateLine[],
  sold: readonly EstimateLine[],
  ownCold: readonly WorkingChamber[],
): string {
  const soldGoods = new Set(sold.map(goodsOf));
  const hasRefrigeration = sold.some((line) => REFRIGERATION.has(goodsOf(line)));
  const names = taken.map((line) => {
    const kind = goodsOf(line);
    if (!hasRefrigeration && REFRIGERATION.has(kind)) return 'холодильное оборудование';
    if (kind && !soldGoods.has(kind)) return ALL_OF[kind];
    if (ownCold.some(({ id }) => id === equipmentKey(line.key)?.owner)) {
      return `холодоснабжение (${joinAnd(ownCold.map((room) => roomQuoted(room.name)))})`;
    }
    const name = shortName(line);
    const isSoldElsewhere = sold.some((other) => shortName(other) === name);
    return isSoldElsewhere && line.chamber ? `${name} (${line.chamber})` : name;
  });
  return upperFirst(joinAnd([...new Set(names)]));
}

/** "Дверь холодильная ОД откатная, СТ …, полотно 80 мм" without its details. */
function shortName({ title }: EstimateLine): string {
  return lowerFirst(title.replace(/( \(|[,:] ).*/, ''));
}

// ---------------------------------------------------------------- rooms of others

/** The line of the list that leaves them to others. What the price names is not called built there. */
function byOthersText(rooms: readonly StandingRoom[], named: readonly string[]): string | undefined {
  if (rooms.length === 0) return undefined;
  const many = rooms.length > 1;
  const names = joinAnd(rooms.map(({ room }) => `«${room.name}»`));
  const walls = rooms.some(({ sharesWalls }) => sharesWalls);
  const wallsText = walls ? (many ? ', стены к ним' : ' и стены к нему') : '';
  const text = `${many ? 'Помещения' : 'Помещение'} ${names}${wallsText}`;
  if (rooms.some(({ room }) => named.includes(room.id))) return text;
  return `${text}: считаем ${many || walls ? 'построенными' : 'построенным'}`;
}
