// Things that stand in one place, or that are joined and should not be: rooms, their doors, the old building and the
// equipment.
import { planWarehouse } from '../../placement/units.ts';
import { machineRoomOf } from '../../placement/warehouse.ts';
import { partitionsOf } from '../../plan/wallOwnership.ts';
import type { ProjectState, WorkingChamber } from '../../records.ts';
import { inRoom, type Remark, remark } from '../../remark.ts';
import { decimalText } from '../../text/numbers.ts';
import { planOf } from '../planSpace.ts';
import { planFaults } from './planFaults.ts';

/** Rooms without a wall between them have one air: their temperatures differ by no more than this, K. */
const SAME_AIR_K = 3;

/** `rooms`: the working list of the project. */
export function placeChecks(
  project: Pick<ProjectState, 'chambers' | 'site'>,
  rooms: readonly WorkingChamber[],
): Remark[] {
  return [
    ...planFaults(planOf(project), project.chambers),
    ...partitionChecks(rooms),
    ...equipmentClashes(rooms),
  ];
}

/** Partitions that were left out between rooms that are not alike any more. */
function partitionChecks(rooms: readonly WorkingChamber[]): Remark[] {
  const byId = new Map(rooms.map((room) => [room.id, room]));
  return partitionsOf(rooms).flatMap(({ owner, other, off, sameHeight }) => {
    if (!off) return [];
    const [one, two] = [byId.get(owner)!, byId.get(other)!];
    const [a, b] = [one.input.room, two.input.room];
    const differences = [
      ...(sameHeight ? [] : [`высота ${decimalText(a.height)} и ${decimalText(b.height)} м`]),
      ...(Math.abs(a.tRoom - b.tRoom) > SAME_AIR_K
        ? [`температура ${decimalText(a.tRoom)} и ${decimalText(b.tRoom)} °C`]
        : []),
    ];
    if (differences.length === 0) return [];
    const text = `Перегородка с «${two.name}» убрана, а ${differences.join(', ')}: верните её.`;
    return inRoom(one.id, [remark('partitionLeftOut', text)]);
  });
}

/** Equipment that stands in the way; a machine room that is too small is named once for all its units. */
function equipmentClashes(rooms: readonly WorkingChamber[]): Remark[] {
  const all = planWarehouse(rooms).plans.flatMap(({ chamberId, remarks }) => inRoom(chamberId, remarks));
  const full = all.find(({ code }) => code === 'machineRoomFull');
  return [
    ...(full ? inRoom(machineRoomOf(rooms)!.id, [full]) : []),
    ...all.filter(({ code }) => code !== 'machineRoomFull'),
  ];
}
