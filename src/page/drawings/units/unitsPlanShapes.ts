// The blocks of the plan of units as they lie in its picture, and the places of the texts beside them.
import { COOLER_INSET, type CoolerSpot } from '../../../core/placement/coolerSpots.ts';
import type { UnitSpot } from '../../../core/placement/unitSpots.ts';
import type { UnitPlan } from '../../../core/placement/units.ts';
import type { ChamberRect } from '../../../core/plan/places.ts';
import { type PlanRect, rightOf, topOf } from '../../../core/plan/rects.ts';
import type { Door, PlanPoint, WallId, WorkingChamber } from '../../../core/records.ts';
import { isOpening } from '../../../core/room/doorTypes.ts';
import { isAlongX, OUT, WALLS } from '../../../core/room/surfaces.ts';
import { clamp } from '../../../core/text/numbers.ts';
import { textWidth } from '../../kit/textWidth.ts';
import { boxAround, boxesOverlap, type ScreenBox } from '../boxes.ts';
import type { PlanScale, SymbolSizes, UnitsPlanPicture } from './unitsPlanPicture.ts';

/** Texts stand centred on these points. */
export interface LabelledBlock {
  box: ScreenBox;
  label: PlanPoint;
}

/** What "ВО12" takes on the screen, px. */
export const COOLER_NAME = { width: 26, height: 13 };

/** No arrow of blown air is drawn longer, m. */
const LONGEST_THROW_M = 30;

/** A box as the attributes of a rectangle. */
export function rectOf({ x, y, w, h }: ScreenBox) {
  return { x, y, width: w, height: h };
}

export function roomBox({ x, y, scale }: PlanScale, rect: PlanRect): ScreenBox {
  return { x: x(rect.x), y: y(topOf(rect)), w: rect.length * scale, h: rect.width * scale };
}

/** A column, never too small to be seen. */
export function columnBox(scale: PlanScale, column: PlanRect): ScreenBox {
  const { x, y, w, h } = roomBox(scale, column);
  const side = Math.max(3, w);
  return boxAround(x + w / 2, y + h / 2, side, side);
}

/** A cooler with its long side along its wall, and its name on the side of the room. */
export function coolerBlock(
  picture: UnitsPlanPicture,
  sizes: SymbolSizes,
  { wall, mount, ...at }: Pick<CoolerSpot, 'wall' | 'mount' | 'x' | 'y'>,
): LabelledBlock {
  const { coolerLength, coolerDepth, px } = sizes;
  const [x, y] = [picture.x(at.x), picture.y(at.y)];
  const alongX = isAlongX(wall);
  const box = alongX
    ? boxAround(x, y, coolerLength, coolerDepth)
    : boxAround(x, y, coolerDepth, coolerLength);
  const away = Math.max((mount === 'ceiling' ? 16 : 18) * px, coolerDepth / 2 + 14 * px);
  const beside = Math.max(13 * px, coolerDepth / 2 + 8 * px);
  // A ceiling cooler has room on both sides: its name stands right of it or above.
  const out = mount === 'ceiling' ? OUT[alongX ? 'wallB' : 'wallA'] : OUT[wall];
  return { box, label: { x: x - out.x * away, y: y + out.y * beside } };
}

/** Which names in a row can be read: each that covers none before it. */
export function readableNames(labels: readonly PlanPoint[], px: number): boolean[] {
  const shown: ScreenBox[] = [];
  return labels.map(({ x, y }) => {
    const box = boxAround(x, y, COOLER_NAME.width * px, COOLER_NAME.height * px);
    const isFree = !shown.some((other) => boxesOverlap(box, other));
    if (isFree) shown.push(box);
    return isFree;
  });
}

/**
 * The arrows of the air that a cooler blows: one at a wall as far as the throw reaches, which counts from the wall,
 * one under the ceiling to both sides.
 */
export function throwLines(
  picture: UnitsPlanPicture,
  { wall, mount, x, y }: CoolerSpot,
  throwM: number,
  room: PlanRect,
): [PlanPoint, PlanPoint][] {
  const from = { x: picture.x(x), y: picture.y(y) };
  const fromWall = mount === 'ceiling' ? 0 : COOLER_INSET;
  const reach = Math.max(0, Math.min(throwM, LONGEST_THROW_M) - fromWall) * picture.scale;
  const out = OUT[wall];
  // A cooler moved to another wall may blow farther than the room goes on there.
  const to = (side: number) => ({
    x: clamp(from.x + side * out.x * reach, picture.x(room.x), picture.x(rightOf(room))),
    y: clamp(from.y - side * out.y * reach, picture.y(topOf(room)), picture.y(room.y)),
  });
  return mount === 'ceiling'
    ? [
        [from, to(-1)],
        [from, to(1)],
      ]
    : [[from, to(-1)]];
}

export function unitBox(picture: PlanScale, { unit }: Pick<SymbolSizes, 'unit'>, at: PlanPoint): ScreenBox {
  return boxAround(picture.x(at.x), picture.y(at.y), unit, unit);
}

const UNIT_NAME = 'ККБ';

export interface UnitName extends PlanPoint {
  text: string;
  /** The unit is drawn too small to hold it. */
  isBeside: boolean;
}

/** The name of a condensing unit outside: in its square, else on the side away from its wall. */
export function unitName(box: ScreenBox, { anchor }: UnitSpot, px: number): UnitName {
  const [x, y] = [box.x + box.w / 2, box.y + box.h / 2];
  if (box.w >= (textWidth(UNIT_NAME, 9, 700) + 4) * px) return { text: UNIT_NAME, x, y, isBeside: false };
  const out = OUT[anchor?.wall ?? 'wallB'];
  const width = textWidth(UNIT_NAME, 11, 600) * px;
  return {
    text: UNIT_NAME,
    x: x + out.x * (box.w / 2 + width / 2 + 4 * px),
    y: y - out.y * (box.h / 2 + 9 * px),
    isBeside: true,
  };
}

/**
 * The sign of a condenser. On the roof it stands right above its unit: its sign looks out from behind, or nobody could
 * take hold of it.
 */
export function condenserBox(picture: PlanScale, sizes: Pick<SymbolSizes, 'unit'>, at: UnitSpot): ScreenBox {
  const box = unitBox(picture, sizes, at);
  const aside = at.kind === 'roof' ? 0.6 * sizes.unit : 0;
  return { ...box, x: box.x + aside, y: box.y - aside };
}

/** A door across its wall; its name stands outside, or inside where a unit is in the way. */
export function doorBlock(
  picture: UnitsPlanPicture,
  { doorDepth, px }: SymbolSizes,
  at: PlanPoint,
  wall: WallId,
  width: number,
  units: readonly ScreenBox[] = [],
): LabelledBlock {
  const [x, y] = [picture.x(at.x), picture.y(at.y)];
  const length = width * picture.scale;
  const box = isAlongX(wall) ? boxAround(x, y, length, doorDepth) : boxAround(x, y, doorDepth, length);
  const out = OUT[wall];
  const away = Math.max(14 * px, doorDepth / 2 + 9 * px);
  const labelOn = (side: number) => ({ x: x + side * out.x * away, y: y - side * out.y * away });
  const outside = labelOn(1);
  const isTaken = units.some((unit) => boxesOverlap(boxAround(outside.x, outside.y, 18 * px, 12 * px), unit));
  return { box, label: isTaken ? labelOn(-1) : outside };
}

export function doorName(door: Door, index: number): string {
  return `${isOpening(door) ? 'П' : 'Д'}${index + 1}`;
}

/**
 * What stands for a room on its unit and its condenser: the number in its name, else its place in the list, or the next
 * number that no other room has.
 */
export function chamberNumbers(
  chambers: readonly WorkingChamber[],
  plans: readonly UnitPlan[],
): Map<string, string> {
  const named = new Map(chambers.map(({ id, name }) => [id, numberInName(name)]));
  const taken = new Set(plans.map(({ chamberId }) => named.get(chamberId)));
  const freeFrom = (place: number) => {
    let number = place;
    while (taken.has(String(number))) number += 1;
    taken.add(String(number));
    return String(number);
  };
  return new Map(plans.map(({ chamberId }, i) => [chamberId, named.get(chamberId) ?? freeFrom(i + 1)]));
}

/** The number in a usual name: 7 for "Камера 7". */
export function numberInName(name: string): string | undefined {
  return /^Камера (\d+)$/.exec(name.trim())?.[1];
}

/**
 * The letters of the walls, inside the active room: near a corner, else at another place along the wall or before it.
 * A letter that would cover something everywhere, or read as that of another wall, is left out.
 */
export function wallMarks(
  picture: UnitsPlanPicture,
  rect: ChamberRect,
  blocks: readonly ScreenBox[],
  px: number,
): Map<WallId, PlanPoint> {
  const { x, y, w, h } = roomBox(picture, rect);
  const inset = 11 * px;
  const taken = [...blocks];
  const marks = new Map<WallId, PlanPoint>();
  for (const wall of WALLS) {
    const alongX = isAlongX(wall);
    const [length, depth] = alongX ? [w, h] : [h, w];
    const corner = Math.min(length / 2, Math.max((alongX ? 0.12 : 0.15) * length, 2 * inset));
    const places = [corner, length - corner, length / 2, length / 4, 0.75 * length];
    const rows = [1, 2, 3, 4, 5, 6]
      .map((row) => row * inset)
      .filter((row) => row <= Math.max(inset, depth / 3));
    const isFarSide = wall === 'wallB' || wall === 'wallC';
    const at = rows
      .flatMap((row) =>
        places
          .filter((place) => Math.min(place, length - place) >= row)
          .map((place) => {
            const inside = isFarSide ? depth - row : row;
            return alongX ? { x: x + place, y: y + inside } : { x: x + inside, y: y + place };
          }),
      )
      .find((point) => !taken.some((block) => boxesOverlap(letterBox(point, px), block)));
    if (!at) continue;
    marks.set(wall, at);
    taken.push(letterBox(at, px));
  }
  return marks;
}

function letterBox({ x, y }: PlanPoint, px: number): ScreenBox {
  return boxAround(x, y, 10 * px, 12 * px);
}
