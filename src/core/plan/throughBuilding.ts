// What a room's wall sees through the wall of the existing building: from inside the rooms that stand against
// it, from outside the rooms within and the hall between and above them.
import type { Layer, SiteBuilding, Surface, SurfacePart, WallId, WorkingChamber } from '../records.ts';
import { isAlongX, OPPOSITE, surfaceOf, wallLen } from '../room/surfaces.ts';
import { copyLayers, heightShare, partBeyond } from './beyond.ts';
import { buildingLayer, buildingWallM } from './building.ts';
import { BUILDING_TOL, gapToBuildingWall, onBuildingWall, type Span, spanAlong } from './buildingSides.ts';
import { type Contacts, key, SHORTEST_STRETCH } from './contacts.ts';
import { type PlanRect, roundMm, TINY } from './rects.ts';

/** The rooms and the building, worked out once for all walls. */
export interface SitePlan {
  building: SiteBuilding;
  rooms: readonly WorkingChamber[];
  byId: ReadonlyMap<string, WorkingChamber>;
  rects: ReadonlyMap<string, PlanRect>;
  inside: ReadonlySet<string>;
  hosts: ReadonlyMap<string, string>;
  contacts: Contacts;
}

export const HALL = 'Зал здания';

/** A piece of a wall: along it in plan coordinates, upwards in shares of its height. */
interface Piece {
  /** The room behind the wall; absent: the hall. */
  room?: WorkingChamber;
  from: number;
  to: number;
  low: number;
  high: number;
}

/** What a wall sees through the wall of the building, in ascending order. */
export function partsThroughBuilding(
  room: WorkingChamber,
  surface: Surface,
  wall: WallId,
  plan: SitePlan,
): SurfacePart[] {
  const { building, rects, inside, hosts, byId } = plan;
  const own = spanAlong(rects.get(room.id)!, wall);
  const { height } = room.input.room;
  const isInside = inside.has(room.id);
  if (!isInside && !isNearBuilding(rects.get(room.id)!, wall, building)) return [];
  const [from, to] = isInside ? own : common(own, [0, isAlongX(wall) ? building.length : building.width]);

  const behind = roomsBehind([from, to], wall, height, isInside, plan);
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

/** The rooms on the other side of the building's wall, along a stretch of it. `height`: of the room that looks. */
function roomsBehind(
  stretch: Span,
  wall: WallId,
  height: number,
  isInside: boolean,
  { rooms, rects, inside, building }: SitePlan,
): Required<Piece>[] {
  const side = OPPOSITE[wall];
  return rooms
    .filter(({ id }) => {
      const rect = rects.get(id)!;
      if (inside.has(id) === isInside) return false;
      return isInside ? isNearBuilding(rect, side, building) : onBuildingWall(rect, side, building);
    })
    .map((room) => {
      const [from, to] = common(stretch, spanAlong(rects.get(room.id)!, wall));
      return { room, from, to, low: 0, high: heightShare(room.input.room.height, height) };
    })
    .filter((piece) => isStretch(piece))
    .sort((a, b) => a.from - b.from);
}

/** Whether a room outside stands against the wall of the building. */
function isNearBuilding(rect: PlanRect, side: WallId, building: SiteBuilding): boolean {
  const reach = buildingWallM(building) + BUILDING_TOL + TINY;
  return (gapToBuildingWall(rect, side, building) ?? Infinity) <= reach;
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

/** What the covers, which all stand on the floor, leave of a piece: metres times shares of the height. */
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

/** The parts of a wall that its direct neighbours and inner rooms cover. */
export function linkedParts(
  room: WorkingChamber,
  surface: Surface,
  wall: WallId,
  plan: SitePlan,
): SurfacePart[] {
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

/** An inner room on the wall of its host has that wall in place of its own. */
export function standingLayers(surface: Surface): Layer[] {
  return (surface.adjacentChamberId ? undefined : surface.existingLayers) ?? surface.layers;
}

function common([a0, a1]: Span, [b0, b1]: Span): Span {
  return [Math.max(a0, b0), Math.min(a1, b1)];
}

function isStretch({ from, to }: Pick<Piece, 'from' | 'to'>): boolean {
  return to - from >= SHORTEST_STRETCH - TINY;
}
