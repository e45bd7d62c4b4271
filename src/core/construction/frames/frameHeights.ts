// What is too high for the rafters of a frame: the frame knows its room, not what stands in it.
import { bodyOf, COOLER_TAKES_M } from '../../placement/coolerClashes.ts';
import { planWarehouse } from '../../placement/units.ts';
import { overlaps, type PlanRect } from '../../plan/rects.ts';
import type { WorkingChamber } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import { doorAlong } from '../../room/doorSides.ts';
import { doorsOf } from '../../room/doorTypes.ts';
import { WALL_LETTERS } from '../../room/surfaces.ts';
import { storageLayout } from '../../storage/storage.ts';
import { num, roundTo } from '../../text/numbers.ts';
import { panelMm } from '../panels/surfacePanels.ts';
import { TOUCH_M } from '../steel/bays.ts';
import type { FrameDesign } from './frame.ts';
import { frameGeometry } from './frameGeometry.ts';

/** A thing under the rafters with its height, and the height that is free over it. */
interface Standing {
  name: string;
  height: number;
  free: number;
}

/** Boxes, goods and doors that reach into the rafters, or into coolers under them. `chambers`: all of the project. */
export function frameHeightRemarks(frame: FrameDesign, chambers: readonly WorkingChamber[]): Remark[] {
  const tooHigh = new Map<string, number>();
  for (const { name, height, free } of thingsUnder(frame, chambers)) {
    const over = roundTo(height - free, 0.01);
    if (over > (tooHigh.get(name) ?? TOUCH_M)) tooHigh.set(name, over);
  }
  if (tooHigh.size === 0) return [];
  const names = [...tooHigh].map(([name, over]) => `${name} — на ${num(over, 2)} м`);
  const text = `Не помещается под ригелями каркаса и воздухоохладителями: ${names.join(', ')}. Сделайте ниже или поднимите кровлю.`;
  return [remark('underRafters', text)];
}

function thingsUnder(frame: FrameDesign, chambers: readonly WorkingChamber[]): Standing[] {
  const chamber = roomOf(frame.chamberId, chambers);
  const { input } = chamber;
  const { axis, freeAt } = frameGeometry(frame, chamber);
  const freeOver = ({ x, y, length, width }: PlanRect) =>
    axis === 'y' ? freeAt(y, y + width) : freeAt(x, x + length);
  const boxes = (input.innerRooms ?? []).map((box) => ({
    name: `«${box.name}»`,
    height: box.height + panelMm(roomOf(box.id, chambers).input, 'ceiling') / 1000,
    free: freeOver(box),
  }));
  const layout = storageLayout(input);
  const isStanding = layout && layout.kind !== 'hanging';
  const coolers = coolersOver(frame.chamberId, chambers);
  const goods = (isStanding ? layout.blocks : []).map(({ x, y, l, w }): Standing => {
    const block = { x, y, length: l, width: w };
    const underCoolers = coolers.filter(({ body }) => overlaps(block, body)).map(({ free }) => free);
    return { name: 'товар', height: layout!.stackH, free: Math.min(freeOver(block), ...underCoolers) };
  });
  const gables = frame.frames.flatMap(({ kept, wall }) => (kept && wall ? [wall] : []));
  const doors = doorsOf(input).flatMap((door): Standing[] => {
    const { wall = 'wallA', width, height } = door;
    if (!gables.includes(wall)) return [];
    const middle = doorAlong(input, door);
    const free = freeAt(middle - width / 2, middle + width / 2);
    return [{ name: `дверь в стене ${WALL_LETTERS[wall]}`, height, free }];
  });
  return [...boxes, ...goods, ...doors];
}

/** The coolers of a room in its own plan, with the height that is free under them. */
function coolersOver(id: string, chambers: readonly WorkingChamber[]): { body: PlanRect; free: number }[] {
  const { places, plans } = planWarehouse(chambers);
  const corner = places.find((place) => place.id === id)!;
  const coolers = plans.find(({ chamberId }) => chamberId === id)?.coolers ?? [];
  return coolers.map((cooler) => {
    const body = bodyOf(cooler);
    return {
      body: { ...body, x: body.x - corner.x, y: body.y - corner.y },
      free: cooler.hangsFrom - COOLER_TAKES_M[cooler.mount ?? 'wall'],
    };
  });
}

function roomOf(id: string, chambers: readonly WorkingChamber[]): WorkingChamber {
  return chambers.find((chamber) => chamber.id === id)!;
}
