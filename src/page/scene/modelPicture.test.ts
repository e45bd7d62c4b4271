/*
 * Pins the path from model elements to vector shapes with exact numbers: fitting and zooming,
 * cutting, shading, depth order, pointer reach, dimming and the lifting of layers. Nothing is
 * mocked, so a picture test runs the camera fit and the shape builder together, and a change in
 * either can move its numbers. The fixtures are shared constants that tests spread into new
 * objects. A shape is traced back to its element by `index`, the element's place in the model
 * array, so the order of each array matters.
 */
import { expect, it } from 'vitest';
import type { ModelElement, ModelPoint } from '../../core/plan/modelElement.ts';
import type { ModelShape } from './elementShapes.ts';
import { fitPicture, type ModelCamera, VIEWS, zoomCamera } from './modelCamera.ts';
import { shadeColour } from './modelLooks.ts';
import { cutElement, focusKey, modelPicture, reachRank } from './modelPicture.ts';

/**
 * Picks the first and fourth views by position, so reordering `VIEWS` changes the expected numbers
 * here.
 */
const [iso, , , alongLength] = VIEWS;
const camera: ModelCamera = { yaw: iso.yaw, pitch: iso.pitch, zoom: 1, pan: { x: 0, y: 0 } };
const room = { min: [0, 0, 0] as ModelPoint, max: [12, 6, 4] as ModelPoint };
const piece = { layer: 'trusses', title: '', info: '' } as const;

it('fits a room into the picture', () => {
  const plan = fitPicture(room, camera, 960);
  // At this angle the room spans about 13.27 by 9.07 m. Height limits the fit: 600 / 9.07 × 0.94 ≈
  // 62.18, which leaves 18 units above and below.
  expect(plan.scale).toBeCloseTo(62.18, 2);
  const at = (point: ModelPoint) => {
    const { x, y } = plan.at(point);
    return [x, y].map((value) => Number(value.toFixed(1)));
  };
  expect(at([0, 0, 0])).toEqual([281.4, 582]);
  expect(at([12, 6, 4])).toEqual([678.6, 18]);
});

it('zooms about a point, and at a limit moves nothing', () => {
  // The point is 100 units right of the middle, so the pan becomes 100 × (1 − 1.25) = −25.
  expect(zoomCamera(camera, 1.25, 960, { x: 580, y: 300 }).pan).toEqual({ x: -25, y: 0 });
  const limit = { ...camera, zoom: 30, pan: { x: 7, y: 3 } };
  expect(zoomCamera(limit, 1.25, 960, { x: 580, y: 300 })).toEqual(limit);
});

it('cuts bars and boxes at a plane and presses faces onto it', () => {
  const bar: ModelElement = { ...piece, kind: 'bar', a: [0, 0, 0], b: [10, 0, 5], w: 0.1 };
  expect(cutElement(bar, 4)).toMatchObject({ a: [4, 0, 2], b: [10, 0, 5] });
  // With the ends swapped the share is 0.6 instead of 0.4, yet z is still 2, and the bar keeps its
  // direction.
  expect(cutElement({ ...bar, a: bar.b, b: bar.a }, 4)).toMatchObject({ a: [10, 0, 5], b: [4, 0, 2] });
  expect(cutElement(bar, 11)).toBeUndefined();
  const face: ModelElement = {
    ...piece,
    kind: 'face',
    pts: [
      [0, 0, 0],
      [10, 0, 0],
      [10, 5, 0],
    ],
  };
  // Points before the plane are moved onto it, not clipped, so the number of points stays the
  // same.
  expect(cutElement(face, 4)).toMatchObject({
    pts: [
      [4, 0, 0],
      [10, 0, 0],
      [10, 5, 0],
    ],
  });
  const box: ModelElement = { ...piece, kind: 'box', ...room };
  expect(cutElement(box, 4)).toMatchObject({ min: [4, 0, 0], max: [12, 6, 4] });
  expect(cutElement(box, 12.1)).toBeUndefined();
  // Lies before the plane by less than the tolerance of 1e-6, so the very same object comes back.
  const across: ModelElement = { ...bar, a: [4 - 1e-7, 0, 0], b: [4 - 1e-7, 6, 0] };
  expect(cutElement(across, 4)).toBe(across);
});

it('shades a colour', () => {
  expect(shadeColour('#d5d8dc', 0.78)).toBe('rgb(166,168,172)');
  expect(shadeColour('#d5d8dc', 2)).toBe('rgb(255,255,255)');
});

const chamber = (id: string, x: number): ModelElement => ({
  ...piece,
  kind: 'box',
  layer: 'chambers',
  min: [x, 0, 0],
  max: [x + 4, 4, 4],
  group: `c-${id}`,
  item: { kind: 'chamber', id },
});
const cooler: ModelElement = {
  ...piece,
  kind: 'box',
  layer: 'coolers',
  min: [1, 1, 3],
  max: [2, 2, 3.5],
  item: { kind: 'cooler', id: 'a', i: 0 },
};
const span = { min: [0, 0, 0] as ModelPoint, max: [10, 4, 4] as ModelPoint };

const isInReach = ({ look }: ModelShape) => !look.includes('pointer-events:none');

it('leaves what is in a chamber within the reach of the pointer, and under a roof all of it', () => {
  const model = [chamber('a', 0), cooler];
  const { shapes } = modelPicture(model, { span, camera, width: 960 });
  expect(shapes.filter(({ index }) => index === 1).every(isInReach)).toBe(true);
  // Six faces are drawn, and the three behind the cooler take the pointer.
  const faces = shapes.filter(({ index }) => index === 0);
  // Shapes come farthest first, so the three leading entries are the back faces.
  expect(faces.map(isInReach)).toEqual([true, true, true, false, false, false]);
  const roof: ModelElement = {
    ...piece,
    kind: 'face',
    layer: 'roof',
    pts: [
      [0, 0, 5],
      [4, 0, 5],
      [4, 4, 5],
    ],
  };
  const underRoof = modelPicture([...model, roof], { span, camera, width: 960 }).shapes;
  expect([...new Set(underRoof.filter(isInReach).map(({ index }) => index))]).toEqual([1]);
});

it('draws a cooler over the goods below it', () => {
  // Seen from the corner of the room: the middle of the goods is nearer than the cooler at its far wall.
  const model: ModelElement[] = [
    { ...piece, kind: 'box', layer: 'coolers', group: 'u-1', min: [5, 5.4, 3.4], max: [6.4, 6, 3.9] },
    { ...piece, kind: 'box', layer: 'storage', group: 's-1', min: [0, 0, 0], max: [12, 6, 3] },
  ];
  const { shapes } = modelPicture(model, { span: room, camera, width: 960 });
  // The goods end at 3 m, below the cooler at 3.4 m, so cooler shapes that are not already nearer
  // get a depth just under that of the nearest goods and sort last.
  expect(shapes.map(({ index }) => index)).toEqual([1, 1, 1, 0, 0, 0]);
});

it('dims all but the room that is looked at', () => {
  const goods: ModelElement = { ...cooler, layer: 'storage', group: 's-a', item: undefined! };
  // The spread brought the cooler's item along, and `focusKey` prefers an item to a group. Without
  // one, `s-a` yields no key, so goods are dimmed even in their own room.
  delete goods.item;
  expect([chamber('a', 0), cooler, goods].map(focusKey)).toEqual(['a', 'a', undefined]);
  const model = [chamber('a', 0), chamber('b', 5), cooler, goods];
  const opacities = (focus?: string) => {
    const { shapes } = modelPicture(model, { span, camera, width: 960, focus });
    const lookOf = (i: number) => shapes.find(({ index }) => index === i)!.look;
    return model.map((_, i) => Number(/fill-opacity:([\d.]+)/.exec(lookOf(i))![1]));
  };
  expect(opacities('a')).toEqual([0.4, 0, 0.9, 0.225]);
  // Goods of another room are skipped entirely, so `opacities` would find no shape for index 3
  // here.
  const { shapes } = modelPicture(model, { span, camera, width: 960, focus: 'b' });
  expect(shapes.some(({ index }) => index === 3)).toBe(false);
  // A focus that matches no element counts as none, so the goods remain.
  expect(opacities('nobody')).toEqual([0.22, 0.22, 0.9, 0.9]);
});

it('lets the pointer through rooms and faded equipment to what is looked at', () => {
  const model = [chamber('a', 0), cooler];
  const ranks = (focus?: string) => model.map((element) => reachRank(element, focus));
  expect([ranks(), ranks('a'), ranks('b')]).toEqual([
    [2, 0],
    [2, 0],
    [2, 1],
  ]);
});

it('lifts the layers apart within the picture', () => {
  const roof: ModelElement = {
    ...piece,
    kind: 'face',
    layer: 'roof',
    pts: [
      [0, 0, 4],
      [10, 0, 4],
      [10, 4, 4],
    ],
  };
  const ys = (explode: number) => {
    const side = { ...camera, ...alongLength };
    const { shapes } = modelPicture([chamber('a', 0), roof], { span, camera: side, width: 960, explode });
    // Coordinates alternate between x and y, so odd positions hold the heights.
    return shapes.flatMap(({ points }) =>
      points.split(' ').flatMap((value, i) => (i % 2 ? [Number(value)] : [])),
    );
  };
  const [top, ...rest] = ys(1).sort((a, b) => a - b);
  // A step is 1.5 m: the roof rises by 4.5 of them over the room of 4 m, and 2 below it are left for foundations.
  expect(top).toBeCloseTo(18, 0);
  // The fitted height is 3 + 4 + 6.75 = 13.75 m over 564 units; from the chamber's floor to the
  // lifted roof it is 10.75 m.
  expect(rest.at(-1)! - top!).toBeCloseTo((564 * 10.75) / 13.75, 0);
});
