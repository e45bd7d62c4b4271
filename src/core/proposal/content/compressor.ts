// Why this compressor, and the regime that the refrigerating machine works in.
import { coversDuty, fallsShort, ratedCompressors } from '../../refrigeration/unit/selection.ts';
import { compressorsWord } from '../../refrigeration/unit/unitWords.ts';
import { fmtPct, fmtSignedTemp, num, numFixed } from '../../text/numbers.ts';
import type { KpContext } from './context.ts';
import { isTooWeak } from './facts.ts';
import { type ChamberGroup, type DecisionCard, decisionCards, largestText } from './groups.ts';
import type { CompressorSummary, KpColdChamber } from './rooms.ts';
import { capacityControlNote, motorVersionNote } from './unitNotes.ts';
import { kwText, powerBasis, readsSmaller } from './vocabulary.ts';
import { systemWith } from './whatIf.ts';

/**
 * What the two ways of arguing have to supply; the id is added in `compressorCard`.
 */
type Argument = Omit<DecisionCard, 'id' | 'scope'>;

/**
 * Rooms that agree in compressor, regime, refrigerant, condenser margin and control of the unit
 * share one card. A text that comes to depend on something else of the room needs that in the key
 * too, or it would speak for rooms it does not fit.
 */
export function compressorCard(context: KpContext): DecisionCard[] {
  // Without a compressor summary the first entry is undefined, so such rooms are grouped by their
  // regime and unit alone.
  const key = ({ comp, eq, eqIn }: KpColdChamber) => [
    comp && [comp.brand, comp.model, comp.count],
    eq.t0,
    eq.tk,
    eqIn.refrigerant,
    eq.condMarginPct,
    eq.unit.control,
    eq.unit.blocked,
  ];
  return decisionCards(context, key, (top, group) => ({
    id: 'compressor',
    ...(top.comp ? chosenModel(top, group, top.comp) : requirements(top, group)),
  }));
}

// ---------------------------------------------------------------- without a model

function requirements(top: KpColdChamber, group: ChamberGroup<KpColdChamber>): Argument {
  const { eq, eqIn } = top;
  const { model } = eq.unit;
  // The unit may name a model although there is no summary of its performance. Then the reason is
  // the lack of data in this regime, not the lack of a choice.
  const reason = model
    ? `У компрессора ${model.brand} ${model.model} нет данных в этом режиме`
    : 'Модель компрессора не выбрана';
  return {
    title: 'Режим холодильной машины',
    val: `${regimeText(top)}, ${eqIn.refrigerant}`,
    why: `${basisText(top)} ${reason}: в спецификации требование не меньше ${needText(group)} в этом режиме, это Q0 и 3 % на потери во всасывающей линии. ${capacityControlNote(eq.unit).why}`,
    src: eq.exact
      ? 'расчёт режима · цикл по свойствам хладагента (CoolProp)'
      : 'расчёт режима · оценка мощности по доле цикла Карно',
    alt: smallerCondenser(top),
  };
}

/** What a condenser without its margin, or a smaller one, would do. */
function smallerCondenser(room: KpColdChamber): string {
  const { eq, eqIn } = room;
  const margin = eq.condMarginPct;
  // With a margin, the temperature difference grows in proportion: 10 K and 15 % give 11.5 K.
  // Without one, a condenser that needs 5 K more is taken for comparison, so 10 K becomes 15 K.
  const dtCond = margin > 0 ? eqIn.dtCond * (1 + margin / 100) : eqIn.dtCond + 5;
  // The whole system is worked out again with that difference, which gives the condensation and
  // the power that the sentence compares.
  const other = systemWith(room, { dtCond });
  const dt = `${num(dtCond, 1)} К`;
  // Where the two powers would not read as different, a second decimal is shown; otherwise the
  // sentence could claim a rise between two equal figures.
  const decimals = readsSmaller(eq.power, other.power) ? 1 : 2;
  const power = `с ${numFixed(eq.power, decimals)} до ${kwText(other.power, decimals)} (${powerBasis(eq)})`;
  return margin > 0
    ? `Конденсатор ровно на расчётные ${kwText(eq.qk)} при недоборе воздуха отводил бы это тепло только при разности ${dt} вместо ${num(eqIn.dtCond, 1)}: конденсация поднялась бы до ${fmtSignedTemp(other.tk)}, потребляемая мощность выросла бы ${power}.`
    : `Конденсатор меньшей поверхности с разностью ${dt} поднял бы конденсацию до ${fmtSignedTemp(other.tk)}: потребляемая мощность выросла бы ${power}.`;
}

// ---------------------------------------------------------------- a model of the catalogue

function chosenModel(
  top: KpColdChamber,
  group: ChamberGroup<KpColdChamber>,
  comp: CompressorSummary,
): Argument {
  const { eq } = top;
  const { brand, model, count, totalKw, reservePct } = comp;
  const gives = `${count > 1 ? `${compressorsWord(count)} дают` : 'компрессор даёт'} ${kwText(totalKw)}`;
  const weak = isTooWeak(reservePct);
  // The reserve is negative where the compressor is weak, so its sign is turned: −12 reads as 12 %
  // less than needed. A slight shortfall that does not count as weak is shown as a reserve of 0.
  const reserve = weak
    ? `это на ${fmtPct(-reservePct)} меньше нужного`
    : `запас ${fmtPct(Math.max(0, reservePct))}`;
  // Without a unit model the note is an empty object, and its missing texts are filtered out
  // further down.
  const motor = eq.unit.model ? motorVersionNote(eq.unit.model.brand, eq.unit.model.model, eq.t0) : {};
  const control = capacityControlNote(eq.unit);
  const why = [
    basisText(top),
    `Нужно ${needText(group)}: это Q0 и 3 % на потери во всасывающей линии. В этом режиме ${gives}, ${reserve}.`,
    motor.why,
    control.why,
  ];
  const common = {
    title: 'Компрессор и режим',
    val: `${count > 1 ? `${count} × ` : ''}${brand} ${model}, ${regimeText(top)}`,
    why: why.filter(Boolean).join(' '),
    src: sourceText(comp),
  };
  const sizes = sizesOf(top, comp);
  // A compressor that is too weak gets only the size that would suffice. Its neighbours in the
  // series and the brief argument are skipped.
  if (weak) return { ...common, alt: largerSize(sizes, eq.qComp, comp) };
  const others = otherSizes(sizes, eq.qComp, comp);
  // A note on the motor takes the place of the second alternative: of the other sizes only the
  // first is then kept.
  const alt = [...(motor.alt && others[0] ? [others[0], motor.alt] : others), control.alt]
    .filter(Boolean)
    .join(' ');
  // If neither sizes nor notes gave a text, the smallest size of the series is named. The brief is
  // added only where there are other sizes to compare with and the capacity covers the duty.
  return {
    ...common,
    alt: alt || smallestSize(sizes, comp),
    // Far more than needed is nothing to point out.
    ...(others.length > 0 &&
      coversDuty(totalKw, eq.qComp) && {
        brief: {
          title: `Компрессор${count > 1 ? 'ы' : ''} ${brand} ${model}: ${reserve}`,
          why: `В режиме ${regimeText(top)} ${gives} при нужных ${numFixed(eq.qComp, 1)}.`,
          alt: others.join(' '),
        },
      }),
  };
}

function sourceText({ brand, analogOf, estimated, source, calculated }: CompressorSummary): string {
  // The order matters: an analogue is named before a general estimate, and the catalogue is cited
  // only where neither applies. Of its source, the part before the first semicolon is printed.
  if (analogOf) return `оценка по ${analogOf} той же геометрии, пересчёт на режим`;
  if (estimated) return `${brand}: оценка по ряду, пересчёт на режим`;
  return `каталог ${source.split(';')[0]}${calculated ? ', пересчёт на режим' : ''}`;
}

/** A size of the series: models that differ only in their motor give the same. */
interface Size {
  /** Name with the number of compressors, where the unit has several: "3 × H151CS". */
  name: string;
  /** Power of all compressors together. */
  kw: number;
}

/** The sizes of the series from the smallest up. */
function sizesOf({ eq, eqIn }: KpColdChamber, { type, brand, count }: CompressorSummary): Size[] {
  // All sizes are rated at the evaporation and condensation of this room, so their powers can be
  // compared with what it needs.
  const rated = ratedCompressors({ type, brand, refrigerant: eqIn.refrigerant, t0: eq.t0, tc: eq.tk });
  // Watts of one compressor become kilowatts of all: 12 000 W with 3 compressors are 36 kW. The
  // sizes are compared with the total need, so the count has to be in.
  const models = rated
    .map(({ compressor, w }) => ({ name: compressor.model, kw: (w / 1000) * count }))
    .sort((a, b) => a.kw - b.kw);
  return models.map(({ kw }) => {
    // Powers within 0.5 % of each other are one size. If all its names share the part before the
    // first hyphen, that part is the name; otherwise the first model stands for them. Each model
    // keeps its own entry, so equal sizes can follow one another in the list.
    const names = models.filter((other) => Math.abs(other.kw / kw - 1) <= 0.005).map(({ name }) => name);
    const families = new Set(names.map((name) => name.split('-')[0]!));
    const name = names.length > 1 && families.size === 1 ? [...families][0]! : names[0]!;
    return { name: count > 1 ? `${count} × ${name}` : name, kw };
  });
}

/** The largest size that does not suffice, and the next one above the chosen. */
function otherSizes(sizes: readonly Size[], need: number, { totalKw }: CompressorSummary): string[] {
  // The list ascends, so the last size below the need is the largest that does not suffice.
  const smaller = sizes.findLast(({ kw }) => readsSmaller(kw, need));
  // The 0.5 % skips models of the same size as the chosen one, which would be no alternative.
  const larger = sizes.find(({ kw }) => kw > totalKw * 1.005);
  // An engineer may have taken more than he needs: then others stand between.
  const isNext = !sizes.some(({ kw }) => smaller && kw > smaller.kw * 1.005 && kw < totalKw * 0.995);
  const texts: string[] = [];
  if (smaller) {
    // With sizes of 8, 10 and 13 kW, a need of 9 and 13 chosen, the 10 lies between. The 8 is then
    // not called the previous size.
    const size = isNext ? 'Предыдущий типоразмер' : 'Типоразмер';
    texts.push(`${size} ${smaller.name} даёт ${kwText(smaller.kw)}: меньше нужного.`);
  }
  if (larger) {
    const size = smaller && isNext ? 'Следующий' : 'Следующий типоразмер';
    // The reserve is measured against the need, not against the chosen size: 13 kW for a need of
    // 10 is 30 %.
    const reserve = fmtPct((larger.kw / need - 1) * 100);
    texts.push(`${size} ${larger.name}: ${kwText(larger.kw)}, запас вырос бы до ${reserve}.`);
  }
  return texts;
}

/** The sentence about the smallest size, where all sizes suffice and the chosen one is the largest. */
function smallestSize([smallest]: readonly Size[], { brand, totalKw }: CompressorSummary): string {
  // The smallest size is no alternative if it is missing or about as strong as the chosen one.
  if (!smallest || smallest.kw > totalKw * 0.995) {
    return `Другой типоразмер ${brand} в этом режиме не подходит по производительности.`;
  }
  return `Нужное даёт и ${smallest.name}: ${kwText(smallest.kw)}.`;
}

function largerSize(sizes: readonly Size[], need: number, { brand, count }: CompressorSummary): string {
  // The first size in ascending order that does not fall short is the smallest that suffices.
  const enough = sizes.find(({ kw }) => !fallsShort(kw, need));
  // The sizes count all compressors together, so the need is divided to name what a single one
  // would have to give: 30 kW with two is 15 kW each.
  if (!enough) return `Типоразмера на ${kwText(need / count)} у ${brand} нет: компрессоров нужно больше.`;
  return `Нужное даёт ${enough.name}: ${kwText(enough.kw)}.`;
}

// ---------------------------------------------------------------- words

/** How evaporation and condensation come about. */
function basisText({ c: { input }, eq, eqIn }: KpColdChamber): string {
  // The heat of the compressor is mentioned only where the condenser was really sized by it.
  const heat =
    eq.qkBasis.by === 'compressor'
      ? ` на тепло ${eq.unit.count > 1 ? 'компрессоров' : 'компрессора'} (холод и мощность)`
      : '';
  const margin =
    eq.condMarginPct > 0 ? ` с запасом ${fmtPct(eq.condMarginPct)} на недобор воздуха вентиляторами` : '';
  // The condenser is named only if there is something to say of it; otherwise the sentence ends
  // with the temperature difference.
  const condenser = heat || margin ? `, конденсатор${heat}${margin}` : '';
  return `Кипение: ${fmtSignedTemp(input.room.tRoom)} минус ${num(eq.dtEvap, 1)} К. Конденсация: ${fmtSignedTemp(input.climate.tOutside)} плюс ${num(eqIn.dtCond, 1)} К${condenser}.`;
}

/** "−25 °C / +43 °C": evaporation and condensation. */
function regimeText({ eq }: KpColdChamber): string {
  return `${fmtSignedTemp(eq.t0)} / ${fmtSignedTemp(eq.tk)}`;
}

/**
 * The rooms of a group may need different capacities, and the largest is the one stated.
 */
function needText(group: ChamberGroup<KpColdChamber>): string {
  return largestText(group, ({ eq }) => eq.qComp, kwText);
}
