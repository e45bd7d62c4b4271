// Why the coolers are defrosted this way, and why their fins stand so far apart.
import { leastFinMm } from '../../coolers/checks.ts';
import { type DefrostKind, defrostOf } from '../../coolers/purposes.ts';
import { fmtPct, fmtSignedTemp, num, TOLERANCE } from '../../text/numbers.ts';
import { lowerFirst } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { type DecisionCard, decisionCards } from './groups.ts';
import { enabledLoad, type KpColdChamber } from './rooms.ts';
import { kwText } from './vocabulary.ts';
import { defrostWhatIf } from './whatIf.ts';

type Argument = Pick<DecisionCard, 'val' | 'why' | 'alt'>;

export function defrostCard(context: KpContext): DecisionCard[] {
  const key = ({ cd: { r }, c }: KpColdChamber) => [
    r.defrost.id,
    r.finMm,
    r.manual.has('defrost'),
    c.input.room.tRoom,
    c.input.defrost.enabled,
  ];
  return decisionCards(context, key, (room) => {
    const { defrost, manual } = room.cd.r;
    const isOwn = manual.has('defrost') && defrost.id !== ruleKind(room).id;
    return {
      id: 'defrost',
      title: 'Оттайка и шаг ламелей',
      src: isOwn ? 'задано инженером' : 'ASHRAE Refrigeration, гл. 14 · параметры оттайки из расчёта',
      ...(isOwn ? byEngineer(room) : byRule(room)),
    };
  });
}

function byEngineer(room: KpColdChamber): Argument {
  const kind = lowerFirst(room.cd.r.defrost.title);
  return {
    val: `${kind}, ${finText(room)}`,
    why: `Тип оттайки задан инженером: ${kind}.${passageNote(room)}`,
    alt: `По правилу программы для камеры ${airText(room)} была бы оттайка: ${lowerFirst(ruleKind(room).title)}.`,
  };
}

function byRule(room: KpColdChamber): Argument {
  const { defrost } = room.cd.r;
  const fins = finText(room);
  const t = airText(room);
  switch (defrost.id) {
    case 'electric': {
      const heat = enabledLoad(room, 'defrost')?.kw ?? 0;
      const inBalance = heat > 0.005 ? ` Тепло ТЭНов в балансе: ${kwText(heat, 2)}.` : '';
      const leastT = airDefrostFrom(room);
      // Rooms that chill in batches cannot wait for their air.
      const why =
        room.c.input.room.tRoom < leastT - TOLERANCE
          ? `При кипении ${fmtSignedTemp(room.eq.t0)} на ламелях растёт иней, а воздух камеры ${t} его не растопит: оттайка воздухом годится от ${fmtSignedTemp(leastT)}.`
          : `По назначению помещения «${lowerFirst(room.cd.r.purpose.title)}» иней на ламелях снимают ТЭНы.`;
      return {
        val: `ТЭНы ${cyclesText(room)}, ${fins}`,
        why: `${why}${passageNote(room)}${inBalance}`,
        alt: narrowFins(room) || `Без оттайки воздухоохладитель при ${t} обмерзает и теряет мощность.`,
      };
    }
    case 'hotGas':
      return byHotGas(room);
    case 'air':
      return {
        val: `воздухом камеры ${cyclesText(room)}, ${fins}`,
        why: `Камера ${t}: иней тает от воздуха камеры при остановленном компрессоре, ТЭНы не нужны.${finNote(room)}`,
        alt: heatersInstead(room),
      };
    case 'off':
      return {
        val: `не нужна, ${fins}`,
        why: `Камера ${t}: воздухоохладитель не обмерзает, оттайка не нужна.${finNote(room)}`,
        alt: heatersInstead(room),
      };
    default: {
      const kind = lowerFirst(defrost.title);
      return {
        val: `${kind} ${cyclesText(room)}, ${fins}`,
        why: `Оттайка: ${kind}.${passageNote(room)}`,
        alt: narrowFins(room) || `По правилу программы для камеры ${t}: ${lowerFirst(ruleKind(room).title)}.`,
      };
    }
  }
}

function byHotGas(room: KpColdChamber): Argument {
  const { minutes, fraction } = room.cd.r.defrost;
  const electric = defrostOf('electric')!;
  const { moreKw, heaterKw } = defrostWhatIf(room, 'electric');
  const heat = `${fmtPct(fraction * 100)} тепла оттайки в камеру`;
  const instead =
    moreKw > 0.005
      ? `С ТЭНами (${kwText(heaterKw)}) потребный холод вырос бы на ${kwText(moreKw, 2)}.`
      : narrowFins(room) || 'ТЭНы оттаивают дольше и вносят в камеру больше тепла.';
  return {
    val: `горячим газом ${cyclesText(room)}, ${finText(room)}`,
    why: `Оттайка горячим газом: в расчёте ${num(minutes)} мин на цикл и ${heat} против ${num(electric.minutes)} мин и ${fmtPct(electric.fraction * 100)} у ТЭНов.${passageNote(room)}`,
    alt: instead,
  };
}

/** What heaters would cost where the room's own air thaws the fins. */
function heatersInstead(room: KpColdChamber): string {
  const { moreKw, heaterKw } = defrostWhatIf(room, 'electric');
  if (!(heaterKw > 0)) return 'ТЭНы добавили бы электрическую мощность и тепло в камеру.';
  const cold = moreKw > 0.005 ? ` и ${kwText(moreKw, 2)} к потребному холоду` : '';
  return `С ТЭНами прибавилось бы ${kwText(heaterKw)} электрической мощности${cold}.`;
}

function ruleKind({ cd: { r }, c }: KpColdChamber): DefrostKind {
  return defrostOf(r.purpose.defrost(c.input.room.tRoom))!;
}

function airText({ c }: KpColdChamber): string {
  return fmtSignedTemp(c.input.room.tRoom);
}

/** The lowest room temperature at which its air thaws the fins. */
function airDefrostFrom({ cd }: KpColdChamber): number {
  return cd.r.purpose.id === 'produce' ? 1 : 2;
}

/** "4 × 25 мин": the defrosts of a day as the balance counts them, else those of the kind. */
export function cyclesText({ c, cd: { r } }: KpColdChamber): string {
  const { enabled, cyclesPerDay, minutesPerCycle } = c.input.defrost;
  const [cycles, minutes] = enabled ? [cyclesPerDay, minutesPerCycle] : [r.defrost.cycles, r.defrost.minutes];
  return `${num(cycles, 1)} × ${num(minutes, 1)} мин`;
}

// ---------------------------------------------------------------- fins

/** "шаг ламелей 6 мм"; a blast freezer has "8–12–16 мм (переменный)". */
function finText({ cd }: KpColdChamber): string {
  const [pitch, ...remark] = cd.r.fin.split(' ');
  return ['шаг ламелей', pitch, 'мм', ...remark].join(' ');
}

function finNote(room: KpColdChamber): string {
  return ` Ш${finText(room).slice(1)}.`;
}

function passageNote(room: KpColdChamber): string {
  return `${finNote(room).slice(0, -1)} оставляет проход воздуху между оттайками.`;
}

/** Why the fins do not stand closer; empty where they do. */
function narrowFins({ cd: { r }, c }: KpColdChamber): string {
  const least = leastFinMm(r.type.id, c.input.room.tRoom);
  if (r.finMm < least - TOLERANCE) return '';
  return `Шаг меньше ${least} мм при такой температуре быстро зарастает инеем: оттайки чаще, расход воздуха падает.`;
}
