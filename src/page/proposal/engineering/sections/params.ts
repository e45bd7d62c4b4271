/*
 * Lists the site conditions and the rooms, then the key decisions if their block is on. The
 * decisions have two sources with different tables: those written for the object, which also give
 * an alternative, and those derived from the calculation.
 */
import { int, numFixed } from '../../../../core/text/numbers.ts';
import type { TkpContext } from '../context.ts';
import { noteOf, numbered, pairs, type TablePart, type TkpPart, table } from '../parts.ts';

const KEY_TITLE = 'Решения, которые определяют проект';

/** The site, the rooms, and what decided about them. */
export function paramsSection(c: TkpContext): TkpPart[] {
  const { facts, rows, area, vol } = c.m.object;
  // The totals for area and volume come ready from the object and are not added up here. Their row
  // appears from two rooms on.
  return [
    pairs(
      'Условия площадки',
      facts.map(({ k, v }) => [k, v] as const),
    ),
    table(
      'Помещения',
      [
        ['Помещение', 17],
        ['Назначение', 27],
        ['Д × Ш × В, м', 16, 'c'],
        ['F, м²', 9, 'r'],
        ['V, м³', 9, 'r'],
        ['t, °C', 12, 'c'],
        ['φ, %', 10, 'c'],
      ],
      [
        ...rows.map((room) => [
          room.name,
          room.purpose,
          room.dims,
          numFixed(room.area, 1),
          int(room.vol),
          room.t,
          room.rh,
        ]),
        ...(rows.length > 1
          ? [{ c: ['Итого', '', '', numFixed(area, 1), int(vol), '', ''], cls: 'sum' } as const]
          : []),
      ],
    ),
    ...noteOf(c, 'params'),
    ...(c.on('key') ? [keyDecisions(c)] : []),
  ];
}

/** The decisions as the engineer or the assistant wrote them for this object, else what the calculation says. */
function keyDecisions({ kp: { pitch }, m }: TkpContext): TablePart {
  // A missing pitch, a missing list and an empty list all fall through to the calculated
  // decisions. Once a single decision is written, the written list replaces the calculated one
  // entirely; they are never merged.
  if (pitch?.key?.length) {
    // An empty title falls back to the standard one.
    return table(
      pitch.keyTitle || KEY_TITLE,
      [
        ['№', 6, 'c'],
        ['Решение', 24],
        ['Почему', 40],
        ['Иначе', 30],
      ],
      numbered(pitch.key.map(({ title, why, alt }) => [title, why, alt])),
    );
  }
  return table(
    KEY_TITLE,
    [
      ['№', 6, 'c'],
      ['Решение', 34],
      ['Что принято', 60],
    ],
    numbered(m.key.map(({ title, why }) => [title, why])),
  );
}
