/*
 * Checks where blocks, names and wall letters of the plan of units come to lie, mostly by asking
 * whether boxes overlap. One warehouse of five rooms is planned once, and its picture and symbol
 * sizes are shared by the cases, which only read them. With `px` 1 a unit of that picture is a
 * screen pixel. The case with thirty rooms builds its own plan and picture, and the one on
 * readable names needs neither.
 */
import { expect, it } from 'vitest';
import { sampleRooms } from '../../../../tools/objects/sampleProjects.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import { workingChambers } from '../../../core/placement/coolerLoads.ts';
import { planWarehouse } from '../../../core/placement/units.ts';
import { syncLinks } from '../../../core/plan/links.ts';
import type { WorkingChamber } from '../../../core/records.ts';
import { textWidth } from '../../kit/textWidth.ts';
import { boxAround, boxesOverlap } from '../boxes.ts';
import { planNames, roomTempLabel } from './unitsPlanNames.ts';
import { planExtent, symbolSizes, unitsPlanPicture } from './unitsPlanPicture.ts';
import {
  chamberNumbers,
  condenserBox,
  coolerBlock,
  doorBlock,
  readableNames,
  roomBox,
  throwLines,
  unitBox,
  unitName,
  wallMarks,
} from './unitsPlanShapes.ts';

const existing = { existingRoom: true } as const;
/**
 * Only Камера 7 and Заморозка get a plan of their own; the other three are there for names,
 * temperatures and the extent of the picture.
 */
const rooms = syncLinks([
  room('Камера 7', [0, 0], [12, 6, 4]),
  room('Коридор', [0, 6], [12, 3, 4], { ...existing, tRoom: -0.4, noDoors: true }),
  room('Заморозка', [12, 0], [12, 6, 4], { tRoom: -18 }),
  room('Существующий цех', [24, 0], [6, 6, 4], existing),
  room('Агрегатная', [12, 6], [6, 6, 4], { ...existing, machineRoom: true }),
]) as unknown as WorkingChamber[];
const plan = planWarehouse(rooms);
const picture = unitsPlanPicture(planExtent(plan));
const sizes = symbolSizes(picture, 1);

it('calls rooms by the number in their name, else by their place among the cooled ones', () => {
  expect([...chamberNumbers(rooms, plan.plans).values()]).toEqual(['7', '2']);
  // Заморозка is second in the list and would be 2, but that number is now taken by a name, so
  // counting goes on to 3.
  const second = rooms.map((one) => (one.name === 'Камера 7' ? { ...one, name: 'Камера 2' } : one));
  expect([...chamberNumbers(second, plan.plans).values()]).toEqual(['2', '3']);
});

it('says of a room that it exists, unless its name or its use does', () => {
  // Of the three existing rooms only Коридор gets the note: Существующий цех says it in its name,
  // and Агрегатная is a machine room.
  const labels = ['2 °C', '−0,4 °C · существующее', '−18 °C', '2 °C', '2 °C'];
  expect(rooms.map(roomTempLabel)).toEqual(labels);
});

it('moves the name of a door inside where a unit stands before it', () => {
  const at = { x: 0, y: 3 };
  const outside = doorBlock(picture, sizes, at, 'wallA', 1).label;
  expect(outside.x).toBeLessThan(picture.x(0));
  // The name would stand at least 14 pixels outside the wall in a box of 18 × 12, which meets a
  // unit half a metre out.
  const unit = unitBox(picture, sizes, { x: -0.5, y: 3 });
  expect(doorBlock(picture, sizes, at, 'wallA', 1, [unit]).label.x).toBeGreaterThan(picture.x(0));
});

it('leaves a condenser on the roof a corner to take it by', () => {
  const unit = unitBox(picture, sizes, { x: 14, y: 8 });
  const condenser = condenserBox(picture, sizes, { kind: 'roof', x: 14, y: 8 });
  // The condenser is shifted right and up by 0.6 of a unit's side. Its upper right corner of 8 × 8
  // stays clear as long as that shift is more than 8, so a side of 16 passes with 9.6.
  const corner = { x: condenser.x + condenser.w - 8, y: condenser.y, w: 8, h: 8 };
  expect(boxesOverlap(corner, unit)).toBe(false);
});

it('keeps the letters of walls apart in a small room', () => {
  // 2.5 × 2.5 m, some 50 pixels wide.
  const marks = wallMarks(picture, { id: 'a', x: 0, y: 0, length: 2.5, width: 2.5, height: 3 }, [], 1);
  const boxes = [...marks.values()].map(({ x, y }) => boxAround(x, y, 10, 10));
  expect(boxes).toHaveLength(4);
  expect(boxes.filter((a) => boxes.some((b) => a !== b && boxesOverlap(a, b, -0.01)))).toEqual([]);
});

it('leaves out the letter of a wall that would stand at another one', () => {
  const rect = { id: 'a', x: 0, y: 0, length: 6, width: 5, height: 3 };
  const { x, y, w } = roomBox(picture, rect);
  const name = { x, y, w, h: 35 }; // along the upper wall
  // Rows deeper than a third of the room are not tried, so every place along the upper wall falls
  // under the name, and `wallD` gets no letter.
  expect([...wallMarks(picture, rect, [name], 1).keys()]).toEqual(['wallA', 'wallB', 'wallC']);
});

it('keeps the letters of walls off coolers that fill a wall', () => {
  const rect = { id: 'a', x: 0, y: 0, length: 20, width: 9, height: 5 };
  // Coolers are drawn at least 1.6 m long and stand 1.5 m apart, so they leave no gap along the
  // wall. The letter has to move to a row farther inside.
  const blocks = Array.from(
    { length: 6 },
    (_, i) => ({ wall: 'wallA', x: 0.5, y: 0.75 + 1.5 * i }) as const,
  ).map((cooler) => coolerBlock(picture, sizes, cooler).box);
  const { x, y } = wallMarks(picture, rect, blocks, 1).get('wallA')!;
  expect(blocks.filter((block) => boxesOverlap(boxAround(x, y, 10, 12), block))).toEqual([]);
});

it('blows as far as the opposite wall', () => {
  const cooler = { wall: 'wallA', pos: 0.5, x: 0.5, y: 3 } as const;
  const room = { x: 0, y: 0, length: 12, width: 6 };
  // The throw of 20 m would end beyond the room and is cut at its far wall.
  for (const throwM of [12, 20]) {
    expect(throwLines(picture, cooler, throwM, room)[0]![1].x).toBeCloseTo(picture.x(12), 9);
  }
  // Under the ceiling nothing is taken off the throw: from the middle, 6 m reach both walls. The
  // first arrow points away from the cooler's own wall, the second towards it.
  const [toA, toC] = throwLines(picture, { ...cooler, x: 6, mount: 'ceiling' }, 6, room);
  expect([toA![1].x, toC![1].x]).toEqual([expect.closeTo(picture.x(12), 9), expect.closeTo(picture.x(0), 9)]);
});

it('names a unit beside its square where that is too small', () => {
  const spot = { kind: 'wall', x: 6, y: -1, anchor: { chamberId: 'a', wall: 'wallB', pos: 0.5 } } as const;
  const square = (side: number) => unitName({ x: 0, y: 0, w: side, h: side }, spot, 1);
  expect(square(30)).toEqual({ text: 'ККБ', x: 15, y: 15, isBeside: false });
  // Below the square the name is centred half a side and 9 pixels from the middle: 8 + 8 + 9 = 25.
  expect(square(16)).toEqual({ text: 'ККБ', x: 8, y: 25, isBeside: true });
});

it('keeps the names of rooms clear of their coolers', () => {
  const { rooms: names } = planNames({
    chambers: rooms,
    plan,
    activeId: 'Камера 7',
    picture,
    sizes,
    hidden: [],
  });
  expect([...names.keys()]).toEqual(['Камера 7', 'Коридор', 'Заморозка', 'Существующий цех']);
  for (const { chamberId, coolers } of plan.plans) {
    const { x, y } = names.get(chamberId)!;
    const label = { x: x - 30, y: y - 16, w: 60, h: 32 };
    for (const cooler of coolers) {
      expect(boxesOverlap(label, coolerBlock(picture, sizes, cooler).box)).toBe(false);
    }
  }
});

it('lets no name cover another or coolers in hand where thirty rooms are shown small', () => {
  const warehouse = workingChambers(syncLinks(sampleRooms(30)), undefined);
  const units = planWarehouse(warehouse);
  const small = unitsPlanPicture(planExtent(units));
  const { rooms: names } = planNames({
    chambers: warehouse,
    plan: units,
    activeId: 'c1',
    picture: small,
    sizes: symbolSizes(small, 3),
    hidden: [],
  });
  const labels = [...names.values()].map(({ x, y, name, temperature }) => {
    // Text is measured in screen pixels, and at `px` 3 each takes three units; the heights of 96
    // and 48 are 32 and 16 pixels.
    const width = 3 * Math.max(textWidth(name, 13, 700), textWidth(temperature, 14, 600));
    return boxAround(x, y, width, temperature ? 96 : 48);
  });
  // Names may be left out for lack of space. Without this count an empty map would pass the check
  // for overlaps.
  expect(labels.length).toBeGreaterThan(15);
  const coolers = units.plans
    .find(({ chamberId }) => chamberId === 'c1')!
    .coolers.map((cooler) => coolerBlock(small, symbolSizes(small, 3), cooler).box);
  const others = [...labels, ...coolers];
  const covered = labels.filter((a) => others.some((b) => a !== b && boxesOverlap(a, b, -0.01)));
  expect(covered).toEqual([]);
});

it('names coolers only where each name can be read', () => {
  const inRow = (step: number) => Array.from({ length: 5 }, (_, i) => ({ x: i * step, y: 0 }));
  expect(readableNames(inRow(30), 1)).toEqual([true, true, true, true, true]);
  // A name is 26 wide, so the second covers the first and is dropped. It then blocks nothing, and
  // the third, 30 from the first, is shown.
  expect(readableNames(inRow(15), 1)).toEqual([true, false, true, false, true]);
  expect(readableNames(inRow(15), 0.5)).toEqual([true, true, true, true, true]); // seen from twice as near
});
