// What a page gives up so that more fits on it: spacing, the size of its drawings and, at last, that of its texts.
import { bodyOf, heightOf } from './measure.ts';

/** Called between two small pieces of work: gives others a turn where it takes long. */
export type Breathe = () => Promise<void>;

export interface FitStep {
  /** Spacing, see `sheets.css`. */
  tight: 0 | 1 | 2;
  /** Scale of drawings, and of everything. */
  fig: number;
  zoom: number;
}

const AS_DRAWN: FitStep = { tight: 0, fig: 1, zoom: 1 };
/** Tighter spacing is tried first: as long as no text changes its size, the browser need not set its lines anew. */
const LESS_SPACE: readonly FitStep[] = [
  { tight: 1, fig: 1, zoom: 1 },
  { tight: 2, fig: 1, zoom: 1 },
];
const SMALLER_DRAWINGS: readonly FitStep[] = [
  { tight: 2, fig: 0.9, zoom: 1 },
  { tight: 2, fig: 0.8, zoom: 1 },
];
/** Smaller texts, each step lower than the one before. */
const SMALLER_TEXTS: readonly FitStep[] = [
  { tight: 2, fig: 0.8, zoom: 0.97 },
  { tight: 2, fig: 0.8, zoom: 0.94 },
  { tight: 2, fig: 0.8, zoom: 0.91 },
];
/** Lower still where texts fill the page. */
const LOWEST: FitStep = { tight: 2, fig: 0.88, zoom: 0.88 };

/** Length in pages: what is longer fits on no single one, however tight; and what is still so long with small texts. */
const HOPELESS = 1.5;
const STILL_HOPELESS = 1.25;
/** Pages: what is no longer than this mostly fits with texts that are a little smaller. */
const NEARLY = 1.03;

/** What the scale of drawings changes. */
const DRAWINGS = '.kpd-planbox, .kpd-scheme, .kpd-picture';
/** Share of its full height: a lower picture on the first sheet shows nothing. */
const LOWEST_PICTURE = 0.25;

/** Whether the sheet fits on one page; then it has the loosest form in which it does. */
export async function fitsOnPage(page: HTMLElement, limit: number, breathe: Breathe): Promise<boolean> {
  if (fitsWith(page, AS_DRAWN, limit)) return true;
  if (heightOf(page) > HOPELESS * limit) return false;
  const steps = await stepsToFit(page, limit, breathe);
  if (steps) await loosen(page, steps, limit, breathe);
  return steps !== undefined || fitsWithLowPicture(page, limit);
}

/**
 * Whether the page fits in some form, in which it then is. Gives the steps among which the loosest one is still to be
 * found.
 */
export async function stepsToFit(
  page: HTMLElement,
  limit: number,
  breathe: Breathe,
): Promise<readonly FitStep[] | undefined> {
  await breathe();
  if (fitsWith(page, LESS_SPACE.at(-1)!, limit)) return LESS_SPACE;
  const hasDrawings = page.querySelector(DRAWINGS) !== null;
  const [first] = SMALLER_TEXTS;
  if (!hasDrawings && heightOf(page) <= NEARLY * limit) {
    await breathe();
    if (fitsWith(page, first!, limit)) return [first!];
  }
  await breathe();
  if (fitsWith(page, SMALLER_TEXTS.at(-1)!, limit)) {
    return hasDrawings ? [...SMALLER_DRAWINGS, ...SMALLER_TEXTS] : SMALLER_TEXTS;
  }
  if (heightOf(page) > STILL_HOPELESS * limit) return undefined;
  await breathe();
  return fitsWith(page, LOWEST, limit) ? [LOWEST] : undefined;
}

/** Gives the page back what it need not give up. In the last of the steps it fits. */
export async function loosen(
  page: HTMLElement,
  steps: readonly FitStep[],
  limit: number,
  breathe: Breathe,
): Promise<void> {
  let [first, last] = [0, steps.length - 1];
  while (first < last) {
    await breathe();
    const middle = Math.floor((first + last) / 2);
    if (fitsWith(page, steps[middle]!, limit)) last = middle;
    else first = middle + 1;
  }
  applyFitStep(page, steps[last]!);
}

export function drawAsIs(page: HTMLElement): void {
  applyFitStep(page, AS_DRAWN);
}

/** The picture of the first sheet gives way to long names, so that the contents stay there. */
function fitsWithLowPicture(page: HTMLElement, limit: number): boolean {
  const picture = page.querySelector('.kpd-picture');
  if (!picture) return false;
  return [LESS_SPACE.at(-1)!, LOWEST].some((step) => {
    applyFitStep(page, step);
    const height = heightOf(picture);
    const fig = step.fig * (1 - (heightOf(page) - limit + 1) / height);
    return fig >= LOWEST_PICTURE && fitsWith(page, { ...step, fig: Math.floor(fig * 100) / 100 }, limit);
  });
}

function fitsWith(page: HTMLElement, step: FitStep, limit: number): boolean {
  applyFitStep(page, step);
  return heightOf(page) <= limit;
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
