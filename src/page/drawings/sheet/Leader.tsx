/*
 * Draws one placed leader: a dot on the point, a single path from it to the shelf and along the
 * shelf, and the text stacked upwards, so that the last line stands 1 mm above the shelf.
 */
import { LEADER_PITCH, type PlacedLeader, shelfLength } from './leaderPlaces.ts';
import { INK, LINE_WEIGHTS, TEXT_SIZES } from './paper.ts';
import { SheetText } from './SheetText.tsx';

/** A line from a point to a shelf with what it says about the point. */
export function Leader({ x, y, tx, ty, lines }: PlacedLeader) {
  // A shelf that begins straight above or below its point runs to the right.
  const out = tx >= x ? 1 : -1;
  return (
    <>
      <circle cx={x} cy={y} r={0.5} fill={INK} />
      <path
        d={`M${x} ${y}L${tx} ${ty}h${out * shelfLength(lines)}`}
        fill="none"
        stroke={INK}
        strokeWidth={LINE_WEIGHTS.thin}
      />
      {lines.map((line, i) => (
        <SheetText
          key={line}
          x={tx + out}
          y={ty - 1 - LEADER_PITCH * (lines.length - 1 - i)}
          size={TEXT_SIZES.s}
          anchor={out > 0 ? 'start' : 'end'}
          clear
        >
          {line}
        </SheetText>
      ))}
    </>
  );
}
