// Keeps printed pages up to date with the sheets that they are copies of.
import { WHOLE } from '../../kit/print/printWhenReady.ts';
import { fetchFonts } from '../fetchFonts.ts';
import type { Breathe } from './fitting.ts';
import { pagesUnder } from './joinSheets.ts';
import { markupToFit, numberPages } from './pageNumbers.ts';
import { type SheetPages, sheetPages } from './sheetPages.ts';

/**
 * Pages by the id of the sheet, and by "sec:" with a section's id how many of its sheet come before it. "on:" with the
 * id of a sheet is 1 where it begins on the last page before it, which then is not counted again.
 */
export type KpPageCounts = Readonly<Record<string, number>>;

export interface PageKeeper {
  /** Looks at the sheets anew, and tells when their pages stand. A later call puts an earlier one off. */
  refresh: () => void;
  stop: () => void;
}

/** A sheet on its pages. */
export interface KeptSheet extends SheetPages {
  markup: string;
  /** Element that holds the pages of the sheet on the paper. */
  holder: Element;
  /** Whether it begins under a page of another sheet, and then both. */
  under?: { above: HTMLElement; both: SheetPages | undefined };
}

export interface PageKeeperOptions {
  /** Where the sheets are drawn. */
  sheets: Element;
  /** The id of their look. */
  look: string;
  /** The element for their pages alone. While something is to be done, it is marked as busy. */
  paper: Element;
  /** The pages that another document made of the same sheet. */
  madeBefore: (id: string, markup: string) => KeptSheet | undefined;
  onPages: (counts: KpPageCounts, kept: ReadonlyMap<string, KeptSheet>) => void;
}

/**
 * Work between two pauses: typing goes on without a jerk. After each of them the browser goes over the whole window,
 * so that shorter ones would cost more than the work itself.
 */
const SLICE_MS = 16;

export function pageKeeper({ onPages, ...options }: PageKeeperOptions): PageKeeper {
  const { sheets, paper } = options;
  const kept = new Map<string, KeptSheet>();
  let run = new AbortController();
  let isOutdated = false;

  const refresh = () => {
    run.abort();
    run = new AbortController();
    const { signal } = run;
    paper.ariaBusy = 'true';
    paginateKpSheets(options, kept, pauses(signal)).then(
      (counts) => signal.aborted || onPages(counts, kept),
      (error) => {
        if (!signal.aborted) throw error;
      },
    );
  };
  // Pictures and drawings may come later than the sheet around them, even when it is on its way to paper.
  const changes = new MutationObserver(() => {
    if (paper.closest(`[${WHOLE}]`)) isOutdated = true;
    else refresh();
  });
  changes.observe(sheets, { subtree: true, childList: true, characterData: true, attributes: true });
  return {
    refresh,
    stop() {
      run.abort();
      changes.disconnect();
      if (isOutdated) paper.ariaBusy = 'true';
    },
  };
}

/** The pages of a sheet that looks as before stay as they are. */
async function paginateKpSheets(
  { sheets, look, paper, madeBefore }: Omit<PageKeeperOptions, 'onPages'>,
  kept: Map<string, KeptSheet>,
  breathe: Breathe,
): Promise<KpPageCounts> {
  await everythingLoaded(sheets, look, breathe);
  const wanted = [...sheets.querySelectorAll<HTMLElement>('.kpd-sheet')];
  for (const [id, { holder }] of kept) {
    if (wanted.some((sheet) => sheet.dataset.sheet === id)) continue;
    holder.remove();
    kept.delete(id);
  }
  let last: Element | undefined;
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
      try {
        const pages = copyOf(madeBefore(id, markup)) ?? (await sheetPages(sheet, holder, breathe));
        now = { ...pages, markup, holder };
      } catch (error) {
        holder.remove();
        throw error;
      }
      kept.set(id, now);
    }
    last = now.holder;
    await breathe();
  }
  return putOnPaper(wanted, kept, breathe);
}

function copyOf(made: SheetPages | undefined): SheetPages | undefined {
  if (!made) return undefined;
  const { pages, papers, sections, fill } = made;
  return { pages: pages.map((page) => page.cloneNode(true) as HTMLElement), papers, sections, fill };
}

/** Puts the pages of all sheets in their places, and numbers them. No sheet begins on the first page. */
async function putOnPaper(
  sheets: readonly HTMLElement[],
  kept: ReadonlyMap<string, KeptSheet>,
  breathe: Breathe,
): Promise<KpPageCounts> {
  const counts: Record<string, number> = {};
  const places: { holder: Element; pages: HTMLElement[] }[] = [];
  let before: SheetPages | undefined;
  for (const [i, sheet] of sheets.entries()) {
    const id = sheet.dataset.sheet!;
    const own = kept.get(id)!;
    const above = i > 1 ? before!.pages.at(-1)! : undefined;
    if (above && own.under?.above !== above) {
      own.under = { above, both: await pagesUnder(above, before!.fill, sheet, own, own.holder, breathe) };
    }
    const both = above && own.under?.both;
    const made = both ?? own;
    if (both) places.at(-1)!.pages.pop();
    counts[id] = made.papers - (both ? 1 : 0);
    if (both) counts[`on:${id}`] = 1;
    for (const section of own.sections.keys()) counts[`sec:${section}`] = made.sections.get(section)!;
    numberPages(sheet, made.pages);
    places.push({ holder: own.holder, pages: [...made.pages] });
    before = made;
  }
  for (const { holder, pages } of places) {
    const isThere = ({ children }: Element) =>
      children.length === pages.length && pages.every((page, i) => page === children[i]);
    if (!isThere(holder)) holder.replaceChildren(...pages);
  }
  return counts;
}

/** Measured before its font is there, every line has the wrong length. */
async function everythingLoaded(sheets: Element, look: string, breathe: Breathe): Promise<void> {
  await breathe();
  await fetchFonts(sheets.textContent, look);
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
