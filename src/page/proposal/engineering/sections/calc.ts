/*
 * Builds the heat-load part of the proposal: the balance of all chamber groups, the capacity each
 * group needs, the worked steps behind the figures and the effect of the input data on Q0.
 * columnsOf first cuts the groups into runs of columns, and the balance and capacity tables are
 * then both drawn from those same runs, so they break at the same groups. The step tables take one
 * group each and don't depend on the runs. The loads and sensitivity blocks switch on separately,
 * and each needs its data as well as its switch.
 */
import { EXISTING_WALL } from '../../../../core/loads/envelope.ts';
import type { LoadItem } from '../../../../core/loads/items.ts';
import type { BalanceRow, BalanceTable } from '../../../../core/proposal/content/balance.ts';
import { type ChamberGroup, groupInText } from '../../../../core/proposal/content/groups.ts';
import type { KpColdChamber } from '../../../../core/proposal/content/rooms.ts';
import type { Sensitivity } from '../../../../core/proposal/content/sensitivity.ts';
import type { SoldScope } from '../../../../core/proposal/soldScope.ts';
import { fmtPct, fmtSigned, numFixed } from '../../../../core/text/numbers.ts';
import { formulaText } from '../../../../core/text/typography.ts';
import { roomInText } from '../../../../core/text/words.ts';
import { fmtBalanceKw, referenceColumn } from '../../sheets/balance.ts';
import type { TkpContext } from '../context.ts';
import { noteOf, stepValueText, subheading, type TablePart, type TkpPart, table } from '../parts.ts';
import type { TkpRow } from '../tkpBlock.ts';

/** The heat balance, and each figure of it with its formula. */
export function calcSection(c: TkpContext, no: string): TkpPart[] {
  const { on, m } = c;
  const { balanceTable, sens, cold } = m;
  // Without a balance there are no runs, and the loads block below, headings included, is left out
  // even when it is switched on.
  const parts = balanceTable ? columnsOf(balanceTable, cold) : [];
  return [
    ...(on('loads') && balanceTable
      ? [
          subheading(`${no}.1`, 'Тепловой баланс'),
          ...parts.map((columns) => balance(balanceTable, columns)),
          ...parts.map((columns) => capacity(balanceTable, columns)),
          ...noteOf(c, 'loads'),
          subheading(`${no}.2`, 'Расчёт теплопритоков по статьям'),
          ...balanceTable.groups.map((group) => steps(group, m.scope)),
        ]
      : []),
    ...(on('sens') && sens ? [sensitivity(sens, cold.length), ...noteOf(c, 'sens')] : []),
  ];
}

/** A few of the groups, so that their columns can be read. */
interface Columns {
  /**
   * Index of the first group shown; `to` is the index after the last, so both can go straight to
   * slice.
   */
  from: number;
  to: number;
  /** ": камеры 1–4" where the table has not all of them. */
  about: string;
}

/**
 * Upper limit for one table. columnsOf spreads the groups evenly under it instead of filling each
 * table to four.
 */
const MOST_COLUMNS = 4;

/**
 * Nine groups give ceil(9 / 4) = 3 parts with bounds 0, 3, 6 and 9, so three tables of three
 * columns, not 4 + 4 + 1. Five give bounds 0, round(2.5) = 3 and 5. No groups give no parts, and
 * start is then never called, so it can't divide by zero.
 */
function columnsOf({ groups }: BalanceTable, cold: readonly KpColdChamber[]): Columns[] {
  const parts = Math.ceil(groups.length / MOST_COLUMNS);
  const start = (part: number) => Math.round((part * groups.length) / parts);
  return Array.from({ length: parts }, (_, i) => {
    // The end of one part is computed as the start of the next, so rounding can neither drop a
    // group nor show it twice.
    const [from, to] = [start(i), start(i + 1)];
    const shown = groups.slice(from, to);
    // Rooms are matched by object identity, so `cold` must hold the very objects that the groups
    // hold; copies would leave the title without rooms. The order is that of `cold`.
    const rooms = cold.filter((room) => shown.some((group) => group.rooms.includes(room)));
    return { from, to, about: parts > 1 ? `: ${groupInText(rooms)}` : '' };
  });
}

/**
 * Draws one run of groups. The values in the rows, sums and nets are indexed by group over the
 * whole table, so everything is sliced by the same from and to, while `place` stays an index into
 * the unsliced values.
 */
function balance(balanceTable: BalanceTable, { from, to, about }: Columns): TablePart {
  const { groups, rows, sums, credits, nets, netShare = 0, ref, caption } = balanceTable;
  const place = referenceColumn(balanceTable);
  // Shares and peaks are those of one room: they stand beside it.
  const hasShares = place >= from && place < to;
  // Peaks need the share column's part too, because they describe the same room. In other parts
  // both columns disappear.
  const peaks = balanceTable.peaks && hasShares;
  const sharesOf = groups.length > 1 && peaks ? `Доля и нагрузка в смену — ${roomInText(ref.c.name)}. ` : '';
  // The title column takes 34, so the rest must add up to 66. With shares, peaks and two groups
  // each group gets (66 - 9 - 10) / 2 = 23.5; with neither it gets 33.
  const width = (66 - (hasShares ? 9 : 0) - (peaks ? 10 : 0)) / (to - from);
  // An undefined load prints a dash, while a zero is a real value and is formatted. The share
  // belongs to the reference column, so it is a dash when that column has no load, even if other
  // columns of the row do.
  const rowOf = ({ title, kw, share, peak }: BalanceRow) => [
    title,
    ...kw.slice(from, to).map((value) => (value === undefined ? '—' : fmtBalanceKw(value))),
    ...(hasShares ? [kw[place] === undefined ? '—' : shareText(share)] : []),
    ...(peaks ? [peak === undefined ? '' : numFixed(peak, 2)] : []),
  ];
  // What only rooms of another part have is no row here.
  const counts = ({ kw }: BalanceRow) => kw.slice(from, to).some((value) => value !== undefined);
  // Takes values for all the groups and slices them itself, so callers pass full arrays. The peak
  // cell stays empty but must be there, or the row would have fewer cells than the table has
  // columns.
  const total = (title: string, values: readonly string[], share: string): TkpRow => ({
    c: [title, ...values.slice(from, to), ...(hasShares ? [share] : []), ...(peaks ? [''] : [])],
    cls: 'sum',
  });
  return table(
    `Тепловой баланс, кВт (среднесуточно)${about}`,
    [
      ['Статья теплопритока', 34],
      ...groups.slice(from, to).map(({ label }) => [label, width, 'r'] as const),
      ...(hasShares ? [['Доля', 9, 'r'] as const] : []),
      ...(peaks ? [['В смену', 10, 'r'] as const] : []),
    ],
    [
      ...rows.filter(counts).map(rowOf),
      total(
        'Сумма теплопритоков',
        sums.map((sum) => numFixed(sum, 2)),
        '100 %',
      ),
      ...(credits.length > 0 && nets
        ? [
            ...credits.filter(counts).map(rowOf),
            total('Итог за сутки', nets.map(fmtBalanceKw), percentText(netShare)),
          ]
        : []),
    ],
    hasShares ? { note: sharesOf + caption } : {},
  );
}

function shareText(share: number): string {
  // Shares that would round to zero are shown as less than one percent. The test uses the
  // magnitude, so 0.3 and -0.3 read the same; from 0.5 up the sign is kept.
  return Math.abs(share) < 0.5 ? '< 1 %' : percentText(share);
}

function percentText(share: number): string {
  // The sign is written separately as a true minus, and the formatter gets just the magnitude.
  return `${share < 0 ? '−' : ''}${fmtPct(Math.abs(share))}`;
}

/**
 * Each formula value is one string with the groups' figures joined by " / ", in group order. It is
 * split on exactly that separator, sliced and joined again: "5,1 / — / 3,2" with from 1 and to 3
 * becomes "— / 3,2". A row whose slice is all dashes is dropped.
 */
function capacity({ groups, formula }: BalanceTable, { from, to, about }: Columns): TablePart {
  const shown = groups.slice(from, to).map(({ label }) => roomInText(label));
  return table(
    `Требуемая холодопроизводительность${about}`,
    [
      ['Величина', 70],
      [`Q, кВт${groups.length > 1 ? ` (${shown.join(' / ')})` : ''}`, 30, 'r'],
    ],
    formula
      .map(({ f, v }) => ({ f, values: v.split(' / ').slice(from, to) }))
      // What only rooms of another part have is no row here.
      .filter(({ values }) => values.some((value) => value !== '—'))
      .map(({ f, values }) => [f, values.join(' / ')]),
  );
}

/**
 * Smallest load, in kW, that gets a heading without having steps of its own.
 */
const LEAST_KW = 0.0005;

function steps({ rooms, label }: ChamberGroup<KpColdChamber>, { namedRooms }: SoldScope): TablePart {
  // The group's first room stands for all of its rooms, so a group must have at least one.
  const { r } = rooms[0]!;
  // The magnitude is compared, so negative items stay. A load below the limit is still told if it
  // has steps, because they show how the small figure came about. Disabled items are left out in
  // either case.
  const told = r.loads.filter(
    (item) => item.enabled && (Math.abs(item.kw) >= LEAST_KW || item.steps.length > 0),
  );
  return table(
    `Расчёт теплопритоков: ${roomInText(label)}`,
    [
      ['Статья, величина', 27],
      ['Формула и подстановка', 51],
      ['Значение', 12, 'r'],
      ['Ед.', 10, 'c'],
    ],
    [
      ...told.flatMap(({ title, kw, steps: own }): TkpRow[] => [
        { c: [title, '', stepValueText(kw), 'кВт'], cls: 'grp', ...(own.length > 0 && { glue: true }) },
        ...own.map((step) => stepRow(step, !namedRooms)),
      ]),
      { c: ['Итог'], cls: 'grp', glue: true },
      ...r.steps.map((step) => stepRow(step)),
    ],
    { cls: 'calc' },
  );
}

/** Where the price names a room that stands, it may be sold: no wall is called existing. */
function stepRow(
  { label, formula = '', value, unit }: LoadItem['steps'][number],
  namesExisting = true,
): TkpRow {
  // Just the first argument of the load items' steps depends on namedRooms; the closing steps of
  // the room rely on the default and keep their labels as they are.
  const title = namesExisting ? label : label.replace(EXISTING_WALL, '');
  return { c: [title, formulaText(formula), stepValueText(value), unit], cls: 'sub' };
}

/**
 * Here q and base are shown to one decimal and the change as a signed whole percent. The room is
 * named in the title when there is more than one chamber, since the figures are those of a single
 * room.
 */
function sensitivity({ room, base, rows }: Sensitivity, chambers: number): TablePart {
  const about = chambers > 1 ? `: ${roomInText(room.c.name)}` : '';
  return table(
    `Влияние исходных данных на Q0${about}, расчётное значение ${numFixed(base, 1)} кВт`,
    [
      ['Исходное условие', 64],
      ['Q0, кВт', 18, 'r'],
      ['Изменение', 18, 'r'],
    ],
    rows.map(({ title, q, dPct }) => [title, numFixed(q, 1), `${fmtSigned(dPct, 0)} %`]),
  );
}
