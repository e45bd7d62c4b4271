// The pointer on the plan: it moves the view, or begins, changes and ends one gesture at a time.
import { type PointerEvent, useRef, useState } from 'react';
import { isEqualRecord } from '../../../core/plainRecords.ts';
import { planOf } from '../../../core/project/planSpace.ts';
import type { PlanPoint, ProjectState } from '../../../core/records.ts';
import { isDoubleClick, isDrag, pointIn } from '../../kit/gestures.ts';
import type { Editor } from '../editor.ts';
import { clickedInside, drag, type PlanGesture, pressOn, pressToDraw, release } from './gestures.ts';
import { hitTest, type PlanHit } from './hitTest.ts';
import { editPlan, newestProject, sayOnPlan } from './planStatus.ts';
import type { PlanView } from './planView.ts';
import { toPlan } from './projection.ts';
import type { RoomSize } from './roomKinds.ts';
import type { PlanViewport } from './usePlanView.ts';

interface Pan {
  /** Where the press was, in the picture. */
  from: PlanPoint;
  view: PlanView;
  moved: boolean;
  /** The press began beside everything: without a move it opens nothing. */
  isOnEmpty: boolean;
}

/** A gesture with the rooms and the site that it began on: on any others it means nothing. */
interface Running {
  gesture: PlanGesture;
  on: Pick<ProjectState, 'chambers' | 'site'>;
}

export interface PlanPointer {
  gesture: PlanGesture | undefined;
  isPanning: boolean;
  /** Where the pointer is on the plan, while it is there; in its stead the arrows may point. */
  at: PlanPoint | undefined;
  isByKeys: boolean;
  /** Points by the keys, until the pointer moves. */
  pointAt: (p: PlanPoint) => void;
  /** Presses and releases at the point where the arrows have led. */
  click: () => void;
  hover: PlanHit | undefined;
  /** Ends the gesture without an edit; false when there is none. */
  cancel: () => boolean;
  hitAt: (event: { clientX: number; clientY: number }) => PlanHit | undefined;
  handlers: {
    onPointerDown: (event: PointerEvent) => void;
    onPointerMove: (event: PointerEvent) => void;
    onPointerUp: (event: PointerEvent) => void;
    onPointerCancel: () => void;
    onPointerLeave: () => void;
  };
}

export interface PlanPointerOptions {
  editor: Editor;
  view: PlanViewport;
  picture: { current: HTMLElement | null };
  selected: string | undefined;
  /** Size of the room that a click there would add. */
  sizeAt: (p: PlanPoint) => RoomSize;
  /** A new room stands on the plan. */
  onAdded: () => void;
}

export function usePlanPointer(options: PlanPointerOptions): PlanPointer {
  const { editor, view, picture, selected, sizeAt, onAdded } = options;
  const { projection } = view;
  const { project, adding } = editor;
  // The newest ones, also between two pictures.
  const running = useRef<Running>(undefined);
  const pan = useRef<Pan>(undefined);
  const lastMiddlePress = useRef(0);
  const lastHover = useRef<PlanHit>(undefined);
  const [, redraw] = useState({});
  const [pointed, setPointed] = useState<{ at: PlanPoint; isByKeys: boolean }>();
  const at = pointed?.at;
  const setAt = (p: PlanPoint | undefined) => setPointed(p && { at: p, isByKeys: false });

  // An undo, another file or an edit from outside has changed the ground under the gesture.
  const now = running.current;
  if (now && (now.on.chambers !== project.chambers || now.on.site !== project.site)) {
    running.current = undefined;
  }

  const pictureAt = (event: { clientX: number; clientY: number }) => pointIn(picture.current!, event);
  const planAt = (event: { clientX: number; clientY: number }) => toPlan(projection, pictureAt(event));
  const hitOn = (p: PlanPoint, on = project) => hitTest(planOf(on), p, projection.s, selected);

  const startPan = (event: PointerEvent, isOnEmpty: boolean) => {
    const { s, cx, cy } = projection;
    pan.current = { from: pictureAt(event), view: { s, cx, cy }, moved: false, isOnEmpty };
  };

  const press = (event: PointerEvent) => {
    if (event.button > 1 || running.current || pan.current) return;
    picture.current!.setPointerCapture(event.pointerId);
    if (event.button === 1) {
      if (isDoubleClick(lastMiddlePress)) view.showAll();
      else startPan(event, false);
      redraw({});
      return;
    }
    const p = planAt(event);
    // The field that this press has ended may have moved the rooms.
    const newest = newestProject(editor);
    const plan = planOf(newest);
    const hit = adding ? undefined : hitOn(p, newest);
    const gesture = adding ? pressToDraw(plan, adding, p, projection.s) : hit && pressOn(plan, hit, p);
    if (gesture) {
      running.current = { gesture, on: newest };
      sayOnPlan(undefined);
    } else startPan(event, true);
    if (hit?.kind === 'bedge') editor.setFocus('building');
    else if (hit) editor.selectRoom(hit.id);
    setAt(p);
  };

  const move = (event: PointerEvent) => {
    if (event.buttons === 0 && (running.current || pan.current)) return end(planAt(event));
    const panning = pan.current;
    if (panning) {
      const point = pictureAt(event);
      panning.moved ||= isDrag(panning.from, point);
      if (!panning.moved) return;
      const { s, cx, cy } = panning.view;
      view.set({ s, cx: cx - (point.x - panning.from.x) / s, cy: cy + (point.y - panning.from.y) / s });
      return;
    }
    const p = planAt(event);
    const held = running.current;
    if (held) held.gesture = drag(held.gesture, planOf(held.on), p, projection.s);
    setAt(p);
  };

  /** Ends a gesture. Without a point the browser has taken the pointer away. */
  const end = (p: PlanPoint | undefined) => {
    const panned = pan.current;
    const held = running.current;
    pan.current = undefined;
    running.current = undefined;
    redraw({});
    if (panned?.isOnEmpty && !panned.moved) editor.setFocus('object');
    if (!held) return;
    const { gesture, on } = held;
    const chosen = p && clickedInside(gesture, planOf(on), p);
    if (chosen) editor.selectRoom(chosen.id);
    const done = release(gesture, planOf(on), p, projection.s, sizeAt);
    if (!done) return;
    if ('message' in done) return sayOnPlan(done.message);
    const { s, cx, cy } = projection;
    view.set({ s, cx, cy });
    const isChanged = editPlan(editor, done.edit);
    if (gesture.kind === 'draw') {
      if (isChanged) onAdded();
      return;
    }
    // What was dragged there on purpose is no reason to show the plan from further away.
    const { x0 = 0, y0 = 0 } = gesture.kind === 'building' ? gesture.frame : {};
    if (isChanged) view.hold(planOf(newestProject(editor)), { x: -x0, y: -y0 });
  };

  const gesture = running.current?.gesture;
  // The same thing under the pointer stays the same record: nothing is drawn anew while it moves there.
  const hover = at && !gesture && !adding ? hitOn(at) : undefined;
  if (!isEqualRecord(hover, lastHover.current)) lastHover.current = hover;
  return {
    gesture,
    isPanning: pan.current !== undefined,
    at,
    isByKeys: pointed?.isByKeys === true,
    pointAt: (p) => setPointed({ at: p, isByKeys: true }),
    click() {
      if (!at || !adding || running.current || pan.current) return;
      running.current = { gesture: pressToDraw(planOf(project), adding, at, projection.s), on: project };
      end(at);
      setPointed(undefined);
    },
    hover: lastHover.current,
    cancel() {
      const held = running.current;
      running.current = undefined;
      redraw({});
      return held !== undefined;
    },
    hitAt: (event) => hitOn(planAt(event)),
    handlers: {
      onPointerDown: press,
      onPointerMove: move,
      onPointerUp: (event) => end(planAt(event)),
      onPointerCancel: () => end(undefined),
      onPointerLeave: () => setAt(undefined),
    },
  };
}
