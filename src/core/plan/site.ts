// What an existing building means for the rooms: those inside face its hall or, through its wall, the street
// and the rooms behind it; those outside see through the wall what stands within.
import { copyRecord } from '../plainRecords.ts';
import type {
  Chamber,
  ChamberInput,
  Layer,
  ManualBeyond,
  Site,
  SiteBuilding,
  Surface,
  SurfacePart,
  WallId,
  WallRest,
  WorkingChamber,
} from '../records.ts';
import { partAt } from '../room/doorSides.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { followClimate } from '../room/outdoorAir.ts';
import { hasPanelRoof } from '../room/roof.ts';
import { alongOf, isAlongX, isWall, OPPOSITE, surfaceOf, wallLen } from '../room/surfaces.ts';
import { copyLayers, faceStreet, heightShare, partBeyond, seenFrom } from './beyond.ts';
import { buildingLayer, buildingWallM } from './building.ts';
import { type Contacts, contactsOf, key, SHORTEST_STRETCH } from './contacts.ts';
import { hostsOf } from './innerRooms.ts';
import { keepUnchanged } from './keepUnchanged.ts';
import { absoluteRects } from './places.ts';
import { type PlanRect, rightOf, roundMm, TINY, topOf } from './rects.ts';

/** A room this close to the building's wall stands at it, m. */
const BUILDING_TOL = 0.3;
const HALL = 'Зал здания';
const THROUGH_WALL = ' (через стену здания)';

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

function forgetBuilding(room: WorkingChamber): void {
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

interface Plan {
  building: SiteBuilding;
  rooms: readonly WorkingChamber[];
  byId: ReadonlyMap<string, WorkingChamber>;
  rects: ReadonlyMap<string, PlanRect>;
  inside: ReadonlySet<string>;
  hosts: ReadonlyMap<string, string>;
  contacts: Contacts;
}

function standInBuilding(rooms: WorkingChamber[], building: SiteBuilding): void {
  const rects = absoluteRects(rooms);
  const plan: Plan = {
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

function wallInside(room: WorkingChamber, surface: Surface, wall: WallId, plan: Plan): void {
  const { building } = plan;
  const atWall = onBuildingWall(plan.rects.get(room.id)!, wall, building);
  const beyond: WallRest = atWall
    ? { adjacency: 'outdoor', tOutside: room.input.climate.tOutside, adjacentName: `Улица${THROUGH_WALL}` }
    : hallOf(building);
  const throughWall = atWall && [buildingLayer(building.wall), ...copyLayers(standingLayers(surface))];
  const parts = atWall ? partsThroughBuilding(room, surface, wall, plan) : [];
  if (parts.length > 0) setWallParts(surface, [...linkedParts(room, surface, wall, plan), ...parts]);
  // What neighbours and inner rooms leave of the wall.
  if (surface.adjacentChamberId || surface.parts) {
    surface.rest = { ...beyond, ...(throughWall && { layers: throughWall }) };
  }
  if (!surface.adjacentChamberId) {
    if (throughWall) surface.existingLayers = copyLayers(throughWall);
    if (parts.length === 0 || sharesOf(surface.parts) < HALF) face(surface, beyond);
  }
  surface.byBuilding = true;
}

/** An inner room on the wall of its host has that wall in place of its own. */
function standingLayers(surface: Surface): Layer[] {
  return (surface.adjacentChamberId ? undefined : surface.existingLayers) ?? surface.layers;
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
function applyManualBeyond(surface: Surface): void {
  if (!surface.manual) return;
  face(surface, surface.manual);
  delete surface.parts;
  delete surface.rest;
}

/** The parts of a wall that its direct neighbours and inner rooms cover. */
function linkedParts(room: WorkingChamber, surface: Surface, wall: WallId, plan: Plan): SurfacePart[] {
  if (surface.parts) return surface.parts.filter((part) => !part.via);
  const contact = plan.contacts.get(key(room.id, wall))?.find(({ id }) => id === surface.adjacentChamberId);
  if (!contact) return [];
  const { length, width, height } = room.input.room;
  const part = partBeyond(plan.byId.get(contact.id)!, contact, {
    length: wallLen(wall, { length, width }),
    height,
  });
  const share = surface.linkShare ?? 1;
  const layers = surface.existingLayers && { layers: copyLayers(surface.existingLayers) };
  return [{ ...part, lenShare: share, share, ...layers }];
}

/** An unlinked wall faces what most of it faces. */
function setWallParts(surface: Surface, parts: SurfacePart[]): void {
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
  return parts.reduce((sum, { share }) => sum + share, 0);
}

// ---------------------------------------------------------------- through the wall of the building

/** A piece of a wall: along it in plan coordinates, upwards in shares of its height. */
interface Piece {
  /** Absent: the hall. */
  room?: WorkingChamber;
  from: number;
  to: number;
  low: number;
  high: number;
}

/** What a wall sees through the wall of the building, in ascending order. */
function partsThroughBuilding(
  room: WorkingChamber,
  surface: Surface,
  wall: WallId,
  plan: Plan,
): SurfacePart[] {
  const { building, rects, inside, hosts, byId } = plan;
  const own = spanAlong(rects.get(room.id)!, wall);
  const { height } = room.input.room;
  const reach = buildingWallM(building) + BUILDING_TOL + TINY;
  const isInside = inside.has(room.id);
  const gap = (rect: PlanRect, side: WallId) => gapToBuildingWall(rect, side, building) ?? Infinity;
  if (!isInside && gap(rects.get(room.id)!, wall) > reach) return [];
  const [from, to] = isInside ? own : common(own, [0, isAlongX(wall) ? building.length : building.width]);

  const behind: Required<Piece>[] = plan.rooms
    .filter(({ id }) => {
      const rect = rects.get(id)!;
      if (inside.has(id) === isInside) return false;
      return isInside ? gap(rect, OPPOSITE[wall]) <= reach : onBuildingWall(rect, OPPOSITE[wall], building);
    })
    .map((other) => {
      const [start, end] = common([from, to], spanAlong(rects.get(other.id)!, wall));
      return {
        room: other,
        from: start,
        to: end,
        low: 0,
        high: heightShare(other.input.room.height, height),
      };
    })
    .filter((piece) => isStretch(piece))
    .sort((a, b) => a.from - b.from);
  const pieces = isInside
    ? behind
    : withHall(behind, hosts, [from, to], heightShare(building.height, height));

  // Neither what touches the wall itself nor a room within a room counts twice.
  const direct = linkedParts(room, surface, wall, plan).map(({ chamberId, a0, a1 }): Piece => {
    const high = heightShare(byId.get(chamberId)?.input.room.height ?? height, height);
    return { from: own[0] + a0, to: own[0] + a1, low: 0, high };
  });
  return pieces.flatMap((piece): SurfacePart[] => {
    const within = behind.filter((other) => piece.room && hosts.get(other.room.id) === piece.room.id);
    const length = own[1] - own[0];
    const share = uncovered(piece, [...direct, ...within]) / length;
    if (!isStretch(piece) || share < 0.0001) return [];
    const stretch = { a0: roundMm(piece.from - own[0]), a1: roundMm(piece.to - own[0]) };
    const lenShare = (piece.to - piece.from) / length;
    const layers = copyLayers([
      ...standingLayers(surface),
      ...wallBehind(piece.room, OPPOSITE[wall], building),
    ]);
    if (piece.room) {
      return [
        { ...partBeyond(piece.room, stretch, { length, height }), lenShare, share, layers, via: 'building' },
      ];
    }
    const air = { tOutside: building.tHall, rhOutside: building.rhHall };
    return [
      {
        chamberId: '',
        name: HALL,
        ...air,
        ...stretch,
        lenShare,
        share,
        layers,
        adjacency: 'corridor',
        via: 'building',
      },
    ];
  });
}

/** The rooms behind the wall with the hall between and above them. */
function withHall(
  behind: readonly Required<Piece>[],
  hosts: ReadonlyMap<string, string>,
  [from, to]: Span,
  high: number,
): Piece[] {
  const pieces: Piece[] = [];
  let at = from;
  for (const piece of behind) {
    pieces.push(piece);
    if (behind.some((other) => hosts.get(piece.room.id) === other.room.id)) continue; // its host is there too
    pieces.push({ from: at, to: piece.from, low: 0, high });
    if (high > piece.high) pieces.push({ from: piece.from, to: piece.to, low: piece.high, high });
    at = Math.max(at, piece.to);
  }
  pieces.push({ from: at, to, low: 0, high });
  return pieces.sort((a, b) => a.from - b.from);
}

/** Metres times shares of the height that the covers, which all stand on the floor, leave of a piece. */
function uncovered(piece: Piece, covers: readonly Piece[]): number {
  const edges = covers.flatMap(({ from, to }) => [from, to]).filter((at) => at > piece.from && at < piece.to);
  const ends = [piece.from, ...edges.sort((a, b) => a - b), piece.to];
  return ends.slice(1).reduce((sum, end, i) => {
    const middle = (ends[i]! + end) / 2;
    const over = covers.filter(({ from, to }) => from <= middle && to >= middle).map(({ high }) => high);
    return sum + (end - ends[i]!) * Math.max(0, piece.high - Math.max(piece.low, ...over));
  }, 0);
}

/** The wall of the building and the room's own behind it; of a wall of the building itself only that one. */
function wallBehind(room: WorkingChamber | undefined, wall: WallId, building: SiteBuilding): Layer[] {
  const surface = room && surfaceOf(room.input, wall);
  const layers = surface?.layers ?? [];
  return surface?.noPanels ? layers : [buildingLayer(building.wall), ...layers];
}

/** A door that opens through the wall of the building counts in the room behind it too. */
function shareBuildingDoors(rooms: readonly WorkingChamber[]): void {
  const rects = absoluteRects(rooms);
  for (const room of rooms) {
    for (const [index, door] of doorsOf(room.input).entries()) {
      const wall = door.wall ?? 'wallA';
      const surface = surfaceOf(room.input, wall);
      if (!surface?.parts || surface.manual) continue;
      const along = alongOf(wall, door.position ?? 0.5, wallLen(wall, room.input.room));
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

// ---------------------------------------------------------------- rectangles and the building

type Span = [from: number, to: number];

export function withinBuilding(room: PlanRect, { length, width }: SiteBuilding): boolean {
  return (
    room.x > -BUILDING_TOL &&
    room.y > -BUILDING_TOL &&
    rightOf(room) < length + BUILDING_TOL &&
    topOf(room) < width + BUILDING_TOL
  );
}

/** Whether a wall of a room inside stands at the building's wall. */
export function onBuildingWall(room: PlanRect, wall: WallId, { length, width }: SiteBuilding): boolean {
  const gaps = {
    wallA: room.x,
    wallB: room.y,
    wallC: rightOf(room) - length,
    wallD: topOf(room) - width,
  };
  return Math.abs(gaps[wall]) <= BUILDING_TOL + TINY;
}

/** The wall's extent on the plan. */
export function spanAlong(room: PlanRect, wall: WallId): Span {
  return isAlongX(wall) ? [room.x, rightOf(room)] : [room.y, topOf(room)];
}

/** From a wall of a room outside to the face of the hall that it looks at; nothing when it looks elsewhere. */
export function gapToBuildingWall(
  room: PlanRect,
  wall: WallId,
  { length, width }: SiteBuilding,
): number | undefined {
  const gaps = {
    wallA: room.x - length,
    wallB: room.y - width,
    wallC: -rightOf(room),
    wallD: -topOf(room),
  };
  return gaps[wall] >= -0.001 - TINY ? gaps[wall] : undefined;
}

function common([a0, a1]: Span, [b0, b1]: Span): Span {
  return [Math.max(a0, b0), Math.min(a1, b1)];
}

function isStretch({ from, to }: Pick<Piece, 'from' | 'to'>): boolean {
  return to - from >= SHORTEST_STRETCH - TINY;
}
