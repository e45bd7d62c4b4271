// A sheet begins under the one before it where it fits there, or where a page would be left nearly empty otherwise.
import { LEAST_FILLED } from './breaks.ts';
import type { Breathe } from './fitting.ts';
import { bodyOf } from './measure.ts';
import { type PageFill, type SheetPages, sheetPages } from './sheetPages.ts';

/** Share of the room on a page that tighter spacing may save. */
const SAVED = 0.1;

/**
 * The sheet together with the page before it; nothing where they stay apart. `own` are the pages that it takes alone,
 * `place` is where others may be made.
 */
export async function pagesUnder(
  above: HTMLElement,
  { content, left }: PageFill,
  sheet: Element,
  own: SheetPages,
  place: Element,
  breathe: Breathe,
): Promise<SheetPages | undefined> {
  const room = content + left;
  const isLow = content < LEAST_FILLED * room;
  const fits = own.pages.length === 1 && own.fill.content < left + SAVED * room;
  if (!isLow && !fits) return undefined;
  const holder = document.createElement('div');
  place.append(holder);
  try {
    const both = await sheetPages(sheetUnder(above, sheet), holder, breathe);
    return both.pages.length <= (isLow ? own.pages.length + 1 : 1) ? both : undefined;
  } finally {
    holder.remove();
  }
}

/** One sheet of both. What was a title is a heading inside it. */
function sheetUnder(above: Element, sheet: Element): Element {
  const both = above.cloneNode(true) as Element;
  const below = bodyOf(sheet).cloneNode(true) as Element;
  for (const title of below.querySelectorAll('.kpd-title')) {
    title.classList.replace('kpd-title', 'kpd-sec');
    title.querySelector('.kpd-kicker')?.remove();
  }
  bodyOf(both).append(...below.childNodes);
  return both;
}
