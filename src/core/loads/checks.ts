// Looks over the input of a room for what is impossible, contradicts itself or would quietly spoil the balance.
import { isChamberPanel } from '../data/insulation.ts';
import type { ChamberInput, Door, RoofInput, Surface, WallId } from '../records.ts';
import { doorAir, doorDesignT, exchangeDoors } from '../room/doorSides.ts';
import {
  doorsOf,
  GATE_HEADROOM,
  GATE_SIDE,
  type GateSeries,
  isOpening,
  resolveDoor,
} from '../room/doorTypes.ts';
import { isCooled } from '../room/purpose.ts';
import {
  hasPanelRoof,
  MIN_ROOF_ANGLE_DEG,
  type RoofGeometry,
  roofGeom,
  STOPS_ROOF_ANGLE_DEG,
  wallProfile,
} from '../room/roof.ts';
import { isWall, SURFACE_TITLES, surfaceOf, surfaceText, WALL_LETTERS, wallLen } from '../room/surfaces.ts';
import { decimalText, rounded, roundTo, TOLERANCE } from '../text/numbers.ts';
import type { CalcWarning } from './items.ts';

export function checkInput(input: ChamberInput): CalcWarning[] {
  const roof = roofGeom(input.room, input.roof);
  const doors = doorsOf(input).map((door, i, all) => placeDoor(input, door, i, all.length));
  const doorTexts = doors.flatMap((place, i) => [
    ...checkGate(place),
    ...checkFit(place, roof),
    ...checkBeyond(place, input),
    ...checkOverlaps(place, doors.slice(0, i)),
  ]);
  return [
    ...[...doorTexts, ...checkDoorList(input, doors.length)].map((text) => warning('door', text)),
    ...input.surfaces
      .flatMap((surface) => checkSurface(surface, input))
      .map((text) => warning('walls', text)),
    ...(hasPanelRoof(input) ? checkRoof(input, input.roof!, roof) : []),
  ];
}

function warning(area: CalcWarning['area'], text: string): CalcWarning {
  return { area, text };
}

// ---------------------------------------------------------------- doors

interface PlacedDoor {
  door: Door;
  /** Number of the door from 1, and the same in a text: " 2", or nothing when the room has no other door. */
  number: number;
  suffix: string;
  label: string;
  wall: WallId;
  wallName: string;
  wallLength: number;
  /** Metres from the start of the wall's run to the edges of the opening. */
  from: number;
  to: number;
  /** Series of a sectional gate; other doors have none. */
  series: GateSeries | undefined;
}

function placeDoor(input: ChamberInput, door: Door, index: number, count: number): PlacedDoor {
  const wall = door.wall ?? 'wallA';
  const wallLength = wallLen(wall, input.room);
  const middle = (door.position ?? 0.5) * wallLength;
  const number = index + 1;
  const suffix = count > 1 ? ` ${number}` : '';
  const isGate = door.kind === 'СВ';
  const special = isGate ? 'Ворота' : isOpening(door) ? 'Проём' : undefined;
  return {
    door,
    number,
    suffix,
    label: special === undefined ? `Дверь${suffix}` : `${special}${suffix && ` (дверь${suffix})`}`,
    wall,
    wallName: surfaceText(wall),
    wallLength,
    from: middle - door.width / 2,
    to: middle + door.width / 2,
    series: isGate ? resolveDoor(door, doorDesignT(input, door)).gate?.spec : undefined,
  };
}

/** Checks the guides and the sizes of a sectional gate. */
function checkGate({ door, label, wallName, wallLength, from, to, series }: PlacedDoor): string[] {
  if (!series) return [];
  const { width, height } = door;
  const texts: string[] = [];
  const side = Math.min(from, wallLength - to);
  if (width <= wallLength && side < GATE_SIDE - TOLERANCE) {
    texts.push(
      `${label}: у края проёма нужно не меньше ${GATE_SIDE * 1000} мм стены под направляющие (${wallName}).`,
    );
  }
  const { title, wMin, wMax, hMin, hMax } = series;
  if (width < wMin || width > wMax || height < hMin || height > hMax) {
    texts.push(
      `${label}: проём ${decimalText(width)} × ${decimalText(height)} м вне ряда ${title} (${decimalText(wMin)}–${decimalText(wMax)} × ${decimalText(hMin)}–${decimalText(hMax)} м).`,
    );
  }
  return texts;
}

/** Whether the opening has its place in the wall. */
function checkFit(place: PlacedDoor, roof: RoofGeometry): string[] {
  const { door, label, wall, wallName, wallLength, from, to, series } = place;
  const { width, height } = door;
  const texts: string[] = [];
  if (width > wallLength) {
    texts.push(
      `${label} шириной ${decimalText(width)} м: не хватает места на стене ${WALL_LETTERS[wall]} длиной ${decimalText(wallLength)} м.`,
    );
  } else if (from < -TOLERANCE || to > wallLength + TOLERANCE) {
    texts.push(`${label} выходит за край: ${wallName}, проверьте положение двери.`);
  }
  const profile = wallProfile(roof, wall, Math.max(0, from), Math.min(wallLength, to));
  const available = Math.min(...profile.map(([, z]) => z));
  const headroom = available - height;
  if (headroom < -TOLERANCE) {
    const here = roof.kind === 'flat' ? '' : ' у этой двери';
    texts.push(
      `${label} выше камеры: ${decimalText(height)} м при высоте ${decimalText(roundTo(available, 0.01))} м${here}.`,
    );
  } else if (series && headroom < GATE_HEADROOM.low - TOLERANCE) {
    const { low, standard } = GATE_HEADROOM;
    texts.push(
      `${label}: над проёмом ${decimalText(roundTo(headroom, 0.01))} м, а секционным воротам нужна притолока не меньше ${low * 1000} мм (низкий подъём; стандартный — ${standard * 1000} мм). Уменьшите высоту ворот.`,
    );
  }
  return texts;
}

function checkBeyond({ door, label, suffix, wall, wallName }: PlacedDoor, input: ChamberInput): string[] {
  const surface = surfaceOf(input, wall);
  if (!surface) return [];
  const texts: string[] = [];
  if (surface.adjacency === 'outdoor' && door.protection === 'none') {
    texts.push(`${label} ведёт прямо на улицу (${wallName}) без завесы: рекомендуется тамбур или завеса.`);
  }
  if (!isCooled(input)) return texts;
  const { method = 'modern', room } = input;
  const warmer = doorAir(input, door, method).t - room.tRoom;
  const why =
    method === 'tbal'
      ? warmer <= 0 && 'не теплее, чем в камере: в TBAL инфильтрация'
      : Math.abs(warmer) < TOLERANCE && 'та же температура, что в камере: инфильтрация';
  if (why) texts.push(`За дверью${suffix} (${wallName}) ${why} будет нулевой. Дверь на той стене?`);
  return texts;
}

function checkOverlaps(place: PlacedDoor, before: PlacedDoor[]): string[] {
  return before
    .filter((other) => other.wall === place.wall && overlapM(other, place) > TOLERANCE)
    .map(
      (other) =>
        `Двери ${other.number} и ${place.number} на стене ${WALL_LETTERS[place.wall]} перекрываются — раздвиньте их.`,
    );
}

function overlapM(a: PlacedDoor, b: PlacedDoor): number {
  return (a.door.width + b.door.width) / 2 - Math.abs(a.from + a.to - b.from - b.to) / 2;
}

/** Warnings of doors entered in both rooms, and of a room without any. */
function checkDoorList(input: ChamberInput, own: number): string[] {
  if (own === 0 && !input.sharedDoors?.length) {
    if (!isCooled(input)) return [];
    return [
      'У камеры нет ни одной двери — ни своей, ни проёма соседней камеры: воздухообмен через двери в балансе не считается. Если дверь есть, добавьте её («+ Добавить дверь»).',
    ];
  }
  return exchangeDoors(input, input.method ?? 'modern').duplicates.map(({ own: index, shared }) => {
    const name = own > 1 ? `Дверь ${index + 1}` : 'Дверь';
    const place = shared.via ? 'сквозь стену здания' : 'в общей стене';
    return `${name} и дверь ${shared.fromIndex + 1} камеры «${shared.fromName}» — один проём ${place}, он введён в обеих камерах: на планах дверь двойная, в смете может пойти дважды. Оставьте дверь в одной камере, в другой удалите (даже единственную): вторая учтёт проём сама.`;
  });
}

// ---------------------------------------------------------------- surfaces

function checkSurface(surface: Surface, input: ChamberInput): string[] {
  const { id, adjacency, tOutside } = surface;
  const climateT = input.climate.tOutside;
  const title = SURFACE_TITLES[id];
  const texts: string[] = [];
  if (adjacency === 'outdoor' && tOutside < climateT - 0.5 - TOLERANCE) {
    texts.push(
      `${title} наружная, но за ней ${decimalText(tOutside)} °C — ниже расчётной наружной ${decimalText(climateT)} °C.`,
    );
  }
  if (adjacency === 'adjacentRoom' && tOutside === climateT) {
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
  const existing = input.surfaces.filter(({ id, noPanels }) => isWall(id) && noPanels).map(({ id }) => id);
  const eaves = g.eaveWalls.filter((wall) => existing.includes(wall)).map(surfaceText);
  if (eaves.length > 0) {
    warnings.push(
      warning(
        'room',
        `Скат кровли направлен на стену существующего здания (${eaves.join(', ')}): у стены соберётся вода и снег, нужен желоб с обогревом. Лучше развернуть скат от здания.`,
      ),
    );
  }
  if (existing.length > 0) {
    warnings.push(
      warning(
        'build',
        'Пристройка к существующему зданию: если оно выше, у стены образуется снеговой мешок — снеговая нагрузка на кровлю у стены больше (СП 20.13330.2016, прил. Б, схема Б.8). Каркас и шаг прогонов у этой стены проверьте отдельно.',
      ),
    );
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
