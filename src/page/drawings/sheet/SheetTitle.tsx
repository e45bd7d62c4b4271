import { useContext } from 'react';
import { INK, LINE_WEIGHTS, TEXT_SIZES } from './paper.ts';
import { SheetText } from './SheetText.tsx';
import { SheetWords } from './sheetWords.ts';
import { sheetTextWidth } from './texts.ts';

export interface SheetTitleProps {
  /** Middle of the title. */
  x: number;
  y: number;
  t: string;
  /** Denominator of the scale. */
  scale?: number;
}

/** The title over a drawing, with its scale. */
export function SheetTitle({ x, y, t, scale }: SheetTitleProps) {
  const text = titleText(t, scale);
  // SheetText passes its text through SheetWords before drawing it, so the width is measured on
  // those same words; otherwise the line could differ in length from the title.
  const half = sheetTextWidth(useContext(SheetWords)(text), TEXT_SIZES.l) / 2;
  return (
    <>
      <SheetText x={x} y={y} size={TEXT_SIZES.l} anchor="middle">
        {text}
      </SheetText>
      <path d={`M${x - half} ${y + 1.2}h${2 * half}`} stroke={INK} strokeWidth={LINE_WEIGHTS.thin} />
    </>
  );
}

function titleText(t: string, scale: number | undefined): string {
  // A title "План" with scale 100 becomes "План М 1:100".
  return scale === undefined ? t : `${t} М 1:${scale}`;
}
