import { expect, it } from 'vitest';
import { SAMPLE_BUILD, sampleObject } from '../../../tools/objects/sampleObject.ts';
import { newProjectCost } from '../project/file/projectFile.ts';
import { priceEstimate } from './cost.ts';
import { estimateTable } from './estimateTable.ts';
import { warehouseEstimate } from './warehouseEstimate.ts';

const plain = (text: string) => text.replace(/\s/g, ' ');
const numberIn = (text: string) => Number(text.replace(/[^\d-]/g, ''));

function sampleTable(hidden: string[] = []) {
  const cost = newProjectCost();
  cost.kp.hidden = hidden;
  const sources = { memory: {}, now: new Date('2026-12-31') };
  const book = { suppliers: [], items: [] };
  return estimateTable(warehouseEstimate(sampleObject(), cost, book, SAMPLE_BUILD, sources), cost);
}

it('shows cost, price and margin with VAT', () => {
  const cost = newProjectCost();
  const empty = priceEstimate([], {}, { suppliers: [], items: [] }, cost.settings);
  const res = {
    ...empty,
    costTotal: 3_349_262.23,
    saleNet: 4_254_288.05,
    vat: 935_943.37,
    marginPct: 21.273,
  };
  const stale = { changed: {}, gone: {}, amounts: {}, remarks: [] };
  const { cards } = estimateTable({ bom: [], choices: {}, otherSizes: {}, res, stale, remarks: [] }, cost);
  expect(cards.map(({ value, note }) => plain(`${value} (${note})`))).toEqual([
    '4 086 100 ₽ (закупка + работы, в т. ч. НДС 736 838 ₽)',
    '5 190 231 ₽ (в т. ч. НДС 22 % — 935 943 ₽)',
    '1 104 131 ₽ (21,3 % от цены)',
  ]);
});

it.each(['cost', 'sale'] as const)('gives the total to whoever adds up groups and works: %s', (column) => {
  const { groups, works, total } = sampleTable();
  const sum = (rows: readonly { cost: string; sale: string }[]) =>
    rows.reduce((so, row) => so + numberIn(row[column]), 0);
  expect(groups).toHaveLength(5);
  expect(sum([...groups, ...works.rows])).toBe(numberIn(total[column]));
  expect(sum(works.rows)).toBe(numberIn(works[column]));
});

it('lists what was taken out by the lines that there are', () => {
  const first = sampleTable().groups[0]!.rows[0]!;
  const { hidden, groups } = sampleTable([first.key, 'eq|gone|1']);
  expect(hidden).toEqual([{ key: first.key, title: first.title + first.chamber }]);
  expect(groups[0]!.rows.map(({ key }) => key)).not.toContain(first.key);
});

it('says which chosen articles are gone, and where an article is sold by another unit', () => {
  const articles = { gone: { supplier: 'А', sku: '0' }, cylinder: { supplier: 'А', sku: '1' } };
  const cylinder = {
    ...articles.cylinder,
    name: 'R507A',
    unit: 'баллон',
    price: 12_000,
    currency: 'RUB',
  } as const;
  const memory = { 'eq|Фильтр-осушитель': articles.gone, 'eq|Хладагент R507A': articles.cylinder };
  const rowsWith = (unit: string) => {
    const book = { suppliers: [], items: [{ ...cylinder, unit }] };
    const sources = { memory, now: new Date('2026-12-31') };
    const view = warehouseEstimate(sampleObject(), undefined, book, SAMPLE_BUILD, sources);
    const { remarks, groups } = estimateTable(view, undefined);
    const row = groups.flatMap(({ rows }) => rows).find(({ title }) => title === 'Хладагент R507A')!;
    return { remarks, remark: row.remark, price: plain(row.price) };
  };
  const { remarks, remark, price } = rowsWith('баллон');
  expect(remarks).toMatchObject([
    { code: 'articleGone', text: expect.stringMatching(/\(3 .*: Фильтр-осушитель — 0 \(А\)\. /) },
    { code: 'priceOfOtherUnit', text: expect.stringContaining('за «баллон», а считается за «кг»') },
  ]);
  expect([remark, price]).toEqual(['цена за «баллон», а не за «кг»', 'R507A · 1 · 14 640 ₽/баллон (А)']);
  // 12 000 / 10 × 1.22
  expect(rowsWith('баллон 10 кг')).toMatchObject({ remark: '', price: 'R507A · 1 · 1 464 ₽/кг (А)' });
});
