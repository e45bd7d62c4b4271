// The paper of a drawing sheet: A3, lying, in millimetres from its upper left corner, y downwards.
import type { ScreenBox } from '../boxes.ts';

export const SHEET_SIZE = { width: 420, height: 297 } as const;
/** The frame, inside which everything is drawn; the binding margin is on the left. */
export const FRAME: Readonly<ScreenBox> = { x: 20, y: 5, w: 395, h: 287 };

export const LINE_WEIGHTS = { thin: 0.18, main: 0.5, bold: 0.8 } as const;
export const INK = '#1d232b';
export const TEXT_SIZES = { s: 2.5, m: 3.5, l: 5 } as const;
export const SHEET_FONT = "'GOST type B', 'ISOCPEUR', 'Arial Narrow', Arial, sans-serif";

/** Millimetres as a drawing writes them: finer than anyone sees, and short. */
export function shortMm(mm: number): number {
  return Math.round(mm * 100) / 100;
}
