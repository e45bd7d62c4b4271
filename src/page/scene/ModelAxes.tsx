import type { ModelPoint } from '../../core/plan/modelElement.ts';
import styles from './Model3dView.module.css';
import type { ProjectedPoint } from './modelCamera.ts';

/** The name of an axis, in its circle. */
export interface ModelAxis {
  p: ModelPoint;
  t: string;
}

interface ModelAxesProps {
  axes: readonly ModelAxis[];
  at: (point: ModelPoint) => ProjectedPoint;
  /** Units of the picture per pixel of the screen. */
  scale: number;
}

const RADIUS = 10;
/** Circles may touch, names may not. */
const LEAST_APART = 17;

/** The names of the axes. One that a nearer one would cover is left out: from the end, all stand in a row. */
export function ModelAxes({ axes, at, scale }: ModelAxesProps) {
  const drawn: (ProjectedPoint & { t: string })[] = [];
  const nearestFirst = axes.map(({ p, t }) => ({ ...at(p), t })).sort((a, b) => a.depth - b.depth);
  for (const mark of nearestFirst) {
    const isClear = drawn.every(({ x, y }) => Math.hypot(x - mark.x, y - mark.y) >= LEAST_APART * scale);
    if (isClear) drawn.push(mark);
  }
  return drawn.map(({ x, y, t }) => (
    <g key={t} className={styles.bubble} transform={`translate(${x} ${y}) scale(${scale})`}>
      <circle r={RADIUS} />
      <text y={4}>{t}</text>
    </g>
  ));
}
