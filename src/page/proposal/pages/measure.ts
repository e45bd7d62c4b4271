// Reads from a sheet that has been laid out where it may be cut.
import type { BreakBox, BreakUnit } from './breaks.ts';

export interface Breakable {
  units: readonly BreakUnit[];
  boxes: readonly BreakBox[];
  /** The place of each unit's element among the units. */
  places: ReadonlyMap<Element, number>;
  /** Long texts, of which each line is a unit. */
  texts: ReadonlyMap<Element, LongText>;
  /** Elements that were opened to find units in them. */
  opened: ReadonlySet<Element>;
}

export interface LongText {
  /** The unit of its first line. */
  first: number;
  /** Where each line begins in the text. */
  lines: readonly number[];
}

/** Blocks that stay whole, however tall they are. */
const ATOMIC_BLOCKS = `${classList(
  'cols2 cols3 box card planbox planrow scheme elev elevs hero object formula co photos cta terms steps unit3',
)}, ${classList('dtiles kv toc title sec h3 dec sign sign-tz end')}, figure, p, h1, h2, h3, h4, ul, ol`;
const HEAD_UNITS = `${classList('title sec h3')}, h2, h3, h4, tr.kpd-r-grp, tr.kpd-r-pre`;
const TAIL_UNITS = `tr.kpd-r-total, tr.kpd-r-vat, tr.kpd-r-sum, ${classList('cap sign sign-tz')}`;
/** What the engineer has written, a paragraph for each of its lines. */
const WRITTEN = classList('para note');
/** Parts of a table that every page repeats. */
const TABLE_PARTS = new Set([
  'table-header-group',
  'table-footer-group',
  'table-caption',
  'table-column-group',
]);

const LONG_TABLE_MM = 40;
/** Share of the room on a page: what is lower goes to the next page as a whole. */
const TALL = 0.9;
const LONG_TEXT = 1 / 3;

/** `room` is what a page holds, in pixels like everything that is measured. */
export function collectBreakUnits(body: HTMLElement, pxPerMm: number, room: number): Breakable {
  const { top: origin } = body.getBoundingClientRect();
  const units: BreakUnit[] = [];
  const boxes: BreakBox[] = [];
  const places = new Map<Element, number>();
  const texts = new Map<Element, LongText>();
  const opened = new Set<Element>([body]);
  let tbodies = 0;

  const walk = (parent: Element, tbody?: number) => {
    for (const element of parent.children) {
      const style = getComputedStyle(element);
      if (style.display === 'none' || isTakenOut(style) || TABLE_PARTS.has(style.display)) continue;
      const { top, bottom, height } = element.getBoundingClientRect();
      if (isOpened(element, style, height, pxPerMm, room)) {
        opened.add(element);
        const first = units.length;
        walk(element, element instanceof HTMLTableSectionElement ? tbodies++ : undefined);
        boxes.push({ top: top - origin, first, end: units.length });
        continue;
      }
      if (parent.matches(WRITTEN) && height > LONG_TEXT * room) {
        const lines = linesOf(element);
        texts.set(element, { first: units.length, lines: lines.map(({ start }) => start) });
        const lineUnits = lines.map((line, i) => ({
          top: line.top - origin,
          bottom: (lines[i + 1]?.top ?? bottom) - origin,
          tbody: tbodies,
        }));
        units.push(...lineUnits);
        tbodies++;
        continue;
      }
      places.set(element, units.length);
      units.push({
        top: top - origin - Number.parseFloat(style.marginTop),
        bottom: bottom - origin + Number.parseFloat(style.marginBottom),
        head: element.matches(HEAD_UNITS),
        tailRow: element.matches(TAIL_UNITS),
        ...(tbody !== undefined && { tbody }),
      });
    }
  };
  walk(body);
  return { units, boxes, places, texts, opened };
}

export function bodyOf(page: Element): HTMLElement {
  return page.querySelector<HTMLElement>(':scope > .kpd-body')!;
}

export function heightOf(element: Element): number {
  return element.getBoundingClientRect().height;
}

function isOpened(
  element: Element,
  { display, flexDirection }: CSSStyleDeclaration,
  height: number,
  pxPerMm: number,
  room: number,
): boolean {
  if (element instanceof HTMLTableElement) {
    return height > LONG_TABLE_MM * pxPerMm && element.tBodies.length > 0;
  }
  if (display === 'table-row-group') return true;
  if (height > LONG_TEXT * room && isWritten(element)) return true;
  if (element.matches(ATOMIC_BLOCKS) || height < TALL * room || element.children.length < 2) return false;
  const isColumn = display === 'flex' && flexDirection === 'column';
  return (display === 'block' || display === 'flow-root' || isColumn) && !hasOwnText(element);
}

/** Whether the element is running text, alone or under its heading. */
function isWritten(element: Element): boolean {
  const parts = [element, ...element.children];
  return (
    parts.some((part) => part.matches(WRITTEN)) &&
    (element.matches(WRITTEN) || parts.slice(1).every((part) => part.matches(`${WRITTEN}, .kpd-h3`)))
  );
}

function hasOwnText(element: Element): boolean {
  return [...element.childNodes].some((node) => node instanceof Text && node.data.trim() !== '');
}

function isTakenOut({ position }: CSSStyleDeclaration): boolean {
  return position === 'absolute' || position === 'fixed';
}

/** Where the lines of a text begin, in the text and on the screen. */
function linesOf(element: Element): { start: number; top: number }[] {
  const text = element.firstChild as Text;
  const range = document.createRange();
  const lines: { start: number; top: number }[] = [];
  for (const { index } of text.data.matchAll(/\S+/g)) {
    range.setStart(text, index);
    range.setEnd(text, index + 1);
    const { top, height } = range.getBoundingClientRect();
    const last = lines.at(-1);
    // Letters of another font stand a little higher or lower on the same line.
    if (!last || top > last.top + height / 2) lines.push({ start: index, top });
  }
  const above = (lines[0]?.top ?? 0) - element.getBoundingClientRect().top;
  return lines.map(({ start, top }) => ({ start, top: top - above }));
}

function classList(names: string): string {
  return names
    .split(' ')
    .map((name) => `.kpd-${name}`)
    .join(', ');
}
