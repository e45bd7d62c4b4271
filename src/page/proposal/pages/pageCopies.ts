// Copies of a sheet that hold only some of its units.
import type { Breakable } from './measure.ts';

const PIECE = 'data-piece';

/** The sheet with its units from `start` up to, but without, `end`; nothing where it holds none of them. */
export function cloneSheetPage(
  element: Element,
  { places, texts, opened }: Pick<Breakable, 'places' | 'texts' | 'opened'>,
  start: number,
  end: number,
): Element | undefined {
  const copy = (part: Element): Element | undefined => {
    const place = places.get(part);
    if (place !== undefined) {
      if (place < start || place >= end) return undefined;
      const piece = part.cloneNode(true) as Element;
      piece.setAttribute(PIECE, '');
      return piece;
    }
    const text = texts.get(part);
    if (text) {
      const [from, to] = [Math.max(0, start - text.first), end - text.first];
      if (from >= text.lines.length || to <= 0) return undefined;
      const piece = part.cloneNode(false) as Element;
      piece.textContent = part.textContent.slice(text.lines[from], text.lines[to]).trimEnd();
      piece.setAttribute(PIECE, '');
      return piece;
    }
    if (part !== element && !opened.has(part)) return part.cloneNode(true) as Element;
    const frame = part.cloneNode(false) as Element;
    frame.append(...[...part.children].flatMap((child) => copy(child) ?? []));
    return part === element || frame.querySelector(`[${PIECE}]`) ? frame : undefined;
  };
  return copy(element);
}

/** The units on a page. */
export function pieces(page: Element): HTMLElement[] {
  return [...page.querySelectorAll<HTMLElement>(`[${PIECE}]`)];
}

/** The place of the unit that holds the element. */
export function pieceAround(element: Element, places: Breakable['places']): number {
  for (let part: Element | null = element; part; part = part.parentElement) {
    const place = places.get(part);
    if (place !== undefined) return place;
  }
  return Number.POSITIVE_INFINITY;
}
