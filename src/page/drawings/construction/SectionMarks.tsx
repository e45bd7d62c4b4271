import type { WallId } from '../../../core/records.ts';
import { isAlongX } from '../../../core/room/surfaces.ts';
import { clamp } from '../../../core/text/numbers.ts';
import { boxesOverlap, type ScreenBox } from '../boxes.ts';
import { INK } from '../sheet/paper.ts';
import { SheetText } from '../sheet/SheetText.tsx';
import type { PlanPlace } from './canopy/canopyPlan.ts';
import type { CanopyView } from './canopy/canopyView.ts';
import { crossCutAt, longCutAt } from './canopy/cutRooms.ts';
import { type FramePlace, innerFace, OUTWARDS } from './frames/framePlace.ts';
import type { FrameView } from './frames/frameView.ts';

interface SectionMark {
  name: string;
  /** The stroke, which lies over the edge of the roof. */
  x: number;
  y: number;
  dx: number;
  dy: number;
  /** Where the number begins. */
  at: { x: number; y: number };
}

const SIZE = 2.2;
/** How far a stroke along the canopy's width reaches out from under the roof; dimensions stand further out. */
const OUT_MM = 1.5;

/** Both ends of the sections that the set shows: 1-1, and with `long` 2-2. */
export function sectionMarks(view: CanopyView, place: PlanPlace, long: boolean): SectionMark[] {
  const { x, y, w, h } = place.outline;
  const { overhangM, offsetM } = view.build;
  // Between the edge of the roof and the rooms.
  const within = clamp((overhangM + offsetM) * place.perM - 1, OUT_MM, 3);
  const across = place.x(crossCutAt(view));
  const along = place.y(longCutAt(view));
  const upright = (top: number, base: number) => {
    return { name: '1', x: across, y: top, dx: 0, dy: OUT_MM + within, at: { x: across + 0.8, y: base } };
  };
  // Marks of footings may stand beside the roof here.
  const level = (left: number) => {
    return { name: '2', x: left, y: along, dx: within, dy: 0, at: { x: left + 0.6, y: along - 0.9 } };
  };
  return [
    upright(y - OUT_MM, y + within),
    upright(y + h - within, y + h - 0.6),
    ...(long ? [level(x), level(x + w - within)] : []),
  ];
}

/** How far a mark on the wall of a building reaches into the room, and out of it. */
const IN_MM = 2.4;

/** Both ends of section 1-1 of a building with its own frame: between two frames, where nothing is `written`. */
export function frameSectionMarks(
  { geometry: { P, S, sWalls }, frame: { frames, bays } }: FrameView,
  place: FramePlace,
  written: readonly ScreenBox[],
): SectionMark[] {
  const markAt = (wall: WallId, f: number): SectionMark => {
    const [along, across] = P(wall === sWalls[0] ? 0 : S, f);
    const [x, y, face] = [place.x(along), place.y(across), innerFace(place, wall)];
    const isOutwards = OUTWARDS[wall] > 0;
    const start = face - (isOutwards ? IN_MM : OUT_MM);
    const length = IN_MM + OUT_MM;
    return isAlongX(wall)
      ? { name: '1', x, y: start, dx: 0, dy: length, at: { x: x + 0.8, y: face + (isOutwards ? -0.7 : 2.6) } }
      : {
          name: '1',
          x: start,
          y,
          dx: length,
          dy: 0,
          at: { x: face + (isOutwards ? -2.2 : 0.9), y: y - 0.9 },
        };
  };
  // Beside the last frame there is room even where the names of walls fill the bays.
  const places = [...Array.from({ length: bays }, (_, bay) => [bay + 0.3, bay + 0.7]).flat(), bays - 0.12];
  const marks = places.map((place) => {
    const [from, to] = frames.slice(Math.floor(place)).map(({ at }) => at) as [number, number];
    return sWalls.map((wall) => markAt(wall, from + (place % 1) * (to - from)));
  });
  const isFree = (pair: readonly SectionMark[]) =>
    !markBoxes(pair).some((box) => written.some((text) => boxesOverlap(box, text)));
  return marks.find(isFree) ?? marks.at(-1)!;
}

/** What the marks take of the sheet. */
export function markBoxes(marks: readonly SectionMark[]): ScreenBox[] {
  return marks.map(({ x, y, dx, dy }) => ({ x: x - 0.4, y: y - SIZE, w: dx + 2.6, h: dy + SIZE }));
}

/** Where the sections run through the plan. */
export function SectionMarks({ marks }: { marks: readonly SectionMark[] }) {
  return (
    <>
      <path
        d={marks.map(({ x, y, dx, dy }) => `M${x} ${y}l${dx} ${dy}`).join('')}
        stroke={INK}
        strokeWidth={0.7}
      />
      {marks.map(({ name, x, y, at }) => (
        <SheetText key={`${x} ${y}`} {...at} size={SIZE} bold clear>
          {name}
        </SheetText>
      ))}
    </>
  );
}
