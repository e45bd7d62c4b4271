/*
 * Describes the enclosures in up to two blocks that switch on separately: the constructions, with
 * the panels to order, and the cutting of those panels. The first block varies with the kind of
 * output, as the decisions and the note need isDoc and the order list needs isFull. Cutting splits
 * the rooms into those with drawings and those with remarks alone, draws the former one per sheet
 * and lists the latter in a table, and puts the block's note after whichever comes last.
 */
import type { CuttingNotes } from '../../../../core/proposal/content/cuttingNotes.ts';
import { fillerShort } from '../../../../core/room/materials.ts';
import { int, numFixed, sumOf } from '../../../../core/text/numbers.ts';
import { roomInText } from '../../../../core/text/words.ts';
import { cuttingPicture } from '../../../drawings/panels/cuttingPicture.ts';
import type { TkpContext } from '../context.ts';
import { noteOf, type TablePart, type TkpPart, table, withNote } from '../parts.ts';

const LEGEND =
  'Развёртки, вид снаружи, размеры в мм. Цифры — ширина панели; тёмные — доборные, контур — проём.';
/**
 * Starts with a space because it is appended directly to the legend.
 */
const LENGTH_LEGEND = ' Где панели разной длины, она стоит после знака ×.';

/** What walls, ceilings and floors are built of, and how their panels are cut. */
export function envelopeSection(c: TkpContext): TkpPart[] {
  const { on, isDoc, isFull, m } = c;
  return [
    ...(on('envelope')
      ? [
          ...(isDoc ? [decisions(c)] : []),
          table(
            'Конструкции ограждений',
            [
              ['Ограждение', 36],
              ['Состав', 46],
              ['k, Вт/(м²·К)', 18, 'r'],
            ],
            m.constructions.map(({ title, note, comp, k }) => [{ text: title, note }, comp, k]),
          ),
          ...(isFull && m.spec.length > 0 ? [panelsToOrder(c)] : []),
          ...(isDoc ? noteOf(c, 'envelope') : []),
        ]
      : []),
    ...(on('cutting') ? cutting(c) : []),
  ];
}

function decisions({ m }: TkpContext): TablePart {
  return table(
    'Принятые решения по ограждениям',
    [
      ['Параметр', 34],
      ['Принято', 66],
    ],
    m.envelope.map(({ title, scope, val }) => [scope ? `${title} (${scope})` : title, val]),
  );
}

function panelsToOrder({ m: { spec } }: TkpContext): TablePart {
  // Adds up the raw values, and rounding comes after. Two areas of 10.04 each show as 10.0, but
  // their total of 20.08 shows as 20.1, so the total can differ from the sum of the printed rows.
  const sum = (value: (row: (typeof spec)[number]) => number) => sumOf(spec.map(value));
  return table(
    'Сэндвич-панели к заказу',
    [
      ['Панель', 46],
      ['L × B, мм', 22, 'r'],
      ['Кол., шт', 14, 'r'],
      ['F, м²', 18, 'r'],
    ],
    [
      ...spec.map(({ kind, filler, thicknessMm, note, lengthMm, widthMm, qty, areaM2 }) => {
        // Removes the remark on cutting to width together with its leading comma; other remarks in
        // the note stay. If nothing is left, no comma is added after the thickness.
        const remark = note.replace(', распил по ширине', '');
        return [
          `${kind} ${fillerShort(filler)} ${thicknessMm} мм${remark && `, ${remark}`}`,
          `${int(lengthMm)} × ${int(widthMm)}`,
          int(qty),
          numFixed(areaM2, 1),
        ];
      }),
      {
        c: [
          'Итого',
          '',
          int(sum(({ qty }) => qty)),
          numFixed(
            sum(({ areaM2 }) => areaM2),
            1,
          ),
        ],
        cls: 'sum',
      },
    ],
  );
}

function cutting(c: TkpContext): TkpPart[] {
  const { cuts } = c.m;
  const drawn = cuts.filter(({ draw }) => draw.length > 0);
  // Rooms with neither drawings nor notes fall into neither list and aren't mentioned.
  const told = cuts.filter(({ draw, notes }) => draw.length === 0 && notes.length > 0);
  // One room with shared walls is enough to put this sentence under every drawing. Its leading
  // space separates it from the legend.
  const common = cuts.some(({ shared }) => shared.length > 0) ? ' Общие стены учтены один раз.' : '';
  return [
    ...drawn.flatMap((cut, i) => {
      // The length legend is decided for each room by its own figures, then the room's notes
      // follow, all as one text inside the drawing.
      const text = [`${LEGEND}${hasLengths(cut) ? LENGTH_LEGEND : ''}${common}`, ...cut.notes].join(' ');
      // The note goes under the last drawing unless the table of remarks follows; then it is added
      // after that table, so it is never printed twice.
      const isLast = i === drawn.length - 1 && told.length === 0;
      return withNote(
        {
          part: 'figure',
          title: `Раскрой панелей: ${roomInText(cut.chamber.name)}`,
          isSheet: true,
          drawing: { drawing: 'cutting', cut, chambers: c.m.chambers, text },
        },
        isLast ? c.note('cutting') : '',
      );
    }),
    table(
      'Раскрой камер без отдельных развёрток',
      [
        ['Камера', 25],
        ['Примечание', 75],
      ],
      told.map(({ chamber, notes }) => [chamber.name, notes.join(' ')]),
    ),
    ...(told.length > 0 ? noteOf(c, 'cutting') : []),
  ];
}

/** Whether some of its figures have lengths: "1150 × 5800". */
function hasLengths({ draw }: CuttingNotes): boolean {
  // Looks at the finished picture's labels rather than the panel data, so the legend explains the
  // sign exactly when a label contains it.
  return draw.some((surface) => cuttingPicture(surface).figures.some(({ text }) => text.includes('×')));
}
