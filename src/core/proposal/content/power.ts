// Why the refrigerating capacity was taken as it was: by the day, or by the worst hours of the shift.
import { batchHours } from '../../loads/freezing.ts';
import type { LoadItem } from '../../loads/items.ts';
import type { LoadId } from '../../records.ts';
import { DEFAULT_OPERATIONS } from '../../room/defaults.ts';
import {
  fmtPct,
  fmtSigned,
  fmtSignedTemp,
  fmtTonnes,
  num,
  numFixed,
  sumOf,
  TOLERANCE,
  timesWordRu,
} from '../../text/numbers.ts';
import { chamberGenitive, joinAnd, lowerFirst } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { type ChamberGroup, type DecisionCard, decisionCards, groupRangeText, largestBy } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';
import { kwText, loadTitle } from './vocabulary.ts';
import { q0With } from './whatIf.ts';

type Argument = Omit<DecisionCard, 'id' | 'val' | 'scope'>;

/** Heat that leaves a room, as a share of what comes in: less is no matter for a headline. */
const SMALL_CREDIT = 0.02;

const ASHRAE = 'ASHRAE Handbook: Refrigeration 2022, гл. 24';

export function powerCard(context: KpContext): DecisionCard[] {
  const key = (room: KpColdChamber) => [
    room.r.method,
    peakGoverns(room),
    room.c.input.mode,
    shiftPeakItem(room)?.id,
  ];
  return decisionCards(context, key, (top, group) => ({
    id: 'power',
    val: groupRangeText(
      group,
      ({ r }) => r.q0,
      (kw) => kwText(kw),
      'на камеру',
    ),
    ...argumentFor(top, group),
  }));
}

function argumentFor(top: KpColdChamber, group: ChamberGroup<KpColdChamber>): Argument {
  if (top.r.method === 'tbal' || top.r.peak === undefined) return byTable(top, group);
  return peakGoverns(top) ? byPeak(top) : byDay(top, group);
}

/** Whether the worst hour of the shift decides. */
function peakGoverns({ r: { peak, q0Daily } }: KpColdChamber): boolean {
  return peak !== undefined && peak > q0Daily + TOLERANCE;
}

/** The item that rises most in the shift. */
function shiftPeakItem({ r }: KpColdChamber): LoadItem | undefined {
  const rise = ({ kw, peakKw = kw }: LoadItem) => peakKw - kw;
  return largestBy(
    r.loads.filter((item) => item.enabled && !item.credit && rise(item) > 0.005),
    rise,
  );
}

function byTable(top: KpColdChamber, group: ChamberGroup<KpColdChamber>): Argument {
  const { r, c } = top;
  const heat = `Сумма теплопритоков ${kwText(r.base, 2)}`;
  const modern = kwText(
    q0With(top, (input) => {
      input.method = 'modern';
    }),
  );
  const byAshrae = `По методике ASHRAE с проверкой пика рабочей смены вышло бы ${modern}`;
  return {
    title: 'Мощность: по суточному балансу TBAL',
    why: `${ofRoom(heat, top, group)} с запасом ${reserve(top)} при работе компрессора ${num(c.input.runHours, 1)} ч в сутки; вентиляторы воздухоохладителей добавлены отдельно.`,
    src: 'методика TBAL 2.05',
    alt: `${byAshrae}.`,
    brief: {
      title: 'Мощность посчитана по суточному балансу TBAL',
      why: `${heat}, запас ${reserve(top)}, компрессор работает ${num(c.input.runHours, 1)} ч в сутки.`,
      alt: `${byAshrae} вместо ${numFixed(r.q0, 1)}.`,
    },
  };
}

function byDay(top: KpColdChamber, group: ChamberGroup<KpColdChamber>): Argument {
  const { r, c } = top;
  const heat = `Сумма теплопритоков ${kwText(top.gross, 2)}`;
  const hours = `${num(c.input.runHours, 1)} ч`;
  const [day, peak] = apart(r.q0Daily, r.peak!);
  const credits = creditItemsNote(top);
  return {
    title: 'Мощность: по суточному балансу',
    why: `${ofRoom(heat, top, group)}, запас ${reserve(top)}, компрессор работает ${hours} в сутки: ${day} кВт.${credits} Пик рабочей смены ниже: ${peak} кВт.`,
    src: ASHRAE,
    alt: `По одному пику смены вышло бы ${peak} кВт: за ${hours} работы в сутки компрессор не снял бы суточные теплопритоки.`,
    brief: {
      title: 'Мощность посчитана по суточному балансу',
      why: `${heat}, компрессор работает ${hours} в сутки, запас ${reserve(top)}.${-r.credit < SMALL_CREDIT * top.gross ? '' : credits}`,
      alt: `По одному пику смены вышло бы ${peak} кВт вместо ${day}: суточные теплопритоки компрессор не снял бы.`,
    },
  };
}

function byPeak(top: KpColdChamber): Argument {
  const { q0Daily, peak } = top.r;
  const { subject, why, load, otherwise } = peakReason(top);
  const title = `Мощность: по ${subject}, а не по среднему за сутки`;
  const [most, day, gap] = apart(peak!, q0Daily);
  return {
    title,
    why: `${why} Берём большее из двух: ${load} ${most} кВт или суточный баланс ${day} кВт.${creditItemsNote(top)}`,
    src: ASHRAE,
    alt: `По одному суточному балансу вышло бы ${day} кВт: ${otherwise(gap)}.`,
    brief: {
      title,
      why,
      alt: `По среднему за сутки вышло бы ${day} кВт вместо ${most}: ${otherwise(gap)}.`,
    },
  };
}

interface PeakReason {
  /** The subject as it stands after "по". */
  subject: string;
  why: string;
  /** What the peak is called. */
  load: string;
  /** What equipment for the day's mean would lack. */
  otherwise: (gap: string) => string;
}

function peakReason(top: KpColdChamber): PeakReason {
  const { input } = top.c;
  const item = shiftPeakItem(top);
  if (item?.id === 'product') return input.mode === 'storage' ? byInflow(top, item) : byBatch(top, item);
  const more =
    item &&
    `: ${lowerFirst(loadTitle(item.id, input))} ${PLURAL_LOADS.includes(item.id) ? 'дают' : 'даёт'} ${against(item.peakKw!, item.kw)} в среднем за сутки`;
  return {
    subject: 'пику рабочей смены',
    why: `В рабочую смену нагрузка выше средней${more ?? ' за сутки'}.`,
    load: 'пик смены',
    otherwise: (gap) => `в смену не хватало бы ${gap} кВт, камера грелась бы`,
  };
}

function against(peakKw: number, kw: number): string {
  const decimals = decimalsFor(kw);
  return `${kwText(peakKw, decimals)} против ${kwText(kw, decimals)}`;
}

/** Tenths of a small power would not show by how much another exceeds it: 0.3 kW are not twice 0.1 kW. */
function decimalsFor(kw: number): number {
  return kw < 1 ? 2 : 1;
}

/** Items whose titles are plural words. */
const PLURAL_LOADS: readonly LoadId[] = ['fans', 'doors', 'forklifts', 'walls'];

function byInflow({ c: { input } }: KpColdChamber, { kw, peakKw }: LoadItem): PeakReason {
  const { productInflowHours } = input.operations ?? DEFAULT_OPERATIONS;
  const entries = new Set(input.products.map(({ tIn }) => tIn));
  const from = entries.size === 1 ? ` с ${fmtSignedTemp(input.products[0]!.tIn)}` : '';
  const ratio = peakKw! / kw;
  const times = ratio < 1.05 ? 'больше' : `${timesWordRu(ratio)} больше`;
  const decimals = decimalsFor(kw);
  const mean = kw > 0.005 ? `: ${times} среднесуточных ${kwText(kw, decimals)}` : '';
  return {
    subject: 'часам приёмки',
    why: `Суточный завоз ${massText(input.products)}${from} поступает за ${num(productInflowHours, 1)} ч смены. В эти часы продукт даёт ${kwText(peakKw!, decimals)}${mean}.`,
    load: 'пик смены',
    otherwise: (gap) => `в часы приёмки не хватало бы ${gap} кВт, камера грелась бы`,
  };
}

function byBatch({ c: { input } }: KpColdChamber, { kw, peakKw }: LoadItem): PeakReason {
  const [product] = input.products;
  const hours = `${num(product?.processHours ?? 24, 1)} ч`;
  const promised = product ? `${num(batchHours(product, input), 1)} ч` : hours;
  const isFreezing = input.mode === 'freezing';
  // The capacity stays that of the entered time, though the product takes longer.
  const during =
    promised === hours ? ': в это время' : `. Мощность взята с запасом, на обработку за ${hours}:`;
  return {
    subject: 'времени обработки партии',
    why: `Партия ${massText(input.products)} ${isFreezing ? 'замораживается' : 'охлаждается'} за ${promised}${during} продукт даёт ${against(peakKw!, kw)} в среднем за сутки.`,
    load: 'нагрузка при обработке партии',
    otherwise: (gap) =>
      `при обработке партии не хватало бы ${gap} кВт, продукт ${promised === hours ? `не успевал бы ${isFreezing ? 'замёрзнуть' : 'охладиться'} за ${hours}` : 'замерзал бы ещё дольше'}`,
  };
}

/** What leaves the room, after a blank; empty where nothing does. */
function creditItemsNote({ r, c }: KpColdChamber): string {
  const { credit, loads, qMin, q0Daily } = r;
  if (credit >= -0.005) return '';
  // Several may be too small to read and still make up one that is not.
  const least = Math.max(-0.005, credit / 10);
  const titles = loads
    .filter((item) => item.enabled && item.credit && item.kw < least)
    .map(({ id }) => lowerFirst(loadTitle(id, c.input)));
  const isDayWithoutWork = qMin !== undefined && Math.abs(q0Daily - qMin) <= TOLERANCE;
  const instead = isDayWithoutWork
    ? ` С ними суточный баланс опустился бы ниже дня без работы, поэтому принят по дню без работы: ${kwText(qMin)}.`
    : '';
  return ` Отрицательные статьи ${fmtSigned(credit, 2)} кВт (${joinAnd(titles)}) уменьшают суточный баланс, в пик смены не входят.${instead}`;
}

/** The beginning of a sentence about one room, which a group names. */
function ofRoom(text: string, { c }: KpColdChamber, { rooms }: ChamberGroup<KpColdChamber>): string {
  return rooms.length > 1 ? `Для ${chamberGenitive(c.name)}: ${lowerFirst(text)}` : text;
}

function reserve({ c }: KpColdChamber): string {
  return fmtPct((c.input.safetyFactor - 1) * 100);
}

function massText(products: readonly { mass: number }[]): string {
  return fmtTonnes(sumOf(products.map(({ mass }) => mass)));
}

/** Two powers and their difference, kW, with as many decimals as it takes to tell them apart. */
function apart(a: number, b: number): [a: string, b: string, gap: string] {
  const decimals = Math.abs(a - b) < 0.05 ? 2 : 1;
  return [numFixed(a, decimals), numFixed(b, decimals), numFixed(Math.abs(a - b), decimals)];
}
