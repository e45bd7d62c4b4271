import { describe, expect, it } from 'vitest';
import type { SurfaceFinish } from '../records.ts';
import { WALLS } from '../room/surfaces.ts';
import { compassPoint, sunAllowance, wallAzimuth } from './solar.ts';

const outdoors = { adjacency: 'outdoor' } as const;
const sun = (wallAAzimuth: number) => ({ enabled: true, wallAAzimuth });

describe('sun on a surface, K', () => {
  it.each([
    // The walls run against the compass: Б faces north-west here.
    { facing: 45, finish: 'medium', walls: [2, 2, 3.5, 3.5] },
    { facing: 270, finish: 'light', walls: [3, 2, 3, 0] },
    { facing: 0, finish: 'dark', walls: [0, 5, 3, 5] },
  ] as const)('walls А to Г, wall А facing $facing°, $finish: $walls', ({ facing, finish, walls }) => {
    expect(WALLS.map((id) => sunAllowance({ ...outdoors, id, finish }, sun(facing)))).toEqual(walls);
  });

  it.each([
    { surface: {}, k: 9 },
    { surface: { finish: 'dark', sunProtection: 'cladding' }, k: 2.75 },
    { surface: { sunProtection: 'shaded' }, k: 0 },
    { surface: { adjacency: 'corridor' }, k: 0 },
    { surface: { id: 'floor' }, k: 0 },
    { surface: { finish: 'toString' as SurfaceFinish }, k: 9 },
  ] as const)('a roof with $surface: $k', ({ surface, k }) => {
    expect(sunAllowance({ ...outdoors, id: 'ceiling', ...surface }, sun(0))).toBe(k);
  });

  it('is nothing while the sun is left out', () => {
    expect(sunAllowance({ ...outdoors, id: 'ceiling' }, { enabled: false, wallAAzimuth: 0 })).toBe(0);
    expect(sunAllowance({ ...outdoors, id: 'ceiling' })).toBe(0);
  });
});

it('names directions', () => {
  expect(WALLS.map((id) => wallAzimuth(id, sun(30)))).toEqual([30, 300, 210, 120]);
  expect(wallAzimuth('ceiling', sun(30))).toBeUndefined();
  expect([0, 22.4, 22.5, 180, 337.4, 337.5, 360].map(compassPoint)).toEqual([
    'север',
    'север',
    'северо-восток',
    'юг',
    'северо-запад',
    'север',
    'север',
  ]);
});
