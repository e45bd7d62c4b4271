import { expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import {
  axisLabel,
  buildingAxes,
  buildingBoxes,
  buildingColumns,
  DEFAULT_SITE_BUILDING,
  gridSpans,
  normalizeBuilding,
  spansText,
} from './building.ts';
import { syncLinks } from './links.ts';
import { applySite } from './site.ts';

it.each([
  { total: 20, step: 6, text: '6 × 2 + 8' },
  { total: 22, step: 6, text: '6 × 3 + 4' },
  { total: 21, step: 6, text: '6 × 3 + 3' },
  { total: 5, step: 6, text: '5' },
  { total: 20, step: 0, text: '20' },
  { total: 7, step: 3.1, text: '3,1 + 3,9' },
  { total: 0, step: 6, text: '' },
])('divides $total m by $step m into $text', ({ total, step, text }) => {
  expect(spansText(gridSpans(total, step))).toBe(text);
});

it('names axes the way drawings do', () => {
  const { xs, ys } = buildingAxes(DEFAULT_SITE_BUILDING);
  expect(xs.at(-1)).toEqual({ at: 48, label: '9' });
  expect(ys.map(({ label }) => label).join('')).toBe('АБВ');
  expect([7, 21, 22].map(axisLabel)).toEqual(['И', 'Я', 'Я1']);
  expect(buildingColumns(DEFAULT_SITE_BUILDING).map(({ x, y }) => `${x};${y}`)).toEqual(
    [6, 12, 18, 24, 30, 36, 42].map((x) => `${x};12`),
  );
});

it('reads whatever a file holds', () => {
  expect(normalizeBuilding('здание')).toEqual(DEFAULT_SITE_BUILDING);
  const older = {
    length: 30,
    width: '20',
    height: 1e9,
    stepY: 1e-7,
    stepsX: [7.5, 7.5],
    stepsY: [0],
    wall: { material: 'Кирпич' },
    roof: null,
  };
  expect(normalizeBuilding(older)).toEqual({
    ...DEFAULT_SITE_BUILDING,
    length: 30,
    stepX: 7.5,
    stepY: 0,
    wall: { material: 'Кирпич', thicknessMm: 150 },
  });
});

it('shows its walls and columns around the first room', () => {
  const building = { ...DEFAULT_SITE_BUILDING };
  const rooms = syncLinks([room('Камера', [10, 2], [6, 4, 3])]);
  const boxes = buildingBoxes(applySite(rooms, { kind: 'reconstruction', building }));
  expect(boxes).toHaveLength(4 + 7);
  expect(boxes[3]).toMatchObject({
    title: 'Стена здания по оси 9',
    min: [38, -2, 0],
    max: [38.15, 22, 6],
    info: 'Сэндвич-панель здания ПИР 150 мм · здание 48 × 24 м, до низа ферм 6 м',
  });
  expect(boxes[4]).toMatchObject({ title: 'Колонна здания', info: '400 × 400 мм' });
  expect(boxes[4]!.min[0]).toBeCloseTo(-4.2, 9);
  expect(buildingBoxes(applySite(rooms, { kind: 'new', building }))).toEqual([]);
});
