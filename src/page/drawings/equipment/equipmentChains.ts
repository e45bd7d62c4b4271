// The chains of dimensions around the equipment plan of a proposal. They step aside for its texts, and their lines
// leave out what stands in their way.
import type { PlanPoint } from '../../../core/records.ts';
import { int } from '../../../core/text/numbers.ts';
import { textWidth } from '../../kit/textWidth.ts';
import { boxAround, boxAroundAll, boxBetween, freeParts, type ScreenBox, widenedBox } from '../boxes.ts';
import { rowsOf } from '../sheet/rows.ts';
import type { EquipmentPicture } from './equipmentPicture.ts';
import type { PlanSide } from './equipmentWalls.ts';

export const PLAN_SIDES = ['below', 'above', 'left', 'right'] as const satisfies readonly PlanSide[];

/** Away from the plan, on the picture. */
export const OUTWARDS: Readonly<Record<PlanSide, 1 | -1>> = { below: 1, above: -1, left: -1, right: 1 };

/** Where the first line of each side stands when no text is in its way; infinitely far where there is none. */
export type ChainZones = Readonly<Record<PlanSide, number>>;

export interface DimensionChain {
  line: string;
  extensions: string;
  ticks: string;
  /** Centred above the line as one reads them. */
  figures: readonly Figure[];
  /** Degrees by which the figures are turned. */
  turn: number;
  /** The box around the whole chain. */
  box: ScreenBox;
}

interface Figure extends PlanPoint {
  text: string;
  box: ScreenBox;
}

const FIGURE_FONT = { size: 11, weight: 600 };
/** Distance from one row of figures to the next, and the height of their letters. */
const ROW = 11;
const LETTERS = 8;
/** Distance between a line and the feet of its figures. */
const ABOVE_LINE = 3;
/** Distance from one chain to the next one. */
const NEXT_CHAIN = 22;
/** How far lines run past a chain, and what they keep clear of. */
const PAST = 4;
const AROUND = 1.5;

/** `isTurned`: the plan stands on its left side on its sheet, and no figure may stand on its head there. */
export function chainZones(
  { plan, walls }: EquipmentPicture,
  drawn: ScreenBox,
  isTurned: boolean,
): ChainZones {
  const zone = (side: PlanSide) => {
    if (walls[side].length === 0) return OUTWARDS[side] * Number.POSITIVE_INFINITY;
    const edges = [planEdge(plan, side), planEdge(drawn, side)];
    return furthest(side, edges) + OUTWARDS[side] * (isWithin(side, isTurned) ? 20 : 16);
  };
  return { below: zone('below'), above: zone('above'), left: zone('left'), right: zone('right') };
}

/** Whether figures above their line, as one reads them, stand between it and the plan. */
function isWithin(side: PlanSide, isTurned: boolean): boolean {
  return side === 'below' || side === (isTurned ? 'left' : 'right');
}

function furthest(side: PlanSide, places: readonly number[]): number {
  return OUTWARDS[side] > 0 ? Math.max(...places) : Math.min(...places);
}

/** The edge of a box on that side. */
export function planEdge({ x, y, w, h }: ScreenBox, side: PlanSide): number {
  return { below: y + h, above: y, left: x, right: x + w }[side];
}

/** The chains of dimensions around the plan. `texts` push them away, and like the `signs` interrupt their lines. */
export function dimensionChains(
  picture: EquipmentPicture,
  zones: ChainZones,
  texts: readonly ScreenBox[],
  signs: readonly ScreenBox[],
  isTurned: boolean,
): DimensionChain[] {
  const placed = PLAN_SIDES.flatMap((side) => {
    let at = clearOf(texts, side, zones[side], isTurned);
    return picture.walls[side].map((metres) => {
      const chain = figuresOf(picture, side, metres, at, isTurned);
      at += OUTWARDS[side] * chain.depth;
      return chain;
    });
  });
  const figures = placed.flatMap((chain) => chain.figures.map(({ box }) => box));
  const inTheWay = [...texts, ...signs, ...figures].map((box) => widenedBox(box, AROUND));
  return placed.map((chain) => drawnChain(picture, chain, inTheWay));
}

/** Where the first chain of a side stands: beyond the texts that reach into its zone. */
function clearOf(texts: readonly ScreenBox[], side: PlanSide, zone: number, isTurned: boolean): number {
  const out = OUTWARDS[side];
  const [reach, away] = isWithin(side, isTurned) ? [16, 18] : [6, 10];
  const edges = texts.map((box) => planEdge(box, side)).filter((edge) => out * (zone - edge) < reach);
  return furthest(side, [zone, ...edges.map((edge) => edge + out * away)]);
}

interface PlacedChain {
  side: PlanSide;
  at: number;
  /** Places of the walls along the line. */
  places: readonly number[];
  figures: readonly Figure[];
  turn: number;
  /** Space that the chain takes before the next one. */
  depth: number;
}

/** A figure too long for its stretch stands beyond the line, or beyond the other figures. */
function figuresOf(
  picture: EquipmentPicture,
  side: PlanSide,
  metres: readonly number[],
  at: number,
  isTurned: boolean,
): PlacedChain {
  const isUpright = side === 'left' || side === 'right';
  /** The way on the picture from the feet of the figures to their heads. */
  const up = isUpright && isTurned ? 1 : -1;
  const places = metres.map(isUpright ? picture.y : picture.x);
  const stretches = metres.slice(1).map((end, i) => {
    const text = int((end - metres[i]!) * 1000);
    const width = textWidth(text, FIGURE_FONT.size, FIGURE_FONT.weight) * 1.04;
    const [a, b] = [places[i]!, places[i + 1]!];
    const middle = (a + b) / 2;
    const least = Math.abs(b - a) > width + 6 ? 0 : 1;
    return { text, width, middle, least, from: middle - width / 2 - 2, to: middle + width / 2 + 2 };
  });
  if (isUpright) stretches.reverse(); // metres rise upwards, the picture runs down
  const rows = rowsOf(stretches);
  const figures = stretches.map(({ text, width, middle }, i): Figure => {
    const row = rows[i]!;
    const isUnderLine = row > 0 && isWithin(side, isTurned);
    const above = isUnderLine ? -ABOVE_LINE - LETTERS - 1 - ROW * (row - 1) : ABOVE_LINE + ROW * row;
    const feet = at + up * above;
    const letters = feet + (up * LETTERS) / 2;
    return isUpright
      ? { text, x: feet, y: middle, box: boxAround(letters, middle, LETTERS + 2, width) }
      : { text, x: middle, y: feet, box: boxAround(middle, letters, width, LETTERS + 2) };
  });
  const most = Math.max(...rows);
  const turn = isUpright ? 90 * up : 0;
  return { side, at, places, figures, turn, depth: most === 0 ? NEXT_CHAIN : 15 + ROW * most };
}

function drawnChain(
  { plan, rooms, hall }: EquipmentPicture,
  { side, at, places, figures, turn }: PlacedChain,
  inTheWay: readonly ScreenBox[],
): DimensionChain {
  const isUpright = side === 'left' || side === 'right';
  const out = OUTWARDS[side];
  const point = (along: number, across: number) =>
    isUpright ? { x: across, y: along } : { x: along, y: across };
  const pathOf = (from: PlanPoint, to: PlanPoint) =>
    freeParts(from, to, inTheWay)
      .map(([a, b]) => `M${a.x} ${a.y}L${b.x} ${b.y}`)
      .join('');
  const ends = [point(places[0]!, at), point(places.at(-1)!, at)] as const;
  /** Where the wall at this place ends, on the side of the chain. No line runs through an old building. */
  const edgeAt = (place: number) => {
    const isAtWall = ({ x, y, w, h }: ScreenBox) =>
      (isUpright ? [y, y + h] : [x, x + w]).some((wall) => Math.abs(wall - place) < 0.5);
    const along = hall ? [] : rooms.map(({ box }) => box).filter(isAtWall);
    const edges = (along.length > 0 ? along : [plan]).map((box) => planEdge(box, side));
    return furthest(side, edges);
  };
  return {
    line: pathOf(...ends),
    extensions: places
      .map((place) => pathOf(point(place, edgeAt(place) + 2 * out), point(place, at + PAST * out)))
      .join(''),
    ticks: places
      .map((place) => point(place, at))
      .map(({ x, y }) => `M${x - 3} ${y + 3}l6 -6`)
      .join(''),
    figures,
    turn,
    box: boxAroundAll([boxBetween(...ends, PAST), ...figures.map(({ box }) => box)]),
  };
}
