import { expect, it } from 'vitest';
import { named, room } from '../../../../tools/objects/testRooms.ts';
import { brief } from '../../../../tools/testing/remarks.ts';
import { projectLoads } from '../../loads/projectLoads.ts';
import { workingChambers } from '../../placement/coolerLoads.ts';
import { DEFAULT_SITE_BUILDING } from '../../plan/building.ts';
import { syncLinks } from '../../plan/links.ts';
import type { Chamber } from '../../records.ts';
import { REMARK_SCREENS, type Remark } from '../../remark.ts';
import type { ScreenId } from '../../screens.ts';
import { collectChecks, countChecks, stepLoadKw, whereOf } from './checks.ts';

function checksOf(...rooms: Chamber[]) {
  return collectChecks({ meta: {}, chambers: syncLinks(rooms) }, 2);
}
/** "А doorHigherThanRoom 5 4": the room, and what its remark says. */
const short = (one: Remark) => [one.chamberId, brief(one)].filter(Boolean).join(' ');
const on = (screen: ScreenId) => (one: Remark) => REMARK_SCREENS[one.code] === screen;
/** A door higher than its room. */
const HIGH = { door: { ...room('А', [0, 0], [6, 6, 4]).input.door, height: 5 } };

it('lists warnings in the order of the work, and counts the badges from the same list', () => {
  const rooms = [
    room('А', [0, 0], [6, 6, 4], HIGH),
    room('Б', [5, 0], [6, 6, 4], { ...HIGH, existingRoom: true, products: [] }),
    room('В', [20, 0], [6, 6, 4], HIGH),
  ];
  const checks = checksOf(...rooms).filter((one) => !on('coolers')(one) && !on('equipment')(one));
  expect(checks.map(short)).toEqual([
    'А roomsOverlap',
    'Б roomNotSold',
    'А doorHigherThanRoom 5 4',
    'В doorHigherThanRoom 5 4',
    'noPrice 2',
  ]);
  expect(checks.slice(1).map((one) => whereOf(one, rooms))).toEqual([
    'Б · Планировка',
    'А · Ограждения и двери',
    'В · Ограждения и двери',
    'Стоимость и КП',
  ]);
  expect(countChecks(checks, { chamberId: 'А' })).toBe(2);
  expect(countChecks(checks, { chamberId: 'Б' })).toBe(1);
  expect(countChecks(checks, { chamberId: 'А', screen: 'walls' })).toBe(1);
  const stages = (['layout', 'envelope', 'cost'] as const).map((stage) => countChecks(checks, { stage }));
  expect(stages).toEqual([2, 2, 1]);
});

it('says of a box as high as the room around it that it has to be lower', () => {
  const said = (height: number) =>
    checksOf(room('Зал', [0, 0], [18, 12, 4.5]), room('Бокс', [10, 0], [8, 5, height]))
      .filter(on('rooms'))
      .map(short);
  expect([said(4), said(4.5)]).toEqual([[], ['Бокс roomNotLower']]);
});

it('speaks of the coolers and of the condensing unit of every room', () => {
  // Coolers for frozen goods in a warm room; a compressor of 9.1 kW at −10/45 °C for some 50 kW.
  const cooler = { purpose: 'frozen' } as const;
  const compressor = { brand: 'Bitzer', model: '4FES-5Y' };
  const warm = { equipment: { cooler, compressor }, tRoom: 10 };
  const rooms = [room('А', [0, 0], [40, 30, 6], warm), room('Б', [50, 0], [40, 30, 6], warm)];
  const all = checksOf(...rooms);
  const ofCoolers = all.filter(on('coolers'));
  expect(ofCoolers[0]!.count).toBeGreaterThan(0);
  expect(ofCoolers.map(short)).toEqual(
    ['А', 'Б'].map((name) => `${name} coolersNotInOrder ${ofCoolers[0]!.count}`),
  );
  expect(all.filter(on('equipment'))).toMatchObject(
    ['А', 'Б'].map((chamberId) => ({
      code: 'unitTooSmall',
      chamberId,
      text: expect.stringMatching(/^Bitzer 4FES-5Y /),
    })),
  );
});

it('names the ceilings that an old building would have to carry', () => {
  const old = { existingBuilding: true } as const;
  const rooms = [room('А', [0, 0], [12, 8, 4], old), room('Б', [0, 9], [12, 5, 4], old)];
  const ofPanels = checksOf(...rooms, room('В', [0, 20], [9, 7, 4], old)).filter(on('panels'));
  expect(ofPanels.map(short)).toEqual(['ceilingsOnOldRoof 0,3']);
  expect(ofPanels[0]!.text).toMatch('«А», «В»');
});

it('names the stores that have no place for goods', () => {
  const storage = { kind: 'pallets' } as const;
  const stores = [
    room('А', [0, 0], [29, 9, 6], { storage }),
    room('Б', [40, 0], [4, 3, 3], { storage }),
    room('В', [40, 20], [12, 9, 2.2], { storage }),
  ];
  const ofStorage = checksOf(...stores).filter(on('storage'));
  expect(ofStorage.map(short)).toEqual([
    // Between the walls' gaps of 0.3 m, a pallet of 1.2 m leaves 2.2 m of 4; the usual aisle has 3.5 m.
    'Б noPlace 2,2 5,3',
    'В placeTooHigh',
  ]);
});

it.each([
  { meta: {}, said: [] },
  { meta: { country: 'KZ', currency: 'RUB' }, said: ['foreignVat 22'] },
  { meta: { country: 'KZ', currency: 'RUB' }, vatPct: 12, said: [] },
  { meta: { country: 'KZ' }, said: ['currencySign ₸', 'foreignVat 22'] },
  { meta: { currency: 'EUR' }, said: ['currencySign €'] },
])('says when sums in roubles have another sign, or a foreign object the Russian VAT: $meta', (given) => {
  const { meta, vatPct = 22, said } = given;
  const cost = { kp: {}, settings: { vatPct } };
  const checks = collectChecks({ meta, cost, chambers: syncLinks([room('А', [0, 0], [6, 6, 4])]) }, 0);
  const ofMoney = checks.filter(({ code }) => code === 'currencySign' || code === 'foreignVat');
  expect(ofMoney.map(({ code, text }) => `${code} ${/[₸€]|\d+/.exec(text)}`)).toEqual(said);
});

it('names rooms and doors that do not fit where they are drawn', () => {
  const door = room('А', [0, 0], [6, 6, 4]).input.door;
  const rooms = [
    // A column of the hall stands at 6 × 12 m, the next one before the door at 12 × 12 m.
    room('А', [3, 9], [6, 6, 5.8], { door: { ...door, wall: 'wallC' }, partitionOff: ['Б'] }),
    room('Б', [3, 15], [6, 9.5, 4], { tRoom: -18, noDoors: true }),
    // Its door in the middle of wall A meets the wall between the two others.
    room('В', [20, 0], [6, 6, 4]),
    room('Г', [14, 0], [6, 3, 4], { noDoors: true }),
    room('Д', [14, 3], [6, 3, 4], { door: { ...door, wall: 'wallD' } }),
    room('Е', [14, 6.2], [6, 2, 4], { noDoors: true }),
    room('Ж', [0.6, 0.6], [6, 6, 4]),
    // Their doors lead through the walls of the hall.
    room('З', [7, 0.2], [6, 6, 4], { door: { ...door, wall: 'wallB' } }),
    room('М', [24.5, 18.7], [5, 5, 4], { door: { ...door, wall: 'wallD' } }),
    // Its door stood there before the machine room did.
    room('И', [14, 13], [4, 4, 4]),
    room('К', [11, 13], [3, 4, 4], { existingRoom: true, machineRoom: true, noDoors: true }),
    room('Л', [0.6, 10], [2, 2, 4], { existingRoom: true }),
  ];
  const site = { kind: 'reconstruction', building: { ...DEFAULT_SITE_BUILDING } } as const;
  const checks = collectChecks({ meta: {}, chambers: syncLinks(rooms), site }, 0);
  const misfits = checks.filter(({ code }) => /^(roomO|oldColumns|door(At|Near|ToM)|partition)/.test(code));
  expect(misfits.map((one) => short(one) + (/«.»/.exec(one.text) ?? ''))).toEqual([
    'А roomOverOldTrusses 0,3 5,7',
    'А oldColumnsInRoom 1',
    'А doorAtOldColumn',
    'Б roomOnOldWall',
    'В doorAtWall«Г»',
    'Д doorNearWall 1«Е»',
    'Ж doorNearWall 1',
    'И doorToMachineRoom«К»',
    'А partitionLeftOut 5,8 4 2 18«Б»',
  ]);
});

it('splits the heat load of a room among its steps', () => {
  const working = workingChambers(syncLinks([room('А', [0, 0], [6, 6, 4])]), undefined);
  const { result } = projectLoads(working).rows[0]!;
  const steps = ['product', 'walls', 'ops', 'coolers'] as const;
  const sum = steps.reduce((kw, step) => kw + stepLoadKw(named(working, 'А'), result, step)!, 0);
  expect(sum).toBeCloseTo(result.sumAsTbal, 9);
  expect(stepLoadKw(named(working, 'А'), result, 'storage')).toBeUndefined();
});

it('names goods that come warm into a store although another room cools them', () => {
  const [apples] = room('А', [0, 0], [6, 6, 4]).input.products;
  const at = (tIn: number, key = apples!.key) => ({ products: [{ ...apples!, key, tIn, tOut: 3 }] });
  const chiller = room('А', [0, 0], [6, 6, 4], { ...at(25), mode: 'cooling' });
  const stores = [at(25), at(8), at(25, 'own:x')].map((input, i) =>
    room('БВГ'[i]!, [20, 20 * i], [6, 6, 4], input),
  );
  const warm = checksOf(chiller, ...stores).filter(({ code }) => code === 'warmFromNextRoom');
  expect(warm.map(short)).toEqual(['Б warmFromNextRoom 25 3']);
});
