// A condensing unit in the machine room, and its remote condenser outside.
import type { ChamberRect } from '../plan/places.ts';
import { type PlanRect, pointInRoom } from '../plan/rects.ts';
import type { PlanPoint } from '../records.ts';
import { type Remark, remark } from '../remark.ts';
import { roundTo } from '../text/numbers.ts';
import type { CoolerSpot } from './coolerSpots.ts';
import type { MachinePart, PlacedUnit, RoomToPlan } from './placedUnit.ts';
import { pathBetween, RISE_OVER_ROOM_M, shortestRoute } from './routes.ts';
import { unitClashes } from './unitClashes.ts';
import {
  canStand,
  isClear,
  isFree,
  machineSpots,
  nearest,
  plainSpot,
  type UnitSpot,
  unitCandidates,
  unitOffset,
} from './unitSpots.ts';
import { center, fromCorner, pipeDistance } from './wallRuns.ts';
import type { OuterWall } from './warehouse.ts';

/** Length of the pipes down to a condenser beside the wall, m. */
const CONDENSER_DROP_M = 2;

export function machinePlan(
  request: RoomToPlan,
  room: ChamberRect,
  sets: readonly CoolerSpot[][],
): PlacedUnit {
  const { rect, equipment, taken, warehouse } = request;
  const { outdoorUnit, condenserSpot } = equipment;
  // The roof or a wall outside is no place in the machine room.
  const isInPlan = typeof outdoorUnit === 'object' && 'x' in outdoorUnit;
  const byHand = isInPlan ? fromCorner(rect, outdoorUnit) : undefined;
  const innerRooms = warehouse.innerRooms.get(room.id) ?? [];
  const free = byHand ? [] : machineSpots(room, taken, innerRooms);
  const spotFor = (target: PlanPoint) => byHand ?? nearest(free, target);
  const middle = { x: room.x + room.length / 2, y: room.y + room.width / 2 };
  const piped = shortestRoute(sets, rect.height, (target) => [
    { kind: 'machine', ...(spotFor(target) ?? middle) },
  ]);

  const ownWalls = warehouse.outerWalls.filter(({ chamberId }) => chamberId === room.id);
  const condenser: UnitSpot = condenserSpot
    ? { kind: 'free', ...fromCorner(rect, condenserSpot) }
    : condenserFor(piped.unit, room, ownWalls, request);

  const remarks: Remark[] = [];
  if (!spotFor(center(piped.coolers))) {
    remarks.push(
      remark(
        'machineRoomFull',
        'В агрегатной не хватает места для агрегатов всех камер — увеличьте её на плане «Помещения».',
      ),
    );
  }
  if (byHand && (!pointInRoom(byHand, room, 0) || !isClear(byHand, innerRooms))) {
    remarks.push(
      remark('unitOutsideMachineRoom', 'Агрегат поставлен вне агрегатной — перетащите его в агрегатную.'),
    );
  } else if (byHand && !isFree(byHand, taken)) {
    remarks.push(remark('unitAtUnit', 'Агрегат стоит на месте агрегата другой камеры — перетащите его.'));
  }
  if (condenserSpot) {
    const around = { taken: outsideOf(room, taken), warehouse };
    remarks.push(...unitClashes('Выносной конденсатор', condenser, false, around));
  }
  if (condenser.kind === 'roof') {
    const why =
      ownWalls.length > 0 ? 'У наружных стен агрегатной нет места' : 'У агрегатной нет наружной стены';
    const text = `${why} — выносной конденсатор поставлен на кровлю над ней.`;
    remarks.push(remark('unitOnRoof', text, 'info'));
  }
  return {
    ...piped,
    isAuto: !byHand && !condenserSpot,
    remarks,
    machine: { roomId: room.id, condenser, ...condenserLine(piped.unit, condenser, room) },
  };
}

/**
 * The place of a condenser: beside a wall of the machine room or of the old building, else on the roof above the unit.
 */
function condenserFor(
  { x, y }: PlanPoint,
  room: ChamberRect,
  walls: readonly OuterWall[],
  { equipment, taken, warehouse: { building, built, obstacles } }: RoomToPlan,
): UnitSpot {
  const unit = { x, y };
  const outside = outsideOf(room, taken);
  const around = { taken: outside, built, obstacles };
  const offset = unitOffset(equipment);
  const spots = unitCandidates(walls, building, unit, offset, around);
  const best = nearest(
    spots.filter((spot) => isFree(spot, outside) && canStand(spot, offset, around)),
    unit,
  );
  return best ? plainSpot(best) : { kind: 'roof', ...unit };
}

function outsideOf(room: PlanRect, points: readonly PlanPoint[]): PlanPoint[] {
  return points.filter((point) => !pointInRoom(point, room, 0));
}

function condenserLine(
  { x, y }: PlanPoint,
  condenser: UnitSpot,
  { height }: ChamberRect,
): Pick<MachinePart, 'route' | 'routeM'> {
  const unit = { x, y };
  const onRoof = condenser.kind === 'roof';
  const rise = onRoof ? height + RISE_OVER_ROOM_M : CONDENSER_DROP_M;
  return {
    route: onRoof ? [unit] : pathBetween(unit, condenser),
    routeM: roundTo(pipeDistance(unit, condenser) + rise, 0.1),
  };
}
