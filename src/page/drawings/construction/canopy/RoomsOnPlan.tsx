import { Fragment } from 'react';
import { type ScreenBox, sidesOf } from '../../boxes.ts';
import { HatchedRect } from '../../sheet/HatchedRect.tsx';
import { INK, LINE_WEIGHTS } from '../../sheet/paper.ts';
import type { PlanPlace } from './canopyPlan.ts';
import type { CanopyRoom } from './canopyView.ts';

/** The walls of the rooms. Neighbours lie over each other by the wall that they share: all panels first, then the air. */
export function RoomsOnPlan({ rooms, place }: { rooms: readonly CanopyRoom[]; place: PlanPlace }) {
  const { main, thin } = LINE_WEIGHTS;
  return (
    <g stroke={INK}>
      {rooms.map((room) => {
        const { x, y, w, h } = boxOnPlan(room, place);
        return (
          <HatchedRect key={room.id} x={x} y={y} width={w} height={h} material="h-panel" weight={main} />
        );
      })}
      {rooms.map((room) => {
        const { x, y, w, h } = boxOnPlan(room, place, room.panels.wallMm / 1000);
        return <rect key={room.id} x={x} y={y} width={w} height={h} fill="#fff" strokeWidth={thin} />;
      })}
      {rooms.map((room) => (
        <WallGaps key={room.id} room={room} place={place} />
      ))}
    </g>
  );
}

/** Gaps where no panels are built. The walls beside end there, and of an old wall its face shows. */
function WallGaps({ room, place }: { room: CanopyRoom; place: PlanPlace }) {
  const { main, thin } = LINE_WEIGHTS;
  const outline = boxOnPlan(room, place);
  const isInside = (at: number, from: number, size: number) => at > from + 0.01 && at < from + size - 0.01;
  return room.gaps.map((gap) => {
    const { x, y, w, h } = place.box(gap.x, gap.y, gap.l, gap.w);
    const [right, below] = [x + w, y + h];
    const isLevel = w > h;
    const ends = isLevel
      ? [x, right].filter((at) => isInside(at, outline.x, outline.w)).map((at) => `M${at} ${y}V${below}`)
      : [y, below].filter((at) => isInside(at, outline.y, outline.h)).map((at) => `M${x} ${at}H${right}`);
    const face = isLevel
      ? `M${x} ${isInside(y, outline.y, outline.h) ? below : y}H${right}`
      : `M${isInside(x, outline.x, outline.w) ? right : x} ${y}V${below}`;
    return (
      <Fragment key={`${gap.x} ${gap.y}`}>
        <rect
          {...(isLevel ? { x, y: y - main / 2 } : { x: x - main / 2, y })}
          width={isLevel ? w : w + main}
          height={isLevel ? h + main : h}
          fill="#fff"
          stroke="none"
        />
        <path d={ends.join('')} strokeWidth={thin} />
        {gap.isOld && <path d={face} strokeWidth={main} />}
      </Fragment>
    );
  });
}

/** A room on the sheet. `inset`: distance from the outer faces of the walls. */
export function boxOnPlan({ x, y, l, w }: CanopyRoom, place: PlanPlace, inset = 0) {
  return place.box(x + inset, y + inset, Math.max(0, l - 2 * inset), Math.max(0, w - 2 * inset));
}

/** The walls of a room on the sheet. */
export function wallBoxes(room: CanopyRoom, place: PlanPlace): ScreenBox[] {
  return sidesOf(boxOnPlan(room, place), (room.panels.wallMm / 1000) * place.perM);
}
