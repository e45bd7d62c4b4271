// Looks over the input of a room for what is impossible, contradicts itself or would quietly spoil the balance.
import { isChamberPanel } from '../data/insulation.ts';
import type { ChamberInput, LoadId, RoofInput, Surface } from '../records.ts';
import { isCooled, storesGoods } from '../room/purpose.ts';
import {
  floorM2,
  hasPanelRoof,
  MIN_ROOF_ANGLE_DEG,
  type RoofGeometry,
  roofGeom,
  STOPS_ROOF_ANGLE_DEG,
} from '../room/roof.ts';
import { isWall, SURFACE_TITLES, surfaceText } from '../room/surfaces.ts';
import { decimalText, num, rounded, sumOf, TOLERANCE } from '../text/numbers.ts';
import { checkDoors } from './doorChecks.ts';
import { uValue } from './envelope.ts';
import type { CalcWarning, LoadItem } from './items.ts';

/** Twice the heat that usual insulation lets into a cold store. */
const MOST_W_PER_M2 = 20;
/** Rooms that are higher than this are wider, too, m. */
const TALL_M = 6;
/** Most of a room's heat that its work gives, in the worst hour. Through a hall all goods of the object pass. */
const WORK_SHARE = { store: 0.35, hall: 0.6 };
/** Nobody works on less floor than this, m² (СН 245-71). */
const FLOOR_EACH_M2 = 4.5;
/** What gives less than this share is not worth a look. */
const LEAST_SHARE = 0.1;

export function checkInput(input: ChamberInput): CalcWarning[] {
  const roof = roofGeom(input.room, input.roof);
  return [
    ...checkHeight(input).map((text) => warning('room', text)),
    ...checkDoors(input, roof).map((text) => warning('door', text)),
    ...input.surfaces
      .flatMap((surface) => checkSurface(surface, input))
      .map((text) => warning('walls', text)),
    ...checkInsulation(input).map((text) => warning('walls', text)),
    ...(hasPanelRoof(input) ? checkRoof(input, input.roof!, roof) : []),
  ];
}

function warning(area: CalcWarning['area'], text: string): CalcWarning {
  return { area, text };
}

/** A new room is as high as the first one: a pantry beside a store with racks, too. */
function checkHeight(input: ChamberInput): string[] {
  const { length, width, height } = input.room;
  if (!isCooled(input) || height <= Math.max(TALL_M, Math.min(length, width))) return [];
  return [
    `Высота ${decimalText(height)} м при размерах ${decimalText(length)} × ${decimalText(width)} м. Проверьте её.`,
  ];
}

/** People, forklifts and busy doors of a large room would warm a small one beyond measure. */
export function checkWork(input: ChamberInput, loads: readonly LoadItem[]): CalcWarning[] {
  const { people, forkliftKw } = input.internal;
  const isStore = storesGoods(input);
  const heat = ({ kw, peakKw = kw, credit }: LoadItem) => (credit ? 0 : peakKw);
  const all = sumOf(loads.map(heat));
  const shareOf = (load: LoadId) => sumOf(loads.filter(({ id }) => id === load).map(heat)) / all;
  // One is usual. A hall is there for those who work in it, while each has room.
  const usual = !isStore && people * FLOOR_EACH_M2 <= floorM2(input) ? people : 1;
  const found = [
    { text: `персонал (${num(people)} чел.)`, share: shareOf('people') * (1 - usual / people) },
    { text: `погрузчики (${num(forkliftKw, 1)} кВт)`, share: shareOf('forklifts') },
    { text: 'двери', share: shareOf('infiltration') },
  ].filter(({ share }) => share > LEAST_SHARE);
  const isMuch = sumOf(found.map(({ share }) => share)) > WORK_SHARE[isStore ? 'store' : 'hall'];
  if (!isCooled(input) || !isMuch) return [];
  const names = found.map(({ text }) => text).join(', ');
  return [warning('internal', `Для такой камеры много тепла дают: ${names}. Проверьте эти данные.`)];
}

// ---------------------------------------------------------------- surfaces

function checkSurface(surface: Surface, input: ChamberInput): string[] {
  const { id, adjacency, adjacentChamberId, tOutside } = surface;
  const climateT = input.climate.tOutside;
  const title = SURFACE_TITLES[id];
  const texts: string[] = [];
  if (adjacency === 'outdoor' && tOutside < climateT - 0.5 - TOLERANCE) {
    texts.push(
      `${title} наружная, но за ней ${decimalText(tOutside)} °C — ниже расчётной наружной ${decimalText(climateT)} °C.`,
    );
  }
  // A room of the project may well be as warm as the street.
  if (adjacency === 'adjacentRoom' && !adjacentChamberId && tOutside === climateT) {
    texts.push(`${title}: за ней смежная камера, а температура равна наружной — проверьте.`);
  }
  if (adjacency === 'ground' && id !== 'floor') texts.push(`${title}: «грунт» допустим только для пола.`);
  if (surface.noPanels && isWall(id) && hasPanelLayers(surface, input)) {
    texts.push(
      `${title} — стена существующего здания, но её конструкция не задана: слои те же, что у сэндвич-панелей камеры. Выберите в колонке «Основа» фактическую стену здания (сэндвич-панели здания ПИР, ППУ, минвата, ППС, кирпич, газобетон, бетон) и толщину: теплоприток через неё считается по этой конструкции.`,
    );
  }
  return texts;
}

/** A new room takes the layers of the first one over: the bare floor of a potato store would lie under meat, too. */
function checkInsulation(input: ChamberInput): string[] {
  if (!isCooled(input)) return [];
  const { room, surfaces } = input;
  const { tRoom } = room;
  // The walls of an old building may well do for a room above zero.
  const poor = surfaces
    .filter(({ id }) => tRoom < 0 || id === 'floor')
    .map((surface) => {
      const { id, manual, existingLayers: layers = surface.layers } = surface;
      const { tOutside } = manual ?? surface;
      const u = uValue({ ...surface, layers }, 'modern');
      return { id, wPerM2: u * (tOutside - tRoom) };
    })
    .filter(({ wPerM2 }) => wPerM2 > MOST_W_PER_M2);
  if (poor.length === 0) return [];
  const most = Math.max(...poor.map(({ wPerM2 }) => wPerM2));
  return [
    `Мало утепления для ${decimalText(tRoom)} °C: ${poor.map(({ id }) => surfaceText(id)).join(', ')}. Через 1 м² входит до ${num(most)} Вт, а обычно около 10. Увеличьте изоляцию.`,
  ];
}

/** Whether a wall of the building still has the construction of the room's own panels. */
function hasPanelLayers(wall: Surface, { surfaces }: ChamberInput): boolean {
  if (isChamberPanel(wall.layers[0]?.material)) return true;
  return surfaces.some((other) => other.id !== 'floor' && !other.noPanels && sameLayers(other, wall));
}

function sameLayers(a: Surface, b: Surface): boolean {
  return (
    a.layers.length === b.layers.length &&
    a.layers.every(
      ({ material, thicknessMm }, i) =>
        material === b.layers[i]!.material && thicknessMm === b.layers[i]!.thicknessMm,
    )
  );
}

// ---------------------------------------------------------------- the pitched roof

/** What happens at a wall towards which a roof slopes, and at one that is higher than the roof. */
export const WATER_AT_WALL = 'у стены соберётся вода и снег, нужен желоб с обогревом.';
export const SNOW_AT_WALL =
  'у стены образуется снеговой мешок — снеговая нагрузка на кровлю у стены больше (СП 20.13330.2016, прил. Б, схема Б.8). Каркас и шаг прогонов у этой стены проверьте отдельно.';

function checkRoof(input: ChamberInput, { highM }: RoofInput, g: RoofGeometry): CalcWarning[] {
  const warnings: CalcWarning[] = [];
  const slope = checkSlope(highM, g);
  if (slope) warnings.push(warning('room', slope));
  if (input.existingBuilding) {
    warnings.push(
      warning(
        'room',
        'Камера стоит в существующем здании, но у неё своя кровля из сэндвич-панелей: выберите кровлю «плоская» (потолок — в зал здания) или поставьте камеру вне здания.',
      ),
    );
  }
  if (input.inside) {
    warnings.push(
      warning(
        'room',
        `Камера стоит внутри «${input.inside.name}», но у неё своя кровля из сэндвич-панелей с каркасом: выберите кровлю «плоская» или вынесите камеру наружу.`,
      ),
    );
  }
  const existing = input.surfaces.filter(({ id, noPanels }) => isWall(id) && noPanels).map(({ id }) => id);
  const eaves = g.eaveWalls.filter((wall) => existing.includes(wall)).map(surfaceText);
  if (eaves.length > 0) {
    warnings.push(
      warning(
        'room',
        `Скат кровли направлен на стену существующего здания (${eaves.join(', ')}): ${WATER_AT_WALL} Лучше развернуть скат от здания.`,
      ),
    );
  }
  if (existing.length > 0) {
    warnings.push(warning('build', `Пристройка к существующему зданию: если оно выше, ${SNOW_AT_WALL}`));
  }
  return warnings;
}

function checkSlope(highM: number, g: RoofGeometry): string | undefined {
  const min = MIN_ROOF_ANGLE_DEG;
  if (highM < g.low - TOLERANCE) {
    return `Высота вверху (${decimalText(highM)} м) меньше высоты внизу (${decimalText(g.low)} м): задайте верхнюю точку кровли выше нижней.`;
  }
  if (g.deg < min - TOLERANCE) {
    const missing = Math.max(0, Math.tan((min * Math.PI) / 180) * g.run - (g.high - g.low));
    return `Уклон кровли ${rounded(g.deg)}° (${rounded(g.pct)} %) меньше ${min}°: Вельмар монтирует кровельные панели при уклоне более ${min}°, СП 362.1325800.2017 (табл. 7) требует от 4 до 8° в зависимости от утеплителя и поперечных стыков. Поднимите верхнюю точку на ${rounded(missing)} м.`;
  }
  if (g.deg > STOPS_ROOF_ANGLE_DEG) {
    return `Уклон кровли ${rounded(g.deg)}° больше ${STOPS_ROOF_ANGLE_DEG}°: на свесах нужны упоры от сползания панелей (Вельмар).`;
  }
  return undefined;
}
