// What holds for purpose, treatment and product of a room in whatever order they are tried.
// More rooms: ROOMS=20000 npx vitest run regimeLaws
import { expect, it } from 'vitest';
import { choiceBy, type Random, randomFrom } from '../../../tools/objects/randomPlans.ts';
import { catalogProducts } from '../data/catalog.ts';
import type { ChamberInput, ProductMode, PurposeId } from '../records.ts';
import { outdoorInput } from '../room/defaultInput.ts';
import { purposeIn, storesGoods } from '../room/purpose.ts';
import { chooseProduct, setMode, setPurpose } from './regimeSetters.ts';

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

function filledIn({ room: { tRoom, rhRoom }, mode, products: [product] }: ChamberInput) {
  const { tIn, tOut, storedMass, processHours } = product!;
  return { tRoom, rhRoom, mode, tIn, tOut, storedMass, processHours };
}

it('makes of a room what its last choices ask for, whatever was looked at before', () => {
  for (let seed = 1; seed <= ROOMS; seed++) {
    const random = randomFrom(seed);
    const { name, choose } = randomChoice(random);
    const [room, direct] = [outdoorInput(), outdoorInput()];
    lookAround(room, random);
    for (const one of [room, direct]) choose(one);
    expect(filledIn(room), `seed ${seed}: ${name}`).toEqual(filledIn(direct));
  }
});

it('gives typed tonnes and arrivals back after a look at something else', () => {
  for (let seed = 1; seed <= ROOMS; seed++) {
    const random = randomFrom(seed);
    const { name, choose } = randomChoice(random);
    const room = outdoorInput();
    choose(room);
    const [product] = room.products;
    const { tOut, tFreeze } = product!;
    const isFrozenStore = room.mode === 'storage' && tOut < tFreeze;
    // Usual arrivals are in tenths.
    product!.tIn = isFrozenStore ? Math.max(tOut, tFreeze - 1 - random(5)) : 25.01 + random(20);
    if (product!.storedMass > 0) product!.storedMass = random(400) * 1000; // a workshop stores nothing
    const typed = filledIn(room);
    lookAround(room, random);
    choose(room);
    expect(filledIn(room), `seed ${seed}: ${name}`).toEqual(typed);
  }
});
