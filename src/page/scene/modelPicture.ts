// A model as the shapes of a vector picture, the farthest first: nearer ones are drawn over them.
import type { ElementRef } from '../../core/plan/elementRef.ts';
import type { ModelElement, ModelLayer, ModelPoint, ModelSpan } from '../../core/plan/modelElement.ts';
import { boxCorners, emptySpan, extendSpan } from '../../core/plan/modelSpan.ts';
import { boxAroundPoints, boxesOverlap, type ScreenBox } from '../drawings/boxes.ts';
import { type ElementState, type ModelShape, pushShapes } from './elementShapes.ts';
import { fitPicture, type ModelCamera, type PicturePlan, type ProjectedPoint } from './modelCamera.ts';
import { MODEL_LAYERS } from './modelLooks.ts';

export interface PictureSettings {
  span: ModelSpan;
  camera: ModelCamera;
  width: number;
  hidden?: readonly ModelLayer[];
  /** Everything before this x is cut away. */
  cutAt?: number | undefined;
  /** 0 … 1: how far the layers are taken apart. */
  explode?: number;
  /** The room whose elements alone are drawn in full. */
  focus?: string | undefined;
}

export interface ModelPicture {
  shapes: ModelShape[];
  /** Where a point of the model lies in the picture. */
  at: (point: ModelPoint) => ProjectedPoint;
}

export function modelPicture(model: readonly ModelElement[], settings: PictureSettings): ModelPicture {
  const { span, camera, width, hidden, cutAt, explode = 0, focus } = settings;
  const liftUnit = explode * Math.max(1.5, 0.3 * (span.max[2] - span.min[2]));
  const liftOf = (layer: ModelLayer) => liftUnit * MODEL_LAYERS[layer].lift;
  const plan = fitPicture(span, camera, width, [Math.min(0, liftOf('foundations')), liftOf('roof')]);
  const isFocused = focus !== undefined && model.some((element) => focusKey(element) === focus);
  const hasRoof = model.some(({ layer }) => layer === 'roof');

  const shapes: ModelShape[] = [];
  for (const [index, whole] of model.entries()) {
    const { layer, group } = whole;
    if (hidden?.includes(layer)) continue;
    // However faint, the many goods of other rooms would add up to solid blocks.
    if (isFocused && layer === 'storage' && group !== `s-${focus}`) continue;
    const element = cutAt === undefined || layer === 'grid' ? whole : cutElement(whole, cutAt);
    if (!element) continue;
    const state: ElementState = {
      index,
      plan,
      lift: liftOf(layer),
      isDimmed: isFocused && layer !== 'grid' && focusKey(whole) !== focus,
      isFocused,
      hasRoof,
    };
    pushShapes(shapes, element, state);
  }
  bringOverGoods(shapes, model, plan);
  shapes.sort((a, b) => b.depth - a.depth);
  return { shapes, at: plan.at };
}

/**
 * Brings what hangs over goods in front of them: one looks from above, so they hide nothing there. The middle of a
 * large block may all the same be nearer than a cooler at the far end of its room. Changes the shapes.
 */
function bringOverGoods(
  shapes: readonly ModelShape[],
  model: readonly ModelElement[],
  { at }: PicturePlan,
): void {
  const rooms = goodsOf(shapes, model).map((goods) => ({ ...goods, box: boxOf(goods, at) }));
  for (const shape of shapes) {
    const element = model[shape.index]!;
    if (element.layer !== 'coolers' || element.kind !== 'box') continue;
    const box = boxOf(element, at);
    const below = rooms.filter(({ max, box: goods }) => {
      return max[2] <= element.min[2] + SAME_PLACE && boxesOverlap(goods, box);
    });
    const nearest = Math.min(...below.map((goods) => goods.nearest));
    // Among themselves they stay in their order.
    if (shape.depth >= nearest) shape.depth = nearest - 0.01 + 1e-5 * (shape.depth - nearest);
  }
}

/** The goods of each room as one block, with the depth of the nearest shape. */
function goodsOf(shapes: readonly ModelShape[], model: readonly ModelElement[]) {
  const rooms = new Map<string | undefined, ModelSpan & { nearest: number }>();
  for (const { index, depth } of shapes) {
    const element = model[index]!;
    if (element.layer !== 'storage' || element.kind !== 'box') continue;
    const { group, min, max } = element;
    const goods = rooms.get(group) ?? { ...emptySpan(), nearest: Infinity };
    rooms.set(group, goods);
    goods.nearest = Math.min(goods.nearest, depth);
    for (const end of [min, max]) extendSpan(goods, end);
  }
  return [...rooms.values()];
}

/** The box around a block in the picture. */
function boxOf(block: ModelSpan, at: PicturePlan['at']): ScreenBox {
  return boxAroundPoints(boxCorners(block).map(at));
}

/** The part of an element from `x` on; nothing when all of it lies before. */
export function cutElement(element: ModelElement, x: number): ModelElement | undefined {
  switch (element.kind) {
    case 'bar': {
      const { a, b } = element;
      if (Math.max(a[0], b[0]) < x - SAME_PLACE) return undefined;
      if (Math.min(a[0], b[0]) >= x || Math.abs(a[0] - b[0]) < SAME_PLACE) return element;
      const share = (x - a[0]) / (b[0] - a[0]);
      const onPlane: ModelPoint = [x, a[1] + share * (b[1] - a[1]), a[2] + share * (b[2] - a[2])];
      return a[0] < x ? { ...element, a: onPlane } : { ...element, b: onPlane };
    }
    case 'box': {
      const { min, max } = element;
      if (max[0] < x) return undefined;
      return min[0] >= x ? element : { ...element, min: [x, min[1], min[2]] };
    }
    default: {
      if (element.pts.every(([px]) => px < x)) return undefined;
      return { ...element, pts: element.pts.map(([px, y, z]) => [Math.max(x, px), y, z]) };
    }
  }
}

const SAME_PLACE = 1e-6;

/** The room that an element belongs to when one room is looked at. */
export function focusKey({ kind, item, group }: ModelElement): string | undefined {
  if (item) return 'id' in item ? item.id : undefined;
  return kind !== 'face' && group && /^[cu]-/.test(group) ? group.slice(2) : undefined;
}

/**
 * How readily an element is pointed at: the lowest rank under the pointer wins. One looks through rooms and faded
 * equipment.
 */
export function reachRank(element: ModelElement, focus: string | undefined): number {
  if (element.layer === 'chambers') return 2;
  return focus === undefined || focusKey(element) === focus ? 0 : 1;
}

/** What a press on an element is about: goods stand for their room, which they fill. */
export function pressedItem({ item, layer, group }: ModelElement): ElementRef | undefined {
  if (item || layer !== 'storage' || !group?.startsWith('s-')) return item;
  return { kind: 'chamber', id: group.slice(2) };
}

/** Whether an element lights up with the one that is pointed at. */
export function lightsUpWith(element: ModelElement, current: ModelElement): boolean {
  if (element === current) return true;
  if (element.kind === 'face' || current.kind === 'face') return false;
  return element.group !== undefined && element.group === current.group;
}
