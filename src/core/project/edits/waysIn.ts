// Where the main doors of rooms lead after an edit of the plan: to a corridor, into the open or into the hall around them,
// but not into the next store, unless somebody has put them there.
import { onBuildingWall, withinBuilding } from '../../plan/buildingSides.ts';
import { neighboursOf } from '../../plan/contacts.ts';
import { boundaryWalls } from '../../plan/innerRooms.ts';
import { doorForChamber } from '../../plan/newRoomDoor.ts';
import type { ProjectState, WallId } from '../../records.ts';
import { joinAnd } from '../../text/words.ts';
import { planOf } from '../planSpace.ts';

type Plan = Pick<ProjectState, 'chambers' | 'site'>;

/**
 * A new chamber has its door where the one has it that it was made like, unless another wall has a better way. In the old
 * building, or inside a room, it opens into what is around it while no other chamber opens out of there.
 */
export function withWayIn<Project extends Plan>(project: Project, id: string): Project {
  const leadsOut = doorsOutOf(project);
  const isMeant = project.chambers.some(
    (one) => one.id !== id && !one.input.existingRoom && leadsOut(one.id, one.input.door.wall),
  );
  return withDoorUnless(project, id, (wall) => !isMeant && leadsOut(id, wall));
}

/**
 * A door before which the edited room stands now, or its own before a neighbour, moves to a wall with a way. One that led
 * into a neighbour before was meant to.
 */
export function withDoorsFreed<Project extends Plan & { activeId: string }>(
  edited: Project,
  old: Project,
): { project: Project; message?: string } {
  const moved: string[] = [];
  let project = edited;
  const near = [edited.activeId, ...neighboursOf(edited.chambers, edited.activeId).map(({ id }) => id)];
  for (const { id, name } of old.chambers) {
    if (!near.includes(id) || withWayIn(old, id).chambers !== old.chambers) continue;
    const freed = withWayIn(project, id);
    if (freed.chambers === project.chambers) continue;
    moved.push(`«${name}»`);
    project = freed;
  }
  if (moved.length === 0) return { project };
  const [doors, walls] =
    moved.length === 1 ? ['Дверь', 'на свободной стене'] : ['Двери', 'на свободных стенах'];
  return { project, message: `${doors} ${joinAnd(moved)} теперь ${walls}.` };
}

/** In a building that has just come around the rooms, no door leads out through its walls. */
export function withDoorsIntoHall<Project extends Plan>(project: Project): Project {
  const leadsOut = doorsOutOf(project);
  return project.chambers.reduce(
    (now, { id }) => withDoorUnless(now, id, (wall) => leadsOut(id, wall)),
    project,
  );
}

function withDoorUnless<Project extends Plan>(
  project: Project,
  id: string,
  isShut: (wall: WallId) => boolean,
): Project {
  return { ...project, chambers: doorForChamber(project.chambers, id, isShut) };
}

/** Whether a door in that wall of a room leads out of the room around it, or of the old building. */
function doorsOutOf(project: Plan): (id: string, wall?: WallId) => boolean {
  const { rooms, building } = planOf(project);
  const byId = new Map(rooms.map((room) => [room.id, room]));
  return (id, wall = 'wallA') => {
    const room = byId.get(id);
    if (!room) return false;
    const around = byId.get(room.host ?? '');
    if (around) return boundaryWalls(room, around).includes(wall);
    return building !== undefined && withinBuilding(room, building) && onBuildingWall(room, wall, building);
  };
}
