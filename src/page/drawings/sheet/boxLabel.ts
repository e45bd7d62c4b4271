// Texts in the middle of something drawn to scale: turned where it is narrow, smaller where it is small.
import type { ScreenBox } from '../../kit/labels.ts';
import { sheetTextWidth } from './texts.ts';

export interface LabelLine {
  text: string;
  size: number;
}

export interface LabelPlace {
  /** Baselines below the middle, before the label is turned about it. */
  lines: (LabelLine & { down: number; width: number })[];
  turned: boolean;
  /** Around all lines. */
  box: ScreenBox;
}

const PITCH = 1.35;
const INSET_MM = 1;
/** Smaller letters cannot be read; a text is squeezed then. */
const LEAST_SHARE = 0.6;

export function boxLabel({ x, y, w, h }: ScreenBox, lines: readonly LabelLine[]): LabelPlace {
  const wide = Math.max(...lines.map(({ text, size }) => sheetTextWidth(text, size)));
  const high = lines.reduce((sum, { size }) => sum + PITCH * size, 0);
  const shareOf = (along: number, across: number) =>
    Math.min(1, (along - 2 * INSET_MM) / wide, across / high);
  const [level, upright] = [shareOf(w, h), shareOf(h, w)];
  const turned = upright > 1.25 * level;
  const share = Math.max(LEAST_SHARE, turned ? upright : level);
  const width = (turned ? h : w) - 2 * INSET_MM;
  let down = (-share * high) / 2;
  const placed = lines.map(({ text, size }) => {
    down += share * PITCH * size;
    return { text, size: share * size, down: down - 0.32 * share * size, width };
  });
  const [along, across] = [Math.min(width, share * wide), share * high];
  const [bw, bh] = turned ? [across, along] : [along, across];
  return {
    lines: placed,
    turned,
    box: { x: x + w / 2 - bw / 2, y: y + h / 2 - bh / 2, w: bw, h: bh },
  };
}
