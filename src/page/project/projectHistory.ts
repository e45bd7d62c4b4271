// The store of the open project: its present, the steps back and forward, and who is told of a change.
import { memoByRef } from '../../core/memo.ts';
import { withoutChange } from '../../core/plainRecords.ts';
import {
  type EditHistory,
  historyRedo,
  historySet,
  historyUndo,
  newHistory,
  relayoutIfChanged,
  type SetMode,
} from '../../core/project/history.ts';
import type { ProjectState } from '../../core/records.ts';

export interface ProjectHistory {
  /** The present and its steps; the same record until something changes. */
  get: () => EditHistory;
  /**
   * Runs the change once, at once and on the newest project, and works out what follows from its plan. A change
   * that gives back what it was given makes no step.
   */
  set: (change: (project: ProjectState) => ProjectState, mode?: SetMode) => void;
  /** Runs an edit and gives the way to take back just that; nothing where it has changed nothing. */
  trace: (edit: () => void) => (() => void) | undefined;
  undo: () => void;
  redo: () => void;
  /**
   * Changes a record of the present and of every step in the same way, which is no edit. Gives the way to do the same
   * to a state beside them.
   */
  amend: <Key extends 'meta' | 'cost'>(
    key: Key,
    change: (record: NonNullable<ProjectState[Key]>) => NonNullable<ProjectState[Key]>,
  ) => (state: ProjectState) => ProjectState;
  subscribe: (tell: () => void) => () => void;
}

export function projectHistory(first: ProjectState, now: () => number = Date.now): ProjectHistory {
  let history = newHistory(first);
  const subscribers = new Set<() => void>();
  const become = (next: EditHistory) => {
    if (next === history) return;
    history = next;
    for (const tell of [...subscribers]) tell();
  };
  const set: ProjectHistory['set'] = (change, mode = 'auto') => {
    const { present } = history;
    const next = relayoutIfChanged(present, change(present));
    become(historySet(history, next, mode, now()));
  };
  return {
    get: () => history,
    set,
    trace(edit) {
      const before = history.present;
      edit();
      const after = history.present;
      return after === before ? undefined : () => set((project) => withoutChange(project, before, after));
    },
    undo: () => become(historyUndo(history)),
    redo: () => become(historyRedo(history)),
    amend(key, change) {
      // States that shared a record go on sharing one: they are compared by it.
      const changed = memoByRef(change);
      const amended = (state: ProjectState): ProjectState => {
        const record = state[key];
        const next = record && changed(record);
        return next === record ? state : { ...state, [key]: next };
      };
      const { past, present, future, at } = history;
      if ([...past, present, ...future].some((state) => amended(state) !== state)) {
        become({ past: past.map(amended), present: amended(present), future: future.map(amended), at });
      }
      return amended;
    },
    subscribe(tell) {
      subscribers.add(tell);
      return () => subscribers.delete(tell);
    },
  };
}
