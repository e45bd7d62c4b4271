/*
 * Presents the chosen equipment in order: the summary with its checks and decisions, the
 * passports, the options on request, and the units left out. Each block has its own switch, and
 * most also depend on the output: passports and omitted units need isFull, while the capacity
 * comparison, the summary's note and the options need isDoc. The rows come ready from the context;
 * the code here decides which tables appear and how they are titled.
 */
import type { EquipmentPassport, PassportRow } from '../../../../core/proposal/content/passports.ts';
import { roomInText, upperFirst } from '../../../../core/text/words.ts';
import type { TkpContext } from '../context.ts';
import { noteOf, numbered, pairs, type TablePart, type TkpPart, table } from '../parts.ts';

/** What was chosen, how it was checked, and its passports. */
export function equipSection(c: TkpContext): TkpPart[] {
  const { on, m, isDoc, isFull } = c;
  // Scopes without rows are removed first, so they produce no empty tables, and the note on
  // options appears just when at least one table is left.
  const skipped = isFull && on('options') ? m.skipped.filter(({ rows }) => rows.length > 0) : [];
  return [
    ...(on('summary') && m.summary.length > 0 ? summary(c) : []),
    ...(isFull && on('system')
      ? [...m.equipment.flatMap((one) => passport(one, c)), ...noteOf(c, 'system')]
      : []),
    ...(isDoc && on('priceNotes') ? [onRequest(c)] : []),
    ...skipped.map(({ scope, rows }) =>
      table(
        `Узлы, не включённые в состав${scope ? `: ${scope}` : ''}`,
        [
          ['Узел', 26],
          ['Когда нужен', 37],
          ['В этом проекте', 37],
        ],
        rows.map(({ title, when, here }) => [title, when, here]),
      ),
    ),
    ...(skipped.length > 0 ? noteOf(c, 'options') : []),
  ];
}

function summary(c: TkpContext): TkpPart[] {
  const { m, isDoc } = c;
  const withNote = (text: string, note: string) => (note ? `${text} (${note})` : text);
  // The checks and decisions appear in both kinds of output; the comparison of needed and chosen
  // capacity is kept for the document. Coolers without a value give a dash, and their note is then
  // dropped too.
  return [
    ...(isDoc
      ? [
          table(
            'Холодопроизводительность: требуется и подобрано',
            [
              ['Камеры', 22],
              ['Нужно от компрессора', 16, 'r'],
              ['Компрессор', 30, 'r'],
              ['Воздухоохладители', 32, 'r'],
            ],
            m.summary.map(({ label, need, comp, compNote, coolers, coolersNote }) => [
              label,
              need,
              withNote(comp, compNote),
              coolers ? withNote(coolers, coolersNote) : '—',
            ]),
          ),
        ]
      : []),
    table(
      'Проверки подбора',
      [
        ['№', 7, 'c'],
        ['Проверка', 93],
      ],
      numbered(m.checks.ok.map((text) => [upperFirst(text)])),
    ),
    table(
      'Принятые технические решения',
      [
        ['№', 7, 'c'],
        ['Параметр', 33],
        ['Принято', 60],
      ],
      numbered(m.decisions.map(({ title, scope, val }) => [scope ? `${title} (${scope})` : title, val])),
    ),
    ...(isDoc ? noteOf(c, 'summary') : []),
  ];
}

function passport(
  { label, count, unit, cooler, coolerCount }: EquipmentPassport,
  { m }: TkpContext,
): TablePart[] {
  // Rooms are named when the passport covers fewer than all the cold ones. With three cold rooms,
  // a passport for two names them, and one for all three needs no names.
  const about = count < m.cold.length ? `: ${roomInText(label)}` : '';
  // The cooler count is per room. Three like rooms with two coolers each read as 2 per chamber,
  // not 6; the plain piece count is used when the project has a single cold room.
  const each = count > 1 || m.cold.length > 1 ? 'на камеру' : 'шт';
  return [
    pairs(`Агрегат${about}${count > 1 ? ', один на камеру' : ''}`, unit.map(richRow), 30),
    pairs(`Воздухоохладитель${about}, ${coolerCount} ${each}`, cooler.map(richRow), 30),
  ];
}

/**
 * Marks the value as rich text, while the title stays a plain string.
 */
function richRow([title, text]: PassportRow) {
  return [title, { text, rich: true }] as const;
}

/**
 * The title points to the price section by its number. If the plan gives none, a word takes its
 * place so that the sentence still reads.
 */
function onRequest({ m, plan }: TkpContext): TablePart {
  return table(
    `Опции (в стоимость не входят, строками в разделе ${plan.no('price') || 'стоимости'})`,
    [
      ['Опция', 34],
      ['Назначение', 66],
    ],
    m.onRequest.map(({ title, why }) => [title, why]),
  );
}
