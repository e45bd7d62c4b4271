/*
 * Designs whole systems for small variations of one room and checks the figures, numbered nodes,
 * options and remarks that come out. Most cases run on the plain estimate; those that pass
 * `PropsSI` take power and pipe sizes from the refrigeration cycle. The helpers build the room and
 * load and pick single parts out of the design, with nodes found by their number because options
 * add or remove them. Expected texts are compared literally, so a change of wording breaks them as
 * well as a change of numbers.
 */
import { describe, expect, it } from 'vitest';
import { brief } from '../../../tools/testing/remarks.ts';
import type { ChamberInput, DefrostKindId, RoomInput } from '../records.ts';
import { outdoorInput } from '../room/defaultInput.ts';
import type { PlannedEquipment } from './equipment.ts';
import { PropsSI } from './properties.ts';
import { designSystem, designWithCycle, type SystemDesign, type SystemLoad } from './systemDesign.ts';

const BASE = outdoorInput();

/** A room of 14 × 9 × 5 m at 2 °C and 85 % unless said otherwise. */
function room(size: Partial<RoomInput>, tOutside: number, more: Partial<ChamberInput> = {}): ChamberInput {
  // `more` comes last and replaces whole top-level fields: a `climate` given there would drop
  // `tOutside`.
  return {
    ...BASE,
    room: { length: 14, width: 9, height: 5, tRoom: 2, rhRoom: 85, ...size },
    climate: { ...BASE.climate, tOutside },
    ...more,
  };
}

/**
 * The daily mean equals `q0`, so `peak` alone decides whether the load counts as variable.
 */
const load = (q0: number, peak = q0): SystemLoad => ({ q0, q0Daily: q0, peak });
const numbers = ({ nodes }: SystemDesign) => nodes.map(({ n }) => n);
const spec = ({ nodes }: SystemDesign, n: number) => nodes.find((node) => node.n === n)!.spec;
const isOn = ({ options }: SystemDesign) => options.filter(({ on }) => on).map(({ id }) => id);
/**
 * Reads the advice itself, not `on`, which also follows the engineer's choice.
 */
const isRecommended = (id: string, ...request: Parameters<typeof designSystem>) =>
  designSystem(...request).options.find((option) => option.id === id)!.recommended;

describe('a chilled room with two chosen compressors', () => {
  const design = designSystem(
    room({}, 30),
    { q0: 16, q0Daily: 11, peak: 13.4 },
    {
      cooler: { purpose: 'chilled' },
      evaporators: 2,
      pipeLength: 34,
      pipeTotalM: 41,
      compressor: { brand: 'Bitzer', model: '4EES-6Y', count: 2 },
    },
  );

  // The two compressors give 29.8 kW where 16 × 1.03 = 16.48 kW are needed, so the condenser
  // follows them: 29.8 kW and 29.8 / 2.9668 ≈ 10 kW of power make 39.8 kW, times 1.4 is 55.7 kW.
  it('sizes the condenser by what the compressors give', () => {
    expect(design).toMatchObject({ t0: -5, tk: 42, lowTemp: false, condMarginPct: 40 });
    expect(design.cop).toBeCloseTo(2.9668, 4);
    expect(design.qk).toBeCloseTo(39.779, 3);
    expect(design.qkSel).toBeCloseTo(55.691, 3);
    expect(spec(design, 4)).toBe(
      'теплоотвод ≥ 55,7 кВт при tнар = 30 °C, ΔT = 12 К (по компрессору 2 × Bitzer 4EES-6Y: 29,8 кВт холода + 10 кВт мощности = 39,8 кВт; запас 40 % на недобор воздуха вентиляторами)',
    );
  });

  it('brings the nodes of the options that are on', () => {
    // The load is variable here because the peak of 13.4 kW exceeds 1.2 × 11 = 13.2 kW.
    expect(isOn(design)).toEqual(['lowAmbient', 'eev', 'inverter', 'oilSeparator', 'largeReceiver']);
    expect(numbers(design)).toEqual([...Array.from({ length: 20 }, (_, i) => i + 1)].filter((n) => n !== 12));
    expect(spec(design, 20)).toBe(
      'на ведущий Bitzer 4EES-6Y (один из 2): номинальный выходной ток не меньше 14 А — максимальный рабочий ток компрессора (оценка по номиналу 6 л.с., уточнить по паспорту), типоразмер ≈ 7,5 кВт; мощность компрессора в расчётном режиме ≈ 5 кВт; 25–70 Гц; экранированный кабель до компрессора',
    );
    // No properties are passed, so there is no cycle to size the lines by and the text leaves the
    // diameters open.
    expect(spec(design, 18)).toBe(
      'медь, трасса ≈ 34 м до дальнего ВО, всего с ответвлениями к 2 ВО ≈ 41 м; диаметры — после расчёта по свойствам хладагента',
    );
  });
});

describe('a freezer by the properties of its refrigerant', () => {
  const input = room({ tRoom: -20 }, 32);
  // `as const` keeps the refrigerant a literal; as a plain string it would not fit the type of the
  // equipment.
  const equipment = { refrigerant: 'R448A', dtEvap: 7, pipeLength: 28 } as const;
  const design = designWithCycle(input, load(20), equipment, PropsSI);

  it('takes power and pipe sizes from the cycle', () => {
    expect(design).toMatchObject({ exact: true, lowTemp: true });
    // The estimate would be 0.45 × 246.15 / 71 ≈ 1.56 at −27/44 °C, so this value shows that the
    // cycle was used. Power follows as 20 × 1.03 / 1.412 ≈ 14.6 kW.
    expect(design.cop).toBeCloseTo(1.412, 3);
    expect(spec(design, 1)).toMatch(/ ≈ 14,6 кВт, объём всасывания 68 м³\/ч, t нагнетания 109 °C$/);
    expect(spec(design, 18)).toBe(
      'медь, трасса ≈ 28 м до дальнего ВО: всасывающая 2 1/8″ (53,98), нагнетательная 3/4″ (19,05), жидкостная 3/4″ (19,05)',
    );
  });

  it('is charged for the liquid line that it orders', () => {
    // By the velocity alone 1/2″ would do for 15 kW, but not over 40 m.
    const long = designWithCycle(input, load(15), { ...equipment, pipeLength: 40 }, PropsSI);
    for (const system of [design, long]) {
      expect(spec(system, 18)).toContain(`жидкостная ${system.charge.liquidPipe}`);
    }
    // The plain design has no sized tubes to hand to the charge estimate, so it reckons with a
    // thinner liquid line that holds less.
    expect(long.charge.kg).toBeGreaterThan(
      designSystem(input, load(15), { ...equipment, pipeLength: 40 }).charge.kg,
    );
  });

  // Three ways to have no cycle: no property function, one that answers NaN, which never passes
  // the check for positive finite figures, and one that throws, which `exactCycle` catches. Each
  // has to give the plain design, without a trace of `exact`.
  it('falls back on the estimate where the properties end', () => {
    const plain = designSystem(input, load(20), equipment);
    expect(plain).not.toHaveProperty('exact');
    expect(designWithCycle(input, load(20), equipment)).toEqual(plain);
    expect(designWithCycle(input, load(20), equipment, () => Number.NaN)).toEqual(plain);
    const failing = () => {
      throw new Error('out of range');
    };
    expect(designWithCycle(input, load(20), equipment, failing)).toEqual(plain);
  });
});

it('estimates the power without a cycle', () => {
  const design = designSystem(room({ tRoom: 0 }, 32), load(10), { dtEvap: 8 });
  // Evaporation is 0 − 8 = −8 °C, or 265.15 K, and condensation 52 K above it, so the COP is about
  // 2.65. The condenser then gets 10.3 + 10.3 / 2.65 ≈ 14.18 kW.
  expect(design.cop).toBeCloseTo((0.52 * 265.15) / 52, 9);
  expect(design.qkNeed).toBeCloseTo(14.18, 1);
  expect(design.qkSel).toBeCloseTo(1.4 * design.qkNeed, 9);
});

describe('recommendations on both sides of their limits', () => {
  const warm = room({}, 30);
  // Pairs sit just on and just past a limit, so moving a limit or swapping > for >= shows up. A
  // peak of 12 kW, for example, is exactly 1.2 × 10 and not yet variable, while 12.1 is. Cooling
  // mode counts as variable whatever the peak.
  it.each<[string, boolean, ChamberInput, SystemLoad, PlannedEquipment]>([
    ['lowAmbient', false, room({}, 0), load(10), {}],
    ['lowAmbient', true, room({}, 0.1), load(10), {}],
    ['eev', true, warm, load(10), { evaporators: 2 }],
    ['eev', false, warm, load(9.99), { evaporators: 1 }],
    ['eev', false, warm, load(10), { evaporators: 3 }],
    ['inverter', false, warm, load(10, 12), {}],
    ['inverter', true, warm, load(10, 12.1), {}],
    ['inverter', true, room({}, 30, { mode: 'cooling' }), load(10), {}],
    ['inverter', false, warm, load(10, 12.1), { compressor: { type: 'hermetic' } }],
    ['oilSeparator', false, warm, load(10), { pipeLength: 30 }],
    ['oilSeparator', true, warm, load(10), { pipeLength: 30.1 }],
    ['accumulator', false, room({ tRoom: -13 }, 30), load(10), { dtEvap: 7 }], // −20 °C is no low temperature
    ['accumulator', true, room({ tRoom: -13.1 }, 30), load(10), { dtEvap: 7 }],
    ['largeReceiver', false, warm, load(10), { evaporators: 2 }],
    ['largeReceiver', true, warm, load(10), { evaporators: 3 }],
    ['hotGasDefrost', true, warm, load(10), { cooler: { defrost: 'hotGas' } }],
    ['leakDetector', true, room({ length: 2, width: 2, height: 2 }, 30), load(10), {}],
  ])('%s: %s', (id, recommended, input, q, equipment) => {
    expect(isRecommended(id, input, q, equipment)).toBe(recommended);
  });
});

describe('the choice of the engineer', () => {
  // A run of 40 m would bring the oil separator, node 2, by itself; the explicit `false` has to
  // keep it out. Monitoring adds node 23 and also shows in the text of the detector, node 22.
  it('wins over the recommendation', () => {
    const options = { oilSeparator: false, remoteMonitoring: true, leakDetector: true };
    const design = designSystem(room({}, 30), load(10), { pipeLength: 40, options });
    expect(numbers(design)).not.toContain(2);
    expect(numbers(design)).toContain(23);
    expect(spec(design, 22)).toContain('сигнал на контроллер и в мониторинг');
  });

  // Three placed coolers outweigh `evaporators: 1`. An empty list has length 0, which `||` skips,
  // so `evaporators` counts; with neither, this room gets 2.
  it('counts placed coolers, and an empty list for none', () => {
    const count = (equipment: PlannedEquipment) =>
      designSystem(room({}, 30), load(10), equipment).nodes.find(({ n }) => n === 11)!.qty;
    const spot = { wall: 'wallA', pos: 0.5 } as const;
    expect(count({ coolers: [spot, spot, spot], evaporators: 1 })).toBe(3);
    expect(count({ coolers: [], evaporators: 4 })).toBe(4);
    expect(count({})).toBe(2);
  });

  it('takes the charge of the passport when there is one', () => {
    const leak = (chargeKg: number) => designSystem(room({}, 30), load(10), { chargeKg }).leak;
    expect(leak(12)).toMatchObject({ chargeKg: 12, byPassport: true });
    // A charge of 0 is no passport value, so the estimated charge is checked instead.
    expect(leak(0).byPassport).toBe(false);
  });
});

it('puts the condenser of a machine room outside', () => {
  const design = designSystem(room({}, 30), load(10), {
    unitPlace: 'machineRoom',
    condenserLineM: 12.5,
    condenserMarginPct: 0,
  });
  // Taken by position: the condenser is node 4 but stands third, since a node that is left out
  // leaves no gap. With a margin of 0 the bracket in its text ends right after the words on the
  // compressor.
  const [unit, , condenser] = design.nodes;
  expect(unit!.unitTitle).toBe('Компрессорный агрегат в агрегатной');
  expect(condenser).toMatchObject({
    title: 'Конденсатор воздушного охлаждения выносной',
    remoteLineM: 12.5,
    spec: expect.stringMatching(
      /модель компрессора не выбрана\); снаружи, трасса от агрегата ≈ 12,5 м \(нагнетание и жидкость\)$/,
    ),
  });
  // Only the note on the machine room; the others belong to R290, R134a and R404A.
  expect(design.notes).toHaveLength(1);
});

it('gives each compressor its heater and two dampers', () => {
  const { nodes } = designSystem(room({}, 30), load(30), { compressor: { count: 3 } });
  const qty = (n: number) => nodes.find((node) => node.n === n)!.qty;
  expect([qty(1), qty(15), qty(17)]).toEqual([3, 3, 6]);
});

describe('warns of', () => {
  // The unit brings remarks of its own, so all but the three codes tested here are dropped.
  const codes = (...request: Parameters<typeof designWithCycle>) =>
    designWithCycle(...request)
      .unit.remarks.map(({ code }) => code)
      .filter((code) => code === 'pipesTooThin' || code === 'hotGasOption' || code === 'leakDetector');

  it('pipes that no tube of the table is wide enough for', () => {
    const freezer = room({ tRoom: -20 }, 32);
    expect(codes(freezer, load(50), { pipeLength: 30 }, PropsSI)).toEqual([]);
    // There is one remark for each line beyond the table, so exactly one line is too thin here.
    // Without `PropsSI` no lines are sized and none could be reported.
    expect(codes(freezer, load(150), { pipeLength: 60 }, PropsSI)).toEqual(['pipesTooThin']);
  });

  it('hot gas for coolers that defrost another way', () => {
    const options = { hotGasDefrost: true };
    const withDefrost = (defrost: DefrostKindId) =>
      codes(room({ tRoom: -20 }, 32), load(10), { options, cooler: { defrost } });
    expect(withDefrost('hotGas')).toEqual([]);
    expect(withDefrost('electric')).toEqual(['hotGasOption']);
  });

  it('a leak detector that was taken out before the refrigerant asked for one', () => {
    // The room has 14 × 9 × 5 = 630 m³. For R290 the limit is 0.008 × 630 ≈ 5 kg, which 12 kg
    // exceeds; for R507A it is 0.53 × 630 ≈ 334 kg.
    const withDetector = (leakDetector: boolean, refrigerant: 'R507A' | 'R290') =>
      codes(room({}, 30), load(10), { options: { leakDetector }, refrigerant, chargeKg: 12 });
    expect(withDetector(false, 'R507A')).toEqual([]);
    expect(withDetector(true, 'R290')).toEqual([]);
    expect(withDetector(false, 'R290')).toEqual(['leakDetector']);
  });
});

it('warns of coolers weaker than the compressors', () => {
  // No cooler is listed under this brand, so the search falls back on the model name alone; if it
  // found nothing, there would be no capacity to compare and no remark.
  const found = (model: string) =>
    designSystem(room({}, 30), load(10), {
      evaporators: 2,
      dtEvap: 7,
      cooler: { catalogModel: 'SBE-66-250L', catalogBrand: 'another maker' },
      compressor: { brand: 'Bitzer', model },
    }).unit.remarks.find(({ code }) => code === 'unitOverCoolers');
  expect(found('4FES-5Y')).toBeUndefined();
  // The numbers are the count of coolers, 2, and then 66 and 250 out of the model name.
  expect(brief(found('6FE-44Y')!)).toMatch(/^unitOverCoolers 2 66 250 /);
});

it('leaves its arguments alone', () => {
  const freeze = <T>(value: T): T => {
    // `Object.freeze` reaches one level only, hence the recursion. Modules run in strict mode, so
    // a write to a frozen object throws instead of being ignored. Nested objects that `room`
    // shares with `BASE` stay frozen afterwards, which matters to tests added below.
    if (typeof value === 'object' && value !== null) Object.values(Object.freeze(value)).forEach(freeze);
    return value;
  };
  const equipment = freeze({ compressor: { count: 2 }, options: { inverter: true } });
  expect(() => designSystem(freeze(room({}, 30)), freeze(load(10)), equipment)).not.toThrow();
});
