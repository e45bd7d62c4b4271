import { initials } from '../../../../core/proposal/company.ts';
import type { TkpContext } from '../context.ts';
import { noteOf, type TkpPart, table } from '../parts.ts';
import type { TkpRow } from '../tkpBlock.ts';

/** The terms of reference, to be signed by both sides. */
export function tzSection(c: TkpContext): TkpPart[] {
  const rows = c.m.inputs
    .filter((group) => group.rows.length > 0)
    .flatMap((group): TkpRow[] => [
      { c: [group.title], cls: 'grp', glue: true },
      ...group.rows.map(({ k, v, scope }) => ({ c: [k, scope ? `${scope}: ${v}` : v] })),
    ]);
  const contractor = initials(c.project.meta.engineer);
  return [
    table(
      'Исходные данные для расчёта',
      [
        ['Параметр', 30],
        ['Значение', 70],
      ],
      rows,
    ),
    ...noteOf(c, 'basis'),
    { part: 'flow', key: 'tz-sign', node: { draw: 'agreement', contractor } },
  ];
}
