/*
 * Runs the whole cooler design on four sample rooms and compares figures, remarks and the
 * specification line with literal values. Each test spreads a sample room, overrides what it is
 * about and passes it through `design`, which freezes the arguments before `designCoolers` sees
 * them. `remarks` then shortens the remarks to a mark, a code and figures, so that most wording
 * may change without breaking a test. The later groups cover a catalogue model in place of the
 * estimates, the limits of single remarks, and the way back to the heat balance.
 */
import { describe, expect, it } from 'vitest';
import { brief } from '../../../tools/testing/remarks.ts';
import type { CoolerSettings, RoofInput } from '../records.ts';
import { isFault, type RemarkCode } from '../remark.ts';
import { balanceFromCoolers, type CoolerDesign, designCoolers } from './design.ts';
import type { CooledRoom } from './designedCoolers.ts';

/**
 * One call of `designCoolers` in flat form. `q0` is the load of the whole room in kW, shared by
 * `count` coolers; `throwM` is the length of the jets. Without `dtEvap` the design picks the
 * temperature difference itself.
 */
interface Case {
  size: [length: number, width: number, height: number];
  t: number;
  rh: number;
  q0: number;
  count: number;
  throwM: number;
  settings?: CoolerSettings;
  dtEvap?: number;
  /**
   * Spread last over the input, so it can replace the mode or add a roof and equipment.
   */
  room?: Partial<CooledRoom>;
}

/** Designs with frozen arguments: the same records are shown and saved. */
function design({ size, t, rh, q0, count, throwM, settings, dtEvap, room }: Case): CoolerDesign {
  const [length, width, height] = size;
  const input: CooledRoom = {
    room: { length, width, height, tRoom: t, rhRoom: rh },
    mode: 'storage',
    ...room,
  };
  // Undefined settings must stay undefined, since `Object.values` in `frozen` would throw on them.
  return designCoolers(frozen(input), frozen({ q0 }), settings && frozen(settings), count, throwM, dtEvap);
}

/**
 * Freezes in depth and in place, so the shared sample records become frozen too. Modules run in
 * strict mode, where a write to a frozen record throws, and a design that changed its input would
 * fail here.
 */
function frozen<Value extends object>(value: Value): Value {
  for (const part of Object.values(value)) if (typeof part === 'object') frozen(part);
  return Object.freeze(value);
}

/** Remarks by code and figures: "+" in order, "!" needs attention. */
function remarks(result: CoolerDesign): string[] {
  // The order is kept, as some tests pick a remark by its index.
  return result.remarks.map((one) => `${isFault(one) ? '!' : '+'} ${brief(one)}`);
}

/**
 * Turns no-break spaces into plain ones, so that expected texts can be typed normally.
 */
function plain(text: string): string {
  return text.replaceAll('\u00a0', ' ');
}

/**
 * 288 m³ with 5 kW for each cooler; 85 % humidity leads to a difference of 7 K. Its electric load
 * is fans alone, as the defrost is by room air.
 */
const chilled: Case = {
  size: [12, 6, 4],
  t: 2,
  rh: 85,
  q0: 10,
  count: 2,
  throwM: 12,
  settings: { purpose: 'chilled' },
};
/**
 * 280 m³ with little heat to remove, so circulation and not the load decides the air flow.
 */
const workshop: Case = {
  size: [10, 8, 3.5],
  t: 10,
  rh: 70,
  q0: 2,
  count: 2,
  throwM: 4,
  settings: { purpose: 'workshop' },
};
/**
 * Here the speed of the air at the product decides the flow.
 */
const blastFreeze: Case = {
  size: [6, 4, 3],
  t: -30,
  rh: 90,
  q0: 20,
  count: 1,
  throwM: 6,
  settings: { purpose: 'blastFreeze' },
  room: { mode: 'freezing' },
};
/**
 * 12 kW for each cooler, with electric heaters.
 */
const frozenStore: Case = {
  size: [20, 12, 6],
  t: -20,
  rh: 90,
  q0: 36,
  count: 3,
  throwM: 18,
  settings: { purpose: 'frozen' },
};

describe('designCoolers', () => {
  it('sizes the coolers of a chilled store', () => {
    const result = design(chilled);
    // The air cools by 0.45 · 7 = 3.15 K, which needs 8864 m³/h. That is rounded up to 8900,
    // halved to 4450 and rounded up again to 4500. The surface is 5000 / (33.9 · 7) = 21.1, so 22
    // m², and 9000 m³/h over 288 m³ make 31.25 changes an hour.
    expect(result).toMatchObject({
      qEach: 5,
      dtAir: 3.15,
      airEach: 4500,
      airTotal: 9000,
      areaEach: 22,
      areaTotal: 44,
      circ: 31.25,
      fanKwEach: 0.293,
      fanKwTotal: 0.59,
      defrostKwEach: 0,
      elecKwTotal: 0.6,
    });
    expect(result.airByHeat).toBeCloseTo(8864, 0);
    expect(result.dtLm).toBeCloseTo(5.27, 2);
    expect(result.vZone).toBeCloseTo(0.38, 2);
    expect(remarks(result)).toEqual(['+ purposeRange 2 2 6', '+ typeThrow 12 20']);
    expect(result.spec).toBe(
      'кубический (однопоточный); каждый Q ≥ 5 кВт при tвозд = 2 °C, ΔT = 7 К (φ ≈ 85 %); расход воздуха ≥ 4\u00a0500 м³/ч; площадь теплообмена ≥ 22 м²; продув ≥ 12 м; шаг ламелей 4,5 мм; оттайка: естественная (вентиляторами)',
    );
    // 18 kW need about 15 955 m³/h, hence 8000 for each cooler, the last flow before the fan power
    // per 1000 m³/h starts to rise: 8 · 0.065 = 0.52 kW.
    expect(design({ ...chilled, size: [14, 9, 5], q0: 18, throwM: 14 })).toMatchObject({
      airEach: 8000,
      areaEach: 38,
      fanKwEach: 0.52,
      fanKwTotal: 1.04,
    });
  });

  it('raises the air of a workshop to its circulation', () => {
    const result = design(workshop);
    // Ten changes of 280 m³ are 2800 m³/h, about twice what the heat needs. EC fans take 0.7 of
    // the usual power: 1.4 · 0.055 · 0.7 = 0.054 kW.
    expect(result).toMatchObject({
      airEach: 1400,
      circ: 10,
      areaEach: 3,
      fanKwEach: 0.054,
      fanKwTotal: 0.11,
    });
    expect(remarks(result)).toEqual([
      '+ purposeRange 10 6 14',
      '+ circulation 10 10 20',
      '+ zoneSpeed 0,26 0,3',
      '+ typeThrow 4 8',
    ]);
    expect(plain(result.spec)).toBe(
      'двухпоточный потолочный; каждый Q ≥ 1 кВт при tвозд = 10 °C, ΔT = 9 К (φ ≈ 70 %); расход воздуха ≥ 1 400 м³/ч; площадь теплообмена ≥ 3 м²; продув ≥ 4 м в каждую сторону; шаг ламелей 4,5 мм; оттайка: естественная (вентиляторами); вентиляторы EC с регулированием, шум ≤ 60 дБ(А) на 3 м',
    );
    // 10 · 12.5 · 4.4 · 4 is a hair above 2200 in binary numbers and must not buy another 100 m³/h.
    expect(design({ ...workshop, size: [12.5, 4.4, 4], count: 1 }).airEach).toBe(2200);
  });

  it('gives a blast freezer the air that its product needs', () => {
    const result = design(blastFreeze);
    // 4 m/s through a quarter of 4 × 3 m is 43 200 m³/h. The 12 kW of defrost stay out of
    // `elecKwTotal`, which adds only electric heaters to the fans.
    expect(result).toMatchObject({
      airEach: 43_200,
      areaEach: 53,
      circ: 600,
      fanKwEach: 5.184,
      fanKwTotal: 5.18,
      defrostKwEach: 12,
      elecKwTotal: 5.2,
    });
    // The key itself must be absent, not merely undefined.
    expect(result).not.toHaveProperty('vZone');
    expect(remarks(result)).toEqual([
      '+ purposeRange 30 45 25',
      '+ productSpeed 4 25 43200',
      '+ typeThrow 6 20',
      '+ hotGasDefrost',
    ]);
    expect(plain(result.spec)).toBe(
      'шок-фростер (скороморозильный); Q ≥ 20 кВт при tвозд = -30 °C, ΔT = 8 К (φ ≈ 90 %); расход воздуха ≥ 43 200 м³/ч; площадь теплообмена ≥ 53 м²; продув ≥ 6 м; шаг ламелей 8–12–16 (переменный) мм; оттайка: горячим газом, подогрев поддона и дренажа; высоконапорные вентиляторы 150–300 Па',
    );
  });

  // 4 m/s through a quarter of 4 × 3.5 m; coolers on both short walls blow through it from both sides.
  it.each<[size: Case['size'], throwM: number, count: number, m3h: number]>([
    [[12, 4, 3.5], 12, 1, 50_400],
    [[4, 12, 3.5], 12, 1, 50_400],
    [[4, 12, 3.5], 6, 2, 100_800],
  ])(
    'a blast freezer of %j m with jets of %d m moves the same air either way round',
    (size, throwM, count, m3h) => {
      // The width across the jets is floor area over throw: 48 / 12 = 4 m whichever side is called
      // the length, and 48 / 6 = 8 m for two opposite coolers, which doubles the air.
      expect(design({ ...blastFreeze, size, throwM, count }).airTotal).toBe(m3h);
    },
  );

  // The same defrost changes from in order to a fault when the unit's options rule hot gas out.
  it('misses the hot gas that the unit is not to have', () => {
    const unit = (hotGasDefrost: boolean) =>
      remarks(
        design({ ...blastFreeze, room: { mode: 'freezing', equipment: { options: { hotGasDefrost } } } }),
      ).at(-1);
    expect(unit(true)).toBe('+ hotGasDefrost');
    expect(unit(false)).toBe('! hotGasDefrost');
  });

  it('rounds the air up for all coolers and again for each', () => {
    // 10 kW need 8864 m³/h, so this Q0 needs 4010.
    const result = design({ ...chilled, q0: (10 * 4010) / design(chilled).airByHeat, count: 3 });
    // 4010 becomes 4100 for all; a third of that, 1367, becomes 1400 for each. The total is then 3
    // · 1400, not the 4100 of the first step.
    expect([result.airEach, result.airTotal]).toEqual([1400, 4200]);
  });

  // 20 changes of 288 m³ are 5760 m³/h, so 5800 in all or 2900 for each cooler. The bound of the
  // purpose only yields a remark with that figure, while a typed `circMin` raises the air itself.
  it('raises the air to a bound that the engineer set, not to that of produce', () => {
    const store: Case = { ...chilled, rh: 93, q0: 1, settings: { purpose: 'produce' } };
    expect(design(store).circ).toBeLessThan(20);
    expect(remarks(design(store))[1]).toBe('! circulation 6 20 2900');
    expect(design({ ...store, settings: { purpose: 'produce', circMin: 20 } }).airTotal).toBe(5800);
  });

  it('stays sound at the ends', () => {
    expect(design({ ...chilled, count: 0 }).count).toBe(1);
    // 0.45 · 2 K would be 0.9 K, but the air cools by 1 K at least, which gives 1 / ln(2 / 1).
    expect(design({ ...chilled, dtEvap: 2 }).dtLm).toBeCloseTo(1 / Math.log(2), 9);
    // Cooling by the full difference would divide by zero in the logarithm, so the difference
    // itself is returned.
    expect(design({ ...chilled, dtEvap: 1 }).dtLm).toBe(1);
    // A negative load counts as none. The frozen store is used because its heaters would otherwise
    // show a power.
    for (const q0 of [0, -3]) {
      expect(design({ ...frozenStore, q0 })).toMatchObject({
        qEach: 0,
        airEach: 0,
        areaEach: 0,
        defrostKwTotal: 0,
      });
    }
  });
});

describe('a chosen model', () => {
  it('replaces air, surface, fans, heaters and fin pitch', () => {
    const settings: CoolerSettings = { purpose: 'frozen', catalogModel: 'SBE-66-250L' };
    const result = design({ ...frozenStore, settings });
    // The maker's figures replace the estimates, 3 · 14.4 = 43.2 kW of heaters plus 4.02 kW of
    // fans. Only `k` remains that of the 7 mm pitch the room would have had by default.
    expect(result).toMatchObject({
      airEach: 12_388,
      areaEach: 93.5,
      fanKwEach: 1.34,
      defrostKwEach: 14.4,
      defrostKwTotal: 43.2,
      elecKwTotal: 47.2,
      r: { finMm: 6, k: 34.5 },
    });
    // The figures include the digits of the model name, here 66 and 250, and minus signs do not
    // show. The capacity remark ends with the reserve: 18 kW against 12 is 50 %.
    expect(remarks(result)).toEqual([
      '+ coolerCapacity 66 250 18 12 50',
      '! coolerThrow 66 250 17 18',
      '+ purposeRange 20 30 15',
      '! finPitch 6 20 7',
      '+ typeThrow 18 20',
    ]);
    expect(plain(result.spec)).toBe(
      'Sarbuz SBE-66-250L или аналог; кубический (однопоточный); каждый Q ≥ 12 кВт при tвозд = -20 °C, ΔT = 7 К (φ ≈ 90 %); расход воздуха ≥ 12 388 м³/ч; площадь теплообмена ≥ 93,5 м²; продув ≥ 18 м; шаг ламелей 6 мм; оттайка: электрическая (тэны) 14,4 кВт, подогрев поддона и дренажа; обогрев диффузора',
    );
  });

  // A model is looked up with its maker first and then by name alone, but the name must match in
  // case.
  it('is found by its name when the maker does not fit', () => {
    const settings: CoolerSettings = { catalogModel: 'SBE-66-250L', catalogBrand: 'DEKNA' };
    expect(design({ ...frozenStore, settings }).model?.m.brand).toBe('Sarbuz');
    expect(design({ ...frozenStore, settings: { catalogModel: 'sbe-66-250l' } })).not.toHaveProperty('model');
  });

  it('has estimated heaters where the maker states none', () => {
    const settings: CoolerSettings = { purpose: 'frozen', catalogModel: 'BSF-350/135B7' };
    const result = design({ ...frozenStore, q0: 30, count: 2, settings });
    // 30 kW over two coolers at 0.8 kW of heaters per kW: 15 · 0.8 = 12.
    expect(result.defrostKwEach).toBe(12);
    expect(remarks(result)[0]).toMatch(/ 44$/);
    // A stated 0 stays 0.
    const unheated: CoolerSettings = { catalogModel: 'SBE-41-130', defrost: 'electric' };
    expect(design({ ...chilled, settings: unheated }).defrostKwEach).toBe(0);
  });

  it('is rated with the refrigerant of the room’s own record', () => {
    const settings: CoolerSettings = { catalogModel: 'BS-130/10A5' };
    const rated = (room?: Partial<CooledRoom>) =>
      design({ ...chilled, t: 0, dtEvap: 8, settings, ...(room && { room }) }).model;
    // At 0 °C and 8 K the nominal capacity applies unchanged. A refrigerant without complete
    // factors of its own borrows those of R404A, and the result then counts as calculated even at
    // a regime of the table.
    expect(rated()).toMatchObject({ capW: 2300, calculated: false });
    expect(rated({ equipment: { refrigerant: 'R507A' } })?.capW).toBeCloseTo(2369.02, 2);
    expect(rated({ equipment: { refrigerant: 'R448A' } })).toMatchObject({ capW: 2300, calculated: true });
  });

  it('never passes an estimate for a figure of the maker', () => {
    const luve = design({ ...chilled, settings: { purpose: 'chilled', catalogModel: 'F45HC 1402-10' } });
    expect(luve).toMatchObject({ airEach: 5300, areaEach: 22.1, fanKwEach: 0.415 });
    expect(remarks(luve)[0]).toBe('+ coolerCapacity 45 1402 10 6,36 5 27');
    const settings: CoolerSettings = { catalogModel: 'BS-230/20A5' };
    const result = design({ ...chilled, t: 0, q0: 2, dtEvap: 8, settings });
    // The capacity equals the nominal one, yet a model marked as estimated never counts as stated
    // by the maker.
    expect(result.model).toMatchObject({ capW: result.model!.m.qSc2W, calculated: true });
    expect(remarks(result)[1]).toMatch(/^! coolerThrow 230 /);
    // Without names and figures, the remarks on estimated models say something else than those on stated ones.
    const wordsOf = ({ remarks }: CoolerDesign, code: RemarkCode) =>
      remarks.find((one) => one.code === code)!.text.replace(/[^а-яё]+/g, ' ');
    // Only runs of small Cyrillic letters survive in `wordsOf`, so a difference lies in the
    // wording and not in names or numbers.
    const stated = design({ ...frozenStore, settings: { catalogModel: 'SBE-66-250L' } });
    expect(wordsOf(luve, 'coolerCapacity')).not.toBe(wordsOf(stated, 'coolerCapacity'));
    expect(wordsOf(result, 'coolerThrow')).not.toBe(wordsOf(stated, 'coolerThrow'));
  });

  it('is in order down to a reserve of −0.5 %', () => {
    // 2300 W at 0 °C and 8 K.
    const short = (share: number) =>
      design({
        ...chilled,
        t: 0,
        q0: 2.3 / share,
        count: 1,
        dtEvap: 8,
        settings: { catalogModel: 'BS-130/10A5' },
      });
    expect(short(0.995).remarks[0]!.level).toBe('ok');
    expect(remarks(short(0.9949))[0]).toBe('! coolerCapacity 130 10 5 2,3 2,31');
    expect(remarks(short(Number.POSITIVE_INFINITY))[0]).toBe('+ coolerCapacity 130 10 5 2,3 0');
  });
});

describe('remarks', () => {
  const shed: RoofInput = { kind: 'shed', highM: 4.2, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 };

  // Each change is spread over the chilled store one level deep, so given `settings` replace the
  // old ones and drop their purpose. `undefined` means that no remark with this code may appear.
  // The shed roof rises from 3 to 4.2 m, hence the mean of 3.6 m in the last row.
  it.each<[code: RemarkCode, change: Partial<Case>, expected: string | undefined]>([
    ['purposeRange', { t: 6.5 }, '! purposeRange 6,5 2 6'],
    ['coolerLowestT', { t: -2.5, settings: { catalogModel: 'SBE-41-130' } }, '! coolerLowestT 41 130 2'],
    ['coolerThrow', { throwM: 6.005, settings: { catalogModel: 'SBE-41-130' } }, undefined],
    ['dtForHumidity', { rh: 92, dtEvap: 7.5 }, '! dtForHumidity 7,5 92 5'],
    ['dtForHumidity', { rh: 92, dtEvap: 7 }, undefined],
    ['circulation', { settings: { circMax: 40 } }, '+ circulation 31 0 40'],
    ['circulation', { settings: { circMin: 12 } }, '+ circulation 31 12'],
    ['circulation', { settings: { circMax: 30.5 } }, '! circulation 31 30,5'],
    ['zoneSpeed', { settings: { vZoneMax: 0.35 } }, '! zoneSpeed 0,38 0,35'],
    ['typeThrow', { throwM: 20 }, '+ typeThrow 20 20'],
    ['typeThrow', { throwM: 20.4 }, '! typeThrow 20,4 20'],
    // The catalogue gives this model 25.3 m, its type 20 m.
    [
      'typeThrow',
      { throwM: 24, settings: { catalogModel: 'BSF-350/135B7' } },
      '+ typeThrow 24 25,3 350 135 7',
    ],
    ['defrostTooCold', { t: 1.5, settings: { type: 'agro', defrost: 'air' } }, undefined],
    ['defrostTooCold', { t: 1.5, settings: { defrost: 'air' } }, '! defrostTooCold 1,5'],
    ['waterDefrost', { settings: { defrost: 'water' } }, '! waterDefrost'],
    ['shockInStore', { settings: { type: 'shock' } }, '! shockInStore'],
    ['lowProfile', { size: [12, 6, 3.5], settings: { type: 'lowProfile' } }, undefined],
    [
      'lowProfile',
      { size: [12, 6, 3], room: { roof: shed }, settings: { type: 'lowProfile' } },
      '! lowProfile 3 3,6',
    ],
  ])('%s with %o', (code, change, expected) => {
    const found = remarks(design({ ...chilled, ...change })).find((one) => one.includes(code));
    expect(found).toBe(expected);
  });
});

it('hands the designed coolers back to the heat balance', () => {
  // Defrost by room air is handed over as disabled with 0 kW, but keeps its cycles and minutes.
  expect(balanceFromCoolers(design(chilled))).toEqual({
    fans: { method: 'detailed', percent: 10, count: 2, powerKwEach: 0.293 },
    defrost: { enabled: false, heaterKw: 0, cyclesPerDay: 4, minutesPerCycle: 30, fractionToRoom: 0 },
  });
  // 0.8 kW of heaters per kW: 28.8 kW for 36 kW.
  expect(balanceFromCoolers(design(frozenStore)).defrost).toEqual({
    enabled: true,
    heaterKw: 28.8,
    cyclesPerDay: 4,
    minutesPerCycle: 25,
    fractionToRoom: 0.4,
  });
});
