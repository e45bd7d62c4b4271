import { describe, expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { syncLinks } from '../../plan/links.ts';
import { applySite } from '../../plan/site.ts';
import type { BuildSettings, Chamber } from '../../records.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import { floorInsideM, floorLayers, layersMm } from '../ground/floorLayers.ts';
import { designCanopy } from './canopy.ts';
import {
  canopyAxes,
  canopyHangerLines,
  canopyPlanRects,
  canopyPurlins,
  hasNeighbourAt,
  outerWallOutline,
  roofLineAt,
} from './canopyGeometry.ts';
import { barSummary, trussBars } from './trussBars.ts';

const settings = (changes: Partial<BuildSettings> = {}): BuildSettings => ({
  ...DEFAULT_BUILD,
  enabled: true,
  ...changes,
});
const canopy = (rooms: Chamber[], changes?: Partial<BuildSettings>) =>
  designCanopy(applySite(syncLinks(rooms)), settings(changes));
const small = [room('К', [0, 0], [12, 6, 4])];

/** What stands between the places of a chain, as a drawing writes it. */
function chain(places: readonly number[]): number[] {
  const mm = places.map((at) => Math.round(at * 1000));
  return mm.slice(1).map((at, i) => at - mm[i]!);
}

it('has axes that add up to the whole', () => {
  const axes = canopyAxes(canopy(small));
  expect(chain(axes.x.map(({ at }) => at))).toEqual([4733, 4734, 4733]);
  expect(axes.y).toEqual([
    { name: 'А', at: 0 },
    { name: 'Б', at: 8.2 },
  ]);
});

it('has axes along the walls of a corridor', () => {
  const rooms = [
    room('Левая', [0, 0], [18, 60, 6]),
    room('Коридор', [18, 0], [5, 60, 6]),
    room('Правая', [23, 0], [18, 60, 7]),
  ];
  const design = canopy(rooms, { colRoom: 'Коридор' });
  const { x, y } = canopyAxes(design);
  const bays = chain(x.map(({ at }) => at));
  expect([bays.length, bays.reduce((sum, bay) => sum + bay), new Set(bays)]).toEqual([
    ...[11, 62_200, new Set([5654, 5655])],
  ]);
  expect(y.map(({ name }) => name).join('')).toBe('АБВГ');
  expect(chain(y.map(({ at }) => at))).toEqual([19_350, 4500, 19_350]);
  // One truss over all rows, with support diagonals at each of them.
  const { bars, span } = trussBars(design, settings());
  expect([span, bars.filter(({ mark }) => mark === 'Р1').length]).toEqual([43.2, 2 * 6]);
});

it('lists the bars of a truss with those of its consoles', () => {
  const rows = (overhangM: number) =>
    barSummary(trussBars(canopy(small, { overhangM }), settings({ overhangM }))).map(
      ({ mark, count, lengthM }) => `${mark} ${count} ${lengthM.toFixed(2)}`,
    );
  expect(rows(0.5)).toEqual(['В1 10 9.29', 'Н1 4 8.20', 'Р1 4 5.85', 'Р2 4 6.72', 'С1 5 5.65']);
  expect(rows(0)[0]).toBe('В1 8 8.28');
});

describe('the roof', () => {
  // Two spans of 9.1 m, their top chords 0.9 m over the trusses' underside at 5.9 m; 10 % of slope.
  const rooms = [room('К', [0, 0], [24, 16, 5])];
  const common = { slopePct: 10, maxSpanM: 10 };
  it.each([
    { roof: 'gable', heights: [6.75, 6.8, 7.255, 6.8, 7.255, 6.8, 6.75] },
    { roof: 'shed', heights: [6.75, 6.8, 7.255, 7.71, 7.255, 7.71, 7.76] }, // each span starts low again
  ] as const)('of kind $roof rises over each span', ({ roof, heights }) => {
    const changes = { ...common, roof };
    const design = canopy(rooms, changes);
    const line = [-0.5, 0, 4.55, 9.1, 13.65, 18.2, 18.7].map((y) => roofLineAt(design, settings(changes), y));
    for (const [i, height] of heights.entries()) expect(line[i]).toBeCloseTo(height, 9);
  });

  it.each([
    { roof: 'gable', overhangM: 0 },
    { roof: 'gable', overhangM: 0.3 },
    { roof: 'gable', overhangM: 0.31 },
    { roof: 'shed', overhangM: 0.31 },
  ] as const)('of kind $roof has the purlins that are bought, with consoles of $overhangM m', (kind) => {
    const changes = { ...common, ...kind };
    const purlins = canopyPurlins(canopy(rooms, changes), settings(changes));
    expect(purlins).toHaveLength(canopy(rooms, changes).design.purlinLines);
    expect(purlins).toEqual([...new Set(purlins)].sort((a, b) => a - b));
  });

  it('of a single slope ends on a purlin at both edges of each span', () => {
    const changes = { ...common, roof: 'shed' } as const;
    const design = canopy(rooms, changes);
    const beside = canopyPurlins(design, settings(changes)).filter((y) => Math.abs(y - 9.1) < 0.5);
    expect(beside).toEqual([9.1, 9.2]);
    const [high, low] = beside.map((y) => roofLineAt(design, settings(changes), y));
    expect([high, low]).toEqual([expect.closeTo(7.71, 9), expect.closeTo(6.81, 9)]);
  });
});

it('is drawn the same when the whole plan is turned by a quarter', () => {
  const plan = [room('Левая', [0, 0], [30, 9, 4]), room('Правая', [0, 9], [20, 7, 5])];
  const turned = [room('Левая', [-9, 0], [9, 30, 4]), room('Правая', [-16, 0], [7, 20, 5])];
  for (const { input } of turned) input.door = { ...input.door, wall: 'wallB' };
  const [one, other] = [canopy(plan), canopy(turned)];
  const rounded = (value: unknown) =>
    JSON.parse(JSON.stringify(value, (_, one) => (typeof one === 'number' ? Math.round(one * 1e6) : one)));
  expect(other.plan.alongX).toBe(false);
  expect(rounded(canopyPlanRects(other))).toEqual(rounded(canopyPlanRects(one)));
  expect(rounded(canopyHangerLines(other))).toEqual(rounded(canopyHangerLines(one)));
});

it('has a plinth only where no neighbour stands', () => {
  const rects = [
    { x: 0, y: 0, l: 12, w: 6 },
    { x: 12.2, y: 3, l: 8, w: 8 },
  ];
  const walls = outerWallOutline(rects).map(({ side, a, b }) => `${side} ${a.x} ${a.y} ${b.x} ${b.y}`);
  expect(walls).toEqual([
    ...['y- 0 0 12 0', 'y+ 0 6 12 6', 'x- 0 0 0 6', 'x+ 12 0 12 3'],
    ...['y- 12.2 3 20.2 3', 'y+ 12.2 11 20.2 11', 'x- 12.2 6 12.2 11', 'x+ 20.2 3 20.2 11'],
  ]);
  expect([hasNeighbourAt(rects, 0, 'x+'), hasNeighbourAt(rects, 0, 'y+')]).toEqual([true, false]);
});

it('stands on floors whose panels go down to the waterproofing', () => {
  const layers = floorLayers(settings(), 150, true);
  expect(floorInsideM(layers)).toBe(0.334);
  expect(layersMm(layers, true) + layersMm(layers, false)).toBe(592);
  expect(layers.map(({ hatch }) => hatch)).toEqual([
    ...['topping', 'concrete', 'film', 'xps', 'film', 'heat', 'sand'],
  ]);
  expect(floorInsideM(floorLayers(settings(), 0, false))).toBe(0.184);
});
