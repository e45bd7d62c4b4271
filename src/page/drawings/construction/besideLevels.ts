// Where a section stands on its sheet between the levels at its sides.
import type { ScreenBox } from '../boxes.ts';
import { columnWidth, type Level } from '../sheet/levels.ts';
import { FRAME } from '../sheet/paper.ts';
import { scaleFor } from '../sheet/scale.ts';
import { type SectionExtent, type SectionPlace, sectionPlace } from './section.tsx';

export type SectionLevels = Readonly<Record<'left' | 'right', readonly Level[]>>;

/** Distance from the section to the tips of its levels, and from their texts to the frame. */
export const TO_LEVELS_MM = 3;
const TO_FRAME_MM = 2;

/**
 * The place of a section in the middle of the field. Where its levels would leave the frame, it stands to one side, and
 * smaller if that is not enough.
 */
export function besideLevels(
  extent: SectionExtent,
  field: ScreenBox,
  levels: SectionLevels,
  scale = 0,
): SectionPlace {
  const place = sectionPlace(extent, field, scale);
  const needed = (side: readonly Level[]) => columnWidth(side, place.y) + TO_LEVELS_MM + TO_FRAME_MM;
  const freeLeft = place.x(extent.left) - needed(levels.left) - FRAME.x;
  const freeRight = FRAME.x + FRAME.w - place.x(extent.right) - needed(levels.right);
  if (freeLeft + freeRight < 0) {
    const smaller = scaleFor((one) => one > place.scale);
    return besideLevels(extent, field, levels, smaller);
  }
  const aside = Math.min(0, freeRight) - Math.min(0, freeLeft);
  return { ...place, x: (across) => place.x(across) + aside };
}
