/*
 * Checks the panels and the fastening kit of pitched roofs against numbers worked out by hand.
 * Most cases go through layoutOf, which lays out a single room and hands back its slopes, walls,
 * remarks and roof rows of the specification; the surfaces then go straight to roofFasteners with
 * a chosen number of purlins. The test of summed kits instead takes whole rooms through
 * warehousePanels and roofKit, where the purlins come from the designed frames. The table at the
 * end covers the widening of the verges.
 */
import { describe, expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { brief } from '../../../../tools/testing/remarks.ts';
import { syncLinks } from '../../plan/links.ts';
import { applySite } from '../../plan/site.ts';
import type { RoofInput, WallId } from '../../records.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { panelRemarks } from './panelChecks.ts';
import { panelLayout } from './panelLayout.ts';
import { warehousePanels } from './panels.ts';
import { roofFasteners, roofKit } from './roofKit.ts';

interface Case {
  roof: Partial<RoofInput>;
  /**
   * Length along walls B and D, length along walls A and C, and height of the low walls, in
   * metres.
   */
  size?: [number, number, number];
  /** Walls of the existing building. */
  building?: WallId[];
}

/**
 * Lays out one room; what a case leaves out comes from a gable that rises 1 m over a half span of
 * 3 m.
 */
function layoutOf({ roof, size = [12, 6, 4], building = [] }: Case) {
  const usual: RoofInput = { kind: 'gable', highM: 5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 };
  const { input } = room('К', [0, 0], size, { noDoors: true, roof: { ...usual, ...roof } });
  // Has to be set before the layout: a wall marked like this has a panel thickness of 0, and the
  // roof ends at it without an overhang.
  for (const wall of building) surfaceOf(input, wall)!.noPanels = true;
  const layout = panelLayout(input);
  const { surfaces, spec } = layout;
  const slopes = surfaces.filter((surface) => surface.roof);
  const wall = (id: WallId) => surfaces.find((surface) => surface.id === id)!;
  const remarks = panelRemarks({ layout }).map(brief);
  return { surfaces, slopes, wall, remarks, spec: spec.filter(({ kind }) => kind === 'Кровельная') };
}

describe('a gable roof', () => {
  // Laid out once for all tests of this block, which only read it.
  const { surfaces, slopes, spec, wall } = layoutOf({ roof: {} });

  it('is covered by whole panels up to the ridge', () => {
    // Along the ridge 12 000 + 2 · 100 of walls + 2 · 100 of verges = 12 400 mm. The 600 mm
    // missing to 13 panels widen each verge to 0.4 m, so the run starts 100 + 400 mm before the
    // room. Up the slope 100 + 250 + 3000 = 3350 mm in plan become 3531 mm, ordered as 3540.
    expect(slopes).toMatchObject([
      {
        key: 'ceiling1',
        title: 'Кровля, скат к стене Б',
        startMm: -500,
        runMm: 13_000,
        lengthMm: 3531,
        roof: { planMm: 3350, rows: [3540], leftM: 0.4, rightM: 0.4, overlapMm: 0 },
      },
      { key: 'ceiling2', title: 'Кровля, скат к стене Г' },
    ]);
    // The part over the room itself, measured from the corner of the roof. At the eave 350 mm of
    // wall and overhang are 369 mm along the slope; a gable has nothing beyond the ridge, so the
    // upper limit is the slope's full length.
    expect(slopes[0]!.roof!.inner).toEqual({ u0: 500, u1: 12_500, s0: 369, s1: 3531 });
    expect(slopes[0]!.grossAreaM2).toBeCloseTo(45.9, 1);
    expect(spec).toMatchObject([{ lengthMm: 3540, widthMm: 1000, qty: 26, note: '' }]);
    // The specification counts ordered lengths, 26 · 1 m · 3.54 m, while the area of the slope
    // above uses its exact length.
    expect(spec[0]!.areaM2).toBeCloseTo(92.04, 9);
  });

  it('has end walls that are trimmed to it, and eave walls up to its outer face', () => {
    const end = wall('wallA');
    // Panels are 1150 mm wide and as long as their highest point, rounded up to 10 mm: at 1150 mm
    // the roof is 4383 mm high, hence 4390. The third panel spans the ridge at 3000 mm, so its
    // upper edge has three points.
    expect(end.pieces.map(({ lengthMm }) => lengthMm)).toEqual([4390, 4770, 5000, 4850, 4470, 4090]);
    expect(end.pieces[2]!.top).toEqual([
      [2300, 4767],
      [3000, 5000],
      [3450, 4850],
    ]);
    // A rectangle of 6 × 4 m and a triangle of 6 × 1 m: the cut shape counts, not the ordered
    // lengths.
    expect(end.grossAreaM2).toBeCloseTo(27, 3);
    // The wall covers the ends of both neighbours, 12 200 mm in 11 panels. The roof falls by a
    // third, so over the 100 mm of thickness the outer face ends 33 mm lower, at 3967, while the
    // length follows the inner face.
    expect(wall('wallB')).toMatchObject({
      lengthMm: 4000,
      pieces: [
        {
          top: [
            [0, 3967],
            [1150, 3967],
          ],
        },
        ...new Array(10).fill({}),
      ],
    });
    expect(wall('wallB').grossAreaM2).toBeCloseTo(12.2 * 3.967, 9);
  });

  it('needs its screws, rivets, flashings and seals', () => {
    const kit = roofFasteners(surfaces, 6);
    // The list is complete: no abutment, no upper edge of a shed and no butyl tape, since each
    // slope has one row. Verges, for example: 4 · 3.531 m · 1.1 = 15.5, so 16.
    expect(kit.map(({ name, qty }) => [name.replace(/ (для|под|\().*/, ''), qty])).toEqual([
      ['Саморез', 246],
      ['Заклёпка вытяжная или саморез', 303],
      ['Планка коньковая', 15],
      ['Планка карнизная с капельником', 29],
      ['Планка торцевая', 16],
      ['Уплотнитель профильный', 58],
      ['Лента уплотнительная на прогоны 3–4 × 10 мм', 86],
    ]);
    expect(kit[0]!.name).toContain('5,5×210 мм');
    // Two purlins a slope at least: 2 · 13 · 3 · 2 · 1.05.
    expect(roofFasteners(surfaces, 1)[0]!.qty).toBe(164);
  });
});

describe('a shed roof', () => {
  it('takes two rows of panels where one would be too long', () => {
    const { slopes, spec, remarks, surfaces } = layoutOf({
      size: [18, 12, 4],
      roof: { kind: 'shed', highM: 6, lowWall: 'wallA' },
    });
    // In plan 100 + 250 + 18 000 + 100 + 100 = 18 550 mm. The slope exceeds 13 500 mm, so two rows
    // share it and their overlap: (18 664 + 300) / 2 = 9482, ordered as 9490.
    expect(slopes).toMatchObject([
      { title: 'Кровля', runMm: 13_000, lengthMm: 18_664, roof: { planMm: 18_550, rows: [9490, 9490] } },
    ]);
    expect(remarks).toEqual(['roofInRows 18,7 13,5 2 9490 300']);
    expect(spec.map(({ qty, note }) => [qty, note])).toEqual([
      [13, 'нижний ряд (у карниза)'],
      [13, 'ряд 2: нижний лист и утеплитель срезаны на нахлёст 300 мм'],
    ]);
    // Two strips over a run of 13 m with 10 % more: 28.6, so 29 m.
    expect(roofFasteners(surfaces, 10).at(-1)).toMatchObject({ qty: 29, note: 'два ряда по нахлёсту' });
  });

  const roof = { kind: 'shed', lowWall: 'wallC', eaveM: 0.3 } as const;

  it('leaves the remainder of its side walls at the low end', () => {
    const { wall, slopes } = layoutOf({ size: [10, 6, 4], roof });
    // Side walls are 10 200 mm long: eight panels of 1150 and a remainder of 1000. Wall D starts
    // at the low wall C and wall B ends there, so the remainder is first on one and last on the
    // other.
    expect(wall('wallD').pieces[0]).toMatchObject({ offsetMm: 0, widthMm: 1000, lengthMm: 4090 });
    expect(wall('wallB').pieces.at(-1)).toMatchObject({ offsetMm: 9200, widthMm: 1000, lengthMm: 4090 });
    expect(slopes[0]!.roof!.rows).toEqual([10_660]);
  });

  it('ends at a wall of the existing building', () => {
    const { surfaces, slopes } = layoutOf({ size: [10, 6, 4], roof, building: ['wallC'] });
    // Without the wall's 100 mm and the 300 mm of eave the slope is shorter than in the test
    // before: 10 200 mm in plan, 10 251 along the slope.
    expect(slopes[0]!.roof).toMatchObject({ rows: [10_260], eaveM: 0, abut: { eave: true, top: false } });
    // The eave is as long as the run, 6 m widened to 7 m by walls and verges: 7.7 with the
    // reserve, so 8.
    expect(roofFasteners(surfaces, 8)).toContainEqual({
      name: 'Планка примыкания к стене существующего здания',
      qty: 8,
      unit: 'м',
      note: 'у карниза к зданию — с желобом и обогревом',
    });
  });
});

it('adds up the kits of all roofs, but for screws of different lengths', () => {
  const roof: RoofInput = { kind: 'gable', highM: 5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 };
  const kitOf = (...thicknesses: number[]) => {
    const rooms = thicknesses.map((thicknessMm, i) => {
      // Rooms 12 m long stand 20 m apart, so they share no wall and each keeps its own roof.
      const chamber = room(`${i}`, [20 * i, 0], [12, 6, 4], { noDoors: true, roof });
      surfaceOf(chamber.input, 'ceiling')!.layers[0]!.thicknessMm = thicknessMm;
      return chamber;
    });
    return roofKit(warehousePanels(applySite(syncLinks(rooms)), undefined));
  };
  // The screws come first in the kit, which sets them apart from the lines whose names do not
  // depend on the thickness.
  const [screws, ...rest] = kitOf(100);
  const doubled = rest.map((item) => ({ ...item, qty: 2 * item.qty }));
  expect(kitOf(100, 100)).toEqual([{ ...screws, qty: 2 * screws!.qty }, ...doubled]);
  // 150 mm panels take 240 mm screws instead of 210, so the screws fill two lines and everything
  // else is still merged.
  expect(kitOf(100, 150)).toHaveLength(rest.length + 2);
  // A room without a pitched roof adds nothing to the kit.
  expect(roofKit(warehousePanels(applySite(syncLinks([room('К', [0, 0], [6, 6, 4])])), undefined))).toEqual(
    [],
  );
});

// The roof of a gable with 100 mm walls, over the verges of walls A and C.
it.each([
  // 11 800 + 200 + 200 = 12 200: the 800 mm missing are shared.
  { length: 11.8, building: [], leftM: 0.5, rightM: 0.5, runMm: 13_000 },
  // 11 700 + 200 + 200 = 12 100: 900 mm would make each verge 0.55 m.
  { length: 11.7, building: [], leftM: 0.1, rightM: 0.1, runMm: 12_100 },
  // 12 400 + 100 + 100 = 12 600: all of the 400 mm go to the one free verge.
  { length: 12.4, building: ['wallA'] as const, leftM: 0, rightM: 0.5, runMm: 13_000 },
  { length: 12.4, building: ['wallA', 'wallC'] as const, leftM: 0, rightM: 0, runMm: 12_400 },
])('widens the verges of a $length m ridge, beside $building', ({ length, building, ...expected }) => {
  // One slope is enough, as both slopes of a gable get the same verges and run.
  const [slope] = layoutOf({ roof: {}, size: [length, 6, 4], building: [...building] }).slopes;
  const { leftM, rightM } = slope!.roof!;
  // Overhangs are sums of fractions and compared with a tolerance; the run is rounded to whole
  // millimetres and has to match exactly.
  expect([leftM, rightM, slope!.runMm]).toEqual([
    expect.closeTo(expected.leftM, 9),
    expect.closeTo(expected.rightM, 9),
    expected.runMm,
  ]);
});
