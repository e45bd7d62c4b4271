/*
 * Follows a leak from the estimated charge to the price of the detectors. The charge is divided by
 * the room's volume and held against the refrigerant's practical limit, which decides whether
 * detectors are required; floor area and a cap give their number. The machine room repeats that
 * check for each system standing in it and groups the results by kind of gas. Expected texts are
 * compared in full, so a change of wording or rounding fails here too.
 */
import { describe, expect, it } from 'vitest';
import { room as roomOf } from '../../../tools/objects/testRooms.ts';
import { coolerTubeL, estimateCharge } from './charge.ts';
import { detectorPrice } from './detectorPrices.ts';
import {
  chargeText,
  detectorCount,
  detectorSpec,
  type LeakRequest,
  leakCheck,
  limitText,
  machineRoomDetectors,
  machineRoomLeakCheck,
} from './leakDetection.ts';

describe('the charge of a system', () => {
  // Branches are taken out of the route: 25 m with 10 m of branches leaves 15 m of main line. In
  // the first case, which gives no number of coolers, the 9 m are not split off and the whole 15 m
  // stays one line.
  it.each([
    {
      request: { refrigerant: 'R507A', q0Kw: 10, pipeM: 15, branchM: 9 },
      kg: 9,
      line: 'жидкостная линия 1/2″ (12,7), 15 м',
    },
    {
      request: { refrigerant: 'R507A', q0Kw: 30, pipeM: 25, branchM: 10, coolers: 3 },
      kg: 29.2,
      line: 'жидкостная линия 7/8″ (22,22), 15 м, ответвления 1/2″ (12,7), 10 м',
    },
    {
      request: { refrigerant: 'R449A', q0Kw: 18, pipeM: 32, branchM: 12, coolers: 3 },
      kg: 18.7,
      line: 'жидкостная линия 5/8″ (15,88), 20 м, ответвления 3/8″ (9,52), 12 м',
    },
    // Branches end with the route; the line of the condenser is a main one: 5.60 + 9.97 + 4.14 kg of liquid.
    {
      request: { refrigerant: 'R507A', q0Kw: 30, pipeM: 25, branchM: 99, coolers: 3, condenserLineM: 10 },
      kg: 28.9,
      line: 'жидкостная линия 7/8″ (22,22), 10 м, ответвления 1/2″ (12,7), 25 м',
    },
    // No load counts as 0.3 kW.
    {
      request: { refrigerant: 'R404A', q0Kw: 0, pipeM: 0 },
      kg: 0.2,
      line: 'жидкостная линия 3/8″ (9,52), 0 м',
    },
  ] as const)('$request: $kg kg', ({ request, kg, line }) => {
    const charge = estimateCharge(request);
    expect(charge.kg).toBe(kg);
    expect(charge.parts[0]!.what).toBe(line);
    // The parts are unrounded and `kg` is rounded, so the sum only has to agree within 0.5 kg.
    expect(charge.parts.reduce((sum, part) => sum + part.kg, 0)).toBeCloseTo(kg, 0);
    // The last part is a quarter of the whole charge, not a quarter of the other parts.
    expect(charge.parts.at(-1)!.kg / charge.parts.reduce((sum, part) => sum + part.kg, 0)).toBeCloseTo(
      0.25,
      9,
    );
  });

  it('reads the tube volume of a cooler', () => {
    const cooler = (label: string, value: string) => ({ extra: [{ label, value }] });
    expect(coolerTubeL(cooler('Объём труб', '3,2 дм³'))).toBe(3.2);
    // A volume of zero counts as not given.
    expect(coolerTubeL(cooler('Объём труб', '0'))).toBeUndefined();
    expect(coolerTubeL(cooler('Масса', '32 кг'))).toBeUndefined();
  });
});

describe('the check of one room', () => {
  const check = (request: Partial<LeakRequest>) =>
    leakCheck({
      refrigerant: 'R507A',
      chargeKg: 9,
      volumeM3: 480,
      floorM2: 120,
      perM2: 100,
      maxCount: 2,
      ...request,
    });

  // The ratio has to exceed the limit by more than the tolerance, so 5.3 / 10 = 0.53 needs no
  // detector. Volumes below 10 m³ keep one decimal (9.54 gives 9,5), and ratios below 0.1 keep up
  // to three: 9 / 480 = 0.01875 gives 0,019. A room without volume has an infinite ratio and
  // always needs detectors.
  it.each<[Partial<LeakRequest>, boolean, string]>([
    [{}, false, '≈ 9 кг (оценка) на 480 м³ камеры = 0,019 кг/м³'],
    [
      { chargeKg: 12, byPassport: true, volumeM3: 240 },
      false,
      '12 кг по паспорту на 240 м³ камеры = 0,05 кг/м³',
    ],
    // 0.53 kg/m³, just the limit.
    [{ chargeKg: 5.3, volumeM3: 10 }, false, '≈ 5,3 кг (оценка) на 10 м³ камеры = 0,53 кг/м³'],
    [{ volumeM3: 9.54 }, true, '≈ 9 кг (оценка) на 9,5 м³ камеры = 0,94 кг/м³'],
    [{ volumeM3: 0 }, true, '≈ 9 кг (оценка) на 0 м³ камеры = ∞ кг/м³'],
  ])('%j', (request, required, text) => {
    const leak = check(request);
    expect(leak.required).toBe(required);
    expect(chargeText(leak, ' камеры')).toBe(text);
  });

  it('names the limit', () => {
    expect(limitText(check({}))).toBe('не больше практического предела R507A 0,53 кг/м³');
    // The same 0.019 kg/m³ that R507A allows is over the limit of R290.
    expect(limitText(check({ refrigerant: 'R290' }))).toBe('больше практического предела R290 0,008 кг/м³');
  });

  // One detector for each 50 m² begun: 100 m² takes 2, a hair more takes 3. The cap cuts 150 m²
  // from 3 to 2, but neither a floor of 0 nor a cap of 0 brings the number below 1.
  it.each([
    [0, 3, 1],
    [100, 3, 2],
    [100.00001, 3, 3],
    [150, 2, 2],
    [30, 0, 1],
  ])('%f m² with at most %i: %i detectors', (floorM2, maxCount, count) => {
    expect(detectorCount(floorM2, 50, maxCount)).toBe(count);
  });
});

it('describes a detector for its gas and its place', () => {
  // The clause on the cold sensor appears only below −30 °C.
  expect(detectorSpec('R507A', { tRoom: -32.5, monitoring: true })).toBe(
    'под R507A: полупроводниковый, уставка тревоги не выше 50 % ATEL/ODL (заводская 500 ppm); внизу, в обратном потоке воздуха к ВО; светозвуковой оповещатель, сигнал на контроллер и в мониторинг; камера −32,5 °C — сенсор в низкотемпературном исполнении (уточнить у поставщика)',
  );
  expect(detectorSpec('R290', { machine: true })).toBe(
    'под R290: пеллисторный, уставка тревоги не выше 25 % НКПВ (заводская 800 ppm); внизу у агрегатов; светозвуковой оповещатель внутри, второй — снаружи у входа; включает аварийную вентиляцию агрегатной; при тревоге — останов агрегата и закрытие соленоида',
  );
});

describe('the machine room', () => {
  const place = { id: 'm', name: 'Агрегатная', volumeM3: 60, floorM2: 20 };
  const charge = (refrigerant: 'R507A' | 'R448A' | 'R290', chargeKg: number) => ({
    name: refrigerant,
    refrigerant,
    chargeKg,
    byPassport: false,
  });
  // In 60 m³ the 30 kg of R507A give 0.5 kg/m³, just under its limit of 0.53.
  const hfc = [charge('R507A', 30), charge('R448A', 20)];

  it('names the system nearest to its limit', () => {
    expect(machineRoomDetectors(place, [])).toBeUndefined();
    // The worst system is named even when no detector is needed.
    expect(machineRoomDetectors(place, hfc)).toMatchObject({ detectors: [], worst: { name: 'R507A' } });
  });

  it('wants detectors for each gas that needs them', () => {
    const withPropane = machineRoomDetectors(place, [...hfc, charge('R290', 2)])!;
    // 2 kg in 60 m³ is 0.033 kg/m³, over 0.008. The match also fixes the array's length, so the
    // other gas must add no entry.
    expect(withPropane.detectors).toMatchObject([{ refrigerant: 'R290', count: 1 }]);
    // Without volume both systems are infinitely far over their limits, and a tie keeps the first.
    // They share one entry: 70 / 50 rounds up to 2 detectors, which the cap of two systems allows.
    const empty = machineRoomDetectors({ ...place, volumeM3: 0, floorM2: 70 }, hfc)!;
    expect(empty).toMatchObject({ detectors: [{ count: 2 }], worst: { name: 'R507A' } });
  });

  it('takes the units that stand in it', () => {
    const machine = roomOf('Агрегатная', [0, 0], [5, 4, 3], { existingRoom: true, machineRoom: true });
    const leak = leakCheck({ ...hfc[0]!, ...place, perM2: 100, maxCount: 1 });
    // Only the refrigerant, the charge and its source are taken from `leak`; the check is made
    // anew with the machine room's volume and floor.
    const systems = [
      { name: 'Камера 1', unitPlace: 'machineRoom', leak },
      { name: 'Камера 2', unitPlace: 'outdoor', leak },
    ];
    expect(machineRoomLeakCheck([machine], systems)).toMatchObject({
      volumeM3: 60,
      systems: [{ name: 'Камера 1' }],
    });
    expect(machineRoomLeakCheck([], systems)).toBeUndefined();
  });
});

// The price of the alarm is added to that of a detector before the tax is taken off: (71 656 +
// 859) / 1.22 = 59 438.5, rounded to 59 439. The dots inside the prices match whatever character
// separates the thousands.
it.each([
  // (45 746 + 859) / 1.22 and so on.
  [
    'hfc',
    38_201,
    /^датчик ГФУ: медиана 4 цен магазинов на 08\.12\.2026 — Danfoss DGS-SC 46.596–51.349 ₽, Эконикс/,
  ],
  ['propane', 59_439, /^датчик пропана Danfoss DGS-PE Propane 080Z2806: 71.656 ₽ \(магазин инженерного/],
  ['alarm', 704, /: 859 ₽ \(магазин электротоваров, 08\.12\.2026\), цена с НДС \/ 1,22$/],
] as const)('%s costs %i ₽', (kind, unitCost, note) => {
  expect(detectorPrice(kind).unitCost).toBe(unitCost);
  expect(detectorPrice(kind).note).toMatch(note);
});
