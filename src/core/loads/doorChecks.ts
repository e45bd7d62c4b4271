// What is wrong with the doors of a room: their sizes and places, what lies behind them, doors entered twice.
import type { ChamberInput, Door, WallId } from '../records.ts';
import { type Remark, remark } from '../remark.ts';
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
import { type RoofGeometry, roofGeom, wallProfile } from '../room/roof.ts';
import { surfaceOf, surfaceText, WALL_LETTERS, wallLen } from '../room/surfaces.ts';
import { decimalText, roundTo, TOLERANCE } from '../text/numbers.ts';

export function checkDoors(input: ChamberInput): Remark[] {
  const roof = roofGeom(input.room, input.roof);
  const doors = doorsOf(input).map((door, i, all) => placeDoor(input, door, i, all.length));
  const found = doors.flatMap((place, i) => [
    ...checkGate(place),
    ...checkFit(place, roof),
    ...checkBeyond(place, input),
    ...checkOverlaps(place, doors.slice(0, i)),
  ]);
  return [...found, ...checkDoorList(input, doors.length)];
}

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
function checkGate({ door, label, wallName, wallLength, from, to, series }: PlacedDoor): Remark[] {
  if (!series) return [];
  const { width, height } = door;
  const found: Remark[] = [];
  const side = Math.min(from, wallLength - to);
  if (width <= wallLength && side < GATE_SIDE - TOLERANCE) {
    const text = `${label}: у края проёма нужно не меньше ${GATE_SIDE * 1000} мм стены под направляющие (${wallName}).`;
    found.push(remark('gateGuides', text));
  }
  const { title, wMin, wMax, hMin, hMax } = series;
  if (width < wMin || width > wMax || height < hMin || height > hMax) {
    const text = `${label}: проём ${decimalText(width)} × ${decimalText(height)} м вне ряда ${title} (${decimalText(wMin)}–${decimalText(wMax)} × ${decimalText(hMin)}–${decimalText(hMax)} м).`;
    found.push(remark('gateSize', text));
  }
  return found;
}

/** Whether the opening has its place in the wall. */
function checkFit(place: PlacedDoor, roof: RoofGeometry): Remark[] {
  const { door, label, wall, wallName, wallLength, from, to, series } = place;
  const { width, height } = door;
  const found: Remark[] = [];
  if (width > wallLength) {
    const text = `${label} шириной ${decimalText(width)} м: не хватает места на стене ${WALL_LETTERS[wall]} длиной ${decimalText(wallLength)} м.`;
    found.push(remark('doorWiderThanWall', text));
  } else if (from < -TOLERANCE || to > wallLength + TOLERANCE) {
    const text = `${label} выходит за край: ${wallName}, проверьте положение двери.`;
    found.push(remark('doorPastCorner', text));
  }
  const profile = wallProfile(roof, wall, Math.max(0, from), Math.min(wallLength, to));
  const available = Math.min(...profile.map(([, z]) => z));
  const headroom = available - height;
  if (headroom < -TOLERANCE) {
    const here = roof.kind === 'flat' ? '' : ' у этой двери';
    const text = `${label} выше камеры: ${decimalText(height)} м при высоте ${decimalText(roundTo(available, 0.01))} м${here}.`;
    found.push(remark('doorHigherThanRoom', text));
  } else if (series && headroom < GATE_HEADROOM.low - TOLERANCE) {
    const { low, standard } = GATE_HEADROOM;
    const text = `${label}: над проёмом ${decimalText(roundTo(headroom, 0.01))} м, а секционным воротам нужна притолока не меньше ${low * 1000} мм (низкий подъём; стандартный — ${standard * 1000} мм). Уменьшите высоту ворот.`;
    found.push(remark('gateHeadroom', text));
  }
  return found;
}

function checkBeyond({ door, label, suffix, wall, wallName }: PlacedDoor, input: ChamberInput): Remark[] {
  const surface = surfaceOf(input, wall);
  if (!surface) return [];
  const found: Remark[] = [];
  if (surface.adjacency === 'outdoor' && door.protection === 'none') {
    const text = `${label} ведёт прямо на улицу (${wallName}) без завесы: рекомендуется тамбур или завеса.`;
    found.push(remark('doorToStreet', text));
  }
  // Where nobody has placed the door, nobody has mistaken the wall.
  if (!isCooled(input) || door.home) return found;
  const { method = 'modern', room } = input;
  const warmer = doorAir(input, door, method).t - room.tRoom;
  const why =
    method === 'tbal'
      ? warmer <= 0 && 'не теплее, чем в камере: в TBAL инфильтрация'
      : Math.abs(warmer) < TOLERANCE && 'та же температура, что в камере: инфильтрация';
  if (why) {
    const text = `За дверью${suffix} (${wallName}) ${why} будет нулевой. Дверь на той стене?`;
    found.push(remark('doorWithoutExchange', text));
  }
  return found;
}

/** Of the doors that it covers, the last one is named: once that is moved, the next shows. */
function checkOverlaps(place: PlacedDoor, before: PlacedDoor[]): Remark[] {
  const other = before.findLast((one) => one.wall === place.wall && overlapM(one, place) > TOLERANCE);
  if (!other) return [];
  const wall = WALL_LETTERS[place.wall];
  const text = `Двери ${other.number} и ${place.number} на стене ${wall} перекрываются — раздвиньте их.`;
  return [remark('doorsOverlap', text)];
}

function overlapM(a: PlacedDoor, b: PlacedDoor): number {
  return (a.door.width + b.door.width) / 2 - Math.abs(a.from + a.to - b.from - b.to) / 2;
}

/** Doors that are entered in both rooms, and a room without any. */
function checkDoorList(input: ChamberInput, own: number): Remark[] {
  if (own === 0 && !input.sharedDoors?.length) {
    if (!isCooled(input)) return [];
    const text =
      'У камеры нет ни одной двери — ни своей, ни проёма соседней камеры: воздухообмен через двери в балансе не считается. Если дверь есть, добавьте её («+ Добавить дверь»).';
    return [remark('noDoor', text)];
  }
  return exchangeDoors(input, input.method ?? 'modern').duplicates.map(({ own: index, shared }) => {
    const name = own > 1 ? `Дверь ${index + 1}` : 'Дверь';
    const place = shared.via ? 'сквозь стену здания' : 'в общей стене';
    const text = `${name} и дверь ${shared.fromIndex + 1} камеры «${shared.fromName}» — один проём ${place}, он введён в обеих камерах: на планах дверь двойная, в смете может пойти дважды. Оставьте дверь в одной камере, в другой удалите (даже единственную): вторая учтёт проём сама.`;
    return remark('doorEnteredTwice', text);
  });
}
