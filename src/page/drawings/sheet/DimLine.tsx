import { type Dim, dimLayout } from './dimensions.ts';
import { INK, LINE_WEIGHTS } from './paper.ts';
import { SheetText } from './SheetText.tsx';

/** A dimension between two points, its number above the line as one reads it. */
export function DimLine(dim: Dim) {
  const { lines, ticks, text } = dimLayout(dim);
  return (
    <g fill="none" stroke={INK}>
      <path d={lines} strokeWidth={LINE_WEIGHTS.thin} />
      <path d={ticks} strokeWidth={0.4} />
      <g stroke="none">
        <SheetText {...text} anchor="middle" clear>
          {dim.text}
        </SheetText>
      </g>
    </g>
  );
}
