import { read, utils } from '@e965/xlsx';
import { describe, expect, it } from 'vitest';
import { DEFAULT_COST_SETTINGS, priceEstimate, withExtraLines } from './cost.ts';
import { estimateCsv } from './estimateCsv.ts';
import { workOf } from './works.ts';

const line = { matchKey: '', group: 'equipment', spec: '', unit: 'шт' } as const;
const estimate = withExtraLines(
  priceEstimate(
    [
      {
        ...line,
        key: 'a',
        title: 'Клапан 1/2"; "угловой"',
        qty: 2,
        defaultCost: 1234.5,
        priceStatus: 'архив',
      },
      { ...line, key: 'b', title: '=HYPERLINK("x")', chamber: '-К1', qty: 1.234 },
      { ...line, key: 'c', title: 'Реле', qty: 1, inUnit: true },
    ],
    {},
    { suppliers: [], items: [] },
    DEFAULT_COST_SETTINGS,
    [workOf('construction', 'Фундаменты', 1000, '+1 м³ × 1 000 ₽')],
  ),
  [{ id: 'x', title: '@x', qty: 1, unit: 'шт', price: 10 }],
  22,
);

it('opens in a spreadsheet with its columns, letters and sums', () => {
  const csv = estimateCsv(estimate, 22);
  // A Russian spreadsheet reads the comma as the decimal sign; the package is told so.
  const sheet = read(csv.replace(/(?<=;\d+),(?=\d+(;|\r|$))/g, '.'), { type: 'string', FS: ';' }).Sheets
    .Sheet1!;
  const rows = utils.sheet_to_json<unknown[]>(sheet, { header: 1, defval: '' });
  expect(rows[0]!.slice(4)).toEqual([
    'Кол-во',
    'Ед.',
    'Цена закупки с НДС 22 %, ₽',
    'Сумма закупки с НДС 22 %, ₽',
    'Цена для заказчика с НДС 22 %, ₽',
    'Поставщик',
    'Артикул',
  ]);
  expect(rows[1]).toEqual([
    'Холодильное оборудование',
    'Клапан 1/2"; "угловой"',
    '',
    '',
    2,
    'шт',
    1506.09,
    3012.18,
    4819.49,
    'архив ТКП',
    '',
  ]);
  expect(rows[2]!.slice(1)).toEqual([`'=HYPERLINK("x")`, '', "'-К1", 1.23, 'шт', '', 0, 0, 'нет цены', '']);
  expect(rows[3]!.slice(6, 10)).toEqual([0, 0, 0, 'в составе агрегата']);
  const sums = rows.slice(1, -2).map((row) => Number(row[8]));
  expect(sums.reduce((a, b) => a + b)).toBeCloseTo(Number(rows.at(-2)![8]), 1);
  expect(rows.at(-2)!.slice(0, 9)).toEqual([
    'Итого с НДС 22 %',
    '',
    '',
    '',
    '',
    '',
    '',
    expect.any(Number),
    Math.round(estimate.saleGross * 100) / 100,
  ]);
  expect(rows.at(-1)![8]).toBeCloseTo(estimate.vat, 2);
});

describe('a work', () => {
  const textOf = (vatPct?: number) =>
    estimateCsv(estimate, vatPct)
      .replace(/[^\S\r\n]/g, ' ')
      .split('\r\n');

  it('keeps the sign before its note, and a title from outside does not become a formula', () => {
    expect(textOf(22)).toContain(
      '"Работы";"Фундаменты";"+1 м³ × 1 000 ₽; ставки без НДС";"";1;усл.;1220;1220;1220;"";""',
    );
    expect(textOf(22)).toContain(`"Работы";"'@x";"вне расчёта";"";1;усл.;12,2;12,2;12,2;"";""`);
  });

  it('without VAT there is no line for it', () => {
    expect(textOf()[0]).toContain('Цена закупки без НДС, ₽');
    expect(textOf()).toContain('"Работы";"Фундаменты";"+1 м³ × 1 000 ₽";"";1;усл.;1000;1000;1000;"";""');
    expect(textOf().at(-1)).toMatch(/^"Итого без НДС";;;;;;;/);
  });
});
