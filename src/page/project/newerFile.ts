// What becomes of the open project when somebody else has written a newer version into its file.
import type { ProjectState } from '../../core/records.ts';
import { openFreshQuestion, overwriteQuestion } from './fileTexts.ts';
import type { Turn } from './turns.ts';

export interface OwnWork {
  present: () => ProjectState;
  /** Whether the present still is what it was then. */
  isSame: (state: ProjectState | undefined) => boolean;
  isUnsaved: () => boolean;
  ask: (question: string) => Promise<boolean>;
}

/**
 * Whether the newer version takes the place of the present, is written over, or is left where it is until the user
 * has decided. `silent`: he did not ask for a save, so he is not asked to write over it.
 */
export async function chooseVersion(
  turn: Turn,
  { modified, silent }: { modified: number; silent: boolean },
  { present, isSame, isUnsaved, ask }: OwnWork,
): Promise<'newer' | 'own' | 'undecided'> {
  let given: ProjectState | undefined;
  // What was typed while a question stood there is not part of the agreement.
  while (isUnsaved() && !isSame(given)) {
    given = present();
    if (await turn.wait(ask(openFreshQuestion(modified)))) continue;
    if (silent || !(await turn.wait(ask(overwriteQuestion(modified))))) return 'undecided';
    return 'own';
  }
  return 'newer';
}

/** The newer version as this window goes on with it: in the same room, and with its terms where it has none. */
export function inPlaceOf({ activeId, cost }: ProjectState, newer: ProjectState): ProjectState {
  const stays = newer.chambers.some(({ id }) => id === activeId);
  return { ...(cost && { cost }), ...newer, ...(stays && { activeId }) };
}
