// Options that the systems do not have: the rule by which each is chosen, and how matters stand here.
import type { SystemOptionId } from '../../records.ts';
import { EEV_MIN_COOLER_KW } from '../../refrigeration/equipment.ts';
import { chargeText, LEAK_NORM, type LeakCheck } from '../../refrigeration/leakDetection.ts';
import { EEV_MIN_KW, LONG_ROUTE_M } from '../../refrigeration/systemOptions.ts';
import { fmtPct, fmtSignedTemp, numFixed, TOLERANCE } from '../../text/numbers.ts';
import { lowerFirst } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { cyclesText } from './defrost.ts';
import { optionOn } from './facts.ts';
import { groupChambers } from './groups.ts';
import { machineRoomLeak } from './options.ts';
import type { KpColdChamber } from './rooms.ts';
import { coolersText, kwText, MODE_NAMES } from './vocabulary.ts';

export interface SkippedGroup {
  /** Name of the group where there are several, or of the machine room. */
  scope?: string;
  rows: SkippedOption[];
}

export interface SkippedOption {
  title: string;
  /** When the option is needed. */
  when: string;
  here: string;
}

/** Groups of rooms that lack an option, and the machine room when it needs no detectors. */
export function skippedOptions(context: KpContext): SkippedGroup[] {
  const groups = groupChambers(context.cold, ({ eq }) => [
    eq.options.map(({ id, on, recommended }) => [id, on, recommended]),
    eq.unit.canModulate,
    eq.unit.blocked,
  ]);
  const ofRooms = groups.flatMap(({ top, label }): SkippedGroup[] => {
    const rows = rowsOf(top);
    if (rows.length === 0) return [];
    return [{ ...(groups.length > 1 && { scope: label }), rows }];
  });
  return [...ofRooms, ...machineRoomRow(context)];
}

function rowsOf(room: KpColdChamber): SkippedOption[] {
  const { eq, eqIn, cd, r, c } = room;
  const t0 = `кипение ${fmtSignedTemp(eq.t0)}`;
  const route = `${numFixed(eqIn.pipeLength, 1)} м`;
  const n = cd.count;
  const each = n > 1 ? `, ${kwText(r.q0 / n)} на каждый из ${n} ВО` : '';
  const rows: [id: SystemOptionId, row: SkippedOption][] = [
    [
      'eev',
      {
        title: 'Электронный ТРВ',
        when: `Q0 от ${EEV_MIN_KW} кВт и от ${EEV_MIN_COOLER_KW} кВт на воздухоохладитель`,
        here: `${kwText(r.q0)}${each}: механический ТРВ`,
      },
    ],
    [
      'lowAmbient',
      {
        title: 'Зимний пуск',
        when: `${eqIn.unitPlace === 'machineRoom' ? 'конденсатор' : 'агрегат'} стоит на улице`,
        here: 'регулятор давления конденсации не включён',
      },
    ],
    [
      'oilSeparator',
      {
        title: 'Маслоотделитель',
        when: `кипение ниже −20 °C или трасса длиннее ${LONG_ROUTE_M} м`,
        here: `${t0}, трасса ${route}`,
      },
    ],
    [
      'accumulator',
      {
        title: 'Отделитель жидкости',
        when: 'низкотемпературный режим: кипение ниже −20 °C',
        here: t0,
      },
    ],
    [
      'inverter',
      {
        title: 'Плавное регулирование производительности',
        when: 'пик выше суточной нагрузки более чем на 20 % или обработка партий',
        here: loadText(room),
      },
    ],
    [
      'largeReceiver',
      {
        title: 'Увеличенный ресивер',
        when: `трасса длиннее ${LONG_ROUTE_M} м или больше двух воздухоохладителей`,
        here: `${route}, ${coolersText(n)}`,
      },
    ],
    [
      'leakDetector',
      {
        title: 'Датчик утечки хладагента',
        when: `заправка на объём камеры больше практического предела хладагента (${LEAK_NORM}, п. 9.1)`,
        here: chargeAgainstLimit(eq.leak),
      },
    ],
    [
      'hotGasDefrost',
      {
        title: 'Оттайка горячим газом',
        when: 'камеры шоковой заморозки',
        here: `камера ${fmtSignedTemp(c.input.room.tRoom)}: ${defrostText(room)}`,
      },
    ],
  ];
  return rows.flatMap(([id, row]) => {
    const option = eq.options.find((one) => one.id === id);
    if (!option || optionOn(room, id)) return [];
    const isTakenOut = option.recommended && !option.on;
    return [isTakenOut ? { ...row, here: `${row.here}; исключён инженером` } : row];
  });
}

/** How much the load of the room changes, and why the capacity cannot follow it where that is the reason. */
function loadText({ r, c, eq }: KpColdChamber): string {
  const isBatch = c.input.mode !== 'storage';
  const abovePct = r.peak === undefined ? undefined : (r.peak / r.q0Daily - 1) * 100;
  const load =
    abovePct === undefined
      ? `режим: ${isBatch ? 'обработка партий' : MODE_NAMES.storage}`
      : `пик ${peakText(abovePct)}, режим ${isBatch ? 'обработки партий' : 'хранения'}`;
  const isWanted = isBatch || (abovePct ?? 0) > 20 + TOLERANCE;
  return eq.unit.canModulate || !isWanted ? load : `${load}; ${eq.unit.modulationWhy}`;
}

function peakText(abovePct: number): string {
  if (Math.abs(abovePct) < 0.5) return 'не выше суточной нагрузки';
  return `${abovePct < 0 ? 'ниже' : 'выше'} на ${fmtPct(Math.abs(abovePct))}`;
}

function defrostText(room: KpColdChamber): string {
  const { defrost } = room.cd.r;
  switch (defrost.id) {
    case 'electric':
      return `ТЭНы ${cyclesText(room)}`;
    case 'air':
      return 'оттайка воздухом камеры';
    case 'off':
      return 'оттайка не нужна';
    default:
      return lowerFirst(defrost.title);
  }
}

function machineRoomRow(context: KpContext): SkippedGroup[] {
  const leak = machineRoomLeak(context);
  if (!leak || leak.detectors.length > 0) return [];
  const row = {
    title: 'Датчик утечки в агрегатной',
    when: `заправка системы на объём агрегатной больше практического предела (${LEAK_NORM}, п. 9.1)`,
    here: `«${leak.worst.name}»: ${chargeAgainstLimit(leak.worst.check, ' агрегатной')}`,
  };
  return [{ scope: leak.name, rows: [row] }];
}

function chargeAgainstLimit(leak: LeakCheck, where?: string): string {
  return `${chargeText(leak, where)}, предел ${leak.refrigerant} ${numFixed(leak.limit, 3)} кг/м³`;
}
