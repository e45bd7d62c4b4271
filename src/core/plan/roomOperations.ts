// What the user does to whole rooms: add, copy, move, resize, reorder, remove. Every operation leaves the
// list it is given as it was and returns a normalised one; where there is nothing to do, the list itself.
import { copyRecord } from '../plainRecords.ts';
import type { Chamber, ChamberInput, PlannedInput, PlannedSurface, RoomInput, WallId } from '../records.ts';
import { outdoorInput } from '../room/defaultInput.ts';
import { isCooled, purposeIn } from '../room/purpose.ts';
import { givePanelsBack } from '../room/roomPanels.ts';
import { isAlongX, isWall, WALLS } from '../room/surfaces.ts';
import type { NumberRange } from '../text/numbers.ts';
import { anchorToNeighbours } from './anchoring.ts';
import { faceStreet } from './beyond.ts';
import { boundaryWalls } from './innerRooms.ts';
import { syncLinks } from './links.ts';
import {
  CHAMBER_NAME,
  CORRIDOR_NAME,
  EXISTING_ROOM_NAME,
  freeName,
  MACHINE_ROOM_NAME,
  renumber,
} from './names.ts';
import { absoluteRects, dependents, EPS, freeze, isAnchored, locate, newId, placedCopy } from './places.ts';
import { overlaps, type PlanRect, roundMm, widened } from './rects.ts';

/** Corridors and machine rooms are existing rooms with a name and air of their own. */
export type RoomKind = 'chamber' | 'existing' | 'corridor' | 'machine';

export interface AddedRoom {
  chambers: Chamber[];
  newId: string;
}

/** Length and width that a room can be given, m. */
export const ROOM_SIZE_RANGE: NumberRange = [0.5, 300];

const KIND_NAMES = { existing: EXISTING_ROOM_NAME, corridor: CORRIDOR_NAME, machine: MACHINE_ROOM_NAME };
/** Air of a new room; an existing room has that of the one it was copied from. */
const KIND_AIR: Partial<Record<RoomKind, Pick<RoomInput, 'tRoom' | 'rhRoom'>>> = {
  corridor: { tRoom: 15, rhRoom: 60 },
  machine: { tRoom: 30, rhRoom: 50 },
};

/** A chamber like this one behind one of its walls. Without a name it follows in the list and is numbered. */
export function addAdjacent(
  chambers: Chamber[],
  id: string,
  wall: WallId,
  name?: string,
  roomId = newId(),
): AddedRoom {
  const index = chambers.findIndex((chamber) => chamber.id === id);
  if (index < 0) return { chambers, newId: roomId };
  // The new room stands in line with this one, so that an old wall beside both goes on.
  const inLine = WALLS.filter((one) => isAlongX(one) !== isAlongX(wall));
  const input = freshCopy(chambers[index]!.input, inLine);
  delete input.noDoors;
  delete input.existingRoom;
  delete input.machineRoom;
  const added: Chamber = {
    id: roomId,
    name: name ?? CHAMBER_NAME,
    input,
    place: { to: id, wall, offset: 0 },
  };
  const copy = placedCopy(chambers);
  copy.splice(name === undefined ? index + 1 : copy.length, 0, added);
  return { chambers: syncLinks(name === undefined ? renumber(copy) : copy), newId: roomId };
}

/** A new room at a place of the plan, made like the first cooled one. */
export function addRoom(chambers: Chamber[], kind: RoomKind, rect: PlanRect, roomId = newId()): AddedRoom {
  const source =
    chambers.find(({ input }) => isCooled(input)) ??
    chambers.find(({ input }) => !input.existingRoom) ??
    chambers[0];
  const input = source ? freshCopy(source.input, wallsInLine(chambers, source.id, rect)) : outdoorInput();
  delete input.noDoors;
  delete input.existingRoom;
  delete input.machineRoom;
  input.room = { ...input.room, ...sidesOf(rect), ...KIND_AIR[kind] };
  const copy = placedCopy(chambers);
  if (kind === 'chamber') {
    if (purposeIn(input) === 'none') input.equipment = { ...input.equipment, cooler: { purpose: 'auto' } };
  } else {
    input.existingRoom = true;
    input.products = [];
    input.packaging = [];
    delete input.moreDoors;
    delete input.equipment;
    delete input.like;
  }
  if (kind === 'machine') {
    for (const chamber of copy) notMachineRoom(chamber);
    input.machineRoom = true;
  }
  const taken = chambers.map((chamber) => chamber.name);
  const name = kind === 'chamber' ? CHAMBER_NAME : freeName(KIND_NAMES[kind], taken);
  return settle([...copy, { id: roomId, name, input, place: cornerOf(rect) }], roomId);
}

/** A copy of a room at another place of the plan. */
export function copyChamberTo(chambers: Chamber[], id: string, rect: PlanRect): AddedRoom {
  const source = chambers.find((chamber) => chamber.id === id);
  if (!source) return { chambers, newId: id };
  const input = freshCopy(source.input, wallsInLine(chambers, id, rect));
  input.room = { ...input.room, ...sidesOf(rect) };
  delete input.machineRoom;
  const base = source.name.trim().replace(/\s+\d+$/, '') || EXISTING_ROOM_NAME;
  const taken = chambers.map((chamber) => chamber.name);
  const name = input.existingRoom ? freeName(base, taken) : CHAMBER_NAME;
  const roomId = newId();
  return settle([...placedCopy(chambers), { id: roomId, name, input, place: cornerOf(rect) }], roomId);
}

/** Places and sizes one room. Rooms that stand behind its walls follow them. */
export function setRect(chambers: Chamber[], id: string, rect: PlanRect): Chamber[] {
  const copy = placedCopy(chambers);
  const chamber = copy.find((one) => one.id === id);
  if (!chamber) return chambers;
  applyRect(chamber, rect);
  locate(copy);
  return anchorToNeighbours(copy, [id], dependents(copy, id)); // what follows it goes on doing so
}

/** Places and sizes several rooms at once; all others stay where they are. */
export function setRects(chambers: Chamber[], changes: readonly { id: string; r: PlanRect }[]): Chamber[] {
  const copy = placedCopy(chambers);
  const byId = new Map(copy.map((chamber) => [chamber.id, chamber]));
  const changed = changes.filter(({ id }) => byId.has(id));
  if (changed.length === 0) return chambers;
  const ids = new Set(changed.map(({ id }) => id));
  const frozen = new Set([...ids].flatMap((id) => [...dependents(copy, id)]).filter((id) => !ids.has(id)));
  freeze(copy, frozen);
  for (const { id, r } of changed) applyRect(byId.get(id)!, r);
  locate(copy);
  // The rooms that were held come last: those that still touch a changed one follow it again.
  return anchorToNeighbours(copy, [...ids, ...frozen]);
}

/** Removes a room. The caller sees to it that one room stays. */
export function removeChamber(chambers: Chamber[], id: string): Chamber[] {
  const copy = placedCopy(chambers);
  freeze(copy, followersOf(copy, id));
  const rest = copy.filter((chamber) => chamber.id !== id);
  for (const chamber of rest) {
    if (!chamber.input.surfaces.some((surface) => surface.adjacentChamberId === id)) continue;
    chamber.input = copyRecord(chamber.input);
    for (const surface of chamber.input.surfaces) {
      if (surface.adjacentChamberId !== id) continue;
      unlink(surface);
      // Beyond a wall of the existing building stays what was there.
      if (!surface.noPanels) faceStreet(surface, chamber.input.climate);
    }
  }
  return syncLinks(renumber(rest));
}

/**
 * Moves a room to another place in the list, whose order numbers the chambers and decides who carries a shared wall.
 */
export function moveChamberTo(chambers: Chamber[], id: string, index: number): Chamber[] {
  const copy = placedCopy(chambers);
  const chamber = copy.find((one) => one.id === id);
  if (!chamber) return chambers;
  const rest = copy.filter((one) => one !== chamber);
  rest.splice(Math.min(rest.length, Math.max(0, index)), 0, chamber);
  return syncLinks(renumber(rest));
}

/** Marks a room as one that is already built, or as the project's only machine room. */
export function setExistingRoom(
  chambers: Chamber[],
  id: string,
  existing: boolean,
  machine = false,
): Chamber[] {
  const copy = placedCopy(chambers);
  const chamber = copy.find((one) => one.id === id);
  if (!chamber) return chambers;
  const isMachineRoom = existing && machine;
  if (isMachineRoom) copy.forEach(notMachineRoom);
  const { existingRoom: _e, machineRoom: _m, ...input } = chamber.input;
  chamber.input = {
    ...input,
    ...(existing && { existingRoom: true }),
    ...(isMachineRoom && { machineRoom: true }),
  };
  return syncLinks(copy);
}

/** Finishes the last room of the list, a new one: it gets its number and its neighbour. */
function settle(chambers: Chamber[], id: string): AddedRoom {
  const isChamber = !chambers.at(-1)!.input.existingRoom;
  const linked = syncLinks(isChamber ? renumber(chambers) : chambers);
  return { chambers: anchorToNeighbours(linked, [id]), newId: id };
}

/** Rooms that stand behind the walls of this one. */
function followersOf(chambers: readonly Chamber[], id: string): string[] {
  return chambers.filter(({ place }) => isAnchored(place) && place.to === id).map((chamber) => chamber.id);
}

function applyRect(chamber: Chamber, rect: PlanRect): void {
  const { room, equipment } = chamber.input;
  const sides = sidesOf(rect);
  if (sides.length !== room.length || sides.width !== room.width) {
    chamber.input = { ...chamber.input, room: { ...room, ...sides } };
    // Coolers placed by hand are placed anew for the new size.
    const { coolers: _c, evaporators: _e, ...rest } = equipment ?? {};
    if (equipment) chamber.input.equipment = rest;
  }
  chamber.place = cornerOf(rect);
}

/** Makes the room an ordinary one: a project has one machine room at the most. */
function notMachineRoom(chamber: Chamber): void {
  if (!chamber.input.machineRoom) return;
  const { machineRoom: _, ...input } = chamber.input;
  chamber.input = input;
}

function sidesOf({ length, width }: PlanRect) {
  const [shortest] = ROOM_SIZE_RANGE;
  return { length: Math.max(shortest, roundMm(length)), width: Math.max(shortest, roundMm(width)) };
}

function cornerOf({ x, y }: PlanRect) {
  return { x: roundMm(x), y: roundMm(y) };
}

/** The walls of a new room that go on in the line of those of the room that it is copied from. */
function wallsInLine(chambers: readonly Chamber[], id: string, rect: PlanRect): WallId[] {
  const source = absoluteRects(chambers).get(id)!;
  return overlaps(widened(source, EPS), rect) ? boundaryWalls(rect, source) : [];
}

/**
 * A copy of a room's input without what ties it to its place. A wall of an existing building stays one only where
 * the copy stands along the same wall.
 */
function freshCopy(source: ChamberInput, inLine: readonly WallId[]): ChamberInput {
  const input: PlannedInput = copyRecord(source);
  const { wall = 'wallA', position = 0.5 } = input.door;
  input.door.home ??= { wall, position };
  delete input.sharedDoors;
  delete input.partitionOff;
  delete input.panelsOff;
  for (const surface of input.surfaces) {
    delete surface.manual;
    if (isWall(surface.id) && !inLine.includes(surface.id)) givePanelsBack(input, surface);
    const indoors = surface.adjacency === 'corridor' || surface.adjacency === 'adjacentRoom';
    if (!surface.adjacentChamberId && !(isWall(surface.id) && !surface.noPanels && indoors)) continue;
    unlink(surface);
    faceStreet(surface, input.climate);
  }
  if (input.equipment) {
    delete input.equipment.coolers;
    delete input.equipment.evaporators;
    delete input.equipment.outdoorUnit;
    delete input.equipment.condenserSpot;
  }
  return input;
}

function unlink(surface: PlannedSurface): void {
  delete surface.adjacentChamberId;
  delete surface.linkOffset;
  delete surface.linkShare;
  delete surface.rhOutside;
}
