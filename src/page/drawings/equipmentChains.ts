// The chains of dimensions below and left of the equipment plan of a proposal. They step aside for its texts.
import type { PlanPoint } from '../../core/records.ts';
import { int } from '../../core/text/numbers.ts';
import type { ScreenBox } from '../kit/labels.ts';
import { textWidth } from '../kit/textWidth.ts';
import type { EquipmentPicture } from './equipmentPicture.ts';

/** Where the chains stand when no text is in their way. */
export interface ChainZones {
  bottom: number;
  left: number;
}

export interface DimensionChain {
  line: string;
  extensions: string;
  ticks: string;
  /** Centred above the line as one reads them; those of an upright chain read upwards. */
  figures: readonly (PlanPoint & { text: string })[];
  isUpright: boolean;
  at: number;
}

const FIGURE_FONT = { size: 11, weight: 600 };
/** A shorter stretch has no figure. */
const LEAST_STRETCH = 26;
/** From one chain to that with the whole. */
const NEXT_CHAIN = 22;

export function chainZones({ plan }: EquipmentPicture, drawn: ScreenBox): ChainZones {
  return {
    bottom: Math.max(plan.y + plan.h, drawn.y + drawn.h) + 20,
    left: Math.min(plan.x, drawn.x) - 16,
  };
}

export function dimensionChains(
  picture: EquipmentPicture,
  zones: ChainZones,
  labels: readonly ScreenBox[],
): DimensionChain[] {
  const { xs, ys, plan } = picture;
  const low = labels.map(({ y, h }) => y + h).filter((bottom) => bottom > zones.bottom - 16);
  const far = labels.map(({ x }) => x).filter((left) => left < zones.left + 6);
  const across = stretches(xs, picture.x);
  const upright = stretches(ys, picture.y);
  return [
    ...chainPair(across, plan.y + plan.h + 2, Math.max(zones.bottom, ...low.map((bottom) => bottom + 18)), 1),
    ...chainPair(upright, plan.x - 2, Math.min(zones.left, ...far.map((left) => left - 10)), -1),
  ];
}

interface Stretches {
  metres: readonly number[];
  places: readonly number[];
}

function stretches(metres: readonly number[], placeOf: (metres: number) => number): Stretches {
  return { metres, places: metres.map(placeOf) };
}

/** Step by step, and beyond it the whole. */
function chainPair(steps: Stretches, from: number, at: number, side: 1 | -1): DimensionChain[] {
  const first = chain(steps, from, at, side);
  if (steps.places.length <= 2) return [first];
  const ends = (all: readonly number[]) => [all[0]!, all.at(-1)!];
  const whole = { metres: ends(steps.metres), places: ends(steps.places) };
  return [first, chain(whole, at, at + side * NEXT_CHAIN, side)];
}

/** `side`: the chain below the plan, or the one left of it. */
function chain({ metres, places }: Stretches, from: number, at: number, side: 1 | -1): DimensionChain {
  const isUpright = side === -1;
  const point = (along: number, across: number) => (isUpright ? `${across} ${along}` : `${along} ${across}`);
  const figures = metres.slice(1).flatMap((end, i) => {
    const [a, b] = [places[i]!, places[i + 1]!];
    const text = int((end - metres[i]!) * 1000);
    const needed = Math.max(LEAST_STRETCH, textWidth(text, FIGURE_FONT.size, FIGURE_FONT.weight) + 6);
    if (Math.abs(b - a) <= needed) return [];
    const middle = (a + b) / 2;
    return [{ text, ...(isUpright ? { x: at - 4, y: middle } : { x: middle, y: at - 3 }) }];
  });
  return {
    line: `M${point(places[0]!, at)}L${point(places.at(-1)!, at)}`,
    extensions: places.map((place) => `M${point(place, from)}L${point(place, at + 4 * side)}`).join(''),
    ticks: places
      .map((place) => (isUpright ? [at, place] : [place, at]))
      .map(([x, y]) => `M${x! - 3} ${y! + 3}l6 -6`)
      .join(''),
    figures,
    isUpright,
    at,
  };
}
