// Kinds of rooms that can be added on the plan.
import type { PlanRect } from '../../../core/plan/rects.ts';
import type { RoomKind } from '../../../core/plan/roomOperations.ts';
import type { ObjectType } from '../../../core/project/objectTypes.ts';
import type { WorkingChamber } from '../../../core/records.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import { translate } from '../../kit/texts/translate.ts';

const ADD_KIND_TITLES: Readonly<Record<RoomKind, { long: string; short: string }>> = {
  chamber: { long: 'Камера', short: 'Камера' },
  existing: { long: 'Существующее помещение', short: 'Существующее' },
  corridor: { long: 'Коридор', short: 'Коридор' },
  machine: { long: 'Агрегатная', short: 'Агрегатная' },
};

/**
 * In metres, for a room that takes no size from the one in hand.
 */
const DEFAULT_ROOM_SIZE: Readonly<Record<RoomKind, RoomSize>> = {
  chamber: { length: 12, width: 6 },
  existing: { length: 12, width: 12 },
  corridor: { length: 20, width: 3 },
  machine: { length: 6, width: 4 },
};

export type RoomSize = Pick<PlanRect, 'length' | 'width'>;

/**
 * Only a chamber changes its title, and only in an object without cold; its long and short titles
 * are then the same.
 */
export function addKindTitle(kind: RoomKind, { noCold }: ObjectType): { long: string; short: string } {
  if (kind !== 'chamber' || !noCold) return ADD_KIND_TITLES[kind];
  const title = translate('objtype.room');
  return { long: title, short: title };
}

/** Size of the next room of a kind: a chamber is like the open one, but not like a corridor beside it. */
export function newRoomSize(
  kind: RoomKind,
  inHand: WorkingChamber | undefined,
  { noCold }: ObjectType,
  isTurned: boolean,
): RoomSize {
  // Without cold, every room in hand that is not an existing one serves as a model; otherwise it
  // has to be cooled. With no room in hand this is undefined, and the default size is taken.
  const isChamber = inHand && (noCold ? !inHand.input.existingRoom : isCooled(inHand.input));
  const { length, width } = kind === 'chamber' && isChamber ? inHand.input.room : DEFAULT_ROOM_SIZE[kind];
  // Turning swaps the sides whichever size was chosen: a corridor of 20 × 3 m becomes 3 × 20 m.
  return isTurned ? { length: width, width: length } : { length, width };
}
