/*
 * Draws the named circle that ends an axis; its radius is shared, because AxisLines spaces the
 * bubbles by it.
 */
import { INK, LINE_WEIGHTS, TEXT_SIZES } from './paper.ts';
import { SheetText } from './SheetText.tsx';

export const BUBBLE_R = 3.5;

/** The name of an axis at its end. */
export function AxisBubble({ x, y, t }: { x: number; y: number; t: string }) {
  // The text is kept 1 narrower than the circle.
  return (
    <>
      <circle cx={x} cy={y} r={BUBBLE_R} fill="#fff" stroke={INK} strokeWidth={LINE_WEIGHTS.thin} />
      <SheetText x={x} y={y + 1.25} size={TEXT_SIZES.m} anchor="middle" width={2 * BUBBLE_R - 1}>
        {t}
      </SheetText>
    </>
  );
}
