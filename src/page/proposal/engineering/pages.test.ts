// Heights in pixels. The first page of a document takes 895.75 of them, the further ones and all of the appendices
// 990.24.
import { describe, expect, it } from 'vitest';
import { APPENDIX_CAPACITIES, type Capacities, DOCUMENT_CAPACITIES } from './gostPaper.ts';
import { type MeasuredBlock, type MeasuredTable, paginateBlocks } from './paginateBlocks.ts';
import { squeezePages } from './squeezePages.ts';

type Loose = Partial<MeasuredBlock> & { h: number };

const text = (h: number): Loose => ({ h });
const heading = (h: number): Loose => ({ h, keepNext: true });
const drawing = (h: number): Loose => ({ h, fill: true });
const figure = (h: number): Loose => ({ h, scalable: true });
const onNewPage = (block: Loose): Loose => ({ ...block, breakBefore: true });

function table(rows: number, rowHeight: number, parts: Partial<MeasuredTable> = {}): Loose {
  const heights = Array.from({ length: rows }, () => rowHeight);
  return {
    h: 60 + rows * rowHeight,
    table: {
      pad: 10,
      cap: 20,
      contCap: 18,
      head: 30,
      rows: heights,
      glue: heights.map(() => false),
      note: 0,
      ...parts,
    },
  };
}

/** What stands on each page, a block by its place in the list. */
function pagesOf(blocks: readonly Loose[], capacities: Capacities = DOCUMENT_CAPACITIES): string[] {
  const measured = blocks.map((block, i): MeasuredBlock => ({ key: String(i), size: 'a4', ...block }));
  return squeezePages(measured, capacities).map(({ pieces }) =>
    pieces
      .map(({ key, from, to, fill, scale = 1, squeeze = 1 }) => {
        const rows = from === undefined || (from === 0 && to === measured[Number(key)]!.table!.rows.length);
        const size = scale * squeeze;
        return [
          key,
          ...(rows ? [] : [`[${from}-${to}]`]),
          ...(fill === undefined ? [] : [`=${fill.toFixed(2)}`]),
          ...(size === 1 ? [] : [`*${size.toFixed(2)}`]),
        ].join('');
      })
      .join(' '),
  );
}

it.each<[string, Loose[], string[]]>([
  ['a drawing needs two thirds of a page', [text(270), heading(30), drawing(400)], ['0', '1 2=960.24']],
  ['and has them here', [text(265), heading(30), drawing(400)], ['0 1 2=600.75']],
  [
    'a chain of headings goes with its table',
    [text(500), heading(30), heading(25), table(3, 150)],
    ['0', '1 2 3'],
  ],
  ['a figure under a short text shrinks', [text(200), figure(800)], ['0 1*0.87']],
  ['a figure under a longer one has its own page', [text(300), figure(800)], ['0', '1']],
  ['a figure of two pages', [text(10), figure(1980.47), text(10)], ['0', '1*0.50', '2']],
  ['a figure of six', [onNewPage(text(10)), figure(6000)], ['0', '1*0.20']],
  [
    'a figure as high as a page stays under its heading',
    [text(500), heading(90), figure(990)],
    ['0', '1 2*0.91'],
  ],
  ['a table that runs over a little', [heading(30), table(35, 26.1)], ['0*0.88 1*0.88']],
  [
    'four pages become three',
    [text(880), text(980), text(980), text(100)],
    ['0*0.91', '1*0.91', '2*0.91 3*0.91'],
  ],
  [
    'two runs',
    [text(500), text(390), text(20), onNewPage(text(900)), text(100)],
    ['0*0.97 1*0.97 2*0.97', '3*0.97 4*0.97'],
  ],
  ['a page filled to 41 % stays', [text(880), text(406)], ['0', '1']],
  [
    'a page before the heading of a drawing is saved too',
    [text(600), text(350), heading(30), drawing(400)],
    ['0*0.94 1*0.94', '2 3=960.24'],
  ],
  [
    'a drawing opens its page, which is none that ran over',
    [text(880), drawing(100), text(5)],
    ['0', '1=990.24', '2'],
  ],
])('%s', (_, blocks, pages) => expect(pagesOf(blocks)).toEqual(pages));

it('lets drawings share a page by their heights', () => {
  const blocks = [heading(40), drawing(500), drawing(300), drawing(100)];
  expect(pagesOf(blocks, APPENDIX_CAPACITIES)).toEqual(['0 1=527.91 2=316.75 3=105.58']);
});

describe('a table over several pages', () => {
  /** Rows on each page, where nothing is squeezed. */
  const cut = (...blocks: Loose[]) => {
    const measured = blocks.map((block, i): MeasuredBlock => ({ key: String(i), size: 'a4', ...block }));
    return paginateBlocks(measured, DOCUMENT_CAPACITIES).flatMap(({ pieces }) =>
      pieces.flatMap(({ from, to }) => (from === undefined ? [] : [`${from}-${to}`])),
    );
  };

  it('fills them', () => expect(cut(table(80, 25))).toEqual(['0-33', '33-70', '70-80']));

  it.each([
    { rows: 10, fit: 9, pieces: ['0-8', '8-10'] },
    { rows: 4, fit: 3, pieces: ['0-2', '2-4'] },
    { rows: 3, fit: 2, pieces: ['0-2', '2-3'] },
    { rows: 5, fit: 1, pieces: ['0-5'] },
    { rows: 1, fit: 1, pieces: ['0-1'] },
    { rows: 9, fit: 5, glue: [4], pieces: ['0-4', '4-9'] },
    { rows: 9, fit: 8, glue: [6], pieces: ['0-6', '6-9'] },
  ])('begins with some of its $rows rows where $fit have room', ({ rows, fit, glue = [], pieces }) => {
    const glued = Array.from({ length: rows }, (_, i) => glue.includes(i));
    // The text leaves room for `fit` rows.
    expect(cut(text(895 - 60 - 50 * fit), table(rows, 50, { glue: glued }))).toEqual(pieces);
  });
});

it('gives other papers pages and heights of their own', () => {
  const blocks = [text(10), { ...table(20, 50), size: 'a3' as const }, text(10)];
  expect(pagesOf(blocks)).toEqual(['0', '1[0-14]', '1[14-20]', '2']);
});
