/*
 * Draws a level mark around its tip: the arrowhead, a shelf 2.4 mm above the tip that runs out to
 * the chosen side, the value over the shelf and, where there is one, the note under it.
 */
import {
  LEVEL_INSET_MM,
  LEVEL_NOTE_SIZE,
  type Level,
  type LevelSide,
  levelValue,
  levelWidth,
} from './levels.ts';
import { INK, LINE_WEIGHTS, TEXT_SIZES } from './paper.ts';
import { SheetText } from './SheetText.tsx';

export interface LevelMarkProps extends Level {
  /** The point at that level. */
  x: number;
  y: number;
  side?: LevelSide;
}

/** A level with its arrow on it and, if need be, what lies there. */
export function LevelMark({ x, y, z, note, side = 'right' }: LevelMarkProps) {
  const out = side === 'right' ? 1 : -1;
  // Both texts begin at the same inset and grow away from the tip, so on the left side they are
  // anchored by their end.
  const text = { x: x + out * LEVEL_INSET_MM, anchor: side === 'right' ? 'start' : 'end' } as const;
  return (
    <>
      <path
        d={`M${x} ${y}l-1.4 -2.4h2.8zM${x} ${y}v-2.4h${out * levelWidth({ z })}`}
        fill="none"
        stroke={INK}
        strokeWidth={LINE_WEIGHTS.thin}
      />
      <SheetText {...text} y={y - 3.2} size={TEXT_SIZES.s} clear>
        {levelValue(z)}
      </SheetText>
      {note && (
        <SheetText {...text} y={y + 0.2} size={LEVEL_NOTE_SIZE} ink="#555" clear>
          {note}
        </SheetText>
      )}
    </>
  );
}
