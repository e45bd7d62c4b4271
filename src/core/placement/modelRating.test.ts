import { describe, expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { COOLERS, findModel } from '../coolers/coolerCatalog.ts';
import { balanceFromCoolers, designCoolers, modelDefrostKw, modelFanKw } from '../coolers/design.ts';
import type { CoolerModel } from '../data/coolerModels.ts';
import { calculate } from '../loads/calculate.ts';
import { syncLinks } from '../plan/links.ts';
import type { EquipmentInput } from '../records.ts';
import { productLoad } from '../room/defaultInput.ts';
import { modelBalanceEffect, withCoolerLoads, workingChambers } from './coolerLoads.ts';
import { coolerNeedFn, groupCoolerModels, type RatingQuery, rateCoolerModel } from './modelRating.ts';
import { roomSystems } from './roomSystems.ts';

/** Rated by its maker at 0 °C and 8 K with this capacity. */
function model(watts: number, changes: Partial<CoolerModel> = {}): CoolerModel {
  const sample = findModel('SBE-66-250L')!;
  return { ...sample, tcMinC: null, throwM: null, speed: null, qScW: { SC2: watts }, ...changes };
}

const query: RatingQuery = {
  brand: 'Sarbuz',
  kind: 'cubic',
  tRoom: 0,
  dt1: 8,
  qEachW: 5000,
  rangePct: 20,
  quiet: false,
  count: 1,
};

describe('a model', () => {
  it.each([
    { watts: 5020 },
    { watts: 4975 },
    { watts: 4970, why: 'мала: -1 %' },
    { watts: 6000 },
    { watts: 6060, why: 'велика: +21 %' },
    // Half of the unit's 10 kW each, whatever the balance asks for.
    { watts: 4900, needW: 4000, unitW: 10_000, count: 2, why: 'слабее агрегата: -2 %' },
    { watts: 4975, needW: 4000, unitW: 10_000, count: 2 },
    { watts: 5500, needW: 6000, unitW: 10_000, count: 2, why: 'мала: -8 %' },
  ])('of $watts W against a need of 5 kW: $why', ({ watts, why, needW, ...changes }) => {
    const own = needW === undefined ? {} : { needW: () => needW };
    const rating = rateCoolerModel(model(watts), { ...query, ...changes, ...own });
    expect(rating.why).toEqual(why ? [why] : []);
    expect(rating.small).toBe(!!why && !why.startsWith('велика'));
    expect(rating.calculated).toBe(false);
  });

  it.each([
    { has: { tcMinC: 1 }, why: 'для камер от 1 °C' },
    { has: { tcMinC: 0 } },
    { has: { finMm: 6.5 }, asked: { finMm: 7 }, why: 'шаг ламелей 6,5 мм < 7' },
    { has: { finMm: 6.99 }, asked: { finMm: 7 } },
    { has: { throwM: 12.5 }, asked: { throwM: 14 }, why: 'продув 12,5 м < 14' },
    { has: { throwM: 0 }, asked: { throwM: 14 } },
    { has: { throwM: null }, asked: { throwM: 14 } },
    { has: { speed: 'S' }, asked: { quiet: true }, why: 'нужна малая скорость (L)' },
    { has: { speed: 'L' }, asked: { quiet: true } },
    { has: { speed: 'L' }, why: 'малая скорость вентиляторов (L)' },
    { has: { speed: 'S' } },
    { has: {}, asked: { quiet: true } },
  ] as { has: Partial<CoolerModel>; asked?: Partial<RatingQuery>; why?: string }[])(
    'with $has where $asked is asked for: $why',
    ({ has, asked, why }) => {
      expect(rateCoolerModel(model(5000, has), { ...query, ...asked }).why).toEqual(why ? [why] : []);
    },
  );
});

describe('the models of a maker', () => {
  const all = COOLERS.filter(({ brand, kind }) => brand === 'Sarbuz' && kind === 'cubic').length;

  it('are split into those that fit and the others, by capacity', () => {
    const { fit, nearest, others, total } = groupCoolerModels(query);
    expect([fit.length + others.length, total, nearest]).toEqual([all, all, undefined]);
    expect(fit.length).toBeGreaterThan(1);
    for (const list of [fit, others]) {
      const capacities = list.map(({ capW }) => capW);
      expect(capacities).toEqual([...capacities].sort((a, b) => a - b));
    }
    expect(fit.every(({ capW }) => capW >= 4975 && capW <= 6000)).toBe(true);
  });

  it('offer the smallest that is only too large where none fits', () => {
    const { fit, nearest, others } = groupCoolerModels({ ...query, qEachW: 100, throwM: 10 });
    expect(fit).toEqual([]);
    expect(nearest!.why).toEqual([expect.stringMatching(/^велика/)]);
    // Smaller ones do not blow far enough.
    const smaller = others.filter(({ capW }) => capW < nearest!.capW);
    expect(smaller.length).toBeGreaterThan(0);
    expect(smaller.every(({ why }) => why.some((reason) => reason.startsWith('продув')))).toBe(true);
    expect(others).not.toContain(nearest);
  });

  it('are none where the maker has none of the kind', () => {
    expect(groupCoolerModels({ ...query, kind: 'floor' })).toEqual({ fit: [], others: [], total: 0 });
  });
});

describe('the need of a model', () => {
  const small = findModel('SBE-42-150L')!;
  const large = findModel('SBE-66-250L')!;

  function freezer(equipment: EquipmentInput, manual?: boolean) {
    const { input } = room('к', [0, 0], [12, 6, 4], { tRoom: -20, equipment });
    if (manual !== undefined) input.fans = { ...input.fans, manual };
    if (manual !== undefined) input.defrost = { ...input.defrost, manual };
    return { input, design: designCoolers(input, calculate(input), equipment.cooler, 2, 12) };
  }

  it('is what the balance says with the fans and heaters of that model', () => {
    const { input, design } = freezer({ cooler: { purpose: 'frozen' } }, false);
    const need = coolerNeedFn(input, design);
    for (const m of [small, large]) {
      const loads = balanceFromCoolers({
        ...design,
        fanKwEach: modelFanKw(m, design.r),
        defrostKwTotal: 2 * modelDefrostKw(m, design.r, design.qEach, -20),
      });
      expect(need(m)).toBeCloseTo((calculate(withCoolerLoads(input, loads)).q0 / 2) * 1000, 6);
    }
    expect(need(large)).toBeGreaterThan(need(small));
  });

  it('counts heaters that lift the day above the worst hour', () => {
    const apples = productLoad('tbal:Яблоки', { storedMass: 20_000, mass: 4000, tIn: 12, tOut: 0 });
    const store = room('к', [0, 0], [12, 6, 4], { tRoom: 0, products: [apples] });
    const working = workingChambers(syncLinks([store]), undefined);
    const { load, coolers } = roomSystems(working).get('к')!;
    expect([load.q0, coolers.count]).toEqual([load.peak, 1]);
    const m = findModel('BS-350/70A10')!;
    const withModel = modelBalanceEffect(working, 'к', m)!.q0;
    expect(withModel).toBeGreaterThan(1.3 * load.q0);
    expect(coolerNeedFn(working[0]!.input, coolers)(m) / 1000 / withModel).toBeCloseTo(1, 3);
  });

  it('is the same for all models while fans and defrost are set by hand', () => {
    const { input, design } = freezer({ cooler: { purpose: 'frozen' } }, true);
    const need = coolerNeedFn(input, design);
    expect([need(small), need(large)]).toEqual([design.qEach * 1000, design.qEach * 1000]);
  });
});
