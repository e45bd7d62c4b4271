// Made-up objects whose construction drawings are looked at and tested.
import { DEFAULT_BUILD } from '../../src/core/construction/buildSettings.ts';
import { DEFAULT_SITE_BUILDING } from '../../src/core/plan/building.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import { applySite } from '../../src/core/plan/site.ts';
import type {
  BuildSettings,
  Chamber,
  RoofInput,
  Site,
  WallId,
  WorkingChamber,
} from '../../src/core/records.ts';
import { applyCity } from '../../src/core/room/buildCity.ts';
import { surfaceOf } from '../../src/core/room/surfaces.ts';
import { crowdedObject } from './crowdedObjects.ts';
import { framedObject, ordinaryObject } from './ordinaryObjects.ts';
import { sampleRooms } from './sampleProjects.ts';
import { room, thickWalled } from './testRooms.ts';

export interface DrawnObject {
  chambers: readonly WorkingChamber[];
  build: BuildSettings;
  meta: { project: string; customer: string; engineer: string; city: string };
}

const gable: RoofInput = { kind: 'gable', highM: 6.5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 };
const shed: RoofInput = { ...gable, kind: 'shed', highM: 5.2 };

interface ObjectPlan {
  rooms: Chamber[];
  city?: string;
  build?: Partial<BuildSettings>;
  site?: Site;
  project?: string;
}

/** A long name, with a line break as text editors write it. */
const LONG_NAME = 'ХОЛОДИЛЬНЫЙ\vСКЛАД «СЕВЕР & ЮГ» <2-Я ОЧЕРЕДЬ> "А" '.repeat(5).slice(0, 200);

const OBJECTS: Record<string, ObjectPlan> = {
  /** One small room, and nothing filled in. */
  small: { rooms: [room('Камера 1', [0, 0], [12, 6, 4])] },
  longName: { rooms: [room('Камера 1', [0, 0], [12, 6, 4], { tRoom: -18 })], project: LONG_NAME },
  corridor: {
    rooms: [
      room('Камера хранения 1', [0, 0], [18, 60, 6], { tRoom: -20 }),
      room('Коридор', [18, 0], [5, 60, 6], { tRoom: 5 }),
      room('Камера хранения 2', [23, 0], [18, 60, 7]),
    ],
    build: { colRoom: 'Коридор' },
  },
  /** Rooms along y, with a common ceiling, two spans and one slope. */
  alongY: {
    rooms: [
      room('Морозильная', [0, 0], [9, 14, 5], { tRoom: -18 }),
      room('Охлаждения', [9, 0], [7, 14, 5]),
      room('Экспедиция', [0, 14], [16, 10, 4.5], { tRoom: 8 }),
    ],
    build: { maxSpanM: 10, roof: 'shed', slopePct: 8, floorRiseM: 1.2 },
  },
  /** Buildings against an old wall, with walls of the building at its eaves and at its gable. */
  oldWall: {
    rooms: [
      againstWalls(room('Пристройка', [0, 18], [24, 12, 5], { roof: gable }), 'wallB'),
      againstWalls(room('Тамбур', [30, 0], [8, 6, 4], { roof: { ...shed, lowWall: 'wallC' } }), 'wallA'),
    ],
    site: { kind: 'reconstruction', building: { ...DEFAULT_SITE_BUILDING, length: 30, width: 18 } },
  },
  /** A canopy and two buildings with roofs of their own. */
  everything: {
    rooms: [
      room('Камера 1', [0, 0], [12, 9, 5], { tRoom: -18 }),
      room('Камера 2', [12, 0], [9, 9, 5], { tRoom: -18 }),
      room('Коридор', [0, 9], [21, 4, 5], { tRoom: 12 }),
      room('Склад тары', [40, 0], [30, 26, 5], { roof: { ...gable, highM: 7 } }),
      room('Цех № 2 <мойка & сушка>', [40, 40], [14, 20, 4], { roof: { ...shed, lowWall: 'wallA' } }),
    ],
    build: { ceiling: 'contour' },
  },
  dozen: {
    rooms: [
      room('Камера 1', [0, -40], [12, 9, 5], { tRoom: -18 }),
      ...Array.from({ length: 12 }, (_, i) =>
        room(`Здание ${i + 1}`, [(i % 4) * 30, Math.floor(i / 4) * 30], [18, 12, 5], { roof: gable }),
      ),
    ],
  },
  ten: { rooms: sampleRooms(10) },
  sixty: { rooms: sampleRooms(60) },
  tiny: {
    rooms: [
      room('ХОЛОДИЛЬНАЯ КАМЕРА ДЛЯ ХРАНЕНИЯ ВАКЦИН И ПРЕПАРАТОВ', [0, 0], [2, 1.6, 2.2], { tRoom: -25 }),
    ],
    build: { overhangM: 0, foundationDepthM: 3.2, floorRiseM: 0.1 },
  },
  tinyBuilding: {
    rooms: [
      room('ПОСТ ОХРАНЫ И ВЕСОВАЯ АВТОМОБИЛЬНАЯ', [0, 0], [3, 2.5, 2.5], { roof: { ...gable, highM: 3 } }),
    ],
    build: { foundationDepthM: 0.6, soilKPa: 60 },
  },
  /** Two equal rooms: the middle of the canopy is the wall between them. */
  twoEqual: { rooms: [room('Камера 1', [0, 0], [6, 6, 4]), room('Камера 2', [6, 0], [6, 6, 4])] },
  /** The plinth ends above the footings. */
  shallowPlinth: {
    rooms: [
      thickWalled(room('Камера 1', [0, 0], [12, 18, 3.5])),
      thickWalled(room('Камера 2', [12, 0], [12, 18, 3.5])),
      room('Коридор', [0, 18], [24, 6, 3.5], { tRoom: 8 }),
    ],
    build: { colRoom: 'Коридор' },
    city: 'Краснодар',
  },
  /** The ridge stands close to a middle column. */
  ridgeAtColumn: {
    rooms: [
      ...[0, 1, 2, 3, 4].map((i) => room(`Камера ${i + 1}`, [6 * i, 0], [6, 12, 6])),
      room('Коридор', [0, 12], [30, 3, 6], { tRoom: 8 }),
      ...[0, 1, 2].map((i) => room(`Камера ${i + 6}`, [10 * i, 15], [10, 9, 6])),
    ],
    build: { colRoom: 'Коридор' },
    city: 'Краснодар',
  },
  /** Low rooms with thick ceilings beside a high one. */
  lowAndHigh: {
    rooms: [
      thickWalled(room('Камера 1', [0, 0], [12, 9, 4], { tRoom: -18 })),
      room('Камера 2', [12, 0], [6, 9, 6]),
      thickWalled(room('Камера 3', [18, 0], [12, 9, 3.9], { tRoom: -18 })),
      room('Камера 4', [30, 0], [12, 9, 4]),
    ],
  },
  /** Rooms without a partition, without an outer wall, and against an old building. */
  leftOut: {
    rooms: [
      room('Цех', [0, 0], [9, 12, 5], { partitionOff: ['Фасовка'], tRoom: 8 }),
      room('Фасовка', [9, 0], [9, 12, 5], { tRoom: 8 }),
      room('Рампа', [18, 0], [6, 12, 4], { panelsOff: ['wallC'], tRoom: 8 }),
      againstWalls(room('Камера', [0, 12], [24, 8, 6.5], { tRoom: -18 }), 'wallD'),
    ],
  },
  /** Two boxes in a building with its own frame, one behind the other in its section. */
  boxesInRow: {
    rooms: [
      room('Сарай', [0, 0], [24, 12, 5], { roof: gable }),
      room('Молочная', [6, 7], [5, 5, 2.6]),
      room('Мясная', [11, 7], [4, 5, 2.6], { tRoom: -18 }),
    ],
  },
  /** A dock under a canopy beside a hall with its own frame, and a box where the slope of its roof is marked. */
  dockAtHall: {
    rooms: [
      room('Склад', [0, 0], [42, 12, 4], { roof: { ...gable, highM: 5 } }),
      room('Мойка', [0, 0], [6, 5, 3]),
      room('Погрузка', [0, 12], [12, 6, 4.5], { tRoom: 8 }),
    ],
  },
  heavy: {
    rooms: [
      room('Склад', [0, 0], [90, 60, 12], { tRoom: -18 }),
      room('Ангар', [0, 90], [120, 50, 10], { roof: { ...gable, highM: 14 } }),
    ],
    build: { sgKPa: 4, w0KPa: 0.85, soilKPa: 100, slopePct: 3, stepM: 12, maxSpanM: 30 },
  },
};

export const DRAWN_OBJECTS = Object.keys(OBJECTS);

const SEEDED: Record<string, (seed: number) => ObjectPlan> = {
  ordinary: ordinaryObject,
  framed: framedObject,
  crowded(seed) {
    const { chambers: rooms, site, build } = crowdedObject(seed);
    return { rooms, ...(site && { site }), ...(build && { build }) };
  },
};

/** Makes one of these objects by its name; "ordinary 17", "framed 17" and "crowded 17" are made from the seed 17. */
export function drawnObject(name: string): DrawnObject {
  const [, kind, seed] = name.match(/^(ordinary|framed|crowded) (\d+)$/) ?? [];
  const plan = seed ? SEEDED[kind!]!(Number(seed)) : OBJECTS[name]!;
  const { rooms, build, site, city = 'Пенза', project = 'Холодильный склад на 2000 т' }: ObjectPlan = plan;
  const isSmall = name === 'small';
  const settings = { ...DEFAULT_BUILD, enabled: true };
  return {
    chambers: applySite(syncLinks(rooms), site),
    build: isSmall ? settings : { ...applyCity(settings, city), ...build },
    meta: {
      project: isSmall ? '' : project,
      customer: isSmall ? '' : 'ООО «Агрофирма Рассвет»',
      engineer: isSmall ? '' : 'Константинов А. В.',
      city: isSmall ? '' : city,
    },
  };
}

function againstWalls(chamber: Chamber, ...walls: WallId[]): Chamber {
  for (const wall of walls) surfaceOf(chamber.input, wall)!.noPanels = true;
  return chamber;
}
