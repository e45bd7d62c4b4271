import { read, type WorkSheet, write } from '@e965/xlsx';
import { expect, it } from 'vitest';
import { PRICES, proposalObjects } from '../../../tools/objects/proposalObjects.ts';
import { estimateOf } from '../../core/project/derived.ts';
import { newProjectCost } from '../../core/project/file/projectFile.ts';
import type { KpExtraLine, KpState, ProjectState } from '../../core/records.ts';
import { kpWorkbook, kpXlsxFileName } from './kpWorkbook.ts';

function projectWith(object: string, kp: Partial<KpState> = {}): ProjectState {
  const cost = newProjectCost();
  return { ...proposalObjects()[object]!, cost: { ...cost, kp: { ...cost.kp, ...kp } } };
}

/** The sheets as a spreadsheet program opens them. */
function openSheets(project: ProjectState): Record<string, WorkSheet> {
  const workbook = kpWorkbook(project, PRICES, { name: 'Полюс', phone: '8 800 000-00-00' });
  return read(write(workbook, { bookType: 'xlsx', type: 'array' }), { cellNF: true }).Sheets;
}

function rowOf(sheet: WorkSheet, title: string | RegExp): number {
  const isIt = (value: unknown) => (typeof title === 'string' ? value === title : title.test(String(value)));
  const cell = Object.keys(sheet).find((name) => /^A\d/.test(name) && isIt(sheet[name].v));
  return Number(cell?.slice(1));
}

/** The value of a cell worked out anew; texts add nothing. */
function recalculated(sheet: WorkSheet, name: string): number {
  const { t, v, f } = sheet[name] ?? {};
  if (f === undefined) return t === 'n' ? v : 0;
  const plain = String(f)
    .replace(/SUM\(D(\d+):D(\d+)\)/g, (_, first, last) =>
      Array.from({ length: last - first + 1 }, (_, i) => `D${Number(first) + i}`).join('+'),
    )
    .replace(/D\d+/g, (other) => String(recalculated(sheet, other)));
  return Number(new Function(`return ${plain}`)());
}

const EXTRA: KpExtraLine[] = [
  { id: '1', title: '=СУММ(1)', qty: 2, unit: 'чел.', price: 5000 },
  { id: '2', title: 'Мойка', qty: 1, unit: 'шт', price: 7000, option: true },
  { id: '3', title: ' ', qty: 1, unit: 'шт', price: 9000 },
];

it.each([
  { vatIncl: true, total: /^Итого с НДС 22 %$/, block: 12_200 },
  { vatIncl: false, total: /^Итого с НДС 22 %$/, block: 10_000 },
])('adds up to the estimate when it is worked out anew, VAT shown: $vatIncl', ({ vatIncl, total, block }) => {
  const project = projectWith('пять разных и агрегатная', { extra: EXTRA, vatIncl });
  const { res } = estimateOf(project, PRICES);
  const sheet = openSheets(project).КП!;
  const row = rowOf(sheet, total);
  expect(sheet[`D${row}`].v).toBe(Math.round(res.saleGross));
  expect(Math.abs(recalculated(sheet, `D${row}`) - res.saleGross)).toBeLessThan(1);
  const vatRow = vatIncl ? row + 1 : row - 1;
  expect(Math.abs(recalculated(sheet, `D${vatRow}`) - res.vat)).toBeLessThan(1);
  expect(recalculated(sheet, `D${rowOf(sheet, 'Дополнительно')}`)).toBe(block);
  expect(sheet[`A${rowOf(sheet, '=СУММ(1)')}`]).toMatchObject({ t: 's', v: '=СУММ(1)' });
  expect(sheet[`B${rowOf(sheet, 'Опция: Мойка')}`].v).toBe('в итог не входит');
  expect(sheet[`D${rowOf(sheet, /^Доставка/)}`].f).toBeUndefined();
});

it('knows no VAT where the firm pays none', () => {
  const { cost, ...object } = projectWith('одна камера', { extra: [{ ...EXTRA[0]!, price: -5000 }] });
  const project = { ...object, cost: { ...cost!, settings: { ...cost!.settings, vatPct: 0 } } };
  const sheet = openSheets(project).КП!;
  const texts = Object.values(sheet).map(({ v }) => String(v));
  expect(texts.filter((text) => text.includes('НДС'))).toEqual([
    'Цена по системам, без НДС',
    'Сумма без НДС',
    'Итого без НДС',
  ]);
  const { saleGross } = estimateOf(project, PRICES).res;
  expect(Math.abs(recalculated(sheet, `D${rowOf(sheet, 'Итого без НДС')}`) - saleGross)).toBeLessThan(1);
});

it('holds neither cost nor margin', () => {
  const project = projectWith('одна камера');
  const { res } = estimateOf(project, PRICES);
  const inside = res.lines.filter(({ cost }) => cost > 0).map(({ cost }) => Math.round(cost));
  const secrets = new Set([...inside, Math.round(res.costTotal), Math.round(res.margin)]);
  for (const sheet of Object.values(openSheets(project))) {
    for (const { v } of Object.values(sheet)) expect(secrets).not.toContain(v);
  }
});

it('leaves a total of the other blocks where all extra lines are options', () => {
  const project = projectWith('одна камера', { extra: [EXTRA[1]!] });
  const sheet = openSheets(project).КП!;
  const row = rowOf(sheet, 'Дополнительно');
  expect(sheet[`D${row}`]).toMatchObject({ t: 'n', v: 0 });
  expect(sheet[`D${rowOf(sheet, /^Итого/)}`].f).toMatch(new RegExp(`\\+D${row}$`));
});

it('says when, for whom and on what terms', () => {
  const { КП: price, Условия: terms } = openSheets(
    projectWith('одна камера', { number: '12/7', warranty: 'я'.repeat(40_000) }),
  );
  const firstRows = ['A1', 'B2', 'B3', 'B4', 'B6'].map((name) => price![name]?.v);
  expect(firstRows).toEqual([
    'Коммерческое предложение № 12/7 от 15 января 2026',
    '29 января 2026',
    'ООО «Заря»',
    'Хранение картофеля',
    'Полюс',
  ]);
  expect(terms!.A3.v).toBe('Оплата 50 %');
  expect(terms![`B${rowOf(terms!, 'Гарантия')}`].v).toHaveLength(32_767); // all that a cell takes
  expect(terms![`B${rowOf(terms!, 'Не входит') + 1}`].v).toBe('Подвод электропитания к щитам и агрегатам');
});

it.each([
  { number: '', name: 'Склад "Север" / 2', file: 'КП — Склад  Север    2.xlsx' },
  { number: '12/7', name: '', file: 'КП № 12 7 — расчёт.xlsx' },
  { number: '', name: '???', file: 'КП — .xlsx' },
])('is called $file', ({ number, name, file }) => {
  const project = projectWith('одна камера', { number });
  expect(kpXlsxFileName({ ...project, meta: { ...project.meta, name } })).toBe(file);
});
