// What can be changed of a project's prices: the choice for a line, the lines taken out, markups and rates.
import { DEFAULT_COST_SETTINGS } from '../../estimate/cost.ts';
import type { EstimateLine } from '../../estimate/line.ts';
import { chosenFor, isPriced, sizeKey } from '../../estimate/lineChoices.ts';
import { hideKpLine, restoreKpLine } from '../../proposal/hiddenLines.ts';
import type { KpState, PriceChoice, ProjectCost, ProjectState } from '../../records.ts';
import { newProjectCost } from '../file/projectFile.ts';

/** The project with a changed cost record; one that has none yet gets the defaults first. */
export function editCost(project: ProjectState, change: (cost: ProjectCost) => ProjectCost): ProjectState {
  return { ...project, cost: change(project.cost ?? newProjectCost()) };
}

/** The project with a changed proposal. */
export function editKp(project: ProjectState, change: (kp: KpState) => KpState): ProjectState {
  return editCost(project, (cost) => ({ ...cost, kp: change(cost.kp) }));
}

/**
 * Sets the price choice of a line; without one the line goes back to the program's price. Lines of the same position
 * take the article, too, but pipes only where they are as thick. A typed price is that of its line alone.
 */
export function choosePrice(
  project: ProjectState,
  line: EstimateLine,
  choice: PriceChoice | undefined,
): ProjectState {
  const { key, matchKey, size, coversSizes } = line;
  const own = choice && isPriced(choice) ? { ...choice, chosenFor: chosenFor(line) } : choice;
  return editCost(project, (cost) => {
    const { [key]: _, ...others } = cost.choices;
    const chosen = { ...cost, choices: own ? { ...others, [key]: own } : others };
    if (choice?.manualPrice !== undefined) return chosen;
    const { chosenFor: _reason, ...article } = choice ?? {};
    const position = size && !coversSizes ? sizeKey(line) : matchKey;
    return { ...chosen, remembered: { ...cost.remembered, [position]: article } };
  });
}

/** Sets a price that was typed with VAT. */
export function typePrice(project: ProjectState, line: EstimateLine, gross: number): ProjectState {
  const { vatPct } = project.cost?.settings ?? DEFAULT_COST_SETTINGS;
  return choosePrice(project, line, { manualPrice: gross / (1 + vatPct / 100) });
}

/** Takes a line out of the estimate and the proposal. */
export function hideLine(project: ProjectState, key: string): ProjectState {
  return editKp(project, (kp) => hideKpLine(kp, key));
}

export function restoreLine(project: ProjectState, key: string): ProjectState {
  return editKp(project, (kp) => restoreKpLine(kp, key));
}
