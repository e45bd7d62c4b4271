// What a refrigeration system can have beyond its bare circuit: the program recommends, the engineer decides.
import type { SystemOptionId } from '../records.ts';
import { TOLERANCE } from '../text/numbers.ts';
import { EEV_MIN_COOLER_KW } from './equipment.ts';
import { chargeText, LEAK_NORM, type LeakCheck, limitText } from './leakDetection.ts';
import { NODE } from './nodeNumbers.ts';
import type { SystemFacts } from './systemFacts.ts';
import type { Modulation } from './unit/unitChoice.ts';

/**
 * What the program proposes and what is in force are kept apart: `recommended` comes from the
 * facts, while `on` also takes in the choice stored for the system. The `id` ties an option to
 * that choice and to the nodes that `systemNodes` keeps or leaves out.
 */
export interface SystemOption {
  id: SystemOptionId;
  title: string;
  /** The reason, under the title. */
  why: string;
  /**
   * Worked out without reading `equipment.options`, so it still shows the advice after the
   * engineer has decided otherwise.
   */
  recommended: boolean;
  /** Numbers of the nodes that it brings into the specification. */
  nodes: number[];
  on: boolean;
}

/** Least load of a system with electronic expansion valves, kW. */
export const EEV_MIN_KW = 10;
/** A longer route keeps oil and liquid back, m. */
export const LONG_ROUTE_M = 30;

/** The options in the order in which they are offered. */
export function systemOptions(facts: SystemFacts): SystemOption[] {
  // The electronic valve is weighed by both `q0`, the whole system, and `qEvap`, one cooler: a
  // system well past 10 kW is still not recommended one when its load is split over coolers that
  // are each too small.
  const { input, equipment, regime, q0, qEvap, coolerCount, leak, modulation, hasVariableLoad } = facts;
  // The tolerance keeps a route of exactly 30 m from counting as long through a rounding error.
  // `pipeLength` is the way to the farthest cooler; `routeM`, which adds the branches, plays no
  // part here.
  const isLongRoute = equipment.pipeLength > LONG_ROUTE_M + TOLERANCE;
  // `on` is filled in for all of them at the end. The `nodes` have to agree with what
  // `systemNodes` brings in: `eev` and `largeReceiver` have none, because they only reword nodes
  // that every system has.
  const options: Omit<SystemOption, 'on'>[] = [
    {
      id: 'lowAmbient',
      title: 'Зимний пуск и регулирование давления конденсации',
      why: 'Агрегат на улице: зимой без регулятора давление конденсации падает, ТРВ не подаёт хладагент.',
      recommended: input.climate.tOutside > 0,
      nodes: [NODE.condensingPressureRegulator],
    },
    {
      id: 'eev',
      title: 'Электронный ТРВ (ЭРВ) вместо механического',
      why: `Точнее держит перегрев при переменной нагрузке и допускает работу с пониженным давлением конденсации зимой. Окупается на системах от ${EEV_MIN_KW} кВт с ВО от ${EEV_MIN_COOLER_KW} кВт: на мелких ВО ЭРВ с контроллером на каждом дороже, а выигрыш мал.`,
      recommended: q0 >= EEV_MIN_KW - TOLERANCE && qEvap >= EEV_MIN_COOLER_KW - TOLERANCE,
      nodes: [],
    },
    {
      id: 'inverter',
      title: 'Плавное регулирование производительности',
      why: modulationReason(modulation),
      recommended: hasVariableLoad && modulation.method !== undefined,
      nodes: modulation.method === 'vfd' ? [NODE.frequencyConverter] : [],
    },
    {
      id: 'oilSeparator',
      title: 'Маслоотделитель',
      why: 'Низкая температура кипения или длинная трасса — возврат масла в компрессор.',
      recommended: regime.lowTemp || isLongRoute,
      nodes: [NODE.oilSeparator],
    },
    {
      id: 'accumulator',
      title: 'Отделитель жидкости на всасывании',
      why: 'Защита компрессора от гидроудара при оттайке и в НТ-режиме.',
      recommended: regime.lowTemp,
      nodes: [NODE.accumulator],
    },
    {
      id: 'hotGasDefrost',
      title: 'Оттайка горячим газом',
      why: 'Быстрее и экономичнее ТЭНов в низкотемпературных камерах.',
      recommended: regime.cooler.defrost.id === 'hotGas',
      nodes: [NODE.hotGasDefrost],
    },
    {
      id: 'leakDetector',
      title: 'Датчик утечки хладагента',
      why: leakReason(leak),
      recommended: leak.required,
      nodes: [NODE.leakDetector],
    },
    {
      id: 'remoteMonitoring',
      title: 'Удалённый мониторинг температуры (GSM / Wi‑Fi)',
      why: 'Журнал температуры для ХАССП и аварийные SMS.',
      // The archive of proposals has no price for the module: it is offered on request.
      recommended: false,
      nodes: [NODE.remoteMonitoring],
    },
    {
      id: 'heatRecovery',
      title: 'Рекуперация тепла конденсации',
      why: 'Подогрев воды или пола тамбура теплом конденсатора.',
      recommended: false,
      nodes: [NODE.heatRecovery],
    },
    {
      id: 'acousticHood',
      title: 'Шумоизолирующий кожух агрегата',
      why: 'Агрегат рядом с жильём или офисом.',
      recommended: false,
      nodes: [],
    },
    {
      id: 'largeReceiver',
      title: 'Увеличенный ресивер',
      why: 'Длинная трасса или несколько воздухоохладителей — запас хладагента.',
      recommended: isLongRoute || coolerCount > 2,
      nodes: [],
    },
  ];
  // A stored `false` has to win over a recommendation, hence `??` and not `||`: a required leak
  // detector that was switched off stays off, and `systemIssues` warns of it. Without a stored
  // choice the option follows the recommendation as the facts change.
  return options.map((option) => ({ ...option, on: equipment.options[option.id] ?? option.recommended }));
}

/**
 * A missing method falls into the default case, the same one that keeps `inverter` from being
 * recommended. `why` is set in before a full stop, so it has to read as the end of a sentence.
 */
function modulationReason({ method, why }: Modulation): string {
  switch (method) {
    case 'vfd':
      return 'Переменная нагрузка (приёмка, охлаждение): частотный преобразователь на ведущем компрессоре подстраивает производительность, меньше пусков.';
    case 'digital':
      return 'Переменная нагрузка (приёмка, охлаждение): ведущий цифровой спиральный компрессор подстраивает производительность 10–100 %, меньше пусков.';
    default:
      return `Выбранный компрессор плавно не регулируется: ${why}.`;
  }
}

/**
 * Charge and limit open the text either way, so the verdict can be checked against its figures;
 * `systemIssues` words its warning with the same two helpers.
 */
function leakReason(leak: LeakCheck): string {
  const charge = `Заправка ${chargeText(leak, ' камеры')} — ${limitText(leak)}`;
  return leak.required
    ? `${charge}: датчик обязателен (${LEAK_NORM}, п. 9.1), ${leak.count} шт.`
    : `${charge}: по ${LEAK_NORM} датчик не обязателен.`;
}
