// Every change of the rooms list ends here: what follows from where the rooms stand is worked out anew.
import { copyRecord } from '../plainRecords.ts';
import type { AnyChamber, Chamber, ChamberInput, Layer, Planned, WallId } from '../records.ts';
import { doorAlong, stretchAt } from '../room/doorSides.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { followClimate } from '../room/outdoorAir.ts';
import { wallTopM } from '../room/roof.ts';
import { applySameInsulation } from '../room/sameInsulation.ts';
import { OPPOSITE, surfaceOf, WALLS, wallLen } from '../room/surfaces.ts';
import { applyStorage } from '../storage/storage.ts';
import { copyLayers, faceStreet, leaveHost, partBeyond, seenFrom } from './beyond.ts';
import { type Contacts, contactsOf, key, longestContact } from './contacts.ts';
import { applyInner } from './innerRooms.ts';
import { keepUnchanged } from './keepUnchanged.ts';
import { isLower, locate, pin } from './places.ts';

/** Lists that came out of `syncLinks`. */
const SYNCED = new WeakSet<readonly AnyChamber[]>();

/** Whether this very list is normalised; a copy of it is not. */
export function isSynced(chambers: readonly AnyChamber[]): boolean {
  return SYNCED.has(chambers);
}

/**
 * The rooms with all that the plan says about them: positions, links and parts of walls, neighbours' doors,
 * rooms inside rooms, stored goods. A room in which nothing changed keeps its record, so that whatever was
 * worked out for it is still known.
 */
export function syncLinks(chambers: readonly Chamber[]): Chamber[] {
  const copy = copyRecord(chambers) as Chamber[];
  pin(copy);
  locate(copy);
  // Before neighbours and inner rooms take over a room's layers.
  for (const { input } of copy) applySameInsulation(input);
  const contacts = contactsOf(copy);
  linkByPlan(copy, contacts);
  applyContacts(copy, contacts);
  shareDoors(copy, contacts);
  applyInner(copy, contacts);
  for (const { input } of copy) {
    followClimate(input);
    applyStorage(input);
  }
  const synced = keepUnchanged(copy, chambers);
  SYNCED.add(synced);
  return synced;
}

/** The place of each room in the list, which decides who carries a shared wall. */
export function orderOf(chambers: readonly AnyChamber[]): Map<string, number> {
  return new Map(chambers.map(({ id }, i) => [id, i]));
}

/** The room whose wall `room` has towards `other`: the host of `room`, unless `other` stands in the same host. */
export function wallHolder(
  room: AnyChamber,
  other: AnyChamber,
  hosts?: ReadonlyMap<string, AnyChamber>,
): AnyChamber {
  const host = hosts?.get(room.id);
  return host && host !== hosts?.get(other.id) ? host : room;
}

/** Whether the neighbour's wall behind this one of the chamber serves both rooms. */
export function neighbourWins(
  neighbour: AnyChamber,
  chamber: AnyChamber,
  wall: WallId,
  order: ReadonlyMap<string, number>,
  hosts?: ReadonlyMap<string, AnyChamber>,
): boolean {
  const n = wallHolder(neighbour, chamber, hosts);
  const c = wallHolder(chamber, neighbour, hosts);
  if (n.id === c.id) return false;
  if (n.input.existingRoom) return reachesTop(n.input, c.input, wall);
  if (c.input.existingRoom) return false;
  return (order.get(n.id) ?? Infinity) < (order.get(c.id) ?? 0);
}

/** Whether what stands behind a wall covers it at its lowest and at its highest point. */
function reachesTop(neighbour: ChamberInput, own: ChamberInput, wall: WallId): boolean {
  return (
    !isLower(neighbour.room.height, own.room.height) &&
    !isLower(wallTopM(neighbour, OPPOSITE[wall]), wallTopM(own, wall))
  );
}

/** Links each wall to the neighbour that it touches longest, in place. */
function linkByPlan(chambers: Planned<Chamber>[], contacts: Contacts): void {
  const byId = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  for (const { id, input } of chambers) {
    for (const wall of WALLS) {
      const surface = surfaceOf(input, wall);
      if (!surface) continue;
      delete surface.existingLayers;
      delete surface.parts;
      delete surface.rest;
      leaveHost(surface, input.climate);
      const contact = surface.noPanels ? undefined : longestContact(contacts.get(key(id, wall)) ?? []);
      const former = surface.adjacentChamberId;
      delete surface.adjacentChamberId;
      delete surface.linkOffset;
      delete surface.linkShare;
      if (!contact) {
        // Beyond a wall whose neighbour was deleted stays what the user knew there.
        if (former !== undefined && byId.has(former) && !surface.noPanels) faceStreet(surface, input.climate);
        continue;
      }
      const neighbour = byId.get(contact.id)!;
      surface.adjacentChamberId = neighbour.id;
      surface.adjacency = 'adjacentRoom';
      surface.adjacentName = neighbour.name;
      surface.tOutside = neighbour.input.room.tRoom;
      if (contact.offset !== 0) surface.linkOffset = contact.offset;
      const length = wallLen(wall, input.room);
      const share = length > 0 ? Math.min(1, (contact.a1 - contact.a0) / length) : 1;
      if (share <= 0.999) surface.linkShare = share;
    }
  }
}

/** Splits walls among several neighbours or above a lower one, and takes over existing walls, in place. */
function applyContacts(chambers: Planned<Chamber>[], contacts: Contacts): void {
  const byId = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  const order = orderOf(chambers);
  for (const chamber of chambers) {
    const { room } = chamber.input;
    for (const wall of WALLS) {
      const surface = surfaceOf(chamber.input, wall);
      const touching = contacts.get(key(chamber.id, wall));
      if (!surface || surface.noPanels || !touching) continue;
      const size = { length: wallLen(wall, room), height: room.height };
      const parts = touching.map((contact) => {
        const neighbour = byId.get(contact.id)!;
        const layers = existingWall(chamber, wall, neighbour, order);
        const part = partBeyond(neighbour, contact, size);
        return layers ? { ...part, layers } : part;
      });
      const linked = parts.find((part) => part.chamberId === surface.adjacentChamberId);
      if (linked?.layers) surface.existingLayers = copyLayers(linked.layers);
      const lower = touching.some(({ id }) => isLower(byId.get(id)!.input.room.height, room.height));
      if (parts.length > 1 || lower) surface.parts = parts;
    }
  }
}

/** Tells neighbours of the doors that open into them, and of the air beyond linked walls, in place. */
function shareDoors(chambers: Planned<Chamber>[], contacts: Contacts): void {
  const byId = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  for (const { input } of chambers) {
    delete input.sharedDoors;
    for (const surface of input.surfaces) {
      const neighbour = byId.get(surface.adjacentChamberId ?? '');
      if (neighbour) surface.rhOutside = neighbour.input.room.rhRoom;
      else if (!surface.adjacentChamberId) delete surface.rhOutside;
    }
  }
  for (const chamber of chambers) {
    const { id, input } = chamber;
    for (const [fromIndex, door] of doorsOf(input).entries()) {
      const wall = door.wall ?? 'wallA';
      const along = doorAlong(input, door);
      const contact = stretchAt(contacts.get(key(id, wall)) ?? [], along);
      if (!contact) continue;
      const neighbour = byId.get(contact.id)!.input;
      const place = { wall: OPPOSITE[wall], along: along - contact.offset };
      neighbour.sharedDoors = [
        ...(neighbour.sharedDoors ?? []),
        seenFrom(neighbour, place, chamber, fromIndex),
      ];
    }
  }
}

/** What heat passes through towards an existing room: its wall, behind the own panels where it is lower. */
function existingWall(
  chamber: Chamber,
  wall: WallId,
  neighbour: Chamber,
  order: ReadonlyMap<string, number>,
): Layer[] | undefined {
  const back = surfaceOf(neighbour.input, OPPOSITE[wall]);
  if (chamber.input.existingRoom || !neighbour.input.existingRoom || !back) return undefined;
  const own = neighbourWins(neighbour, chamber, wall, order) ? [] : surfaceOf(chamber.input, wall)!.layers;
  return copyLayers([...own, ...back.layers]);
}
