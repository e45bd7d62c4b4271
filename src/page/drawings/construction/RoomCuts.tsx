import { numShort } from '../../../core/text/numbers.ts';
import type { ScreenBox } from '../../kit/labels.ts';
import { BoxLabel } from '../sheet/BoxLabel.tsx';
import { boxLabel } from '../sheet/labelInBox.ts';
import { LINE_WEIGHTS, TEXT_SIZES } from '../sheet/paper.ts';
import { sheetTextWidth } from '../sheet/texts.ts';
import type { CanopyView } from './canopyView.ts';
import type { RoomCut } from './cutRooms.ts';
import { Block, FloorCut, PlinthCut, type SectionPlace } from './section.tsx';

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
      {cuts.map(({ room, from, to, inside, isOuter: [left, right], layers }) => (
        <FloorCut
          key={room.id}
          place={place}
          layers={layers}
          inside={inside}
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
      {cuts.map(({ room, from, to, wallTop }) => (
        <Block key={room.id} {...panel} from={from} to={to} bottom={wallTop} top={room.h} />
      ))}
      {wallsOf(cuts).map((wall) => (
        <Block key={wall.from} {...panel} {...wall} />
      ))}
    </>
  );
}

/** Each wall once. The outlines of rooms that share one lie over each other there; the higher room sets its height. */
function wallsOf(cuts: readonly RoomCut[]) {
  return cuts.flatMap(({ from, to, inside, foot: bottom, wallTop: top }, i) => {
    const [before, next] = [cuts[i - 1], cuts[i + 1]];
    const isShared = (left: RoomCut | undefined, right: RoomCut | undefined) =>
      left !== undefined && right !== undefined && right.from <= left.to + 0.02;
    return [
      ...(isShared(before, cuts[i]) ? [] : [{ from, to: inside[0], bottom, top }]),
      isShared(cuts[i], next)
        ? {
            from: inside[1],
            to: next!.inside[0],
            bottom: Math.min(bottom, next!.foot),
            top: Math.max(top, next!.wallTop),
          }
        : { from: inside[1], to, bottom, top },
    ];
  });
}

/** The names of cut rooms with their temperatures. */
export function RoomCutNames({ place, cuts }: Omit<RoomCutsProps, 'view'>) {
  return cuts.map((cut) => <BoxLabel key={cut.room.id} {...nameOf(cut, place)} />);
}

/** Where the names stand on the sheet. */
export function nameBoxes({ place, cuts }: Omit<RoomCutsProps, 'view'>): ScreenBox[] {
  return cuts.map((cut) => {
    const { box, lines } = nameOf(cut, place);
    return boxLabel(box, lines).box;
  });
}

/** Columns may stand so near the walls of a corridor. */
const COLUMN_M = 0.6;

function nameOf({ inside: [from, to], wallTop, room }: RoomCut, { x, y, perM }: SectionPlace) {
  const size = TEXT_SIZES.m;
  const temperature = `${numShort(room.panels.tRoom)}\u00a0°C`;
  const text = `${room.name}, ${temperature}`;
  const w = Math.max(1, to - from - 2 * COLUMN_M) * perM;
  const box = { x: x((from + to) / 2) - w / 2, y: y(wallTop), w, h: wallTop * perM };
  const fits = sheetTextWidth(text, size) < w - 2;
  return { box, lines: (fits ? [text] : [room.name, temperature]).map((line) => ({ text: line, size })) };
}

/** Walls and ceilings on the sheet. */
export function panelBoxes({ place: { x, y, perM }, cuts }: Omit<RoomCutsProps, 'view'>): ScreenBox[] {
  const boxOf = ({ from, to, bottom, top }: { from: number; to: number; bottom: number; top: number }) => {
    return { x: x(from), y: y(top), w: (to - from) * perM, h: (top - bottom) * perM };
  };
  const ceilings = cuts.map(({ room, from, to, wallTop }) =>
    boxOf({ from, to, bottom: wallTop, top: room.h }),
  );
  return [...wallsOf(cuts).map(boxOf), ...ceilings];
}
