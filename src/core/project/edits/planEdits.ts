// What the engineer does on the plan: rooms placed, moved, sized and copied, and the building around them.
//
// Each edit is run on the newest stored project. Where nothing changes it gives back the very same one, which
// makes no step of undo and no save; `message` tells what stood in the way.
import { copyRecord, isEqualRecord } from '../../plainRecords.ts';
import { moveAll } from '../../plan/anchoring.ts';
import { DEFAULT_SITE_BUILDING, withColumns } from '../../plan/building.ts';
import { freeName, isDefaultName } from '../../plan/names.ts';
import { moveClamped, type PlanRect, rectInside, roundMm, roundRect } from '../../plan/rects.ts';
import { resizeRoomTo } from '../../plan/resizing.ts';
import { placeCopy } from '../../plan/roomLayout.ts';
import {
  addAdjacent,
  addRoom,
  copyChamberTo,
  ROOM_SIZE_RANGE,
  type RoomKind,
  setRect,
  setRects,
} from '../../plan/roomOperations.ts';
import type { Chamber, ProjectMeta, ProjectState, SiteBuilding, WallId } from '../../records.ts';
import { storesGoods } from '../../room/purpose.ts';
import { storageLayout } from '../../storage/storage.ts';
import { setStackKind } from '../../storage/storageEdits.ts';
import { type NumberRange, num, roundUp } from '../../text/numbers.ts';
import { behindAxes, objectTypeId, objectTypeOf, roomsEnd } from '../objectTypes.ts';
import {
  fitsInside,
  hallOf,
  innerHeight,
  innerRoomsOf,
  MIN_ROOM_M,
  obstaclesFor,
  planOf,
  roomOf,
  whatStops,
} from '../planSpace.ts';
import { editChamberInput } from './editInputs.ts';
import { setMode, setRoomType, toggleCooled } from './regimeSetters.ts';
import { setRoofKind } from './surfaceSetters.ts';
import { noteAsUsual } from './typedValues.ts';

export interface PlanEdit<Project = ProjectState> {
  project: Project;
  /** What stood in the way, for the status line. */
  message?: string;
}

/** What a project has to say of itself for its rooms to be placed. */
export type PlannedProject = Pick<ProjectState, 'chambers' | 'activeId' | 'site'> & {
  meta: Pick<ProjectMeta, 'objectType'>;
};

export const NO_PLACE = 'Здесь нет места — щёлкните в свободном месте плана.';

const ROOM_WITHOUT_COLD = 'Помещение';

/** A length as the plan writes it: to the centimetre, 9,5. */
export function formatMeters(v: number): string {
  return num(v, 2);
}

/** A size as the plan writes it: "12 × 6 м". */
export function formatSize({ length, width }: Pick<PlanRect, 'length' | 'width'>): string {
  return `${formatMeters(length)} × ${formatMeters(width)} м`;
}

// ---------------------------------------------------------------- rooms

/**
 * Gives a room this rectangle. What stands inside it is carried along, but never left outside its walls. The rooms
 * behind its walls stay where they are, unless they are to follow.
 */
export function commitRect<Project extends PlannedProject>(
  project: Project,
  id: string,
  rect: PlanRect,
  neighboursFollow = false,
): PlanEdit<Project> {
  const plan = planOf(project);
  const room = roomOf(plan, id);
  const r = roundRect(rect);
  if (!room || isEqualRecord(roundRect(room), r)) return { project };
  const inner = innerRoomsOf(plan, id);
  const isMove = Math.abs(r.length - room.length) < 1e-6 && Math.abs(r.width - room.width) < 1e-6;
  const stuck = isMove ? undefined : inner.find((one) => !rectInside(one, r));
  if (stuck) {
    const message = `Внутри «${room.name}» стоит «${stuck.name}» — сначала передвиньте или уменьшите его.`;
    return { project, message };
  }
  const carried = isMove
    ? inner.map((one) => ({
        id: one.id,
        r: roundRect({ ...one, x: one.x + r.x - room.x, y: one.y + r.y - room.y }),
      }))
    : [];
  const chambers = neighboursFollow
    ? setRects(setRect(project.chambers, id, r), carried)
    : setRects(project.chambers, [{ id, r }, ...carried]);
  return { project: { ...project, chambers, activeId: id } };
}

/** Moves a room to a typed place, as far as it can go. */
export function moveRoomTo(project: ProjectState, id: string, x: number, y: number): PlanEdit {
  const plan = planOf(project);
  const room = roomOf(plan, id);
  if (!room) return { project };
  const obstacles = obstaclesFor(plan, id);
  const { r, clamped } = moveClamped(room, x, y, obstacles);
  const moved = commitRect(project, id, r);
  if (!clamped) return moved;
  const what = whatStops(r, obstacles, ['left', 'right', 'bottom', 'top']);
  return { message: `«${room.name}» упирается в ${what} — дальше не сдвинуть.`, ...moved };
}

/** Moves a room by a step from where it stands now: an arrow key that is held down loses none. */
export function nudgeRoom(project: ProjectState, id: string, dx: number, dy: number): PlanEdit {
  const room = roomOf(planOf(project), id);
  return room ? moveRoomTo(project, id, roundMm(room.x + dx), roundMm(room.y + dy)) : { project };
}

/** Gives a room a typed length (x) or width (y), as far as its neighbours let it grow. */
export function setRoomSize(project: ProjectState, id: string, axis: 'x' | 'y', value: number): PlanEdit {
  const plan = planOf(project);
  const room = roomOf(plan, id);
  if (!room || !(value > 0)) return { project };
  const obstacles = obstaclesFor(plan, id);
  const [, longest] = ROOM_SIZE_RANGE;
  const { r, clamped } = resizeRoomTo(room, axis, Math.min(value, longest), obstacles, MIN_ROOM_M);
  const resized = commitRect(project, id, r);
  if (!clamped) {
    return value > longest ? { message: `Помещение — не больше ${longest} м.`, ...resized } : resized;
  }
  const what = whatStops(r, obstacles, axis === 'x' ? ['left', 'right'] : ['bottom', 'top']);
  const size = axis === 'x' ? `длина ${formatMeters(r.length)}` : `ширина ${formatMeters(r.width)}`;
  return { message: `«${room.name}» упирается в ${what}: ${size} м — больше не помещается.`, ...resized };
}

/** Adds a room of a kind and opens it. With a host it must really stand inside that room. */
export function addRoomAt<Project extends PlannedProject>(
  project: Project,
  kind: RoomKind,
  rect: PlanRect,
  host?: string,
  newId?: string,
): PlanEdit<Project> {
  const plan = planOf(project);
  const around = roomOf(plan, host);
  const r = roundRect(rect);
  if (around && !fitsInside(r, around)) return { project, message: NO_PLACE };
  const { chambers, newId: id } = addRoom(project.chambers, kind, r, newId);
  let next: Project = { ...project, chambers, activeId: id };
  if (kind === 'chamber') next = withWorkLikeThere(next, id);
  if (kind === 'corridor' && !plan.building) {
    next = { ...next, chambers: setRoomType(next.chambers, id, 'plain') };
  }
  if (kind === 'existing') {
    // An old room as cold as the first chamber would leave that one next to no heat.
    const { tHall: tRoom, rhHall: rhRoom } = plan.building ?? DEFAULT_SITE_BUILDING;
    next = editChamberInput(next, id, ({ room }) => Object.assign(room, { tRoom, rhRoom }));
  }
  const hall = plan.building && hallOf(plan.building);
  if (around || (hall && rectInside(r, hall))) {
    next = editChamberInput(next, id, (input) => {
      // The room that it was made like may stand in the open, with a roof of its own.
      setRoofKind(input, 'flat');
      if (around) input.room.height = Math.min(input.room.height, innerHeight(around));
    });
  }
  return { project: next };
}

/** Adds a chamber like this one behind one of its walls, and opens it. */
export function addRoomBehind<Project extends PlannedProject>(
  project: Project,
  id: string,
  wall: WallId,
  name?: string,
  newId?: string,
): Project {
  const added = addAdjacent(project.chambers, id, wall, name, newId);
  const next = { ...project, chambers: added.chambers, activeId: added.newId };
  return withWorkLikeThere(next, added.newId);
}

/**
 * A new chamber has the work of the one that it was made like, but not what was chosen for the loads of that room alone,
 * nor what was typed for its unit: the charge, and the length of its pipes.
 * Goods that are cooled there come cold into the store beside it.
 */
function withWorkLikeThere<Project extends PlannedProject>(project: Project, id: string): Project {
  const next = editChamberInput(project, id, (input) => {
    input.disabled = [];
    delete input.overrides;
    delete input.equipment?.compressor;
    delete input.equipment?.chargeKg;
    delete input.equipment?.pipeAuto;
    noteAsUsual(input, project.chambers);
    if (input.mode === 'cooling' && storesGoods(input)) {
      setMode(input, 'storage');
      noteAsUsual(input, project.chambers); // nobody typed its tonnes for this store either
    }
    // Where the pallets of a large store do not fit in, goods lie on shelves.
    if (storageLayout(input)?.places === 0) setStackKind(input, 'shelves');
  });
  return withoutColdIfNone(next, id);
}

/** Where the object has no cold, a new chamber is a room without it. */
function withoutColdIfNone<Project extends PlannedProject>(project: Project, id: string): Project {
  if (!objectTypeOf(objectTypeId(project.meta)).noCold) return project;
  const taken = project.chambers.filter((one) => one.id !== id).map((one) => one.name);
  const chambers = project.chambers.map((one): Chamber => {
    if (one.id !== id || !isDefaultName(one.name)) return one;
    return { ...one, name: freeName(ROOM_WITHOUT_COLD, taken), named: true };
  });
  return editChamberInput({ ...project, chambers }, id, (input) => toggleCooled(input, false));
}

/** Adds the same room once more, up against the first one, and opens the copy. */
export function copyRoom(project: ProjectState, id: string): PlanEdit {
  const plan = planOf(project);
  const room = roomOf(plan, id);
  if (!room) return { project };
  const hall = plan.building && hallOf(plan.building);
  const bounds = hall && rectInside(room, hall) ? hall : undefined;
  const spot = placeCopy(roundRect(room), obstaclesFor(plan), bounds);
  if (!spot) {
    const message = bounds
      ? 'В здании нет свободного места такого размера — освободите место или увеличьте здание.'
      : 'Рядом нет места для копии.';
    return { project, message };
  }
  const { chambers, newId } = copyChamberTo(project.chambers, id, spot);
  return { project: { ...project, chambers, activeId: newId } };
}

// ---------------------------------------------------------------- the building

/** Length and width that can be typed, m. */
export const BUILDING_SIZE_RANGE: NumberRange = [1, 1000];

/** Changes other figures of the building; the rooms stay where they are. */
export function setBuilding(project: ProjectState, change: Partial<SiteBuilding>): PlanEdit {
  const { site } = project;
  if (!site?.building) return { project };
  const building = withColumns({ ...site.building, ...change });
  return {
    project: isEqualRecord(building, site.building) ? project : { ...project, site: { ...site, building } },
  };
}

/** The outline of the hall as the pointer drags it, its corner counted from where it was. */
export interface BuildingFrame {
  x0: number;
  y0: number;
  length: number;
  width: number;
}

/** A new outline of the building. The corner at the axes 1 and А stays the plan's origin: the rooms shift. */
export function commitBuildingFrame(project: ProjectState, frame: BuildingFrame): PlanEdit {
  const size = { length: roundMm(frame.length), width: roundMm(frame.width) };
  const { project: resized } = setBuilding(project, size);
  const [dx, dy] = [roundMm(-frame.x0), roundMm(-frame.y0)];
  if (dx === 0 && dy === 0) return { project: resized };
  return { project: { ...resized, chambers: moveAll(resized.chambers, dx, dy) } };
}

/** Makes the project a warehouse in the open. The building is kept in case the user switches back. */
export function startNewWarehouse(project: ProjectState): PlanEdit {
  const { site } = project;
  return { project: site?.kind === 'new' ? project : { ...project, site: { ...site, kind: 'new' } } };
}

/** Puts the rooms inside an existing building; a new one is as large as they need, in whole steps of its columns. */
export function startReconstruction(project: ProjectState): PlanEdit {
  const { site, chambers } = project;
  if (site?.kind === 'reconstruction' && site.building) return { project };
  const building: SiteBuilding = copyRecord(site?.building ?? DEFAULT_SITE_BUILDING);
  const started = { ...project, site: { kind: 'reconstruction', building } } satisfies ProjectState;
  if (site?.building) return { project: started };
  const inside = behindAxes(chambers);
  const { x, y } = roomsEnd(inside) ?? { x: 0, y: 0 };
  building.length = Math.max(building.length, roundUp(x, building.stepX));
  building.width = Math.max(building.width, roundUp(y, building.stepY));
  return { project: { ...started, chambers: inside } };
}
