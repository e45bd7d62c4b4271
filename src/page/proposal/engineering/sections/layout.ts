/*
 * Shows the equipment plan, the storage layouts and the refrigeration schemes, in that order, each
 * if its block is on and has something to show. Plan and storage are followed by their notes as
 * separate parts, whereas the schemes carry theirs in the last sheet. Rooms of one group share a
 * scheme: the drawing uses the group's top room, and a table gives the figures of every system
 * beside it.
 */
import type { ChamberGroup } from '../../../../core/proposal/content/groups.ts';
import type { KpColdChamber } from '../../../../core/proposal/content/rooms.ts';
import { schemeNodes, systemFigures } from '../../../../core/proposal/content/schemeTables.ts';
import { roomInText } from '../../../../core/text/words.ts';
import type { TkpContext } from '../context.ts';
import { noteOf, schemeSheet, type TablePart, type TkpPart, table } from '../parts.ts';

const PLAN_HEIGHT = 1050;

/** Where everything stands, and how the refrigerant runs. */
export function layoutSection(c: TkpContext): TkpPart[] {
  const { on, m } = c;
  return [
    ...(on('layout') && m.schemes.length > 0 ? [...plan(c), ...noteOf(c, 'layout')] : []),
    ...(on('storage') && m.storage.length > 0 ? [...storage(c), ...noteOf(c, 'storage')] : []),
    ...(on('scheme')
      ? m.schemes.flatMap((group, i) => scheme(group, c, i === m.schemes.length - 1 ? c.note('scheme') : ''))
      : []),
  ];
}

function plan({ m }: TkpContext): TkpPart[] {
  return [
    {
      part: 'figure',
      title: 'План расстановки оборудования',
      fill: true,
      isSheet: true,
      drawing: {
        drawing: 'equipmentPlan',
        chambers: m.chambers,
        maxH: PLAN_HEIGHT,
        named: m.scope.namedRooms,
      },
    },
    facts('Размещение оборудования', 30, m.planFacts),
  ];
}

/**
 * Each group gets its own sheet. Its table is attached to the figure rather than returned as a
 * part of its own, which is what ties the two together.
 */
function storage({ m }: TkpContext): TkpPart[] {
  return m.storage.map((group) => ({
    part: 'figure',
    title: `Складирование продукта: ${roomInText(group.label)}`,
    fill: true,
    isSheet: true,
    drawing: { drawing: 'storage', group },
    // On the next page it would stand above the drawing of another room.
    tables: [facts('Места хранения и вместимость', 40, group.rows)],
  }));
}

/**
 * Here width is the share of the first column out of 100, and the second takes the remainder: 30
 * leaves 70 for the values, 40 leaves 60.
 */
function facts(title: string, width: number, rows: readonly { k: string; v: string }[]): TablePart {
  return table(
    title,
    [
      ['Параметр', width],
      ['Значение', 100 - width],
    ],
    rows.map(({ k, v }) => [k, v]),
  );
}

function scheme(group: ChamberGroup<KpColdChamber>, { m }: TkpContext, note: string): TkpPart[] {
  // One list feeds both the drawing and the table of elements, so a position number means the same
  // element in both. Build them from separate calls or filters and they could drift apart.
  const nodes = schemeNodes(group);
  // Sharing changes three things together: the title names the rooms, the drawing is asked for in
  // its plain form, and the table of system parameters is added with a row for each system.
  const isShared = group.rooms.length > 1;
  const about = isShared || m.schemes.length > 1 ? `: ${roomInText(group.label)}` : '';
  return schemeSheet(
    {
      title: `Схема холодильной системы${about}`,
      drawing: {
        drawing: 'refrigeration',
        eq: group.top.eq,
        nodes: nodes.map(({ n }) => n),
        plain: isShared,
      },
      tables: [
        ...(isShared ? [systems(group)] : []),
        table(
          'Перечень элементов схемы',
          [
            ['Поз.', 9, 'c'],
            ['Наименование', 55],
            ['Кол.', 14, 'r'],
            ['Примечание', 22],
          ],
          nodes.map(({ n, title, qty, rooms = '' }) => [String(n), title, qty, rooms]),
        ),
      ],
    },
    note,
  );
}

function systems(group: ChamberGroup<KpColdChamber>): TablePart {
  return table(
    'Параметры систем',
    [
      ['Система', 28],
      ['t0, °C', 18, 'r'],
      ['Qво, кВт', 18, 'r'],
      ['Qк, кВт', 18, 'r'],
      ['Трасса, м', 18, 'r'],
    ],
    systemFigures(group).map(({ name, t0, q0, qk, run }) => [name, t0, q0, qk, run]),
  );
}
