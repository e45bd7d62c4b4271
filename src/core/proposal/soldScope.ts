// What of an object the proposal sells: the lists of what the price includes and does not follow it.
import { canopyEnabled, type FloorsBuilt, floorsBuilt, framesEnabled } from '../construction/construction.ts';
import { type EstimateLine, equipmentKey } from '../estimate/line.ts';
import { memoByRef } from '../memo.ts';
import { type StandingRoom, standingRooms } from '../plan/standingRooms.ts';
import type { BuildSettings, KpExtraLine, WorkingChamber } from '../records.ts';
import { NODE } from '../refrigeration/nodeNumbers.ts';
import { hasGasTightDoor } from '../room/doorTypes.ts';
import { isCooled } from '../room/purpose.ts';
import { sumOf } from '../text/numbers.ts';
import { joinAnd, lowerFirst, upperFirst } from '../text/words.ts';
import { someOf } from './content/goods.ts';
import { buildTitle } from './content/vocabulary.ts';

/** What is delivered, by the kinds that a customer may have himself; "fittings" is other refrigeration equipment. */
export type Goods = 'panels' | 'doors' | 'units' | 'coolers' | 'fittings' | 'materials';

export interface SoldScope {
  goods: readonly Goods[];
  /** Refrigeration is sold. */
  cold: boolean;
  /** Ids of the rooms with refrigeration of the customer's own, or from a line of the engineer's own. */
  ownCold?: readonly string[];
  /** The construction part by its title; absent where it is not sold. */
  construction?: string;
  floors: FloorsBuilt;
  /** Some rooms are made gas-tight. What keeps their atmosphere is not sold. */
  gasTight?: boolean;
  /** Some of the new rooms are not cooled: only the others get light. */
  unlit?: boolean;
  /** The machine room is sold, by a line of the engineer's own. */
  machineRoom?: boolean;
  /** What the engineer took out of the price. */
  removed?: string;
  /** The customer has some panels, doors, units or coolers himself: nothing is sold "под ключ". */
  inPart?: boolean;
  /** Rooms that others build although no building stands there, and their walls. */
  byOthers?: string;
}

/** `lines`: all of the estimate; `hidden`: keys of those that the engineer took out; `extra`: lines of his own. */
export function soldScope(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
  lines: readonly EstimateLine[],
  { hidden, extra }: { hidden?: readonly string[]; extra?: readonly KpExtraLine[] } = {},
): SoldScope {
  const unsold = unsoldRooms(chambers, extra);
  const machineRoom = standingRooms(chambers).some(
    (one) => one.room.input.machineRoom && !unsold.includes(one),
  );
  const instead = soldInstead(lines, hidden, extra).join(' ');
  return scopeOnce(chambers, build, lines, hidden, instead, byOthersText(unsold), machineRoom);
}

const scopeOnce = memoByRef(
  (
    chambers: readonly WorkingChamber[],
    build: BuildSettings | undefined,
    lines: readonly EstimateLine[],
    hidden: readonly string[] = [],
    instead: string, // a text, so that typing in other lines works nothing out anew
    byOthers: string | undefined,
    machineRoom: boolean,
  ): SoldScope => {
    const canopy = canopyEnabled(chambers, build);
    const frame = framesEnabled(chambers, build);
    const built = chambers.filter(({ input }) => !input.existingRoom);
    const taken = new Set(hidden);
    const sold = lines.filter(({ key, inUnit }) => !taken.has(key) && !inUnit);
    const ownGoods = instead ? (instead.split(' ') as Goods[]) : [];
    const goods = new Set([...sold.flatMap((line) => goodsOf(line) ?? []), ...ownGoods]);
    const gone = lines.filter(({ key }) => taken.has(key));
    const missing = gone.filter((line) => !ownGoods.some((kind) => kind === goodsOf(line)));
    // Lines of other rooms are the leak detectors of a machine room.
    const cooled = built.filter(({ input }) => isCooled(input));
    const served = ownersOf(sold);
    const cut = ownersOf(gone);
    const cold = cooled.some(({ id }) => served.has(id)) || ownGoods.includes('units');
    const ownCold = cold ? cooled.filter(({ id }) => cut.has(id) && !served.has(id)) : [];
    const removed = removedText(missing, sold, ownCold);
    const hasHangers = lines.some(({ group }) => group === 'construction');
    return {
      goods: [...goods],
      cold,
      ...(ownCold.length > 0 && { ownCold: ownCold.map(({ id }) => id) }),
      ...(canopy || frame
        ? { construction: buildTitle({ canopy, frame }) }
        : hasHangers && { construction: 'Подвеска потолков к конструкциям здания' }),
      floors: floorsBuilt(chambers, build),
      gasTight: built.some(({ input }) => hasGasTightDoor(input)),
      unlit: built.some(({ input }) => !isCooled(input)),
      machineRoom,
      ...(removed && { removed }),
      inPart: missing.some((line) => MAIN_PARTS.some((kind) => kind === goodsOf(line))),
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

/** Rooms whose refrigeration has some of these lines. */
function ownersOf(lines: readonly EstimateLine[]): ReadonlySet<string> {
  return new Set(lines.flatMap(({ key }) => equipmentKey(key)?.owner ?? []));
}

const MAIN_PARTS = ['panels', 'doors', 'units', 'coolers'] as const satisfies readonly Goods[];

/** How the engineer's own lines begin that sell such a part: "Холодильный агрегат …", but not "Монтаж двери". */
const OWN_TITLES: Readonly<Record<(typeof MAIN_PARTS)[number], RegExp>> = {
  panels: ownTitle('(сэндвич-)?панел[ьи]'),
  doors: ownTitle('двер[ьи]|ворота'),
  units: ownTitle('агрегаты?'),
  coolers: ownTitle('воздухоохладител[ьи]'),
};
/** One for each unit takes the place of all refrigeration equipment. */
const WHOLE_SYSTEMS = ownTitle('сплит-систем[аы]|моноблоки?|машин[аы]');
const REFRIGERATION: readonly Goods[] = ['units', 'coolers', 'fittings', 'materials'];

function ownTitle(names: string): RegExp {
  return new RegExp(`^\\s*([а-яё-]+([ыио]й|[ая]я|[ыи]е|[ое]е) )*(${names})(?![а-яё])(?!.*заказчик)`, 'i');
}

/** What was taken out and is sold by lines of the engineer's own instead, at least as much of it. */
function soldInstead(
  lines: readonly EstimateLine[],
  hidden: readonly string[] = [],
  extra: readonly KpExtraLine[] = [],
): Goods[] {
  const own = pricedLines(extra);
  if (own.length === 0 || hidden.length === 0) return [];
  const amountOf = (some: readonly { qty: number }[]) => sumOf(some.map(({ qty }) => qty));
  const isReplaced = (kind: Goods, titles: RegExp) => {
    const gone = lines.filter((line) => hidden.includes(line.key) && goodsOf(line) === kind);
    const instead = own.filter(({ title }) => titles.test(title));
    return gone.length > 0 && amountOf(instead) >= Math.floor(amountOf(gone));
  };
  return [
    ...MAIN_PARTS.filter((kind) => isReplaced(kind, OWN_TITLES[kind])),
    ...(isReplaced('units', WHOLE_SYSTEMS) ? REFRIGERATION : []),
  ];
}

function pricedLines(extra: readonly KpExtraLine[]): KpExtraLine[] {
  return extra.filter(({ option, qty, price }) => !option && qty * price > 0);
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
/** Names that a line of the list has room for. */
const MOST_NAMES = 6;

function removedText(
  taken: readonly EstimateLine[],
  sold: readonly EstimateLine[],
  ownCold: readonly WorkingChamber[],
): string {
  const soldGoods = new Set(sold.map(goodsOf));
  const names = taken.map((line) => {
    const kind = goodsOf(line);
    if (kind && !soldGoods.has(kind)) return ALL_OF[kind];
    if (ownCold.some(({ id }) => id === equipmentKey(line.key)?.owner)) {
      return `холодоснабжение (${joinAnd(ownCold.map((room) => room.name))})`;
    }
    const name = shortName(line);
    const isSoldElsewhere = sold.some((other) => shortName(other) === name);
    return isSoldElsewhere && line.chamber ? `${name} (${line.chamber})` : name;
  });
  return upperFirst(someOf([...new Set(names)], MOST_NAMES));
}

/** "Дверь холодильная ОД откатная, СТ …, полотно 80 мм" without its details. */
function shortName({ title }: EstimateLine): string {
  return lowerFirst(title.replace(/( \(|[,:] ).*/, ''));
}

// ---------------------------------------------------------------- rooms of others

const NO_LETTERS = /[^\p{L}\p{N}]+/gu;

/** Rooms that count as built and that no line of the engineer's own sells. */
export function unsoldRooms(
  chambers: readonly WorkingChamber[],
  extra: readonly KpExtraLine[] = [],
): readonly StandingRoom[] {
  const words = (text: string) => ` ${text.toLowerCase().replace(NO_LETTERS, ' ').trim()} `;
  const sold = pricedLines(extra);
  return standingRooms(chambers).filter(
    ({ room }) => !sold.some(({ title }) => words(title).includes(words(room.name))),
  );
}

function byOthersText(rooms: readonly StandingRoom[]): string | undefined {
  if (rooms.length === 0) return undefined;
  const many = rooms.length > 1;
  const names = joinAnd(rooms.map(({ room }) => `«${room.name}»`));
  const walls = rooms.some(({ sharesWalls }) => sharesWalls);
  const wallsText = walls ? (many ? ', стены к ним' : ' и стены к нему') : '';
  return `${many ? 'Помещения' : 'Помещение'} ${names}${wallsText}: считаем ${many || walls ? 'построенными' : 'построенным'}`;
}
