import styles from './RoomLabel.module.css';
import type { PlacedLabel } from './roomLabels.ts';

export interface RoomLabelProps {
  label: PlacedLabel;
  /** The room's full name, shown as a tooltip when the label had to be cut. */
  name: string;
  /** The colour of the room under the text; letters get a rim of it. */
  fill: string;
  /** A room that is not part of the work: an existing one. */
  gray?: boolean;
}

export function RoomLabel({ label, name, fill, gray = false }: RoomLabelProps) {
  const { lines, fs, sub, two, cut, cx, cy, th, rot } = label;
  const first = cy - th / 2 + 0.82 * fs;
  return (
    <g
      className={styles.label}
      textAnchor="middle"
      stroke={fill}
      transform={rot ? `rotate(-90 ${cx} ${cy})` : undefined}
    >
      <text x={cx} y={first} fontSize={fs} className={gray ? `${styles.sub} ${styles.gray}` : styles.name}>
        {cut && <title>{name}</title>}
        {lines.length === 1
          ? lines[0]
          : lines.map((line, i) => (
              <tspan key={line} x={cx} dy={i && fs}>
                {line}
              </tspan>
            ))}
        {sub && !two && (
          <tspan className={styles.sub} fontSize={9.5} dx={6}>
            {sub}
          </tspan>
        )}
      </text>
      {sub && two && (
        <text x={cx} y={first + 12 + (lines.length - 1) * fs} fontSize={9.5} className={styles.sub}>
          {sub}
        </text>
      )}
    </g>
  );
}
