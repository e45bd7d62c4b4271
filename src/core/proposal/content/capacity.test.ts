// How the proposal explains the refrigerating capacity.
import { expect, it } from 'vitest';
import { PRICES, potatoes, project, proposalObjects } from '../../../../tools/objects/proposalObjects.ts';
import { kpModelOf } from '../../project/derived.ts';
import type { ChamberInput } from '../../records.ts';
import { DEFAULT_OPERATIONS } from '../../room/defaults.ts';

/**
 * Builds the proposal model of a single potato store. The callback has to change the input in
 * place, before the project is put together: whatever it returns is ignored.
 */
function modelWith(change: (input: ChamberInput) => void = () => {}) {
  const store = potatoes();
  change(store.input);
  return kpModelOf(project('', [store]), PRICES);
}

// The potato store with nothing changed is the reference case: the daily balance decides its
// capacity. It is the only room, so index 0 of `kw` and `sums` is its one group.
it('names the capacity, what decides it and what moves it most', () => {
  const { decisions, driver, balanceTable } = modelWith();
  expect(decisions[0]).toMatchObject({ title: 'Мощность: по суточному балансу', val: '9,4 кВт' });
  expect(driver).toBe(
    'Из ваших данных на мощность холода сильнее всего влияет температура поступающего продукта. Продукт с +17 °C вместо +12 °C: камере нужно 11,4 кВт вместо 9,4.',
  );
  const { rows, sums, formula } = balanceTable!;
  // Whoever adds up the printed hundredths gets the printed sum.
  expect(rows.reduce((sum, { kw }) => sum + Math.round(kw[0]! * 100) / 100, 0)).toBeCloseTo(sums[0]!, 2);
  // Precision 0 accepts a sum less than 0.5 away from 100.
  expect(rows.reduce((sum, { share }) => sum + share, 0)).toBeCloseTo(100, 0);
  // 6,39 kW · 1,1 · 24 / 18
  expect(formula[0]).toEqual({ f: 'Суточный баланс: сумма × 1,10 × 24 / 18 ч', v: '9,4' });
});

// Each case changes what one title depends on and then reads only the first decision card. The
// titles lack the prefix that the assertion puts in front of them.
it.each<{ title: string; change: (input: ChamberInput) => void }>([
  {
    title: 'по часам приёмки, а не по среднему за сутки',
    // The operations are replaced as a whole, so all but the reception hours come from the
    // defaults and not from the store.
    change: (input) => {
      input.operations = { ...DEFAULT_OPERATIONS, productInflowHours: 6 };
    },
  },
  {
    title: 'по времени обработки партии, а не по среднему за сутки',
    change: (input) => {
      input.mode = 'cooling';
      input.products[0]!.processHours = 8;
    },
  },
  {
    title: 'по суточному балансу TBAL',
    change: (input) => {
      input.method = 'tbal';
    },
  },
])('takes the capacity $title', ({ title, change }) => {
  expect(modelWith(change).decisions[0]!.title).toBe(`Мощность: ${title}`);
});

// A reception of 12 h is compared with 8 h, and one of 6 h with 3 h. At 3 h no such row may
// appear: `find` then gives undefined, which equals the expected title.
it.each([
  { hours: 12, title: 'Приёмка за 8 ч вместо 12 ч' },
  { hours: 6, title: 'Приёмка за 3 ч вместо 6 ч' },
  { hours: 3, title: undefined },
])('asks for a shorter reception than $hours h', ({ hours, title }) => {
  const { sens } = modelWith((input) => {
    input.operations = { ...DEFAULT_OPERATIONS, productInflowHours: hours };
  });
  expect(sens!.rows.find(({ kind }) => kind === 'inflow')?.title).toBe(title);
});

// Goods come in at +10 °C and leave at −18 °C. The suggested precooling has to stop at 0 °C, since
// a lower temperature would mean that the freezing was done before arrival. The mass is in
// kilograms, so 400 reads as 0,4 т.
it('never has goods frozen elsewhere before they are frozen here', () => {
  const { sens } = modelWith((input) => {
    input.room.tRoom = -18;
    Object.assign(input.products[0]!, { tIn: 10, tOut: -18, mass: 400 });
  });
  const titles = sens!.rows.map(({ title }) => title);
  expect(titles).toContain('Продукт предохлаждён до 0 °C');
  expect(titles).toContain('Завоз 0,3 т в сутки вместо 0,4 т');
});

// With no products, an unknown region, a 90 mm layer and a door that nobody passes, both results
// must be undefined and not merely empty.
it('is silent where too little could change', () => {
  const { sens, driver } = modelWith((input) => {
    input.products = [];
    input.climate.region = 'Нигде';
    input.surfaces[0]!.layers[0]!.thicknessMm = 90;
    input.door.passesPerDay = 0;
  });
  expect([sens, driver]).toEqual([undefined, undefined]);
});

it('promises the time that the batch takes, not a shorter one that was entered', () => {
  const freezer = proposalObjects()['шоковая заморозка']!;
  // Copies the first chamber with only its first product, so that one entered time applies and the
  // freezer object itself stays as it was.
  const hoursWith = (processHours: number) => {
    const [chamber] = freezer.chambers;
    const products = [{ ...chamber!.input.products[0]!, processHours }];
    const chambers = [{ ...chamber!, input: { ...chamber!.input, products } }];
    const { key, inputs, cover, checks } = kpModelOf({ ...freezer, chambers }, PRICES);
    // Three separate parts of the proposal are joined into one text, so that the pattern finds the
    // promised time wherever it is stated.
    const texts = JSON.stringify([key[0]!.why, inputs, cover.gets]);
    // Without a match the result is null and the test breaks at `map`, so a proposal that promises
    // no time cannot pass unnoticed.
    const promised = texts
      .match(/(?:замораживается|до −18 °C) за [\d,]+ ч/g)!
      .map((text) => text.split(' за ')[1]);
    // Equal promises collapse into one entry. A length of 1 therefore means that all places found
    // name the same time.
    return {
      promised: [...new Set(promised)],
      slow: checks.bad.some((text) => text.includes('замерзает за')),
    };
  };
  // An entered 30 h is long enough and is promised as it stands. An entered 2 h is too short, so a
  // longer time is promised and the engineer is told.
  expect(hoursWith(30)).toEqual({ promised: ['30 ч'], slow: false });
  const { promised, slow } = hoursWith(2);
  expect([promised.length, slow]).toEqual([1, true]);
  // `parseFloat` stops at the decimal comma, so "12,3 ч" would read as 12, which is exact enough
  // for this bound.
  expect(Number.parseFloat(promised[0]!)).toBeGreaterThan(5);
});

it('promises the batches that a day has room for, and tells the engineer of the others', () => {
  const freezer = proposalObjects()['шоковая заморозка']!;
  const [chamber] = freezer.chambers;
  // Freezes in 12.3 h: two batches would take longer than a day.
  const products = [{ ...chamber!.input.products[0]!, mass: 400, processHours: 4, batchesPerDay: 6 }];
  const chambers = [{ ...chamber!, input: { ...chamber!.input, products } }];
  const { inputs, checks, cover } = kpModelOf({ ...freezer, chambers }, PRICES);
  expect(inputs[0]!.rows[0]!.v).toMatch(/ за 12,3 ч, 1 партия в сутки$/);
  expect(cover.lead).toMatch(/заморозка 0,4 т в сутки/);
  // Six batches of 400 kg were entered, 2,4 т a day, but only one of 0,4 т fits. The engineer has
  // to see both figures.
  expect(checks.bad[0]).toMatch(/ ч, в сутки 1 партия \(0,4 т\) вместо 6 \(2,4 т\)\.$/);
});

it('tells the engineer of a mass that the first page names and the room has no space for', () => {
  // Looks for the fault that names the 40 000 kg. `\s` also matches a no-break space between the
  // digit groups, and undefined means that no such fault was found.
  const massIn = (length: number) =>
    modelWith((input) => Object.assign(input.room, { length })).checks.bad.find((text) =>
      /40\s000 кг/.test(text),
    );
  expect(massIn(9)).toBeUndefined();
  expect(massIn(2)).toContain('48 м³');
});
