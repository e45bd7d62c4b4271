// What the heat balance of a room has to say: input that is impossible, contradicts itself or would quietly spoil it.
import { defrostInForce, drawsPower } from '../coolers/defrost.ts';
import type { ChamberInput, LoadId } from '../records.ts';
import { type Remark, remark } from '../remark.ts';
import { isCooled, storesGoods } from '../room/purpose.ts';
import {
  floorM2,
  hasPanelRoof,
  MIN_ROOF_ANGLE_DEG,
  type RoofGeometry,
  roofGeom,
  STOPS_ROOF_ANGLE_DEG,
} from '../room/roof.ts';
import { isWall, surfaceText } from '../room/surfaces.ts';
import { decimalText, num, rounded, sumOf, TOLERANCE } from '../text/numbers.ts';
import { areFansKnown, type CalcResult } from './calculate.ts';
import { checkDoors } from './doorChecks.ts';
import { type LoadItem, peakOf } from './items.ts';
import { checkProducts } from './productChecks.ts';
import { checkDew, checkWalls } from './wallChecks.ts';

/** In the order in which they are read. Of a room without cold only the building matters. */
export function checkBalance(input: ChamberInput, { loads, method }: CalcResult): Remark[] {
  const ofBuilding = [
    ...checkDoors(input),
    ...checkWalls(input),
    ...checkRoof(input),
    ...checkDew(input, method),
  ];
  if (!isCooled(input)) return ofBuilding;
  return [
    ...checkHeight(input),
    ...ofBuilding,
    ...checkProducts(input),
    ...(method === 'modern' ? [...checkDefrost(input), ...checkFans(input)] : []),
    ...checkRunHours(input),
    ...checkWork(input, loads),
  ];
}

/** Rooms that are higher than this are wider, too, m. */
const TALL_M = 6;

/** A new room is as high as the one that it is made like, however small it is. */
function checkHeight({ room: { length, width, height } }: ChamberInput): Remark[] {
  if (height <= Math.max(TALL_M, Math.min(length, width))) return [];
  const text = `Высота ${decimalText(height)} м при размерах ${decimalText(length)} × ${decimalText(width)} м. Проверьте её.`;
  return [remark('roomTall', text)];
}

// ---------------------------------------------------------------- the pitched roof

/** What happens at a wall towards which a roof slopes, and at one that is higher than the roof. */
export const WATER_AT_WALL = 'у стены соберётся вода и снег, нужен желоб с обогревом.';
export const SNOW_AT_WALL =
  'у стены образуется снеговой мешок — снеговая нагрузка на кровлю у стены больше (СП 20.13330.2016, прил. Б, схема Б.8). Каркас и шаг прогонов у этой стены проверьте отдельно.';

function checkRoof(input: ChamberInput): Remark[] {
  if (!hasPanelRoof(input)) return [];
  const roof = roofGeom(input.room, input.roof);
  const found = checkSlope(input.roof!.highM, roof);
  if (input.existingBuilding) {
    const text =
      'Камера стоит в существующем здании, но у неё своя кровля из сэндвич-панелей: выберите кровлю «плоская» (потолок — в зал здания) или поставьте камеру вне здания.';
    found.push(remark('roofInOldBuilding', text));
  }
  if (input.inside) {
    const text = `Камера стоит внутри «${input.inside.name}», но у неё своя кровля из сэндвич-панелей с каркасом: выберите кровлю «плоская» или вынесите камеру наружу.`;
    found.push(remark('roofInRoom', text));
  }
  const existing = input.surfaces.filter(({ id, noPanels }) => isWall(id) && noPanels).map(({ id }) => id);
  const eaves = roof.eaveWalls.filter((wall) => existing.includes(wall)).map(surfaceText);
  if (eaves.length > 0) {
    const text = `Скат кровли направлен на стену существующего здания (${eaves.join(', ')}): ${WATER_AT_WALL} Лучше развернуть скат от здания.`;
    found.push(remark('roofToOldWall', text));
  }
  if (existing.length > 0) {
    const text = `Пристройка к существующему зданию: если оно выше, ${SNOW_AT_WALL}`;
    found.push(remark('snowAtOldWall', text));
  }
  return found;
}

function checkSlope(highM: number, { low, high, run, deg, pct }: RoofGeometry): Remark[] {
  const min = MIN_ROOF_ANGLE_DEG;
  if (highM < low - TOLERANCE) {
    const text = `Высота вверху (${decimalText(highM)} м) меньше высоты внизу (${decimalText(low)} м): задайте верхнюю точку кровли выше нижней.`;
    return [remark('roofTopLow', text)];
  }
  if (deg < min - TOLERANCE) {
    const missing = Math.max(0, Math.tan((min * Math.PI) / 180) * run - (high - low));
    const text = `Уклон кровли ${rounded(deg)}° (${rounded(pct)} %) меньше ${min}°: Вельмар монтирует кровельные панели при уклоне более ${min}°, СП 362.1325800.2017 (табл. 7) требует от 4 до 8° в зависимости от утеплителя и поперечных стыков. Поднимите верхнюю точку на ${rounded(missing)} м.`;
    return [remark('roofSlopeLow', text)];
  }
  if (deg > STOPS_ROOF_ANGLE_DEG) {
    const text = `Уклон кровли ${rounded(deg)}° больше ${STOPS_ROOF_ANGLE_DEG}°: на свесах нужны упоры от сползания панелей (Вельмар).`;
    return [remark('roofSlopeHigh', text)];
  }
  return [];
}

// ---------------------------------------------------------------- coolers and work

function checkDefrost({ defrost, room: { tRoom }, equipment }: ChamberInput): Remark[] {
  if (defrost.enabled || tRoom >= 2 || !drawsPower(defrostInForce(equipment?.cooler, tRoom))) return [];
  const text =
    'Камера ниже +2 °C: воздухоохладитель обмерзает, а тепло оттайки в балансе не учтено. Включите «Оттайка — по подобранным ВО» на шаге «Воздухоохладители» (ASHRAE 2022, гл. 24).';
  return [remark('defrostLeftOut', text)];
}

function checkFans({ fans }: ChamberInput): Remark[] {
  if (areFansKnown(fans)) return [];
  const text = 'Вентиляторы ВО учтены процентом. Укажите число и мощность вентиляторов для точного расчёта.';
  return [remark('fansByShare', text)];
}

function checkRunHours({ runHours }: ChamberInput): Remark[] {
  if (runHours >= 12 && runHours <= 22) return [];
  return [remark('runHours', `Время работы ${decimalText(runHours)} ч/сут необычно; обычно 16–20 ч.`)];
}

/** Most of a room's heat that its work gives, in the worst hour. Through a hall all goods of the object pass. */
const WORK_SHARE = { store: 0.35, hall: 0.6 };
/** Nobody works on less floor than this, m² (СН 245-71). */
const FLOOR_EACH_M2 = 4.5;
/** What gives less than this share is not worth a look. */
const LEAST_SHARE = 0.1;

/** A new room has the people, forklifts and busy doors of the last one for the same, however much larger that was. */
export function checkWork(input: ChamberInput, loads: readonly LoadItem[]): Remark[] {
  const { people, forkliftKw } = input.internal;
  const isStore = storesGoods(input);
  const all = sumOf(loads.map(peakOf));
  const shareOf = (load: LoadId) => sumOf(loads.filter(({ id }) => id === load).map(peakOf)) / all;
  // One is usual. A hall is there for those who work in it, while each has room.
  const usual = !isStore && people * FLOOR_EACH_M2 <= floorM2(input) ? people : 1;
  const found = [
    { text: `персонал (${num(people)} чел.)`, share: shareOf('people') * (1 - usual / people) },
    { text: `погрузчики (${num(forkliftKw, 1)} кВт)`, share: shareOf('forklifts') },
    { text: 'двери', share: shareOf('infiltration') },
  ].filter(({ share }) => share > LEAST_SHARE);
  const isMuch = sumOf(found.map(({ share }) => share)) > WORK_SHARE[isStore ? 'store' : 'hall'];
  if (!isMuch) return [];
  const names = found.map(({ text }) => text).join(', ');
  return [remark('muchHeatOfWork', `Для такой камеры много тепла дают: ${names}. Проверьте эти данные.`)];
}
