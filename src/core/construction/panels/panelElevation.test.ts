/*
 * Lays the panels of one room and checks the drawing made of a single surface: outlines, trimming,
 * openings and the rows of a slope. Each case picks its surface by the start of its title.
 */
import { expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import type { RoofInput } from '../../records.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { panelElevation } from './panelElevation.ts';
import { panelLayout } from './panelLayout.ts';

const gable: RoofInput = { kind: 'gable', highM: 5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 };

/**
 * Wall D gets no panels, so a slope that falls towards it meets a building there instead of
 * overhanging.
 */
function elevations(roof?: RoofInput, size: [number, number, number] = [12, 6, 4]) {
  const { input } = room('К', [0, 0], size, roof ? { roof } : {});
  surfaceOf(input, 'wallD')!.noPanels = true;
  const { surfaces } = panelLayout(input);
  return (title: string) => panelElevation(surfaces.find((surface) => surface.title.startsWith(title))!);
}

it('shows the panels of a flat wall with its door', () => {
  const wall = elevations()('Стена А');
  expect(wall).toMatchObject({
    widthMm: 6000,
    heightMm: 4000,
    openings: [{ offsetMm: 2000, widthMm: 2000, heightMm: 2500 }],
  });
  // Five panels of 1150 mm end at 5750, which leaves 250 of the 6000.
  expect(wall.panels.at(-1)).toMatchObject({
    trimmed: false,
    lengthMm: 4000,
    piece: { full: false },
    outline: [
      [5750, 0],
      [6000, 0],
      [6000, 4000],
      [5750, 4000],
    ],
  });
  expect(wall.roof).toBeUndefined();
});

it('shows what is trimmed under a roof, and the length as bought', () => {
  const panels = elevations(gable)('Стена А').panels;
  // This panel holds the ridge at 3000 mm. The roof rises 1 m over 3 m, so its left edge is 4000 +
  // 2300 / 3 = 4767 high.
  expect(panels[2]).toMatchObject({
    trimmed: true,
    lengthMm: 5000,
    outline: [
      [2300, 0],
      [3450, 0],
      [3450, 4850],
      [3000, 5000],
      [2300, 4767],
    ],
  });
  expect(elevations(gable)('Стена Б').panels[0]!.trimmed).toBe(false);
});

it('shows where the rows of a long slope lie over each other', () => {
  const slope = elevations({ ...gable, highM: 8 }, [12, 40, 4])('Кровля, скат к стене Б');
  const { roof } = slope;
  // 20.35 m on the plan up a slope of 20 %: 20 753 mm, two rows of 10 530 mm with 300 mm in common.
  expect(slope.heightMm).toBe(20_753);
  // The second row begins at 10 530 − 300 mm.
  expect(roof).toMatchObject({ joints: [10_230], bottom: 'карниз', top: 'конёк' });
  // Eave and wall, 0.35 m on the plan, make 357 mm up the slope.
  expect(roof!.inner).toMatchObject({ z: 357, heightMm: 20_396 });
  expect(elevations(gable)('Кровля, скат к стене Г').roof).toMatchObject({
    joints: [],
    bottom: 'примыкание к зданию',
    top: 'конёк',
  });
});
