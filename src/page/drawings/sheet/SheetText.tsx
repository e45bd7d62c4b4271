import type { SVGProps } from 'react';
import { INK } from './paper.ts';
import { sheetTextWidth } from './texts.ts';

export interface SheetTextProps {
  x: number;
  /** Of the baseline. */
  y: number;
  size: number;
  children: string;
  anchor?: 'start' | 'middle' | 'end';
  bold?: boolean;
  ink?: string;
  /** Degrees, clockwise about its own place. */
  turn?: number;
  /** A longer text is squeezed, letters and gaps alike. */
  width?: number;
  /** Keeps lines and hatches away from the letters. */
  edge?: boolean;
}

/** One line of text. It stays text, and needs no style sheet. */
export function SheetText({
  x,
  y,
  size,
  children,
  anchor = 'start',
  bold = false,
  ink = INK,
  turn = 0,
  width = Number.POSITIVE_INFINITY,
  edge,
}: SheetTextProps) {
  return (
    <text
      {...placeOf({ x, y, anchor, turn }, width / sheetTextWidth(children, size, bold), width)}
      fontSize={size}
      fill={ink}
      {...(bold && { fontWeight: 600 })}
      {...(edge && { stroke: '#fff', strokeWidth: 0.9, strokeLinejoin: 'round', paintOrder: 'stroke' })}
    >
      {children}
    </text>
  );
}

/** Other programs ignore `textLength`, and place the middle of a squeezed text wrongly: it begins at its start. */
function placeOf(
  { x, y, anchor, turn }: Required<Pick<SheetTextProps, 'x' | 'y' | 'anchor' | 'turn'>>,
  squeeze: number,
  width: number,
): SVGProps<SVGTextElement> {
  const turned = `translate(${round(x)} ${round(y)})${turn === 0 ? '' : ` rotate(${round(turn)})`}`;
  if (squeeze < 1) {
    const start = { start: 0, middle: width / 2, end: width }[anchor];
    const share = Math.floor(squeeze * 1000) / 1000;
    return { transform: `${turned} translate(${round(-start)} 0) scale(${share} 1)` };
  }
  const place = turn === 0 ? { x: round(x), y: round(y) } : { transform: turned };
  return anchor === 'start' ? place : { ...place, textAnchor: anchor };
}

function round(mm: number): number {
  return Math.round(mm * 100) / 100;
}
