import { type RefObject, useEffect } from 'react';
import { documentZoom } from './uiScale.ts';

const FOOT_GAP_PX = 8;

/**
 * The field being used stays where it is while what stands above it grows or shrinks: whoever chooses or types there
 * would lose it. Nor does it get under what sticks to the foot (`data-foot`). `body` scrolls, its only child is what it
 * shows.
 */
export function useHeldField(body: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const scrolled = body.current!;
    let held: { field: Element; top: number } | undefined;
    const hold = () => {
      const field = scrolled.querySelector(':is(input, select, textarea):focus');
      held = field ? { field, top: field.getBoundingClientRect().top } : undefined;
    };
    // The observer is called after the layout and before the picture: nobody sees the field jump.
    const resized = new ResizeObserver(() => {
      // The browser brings a field that gets the focus into sight: above what sticks to the foot.
      const foot = scrolled.querySelector<HTMLElement>('[data-foot]');
      scrolled.style.scrollPaddingBottom = `${(foot?.offsetHeight ?? 0) + FOOT_GAP_PX}px`;
      if (held?.field.matches(':focus')) {
        scrolled.scrollTop += (held.field.getBoundingClientRect().top - held.top) / documentZoom();
        const { top, bottom } = scrolled.getBoundingClientRect();
        const wasInSight = held.top >= top && held.top < bottom;
        if (wasInSight) held.field.scrollIntoView({ block: 'nearest' });
      }
      hold();
    });
    resized.observe(scrolled.firstElementChild!);
    const events = ['focusin', 'focusout', 'scroll'];
    for (const event of events) scrolled.addEventListener(event, hold);
    return () => {
      resized.disconnect();
      for (const event of events) scrolled.removeEventListener(event, hold);
    };
  }, [body]);
}
