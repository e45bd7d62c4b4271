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
import type { ProjectMeta, ProjectState } from '../../core/records.ts';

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
  /** Writes the project's id into the present and every step. Gives the way to do the same to a state beside them. */
  setId: (id: string) => (state: ProjectState) => ProjectState;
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
    setId(id) {
      if (history.present.meta.id === id) return (state) => state;
      // States that shared a record go on sharing one: they are compared by it.
      const known = new Map<ProjectMeta, ProjectMeta>();
      const withId = (state: ProjectState): ProjectState => {
        const { meta } = state;
        if (meta.id === id) return state;
        if (!known.has(meta)) known.set(meta, { ...meta, id });
        return { ...state, meta: known.get(meta)! };
      };
      const { past, present, future, at } = history;
      become({ past: past.map(withId), present: withId(present), future: future.map(withId), at });
      return withId;
    },
    subscribe(tell) {
      subscribers.add(tell);
      return () => subscribers.delete(tell);
    },
  };
}
