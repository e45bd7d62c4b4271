// The heat balance as one table for all rooms.
import type { LoadItem } from '../../loads/items.ts';
import type { CalcMethod, LoadId } from '../../records.ts';
import { num, numFixed, roundTo, sumOf, wholePercentages } from '../../text/numbers.ts';
import type { KpContext } from './context.ts';
import { balanceKey, type ChamberGroup, groupChambers } from './groups.ts';
import { enabledLoad, type KpColdChamber } from './rooms.ts';
import { loadTitle } from './vocabulary.ts';

/** The heat balances side by side. Powers in kW; lists have a value for each group. */
export interface BalanceTable {
  /** Rooms with equal balances. */
  groups: ChamberGroup<KpColdChamber>[];
  rows: BalanceRow[];
  /** Heat that leaves the rooms. */
  credits: BalanceRow[];
  /** Sums without the credits. */
  sums: number[];
  /** The longest bar. */
  maxKw: number;
  /** The room whose shares and peaks are shown. */
  ref: KpColdChamber;
  /** Some row has a peak. */
  peaks: boolean;
  /**
   * Sums with the credits, and the sum of the credits in the reference room as a share of its gross heat; only where
   * there are any.
   */
  nets?: number[];
  netShare?: number;
  note: string;
  /** How Q0 follows from the sums. */
  formula: { f: string; v: string }[];
  /** What the heat was worked out by. */
  caption: string;
}

export interface BalanceRow {
  id: LoadId;
  title: string;
  /** Power in each group; undefined where the item does not count. */
  kw: (number | undefined)[];
  /** Share in the gross heat of the reference room, %. */
  share: number;
  /** Power in the shift, where it differs from the day's mean. */
  peak?: number;
  credit?: true;
}

export function balanceTable({ cold, top }: KpContext): BalanceTable {
  const groups = groupChambers(cold, balanceKey);
  const firsts = groups.map(({ rooms }) => rooms[0]!);
  const all = idsOf([top, ...firsts]).map((id) => rowOf(id, firsts, top));
  const gains = all.filter(({ credit }) => !credit);
  const shares = wholePercentages(gains.map(({ share }) => share));
  const rows = gains.map((row, i) => ({ ...row, share: shares[i]! }));
  const credits = all.filter(({ credit }) => credit);
  const peaks = all.some(({ peak }) => peak !== undefined);
  const values = all.flatMap(({ kw, peak }) => [...kw, peak]).filter((value) => value !== undefined);
  return {
    groups,
    rows,
    credits,
    sums: firsts.map(({ gross }) => gross),
    maxKw: Math.max(0.01, ...values.map(Math.abs)),
    ref: top,
    peaks,
    ...(credits.length > 0 && {
      nets: firsts.map(({ sum }) => sum),
      netShare: 100 + sumOf(credits.map(({ share }) => share)),
    }),
    note: noteOf(top, peaks, credits.length > 0),
    formula: formulaOf(cold, firsts, top.r.method, credits.length > 0),
    caption: captionOf(cold, top.r.method),
  };
}

/** An item that is switched off, or too small to be written, does not count. */
function countingItem(room: KpColdChamber, id: LoadId): LoadItem | undefined {
  const item = enabledLoad(room, id);
  return item && Math.abs(item.kw) >= LEAST_KW ? item : undefined;
}

const LEAST_KW = 0.005;

/** The items of the first room by their size, then what only others have. */
function idsOf([top, ...others]: readonly KpColdChamber[]): LoadId[] {
  const counting = (room: KpColdChamber) => room.r.loads.flatMap(({ id }) => countingItem(room, id) ?? []);
  const ofTop = counting(top!).sort((a, b) => Math.abs(b.kw) - Math.abs(a.kw));
  return [...new Set([...ofTop, ...others.flatMap(counting)].map(({ id }) => id))];
}

function rowOf(id: LoadId, firsts: readonly KpColdChamber[], top: KpColdChamber): BalanceRow {
  const items = firsts.map((room) => countingItem(room, id));
  const ofTop = countingItem(top, id);
  const peak = top.r.method === 'modern' ? peakOf(ofTop) : undefined;
  return {
    id,
    title: titleOf(id, firsts, top),
    kw: items.map((item) => item?.kw),
    share: ofTop && top.gross > 0 ? roundTo((ofTop.kw / top.gross) * 100, ofTop.credit ? 1 : 0.01) : 0,
    ...(peak !== undefined && { peak }),
    ...([ofTop, ...items].some((item) => item?.credit) && { credit: true }),
  };
}

/** One title for what is frozen in one room and cooled in another. */
function titleOf(id: LoadId, firsts: readonly KpColdChamber[], top: KpColdChamber): string {
  const counting = [top, ...firsts].filter((room) => countingItem(room, id));
  const titles = new Set(counting.map(({ c }) => loadTitle(id, c.input)));
  return titles.size > 1 ? 'Охлаждение и заморозка продукта и тары' : [...titles][0]!;
}

/** Power of an item in the shift, where that differs from the day's mean. */
function peakOf(item: LoadItem | undefined): number | undefined {
  if (item?.peakKw === undefined) return undefined;
  return item.credit || Math.abs(item.peakKw - item.kw) > LEAST_KW ? item.peakKw : undefined;
}

function noteOf(top: KpColdChamber, peaks: boolean, hasCredits: boolean): string {
  const defrost = countingItem(top, 'defrost') ? ', оттайка в эти часы не идёт' : '';
  return [
    'среднесуточные теплопритоки, кВт',
    ...(peaks ? [`чёрная отметка: нагрузка в рабочую смену${defrost}`] : []),
    ...(hasCredits
      ? [
          'со знаком минус — тепло, которое уходит к более холодным камерам и на отогрев холодного продукта: оно уменьшает суточный баланс, но не пик смены',
        ]
      : []),
  ].join('; ');
}

/** How Q0 follows, with a value for each group. */
function formulaOf(
  cold: readonly KpColdChamber[],
  firsts: readonly KpColdChamber[],
  method: CalcMethod,
  hasCredits: boolean,
): BalanceTable['formula'] {
  const inputs = cold.map(({ c }) => c.input);
  const common = (values: readonly number[], text: (value: number) => string, otherwise: string) =>
    new Set(values).size === 1 ? text(values[0]!) : otherwise;
  const factor = common(
    inputs.map(({ safetyFactor }) => safetyFactor),
    (value) => numFixed(value, 2),
    'запас',
  );
  const hours = common(
    inputs.map(({ runHours }) => runHours),
    (value) => `${num(value, 1)} ч`,
    'часы работы',
  );
  const perDay = `× ${factor} × 24 / ${hours}`;
  const line = (f: string, value: (room: KpColdChamber) => number | undefined) => ({
    f,
    v: firsts
      .map(value)
      .map((kw) => (kw === undefined ? '—' : numFixed(kw, 1)))
      .join(' / '),
  });

  if (method === 'tbal') {
    const fansKw = (room: KpColdChamber) => enabledLoad(room, 'fans')?.kw ?? 0;
    return [
      line(`Теплопритоки без вентиляторов ${perDay}`, (room) => room.r.q0 - fansKw(room)),
      line('Вентиляторы воздухоохладителей', fansKw),
      line('Требуемая мощность Q0: сумма двух', ({ r }) => r.q0),
    ];
  }
  const hasIdleDay = firsts.some(({ r }) => r.qMin !== undefined);
  const day = hasCredits
    ? `Суточный баланс: итог за сутки ${perDay}${hasIdleDay ? ', не ниже дня без работы' : ''}`
    : `Суточный баланс: сумма ${perDay}`;
  const idleDay = `День без работы: ограждения, вентиляция, дыхание, оттайка, двери и вентиляторы ${perDay}`;
  const peak = `Пик смены: сумма нагрузок в смену × ${factor}${hasCredits ? ', без отрицательных статей' : ''}`;
  return [
    line(day, ({ r }) => r.q0Daily),
    ...(hasIdleDay ? [line(idleDay, ({ r }) => r.qMin)] : []),
    line(peak, ({ r }) => r.peak ?? r.q0Daily),
    line('Требуемая мощность Q0: большее из двух', ({ r }) => r.q0),
  ];
}

function captionOf(cold: readonly KpColdChamber[], method: CalcMethod): string {
  if (method === 'tbal') return 'Методика: TBAL 2.05, сверочный расчёт.';
  const isUsda = cold.some(({ c }) => c.input.products.some(({ key }) => key.startsWith('usda:')));
  const product = isUsda ? '; теплофизика продукта и тепло дыхания по USDA Agriculture Handbook 66' : '';
  return `Методика: ASHRAE Handbook: Refrigeration 2022, гл. 24; ограждения по СП 50.13330.2012${product}.`;
}
