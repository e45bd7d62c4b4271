// The open project keeps the prices that it was made with, whatever is chosen in others.
import { isNumber, isRecord, parseJson } from '../../core/plainRecords.ts';
import type { ProjectState } from '../../core/records.ts';
import { int } from '../../core/text/numbers.ts';
import { currencySignOf } from '../../core/text/region.ts';
import type { SaveResult } from '../../store/records.ts';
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
  const { keepNotedPrices, keepPrices, keepReasons } = await import('../../core/project/edits/keepPrices.ts');
  return (project, text) => {
    try {
      const prices = pricesOfToday();
      if (text === undefined) return keepPrices(project, prices);
      const known = keepReasons(project, prices);
      if (known.cost?.remembered) return known;
      const total = notedTotal(text);
      return total === undefined ? keepPrices(known, prices) : keepNotedPrices(known, prices, total);
    } catch {
      return project; // one that cannot be calculated has to be saved all the same
    }
  };
}

/** The price with VAT that the last save has noted for the projects list. */
function notedTotal(text: string): number | undefined {
  const stored = parseJson(text);
  const digest = isRecord(stored) && isRecord(stored.digest) ? stored.digest : {};
  return isNumber(digest.saleGross) ? digest.saleGross : undefined;
}

/** How far a total may have moved before the user is told. */
const SAME_TOTAL = 0.005;

/**
 * What to say of a project whose price has changed while it lay in its file, "" for most: a newer program counts anew, and
 * price lists are renewed. The customer may have the former price.
 */
export async function movedPriceText(project: ProjectState, text: string): Promise<string> {
  const { estimateOf } = await import('../../core/project/derived.ts');
  try {
    const then = notedTotal(text);
    const now = estimateOf(project, pricesOfToday()).res.saleGross;
    if (!then || Math.abs(now / then - 1) <= SAME_TOTAL) return '';
    const [was, is] = [then, now].map((sum) => `${int(sum)} ${currencySignOf(project.meta)}`);
    return `Цена пересчитана: при сохранении была ${was}, теперь ${is}.`;
  } catch {
    return ''; // the editor tells of what cannot be calculated
  }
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
  await localPost<SaveResult>('/api/projects/save', body).catch(() => {}); // the next save has them, too
}
