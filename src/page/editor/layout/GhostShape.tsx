import type { PlanRect } from '../../../core/plan/rects.ts';
import { formatSize } from '../../../core/project/edits/planEdits.ts';
import { textWidth } from '../../kit/textWidth.ts';
import styles from './GhostShape.module.css';
import { boxOf, type Projection } from './projection.ts';

/** A room that is not there yet. */
export interface GhostRoom {
  r: PlanRect;
  /** False: the room has no place. */
  ok: boolean;
  /** What it will be; without one nothing is written into it. */
  title?: string;
}

const FONT = 12;

export function GhostShape({ ghost, projection }: { ghost: GhostRoom; projection: Projection }) {
  const { r, ok, title } = ghost;
  const { x, y, w, h } = boxOf(projection, r);
  const text = title && textIn(title, r, w, h);
  const [cx, cy] = [x + w / 2, y + h / 2];
  return (
    <g className={styles.ghost} data-refused={!ok || undefined}>
      <rect x={x} y={y} width={Math.max(1, w)} height={Math.max(1, h)} />
      {text && (
        <text x={cx} y={cy} fontSize={FONT} transform={text.isTurned ? `rotate(-90 ${cx} ${cy})` : undefined}>
          {text.text}
        </text>
      )}
    </g>
  );
}

/** Kind and size, or only the size, along the side that has room for it. */
function textIn(title: string, r: PlanRect, w: number, h: number) {
  const size = formatSize(r);
  for (const text of [`${title} · ${size}`, size]) {
    const needed = textWidth(text, FONT, 600) + 8;
    if (needed <= w && h >= 16) return { text, isTurned: false };
    if (needed <= h && w >= 16) return { text, isTurned: true };
  }
  return undefined;
}
