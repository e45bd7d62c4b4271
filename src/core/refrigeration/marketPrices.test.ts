/*
 * Checks how shop listings and the firm's own purchases become a price for a compressor, a digital
 * scroll controller or a frequency converter. Small hand-made families go through fitFamily first,
 * since compressorMarketPrice and purchaseFactor both build on its levelled prices. Later cases
 * spread MARKET and replace some of its fields, so the date and shops stay real while the sums can
 * be done by hand. Cases that use MARKET itself pin figures that move when the market data change.
 */
import { describe, expect, it } from 'vitest';
import { MARKET, type MarketData, type MarketFamily } from '../data/compressors/market.ts';
import {
  compressorMarketPrice,
  digitalController,
  digitalPrice,
  purchaseFactor,
  VFD_PRICE_LINE,
  vfdPrice,
} from './marketPrices.ts';
import { fitFamily } from './priceFit.ts';
import { findCompressor } from './unit/compressors.ts';

/**
 * Brand and series have to match the catalogue entries, because a family covers a compressor only
 * when both agree. With priceByArchive absent, the family may be used for pricing.
 */
const family = (prices: MarketFamily['prices']): MarketFamily => ({
  id: 'f',
  title: 'Bitzer ECOLINE',
  brand: 'Bitzer',
  series: ['ECOLINE'],
  size: 'объёму всасывания',
  prices,
});

describe('one price for each model', () => {
  it('brings dear and cheap shops to one level', () => {
    // b has most models and is twice as dear as a; c sells in euros at a's prices.
    const fit = fitFamily(
      family({ M1: { a: [100, 100], b: [200], c: [1] }, M2: { a: [280, 320], b: [600] }, M3: { b: [800] } }),
      { c: { name: 'c', url: '', rubPerEur: 100 } },
    );
    // Shop a asks 100/200 and 300/600 of b's prices, so its level is 0.5; the median of 0.5, 1 and
    // 0.5 is the typical level. M3, listed by b alone, therefore comes to 800 × 0.5 = 400.
    expect(fit).toMatchObject({ ref: 'b', levels: { a: 0.5, b: 1, c: 0.5 }, typical: 0.5 });
    // The repeated 100 of shop a counts once, so M1 has three listings, while 280 and 320 count as
    // two.
    expect([...fit.models]).toEqual([
      ['M1', { market: 100, stores: ['a', 'b', 'c'], listings: 3 }],
      ['M2', { market: 300, stores: ['a', 'b'], listings: 3 }],
      ['M3', { market: 400, stores: ['b'], listings: 1 }],
    ]);
  });

  it('drops a listing far from the others, not one at twice their price', () => {
    // M1 and M2 hold b's median level at 1 whatever M3 costs there, so the odd price shows up as
    // an error of the listing and not of the shop.
    const prices = (ofB: number) => ({
      M1: { a: [100], b: [100], c: [100] },
      M2: { a: [100], b: [100], c: [100] },
      M3: { a: [100], b: [ofB], c: [100] },
    });
    expect(fitFamily(family(prices(200))).dropped).toEqual([]);
    const fit = fitFamily(family(prices(201)));
    expect(fit.dropped).toEqual([{ model: 'M3', store: 'b', ratio: 2.01 }]);
    expect(fit.models.get('M3')).toEqual({ market: 100, stores: ['a', 'c'], listings: 2 });
  });

  it('leaves out shops that nothing connects to the rest', () => {
    // Shop a has more models and becomes the reference. Shop b shares none with it, gets no level,
    // and M3 stays without an estimate.
    const fit = fitFamily(family({ M1: { a: [100] }, M2: { a: [200] }, M3: { b: [300] } }));
    expect([...fit.models.keys()]).toEqual(['M1', 'M2']);
    expect(fitFamily(family({}))).toMatchObject({ typical: 1, dropped: [], levels: {} });
  });
});

describe('the price of a compressor', () => {
  const price = (brand: string, model: string, market?: MarketData) =>
    compressorMarketPrice(findCompressor(brand, model), market);

  it('comes from the shops where they have it', () => {
    expect(price('Copeland', 'ZB45KQE')).toMatchObject({
      market: 86_300,
      cost: 69_903,
      basis: 'stores',
      stores: 3,
      note: expect.stringMatching(
        /^по интернет-магазинам: ZB45KQE — 86.300 ₽ за шт\. \(медиана 3 магазинов на 04\.12\.2026\) × 0,81 — закупка к ценам магазинов \(медиана 11 закупок Dorin и Copeland 2025–2026 г\.\)$/,
      ),
    });
    expect(price('Bitzer', '4FES-5Y')).toBeUndefined(); // one priced model has no neighbours
    expect(price('Dorin', 'H1002CC')).toBeUndefined(); // its family is priced by the archive
    expect(price('RDL', 'RSH4H-15.2LP')).toBeUndefined();
    expect(compressorMarketPrice(undefined)).toBeUndefined();
  });

  it('else from its neighbours by size', () => {
    // 18.1 m³/h at 100 000 ₽, 41.3 m³/h at 200 000 ₽, two motors each.
    const prices = Object.fromEntries(
      Object.entries({ '4FES-3Y': 1e5, '4FES-5Y': 1e5, '4TES-9Y': 2e5, '4TES-12Y': 2e5 }).map(
        ([model, rub]) => [model, { a: [rub] }],
      ),
    );
    // Only the families change; a market other than MARKET also has its purchase factor worked out
    // afresh.
    const market = { ...MARKET, families: [family(prices)] };
    const slope = Math.log(2) / Math.log(41.3 / 18.1);
    // Prices follow a straight line in logarithms: with a slope of about 0.84, 32.5 m³/h gives
    // roughly 163 500 ₽. The 221 m³/h model lies past the last group and continues the same line,
    // as two groups define the overall trend too.
    const at = (size: number) => Math.round(1e5 * (size / 18.1) ** slope);
    expect(price('Bitzer', '4CES-6Y', market)).toMatchObject({
      market: at(32.5),
      basis: 'neighbours',
      stores: 0,
      note: expect.stringContaining('(между 4FES-3Y, 4FES-5Y и 4TES-9Y, 4TES-12Y; 04.12.2026) × 0,81'),
    });
    expect(price('Bitzer', '8FE-70Y', market)).toMatchObject({
      market: at(221),
      note: expect.stringContaining('(от 4TES-9Y, 4TES-12Y по наклону ряда (цена ∝ размер^0,84); '),
    });
    expect(price('Bitzer', '4FES-5Y', market)!.note).toContain('один магазин, a, приведён');
  });
});

it('learns from purchases of this year and the last', () => {
  const buy = { brand: 'Bitzer', model: '4DES-7Y', year: 2026, project: '2026-001' };
  // The order of items matters: digitalController takes the first plain row of the same model and
  // project, here 800 ₽.
  const market: MarketData = {
    ...MARKET,
    families: [family({ '4DES-7Y': { a: [1000] } })],
    digitalPairs: { about: '', pairs: [{ store: 's', zb: 'a', zbRub: 100, zbd: 'b', zbdRub: 150 }] },
    purchases: {
      about: '',
      items: [
        { ...buy, rub: 800 },
        { ...buy, rub: 600, year: 2025 },
        { ...buy, rub: 1350, digital: 'D' }, // 0.9 of 1500
        { ...buy, rub: 100, year: 2024 },
        { ...buy, rub: 2000, digital: 'D', controller: true },
        { ...buy, rub: 100, model: 'unknown' },
      ],
    },
  };
  expect(digitalPrice(market)).toEqual({ k: 1.5, n: 1, stores: ['s'], low: 1.5, high: 1.5 });
  // The ratios are 0.8, 0.6 and 1350 / 1500 = 0.9. The row with a controller is left out, as its
  // price covers more than the compressor.
  expect(purchaseFactor(market)).toMatchObject({ k: 0.8, n: 3, low: 0.6, high: 0.9, years: [2025, 2026] });
  // 2000 less 800 × 1.5.
  expect(digitalController(market)).toMatchObject({
    rub: 800,
    note: expect.stringMatching(
      /^контроллер цифрового 800 ₽ — по расчёту 2026-001: D с контроллером 2.000 ₽ − 4DES-7Y 800 ₽ × 1,5$/,
    ),
  });
});

it('has a stated factor where the market has no rows', () => {
  expect(digitalPrice(MARKET).k).toBe(1.32);
  expect(purchaseFactor(MARKET)).toMatchObject({ k: 0.81, n: 11 });
  expect(digitalController(MARKET).note).toMatch(
    /^контроллер цифрового 54.800 ₽ — по расчёту прошлого проекта$/,
  );
});

// 24 A and 25 A sit on either side of a step in the converter sizes. The price is the line rounded
// to hundreds: 15 100 + 2780 × 11 = 45 680, so 45 700.
it.each([
  [20, 11, 45_700, ' ≥ 20 А'],
  [24, 11, 45_700, ' ≥ 24 А'],
  [25, 15, 56_800, ' ≥ 25 А'],
  [250, 110, 320_900, ' — меньше требуемых 250 А, больше ряда нет: уточнить'],
])('a frequency converter for %i A: %i kW, %i ₽', (requiredA, kw, rub, tail) => {
  expect(VFD_PRICE_LINE).toEqual({ a: 15_100, b: 2780, n: 9 });
  const price = vfdPrice(requiredA);
  expect(price).toMatchObject({ kw, rub });
  expect(price.note).toContain(`${tail}): розница ЧП`);
});
