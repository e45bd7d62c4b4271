// Keeps printed pages up to date with the sheets that they are copies of.
import { type Breathe, markupToFit, numberPages, paperOf, sheetPages } from './sheetPages.ts';

/** Pages by the id of the sheet, and by "sec:" with a section's id how many of its sheet come before it. */
export type KpPageCounts = Readonly<Record<string, number>>;

export interface PageKeeper {
  /** Looks at the sheets anew, and tells when their pages stand. A later call puts an earlier one off. */
  refresh: () => void;
  stop: () => void;
}

interface KeptSheet {
  markup: string;
  /** The element with its pages. */
  holder: Element;
  counts: KpPageCounts;
}

/** Work between two pauses, so that typing goes on without a jerk. */
const SLICE_MS = 6;

/** `paper` belongs to the keeper alone. While something is to be done, it is marked as busy. */
export function pageKeeper(
  sheets: Element,
  paper: Element,
  onPages: (counts: KpPageCounts) => void,
): PageKeeper {
  const kept = new Map<string, KeptSheet>();
  let run = new AbortController();

  const refresh = () => {
    run.abort();
    run = new AbortController();
    const { signal } = run;
    paper.ariaBusy = 'true';
    paginateKpSheets(sheets, paper, kept, pauses(signal)).then(
      (counts) => signal.aborted || onPages(counts),
      (error) => {
        if (!signal.aborted) throw error;
      },
    );
  };
  // Pictures and drawings may come later than the sheet around them.
  const changes = new MutationObserver(refresh);
  changes.observe(sheets, { subtree: true, childList: true, characterData: true, attributes: true });
  return {
    refresh,
    stop() {
      run.abort();
      changes.disconnect();
    },
  };
}

/** The pages of a sheet that looks as before stay as they are. */
async function paginateKpSheets(
  sheets: Element,
  paper: Element,
  kept: Map<string, KeptSheet>,
  breathe: Breathe,
): Promise<KpPageCounts> {
  await everythingLoaded(sheets, breathe);
  const wanted = [...sheets.querySelectorAll<HTMLElement>('.kpd-sheet')];
  for (const [id, { holder }] of kept) {
    if (wanted.some((sheet) => sheet.dataset.sheet === id)) continue;
    holder.remove();
    kept.delete(id);
  }
  let last: Element | undefined;
  const counts: Record<string, number> = {};
  for (const sheet of wanted) {
    const id = sheet.dataset.sheet!;
    const markup = markupToFit(sheet);
    let now = kept.get(id);
    if (now?.markup !== markup) {
      now?.holder.remove();
      kept.delete(id);
      const holder = document.createElement('div');
      if (last) last.after(holder);
      else paper.prepend(holder);
      await sheetPages(sheet, holder, breathe).catch((error) => {
        holder.remove();
        throw error;
      });
      now = { markup, holder, counts: countsOf(id, [...holder.children]) };
      kept.set(id, now);
    }
    numberPages(sheet, now.holder.children);
    last = now.holder;
    Object.assign(counts, now.counts);
    await breathe();
  }
  return counts;
}

function countsOf(id: string, pages: readonly Element[]): KpPageCounts {
  const counts: Record<string, number> = {};
  let before = 0;
  for (const page of pages) {
    for (const title of page.querySelectorAll<HTMLElement>('[data-sec]')) {
      counts[`sec:${title.dataset.sec}`] = before;
    }
    before += paperOf(page);
  }
  return { ...counts, [id]: before };
}

/** Fonts are fetched when a text is first laid out with them: measured earlier, every line has the wrong length. */
async function everythingLoaded(sheets: Element, breathe: Breathe): Promise<void> {
  await breathe();
  sheets.getBoundingClientRect();
  while (document.fonts.status === 'loading') {
    await document.fonts.ready;
    await breathe();
  }
  // A damaged picture stays empty, as on the screen.
  await Promise.all([...sheets.querySelectorAll('img')].map((image) => image.decode().catch(() => {})));
  await breathe();
}

function pauses(signal: AbortSignal): Breathe {
  let since = Number.NEGATIVE_INFINITY; // the first turn is the page's
  return async () => {
    signal.throwIfAborted();
    if (performance.now() - since < SLICE_MS) return;
    await new Promise((resolve) => setTimeout(resolve));
    signal.throwIfAborted();
    since = performance.now();
  };
}
