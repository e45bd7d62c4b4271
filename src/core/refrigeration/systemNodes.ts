// The numbered specification of a refrigeration system: what to order, without makers, and what each part has
// to do. The estimate files remembered prices under these texts: to the letter, decimal points included.
import { coolerFigures } from '../coolers/design.ts';
import { requirementLine } from '../coolers/requirement.ts';
import type { SystemOptionId } from '../records.ts';
import { decimalText, num, roundTo } from '../text/numbers.ts';
import { coolerThrow } from './coolerLayouts.ts';
import { detectorSpec } from './leakDetection.ts';
import { NODE } from './nodeNumbers.ts';
import { type LeakGas, leakGas } from './refrigerants.ts';
import type { CondenserDuty, RouteTubes, SystemFacts } from './systemFacts.ts';
import type { UnitConfig } from './unit/unitConfig.ts';
import { compressorSpec, vfdSpec } from './unit/unitSpec.ts';

export interface SystemNode {
  n: number;
  title: string;
  /** The option that brings the node; absent: every system has it. */
  option?: SystemOptionId;
  qty: number;
  /** What to choose it by. */
  spec: string;
  /** The text that remembered prices are found by, where it is another one. */
  knownAs?: string;
  /** Maker and name of the compressors or the cooler, once they are chosen. */
  model?: string;
  /** The first node stands for the whole condensing unit, which has this name. */
  unitTitle?: string;
  /** How many compressors its unit takes, while none are chosen. */
  carrying?: number;
  digital?: { model: string; instead: string };
  /** Heat that a condenser rejects, without and with its margin. */
  condenser?: { qkKw: number; selKw: number; marginPct: number };
  /** Length of the line from a unit in the machine room to its condenser. */
  remoteLineM?: number;
  /** The chosen cooler, and what one of it gives in the room. */
  cooler?: { brand: string; model: string; capKw: number };
  /** The gas that leak detectors look for. */
  leak?: { gas: LeakGas };
  /** Sizes of the pipes, where the cycle gives them. */
  tubes?: RouteTubes;
}

/** Share of the condenser's heat that can be used. */
export const RECOVERED_SHARE = 0.6;
/** Marks a route whose length has the pipes to every cooler in it. */
export const WITH_BRANCHES = 'с ответвлениями';

/** The nodes in the order of their numbers, those of options that are off left out. */
export function systemNodes(
  facts: SystemFacts,
  isOn: (id: SystemOptionId) => boolean,
  unit: UnitConfig,
  condenser: CondenserDuty,
): SystemNode[] {
  const { input, equipment, regime, q0, qComp, qEvap, coolerCount, leak } = facts;
  const { refrigerant, pipeLength } = equipment;
  const one = (n: number, title: string, spec: string, option?: SystemOptionId): SystemNode => ({
    n,
    title,
    ...(option && { option }),
    qty: 1,
    spec,
  });
  const valve = isOn('eev')
    ? 'электронный ТРВ с контроллером перегрева'
    : 'механический ТРВ с внешним уравниванием';
  const each = coolerCount > 1 ? 'на каждый воздухоохладитель ' : '';
  const drive = vfdSpec(unit);
  const nodes: SystemNode[] = [
    unitNode(facts, unit),
    one(
      NODE.oilSeparator,
      'Маслоотделитель',
      `на нагнетании, под ${refrigerant} и Q0 ${num(qComp, 1)} кВт`,
      'oilSeparator',
    ),
    one(
      NODE.highPressureSwitch,
      'Реле высокого давления',
      'с ручным сбросом, защита от превышения давления конденсации',
    ),
    condenserNode(facts, condenser),
    one(
      NODE.receiver,
      isOn('largeReceiver') ? 'Ресивер линейный (увеличенный)' : 'Ресивер линейный',
      `объём — по заправке системы (трасса ${decimalText(pipeLength)} м), с вентилем и предохранительным клапаном`,
    ),
    one(NODE.shutOffValve, 'Запорный вентиль жидкостной линии', 'на выходе ресивера'),
    one(NODE.filterDrier, 'Фильтр-осушитель', `жидкостный, под ${refrigerant} и ${num(q0, 1)} кВт`),
    one(NODE.sightGlass, 'Смотровое стекло с индикатором влаги', 'после фильтра'),
    one(NODE.solenoidValve, 'Соленоидный вентиль', 'жидкостная линия, NC, катушка 230 В'),
    {
      n: NODE.expansionValve,
      title: isOn('eev') ? 'Электронный ТРВ' : 'ТРВ',
      qty: coolerCount,
      spec: `${valve}, ${refrigerant}, ${each}Q0 ${num(qEvap, 1)} кВт при t0 = ${num(regime.t0, 1)} °C`,
    },
    coolerNode(facts),
    one(NODE.accumulator, 'Отделитель жидкости', 'на всасывании перед компрессором', 'accumulator'),
    one(NODE.lowPressureSwitch, 'Реле низкого давления', 'управление pump-down и защита от вакуума'),
    {
      n: NODE.gauges,
      title: 'Манометры высокого и низкого давления',
      qty: 2,
      spec: 'или датчики давления контроллера',
    },
    {
      n: NODE.crankcaseHeater,
      title: 'Подогреватель картера',
      qty: unit.count,
      spec: 'защита от миграции хладагента в масло',
    },
    one(
      NODE.controller,
      'Контроллер камеры',
      'термостат, управление оттайкой и вентиляторами; датчики камеры и испарителя',
    ),
    {
      n: NODE.vibrationDampers,
      title: 'Виброгасители',
      qty: 2 * unit.count,
      spec: 'на всасывании и нагнетании',
    },
    {
      ...one(NODE.pipes, 'Трубопроводы с изоляцией всасывающей линии', pipeSpec(facts)),
      ...(facts.tubes && { tubes: facts.tubes }),
    },
    one(
      NODE.condensingPressureRegulator,
      'Регулятор давления конденсации (зимний пуск)',
      'регулятор скорости вентиляторов конденсатора и/или клапан затопления конденсатора',
      'lowAmbient',
    ),
    ...(drive === undefined
      ? []
      : [one(NODE.frequencyConverter, 'Частотный преобразователь', drive, 'inverter')]),
    one(
      NODE.hotGasDefrost,
      'Узел оттайки горячим газом',
      'соленоид горячего газа, обратный клапан, байпас',
      'hotGasDefrost',
    ),
    {
      n: NODE.leakDetector,
      title: 'Датчик утечки хладагента',
      option: 'leakDetector',
      qty: leak.count,
      spec: detectorSpec(refrigerant, {
        tRoom: input.room.tRoom,
        monitoring: isOn('remoteMonitoring'),
      }),
      leak: { gas: leakGas(refrigerant) },
    },
    one(
      NODE.remoteMonitoring,
      'Модуль удалённого мониторинга',
      'GSM или Wi‑Fi, журнал температуры, аварийные уведомления',
      'remoteMonitoring',
    ),
    one(
      NODE.heatRecovery,
      'Теплообменник рекуперации тепла',
      `до ${num(RECOVERED_SHARE * condenser.qk, 1)} кВт тепла (≈ 60 % теплоотвода конденсатора)`,
      'heatRecovery',
    ),
  ];
  return nodes.filter(({ option }) => option === undefined || isOn(option));
}

function unitNode({ equipment, regime, qComp, power, inMachineRoom, exact }: SystemFacts, unit: UnitConfig) {
  const { model, digital, count, nodeTitle, unitTitle, carrying } = unit;
  const exactTail = exact
    ? `, объём всасывания ${num(exact.cycle.suctionM3h, 1)} м³/ч, t нагнетания ${roundTo(exact.cycle.t2, 1)} °C`
    : ' (оценка)';
  const { refrigerant } = equipment;
  const { t0, tk } = regime;
  return {
    n: NODE.unit,
    title: nodeTitle,
    qty: count,
    spec: compressorSpec(unit, { refrigerant, qCompKw: qComp, t0, tk, powerKw: power, exactTail }),
    unitTitle: inMachineRoom
      ? `${unitTitle.replace('Компрессорно-конденсаторный', 'Компрессорный')} в агрегатной`
      : unitTitle,
    ...(model && { model: `${model.brand} ${model.model}` }),
    ...(carrying !== undefined && { carrying }),
    ...(digital && { digital: { model: digital.model, instead: digital.instead } }),
  };
}

function condenserNode(
  { input, equipment, inMachineRoom, condenserLineM }: SystemFacts,
  { qk, qkSel, marginPct, why }: CondenserDuty,
): SystemNode {
  const margin = marginPct > 0 ? `; запас ${num(marginPct, 1)} % на недобор воздуха вентиляторами` : '';
  const remote = inMachineRoom
    ? `; снаружи, трасса от агрегата ≈ ${num(condenserLineM, 1)} м (нагнетание и жидкость)`
    : '';
  return {
    n: NODE.condenser,
    title: `Конденсатор воздушного охлаждения${inMachineRoom ? ' выносной' : ''}`,
    qty: 1,
    spec: `теплоотвод ≥ ${num(qkSel, 1)} кВт при tнар = ${input.climate.tOutside} °C, ΔT = ${equipment.dtCond} К (${why}${margin})${remote}`,
    condenser: { qkKw: qk, selKw: qkSel, marginPct },
    ...(inMachineRoom && { remoteLineM: condenserLineM }),
  };
}

function coolerNode(facts: SystemFacts): SystemNode {
  const { chosenCooler, coolerCount } = facts;
  return {
    n: NODE.cooler,
    title: 'Воздухоохладитель',
    qty: coolerCount,
    ...coolerSpec(facts),
    ...(chosenCooler && {
      model: `${chosenCooler.brand} ${chosenCooler.model}`,
      cooler: { brand: chosenCooler.brand, model: chosenCooler.model, capKw: chosenCooler.capW / 1000 },
    }),
  };
}

function coolerSpec(facts: SystemFacts): Pick<SystemNode, 'spec' | 'knownAs'> {
  const { input, equipment, regime, q0, qEvap, coolerCount } = facts;
  const throwM = coolerThrow(input.room, equipment);
  const { purpose, manual } = regime.cooler;
  if (purpose.id !== 'auto' || manual.has('type') || manual.has('defrost')) {
    const figures = coolerFigures(input, { q0 }, equipment.cooler, coolerCount, throwM, equipment.dtEvap);
    const spec = requirementLine(figures, input.room);
    const knownAs = requirementLine(figures, input.room, true);
    return { spec, ...(knownAs !== spec && { knownAs }) };
  }
  const { tRoom, rhRoom } = input.room;
  const each = coolerCount > 1 ? 'каждый ' : '';
  const heaters =
    regime.cooler.defrost.id === 'electric' ? ', электрическая оттайка (ТЭНы), подогрев поддона' : '';
  const fins = regime.lowTemp ? '7–12' : tRoom < 2 ? '6–7' : '4–4,5';
  return {
    spec: `${each}Q ≥ ${num(qEvap, 1)} кВт при tвозд = ${tRoom} °C, ΔT = ${regime.cooler.dt} К (φ ≈ ${rhRoom} %)${heaters}; шаг ламелей ${fins} мм; продув ≥ ${num(throwM, 1)} м`,
  };
}

function pipeSpec({ equipment, coolerCount, routeM, exact }: SystemFacts): string {
  const { pipeLength } = equipment;
  const branches =
    routeM > pipeLength + 0.05 ? `, всего ${WITH_BRANCHES} к ${coolerCount} ВО ≈ ${num(routeM, 1)} м` : '';
  const sizes = exact
    ? `: ${exact.pipes.map(({ line, size }) => `${line.toLowerCase()} ${size}`).join(', ')}`
    : '; диаметры — после расчёта по свойствам хладагента';
  return `медь, трасса ≈ ${decimalText(pipeLength)} м до дальнего ВО${branches}${sizes}`;
}
