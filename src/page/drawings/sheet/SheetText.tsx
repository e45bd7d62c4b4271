import { useContext } from 'react';
import { INK, shortMm } from './paper.ts';
import { SheetWords } from './sheetWords.ts';
import { sheetTextWidth } from './texts.ts';

export interface SheetTextProps {
  x: number;
  /** Height of the baseline. */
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
  /** White behind the letters, where lines and hatches would run through them. */
  clear?: boolean;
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
  clear,
}: SheetTextProps) {
  const words = useContext(SheetWords)(children);
  const natural = sheetTextWidth(words, size, bold);
  const squeeze = Math.min(1, width / natural);
  const taken = Math.min(width, natural);
  const start = -{ start: 0, middle: taken / 2, end: taken }[anchor];
  const turned = `translate(${shortMm(x)} ${shortMm(y)})${turn === 0 ? '' : ` rotate(${shortMm(turn)})`}`;
  // Other programs ignore `textLength`, and place the middle of a squeezed text wrongly: it begins at its start.
  const place =
    squeeze < 1
      ? {
          transform: `${turned} translate(${shortMm(start)} 0) scale(${Math.floor(squeeze * 1000) / 1000} 1)`,
        }
      : { ...(turn === 0 ? { x: shortMm(x), y: shortMm(y) } : { transform: turned }), ...anchorOf(anchor) };
  const text = (
    <text {...place} fontSize={shortMm(size)} fill={ink} {...(bold && { fontWeight: 600 })}>
      {words}
    </text>
  );
  if (!clear) return text;
  return (
    <>
      <rect
        transform={turned}
        x={shortMm(start - 0.3)}
        y={shortMm(-0.82 * size)}
        width={shortMm(taken + 0.6)}
        height={shortMm(1.04 * size)}
        fill="#fff"
      />
      {text}
    </>
  );
}

function anchorOf(anchor: 'start' | 'middle' | 'end') {
  return anchor === 'start' ? {} : { textAnchor: anchor };
}
