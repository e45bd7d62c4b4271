// Edits of whole rooms: renamed, added, placed and removed by name. A place that another room takes is refused.
import { textOf } from '../../plainRecords.ts';
import { setChamberName } from '../../plan/names.ts';
import { overlaps, type PlanRect, rectInside, rightOf } from '../../plan/rects.ts';
import { ROOM_SIZE_RANGE, type RoomKind } from '../../plan/roomOperations.ts';
import type { Chamber } from '../../records.ts';
import { SURFACE_LABELS, surfaceOf, WALLS } from '../../room/surfaces.ts';
import { fitsInside, hostFor, innerRoomsOf, planOf } from '../planSpace.ts';
import { editChamberInput } from './editInputs.ts';
import { type EditOp, type EditResult, type EditState, findChamber } from './editState.ts';
import { checkValue, fmtV, numFieldKind } from './fieldKinds.ts';
import { addRoomAt, addRoomBehind, commitRect } from './planEdits.ts';
import { withoutRoom } from './withoutRoom.ts';

const ROOM_KINDS: readonly RoomKind[] = ['chamber', 'existing', 'corridor', 'machine'];
const HEIGHT = numFieldKind(1, 40);

export const ROOM_EDITS: ReadonlyMap<string | undefined, (state: EditState, op: EditOp) => EditResult> =
  new Map([
    ['rename_chamber', renameRoom],
    ['add_room', addNewRoom],
    ['place_room', placeRoom],
    ['remove_chamber', removeRoom],
    ['add_chamber', addChamberBehind],
  ]);

function renameRoom(state: EditState, op: EditOp): EditResult {
  const { id, name } = findChamber(state, op.chamber);
  const wanted = textOf(op.value).trim();
  if (wanted === '') throw new Error('Пустое название камеры.');
  if (state.chambers.some((other) => other.id !== id && isNamed(other, wanted))) {
    throw new Error(`Камера «${wanted}» уже есть.`);
  }
  const chambers = setChamberName(state.chambers, id, wanted);
  const change = { chamber: name, field: 'Название камеры', from: name, to: byId(chambers, id).name };
  return { state: { ...state, chambers }, changes: [change], op };
}

function addNewRoom(state: EditState, op: EditOp): EditResult {
  const kind = ROOM_KINDS.find((one) => one === (op.kind ?? 'chamber'));
  if (!kind) throw new Error('kind: chamber, existing, corridor или machine.');
  const size = { length: sizeM(op.length, 'length'), width: sizeM(op.width, 'width') };
  const rects = state.chambers.map(rectOf);
  const rect = {
    // Without coordinates to the right of all rooms, level with the lowest.
    x: coordinate(op.x ?? Math.max(...rects.map(rightOf))),
    y: coordinate(op.y ?? Math.min(...rects.map(({ y }) => y))),
    ...size,
  };
  const host = hostFor(planOf(state), rect);
  const inTheWay = state.chambers.find((other) =>
    other.id === host?.id ? !fitsInside(rect, host) : overlapsPlain(rectOf(other), rect),
  );
  if (inTheWay) throw new Error(`${placeTaken(inTheWay)}. Выберите другие x, y.`);
  const height = op.height === undefined ? undefined : (checkValue(HEIGHT, op.height) as number);

  const { project: added } = addRoomAt(state, kind, rect, host?.id, freeId(state, op.id));
  const newId = added.activeId;
  let { chambers } = added;
  if (height !== undefined) {
    ({ chambers } = editChamberInput(added, newId, ({ room }) => {
      room.height = height;
    }));
  }
  if (textOf(op.name).trim() !== '') chambers = setChamberName(chambers, newId, textOf(op.name));
  const to = fmtRect(rect) + (height === undefined ? '' : `, высота ${fmtV(height)} м`);
  return {
    state: { ...added, chambers },
    changes: [{ chamber: byId(chambers, newId).name, field: 'Новое помещение', from: '—', to }],
    op: { ...op, id: newId },
  };
}

function placeRoom(state: EditState, op: EditOp): EditResult {
  const room = findChamber(state, op.chamber);
  const before = rectOf(room);
  const rect = {
    x: coordinate(op.x ?? before.x),
    y: coordinate(op.y ?? before.y),
    length: op.length === undefined ? before.length : sizeM(op.length, 'length'),
    width: op.width === undefined ? before.width : sizeM(op.width, 'width'),
  };
  const own = [room.id, ...innerRoomsOf(planOf(state), room.id).map(({ id }) => id)];
  const inTheWay = state.chambers.find(
    (other) => !own.includes(other.id) && overlapsPlain(rectOf(other), rect),
  );
  if (inTheWay) throw new Error(`${placeTaken(inTheWay)}.`);
  // Rooms behind its walls follow a wall that moves by a new size, and stay when the whole room is moved.
  const isResized = op.length !== undefined || op.width !== undefined;
  const { project: placed, message } = commitRect(state, room.id, rect, isResized);
  if (message) throw new Error(message);
  const change = {
    chamber: room.name,
    field: 'Место и размеры на плане',
    from: fmtRect(before),
    to: fmtRect(rectOf(byId(placed.chambers, room.id))),
  };
  return { state: { ...placed, activeId: state.activeId }, changes: [change], op };
}

function removeRoom(state: EditState, op: EditOp): EditResult {
  const room = findChamber(state, op.chamber);
  if (state.chambers.length < 2) {
    throw new Error('Последнее помещение не удаляется: измените его размеры и назначение.');
  }
  const change = { chamber: room.name, field: 'Помещение', from: fmtRect(rectOf(room)), to: 'удалено' };
  return { state: withoutRoom(state, room.id), changes: [change], op };
}

function addChamberBehind(state: EditState, op: EditOp): EditResult {
  const base = findChamber(state, op.chamber);
  const wall = WALLS.find((one) => one === op.wall);
  if (!wall) throw new Error('wall: wallA, wallB, wallC или wallD.');
  const label = SURFACE_LABELS[wall];
  if (surfaceOf(base.input, wall)?.adjacentChamberId) {
    throw new Error(`За стеной ${label} камеры «${base.name}» уже есть камера.`);
  }
  const name = textOf(op.name).trim();
  const added = addRoomBehind(state, base.id, wall, name || undefined, freeId(state, op.id));
  const newId = added.activeId;
  // Two chambers of one name would be renumbered when the project is next opened.
  const isTaken = state.chambers.some((other) => isNamed(other, name));
  const chambers = isTaken ? setChamberName(added.chambers, newId, name) : added.chambers;
  return {
    state: { ...added, chambers },
    changes: [
      {
        chamber: byId(chambers, newId).name,
        field: 'Новая камера',
        from: '—',
        to: `за стеной ${label} камеры «${base.name}» (копия её конструкции)`,
      },
    ],
    op: { ...op, id: newId },
  };
}

/** The id asked for, unless a room has it already: then the new room gets one of its own. */
function freeId({ chambers }: EditState, id: string | undefined): string | undefined {
  return id && !chambers.some((chamber) => chamber.id === id) ? id : undefined;
}

function byId(chambers: readonly Chamber[], id: string): Chamber {
  return chambers.find((chamber) => chamber.id === id)!;
}

function isNamed(chamber: Chamber, name: string): boolean {
  return chamber.name.toLowerCase() === name.toLowerCase();
}

function rectOf({ at, input }: Chamber): PlanRect {
  return { x: at?.x ?? 0, y: at?.y ?? 0, length: input.room.length, width: input.room.width };
}

function fmtRect({ x, y, length, width }: PlanRect): string {
  return `${fmtV(length)} × ${fmtV(width)} м в точке (${fmtV(x)}; ${fmtV(y)})`;
}

/** Whether two rooms overlap without one standing inside the other, as an office may stand in a workshop. */
function overlapsPlain(a: PlanRect, b: PlanRect): boolean {
  return overlaps(a, b) && !rectInside(a, b) && !rectInside(b, a);
}

function placeTaken(room: Chamber): string {
  return `Место занято помещением «${room.name}» (${fmtRect(rectOf(room))})`;
}

function sizeM(value: unknown, name: string): number {
  const [shortest, longest] = ROOM_SIZE_RANGE;
  if (typeof value === 'number' && value >= shortest && value <= longest) return value;
  throw new Error(`${name}: от 0,5 до 300 м.`);
}

function coordinate(value: unknown): number {
  if (typeof value === 'number' && Number.isFinite(value)) return value;
  throw new Error('x и y — числа, м.');
}
