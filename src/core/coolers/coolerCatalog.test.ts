/*
 * Checks the cooler catalogue from its raw data up to the figures a room reads from it. First the
 * data of each maker must pass catalogueFaults, and spoiled copies must be refused with the right
 * message. Then come the lookup by name, the capacity at a room's temperature and temperature
 * difference, and the DEKNA factors behind part of those capacities. The expected numbers are tied
 * to the shipped data, so a change of a rating or factor can require new numbers here.
 */
import { describe, expect, it } from 'vitest';
import {
  type CoolerCatalogue,
  type CoolerModel,
  catalogueFaults,
  type DeknaCatalogue,
} from '../data/coolerModels.ts';
import { DEKNA_CATALOG } from '../data/dekna/catalog.ts';
import {
  COOLER_BRANDS,
  COOLERS,
  capacityW,
  coolerBrand,
  deknaK,
  findModel,
  isModelPoint,
  nearestScRegime,
  points,
  scRegimeAt,
} from './coolerCatalog.ts';

const BRANDS = COOLER_BRANDS.map((brand) => brand.name);

/** A pack as it would arrive: a copy of the shipped catalogue with one thing changed. */
function pack(change: (catalogue: DeknaCatalogue) => void): DeknaCatalogue {
  // The copy must be deep: the changes below reach into nested models and factors, and a shallow
  // copy would spoil the shared catalogue for the tests that follow.
  const copy = structuredClone(DEKNA_CATALOG);
  change(copy);
  return copy;
}

describe('catalogue data', () => {
  it('is in order for every maker', () => {
    for (const { name, source } of COOLER_BRANDS) {
      const models = COOLERS.filter((model) => model.brand === name);
      expect(catalogueFaults({ source, models })).toEqual([]);
    }
    expect(catalogueFaults(DEKNA_CATALOG)).toEqual([]);
    // Rooms keep their choice by the name alone.
    expect(new Set(COOLERS.map((model) => model.model)).size).toBe(COOLERS.length);
    // The loop above picks models by the listed makers, so a model of an unlisted maker would slip
    // past it unseen.
    expect(COOLERS.every((model) => BRANDS.includes(model.brand))).toBe(true);
  });

  // Each row pairs the expected message with the one change that causes it. The messages name
  // BS-130/10A5 because it is the first model of the catalogue; reordering the models breaks these
  // rows.
  it.each<[string, (catalogue: DeknaCatalogue) => void]>([
    ['BS-130/10A5: a rating', (c) => Object.assign(c.models[0]!, { qSc2W: 0 })],
    ['BS-130/10A5: a figure or null', (c) => Object.assign(c.models[0]!, { throwM: 'far' })],
    ['BS-130/10A5: kind', (c) => Object.assign(c.models[0]!, { kind: 'round' })],
    ['BS-130/10A5: known regimes', (c) => Object.assign(c.models[0]!, { qScW: { SC2: 2300, SC9: 1 } })],
    ['two models share a name', (c) => c.models.push(c.models[0]!)],
    ['R404A: a factor is missing at -18 °C', (c) => Object.assign(c.k.R404A!['-18']!, { 8: null })],
    ['R22: other regimes than R404A', (c) => delete c.k.R22!['5']],
    ['no factors for R404A', (c) => delete c.k.R404A],
  ])('refuses a pack: %s', (fault, change) => {
    // A change may cause further faults as well; the test asks just for the named one.
    expect(catalogueFaults(pack(change))).toContain(fault);
  });

  // A parsed file can have any shape whatever its declared type says. The check must answer with
  // faults here, since an exception would leave the caller without a message.
  it('refuses what is no catalogue at all without failing', () => {
    for (const text of [
      '{}',
      '{"models":{}}',
      '{"models":[null],"k":null}',
      '{"models":[{}],"k":{"R404A":{"0":null}}}',
    ]) {
      expect(catalogueFaults(JSON.parse(text) as CoolerCatalogue)).not.toEqual([]);
    }
  });
});

describe('findModel', () => {
  it('wants the exact name and, when given, the maker', () => {
    expect(findModel('F27HC 25-4', 'LU-VE')?.brand).toBe('LU-VE');
    expect(findModel('F27HC 25-4')?.brand).toBe('LU-VE');
    expect(findModel('F27HC 25-4', 'DEKNA')).toBeUndefined();
    expect(findModel('f27hc 25-4')).toBeUndefined();
    expect(findModel()).toBeUndefined();
  });

  // An unknown maker and a missing one both end at DEKNA, so callers always get a brand.
  it('falls back on the first maker', () => {
    expect([coolerBrand('Gemak').name, coolerBrand('Frostwerk').name, coolerBrand().name]).toEqual([
      'Gemak',
      'DEKNA',
      'DEKNA',
    ]);
  });
});

describe('capacity at the regime of a room', () => {
  // Here `stated` is what isModelPoint answers: whether the figure is the maker's own at this
  // regime. The F35HC 73-4 rows show how narrow a point is: 9.96 K still reads the stated 5400 W,
  // while 9.95 K is calculated from the other rating and gives slightly more, 5407.61 W.
  it.each([
    // Catalogue points, also a hair beside them.
    { name: 'SBE-62-140', t: -18.04, dt: 7.04, watts: 3000, stated: true },
    { name: 'F35HC 73-4', t: 2.5, dt: 9.96, watts: 5400, stated: true },
    { name: 'EA-530AC10-C01', t: -25, dt: 6, watts: 5232, stated: true },
    { name: '10 GNE 40.1.4 S', t: -18, dt: 7, watts: 2510, stated: true },
    // Between and beyond the points.
    { name: 'SBE-62-140', t: -12, dt: 7.5, watts: 3326.6, stated: false },
    { name: 'EA-530AC10-C01', t: 0, dt: 8, watts: 8258.72, stated: false },
    { name: '10 GNE 40.1.4 S', t: -30, dt: 5, watts: 1691.67, stated: false },
    { name: '10 GNE 40.1.4 S', t: 12, dt: 10, watts: 4950, stated: false },
    // The second rating of LU-VE counts at its own regime only.
    { name: 'F35HC 73-4', t: 2.5, dt: 9.95, watts: 5407.61, stated: false },
    { name: 'F35HC 73-4', t: -10, dt: 7, watts: 3330.92, stated: false },
    // DEKNA: nominal capacity by the maker's factor.
    { name: 'BS-130/10A5', t: -18, dt: 7, watts: 1839.91, stated: true },
    { name: 'BS-130/10A5', t: -19, dt: 7, watts: 1825.38, stated: false },
    // Estimated rows are rated alike, but no figure of theirs is the maker's.
    { name: 'BS-230/20A5', t: 0, dt: 8, watts: findModel('BS-230/20A5')!.qSc2W!, stated: false },
    { name: 'F27HC 36-4', t: 0, dt: 8, watts: findModel('F27HC 36-4')!.qSc2W!, stated: false },
  ])('$name at $t °C and $dt K: $watts W, stated $stated', ({ name, t, dt, watts, stated }) => {
    const model = findModel(name)!;
    expect(capacityW(model, t, dt)).toBeCloseTo(watts, 2);
    expect(isModelPoint(model, t, dt)).toBe(stated);
  });

  // Null and 0 both mean no rating. The capacity must then be a plain 0, not NaN from a
  // calculation without points.
  it('is nothing for a model without any rating', () => {
    const unrated: CoolerModel = { ...findModel('F35HC 73-4')!, qSc2W: null, qTc25Dt10W: 0 };
    expect(points(unrated)).toEqual([]);
    expect(capacityW(unrated, 0, 8)).toBe(0);
  });
});

describe('DEKNA factors', () => {
  // A point can be exact and still be interpolated. From 0 to −2.5 °C the factor falls by
  // 0.009745, or 0.003898 a degree, so at −0.03 °C it is 1 − 0.00011694 = 0.99988306. The name
  // 'constructor' guards the lookup: each plain object inherits a member of that name, which must
  // not pass for a table of factors.
  it.each([
    { refrigerant: undefined, t: 0, dt: 8, k: 1, exact: true },
    { refrigerant: 'R507A', t: 0, dt: 7.2, k: 1.03001, exact: true },
    { refrigerant: 'R404A', t: 0, dt: 8.0000005, k: 1, exact: true },
    // Another refrigerant reads R404A.
    { refrigerant: 'R448A', t: -18, dt: 8, k: 0.90909, exact: false },
    { refrigerant: 'constructor', t: 0, dt: 8, k: 1, exact: false },
    // R134a has no factors at −20 °C: both neighbours come from R404A.
    { refrigerant: 'R134a', t: -18, dt: 8, k: 1.0727, exact: true },
    { refrigerant: 'R134a', t: -19.96, dt: 8, k: 0.901044, exact: false },
    // Temperatures between two rows; a hair beside a row still counts as the row.
    { refrigerant: 'R404A', t: -2.5, dt: 8, k: 0.990255, exact: false },
    { refrigerant: 'R404A', t: -0.03, dt: 8, k: 0.99988306, exact: true },
    // Beyond the table.
    { refrigerant: 'R404A', t: 15, dt: 8, k: 1.17649, exact: false },
    { refrigerant: 'R404A', t: -40, dt: 8, k: 0.86951, exact: false },
    { refrigerant: 'R404A', t: 0, dt: 12, k: 1.500108, exact: false },
    { refrigerant: 'R404A', t: -18, dt: 3.5, k: 0.3995425, exact: false },
  ])('$refrigerant at $t °C and $dt K: $k, exact $exact', ({ refrigerant, t, dt, k, exact }) => {
    const factor = deknaK(t, dt, refrigerant);
    expect(factor.k).toBeCloseTo(k, 6);
    expect(factor.exact).toBe(exact);
  });
});

// Humidity is part of an exact match, so 90 % instead of 85 % leaves no regime. The nearest one
// goes by temperature alone: −21.5 °C is halfway between −18 and −25, and −29.5 °C between −25 and
// −34, so these rows fix that a tie goes to the warmer regime.
it('names the standard regime of a room, and the nearest one', () => {
  expect(scRegimeAt(0, 8, 85)?.id).toBe('SC2');
  expect(scRegimeAt(0, 8, 90)).toBeUndefined();
  expect([-21.5, -29.5, 40].map((t) => nearestScRegime(t).id)).toEqual(['SC3', 'SC4', 'SC1']);
});
