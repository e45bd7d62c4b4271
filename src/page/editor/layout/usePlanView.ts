// How the plan stands in its picture: fitted as a whole until the user zooms or moves it.
import { type RefObject, use, useEffect, useMemo, useState } from 'react';
import type { ProjectPlan } from '../../../core/project/planSpace.ts';
import type { PlanPoint } from '../../../core/records.ts';
import { PictureCorner } from '../pictureCorner.ts';
import type { PlanView } from './planView.ts';
import { contentBox, fitView, isInView, type PictureSize, type Projection, zoomView } from './projection.ts';

/** Size of the picture before it has been measured. */
const FIRST_SIZE: PictureSize = { w: 900, h: 560 };
/** A picture that is just being opened or closed has no size worth drawing for. */
const SMALLEST_PX = 20;

export interface PlanViewport {
  projection: Projection;
  set: (view: PlanView) => void;
  /** Zooms by a factor, about a point of the picture or its middle. */
  zoom: (factor: number, at?: PlanPoint) => void;
  showAll: () => void;
  /** Keeps the plan where it is, whatever the coming edit does to it. */
  hold: (next: ProjectPlan, shift?: PlanPoint) => void;
}

export function usePlanView(plan: ProjectPlan, frame: RefObject<HTMLElement | null>): PlanViewport {
  const size = useFrameSize(frame);
  const covered = use(PictureCorner);
  const [user, setUser] = useState<PlanView>();
  const [seen, setSeen] = useState(plan);

  let view = user;
  if (seen !== plan) {
    setSeen(plan);
    // What was wholly in sight stays so, and a building that comes or goes changes the whole picture.
    const leavesSight =
      user &&
      isInView({ ...user, ...size }, contentBox(seen)) &&
      !isInView({ ...user, ...size }, contentBox(plan));
    if (leavesSight || !seen.building !== !plan.building) {
      view = undefined;
      setUser(undefined);
    }
  }
  const fitted = useMemo(() => fitView(plan, size, covered), [plan, size, covered]);
  const projection = useMemo(() => ({ ...(view ?? fitted), ...size }), [view, fitted, size]);

  return {
    projection,
    set: setUser,
    zoom: (factor, at) =>
      setUser((now) => {
        const { w, h } = size;
        return zoomView({ ...(now ?? fitted), ...size }, factor, at ?? { x: w / 2, y: h / 2 });
      }),
    showAll: () => setUser(undefined),
    hold(next, shift = { x: 0, y: 0 }) {
      const { s, cx, cy } = projection;
      setSeen(next);
      setUser({ s, cx: cx + shift.x, cy: cy + shift.y });
    },
  };
}

/** The size of the picture in pixels of the page, also while the whole page is scaled. */
function useFrameSize(frame: RefObject<HTMLElement | null>): PictureSize {
  const [size, setSize] = useState(FIRST_SIZE);
  useEffect(() => {
    const element = frame.current!;
    const measure = () => {
      const { clientWidth: w, clientHeight: h } = element;
      if (Math.min(w, h) <= SMALLEST_PX) return;
      setSize((now) => (now.w === w && now.h === h ? now : { w, h }));
    };
    measure();
    const resized = new ResizeObserver(measure);
    resized.observe(element);
    return () => resized.disconnect();
  }, [frame]);
  return size;
}
