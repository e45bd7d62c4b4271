// The keys of the plan. They are its own while the focus is on it or nowhere.
import { useEffect, useRef } from 'react';
import { nudgeRoom } from '../../../core/project/planEdits.ts';
import { keepsItsKeys } from '../../kit/keys.ts';
import type { Editor } from '../editor.ts';
import { editPlan, PLAN_MARK, sayOnPlan } from './planStatus.ts';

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
  /** The room in hand. */
  selected: string | undefined;
  isBusy: boolean;
  /** Ends the gesture; false when there is none. */
  cancel: () => boolean;
  stopAdding: () => void;
  turn: () => void;
  remove: (id: string) => void;
}

export function usePlanKeys(options: PlanKeysOptions): void {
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
function answer(options: PlanKeysOptions, { key, code, shiftKey }: KeyboardEvent): boolean {
  const { editor, selected, isBusy, cancel, stopAdding, turn, remove } = options;
  if (key === 'Escape') {
    if (cancel()) sayOnPlan('Отменено.');
    else if (editor.adding) stopAdding();
    else editor.setFocus('object');
    return true;
  }
  if (editor.adding && (code === 'Space' || code === 'KeyR')) {
    turn();
    return true;
  }
  if (!selected || isBusy) return false;
  if (key === 'Delete' || key === 'Backspace') {
    remove(selected);
    return true;
  }
  const step = STEPS[key];
  if (!step) return false;
  const metres = shiftKey ? LARGE_STEP_M : STEP_M;
  editPlan(editor, (project) => nudgeRoom(project, selected, step[0] * metres, step[1] * metres));
  return true;
}

function isForPlan({ target, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
  if (ctrlKey || metaKey || altKey || keepsItsKeys(target)) return false;
  if (!(target instanceof Element)) return true;
  return target === document.body || target.hasAttribute(PLAN_MARK);
}
