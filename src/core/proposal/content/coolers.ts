// Why these air coolers: what they give at the regime of the room, and what the next smaller ones would.
import {
  COOLERS,
  capacityW,
  isModelPoint,
  nearestScRegime,
  type ScRegime,
} from '../../coolers/coolerCatalog.ts';
import type { CoolerModelFit } from '../../coolers/designedCoolers.ts';
import type { CoolerModel } from '../../data/coolerModels.ts';
import { DEFAULT_ZONE_M } from '../../refrigeration/equipment.ts';
import { wallLen } from '../../room/surfaces.ts';
import { fmtPct, fmtSignedTemp, int, num, numFixed, TOLERANCE } from '../../text/numbers.ts';
import type { KpContext } from './context.ts';
import { isTooWeak } from './facts.ts';
import {
  type ChamberGroup,
  type DecisionCard,
  decisionCards,
  groupRangeText,
  largestBy,
  largestText,
} from './groups.ts';
import type { KpColdChamber } from './rooms.ts';
import { coolerNeed, kwText, readsSmaller } from './vocabulary.ts';

type Argument = Omit<DecisionCard, 'id' | 'scope'>;

const NORMS = 'EN 328 · Eurovent RS 7/C/005';
/** A choice by the rating that would fall short of the duty by so much is worth a warning. */
const SHORT_SHARE = 0.995;

export function coolersCard(context: KpContext): DecisionCard[] {
  const key = ({ cd: { model, count, r }, c }: KpColdChamber) => [
    model?.m.brand,
    model?.m.model,
    count,
    r.dt,
    c.input.room.tRoom,
    r.type.id,
  ];
  return decisionCards(context, key, (top, group) => {
    const { model } = top.cd;
    return { id: 'coolers', ...(model ? chosenModel(top, group, model) : requirements(top, group)) };
  });
}

// ---------------------------------------------------------------- without a model

function requirements(top: KpColdChamber, group: ChamberGroup<KpColdChamber>): Argument {
  const { count, areaEach, throwM, r } = top.cd;
  const need = kwText(coolerNeed(top.cd));
  const regime = regimeText(top);
  const alt = ratingAgainstDuty(top);
  const isOffRating = Math.abs(r.dt / nearestScRegime(top.c.input.room.tRoom).dt1 - 1) > 0.03;
  return {
    title: 'Воздухоохладители: требования на режим камеры',
    val: groupRangeText(
      group,
      ({ cd }) => coolerNeed(cd),
      (kw) => `${count} × ${kwText(kw)}`,
    ),
    why: `Модель из каталога не выбрана: в спецификации требования к аппарату. ${count > 1 ? 'Каждый' : 'Он'} отдаёт не меньше ${needText(group)} при ${regime}, поверхность от ${int(areaEach)} м², продув от ${num(throwM, 1)} м.${placementNote(top)}`,
    src: NORMS,
    alt,
    ...(isOffRating && {
      brief: {
        title: 'Воздухоохладители заданы требованиями на режим камеры',
        why: `Аппарат отдаёт не меньше ${need} при ${regime}.`,
        alt,
      },
    }),
  };
}

/** What a cooler chosen by its rating would give here. */
function ratingAgainstDuty({ cd: { r, qEach }, c }: KpColdChamber): string {
  const { id, dt1 } = nearestScRegime(c.input.room.tRoom);
  const share = r.dt / dt1;
  const dt = `${num(r.dt, 1)} К`;
  const rated = `Каталоги дают мощность при ΔT ${num(dt1, 1)} К (условия ${id}).`;
  if (share < 0.97) {
    return `${rated} Аппарат с номиналом ${kwText(qEach)} при нашей ΔT ${dt} отдал бы около ${kwText(qEach * share)}: мощность пропорциональна ΔT.`;
  }
  if (share > 1.03) {
    return `${rated} При нашей ΔT ${dt} нужные ${kwText(qEach)} отдаёт аппарат с номиналом около ${kwText(qEach / share)}: мощность пропорциональна ΔT.`;
  }
  return `Аппарат меньшей поверхности не снимет ${kwText(qEach)} при ΔT ${dt}: пришлось бы понижать кипение.`;
}

// ---------------------------------------------------------------- a model of a catalogue

function chosenModel(
  top: KpColdChamber,
  group: ChamberGroup<KpColdChamber>,
  { m, capW, reservePct }: CoolerModelFit,
): Argument {
  const { count, qEach, r } = top.cd;
  const { tRoom } = top.c.input.room;
  const rating = nearestScRegime(tRoom);
  const isRated =
    isModelPoint(m, tRoom, r.dt, top.eqIn.refrigerant) ||
    (Math.abs(rating.tAir - tRoom) < 0.05 && Math.abs(rating.dt1 - r.dt) < 0.05);
  const gives = `отдаёт ${kwText(capW / 1000)}, нужно ${needText(group)}`;
  const nominal = kwText(capacityW(m, rating.tAir, rating.dt1) / 1000);
  const why = isRated
    ? `Режим камеры совпадает с каталожным (${airText(tRoom, r.dt)}): аппарат ${gives}.`
    : `${whoRates(m, rating)} ${nominal} для условий ${rating.id} (${airText(rating.tAir, rating.dt1)}). При нашей ΔT ${num(r.dt, 1)} К тот же аппарат ${gives}.`;
  const common = {
    val: `${count} × ${m.brand} ${m.model}`,
    why: why + placementNote(top),
    src: `${NORMS} · ${m.estimated ? `${m.brand}: оценка по ряду` : `каталог ${m.brand}`}`,
  };
  const series = seriesOf(m, top);
  if (isTooWeak(reservePct)) {
    return {
      title: 'Воздухоохладители: мощность в режиме камеры',
      ...common,
      alt: largerModel(series, qEach),
    };
  }
  const byRating = isRated ? undefined : pickedByRating(series, qEach);
  const alt = byRating ?? smallerModel(series, qEach, capW / 1000);
  return {
    title: isRated
      ? 'Воздухоохладители: по каталожному режиму'
      : 'Воздухоохладители: подбор на режим камеры, а не по номиналу',
    ...common,
    alt,
    ...(byRating !== undefined && {
      brief: {
        title: 'Воздухоохладители подобраны на режим камеры, а не по номиналу',
        why: `${whoRates(m, rating)} ${nominal} в условиях ${rating.id}. В режиме камеры тот же аппарат отдаёт ${kwText(capW / 1000)} при нужных ${numFixed(qEach, 1)}.`,
        alt,
      },
    }),
  };
}

/** Begins the sentence on a rating: estimated from the series, printed in the catalogue, or recalculated from it. */
function whoRates(m: CoolerModel, { tAir, dt1 }: ScRegime): string {
  if (m.estimated) return 'По ряду аппарат даёт';
  return isModelPoint(m, tAir, dt1) ? 'Каталог даёт' : 'По пересчёту с каталога аппарат даёт';
}

/** A model with its rating and with what it gives here, kW. */
interface SeriesModel {
  name: string;
  nominal: number;
  here: number;
}

/** The models that could hang here in place of this one. */
function seriesOf(m: CoolerModel, { c, cd, eqIn }: KpColdChamber): SeriesModel[] {
  const { tRoom } = c.input.room;
  const { tAir, dt1 } = nearestScRegime(tRoom);
  return COOLERS.filter(
    ({ brand, kind, finMm, speed, tcMinC }) =>
      brand === m.brand &&
      kind === m.kind &&
      finMm >= m.finMm - 0.01 &&
      speed === m.speed &&
      (tcMinC === null || tRoom >= tcMinC - TOLERANCE),
  ).map((other) => ({
    name: other.model,
    nominal: capacityW(other, tAir, dt1) / 1000,
    here: capacityW(other, tRoom, cd.r.dt, eqIn.refrigerant) / 1000,
  }));
}

/** What the model chosen by its rating would lack; nothing where it would do. */
function pickedByRating(series: readonly SeriesModel[], need: number): string | undefined {
  const picked = largestBy(
    series.filter(({ nominal }) => nominal >= need),
    ({ nominal }) => -nominal,
  );
  if (!picked || picked.here >= need * SHORT_SHARE) return undefined;
  return `Модель, выбранная по номиналу ${kwText(need)}, в режиме камеры дала бы ${kwText(picked.here)}: ${fmtPct((picked.here / need) * 100)} нужного.`;
}

/** The sentence about a smaller model. `given` is what the chosen one gives here. */
function smallerModel(series: readonly SeriesModel[], need: number, given: number): string {
  const tooSmall = largestBy(
    series.filter(({ here }) => readsSmaller(here, need)),
    ({ here }) => here,
  );
  if (tooSmall) {
    const isNext = series.every(({ here }) => here <= tooSmall.here || here >= given - 1e-6);
    const name = isNext ? `Ближайшая меньшая модель каталога, ${tooSmall.name},` : `Модель ${tooSmall.name}`;
    return `${name} даёт в режиме камеры ${kwText(tooSmall.here)}: меньше нужных ${numFixed(need, 1)}.`;
  }
  const smallest = largestBy(series, ({ here }) => -here);
  if (smallest && readsSmaller(smallest.here, given)) {
    return `Нужное даёт и ${smallest.name}: ${kwText(smallest.here)}.`;
  }
  const reserve = (given / need - 1) * 100;
  const why = reserve < 0.5 ? '' : `: запас ${fmtPct(reserve)} получился из-за шага типоразмеров`;
  return `Меньшей модели в этом ряду каталога нет${why}.`;
}

function largerModel(series: readonly SeriesModel[], need: number): string {
  const enough = largestBy(
    series.filter(({ here }) => here >= need * SHORT_SHARE),
    ({ here }) => -here,
  );
  if (!enough) return `Модели на ${kwText(need)} в этом ряду нет: аппаратов нужно больше.`;
  return `Нужное даёт ${enough.name}: ${kwText(enough.here)}.`;
}

// ---------------------------------------------------------------- words

/** Why there are so many, after a blank; empty where the engineer decided it. */
function placementNote({ plan, cd, eqIn, c }: KpColdChamber): string {
  const { evaporators } = c.input.equipment ?? {};
  const [first] = plan.coolers;
  if (!plan.auto.coolers || evaporators !== undefined || cd.r.type.mount !== 'wall' || !first) return '';
  if (new Set(plan.coolers.map(({ wall }) => wall)).size > 1) {
    return ` Аппараты стоят встречно на двух стенах: так продув не длиннее ${num(cd.throwM, 1)} м.`;
  }
  const zone = eqIn.zoneM ?? DEFAULT_ZONE_M;
  const wall = wallLen(first.wall, c.input.room);
  const zoneText = `${num(zone, 1)} м`;
  const wallText = `стена ${num(wall, 1)} м`;
  return cd.count > 1
    ? ` Аппаратов ${cd.count}: один обслуживает полосу до ${zoneText}, а ${wallText}.`
    : ` Аппарат один: ${wallText} не длиннее полосы ${zoneText}, которую он обслуживает.`;
}

function needText(group: ChamberGroup<KpColdChamber>): string {
  return largestText(group, ({ cd }) => (cd.model ? cd.qEach : coolerNeed(cd)), kwText);
}

function regimeText({ c, cd }: KpColdChamber): string {
  return `воздухе ${fmtSignedTemp(c.input.room.tRoom)} и ΔT ${num(cd.r.dt, 1)} К`;
}

function airText(t: number, dt: number): string {
  return `воздух ${fmtSignedTemp(t)}, ΔT ${num(dt, 1)} К`;
}
