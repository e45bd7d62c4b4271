import type { WallId } from '../../../../core/records.ts';
import { clamp, numFixed } from '../../../../core/text/numbers.ts';
import { boxAround, boxesOverlap, type ScreenBox } from '../../boxes.ts';
import { INK, LINE_WEIGHTS } from '../../sheet/paper.ts';
import { SheetText } from '../../sheet/SheetText.tsx';
import { sheetTextWidth } from '../../sheet/texts.ts';
import { ColumnOnPlan } from '../ColumnOnPlan.tsx';
import type { FramePlace } from './framePlace.ts';
import type { FrameView } from './frameView.ts';

/** Purlins, rafters, columns on their footings and brackets, with ridge and slopes, on the plan. */
export function FrameMembers({
  view,
  place,
  marks,
}: {
  view: FrameView;
  place: FramePlace;
  marks: readonly FootingMark[];
}) {
  const { frame, geometry, roof } = view;
  const { S, F, P, columns, supports } = geometry;
  const point = (s: number, f: number) => {
    const [x, y] = P(s, f);
    return `${place.x(x)} ${place.y(y)}`;
  };
  const alongRidge = (s: number) => `M${point(s, 0)}L${point(s, F)}`;
  const half = frame.column.h / 2000;
  const columnMm = Math.max(1, (frame.column.h / 1000) * place.perM);
  const ridge = roof.kind === 'gable' ? S / 2 : undefined;
  return (
    <>
      <g fill="none" stroke={INK}>
        <path
          d={frame.purlinAt.map(alongRidge).join('')}
          strokeWidth={LINE_WEIGHTS.main / 2}
          strokeDasharray="3 1.2"
        />
        <path
          d={frame.frames
            .filter(({ kept }) => kept)
            .map(({ at }) => clamp(at, half, F - half)) // over the columns
            .map((at) => `M${point(0, at)}L${point(S, at)}`)
            .join('')}
          strokeWidth={LINE_WEIGHTS.bold}
        />
        {ridge !== undefined && (
          <path d={alongRidge(ridge)} strokeWidth={LINE_WEIGHTS.thin} strokeDasharray="6 2" />
        )}
      </g>
      {columns.map(({ x, y, mark, frame: line, row }) => (
        <ColumnOnPlan
          key={`${line}/${row}`}
          x={place.x(x)}
          y={place.y(y)}
          column={columnMm}
          footing={footingMm(view, place, mark)}
        />
      ))}
      {ridge !== undefined && <RidgeName view={view} place={place} />}
      {roof.eaveWalls.map((wall) => (
        <Slope key={wall} view={view} place={place} wall={wall} />
      ))}
      {marks.map(({ text, box }) => (
        <SheetText key={text} x={box.x} y={box.y + box.h} size={MARK_SIZE} clear>
          {text}
        </SheetText>
      ))}
      {supports.map(({ x, y, kind }) => {
        const side = kind === 'rafter' ? 2.2 : 1.6;
        return (
          <rect
            key={`${kind} ${x} ${y}`}
            x={place.x(x) - side / 2}
            y={place.y(y) - side / 2}
            width={side}
            height={side}
            fill="#fff"
            stroke={INK}
            strokeWidth={0.3}
          />
        );
      })}
    </>
  );
}

function footingMm({ frame }: FrameView, { perM }: FramePlace, mark: string): number {
  return (frame.foundations.find((one) => one.mark === mark)?.B ?? 0) * perM;
}

const MARK_SIZE = 2.2;

export interface FootingMark {
  text: string;
  box: ScreenBox;
}

/** The mark of each kind of footings, beside the first one where nothing else is written. */
export function footingMarks(view: FrameView, place: FramePlace, taken: readonly ScreenBox[]): FootingMark[] {
  const { columns } = view.geometry;
  return [...new Set(columns.map(({ mark }) => mark))].map((text) => {
    const out = footingMm(view, place, text) / 2 + 0.6;
    const [w, h] = [sheetTextWidth(text, MARK_SIZE), 0.75 * MARK_SIZE];
    const boxes = columns
      .filter(({ mark }) => mark === text)
      .flatMap(({ x, y }) => {
        // First on the side of the room.
        const [right, up] = [x < view.roof.L / 2, y < view.roof.W / 2];
        return [up, !up].flatMap((above) =>
          [right, !right].map((after) => ({
            x: place.x(x) + (after ? out : -out - w),
            y: place.y(y) + (above ? -out - h : out),
            w,
            h,
          })),
        );
      });
    return { text, box: boxes.find((box) => !taken.some((one) => boxesOverlap(box, one, 0.6))) ?? boxes[0]! };
  });
}

const RIDGE = 'конёк';

/** Where the ridge is named: in the second half of the second bay, or in the middle of the only one. */
function ridgePoint({ geometry, frame }: FrameView, place: FramePlace) {
  const [from, to] = frame.frames.slice(frame.frames.length > 2 ? 1 : 0);
  const [x, y] = geometry.P(geometry.S / 2, (from!.at + to!.at) / 2);
  return { x: place.x(x), y: place.y(y), isUpright: geometry.axis === 'x' };
}

/** What the name of the ridge takes of the sheet; nothing where there is none. */
export function ridgeBoxes(view: FrameView, place: FramePlace): ScreenBox[] {
  if (view.roof.kind !== 'gable') return [];
  const { x, y, isUpright } = ridgePoint(view, place);
  const length = sheetTextWidth(RIDGE, MARK_SIZE);
  return [isUpright ? boxAround(x, y, MARK_SIZE, length) : boxAround(x, y, length, MARK_SIZE)];
}

function RidgeName({ view, place }: { view: FrameView; place: FramePlace }) {
  const { x, y, isUpright } = ridgePoint(view, place);
  return (
    <SheetText
      x={x + (isUpright ? 0.8 : 0)}
      y={y + (isUpright ? 0 : 0.8)}
      turn={isUpright ? -90 : 0}
      size={MARK_SIZE}
      anchor="middle"
      clear
    >
      {RIDGE}
    </SheetText>
  );
}

const SLOPE_SIZE = 2.4;

function slopeText({ frame }: FrameView): string {
  return `i = ${numFixed(frame.geo.pct, 1)} %`;
}

/** An arrow down the slope, half way between the first two frames. */
function slopeArrow(view: FrameView, place: FramePlace, wall: WallId) {
  const { geometry, roof, frame } = view;
  const { S, P, sWalls } = geometry;
  const isFirst = wall === sWalls[0];
  const eave = isFirst ? 0 : S;
  const isGable = roof.kind === 'gable';
  const top = isGable ? S / 2 : S - eave;
  // On a narrow roof two numbers have no room side by side.
  const isNarrow = isGable && (S / 2) * place.perM < sheetTextWidth(slopeText(view), SLOPE_SIZE) + 1;
  const aside = isNarrow ? ((isFirst ? -1 : 1) * SLOPE_SIZE) / place.perM : 0;
  const at = (share: number) => {
    const [x, y] = P(top + share * (eave - top), frame.frames[1]!.at / 2 + aside);
    return { x: place.x(x), y: place.y(y) };
  };
  return { from: at(0.25), to: at(0.75) };
}

/** What the arrow takes of the sheet with its number. */
export function slopeBox(view: FrameView, place: FramePlace, wall: WallId): ScreenBox {
  const { from, to } = slopeArrow(view, place, wall);
  const [x, y] = [Math.min(from.x, to.x) - 4, Math.min(from.y, to.y) - 4];
  return { x, y, w: Math.max(from.x, to.x) + 1 - x, h: Math.max(from.y, to.y) + 1 - y };
}

function Slope({ view, place, wall }: { view: FrameView; place: FramePlace; wall: WallId }) {
  const { from, to } = slopeArrow(view, place, wall);
  const length = Math.hypot(to.x - from.x, to.y - from.y) || 1;
  const [ux, uy] = [(to.x - from.x) / length, (to.y - from.y) / length];
  const upright = Math.abs(uy) > Math.abs(ux);
  const head = (side: number) => `M${to.x} ${to.y}l${-2.4 * ux - side * uy} ${-2.4 * uy + side * ux}`;
  return (
    <>
      <path
        d={`M${from.x} ${from.y}L${to.x} ${to.y}${head(0.8)}${head(-0.8)}`}
        fill="none"
        stroke={INK}
        strokeWidth={LINE_WEIGHTS.thin}
      />
      <SheetText
        x={(from.x + to.x) / 2 - (upright ? 1.2 : 0)}
        y={(from.y + to.y) / 2 - (upright ? 0 : 1.2)}
        turn={upright ? -90 : 0}
        size={SLOPE_SIZE}
        anchor="middle"
        clear
      >
        {slopeText(view)}
      </SheetText>
    </>
  );
}
