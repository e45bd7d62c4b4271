// What is written on the name of a room in a lit picture, and how wide that is; in pixels of the name's own image.
import type { SceneLabel } from '../../../core/scene/sceneLabels.ts';
import { numberInName } from '../../drawings/units/unitsPlanShapes.ts';
import { fitName, textWidth } from '../../kit/textWidth.ts';

export const LABEL_FONTS = { title: 104, sub: 88, weight: 600 };
export const LABEL_HEIGHT = 182;
export const LABEL_INSET = 56;
/** Gap between the name and the temperature. */
export const LABEL_GAP = 40;
/** Coloured names have rounder ends. */
const EXTRA = 64;

/** What a name shows: all of it, only the name, or its number. */
export type LabelForm = 'full' | 'name' | 'number';

export interface LabelText {
  title: string;
  titleWidth: number;
  /** The temperature; maybe empty. */
  sub: string;
  width: number;
}

/** The text of a name. `most`: so many times its height a name may be wide; a longer one is shortened. */
export function labelText(label: SceneLabel, form: LabelForm = 'full', most = Infinity): LabelText {
  const { title: size, weight } = LABEL_FONTS;
  const sub = form === 'full' ? label.sub : '';
  const beside = sub
    ? LABEL_GAP + textWidth(sub, LABEL_FONTS.sub, weight) + (label.tone === 'plain' ? 0 : EXTRA)
    : 0;
  const whole = (form === 'number' && numberInName(label.title)) || label.title;
  const usable = most * LABEL_HEIGHT - 2 * LABEL_INSET - beside;
  const title = fitName(whole, usable, size, weight) ?? `${whole.slice(0, 3)}…`;
  const titleWidth = textWidth(title, size, weight);
  return { title, titleWidth, sub, width: Math.ceil(2 * LABEL_INSET + titleWidth + beside) };
}
