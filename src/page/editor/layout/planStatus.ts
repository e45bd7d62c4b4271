// The line at the foot of the plan for what an edit has to say, whether it was made on the plan or in a card.
import type { PlanEdit } from '../../../core/project/edits/planEdits.ts';
import type { ProjectState } from '../../../core/records.ts';
import { pageState } from '../../kit/pageState.ts';
import type { Editor } from '../editor.ts';

const MESSAGE_MS = 5000;

const message = pageState<string | undefined>(undefined);
let timer: ReturnType<typeof setTimeout> | undefined;

/** Shows a warning for five seconds; without a text the last one goes. */
export function sayOnPlan(text: string | undefined): void {
  clearTimeout(timer);
  if (text) timer = setTimeout(() => sayOnPlan(undefined), MESSAGE_MS);
  message.set(text);
}

export const usePlanMessage = message.use;

/** Runs an edit on the newest project and says what stood in its way. Tells whether anything changed. */
export function editPlan(editor: Editor, edit: (project: ProjectState) => PlanEdit): boolean {
  let done: PlanEdit | undefined;
  let isChanged = false;
  editor.edit((project) => {
    done = edit(project);
    isChanged = done.project !== project;
    return done.project;
  });
  sayOnPlan(done?.message);
  return isChanged;
}

/** The project as it is now, also when a field has changed it a moment ago and nothing is drawn anew yet. */
export function newestProject(editor: Editor): ProjectState {
  let newest = editor.project;
  editor.edit((project) => {
    newest = project;
    return project;
  });
  return newest;
}

/** Gives the keys back to the plan: after a press on a button beside it the arrows move the room again. */
export function focusPlan(): void {
  document.querySelector<HTMLElement>(`[${PLAN_MARK}]`)?.focus({ preventScroll: true });
}

/** The attribute of the element that takes the keys of the plan. */
export const PLAN_MARK = 'data-rooms-plan';
