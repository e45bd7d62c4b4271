// The keys of the plan. They are its own while the focus is on it or nowhere.
import { useEffect, useRef } from 'react';
import { nudgeRoom } from '../../../core/project/edits/planEdits.ts';
import { keepsItsKeys } from '../../kit/keys.ts';
import type { Editor } from '../editor.ts';
import { editPlan, PLAN_MARK, sayOnPlan } from './planStatus.ts';

/**
 * Turns key presses on the window into actions on the plan. A press first has to belong to the
 * plan; then Escape is dealt with, then the keys for a room being placed, and last deleting or
 * nudging the open room. Each step reports whether it used the key, and only a used key loses its
 * usual effect in the browser. In the directions here, up is positive y.
 */
const STEPS: Readonly<Record<string, readonly [dx: number, dy: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, 1],
  ArrowDown: [0, -1],
};
const STEP_M = 0.1;
const LARGE_STEP_M = 1;

export interface PlanKeysOptions {
  editor: Editor;
  /** The open room. */
  selected: string | undefined;
  isBusy: boolean;
  /** Ends the gesture; false when there is none. */
  cancel: () => boolean;
  stopAdding: () => void;
  turn: () => void;
  /** Takes the room that is being placed further in this direction; puts it down. */
  shift: (direction: readonly [dx: number, dy: number]) => void;
  place: () => void;
  remove: (id: string) => void;
}

export function usePlanKeys(options: PlanKeysOptions): void {
  // The listener is attached once, so it reads the options through this ref; otherwise it would
  // keep acting on those of the first render.
  const latest = useRef(options);
  latest.current = options;
  useEffect(() => {
    const press = (event: KeyboardEvent) => {
      if (isForPlan(event) && answer(latest.current, event)) event.preventDefault();
    };
    window.addEventListener('keydown', press);
    return () => window.removeEventListener('keydown', press);
  }, []);
}

/** Whether the key meant something here. */
function answer(options: PlanKeysOptions, event: KeyboardEvent): boolean {
  const { key, shiftKey } = event;
  const { editor, selected, isBusy, cancel, stopAdding, remove } = options;
  const step = STEPS[key];
  if (key === 'Escape') {
    // `cancel` itself ends the gesture, so one Escape does one thing: a running gesture goes
    // first, and the adding stays on.
    if (cancel()) sayOnPlan('Отменено.');
    else if (editor.adding) stopAdding();
    else editor.setFocus('object');
    return true;
  }
  // Keys that placing leaves unused go on: Delete still removes the open room.
  if (editor.adding && placeByKeys(options, event)) return true;
  if (!selected || isBusy) return false;
  if (key === 'Delete' || key === 'Backspace') {
    remove(selected);
    return true;
  }
  if (!step) return false;
  const metres = shiftKey ? LARGE_STEP_M : STEP_M;
  // Shift with ArrowLeft moves the room by -1 in x, ArrowUp alone by 0.1 in y.
  editPlan(editor, (project) => nudgeRoom(project, selected, step[0] * metres, step[1] * metres));
  return true;
}

function placeByKeys({ isBusy, turn, shift, place }: PlanKeysOptions, { key, code }: KeyboardEvent): boolean {
  const step = STEPS[key];
  // `code` names the physical key, so R also works in a Russian layout. Turning is allowed while
  // busy, unlike the rest.
  if (code === 'Space' || code === 'KeyR') turn();
  else if (isBusy) return false;
  else if (key === 'Enter') place();
  else if (step) shift(step);
  else return false;
  return true;
}

function isForPlan({ target, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
  if (ctrlKey || metaKey || altKey || keepsItsKeys(target)) return false;
  if (!(target instanceof Element)) return true;
  // The mark must be on the focused element itself: a control inside a marked one does not count.
  return target === document.body || target.hasAttribute(PLAN_MARK);
}
