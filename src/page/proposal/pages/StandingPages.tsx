import { useLayoutEffect, useRef } from 'react';
import type { LastPages } from './lastPages.ts';

/** Copies of pages that were made already. */
export function StandingPages({ pages: { paper } }: { pages: Pick<LastPages, 'paper'> }) {
  const place = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    place.current!.replaceChildren(...paper.cloneNode(true).childNodes);
  }, [paper]);
  return <div ref={place} className="kpd-paper" aria-busy="false" />;
}
