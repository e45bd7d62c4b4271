// What a project was priced with stays with it, whatever the firm chooses in others.
import { chosenFor, isPriced, sizeKey } from '../../estimate/lineChoices.ts';
import { fromMemory } from '../../estimate/priceBook.ts';
import type { StaleChoices } from '../../estimate/staleChoices.ts';
import type { Prices } from '../../estimate/warehouseEstimate.ts';
import { isEqualRecord } from '../../plainRecords.ts';
import type { ProjectState, RememberedPrice } from '../../records.ts';
import { estimateOf } from '../derived.ts';
import { editCost } from './costEdits.ts';

/**
 * The project with a note of what its lines take from the firm's memory now: from then on it asks there only for new
 * positions.
 */
export function keepPrices(project: ProjectState, prices: Prices): ProjectState {
  const before = project.cost?.remembered ?? {};
  const now = (matchKey: string) => fromMemory(prices.memory, matchKey, project.cost?.remembered);
  const remembered: Record<string, RememberedPrice> = {};
  const { bom, stale } = estimateOf(project, prices);
  for (const line of bom) {
    const { matchKey } = line;
    remembered[matchKey] = before[matchKey] ?? now(matchKey);
    const ofSize = before[sizeKey(line)];
    if (ofSize) remembered[sizeKey(line)] = ofSize;
  }
  // Whoever types a former size once more gets its former price.
  for (const [matchKey, known] of Object.entries(before)) {
    if (!remembered[matchKey] && !isEqualRecord(known, now(matchKey))) remembered[matchKey] = known;
  }
  const isKnown = project.cost?.remembered !== undefined && isEqualRecord(before, remembered);
  return withAmounts(isKnown ? project : editCost(project, (cost) => ({ ...cost, remembered })), stale);
}

function withAmounts(project: ProjectState, { amounts }: StaleChoices): ProjectState {
  const isKnown = isEqualRecord(project.cost?.amounts ?? {}, amounts);
  return isKnown ? project : editCost(project, (cost) => ({ ...cost, amounts }));
}

/**
 * The project with a note of what its prices were chosen for. An older file does not say that: they are taken to fit when
 * it is opened.
 */
export function keepReasons(project: ProjectState, prices: Prices): ProjectState {
  const { choices = {}, kp } = project.cost ?? {};
  if (!Object.values(choices).some(isPriced) && !kp?.hidden?.length) return project;
  const { bom, stale } = estimateOf(project, prices);
  const known = withAmounts(project, stale);
  const noted = bom.flatMap((line) => {
    const choice = choices[line.key];
    if (!choice || !isPriced(choice) || choice.chosenFor) return [];
    return [[line.key, { ...choice, chosenFor: chosenFor(line) }] as const];
  });
  if (noted.length === 0) return known;
  return editCost(known, (cost) => ({ ...cost, choices: { ...choices, ...Object.fromEntries(noted) } }));
}

/** Shares by which another version of the program misses a noted total: at most, and where nothing else has moved it. */
const TOTALS = { farthest: 0.05, near: 0.005 };

/**
 * The prices of a project whose file keeps none but notes its total. The firm's articles are left out where the total
 * shows that it was priced before they were chosen; in doubt they stay: what is left out here is lost for good.
 */
export function keepNotedPrices(project: ProjectState, prices: Prices, total: number): ProjectState {
  const offBy = (one: ProjectState) => Math.abs(estimateOf(one, prices).res.saleGross - total);
  const chosen = keepPrices(project, prices);
  if (offBy(chosen) < 1) return chosen;
  const plain = keepPrices(project, { ...prices, memory: {} });
  const isFar = offBy(chosen) > TOTALS.farthest * total;
  return offBy(plain) < 1 || (isFar && offBy(plain) < TOTALS.near * total) ? plain : chosen;
}
