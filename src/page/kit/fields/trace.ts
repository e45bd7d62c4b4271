import { createContext } from 'react';

/** Runs an edit and gives the way to take back just that; nothing where it has changed nothing that is held here. */
export type Trace = (edit: () => void) => (() => void) | undefined;

/**
 * Set by whoever holds what the fields change. A number changes more than itself: whose choice it is, and what follows
 * it. Escape takes back all of that.
 */
export const TraceContext = createContext<Trace>((edit) => {
  edit();
  return undefined;
});
