import { expect, it } from 'vitest';
import { brief } from '../../../tools/testing/remarks.ts';
import type { ChamberInput, ProductLoad, ProductMode } from '../records.ts';
import { defaultInput, productLoad } from '../room/defaultInput.ts';
import { checkProducts } from './productChecks.ts';

/** What is said of 1000 kg of apples that freeze at −1 °C, in a room of 12 × 6 × 4 m at 1.5 °C. */
function said(mode: ProductMode, load: Partial<ProductLoad>, change: Partial<ChamberInput> = {}): string[] {
  const goods = productLoad('usda:apple', { tFreeze: -1, latent: 200, mass: 1000, ...load });
  return checkProducts({ ...defaultInput(), mode, products: [goods], ...change }).map(brief);
}

const at = (tRoom: number) => ({ room: { ...defaultInput().room, tRoom } });
const small = { room: { ...defaultInput().room, length: 3, width: 2.5, height: 2.5 } };
const blast = { equipment: { cooler: { purpose: 'blastChill' } } } as const;

interface Case {
  what: string;
  mode?: ProductMode;
  goods: Partial<ProductLoad>;
  room?: Partial<ChamberInput>;
  /** What is said; nothing of goods that are in order. */
  says?: string | RegExp;
}

it.each<Case>([
  {
    what: 'goods that freeze in a store',
    goods: { tIn: 4, tOut: -2 },
    room: at(0),
    says: 'freezesInStore 4 18',
  },
  {
    what: 'fresh goods that count as freezing: they may end at -1 °C',
    goods: { tIn: 16, tOut: -2 },
    room: at(-2),
    says: 'freezesInStore 16 18 1',
  },
  {
    what: 'fresh goods that count as frozen before they came',
    goods: { tIn: -3, tOut: -3 },
    room: at(-3),
    says: 'takenForFrozen 3 1 1',
  },
  {
    what: 'goods kept fresh a little below their freezing point',
    goods: { tIn: 16, tOut: -1 },
    room: at(-3.5),
  },
  { what: 'frozen goods', goods: { tIn: -18, tOut: -18 }, room: at(-18) },
  {
    what: 'goods that stay warmer than the store',
    goods: { tIn: 4, tOut: 3.6 },
    says: 'storedAtOtherT 3,6 1,5',
  },
  { what: 'goods as warm as the store but for 2 K', goods: { tIn: 4, tOut: 3.5 } },
  { what: 'cold goods that leave before they are warm', goods: { tIn: -10, tOut: -5 } },
  {
    what: 'a store that would have to chill carcasses',
    goods: { tIn: 38, tOut: 1.5 },
    says: 'hotArrival 38',
  },
  // 380 kg/m³ of apples.
  { what: 'a room full of goods', goods: { storedMass: 12 * 6 * 4 * 380 } },
  {
    what: 'more goods than the room has space for',
    goods: { storedMass: 7600 },
    room: small,
    says: 'massOverVolume 7600 20 18,8',
  },
  {
    what: 'more goods than the room has space for, in which others are cooled',
    mode: 'cooling',
    goods: { storedMass: 7600, tIn: 25, tOut: 3 },
    room: small,
    says: 'massOverVolume 7600 20 18,8',
  },
  // Pallets of 600 kg, 36 of them.
  {
    what: 'more goods than stand in its layout',
    goods: { storedMass: 23_000 },
    room: { storage: { kind: 'pallets', massManual: true } },
    says: 'massOverPlaces 23000 21600',
  },
  {
    what: 'more goods a day than the room stores',
    goods: { mass: 4000, storedMass: 3800 },
    says: 'dailyOverStored 4000 3800',
  },

  {
    what: 'chilling of goods that are cold',
    mode: 'cooling',
    goods: { tIn: 4, tOut: 3 },
    says: /^littleToChill 4 3 /,
  },
  { what: 'goods that come 5 K too warm', mode: 'cooling', goods: { tIn: 8, tOut: 3 } },
  {
    what: 'goods that come as cold into a blast chiller',
    mode: 'cooling',
    goods: { tIn: 8, tOut: 3 },
    room: blast,
    says: /^littleToChill 8 3 /,
  },
  {
    what: 'air that freezes what it chills',
    mode: 'cooling',
    goods: { tIn: 25, tOut: 3 },
    room: at(-3),
    says: 'airTooColdToChill 3 3 1',
  },
  {
    what: 'air too warm to chill them',
    mode: 'cooling',
    goods: { tIn: 25, tOut: 3 },
    room: at(10),
    says: 'airTooWarmToChill 3 10',
  },
  {
    what: 'more batches than a day has time for',
    mode: 'cooling',
    goods: { tIn: 25, tOut: 3, processHours: 8, batchesPerDay: 4 },
    says: 'batchesPerDay 4 8 32',
  },
  {
    what: 'a batch that the room has no space for',
    mode: 'cooling',
    goods: { mass: 7600 },
    room: small,
    says: 'massOverVolume 7600 20 18,8',
  },

  {
    what: 'air too warm to freeze them',
    mode: 'freezing',
    goods: { tIn: 4, tOut: -18 },
    says: 'airDoesNotFreeze 1,5 18',
  },
  { what: 'a day of freezing in cold air', mode: 'freezing', goods: { tIn: 4, tOut: -18 }, room: at(-30) },
  {
    what: 'too little time',
    mode: 'freezing',
    goods: { tIn: 4, tOut: -18, processHours: 4 },
    room: at(-30),
    says: /^freezesSlowly \d+,\d 4$/,
  },
  // From -5 to -20 °C 1/5 − 1/20 of 200 kJ/kg: 2 kJ/(kg·K) more than the 1.88 of frozen apples.
  {
    what: 'goods that come partly frozen',
    mode: 'freezing',
    goods: { tIn: -5, tOut: -20 },
    room: at(-30),
    says: 'partlyFrozen 5 3,9',
  },
  // 15 % of 60 kJ/kg over 15 K add 0.6 kJ/(kg·K).
  {
    what: 'partly frozen goods whose heat capacity counts the water',
    mode: 'freezing',
    goods: { tIn: -5, tOut: -20, latent: 60, cpBelow: 2.5, processHours: 24 },
    room: at(-30),
  },
])('$what', ({ mode = 'storage', goods, room, says }) => {
  expect(said(mode, goods, room)).toEqual(
    says === undefined ? [] : [says instanceof RegExp ? expect.stringMatching(says) : says],
  );
});
