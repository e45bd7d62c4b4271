// A model as the shapes of a vector picture, the farthest first: nearer ones are drawn over them.
import type { ElementRef } from '../../core/plan/elementRef.ts';
import type {
  ModelBar,
  ModelBox,
  ModelElement,
  ModelFace,
  ModelLayer,
  ModelPoint,
  ModelSpan,
} from '../../core/plan/modelElement.ts';
import { fitPicture, type ModelCamera, type PicturePlan } from './modelCamera.ts';
import { colourOf, MODEL_LAYERS, shadeColour } from './modelLooks.ts';

export interface ModelShape {
  /** Of the element in the model. */
  index: number;
  depth: number;
  /** The outline as path data. */
  d: string;
  isLine: boolean;
  fill?: string;
  fillOpacity?: number;
  stroke: string;
  strokeOpacity?: number;
  width: number;
  dash?: string;
  takesPointer: boolean;
}

export interface PictureSettings {
  span: ModelSpan;
  camera: ModelCamera;
  width: number;
  hidden?: ReadonlySet<ModelLayer>;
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
  at: (point: ModelPoint) => { x: number; y: number };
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
    const { layer } = whole;
    if (hidden?.has(layer)) continue;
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
    if (element.kind === 'bar') shapes.push(barShape(element, state));
    else if (element.kind === 'face') shapes.push(faceShape(element, state));
    else pushBoxShapes(shapes, element, state);
  }
  shapes.sort((a, b) => b.depth - a.depth);
  return { shapes, at: (point) => plan.place(plan.project(point)) };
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

// ---------------------------------------------------------------- shapes

interface ElementState {
  index: number;
  plan: PicturePlan;
  lift: number;
  /** Another room is looked at. */
  isDimmed: boolean;
  /** Some room is looked at. */
  isFocused: boolean;
  hasRoof: boolean;
}

function barShape({ a, b, w, layer }: ModelBar, { index, plan, lift, isDimmed }: ElementState): ModelShape {
  const [from, to] = [raised(a, lift, plan), raised(b, lift, plan)];
  const thick = Math.max(layer === 'bracing' ? 1 : 1.4, Math.min(9, 0.75 * w * plan.scale));
  return {
    index,
    depth: (from.depth + to.depth) / 2,
    d: pathOf([from, to]),
    isLine: true,
    stroke: MODEL_LAYERS[layer].colour,
    ...(isDimmed && { strokeOpacity: 0.25 }),
    width: layer === 'grid' ? 0.8 : thick,
    ...(layer === 'grid' && { dash: '10 3 2 3' }),
    ...(layer === 'bracing' && { dash: '5 3' }),
    takesPointer: layer !== 'grid',
  };
}

/** The corners of a box are numbered 4x + 2y + z, where each is 0 at the lower and 1 at the upper end. */
const BOX_FACES: readonly { normal: ModelPoint; shade: number; corners: readonly number[] }[] = [
  { normal: [0, 0, 1], shade: 1, corners: [1, 5, 7, 3] },
  { normal: [0, 0, -1], shade: 0.6, corners: [0, 2, 6, 4] },
  { normal: [-1, 0, 0], shade: 0.78, corners: [0, 1, 3, 2] },
  { normal: [1, 0, 0], shade: 0.78, corners: [4, 6, 7, 5] },
  { normal: [0, -1, 0], shade: 0.88, corners: [0, 4, 5, 1] },
  { normal: [0, 1, 0], shade: 0.88, corners: [2, 3, 7, 6] },
];

/** Chambers are looked into: they show all six faces, other boxes those that the viewer sees. */
function pushBoxShapes(shapes: ModelShape[], box: ModelBox, state: ElementState): void {
  const { min, max, layer } = box;
  const { index, plan, lift, hasRoof } = state;
  const isChamber = layer === 'chambers';
  const look = boxLook(box, state);
  const base = colourOf(box);
  const ends = [min, max] as const;
  const placed = [0, 1, 2, 3, 4, 5, 6, 7].map((corner) =>
    raised([ends[corner >> 2]![0], ends[(corner >> 1) & 1]![1], ends[corner & 1]![2]], lift, plan),
  );
  for (const { normal, corners, shade } of BOX_FACES) {
    const isFacing = plan.isFacing(normal);
    if (!isFacing && !isChamber) continue;
    const points = corners.map((corner) => placed[corner]!);
    shapes.push({
      index,
      depth: meanDepth(points),
      d: pathOf(points),
      isLine: false,
      fill: shadeColour(base, shade),
      ...look,
      takesPointer: takesPointer(layer, isFacing, hasRoof),
    });
  }
}

type Look = Pick<ModelShape, 'fillOpacity' | 'stroke' | 'width' | 'strokeOpacity'>;

function boxLook({ tone, layer }: ModelBox, { isDimmed, isFocused }: ElementState): Look {
  const isChamber = layer === 'chambers';
  const isExisting = tone === 'existing';
  const inFocus = isChamber && isFocused && !isDimmed;
  const base = isChamber ? (inFocus ? 0.4 : 0.22) : layer === 'floor' ? 0.7 : 0.9;
  if (isDimmed) {
    const stroke = isExisting ? 'var(--model-existing-dim)' : OUTLINE[isChamber ? 'chamber' : 'other'];
    return isChamber
      ? { fillOpacity: 0, stroke, width: 0.7, strokeOpacity: 0.45 }
      : { fillOpacity: 0.25 * base, stroke, width: 0.5, strokeOpacity: 0.3 };
  }
  if (isExisting) return { fillOpacity: 0.18, stroke: OUTLINE.existing, width: 0.45 };
  if (inFocus) return { fillOpacity: base, stroke: OUTLINE.focused, width: 1.4 };
  if (isChamber) return { fillOpacity: base, stroke: OUTLINE.chamber, width: 0.9 };
  return { fillOpacity: base, stroke: OUTLINE.other, width: 0.5 };
}

const OUTLINE = {
  existing: 'var(--model-existing)',
  focused: 'var(--model-focused)',
  chamber: 'var(--model-chamber)',
  sheet: 'var(--model-sheet)',
  other: 'var(--model-edge)',
};

/** A face wins over a box or a bar at the same depth. */
const FACE_FIRST = 0.5;

function faceShape(
  face: ModelFace,
  { index, plan, lift, isDimmed, isFocused, hasRoof }: ElementState,
): ModelShape {
  const { layer } = face;
  const isChamber = layer === 'chambers';
  const inFocus = isChamber && isFocused && !isDimmed;
  const points = face.pts.map((point) => raised(point, lift, plan));
  const outline = inFocus ? 'focused' : isChamber ? 'chamber' : 'sheet';
  const opacity = isChamber ? (inFocus ? 0.45 : 0.26) : 0.32;
  return {
    index,
    depth: meanDepth(points) - FACE_FIRST,
    d: pathOf(points),
    isLine: false,
    fill: colourOf(face),
    fillOpacity: isDimmed ? 0 : opacity,
    stroke: OUTLINE[outline],
    width: inFocus ? 1.4 : isDimmed ? 0.7 : 0.8,
    ...(isDimmed && { strokeOpacity: 0.45 }),
    takesPointer: takesPointer(layer, isCounterClockwise(points), hasRoof),
  };
}

/**
 * What stands under a roof or in a chamber stays within reach: of a chamber only the far faces can be pointed at,
 * which have the same outline.
 */
function takesPointer(layer: ModelLayer, isFacing: boolean, hasRoof: boolean): boolean {
  if (layer === 'roof') return false;
  return layer !== 'chambers' || !(hasRoof || isFacing);
}

/** Outlines run counter-clockwise when seen from outside. */
function isCounterClockwise(points: readonly { x: number; y: number }[]): boolean {
  const area = points.reduce((sum, p, i) => {
    const q = points[(i + 1) % points.length]!;
    return sum + p.x * q.y - q.x * p.y;
  }, 0);
  return area < 0; // y runs downwards
}

function raised([x, y, z]: ModelPoint, lift: number, plan: PicturePlan) {
  return plan.place(plan.project([x, y, z + lift]));
}

function meanDepth(points: readonly { depth: number }[]): number {
  return points.reduce((sum, { depth }) => sum + depth, 0) / points.length;
}

function pathOf(points: readonly { x: number; y: number }[]): string {
  const corners = points.map(({ x, y }) => `${Math.round(10 * x) / 10} ${Math.round(10 * y) / 10}`);
  return `M${corners.join('L')}${points.length > 2 ? 'Z' : ''}`;
}
