// Where the names and temperatures of the rooms stand, so that none covers another.
import { isDefaultName } from '../../../core/plan/names.ts';
import { sumOf } from '../../../core/text/numbers.ts';
import { boxAround, boxesOverlap, type ScreenBox } from '../../drawings/boxes.ts';
import { firstFreeOption, type LabelSpot, type OptionRequest } from '../../drawings/labels/labels.ts';
import { splitTwoLines } from '../../drawings/labels/roomLabels.ts';
import { fitName, textWidth } from '../../kit/textWidth.ts';

/** A room as its name sees it, in the picture. */
export interface NamedBox {
  id: string;
  name: string;
  temperature: string;
  size: string;
  box: ScreenBox;
  /** What stands inside the room. */
  inner: readonly ScreenBox[];
  isInHand: boolean;
}

/** Lines of one or two texts; the name is bold. */
export interface PlanLabel {
  lines: LabelText[][];
  /** The label is read from below. */
  isTurned: boolean;
}

export interface LabelText {
  text: string;
  font: number;
  isName: boolean;
}

export type PlacedPlanLabel = LabelSpot<PlanLabel>;

const INSET = 2;
/** Letter height of a name that is cut. */
const FONT = 11;
/** What the dimensions of the open room take along its left and its lower wall. */
const DIMENSIONS_PX = 30;
/** Gap between the name and what stands beside it. */
export const TEXT_GAP = 8;

export function lineHeight([first]: readonly LabelText[]): number {
  return 1.25 * first!.font;
}

/** The label of every room that has a place for one, by id; `taken` is covered already. */
export function placeNames(
  rooms: readonly NamedBox[],
  taken: readonly ScreenBox[],
): Map<string, PlacedPlanLabel> {
  return firstFreeOption(rooms.map(requestOf), taken);
}

function requestOf(room: NamedBox): OptionRequest<PlanLabel> {
  const { id, box, isInHand } = room;
  const inside = { x: box.x + INSET, y: box.y + INSET, w: box.w - 2 * INSET, h: box.h - 2 * INSET };
  const areas = freeAreas(inside, room.inner);
  if (isInHand) {
    const { x, y, w, h } = inside;
    areas.push({ x: x + DIMENSIONS_PX, y, w: w - DIMENSIONS_PX, h: h - DIMENSIONS_PX });
  }
  const options = waysToWrite(room).flatMap(({ w, h, label }) =>
    areas.flatMap((area) =>
      placesIn(area, w, h)
        .map((place) => ({ box: place, data: label }))
        .filter((spot) => !room.inner.some((one) => boxesOverlap(spot.box, one))),
    ),
  );
  return { key: id, priority: box.w * box.h + (isInHand ? 1e9 : 0), inside, options };
}

/** The name with temperature and size where they fit, then with less, smaller, turned, alone, cut. */
function waysToWrite({ name, temperature, size, box }: NamedBox) {
  const halves = splitTwoLines(name, 0).lines;
  const both = `${temperature} · ${size}`;
  const way = (font: number, texts: readonly (readonly string[])[], isTurned = false) => {
    const lines = texts.map((line) =>
      line.map((text): LabelText => {
        const isName = text !== temperature && text !== both;
        return { text, font: isName ? font : font - 2, isName };
      }),
    );
    const length = Math.max(...lines.map(widthOf)) + 4;
    const height = sumOf(lines.map(lineHeight));
    return { w: isTurned ? height : length, h: isTurned ? length : height, label: { lines, isTurned } };
  };
  const withTemperature = (font: number, isTurned = false) => [
    way(font, [[name], [temperature]], isTurned),
    way(font, [[name, temperature]], isTurned),
    ...(halves.length > 1 && !isTurned ? [way(font, [...halves.map((half) => [half]), [temperature]])] : []),
  ];
  const shortly = (font: number, text: string) => [way(font, [[text], [temperature]]), way(font, [[text]])];
  const number = /\d+$/.exec(name)?.[0];
  const longest = Math.max(box.w, box.h) - 2 * INSET - 4;
  // The shorter ones keep clear of what stands at the ends of the room.
  const cuts = [1, 0.75, 0.5].flatMap((share) => fitName(name, share * longest, FONT, 600) ?? []);
  return [
    way(13, [[name], [both]]),
    way(13, [[name, both]]),
    ...withTemperature(13),
    ...withTemperature(11),
    ...withTemperature(13, true),
    ...withTemperature(11, true),
    way(13, [[name]]),
    way(11, [[name]]),
    way(13, [[name]], true),
    way(11, [[name]], true),
    // On a plan "Камера 12" is known by its number.
    ...(number && isDefaultName(name) ? [...shortly(13, number), ...shortly(11, number)] : []),
    ...cuts.filter((cut) => cut !== name).map((cut) => way(FONT, [[cut]], box.w <= box.h)),
  ];
}

function widthOf(line: readonly LabelText[]): number {
  const widths = line.map(({ text, font, isName }) => textWidth(text, font, isName ? 600 : 400));
  return widths.reduce((sum, width) => sum + width, (line.length - 1) * TEXT_GAP);
}

/** Places for a text in an area: the middle first, then a little above and below it. */
function placesIn(area: ScreenBox, w: number, h: number): ScreenBox[] {
  const spare = (area.h - h) / 2;
  if (w > area.w || spare < 0) return [];
  const middle = boxAround(area.x + area.w / 2, area.y + area.h / 2, w, h);
  return [0, -0.5, -1, 0.5, 1].map((part) => ({ ...middle, y: middle.y + part * spare }));
}

/** The room without the rooms inside it: itself when it has none, else what they leave beside them. */
function freeAreas(box: ScreenBox, inner: readonly ScreenBox[]): ScreenBox[] {
  if (inner.length === 0) return [box];
  const right = box.x + box.w;
  const low = box.y + box.h;
  const x0 = Math.min(...inner.map(({ x }) => x));
  const y0 = Math.min(...inner.map(({ y }) => y));
  const x1 = Math.max(...inner.map(({ x, w }) => x + w));
  const y1 = Math.max(...inner.map(({ y, h }) => y + h));
  const strips = [
    { ...box, w: x0 - box.x },
    { ...box, x: x1, w: right - x1 },
    { ...box, h: y0 - box.y },
    { ...box, y: y1, h: low - y1 },
  ];
  return [...strips.sort((a, b) => b.w * b.h - a.w * a.h), box];
}
