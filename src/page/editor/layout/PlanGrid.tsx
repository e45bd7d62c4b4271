/*
 * Covers the visible part of the plan with two paths, one for ordinary lines and one for strong
 * ones. The scale picks the step, the corners of the picture give the range, and lines are kept as
 * whole multiples of the step until they are drawn.
 */
import { memo } from 'react';
import styles from './PlanGrid.module.css';
import { type Projection, toPicture, toPlan } from './projection.ts';

const GRID_STEPS_M = [0.5, 1, 2, 5, 10, 20, 50, 100];
const GRID_MIN_PX = 12;
const MOST_LINES = 400;

/** Lines at round metres, every fifth one stronger. */
export const PlanGrid = memo(function PlanGrid({ projection }: { projection: Projection }) {
  const { s, w, h } = projection;
  // The finest step with at least 12 px between lines: at 5 px per metre, 2 m gives 10 px, so 5 m
  // is taken.
  const step = GRID_STEPS_M.find((one) => one * s >= GRID_MIN_PX) ?? GRID_STEPS_M.at(-1)!;
  const low = toPlan(projection, { x: 0, y: h });
  const high = toPlan(projection, { x: w, y: 0 });
  const lines = (from: number, to: number) => {
    // From 3 to 21 m with a step of 5 this gives 1 to 4, drawn at 5, 10, 15 and 20 m.
    const first = Math.ceil(from / step);
    const count = Math.min(MOST_LINES, Math.floor(to / step) - first + 1);
    return Array.from({ length: Math.max(0, count) }, (_, i) => first + i);
  };
  const xs = lines(low.x, high.x);
  const ys = lines(low.y, high.y);
  const path = (isMajor: boolean) => {
    const chosen = (n: number) => (n % 5 === 0) === isMajor;
    const upright = xs.filter(chosen).map((n) => `M${toPicture(projection, { x: n * step, y: 0 }).x} 0V${h}`);
    const level = ys.filter(chosen).map((n) => `M0 ${toPicture(projection, { x: 0, y: n * step }).y}H${w}`);
    return [...upright, ...level].join('');
  };
  return (
    <g data-layer="grid" className={styles.grid}>
      <path d={path(false)} />
      <path className={styles.major} d={path(true)} />
    </g>
  );
});
