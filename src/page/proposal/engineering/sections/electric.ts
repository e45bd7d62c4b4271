/*
 * Lists the supply of each control panel and, in the full version, adds a circuit scheme for each
 * group of like panels. The supply table works room by room, while the schemes work by group: one
 * drawing of the group's top room, with a table of how the others differ from it. That table is
 * turned on its side when there are more feeders than panels.
 */
import type { ChamberGroup } from '../../../../core/proposal/content/groups.ts';
import {
  type PanelDifferencesRow,
  panelDifferences,
  panelSupply,
  suppliesTotal,
} from '../../../../core/proposal/content/panelDifferences.ts';
import type { KpColdChamber } from '../../../../core/proposal/content/rooms.ts';
import { int, num } from '../../../../core/text/numbers.ts';
import { roomInText } from '../../../../core/text/words.ts';
import type { TkpContext } from '../context.ts';
import { noteOf, schemeSheet, type TablePart, type TkpPart, table } from '../parts.ts';

/** Behind the name of the panel that the scheme shows. */
const TOP = ' (на схеме)';

/** The control panels, their supplies and schemes. */
export function electricSection(c: TkpContext): TkpPart[] {
  const { elec, served } = c.m;
  // In the full version the section's note travels with the last scheme, so that it closes the
  // section on that sheet; otherwise it follows the supply table as a part of its own.
  return [
    supplies(served),
    ...(c.isFull
      ? elec.flatMap((group, i) =>
          scheme(group, elec.length, i === elec.length - 1 ? c.note('electric') : ''),
        )
      : noteOf(c, 'electric')),
  ];
}

function supplies(cold: readonly KpColdChamber[]): TablePart {
  // One row per room, even where several rooms share a scheme. The total appears from two rooms
  // on, since for one it would repeat the row above.
  return table(
    'Щиты управления: расчётная нагрузка и ввод',
    [
      ['Щит', 24],
      ['Pр, кВт', 14, 'r'],
      ['Iр, А', 14, 'r'],
      ['Вводной автомат', 24],
      ['Кабель ввода', 24],
    ],
    [
      ...cold
        .map(panelSupply)
        .map(({ name, kw, ib, breaker, cable }) => [name, kw, ib, breaker, `${cable} мм²`]),
      ...(cold.length > 1 ? [{ c: ['Итого', suppliesTotal(cold), '', '', ''], cls: 'sum' } as const] : []),
    ],
  );
}

function scheme(group: ChamberGroup<KpColdChamber>, groups: number, note: string): TkpPart[] {
  const { rooms, top, label } = group;
  // A shared scheme is always titled with its rooms, even if it is the only one. A single room is
  // named when there are other schemes to tell it from.
  const isShared = rooms.length > 1;
  return schemeSheet(
    {
      title: `Схема электрическая принципиальная щита${isShared || groups > 1 ? `: ${roomInText(label)}` : ''}`,
      drawing: { drawing: 'electric', scheme: top.el },
      tables: [...(isShared ? [differences(group)] : []), controlCables(top)],
    },
    note,
  );
}

/**
 * Fixed columns take 18 + 9 + 9 + 18 = 54 and the feeders share the other 46. With no feeders the
 * supply column widens to 64 instead, so the total is 100 either way.
 */
function differences(group: ChamberGroup<KpColdChamber>): TablePart {
  const { feeders, rows } = panelDifferences(group);
  const title = 'Отличия щитов одного вида';
  // Five feeders on three panels would get 46 / 5 = 9.2 each, whereas turned round the three
  // panels get 72 / 3 = 24. With equal counts the panels stay as rows.
  if (feeders.length > rows.length) return differencesByPanel(title, feeders, rows);
  return table(
    title,
    [
      ['Щит', 18],
      ['Pр, кВт', 9, 'r'],
      ['Iр, А', 9, 'r'],
      ['Ввод QF1', feeders.length > 0 ? 18 : 64],
      ...feeders.map((title) => [title, 46 / feeders.length] as const),
    ],
    rows.map(({ name, isTop, kw, ib, breaker, cable, feeders: own }) => [
      `${name}${isTop ? TOP : ''}`,
      kw,
      ib,
      `${breaker}, ${cable}`,
      ...own.map((text) => text || '—'),
    ]),
  );
}

/** A column for each panel, where one for each feeder would be too narrow for its text. */
function differencesByPanel(
  title: string,
  feeders: readonly string[],
  rows: readonly PanelDifferencesRow[],
): TablePart {
  // The first column holds 28 and the panels split the rest. The cells below are looked up by
  // feeder index, so each row's feeders must be in the same order as the list of feeder titles; an
  // empty or absent entry prints a dash.
  const width = 72 / rows.length;
  return table(
    title,
    [['Щит', 28], ...rows.map(({ name, isTop }) => [`${name}${isTop ? TOP : ''}`, width] as const)],
    [
      ['Pр, кВт', ...rows.map(({ kw }) => kw)],
      ['Iр, А', ...rows.map(({ ib }) => ib)],
      ['Ввод QF1', ...rows.map(({ breaker, cable }) => `${breaker}, ${cable}`)],
      ...feeders.map((feeder, i) => [feeder, ...rows.map((row) => row.feeders[i] || '—')]),
    ],
  );
}

/**
 * Length is that of one cable, with the count behind it when there are several: 15 m laid twice
 * reads "15 × 2", not 30.
 */
function controlCables({ el }: KpColdChamber): TablePart {
  return table(
    'Кабели управления',
    [
      ['Куда', 30],
      ['Кабель', 20],
      ['Длина, м', 12, 'r'],
      ['Назначение', 38],
    ],
    el.control.map(({ to, mark, cores, mm2, lengthM, count, purpose }) => [
      to,
      `${mark} ${cores}×${num(mm2, 2)}`,
      `${int(lengthM)}${count > 1 ? ` × ${count}` : ''}`,
      purpose,
    ]),
  );
}
