import { expect, it } from 'vitest';
import { named, room } from '../../../../tools/objects/testRooms.ts';
import { projectLoads } from '../../loads/projectLoads.ts';
import { workingChambers } from '../../placement/coolerLoads.ts';
import { DEFAULT_SITE_BUILDING } from '../../plan/building.ts';
import { syncLinks } from '../../plan/links.ts';
import type { Chamber } from '../../records.ts';
import { collectChecks, countChecks, stepLoadKw } from './checks.ts';

function checksOf(...rooms: Chamber[]) {
  return collectChecks({ meta: {}, chambers: syncLinks(rooms) }, 2);
}
/** A door higher than its room. */
const HIGH = { door: { ...room('А', [0, 0], [6, 6, 4]).input.door, height: 5 } };

it('lists warnings in the order of the work, and counts the badges from the same list', () => {
  const rooms = [
    room('А', [0, 0], [6, 6, 4], HIGH),
    room('Б', [5, 0], [6, 6, 4], { ...HIGH, existingRoom: true, products: [] }),
    room('В', [20, 0], [6, 6, 4], HIGH),
  ];
  const checks = checksOf(...rooms).filter(({ screen }) => screen !== 'coolers' && screen !== 'equipment');
  expect(checks.map(({ where, text }) => `${where}: ${text}`)).toEqual([
    'А · Планировка: стоит на плане поверх «Б»: передвиньте одно из помещений',
    'Б · Планировка: помещение считается построенным: в цене его нет. Если строим мы, выберите в «Что это» «без холода (наши панели)».',
    'А · Ограждения и двери: Дверь выше камеры: 5 м при высоте 4 м.',
    'В · Ограждения и двери: Дверь выше камеры: 5 м при высоте 4 м.',
    'Стоимость и КП: нет цены у 2 поз., сумма КП занижена',
  ]);
  expect(countChecks(checks, { chamberId: 'А' })).toBe(2);
  expect(countChecks(checks, { chamberId: 'Б' })).toBe(1);
  expect(countChecks(checks, { chamberId: 'А', screen: 'walls' })).toBe(1);
  const stages = (['layout', 'envelope', 'cost'] as const).map((stage) => countChecks(checks, { stage }));
  expect(stages).toEqual([2, 2, 1]);
});

it('says of a box as high as the room around it that it has to be lower', () => {
  const texts = (height: number) =>
    checksOf(room('Зал', [0, 0], [18, 12, 4.5]), room('Бокс', [10, 0], [8, 5, height]))
      .filter(({ screen }) => screen === 'rooms')
      .map(({ where, text }) => `${where}: ${text}`);
  expect(texts(4)).toEqual([]);
  expect(texts(4.5)).toEqual([
    'Бокс · Планировка: стоит внутри «Зал», но не ниже: сделайте ниже или передвиньте',
  ]);
});

it('speaks of the coolers and of the condensing unit of every room', () => {
  // Coolers for frozen goods in a warm room; a compressor of 9.1 kW at −10/45 °C for some 50 kW.
  const cooler = { purpose: 'frozen' } as const;
  const compressor = { brand: 'Bitzer', model: '4FES-5Y' };
  const warm = { equipment: { cooler, compressor }, tRoom: 10 };
  const rooms = [room('А', [0, 0], [40, 30, 6], warm), room('Б', [50, 0], [40, 30, 6], warm)];
  const all = checksOf(...rooms);
  const ofCoolers = all.filter(({ screen }) => screen === 'coolers');
  expect(ofCoolers.map(({ chamberId }) => chamberId)).toEqual(['А', 'Б']);
  for (const { text, count } of ofCoolers) {
    expect([text, count > 0]).toEqual([`не пройдено проверок воздухоохладителей: ${count}`, true]);
  }
  const ofUnits = all
    .filter(({ screen }) => screen === 'equipment')
    .map(({ where, text }) => `${where}: ${text}`);
  expect(ofUnits).toEqual([
    expect.stringMatching(/^А · Агрегат и трасса: Bitzer 4FES-5Y даёт .* при нужных/),
    expect.stringMatching(/^Б · Агрегат и трасса: Bitzer 4FES-5Y даёт .* при нужных/),
  ]);
});

it('names the ceilings that an old building would have to carry', () => {
  const old = { existingBuilding: true } as const;
  const rooms = [room('А', [0, 0], [12, 8, 4], old), room('Б', [0, 9], [12, 5, 4], old)];
  const ofPanels = checksOf(...rooms, room('В', [0, 20], [9, 7, 4], old)).filter(
    ({ screen }) => screen === 'panels',
  );
  expect(ofPanels.map(({ where, text }) => `${where}: ${text}`)).toEqual([
    'Панели: Потолок на подвесах к существующему зданию («А», «В»): нужна проверка его покрытия на нагрузку 0,3 кПа (обследование, расчёт) — без неё подвесы не монтировать.',
  ]);
});

it('names the stores that have no place for goods', () => {
  const storage = { kind: 'pallets' } as const;
  const stores = [
    room('А', [0, 0], [29, 9, 6], { storage }),
    room('Б', [40, 0], [4, 3, 3], { storage }),
    room('В', [40, 20], [12, 9, 2.2], { storage }),
  ];
  const ofStorage = checksOf(...stores).filter(({ screen }) => screen === 'storage');
  expect(ofStorage.map(({ where, text }) => `${where}: ${text}`)).toEqual([
    // Between the walls' gaps of 0.3 m, a pallet of 1.2 m leaves 2.2 m of 4; the usual aisle has 3.5 m.
    'Б · Складирование: Не входит ни одного места: сделайте проход не шире 2,2 м или камеру длиной от 5,3 м.',
    'В · Складирование: Место не входит по высоте камеры.',
  ]);
});

it.each([
  { meta: {}, said: [] },
  { meta: { country: 'KZ', currency: 'RUB' }, said: ['НДС 22 %'] },
  { meta: { country: 'KZ', currency: 'RUB' }, vatPct: 12, said: [] },
  { meta: { country: 'KZ' }, said: ['«₸»', 'НДС 22 %'] },
  { meta: { currency: 'EUR' }, said: ['«€»'] },
])('says when sums in roubles have another sign, or a foreign object the Russian VAT: $meta', (given) => {
  const { meta, vatPct = 22, said } = given;
  const cost = { kp: {}, settings: { vatPct } };
  const checks = collectChecks({ meta, cost, chambers: syncLinks([room('А', [0, 0], [6, 6, 4])]) }, 0);
  expect(checks.flatMap(({ text }) => /«.»|НДС \d+ %/.exec(text)?.[0] ?? [])).toEqual(said);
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
  const misfits = checks.filter(({ text }) => /здания|колонн|«.»/.test(text));
  expect(misfits.map(({ where, text }) => `${where}: ${text}`)).toEqual([
    'А · Планировка: Камера выше низа ферм здания (минус 0,3 м на подвес и монтаж): 5,7 м.',
    'А · Планировка: Внутри камеры колонн: 1. Их нужно утеплить (обшить панелями) или сдвинуть камеру между осями.',
    'А · Ограждения и двери: Перед дверью стоит колонна здания — сдвиньте дверь или помещение.',
    'Б · Планировка: Стоит поверх стены здания — передвиньте помещение или измените его размеры.',
    'В · Ограждения и двери: Дверь попадает на стену «Г» — сдвиньте её вдоль стены.',
    'Д · Ограждения и двери: Перед дверью меньше 1 м до стены «Е» — сдвиньте дверь или помещение.',
    'Ж · Ограждения и двери: Перед дверью меньше 1 м до стены здания — сдвиньте дверь или помещение.',
    'И · Ограждения и двери: Дверь ведёт в «К» — перенесите её на другую стену.',
    'А · Панели: Перегородка с «Б» убрана, а высота 5,8 и 4 м, температура 2 и -18 °C: верните её.',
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
  const warm = checksOf(chiller, ...stores).filter(({ text }) => text.includes('хотя «А» охлаждает до 3 °C'));
  expect(warm.map(({ chamberId }) => chamberId)).toEqual(['Б']);
});
