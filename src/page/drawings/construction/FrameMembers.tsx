import type { WallId } from '../../../core/records.ts';
import { clamp, numFixed } from '../../../core/text/numbers.ts';
import type { ScreenBox } from '../labels/labels.ts';
import { INK, LINE_WEIGHTS } from '../sheet/paper.ts';
import { SheetText } from '../sheet/SheetText.tsx';
import { ColumnOnPlan } from './ColumnOnPlan.tsx';
import type { FramePlace } from './framePlace.ts';
import type { FrameView } from './frameView.ts';

/** Purlins, rafters, columns on their footings and brackets, with ridge and slopes, on the plan. */
export function FrameMembers({ view, place }: { view: FrameView; place: FramePlace }) {
  const { frame, geometry, roof } = view;
  const { S, F, P, columns, supports } = geometry;
  const point = (s: number, f: number) => {
    const [x, y] = P(s, f);
    return `${place.x(x)} ${place.y(y)}`;
  };
  const alongRidge = (s: number) => `M${point(s, 0)}L${point(s, F)}`;
  const half = frame.column.h / 2000;
  const columnMm = Math.max(1, (frame.column.h / 1000) * place.perM);
  const footingMm = (mark: string) =>
    (frame.foundations.find((one) => one.mark === mark)?.B ?? 0) * place.perM;
  const firstOf = new Map(columns.toReversed().map((column) => [column.mark, column]));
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
      {ridge !== undefined && <Word view={view} place={place} s={ridge} text="конёк" />}
      {roof.eaveWalls.map((wall) => (
        <Slope key={wall} view={view} place={place} wall={wall} />
      ))}
      {columns.map(({ x, y, mark, frame: line, row }) => (
        <ColumnOnPlan
          key={`${line}/${row}`}
          x={place.x(x)}
          y={place.y(y)}
          column={columnMm}
          footing={footingMm(mark)}
        />
      ))}
      {[...firstOf].map(([mark, { x, y }]) => {
        // Beside the footing, on the side of the room.
        const side = footingMm(mark) / 2 + 0.6;
        const [right, up] = [x < roof.L / 2, y < roof.W / 2];
        return (
          <SheetText
            key={mark}
            x={place.x(x) + (right ? side : -side)}
            y={place.y(y) + (up ? -side : side + 1.6)}
            size={2.2}
            anchor={right ? 'start' : 'end'}
            clear
          >
            {mark}
          </SheetText>
        );
      })}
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

/** A word on a line along the ridge, in the second half of the second bay, where nothing else stands. */
function Word({ view, place, s, text }: { view: FrameView; place: FramePlace; s: number; text: string }) {
  const { geometry, frame } = view;
  const [x, y] = geometry.P(s, (frame.frames.length > 2 ? 1.5 : 0.75) * (geometry.F / frame.bays));
  const upright = geometry.axis === 'x';
  return (
    <SheetText
      x={place.x(x) + (upright ? 0.8 : 0)}
      y={place.y(y) + (upright ? 0 : 0.8)}
      turn={upright ? -90 : 0}
      size={2.2}
      anchor="middle"
      clear
    >
      {text}
    </SheetText>
  );
}

/** An arrow down the slope, half way between the first two frames. */
function slopeArrow({ geometry, roof, frame }: FrameView, place: FramePlace, wall: WallId) {
  const { S, F, P, sWalls } = geometry;
  const eave = wall === sWalls[0] ? 0 : S;
  const top = roof.kind === 'gable' ? S / 2 : S - eave;
  const at = (share: number) => {
    const [x, y] = P(top + share * (eave - top), F / frame.bays / 2);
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
        size={2.4}
        anchor="middle"
        clear
      >
        {`i = ${numFixed(view.frame.geo.pct, 1)} %`}
      </SheetText>
    </>
  );
}
