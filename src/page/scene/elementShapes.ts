// The shapes that one element of a model is drawn with, and how they look. Turning a model makes thousands of them at
// every step.
import type {
  ModelBar,
  ModelBox,
  ModelElement,
  ModelFace,
  ModelLayer,
  ModelPoint,
} from '../../core/plan/modelElement.ts';
import { clamp, sumOf } from '../../core/text/numbers.ts';
import type { PicturePlan, ProjectedPoint } from './modelCamera.ts';
import { colourOf, MODEL_LAYERS, shadeColour } from './modelLooks.ts';

export interface ModelShape {
  /** Place of the element in the model. */
  index: number;
  depth: number;
  /** The corners, as a polygon has them. */
  points: string;
  isLine: boolean;
  isDashed?: true;
  /** Width of the outline. */
  width: number;
  /** Look as CSS declarations. */
  look: string;
}

export interface ElementState {
  index: number;
  plan: PicturePlan;
  lift: number;
  /** Another room is looked at. */
  isDimmed: boolean;
  /** Some room is looked at. */
  isFocused: boolean;
  hasRoof: boolean;
}

export function pushShapes(shapes: ModelShape[], element: ModelElement, state: ElementState): void {
  if (element.kind === 'bar') shapes.push(barShape(element, state));
  else if (element.kind === 'face') shapes.push(faceShape(element, state));
  else pushBoxShapes(shapes, element, state);
}

function barShape({ a, b, w, layer }: ModelBar, { index, plan, lift, isDimmed }: ElementState): ModelShape {
  const [from, to] = [raised(a, lift, plan), raised(b, lift, plan)];
  const thick = clamp(0.75 * w * plan.scale, layer === 'bracing' ? 1 : 1.4, 9);
  const width = layer === 'grid' ? 0.8 : Math.round(100 * thick) / 100;
  const dash = layer === 'grid' ? '10 3 2 3' : layer === 'bracing' ? '5 3' : undefined;
  const look = `fill:none;stroke:${MODEL_LAYERS[layer].colour};stroke-width:${width}`;
  const dimmed = isDimmed ? ';stroke-opacity:.25' : '';
  const dashes = dash ? `;stroke-dasharray:${dash}` : '';
  return {
    index,
    depth: (from.depth + to.depth) / 2,
    points: `${cornerText(from)} ${cornerText(to)}`,
    isLine: true,
    ...(dash && { isDashed: true }),
    width,
    look: look + dimmed + dashes + (layer === 'grid' ? OUT_OF_REACH : ''),
  };
}

const OUT_OF_REACH = ';pointer-events:none';

/** The corners of a box are numbered 4x + 2y + z, where each is 0 at the lower and 1 at the upper end. */
export const BOX_FACES: readonly {
  normal: ModelPoint;
  shade: number;
  corners: readonly [number, number, number, number];
}[] = [
  { normal: [0, 0, 1], shade: 1, corners: [1, 5, 7, 3] },
  { normal: [0, 0, -1], shade: 0.6, corners: [0, 2, 6, 4] },
  { normal: [-1, 0, 0], shade: 0.78, corners: [0, 1, 3, 2] },
  { normal: [1, 0, 0], shade: 0.78, corners: [4, 6, 7, 5] },
  { normal: [0, -1, 0], shade: 0.88, corners: [0, 4, 5, 1] },
  { normal: [0, 1, 0], shade: 0.88, corners: [2, 3, 7, 6] },
];

/**
 * Adds the faces of a box. Chambers are looked into: they show all six faces, other boxes those that the viewer sees.
 */
function pushBoxShapes(shapes: ModelShape[], box: ModelBox, state: ElementState): void {
  const { layer, min, max } = box;
  const { index, plan, lift, hasRoof } = state;
  const isChamber = layer === 'chambers';
  const outline = boxOutline(box, state);
  const looks = faceLooks(outline, colourOf(box));
  const corners: ProjectedPoint[] = [];
  const texts: string[] = [];
  for (const x of [min[0], max[0]]) {
    for (const y of [min[1], max[1]]) {
      for (const z of [min[2], max[2]]) {
        const corner = plan.at([x, y, z + lift]);
        corners.push(corner);
        texts.push(cornerText(corner));
      }
    }
  }
  for (let i = 0; i < BOX_FACES.length; i++) {
    const { normal, corners: numbers } = BOX_FACES[i]!;
    const isFacing = plan.isFacing(normal);
    if (!isFacing && !isChamber) continue;
    const [a, b, c, d] = numbers;
    shapes.push({
      index,
      depth: (corners[a]!.depth + corners[b]!.depth + corners[c]!.depth + corners[d]!.depth) / 4,
      points: `${texts[a]} ${texts[b]} ${texts[c]} ${texts[d]}`,
      isLine: false,
      width: outline.width,
      look: looks[takesPointer(layer, isFacing, hasRoof) ? 'within' : 'beyond'][i]!,
    });
  }
}

interface Outline {
  width: number;
  look: string;
}

/** The looks of the six faces of a box, within and out of the pointer's reach. */
interface FaceLooks {
  within: readonly string[];
  beyond: readonly string[];
}

/** Looks that were made already: boxes come by the thousand and share a few. */
const knownLooks = new WeakMap<Outline, Map<string, FaceLooks>>();

function faceLooks(outline: Outline, colour: string): FaceLooks {
  const known = knownLooks.get(outline) ?? new Map<string, FaceLooks>();
  knownLooks.set(outline, known);
  let looks = known.get(colour);
  if (!looks) {
    const within = BOX_FACES.map(({ shade }) => `fill:${shadeColour(colour, shade)};${outline.look}`);
    looks = { within, beyond: within.map((look) => look + OUT_OF_REACH) };
    known.set(colour, looks);
  }
  return looks;
}

/** An outline with its look. `stroke` is a token of the page. */
function outlined(opacity: number, stroke: string, width: number, strokeOpacity = 1): Outline {
  const outline = `stroke:var(--model-${stroke});stroke-width:${width};stroke-opacity:${strokeOpacity}`;
  return { width, look: `fill-opacity:${opacity};${outline}` };
}

const CHAMBER = {
  plain: outlined(0.22, 'chamber', 0.9),
  focused: outlined(0.4, 'focused', 1.4),
  dimmed: outlined(0, 'chamber', 0.7, 0.45),
};
const EXISTING = {
  plain: outlined(0.18, 'existing', 0.45),
  dimmed: outlined(0, 'existing-dim', 0.7, 0.45),
};
const FLOOR = { plain: outlined(0.7, 'edge', 0.5), dimmed: outlined(0.175, 'edge', 0.5, 0.3) };
const OTHER = { plain: outlined(0.9, 'edge', 0.5), dimmed: outlined(0.225, 'edge', 0.5, 0.3) };

function boxOutline({ tone, layer }: ModelBox, { isDimmed, isFocused }: ElementState): Outline {
  if (layer === 'chambers') {
    if (tone === 'existing') return isDimmed ? EXISTING.dimmed : EXISTING.plain;
    return CHAMBER[isDimmed ? 'dimmed' : isFocused ? 'focused' : 'plain'];
  }
  return (layer === 'floor' ? FLOOR : OTHER)[isDimmed ? 'dimmed' : 'plain'];
}

/** A face wins over a box or a bar at the same depth. */
const FACE_FIRST = 0.5;

function faceShape(face: ModelFace, state: ElementState): ModelShape {
  const { layer } = face;
  const { index, plan, lift, isDimmed, isFocused, hasRoof } = state;
  const isChamber = layer === 'chambers';
  const inFocus = isChamber && isFocused && !isDimmed;
  const points = face.pts.map((point) => raised(point, lift, plan));
  const opacity = isChamber ? (inFocus ? 0.45 : 0.26) : 0.32;
  const stroke = inFocus ? 'focused' : isChamber ? 'chamber' : 'sheet';
  const { width, look } = isDimmed
    ? outlined(0, stroke, 0.7, 0.45)
    : outlined(opacity, stroke, inFocus ? 1.4 : 0.8);
  const reach = takesPointer(layer, isCounterClockwise(points), hasRoof) ? '' : OUT_OF_REACH;
  return {
    index,
    depth: sumOf(points.map(({ depth }) => depth)) / points.length - FACE_FIRST,
    points: points.map(cornerText).join(' '),
    isLine: false,
    width,
    look: `fill:${colourOf(face)};${look}${reach}`,
  };
}

/**
 * Whether a face can be pointed at. What stands under a roof or in a chamber stays within reach: of a chamber only the
 * far faces can be pointed at, which have the same outline.
 */
function takesPointer(layer: ModelLayer, isFacing: boolean, hasRoof: boolean): boolean {
  if (layer === 'roof') return false;
  return layer !== 'chambers' || !(hasRoof || isFacing);
}

/** Whether an outline runs counter-clockwise, as it does when seen from outside. */
function isCounterClockwise(points: readonly { x: number; y: number }[]): boolean {
  const area = points.reduce((sum, p, i) => {
    const q = points[(i + 1) % points.length]!;
    return sum + p.x * q.y - q.x * p.y;
  }, 0);
  return area < 0; // y runs downwards
}

function raised([x, y, z]: ModelPoint, lift: number, plan: PicturePlan): ProjectedPoint {
  return plan.at([x, y, z + lift]);
}

function cornerText({ x, y }: ProjectedPoint): string {
  return `${Math.round(10 * x) / 10} ${Math.round(10 * y) / 10}`;
}
