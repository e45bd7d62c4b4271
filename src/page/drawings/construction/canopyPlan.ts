// Where the two plans of a canopy lie on their sheets.
import type { ScreenBox } from '../boxes.ts';
import { pickScale } from '../sheet/scale.ts';
import type { CanopyView } from './canopyView.ts';

/** The part of the sheet for the roof outline; axes and dimensions stand around it. */
const FIELD: Readonly<ScreenBox> = { x: 60, y: 30, w: 330, h: 165 };

export interface PlanPlace {
  scale: number;
  /** Millimetres of paper for a metre. */
  perM: number;
  /** Place of a point along and across the canopy, which rises upwards. */
  x: (along: number) => number;
  y: (across: number) => number;
  /** The roof. */
  outline: ScreenBox;
  /** Where axes and dimensions begin: at the roof, or at footings that reach out from under it. */
  edge: { left: number; bottom: number };
  box: (x: number, y: number, length: number, width: number) => ScreenBox;
}

export function planPlace({ canopy: { L, B, foundations }, build: { overhangM } }: CanopyView): PlanPlace {
  const [length, width] = [L + 2 * overhangM, B + 2 * overhangM];
  const scale = Math.max(pickScale(length + 2, FIELD.w), pickScale(width + 2, FIELD.h));
  const perM = 1000 / scale;
  const left = FIELD.x + (FIELD.w - length * perM) / 2;
  const bottom = FIELD.y + (FIELD.h + width * perM) / 2;
  const x = (along: number) => left + (along + overhangM) * perM;
  const y = (across: number) => bottom - (across + overhangM) * perM;
  const footing = Math.max(...foundations.map((one) => one.B)) / 2;
  const beyond = Math.max(0, footing - overhangM) * perM;
  return {
    scale,
    perM,
    x,
    y,
    edge: { left: left - beyond, bottom: bottom + beyond },
    outline: { x: left, y: bottom - width * perM, w: length * perM, h: width * perM },
    box: (at, across, l, w) => ({ x: x(at), y: y(across + w), w: l * perM, h: w * perM }),
  };
}

/** Distance from the roof to where the bubbles of the axes touch their lines. */
export const BUBBLES_MM = 18;

/** The first and the last number of a chain may stand beyond it. */
const BEYOND_CHAIN_MM = 9;

/** What axes, dimensions and the title take of the sheet around the plan. */
export function aroundPlan({ outline: { x, y, w, h }, edge }: PlanPlace): ScreenBox[] {
  const out = BUBBLES_MM + 8;
  return [
    { x: 20, y: 5, w: 395, h: 16 },
    { x: edge.left - out, y: y - BEYOND_CHAIN_MM, w: out, h: h + 2 * BEYOND_CHAIN_MM },
    { x: x - BEYOND_CHAIN_MM, y: edge.bottom, w: w + 2 * BEYOND_CHAIN_MM, h: out },
  ];
}
