// The open project keeps the prices that it was made with, whatever is chosen in others.
import { isRecord, parseJson } from '../../core/plainRecords.ts';
import type { ProjectState } from '../../core/records.ts';
import { pricesOfToday } from '../company/prices.ts';
import type { CloudLink } from '../store/projectStore.ts';
import { localPost } from '../store/storeRequest.ts';

/**
 * Notes in a project what its lines take from the firm's memory. `text` is the file that it has just come from: then only
 * what the file does not say is noted.
 */
export type PriceKeeper = (project: ProjectState, text?: string) => ProjectState;

export async function priceKeeper(): Promise<PriceKeeper> {
  // Comes with the editor, after the projects list.
  const { keepNotedPrices, keepPrices, keepReasons } = await import('../../core/project/keepPrices.ts');
  const { readDigest } = await import('../../core/project/digest.ts');
  return (project, text) => {
    try {
      const prices = pricesOfToday();
      if (text === undefined) return keepPrices(project, prices);
      const known = keepReasons(project, prices);
      if (known.cost?.remembered) return known;
      const stored = parseJson(text);
      const total = isRecord(stored) ? readDigest(stored.digest)?.saleGross : undefined;
      return total === undefined ? keepPrices(known, prices) : keepNotedPrices(known, prices, total);
    } catch {
      return project; // one that cannot be calculated has to be saved all the same
    }
  };
}

/**
 * Adds these prices to the file of a project that was stored without them: else looking at it once more, after an
 * article was chosen elsewhere, would show another total. The file keeps its time, so that nobody takes it for edited.
 */
export async function addPricesToFile(link: CloudLink, text: string, { cost }: ProjectState): Promise<void> {
  const stored = parseJson(text);
  if (!isRecord(stored) || !cost) return;
  // A file of before may have no prices at all.
  const known = isRecord(stored.cost) ? stored.cost : cost;
  const priced = { ...stored, cost: { ...known, remembered: cost.remembered } };
  const body = {
    file: link.file,
    text: JSON.stringify(priced, null, 2),
    baseModified: link.modified,
    keepTime: true,
  };
  await localPost('/api/projects/save', body).catch(() => {}); // the next save has them, too
}
