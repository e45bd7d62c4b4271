// Where the plan stands in its picture. The picture is measured in pixels of the page, y downwards.
import { type PlanRect, rightOf, topOf } from '../../../core/plan/rects.ts';
import { outlineOf, type ProjectPlan } from '../../../core/project/planSpace.ts';
import type { PlanPoint } from '../../../core/records.ts';
import { clamp } from '../../../core/text/numbers.ts';
import type { ScreenBox } from '../../drawings/boxes.ts';
import { type PlanBox, type PlanView, type ViewMargins, zoomToFit } from './planView.ts';

export interface PictureSize {
  w: number;
  h: number;
}

/** A view of the plan in a picture of this size. */
export type Projection = PlanView & PictureSize;

/** px per metre. */
const SCALE_RANGE = [0.5, 400] as const;
const FIT_SCALE_MAX = 120;

const EMPTY_PLAN: PlanBox = { x0: 0, y0: 0, x1: 12, y1: 6 };
const MARGINS = { l: 48, r: 48, t: 48, b: 56 };
/**
 * Margins of a picture with a building: above and left of it stand its axes, above those the buttons of the picture.
 */
const BUILDING_MARGINS = { l: 92, r: 40, t: 124, b: 52 };
/** How far the axes reach from the building, px. */
const AXES_PX = 74;

export function toPicture({ s, cx, cy, w, h }: Projection, { x, y }: PlanPoint): PlanPoint {
  return { x: w / 2 + (x - cx) * s, y: h / 2 - (y - cy) * s };
}

export function toPlan({ s, cx, cy, w, h }: Projection, { x, y }: PlanPoint): PlanPoint {
  return { x: cx + (x - w / 2) / s, y: cy - (y - h / 2) / s };
}

export function boxOf(projection: Projection, r: PlanRect): ScreenBox {
  const { x, y } = toPicture(projection, { x: r.x, y: topOf(r) });
  return { x, y, w: r.length * projection.s, h: r.width * projection.s };
}

/** All that stands on the plan. */
export function contentBox({ rooms, building }: ProjectPlan): PlanBox {
  const rects: PlanRect[] = building ? [...rooms, outlineOf(building)] : [...rooms];
  if (rects.length === 0) return EMPTY_PLAN;
  return {
    x0: Math.min(...rects.map(({ x }) => x)),
    y0: Math.min(...rects.map(({ y }) => y)),
    x1: Math.max(...rects.map(rightOf)),
    y1: Math.max(...rects.map(topOf)),
  };
}

/** Shows the whole plan, beside or below the covered corner if it would lie under it. */
export function fitView(
  plan: ProjectPlan,
  size: PictureSize,
  covered: PictureSize = { w: 0, h: 0 },
): PlanView {
  const margins = plan.building ? BUILDING_MARGINS : MARGINS;
  const content = contentBox(plan);
  const fit = (more: Partial<ViewMargins>) =>
    zoomToFit(content, size.w, size.h, { ...margins, ...more }, 30, 16, SCALE_RANGE[0], FIT_SCALE_MAX);
  const whole = fit({});
  const corner = toPicture({ ...whole, ...size }, { x: content.x0, y: content.y1 });
  const axes = plan.building ? AXES_PX : 0;
  if (corner.x - axes >= covered.w || corner.y - axes >= covered.h) return whole;
  const beside = fit({ l: covered.w + margins.l });
  const below = fit({ t: covered.h + margins.t });
  return beside.s >= below.s ? beside : below;
}

/** Zooms so that the plan's point under `at` stays there. */
export function zoomView(projection: Projection, factor: number, at: PlanPoint): PlanView {
  const s = clamp(projection.s * factor, ...SCALE_RANGE);
  const fixed = toPlan(projection, at);
  return {
    s,
    cx: fixed.x - (at.x - projection.w / 2) / s,
    cy: fixed.y + (at.y - projection.h / 2) / s,
  };
}

export function isInView({ s, cx, cy, w, h }: Projection, { x0, y0, x1, y1 }: PlanBox): boolean {
  const [halfW, halfH] = [w / (2 * s), h / (2 * s)];
  return x0 >= cx - halfW && x1 <= cx + halfW && y0 >= cy - halfH && y1 <= cy + halfH;
}
