// Rows of goods without aisles: only the doors of rooms inside the room need a way through them.
import { sumOf } from '../text/numbers.ts';
import { type Doorway, type Floor, meet, widened } from './floor.ts';
import { piecesOf } from './pieces.ts';
import { bandW, fit } from './places.ts';
import { DOOR_SIDE } from './roads.ts';
import type { Rows } from './rows.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { StorageAisle, UnitGeometry } from './storageLayout.ts';

export function denseRows(floor: Floor, { wallGap }: ResolvedStorage, place: UnitGeometry): Rows {
  const { pitchU, sizeU, pitchV, sizeV } = place;
  const cols = fit(floor.length - 2 * wallGap, pitchU, sizeU);
  const rows = fit(floor.width - 2 * wallGap, pitchV, sizeV);
  const [l, w] = [bandW(cols, pitchU, sizeU), bandW(rows, pitchV, sizeV)];
  const band = { x: (floor.length - l) / 2, y: (floor.width - w) / 2, l, w, cols, rows };
  const ways = waysThroughGoods(floor);
  const taken = [...floor.boxes.map((box) => widened(box, wallGap)), ...ways.flat()];
  const closedDoors = ways.filter((way) => way.length === 0).length;
  return { floor, place, depths: [rows], blocks: piecesOf(band, place, taken), aisles: [], closedDoors };
}

/** The shortest way from each box to a door, as wide as the box needs and with one bend at most. */
function waysThroughGoods({ doors, boxes }: Floor): StorageAisle[][] {
  return boxes.flatMap((box) =>
    box.doors.map((from) => {
      const ways = doors.flatMap((to) => bends(from, to));
      const free = ways.filter((way) => !way.some((part) => boxes.some((one) => meet(part, one))));
      const [shortest = []] = free.toSorted((a, b) => areaOf(a) - areaOf(b));
      return shortest;
    }),
  );
}

function bends(from: Doorway, to: Doorway): StorageAisle[][] {
  const side = from.half + DOOR_SIDE;
  const [a, b] = [from, to].map(({ x, y, toX, toY }) => ({ x: x + toX * side, y: y + toY * side }));
  const strip = (p: { x: number; y: number }, q: { x: number; y: number }): StorageAisle => ({
    x: Math.min(p.x, q.x) - side,
    y: Math.min(p.y, q.y) - side,
    l: Math.abs(p.x - q.x) + 2 * side,
    w: Math.abs(p.y - q.y) + 2 * side,
  });
  return [
    { x: a!.x, y: b!.y },
    { x: b!.x, y: a!.y },
  ].map((corner) => [strip(a!, corner), strip(corner, b!)]);
}

function areaOf(way: readonly StorageAisle[]): number {
  return sumOf(way.map(({ l, w }) => l * w));
}
