import { describe, expect, it } from 'vitest';
import { brief } from '../../../../tools/testing/remarks.ts';
import type { CompressorChoice } from '../../records.ts';
import { outdoorInput } from '../../room/defaultInput.ts';
import { choiceOf, modulationOf, type UnitRequest } from './unitChoice.ts';
import { resolveUnit, unitCapacityW } from './unitConfig.ts';
import { compressorSpec, vfdSpec } from './unitSpec.ts';
import { unitT } from './unitWords.ts';

const unit = (compressor: CompressorChoice, request: Partial<UnitRequest> = {}) =>
  resolveUnit({
    compressor,
    refrigerant: 'R507A',
    t0: -10,
    tk: 45,
    qCompKw: 9,
    cop: 1.8,
    modulation: false,
    modulationByUser: false,
    ...request,
  });
const remarks = (config: ReturnType<typeof unit>) =>
  config.remarks.map(({ level, code }) => `${level} ${code}`);

const SCROLL = { brand: 'Copeland', model: 'ZB45KQE' };
const follow = { modulation: true, modulationByUser: true };

describe('control of the capacity', () => {
  it.each<[CompressorChoice, Partial<UnitRequest>, number, string, string]>([
    [{ count: 3 }, {}, 100 / 3, 'ступенями: 3 компрессора, 33, 67, 100 %', 'Компрессоры'],
    [
      { brand: 'Bitzer', model: '4FES-5Y' },
      follow,
      50,
      'частотный преобразователь (25–70 Гц по допуску производителя, производительность считаем до 50 Гц); регулирование 50–100 %',
      'Компрессор с частотным регулированием',
    ],
    [
      { type: 'piston', brand: 'Dorin', count: 3 },
      follow,
      20,
      'частотный преобразователь на ведущем компрессоре (30–50 Гц (диапазон подтвердить у производителя)), остальные — ступенями; регулирование агрегата 20–100 %',
      'Компрессоры, ведущий с частотным регулированием',
    ],
    [SCROLL, follow, 10, 'Copeland ZBD45KCE, разгрузка 10–100 %', 'Компрессор цифровой спиральный'],
    [
      { type: 'scroll', count: 4 },
      follow,
      2.5,
      'ведущий — цифровой спиральный Copeland ZBD (разгрузка 10–100 %), остальные — ступенями; регулирование агрегата 3–100 %',
      'Компрессоры, ведущий цифровой спиральный',
    ],
    [
      { brand: 'Danfoss', model: 'MTZ064' },
      follow,
      100,
      'пуском и остановом компрессора (pump-down по реле низкого давления)',
      'Компрессор',
    ],
  ])('%j', (choice, request, minPct, text, title) => {
    const config = unit(choice, request);
    expect(config.minPct).toBeCloseTo(minPct, 9);
    expect(config).toMatchObject({ controlText: text, nodeTitle: title });
  });

  it('keeps starts and stops until somebody asks for more', () => {
    expect(unit(SCROLL)).toMatchObject({ control: 'onoff', canModulate: true });
    expect(unit(SCROLL)).not.toHaveProperty('digital');
  });

  it('names the sizes that have a digital version', () => {
    const { method, why } = modulationOf({ brand: 'Copeland', model: 'ZB15KQE' });
    expect(method).toBeUndefined();
    expect(why).toMatch(/ZBD выпускают под ZB21, ZB29, ZB38, ZB45, ZB58, ZB76, ZB114$/);
  });
});

describe('what is wrong with a unit', () => {
  const piston = { brand: 'Bitzer', model: '4FES-5Y' }; // 9.1 kW at −10/45

  it.each<[string, CompressorChoice, Partial<UnitRequest>, string[]]>([
    ['a deficit of half a per cent', piston, { qCompKw: 9.1 / 0.995 }, []],
    ['a larger one', piston, { qCompKw: 9.1 / 0.994 }, ['error unitTooSmall']],
    ['twice the need', piston, { qCompKw: 9.1 / 2 }, []],
    ['more than that', piston, { qCompKw: 9.1 / 2.01 }, ['warn unitTooLarge']],
    ['the same with a spare', { ...piston, count: 2 }, { qCompKw: 9.1 / 2 }, []],
    ['more than that with a spare', { ...piston, count: 2 }, { qCompKw: 9.1 / 2.01 }, ['warn unitTooLarge']],
    ['a need below all that is made', piston, { qCompKw: 0.5 }, ['warn unitTooLarge']],
    [
      'a refrigerant that nobody allows',
      piston,
      { refrigerant: 'R290' },
      ['error unitRefrigerant', 'error unitWithoutData'],
    ],
    ['a scroll beyond its series', SCROLL, { t0: -26 }, ['error unitSeries', 'error unitTooSmall']],
    ['a scroll near its limit', SCROLL, { t0: -22, qCompKw: 6 }, ['warn unitSeries']],
    ['a scroll of no model in the frost', { type: 'scroll' }, { t0: -26, qCompKw: 0 }, ['error unitSeries']],
    ['the same near the limit', { type: 'scroll' }, { t0: -22, qCompKw: 0 }, ['warn unitSeries']],
    ['the same above it', { type: 'scroll' }, { t0: -20, qCompKw: 0 }, []],
    ['no smooth control', { type: 'hermetic' }, { ...follow, qCompKw: 4 }, ['warn unitNotModulated']],
    [
      'the same, asked for by the program',
      { type: 'hermetic' },
      { modulation: true, qCompKw: 4 },
      ['info unitNotModulated'],
    ],
    ['a discharge of 120 °C', piston, { t2: 120 }, []],
    ['of 121 °C', piston, { t2: 121 }, ['warn unitDischarge']],
    ['of 136 °C', piston, { t2: 136 }, ['error unitDischarge']],
    // A room without load has no wrong number of compressors.
    ['no load', {}, { qCompKw: 0 }, []],
  ])('%s', (_, choice, request, expected) => {
    expect(remarks(unit(choice, request))).toEqual(expected);
  });

  it.each<[CompressorChoice, number, string]>([
    [{ count: 2 }, 250, '125 4 62,5'],
    [{ count: 3 }, 2, '0,7 2'],
    // The smallest Bitzer, 2KES-05Y, gives 1720 W at −10/45.
    [{}, 1, '1 2 05 1,7 72'],
    [{ count: 2 }, 1, '0,5 2 05 1,7 72'],
    [{}, 900, '507'], // none for this regime and R507A
  ])('advises another number for %j and %f kW', (choice, qCompKw, figures) => {
    expect(unit(choice, { qCompKw }).remarks.map(brief)).toEqual([`unitCount ${figures}`]);
  });

  it('speaks of one compressor and of several', () => {
    const said = (count: number) => brief(unit({ ...piston, count }, { qCompKw: 40 }).remarks[0]!);
    expect(said(1)).toBe('unitTooSmall 4 5 9,1 40');
    expect(said(2)).toBe('unitTooSmall 2 4 5 18,2 40');
  });
});

it('completes the stored choice, and holds out against one that it does not know', () => {
  expect(choiceOf()).toEqual({ type: 'piston', brand: 'Bitzer', count: 1 });
  expect(choiceOf({ model: '4FES-5Y', count: 2.5 })).toEqual({ type: 'piston', brand: 'Bitzer', count: 3 });
  expect(choiceOf({ type: 'turbo', count: -3 } as never)).toMatchObject({ type: 'piston', count: 1 });
  expect(unitT(-12.25)).toBe('−12,3 °C');
});

it('tells what the chosen compressors of a room give', () => {
  const input = outdoorInput();
  const climate = { ...input.climate, tOutside: 33 };
  const room = { ...input.room, tRoom: -3, rhRoom: 85 }; // 7 K below: −10/45
  const capacity = (compressor?: CompressorChoice) =>
    unitCapacityW({ climate, room, equipment: compressor ? { compressor } : {} });
  expect(capacity({ brand: 'Bitzer', model: '4FES-5Y', count: 2 })).toBe(18_200);
  expect(capacity({ brand: 'Bitzer' })).toBeUndefined();
  expect(capacity({ brand: 'Bitzer', model: '8GE-60Y' })).toBeUndefined();
  expect(capacity()).toBeUndefined();
});

describe('what to order', () => {
  const duty = {
    refrigerant: 'R507A',
    qCompKw: 9,
    t0: -12.25,
    tk: 45,
    powerKw: 4.84,
    exactTail: ' (оценка)',
  } as const;
  const tail = (control: string) =>
    `, R507A; регулирование: ${control}; Q0 ≥ 9 кВт при t0 = -12,2 °C / tк = 45 °C; потребляемая ≈ 4,8 кВт (оценка)`;

  it.each<[CompressorChoice, boolean, string]>([
    [
      { count: 3 },
      false,
      `3 компрессора в параллель; полугерметичный поршневой${tail('ступенями: 3 компрессора, 33, 67, 100 %')}`,
    ],
    [
      { brand: 'Dorin', model: 'H181CS', count: 2 },
      false,
      `2 × Dorin H181CS (номинал 1,81 л.с.), 4,4 кВт каждый (каталог); полугерметичный поршневой${tail('ступенями: 2 компрессора, 50, 100 %')}`,
    ],
    [
      SCROLL,
      true,
      `Copeland ZBD45KCE (цифровое исполнение ZB45KQE), 10,3 кВт (оценка); спиральный${tail('Copeland ZBD45KCE, разгрузка 10–100 %')}`,
    ],
  ])('compressors: %j', (choice, modulation, text) => {
    expect(compressorSpec(unit(choice, { modulation }), duty)).toBe(text);
  });

  it.each<[CompressorChoice, Partial<UnitRequest>, string]>([
    [
      // 9.1 kW of cold, whatever the load.
      { brand: 'Bitzer', model: '4FES-5Y' },
      { cop: 9.1 / 3.2 },
      'на ведущий Bitzer 4FES-5Y: номинальный выходной ток не меньше 12 А — максимальный рабочий ток компрессора (оценка по номиналу 5 л.с., уточнить по паспорту), типоразмер ≈ 5,5 кВт; мощность компрессора в расчётном режиме ≈ 3,2 кВт; 25–70 Гц; экранированный кабель до компрессора',
    ],
    [
      { brand: 'Dorin', count: 2 },
      { qCompKw: 9, cop: 9 / 5 },
      'на ведущий компрессор (один из 2): номинальный выходной ток не меньше 7 А — максимальный рабочий ток компрессора (оценка по расчётной мощности, уточнить по паспорту), типоразмер ≈ 4 кВт; мощность компрессора в расчётном режиме ≈ 2,5 кВт; 30–50 Гц — подтвердить у производителя; Dorin H — с ЧП в исполнении по запросу; серия HI — 20–90 Гц; экранированный кабель до компрессора',
    ],
  ])('frequency converter: %j', (choice, request, text) => {
    expect(vfdSpec(unit(choice, { modulation: true, ...request }))).toBe(text);
  });
});
