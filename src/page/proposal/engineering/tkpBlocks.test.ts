import { describe, expect, it } from 'vitest';
import { enteredObjects } from '../../../../tools/objects/enteredObjects.ts';
import {
  PRICES,
  potatoes,
  project,
  proposalObjects,
  twoFreezers,
} from '../../../../tools/objects/proposalObjects.ts';
import { writtenProposal } from '../../../../tools/objects/writtenProposal.ts';
import { newProjectCost } from '../../../core/project/file/projectFile.ts';
import type { KpState, ProjectMeta, ProjectState } from '../../../core/records.ts';
import { formulaText } from '../../../core/text/typography.ts';
import { appendicesOf, type TkpInput, tkpContext } from './context.ts';
import { paragraphs, stepValueText } from './parts.ts';
import type { TkpBlock, TkpTable } from './tkpBlock.ts';
import { contentsKeys, tkpBlocks } from './tkpBlocks.ts';
import { tkpStamps, withPageNumbers } from './tkpStamp.ts';
import { isTurned } from './turned.ts';

interface Written extends Partial<Pick<TkpInput, 'kind' | 'mode'>> {
  object?: ProjectState;
  kp?: Partial<KpState>;
  meta?: Partial<ProjectMeta>;
}

function write({
  object = project('Склад', [potatoes()]),
  kp,
  meta,
  kind = 'full',
  mode = 'doc',
}: Written = {}) {
  const cost = object.cost ?? newProjectCost();
  const written: ProjectState = {
    ...object,
    meta: { ...object.meta, ...meta },
    cost: { ...cost, kp: { ...cost.kp, ...kp } },
  };
  const context = tkpContext({ project: written, prices: PRICES, brand: { name: 'Полюс' }, kind, mode });
  return { context, blocks: tkpBlocks(context) };
}

/** Rows as texts, of the first table whose title begins so. */
function rowsOf(blocks: readonly TkpBlock[], title: string): string[] {
  const table = blocks.find(
    (block): block is TkpTable => block.kind === 'table' && !!block.title?.startsWith(title),
  );
  return (table?.rows ?? []).map(({ c }) =>
    c.map((cell) => (typeof cell === 'string' ? cell : cell.text)).join(' | '),
  );
}

const headings = (blocks: readonly TkpBlock[]) =>
  blocks.flatMap((block) =>
    block.kind === 'flow' && 'title' in block.node && block.key.startsWith('h-')
      ? [`${block.node.no} ${block.node.title}`]
      : [],
  );
/** What starts a page of its own. */
const breaks = (blocks: readonly TkpBlock[]) =>
  blocks.flatMap((block) => (block.kind === 'flow' && block.breakBefore ? [block.key] : []));

it('promises no service, and counts no line, that the engineer has emptied', () => {
  const { blocks } = write({ kp: { service: '', excluded: ['Кран', '', 'Охрана'] } });
  expect(rowsOf(blocks, 'Сроки, гарантия').join()).not.toContain('Сервис');
  expect(rowsOf(blocks, 'Не входит').slice(0, 2)).toEqual(['1 | Кран', '2 | Охрана']);
});

it('names the shares of the payment as they were typed', () => {
  const stages = [12.5, 87.5].map((pct) => ({ pct, text: 'по счёту' }));
  const rows = rowsOf(write({ kp: { stages } }).blocks, 'Порядок оплаты');
  expect(rows).toEqual(['1 | По счёту | 12,5', '2 | По счёту | 87,5']);
});

it('names the room of the shares below the heat balance, whatever it is called', () => {
  const rooms = [potatoes(), { ...twoFreezers()[1]!, name: 'Камера 4. Мясо', named: true as const }];
  const { blocks } = write({ object: project('Склад', rooms) });
  const notes = blocks.map((block) => block.kind === 'table' && block.note);
  expect(notes).toContainEqual(
    expect.stringMatching(/^Доля и нагрузка в смену — камера 4\. Мясо\. Методика: ASHRAE /),
  );
});

describe('the sections', () => {
  it('are numbered in a document, and lettered as appendices', () => {
    const object = proposalObjects()['пять разных и агрегатная']!;
    const { blocks } = write({ object, kp: { off: ['params'] }, mode: 'appendix' });
    expect(headings(blocks)).toEqual([
      'А Расчёт холодопроизводительности',
      'Б Холодильное оборудование: решения, проверки, паспорта',
      'В Расстановка оборудования и схемы холодильных систем',
      'Г Ограждающие конструкции и раскрой панелей',
      'Д Электроснабжение: щиты управления',
      'Е Навес, каркас здания и строительная часть',
      'Ж Нормы, источники и границы точности',
    ]);
    expect(breaks(blocks)).toHaveLength(7);
    expect(
      appendicesOf({ project: object, prices: PRICES }).map(({ no, short }) => `${no} ${short}`),
    ).toEqual([
      'А расчёт',
      'Б решения и паспорта оборудования',
      'В расстановка и схемы',
      'Г раскрой панелей',
      'Д щиты',
      'Е стройка',
    ]);
  });

  it('leave the terms of reference pages of their own, whichever section follows', () => {
    expect(breaks(write().blocks)).toEqual(['h-tz', 'h-calc']);
    expect(breaks(write({ kind: 'short' }).blocks)).toEqual(['h-tz', 'h-equip']);
    expect(breaks(write({ kp: { off: ['basis'] } }).blocks)).toEqual(['h-appx']);
  });

  it('keep to what is there: a hidden one takes no number', () => {
    const options = (off: string[]) =>
      write({ kp: { off } })
        .blocks.flatMap((block) => (block.kind === 'table' ? (block.title ?? '') : []))
        .find((title) => title.startsWith('Опции'));
    expect(options(['canopy'])).toBe('Опции (в стоимость не входят, строками в разделе 9)');
    expect(options(['params'])).toBe('Опции (в стоимость не входят, строками в разделе 8)');
    expect(options(['price'])).toBe('Опции (в стоимость не входят, строками в разделе стоимости)');
    const dry = headings(write({ object: proposalObjects()['сухой склад']!, kind: 'short' }).blocks);
    expect(dry.slice(0, 3)).toEqual([
      '1 Заказчик и объект',
      '2 Общие параметры объекта',
      '3 Ограждающие конструкции',
    ]);
  });

  it('count their tables and figures, the figure of a scheme first', () => {
    const { blocks } = write({ object: project('Склад мяса', twoFreezers()) });
    const sheet = blocks.find((block) => block.kind === 'flow' && block.node.draw === 'sheet');
    expect(sheet).toMatchObject({
      scalable: true,
      sheet: 'Схема холодильной системы: камеры 1 и 2',
      node: { figure: { no: '6.2' }, tables: [{ no: '6.2', title: 'Параметры систем' }, { no: '6.3' }] },
    });
    const keys = blocks.map(({ key }) => key);
    expect(new Set(keys).size).toBe(keys.length);
  });
});

it('splits the tables of many rooms without rows that say nothing', () => {
  const { blocks } = write({ object: enteredObjects()['Фруктохранилище «Сады Кубани»']! });
  const rowsFor = (rooms: string) => rowsOf(blocks, `Требуемая холодопроизводительность: ${rooms}`);
  // Only chamber 5 has a warmer neighbour.
  expect(rowsFor('камеры 1–3')).toHaveLength(3);
  expect(rowsFor('камеры 4 и 5')).toHaveLength(4);
});

describe('the price', () => {
  const extra = [
    { id: 'x1', title: 'Стеллажи', qty: 2, unit: 'шт', price: 15_000 },
    { id: 'x2', title: '', qty: 1, unit: 'шт', price: 5000 },
    { id: 'x3', title: 'Пандус', qty: 1, unit: 'шт', price: 99_999, option: true },
  ];
  const plain = (rows: string[]) => rows.map((row) => row.replace(/\u00a0/g, ' '));
  const sumOf = (row: string) => Number(row.split(' | ').at(-1)!.replace(/\D/g, ''));

  it('has lines outside the calculation with VAT, and options beside the total', () => {
    const rows = plain(rowsOf(write({ kp: { extra } }).blocks, 'Стоимость с НДС 22 %'));
    const own = rows.slice(rows.findIndex((row) => row.startsWith('Дополнительно')));
    expect(own.slice(0, 3)).toEqual([
      'Дополнительно |  | 36 600',
      'Стеллажи | 2 шт | 36 600',
      'Опция: Пандус (в итог не входит) | 1 шт | 121 999',
    ]);
    expect(own.slice(3).map((row) => row.split(' | ')[0])).toEqual(['Итого с НДС 22 %', 'в том числе НДС']);
  });

  it('names quantities as the sales sheets do', () => {
    const own = [
      { ...extra[0]!, qty: 2.5 },
      { ...extra[2]!, title: '' },
    ];
    const rows = plain(rowsOf(write({ kp: { extra: own, priceView: 'spec' } }).blocks, 'Стоимость'));
    expect(rows).toContain('Фасонные элементы, крепёж, герметик | 1,0 компл. | ');
    expect(rows).toContain('Стеллажи | 2,5 шт | 45 750');
    expect(rows).toContain('Опция: Позиция (в итог не входит) | 1 шт | 121 999');
  });

  it.each(['systems', 'spec'] as const)('adds up in the view "%s", with and without VAT', (priceView) => {
    for (const vatIncl of [true, false]) {
      const { blocks } = write({ kp: { extra, priceView, vatIncl } });
      const table = blocks.find(
        (block): block is TkpTable => block.kind === 'table' && block.cls === 'price',
      )!;
      const text = ({ c }: TkpTable['rows'][number]) => c.join(' | ');
      const groups = table.rows.filter(({ cls }) => cls === 'grp').map(text);
      const [first] = table.rows.filter(({ cls }) => cls === 'sum').map(text);
      const total = groups.reduce((sum, row) => sum + sumOf(row), 0);
      expect(Math.abs(total - sumOf(first!))).toBeLessThanOrEqual(groups.length);
    }
  });
});

describe('texts', () => {
  it('are cut where a page could not hold them', () => {
    const sentence = `${'слово '.repeat(30).trim()}. `; // two lines
    const parts = paragraphs(sentence.repeat(60)).map(({ node }) => ('text' in node ? node.text : ''));
    expect(parts.length).toBeGreaterThan(1);
    expect(parts.join(' ')).toBe(sentence.repeat(60).trim());
    for (const part of parts) expect(part.endsWith('.')).toBe(true);
    expect(paragraphs('строка\n'.repeat(120).trim())).toHaveLength(3);
    expect(paragraphs('Коротко.\nИ ясно.')).toHaveLength(1);
  });

  it('show the figures of the calculation with few decimals', () => {
    expect(formulaText('12.34567·(4 − 1.5000)')).toBe('12,346·(4 − 1,5)');
    expect(formulaText('1,67·(-15 − -18)')).toBe('1,67·(−15 − (−18))');
    expect(formulaText('(0,263 − 0,231)·-2 · -1')).toBe('(0,263 − 0,231)·(−2) · (−1)');
    expect([0, 0.0371, -2.5, 14.3002, 540].map(stepValueText)).toEqual([
      '0',
      '0,037',
      '−2,500',
      '14,30',
      '540,0',
    ]);
  });

  it('give each own section its paragraphs, and a long note a place of its own', () => {
    const sections = [
      { id: 's', title: 'Монтаж', text: 'Раз\nдва\n\nтри\n\n\nчетыре', version: 'both' as const },
    ];
    // Nothing is stored here that a note could be about.
    const texts = { scheme: 'Долго. '.repeat(200), storage: 'О стеллажах' };
    const { blocks } = write({ kp: { sections, texts } });
    const at = blocks.findIndex(({ key }) => key === 'h-custom');
    const own = blocks.slice(at + 1, at + 5).map((block) => block.kind === 'flow' && block.node);
    expect(own).toEqual([
      { draw: 'paragraph', text: 'Раз\nдва' },
      { draw: 'paragraph', text: 'три' },
      { draw: 'paragraph', text: 'четыре' },
      expect.objectContaining({ draw: 'section' }),
    ]);
    const notes = blocks.flatMap((block) =>
      block.kind === 'flow' && block.node.draw === 'note' ? [block.node.text.slice(0, 18)] : [],
    );
    expect(notes).toEqual(['Примечание. Долго.']);
  });
});

it('names object, document and drawing in the title blocks, and pages in the contents', () => {
  const { context, blocks } = write({
    kp: { number: '15' },
    meta: { name: 'Склад.', engineer: 'Петров Иван' },
  });
  const plan = blocks.find((block) => block.kind === 'flow' && block.sheet)!;
  const pages = ['h-customer', 'h-params', plan.key].map((key) => ({
    size: 'a4' as const,
    pieces: [{ key }],
  }));
  expect(tkpStamps(context, blocks, pages)).toMatchObject([
    {
      code: 'ТКП-15',
      engineer: 'Петров',
      date: '15.01.26',
      project: 'Склад',
      name: 'Технико-коммерческое предложение',
    },
    { sheet: 2, sheets: 3, name: '' },
    { name: 'План расстановки оборудования' },
  ]);
  const contents = blocks.find((block): block is TkpTable => block.key === 'toc')!;
  expect(contentsKeys(blocks)).toHaveLength(contents.rows.length);
  const numbers = withPageNumbers(contents, blocks, pages).rows.map(({ c }) => c.at(-1));
  expect(numbers.slice(0, 3)).toEqual(['1', '2', '']);
});

it('calls an object without a name what its first page calls it', () => {
  const { context } = write({ meta: { name: 'Новый расчёт' } });
  expect(context.object).toBe(context.m.cover.title);
});

it.each([
  { h: 420, space: 980.4, turned: true },
  { h: 700, space: 980.4, turned: true },
  { h: 705, space: 980.4, turned: false },
  { h: 420, space: 480, turned: false },
])('a plan of 760 × $h on a height of $space is turned: $turned', ({ h, space, turned }) => {
  expect(isTurned({ w: 760, h }, { w: 661.4, h: space })).toBe(turned);
});

it('writes every object, short and long, in both forms', () => {
  for (const object of [...Object.values(proposalObjects()), writtenProposal('written')]) {
    for (const input of [{ kind: 'short' }, {}, { mode: 'appendix' }] as const) {
      for (const block of write({ object, ...input }).blocks) {
        if (block.kind !== 'table') continue;
        expect(
          block.cols.reduce((sum, { w }) => sum + w, 0),
          block.title,
        ).toBeCloseTo(100, 6);
        for (const { c } of block.rows) expect(c.length, block.title).toBeLessThanOrEqual(block.cols.length);
      }
    }
  }
});
