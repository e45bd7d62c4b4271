// Reads from a sheet that has been laid out where it may be cut.
import type { BreakBox, BreakUnit } from './breaks.ts';

export interface Breakable {
  units: readonly BreakUnit[];
  boxes: readonly BreakBox[];
  /** The place of each unit's element among the units. */
  places: ReadonlyMap<Element, number>;
  /** Elements that were opened to find units in them. */
  opened: ReadonlySet<Element>;
}

/** These stay whole, however tall they are. */
const ATOMIC_BLOCKS = `${classList(
  'cols2 cols3 box card planbox planrow scheme elev elevs hero object formula co photos cta terms steps unit3',
)}, ${classList('dtiles kv toc title sec h3 dec sign sign-tz end')}, figure, p, h1, h2, h3, h4, ul, ol`;
const HEAD_UNITS = `${classList('title sec h3')}, h2, h3, h4, tr.kpd-r-grp, tr.kpd-r-pre`;
const TAIL_UNITS = `tr.kpd-r-total, tr.kpd-r-vat, tr.kpd-r-sum, ${classList('cap sign sign-tz')}`;
/** Every page repeats them. */
const TABLE_PARTS = new Set([
  'table-header-group',
  'table-footer-group',
  'table-caption',
  'table-column-group',
]);

const LONG_TABLE_MM = 40;
/** Share of the room on a page: what is lower goes to the next page as a whole. */
const TALL = 0.9;

/** `room` is what a page holds, in pixels like everything that is measured. */
export function collectBreakUnits(body: HTMLElement, pxPerMm: number, room: number): Breakable {
  const { top: origin } = body.getBoundingClientRect();
  const units: BreakUnit[] = [];
  const boxes: BreakBox[] = [];
  const places = new Map<Element, number>();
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
  return { units, boxes, places, opened };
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
  if (element.matches(ATOMIC_BLOCKS) || height < TALL * room || element.children.length < 2) return false;
  const isColumn = display === 'flex' && flexDirection === 'column';
  return (display === 'block' || display === 'flow-root' || isColumn) && !hasOwnText(element);
}

function hasOwnText(element: Element): boolean {
  return [...element.childNodes].some((node) => node instanceof Text && node.data.trim() !== '');
}

function isTakenOut({ position }: CSSStyleDeclaration): boolean {
  return position === 'absolute' || position === 'fixed';
}

function classList(names: string): string {
  return names
    .split(' ')
    .map((name) => `.kpd-${name}`)
    .join(', ');
}
