import { classes } from '../../kit/classes.ts';
import type { LabelSpot } from './labels.ts';
import styles from './RoomLabel.module.css';
import type { RoomLabelText } from './roomLabels.ts';

export interface RoomLabelProps {
  label: LabelSpot<RoomLabelText>;
  /** The room's full name, shown as a tooltip when the label had to be cut. */
  name: string;
  /** The colour of the room under the text; letters get a rim of it. */
  fill: string;
  /** A room that is not part of the work: an existing one. */
  gray?: boolean;
  /** The plan stands on its left side on its sheet. */
  isPlanTurned?: boolean;
}

export function RoomLabel({ label, name, fill, gray = false, isPlanTurned = false }: RoomLabelProps) {
  const { lines, fs, sub, two, cut, th, rot } = label.data;
  const { x, y, w, h } = label.box;
  const subStyle = classes(styles.sub, gray && styles.gray);
  const [cx, cy] = [x + w / 2, y + h / 2];
  const first = cy - th / 2 + 0.82 * fs;
  return (
    <g
      className={styles.label}
      textAnchor="middle"
      stroke={fill}
      transform={rot ? `rotate(${isPlanTurned ? 90 : -90} ${cx} ${cy})` : undefined}
    >
      <text x={cx} y={first} fontSize={fs} className={gray ? subStyle : styles.name}>
        {cut && <title>{name}</title>}
        {lines.length === 1
          ? lines[0]
          : lines.map((line, i) => (
              <tspan key={line} x={cx} dy={i && fs}>
                {line}
              </tspan>
            ))}
        {sub && !two && (
          <tspan className={subStyle} fontSize={9.5} dx={6}>
            {sub}
          </tspan>
        )}
      </text>
      {sub && two && (
        <text x={cx} y={first + 12 + (lines.length - 1) * fs} fontSize={9.5} className={subStyle}>
          {sub}
        </text>
      )}
    </g>
  );
}
