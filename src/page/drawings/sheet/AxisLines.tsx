import { AxisBubble, BUBBLE_R } from './AxisBubble.tsx';
import { INK, LINE_WEIGHTS } from './paper.ts';
import { rowsOf } from './rows.ts';

export interface AxisLinesProps {
  /** Places across the lines on the sheet, in rising order. */
  axes: readonly { name: string; at: number }[];
  lines: 'upright' | 'level';
  /** Along the lines: where the bubbles touch them, and their far ends. */
  bubblesAt: number;
  end: number;
}

/** The axes of a drawing with their names. Where the bubbles of two would touch, one stands further out. */
export function AxisLines({ axes, lines, bubblesAt, end }: AxisLinesProps) {
  const rows = rowsOf(axes.map(({ at }) => ({ from: at - BUBBLE_R - 0.3, to: at + BUBBLE_R + 0.3 })));
  const out = Math.sign(bubblesAt - end);
  const startOf = (i: number) => bubblesAt + out * rows[i]! * (2 * BUBBLE_R + 0.6);
  const path = axes
    .map(({ at }, i) => (lines === 'upright' ? `M${at} ${startOf(i)}V${end}` : `M${startOf(i)} ${at}H${end}`))
    .join('');
  return (
    <>
      <path d={path} fill="none" stroke={INK} strokeWidth={LINE_WEIGHTS.thin} strokeDasharray="8 1.5 1 1.5" />
      {axes.map(({ name, at }, i) => {
        const centre = startOf(i) + out * BUBBLE_R;
        const place = lines === 'upright' ? { x: at, y: centre } : { x: centre, y: at };
        return <AxisBubble key={name} {...place} t={name} />;
      })}
    </>
  );
}
