// What holds for purpose, treatment and product of a room in whatever order they are tried.
// More rooms: ROOMS=20000 npx vitest run regimeLaws
import { expect, it } from 'vitest';
import { choiceBy, type Random, randomFrom } from '../../../../tools/objects/randomPlans.ts';
import { catalogProducts } from '../../data/catalog.ts';
import { copyRecord } from '../../plainRecords.ts';
import type { ChamberInput, ProductMode, PurposeId } from '../../records.ts';
import { outdoorInput } from '../../room/defaultInput.ts';
import { purposeIn, storesGoods } from '../../room/purpose.ts';
import { newProject } from '../file/projectFile.ts';
import { editChamberInput } from './editInputs.ts';
import { addRoomAt } from './planEdits.ts';
import {
  chooseProduct,
  setArrival,
  setEnd,
  setHumidity,
  setMode,
  setPurpose,
  setRoomT,
} from './regimeSetters.ts';

const ROOMS = Number(process.env.ROOMS ?? 500);

/** A dispatch room is only looked at: its air, and whether its goods are frozen, are those of the room before. */
const PURPOSES = ['auto', 'chilled', 'produce', 'frozen', 'workshop', 'blastChill', 'blastFreeze'] as const;
const MODES: Partial<Record<PurposeId, ProductMode>> = { blastChill: 'cooling', blastFreeze: 'freezing' };

/** Purpose, treatment and product, and a way to choose them for a room. */
function randomChoice(random: Random): { name: string; choose: (room: ChamberInput) => void } {
  const oneOf = choiceBy(random);
  const [purpose, { key }] = [oneOf(PURPOSES), oneOf(catalogProducts)];
  const mode = MODES[purpose] ?? 'storage';
  const choose = (room: ChamberInput) => {
    if (purposeIn(room) !== purpose) setPurpose(room, purpose);
    if (room.mode !== mode) setMode(room, mode);
    if (room.products[0]!.key !== key) chooseProduct(room, key);
  };
  return { name: `${purpose} ${key}`, choose };
}

function lookAround(room: ChamberInput, random: Random): void {
  const oneOf = choiceBy(random);
  const looks = [
    () => setPurpose(room, oneOf([...PURPOSES, 'dispatch'])),
    () => {
      setPurpose(room, 'none');
      setPurpose(room, oneOf(PURPOSES.filter((purpose) => purpose !== 'auto'))); // that one is as cold as its goods were
    },
    () => setMode(room, oneOf(['storage', 'cooling', 'freezing'])),
    () => chooseProduct(room, oneOf(catalogProducts.filter((one) => one.key !== room.products[0]!.key)).key),
  ];
  for (let i = random(5); i >= 0; i--) {
    oneOf(looks)();
    expectCold(room);
  }
}

/** No store thaws or freezes its goods, or is cooled by them, and a blast freezer freezes. */
function expectCold(room: ChamberInput): void {
  const { tIn, tOut, tFreeze } = room.products[0]!;
  if (room.mode !== 'storage') expect(tIn).toBeGreaterThan(Math.max(tOut, tFreeze));
  else if (tOut < tFreeze) expect(tIn).toBeLessThanOrEqual(tFreeze);
  else if (storesGoods(room)) expect(tIn).toBeGreaterThanOrEqual(tOut);
  if (purposeIn(room) === 'blastFreeze') expect([room.mode, tOut < tFreeze]).toEqual(['freezing', true]);
}

function filledIn({ room, mode, products: [product], ventilation, internal, door }: ChamberInput) {
  const { tRoom, rhRoom } = room;
  const { tIn, tOut, storedMass, processHours, batchesPerDay } = product!;
  const load = { tIn, tOut, storedMass, processHours, batchesPerDay };
  return { tRoom, rhRoom, mode, ...load, ventilation, internal, passes: door.passesPerDay };
}

/** The first room of a project, or one drawn beside others in which there is work. */
function randomRoom(random: Random): ChamberInput {
  let project = newProject();
  for (let i = random(4); i > 0; i--) {
    const worked = editChamberInput(project, project.activeId, (room) => {
      randomChoice(random).choose(room);
      typeWork(room, random);
    });
    project = addRoomAt(worked, 'chamber', { x: 100 * i, y: 0, length: 12, width: 6 }).project;
  }
  return project.chambers.find(({ id }) => id === project.activeId)!.input;
}

function typeWork(room: ChamberInput, random: Random): void {
  Object.assign(room.internal, { people: 1 + random(3), forkliftKw: random(3) });
  room.door.passesPerDay = 20 + 50 * random(2);
  room.ventilation = random(2) === 0 ? {} : { airChangesPerDay: 10 };
  if (room.mode !== 'storage') {
    Object.assign(room.products[0]!, { batchesPerDay: 1 + random(3), tIn: 30 + random(3) });
  }
}

/** What an engineer types, in the order in which one follows from the other. */
const TYPED: Record<
  string,
  { read: (room: ChamberInput) => unknown; type: (room: ChamberInput, n: number) => void }
> = {
  tRoom: { read: ({ room }) => room.tRoom, type: setRoomT },
  rhRoom: { read: ({ room }) => room.rhRoom, type: (room, n) => setHumidity(room, 50 + n) },
  tOut: { read: ({ products }) => products[0]!.tOut, type: setEnd },
  tIn: { read: ({ products }) => products[0]!.tIn, type: setArrival },
  storedMass: {
    read: ({ products }) => products[0]!.storedMass,
    type: ({ products }, n) => Object.assign(products[0]!, { storedMass: 1000 * n }),
  },
  people: {
    read: ({ internal }) => internal.people,
    type: ({ internal }, n) => Object.assign(internal, { people: n }),
  },
};

it('has in a room what was typed or what is usual there, whatever the order', () => {
  for (let seed = 1; seed <= ROOMS; seed++) {
    const random = randomFrom(seed);
    const oneOf = choiceBy(random);
    const { name, choose } = randomChoice(random);
    const [room, direct] = [outdoorInput(), outdoorInput()];
    const last: Record<string, { n: number; value: unknown }> = {};
    const steps: string[] = [];
    for (let i = 2 + random(8); i > 0; i--) {
      const field = oneOf(Object.keys(TYPED));
      const { type, read } = TYPED[field]!;
      const n = random(14);
      if (random(2) === 0) {
        const before = read(room);
        type(room, n);
        if (read(room) !== before) last[field] = { n, value: read(room) }; // else it stood there already
        steps.push(`${field} ${n}`);
      } else {
        const look = randomChoice(random);
        look.choose(room);
        steps.push(look.name);
      }
    }
    for (const one of [room, direct]) choose(one);
    for (const [field, { read, type }] of Object.entries(TYPED)) {
      const typed = last[field];
      if (typed && read(room) === typed.value && read(direct) !== typed.value) type(direct, typed.n);
    }
    expect(filledIn(room), `seed ${seed}: ${steps.join(', ')}; ${name}`).toEqual(filledIn(direct));
  }
});

it('has all that was typed again after a look at other purposes and treatments', () => {
  for (let seed = 1; seed <= ROOMS; seed++) {
    const random = randomFrom(seed);
    const oneOf = choiceBy(random);
    const { name, choose } = randomChoice(random);
    const room = outdoorInput();
    choose(room);
    if (storesGoods(room)) room.storage = { kind: 'racks', massManual: true };
    for (const { type } of Object.values(TYPED)) type(room, random(14));
    const typed = copyRecord([filledIn(room), room.storage]);
    const isAuto = purposeIn(room) === 'auto';
    for (let i = random(4); i >= 0; i--) {
      if (random(3) === 0) setMode(room, oneOf(['storage', 'cooling', 'freezing']));
      else setPurpose(room, oneOf([...PURPOSES, 'dispatch']));
    }
    if (!isAuto) setPurpose(room, 'none'); // a room "by temperature" is as cold then as its goods were
    choose(room);
    expect([filledIn(room), room.storage], `seed ${seed}: ${name}`).toEqual(typed);
  }
});

it('makes of a room what its last choices ask for, whatever was looked at before', () => {
  for (let seed = 1; seed <= ROOMS; seed++) {
    const random = randomFrom(seed);
    const { name, choose } = randomChoice(random);
    const room = randomRoom(random);
    const direct = copyRecord(room);
    lookAround(room, random);
    for (const one of [room, direct]) choose(one);
    expect(filledIn(room), `seed ${seed}: ${name}`).toEqual(filledIn(direct));
  }
});

it('gives what was typed back after a look at something else', () => {
  for (let seed = 1; seed <= ROOMS; seed++) {
    const random = randomFrom(seed);
    const { name, choose } = randomChoice(random);
    const room = randomRoom(random);
    choose(room);
    if (room.like) typeWork(room, random);
    const [product] = room.products;
    const { tOut, tFreeze } = product!;
    const isFrozenStore = room.mode === 'storage' && tOut < tFreeze;
    // Warmer than the usual arrival of any goods.
    product!.tIn = isFrozenStore ? Math.max(tOut, tFreeze - 1 - random(5)) : 30 + random(20);
    if (product!.storedMass > 0) product!.storedMass = random(400) * 1000; // a workshop stores nothing
    const typed = filledIn(room);
    lookAround(room, random);
    choose(room);
    expect(filledIn(room), `seed ${seed}: ${name}`).toEqual(typed);
  }
});
