import { memo, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import type { ProposalContent } from '../proposalContent.ts';
import { keepPages, lastCounts, madeBefore } from './lastPages.ts';
import { type KeptSheet, type KpPageCounts, type PageKeeper, pageKeeper } from './pageKeeper.ts';

export interface PrintedSheetsProps {
  content: ProposalContent;
  /** The id of the look. Another one needs an element of its own: all texts have other widths. */
  look: string;
  /** Draws the sheets, with what is known of their pages. */
  draw: (pages: KpPageCounts) => ReactNode;
  /** Told when the numbers have settled. */
  onPages?: ((pages: KpPageCounts) => void) | undefined;
}

/** New page numbers change texts, which may take another line, and so another page. */
const MOST_ROUNDS = 4;

/**
 * The sheets as they are printed. React draws them into one element and leaves the other one empty for ever: there the
 * pages are put, copies of the sheets that are fitted, cut and numbered.
 */
export const PrintedSheets = memo(function PrintedSheets(props: PrintedSheetsProps) {
  const { content, look, draw, onPages } = props;
  const paper = useRef<HTMLDivElement>(null);
  const sheets = useRef<HTMLDivElement>(null);
  const keeper = useRef<PageKeeper>(undefined);
  const [pages, setPages] = useState(() => lastCounts(content.kind));
  const round = useRef({ draw, count: 0 });

  const pagesStand = (found: KpPageCounts, kept: ReadonlyMap<string, KeptSheet>) => {
    if (round.current.draw !== draw) round.current = { draw, count: 0 };
    if (!isSameCount(found, pages) && ++round.current.count < MOST_ROUNDS) return setPages(found);
    paper.current!.ariaBusy = 'false';
    keepPages({ content, look, counts: found, paper: paper.current!, sheets: kept });
    onPages?.(found);
  };
  const latest = useRef(pagesStand);
  useLayoutEffect(() => {
    latest.current = pagesStand;
  });
  useLayoutEffect(() => {
    keeper.current = pageKeeper({
      sheets: sheets.current!,
      look,
      paper: paper.current!,
      madeBefore: (id, markup) => madeBefore(look, id, markup),
      onPages: (found, kept) => latest.current(found, kept),
    });
    return keeper.current.stop;
  }, [look]);
  useLayoutEffect(() => keeper.current!.refresh(), [draw, pages]);

  // The pages come first: a drawing finds its hatches by their id, and of equal ones the first counts.
  return (
    <>
      <div ref={paper} className="kpd-paper" aria-busy="true" />
      <div ref={sheets} className="kpd-source">
        {draw(pages)}
      </div>
    </>
  );
});

function isSameCount(a: KpPageCounts, b: KpPageCounts): boolean {
  const keys = Object.keys(a);
  return keys.length === Object.keys(b).length && keys.every((key) => a[key] === b[key]);
}
