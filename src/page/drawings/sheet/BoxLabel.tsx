/*
 * Writes centred lines into a box, with sizes and offsets worked out beforehand by boxLabel.
 */
import type { ScreenBox } from '../boxes.ts';
import { boxLabel, type LabelLine } from './labelInBox.ts';
import { SheetText } from './SheetText.tsx';

/** What a room or another drawn thing is called, written inside it. */
export function BoxLabel({ box, lines, ink }: { box: ScreenBox; lines: readonly LabelLine[]; ink?: string }) {
  const place = boxLabel(box, lines);
  const [cx, cy] = [box.x + box.w / 2, box.y + box.h / 2];
  // Turned text reads upwards, so its lines follow one another along x instead of y. Offsets serve
  // as keys and must differ.
  return place.lines.map(({ text, size, down, width }) => (
    <SheetText
      key={down}
      x={place.turned ? cx + down : cx}
      y={place.turned ? cy : cy + down}
      turn={place.turned ? -90 : 0}
      size={size}
      width={width}
      anchor="middle"
      clear
      {...(ink !== undefined && { ink })}
    >
      {text}
    </SheetText>
  ));
}
