import { type RefObject, startTransition, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { Capacities } from './gostPaper.ts';
import { measureBlocks } from './measureBlocks.ts';
import type { TkpPage } from './paginateBlocks.ts';
import { squeezePages } from './squeezePages.ts';
import type { TkpBlock } from './tkpBlock.ts';

interface Settled {
  pages: readonly TkpPage[];
  /** Fonts and pictures have come: the pages stay as they are. */
  isSettled: boolean;
}

/** The pages that the blocks fill, measured in the copy on which the reference is put. */
export function useTkpPages(
  blocks: readonly TkpBlock[],
  capacities: Capacities,
): Settled & { copy: RefObject<HTMLDivElement | null> } {
  const copy = useRef<HTMLDivElement>(null);
  const [found, setFound] = useState<Settled>({ pages: [], isSettled: false });

  const measure = () => {
    // On paper the copy is not drawn: the last pages stand.
    if (!copy.current?.offsetWidth) return;
    const pages = squeezePages(measureBlocks(copy.current, blocks), capacities);
    const pictures = [...copy.current.querySelectorAll('img')];
    const isSettled = document.fonts.status === 'loaded' && pictures.every(({ complete }) => complete);
    // Dozens of pages are drawn while the window goes on.
    startTransition(() =>
      setFound((before) => {
        const isSame = JSON.stringify(before.pages) === JSON.stringify(pages);
        if (isSame && before.isSettled === isSettled) return before;
        return { pages: isSame ? before.pages : pages, isSettled };
      }),
    );
  };
  const latest = useRef(measure);
  useLayoutEffect(() => {
    latest.current = measure;
  });
  useLayoutEffect(() => latest.current(), [blocks, capacities]);
  useEffect(() => {
    const again = () => latest.current();
    const element = copy.current!;
    document.fonts.addEventListener('loadingdone', again);
    document.fonts.ready.then(again);
    element.addEventListener('load', again, true);
    element.addEventListener('error', again, true);
    return () => {
      document.fonts.removeEventListener('loadingdone', again);
      element.removeEventListener('load', again, true);
      element.removeEventListener('error', again, true);
    };
  }, []);
  return { ...found, copy };
}
