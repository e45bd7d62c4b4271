// The title block of construction drawings, after ГОСТ 21.101.
import { INK, LINE_WEIGHTS, SHEET_FONT } from './paper.ts';
import type { SheetStamp } from './stamp.ts';
import type { FormCell, TitleForm } from './titleForm.ts';

/**
 * Describes a title block of 185 by 55 mm as data, measured from its upper left corner: lines as
 * paths, and cells whose text is either fixed or taken from the stamp. TitleBlock draws it, and
 * DrawingSheet uses its width and height to set it into the lower right corner of the frame.
 */
type Cell = FormCell<SheetStamp>;

/**
 * Headings of the row between 25 and 30 mm. Each begins where the one before it ends, and the
 * widths add up to 65, where the right part starts. The upright lines at 7, 17, 27, 37 and 52 in
 * the form repeat these edges, so both must change together.
 */
const CHANGES: readonly (readonly [x: number, w: number, text: string])[] = [
  [0, 7, 'Изм.'],
  [7, 10, 'Кол.уч'],
  [17, 10, 'Лист'],
  [27, 10, '№ док.'],
  [37, 15, 'Подп.'],
  [52, 13, 'Дата'],
];

export const CONSTRUCTION_FORM: TitleForm<SheetStamp> = {
  width: 185,
  height: 55,
  ink: INK,
  font: SHEET_FONT,
  inset: 1.5,
  pitch: 1.2,
  lines: [
    {
      weight: LINE_WEIGHTS.thin,
      path: [
        'M0 5H65M0 10H65M0 15H65M0 20H65M0 25H65M0 30H65M0 35H65M0 40H65M0 45H65M0 50H65', // rows on the left
        'M7 25V30M17 25V40M27 25V30M37 25V30M50 30V40M52 25V30',
        'M65 0V55M65 10H185M65 25H185M65 40H185',
        'M135 25V55M135 30H185M150 25V40M165 25V40',
      ].join(''),
    },
    { weight: LINE_WEIGHTS.main, path: 'M0 0H185V55H0Z' },
  ],
  cells: [
    {
      x: 65,
      y: 0,
      w: 120,
      h: 10,
      size: 3.5,
      // With a code, the code stands here in bold and the project moves to the cell below; without
      // one, the project takes this place.
      text: ({ code, project }) => [code === undefined ? { text: project } : { text: code, bold: true }],
    },
    {
      x: 65,
      y: 10,
      w: 120,
      h: 15,
      size: 2.5,
      // Project "A" and object "B" read "A. B" when there is a code, and only "B" when there is
      // none, as the project then stands above.
      text: ({ code, project, object }) => (code === undefined ? object : `${project}. ${object}`),
    },
    { x: 65, y: 25, w: 70, h: 15, size: 2.5, text: ({ sheetTitle }) => sheetTitle },
    { x: 135, y: 25, w: 15, h: 5, size: 2, text: 'Стадия' },
    { x: 150, y: 25, w: 15, h: 5, size: 2, text: 'Лист' },
    { x: 165, y: 25, w: 20, h: 5, size: 2, text: 'Листов' },
    { x: 135, y: 30, w: 15, h: 10, size: 2.5, text: ({ stage = 'ТКП' }) => stage },
    { x: 150, y: 30, w: 15, h: 10, size: 2.5, text: ({ sheet }) => String(sheet) },
    { x: 165, y: 30, w: 20, h: 10, size: 2.5, text: ({ sheets }) => String(sheets) },
    {
      x: 65,
      y: 40,
      w: 70,
      h: 15,
      size: 2,
      text: 'Предварительный расчёт для КП, не для производства работ',
    },
    { x: 135, y: 40, w: 50, h: 15, size: 2.5, text: ({ company = '' }) => company },
    ...CHANGES.map(([x, w, text]): Cell => ({ x, w, text, y: 25, h: 5, size: 2 })),
    { x: 0, y: 30, w: 17, h: 5, size: 2, align: 'left', text: 'Разраб.' },
    { x: 17, y: 30, w: 33, h: 5, size: 2, align: 'left', text: ({ engineer = '' }) => engineer },
    { x: 50, y: 30, w: 15, h: 5, size: 2, text: ({ date }) => date },
    { x: 0, y: 35, w: 17, h: 5, size: 2, align: 'left', text: 'Провер.' },
  ],
};
