// What a forklift gets to from the doors of a room: places by the aisle in front of them, and the other doors.
import { num, sumOf } from '../text/numbers.ts';
import { isDense } from './bands.ts';
import { type Drive, driveAround } from './driving.ts';
import { type Doorway, type Floor, meet } from './floor.ts';
import { bandPieces, freeColumns } from './freePlaces.ts';
import type { Span } from './pieces.ts';
import { NEAR, placesOf, type Rows } from './rows.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { StorageAisle, StorageBlock } from './storageLayout.ts';

export interface Reach {
  /** The places of the column that begins at x to which a forklift gets. */
  servedRows(block: StorageBlock, x: number): Span[];
  /** Doors of the room and of its boxes from which nobody gets to the first door. */
  cutOff: Doorway[];
}

/** Where no door leads into the room, everything is reached: nobody knows from where. */
export function reachOf({ floor, place, blocks, aisles }: Rows, settings: ResolvedStorage): Reach {
  const { aisle: aisleM, kind, depthWall, depthInner } = settings;
  // Stacks are taken down from either end; on racks each place has its own aisle.
  const deep = kind.deepen ? Infinity : Math.max(depthWall, Math.ceil(depthInner / 2));
  const goods = blocks.flatMap((block) => bandPieces(block, { along: 'x', ...place }));
  const drive = driveAround(floor, [...goods, ...floor.boxes], aisleM);
  const doors = allDoors(floor);
  const home = floor.doors.map((door) => partBehind(drive, door)).find((part) => part > 0);
  return {
    servedRows: ({ y, w, rows }, x) => {
      const middle = x + place.sizeU / 2;
      const isReached = (isBeside: (aisle: StorageAisle) => boolean) =>
        aisles.some(
          (aisle) =>
            isBeside(aisle) &&
            aisle.x < middle &&
            middle < aisle.x + aisle.l &&
            (home === undefined || drive.partAt(middle, aisle.y + aisle.w / 2) === home),
        );
      const fromStart = isReached((aisle) => Math.abs(aisle.y + aisle.w - y) < NEAR)
        ? Math.min(deep, rows)
        : 0;
      const fromEnd = isReached((aisle) => Math.abs(aisle.y - y - w) < NEAR) ? Math.min(deep, rows) : 0;
      if (fromStart + fromEnd >= rows) return [[0, rows]];
      const spans: Span[] = [
        [0, fromStart],
        [rows - fromEnd, rows],
      ];
      return spans.filter(([from, to]) => to > from);
    },
    cutOff: floor.doors.length === 0 ? [] : doors.filter((door) => partBehind(drive, door) !== home),
  };
}

/** What keeps people from the goods or from a door, in words. */
export function faultsOf(rows: Rows, settings: ResolvedStorage): string[] {
  const boxed = 'не ко всем дверям есть проход: передвиньте помещение внутри камеры или его дверь';
  // Dense goods are taken out from the door inwards; only who wants into a box has to pass them.
  if (isDense(settings)) return hasBuriedBox(rows) ? [boxed] : [];
  const { servedRows, cutOff } = reachOf(rows, settings);
  const all = placesOf(rows);
  const served = rows.blocks.flatMap((block) =>
    freeColumns(block, { along: 'x', ...rows.place }).flatMap((x) => servedRows(block, x)),
  );
  const lost = all - sumOf(served.map(([from, to]) => to - from));
  const mend = 'поверните ряды или передвиньте дверь';
  if (lost > 0) {
    const which = lost < all ? `${num(lost)} из ${num(all)} мест` : 'местам';
    return [`к ${which} на полу нет прохода от двери: ${mend}`];
  }
  if (cutOff.length > 0 && rows.floor.boxes.length > 0) return [boxed];
  return cutOff.length > 0 || hasGoodsBefore(rows, settings.aisle)
    ? [`груз стоит перед дверью: ${mend}`]
    : [];
}

function hasBuriedBox({ floor, blocks }: Rows): boolean {
  const inner = floor.boxes.flatMap((box) => box.doors);
  if (inner.length === 0 || floor.doors.length === 0) return false;
  const drive = driveAround(floor, [...blocks, ...floor.boxes], Infinity);
  const entered = new Set(floor.doors.map((door) => partBehind(drive, door)).filter((part) => part > 0));
  return inner.some((door) => !entered.has(partBehind(drive, door)));
}

/** Whether goods stand so near before a door that no forklift can turn there. */
function hasGoodsBefore({ floor, place, blocks }: Rows, aisleM: number): boolean {
  const goods = blocks.flatMap((block) => bandPieces(block, { along: 'x', ...place }));
  return allDoors(floor).some((door) => {
    const { x, y, toX, toY } = door;
    const side = door.half - NEAR;
    const deep = aisleM - NEAR;
    const before =
      toX === 0
        ? { x: x - side, y: toY > 0 ? y : y - deep, l: 2 * side, w: deep }
        : { x: toX > 0 ? x : x - deep, y: y - side, l: deep, w: 2 * side };
    return goods.some((one) => meet(one, before));
  });
}

function allDoors({ doors, boxes }: Floor): Doorway[] {
  return [...doors, ...boxes.flatMap((box) => box.doors)];
}

/** The part of the floor right behind a door. */
function partBehind({ partAt, half }: Drive, { x, y, toX, toY }: Doorway): number {
  const step = half + NEAR / 2;
  return partAt(x + toX * step, y + toY * step);
}
