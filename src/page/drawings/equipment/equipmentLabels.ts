// The texts of the equipment plan of a proposal, where they cover neither equipment nor each other.
import { buildingAxes } from '../../../core/plan/building.ts';
import type { PlanPoint } from '../../../core/records.ts';
import { boxAround, boxBetween, freeParts, type ScreenBox, sidesOf, widenedBox } from '../boxes.ts';
import { type LabelSpot, placeLabels } from '../labels/labels.ts';
import { type Caption, doorRequests, unitRequests } from './equipmentCaptions.ts';
import { type ChainZones, OUTWARDS, PLAN_SIDES, planEdge } from './equipmentChains.ts';
import type { EquipmentPicture } from './equipmentPicture.ts';
import { equipmentRoomNames, LINE_COST, type RoomNameSpot } from './equipmentRoomNames.ts';
import { type DoorSign, type RoomSigns, unitBoxes } from './equipmentSigns.ts';

export interface EquipmentLabels {
  /** Names of the rooms by id. */
  rooms: ReadonlyMap<string, RoomNameSpot>;
  /** Names beside the units, by the id of the room; where there is no place, the number stands on the unit. */
  units: ReadonlyMap<string, LabelSpot<Caption>>;
  doors: readonly LabelSpot<Caption>[];
}

export function equipmentLabels(
  picture: EquipmentPicture,
  signs: readonly RoomSigns[],
  doors: readonly DoorSign[],
  zones: ChainZones,
): EquipmentLabels {
  const inRoom = new Map(
    picture.rooms.map(({ chamber: { id } }) => [
      id,
      [
        ...doors.filter((door) => door.chamberId === id).map(doorway),
        ...signs.filter((sign) => sign.chamberId === id).flatMap(equipmentBoxes),
      ],
    ]),
  );
  const lines = [...[...inRoom.values()].flat(), ...linesOf(picture, signs, zones)];
  const equipment = signs
    .flatMap((room) => [...unitBoxes(room), ...room.coolers.map(({ box }) => box)])
    .map((box) => widenedBox(box, 1));
  const numbers = new Map(signs.map(({ chamberId, number }) => [chamberId, number]));
  const rooms = equipmentRoomNames(picture.rooms, { equipment, inRoom, lines, numbers });

  const captions = placeLabels(
    [...unitRequests(picture, signs, zones), ...doorRequests(picture, doors, zones)],
    [...equipment, ...[...rooms.values()].map(({ box }) => box)],
    lines,
    LINE_COST,
  );
  const units = signs.flatMap(({ chamberId }) => {
    const caption = captions.get(`u${chamberId}`);
    return caption ? [[chamberId, caption] as const] : [];
  });
  return {
    rooms,
    units: new Map(units),
    doors: doors.flatMap((_, i) => captions.get(`d${i}`) ?? []),
  };
}

/** The space before and behind a door. */
function doorway({ box }: DoorSign): ScreenBox {
  const side = Math.max(box.w, box.h) + 4;
  return boxAround(box.x + box.w / 2, box.y + box.h / 2, side, side);
}

function equipmentBoxes({ coolers, routes }: RoomSigns): ScreenBox[] {
  return [
    ...coolers.flatMap(({ box, arrows }) => [
      widenedBox(box, 3),
      ...arrows.map(([from, to]) => boxBetween(from, to, 5)),
    ]),
    ...routes.flatMap((path) => segments(path, 3)),
  ];
}

function segments(path: readonly PlanPoint[], margin: number): ScreenBox[] {
  return path.slice(1).map((point, i) => boxBetween(path[i]!, point, margin));
}

function linesOf(picture: EquipmentPicture, signs: readonly RoomSigns[], zones: ChainZones): ScreenBox[] {
  const { rooms, plan, walls } = picture;
  const edges = rooms.flatMap(({ box }) => sidesOf(box)).map((side) => widenedBox(side, 1.5));
  const extensions = PLAN_SIDES.flatMap((side) =>
    walls[side].flat().map((metres) => {
      const { x, y } = picture;
      const far = zones[side] + 60 * OUTWARDS[side];
      return side === 'below' || side === 'above'
        ? boxBetween({ x: x(metres), y: planEdge(plan, side) }, { x: x(metres), y: far }, 1.5)
        : boxBetween({ x: planEdge(plan, side), y: y(metres) }, { x: far, y: y(metres) }, 1.5);
    }),
  );
  const pipes = signs.flatMap(({ link, machine }) => [
    ...(link ? segments(link, 1.5) : []),
    ...segments(machine?.route ?? [], 2),
  ]);
  return [...edges, ...extensions, ...pipes, ...axisLines(picture), ...picture.columns];
}

/** The axes of the building, where they cross no room. */
function axisLines({ building, rooms, x, y }: EquipmentPicture): ScreenBox[] {
  if (!building) return [];
  const { b, ox, oy } = building;
  const axes = buildingAxes(b);
  const around = rooms.map(({ box }) => box);
  const free = (from: PlanPoint, to: PlanPoint) =>
    freeParts(from, to, around).map(([a, z]) => boxBetween(a, z, 1.5));
  const [left, right, top, bottom] = [x(ox), x(ox + b.length), y(oy + b.width), y(oy)];
  return [
    ...axes.xs.map(({ at }) => x(ox + at)).flatMap((at) => free({ x: at, y: top }, { x: at, y: bottom })),
    ...axes.ys.map(({ at }) => y(oy + at)).flatMap((at) => free({ x: left, y: at }, { x: right, y: at })),
  ];
}
