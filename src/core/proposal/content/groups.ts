// Rooms that are alike are told of once: what counts as alike, what a group is called, and the cards that explain a
// decision for each group.
import { roundTo } from '../../text/numbers.ts';
import { joinAnd, lowerFirst, roomQuoted } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import type { KpChamber, KpColdChamber } from './rooms.ts';

export interface ChamberGroup<Room extends KpChamber = KpChamber> {
  /** Rooms in the order of the project. */
  rooms: readonly Room[];
  label: string;
  /** The first of those that need most cold: the sentences about the group give its figures. */
  top: Room;
}

/** Why something was chosen and what another choice would mean. */
export interface DecisionCard {
  id: DecisionId;
  title: string;
  /** What was chosen. */
  val: string;
  why: string;
  /** Norms, methods and catalogues behind the decision. */
  src: string;
  /** The other choice. */
  alt: string;
  /** The short form for the first sheets. */
  brief?: DecisionBrief;
  /** Name of the group, unless it has all rooms. */
  scope?: string;
}

export type DecisionId =
  | 'power'
  | 'climate'
  | 'dt'
  | 'coolers'
  | 'defrost'
  | 'units'
  | 'compressor'
  | 'options'
  | 'panels'
  | 'doors';

export interface DecisionBrief {
  title: string;
  why: string;
  alt: string;
}

/** Puts rooms with equal keys into one group, in the order of their first members. */
export function groupChambers<Room extends KpChamber>(
  rooms: readonly Room[],
  key: (room: Room) => unknown,
): ChamberGroup<Room>[] {
  return [...Map.groupBy(rooms, (room) => JSON.stringify(key(room))).values()].map((members) => ({
    rooms: members,
    label: groupLabel(members),
    top: largestBy(members, ({ r }) => r.q0)!,
  }));
}

/** "Камера 2", "Камеры 1 и 2", "Камеры 1–4" or the names of the rooms. */
export function groupLabel(rooms: readonly Pick<KpChamber, 'c'>[]): string {
  const names = rooms.map(({ c }) => c.name);
  const numbers = names.map((name) => /^Камера\s+(\d+)$/.exec(name.trim())?.[1]);
  if (names.length < 2 || numbers.includes(undefined)) return joinAnd(names);
  const isRun = numbers.every((n, i) => i === 0 || Number(n) === Number(numbers[i - 1]) + 1);
  const all = numbers as string[];
  return `Камеры ${isRun && all.length > 2 ? `${all[0]}–${all.at(-1)}` : joinAnd(all)}`;
}

/** The label of a group within a sentence: "камеры 1 и 2", "камера 1 и «Склад»". */
export function groupInText(rooms: readonly Pick<KpChamber, 'c'>[]): string {
  const label = groupLabel(rooms);
  const isNumbered = /^Камеры \d/.test(label);
  return isNumbered ? lowerFirst(label) : joinAnd(rooms.map(({ c }) => roomQuoted(c.name)));
}

/** Whether the context tells of some cooled rooms only: the customer has the equipment of the others himself. */
export function isOfSomeRooms({ cold, rooms = cold }: Pick<KpContext, 'cold'> & Partial<KpContext>): boolean {
  return rooms.some((room) => room.cooled && !cold.some(({ c }) => c === room.c));
}

/** A card for each group of cooled rooms that has something to say. It says whose its figures are. */
export function decisionCards(
  context: Pick<KpContext, 'cold'> & Partial<KpContext>,
  key: (room: KpColdChamber) => unknown,
  build: (top: KpColdChamber, group: ChamberGroup<KpColdChamber>) => DecisionCard | undefined,
): DecisionCard[] {
  const groups = groupChambers(context.cold, key);
  const isOfSome = groups.length > 1 || isOfSomeRooms(context);
  return groups.flatMap((group) => {
    const card = build(group.top, group);
    if (!card) return [];
    const { why, alt, brief } = card;
    return [
      {
        ...card,
        why: `${why}${hasPower(why, alt) ? numbersNote(group) : ''}`,
        ...(isOfSome && { scope: group.label }),
        ...(brief && {
          brief: { ...brief, why: briefOf(group, isOfSome, brief.why) },
        }),
      },
    ];
  });
}

/**
 * The sentence of a headline behind the name of its group. Whoever reads no further must not take the figures of one
 * room for those of all, so that room is named first.
 */
function briefOf(group: ChamberGroup<KpColdChamber>, isOfSome: boolean, why: string): string {
  const ofOne = hasPower(why) && group.rooms.length > 1 && !haveOneBalance(group);
  const most = `Самая нагруженная${isOfSome ? ' из них' : ''}, ${roomQuoted(group.top.c.name)}`;
  const names = [...(isOfSome ? [group.label] : []), ...(ofOne ? [most] : [])];
  const sentence = names.length > 0 ? `${names.join('. ')}: ${lowerFirst(why)}` : why;
  return ofOne || !hasPower(why) ? sentence : `${sentence}${numbersNote(group)}`;
}

/**
 * Whether one of the texts gives a power. The rooms of a group agree on all but powers, masses and lengths; where
 * masses stand, there are powers too.
 */
function hasPower(...texts: readonly string[]): boolean {
  return texts.some((text) => text.includes('кВт'));
}

/** Values of a group closer than this read as one. */
const SAME_VALUE = 0.05;

/** The value of the rooms where it is one, else "до" the largest. The suffix stands for several rooms only. */
export function groupRangeText<Room extends KpChamber>(
  group: Pick<ChamberGroup<Room>, 'rooms'>,
  value: (room: Room) => number,
  format: (value: number) => string,
  suffix = '',
): string {
  const values = group.rooms.map(value);
  const text = `${isOneValue(values) ? '' : 'до '}${largestText(group, value, format)}`;
  return suffix && values.length > 1 ? `${text} ${suffix}` : text;
}

/** The largest value of the rooms, for sentences such as "не меньше 12 кВт", where no "до" may stand. */
export function largestText<Room extends KpChamber>(
  { rooms }: Pick<ChamberGroup<Room>, 'rooms'>,
  value: (room: Room) => number,
  format: (value: number) => string,
): string {
  return format(Math.max(...rooms.map(value)));
}

export function isOneValue(values: readonly number[]): boolean {
  return Math.max(...values) - Math.min(...values) < SAME_VALUE;
}

/** Says whose figures a sentence gives, after a blank; empty for a single room. */
function numbersNote(group: Pick<ChamberGroup, 'rooms' | 'top'>): string {
  if (group.rooms.length < 2) return '';
  return haveOneBalance(group)
    ? ' Числа: на каждую камеру.'
    : ` Числа: ${roomQuoted(group.top.c.name)}, самая нагруженная.`;
}

function haveOneBalance({ rooms }: Pick<ChamberGroup, 'rooms'>): boolean {
  return new Set(rooms.map((room) => JSON.stringify(balanceKey(room)))).size === 1;
}

/** A key that is equal for rooms whose heat balances read alike. */
export function balanceKey({ r }: Pick<KpChamber, 'r'>): unknown {
  return r.loads.map(({ id, enabled, kw }) => [id, enabled, roundTo(kw, 0.01)]);
}

/** The first item with the largest value. */
export function largestBy<Item>(items: readonly Item[], value: (item: Item) => number): Item | undefined {
  return items.reduce<Item | undefined>(
    (best, item) => (best !== undefined && value(item) <= value(best) ? best : item),
    undefined,
  );
}
