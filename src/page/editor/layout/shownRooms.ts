// The rooms of the plan as the picture shows them: where, in which order, how, and with which common walls.
import { memoByRef } from '../../../core/memo.ts';
import { type PlanRect, type Segment, sharedWallSegment } from '../../../core/plan/rects.ts';
import type { PlanRoom, ProjectPlan } from '../../../core/project/planSpace.ts';
import type { ChamberInput, WorkingChamber } from '../../../core/records.ts';
import { doorsOf } from '../../../core/room/doorTypes.ts';
import type { ScreenBox } from '../../drawings/boxes.ts';
import type { PlanGesture } from './gestures.ts';
import { boxOf, type Projection } from './projection.ts';

/** A room where it is shown: the one being dragged away from its place on the plan. */
export interface ShownRoom {
  room: PlanRoom;
  input: ChamberInput;
  r: PlanRect;
  box: ScreenBox;
}

export interface RoomsToShow {
  plan: ProjectPlan;
  /** Rooms as they are shown, in the order of the plan. */
  rooms: readonly WorkingChamber[];
  projection: Projection;
  /** The open room. */
  selected?: string | undefined;
  gesture?: PlanGesture | undefined;
}

/** The rooms from the lowest up: rooms inside others over them, what is being dragged over all. */
export function shownRooms({ plan, rooms, projection, gesture, selected }: RoomsToShow): ShownRoom[] {
  const placeOf = (room: PlanRoom): PlanRect => {
    if (gesture?.kind !== 'move' && gesture?.kind !== 'resize') return room;
    if (gesture.id === room.id) return gesture.r;
    if (gesture.kind === 'resize' || gesture.id !== room.host) return room;
    const { r, r0 } = gesture;
    return { ...room, x: room.x + r.x - r0.x, y: room.y + r.y - r0.y };
  };
  const level = ({ room }: ShownRoom) => (room.host ? 2 : 0) + (room.id === selected ? 1 : 0);
  return plan.rooms
    .flatMap((room, i): ShownRoom[] => {
      const input = rooms[i]?.input;
      const r = placeOf(room);
      return input ? [{ room, input, r, box: boxOf(projection, r) }] : [];
    })
    .sort((a, b) => level(a) - level(b));
}

type RoomLook = 'machine' | 'corridor' | 'existing' | 'frozen' | 'cold' | 'warm';

export function roomLook(input: ChamberInput): RoomLook {
  if (input.machineRoom) return 'machine';
  if (input.existingRoom) return doorsOf(input).length > 0 ? 'existing' : 'corridor';
  const { tRoom } = input.room;
  if (tRoom <= -5) return 'frozen';
  return tRoom < 8 ? 'cold' : 'warm';
}

/** The walls that rooms share. */
export const contactsOnce = memoByRef(({ rooms }: ProjectPlan) =>
  rooms.flatMap((a, i) => rooms.slice(i + 1).flatMap((b) => sharedWallSegment(a, b) ?? [])),
);

/** The walls that one room shares with others while it is dragged. */
export function contactsAt(shown: readonly ShownRoom[], id: string): Segment[] {
  const one = shown.find(({ room }) => room.id === id);
  if (!one) return [];
  return shown.flatMap(({ room, r }) => (room.id === id ? [] : (sharedWallSegment(one.r, r) ?? [])));
}
