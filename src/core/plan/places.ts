// Where rooms stand on the common plan of the object: by coordinates, or behind a wall of another room,
// which they then follow.
import type {
  AnchoredPlace,
  AnyChamber,
  Chamber,
  ChamberPlace,
  PlacedRoom,
  PlanPoint,
  RoomInput,
  WallId,
} from '../records.ts';
import { isWall, OPPOSITE } from '../room/surfaces.ts';
import { type PlanRect, roundMm, TINY } from './rects.ts';

/** Edges closer than this lie on one line, heights closer than this are equal. */
export const EPS = 0.02;

/** Whether two edges lie on one line, or two heights are equal. */
export function isNear(a: number, b: number): boolean {
  return Math.abs(a - b) < EPS - TINY;
}

/** Whether a height stays below another one. */
export function isLower(height: number, than: number): boolean {
  return height < than - EPS - TINY;
}

/** A room's rectangle, its corner counted from another room's. */
export interface ChamberRect extends PlanRect {
  id: string;
  height: number;
}

type Sizes = Pick<RoomInput, 'length' | 'width'>;

export function isAnchored(place: ChamberPlace | undefined): place is AnchoredPlace {
  return place !== undefined && 'to' in place;
}

/** Eight random digits of base 36. */
export function newId(): string {
  return Math.random().toString(36).slice(2, 10);
}

/** The corner of a room that stands behind a wall of another one. */
export function behind(target: PlanPoint, size: Sizes, wall: WallId, own: Sizes, offset: number): PlanPoint {
  switch (wall) {
    case 'wallC':
      return { x: target.x + size.length, y: target.y + offset };
    case 'wallA':
      return { x: target.x - own.length, y: target.y + offset };
    case 'wallB':
      return { x: target.x + offset, y: target.y - own.width };
    default:
      return { x: target.x + offset, y: target.y + size.width };
  }
}

/** The corner of every room. Where an anchor leads nowhere or in a circle, the last known one stands. */
export function resolve(chambers: readonly PlacedRoom[]): Map<string, PlanPoint> {
  const byId = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  const found = new Map<string, PlanPoint>();
  const underWay = new Set<string>();
  const cornerOf = (chamber: PlacedRoom): PlanPoint => {
    const known = found.get(chamber.id);
    if (known) return known;
    const { id, place } = chamber;
    let corner = chamber.at ?? { x: 0, y: 0 };
    if (isAnchored(place)) {
      const target = byId.get(place.to);
      if (target && !underWay.has(id)) {
        underWay.add(id);
        corner = behind(cornerOf(target), target.input.room, place.wall, chamber.input.room, place.offset);
        underWay.delete(id);
      }
    } else if (place) {
      corner = { x: place.x, y: place.y };
    }
    found.set(id, corner);
    return corner;
  };
  for (const chamber of chambers) cornerOf(chamber);
  return found;
}

/** Writes into every room where it stands, in place. */
export function locate(chambers: Chamber[]): void {
  const corners = resolve(chambers);
  for (const chamber of chambers) {
    const { x, y } = corners.get(chamber.id)!;
    chamber.at = { x: roundMm(x), y: roundMm(y) };
  }
}

/** Gives every room without a place one, in place: behind the walls that link it, else beside the plan. */
export function pin(chambers: Chamber[]): void {
  if (chambers.every((chamber) => chamber.place)) return;
  if (!chambers.some((chamber) => chamber.place)) pinFromFirst(chambers);
  while (pinBesideNeighbours(chambers)) {
    // each pass can make further rooms reachable
  }
  pinInRow(chambers);
}

/**
 * The list for an operation to change, every room of it with a place. It may give a room another place or
 * another input, but leaves the inputs themselves alone: the old list has them too.
 */
export function placedCopy(chambers: readonly Chamber[]): Chamber[] {
  const copy = chambers.map((chamber) => ({ ...chamber }));
  pin(copy);
  return copy;
}

/** Rooms anchored to this one, directly or through others. */
export function dependents(chambers: readonly AnyChamber[], id: string): Set<string> {
  const found = new Set<string>();
  let before: number;
  do {
    before = found.size;
    for (const chamber of chambers) {
      if (chamber.id === id || !isAnchored(chamber.place)) continue;
      if (chamber.place.to === id || found.has(chamber.place.to)) found.add(chamber.id);
    }
  } while (found.size > before);
  return found;
}

/** Fixes rooms where they stand, in place: they no longer follow another room. */
export function freeze(chambers: Chamber[], ids: Iterable<string>): void {
  const frozen = new Set(ids);
  if (frozen.size === 0) return;
  const corners = resolve(chambers);
  for (const chamber of chambers) {
    const corner = corners.get(chamber.id)!;
    if (frozen.has(chamber.id)) chamber.place = { x: roundMm(corner.x), y: roundMm(corner.y) };
  }
}

/** The rectangles of all rooms, counted from the corner of the root room, which comes first. */
export function placeChambers(chambers: readonly PlacedRoom[], rootId: string): ChamberRect[] {
  const root = chambers.find((chamber) => chamber.id === rootId);
  if (!root) return [];
  const corners = chambers.every((chamber) => chamber.at)
    ? undefined
    : resolve(placedCopy(chambers as Chamber[]));
  const cornerOf = (chamber: PlacedRoom) => corners?.get(chamber.id) ?? chamber.at!;
  const origin = cornerOf(root);
  return [root, ...chambers.filter((chamber) => chamber !== root)].map((chamber) => {
    const { length, width, height } = chamber.input.room;
    const { x, y } = cornerOf(chamber);
    return { id: chamber.id, x: roundMm(x - origin.x), y: roundMm(y - origin.y), length, width, height };
  });
}

/** The rectangles of all rooms in plan coordinates, the first room first. */
export function absoluteRects(chambers: readonly AnyChamber[]): Map<string, PlanRect> {
  const first = chambers[0];
  if (!first) return new Map();
  const { x, y } = first.at ?? { x: 0, y: 0 };
  return new Map(
    placeChambers(chambers, first.id).map((r) => [
      r.id,
      { x: roundMm(r.x + x), y: roundMm(r.y + y), length: r.length, width: r.width },
    ]),
  );
}

/** Projects stored before places existed: outwards from the first room along the stored links. */
function pinFromFirst(chambers: Chamber[]): void {
  const byId = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  const first = chambers[0]!;
  first.place = { x: 0, y: 0 };
  const queue = [first];
  for (const chamber of queue) {
    for (const surface of chamber.input.surfaces) {
      const neighbour = byId.get(surface.adjacentChamberId ?? '');
      if (!isWall(surface.id) || !neighbour || neighbour.place) continue;
      neighbour.place = { to: chamber.id, wall: surface.id, offset: surface.linkOffset ?? 0 };
      queue.push(neighbour);
    }
  }
}

/** One pass over the rooms without a place; whether it placed any. */
function pinBesideNeighbours(chambers: Chamber[]): boolean {
  let placed = false;
  for (const chamber of chambers.filter((one) => !one.place)) {
    const place = placeByHost(chambers, chamber) ?? placeByOwnLink(chambers, chamber);
    if (!place) continue;
    chamber.place = place;
    placed = true;
  }
  return placed;
}

function placeByHost(chambers: readonly Chamber[], chamber: Chamber): AnchoredPlace | undefined {
  for (const host of chambers) {
    if (!host.place) continue;
    for (const { id, adjacentChamberId, linkOffset } of host.input.surfaces) {
      if (isWall(id) && adjacentChamberId === chamber.id)
        return { to: host.id, wall: id, offset: linkOffset ?? 0 };
    }
  }
  return undefined;
}

function placeByOwnLink(chambers: readonly Chamber[], chamber: Chamber): AnchoredPlace | undefined {
  for (const { id, adjacentChamberId, linkOffset } of chamber.input.surfaces) {
    const target = chambers.find((one) => one.id === adjacentChamberId);
    if (isWall(id) && target?.place)
      return { to: target.id, wall: OPPOSITE[id], offset: 0 - (linkOffset ?? 0) };
  }
  return undefined;
}

/** Rooms that nothing links stand in a row to the right of the plan, 1 m apart. */
function pinInRow(chambers: Chamber[]): void {
  const placed = chambers.filter((chamber) => chamber.place);
  const corners = resolve(placed);
  let x = 1 + Math.max(0, ...placed.map((chamber) => corners.get(chamber.id)!.x + chamber.input.room.length));
  for (const chamber of chambers) {
    if (chamber.place) continue;
    chamber.place = { x: roundMm(x), y: 0 };
    x += chamber.input.room.length + 1;
  }
}
