import { classes } from '../../kit/classes.ts';
import { tip } from '../../kit/tip.ts';
import styles from './DimensionMark.module.css';
import { DIMENSION_FONT, type Dimension, tick } from './dimensions.ts';

export interface DimensionMarkProps {
  dimension: Dimension;
  /** A click on the number; the press itself never moves anything on the plan. */
  onOpen?: ((dimension: Dimension) => void) | undefined;
}

/** A line with ticks at both ends and its length beside it. */
export function DimensionMark({ dimension, onOpen }: DimensionMarkProps) {
  const { a, b, text, box, isUpright, tone, entry } = dimension;
  const at = { x: box.x + box.w / 2, y: box.y + box.h / 2 };
  const opens = onOpen && entry;
  return (
    <g className={classes(styles.dimension, styles[tone])}>
      <path d={`M${a.x} ${a.y}L${b.x} ${b.y}${tick(a)}${tick(b)}`} />
      {opens && (
        // biome-ignore lint/a11y/noStaticElementInteractions: the room's card has the same number as a field
        <rect
          className={styles.hit}
          x={box.x}
          y={box.y}
          width={box.w}
          height={box.h}
          rx={3}
          onPointerDown={(event) => event.stopPropagation()}
          onClick={() => onOpen(dimension)}
          {...tip('Щёлкните, чтобы ввести точное значение')}
        />
      )}
      <text
        x={at.x}
        y={at.y}
        fontSize={DIMENSION_FONT}
        transform={isUpright ? `rotate(-90 ${at.x} ${at.y})` : undefined}
      >
        {text}
      </text>
    </g>
  );
}
