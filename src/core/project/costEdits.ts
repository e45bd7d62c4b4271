// What can be changed of a project's prices: the choice for a line, the lines taken out, markups and rates.
import { DEFAULT_COST_SETTINGS } from '../estimate/cost.ts';
import { hideKpLine, restoreKpLine } from '../proposal/hiddenLines.ts';
import type { KpState, PriceChoice, ProjectCost, ProjectState } from '../records.ts';
import { newProjectCost } from './projectFile.ts';

/** The project with a changed cost record; one that has none yet gets the defaults first. */
export function editCost(project: ProjectState, change: (cost: ProjectCost) => ProjectCost): ProjectState {
  return { ...project, cost: change(project.cost ?? newProjectCost()) };
}

/** The project with a changed proposal. */
export function editKp(project: ProjectState, change: (kp: KpState) => KpState): ProjectState {
  return editCost(project, (cost) => ({ ...cost, kp: change(cost.kp) }));
}

/** Without a choice the line goes back to the program's price. */
export function choosePrice(
  project: ProjectState,
  key: string,
  choice: PriceChoice | undefined,
): ProjectState {
  return editCost(project, (cost) => {
    const { [key]: own, ...others } = cost.choices;
    // A price that is only remembered from elsewhere needs a word against it.
    const stored = choice ?? (own ? undefined : {});
    return { ...cost, choices: stored ? { ...others, [key]: stored } : others };
  });
}

/** A price typed with VAT. */
export function typePrice(project: ProjectState, key: string, gross: number): ProjectState {
  const { vatPct } = project.cost?.settings ?? DEFAULT_COST_SETTINGS;
  return choosePrice(project, key, { manualPrice: gross / (1 + vatPct / 100) });
}

/** Takes a line out of the estimate and the proposal. */
export function hideLine(project: ProjectState, key: string): ProjectState {
  return editKp(project, (kp) => hideKpLine(kp, key));
}

export function restoreLine(project: ProjectState, key: string): ProjectState {
  return editKp(project, (kp) => restoreKpLine(kp, key));
}
