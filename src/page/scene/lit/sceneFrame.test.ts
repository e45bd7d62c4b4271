/*
 * Checks how a scene is looked at and framed, on whole scenes built from sample rooms rather than
 * on hand-made boxes. Rooms become chambers, then a scene. That scene goes through the choice of
 * camera, the fitting of the picture and the placing of names, and the results are compared as
 * angles, pixels or shares of the picture. No picture is rendered, so what is tested is only the
 * arithmetic that comes before drawing.
 */
import { describe, expect, it } from 'vitest';
import { SAMPLE_SIZES, sampleRooms } from '../../../../tools/objects/sampleProjects.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import { workingChambers } from '../../../core/placement/coolerLoads.ts';
import { DEFAULT_SITE_BUILDING } from '../../../core/plan/building.ts';
import { syncLinks } from '../../../core/plan/links.ts';
import type { ModelElement, ModelPoint } from '../../../core/plan/modelElement.ts';
import type { Chamber, ViewCamera } from '../../../core/records.ts';
import { warehouseScene } from '../../../core/scene/warehouseScene.ts';
import { pointedAt } from './pointedAt.ts';
import { sceneBounds, seenElement } from './sceneBounds.ts';
import { autoCamera, project } from './sceneCamera.ts';
import { frameScene } from './sceneFrame.ts';

const sceneOf = (...chambers: Chamber[]) => warehouseScene(workingChambers(syncLinks(chambers), undefined));
const SIZE = { width: 1800, height: 1000 };
/**
 * The unit's x of 14 lies past the room's end at 12, which pulls the automatic camera to the +x
 * side.
 */
const cold = room('Камера 1', [0, 0], [12, 6, 4], {
  equipment: { cooler: { purpose: 'chilled' }, outdoorUnit: { x: 14, y: 3 } },
});
const warm = (name: string, x: number, width = 6) =>
  room(name, [x, 0], [12, width, 4], { equipment: { cooler: { purpose: 'none' } } });

// The expected azimuth is a side plus a turn: 0 for +x or 270 for −y, then 55 along the longer
// side, 34 along the shorter one and 38 under a canopy.
it.each([
  { what: 'the side of its unit, at an end of the object', scene: sceneOf(cold), az: 55 },
  { what: 'the front, where there is no unit', scene: sceneOf(warm('Склад', 0, 4)), az: 270 + 34 },
  { what: 'the front along the long side', scene: sceneOf(warm('Склад', 0, 40)), az: 270 + 55 },
  { what: 'a canopy from lower down', scene: { ...sceneOf(cold), canopy: true }, az: 38, el: 30 },
])('looks from $what', ({ scene, az, el = 42 }) => {
  expect(autoCamera(scene)).toEqual({ az, el, near: true });
});

it('has every name whole, apart from the others and in the picture, however many rooms there are', () => {
  for (const rooms of SAMPLE_SIZES) {
    const { labels, height } = frameScene(sceneOf(...sampleRooms(rooms)), SIZE)!;
    expect(labels).toHaveLength(rooms);
    for (const { label, x0, x1, y0, y1 } of labels) {
      expect(Math.min(x0, y0, SIZE.width - x1, height - y1)).toBeGreaterThan(0);
      const others = labels.filter((other) => other.label !== label);
      // Two names collide only if they overlap on both axes; names that merely touch pass.
      expect(others.some((other) => x0 < other.x1 && other.x0 < x1 && y0 < other.y1 && other.y0 < y1)).toBe(
        false,
      );
    }
  }
});

describe('the frame', () => {
  const scene = sceneOf(cold);
  const { max } = sceneBounds(scene).box!;

  it('is as low as the object, unless it has to be filled', () => {
    const row = sceneOf(...Array.from({ length: 12 }, (_, i) => warm(`Склад ${i + 1}`, 12 * i)));
    const flat = { cam: { az: 270, el: 10 } };
    // The row is 144 m long and 4 m high, so the height it needs falls below the least one and is
    // raised to 0.36 × 1800 = 648 px.
    expect(frameScene(row, SIZE, flat)!.height).toBe(0.36 * SIZE.width);
    expect(frameScene(row, { ...SIZE, fill: true }, flat)!.height).toBe(SIZE.height);
  });

  it('zooms about its middle and shifts by shares of itself', () => {
    const cam = { az: 30, el: 40 };
    const { target } = frameScene(scene, SIZE, { cam })!.camera;
    const at = (point: ModelPoint, more = {}) =>
      project(frameScene(scene, SIZE, { cam: { ...cam, ...more } })!.camera, point).x;
    // A shift counts in whole pictures but a projected place in halves, so 0.25 of the width moves
    // the middle from 0 to 0.5.
    expect(at(target, { panX: 0.25 })).toBeCloseTo(0.5, 6);
    // The corner lies off the plane of the middle, so its depth does not halve exactly and the
    // ratio is only near 2.
    expect(at(max, { zoom: 2 }) / at(max)).toBeGreaterThan(1.9);
  });

  it('is filled by the rooms, however large the hall around them, unless all of that is asked for', () => {
    const site = { kind: 'reconstruction', building: DEFAULT_SITE_BUILDING } as const;
    const inHall = warehouseScene(workingChambers(syncLinks([cold]), site));
    const lengthOf = (cam?: ViewCamera) => {
      const { camera } = frameScene(inHall, SIZE, cam && { cam })!;
      const ends = [0, 12].map((x) => project(camera, [x, 0, 0]));
      return Math.hypot(ends[1]!.x - ends[0]!.x, ends[1]!.y - ends[0]!.y);
    };
    // Passing on the angles without `near` asks for the whole hall from the same direction.
    const { az, el } = autoCamera(inHall);
    expect(lengthOf() / lengthOf({ az, el })).toBeGreaterThan(2);
  });

  it('leaves out hidden names and keeps those put somewhere by hand', () => {
    const off: [number, number, number] = [0, 0, 2];
    expect(frameScene(scene, SIZE, { labels: { 'Камера 1': { hide: true } } })!.labels).toEqual([]);
    const [moved] = frameScene(scene, SIZE, { labels: { 'Камера 1': { off } } })!.labels;
    // The name stands over the middle of the 12 × 6 m floor; 2 m of the 7.3 are the shift by hand.
    expect(moved!.at).toEqual([6, 3, 7.3].map((value) => expect.closeTo(value, 6)));
  });

  it('tells which room lies under a point', () => {
    const two = sceneOf(cold, warm('Склад', 20));
    const frame = frameScene(two, SIZE, { cam: { az: 270, el: 89 } }, false)!;
    const idAt = (x: number, y: number) => {
      const point = project(frame.camera, [x, y, 4]);
      return pointedAt(
        two,
        frame,
        { x: ((1 + point.x) / 2) * 1800, y: ((1 - point.y) / 2) * frame.height, width: 1800 },
        new Set(),
      )?.roomId;
    };
    // The rooms span x from 0 to 12 and from 20 to 32, so 17 falls into the gap between them.
    expect([idAt(6, 3), idAt(26, 3), idAt(17, 1)]).toEqual(['Камера 1', 'Склад', undefined]);
  });

  it('has nothing to show of an empty object', () => {
    expect(frameScene(sceneOf(), SIZE)).toBeUndefined();
  });
});

it('shows ground works only above the ground', () => {
  const pile = (top: number): ModelElement => ({
    kind: 'box',
    layer: 'foundations',
    min: [0, 0, -2],
    max: [1, 1, top],
    title: '',
    info: '',
  });
  expect(seenElement(pile(-0.5), -0.5)).toBeUndefined();
  // The pile starts at −2 but is cut at the ground level passed in, not at the default one.
  expect(seenElement(pile(0), -0.5)).toMatchObject({ min: [0, 0, -0.5] });
});
