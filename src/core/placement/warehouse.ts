// What the placement of every room reads of the whole object, looked up once for one plan.
import { buildingOf, buildingWallM } from '../plan/building.ts';
import { hostsOf } from '../plan/innerRooms.ts';
import { type ChamberRect, placeChambers } from '../plan/places.ts';
import { type PlanRect, pointInRooms, widened } from '../plan/rects.ts';
import type { PlacedRoom, Steel, WallId } from '../records.ts';
import type { PlannedEquipment } from '../refrigeration/equipment.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { isWall, OUT } from '../room/surfaces.ts';
import { DOOR_WAY, doorwayOf } from './doorway.ts';
import { pointBeside, type WallRun, wallSeg } from './wallRuns.ts';

export interface Warehouse {
  /** Places of the rooms, counted from the corner of the first one. */
  places: readonly ChamberRect[];
  placeOf: ReadonlyMap<string, ChamberRect>;
  /** The rooms inside a room, by its id. */
  innerRooms: ReadonlyMap<string, readonly ChamberRect[]>;
  /** Walls of rooms that face the street. */
  outerWalls: readonly OuterWall[];
  /** Rooms, and the old building with its walls: a unit outside keeps clear of them. */
  built: readonly PlanRect[];
  /** Other places where no unit outside can stand: doorways, and beside steel. */
  obstacles: readonly PlanRect[];
  /** Those of them that the canopy's columns and crosses take. */
  besideSteel: readonly PlanRect[];
  trusses: Steel['over'];
  /** The rooms under the canopy. */
  covered: readonly PlanRect[];
  /** What lies before the doors that lead outside. */
  doorways: readonly PlanRect[];
  building?: BuildingOnPlan;
  machineRoom?: ChamberRect;
}

export const NO_STEEL: Steel = { beside: [], over: {}, inRooms: [], covered: [] };

/** The steel around these rooms, which the first of them carries. */
export function steelOf(chambers: readonly PlacedRoom[]): Steel {
  return chambers.find((room) => room.steel)?.steel ?? NO_STEEL;
}

export interface OuterWall {
  chamberId: string;
  wall: WallId;
  run: WallRun;
}

/** Space kept free around the axes of columns and crosses, m. */
const AROUND_STEEL_M = 0.6;

/** The existing building on the plan. */
export interface BuildingOnPlan {
  hall: PlanRect;
  /** The hall with the walls around it. */
  outside: PlanRect;
  wallM: number;
  walls: readonly { wall: WallId; run: WallRun }[];
}

export function warehouseOf(
  chambers: readonly PlacedRoom[],
  places: readonly ChamberRect[] = placeChambers(chambers, chambers[0]?.id ?? ''),
): Warehouse {
  const placeOf = new Map(places.map((rect) => [rect.id, rect]));
  const innerRooms = new Map<string, ChamberRect[]>();
  for (const [id, hostId] of hostsOf(chambers)) {
    const rect = placeOf.get(id);
    if (rect) innerRooms.set(hostId, [...(innerRooms.get(hostId) ?? []), rect]);
  }
  const outerWalls = outerWallsOf(chambers, places);
  const doorways = doorwaysOutside(chambers, places);
  const building = outlineOf(chambers);
  const machineRoom = placeOf.get(machineRoomOf(chambers)?.id ?? '');
  const steel = steelOf(chambers);
  const besideSteel = steel.beside.map((rect) => widened(rect, AROUND_STEEL_M));
  return {
    places,
    placeOf,
    innerRooms,
    outerWalls,
    built: [...places, ...(building ? [building.outside] : [])],
    obstacles: [...doorways, ...besideSteel],
    besideSteel,
    trusses: steel.over,
    covered: steel.covered,
    doorways,
    ...(building && { building }),
    ...(machineRoom && { machineRoom }),
  };
}

/** The room for the condensing units of all chambers. */
export function machineRoomOf<C extends PlacedRoom>(chambers: readonly C[]): C | undefined {
  return chambers.find(({ input }) => input.existingRoom && input.machineRoom);
}

/** Where the condensing unit of a room stands. */
export function unitPlaceOf(
  chambers: readonly PlacedRoom[],
  { unitPlace }: PlannedEquipment,
): 'machineRoom' | 'outdoor' {
  return unitPlace !== 'outdoor' && machineRoomOf(chambers) ? 'machineRoom' : 'outdoor';
}

function outerWallsOf(chambers: readonly PlacedRoom[], places: readonly ChamberRect[]): OuterWall[] {
  const byId = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  return places.flatMap((rect) => {
    const input = byId.get(rect.id)?.input;
    return (input?.surfaces ?? []).flatMap(({ id: wall, adjacency }): OuterWall[] => {
      if (!isWall(wall) || adjacency !== 'outdoor') return [];
      return [{ chamberId: rect.id, wall, run: wallSeg(rect, wall) }];
    });
  });
}

/** What lies before the doors that lead into no other room; some are in walls that neighbours take in part. */
function doorwaysOutside(chambers: readonly PlacedRoom[], places: readonly ChamberRect[]): PlanRect[] {
  const byId = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  return places.flatMap((rect) => {
    const { input } = byId.get(rect.id)!;
    return doorsOf(input).flatMap((door) => {
      const run = wallSeg(rect, door.wall ?? 'wallA');
      const justOutside = pointBeside(run, (door.position ?? 0.5) * run.len, 0.1);
      return pointInRooms(justOutside, places) ? [] : [doorwayOf(door, run, DOOR_WAY.unit)];
    });
  });
}

function outlineOf(chambers: readonly PlacedRoom[]): BuildingOnPlan | undefined {
  const found = buildingOf(chambers, chambers[0]?.id ?? '');
  if (!found) return undefined;
  const { b, ox, oy } = found;
  const wallM = buildingWallM(b);
  // The old building's walls all run away from its corner, unlike those of a room.
  const alongX = (wall: WallId, y: number) => ({
    wall,
    run: { a: { x: ox, y }, u: { x: 1, y: 0 }, len: b.length, out: OUT[wall] },
  });
  const alongY = (wall: WallId, x: number) => ({
    wall,
    run: { a: { x, y: oy }, u: { x: 0, y: 1 }, len: b.width, out: OUT[wall] },
  });
  const hall = { x: ox, y: oy, length: b.length, width: b.width };
  return {
    hall,
    outside: widened(hall, wallM),
    wallM,
    walls: [
      alongX('wallB', oy),
      alongX('wallD', oy + b.width),
      alongY('wallA', ox),
      alongY('wallC', ox + b.length),
    ],
  };
}
