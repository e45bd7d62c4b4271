// Puts one sheet on pages: whole, if need be with tighter spacing, or cut into several. It copies the sheet and leaves
// it as it is.
import { adjustBreak, type BreakUnit, firstContent, fullerEnd, furtherBreak, nextBreak } from './breaks.ts';
import { type Breathe, drawAsIs, fitsOnPage, loosen, stepsToFit } from './fitting.ts';
import { type Breakable, bodyOf, collectBreakUnits, heightOf } from './measure.ts';
import { cloneSheetPage, pieceAround, pieces } from './pageCopies.ts';

const PAGE_MM = { width: 210, height: 297 };
/** Height left free, for what rounding adds on paper. */
const SPARE_MM = 1;
/** Height taken by the line that begins a further page. */
const CONTINUED_MM = 5;
/** Share of a page: so low a remainder is worth tighter spacing. */
const LOW_REMAINDER = 0.45;
/** Scale of a piece that is taller than a page. */
const SMALLEST_PIECE = 0.6;

export interface SheetPages {
  pages: readonly HTMLElement[];
  /** Sheets of paper that they take: more than pages where a piece fits on none. */
  papers: number;
  /** How many of them come before each section, by its id. */
  sections: ReadonlyMap<string, number>;
  /** How full the last page is, in pixels. */
  fill: PageFill;
}

export interface PageFill {
  content: number;
  left: number;
}

/** Fills the empty `holder` with the pages of the sheet. */
export async function sheetPages(sheet: Element, holder: Element, breathe: Breathe): Promise<SheetPages> {
  const whole = sheet.cloneNode(true) as HTMLElement;
  holder.append(whole);
  const pxPerMm = whole.getBoundingClientRect().width / PAGE_MM.width;
  const limit = (PAGE_MM.height - SPARE_MM) * pxPerMm;
  if (!(await fitsOnPage(whole, limit, breathe))) {
    drawAsIs(whole);
    const body = bodyOf(whole);
    const first = limit - heightOf(whole) + heightOf(body);
    const further = first - CONTINUED_MM * pxPerMm;
    const breakable = collectBreakUnits(body, pxPerMm, further);
    if (breakable.units.length > 0) {
      await cutIntoPages({ whole, breakable, holder, limit, first, further }, breathe);
      whole.remove();
    }
  }
  const pages = [...holder.children] as HTMLElement[];
  const last = pages.at(-1)!;
  const fill = { content: heightOf(bodyOf(last)), left: limit - heightOf(last) };
  const sections = new Map<string, number>();
  let papers = 0;
  for (const page of pages) {
    for (const title of page.querySelectorAll<HTMLElement>('[data-sec]')) {
      sections.set(title.dataset.sec!, papers);
    }
    papers += Math.max(1, Math.ceil((heightOf(page) / pxPerMm - SPARE_MM) / PAGE_MM.height));
    page.style.minHeight = '';
  }
  return { pages, papers, sections, fill };
}

interface CutSheet {
  whole: HTMLElement;
  breakable: Breakable;
  holder: Element;
  /** Height of a page, and the room for the sheet's content on the first and on further ones. */
  limit: number;
  first: number;
  further: number;
}

async function cutIntoPages(cut: CutSheet, breathe: Breathe): Promise<void> {
  const { breakable, holder, further } = cut;
  const { units } = breakable;
  const starts: number[] = [];
  for (let start = 0; start < units.length; ) {
    starts.push(start);
    start = await addPage(cut, start, starts.length - 1, breathe);
  }
  const [before, last] = starts.slice(-2);
  if (last === undefined) return;
  const fuller = fullerEnd(units, before!, last, further);
  if (fuller === last) return;
  holder.lastElementChild!.remove();
  holder.lastElementChild!.remove();
  const page = makePage(cut, before!, fuller, starts.length - 2);
  const steps = heightOf(page) > cut.limit && (await stepsToFit(page, cut.limit, breathe));
  if (steps) await loosen(page, steps, cut.limit, breathe);
  makePage(cut, fuller, units.length, starts.length - 1);
}

/** Adds the page with the units from `start` up to, but without, `end`. */
function makePage(cut: CutSheet, start: number, end: number, place: number): HTMLElement {
  const { whole, breakable, holder } = cut;
  const page = cloneSheetPage(whole, breakable, start, end) as HTMLElement;
  page.style.minHeight = '0';
  if (place > 0) continuePage(page, headingAbove(whole, breakable, start));
  holder.append(page);
  return page;
}

/** Adds a page that begins with the unit `start`, and tells with which one the next page begins. */
async function addPage(cut: CutSheet, start: number, place: number, breathe: Breathe): Promise<number> {
  const { breakable, limit, first, further } = cut;
  const { units, boxes } = breakable;
  const least = firstContent(units, start) + 1;
  let end = Math.max(least, nextBreak(units, boxes, start, place === 0 ? first : further));
  let page = makePage(cut, start, end, place);
  while (heightOf(page) > limit && end > least) {
    page.remove();
    end = Math.max(least, adjustBreak(units, start, end - 1));
    page = makePage(cut, start, end, place);
    await breathe();
  }
  if (heightOf(page) > limit) {
    shrinkTallest(page, limit);
    return end;
  }
  // Where tighter spacing brings more onto the page, it reaches as far as it can in any form.
  let steps: Awaited<ReturnType<typeof stepsToFit>>;
  const tried = new Set<number>();
  for (let wanted = longerEnds(units, end, further); wanted.length > 0; ) {
    const longer = wanted.shift()!;
    if (tried.has(longer)) continue;
    tried.add(longer);
    const tighter = makePage(cut, start, longer, place);
    const found = await stepsToFit(tighter, limit, breathe);
    if (found) {
      page.remove();
      [page, end, steps] = [tighter, longer, found];
      wanted = longerEnds(units, end, further);
    } else tighter.remove();
  }
  if (steps) await loosen(page, steps, limit, breathe);
  return end;
}

/** Where the page could end instead if its spacing were tighter, the most welcome place first. */
function longerEnds(units: readonly BreakUnit[], end: number, room: number): number[] {
  if (end >= units.length) return [];
  const left = units.at(-1)!.bottom - units[end]!.top;
  const ends = [left <= LOW_REMAINDER * room ? units.length : undefined, furtherBreak(units, end)];
  return [...new Set(ends)].filter((one) => one !== undefined);
}

function shrinkTallest(page: HTMLElement, limit: number): void {
  const [tallest] = pieces(page).toSorted((a, b) => heightOf(b) - heightOf(a));
  if (!tallest) return;
  const height = heightOf(tallest);
  const scale = (height - (heightOf(page) - limit) - 1) / height;
  tallest.style.zoom = String(Math.max(SMALLEST_PIECE, Math.floor(scale * 1000) / 1000));
}

/** Puts "Лист 5 · Стоимость, продолжение" above a page; the number follows with those of all pages. */
function continuePage(page: HTMLElement, heading: string): void {
  const line = document.createElement('p');
  line.className = 'kpd-kicker kpd-contk';
  line.textContent = `Лист\u00a00 · ${heading && `${heading}, `}продолжение`;
  bodyOf(page).prepend(line);
}

/** The last title that stands on an earlier page. */
function headingAbove(sheet: HTMLElement, { places }: Breakable, start: number): string {
  const titles = [...sheet.querySelectorAll('.kpd-title, .kpd-sec')];
  const above = titles.findLast((title) => pieceAround(title, places) < start);
  return above?.querySelector('h2')?.textContent?.trim() ?? '';
}
