// The open project with the steps back and forward. Every edit is a new project and leaves the old one as it
// was, so undo and redo only swap whole projects.
import { keepUnchanged } from '../plan/keepUnchanged.ts';
import { isSynced, syncLinks } from '../plan/links.ts';
import type { ProjectState } from '../records.ts';
import { type BuiltPlan, withDoorsPlaced } from './edits/waysIn.ts';

export interface EditHistory {
  /** States before the present one, the oldest first. */
  past: readonly ProjectState[];
  present: ProjectState;
  /** States that were undone, the nearest first. */
  future: readonly ProjectState[];
  /** Time when the last "auto" step was made or widened, ms; 0 when no later edit may join the last step. */
  at: number;
}

/**
 * "auto" joins edits that follow each other quickly into one step: typing, dragging. "push" is always a step of
 * its own. "silent" replaces the project without a step, "reset" also forgets all steps: another project.
 */
export type SetMode = 'auto' | 'push' | 'silent' | 'reset';

const HISTORY_MERGE_MS = 700;
const STEPS_KEPT = 100;

export function newHistory(state: ProjectState): EditHistory {
  return { past: [], present: state, future: [], at: 0 };
}

/**
 * Takes over a new state. `now` is the time in ms. A state that `equal` calls the same makes no step: another room was
 * chosen.
 */
export function historySet(
  history: EditHistory,
  value: ProjectState,
  mode: SetMode,
  now: number,
  equal: (a: ProjectState, b: ProjectState) => boolean = sameHistoryState,
): EditHistory {
  const { past, present, at } = history;
  if (value === present) return history;
  if (mode === 'reset') return newHistory(value);
  if (mode === 'silent' || equal(present, value)) return { ...history, present: value };
  const joins = mode === 'auto' && at !== 0 && past.length > 0 && now - at < HISTORY_MERGE_MS;
  return {
    past: joins ? past : [...past, present].slice(-STEPS_KEPT),
    present: value,
    future: [],
    at: mode === 'push' ? 0 : now,
  };
}

export function historyUndo(history: EditHistory): EditHistory {
  const { past, present, future } = history;
  const before = past.at(-1);
  return before ? { past: past.slice(0, -1), present: before, future: [present, ...future], at: 0 } : history;
}

export function historyRedo(history: EditHistory): EditHistory {
  const { past, present, future } = history;
  const [next, ...rest] = future;
  return next ? { past: [...past, present], present: next, future: rest, at: 0 } : history;
}

/** Whether the present is somebody's edit in this window, and not as it was read from its file. */
export function isEdited({ past, future }: EditHistory): boolean {
  return past.length + future.length > 0;
}

/** Whether both are one project to the user: which room is looked at does not count. */
export function sameHistoryState(a: ProjectState, b: ProjectState): boolean {
  const keys = new Set([...Object.keys(a), ...Object.keys(b)]) as Set<keyof ProjectState>;
  return [...keys].every((key) => key === 'activeId' || a[key] === b[key]);
}

/**
 * The next project with what follows from its plan worked out, unless the plan is that of before. Every edit ends here, also
 * one of the assistant on its copy.
 */
export function relayoutIfChanged<Project extends BuiltPlan>(previous: Project, next: Project): Project {
  const linked = linkIfChanged(previous, next);
  const isSamePlan = (['chambers', 'site', 'build'] as const).every((key) => linked[key] === previous[key]);
  return isSamePlan ? linked : withDoorsPlaced(linked);
}

/** Rooms that come out as they were keep the list of before, so that an edit without effect makes no step. */
function linkIfChanged<Project extends BuiltPlan>(previous: Project, next: Project): Project {
  const before = previous.chambers;
  if (next.chambers === before) return next;
  const chambers = isSynced(next.chambers) ? next.chambers : syncLinks(next.chambers);
  const isAsBefore =
    chambers.length === before.length &&
    keepUnchanged(chambers, before).every((chamber, i) => chamber === before[i]);
  if (isAsBefore) return { ...next, chambers: before };
  return chambers === next.chambers ? next : { ...next, chambers };
}
