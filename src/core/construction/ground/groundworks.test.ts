/*
 * Pins down the levels of a site and the quantities of ground works under sample rooms. The first
 * tests feed build settings to groundLevels and compare the depth, its reason, the remarks and the
 * note text. The floor tests place rooms on a plan, link them, take one set of levels from all of
 * them, and then ask floorWorks separately for the rooms under the canopy and those under frames.
 * Many expected values are written as sums, which show the walls and floors that count.
 */
import { describe, expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { brief } from '../../../../tools/testing/remarks.ts';
import { syncLinks } from '../../plan/links.ts';
import { applySite } from '../../plan/site.ts';
import type { BuildSettings, Chamber } from '../../records.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { canopyChambers, frameChambers } from '../buildItems.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import {
  groundLevels,
  groundRemarks,
  groundText,
  levelText,
  plinthTopText,
  projectGroundLevels,
} from './groundLevels.ts';
import { floorWorks } from './groundworks.ts';

/**
 * The build must be enabled here: floorBuildUpMm gives 0 for a disabled one, and the rise would
 * then ignore how thick the floor is.
 */
const build = (changes: Partial<BuildSettings> = {}): BuildSettings => ({
  ...DEFAULT_BUILD,
  enabled: true,
  ...changes,
});

describe('foundations go down', () => {
  const sand = { soil: 'sand' } as const;
  // Frost is rounded to a centimetre and the chosen depth then up to a step of 0.05 m: Mt 12 gives
  // 0.88, which yields to the bearing layer at 1.62, and that becomes 1.65. A manual 1.47 skips
  // the last step. Mt 3 gives 0.44, less than the least depth of 0.5.
  it.each([
    { settings: {}, depth: 1.5, by: 'fallback' },
    { settings: { frostMt: 3 }, depth: 0.5, by: 'min' },
    { settings: { frostMt: 4 }, depth: 0.55, by: 'frost' }, // 1.1 · 0.23 · 2 = 0.51
    { settings: { frostMt: 10 }, depth: 0.8, by: 'frost' },
    { settings: { frostMt: 12, bearingDepthM: 1.62 }, depth: 1.65, by: 'bearing' },
    { settings: { frostMt: 30, bearingDepthM: 0.4 }, depth: 1.4, by: 'frost' }, // 1.39
    { settings: { foundationDepthM: 1.47 }, depth: 1.47, by: 'manual' },
    { settings: { ...sand, frostMt: 30 }, depth: 0.5, by: 'min' },
    { settings: sand, depth: 0.5, by: 'min' },
  ])('$depth m by $by', ({ settings, depth, by }) => {
    // 0.334 m of floor and 0.15 m of plinth make 0.484, rounded up to a rise of 0.5.
    const levels = groundLevels(build(settings), 0.334);
    expect(levels).toMatchObject({ rise: 0.5, depth, depthBy: by });
    expect(levels.bottom).toBeCloseTo(-0.5 - depth, 9);
  });
});

it('names a floor that the water reaches', () => {
  // A frost sum of 0 counts as known. Without it the fallback of 1.5 m would win over the bearing
  // layer at 1 m, and the remark frostNotKnown would join the two expected below.
  const settings = build({ floorRiseM: 0.2, frostMt: 0, bearingDepthM: 1 });
  const levels = groundLevels(settings, 0.284);
  expect(levels).toMatchObject({ riseManual: true, plinthAbove: -0.084, plinthTop: -0.284 });
  expect(groundRemarks(levels, settings).map(brief)).toEqual(['floorLow 200 300', 'panelsNearGround 84 150']);
});

it('tells why the foundations go that deep', () => {
  const text = (changes: Partial<BuildSettings>) =>
    groundText(groundLevels(build(changes), 0.284), build(changes));
  expect(text({ frostMt: 30, bearingDepthM: 2.3 })).toBe(
    'Глубина заложения фундаментов и цоколя — 2,30 м от планировочной отметки (подошва −2,750); грунт основания — глина, суглинок; до несущего слоя по изысканиям; расчётная глубина промерзания df = kh·d0·√Mt = 1,1·0,23·√30,0 = 1,39 м (СП 22.13330.2016 п. 5.5).',
  );
  expect(text({ soil: 'coarse' })).toBe(
    'Глубина заложения фундаментов и цоколя — 0,50 м от планировочной отметки (подошва −0,950); грунт основания — крупнообломочный; грунт непучинистый — конструктивно 0,50 м. Без инженерно-геологических изысканий глубина и сопротивление грунта — оценка, уточняются по отчёту изысканий.',
  );
  // A socket of 0.6 m with what is under and over it takes 1.15 m, where the ground asks for 0.5 m.
  expect(groundText(groundLevels(build({ soil: 'coarse' }), 0.284), build({}), [{ depth: 1.15 }])).toMatch(
    /^Глубина заложения цоколя — 0,50 м .* \(подошва −0,950\), фундаментов колонн — 1,15 м по высоте стакана \(подошва −1,600\); /,
  );
  // Only the thinnest and the thickest floor are named, so 304 drops out, and equal levels merge
  // into one.
  expect([plinthTopText([334, 284, 304]), plinthTopText([284, 284])]).toEqual(['−0,284…−0,334', '−0,284']);
  expect([0.45, 0, -1.95].map(levelText)).toEqual(['+0,450', '±0,000', '−1,950']);
});

describe('floors', () => {
  const worksOf = (rooms: Chamber[], changes: Partial<BuildSettings> = {}) => {
    const all = applySite(syncLinks(rooms));
    const settings = build(changes);
    // Taken from all rooms and not from each group, so that canopy and frames share one floor
    // level.
    const levels = projectGroundLevels(all, settings);
    const worksFor = (some: typeof all) => floorWorks(some, all, settings, levels, 0);
    return { canopy: worksFor(canopyChambers(all)), frames: worksFor(frameChambers(all)) };
  };
  const works = (size: [number, number, number], changes: Partial<BuildSettings>) =>
    worksOf([room('К', [0, 0], size)], changes).canopy;

  it('at the height of a truck stand on fill behind a retaining wall', () => {
    const { plinth, earth, items } = works([20, 10, 5], { floorRiseM: 1.2, frostMt: 10 });
    // The fill comes to the base of 20.2 · 10.2 m times 0.958 m: the rise of 1.2 less 0.542 of
    // floor layers, plus 0.3 of topsoil taken off.
    expect([plinth!.retaining, plinth!.concreteM3, earth.fillFloorM3]).toEqual([true, 51.98, 197.39]);
    expect(items.find(({ key }) => key === 'build|plinth')!.title).toContain('— подпорная стенка засыпки:');
  });

  it('on sand are dug in, and nothing is filled', () => {
    // The same 0.542 m of layers under a floor only 0.3 m above the ground reach 0.242 m into it,
    // and 206.04 m² · 0.242 gives the 49.86 m³ of the cut. With no topsoil nothing is stripped.
    const { earth, items } = works([20, 10, 5], { soil: 'sand', floorRiseM: 0.3, topsoilMm: 0 });
    expect(earth).toMatchObject({ stripM3: 0, cutM3: 49.86, fillM3: 0 });
    expect(items.map(({ key }) => key)).not.toContain('build|fill');
    expect(items[1]).toMatchObject({
      title: 'Срезка растительного слоя (чернозёма) и выемка грунта под пирог пола с погрузкой и вывозом',
      spec: 'выемка 49,86 м³',
    });
  });

  it('count a wall between two rooms once', () => {
    const { canopy } = worksOf([
      room('А', [0, 0], [10, 6, 4]),
      room('Б', [10, 0], [5, 6, 4]),
      room('В', [10, 6], [5, 6, 4]),
    ]);
    // The sum walks round the L-shaped outline of the three rooms; the shared walls of 6 m and 5 m
    // add nothing.
    expect(canopy.plinth!.run).toBe(15 + 12 + 5 + 6 + 10 + 6);
    // 10.2 · 6.2 + 2 · 5.2 · 6.2 with all their panels, less one of the two 0.1 m panels along 6 + 5 m.
    expect(canopy.base.areaM2).toBe(126.62);
  });

  it('have no plinth between a room under the canopy and one with its own roof', () => {
    const roof = { kind: 'gable', highM: 6, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
    const { canopy, frames } = worksOf([
      room('К', [0, 0], [12, 6, 4]),
      room('С', [3, 6], [10, 6, 5], { roof }),
    ]);
    // They share 9 m, and half of the panels there stands on the base of each.
    expect([canopy.plinth!.run, frames.plinth!.run]).toEqual([36 - 9, 32 - 9]);
    // Each base gives up 9 m · 0.05 m = 0.45 m², so both together lose one 0.1 m panel, as two
    // rooms under one canopy do.
    expect([canopy.base.areaM2, frames.base.areaM2]).toEqual([75.64 - 0.45, 63.24 - 0.45]);
  });

  it('have no plinth at the wall of an old building', () => {
    const annexe = room('П', [0, 0], [12, 6, 4]);
    surfaceOf(annexe.input, 'wallB')!.noPanels = true;
    const { canopy } = worksOf([annexe]);
    expect(canopy.plinth!.run).toBe(36 - 12);
    // 12.2 · 6.1 m and a metre around the other walls lose 0.3 m of topsoil.
    expect(canopy.earth.stripM3).toBe(30.73);
  });

  it('need no XPS where they are of sandwich panels', () => {
    // Both floors count in the area, 72 + 20 m², but only the second room needs XPS: 20 m² · 0.1 m
    // = 2 m³.
    const panels = { widthMm: 1150, floorPanels: true };
    const { canopy } = worksOf([room('К', [0, 0], [12, 6, 4], { panels }), room('Б', [20, 0], [5, 4, 4])]);
    expect(canopy.floor).toMatchObject({ area: 92, xpsM3: 2 });
  });

  describe('of a freezer inside a hall', () => {
    const freezer = room('Морозильная', [4, 2], [5, 4, 3], { tRoom: -20 });
    freezer.input.surfaces.find(({ id }) => id === 'floor')!.layers.at(-1)!.thicknessMm = 200;

    it('that is built with it are insulated and heated, and the hall has none there', () => {
      const { canopy } = worksOf([room('Цех', [0, 0], [20, 10, 6]), freezer]);
      // The freezer's 20 m² lie within the hall's 200 and are not added again; they only swap 0.1
      // m of XPS for 0.2 m.
      expect(canopy.floor).toMatchObject({ area: 200, heatedArea: 20, xpsM3: 180 * 0.1 + 20 * 0.2 });
      expect(canopy.items.at(-1)).toMatchObject({ key: 'build|heat', spec: 'Морозильная', qty: 20 });
      expect([canopy.plinth!.run, canopy.base.areaM2]).toEqual([60, 206.04]);
      // The floor rises with its thickest part: 384 mm and 150 mm of plinth.
      expect(canopy.ground.rise).toBe(0.55);
    });

    // groundChambers drops the standing hall and the freezer with it, because a room inside
    // another counts only if the outer one is built too.
    it('that stands already are not ours', () => {
      const { canopy, frames } = worksOf([room('Цех', [0, 0], [20, 10, 6], { existingRoom: true }), freezer]);
      expect([canopy.floor.area, frames.floor.area]).toEqual([0, 0]);
    });
  });
});
