// What already stands beside the steel: the hall of the existing building, existing rooms, old walls that rooms lean on.
import { buildingOf, buildingWallM } from '../../plan/building.ts';
import { placeChambers } from '../../plan/places.ts';
import { type PlanRect, widened } from '../../plan/rects.ts';
import { HALL } from '../../plan/throughBuilding.ts';
import type { AnyChamber } from '../../records.ts';
import { surfaceOf, WALLS } from '../../room/surfaces.ts';
import { type ChamberOutline, chamberOutlines, outlineRect } from '../panels/outlines.ts';

export interface OldBuilding extends PlanRect {
  name: string;
  /** The machine room of a new site: it is drawn as an existing room, but built with the others. */
  isNew?: boolean;
}

/** The hall with its walls, and the existing rooms outside it, from the first room's corner. */
export function oldBuildings(chambers: readonly AnyChamber[]): OldBuilding[] {
  const found = buildingOf(chambers, chambers[0]?.id ?? '');
  const rooms = chambers.filter(
    (one) => one.input.existingRoom && !one.input.inside && !('inBuilding' in one),
  );
  const outlines = chamberOutlines(rooms, chambers);
  return [
    ...(found ? [{ name: HALL, ...hallWithWalls(found) }] : []),
    ...outlines.map((one) => ({ ...outlineRect(one), isNew: one.c.input.machineRoom === true && !found })),
  ];
}

/** Old buildings and other rooms beside a room, in its own plan. */
export function buildingsBeside({ id }: AnyChamber, chambers: readonly AnyChamber[]): OldBuilding[] {
  const others = chambers.filter((one) => one.id !== id && !one.input.existingRoom && !one.input.inside);
  const corner = placeChambers(chambers, chambers[0]!.id).find((place) => place.id === id)!;
  return [...oldBuildings(chambers), ...chamberOutlines(others, chambers).map(outlineRect)].map((one) => ({
    ...one,
    x: one.x - corner.x,
    y: one.y - corner.y,
  }));
}

function hallWithWalls({ b, ox, oy }: NonNullable<ReturnType<typeof buildingOf>>): PlanRect {
  return widened({ x: ox, y: oy, length: b.length, width: b.width }, buildingWallM(b));
}

/** Least thickness of an old wall, m. */
const OLD_WALL_M = 0.1;

/** The walls of an old building that a room has for its own. */
export function oldWallsOf({ c, x, y, l, w }: ChamberOutline): PlanRect[] {
  const walls = {
    wallA: { x: x - OLD_WALL_M, y, length: OLD_WALL_M, width: w },
    wallB: { x, y: y - OLD_WALL_M, length: l, width: OLD_WALL_M },
    wallC: { x: x + l, y, length: OLD_WALL_M, width: w },
    wallD: { x, y: y + w, length: l, width: OLD_WALL_M },
  };
  return WALLS.filter((wall) => surfaceOf(c.input, wall)?.noPanels).map((wall) => walls[wall]);
}

/** All walls of old buildings on the plan. */
export function oldWalls(chambers: readonly AnyChamber[]): PlanRect[] {
  const leaning = chambers.filter((one) => !one.input.existingRoom && !('inBuilding' in one));
  return [
    ...oldBuildings(chambers)
      .filter(({ isNew }) => !isNew)
      .flatMap(wallsAround),
    ...chamberOutlines(leaning, chambers).flatMap(oldWallsOf),
  ];
}

/** The walls around a building. */
function wallsAround({ x, y, length, width }: PlanRect): PlanRect[] {
  return [
    { x, y, length, width: OLD_WALL_M },
    { x, y: y + width - OLD_WALL_M, length, width: OLD_WALL_M },
    { x, y, length: OLD_WALL_M, width },
    { x: x + length - OLD_WALL_M, y, length: OLD_WALL_M, width },
  ];
}
