import { SheetText } from './SheetText.tsx';
import { NOTE, wrapNote } from './texts.ts';

export interface NotesBlockProps {
  x: number;
  /** Baseline of the first line. */
  y: number;
  /** Lines of the notes, each with its number. */
  lines: readonly string[];
  w?: number;
}

export function NotesBlock({ x, y, lines, w = 190 }: NotesBlockProps) {
  return lines
    .flatMap((line) => wrapNote(line, w))
    .map((line, i) => (
      <SheetText key={i} x={x} y={y + i * NOTE.pitch} size={NOTE.size} width={w}>
        {line}
      </SheetText>
    ));
}
