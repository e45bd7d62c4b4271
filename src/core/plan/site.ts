// What an existing building means for the rooms: those inside face its hall or, through its wall, the street
// and the rooms behind it; those outside see through the wall what stands within.
import { copyRecord } from '../plainRecords.ts';
import type {
  Chamber,
  ChamberInput,
  ManualBeyond,
  Planned,
  PlannedSurface,
  Site,
  SiteBuilding,
  Surface,
  SurfacePart,
  WallId,
  WallRest,
  WorkingChamber,
} from '../records.ts';
import { doorAlong, partAt } from '../room/doorSides.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { followClimate } from '../room/outdoorAir.ts';
import { hasPanelRoof } from '../room/roof.ts';
import { isWall, OPPOSITE, surfaceOf } from '../room/surfaces.ts';
import { sumOf } from '../text/numbers.ts';
import { copyLayers, faceStreet, seenFrom } from './beyond.ts';
import { buildingLayer } from './building.ts';
import { onBuildingWall, spanAlong, withinBuilding } from './buildingSides.ts';
import { contactsOf } from './contacts.ts';
import { hostsOf } from './innerRooms.ts';
import { keepUnchanged } from './keepUnchanged.ts';
import { absoluteRects } from './places.ts';
import { TINY } from './rects.ts';
import { HALL, linkedParts, partsThroughBuilding, type SitePlan, standingLayers } from './throughBuilding.ts';

/** Ends the name of what lies beyond the wall of the existing building. */
export const THROUGH_WALL = ' (через стену здания)';

/**
 * The working list: the stored, normalised rooms with the site applied. It is worked out anew each time and
 * neither stored nor fed to this function again. Rooms share records with the stored list: nobody changes them.
 */
export function applySite(rooms: readonly Chamber[], site?: Site): WorkingChamber[] {
  const copy = copyRecord(rooms) as unknown as WorkingChamber[];
  for (const room of copy) forgetBuilding(room);
  const building = site?.kind === 'reconstruction' ? site.building : undefined;
  if (building && copy[0]) {
    copy[0].building = building;
    standInBuilding(copy, building);
  }
  for (const { input } of copy) {
    followClimate(input);
    for (const surface of input.surfaces) applyManualBeyond(surface);
  }
  if (building) shareBuildingDoors(copy);
  const working = keepUnchanged(
    copy,
    rooms.map((room) => lastMade.get(room.input) ?? room),
  );
  for (const [i, room] of working.entries()) lastMade.set(rooms[i]!.input, room);
  return working;
}

/** The working room last made of a stored input: while it comes out the same, it stays the same record. */
const lastMade = new WeakMap<ChamberInput, WorkingChamber>();

function forgetBuilding(room: Planned<WorkingChamber>): void {
  const { input } = room;
  delete room.building;
  if (room.inBuilding) {
    delete room.inBuilding;
    delete input.existingBuilding;
  }
  const own = input.sharedDoors?.filter((door) => !door.via) ?? [];
  if (own.length > 0) input.sharedDoors = own;
  else delete input.sharedDoors;
  for (const surface of input.surfaces) {
    if (!surface.byBuilding) continue;
    delete surface.byBuilding;
    delete surface.rest;
    if (!surface.adjacentChamberId) {
      faceStreet(surface, input.climate);
      delete surface.existingLayers;
    }
    const parts = surface.parts?.filter((part) => !part.via) ?? [];
    if (parts.length > 0) surface.parts = parts;
    else delete surface.parts;
  }
}

function standInBuilding(rooms: Planned<WorkingChamber>[], building: SiteBuilding): void {
  const rects = absoluteRects(rooms);
  const plan: SitePlan = {
    building,
    rooms,
    rects,
    byId: new Map(rooms.map((room) => [room.id, room])),
    inside: new Set([...rects].filter(([, rect]) => withinBuilding(rect, building)).map(([id]) => id)),
    hosts: hostsOf(rooms),
    contacts: contactsOf(rooms),
  };
  for (const room of rooms) {
    const isInside = plan.inside.has(room.id);
    for (const surface of room.input.surfaces) {
      // A surface towards the room around this one knows its air better than the building does.
      if (surface.noPanels || surface.inHost) continue;
      if (!isWall(surface.id)) {
        if (surface.id === 'ceiling' && isInside && !hasPanelRoof(room.input)) {
          face(surface, hallOf(building));
          surface.byBuilding = true;
        }
      } else if (isInside) {
        wallInside(room, surface, surface.id, plan);
      } else {
        const parts = partsThroughBuilding(room, surface, surface.id, plan);
        if (parts.length === 0) continue;
        setWallParts(surface, [...linkedParts(room, surface, surface.id, plan), ...parts]);
        surface.byBuilding = true;
      }
    }
    if (!isInside) continue;
    room.inBuilding = true;
    if (!room.input.existingRoom) room.input.existingBuilding = true;
  }
}

function wallInside(room: WorkingChamber, surface: PlannedSurface, wall: WallId, plan: SitePlan): void {
  const { building } = plan;
  const atWall = onBuildingWall(plan.rects.get(room.id)!, wall, building);
  const beyond: WallRest = atWall
    ? { adjacency: 'outdoor', tOutside: room.input.climate.tOutside, adjacentName: `Улица${THROUGH_WALL}` }
    : hallOf(building);
  const throughWall = atWall && [buildingLayer(building.wall), ...copyLayers(standingLayers(surface))];
  const parts = atWall ? partsThroughBuilding(room, surface, wall, plan) : [];
  if (parts.length > 0) setWallParts(surface, [...linkedParts(room, surface, wall, plan), ...parts]);
  // What neighbours and inner rooms leave of the wall. Inside another room it faces that one.
  const facesHost = surface.rest && plan.hosts.has(room.id);
  if (!facesHost && (surface.adjacentChamberId || surface.parts)) {
    surface.rest = { ...beyond, ...(throughWall && { layers: throughWall }) };
  }
  if (!surface.adjacentChamberId) {
    if (throughWall) surface.existingLayers = copyLayers(throughWall);
    if (parts.length === 0 || sharesOf(surface.parts) < HALF) face(surface, beyond);
  }
  surface.byBuilding = true;
}

function hallOf(building: SiteBuilding): ManualBeyond {
  return { adjacency: 'corridor', tOutside: building.tHall, adjacentName: HALL };
}

function face(surface: Surface, beyond: ManualBeyond): void {
  surface.adjacency = beyond.adjacency;
  surface.tOutside = beyond.tOutside;
  if (beyond.adjacentName) surface.adjacentName = beyond.adjacentName;
  else delete surface.adjacentName;
}

/** What was set by hand takes the place of all that the plan says. */
function applyManualBeyond(surface: PlannedSurface): void {
  if (!surface.manual) return;
  face(surface, surface.manual);
  delete surface.parts;
  delete surface.rest;
}

/** Sets the parts of a wall. An unlinked wall faces what most of it faces. */
function setWallParts(surface: PlannedSurface, parts: SurfacePart[]): void {
  surface.parts = parts;
  if (surface.adjacentChamberId || sharesOf(parts) < HALF) return;
  const main = parts.reduce((most, part) => (part.share > most.share ? part : most));
  face(surface, {
    adjacency: main.adjacency ?? 'adjacentRoom',
    tOutside: main.tOutside,
    adjacentName: main.via ? main.name + THROUGH_WALL : main.name,
  });
}

const HALF = 0.5 - TINY;

function sharesOf(parts: readonly SurfacePart[] = []): number {
  return sumOf(parts.map(({ share }) => share));
}

/** A door that opens through the wall of the building counts in the room behind it too. */
function shareBuildingDoors(rooms: readonly Planned<WorkingChamber>[]): void {
  const rects = absoluteRects(rooms);
  for (const room of rooms) {
    for (const [index, door] of doorsOf(room.input).entries()) {
      const wall = door.wall ?? 'wallA';
      const surface = surfaceOf(room.input, wall);
      if (!surface?.parts || surface.manual) continue;
      const along = doorAlong(room.input, door);
      const part = partAt(surface, along);
      const beyond = part?.via && rooms.find(({ id }) => id === part.chamberId);
      if (!beyond) continue;
      const known = beyond.input.sharedDoors ?? [];
      if (known.some(({ fromId, fromIndex }) => fromId === room.id && fromIndex === index)) continue;
      const shift = spanAlong(rects.get(room.id)!, wall)[0] - spanAlong(rects.get(beyond.id)!, wall)[0];
      const shared = seenFrom(beyond.input, { wall: OPPOSITE[wall], along: along + shift }, room, index);
      beyond.input.sharedDoors = [...known, { ...shared, via: 'building' }];
    }
  }
}
