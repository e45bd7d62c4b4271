import type { ProjectState } from '../../src/core/records.ts';
import { enteredObjects } from '../objects/enteredObjects.ts';
import { proposalObjects } from '../objects/proposalObjects.ts';

/** The objects whose names hold the word after the command; without one all of them. */
export function chosenObjects(): [name: string, ProjectState][] {
  const word = process.argv[2] ?? '';
  return Object.entries({ ...proposalObjects(), ...enteredObjects() }).filter(([name]) =>
    name.includes(word),
  );
}
