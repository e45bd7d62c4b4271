// Puts one sheet on pages: whole, if need be with tighter spacing, or cut into several. It copies the sheet and leaves
// it as it is.
import { adjustBreak, type BreakUnit, furtherBreak, nextBreak } from './breaks.ts';
import { type Breakable, collectBreakUnits } from './measure.ts';
import { cloneSheetPage, pieceAround, pieces } from './pageCopies.ts';

/** Called between two small pieces of work: gives others a turn where it takes long. */
export type Breathe = () => Promise<void>;

interface FitStep {
  /** Spacing, see `sheets.css`. */
  tight: 0 | 1 | 2;
  /** Scale of drawings, and of everything. */
  fig: number;
  zoom: number;
}

const AS_DRAWN: FitStep = { tight: 0, fig: 1, zoom: 1 };
/** The lowest that a page gets: where drawings fill it, and where texts do. */
const LOWEST_DRAWINGS: FitStep = { tight: 2, fig: 0.8, zoom: 0.91 };
const LOWEST_TEXTS: FitStep = { tight: 2, fig: 0.88, zoom: 0.88 };
/** Each is lower than the one before. */
const FIT_STEPS: readonly FitStep[] = [
  { tight: 1, fig: 1, zoom: 1 },
  { tight: 2, fig: 1, zoom: 1 },
  { tight: 2, fig: 0.9, zoom: 1 },
  { tight: 2, fig: 0.8, zoom: 1 },
  { tight: 2, fig: 0.8, zoom: 0.97 },
  { tight: 2, fig: 0.8, zoom: 0.94 },
  LOWEST_DRAWINGS,
];
/** Pages: what is longer fits on no single one, however tight; and what is still so long with the lowest drawings. */
const HOPELESS = 2;
const STILL_HOPELESS = 1.25;

const PAGE_MM = { width: 210, height: 297 };
/** Left free, for what rounding adds on paper. */
const SPARE_MM = 1;
/** Taken by the line that begins a further page. */
const CONTINUED_MM = 5;
/** Share of a page: so low a remainder is worth tighter spacing. */
const LOW_REMAINDER = 0.45;
/** Scale of a piece that is taller than a page. */
const SMALLEST_PIECE = 0.6;

/** Fills the empty `holder` with the pages of the sheet. */
export async function sheetPages(sheet: Element, holder: Element, breathe: Breathe): Promise<void> {
  const whole = sheet.cloneNode(true) as HTMLElement;
  holder.append(whole);
  const pxPerMm = whole.getBoundingClientRect().width / PAGE_MM.width;
  const limit = (PAGE_MM.height - SPARE_MM) * pxPerMm;
  if (await fitsOnPage(whole, limit, breathe)) return;

  applyFitStep(whole, AS_DRAWN);
  const body = bodyOf(whole);
  const first = limit - heightOf(whole) + heightOf(body);
  const further = first - CONTINUED_MM * pxPerMm;
  const breakable = collectBreakUnits(body, pxPerMm, further);
  const cut: CutSheet = { whole, breakable, holder, limit, first, further };
  for (let start = 0, place = 0; start < breakable.units.length; place++) {
    start = await addPage(cut, start, place, breathe);
  }
  if (breakable.units.length > 0) whole.remove();
}

/** Sheets of paper that a page takes: more than one where a piece fits on none. */
export function paperOf(page: Element): number {
  const { width, height } = page.getBoundingClientRect();
  return Math.max(1, Math.ceil(((height / width) * PAGE_MM.width - SPARE_MM) / PAGE_MM.height));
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

/** Adds a page that begins with the unit `start`, and tells with which one the next page begins. */
async function addPage(cut: CutSheet, start: number, place: number, breathe: Breathe): Promise<number> {
  const { whole, breakable, holder, limit, first, further } = cut;
  const { units, boxes } = breakable;
  const make = (end: number) => {
    const page = cloneSheetPage(whole, breakable, start, end) as HTMLElement;
    page.style.minHeight = '0';
    if (place > 0) continuePage(page, headingAbove(whole, breakable, start));
    holder.append(page);
    return page;
  };
  let end = nextBreak(units, boxes, start, place === 0 ? first : further);
  let page = make(end);
  while (heightOf(page) > limit && end > start + 1) {
    page.remove();
    end = adjustBreak(units, start, end - 1);
    page = make(end);
    await breathe();
  }
  if (heightOf(page) > limit) shrinkTallest(page, limit);
  else {
    for (let wanted = longerEnds(units, end, further); wanted.length > 0; ) {
      const tighter = make(wanted[0]!);
      if (await fitsTighter(tighter, limit, breathe)) {
        page.remove();
        page = tighter;
        end = wanted[0]!;
        wanted = longerEnds(units, end, further);
      } else {
        tighter.remove();
        wanted = wanted.slice(1);
      }
    }
  }
  page.style.minHeight = '';
  return end;
}

/** Where the page could end instead if its spacing were tighter, the most welcome place first. */
function longerEnds(units: readonly BreakUnit[], end: number, room: number): number[] {
  if (end >= units.length) return [];
  const left = units.at(-1)!.bottom - units[end]!.top;
  const ends = [left <= LOW_REMAINDER * room ? units.length : undefined, furtherBreak(units, end)];
  return [...new Set(ends)].filter((one) => one !== undefined);
}

// ---------------------------------------------------------------- numbers

/** Numbers the pages of a sheet anew, which nothing else on them depends on. */
export function numberPages(sheet: Element, pages: Iterable<Element>): void {
  const [, first, total] = /^(\d+)(.*)$/.exec(sheet.querySelector('.kpd-pg')?.textContent ?? '') ?? [];
  if (!first) return;
  for (const [place, page] of [...pages].entries()) {
    const number = String(Number(first) + place);
    page.querySelector('.kpd-pg')!.textContent = number + total;
    const above = page.querySelector('.kpd-kicker');
    if (above) above.textContent = above.textContent.replace(/\d+/, number);
  }
}

/** What the pages of a sheet depend on: all but their numbers. */
export function markupToFit(sheet: Element): string {
  return sheet.outerHTML.replace(/(?<="kpd-pg">)[^<]+/, '').replace(/(?<="kpd-kicker">\D+)\d+/, '');
}

// ---------------------------------------------------------------- fitting

async function fitsOnPage(page: HTMLElement, limit: number, breathe: Breathe): Promise<boolean> {
  if (fitsWith(page, AS_DRAWN, limit)) return true;
  return heightOf(page) <= HOPELESS * limit && fitsTighter(page, limit, breathe);
}

/** With the first step that is tight enough. Most pages fit in no way: their lowest forms tell so at once. */
async function fitsTighter(page: HTMLElement, limit: number, breathe: Breathe): Promise<boolean> {
  await breathe();
  if (!fitsWith(page, LOWEST_DRAWINGS, limit)) {
    return heightOf(page) <= STILL_HOPELESS * limit && fitsWith(page, LOWEST_TEXTS, limit);
  }
  let [first, last] = [0, FIT_STEPS.length - 1];
  while (first < last) {
    await breathe();
    const middle = Math.floor((first + last) / 2);
    if (fitsWith(page, FIT_STEPS[middle]!, limit)) last = middle;
    else first = middle + 1;
  }
  return fitsWith(page, FIT_STEPS[first]!, limit);
}

function fitsWith(page: HTMLElement, step: FitStep, limit: number): boolean {
  applyFitStep(page, step);
  if (heightOf(page) > limit) return false;
  page.style.minHeight = '';
  return true;
}

function applyFitStep(page: HTMLElement, { tight, fig, zoom }: FitStep): void {
  const { style } = bodyOf(page);
  if (tight > 0) page.dataset.tight = String(tight);
  else delete page.dataset.tight;
  page.style.minHeight = '0';
  style.setProperty('--kpd-fig', fig < 1 ? String(fig) : null);
  style.setProperty('--kpd-fit', zoom < 1 ? String(zoom) : null);
  style.setProperty('zoom', zoom < 1 ? String(zoom) : null);
}

function shrinkTallest(page: HTMLElement, limit: number): void {
  const [tallest] = pieces(page).toSorted((a, b) => heightOf(b) - heightOf(a));
  if (!tallest) return;
  const height = heightOf(tallest);
  const scale = (height - (heightOf(page) - limit) - 1) / height;
  tallest.style.zoom = String(Math.max(SMALLEST_PIECE, Math.floor(scale * 1000) / 1000));
}

// ---------------------------------------------------------------- further pages

/** "Лист 5 · Стоимость, продолжение" above; the number follows with those of all pages. */
function continuePage(page: HTMLElement, heading: string): void {
  page.querySelector('.kpd-pages')?.remove();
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

function bodyOf(page: Element): HTMLElement {
  return page.querySelector<HTMLElement>(':scope > .kpd-body')!;
}

function heightOf(element: Element): number {
  return element.getBoundingClientRect().height;
}
