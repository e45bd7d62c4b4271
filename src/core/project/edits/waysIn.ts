// Where the main doors of rooms stand that nobody has placed: that follows from the plan as it is now.
import { DOOR_WAY, doorwayOf, leadsInto } from '../../placement/doorway.ts';
import { keepDoorOnWall, type WallRun, wallSeg } from '../../placement/wallRuns.ts';
import { columnRects } from '../../plan/building.ts';
import { withinBuilding } from '../../plan/buildingSides.ts';
import { syncLinks } from '../../plan/links.ts';
import { EPS } from '../../plan/places.ts';
import { overlaps, type PlanRect, rectInside } from '../../plan/rects.ts';
import type { Chamber, ChamberInput, Door, ProjectState, WallId } from '../../records.ts';
import { overlap } from '../../room/doorSides.ts';
import { isCooled, PASSING, purposeIn } from '../../room/purpose.ts';
import { WALLS } from '../../room/surfaces.ts';
import { hallOf, type PlanRoom, planOf } from '../planSpace.ts';
import { besideColumns, gableColumns } from './besideColumns.ts';

export type BuiltPlan = Pick<ProjectState, 'chambers' | 'site' | 'build'>;

/** What goods need free on both sides of a door, m. */
const FREE_M = 2;

/** How good a way out is. A door that has a good one, or the best, stays where it was made. */
const [NONE, POOR, GOOD, BEST] = [0, 1, 2, 3] as const;

/** Goods go from stores to corridors and halls, and from each of these only further on. */
const STEP_OUT = { machine: 0, store: 0, office: 0, old: 1, corridor: 1, hall: 2 };
type Stop = keyof typeof STEP_OUT;

/**
 * A door that nobody has placed stands where its room was made to have it; where that is no way out, in the wall with the
 * best one.
 */
export function withDoorsPlaced<Project extends BuiltPlan>(project: Project): Project {
  const { chambers } = project;
  if (!chambers.some(({ input }) => input.door.home)) return project;
  const spotsOf = spotsIn(project);
  const placed = chambers.map((chamber, i) => {
    const { input } = chamber;
    const { home } = input.door;
    if (!home || input.noDoors) return chamber;
    const spotIn = spotsOf(i, home.position);
    const made = spotIn(home.wall);
    const { wall, position } =
      made.way >= GOOD
        ? made
        : WALLS.map(spotIn).reduce((best, one) => (one.way > best.way ? one : best), made);
    if (wall === input.door.wall && position === input.door.position) return chamber;
    return { ...chamber, input: { ...input, door: { ...input.door, wall, position } } };
  });
  const isAsBefore = placed.every((chamber, i) => chamber === chambers[i]);
  return isAsBefore ? project : { ...project, chambers: syncLinks(placed) };
}

/**
 * The rooms of a file, whose doors stay where they are. An older program leaves the note with a door that it moves: one that
 * stands elsewhere than it would by itself was placed.
 */
export function withPlacedDoorsKept(plan: BuiltPlan): Chamber[] {
  const followed = withDoorsPlaced(plan);
  if (followed === plan) return plan.chambers;
  const chambers = plan.chambers.map((chamber, i) => {
    const { home: _, ...door } = chamber.input.door;
    const { wall, position } = followed.chambers[i]!.input.door;
    const isInPlace = door.wall === wall && door.position === position;
    return isInPlace ? chamber : { ...chamber, input: { ...chamber.input, door } };
  });
  return withPlacedDoorsKept({ ...plan, chambers: syncLinks(chambers) }); // others may follow a placed one
}

/**
 * Where the main door of a room, by its number in the list, would stand in each wall, and how good a way out it would be.
 * `wanted`: the position that it has where nothing keeps it from there.
 */
function spotsIn(project: BuiltPlan) {
  const { chambers, build } = project;
  const { rooms, building } = planOf(project);
  const hallColumns = building ? columnRects(building) : [];
  const stops = stopsOf(chambers);

  return (i: number, wanted: number) => {
    const [chamber, room] = [chambers[i]!, rooms[i]!];
    const { input } = chamber;
    const hall = building && withinBuilding(room, building) ? hallOf(building) : undefined;
    const around = rooms.find(({ id }) => id === room.host) ?? hall;
    const columns = hall ? hallColumns : gableColumns(chamber, room, build);
    return (wall: WallId) => {
      const run = wallSeg(room, wall);
      const inWall = keepDoorOnWall(wanted, input.door.width, run.len);
      const beside = besideColumns({ ...input.door, position: inWall }, run, columns);
      const door = { ...input.door, wall, position: beside ?? inWall };
      // Other main doors do not count: no two wait for each other.
      const isTaken = input.moreDoors?.some((other) => overlap(input, door, other));
      const way = isTaken ? NONE : wayThrough(door, run, room, around);
      return { wall, position: door.position, way: beside === undefined ? Math.min(way, POOR) : way };
    };
  };

  function wayThrough(door: Door, run: WallRun, room: PlanRoom, around: PlanRect | undefined): number {
    const way = (outside: number, inside: number) => doorwayOf(door, run, { side: 0, outside, inside });
    const isInside = ({ host }: PlanRoom) => host === room.id;
    const roomsNear = (m: number) => {
      const [before, behind] = [way(m, 0), way(0, m)];
      return rooms.filter(
        (one) => one !== room && one.id !== room.host && overlaps(isInside(one) ? behind : before, one),
      );
    };
    const near = roomsNear(FREE_M);
    const [next, ...others] = near.filter((one) => !isInside(one) && overlaps(way(EPS, 0), one));
    if (!next) {
      const isFree = (m: number) => roomsNear(m).length === 0 && (!around || rectInside(way(m, 0), around));
      if (isFree(FREE_M)) return GOOD;
      return isFree(DOOR_WAY.wall.outside) ? POOR : NONE;
    }
    const isBarred = near.some((one) => isInside(one) || one.host === next.id);
    if (isBarred || others.length > 0 || !leadsInto(door, run, next)) return NONE;
    return wayInto(stops.get(next.id)!, stops.get(room.id)!);
  }
}

function wayInto(stop: Stop, from: Stop): number {
  // What is there already needs no way into its neighbours: their own doors lead into it.
  if (from === 'old' || from === 'machine') return NONE;
  if (stop === 'office') return POOR;
  if (STEP_OUT[stop] === 0) return NONE;
  return STEP_OUT[stop] > STEP_OUT[from] ? BEST : POOR;
}

function stopsOf(chambers: readonly Chamber[]): ReadonlyMap<string, Stop> {
  const isStore = (input: ChamberInput) => isCooled(input) && !PASSING.includes(purposeIn(input));
  const stores = new Set(chambers.filter(({ input }) => isStore(input)).map(({ id }) => id));
  return new Map(
    chambers.map(({ id, input }) => {
      if (input.existingRoom) return [id, input.machineRoom ? 'machine' : 'old'];
      if (isCooled(input)) return [id, stores.has(id) ? 'store' : 'hall'];
      // An office was drawn as a chamber, whose goods it still has, and nobody has placed the door of a store into it.
      const isPassed = input.sharedDoors?.some(({ home, fromId }) => !home && stores.has(fromId));
      return [id, input.products.length > 0 && !isPassed ? 'office' : 'corridor'];
    }),
  );
}
