import styles from './AxisRow.module.css';
import type { AxisMark } from './axisMarks.ts';

export interface AxisRowProps {
  marks: readonly AxisMark[];
  /** Upright lines side by side, or level ones below each other. */
  lines: 'upright' | 'level';
  /** Across the row: the middle of the bubbles, and the far end of the lines. */
  bubblesAt: number;
  end: number;
  /** Where a line without a bubble begins; left out: with the others. Null: it is not drawn. */
  bareAt?: number | null;
  radius: number;
}

/** One row of a building's axes with their bubbles. */
export function AxisRow({ marks, lines, bubblesAt, end, bareAt = bubblesAt, radius }: AxisRowProps) {
  const at = (along: number, across: number) =>
    lines === 'upright' ? { x: along, y: across } : { x: across, y: along };
  const line = ({ place, hasBubble }: AxisMark) => {
    const start = hasBubble ? bubblesAt : bareAt;
    if (start === null) return '';
    const [from, to] = [at(place, start), at(place, end)];
    return `M${from.x} ${from.y}L${to.x} ${to.y}`;
  };
  return (
    <g className={styles.row}>
      <path d={marks.map(line).join('')} />
      {marks
        .filter(({ hasBubble }) => hasBubble)
        .map(({ label, place }) => {
          const { x, y } = at(place, bubblesAt);
          return (
            <g key={label} data-keep-size>
              <circle cx={x} cy={y} r={radius} />
              <text x={x} y={y}>
                {label}
              </text>
            </g>
          );
        })}
    </g>
  );
}
