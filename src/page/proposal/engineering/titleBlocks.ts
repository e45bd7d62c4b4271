// The title blocks of framed sheets and the cells on their binding margin, after ГОСТ 2.104.
import { sumOf } from '../../../core/text/numbers.ts';
import type { FormCell, FormLine, TitleForm } from '../../drawings/sheet/titleForm.ts';
import { type Box, FORM_HEIGHTS, type FormId } from './gostPaper.ts';

/** What a title block says. */
export interface TkpStamp {
  /** Number of the document. */
  code: string;
  /** The company. */
  org: string;
  /** Surname, or nothing. */
  engineer: string;
  /** Date of the document: 05.03.26. */
  date: string;
  /** Letter of the stage. */
  lit: string;
  sheet: number;
  sheets: number;
  /** The object. */
  project: string;
  /** Name of the document or of the drawing on the sheet. */
  name: string;
}

export const THICK = 0.6;
const THIN = 0.2;
export const GOST_INK = '#000';
export const GOST_FONT =
  '"GOST type B", "GOST Type BU", "OpenGost Type B TT", ISOCPEUR, "Arial Narrow", Arial, "Liberation Sans", "Noto Sans Armenian", "Noto Sans Georgian", sans-serif';

type Cell = FormCell<TkpStamp>;
type Place = readonly [x: number, y: number, w: number, h: number];

const LOOK = { ink: GOST_INK, font: GOST_FONT, italic: true, inset: 0.6, pitch: 1.05 } as const;
const WIDTH = 185;

const CHANGES: readonly (readonly [x: number, w: number, text: string])[] = [
  [0, 7, 'Изм.'],
  [7, 10, 'Лист'],
  [17, 23, '№ докум.'],
  [40, 15, 'Подп.'],
  [55, 10, 'Дата'],
];

export const TITLE_FORMS: Readonly<Record<FormId, TitleForm<TkpStamp>>> = {
  '1': form('1', changesAndRoles(5, ['Разраб.', 'Пров.', 'Т. контр.', 'Н. контр.', 'Утв.']), {
    thick: 'M65 0V55M65 15H185M65 40H185M135 15V55M135 20H185M135 35H185M150 15V35M167 15V35M155 35V40',
    thin: 'M140 20V35M145 20V35',
    cells: [
      cell([65, 0, 120, 15], 4.6, ({ code }) => code),
      cell([66, 15, 68, 25], 3.1, projectAndName, { wrap: true }),
      cell([135, 15, 15, 5], 2.3, 'Лит.'),
      cell([150, 15, 17, 5], 2.3, 'Масса'),
      cell([167, 15, 18, 5], 2.3, 'Масштаб'),
      cell([135, 20, 5, 15], 3.2, ({ lit }) => lit),
      cell([167, 20, 18, 15], 3, 'б/м'),
      cell([135, 35, 20, 5], 2.3, ({ sheet }) => `Лист ${sheet}`),
      cell([155, 35, 30, 5], 2.3, ({ sheets }) => `Листов ${sheets}`),
      cell([66, 40, 68, 15], 2.3, 'Предварительные данные для КП, не для производства работ', { wrap: true }),
    ],
  }),
  '2': form('2', changesAndRoles(2, ['Разраб.', 'Пров.', '', 'Н. контр.', 'Утв.']), {
    thick: 'M65 0V40M65 15H185M135 15V40M135 20H185M135 25H185M150 15V25M165 15V25',
    thin: 'M140 20V25M145 20V25',
    cells: [
      cell([65, 0, 120, 15], 4.6, ({ code }) => code),
      cell([66, 15, 68, 25], 3.3, projectAndName, { wrap: true }),
      cell([135, 15, 15, 5], 2.3, 'Лит.'),
      cell([150, 15, 15, 5], 2.3, 'Лист'),
      cell([165, 15, 20, 5], 2.3, 'Листов'),
      cell([135, 20, 5, 5], 2.6, ({ lit }) => lit),
      cell([150, 20, 15, 5], 2.6, ({ sheet }) => String(sheet)),
      cell([165, 20, 20, 5], 2.6, ({ sheets }) => String(sheets)),
    ],
  }),
  '2a': form('2a', changeHeads(10), {
    thick: 'M0 10H65M7 0V15M17 0V15M40 0V15M55 0V15M65 0V15M175 0V15',
    thin: 'M0 5H65M175 7H185',
    cells: [
      cell([101, 0, 74, 9], 4.4, ({ code }) => code),
      cell([101, 8.5, 74, 6.5], 2.6, ({ project }) => [{ text: project, bold: true }], { wrap: true }),
      cell([175, 0, 10, 7], 2.3, 'Лист'),
      cell([175, 7, 10, 8], 3.4, ({ sheet }) => String(sheet)),
    ],
  }),
};

/** Where the company's logo stands in the title blocks. */
export const LOGO_BOXES: Readonly<Record<FormId, Box>> = {
  '1': { x: 143, y: 43, w: 34, h: 9 },
  '2': { x: 143, y: 28, w: 34, h: 9 },
  '2a': { x: 67, y: 3, w: 33, h: 9 },
};

/** Records at the margin from the top down; the last one stands on the frame's lower line. */
const RECORDS: readonly (readonly [text: string, h: number])[] = [
  ['Подп. и дата', 35],
  ['Инв. № дубл.', 25],
  ['Взам. инв. №', 25],
  ['Подп. и дата', 35],
  ['Инв. № подл.', 25],
];

/** Who filed the sheet, and where. */
export const RECORD_CELLS: TitleForm<undefined> = {
  ...LOOK,
  width: 12,
  height: recordTop(RECORDS.length),
  lines: [
    {
      weight: THICK,
      path: `M5 0V145M0 0H12V145H0Z${RECORDS.map((_, i) => `M0 ${recordTop(i)}H12`).join('')}`,
    },
  ],
  cells: RECORDS.map(([text, h], i) => ({ x: 0, y: recordTop(i), w: 5, h, size: 2.3, text, turned: true })),
};

function recordTop(index: number): number {
  return sumOf(RECORDS.slice(0, index).map(([, h]) => h));
}

function form(
  id: FormId,
  left: { lines: readonly FormLine[]; cells: readonly Cell[] },
  { thick, thin, cells }: { thick: string; thin: string; cells: readonly Cell[] },
): TitleForm<TkpStamp> {
  const height = FORM_HEIGHTS[id];
  return {
    ...LOOK,
    width: WIDTH,
    height,
    lines: [
      ...left.lines,
      { weight: THIN, path: thin },
      { weight: THICK, path: `M0 0H${WIDTH}V${height}H0Z${thick}` },
    ],
    cells: [...left.cells, ...cells],
  };
}

/** The record of changes, and under it who drew the sheet and who let it pass. */
function changesAndRoles(changes: number, roles: readonly string[]) {
  const heads = 5 * changes;
  const people = heads + 5;
  const bottom = people + 5 * roles.length;
  const rows = (from: number, count: number) =>
    Array.from({ length: count - 1 }, (_, i) => `M0 ${from + 5 * (i + 1)}H65`).join('');
  const lines: FormLine[] = [
    { weight: THIN, path: rows(0, changes) + rows(people, roles.length) },
    {
      weight: THICK,
      path: `M0 ${heads}H65M0 ${people}H65M7 0V${people}M17 0V${bottom}M40 0V${bottom}M55 0V${bottom}`,
    },
  ];
  const cells: Cell[] = [
    ...changeHeads(heads).cells,
    ...roles.map((role, i) => cell([0.6, people + 5 * i, 16.4, 5], 2.3, role, { align: 'left' })),
    cell([17.6, people, 22.4, 5], 2.3, ({ engineer }) => engineer, { align: 'left' }),
    cell([55, people, 10, 5], 2, ({ date }) => date),
  ];
  return { lines, cells };
}

function changeHeads(y: number): { lines: readonly FormLine[]; cells: readonly Cell[] } {
  return { lines: [], cells: CHANGES.map(([x, w, text]) => cell([x, y, w, 5], 2.3, text)) };
}

function cell(
  [x, y, w, h]: Place,
  size: number,
  text: Cell['text'],
  more: Pick<Cell, 'align' | 'wrap'> = {},
): Cell {
  return { x, y, w, h, size, text, ...more };
}

function projectAndName({ project, name }: TkpStamp) {
  return [{ text: project, bold: true }, ...(name && name !== project ? [{ text: name, scale: 0.85 }] : [])];
}
