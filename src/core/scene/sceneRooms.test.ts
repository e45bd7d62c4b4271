/*
 * Checks what the lit 3D scene is made of: room shells with seams, door boxes, labels, and the
 * same parts turned under a canopy. Rooms pass through `syncLinks` and then `workingChambers`
 * before a scene is built, as the scene functions take working chambers. Most cases use a room of
 * 12 × 6 × 4 m at the origin, so plan coordinates equal the room's own.
 */
import { describe, expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { DEFAULT_BUILD } from '../construction/buildSettings.ts';
import { designCanopy } from '../construction/canopy/canopy.ts';
import { workingChambers } from '../placement/coolerLoads.ts';
import { syncLinks } from '../plan/links.ts';
import type { Chamber, Door } from '../records.ts';
import type { Point3 } from '../room/roof.ts';
import { canopyScene } from './canopyScene.ts';
import { doorElements } from './doorElements.ts';
import { sceneRooms } from './sceneRooms.ts';
import { warehouseScene } from './warehouseScene.ts';

const working = (...chambers: Chamber[]) => workingChambers(syncLinks(chambers), undefined);
const chamber = room('Камера 1', [0, 0], [12, 6, 4]);
/**
 * Three digits mean a tolerance of 0.0005 m, fine enough to tell 2.999 from 3.001 in the steps
 * below.
 */
const close = (point: readonly number[]) => point.map((value) => expect.closeTo(value, 3));

describe('a room alone', () => {
  const [alone] = sceneRooms(working(chamber));

  it('has four walls into the room, a ceiling and the joints of its panels', () => {
    const { walls, roof, floor, tone } = alone!;
    // These normals point into the room, opposite to those of `chamberFaces`.
    expect(walls.map(({ n }) => n)).toEqual([
      close([1, 0, 0]),
      close([0, 1, 0]),
      close([-1, 0, 0]),
      close([0, -1, 0]),
    ]);
    expect(roof).toHaveLength(1);
    expect(floor).toEqual([close([0, 0, 0]), close([12, 6, 0])]);
    expect(tone).toBe('chilled');
    // Panels of 1150 mm from 100 mm before the corner on.
    const joints = walls[1]!.seams.map(([[x]]) => x);
    expect(joints).toEqual(close(Array.from({ length: 10 }, (_, i) => 1.05 + 1.15 * i)));
    // Seams stop 0.02 m short of the floor and of the 4 m ceiling.
    expect(walls[1]!.seams[0]).toEqual([close([1.05, 0, 0.02]), close([1.05, 0, 3.98])]);
  });

  it('has its name above it', () => {
    expect(warehouseScene(working(chamber)).labels).toEqual([
      { id: 'Камера 1', at: [6, 3, 5.3], title: 'Камера 1', sub: '+2 °C', tone: 'chilled' },
    ]);
  });
});

it('draws the ends of a gable roof up to the ridge', () => {
  const roof = { kind: 'gable', highM: 5.5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  const [gable] = sceneRooms(working(room('Камера 1', [0, 0], [12, 6, 4], { roof })));
  // Walls A and C are the gable ends, so the ridge adds a fifth corner to each of them.
  expect(gable!.walls.map(({ pts }) => pts.length)).toEqual([5, 4, 5, 4]);
  expect(gable!.walls[0]!.top[1]).toEqual(close([0, 3, 5.5]));
  expect(gable!.roof.map(({ slope, seams }) => [slope, seams.length])).toEqual([
    [true, 0],
    [true, 0],
  ]);
});

it('raises a wall where a higher neighbour stands, on walls that run against the plan too', () => {
  // Neighbours from 3 to 5 m and 6 m high, before wall B and before wall A.
  const before = room('Б', [3, -2], [2, 2, 6]);
  const beside = room('А', [-2, 3], [2, 2, 6]);
  const [first] = sceneRooms(working(chamber, before, beside));
  // Sorting by the coordinate along the wall makes the result independent of its direction: wall A
  // runs against y, yet must give the same steps as wall B.
  const topOf = (wall: number, along: (point: Point3) => number) =>
    first!.walls[wall]!.top.map((point) => [along(point), point[2]]).sort(([a], [b]) => a! - b!);
  // Each change of height takes two points 1 mm to either side of the neighbour's edge, which also
  // keeps the sorted order definite.
  const step = (end: number) =>
    [
      [0, 4],
      [2.999, 4],
      [3.001, 6],
      [4.999, 6],
      [5.001, 4],
      [end, 4],
    ].map(close);
  expect(topOf(1, ([x]) => x)).toEqual(step(12));
  expect(topOf(0, ([, y]) => y)).toEqual(step(6));
});

// The outer reach depends on what lies 0.3 m beyond the wall: 0.06 m to the street, 0.15 m where
// another room stands. A door of 4.5 m in a 4 m room is cut to 4 − 0.2 = 3.8 m.
it.each([
  { what: 'to the street', others: [], height: 2.2, x: [-0.06, 0.15], top: 2.2 },
  {
    what: 'into another room',
    others: [room('А', [-4, 0], [4, 6, 4])],
    height: 2.2,
    x: [-0.15, 0.15],
    top: 2.2,
  },
  { what: 'higher than its room', others: [], height: 4.5, x: [-0.06, 0.15], top: 3.8 },
])('has a door $what', ({ others, height, x, top }) => {
  const door: Door = { ...chamber.input.door, wall: 'wallA', position: 0.5, width: 1.2, height };
  const [box] = doorElements(working(room('Камера 1', [0, 0], [12, 6, 4], { door }), ...others));
  // Along the wall the middle is at 0.5 × 6 = 3 m, so a width of 1.2 m takes 2.4 … 3.6.
  expect([box!.min, box!.max]).toEqual([close([x[0]!, 2.4, 0]), close([x[1]!, 3.6, top])]);
});

it('shows an existing room as it is: without walls, without doors, with a quiet name', () => {
  const { rooms, els, labels } = warehouseScene(
    working(room('Офис', [0, 0], [6, 5, 3], { existingRoom: true, tRoom: 20 })),
  );
  expect(rooms).toEqual([]);
  expect(els.map(({ tone }) => tone)).toEqual(['existing']);
  // An existing room has its label only 0.4 m above its 3 m height, and its tone is plain whatever
  // the temperature.
  expect(labels).toEqual([{ id: 'Офис', at: [3, 2.5, 3.4], title: 'Офис', sub: '+20 °C', tone: 'plain' }]);
});

it('turns everything with a canopy that runs along y', () => {
  const chambers = working(room('Камера 1', [0, 0], [6, 20, 4], { tRoom: -18 }));
  const build = { ...DEFAULT_BUILD, enabled: true };
  const scene = canopyScene(chambers, designCanopy(chambers, build), build);
  const [only] = scene.rooms;
  const [a, b] = only!.floor;
  // The 6 × 20 m floor must come out as 20 × 6. Absolute differences are compared, since a turn
  // may swap which corner has the smaller coordinates.
  expect([Math.abs(a[0] - b[0]), Math.abs(a[1] - b[1])]).toEqual(close([20, 6]));
  expect(only!.walls[1]!.n).toEqual(close([1, 0, 0]));
  for (const element of scene.els) {
    // Turning a box can exchange its corners, so `min` has to be sorted against `max` again on
    // every axis.
    if (element.kind === 'box') expect(element.min.every((value, i) => value <= element.max[i]!)).toBe(true);
  }
  expect(scene.canopy).toBe(true);
  expect(scene.ground).toBeLessThanOrEqual(0);
});

it('has nothing to say of an empty project', () => {
  // `toEqual` ignores keys that are undefined, so this does not tell an absent `ground` from an
  // undefined one.
  expect(warehouseScene([])).toEqual({ els: [], labels: [], rooms: [], canopy: false });
});
