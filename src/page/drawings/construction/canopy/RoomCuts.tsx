import { numShort } from '../../../../core/text/numbers.ts';
import { largestFree, type ScreenBox } from '../../boxes.ts';
import { BoxLabel } from '../../sheet/BoxLabel.tsx';
import { boxLabel } from '../../sheet/labelInBox.ts';
import { INK, LINE_WEIGHTS, TEXT_SIZES } from '../../sheet/paper.ts';
import { sheetTextWidth } from '../../sheet/texts.ts';
import { Block, FloorCut, PlinthCut, type SectionPlace } from '../section.tsx';
import type { CanopyView } from './canopyView.ts';
import type { BoxCut, RoomCut } from './cutRooms.ts';

export interface RoomCutsProps {
  view: CanopyView;
  place: SectionPlace;
  cuts: readonly RoomCut[];
}

/** Cut rooms: floors on their fill, the plinth under outer walls, panels. */
export function RoomCuts({ view, place, cuts }: RoomCutsProps) {
  const { plinth, ground } = view.canopy;
  const stripped = ground.z - view.build.topsoilMm / 1000;
  const wallM = plinth?.wallM ?? 0;
  const panel = { place, hatch: 'h-panel', weight: LINE_WEIGHTS.main } as const;
  return (
    <>
      {cuts.map(({ room, from, to, floor, isOuter: [left, right], layers }) => (
        <FloorCut
          key={room.id}
          place={place}
          layers={layers}
          inside={floor}
          stripped={stripped}
          under={[from + (left ? wallM : 0), to - (right ? wallM : 0)]}
        />
      ))}
      {plinth &&
        cuts.flatMap(({ room, from, to, isOuter: [left, right], foot }) =>
          [left && from + wallM / 2, right && to - wallM / 2].map(
            (at) =>
              at !== false && (
                <PlinthCut
                  key={`${room.id} ${at}`}
                  place={place}
                  at={at}
                  bottom={ground.bottom}
                  top={foot}
                  sizes={plinth}
                />
              ),
          ),
        )}
      {panelsOf(cuts).map((one) => (
        <Block key={`${one.from} ${one.bottom} ${one.top}`} {...panel} {...one} />
      ))}
      <path d={oldWalls(cuts, place)} stroke={INK} strokeWidth={LINE_WEIGHTS.main} />
    </>
  );
}

/** A panel as the section cuts it: metres across, and levels. */
interface CutPanel {
  from: number;
  to: number;
  bottom: number;
  top: number;
}

/** Ceilings and walls of the rooms, then those of the boxes inside them. */
function panelsOf(cuts: readonly RoomCut[]): CutPanel[] {
  const boxes = cuts.flatMap((cut) => cut.boxes);
  return [
    ...ceilingsOf(cuts),
    ...wallsOf(cuts),
    ...boxes.flatMap(({ room, from, to, inside, wallTop }) => [
      { from, to, bottom: wallTop, top: room.h },
      { from, to: inside[0], bottom: 0, top: wallTop },
      { from: inside[1], to, bottom: 0, top: wallTop },
    ]),
  ];
}

/** The wall between two neighbours. The outlines of rooms that share a wall lie over each other there. */
function sharedWall(left: RoomCut | undefined, right: RoomCut | undefined): CutPanel | undefined {
  if (!left || !right || right.from > left.to + 0.02) return undefined;
  return {
    from: left.inside[1],
    to: right.inside[0],
    bottom: Math.min(left.foot, right.foot),
    top: Math.max(left.wallTop, right.wallTop),
  };
}

/** Each wall that is built, once. */
function wallsOf(cuts: readonly RoomCut[]): CutPanel[] {
  return cuts.flatMap((cut, i) => {
    const { from, to, inside, sides, foot: bottom, wallTop: top } = cut;
    const next = cuts[i + 1];
    const shared = sharedWall(cut, next);
    const isFirst = !sharedWall(cuts[i - 1], cut);
    const stands = sides[1] === 'panels' || (shared && next!.sides[0] === 'panels');
    return [
      ...(isFirst && sides[0] === 'panels' ? [{ from, to: inside[0], bottom, top }] : []),
      ...(stands ? [shared ?? { from: inside[1], to, bottom, top }] : []),
    ];
  });
}

/** A ceiling lies on its walls, ends at a wall that goes on above it, and meets its like in the middle of one. */
function ceilingsOf(cuts: readonly RoomCut[]): CutPanel[] {
  return cuts.flatMap((cut, i) => {
    const { room, wallTop: bottom } = cut;
    if (room.isOpenAbove) return [];
    const [before, after] = [sharedWall(cuts[i - 1], cut), sharedWall(cut, cuts[i + 1])];
    const endOn = (wall: CutPanel, near: number, far: number, other: RoomCut) => {
      if (Math.abs(other.wallTop - bottom) < 0.02) return (wall.from + wall.to) / 2;
      return other.wallTop > bottom ? near : far;
    };
    return [
      {
        from: before ? endOn(before, before.to, before.from, cuts[i - 1]!) : cut.from,
        to: after ? endOn(after, after.from, after.to, cuts[i + 1]!) : cut.to,
        bottom,
        top: room.h,
      },
    ];
  });
}

/** The faces of old walls that rooms lean on. */
function oldWalls(cuts: readonly RoomCut[], { x, y }: SectionPlace): string {
  return cuts
    .flatMap(({ from, to, sides, foot, wallTop }) =>
      [from, to].map((at, i) => (sides[i] === 'old' ? `M${x(at)} ${y(foot)}V${y(wallTop)}` : '')),
    )
    .join('');
}

/** The names of cut rooms with their temperatures. */
export function RoomCutNames({ place, cuts }: Omit<RoomCutsProps, 'view'>) {
  return namesOf(cuts, place).map((name) => <BoxLabel key={name.id} {...name} />);
}

/** Where the names stand on the sheet. */
export function nameBoxes({ place, cuts }: Omit<RoomCutsProps, 'view'>): ScreenBox[] {
  return namesOf(cuts, place).map(({ box, lines }) => boxLabel(box, lines).box);
}

/** Names of the rooms beside or over the boxes in them, and of these. */
function namesOf(cuts: readonly RoomCut[], place: SectionPlace) {
  const { x, y, perM } = place;
  return cuts.flatMap((cut) => {
    const { box, ...name } = nameOf(cut, place);
    const boxes = cut.boxes.map(({ room, from, to }) => {
      return { x: x(from), y: y(room.h), w: (to - from) * perM, h: room.h * perM };
    });
    return [{ ...name, box: largestFree(box, boxes) }, ...cut.boxes.map((one) => nameOf(one, place))];
  });
}

/** Columns may stand so near the walls of a corridor. */
const COLUMN_M = 0.6;

function nameOf({ inside: [from, to], wallTop, room }: BoxCut, { x, y, perM }: SectionPlace) {
  const size = TEXT_SIZES.m;
  const temperature = `${numShort(room.panels.tRoom)}\u00a0°C`;
  const text = `${room.name}, ${temperature}`;
  const w = Math.max(1, to - from - 2 * COLUMN_M) * perM;
  const box = { x: x((from + to) / 2) - w / 2, y: y(wallTop), w, h: wallTop * perM };
  const fits = sheetTextWidth(text, size) < w - 2;
  return {
    id: room.id,
    box,
    lines: (fits ? [text] : [room.name, temperature]).map((line) => ({ text: line, size })),
  };
}

/** Walls and ceilings on the sheet. */
export function panelBoxes({ place: { x, y, perM }, cuts }: Omit<RoomCutsProps, 'view'>): ScreenBox[] {
  return panelsOf(cuts).map(({ from, to, bottom, top }) => {
    return { x: x(from), y: y(top), w: (to - from) * perM, h: (top - bottom) * perM };
  });
}
