// Air coolers, condensing units and the pipes between them for all rooms of the plan: what an engineer would
// sketch, and what he has put somewhere himself.
import { findModel } from '../coolers/coolerCatalog.ts';
import { memoByRef } from '../memo.ts';
import { keepEqual } from '../plainRecords.ts';
import { buildingColumns, buildingOf } from '../plan/building.ts';
import type { ChamberRect } from '../plan/places.ts';
import { type PlanRect, TINY, widened } from '../plan/rects.ts';
import type { AnyChamber, EquipmentInput, PlacedRoom, PlanPoint, WallAnchor } from '../records.ts';
import { type CoolerMount, coolerMount, type Equipment, equipmentOf } from '../refrigeration/equipment.ts';
import { LONG_ROUTE_M } from '../refrigeration/systemOptions.ts';
import { type Remark, remark } from '../remark.ts';
import { isCooled } from '../room/purpose.ts';
import { decimalText, roundTo } from '../text/numbers.ts';
import { coolerClashes } from './coolerClashes.ts';
import { type CoolerSpot, coolerSets, coolerSurroundings, throwOf } from './coolerSpots.ts';
import { machinePlan } from './machineRoom.ts';
import { placedRoom } from './placedRoom.ts';
import type { MachinePart, PlacedUnit, RoomToPlan } from './placedUnit.ts';
import { type PipeRoute, routeOf, separateRoutes, shortestRoute } from './routes.ts';
import { unitClashes } from './unitClashes.ts';
import {
  canStand,
  isClear,
  plainSpot,
  type UnitCandidate,
  type UnitSpot,
  unitCandidates,
  unitOffset,
} from './unitSpots.ts';
import { fromCorner, pointBeside, type WallRun, wallSeg } from './wallRuns.ts';
import { type OuterWall, steelOf, type Warehouse, warehouseOf } from './warehouse.ts';

export interface HungCooler extends CoolerSpot {
  /** Height of the ceiling, the roof or the truss that it hangs from. */
  hangsFrom: number;
}

/** The equipment of one room on the plan, in metres from the corner of the first room. */
export interface UnitPlan extends PipeRoute {
  chamberId: string;
  coolers: HungCooler[];
  outdoor: UnitSpot;
  /** The longest way that the coolers have to blow, m; from ceiling coolers to either side. */
  throwM: number;
  /** Whether the program placed the coolers, and the unit. */
  auto: { coolers: boolean; outdoor: boolean };
  /** Where something could not be placed well; faults are those that stand where something else stands already. */
  remarks: Remark[];
  /** What stands in the machine room; absent for a unit that stands elsewhere. */
  machine?: MachinePart;
}

export interface WarehousePlan {
  /** Every room, the first one of the project first. */
  places: readonly ChamberRect[];
  /** Every cooled room, in the order of the project. */
  plans: readonly UnitPlan[];
}

/** The plan of all rooms and units. Lists whose rooms are placed alike have one plan, whatever else is in them. */
export const planWarehouse = memoByRef((chambers: readonly AnyChamber[]): WarehousePlan => {
  const rooms = keepEqual(chambers.map(placedRoom), last.rooms);
  if (rooms !== last.rooms) last = { rooms, plan: planOf(rooms, last.plan) };
  return last.plan;
});

/** Few edits move the equipment, and what was drawn of a plan stays as long as the plan does. */
let last: { rooms: readonly PlacedRoom[]; plan: WarehousePlan } = {
  rooms: [],
  plan: { places: [], plans: [] },
};

/** Side of a new column on a plan, m: about that of most. */
const COLUMN_M = 0.25;

/** The columns on the plan: those of the old building, and those of the new steel that stand in rooms. */
export const columnsOnPlan = memoByRef((chambers: readonly PlacedRoom[]): readonly PlanRect[] => {
  const square = (x: number, y: number, side: number): PlanRect =>
    widened({ x, y, length: 0, width: 0 }, side / 2);
  const found = buildingOf(chambers, chambers[0]?.id ?? '');
  const old = found ? buildingColumns(found.b) : [];
  return [
    ...old.map(({ x, y }) => square(found!.ox + x, found!.oy + y, found!.b.columnMm / 1000)),
    ...steelOf(chambers).inRooms.map(({ x, y }) => square(x, y, COLUMN_M)),
  ];
});

function planOf(chambers: readonly PlacedRoom[], before: WarehousePlan): WarehousePlan {
  const warehouse = warehouseOf(chambers);
  const cooled = chambers
    .filter(({ input }) => isCooled(input))
    .map((chamber) => withoutLostPlace(chamber, warehouse));
  // What the engineer has placed stands first: the others keep clear of it.
  const isPlaced = ({ input }: PlacedRoom) => (input.equipment?.outdoorUnit ?? 'roof') !== 'roof';
  const inTurn = [...cooled.filter(isPlaced), ...cooled.filter((chamber) => !isPlaced(chamber))];
  const taken: PlanPoint[] = [];
  const plans = new Map<PlacedRoom, UnitPlan>();
  for (const chamber of inTurn) {
    const plan = planRoom(warehouse, chamber, taken);
    plans.set(chamber, plan);
    for (const spot of [plan.outdoor, plan.machine?.condenser]) {
      if (spot && spot.kind !== 'roof') taken.push(spot);
    }
  }
  separateRoutes([...plans.values()]);
  const places = keepEqual(warehouse.places, before.places);
  const ofRooms = keepEqual(
    cooled.map((chamber) => plans.get(chamber)!),
    before.plans,
  );
  return places === before.places && ofRooms === before.plans ? before : { places, plans: ofRooms };
}

/** The plan of one room, as if the units at the `taken` points were the only others. */
export function planUnits(
  chambers: readonly AnyChamber[],
  id: string,
  places?: readonly ChamberRect[],
  taken: readonly PlanPoint[] = [],
): UnitPlan {
  const warehouse = warehouseOf(chambers, places);
  const chamber = chambers.find((one) => one.id === id)!;
  return planRoom(warehouse, withoutLostPlace(chamber, warehouse), taken);
}

/** The room without its unit's place beside a wall where a room or a door is there by now: the unit gets a new one. */
function withoutLostPlace(chamber: PlacedRoom, { placeOf, built, doorways }: Warehouse): PlacedRoom {
  const { outdoorUnit, ...equipment } = chamber.input.equipment ?? {};
  const rect = placeOf.get(chamber.id);
  if (!rect || !outdoorUnit || outdoorUnit === 'roof' || 'x' in outdoorUnit) return chamber;
  const offset = unitOffset(equipment);
  const { run, x, y } = besideAnchor(outdoorUnit, rect, placeOf, offset);
  // Its place along the wall is stored to the hundredth.
  if (canStand({ x, y }, offset, { built, obstacles: doorways }, 0.005 * run.len)) return chamber;
  return { ...chamber, input: { ...chamber.input, equipment } };
}

/** Other places for the units of an object that stays as it is: its walls to the street, and the routes from there. */
export interface UnitTrials {
  walls: readonly OuterWall[];
  /** Length of the pipes to the farthest cooler of the room with its unit at that wall, m. */
  routeM: (chamber: AnyChamber, place: WallAnchor) => number;
}

export function unitTrials(chambers: readonly AnyChamber[]): UnitTrials {
  const warehouse = warehouseOf(chambers);
  return {
    walls: warehouse.outerWalls,
    routeM: ({ id, input }, outdoorUnit) => {
      const equipment: EquipmentInput = { ...input.equipment, unitPlace: 'outdoor', outdoorUnit };
      return planRoom(warehouse, { id, input: { ...input, equipment } }, []).routeM;
    },
  };
}

function planRoom(warehouse: Warehouse, { id, input }: PlacedRoom, taken: readonly PlanPoint[]): UnitPlan {
  const { length, width, height } = input.room;
  const rect = warehouse.placeOf.get(id) ?? { id, x: 0, y: 0, length, width, height };
  const equipment = equipmentOf(input.equipment);
  const mount = coolerMount(equipment);
  const request: RoomToPlan = { rect, equipment, mount, taken, warehouse };
  const innerRooms = warehouse.innerRooms.get(id) ?? [];
  const around = coolerSurroundings(input, rect, innerRooms, warehouse.trusses[id]);
  const sets = coolerSets(input, equipment, mount, around);
  const machineRoom = equipment.unitPlace === 'outdoor' ? undefined : warehouse.machineRoom;
  const placed = machineRoom ? machinePlan(request, machineRoom, sets) : outdoorPlan(request, sets);

  const { coolers, unit, isAuto, machine } = placed;
  const pipes = routeOf(placed, rect.height, warehouse.built);
  if (unit.kind === 'free') {
    // The pipe of a unit away from the walls also runs as far as others stand from theirs.
    pipes.routeM = roundTo(pipes.routeM + unitOffset(equipment), 0.1);
    pipes.pipeM = roundTo(pipes.pipeM + unitOffset(equipment), 0.1);
  }
  const throwM = throwOf(coolers, rect);
  const reachM = reachOf(equipment, mount);
  const longRoute = `Трасса ${decimalText(pipes.routeM)} м — длиннее 30 м: проверьте возврат масла и потери давления (маслоотделитель, увеличенный ресивер).`;
  return {
    chamberId: id,
    coolers: coolers.map((spot) => ({ ...spot, hangsFrom: around.hangingAt(spot) })),
    outdoor: plainSpot(unit),
    ...pipes,
    throwM,
    auto: { coolers: !equipment.coolers?.length, outdoor: isAuto },
    remarks: [
      ...placed.remarks,
      ...coolerClashes(coolers, equipment, around),
      ...(throwM > reachM + TINY ? [remark('throwTooLong', throwText(throwM, reachM, mount), 'info')] : []),
      ...(pipes.routeM > LONG_ROUTE_M ? [remark('pipesLong', longRoute, 'info')] : []),
    ],
    ...(machine && { machine }),
  };
}

/** A chosen model may reach farther than its type, where the engineer has set no limit. */
function reachOf({ throwM, cooler }: Equipment, mount: CoolerMount): number {
  return throwM ?? Math.max(mount.throwM, findModel(cooler?.catalogModel)?.throwM ?? 0);
}

function throwText(throwM: number, allowedM: number, { ceiling }: CoolerMount): string {
  const sides = ceiling ? ' в каждую сторону' : '';
  const advice = ceiling
    ? 'Добавьте ряд воздухоохладителей.'
    : 'Поставьте воздухоохладители встречно на противоположные стены или на длинную стену.';
  return `Продув ${decimalText(roundTo(throwM, 0.1))} м${sides} длиннее допустимых ${decimalText(allowedM)} м: часть камеры будет плохо обдуваться. ${advice}`;
}

/** The unit beside a wall, on the roof or where the engineer put it. */
function outdoorPlan(request: RoomToPlan, sets: readonly CoolerSpot[][]): PlacedUnit {
  const { rect, equipment } = request;
  const piped = shortestRoute(sets, rect.height, (target) => unitsFor(target, request));
  const { unit } = piped;
  const isAuto = equipment.outdoorUnit === undefined;
  if (unit.kind === 'roof') {
    const noWall = 'У склада нет наружных стен (по вкладке «Ограждения») — агрегат поставлен на кровлю.';
    const remarks = isAuto ? [remark('unitOnRoof', noWall, 'info')] : underRoof(unit, request.warehouse);
    return { ...piped, isAuto, remarks };
  }
  return { ...piped, isAuto, remarks: unitClashes('Агрегат', unit, isAuto, request) };
}

/** On a room in a hall or under the canopy a unit takes in the air that it has warmed. */
function underRoof(unit: PlanPoint, { building, covered }: Warehouse): Remark[] {
  const isInHall = building !== undefined && !isClear(unit, [building.hall]);
  if (!isInHall && isClear(unit, covered)) return [];
  const where = isInHall ? 'внутри здания' : 'под навесом';
  const text = `Агрегат на потолке камеры греет воздух ${where} — перетащите его наружу или выберите «авто».`;
  return [remark('unitOnRoof', text)];
}

function unitsFor(target: PlanPoint, { rect, equipment, taken, warehouse }: RoomToPlan): UnitCandidate[] {
  const { outdoorUnit } = equipment;
  const offset = unitOffset(equipment);
  const onRoof: UnitCandidate = { kind: 'roof', ...target };
  if (outdoorUnit === 'roof') return [onRoof];
  if (outdoorUnit === undefined) {
    const { outerWalls, building, built, obstacles } = warehouse;
    const spots = unitCandidates(outerWalls, building, target, offset, { taken, built, obstacles });
    return spots.length > 0 ? spots : [onRoof];
  }
  if ('x' in outdoorUnit) return [{ kind: 'free', ...fromCorner(rect, outdoorUnit) }];
  return [besideAnchor(outdoorUnit, rect, warehouse.placeOf, offset)];
}

function besideAnchor(
  anchor: WallAnchor,
  own: ChamberRect,
  placeOf: Warehouse['placeOf'],
  offset: number,
): UnitCandidate & { run: WallRun } {
  const { chamberId, wall, pos } = anchor;
  // The room whose wall it was may be gone.
  const run = wallSeg(placeOf.get(chamberId) ?? own, wall);
  return { kind: 'wall', wall, anchor, run, ...pointBeside(run, run.len * pos, offset) };
}
