// Where the names of the rooms stand on the plan of units: near the middle, clear of the equipment.
import { memoByContent } from '../../../core/memo.ts';
import { machineRoomOf } from '../../../core/placement/warehouse.ts';
import type { PlanPoint, WorkingChamber } from '../../../core/records.ts';
import { clamp } from '../../../core/text/numbers.ts';
import { fitName, fitText, textWidth } from '../../kit/textWidth.ts';
import { boxAround, boxesOverlap, boxInside, coveredArea, type ScreenBox } from '../boxes.ts';
import { firstFreeOption, type LabelRequest, type LabelSpot, placeLabels } from '../labels/labels.ts';
import { spotFractions } from '../labels/roomLabels.ts';
import { temperatureLabel } from '../labels/temperatureLabel.ts';
import { coolersInHand, type DrawnPlan, drawnThings, ifShown } from './unitsPlanObstacles.ts';
import { unitSpots } from './unitsPlanPicture.ts';
import { numberInName, roomBox, unitBox } from './unitsPlanShapes.ts';

/** The name of a room with its temperature under it, around the point. */
export interface RoomName extends PlanPoint {
  name: string;
  /** The line under the name; empty where there is only room for the name. */
  temperature: string;
  /** The name is read upwards. */
  turned: boolean;
}

type Spot = LabelSpot<RoomName> & { cost: number };

const LABEL_HEIGHT = 32;
const LINE_HEIGHT = 16;
const LEAST_WIDTH_TO_TURN = 36;

/** What a room calls itself under its name; the machine room is always there already. */
export function roomTempLabel({ name, input }: WorkingChamber): string {
  return temperatureLabel(name, input.room.tRoom, input.existingRoom === true && !input.machineRoom);
}

function temperatureOf({ input }: WorkingChamber): string {
  return temperatureLabel('', input.room.tRoom, false);
}

export interface PlanNames {
  /** Names of the rooms by their ids. */
  rooms: Map<string, RoomName>;
  /** The machine room has a name of its own. Absent where it would hide what is more than it. */
  machineRoom?: MachineRoomName | undefined;
  /** What is drawn in the rooms and had better not be written over. */
  obstacles: readonly ScreenBox[];
}

/**
 * A name gives way, shorter or not at all, before it covers another one or the coolers of the active room: these can
 * be dragged, and that room is named above the plan. What is `hidden`, a layer of the picture, stands in no way.
 */
export function planNames(drawn: DrawnPlan): PlanNames {
  const { chambers, plan, activeId, picture, sizes } = drawn;
  const obstacles = drawnThings(drawn);
  const rooms = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  const boxes = plan.places.map((rect) => ({ id: rect.id, box: roomBox(picture, rect) }));
  const machineRoomId = machineRoomOf(chambers)?.id;
  const named = boxes.filter(({ id }) => id !== machineRoomId);
  const requests = named.map(({ id, box }): LabelRequest<RoomName> => {
    // A room around others leaves them their floor.
    const inner = boxes.filter((other) => other.id !== id && boxInside(other.box, box));
    const inTheWay = [...obstacles, ...inner.map((other) => other.box)].filter((other) =>
      boxesOverlap(box, other),
    );
    return {
      key: id,
      priority: id === activeId ? 2 : 1,
      spots: spotsFor(box, rooms.get(id)!, inTheWay, sizes.px),
      pad: 0,
      force: true,
    };
  });
  const machineRoom = machineRoomName(drawn);
  const placed = placeLabels(requests, machineRoom ? [machineRoom.box] : []);
  const coolers = coolersInHand(drawn);
  const labels = [...placed.values(), ...(machineRoom ? [machineRoom] : [])].map(({ box }) => box);
  const isCovering = (label: ScreenBox) =>
    [...labels, ...coolers].some((other) => other !== label && boxesOverlap(other, label));
  // Where names cover each other, none may reach into the next room any more.
  const areCrowded = labels.some(isCovering);
  const crowded = named.filter(({ id, box }) => {
    const label = placed.get(id)!.box;
    return isCovering(label) || (areCrowded && id !== activeId && !boxInside(label, box));
  });
  for (const { id } of crowded) placed.delete(id);
  const kept = [...placed.values()].map(({ box }) => box);
  const short = firstFreeOption(
    crowded.map(({ id, box }) => ({
      key: id,
      priority: id === activeId ? 2 : 1,
      options: shortNames(box, rooms.get(id)!, sizes.px),
      inside: box,
      pad: 0,
    })),
    [...kept, ...coolers],
  );
  const others = [...kept, ...[...short.values()].map(({ box }) => box), ...coolers];
  return {
    rooms: new Map([...placed, ...short].map(([id, { data }]) => [id, data])),
    machineRoom: others.some((other) => machineRoom && boxesOverlap(other, machineRoom.box))
      ? undefined
      : machineRoom,
    obstacles,
  };
}

interface MachineRoomName extends PlanPoint {
  text: string;
  box: ScreenBox;
}

/** The name of the machine room: under its upper edge, or where it covers less of the units, also outside. */
function machineRoomName(drawn: DrawnPlan): MachineRoomName | undefined {
  const { chambers, plan, picture, sizes } = drawn;
  const machineRoom = machineRoomOf(chambers);
  const rect = plan.places.find(({ id }) => id === machineRoom?.id);
  if (!machineRoom || !rect) return;
  const { px } = sizes;
  const room = roomBox(picture, rect);
  const usable = Math.max(room.w / px, textWidth('Агрегатная', 14, 600));
  const text = fitText(machineRoom.name, usable, 14, 600) ?? machineRoom.name;
  const [top, middle, bottom] = [room.y, room.x + room.w / 2, room.y + room.h];
  const units = ifShown(drawn, 'units', plan.plans.flatMap(unitSpots)).map((at) =>
    unitBox(picture, sizes, at),
  );
  const [best] = [top + 12 * px, bottom - 12 * px, top - 12 * px, bottom + 12 * px]
    .flatMap((y) => [middle, middle + room.w / 2, middle - room.w / 2].map((x) => ({ x, y })))
    .map(({ x, y }) => {
      const box = boxAround(x, y, textWidth(text, 14, 600) * px, LINE_HEIGHT * px);
      return { text, x, y, box, covered: coveredArea(box, units) };
    })
    .sort((a, b) => a.covered - b.covered);
  return best;
}

/** Shares of a room's length and width where a short name may stand: the middle first. */
const SHORT_PLACES = [
  [0.5, 0.5],
  [0.5, 0.25],
  [0.5, 0.75],
  [0.25, 0.5],
  [0.75, 0.5],
] as const;

/** Names for a small room, the longest first: whole, its number or the start of it, at last the temperature alone. */
function shortNames(room: ScreenBox, chamber: WorkingChamber, px: number): LabelSpot<RoomName>[] {
  const name = numberInName(chamber.name) ?? fitName(chamber.name, room.w / px - 4, 13, 700);
  const temperature = temperatureOf(chamber);
  const degrees = temperature.replace(' °C', '°');
  const spots = (first: string, second: string) => {
    const [w, h] = [labelWidth(first, second) * px, (second ? LABEL_HEIGHT : LINE_HEIGHT) * px];
    return SHORT_PLACES.map(([across, down]) => {
      const x = clamp(room.x + across * room.w, room.x + w / 2, room.x + room.w - w / 2);
      const y = clamp(room.y + down * room.h, room.y + h / 2, room.y + room.h - h / 2);
      return { box: boxAround(x, y, w, h), data: { x, y, name: first, temperature: second, turned: false } };
    });
  };
  const named = name ? [...spots(name, temperature), ...spots(name, degrees), ...spots(name, '')] : [];
  return [...spots(chamber.name, temperature), ...named, ...spots(degrees, '')];
}

/** Number of the best places that are tried for each room. */
const TRIED = 200;

function spotsFor(
  box: ScreenBox,
  chamber: WorkingChamber,
  obstacles: readonly ScreenBox[],
  px: number,
): Spot[] {
  const full = roomTempLabel(chamber);
  const hasRoom = box.h >= LABEL_HEIGHT * px && box.w >= textWidth(full, 14, 600) * px;
  const temperature = hasRoom ? full : temperatureOf(chamber);
  return bestSpots(chamber, box, temperature, px, obstacles, textWidth(chamber.name, 13, 700));
}

/** The best places for a room's name. A keystroke changes few rooms: the places found for the others serve again. */
const bestSpots = memoByContent(
  (
    { name }: WorkingChamber,
    box: ScreenBox,
    temperature: string,
    px: number,
    obstacles: readonly ScreenBox[],
    _nameWidth: number, // another one once the font is there
  ): Spot[] =>
    spotsIn(box, name, temperature, px)
      .map((spot) => ({ ...spot, cost: spot.cost + coveredArea(spot.box, obstacles) }))
      .sort((a, b) => a.cost - b.cost)
      .slice(0, TRIED),
);

/** Places for a name in a room, the middle first: of equally good places the first one counts. */
function spotsIn(room: ScreenBox, fullName: string, temperature: string, px: number): Spot[] {
  const step = Math.max(5 * px, Math.sqrt((room.w * room.h) / 700));
  const across = spotFractions(room.w, step);
  const down = spotFractions(room.h, step);
  const middle = { x: room.x + room.w / 2, y: room.y + room.h / 2 };

  const along = (length: number, turned: boolean): Spot[] => {
    const name = fitName(fullName, usableWidth(length, px), 13, 700) ?? fullName;
    const width = labelWidth(name, temperature) * px;
    const [w, h] = turned ? [LABEL_HEIGHT * px, width] : [width, LABEL_HEIGHT * px];
    const extra = (turned ? 35 : 0) + (name === fullName ? 0 : 60) + (width > length - 4 * px ? 200 : 0);
    return down.flatMap((fy) =>
      across.map((fx) => {
        const x = inside(room.x, room.w, w, fx, px);
        const y = inside(room.y, room.h, h, fy, px);
        const away = Math.hypot(x - middle.x, y - middle.y);
        return {
          box: boxAround(x, y, w, h),
          data: { x, y, name, temperature, turned },
          cost: 0.5 * away + extra,
        };
      }),
    );
  };
  const canTurn = room.h > 1.4 * room.w && room.w >= LEAST_WIDTH_TO_TURN * px;
  return [...along(room.w, false), ...(canTurn ? along(room.h, true) : [])];
}

/** A numbered room keeps its number: figures are as wide as a 0. */
function usableWidth(length: number, px: number): number {
  return Math.max(length / px - 8, textWidth('Камера 00', 13, 700));
}

/** What the name of a room covers. */
export function nameBox({ x, y, name, temperature, turned }: RoomName, px: number): ScreenBox {
  const [w, h] = [labelWidth(name, temperature) * px, (temperature ? LABEL_HEIGHT : LINE_HEIGHT) * px];
  return turned ? boxAround(x, y, h, w) : boxAround(x, y, w, h);
}

function labelWidth(name: string, temperature: string): number {
  return Math.max(textWidth(name, 13, 700), textWidth(temperature, 14, 600));
}

/** The middle of a box of this size at a share of the room's length, kept clear of the walls. */
function inside(from: number, length: number, size: number, share: number, px: number): number {
  return clamp(from + share * length, from + size / 2 + 2 * px, from + length - size / 2 - 2 * px);
}
