import { renderToStaticMarkup } from 'react-dom/server';
import { expect, it } from 'vitest';
import { ordinaryObject } from '../../../../tools/objects/ordinaryObjects.ts';
import { randomFrom, randomPlan } from '../../../../tools/objects/randomPlans.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import { workingChambers } from '../../../core/placement/coolerLoads.ts';
import { syncLinks } from '../../../core/plan/links.ts';
import type { Chamber, PlanPoint } from '../../../core/records.ts';
import { DEFAULT_EQUIPMENT } from '../../../core/refrigeration/equipment.ts';
import { boxBetween, boxesOverlap, boxInside, widenedBox } from '../boxes.ts';
import { EquipmentPlan } from './EquipmentPlan.tsx';
import { EquipmentPlanLegend } from './EquipmentPlanLegend.tsx';
import { equipmentDrawing } from './equipmentDrawing.ts';
import { unitBoxes } from './equipmentSigns.ts';

const chamber7 = (outdoorUnit: 'roof' | PlanPoint) =>
  room('Камера 7', [0, 0], [12, 6, 4], {
    equipment: { ...DEFAULT_EQUIPMENT, coolers: [{ wall: 'wallB', pos: 0.25 }], outdoorUnit },
  });
const working = (chambers: Chamber[]) => workingChambers(syncLinks(chambers), undefined);
const drawing = (chambers: Chamber[], isTurned = false) =>
  equipmentDrawing(working(chambers), 600, isTurned)!;

it('explains numbers that no name says, and only signs that are drawn', () => {
  const legend = (...chambers: Chamber[]) =>
    renderToStaticMarkup(<EquipmentPlanLegend chambers={working(chambers)} maxH={600} />);
  const named = { ...chamber7('roof'), id: 'Склад', name: 'Склад', place: { x: 20, y: 0 } };
  expect(legend(chamber7('roof'), named)).toMatch(/на кровле.*Номера\sкамер:\s2\s—\sСклад</);
  expect(legend(chamber7({ x: 14, y: 3 }))).not.toMatch(/на кровле|Номера\sкамер|конденсатор|колонна/);
});

it('draws a room with its unit to scale', () => {
  const { picture, signs, labels, chains } = drawing([chamber7({ x: 14, y: 3 })]);
  // 760 less the margins of 34 and 12, over 12 m and the 2.8 m up to the far side of the unit.
  expect(picture.scale).toBeCloseTo(714 / 14.8, 9);
  expect(picture.rooms[0]!.box).toEqual({
    x: 34,
    y: 16,
    w: expect.closeTo(578.92, 2),
    h: expect.closeTo(289.46, 2),
  });
  expect(signs[0]!.unit.box).toEqual({
    x: expect.closeTo(696.41, 2),
    y: expect.closeTo(147.73, 2),
    w: 26,
    h: 26,
  });
  const { lines, sub } = labels.rooms.get('Камера 7')!.data;
  expect([...lines, sub, labels.units.get('Камера 7')!.data.text]).toEqual([
    'Камера 7',
    '+2 °C · 288 м³',
    'Агрегат 7',
  ]);
  expect(chains.map(({ figures }) => figures.map(({ text }) => text.replace(/\s/, ' ')))).toEqual([
    ['12 000'],
    ['6 000'],
  ]);
});

it.each([
  { place: { x: 17, y: 3 }, caption: 'Агрегат 7', linked: true },
  { place: { x: 19, y: 3 }, caption: 'Агрегат 7', linked: false },
  { place: 'roof', caption: 'Агрегат 7, на кровле', linked: false },
] as const)('shows a unit at $place', ({ place, caption, linked }) => {
  const { signs, labels } = drawing([chamber7(place)]);
  expect(labels.units.get('Камера 7')!.data.text).toBe(caption);
  expect('link' in signs[0]!).toBe(linked);
});

it('keeps equipment in its room when the list begins with an old one', () => {
  const corridor = room('Коридор', [-5, -4], [30, 4, 4], { existingRoom: true });
  const { picture, signs } = drawing([corridor, chamber7({ x: 14, y: 3 })]);
  const { box } = picture.rooms.find(({ chamber }) => chamber.name === 'Камера 7')!;
  expect(boxInside(signs[0]!.coolers[0]!.box, box)).toBe(true);
});

it('numbers the rooms of a row that is too narrow for names', () => {
  const row = Array.from({ length: 30 }, (_, i) => room(`Камера ${i + 1}`, [6 * i, 0], [6, 6, 4]));
  const { labels } = drawing(row);
  expect([...labels.rooms.values()].flatMap(({ data }) => data.lines)).toEqual(
    row.map((_, i) => String(i + 1)),
  );
});

it('covers nothing with a text on any plan', () => {
  for (let seed = 1; seed <= 40; seed++) {
    const { picture, signs, labels } = drawing(randomPlan(randomFrom(seed)));
    const names = [...labels.rooms.values()].map(({ box }) => box);
    const captions = [...labels.units.values(), ...labels.doors].map(({ box }) => box);
    const equipment = signs.flatMap((signsOfRoom) => [
      ...unitBoxes(signsOfRoom),
      ...signsOfRoom.coolers.map(({ box }) => box),
    ]);
    for (const { chamber, box, inner } of picture.rooms) {
      const name = labels.rooms.get(chamber.id)?.box;
      if (!name) {
        expect(chamber.input.existingRoom).toBe(true);
        continue;
      }
      expect(boxInside(name, widenedBox(box, 0.01))).toBe(true);
      // The cooler of a box of 9 m² fills it.
      const { length, width } = chamber.input.room;
      const covered = [...names, ...captions, ...inner, ...(length * width > 9 ? equipment : [])];
      expect(covered.filter((other) => other !== name && boxesOverlap(name, other))).toEqual([]);
    }
    for (const text of captions) {
      const covered = [...captions, ...equipment].filter(
        (other) => other !== text && boxesOverlap(text, other),
      );
      expect(covered).toEqual([]);
    }
  }
});

it('measures every room of an ordinary object, and writes each number where nothing else stands', () => {
  for (let seed = 1; seed <= 40; seed++) {
    const { rooms } = ordinaryObject(seed);
    const isTurned = seed % 2 === 0;
    const { picture, signs, labels, chains } = drawing(rooms, isTurned);
    const { below, above, left, right } = picture.walls;
    const isMeasured = (lines: readonly (readonly number[])[], from: number, to: number) =>
      lines.some((walls) => walls.includes(from) && walls[walls.indexOf(from) + 1] === to);
    for (const { input, place } of rooms) {
      const { x, y } = place as PlanPoint;
      expect(isMeasured([...below, ...above], x, x + input.room.length)).toBe(true);
      expect(isMeasured([...left, ...right], y, y + input.room.width)).toBe(true);
    }
    // Turned by a quarter with its plan, none stands on its head.
    expect(chains.map(({ turn }) => turn)).not.toContain(isTurned ? -90 : 90);
    const figures = chains.flatMap((chain) => chain.figures);
    const stretches = [below, above, left, right].flat().map((walls) => walls.length - 1);
    expect(figures).toHaveLength(stretches.reduce((sum, one) => sum + one, 0));
    const boxes = [
      ...figures.map(({ box }) => box),
      ...[...labels.units.values(), ...labels.doors].map(({ box }) => box),
      ...signs.flatMap(unitBoxes),
    ];
    const lines = chains.flatMap(({ line, extensions }) =>
      [...`${line}${extensions}`.matchAll(/M([\d.-]+) ([\d.-]+)L([\d.-]+) ([\d.-]+)/g)].map((numbers) => {
        const [x1, y1, x2, y2] = numbers.slice(1).map(Number) as [number, number, number, number];
        return boxBetween({ x: x1, y: y1 }, { x: x2, y: y2 });
      }),
    );
    for (const { box } of figures) {
      expect(boxes.filter((other) => other !== box && boxesOverlap(box, other))).toEqual([]);
    }
    for (const box of boxes) expect(lines.filter((line) => boxesOverlap(box, line))).toEqual([]);
  }
});

it('writes a long name in as many lines as it needs', () => {
  const name = 'Камера предварительного охлаждения ягоды';
  const row = Array.from({ length: 8 }, (_, i) => room(i ? `Камера ${i}` : name, [9 * i, 0], [9, 18, 6]));
  const { lines, cut } = drawing(row).labels.rooms.get(name)!.data;
  expect([lines.join(' '), cut]).toEqual([name, false]);
  expect(lines.length).toBeGreaterThan(2);
});

it('is drawn without a browser, and not at all without a room to build', () => {
  const plan = (chambers: Chamber[]) => renderToStaticMarkup(<EquipmentPlan chambers={working(chambers)} />);
  expect(plan([chamber7('roof')])).toMatch(/^<svg role="img"[^>]*class="kpd-plan/);
  expect(plan([room('Цех', [0, 0], [12, 6, 4], { existingRoom: true })])).toBe('');
});

it('calls a room existing unless the price names it', () => {
  const corridor = room('Коридор', [0, 6], [12, 6, 4], { existingRoom: true, tRoom: 15 });
  const chambers = working([chamber7('roof'), corridor]);
  const plan = (named?: string[]) =>
    renderToStaticMarkup(<EquipmentPlan chambers={chambers} named={named} />);
  expect(plan()).toContain('>существующее · +15 °C<');
  expect(plan([corridor.id])).toContain('>+15 °C<');
});
