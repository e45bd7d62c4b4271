import { describe, expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { syncLinks } from '../../plan/links.ts';
import type { ModelElement } from '../../plan/modelElement.ts';
import { applySite } from '../../plan/site.ts';
import type { BuildSettings, Chamber } from '../../records.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import { designCanopy } from './canopy.ts';
import { canopyModel, toCanopyElements } from './canopyModel.ts';

function modelOf(rooms: Chamber[], changes: Partial<BuildSettings> = {}) {
  const build = { ...DEFAULT_BUILD, enabled: true, ...changes };
  const canopy = designCanopy(applySite(syncLinks(rooms)), build);
  return { canopy, build, model: canopyModel(canopy, build) };
}

const small = () => [room('К', [0, 0], [12, 6, 4])];
const titled = (model: readonly ModelElement[], start: string) =>
  model.filter(({ title }) => title.startsWith(start));
const rounded = (value: unknown) =>
  JSON.parse(JSON.stringify(value, (_, one) => (typeof one === 'number' ? Math.round(one * 1000) : one)));

describe('over one room', () => {
  const { model } = modelOf(small());

  it('has all parts of the canopy', () => {
    const counts = new Map<string, number>();
    for (const { layer } of model) counts.set(layer, (counts.get(layer) ?? 0) + 1);
    expect(Object.fromEntries(counts)).toEqual({
      grid: 6,
      foundations: 24,
      columns: 8,
      trusses: 108,
      purlins: 11,
      roof: 2,
      bracing: 13,
      chambers: 1,
      floor: 1,
      curb: 3,
    });
  });

  it('has columns in their sockets and trusses on the columns', () => {
    const [column] = titled(model, 'Колонна К1, ось 2/Б');
    expect(column).toMatchObject({
      info: '□180×6 · L = 6,00 м · 192 кг · заделка в стакан 0,60 м',
      mass: 192,
    });
    expect(rounded([column])).toMatchObject([{ a: [4733, 8200, -1100], b: [4733, 8200, 4900] }]);
    const [diagonal] = titled(model, 'Ферма Ф1, ось 1, пролёт А–Б — Р1');
    expect(diagonal).toMatchObject({ info: '□60×40×3 · L = 1,46 м · 6 кг' });
    expect(rounded([diagonal])).toMatchObject([{ a: [0, 0, 4900], b: [0, 1025, 5944] }]);
  });
});

it('has as many purlins as are bought, also over exact spans', () => {
  const { canopy, model } = modelOf([room('К', [0, 0], [60, 28.2, 5])], { maxSpanM: 12 });
  expect([canopy.L, canopy.B, canopy.spans, canopy.design.purlinLines]).toEqual([62.2, 30.4, 3, 27]);
  expect(titled(model, 'Прогон')).toHaveLength(27);
  expect(titled(model, 'Ось 12')).toMatchObject([{ a: [62.2, -1.7, canopy.ground.z] }]);
});

it('has a roof that starts low again over every span of a single slope', () => {
  const { model } = modelOf([room('К', [0, 0], [24, 16, 5])], { roof: 'shed', slopePct: 10, maxSpanM: 10 });
  const [first, second] = titled(model, 'Кровля');
  const heights = (face: ModelElement | undefined) =>
    face?.kind === 'face' ? face.pts.map(([, y, z]) => [y, z]) : [];
  const [[y0, low]] = heights(first) as [[number, number]];
  const [[y1, lowAgain]] = heights(second) as [[number, number]];
  expect([y0, y1]).toEqual([-0.5, 9.1]);
  expect(lowAgain).toBeCloseTo(low + 0.05, 9); // the first one goes on down to its eave
});

it('has the plinth that is counted: none where another room stands', () => {
  const run = (elements: readonly ModelElement[]) =>
    titled(elements, 'Цоколь').reduce(
      (sum, wall) =>
        wall.kind === 'box' ? sum + Math.max(wall.max[0] - wall.min[0], wall.max[1] - wall.min[1]) : sum,
      0,
    );
  const pair = [room('К1', [0, 0], [12, 6, 4]), room('К2', [12, 2], [8, 8, 4])];
  const { model } = modelOf(pair);
  expect(titled(model, 'Цоколь')).toHaveLength(8);
  expect(run(model)).toBeCloseTo(61, 1);

  const roof = { kind: 'gable', highM: 6, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  const framed = modelOf([room('К', [0, 0], [12, 6, 4]), room('С', [12, 0], [12, 6, 5], { roof })]);
  expect(framed.canopy.plinth?.run).toBe(30);
  expect(titled(framed.model, 'Цоколь')).toHaveLength(3);

  const annexe = room('П', [0, 0], [12, 6, 4]);
  surfaceOf(annexe.input, 'wallB')!.noPanels = true; // a wall of an old building
  expect(run(modelOf([annexe]).model)).toBeCloseTo(12.2 + 2 * 6.1, 9);
});

it('hangs the ceilings on the trusses, and takes in equipment of the plan, also along y', () => {
  const along = modelOf([room('К', [0, 0], [20, 9, 4])]);
  const turnedRoom = room('К', [-9, 0], [9, 20, 4]);
  turnedRoom.input.door = { ...turnedRoom.input.door, wall: 'wallB' };
  const across = modelOf([turnedRoom]);
  // Trusses each 5.55 m; the first and the last stand beside the room.
  const middle = 1 + 9.2 / 2;
  expect(rounded(titled(along.model, 'Подвес'))).toMatchObject(
    rounded([5.55, 11.1, 16.65].map((x) => ({ a: [x, middle, 4.1], b: [x, middle, 4.9] }))) as object[],
  );
  expect(rounded(across.model)).toEqual(rounded(along.model));

  // In the corner of the room where the first column stands; the axis lies 1 m off its outer face.
  const cooler = { kind: 'box', layer: 'coolers', title: '', info: '' } as const;
  const there = toCanopyElements(along.canopy, along.build, [{ ...cooler, min: [0, 0, 3], max: [1, 2, 4] }]);
  expect(rounded(there)).toMatchObject([{ min: [1100, 1100, 3000], max: [2100, 3100, 4000] }]);
  const turned = toCanopyElements(across.canopy, across.build, [
    { ...cooler, min: [7, 0, 3], max: [9, 1, 4] },
  ]);
  expect(rounded(turned)).toMatchObject([{ min: [1100, 1100, 3000], max: [2100, 3100, 4000] }]);
});
