import { type Dim, dimLayout } from './dimensions.ts';
import { INK, LINE_WEIGHTS } from './paper.ts';
import { SheetText } from './SheetText.tsx';

/** A dimension between two points, its number above the line as one reads it. */
export function DimLine(dim: Dim) {
  return <DimLines dims={[dim]} />;
}

/** Several dimensions. A number that had to step aside stands clear of the lines of its neighbours. */
export function DimLines({ dims }: { dims: readonly Dim[] }) {
  const layouts = dims.map((dim) => ({ ...dimLayout(dim), number: dim.text }));
  return (
    <>
      <g fill="none" stroke={INK}>
        <path d={layouts.map(({ lines }) => lines).join('')} strokeWidth={LINE_WEIGHTS.thin} />
        <path d={layouts.map(({ ticks }) => ticks).join('')} strokeWidth={0.4} />
      </g>
      {layouts.map(({ text, number }) => (
        <SheetText key={`${text.x} ${text.y}`} {...text} anchor="middle" clear>
          {number}
        </SheetText>
      ))}
    </>
  );
}
