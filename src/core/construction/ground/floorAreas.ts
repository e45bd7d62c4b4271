// What the rooms built on the ground cover of it, and how much of their walls stands at its edge.
import { areaOf } from '../../plan/rects.ts';
import type { AnyChamber, BuildSettings, Surface, WorkingChamber } from '../../records.ts';
import { hasPanelRoof } from '../../room/roof.ts';
import { isWall, WALLS, wallLen } from '../../room/surfaces.ts';
import { sumOf } from '../../text/numbers.ts';
import { canopyChambers, frameChambers } from '../buildItems.ts';
import { usableBuild } from '../buildSettings.ts';
import { panelMm } from '../panels/surfacePanels.ts';
import { groundChambers } from './groundLevels.ts';

export interface FloorArea {
  chamber: AnyChamber;
  /** Area between the walls, m². */
  floor: number;
  /** Area with the walls, m²; a wall between two rooms counts half for each. */
  base: number;
}

/**
 * The floors of these rooms and of those inside them, each less what the rooms inside it take. `all`: every room of
 * the project.
 */
export function floorAreas(rooms: readonly AnyChamber[], all: readonly AnyChamber[]): FloorArea[] {
  const built = builtWith(rooms, all);
  const list = [...built.values()];
  const area = ({ input }: AnyChamber) => areaOf(input.room);
  return list
    .filter((chamber) => isBuiltWith(chamber, rooms))
    .map((chamber) => {
      const inner = list.filter(({ input }) => input.inside?.id === chamber.id);
      const taken = sumOf(inner.map(area));
      const base = isInNewRoom(chamber, built) ? area(chamber) : outerArea(chamber, built);
      return { chamber, floor: Math.max(0, area(chamber) - taken), base: Math.max(0, base - taken) };
    });
}

/** Length of the walls beyond which nothing stands on the ground, m: neither a new room nor an old building. */
export function outerWallRun(rooms: readonly AnyChamber[], all: readonly AnyChamber[]): number {
  const built = builtWith(rooms, all);
  let run = 0;
  for (const chamber of rooms) {
    if (isInNewRoom(chamber, built)) continue;
    const { room, surfaces } = chamber.input;
    run += 2 * (room.length + room.width);
    for (const surface of surfaces) {
      const { id, noPanels } = surface;
      run -= noPanels && isWall(id) ? wallLen(id, room) : sharedWallLength(chamber, surface, built);
    }
  }
  return Math.max(0, run);
}

/** The floors that the construction part sells. */
export function soldFloors(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
): FloorArea[] {
  if (!build?.enabled) return [];
  return floorAreas([...canopyChambers(chambers), ...frameChambers(chambers)], chambers);
}

/** Thickness of the slabs of these floors, mm by the id of the room. */
export function soldSlabs(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
): ReadonlyMap<string, number> {
  return new Map(soldFloors(chambers, build).map(({ chamber }) => [chamber.id, usableBuild(build!).slabMm]));
}

type RoomsById = ReadonlyMap<string | undefined, AnyChamber>;

/** Adds to the rooms all others that are built on the ground. */
function builtWith(rooms: readonly AnyChamber[], all: readonly AnyChamber[]): RoomsById {
  return new Map([...rooms, ...groundChambers(all)].map((chamber) => [chamber.id, chamber]));
}

/** Whether the room is one of these or stands inside one; with a roof of its own it has its own frame there. */
function isBuiltWith(chamber: AnyChamber, rooms: readonly AnyChamber[]): boolean {
  const host = hasPanelRoof(chamber.input) ? undefined : chamber.input.inside?.id;
  return rooms.some(({ id }) => id === chamber.id || id === host);
}

/** Whether the room stands inside one of these: its walls then stand on the floor of that room. */
function isInNewRoom({ input }: AnyChamber, built: RoomsById): boolean {
  return built.has(input.inside?.id);
}

function outerArea(chamber: AnyChamber, built: RoomsById): number {
  const { room, surfaces } = chamber.input;
  const [a, b, c, d] = WALLS.map((wall) => panelMm(chamber.input, wall) / 1000);
  const shared = sumOf(
    surfaces.map(
      (surface) => (sharedWallLength(chamber, surface, built) * panelMm(chamber.input, surface.id)) / 1000,
    ),
  );
  return (room.length + a! + c!) * (room.width + b! + d!) - shared / 2;
}

/** How much of a wall the room shares with rooms beside it, m. Those inside it or behind it do not count. */
function sharedWallLength(chamber: AnyChamber, surface: Surface, built: RoomsById): number {
  if (!isWall(surface.id)) return 0;
  const { room, inside } = chamber.input;
  const isBeside = (id: string | undefined) => {
    const other = built.get(id);
    return other !== undefined && other.input.inside?.id === inside?.id;
  };
  const length = wallLen(surface.id, room);
  if (surface.parts) {
    return sumOf(
      surface.parts
        .filter(({ via, chamberId }) => !via && isBeside(chamberId))
        .map(({ lenShare }) => lenShare * length),
    );
  }
  return isBeside(surface.adjacentChamberId) ? length * (surface.linkShare ?? 1) : 0;
}
