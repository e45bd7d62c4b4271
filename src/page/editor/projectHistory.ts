// The store of the open project: its present, the steps back and forward, and who is told of a change.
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
  undo: () => void;
  redo: () => void;
  /** The present and every step with another record in place of each `meta`. No step is made. */
  setMeta: (change: (meta: ProjectState['meta']) => ProjectState['meta']) => void;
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
  return {
    get: () => history,
    set(change, mode = 'auto') {
      const { present } = history;
      const next = relayoutIfChanged(present, change(present));
      become(historySet(history, next, mode, now()));
    },
    undo: () => become(historyUndo(history)),
    redo: () => become(historyRedo(history)),
    setMeta(change) {
      // Steps that shared a record go on sharing one.
      const changed = new Map<ProjectState['meta'], ProjectState['meta']>();
      const inState = (state: ProjectState): ProjectState => {
        const meta = changed.get(state.meta) ?? change(state.meta);
        changed.set(state.meta, meta);
        return meta === state.meta ? state : { ...state, meta };
      };
      const { past, present, future, at } = history;
      become({ past: past.map(inState), present: inState(present), future: future.map(inState), at });
    },
    subscribe(tell) {
      subscribers.add(tell);
      return () => subscribers.delete(tell);
    },
  };
}
