import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';

/**
 * When what had the focus in a list is deleted, what stands in its place gets it, so that the keyboard goes on there.
 * `items` selects what can have it.
 */
export function useFocusHeir(list: RefObject<HTMLElement | null>, items: string): void {
  const last = useRef<{ element: Element; index: number }>(undefined);
  const allIn = (element: HTMLElement) => [...element.querySelectorAll<HTMLElement>(items)];

  useEffect(() => {
    const element = list.current!;
    const note = ({ target }: FocusEvent) => {
      const index = allIn(element).findIndex((item) => item.contains(target as Element));
      last.current = index < 0 ? undefined : { element: target as Element, index };
    };
    element.addEventListener('focusin', note);
    return () => element.removeEventListener('focusin', note);
  });

  useLayoutEffect(() => {
    const gone = last.current;
    if (!gone || gone.element.isConnected || document.activeElement !== document.body) return;
    last.current = undefined;
    const left = allIn(list.current!);
    left[Math.min(gone.index, left.length - 1)]?.focus();
  });
}
