import { AxisLines } from '../../sheet/AxisLines.tsx';
import { INK, LINE_WEIGHTS } from '../../sheet/paper.ts';
import { BUBBLES_MM, type PlanPlace } from './canopyPlan.ts';
import type { CanopyView } from './canopyView.ts';

/** The outline of the roof and the axes. `through`: they cross the whole plan. */
export function PlanGrid({ view, place, through }: { view: CanopyView; place: PlanPlace; through: boolean }) {
  const { outline, edge } = place;
  const { x, y, w, h } = outline;
  return (
    <>
      <rect
        x={x}
        y={y}
        width={w}
        height={h}
        fill="none"
        stroke={INK}
        strokeWidth={LINE_WEIGHTS.thin}
        strokeDasharray="3 1.5"
      />
      <AxisLines
        axes={view.axes.x.map(({ name, at }) => ({ name, at: place.x(at) }))}
        lines="upright"
        bubblesAt={edge.bottom + BUBBLES_MM}
        end={through ? y - 3 : y + h}
      />
      <AxisLines
        axes={view.axes.y.map(({ name, at }) => ({ name, at: place.y(at) })).reverse()}
        lines="level"
        bubblesAt={edge.left - BUBBLES_MM}
        end={through ? x + w + 3 : x}
      />
    </>
  );
}
