import { type RefObject, useEffect } from 'react';
import { documentZoom } from './uiScale.ts';

/**
 * The field being used stays where it is while what stands above it grows or shrinks: whoever chooses or types there
 * would lose it. `body` scrolls, its only child is what it shows.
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
      if (held?.field.matches(':focus')) {
        scrolled.scrollTop += (held.field.getBoundingClientRect().top - held.top) / documentZoom();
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
