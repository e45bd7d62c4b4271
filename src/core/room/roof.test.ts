import { describe, expect, it } from 'vitest';
import type { RoofInput, RoomInput } from '../records.ts';
import {
  defaultRoof,
  dimensionsText,
  roofGeom,
  roofPlanes,
  roofText,
  roomVolume,
  surfaceAreaOf,
  wallPolygon,
  wallProfile,
} from './roof.ts';
import { WALLS } from './surfaces.ts';

const room: RoomInput = { length: 12, width: 6, height: 4, tRoom: 2, rhRoom: 85 };
const roof = (change: Partial<RoofInput>): RoofInput => ({
  kind: 'shed',
  highM: 5,
  lowWall: 'wallB',
  eaveM: 0.25,
  vergeM: 0.1,
  ...change,
});
const shed = roofGeom(room, roof({}));
const gable = roofGeom(room, roof({ kind: 'gable' }));

describe('a room of 12 × 6 × 4 m', () => {
  it.each([
    { name: 'flat', roof: undefined, volume: 288, roofArea: 72, walls: [24, 48, 24, 48] },
    // One metre of rise over 6 m: slope length √37.
    { name: 'shed to B', roof: roof({}), volume: 324, roofArea: 12 * Math.sqrt(37), walls: [27, 48, 27, 60] },
    {
      name: 'shed to C',
      roof: roof({ lowWall: 'wallC' }),
      volume: 324,
      roofArea: 6 * Math.sqrt(145),
      walls: [30, 54, 24, 54],
    },
    {
      name: 'gable',
      roof: roof({ kind: 'gable' }),
      volume: 324,
      roofArea: 24 * Math.sqrt(10),
      walls: [27, 48, 27, 48],
    },
    {
      name: 'top below the eaves',
      roof: roof({ highM: 3 }),
      volume: 288,
      roofArea: 72,
      walls: [24, 48, 24, 48],
    },
  ])('$name: areas and volume', ({ roof, volume, roofArea, walls }) => {
    expect(roofGeom(room, roof).volume).toBeCloseTo(volume, 9);
    expect(surfaceAreaOf('ceiling', room, roof)).toBeCloseTo(roofArea, 9);
    expect(surfaceAreaOf('floor', room, roof)).toBe(72);
    for (const [i, wall] of WALLS.entries()) {
      expect(surfaceAreaOf(wall, room, roof)).toBeCloseTo(walls[i]!, 9);
    }
  });

  it.each([
    { roof: undefined, text: 'плоский потолок', size: '12 × 6 × 4 м' },
    { roof: roof({}), text: 'односкатная, уклон 16,7 % (9,5°), вода к стене Б', size: '12 × 6 × 4…5 м' },
    {
      roof: roof({ kind: 'gable', highM: 5.25 }),
      text: 'двухскатная, уклон 41,7 % (22,6°), конёк вдоль длины, скаты к стенам Б и Г',
      size: '12 × 6 × 4…5,3 м',
    },
    {
      roof: roof({ kind: 'gable', lowWall: 'wallC' }),
      text: 'двухскатная, уклон 16,7 % (9,5°), конёк вдоль ширины, скаты к стенам А и В',
      size: '12 × 6 × 4…5 м',
    },
  ])('reads "$text"', ({ roof, text, size }) => {
    const input = { room, ...(roof && { roof }) };
    expect(roofText(input)).toBe(text);
    expect(dimensionsText(input)).toBe(size);
  });
});

describe('wall profiles', () => {
  it.each([
    {
      name: 'up along A',
      g: shed,
      wall: 'wallA',
      profile: [
        [0, 5],
        [6, 4],
      ],
    },
    {
      name: 'down along C',
      g: shed,
      wall: 'wallC',
      profile: [
        [0, 4],
        [6, 5],
      ],
    },
    {
      name: 'level under the high edge',
      g: shed,
      wall: 'wallD',
      profile: [
        [0, 5],
        [12, 5],
      ],
    },
    {
      name: 'over the ridge',
      g: gable,
      wall: 'wallA',
      profile: [
        [0, 4],
        [3, 5],
        [6, 4],
      ],
    },
    {
      name: 'level along the ridge',
      g: gable,
      wall: 'wallB',
      profile: [
        [0, 4],
        [12, 4],
      ],
    },
  ] as const)('$name', ({ g, wall, profile }) => {
    const heights = wallProfile(g, wall).flat();
    expect(heights).toHaveLength(profile.flat().length);
    for (const [i, value] of profile.flat().entries()) expect(heights[i]).toBeCloseTo(value, 9);
  });

  it('has the ridge only between its ends', () => {
    expect(wallProfile(gable, 'wallC', 0, 3).map(([u]) => u)).toEqual([0, 3]);
    expect(wallProfile(gable, 'wallC', 2.5, 3.5).map(([u]) => u)).toEqual([2.5, 3, 3.5]);
  });

  it('falls on over the eaves', () => {
    // 0.6 m outside wall B the shed roof, 1 in 6, lies 0.1 m lower.
    expect(wallProfile(shed, 'wallB', 0, 12, 0.6)[0]![1]).toBeCloseTo(3.9, 9);
  });
});

it('closes the room: neighbouring outlines and planes meet in the same corners', () => {
  const tops = WALLS.flatMap((wall) => wallPolygon(gable, wall).filter(([, , z]) => z > 0));
  const planes = roofPlanes(gable).flat();
  const text = (points: number[][]) =>
    new Set(points.map((point) => point.map((c) => c.toFixed(6)).join(' ')));
  expect(text(tops)).toEqual(text(planes));
  expect(wallPolygon(gable, 'wallA')).toHaveLength(5);
});

it('rounds the top of a new roof to 0.1 m', () => {
  expect([4, 3.25].map((height) => defaultRoof({ height }, 'shed').highM)).toEqual([5, 4.3]);
});

it('leaves no less than no air beside the rooms inside', () => {
  expect([88, 300].map((volumeM3) => roomVolume({ room, inner: { volumeM3, floorM2: 20 } }))).toEqual([
    200, 0,
  ]);
});
