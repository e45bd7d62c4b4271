import { expect, it } from 'vitest';
import { PRICES, proposalObjects, twoFreezers } from '../../../../tools/objects/proposalObjects.ts';
import { DEFAULT_COST_SETTINGS, type Estimate, type PricedLine, priceEstimate } from '../../estimate/cost.ts';
import { workOf } from '../../estimate/works.ts';
import { workingChambers } from '../../placement/coolerLoads.ts';
import { syncLinks } from '../../plan/links.ts';
import { estimateOf, kpBlocksOf } from '../../project/derived.ts';
import type { Chamber, EstimateGroup } from '../../records.ts';
import { DEFAULT_KP } from '../kpDefaults.ts';
import { priceParts } from './coverPrice.ts';
import { kpPriceBlocks } from './priceBlocks.ts';
import { blockHeading, saleOf } from './priceRows.ts';
import { kpChamberRecords } from './rooms.ts';
import { specificationOf } from './specification.ts';

function recordsOf(rooms: readonly Chamber[]) {
  return kpChamberRecords(workingChambers(syncLinks(rooms), undefined));
}

function line(key: string, sale: number, rest: Partial<PricedLine> = {}): PricedLine {
  const group: EstimateGroup = key.startsWith('eq') ? 'equipment' : 'panels';
  const common = { matchKey: key, title: key, spec: '', qty: 1, unit: 'шт', cost: sale };
  return { key, ...common, group, source: 'manual', sale, ...rest };
}

function estimateWith(lines: PricedLine[], works: Estimate['works']): Estimate {
  return { ...priceEstimate([], {}, PRICES.book, DEFAULT_COST_SETTINGS), lines, works };
}

/** Two equal freezers, priced with these lines and works. */
function blocksWith(lines: PricedLine[], works: Estimate['works'], vatFactor = 1) {
  return kpPriceBlocks({ res: estimateWith(lines, works) }, recordsOf(twoFreezers()), vatFactor);
}

it('puts every line and work beside what it belongs to', () => {
  const blocks = blocksWith(
    [
      line('eq|Камера 1|1', 500_000, { title: 'Агрегат (компрессор)' }),
      line('eq|Камера 1|11', 120_000),
      line('eq|Камера 1|10', 30_000),
      line('eq|Камера 1|18', 20_000, { group: 'materials' }),
      line('eq|Камера 1|4', 0, { source: 'included' }),
      line('eq|Камера 2|1', 300_000),
      line('panel|Стеновая|PIR|100', 200_000),
      line('panel|acc', 24_000),
    ],
    [
      workOf('panels', 'Монтаж панелей', 40_000, ''),
      workOf('startUp', 'Пусконаладка', 95_000, ''),
      workOf('delivery', 'Накладные расходы', 60_000, ''),
      workOf('extra', 'Монтаж панелей', 5000, ''),
    ],
  );
  expect(blocks.map(({ kind, sale }) => [kind, sale])).toEqual([
    ['cold', 735_000],
    ['cold', 330_000],
    ['envelope', 264_000],
    ['delivery', 60_000],
    ['extra', 5000],
  ]);
  expect(blocks[0]!.rows.map(({ sale }) => sale)).toEqual([500_000, 120_000, 30_000, 20_000, 65_000]);
  expect(blocks[3]!.rows).toEqual([]);
});

it('tells doors of one title apart by their openings', () => {
  const door = (key: string, spec: string, title = 'Дверь') =>
    line(key, 1000, { group: 'doors', title, spec });
  const doors = [
    door('a', 'проём 2×2,5 м; ПЭН 360 Вт'),
    door('b', 'проём 3×3 м'),
    door('c', 'проём 1×2 м', 'Ворота'),
  ];
  const [block] = blocksWith(doors, []);
  expect(block!.rows.map(({ note }) => note)).toEqual(['проём 2×2,5 м', 'проём 3×3 м', undefined]);
  const [group] = specificationOf(estimateWith(doors, []), 1).groups;
  expect(group!.rows.map(({ title }) => title)).toEqual([
    'Дверь, проём 2×2,5 м',
    'Дверь, проём 3×3 м',
    'Ворота',
  ]);
});

it('names no panels where only doors are sold', () => {
  const blocks = blocksWith([line('door|a', 1000, { group: 'doors' }), line('eq|Камера 1|1', 5000)], []);
  expect(blocks.map(blockHeading)).toContain('Ограждения: двери');
  expect(priceParts(blocks, 1).map(({ title }) => title)).toContain('Ограждения: двери, монтаж');
});

it('keeps the installation among the other works where no equipment is sold', () => {
  const [block] = blocksWith([], [workOf('startUp', 'Пусконаладка', 95_000, '')]);
  expect(block).toMatchObject({ kind: 'other', sale: 95_000 });
});

it.each([
  { what: 'equal routes', metres: [12, 12.02], qty: '2 × 12,0 м' },
  { what: 'unequal routes', metres: [12.5, 14], qty: '26,5 м' },
])('sells equal systems as one block: $what', ({ metres, qty }) => {
  const lines = ['Камера 1', 'Камера 2'].flatMap((room, i) => [
    line(`eq|${room}|1`, 100_000, { source: 'none', title: 'Агрегат (компрессор, ресивер)' }),
    line(`eq|${room}|18`, 20_000, { group: 'materials', title: 'Трасса', qty: metres[i]!, unit: 'м трассы' }),
  ]);
  const [block, ...more] = blocksWith(lines, [], 1.2);
  expect(more).toEqual([]);
  expect(block).toMatchObject({ title: 'Холодоснабжение: камеры 1 и 2', sale: 240_000 });
  expect(block!.note).toMatch(
    /^2 одинаковые системы, по одной на камеру: −18 °C, \d+,\d кВт; в среднем 144\s000 ₽ за камеру$/,
  );
  const [unit, route] = block!.rows;
  expect(unit).toMatchObject({ title: 'Агрегат, R507A', qty: '2 шт', noPrice: true });
  expect(unit!.note).toMatch(/; в составе: компрессор, ресивер$/);
  expect(route).toMatchObject({
    title: 'Трассы к воздухоохладителям с ответвлениями: медь в изоляции, крепёж',
    qty,
  });
});

it('sells no fitting as included that has no price', () => {
  const unpriced = line('eq|Камера 1|16', 0, { source: 'none', title: 'Узел оттайки' });
  const [block] = blocksWith([line('eq|Камера 1|10', 30_000, { title: 'ТРВ' }), unpriced], []);
  expect(block!.rows).toMatchObject([
    { title: 'Автоматика и арматура', note: 'ТРВ', sale: 30_000 },
    { title: 'Узел оттайки', qty: '1 шт', noPrice: true },
  ]);
});

it('never joins systems with different compressors', () => {
  const [first, second] = twoFreezers();
  const compressor = { brand: 'Bitzer', model: '4FES-5Y' };
  second!.input.equipment = { ...second!.input.equipment, compressor };
  const object = { ...proposalObjects()['две одинаковые']!, chambers: [first!, second!] };
  const titles = kpBlocksOf(object, PRICES).map(({ title }) => title);
  expect(titles.slice(0, 2)).toEqual(['Холодоснабжение: камера 1', 'Холодоснабжение: камера 2']);
});

it('adds up to the price of the object with the lines that the engineer has added', () => {
  const extra = [
    { id: '1', title: 'Обучение', qty: 2, unit: 'чел.', price: 5000 },
    { id: '2', title: 'Мойка', qty: 1, unit: 'шт', price: 7000, option: true },
  ];
  const cost = { settings: DEFAULT_COST_SETTINGS, choices: {}, kp: { ...DEFAULT_KP, extra } };
  const project = { ...proposalObjects()['пять разных и агрегатная']!, cost };
  const blocks = kpBlocksOf(project, PRICES);
  expect(blocks.at(-1)).toMatchObject({ title: 'Дополнительно', sale: 10_000 });
  expect(saleOf(blocks)).toBeCloseTo(estimateOf(project, PRICES).res.saleNet, 4);
});
