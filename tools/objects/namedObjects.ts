import type { ProjectState } from '../../src/core/records.ts';
import { enteredObjects } from './enteredObjects.ts';
import { proposalObjects } from './proposalObjects.ts';

/** The objects with a proposal whose names hold the word; without one all of them. */
export function objectsNamed(word = ''): [name: string, ProjectState][] {
  return Object.entries({ ...proposalObjects(), ...enteredObjects() }).filter(([name]) =>
    name.includes(word),
  );
}
