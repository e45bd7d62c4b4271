import { expect, it } from 'vitest';
import { randomFrom, randomPlan } from '../../../tools/objects/randomPlans.ts';
import { room } from '../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../plan/building.ts';
import { syncLinks } from '../plan/links.ts';
import { applySite } from '../plan/site.ts';
import type { BuildSettings } from '../records.ts';
import { WALLS } from '../room/surfaces.ts';
import { DEFAULT_BUILD } from './buildSettings.ts';
import { designCanopy } from './canopy/canopy.ts';
import { constructionItems, floorsBuilt, hasConstruction, listedQuantities } from './construction.ts';
import { frameElements } from './frames/frameModel.ts';
import { designFrames } from './frames/frames.ts';
import { hallHangerItems, hallHangers } from './panels/hallHangers.ts';
import { warehousePanels } from './panels/panels.ts';
import { SOILS, WIND_KPA } from './siteLoads.ts';

const enabled: BuildSettings = { ...DEFAULT_BUILD, enabled: true };
const gable = { kind: 'gable', highM: 6, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;

it('adds up the floors of canopy and frames, and leaves out what stands in a building', () => {
  const rooms = applySite(
    syncLinks([room('К', [0, 0], [12, 6, 4]), room('С', [20, 0], [12, 6, 5], { roof: gable })]),
  );
  const items = constructionItems(rooms, enabled);
  expect(items.map(({ key }) => key.slice('build|'.length))).toEqual([
    ...['steel', 'roof', 'xps', 'steelInst', 'roofInst', 'found'],
    ...['strip', 'fill', 'plinth', 'curb', 'floor', 'frame', 'frameInst', 'frameFound'],
  ]);
  expect(items.find(({ key }) => key === 'build|floor')).toMatchObject({ qty: 144, spec: 'плита 180 мм' });
  expect(hasConstruction(rooms, enabled)).toBe(true);
  expect(floorsBuilt(rooms, enabled)).toBe('all');
  const inOldHall = room('Б', [60, 0], [5, 5, 4], { existingBuilding: true });
  expect(floorsBuilt([...rooms, ...applySite([inOldHall])], enabled)).toBe('some');

  const inHall = { existingBuilding: true as const };
  const hall = applySite(syncLinks([room('К', [0, 0], [12, 8, 4], inHall)]));
  for (const [chambers, build] of [
    [hall, enabled],
    [rooms, DEFAULT_BUILD],
    [rooms, undefined],
  ] as const) {
    expect([hasConstruction(chambers, build), constructionItems(chambers, build)]).toEqual([false, []]);
  }
  // Nine hangers of 1 m, two angles each, and 12 m of beam: 1.1 · (9 · 9.62 + 12 · 4.57) kg.
  expect(hallHangerItems(hall).map(({ qty }) => qty)).toEqual([0.156, 0.156]);
});

/** Values on the way to the one meant: 0 before 0,8, 1 before 12, 1400 with a zero too many. */
const HALF_TYPED = [0, 0.05, 0.1, 1, 140, 1400];

function randomProject(seed: number) {
  const random = randomFrom(seed);
  const rooms = randomPlan(random);
  for (const { input } of rooms) {
    const { room, surfaces } = input;
    if (random(3) === 0) {
      const highM = room.height + random(9) - 1;
      const kind = random(2) ? 'gable' : 'shed';
      input.roof = { kind, highM, lowWall: WALLS[random(4)]!, eaveM: random(3) / 4, vergeM: random(3) / 5 };
    }
    for (const surface of surfaces.slice(0, 4)) {
      if (random(6) > 0) continue;
      surface.noPanels = true;
      if (random(2)) surface.bearing = false;
    }
    if (random(12) === 0) surfaces.splice(random(6), 1);
    if (random(12) === 0) room[random(2) ? 'length' : 'height'] = [0.5, 1, 120, 300][random(4)]!;
  }
  const build: BuildSettings = { ...DEFAULT_BUILD, enabled: random(5) > 0 };
  const numbers = (Object.keys(build) as (keyof BuildSettings)[]).filter(
    (key) => typeof build[key] === 'number',
  );
  for (let i = random(4); i > 0; i--) {
    Object.assign(build, { [numbers[random(numbers.length)]!]: HALF_TYPED[random(HALF_TYPED.length)] });
  }
  const pick = <T extends string>(table: Record<T, unknown>) =>
    (Object.keys(table) as T[])[random(Object.keys(table).length)]!;
  Object.assign(build, { wind: pick(WIND_KPA), soil: pick(SOILS), roof: random(2) ? 'gable' : 'shed' });
  if (random(2)) build.frostMt = random(80);
  if (random(3) === 0) build.colRoom = rooms[random(rooms.length)]!.id;
  if (random(2)) build.ceiling = 'contour';
  const building = { ...DEFAULT_SITE_BUILDING, length: 12 + random(20), width: 10 + random(20) };
  const site = { kind: random(3) ? 'new' : 'reconstruction', building } as const;
  return { rooms: applySite(syncLinks(rooms), site), build };
}

/** Paths to everything that is no number although it should be one. */
function notNumbers(value: unknown, path = ''): string[] {
  if (typeof value === 'number') return Number.isFinite(value) ? [] : [path];
  if (typeof value === 'string') return /NaN|undefined|Infinity|∞/.test(value) ? [`${path} ${value}`] : [];
  if (typeof value !== 'object' || value === null) return [];
  return Object.entries(value).flatMap(([key, one]) => notNumbers(one, `${path}.${key}`));
}

it('answers any project with numbers, and soon', () => {
  for (let seed = 1; seed <= Number(process.env.PROJECTS ?? 150); seed++) {
    const { rooms, build } = randomProject(seed);
    const start = performance.now();
    const { frames, ...rest } = designFrames(rooms, build);
    const results = {
      canopy: designCanopy(rooms, build),
      hall: hallHangers(rooms, build),
      frames: frames.map((frame) => ({
        ...frame,
        model: frameElements(frame, rooms.find(({ id }) => id === frame.chamberId)!),
      })),
      rest,
      panels: warehousePanels(rooms, build).map(({ layout }) => layout),
      items: [...constructionItems(rooms, build), ...hallHangerItems(rooms, build)],
    };
    const ms = performance.now() - start;
    expect(notNumbers(results), `project ${seed}`).toEqual([]);
    expect(ms, `project ${seed}`).toBeLessThan(1000);
    expect(
      results.items.filter(({ qty }) => qty < 0),
      `project ${seed}`,
    ).toEqual([]);
  }
});

it('prints the steel to put up as the sum of what is delivered', () => {
  const item = (qty: number, kind: 'supply' | 'work') =>
    ({ title: '', spec: '', qty, unit: 'т', kind }) as Parameters<typeof listedQuantities>[0][number];
  // 21.96 and 0.46 t read as 22.0 and 0.5.
  expect(listedQuantities([item(21.96, 'supply'), item(0.46, 'supply'), item(22.42, 'work')])).toEqual([
    '22,0 т',
    '0,5 т',
    '22,5 т',
  ]);
});
