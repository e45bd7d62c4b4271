import { expect, it } from 'vitest';
import { named, room } from '../../../../tools/objects/testRooms.ts';
import { catalogByKey, catalogProducts } from '../../data/catalog.ts';
import { syncLinks } from '../../plan/links.ts';
import type { ChamberInput, PurposeId } from '../../records.ts';
import { outdoorInput, productLoad } from '../../room/defaultInput.ts';
import { purposeIn } from '../../room/purpose.ts';
import { CHAMBER_FIELDS } from './fieldTable.ts';
import { findProduct, productsLike } from './findProduct.ts';
import {
  applyRegime,
  chooseProduct,
  fitToPurpose,
  setArrival,
  setCoolerPurpose,
  setEnd,
  setHumidity,
  setMode,
  setPurpose,
  setRoomT,
  setRoomType,
  toggleCooled,
} from './regimeSetters.ts';
import { fitArrival, productOf } from './usualValues.ts';

/** A room for apples, 1,5 °C and 93 %, with some of its values changed. */
function input({
  t,
  rh,
  ...changes
}: Partial<ChamberInput> & { t?: number; rh?: number } = {}): ChamberInput {
  const base = outdoorInput();
  return { ...base, room: { ...base.room, tRoom: t ?? 1.5, rhRoom: rh ?? 93 }, ...changes };
}

const air = ({ room: { tRoom, rhRoom } }: ChamberInput) => [tRoom, rhRoom];

it.each([
  { from: { t: 2 }, purpose: 'none', air: [20, 50] },
  { from: { t: 15, rh: 70 }, purpose: 'none', air: [15, 70] },
  // The regime of apples fits the range, so the room takes it and not the typical 2 °C.
  { from: { t: -20 }, purpose: 'chilled', air: [1.5, 93] },
  { from: { t: 5, products: [] }, purpose: 'frozen', air: [-20, 93] },
  { from: { t: 0, products: [] }, purpose: 'produce', air: [0, 93] },
  { from: { t: 2 }, purpose: 'workshop', air: [10, 68] },
] satisfies { from: Parameters<typeof input>[0]; purpose: PurposeId; air: number[] }[])(
  'gives a room the purpose $purpose with $air',
  ({ from, purpose, air: expected }) => {
    const room = input(from);
    setPurpose(room, purpose);
    expect(air(room)).toEqual(expected);
    expect(purposeIn(room)).toBe(purpose);
  },
);

it.each([
  { key: 'usda:strawberry', air: [0, 93] },
  { key: 'usda:banana-and-plantain', air: [2, 93] },
  { key: 'own:Лекарства', air: [2, 60] },
  { key: 'tbal:Говядина постная', air: [-3, 93] },
])('chills $key in air that does not spoil it', ({ key, air: expected }) => {
  const room = input();
  setPurpose(room, 'blastChill');
  chooseProduct(room, key);
  expect(air(room)).toEqual(expected);
  room.room.tRoom = 12; // out of the range of blast chillers
  fitToPurpose(room);
  expect(air(room)).toEqual(expected);
});

it.each([
  { purpose: 'chilled', expected: [2, 88] }, // the coolers do not reach the air of bananas
  { purpose: 'produce', expected: [13, 93] },
] as const)('moves a room for bananas into the range of $purpose', ({ purpose, expected }) => {
  const room = input({ t: 20, products: [productLoad('usda:banana-and-plantain')] });
  setCoolerPurpose(room, purpose);
  fitToPurpose(room);
  expect(air(room)).toEqual(expected);
});

it('lets a blast freezer freeze its product', () => {
  const room = input({ t: 2 });
  setPurpose(room, 'blastFreeze');
  expect([room.mode, room.room.tRoom]).toEqual(['freezing', -30]);
  expect(room.products[0]).toMatchObject({
    tOut: -18,
    tIn: 4,
    processHours: 12,
    geometry: { shape: 'slab' },
  });
});

it.each([{ storage: { kind: 'racks' } as const }, {}])(
  'stores nothing in a workshop that had %o',
  (before) => {
    const room = input(before);
    expect(room.products[0]!.storedMass).toBeGreaterThan(0);
    setPurpose(room, 'dispatch');
    expect(room).not.toHaveProperty('storage');
    expect(room.products[0]!.storedMass).toBe(0);
    setPurpose(room, 'workshop');
    setPurpose(room, 'auto');
    const { typed: _, ...values } = room;
    expect(values).toEqual({ ...input(before), equipment: room.equipment });
  },
);

it('stores nothing beside the batch in a room that cools it, unless somebody says so', () => {
  const room = input();
  const stored = () => room.products[0]!.storedMass;
  setPurpose(room, 'produce');
  setMode(room, 'cooling');
  expect(stored()).toBe(0);
  setMode(room, 'storage');
  expect(stored()).toBe(20_000);
  setMode(room, 'cooling');
  room.products[0]!.storedMass = 20_000;
  chooseProduct(room, 'usda:strawberry');
  expect(stored()).toBe(20_000);
  setPurpose(room, 'workshop');
  expect(stored()).toBe(0);
});

it.each([
  { t: 1.5, looked: [1.5, 93], after: [4, 85] }, // nobody typed it: milk brings its own
  { t: 3, looked: [3, 93], after: [3, 85] },
  { t: 12, looked: [5, 78], after: [4, 85] }, // out of the range of a dispatch room
])('lets a room of $t °C be looked at as a dispatch room', ({ t, looked, after }) => {
  const room = input({ t });
  setPurpose(room, 'dispatch');
  expect(air(room)).toEqual(looked);
  chooseProduct(room, 'tbal:Молоко');
  expect(air(room)).toEqual(looked);
  setPurpose(room, 'chilled');
  expect(air(room)).toEqual(after);
});

it.each([
  { from: 'dispatch', typed: [8, 60], to: 'workshop', expected: [8, 60] }, // people work in both
  { from: 'workshop', typed: [8, 60], to: 'dispatch', expected: [8, 60] },
  { from: 'dispatch', typed: [3, 60], to: 'workshop', expected: [10, 68] },
  { from: 'dispatch', typed: [4, 60], to: 'produce', expected: [1.5, 93] },
] as const)('takes $typed of a room for $from to $to as $expected', ({ from, typed, to, expected }) => {
  const room = input();
  setPurpose(room, from);
  setRoomT(room, typed[0]);
  setHumidity(room, typed[1]);
  setPurpose(room, to);
  expect(air(room)).toEqual(expected);
  setPurpose(room, from);
  expect(air(room)).toEqual(typed);
});

it.each<[typed: number, look: PurposeId, key: string, purpose: PurposeId, expected: number[]]>([
  [6, 'workshop', 'tbal:Свинина', 'chilled', [-1, 90]],
  [5, 'blastFreeze', 'usda:banana-and-plantain', 'produce', [13, 93]],
  [-30, 'blastFreeze', 'tbal:Свинина', 'frozen', [-20, 93]],
  [3, 'blastFreeze', 'tbal:Молоко', 'chilled', [3, 85]], // milk bears it
])('stores in air of %d °C that was typed for apples no other goods that need theirs: %s, %s', (...one) => {
  const [typed, look, key, purpose, expected] = one;
  const room = input();
  setRoomT(room, typed);
  setPurpose(room, look);
  chooseProduct(room, key);
  setPurpose(room, purpose);
  expect(air(room)).toEqual(expected);
});

it('lets goods come colder than their store, but no others', () => {
  const room = input();
  const arrival = () => room.products[0]!.tIn;
  setArrival(room, 1);
  setPurpose(room, 'produce');
  expect(arrival()).toBe(1);
  chooseProduct(room, 'usda:banana-and-plantain');
  expect(arrival()).toBe(16.5);
  chooseProduct(room, 'usda:apple');
  expect(arrival()).toBe(1);
});

it('keeps what was typed while it makes sense', () => {
  const room = input({ t: 3, products: [productLoad('usda:apple', { tIn: 8, tOut: 3, storedMass: 7 })] });
  const values = () => [...air(room), room.products[0]!.tIn, room.products[0]!.storedMass];
  setPurpose(room, 'produce');
  expect(values()).toEqual([3, 93, 8, 7]);
  chooseProduct(room, 'usda:banana-and-plantain');
  expect(values()).toEqual([13, 93, 16.5, 7]); // they bear it, and the coolers reach it
  setPurpose(room, 'auto');
  room.products[0]!.tIn = 20;
  setRoomT(room, -22);
  chooseProduct(room, 'tbal:Говядина постная');
  expect(values()).toEqual([-20, 93, -18, 7]);
});

it('chills meat in the usual air where that of bananas was typed', () => {
  const room = input();
  setPurpose(room, 'blastChill');
  chooseProduct(room, 'usda:banana-and-plantain');
  setRoomT(room, 13); // warmer than the range of the purpose
  chooseProduct(room, 'tbal:Говядина постная');
  expect(air(room)[0]).toBe(-3);
  chooseProduct(room, 'usda:banana-and-plantain');
  expect(air(room)[0]).toBe(13);
});

it('cools no goods further than in their store, unless that was typed for them', () => {
  const room = input({ mode: 'cooling' });
  const end = () => room.products[0]!.tOut;
  setEnd(room, 4);
  chooseProduct(room, 'tbal:Говядина постная');
  expect(end()).toBe(4);
  chooseProduct(room, 'usda:tomato');
  expect(end()).toBe(13.8);
  setEnd(room, 10);
  setPurpose(room, 'blastChill');
  expect(end()).toBe(10);
});

it.each<[string, tIn: number, lower: number]>([
  ['usda:tomato', 18.8, 10], // stored at 13.8 °C
  ['tbal:Сыры', 9, 3],
  ['tbal:Говядина постная', 4, 2],
])('lets %s come at %d °C to be cooled, also when somebody lets them leave colder', (key, tIn, lower) => {
  const room = input({ mode: 'cooling' });
  chooseProduct(room, key);
  expect(room.products[0]!.tIn).toBe(tIn);
  setEnd(room, lower);
  expect(room.products[0]).toMatchObject({ tIn, tOut: lower });
});

it('drops the coolers chosen for another purpose, not their materials', () => {
  const room = input({
    equipment: {
      refrigerant: 'R290',
      cooler: { purpose: 'produce', coating: 'epoxy', catalogModel: 'SBE-66-250L', finMm: 7 },
      coolers: [{ wall: 'wallA', pos: 0.5 }],
      dtEvap: 4,
    },
  });
  setCoolerPurpose(room, 'chilled');
  expect(room.equipment).toEqual({
    refrigerant: 'R290',
    dtCond: 12,
    options: {},
    pipeLength: 15,
    cooler: { purpose: 'chilled', coating: 'epoxy' },
  });
});

it.each([
  { t: -3, purpose: 'chilled', becomes: 1.5 },
  { t: -12, purpose: 'frozen', becomes: -20 }, // too warm for a store of frozen goods
])('goes on as a store after blast chilling at $t °C', ({ t, purpose, becomes }) => {
  const room = input({ t, mode: 'cooling', equipment: { cooler: { purpose: 'blastChill' } } });
  setMode(room, 'storage');
  expect([purposeIn(room), room.room.tRoom, room.products[0]!.tOut]).toEqual([purpose, becomes, becomes]);
});

it.each([
  { from: 'blastChill', purpose: 'chilled', mode: 'storage', tOut: 1.5 },
  { from: 'blastChill', purpose: 'frozen', mode: 'storage', tOut: -20 },
  { from: 'blastChill', purpose: 'auto', mode: 'cooling', tOut: 4 },
  { from: 'chilled', purpose: 'frozen', mode: 'storage', tOut: -20 },
  { from: 'chilled', purpose: 'produce', mode: 'cooling', tOut: 4 },
] as const)('lets a room for $from that cools goods go on as $purpose', ({ from, purpose, mode, tOut }) => {
  const products = [productLoad('usda:apple', { tIn: 38, tOut: 4 })];
  const room = input({ t: 0, mode: 'cooling', products, equipment: { cooler: { purpose: from } } });
  setPurpose(room, purpose);
  expect([room.mode, room.products[0]!.tOut]).toEqual([mode, tOut]);
});

it('freezes no goods in the air that was typed to store them', () => {
  const room = input();
  const choices: [PurposeId, tRoom: number][] = [
    ['blastFreeze', -30],
    ['auto', -30], // goes on freezing
    ['chilled', 4],
  ];
  setRoomT(room, 4);
  for (const [purpose, tRoom] of choices) {
    setPurpose(room, purpose);
    expect([purpose, room.room.tRoom]).toEqual([purpose, tRoom]);
  }
});

it.each([
  { mode: 'cooling', tIn: 2, tOut: 3, arrives: 8 },
  { mode: 'freezing', tIn: -5, tOut: -18, arrives: 4 }, // 5 K above the freezing point of −1 °C
  { mode: 'freezing', tIn: 4, tOut: -18, arrives: 4 },
  { mode: 'storage', tIn: 4, tOut: -20, arrives: -18 },
  { mode: 'storage', tIn: 4, tOut: -12, arrives: -12 },
  { mode: 'storage', tIn: -5, tOut: 2, arrives: 5 },
  { mode: 'storage', tIn: 1, tOut: 2, arrives: 1 },
] as const)(
  'lets goods of $tIn °C arrive at $arrives °C for $mode at $tOut °C',
  ({ arrives, mode, ...t }) => {
    expect(fitArrival(productLoad('usda:apple', { ...t, tFreeze: -1 }), mode)).toBe(arrives);
  },
);

it.each([
  { t: -18, tIn: -18, tOut: -18 },
  { t: 3, tIn: 4, tOut: 3 },
  { t: -2, tIn: 4, tOut: -1 }, // they stay fresh
])('takes the stored goods along to $t °C, where they end at $tOut °C', ({ t, tIn, tOut }) => {
  const from = { tIn: 4, tOut: 2, tFreeze: -1 };
  const products = [from, { ...from, tOut: 5 }].map((load) => productLoad('usda:apple', load));
  const wood = { material: 'Дерево', cp: 2.72, mass: 100, tIn: 4, tOut: 2 };
  const room = input({ t: 2, products, packaging: [wood] });
  const before = structuredClone(room);
  setRoomT(room, t);
  expect(room.products).toMatchObject([{ tIn, tOut }, before.products[1]!]);
  expect(room.packaging).toEqual([{ ...wood, tIn, tOut }]);

  const typed = structuredClone(before);
  for (const half of [-2, 5, t]) setRoomT(typed, half);
  expect(typed).toEqual(room);

  const blast = { ...structuredClone(before), mode: 'freezing' as const };
  setRoomT(blast, t);
  expect(blast.products).toMatchObject(before.products);
});

it.each([
  { what: 'freeze in a store', purpose: 'frozen', typed: { tIn: 4 }, t: -22 },
  { what: 'freeze to -18 °C in a store', purpose: 'frozen', typed: { tIn: 4, tOut: -18 }, t: -22 },
  { what: 'thaw in a workshop', purpose: 'workshop', typed: { tIn: -18 }, t: 12 },
] as const)('lets goods that are to $what do so at another temperature', ({ purpose, typed, t }) => {
  const room = input();
  setPurpose(room, purpose);
  Object.assign(room.products[0]!, typed);
  setRoomT(room, t);
  expect(room.products[0]).toMatchObject({ tOut: t, ...typed });
});

it('lets goods that are to freeze in a store do so in the air recommended for them', () => {
  const room = input();
  setPurpose(room, 'frozen');
  setRoomT(room, -16);
  room.products[0]!.tIn = 4;
  applyRegime(room, productOf(room));
  expect(room.products[0]).toMatchObject({ tIn: 4, tOut: -20 });
});

it.each(['auto', 'dispatch'] as const)('freezes no fresh goods by a look at -2 °C: %s', (purpose) => {
  const room = input();
  setPurpose(room, purpose);
  for (const t of [-2, 2]) setRoomT(room, t);
  expect(room.products[0]).toMatchObject({ tIn: 4, tOut: 2 });
});

it.each([4, 8])('freezes no goods of %d °C by a look at -18 °C in a dispatch room', (tIn) => {
  const room = input();
  setPurpose(room, 'dispatch');
  setRoomT(room, 2);
  setArrival(room, tIn);
  for (const t of [-18, 2]) setRoomT(room, t);
  expect(room.products[0]).toMatchObject({ tIn, tOut: 2 });
});

it('takes the handling of the old product over to the new one', () => {
  const room = input({ products: [productLoad('usda:apple', { storedMass: 7, mass: 5, batchesPerDay: 2 })] });
  chooseProduct(room, 'usda:potato');
  const potato = catalogByKey.get('usda:potato')!;
  expect(room.products[0]).toMatchObject({
    name: potato.nameRu,
    latent: potato.latent,
    storedMass: 7,
    mass: 5,
    batchesPerDay: 2,
    tOut: potato.regime!.t,
  });
  expect(air(room)).toEqual([potato.regime!.t, potato.regime!.rh]);
  setRoomT(room, 3);
  chooseProduct(room, 'usda:potato');
  expect(room.room.tRoom).toBe(potato.regime!.t);
});

it('lets goods of a warm store arrive warmer still, and those of the next cold one as before', () => {
  const wood = { material: 'Дерево', cp: 2.72, mass: 100, tIn: 4, tOut: 1.5 };
  const room = input({ products: [productLoad('usda:apple', { tIn: 4, tOut: 1.5 })], packaging: [wood] });
  const temperatures = (key: string) => {
    chooseProduct(room, key);
    const [product] = room.products;
    expect(room.packaging).toEqual([{ ...wood, tIn: product!.tIn, tOut: product!.tOut }]);
    return [product!.tIn, product!.tOut];
  };
  expect(temperatures('usda:banana-and-plantain')).toEqual([16.5, 13.5]);
  expect(temperatures('usda:tomato')).toEqual([16.8, 13.8]);
  expect(temperatures('usda:apple')).toEqual([4, 1.5]);
  expect(temperatures('tbal:Мороженое')).toEqual([-18, -25]);
});

it.each<[PurposeId, key: string, tIn: number, tOut: number]>([
  ['dispatch', 'usda:cucumber', 11.3, 11.3],
  ['dispatch', 'usda:apple', 4, 1.5],
  ['workshop', 'usda:cucumber', 11.3, 11.3],
])('lets goods pass a room for %s as warm as they are stored: %s', (purpose, key, tIn, tOut) => {
  const room = input();
  setPurpose(room, purpose);
  chooseProduct(room, key);
  expect(room.products[0]).toMatchObject({ tIn, tOut });
});

it.each<[PurposeId, air: number, tOut: number]>([
  ['dispatch', 5, 8],
  ['dispatch', 9, 9],
  ['workshop', 10, 10],
  ['workshop', 7, 8],
])(
  'lets tomatoes that come at 8 °C leave a room for %s at %d °C as cold as it allows',
  (purpose, t, tOut) => {
    const room = input();
    setPurpose(room, purpose);
    chooseProduct(room, 'usda:tomato'); // stored at 13.8 °C
    setRoomT(room, t);
    setArrival(room, 8);
    expect(room.products[0]).toMatchObject({ tIn: 8, tOut });
  },
);

// An older program has cooled them to the air of the hall: nobody typed that.
it.each<[what: string, change: (room: ChamberInput) => void, tOut: number]>([
  ['air', (room) => setRoomT(room, 8), 11.3],
  ['goods', (room) => chooseProduct(room, 'tbal:Мороженое'), -18],
])('cools nothing in the hall of an older file once it has other %s', (_, change, tOut) => {
  const products = [productLoad('usda:cucumber', { tIn: 11.3, tOut: 5 })];
  const room = input({ t: 5, products, equipment: { cooler: { purpose: 'dispatch' } } });
  change(room);
  expect(room.products[0]!.tOut).toBe(tOut);
});

it.each<[PurposeId, typed: number[], tOut: number]>([
  ['dispatch', [2], 5],
  ['dispatch', [-1, -12], -12], // typed key by key
  ['frozen', [2], -20],
])('in a room for %s, goods from a freezer that come at %j °C end at %d °C', (purpose, typed, tOut) => {
  const room = input();
  setPurpose(room, 'frozen');
  setPurpose(room, purpose);
  for (const t of typed) setArrival(room, t);
  expect(room.products[0]).toMatchObject({ tIn: typed.at(-1), tOut });
});

// Nothing is noted in a room of an older file, nor in one that was made like another.
it.each([5, -12, -18])('lets goods that passed frozen through a dispatch room do so at %d °C', (tIn) => {
  const products = [productLoad('tbal:Рыба постная', { tIn: -18, tOut: -18 })];
  const room = input({ t: 5, products, equipment: { cooler: { purpose: 'dispatch' } } });
  setHumidity(room, 80);
  for (let times = 2; times > 0; times--) setArrival(room, tIn);
  expect(room.products[0]).toMatchObject({ tIn, tOut: tIn });
});

it('thaws no ice cream in a dispatch room', () => {
  const wood = { material: 'Дерево', cp: 2.72, mass: 100, tIn: -18, tOut: -25 };
  const products = [productLoad('tbal:Мороженое', { tIn: -18, tOut: -25 })];
  const room = input({ t: -25, products, packaging: [wood], equipment: { cooler: { purpose: 'frozen' } } });
  const temperatures = () => [...room.products, ...room.packaging].map(({ tIn, tOut }) => [tIn, tOut]);
  setPurpose(room, 'dispatch');
  expect([room.room.tRoom, ...temperatures()]).toEqual([5, [-18, -18], [-18, -18]]);
  chooseProduct(room, 'tbal:Молоко');
  expect(temperatures()[0]).toEqual([4, 5]);
  chooseProduct(room, 'tbal:Мороженое');
  expect([room.room.tRoom, ...temperatures()]).toEqual([5, [-18, -18], [-18, -18]]);
});

it.each([
  { purpose: 'chilled', key: 'tbal:Мороженое', expected: [-18, -18] },
  { purpose: 'dispatch', key: 'tbal:Пельмени', expected: [-18, -18] },
  { purpose: 'dispatch', key: 'tbal:Сыры', expected: [8, 4] },
] as const)('takes milk of 8 °C for $purpose as no sign that $key passes a dispatch room thawed', (one) => {
  const room = input();
  const temperatures = () => room.products.flatMap(({ tIn, tOut }) => [tIn, tOut]);
  chooseProduct(room, 'tbal:Молоко');
  setPurpose(room, one.purpose);
  setArrival(room, 8);
  setPurpose(room, 'dispatch');
  chooseProduct(room, one.key);
  expect(temperatures()).toEqual(one.expected);
  setArrival(room, 8);
  expect(temperatures()).toEqual([8, 4]);
});

it.each(['frozen', 'dispatch'] as const)(
  'takes pork of -15 °C for %s as no sign that milk passes frozen',
  (purpose) => {
    const room = input();
    chooseProduct(room, 'tbal:Свинина');
    setPurpose(room, purpose);
    setArrival(room, -15);
    setPurpose(room, 'dispatch');
    expect(room.products[0]).toMatchObject({ tIn: -15, tOut: -15 });
    chooseProduct(room, 'tbal:Молоко');
    expect(room.products[0]!.tIn).toBe(4);
  },
);

it('stores no goods frozen because a blast freezer was as cold', () => {
  const room = input();
  setPurpose(room, 'blastFreeze');
  setRoomT(room, -31);
  setPurpose(room, 'workshop');
  setPurpose(room, 'auto');
  expect(air(room)).toEqual([1.5, 93]);
});

it('leaves a cooled room as it is when it is to be cooled', () => {
  const room = input({ t: 5 });
  toggleCooled(room, true);
  expect(room).toEqual(input({ t: 5 }));
  toggleCooled(room, false);
  toggleCooled(room, true);
  expect([purposeIn(room), ...air(room)]).toEqual(['auto', 5, 93]);
});

it('gives a room back the cold that its goods had', () => {
  const room = input();
  chooseProduct(room, 'tbal:Говядина постная');
  setPurpose(room, 'frozen');
  toggleCooled(room, false);
  expect(air(room)).toEqual([20, 50]);
  toggleCooled(room, true);
  expect(air(room)).toEqual([-20, 93]);
  expect(room.products[0]).toMatchObject({ tIn: -18, tOut: -20 });
});

it('changes the type of a room', () => {
  const rooms = syncLinks([room('А', [0, 0], [6, 6, 4]), room('Б', [6, 0], [6, 6, 4])]);
  const plain = setRoomType(rooms, 'А', 'plain');
  expect([purposeIn(named(plain, 'А').input), ...air(named(plain, 'А').input)]).toEqual(['none', 20, 50]);
  expect(named(plain, 'Б').input.surfaces[0]!.tOutside).toBe(20); // the neighbour knows at once
  const machine = setRoomType(plain, 'А', 'machine');
  expect(named(machine, 'А').input).toMatchObject({ existingRoom: true, machineRoom: true });
  const chamber = named(setRoomType(machine, 'А', 'chamber'), 'А').input;
  expect([chamber.existingRoom, chamber.machineRoom, purposeIn(chamber)]).toEqual([
    undefined,
    undefined,
    'auto',
  ]);
});

it('cools goods to what was typed, also where the air was as cold and is changed to the recommended one', () => {
  const room = input({ t: 5, mode: 'cooling', products: [productLoad('usda:apple', { tIn: 20, tOut: 5 })] });
  applyRegime(room, productOf(room));
  expect([room.room.tRoom, room.products[0]!.tOut]).toEqual([1.5, 5]);
});

it.each([
  { tRoom: 25, expected: [1.5, 93] },
  { tRoom: -18, expected: [-18, 85] }, // typed
])('makes a chamber of an old room that was drawn: $tRoom °C', ({ tRoom, expected }) => {
  const old = room('А', [0, 0], [6, 6, 4], { tRoom, existingRoom: true, products: [] });
  expect(air(named(setRoomType([old], 'А', 'chamber'), 'А').input)).toEqual(expected);
  CHAMBER_FIELDS.existingRoom!.set(old.input, false, 0);
  expect(air(old.input)).toEqual(expected);
});

it.each([
  ['tbal:Свинина', 'tbal:Свинина'],
  [' usda:onion ', 'usda:onion'],
  ['КАРТОФЕЛЬ', 'usda:potato'],
  ['leek', 'usda:leek'],
  ['вишня', 'usda:cherry-sweet'],
])('finds %s', (query, key) => {
  expect(findProduct(query).key).toBe(key);
});

// Lard, "Сало свиное", has wine in its name, "Вино".
it('offers first what is called as somebody has typed it', () => {
  expect(catalogProducts.filter((product) => productsLike(product.nameRu)[0] !== product)).toEqual([]);
});

it.each([
  [
    'лук',
    'Под «лук» подходит несколько продуктов: «Лук репчатый» (usda:onion), «Лук-порей» (usda:leek), «Лукума» (usda:lucuma). Укажите точнее (можно ключ).',
  ],
  ['картошка', 'Продукта «картошка» нет в справочнике. Ближайшие: «Картофель». Укажите один из них.'],
  [
    'бетон',
    'Продукта «бетон» нет в справочнике. Уточните название. Группы справочника: Бахчевые, Грибы, Зелень и травы, Молочные, Мясо, Овощи, Переработанные, Прочие, Рыба и морепродукты, Фрукты, Цитрусовые, Ягоды.',
  ],
])('asks again about %s', (query, reason) => {
  expect(() => findProduct(query)).toThrow(new Error(reason));
});

it('offers all that a group has', () => {
  expect(() => findProduct('Мясо')).toThrow(/Ближайшие: «Баранина», .*«Говядина постная», .*«Телятина»\./);
});

it('lists twelve products of many', () => {
  expect(() => findProduct('')).toThrow(
    /^Под «» подходит несколько продуктов: («[^»]+» \([^)]+\)*, ){11}«[^»]+» \([^…]+\)…\. Укажите/,
  );
});
