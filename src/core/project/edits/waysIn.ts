// Where the main doors of rooms stand that nobody has placed: that follows from the plan as it is now.
import { keepDoorOnWall } from '../../placement/wallRuns.ts';
import { withinBuilding } from '../../plan/buildingSides.ts';
import { contactsOf, key } from '../../plan/contacts.ts';
import { syncLinks } from '../../plan/links.ts';
import { rightOf, TINY, topOf } from '../../plan/rects.ts';
import type { Chamber, ChamberInput, Door, ProjectState, WallId } from '../../records.ts';
import { doorAlong } from '../../room/doorSides.ts';
import { isCooled, PASSING, purposeIn } from '../../room/purpose.ts';
import { WALLS, wallLen } from '../../room/surfaces.ts';
import { hallOf, planOf } from '../planSpace.ts';

type Plan = Pick<ProjectState, 'chambers' | 'site'>;
type Spot = Required<Pick<Door, 'wall' | 'position' | 'width'>>;

/** Where it is nearer to the wall of the hall around a room, nobody gets to a door with goods, m. */
const WAY_M = 2;
/** The way into the open; a door that has it, or a better one, stays where it was made. */
const GOOD_WAY = 2;

/**
 * A door that nobody has placed stands where its room was made to have it; while another store is there, or no way, in the
 * wall with the best one.
 */
export function withDoorsPlaced<Project extends Plan>(project: Project): Project {
  const { chambers } = project;
  const wayOut = waysOut(project);
  const placed = chambers.map((chamber) => {
    const { door, noDoors, room } = chamber.input;
    const { home, width } = door;
    if (!home || noDoors) return chamber;
    const spotIn = (wall: WallId) => {
      const position = keepDoorOnWall(home.position, width, wallLen(wall, room));
      return { wall, position, way: wayOut(chamber, { wall, position, width }) };
    };
    const first = spotIn(home.wall);
    const { wall, position } =
      first.way >= GOOD_WAY
        ? first
        : WALLS.map(spotIn).reduce((best, one) => (one.way > best.way ? one : best), first);
    if (wall === door.wall && position === door.position) return chamber;
    return { ...chamber, input: { ...chamber.input, door: { ...door, wall, position } } };
  });
  const isAsBefore = placed.every((chamber, i) => chamber === chambers[i]);
  return isAsBefore ? project : { ...project, chambers: syncLinks(placed) };
}

/**
 * How good the way is through a door of a room, 0 for none: goods go from a store to a corridor or a hall, from a hall into
 * the open. Where other doors are does not count: no two wait for each other.
 */
function waysOut(project: Plan): (chamber: Chamber, door: Spot) => number {
  const contacts = contactsOf(project.chambers);
  const byId = new Map(project.chambers.map(({ id, input }) => [id, input]));
  const gapBeyond = gapsIn(project);
  return ({ id, input }, door) => {
    const along = doorAlong(input, door);
    const beyond = (contacts.get(key(id, door.wall)) ?? [])
      .filter(({ a0, a1 }) => a0 < along + door.width / 2 - TINY && a1 > along - door.width / 2 + TINY)
      .map((contact) => byId.get(contact.id)!);
    if (beyond.length === 0) return gapBeyond(id, door.wall) < WAY_M - TINY ? 0 : GOOD_WAY;
    if (input.existingRoom) return 0;
    // The corridor of a new building is a room without cold, not an existing one.
    const isCorridor = (one: ChamberInput) =>
      !one.machineRoom && (one.existingRoom || (isCooled(input) && !isCooled(one)));
    if (!beyond.every((one) => isCorridor(one) || isHall(one))) return 0;
    // An office was drawn as a chamber and still has its goods; a corridor never had any.
    const isOffice = (one: ChamberInput) => !one.existingRoom && !isCooled(one) && one.products.length > 0;
    return isHall(input) || beyond.some(isOffice) ? 1 : 3;
  };
}

function isHall(input: ChamberInput): boolean {
  return isCooled(input) && PASSING.includes(purposeIn(input));
}

/** How far it is from a wall of a room to that of the room or the old building around it, m. */
function gapsIn(project: Plan): (id: string, wall: WallId) => number {
  const { rooms, building } = planOf(project);
  const byId = new Map(rooms.map((room) => [room.id, room]));
  return (id, wall) => {
    const room = byId.get(id)!;
    const hall = building && withinBuilding(room, building) ? hallOf(building) : undefined;
    const around = byId.get(room.host ?? '') ?? hall;
    if (!around) return Infinity;
    const gaps = {
      wallA: room.x - around.x,
      wallB: room.y - around.y,
      wallC: rightOf(around) - rightOf(room),
      wallD: topOf(around) - topOf(room),
    };
    return gaps[wall];
  };
}
