// The work in a room: people and machines, doors that stand open, fresh air, how goods come. It belongs to what the room
// is for, not to the building. So a new room has the work of the one that it is made like while both are for the same, then
// that of the last room for the same, and the usual work otherwise. Whatever differs from that was typed, and stays.
import { catalogByKey } from '../../data/catalog.ts';
import { copyRecord, isEqualRecord } from '../../plainRecords.ts';
import type { Chamber, ChamberInput, ProductLoad, ProductMode, RoomWork } from '../../records.ts';
import { defaultInput, USUAL_ARRIVAL_T } from '../../room/defaultInput.ts';
import { alwaysOpen } from '../../room/doorTypes.ts';
import { purposeIn, storesGoods } from '../../room/purpose.ts';
import { isPackedByLayout } from '../../storage/packaging.ts';
import { roundTo } from '../../text/numbers.ts';

type WorkName = keyof RoomWork;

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
} as const satisfies Record<Exclude<WorkName, 'tIn'>, keyof ReturnType<typeof partsOf>>;
type HeldName = keyof typeof PART_OF;
const HELD_NAMES = Object.keys(PART_OF) as HeldName[];

/** Time to treat a batch while nobody said it, h. */
const PROCESS_HOURS = { freezing: { processHours: 12 }, cooling: { processHours: 8 }, storage: {} };

/** Goods count as frozen through at this temperature, °C. */
export const FROZEN_THROUGH_T = -18;
/** Goods that are cooled or frozen arrive at least so much warmer than they leave, K. */
const PROCESS_MARGIN_K = 5;
/** Goods that a store cools arrive so much warmer than it is, K. */
const ARRIVAL_MARGIN_K = 3;

const USUAL = workIn(defaultInput());

/** What a new room has taken over from the one that it is a copy of is usual there: nobody typed it in this room. */
export function noteAsUsual(input: ChamberInput, rooms: readonly Chamber[]): void {
  const { tRoom, rhRoom } = input.room;
  input.keptAir = { tRoom, rhRoom };
  const like: Record<string, RoomWork> = {};
  const others = rooms.map((room) => room.input).filter(({ existingRoom }) => !existingRoom);
  for (const one of [...others, input]) {
    const { use, workers } = useOf(one);
    const usual: RoomWork = { ...USUAL, ...PROCESS_HOURS[one.mode] };
    delete like[use];
    delete like[workers];
    for (const [name, value] of Object.entries(workIn(one))) {
      if (isSameWork(value, usual[name as WorkName])) continue;
      const key = PART_OF[name as HeldName] === 'internal' ? workers : use;
      like[key] = { ...like[key], [name]: copyRecord(value) };
    }
  }
  input.like = like;
}

/** The work that a room has while nobody types another one. */
export function usualWork(input: ChamberInput): RoomWork {
  const { like = {}, mode } = input;
  const { use, workers } = useOf(input);
  return { ...USUAL, ...PROCESS_HOURS[mode], ...like[workers], ...like[use] };
}

/** Changes a room that was `old`: where it had the work that was usual then, it gets the one that is usual now. */
export function followWork(input: ChamberInput, old: ChamberInput): void {
  const [was, now] = [usualWork(old), usualWork(input)];
  const parts = partsOf(input);
  for (const name of HELD_NAMES) {
    if (isSameWork(was[name], now[name])) continue;
    const part: RoomWork = parts[PART_OF[name]];
    if (!isSameWork(part[name], was[name])) keepAsTyped(input, name);
    else if (now[name] === undefined) delete part[name];
    else Object.assign(part, { [name]: copyRecord(now[name]) });
  }
  input.products = [...input.products.slice(0, 1), ...parts.goods.furtherProducts];
}

/** What was once typed stays so, also where it is usual for what the room is next. */
export function keepAsTyped({ like = {} }: ChamberInput, name: WorkName): void {
  for (const work of Object.values(like)) delete work[name];
}

/**
 * A room that was made like another one gets its goods as warm as somebody typed them there. Goods colder than usual come
 * into a room that is no warmer than they are.
 */
export function usualArrival(input: ChamberInput, product: ProductLoad): number {
  const own = ownArrival(input, product);
  const { tIn = own } = usualWork(input);
  return tIn > own || tIn >= product.tOut ? fitArrival({ ...product, tIn }, input.mode) : own;
}

/** Goods to be treated arrive warmer than they leave, and no thawed ones come into a store for frozen goods. */
export function fitArrival({ tIn, tOut, tFreeze }: ProductLoad, mode: ProductMode): number {
  if (mode !== 'storage') {
    const floor = Math.max(tOut, tFreeze);
    return tIn <= floor ? roundTo(floor + PROCESS_MARGIN_K, 0.01) : tIn;
  }
  if (tOut < tFreeze) return tIn > tFreeze ? Math.max(tOut, FROZEN_THROUGH_T) : tIn;
  return tIn < tFreeze ? arrivalAt(tOut) : tIn;
}

/** Goods that are stored warm arrive warmer still, as a store cools them; from there they come as warm as they are. */
function ownArrival(input: ChamberInput, product: ProductLoad): number {
  const storedT = catalogByKey.get(product.key)?.regime?.t ?? USUAL_ARRIVAL_T;
  const isCooledHere = input.mode === 'storage' && storesGoods(input) && storedT > USUAL_ARRIVAL_T;
  const tIn = isCooledHere ? arrivalAt(storedT) : Math.max(storedT, USUAL_ARRIVAL_T);
  return fitArrival({ ...product, tIn }, input.mode);
}

function arrivalAt(tRoom: number): number {
  return roundTo(tRoom + ARRIVAL_MARGIN_K, 0.01);
}

function workIn(input: ChamberInput): RoomWork {
  const parts = partsOf(input);
  const work: RoomWork = {};
  for (const name of HELD_NAMES) Object.assign(work, { [name]: (parts[PART_OF[name]] as RoomWork)[name] });
  // Doors belong to the building, an opening without one to the work.
  if (!alwaysOpen(input.door)) delete work.kind;
  if (isPackedByLayout(input)) delete work.packaging;
  const [product] = input.products;
  if (product && product.tIn !== ownArrival(input, product)) work.tIn = product.tIn;
  return work;
}

function partsOf(room: ChamberInput) {
  const { ventilation, internal, door, products } = room;
  const [product = {}, ...furtherProducts] = products;
  return { room, ventilation, internal, door, product, goods: { furtherProducts } };
}

/** Lists of goods are the same by name and mass: their temperatures follow the room. */
function isSameWork(a: RoomWork[WorkName], b: RoomWork[WorkName]): boolean {
  const [one, other] = [a, b].map((value) =>
    Array.isArray(value)
      ? value.map((goods) => ['key' in goods ? goods.key : goods.material, goods.mass])
      : value,
  );
  return isEqualRecord(one, other);
}

/** Rooms with one `use` are for the same; in those with one `workers`, the same people and forklifts work. */
function useOf(input: ChamberInput) {
  const { key = '' } = input.products[0] ?? {};
  const { usda, group = key } = catalogByKey.get(key) ?? {};
  const place = storesGoods(input) ? 'store' : purposeIn(input);
  return {
    // Fruit and vegetables are one kind of goods; meat, fish and milk are others.
    use: [place, input.mode, usda ? 'fresh' : group].join(' '),
    // The same people and forklifts bring any goods into the stores and out of the dispatch room.
    workers: place === 'store' || place === 'dispatch' ? 'goods' : place,
  };
}
