// Rooms that stand inside other rooms: a freezer in a workshop, a new chamber in an old hall. The outer one
// is the host: what it loses to the room inside it counts at that room's own surfaces.
import type {
  AnyChamber,
  Chamber,
  InnerRoom,
  PlacedRoom,
  Planned,
  PlannedSurface,
  SurfacePart,
  WallId,
  WallRest,
} from '../records.ts';
import { doorAlong, stretchAt } from '../room/doorSides.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { roofGeom } from '../room/roof.ts';
import { isAlongX, posOf, surfaceOf, WALLS, wallLen } from '../room/surfaces.ts';
import { roundTo, sumOf } from '../text/numbers.ts';
import { beyondOf, commonStretch, copyLayers, heightShare, leaveHost, partBeyond } from './beyond.ts';
import { type Contacts, key } from './contacts.ts';
import { type ChamberRect, EPS, isLower, isNear, placeChambers } from './places.ts';
import { areaOf, overlaps, type PlanRect, rightOf, roundMm, TINY, topOf } from './rects.ts';

/** Whether p lies inside q, a wall's line apart at most. */
export function within(p: PlanRect, q: PlanRect): boolean {
  return p.x >= q.x - EPS && p.y >= q.y - EPS && rightOf(p) <= rightOf(q) + EPS && topOf(p) <= topOf(q) + EPS;
}

/** A room of the plan with its clear height. */
export type RoomBox = PlanRect & { height: number };

/** Whether q is a room around p: larger, higher, and with p inside its walls. */
export function holds(q: RoomBox, p: RoomBox): boolean {
  return areaOf(q) > areaOf(p) + 0.01 && isLower(p.height, q.height) && within(p, q);
}

/** The host of every inner room, by id. A room inside an inner room has none. */
export function hostsOf(chambers: readonly PlacedRoom[]): Map<string, string> {
  const hosts = new Map<string, string>();
  const rects = chambers.length > 1 ? placeChambers(chambers, chambers[0]!.id) : [];
  for (const p of rects) {
    let host: ChamberRect | undefined;
    for (const q of rects) {
      if (holds(q, p) && (!host || areaOf(q) < areaOf(host))) host = q;
    }
    if (host) hosts.set(p.id, host.id);
  }
  for (const [id, host] of hosts) if (hosts.has(host)) hosts.delete(id);
  return hosts;
}

/** The walls on which an inner room p stands on the walls of its host q. */
export function boundaryWalls(p: PlanRect, q: PlanRect): WallId[] {
  const common: Record<WallId, boolean> = {
    wallA: isNear(p.x, q.x),
    wallB: isNear(p.y, q.y),
    wallC: isNear(rightOf(p), rightOf(q)),
    wallD: isNear(topOf(p), topOf(q)),
  };
  return WALLS.filter((wall) => common[wall]);
}

/** Pairs of rooms that stand in each other's way, neither being the other's host. */
export function overlappingChambers<C extends AnyChamber>(chambers: readonly C[]): [C, C][] {
  const hosts = hostsOf(chambers);
  const rects = chambers.length > 1 ? placeChambers(chambers, chambers[0]!.id) : [];
  return rects.flatMap((a, i) =>
    rects.flatMap((b, j): [C, C][] => {
      const apart = j <= i || hosts.get(a.id) === b.id || hosts.get(b.id) === a.id;
      return apart || !overlaps(a, b, CLASH) ? [] : [[chambers[i]!, chambers[j]!]];
    }),
  );
}

/** Of two rooms in one place the inner and the outer one, where only the height keeps the one from standing inside the other. */
export function tooHighInside<C extends AnyChamber>(
  one: C,
  other: C,
  chambers: readonly AnyChamber[],
): [inner: C, around: C] | undefined {
  const rects = new Map(placeChambers(chambers, chambers[0]!.id).map((rect) => [rect.id, rect]));
  const pairs: [C, C][] = [
    [one, other],
    [other, one],
  ];
  return pairs.find(([inner, around]) => {
    const [p, q] = [rects.get(inner.id)!, rects.get(around.id)!];
    return !isLower(p.height, q.height) && holds({ ...q, height: Infinity }, p);
  });
}

/** Rooms drawn a little into each other are no mistake that the user must mend. */
const CLASH = 0.05 + TINY;

/** Writes into host and inner rooms what they are to each other, in place. */
export function applyInner(chambers: Planned<Chamber>[], contacts: Contacts): void {
  for (const { input } of chambers) {
    delete input.inside;
    delete input.inner;
    delete input.innerRooms;
    delete surfaceOf(input, 'floor')?.parts;
    const ceiling = surfaceOf(input, 'ceiling');
    if (ceiling) leaveHost(ceiling, input.climate);
  }
  const hosts = hostsOf(chambers);
  if (hosts.size === 0) return;
  const byId = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  const rects = new Map(placeChambers(chambers, chambers[0]!.id).map((rect) => [rect.id, rect]));
  const innerOf = new Map<Planned<Chamber>, Chamber[]>();
  for (const [id, hostId] of hosts) {
    const room = byId.get(id)!;
    const host = byId.get(hostId)!;
    innerOf.set(host, [...(innerOf.get(host) ?? []), room]);
    enterHost(room, host, boundaryWalls(rects.get(id)!, rects.get(hostId)!), contacts);
  }
  for (const [host, rooms] of innerOf) {
    giveRoom(host, rooms);
    host.input.innerRooms = rooms.map((room) => innerRoom(room, host, { rects, byId, contacts }));
    for (const wall of WALLS) shareWall(host, wall, rooms, { rects, byId, contacts });
  }
  for (const chamber of chambers) countHostsOnce(chamber, hosts, byId);
}

function enterHost(room: Planned<Chamber>, host: Chamber, onHostWalls: WallId[], contacts: Contacts): void {
  room.input.inside = { id: host.id, name: host.name };
  const { tRoom: tOutside, rhRoom: rhOutside } = host.input.room;
  const beyond: WallRest = { adjacency: 'adjacentRoom', tOutside, rhOutside, adjacentName: host.name };
  const faceHost = (surface: PlannedSurface) => Object.assign(surface, beyond, { inHost: true });
  for (const wall of WALLS) {
    const surface = surfaceOf(room.input, wall);
    if (!surface || surface.noPanels) continue;
    if (onHostWalls.includes(wall)) {
      const hostWall = surfaceOf(host.input, wall);
      if (hostWall && !surface.adjacentChamberId) surface.existingLayers = copyLayers(hostWall.layers);
    } else if (contacts.has(key(room.id, wall))) {
      surface.rest = { ...beyond }; // what the neighbour in there leaves of the wall
    } else {
      faceHost(surface);
    }
  }
  const ceiling = surfaceOf(room.input, 'ceiling');
  if (ceiling) faceHost(ceiling);
}

/** The host loses the air and the floor that its inner rooms take. */
function giveRoom(host: Planned<Chamber>, rooms: readonly Chamber[]): void {
  const { tRoom, rhRoom } = host.input.room;
  const volume = sumOf(rooms.map(({ input }) => roofGeom(input.room, input.roof).volume));
  const floorM2 = sumOf(rooms.map(({ input }) => areaOf(input.room)));
  host.input.inner = { volumeM3: roundTo(volume, 0.01), floorM2: roundTo(floorM2, 0.01) };
  const floor = surfaceOf(host.input, 'floor');
  const hostFloor = areaOf(host.input.room);
  if (!floor || !(hostFloor > 0)) return;
  floor.parts = rooms.map(({ id, name, input }) => {
    const share = Math.min(1, areaOf(input.room) / hostFloor);
    return { chamberId: id, name, tOutside: tRoom, rhOutside: rhRoom, a0: 0, a1: 0, lenShare: share, share };
  });
}

function innerRoom(room: Chamber, host: Chamber, { rects, contacts }: Plan): InnerRoom {
  const [c, h] = [rects.get(room.id)!, rects.get(host.id)!];
  const onHostWalls = boundaryWalls(c, h);
  const doors = doorsOf(room.input).flatMap((door) => {
    const { wall = 'wallA', width } = door;
    const along = doorAlong(room.input, door);
    const opensElsewhere =
      onHostWalls.includes(wall) || stretchAt(contacts.get(key(room.id, wall)) ?? [], along);
    return opensElsewhere ? [] : [{ wall, along, width }];
  });
  const [x, y] = [roundMm(c.x - h.x), roundMm(c.y - h.y)];
  const outerDoors = [...doorsOf(room.input), ...(room.input.sharedDoors ?? [])].flatMap((door) => {
    const { wall = 'wallA', width, height } = door;
    if (!onHostWalls.includes(wall)) return [];
    const along = doorAlong(room.input, door) + (isAlongX(wall) ? x : y);
    return [{ wall, position: posOf(wall, along, wallLen(wall, host.input.room)), width, height }];
  });
  const { length, width, height } = c;
  return { id: room.id, name: room.name, x, y, length, width, height, doors, outerDoors };
}

/** What lies behind a wall that faces no street, while it has no name. */
const INDOORS = 'Коридор';

interface Plan {
  rects: ReadonlyMap<string, ChamberRect>;
  byId: ReadonlyMap<string, Chamber>;
  contacts: Contacts;
}

/**
 * No heat passes through the host's wall where an inner room stands on it, and a neighbour beyond covers
 * only what the inner room leaves.
 */
function shareWall(host: Planned<Chamber>, wall: WallId, rooms: readonly Chamber[], plan: Plan): void {
  const surface = surfaceOf(host.input, wall);
  const size = { length: wallLen(wall, host.input.room), height: host.input.room.height };
  if (!surface || surface.noPanels || !(size.length > 0)) return;
  const h = plan.rects.get(host.id)!;
  const inner = rooms.flatMap((room) => {
    const c = plan.rects.get(room.id)!;
    if (!boundaryWalls(c, h).includes(wall)) return [];
    const [a0, a1] = isAlongX(wall) ? [c.x - h.x, rightOf(c) - h.x] : [c.y - h.y, topOf(c) - h.y];
    const part = partBeyond(room, { a0: roundMm(a0), a1: roundMm(a1) }, size);
    return [{ ...part, tOutside: host.input.room.tRoom, rhOutside: host.input.room.rhRoom }];
  });
  if (inner.length === 0) return;
  const parts =
    surface.parts ??
    (plan.contacts.get(key(host.id, wall)) ?? []).map((contact): SurfacePart => {
      const part = partBeyond(plan.byId.get(contact.id)!, contact, size);
      return surface.existingLayers ? { ...part, layers: copyLayers(surface.existingLayers) } : part;
    });
  const heightOf = (part: SurfacePart) => plan.rects.get(part.chamberId)?.height ?? size.height;
  for (const part of parts) {
    for (const room of inner) {
      const height = Math.min(heightOf(part), heightOf(room));
      yieldTo(part, commonStretch(part, room), height, size);
    }
  }
  surface.parts = [...parts, ...inner].sort((a, b) => a.a0 - b.a0);
  // The rest of the wall goes on facing what the user knows there; without a word of his it is the street.
  if (!surface.adjacentChamberId && surface.adjacency !== 'outdoor') {
    surface.rest = { adjacentName: INDOORS, ...beyondOf(surface) };
  }
}

/** A neighbour that sees both a host and, along the same wall, its inner room counts that stretch once. */
function countHostsOnce(
  chamber: Chamber,
  hosts: ReadonlyMap<string, string>,
  byId: ReadonlyMap<string, Chamber>,
): void {
  for (const wall of WALLS) {
    const parts = surfaceOf(chamber.input, wall)?.parts ?? [];
    const size = { length: wallLen(wall, chamber.input.room), height: chamber.input.room.height };
    for (const part of parts) {
      for (const inner of parts) {
        if (hosts.get(inner.chamberId) !== part.chamberId || !(size.length > 0)) continue;
        yieldTo(part, commonStretch(part, inner), byId.get(inner.chamberId)!.input.room.height, size);
      }
    }
  }
}

/** Takes out of a part the area that something of this height covers over so many metres. */
function yieldTo(
  part: SurfacePart,
  metres: number,
  height: number,
  wall: { length: number; height: number },
): void {
  part.share = Math.max(0, part.share - (metres / wall.length) * heightShare(height, wall.height));
}
