// Where the two plans of a canopy lie on their sheets.
import { boxAroundAll, commonBox, type ScreenBox, widenedBox } from '../../boxes.ts';
import { pickScale } from '../../sheet/scale.ts';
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
  /** Where axes and dimensions begin: at the roof, or at what reaches out from under it. */
  edge: { left: number; bottom: number };
  box: (x: number, y: number, length: number, width: number) => ScreenBox;
}

/** So much of a building beside the roof is shown, m. */
export const BESIDE_M = 3;

export function planPlace({ canopy, build: { overhangM }, buildings }: CanopyView): PlanPlace {
  const { L, B, foundations } = canopy;
  const [length, width] = [L + 2 * overhangM, B + 2 * overhangM];
  const roof = { x: -overhangM, y: -overhangM, w: length, h: width };
  const near = buildings
    .map(({ x, y, l, w }) => commonBox({ x, y, w: l, h: w }, widenedBox(roof, BESIDE_M)))
    .filter((one) => one !== undefined);
  const all = boxAroundAll([roof, ...near]);
  const scale = Math.max(pickScale(all.w + 2, FIELD.w), pickScale(all.h + 2, FIELD.h));
  const perM = 1000 / scale;
  const left = FIELD.x + (FIELD.w - all.w * perM) / 2 + (roof.x - all.x) * perM;
  const bottom = FIELD.y + (FIELD.h + all.h * perM) / 2 - (roof.y - all.y) * perM;
  const x = (along: number) => left + (along + overhangM) * perM;
  const y = (across: number) => bottom - (across + overhangM) * perM;
  const footing = Math.max(...foundations.map((one) => one.B)) / 2;
  const beyond = (side: number) => Math.max(side, footing - overhangM) * perM;
  return {
    scale,
    perM,
    x,
    y,
    edge: { left: left - beyond(roof.x - all.x), bottom: bottom + beyond(roof.y - all.y) },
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
