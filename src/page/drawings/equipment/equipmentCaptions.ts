// The texts beside the units and the doors on the equipment plan of a proposal: where each may stand.
import type { PlanPoint } from '../../../core/records.ts';
import { clamp, int } from '../../../core/text/numbers.ts';
import type { ScreenBox } from '../boxes.ts';
import type { LabelRequest, LabelSpot } from '../labels/labels.ts';
import type { ChainZones } from './equipmentChains.ts';
import type { EquipmentPicture } from './equipmentPicture.ts';
import type { DoorSign, RoomSigns } from './equipmentSigns.ts';

/** A text on its baseline. */
export interface Caption extends PlanPoint {
  text: string;
  anchor: 'start' | 'middle' | 'end';
}

/** What a place costs where a chain of dimensions would have to step aside. */
const IN_CHAIN_ZONE = 25;

const UNIT_FONT = 9.5;

/** The names of the units outside, each beside, below or above its unit, nearer to it than to any other one. */
export function unitRequests(
  { rooms }: EquipmentPicture,
  signs: readonly RoomSigns[],
  zones: ChainZones,
): LabelRequest<Caption>[] {
  const boxes = signs.map(({ unit }) => unit.box);
  return signs
    .filter(({ machine }) => !machine)
    .map(({ chamberId, number, unit: { box, isOnRoof } }) => {
      const text = `Агрегат ${number}${isOnRoof ? ', на кровле' : ''}`;
      const others = boxes.filter((other) => other !== box);
      const isNearest = ({ box: label }: LabelSpot<Caption>) => {
        const middle = { x: label.x + label.w / 2, y: label.y + label.h / 2 };
        const own = distanceTo(box, middle);
        return others.every((other) => own + 0.5 < distanceTo(other, middle));
      };
      return {
        key: `u${chamberId}`,
        priority: 50,
        spots: unitCaptions(box, text).filter(isNearest).map(dearInZone(zones)),
        // A unit on the roof may have no place for its name but there.
        avoid: rooms.filter(({ chamber }) => !isOnRoof || chamber.id !== chamberId).map((room) => room.box),
        pad: 0.5,
      };
    });
}

function unitCaptions(unit: ScreenBox, text: string): LabelSpot<Caption>[] {
  const side = unit.w / 2;
  const [ux, uy] = [unit.x + side, unit.y + side];
  const width = text.length * UNIT_FONT * 0.58;
  const caption = (
    x: number,
    y: number,
    top: number,
    anchor: Caption['anchor'],
    cost: number,
  ): LabelSpot<Caption> => {
    const left = anchor === 'start' ? x : anchor === 'end' ? x - width : x - width / 2;
    return { box: { x: left, y: top, w: width, h: 9 }, data: { text, x, y, anchor }, cost };
  };
  return [4, 14].flatMap((gap) => {
    const away = side + gap;
    const more = gap === 4 ? 0 : 30;
    const below = { y: uy + away + 8, top: uy + away - 1 };
    const above = { y: uy - away - 1.5, top: uy - away + 1 - 9 };
    return [
      caption(ux + away, uy + 3.5, uy - 4.5, 'start', more),
      caption(ux - away, uy + 3.5, uy - 4.5, 'end', more + 3),
      caption(ux, below.y, below.top, 'middle', more + 6),
      caption(ux, above.y, above.top, 'middle', more + 8),
      caption(ux + away - 4, below.y, below.top, 'start', more + 12),
      caption(ux - away + 4, below.y, below.top, 'end', more + 13),
      caption(ux + away - 4, above.y, above.top, 'start', more + 14),
      caption(ux - away + 4, above.y, above.top, 'end', more + 15),
    ];
  });
}

function distanceTo({ x, y, w, h }: ScreenBox, p: PlanPoint): number {
  return Math.hypot(p.x - clamp(p.x, x, x + w), p.y - clamp(p.y, y, y + h));
}

/** The widths of the doors that lead out of the plan below and above. */
export function doorRequests(
  { plan, rooms, walls, x }: EquipmentPicture,
  doors: readonly DoorSign[],
  zones: ChainZones,
): LabelRequest<Caption>[] {
  const edges = { wallB: plan.y + plan.h, wallD: plan.y };
  return doors.flatMap(({ chamberId, wall, widthMm, box }, i) => {
    if (wall !== 'wallB' && wall !== 'wallD') return [];
    const edge = edges[wall];
    const middle = { x: box.x + box.w / 2, y: box.y + box.h / 2 };
    if (Math.abs(middle.y - edge) > 0.1) return [];
    const room = rooms.find(({ chamber }) => chamber.id === chamberId)!.box;
    const isBelow = wall === 'wallB';
    const spots = [`дверь ${int(widthMm)}`, int(widthMm)].flatMap((text, shorter) => {
      const width = text.length * 5;
      const spot = (y: number, cost: number): LabelSpot<Caption> => ({
        box: { x: middle.x - width / 2, y: y - 8, w: width, h: 10 },
        data: { text, x: middle.x, y, anchor: 'middle' },
        cost: 12 * shorter + cost,
      });
      const lines = walls[isBelow ? 'below' : 'above'].flat().map(x);
      const isCrossed = lines.some((line) => Math.abs(line - middle.x) < width / 2 + 2);
      return [
        ...(isCrossed ? [] : [spot(isBelow ? edge + 15 : edge - 8, 0)]),
        ...(width < room.w - 4 ? [spot(isBelow ? edge - 8 : edge + 15, 8)] : []),
      ];
    });
    return {
      key: `d${i}`,
      priority: 10,
      spots: spots.map(dearInZone(zones)),
      avoid: rooms.filter(({ chamber }) => chamber.id !== chamberId).map((other) => other.box),
    };
  });
}

function dearInZone({ below, above, left, right }: ChainZones) {
  return <Data>(spot: LabelSpot<Data>): LabelSpot<Data> => {
    const { x, y, w, h } = spot.box;
    const isInZone = y + h > below - 14 || y < above + 6 || x < left + 6 || x + w > right - 14;
    return isInZone ? { ...spot, cost: (spot.cost ?? 0) + IN_CHAIN_ZONE } : spot;
  };
}
