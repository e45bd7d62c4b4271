/*
 * Builds the appendix from two independent tables, the standards with what each is used for and
 * the numbered limits of accuracy; either can be switched off, and with both off the result is an
 * empty list.
 */
import type { TkpContext } from '../context.ts';
import { numbered, type TkpPart, table } from '../parts.ts';

/** What the calculation rests on, and how far it reaches. */
export function normsAppendix({ on, m }: TkpContext): TkpPart[] {
  return [
    ...(on('sources')
      ? [
          table(
            'Нормативные документы и источники',
            [
              ['Документ', 34],
              ['Применение', 66],
            ],
            m.sources.map(({ name, what }) => [name, what]),
          ),
        ]
      : []),
    ...(on('limits')
      ? [
          table(
            'Границы точности расчёта',
            [
              ['№', 7, 'c'],
              ['Допущение', 93],
            ],
            numbered(m.limits.map((text) => [text])),
          ),
        ]
      : []),
  ];
}
