// What somebody types into a room is noted. Everything else in it is usual for what was chosen: purpose, treatment and
// product. `valuesOf` lists all values that are filled in so, each with what is usual for it (`usualValues.ts`).
//
// A note says what the room was for when the value was typed. While the room is for the same, the typed value stands,
// whatever it is. When the room is for something else, the typed value stands where it suits; where it does not, it waits
// in its note, and the usual one takes its place. So a room follows from its last choices and from what was typed, not
// from the way there.
//
// These functions change the input they are given: hand them a copy.
import { copyRecord, isEqualRecord, type PlainRecord } from '../../plainRecords.ts';
import type { Chamber, ChamberInput, ProductLoad, RoomAir, RoomUse, RoomWork } from '../../records.ts';
import { alwaysOpen } from '../../room/doorTypes.ts';
import { PASSING, purposeIn, storesGoods } from '../../room/purpose.ts';
import { followProduct, isPackedByLayout } from '../../storage/packaging.ts';
import {
  sharedUse,
  storedT,
  suitsAir,
  suitsArrival,
  suitsEnd,
  usualAir,
  usualArrival,
  usualEnd,
  usualMass,
  usualWork,
} from './usualValues.ts';

/** A value that is filled in, unless somebody types it. */
interface FilledValue {
  /** The record that has it. */
  part: object;
  name: string;
  usual: unknown;
  /** What the room is for, as far as it matters to this value. */
  use: RoomUse;
  /** Whether a value that was typed for another use makes sense here. */
  suits(typed: unknown, typedFor: RoomUse): boolean;
  /** Whether an older program fills in this value: nobody typed it. */
  wasUsual?(present: unknown): boolean;
  /** The room or the product that keeps its note. */
  owner: { typed?: Record<string, { value?: unknown; use: RoomUse }> };
}

/** The part of a room's input that holds a value of its work. The compiler misses those that are forgotten here. */
const PART_OF = {
  airChangesPerDay: 'ventilation',
  people: 'internal',
  peopleHours: 'internal',
  forkliftKw: 'internal',
  lightingHours: 'internal',
  lightingWPerM2: 'internal',
  passesPerDay: 'door',
  secondsPerPass: 'door',
  openMinutesPerDay: 'door',
  kind: 'door',
  processHours: 'product',
  batchesPerDay: 'product',
  packaging: 'room',
  furtherProducts: 'goods',
} as const satisfies Record<Exclude<keyof RoomWork, 'tIn' | 'storedMass'>, string>;
const WORK = Object.keys(PART_OF) as (keyof typeof PART_OF)[];

/** Makes a choice, and fills in what follows from it. What was typed since the last one is noted first. */
export function choose(input: ChamberInput, choice: () => void): void {
  noteTyped(input);
  choice();
  for (const value of valuesOf(input)) {
    const { name } = value;
    const part = value.part as PlainRecord;
    const expected = expectedOf(value);
    if (isSame(part[name], expected)) continue;
    if (expected === undefined) delete part[name];
    else part[name] = copyRecord(expected);
  }
  followProduct(input);
}

/** Notes what somebody types, as a choice or a part of one. Who types the usual value gives it back to the program. */
export function typeIn(
  input: ChamberInput,
  typed: Partial<RoomAir & Pick<ProductLoad, 'tIn' | 'tOut'>>,
): void {
  for (const [name, value] of Object.entries(typed)) {
    const find = () => [...valuesOf(input)].find((one) => one.name === name);
    delete find()?.owner.typed?.[name]; // what is usual may have followed from it
    const one = find();
    if (one && value !== one.usual) note(one, value);
  }
}

/** What a new room has taken over from the one that it is made like is usual there: nobody typed it in this room. */
export function noteAsUsual(input: ChamberInput, rooms: readonly Chamber[]): void {
  const like: ChamberInput['like'] = {};
  const others = rooms.map((room) => room.input).filter(({ existingRoom }) => !existingRoom);
  for (const one of [...others, input]) {
    const { use, place } = sharedUse(one);
    delete like[use];
    like[place] = {}; // if it stays empty, the next dispatch room is as usual, too, not like the stores
    const plain = copyRecord(one);
    forget(plain);
    noteTyped(plain);
    const typed = { ...plain.typed, ...plain.products[0]?.typed };
    // Doors belong to the building, an opening without one to the work.
    if (!alwaysOpen(one.door)) delete typed.kind;
    for (const name of [...WORK, 'tIn', 'storedMass'] as const) {
      if (!typed[name]) continue;
      const key = PART_OF[name as keyof typeof PART_OF] === 'internal' ? place : use;
      like[key] = { ...like[key], [name]: typed[name].value };
    }
  }
  forget(input);
  const { tRoom, rhRoom } = input.room;
  if (!isEqualRecord(usualAir(input), { tRoom, rhRoom })) like[sharedUse(input).air] = { tRoom, rhRoom };
  input.like = like;
}

function forget(input: ChamberInput): void {
  for (const one of [input, ...input.products]) delete one.typed;
  delete input.like;
}

/** Whatever is neither usual nor noted was typed, unless an older program has filled it in. */
function noteTyped(input: ChamberInput): void {
  for (const value of valuesOf(input)) {
    const present = (value.part as PlainRecord)[value.name];
    if (!isSame(present, expectedOf(value)) && !value.wasUsual?.(present)) note(value, present);
  }
}

function note({ owner, name, use }: FilledValue, value: unknown): void {
  owner.typed = { ...owner.typed, [name]: { value: copyRecord(value), use } };
}

function expectedOf(value: FilledValue): unknown {
  const typed = standingNote(value);
  return typed ? typed.value : value.usual;
}

/** What was typed while the room was for the same, or makes sense here, too. */
function standingNote({ owner, name, use, suits }: FilledValue) {
  const typed = owner.typed?.[name];
  return typed && (isEqualRecord(typed.use, use) || suits(typed.value, typed.use)) ? typed : undefined;
}

/** Lists of goods are the same by name and mass: their temperatures follow the room. */
function isSame(a: unknown, b: unknown): boolean {
  const [one, other] = [a, b].map((value) =>
    Array.isArray(value) ? value.map(({ key, material, mass }) => [key, material, mass]) : value,
  );
  return isEqualRecord(one, other);
}

/** All values that are filled in, each after those that it follows from: deal with one before you take the next. */
function* valuesOf(input: ChamberInput): Generator<FilledValue> {
  const { mode, room, ventilation, internal, door } = input;
  const purpose = purposeIn(input);
  const isHall = PASSING.includes(purpose);
  const [first] = input.products;
  const isForGoods = storesGoods(input) || mode !== 'storage';
  const use = { purpose, mode, ...(first && isForGoods && { goods: first.key }) };
  const ofRoom = { owner: input, use, suits: () => true };

  yield { ...ofRoom, part: input, name: 'storage', usual: undefined, suits: () => !isHall };

  const { tRoom, rhRoom } = usualAir(input);
  yield {
    ...ofRoom,
    part: room,
    name: 'tRoom',
    usual: tRoom,
    suits: (typed: number, typedFor) => suitsAir(input, { tRoom: typed, rhRoom }, typedFor),
  };
  yield {
    ...ofRoom,
    part: room,
    name: 'rhRoom',
    usual: rhRoom,
    suits: (typed: number, typedFor) => {
      // It goes with the temperature that was typed beside it.
      const isBeside = purpose !== 'none' && (input.typed?.tRoom?.value ?? tRoom) === room.tRoom;
      return isBeside && suitsAir(input, { tRoom: room.tRoom, rhRoom: typed }, typedFor);
    },
  };

  const work = usualWork(input);
  const furtherProducts = input.products.slice(1);
  const parts = { room: input, ventilation, internal, door, product: first, goods: { furtherProducts } };
  for (const name of WORK) {
    const part = parts[PART_OF[name]];
    if (!part || (name === 'packaging' && isPackedByLayout(input))) continue;
    yield { ...ofRoom, part, name, usual: work[name] };
  }
  input.products = [...input.products.slice(0, 1), ...parts.goods.furtherProducts];
  // Tonnes that were typed in another room for the same goods count before those of the layout here, too.
  if (input.storage) {
    const usual = work.storedMass === undefined ? undefined : true;
    yield { ...ofRoom, part: input.storage, name: 'massManual', usual };
  }

  for (const product of input.products) yield* valuesOfProduct(product, input, use);
}

function* valuesOfProduct(product: ProductLoad, input: ChamberInput, use: RoomUse): Generator<FilledValue> {
  const { mode } = input;
  const { key, tFreeze } = product;
  const ofProduct = { owner: product, part: product, use };

  yield {
    ...ofProduct,
    name: 'storedMass',
    usual: usualMass(input, product),
    suits: () => !PASSING.includes(use.purpose),
  };

  const endOf = (goods: ProductLoad): FilledValue => ({
    ...ofProduct,
    name: 'tOut',
    usual: usualEnd(input, goods),
    suits: (tOut: number, typedFor) => suitsEnd(input, product, tOut, typedFor.goods),
    // An older program cools goods that pass through a hall to its air, too.
    wasUsual: (tOut) => mode === 'storage' && tOut === input.room.tRoom,
  });
  const arrivalOf = (goods: ProductLoad): FilledValue => ({
    ...ofProduct,
    name: 'tIn',
    usual: usualArrival(input, goods),
    // Who lets goods freeze in a store, or thaw in a workshop, does so at another temperature, too.
    use: { ...use, goods: key, endFrozen: goods.tOut < tFreeze },
    suits: (tIn: number, typedFor) => suitsArrival(input, goods, tIn, typedFor.goods),
  });

  const end = endOf(product);
  if (use.purpose !== 'dispatch' || mode !== 'storage' || standingNote(end)) {
    yield end;
    yield arrivalOf(product);
    yield endOf(product); // goods that come colder into a hall leave it colder, too
    return;
  }
  // Nobody typed how goods leave a dispatch room: as they came. What was typed for others does not say that these are frozen.
  const stored = arrivalOf({ ...product, tOut: storedT(key) });
  const arrival: FilledValue = {
    ...stored,
    suits: (tIn, typedFor) => typedFor.goods === key || stored.suits(tIn, typedFor),
  };
  yield arrival;
  yield endOf({ ...product, tIn: expectedOf(arrival) as number });
}
