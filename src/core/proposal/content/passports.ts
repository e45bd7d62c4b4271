// The passports of the equipment: a condensing unit and its coolers for each kind of system.
import { capacityW, isModelPoint, nearestScRegime } from '../../coolers/coolerCatalog.ts';
import type { CoolerDesign } from '../../coolers/design.ts';
import type { CoolerModelFit } from '../../coolers/designedCoolers.ts';
import type { SystemOptionId } from '../../records.ts';
import { dailyEnergy } from '../../refrigeration/electrical/dailyEnergy.ts';
import { NODE } from '../../refrigeration/nodeNumbers.ts';
import { fmtSignedTemp, int, num, numFixed } from '../../text/numbers.ts';
import { joinAnd, lowerFirst, plural } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { condenserText, ESTIMATED, optionOn } from './facts.ts';
import { type ChamberGroup, groupChambers, largestText } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';
import { isPartSold } from './supply.ts';
import { coolerNeed, kwText, OPTION_ORDER, OPTION_TITLES, optionTitle, powerBasis } from './vocabulary.ts';

export interface EquipmentPassport {
  label: string;
  /** Number of rooms. */
  count: number;
  /** The most loaded of them. */
  room: KpColdChamber;
  /** Either is empty where the customer has it himself. */
  unit: PassportRow[];
  cooler: PassportRow[];
  coolerCount: number;
}

/** Asterisks in pairs mark what is printed in bold. */
export type PassportRow = [title: string, value: string];

export function equipmentPassports({
  cold,
  floorHeating,
}: Pick<KpContext, 'cold' | 'floorHeating'>): EquipmentPassport[] {
  const soldParts = (room: KpColdChamber) => [NODE.unit, NODE.cooler].map((node) => isPartSold(room, node));
  const sold = cold.filter((room) => soldParts(room).includes(true));
  return groupChambers(sold, (room) => [...systemKey(room), ...soldParts(room)]).map((group) => {
    const { label, rooms, top } = group;
    const [hasUnit, hasCoolers] = soldParts(top);
    return {
      label,
      count: rooms.length,
      room: top,
      unit: hasUnit ? unitRows(group, floorHeating.get(top.c.id) ?? 0) : [],
      cooler: !hasCoolers ? [] : top.cd.model ? modelRows(top, top.cd.model) : requirementRows(top),
      coolerCount: top.cd.count,
    };
  });
}

function systemKey(room: KpColdChamber) {
  const { comp, cd, eq, eqIn } = room;
  const { r, model, count } = cd;
  const { control, type, count: compressors } = eq.unit;
  // Without a model the passport says what is required: one room's need does not stand for another's.
  const needs = [comp ? '' : kwText(eq.qComp), model ? '' : kwText(coolerNeed(cd))];
  return [
    ...needs,
    ...[comp?.brand, comp?.model, comp?.count, control, type, compressors],
    ...[model?.m.model, count, r.type.id, r.defrost.id],
    ...[eq.t0, eq.tk, eqIn.refrigerant, eq.condMarginPct],
    ...OPTION_ORDER.filter((id) => optionOn(room, id)),
  ];
}

// ---------------------------------------------------------------- the unit

function unitRows(group: ChamberGroup<KpColdChamber>, floorHeatingKw: number): PassportRow[] {
  const { rooms, top } = group;
  const { eq, eqIn, comp, c } = top;
  const parts = joinAnd(
    UNIT_PARTS.filter((id) => optionOn(top, id)).map((id) => PART_TITLES[id] ?? OPTION_TITLES[id]),
  );
  return [
    ['Компрессор', compressorText(group)],
    ['Регулирование', eq.unit.controlText],
    ['Режим', `кипение ${fmtSignedTemp(eq.t0)}, конденсация ${fmtSignedTemp(eq.tk)}, ${eqIn.refrigerant}`],
    ...(comp
      ? ([
          [
            'Холод в режиме',
            `**${kwText(comp.totalKw)}**${estimatedNote(comp)} при нужных ${needText(rooms)} кВт`,
          ],
        ] satisfies PassportRow[])
      : []),
    ['Электричество', energyPerDayText(top, floorHeatingKw)],
    ...(isPartSold(top, NODE.condenser)
      ? ([['Конденсатор', condenserText(rooms, c.input.climate.tOutside)]] satisfies PassportRow[])
      : []),
    ['Автоматика', controlsText(top)],
    ...(parts ? ([['Узлы агрегата', parts]] satisfies PassportRow[]) : []),
  ];
}

/** Capacities that the rooms need: "14,7 и 13,9". A comma between them would pass for that of a number. */
function needText(rooms: readonly KpColdChamber[]): string {
  return joinAnd([...new Set(rooms.map(({ eq }) => numFixed(eq.qComp, 1)))], '; ');
}

function compressorText(group: ChamberGroup<KpColdChamber>): string {
  const { comp, eq } = group.top;
  const { unit } = eq;
  const { count, typeText, digital, brand } = unit;
  if (!comp) {
    const least = `не меньше ${largestText(group, (room) => room.eq.qComp, kwText)} в режиме`;
    return count > 1
      ? `${typeText}, ${count} шт.; модель не выбрана: вместе ${least}`
      : `${typeText}; модель не выбрана: ${least}`;
  }
  const name = `**${count > 1 ? `${count} × ` : ''}${comp.brand} ${comp.model}**, ${typeText}`;
  if (!digital) return name;
  return count > 1
    ? `${name}; ведущий — цифровой ${brand} ${digital.model}`
    : `${name}, цифровое исполнение ${digital.instead}`;
}

function estimatedNote({ estimated }: { estimated?: true }): string {
  return estimated ? ` (${ESTIMATED})` : '';
}

function energyPerDayText({ eq, el, cd, c: { input } }: KpColdChamber, floorHeatingKw: number): string {
  const { runHours, internal } = input;
  const { total } = dailyEnergy(el, {
    runHours,
    compressorKw: eq.power,
    lightingHours: internal.lightingHours,
    defrost: cd.r.defrost,
  });
  const compressor = `${eq.unit.count > 1 ? 'компрессоры' : 'компрессор'} около ${kwText(eq.qkBasis.powerKw)}, ${int(eq.power * runHours)} кВт·ч в сутки`;
  const room = `вся камера (вентиляторы, оттайка, свет, управление) около **${int(total)} кВт·ч в сутки**`;
  const floor =
    floorHeatingKw > 0
      ? `; обогрев основания пола до ${int(24 * floorHeatingKw)} кВт·ч в сутки, от своего щита`
      : '';
  return `${compressor}; ${room} в расчётную жару (${powerBasis(eq)})${floor}`;
}

const CONTROLS = ['lowAmbient', 'inverter', 'leakDetector', 'remoteMonitoring'] as const;
const UNIT_PARTS = [
  'hotGasDefrost',
  'oilSeparator',
  'accumulator',
  'largeReceiver',
  'heatRecovery',
  'acousticHood',
] as const;
/** Options by the part that they are. */
const PART_TITLES: Partial<Record<SystemOptionId, string>> = {
  lowAmbient: 'регулятор давления конденсации',
  hotGasDefrost: 'узел оттайки горячим газом',
};

function controlsText(room: KpColdChamber): string {
  const many = room.cd.count > 1;
  const valve = optionOn(room, 'eev')
    ? `электронны${many ? 'е' : 'й'} ТРВ`
    : `механически${many ? 'е' : 'й'} ТРВ`;
  const options = CONTROLS.filter((id) => optionOn(room, id));
  return joinAnd([
    ...(isPartSold(room, NODE.controller) ? ['контроллер камеры'] : []),
    ...(isPartSold(room, NODE.expansionValve) ? [valve] : []),
    'реле давления',
    ...options.map((id) => PART_TITLES[id] ?? optionTitle(room, id)),
  ]);
}

// ---------------------------------------------------------------- the coolers

function modelRows(room: KpColdChamber, { m, capW }: CoolerModelFit): PassportRow[] {
  const { cd } = room;
  const { r, qEach, fanKwEach, circ } = cd;
  const fans = `${m.fans} ${plural(m.fans, 'вентилятор', 'вентилятора', 'вентиляторов')}${m.fanDiaMm ? ` Ø ${m.fanDiaMm} мм` : ''}`;
  return [
    ['Модель', `**${m.brand} ${m.model}**, ${lowerFirst(r.type.title)}`],
    [
      'Холод в режиме',
      `**${kwText(capW / 1000)}**${estimatedNote(m)} при ${regimeText(room)}${ratingNote(room, m)}`,
    ],
    ['Поверхность', `${numFixed(m.areaM2, 1)} м², шаг ламелей ${num(m.finMm, 1)} мм`],
    [
      'Воздух',
      `${int(m.airM3h)} м³/ч, ${fans}, ${kwText(fanKwEach, 2)} на аппарат; кратность ${int(circ)} в час`,
    ],
    ['Оттайка', defrostText(cd)],
    ['Замена', `аналог не слабее ${kwText(qEach)} в режиме камеры, шаг ламелей от ${num(r.finMm, 1)} мм`],
  ];
}

/** What the catalogue says at its own regime, where that is not the regime of the room. */
function ratingNote({ c, cd, eqIn }: KpColdChamber, m: CoolerModelFit['m']): string {
  const { tRoom } = c.input.room;
  if (m.estimated || isModelPoint(m, tRoom, cd.r.dt, eqIn.refrigerant)) return '';
  const { id, tAir, dt1 } = nearestScRegime(tRoom);
  return `; номинал ${id} ${kwText(capacityW(m, tAir, dt1) / 1000)}`;
}

function requirementRows(room: KpColdChamber): PassportRow[] {
  const { cd } = room;
  const { r, areaEach, airEach, throwM, circ } = cd;
  const variable = ' (переменный)';
  const fin = r.fin.includes(variable) ? `${r.fin.replace(variable, '')} мм, переменный` : `${r.fin} мм`;
  return [
    ['Тип', `${lowerFirst(r.type.title)}; модель из каталога не выбрана`],
    ['Холод в режиме', `не менее **${kwText(coolerNeed(cd))}** при ${regimeText(room)}`],
    ['Поверхность', `от ${int(areaEach)} м², шаг ламелей ${fin}`],
    [
      'Воздух',
      `от ${int(airEach)} м³/ч на аппарат, продув от ${num(throwM, 1)} м; кратность ${int(circ)} в час`,
    ],
    ['Оттайка', defrostText(cd)],
  ];
}

function regimeText({ c, cd }: KpColdChamber): string {
  return `${fmtSignedTemp(c.input.room.tRoom)} и ΔT ${num(cd.r.dt, 1)} К`;
}

function defrostText({ r: { defrost }, defrostKwEach }: CoolerDesign): string {
  const { id, title, cycles, minutes } = defrost;
  const times = `${cycles} ${plural(cycles, 'раз', 'раза', 'раз')} в сутки по ${minutes} мин`;
  switch (id) {
    case 'off':
      return 'не нужна';
    case 'air':
      return `воздухом камеры, ${times}`;
    case 'electric':
      return `ТЭНы ${kwText(defrostKwEach)}, ${times}, подогрев поддона и дренажа`;
    default:
      return `${lowerFirst(title)}, ${cycles} × ${minutes} мин`;
  }
}
