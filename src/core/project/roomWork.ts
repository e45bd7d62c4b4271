// The work in a room: people and machines, doors that stand open, fresh air, how goods come. It belongs to what the room
// is for, not to the building. So a room that is made like another one has its work while both are for the same, and the
// usual work otherwise. Whatever differs from that was typed, and stays.
import { catalogByKey } from '../data/catalog.ts';
import { copyRecord, isEqualRecord } from '../plainRecords.ts';
import type { ChamberInput, PurposeId, RoomWork } from '../records.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { alwaysOpen } from '../room/doorTypes.ts';
import { purposeIn, storesGoods } from '../room/purpose.ts';

type RoomUse = Pick<ChamberInput, 'mode' | 'equipment' | 'products'>;

const USUAL = workIn(defaultInput());

export function workIn(input: ChamberInput): RoomWork {
  const { mode, products, packaging, ventilation, internal, door } = input;
  const equipment = { cooler: { purpose: purposeIn(input) } };
  return copyRecord({ mode, equipment, products, packaging, ventilation, internal, door });
}

/** The work that a room has while nobody types another one. */
export function usualWork(input: ChamberInput): RoomWork {
  const { like } = input;
  if (!like || workersIn(input) !== workersIn(like)) return USUAL;
  const isSame =
    input.mode === like.mode && storesGoods(input) === storesGoods(like) && goodsOf(input) === goodsOf(like);
  return isSame ? like : { ...USUAL, internal: like.internal };
}

/** The same people and forklifts bring any goods into the stores and out of the dispatch room. */
function workersIn(use: RoomUse): PurposeId | 'goods' {
  const purpose = purposeIn(use);
  return storesGoods(use) || purpose === 'dispatch' ? 'goods' : purpose;
}

/** Fruit and vegetables are one kind of goods; meat, fish and milk are others. */
function goodsOf({ products: [product] }: RoomUse): string | undefined {
  const { usda, group } = catalogByKey.get(product?.key ?? '') ?? {};
  return usda ? 'fresh' : (group ?? product?.key);
}

/** Changes a room that was `old`: where it had the work that was usual then, it gets the one that is usual now. */
export function followWork(input: ChamberInput, old: ChamberInput): void {
  const [was, now] = [usualWork(old), usualWork(input)];
  if (!input.like || isEqualRecord(was, now)) return;
  // What was once typed stays so, also where it is usual for what the room is next.
  const typed = new Set<string>(input.like.typed);
  const follow = <Values extends object, Key extends keyof Values & string>(
    values: Values,
    before: NoInfer<Pick<Values, Key>>,
    after: NoInfer<Pick<Values, Key>>,
    ...keys: Key[]
  ) => {
    for (const key of keys) {
      if (typed.has(key) || !isEqualRecord(values[key], before[key])) typed.add(key);
      else if (after[key] === undefined) delete values[key];
      else values[key] = copyRecord(after[key]);
    }
  };
  follow(input, was, now, 'ventilation');
  follow(input.internal, was.internal, now.internal, 'people', 'peopleHours', 'forkliftKw');
  follow(input.internal, was.internal, now.internal, 'lightingHours', 'lightingWPerM2');
  follow(input.door, was.door, now.door, 'passesPerDay', 'secondsPerPass', 'openMinutesPerDay');
  if (alwaysOpen(was.door) !== alwaysOpen(now.door)) follow(input.door, was.door, now.door, 'kind');
  if (isEqualRecord(tareOf(input), tareOf(was))) input.packaging = copyRecord(now.packaging);
  const [product] = input.products;
  if (product) {
    follow(product, was.products[0] ?? {}, now.products[0] ?? {}, 'batchesPerDay');
    if (isEqualRecord(furtherGoods(input), furtherGoods(was))) {
      input.products = [product, ...copyRecord(now.products.slice(1))];
    }
  }
  if (typed.size > 0) input.like.typed = [...typed];
}

/** Another product takes the place of the first one only: without this, fruit would stay beside the meat. */
function furtherGoods({ products }: RoomUse): string[] {
  return products.slice(1).map(({ key }) => key);
}

/** Its temperatures follow the room. */
function tareOf({ packaging }: Pick<ChamberInput, 'packaging'>): unknown[] {
  return packaging.map(({ material, mass }) => [material, mass]);
}
