// What a project was priced with stays with it, whatever the firm chooses in others.
import { fromMemory } from '../estimate/priceBook.ts';
import type { Prices } from '../estimate/warehouseEstimate.ts';
import { isEqualRecord } from '../plainRecords.ts';
import type { ProjectState, RememberedPrice } from '../records.ts';
import { editCost } from './costEdits.ts';
import { estimateOf } from './derived.ts';

/**
 * The project with a note of what its lines take from the firm's memory now: from then on it asks there only for new
 * positions.
 */
export function keepPrices(project: ProjectState, prices: Prices): ProjectState {
  const before = project.cost?.remembered ?? {};
  const now = (matchKey: string) => fromMemory(prices.memory, matchKey, project.cost?.remembered);
  const remembered: Record<string, RememberedPrice> = {};
  for (const { matchKey } of estimateOf(project, prices).bom) {
    remembered[matchKey] = before[matchKey] ?? now(matchKey);
  }
  // Whoever types a former size once more gets its former price.
  for (const [matchKey, known] of Object.entries(before)) {
    if (!remembered[matchKey] && !isEqualRecord(known, now(matchKey))) remembered[matchKey] = known;
  }
  const isKnown = project.cost?.remembered !== undefined && isEqualRecord(before, remembered);
  return isKnown ? project : editCost(project, (cost) => ({ ...cost, remembered }));
}

/** How far another version of the program may be from a total that was noted. */
const SAME_TOTAL = 0.005;

/**
 * The same for a project whose file keeps no prices but notes its total: where only a project without any remembered
 * article has that, it was priced before they were chosen.
 */
export function keepNotedPrices(project: ProjectState, prices: Prices, total: number): ProjectState {
  const isNoted = (one: ProjectState) =>
    Math.abs(estimateOf(one, prices).res.saleGross / total - 1) < SAME_TOTAL;
  const chosen = keepPrices(project, prices);
  if (isNoted(chosen)) return chosen;
  const plain = keepPrices(project, { ...prices, memory: {} });
  return isNoted(plain) ? plain : chosen;
}
