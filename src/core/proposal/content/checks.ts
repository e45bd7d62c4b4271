// What was checked, and what the checks found. The customer reads only what is in order; the rest is for the engineer.
import { leastFinMm } from '../../coolers/checks.ts';
import { batchesADay, batchHours } from '../../loads/freezing.ts';
import { balanceRemarks } from '../../loads/projectLoads.ts';
import type { ChamberInput, ProductLoad } from '../../records.ts';
import { compressorsWord } from '../../refrigeration/unit/unitWords.ts';
import { isFault, type RemarkCode } from '../../remark.ts';
import { fmtTonnes, num, roundTo, TOLERANCE } from '../../text/numbers.ts';
import { decimalComma } from '../../text/typography.ts';
import { lowerFirst } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { dewMargin, isTooWeak } from './facts.ts';
import { groupChambers, isOfSomeRooms } from './groups.ts';
import type { CompressorSummary, KpColdChamber } from './rooms.ts';
import { batchesText, kwText } from './vocabulary.ts';

export interface KpChecks {
  ok: string[];
  bad: string[];
}

/**
 * A fault carries the name of its room only where there are several cold rooms. Equal texts are
 * then listed once, in the order in which they first came up.
 */
export function kpChecks(context: Pick<KpContext, 'cold' | 'rooms'>): KpChecks {
  const { cold } = context;
  const faults = cold.flatMap((room) =>
    faultsOf(room).map((text) => (cold.length > 1 ? `${room.c.name}: ${text}` : text)),
  );
  return {
    ok: [
      ...passed(context, ({ cd }) => [roundTo(cd.throwM, 0.01), throwLimit(cd)], throwText),
      ...passed(context, ({ cd, c }) => [cd.r.finMm, leastFin({ cd, c })], finText),
      ...condensationText(cold),
    ],
    bad: [...new Set(faults)],
  };
}

/** What the check says of each group of rooms that pass it. */
function passed(
  context: Pick<KpContext, 'cold' | 'rooms'>,
  key: (room: KpColdChamber) => unknown,
  textOf: (room: KpColdChamber) => string | undefined,
): string[] {
  // Rooms with the same key share one sentence, written from the top room of their group, so the
  // key has to hold the figures that the sentence prints.
  const groups = groupChambers(context.cold, key);
  const isOfSome = groups.length > 1 || isOfSomeRooms(context);
  return groups.flatMap(({ label, top }) => {
    const text = textOf(top);
    // A check that failed yields no text and leaves no trace in this list.
    if (text === undefined) return [];
    return [isOfSome ? `${label}: ${text}` : text];
  });
}

/**
 * The throw of the chosen model counts first; without one, the limit of the cooler type applies.
 */
function throwLimit({ model, r }: KpColdChamber['cd']): number {
  return model?.m.throwM ?? r.type.throwMax;
}

function throwText({ cd }: KpColdChamber): string | undefined {
  const limit = throwLimit(cd);
  // The margin of 0.01 m absorbs rounding: with a limit of 12 m, a throw of 12.005 m passes and
  // one of 12.02 m does not.
  if (cd.throwM > limit + 0.01) return undefined;
  const what = cd.model?.m.throwM ? 'дальности струи' : 'пределе';
  return `продув ${num(cd.throwM, 1)} м при ${what} ${num(limit, 1)} м`;
}

function leastFin({ cd, c }: Pick<KpColdChamber, 'cd' | 'c'>): number {
  return leastFinMm(cd.r.type.id, c.input.room.tRoom);
}

function finText(room: KpColdChamber): string | undefined {
  const { finMm } = room.cd.r;
  const least = leastFin(room);
  // The tolerance keeps a spacing that equals the minimum from failing through floating-point
  // error.
  return finMm >= least - TOLERANCE ? `шаг ламелей ${num(finMm, 1)} мм при минимуме ${least} мм` : undefined;
}

function condensationText(cold: readonly KpColdChamber[]): string[] {
  const margins = cold.flatMap((room) => dewMargin(room) ?? []);
  // One sentence speaks for all rooms, so the smallest margin decides, and a margin of exactly
  // zero does not pass. Rooms without a margin are left out. The length has to be tested because
  // `Math.min()` of nothing is Infinity, which would count as passed.
  return margins.length > 0 && Math.min(...margins) > 0 ? ['панели без конденсата снаружи'] : [];
}

/** The customer reads the mass, so the engineer is asked once more about one that cannot be. */
const OF_MASS: readonly RemarkCode[] = [
  'batchesPerDay',
  'massOverPlaces',
  'massOverVolume',
  'dailyOverStored',
];

/**
 * Gathers the faults of one room from its products, mass, cooler, compressor and unit, in this
 * order. Decimal commas are set at the very end, so texts that come from elsewhere get them too.
 */
function faultsOf({ c, cd, comp, eq }: KpColdChamber): string[] {
  // `unitTooSmall` is left out here, as a weak compressor gets a sentence with its figures below.
  // `unitSeries` is left out only where the motor warning is printed, otherwise it would be lost.
  const ofUnit = eq.unit.remarks
    .filter(isFault)
    .filter(
      ({ code }) => code !== 'unitTooSmall' && !(code === 'unitSeries' && comp?.motorWarn !== undefined),
    );
  const { input } = c;
  // These remarks are picked by their code alone, not by `isFault` as those of the cooler and the
  // unit are.
  const ofMass = balanceRemarks(input).filter(({ code }) => OF_MASS.includes(code));
  const texts = [
    ...input.products.flatMap((product) => slowBatchText(product, input)),
    ...ofMass.map(({ text }) => lowerFirst(text)),
    ...cd.remarks.filter(isFault).map(({ text }) => text),
    ...(comp && isTooWeak(comp.reservePct)
      ? [`${compressorsGive(comp)} ${kwText(comp.totalKw)} при нужных ${kwText(eq.qComp)}.`]
      : []),
    ...(comp?.motorWarn === undefined ? [] : [`компрессор ${comp.brand} ${comp.model}, ${comp.motorWarn}.`]),
    ...ofUnit.map(({ text }) => `агрегат: ${text}.`),
  ];
  return texts.map(decimalComma);
}

/** The customer is promised the time that a batch takes, not the one that was entered, and as many as a day has. */
function slowBatchText(product: ProductLoad, input: ChamberInput): string[] {
  // Without an entered time a batch is taken to last 24 h. Both times are compared as printed, so
  // 30 and 30.02 count as equal and no one reads "30 instead of 30".
  const given = num(product.processHours ?? 24, 1);
  const promised = num(batchHours(product, input), 1);
  if (promised === given) return [];
  const { mass, batchesPerDay = 1 } = product;
  const daily = batchesADay(product, input);
  const tonnes = (batches: number) => `(${fmtTonnes(mass * batches)})`;
  // If not even one batch fits into a day, there is no number to print and the text says less than
  // a batch.
  const left = daily > 0 ? `${batchesText(daily)} ${tonnes(daily)}` : 'меньше партии';
  // The daily count is mentioned only where it falls short of the entered one. With 400 kg, 6
  // batches entered and 1 possible it reads "1 партия (0,4 т) вместо 6 (2,4 т)".
  const fewer =
    daily < batchesPerDay ? `, в сутки ${left} вместо ${num(batchesPerDay, 1)} ${tonnes(batchesPerDay)}` : '';
  return [
    `партия «${product.name}» замерзает за ${promised} ч, а задано ${given}: заказчику обещано ${promised} ч${fewer}.`,
  ];
}

function compressorsGive({ count, brand, model }: CompressorSummary): string {
  return count > 1 ? `${compressorsWord(count)} ${brand} ${model} дают` : `компрессор ${brand} ${model} даёт`;
}
