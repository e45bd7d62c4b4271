// For long lists: what lies far below the window is an empty frame of the right size until it comes near.
import { useCallback, useState } from 'react';

/** How near to the window an element is drawn: more than a page of wheel travel, px. */
const MARGIN = '800px';

const waiting = new WeakMap<Element, () => void>();
let observer: IntersectionObserver | undefined;

/** Gives the element its `ref`, and tells whether it has been near the window; then it stays drawn. */
export function useNear<Target extends Element>(
  atOnce: boolean,
): { ref: (element: Target) => () => void; near: boolean } {
  const [near, setNear] = useState(atOnce);
  const ref = useCallback((element: Target) => {
    observer ??= new IntersectionObserver(draw, { rootMargin: MARGIN, scrollMargin: MARGIN });
    waiting.set(element, () => setNear(true));
    observer.observe(element);
    return () => observer!.unobserve(element);
  }, []);
  return { ref, near };
}

function draw(entries: IntersectionObserverEntry[]): void {
  for (const { isIntersecting, target } of entries) {
    if (!isIntersecting) continue;
    observer!.unobserve(target);
    waiting.get(target)?.();
  }
}
