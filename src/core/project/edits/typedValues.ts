// What somebody typed into a room stays there, whatever is chosen for it later. Each typed value is noted with the use that
// the room had then. For that use it stands as it is; for another one it stands where it makes sense and waits where it
// does not. Everything else is as usual. So a room follows from its last choices and from what was typed, not from the way
// there.
//
// These functions change the input they are given: hand them a copy.
import { copyRecord, isEqualRecord } from '../../plainRecords.ts';
import type { Chamber, ChamberInput, RoomAir, RoomWork, Typed } from '../../records.ts';
import { alwaysOpen } from '../../room/doorTypes.ts';
import { PASSING, purposeIn, storesGoods } from '../../room/purpose.ts';
import { followProduct, isPackedByLayout } from '../../storage/packaging.ts';
import {
  fitArrival,
  sharedUse,
  suitsPurpose,
  useOf,
  usualAir,
  usualArrival,
  usualEnd,
  usualMass,
  usualWork,
} from './usualValues.ts';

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
} as const satisfies Record<Exclude<keyof RoomWork, 'tIn'>, string>;
const WORK = Object.keys(PART_OF) as (keyof typeof PART_OF)[];

/** Makes a choice, and fills in what follows from it. What was typed since the last one is noted first. */
export function choose(input: ChamberInput, choice: () => void): void {
  eachValue(input, 'note');
  choice();
  eachValue(input, 'fill');
  followProduct(input);
}

/** Notes the air as somebody types it; the usual one needs no note. */
export function typeAir(input: ChamberInput, air: Partial<RoomAir>): void {
  for (const name of ['tRoom', 'rhRoom'] as const) {
    const value = air[name];
    if (value === undefined) continue;
    delete input.typed?.[name];
    if (value !== usualAir(input)[name])
      input.typed = { ...input.typed, [name]: { value, use: useOf(input) } };
  }
}

/** What a new room has taken over from the one that it is a copy of is usual there: nobody typed it in this room. */
export function noteAsUsual(input: ChamberInput, rooms: readonly Chamber[]): void {
  const like: Record<string, RoomWork> = {};
  const others = rooms.map((room) => room.input).filter(({ existingRoom }) => !existingRoom);
  for (const one of [...others, input]) {
    const { use, workers } = sharedUse(one);
    delete like[use];
    delete like[workers];
    const plain = copyRecord(one);
    forget(plain);
    eachValue(plain, 'note');
    const typed: Typed<RoomWork> = { ...plain.typed, ...plain.products[0]?.typed };
    // Doors belong to the building, an opening without one to the work.
    if (!alwaysOpen(one.door)) delete typed.kind;
    for (const name of [...WORK, 'tIn'] as const) {
      if (!typed[name]) continue;
      const key = name !== 'tIn' && PART_OF[name] === 'internal' ? workers : use;
      like[key] = { ...like[key], [name]: typed[name].value };
    }
  }
  forget(input);
  input.like = like;
}

function forget(input: ChamberInput): void {
  for (const one of [input, ...input.products]) delete one.typed;
  delete input.like;
}

/**
 * Goes through all that is filled in, each value after those that it follows from. Whatever is not as it should be was
 * typed, and is noted; or it is filled in.
 */
function eachValue(input: ChamberInput, task: 'note' | 'fill'): void {
  const { mode, ventilation, internal, door } = input;
  const purpose = purposeIn(input);
  const isHall = PASSING.includes(purpose);
  let use = useOf(input);

  /** `suits`: whether a value that was typed for another use makes sense for this one. */
  function visit<Part extends object, Name extends keyof Part & string>(
    owner: { typed?: object },
    part: Part,
    name: Name,
    usual: Part[Name] | undefined,
    suits: (typed: Part[Name], typedFor: string) => boolean = () => true,
  ): void {
    const typed = (owner.typed as Typed<Part>)?.[name];
    const stands = typed && (typed.use === use || suits(typed.value!, typed.use));
    const value = stands ? typed.value : usual;
    if (isSame(part[name], value)) return;
    if (task === 'note') owner.typed = { ...owner.typed, [name]: { value: copyRecord(part[name]), use } };
    else if (value === undefined) delete part[name];
    else part[name] = copyRecord(value);
  }

  visit(input, input, 'storage', undefined, () => !isHall);

  const { tRoom, rhRoom } = usualAir(input);
  // The air of a store suits other stores, and any room while nobody has chosen a purpose.
  const isFor = (typedFor: string) => typedFor.startsWith(storesGoods(input) ? 'store' : 'store auto');
  visit(input, input.room, 'tRoom', tRoom, (t, typedFor) => isFor(typedFor) && suitsPurpose(purpose, t));
  // Humidity goes with the temperature that was typed beside it.
  const waits = purpose === 'none' || (input.typed?.tRoom?.value ?? tRoom) !== input.room.tRoom;
  visit(input, input.room, 'rhRoom', rhRoom, (_, typedFor) => isFor(typedFor) && !waits);

  const work = usualWork(input);
  const [product, ...furtherProducts] = input.products;
  const parts = { room: input, ventilation, internal, door, product, goods: { furtherProducts } };
  for (const name of WORK) {
    const part: RoomWork | undefined = parts[PART_OF[name]];
    if (!part || (name === 'packaging' && isPackedByLayout(input))) continue;
    visit(input, part, name, work[name]);
  }
  input.products = [...input.products.slice(0, 1), ...parts.goods.furtherProducts];

  for (const product of input.products) {
    use = useOf(input);
    visit(product, product, 'storedMass', usualMass(input, product), () => !isHall);
    if (purpose !== 'none') {
      visit(product, product, 'tOut', usualEnd(input, product), (tOut) => {
        return mode !== 'storage' && tOut < product.tFreeze === (mode === 'freezing');
      });
    }
    // Who lets goods freeze in a store, or thaw in a workshop, does so at another temperature, too.
    use = `${useOf(input)} ${product.tOut < product.tFreeze ? 'frozen' : 'fresh'}`;
    visit(product, product, 'tIn', usualArrival(input, product), (tIn) => {
      return (!storesGoods(input) || tIn >= product.tOut) && fitArrival({ ...product, tIn }, mode) === tIn;
    });
  }
}

/** Lists of goods are the same by name and mass: their temperatures follow the room. */
function isSame(a: unknown, b: unknown): boolean {
  const [one, other] = [a, b].map((value) =>
    Array.isArray(value) ? value.map(({ key, material, mass }) => [key, material, mass]) : value,
  );
  return isEqualRecord(one, other);
}
