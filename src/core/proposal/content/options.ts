// The options of the systems: why some are included, and when the others would be needed.
import { equipmentLineKey } from '../../estimate/line.ts';
import type { SystemOptionId } from '../../records.ts';
import { EEV_MIN_COOLER_KW } from '../../refrigeration/equipment.ts';
import {
  chargeText,
  LEAK_BASE_NORM,
  LEAK_NORM,
  limitText,
  machineRoomLeakCheck,
} from '../../refrigeration/leakDetection.ts';
import { NODE } from '../../refrigeration/nodeNumbers.ts';
import { RECOVERED_SHARE } from '../../refrigeration/systemNodes.ts';
import { EEV_MIN_KW, LONG_ROUTE_M } from '../../refrigeration/systemOptions.ts';
import { fmtPct, fmtSignedTemp, num, numFixed, sumOf, TOLERANCE } from '../../text/numbers.ts';
import { joinAnd, upperFirst } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { optionOn } from './facts.ts';
import { type DecisionCard, decisionCards } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';
import { coolersText, kwText, OPTION_ORDER, optionTitle } from './vocabulary.ts';

/** Number of options that are explained; the others are only named. */
const EXPLAINED = 3;
/** Options whose titles are feminine words. */
const FEMININE: readonly SystemOptionId[] = ['hotGasDefrost', 'heatRecovery'];

export function optionsCard(context: KpContext): DecisionCard[] {
  const tWinter = context.city?.tWinter92;
  const key = ({ eq }: KpColdChamber) => [
    eq.options.filter(({ on }) => on).map(({ id, recommended }) => [id, recommended]),
    eq.unit.control,
    eq.unit.count,
  ];
  return decisionCards(context, key, (room) => {
    // Monitoring is offered on request, wherever it is switched on.
    const ids = OPTION_ORDER.filter((id) => id !== 'remoteMonitoring' && optionOn(room, id));
    if (ids.length === 0) return undefined;
    const titles = ids.map((id) => optionTitle(room, id));
    const told = ids.slice(0, EXPLAINED);
    const reasons = told.map((id) => optionReason(room, id, tWinter));
    const rest = titles.slice(EXPLAINED);
    const also = rest.length > 0 ? [`Также в составе: ${joinAnd(rest)}.`] : [];
    const winter = told.includes('lowAmbient') && tWinter !== undefined;
    return {
      id: 'options',
      title: upperFirst(joinAnd(titles.slice(0, EXPLAINED))),
      val: `${ids.length > 1 ? 'включены' : FEMININE.includes(ids[0]!) ? 'включена' : 'включён'} в состав`,
      why: [...reasons.map(({ why }) => why), ...also].join(' '),
      src: [
        'правила подбора опций',
        ...(winter ? ['СП 131.13330.2025, табл. 5.1'] : []),
        ...(told.includes('leakDetector') ? [`${LEAK_BASE_NORM}, прил. Е; ${LEAK_NORM}, п. 9`] : []),
      ].join(' · '),
      alt:
        reasons.flatMap(({ without }) => without ?? []).join(' ') ||
        'Без этих узлов состав не отвечает правилам подбора для такого режима.',
    };
  });
}

/** Leak detectors of the machine room. `taken`: keys of the estimate's lines that the proposal leaves out. */
export function leakDetectorsCard(context: KpContext, taken: ReadonlySet<string>): DecisionCard[] {
  const { id = '', detectors = [] } = machineRoomLeak(context) ?? {};
  if (detectors.length === 0 || taken.has(equipmentLineKey(id, NODE.leakDetector))) return [];
  const count = sumOf(detectors.map((detector) => detector.count));
  const charges = detectors.map(
    ({ worst }) =>
      `«${worst.name}»: заправка ${chargeText(worst.check, ' агрегатной')} — ${limitText(worst.check)}.`,
  );
  const many = count > 1;
  const place = `${many ? 'Датчики' : 'Датчик'} внизу у агрегатов, светозвуковой оповещатель внутри и снаружи у входа; датчик включает аварийную вентиляцию агрегатной.`;
  return [
    {
      id: 'options',
      title: `${many ? 'Датчики' : 'Датчик'} утечки в агрегатной`,
      val: `${count} шт. под ${joinAnd(detectors.map(({ refrigerant }) => refrigerant))}, ${many ? 'включены' : 'включён'} в состав`,
      why: [...charges, place].join(' '),
      src: `${LEAK_BASE_NORM}, прил. Е · ${LEAK_NORM}, п. 8.3, 9.1–9.3`,
      alt: `Без ${many ? 'датчиков' : 'датчика'} утечку в агрегатной не видно, аварийная вентиляция не включается.`,
    },
  ];
}

/** The refrigerant of all units in the machine room, held against its volume. */
export function machineRoomLeak({ chambers, cold }: Pick<KpContext, 'chambers' | 'cold'>) {
  return machineRoomLeakCheck(
    chambers,
    cold.map(({ c, eqIn, eq }) => ({
      name: c.name,
      leak: eq.leak,
      ...(eqIn.unitPlace && { unitPlace: eqIn.unitPlace }),
    })),
  );
}

// ---------------------------------------------------------------- reasons

interface OptionReason {
  why: string;
  without?: string;
}

/** Why the room has the option. `tWinter`: design temperature of the coldest days. */
function optionReason(room: KpColdChamber, id: SystemOptionId, tWinter?: number): OptionReason {
  const { eq, eqIn, cd } = room;
  const isOwn = !eq.options.some((option) => option.id === id && option.recommended);
  const route = `${numFixed(eqIn.pipeLength, 1)} м`;
  const isLongRoute = eqIn.pipeLength > LONG_ROUTE_M + TOLERANCE;
  const included = `${upperFirst(optionTitle(room, id))} включён инженером.`;
  switch (id) {
    case 'eev':
      return {
        why: isOwn
          ? 'Электронный ТРВ включён инженером: он точнее держит перегрев при переменной нагрузке.'
          : expansionValveReason(room),
        without: 'Механический ТРВ хуже держит перегрев при частичной нагрузке.',
      };
    case 'lowAmbient': {
      const winter = tWinter === undefined ? '' : `, расчётная зима ${fmtSignedTemp(tWinter)}`;
      const outside = eqIn.unitPlace === 'machineRoom' ? 'Конденсатор' : 'Агрегат';
      return {
        why: `${outside} стоит на улице${winter}: регулятор не даёт давлению конденсации упасть.`,
        without: 'Без регулятора давления конденсации зимой давление падает, и ТРВ не подаёт хладагент.',
      };
    }
    case 'inverter':
      return modulationReason(room, isOwn);
    case 'hotGasDefrost':
      return { why: 'Узел горячего газа нужен выбранной оттайке воздухоохладителей.' };
    case 'oilSeparator': {
      const cause = eq.lowTemp
        ? `кипение ${fmtSignedTemp(eq.t0)} ниже −20 °C`
        : `трасса ${route} длиннее ${LONG_ROUTE_M} м`;
      return {
        why: isOwn ? included : `Маслоотделитель: ${cause}, масло хуже возвращается в компрессор.`,
        without: 'Без маслоотделителя масло задерживается в трассе и испарителе.',
      };
    }
    case 'accumulator':
      return {
        why: isOwn
          ? included
          : `Отделитель жидкости: кипение ${fmtSignedTemp(eq.t0)}, низкотемпературный режим.`,
        without: 'Без отделителя жидкости жидкий хладагент после оттайки может попасть в компрессор.',
      };
    case 'leakDetector':
      return {
        why: isOwn
          ? 'Датчик утечки хладагента включён инженером.'
          : `Датчик утечки, ${eq.leak.count} шт.: заправка ${chargeText(eq.leak, ' камеры')} — ${limitText(eq.leak)}.`,
      };
    case 'largeReceiver':
      return {
        why: isOwn
          ? included
          : `Увеличенный ресивер: ${isLongRoute ? `трасса ${route}` : coolersText(cd.count)}, нужен запас хладагента.`,
      };
    case 'remoteMonitoring':
      return { why: 'Удалённый мониторинг: журнал температуры и аварийные уведомления.' };
    case 'heatRecovery':
      return {
        why: `Рекуперация тепла конденсации включена инженером: до ${kwText(eq.qk * RECOVERED_SHARE)} тепла на подогрев воды или пола.`,
      };
    case 'acousticHood':
      return { why: 'Шумозащитный кожух агрегата включён инженером.' };
  }
}

function expansionValveReason(room: KpColdChamber): string {
  const { r, c, cd } = room;
  const rule = `Электронный ТРВ ставим от ${EEV_MIN_KW} кВт на систему и от ${EEV_MIN_COOLER_KW} кВт на воздухоохладитель`;
  const split = peakSplit(room);
  if (split && split.shift > split.steady + 0.5) {
    const when = c.input.mode === 'storage' ? 'в смену' : 'при обработке партии';
    const decimals = num(split.steady) === num(split.shift) ? 1 : 0;
    return `${rule}: нагрузка здесь меняется от ${kwText(split.steady, decimals)} постоянных теплопритоков до ${kwText(split.shift, decimals)} ${when}, и он точнее держит перегрев.`;
  }
  const each = cd.count > 1 ? `, ${kwText(r.q0 / cd.count)} на каждый` : '';
  return `${rule}, здесь ${kwText(r.q0)}${each}: он точнее держит перегрев при переменной нагрузке.`;
}

/** The heat that is always there and that of the worst hour, kW; nothing where no peak is worked out. */
function peakSplit({ r, c }: KpColdChamber): { steady: number; shift: number } | undefined {
  if (r.peak === undefined) return undefined;
  const steady = sumOf(
    r.loads
      .filter(({ enabled, kw, peakKw = kw }) => enabled && Math.abs(peakKw - kw) <= 0.005)
      .map(({ kw }) => kw),
  );
  return { steady, shift: r.peak / c.input.safetyFactor };
}

function modulationReason({ eq, r, c }: KpColdChamber, isOwn: boolean): OptionReason {
  const { control, digital, count, minPct } = eq.unit;
  const drive =
    control === 'digital'
      ? `цифровой ведущий компрессор${digital ? ` ${digital.model}` : ''}`
      : `частотный привод${count > 1 ? ' ведущего компрессора' : ''}`;
  const range = `${numFixed(minPct, 0)}–100 %`;
  const follows = `${drive} подстраивает производительность агрегата (${range})`;
  const steps =
    count > 1 ? 'ступенями — включением и остановом компрессоров' : 'пусками и остановками компрессора';
  const without = `Без плавного регулирования производительность меняется только ${steps}.`;
  if (isOwn) {
    return {
      why: `${upperFirst(drive)} включён инженером: производительность ${range} следует за нагрузкой.`,
      without,
    };
  }
  if (c.input.mode !== 'storage') {
    return {
      why: `Камера обрабатывает продукт партиями, нагрузка меняется в течение цикла: ${follows}.`,
      without,
    };
  }
  const above = fmtPct(((r.peak ?? 0) / r.q0Daily - 1) * 100);
  return {
    why: `Пик смены выше суточной нагрузки на ${above}: ${follows} и сокращает число пусков.`,
    without,
  };
}
