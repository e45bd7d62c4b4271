// What is too high for the rafters of a frame: the frame knows its room, not what stands in it.
import type { WorkingChamber } from '../records.ts';
import { doorAlong } from '../room/doorSides.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { WALL_LETTERS } from '../room/surfaces.ts';
import { storageLayout } from '../storage/storage.ts';
import { num, roundTo } from '../text/numbers.ts';
import type { FrameDesign } from './frame.ts';
import { frameGeometry } from './frameGeometry.ts';
import { panelMm } from './surfacePanels.ts';

/** A thing under the rafters, across the ridge, with its height. */
interface Standing {
  name: string;
  from: number;
  to: number;
  height: number;
}

/** Boxes, goods and doors that reach into the rafters. `chambers`: all of the project. */
export function frameHeightWarnings(frame: FrameDesign, chambers: readonly WorkingChamber[]): string[] {
  const { freeAt } = frameGeometry(frame, roomOf(frame.chamberId, chambers));
  const tooHigh = new Map<string, number>();
  for (const { name, from, to, height } of thingsUnder(frame, chambers)) {
    const over = roundTo(height - freeAt(from, to), 0.01);
    if (over > (tooHigh.get(name) ?? 0)) tooHigh.set(name, over);
  }
  if (tooHigh.size === 0) return [];
  const names = [...tooHigh].map(([name, over]) => `${name} — на ${num(over, 2)} м`);
  return [`Выше низа ригелей каркаса: ${names.join(', ')}. Сделайте ниже или поднимите кровлю.`];
}

function thingsUnder(frame: FrameDesign, chambers: readonly WorkingChamber[]): Standing[] {
  const { input } = roomOf(frame.chamberId, chambers);
  const across = (x: number, y: number, length: number, width: number) =>
    frame.geo.axis === 'y' ? { from: y, to: y + width } : { from: x, to: x + length };
  const boxes = (input.innerRooms ?? []).map(({ id, name, x, y, length, width, height }) => ({
    name: `«${name}»`,
    ...across(x, y, length, width),
    height: height + panelMm(roomOf(id, chambers).input, 'ceiling') / 1000,
  }));
  const layout = storageLayout(input);
  const isStanding = layout && layout.kind !== 'hanging';
  const goods = (isStanding ? layout.blocks : []).map(({ x, y, l, w }) => ({
    name: 'товар',
    ...across(x, y, l, w),
    height: layout!.stackH,
  }));
  const gables = frame.frames.flatMap(({ kept, wall }) => (kept && wall ? [wall] : []));
  const doors = doorsOf(input).flatMap((door) => {
    const { wall = 'wallA', width, height } = door;
    if (!gables.includes(wall)) return [];
    const middle = doorAlong(input, door);
    const name = `дверь в стене ${WALL_LETTERS[wall]}`;
    return [{ name, from: middle - width / 2, to: middle + width / 2, height }];
  });
  return [...boxes, ...goods, ...doors];
}

function roomOf(id: string, chambers: readonly WorkingChamber[]): WorkingChamber {
  return chambers.find((chamber) => chamber.id === id)!;
}
