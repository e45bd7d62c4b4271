// The pages of the proposals shown or printed last, the short one and the long one. Whoever needs the same proposal
// again has its pages at once, and a changed one takes over the sheets that look as before.
import type { KpKind } from '../../../core/proposal/kpPdfName.ts';
import { isSameContent, type ProposalContent } from '../proposalContent.ts';
import type { KeptSheet, KpPageCounts } from './pageKeeper.ts';

export interface LastPages {
  content: ProposalContent;
  /** The id of the look. */
  look: string;
  counts: KpPageCounts;
  /** The element that they stand in; while they are made anew, it is marked as busy. */
  paper: Element;
  sheets: ReadonlyMap<string, KeptSheet>;
}

const last = new Map<KpKind, LastPages>();

export function keepPages(pages: LastPages): void {
  last.set(pages.content.kind, pages);
}

/** The pages of this very proposal, if they are whole: a picture may still be on its way. */
export function standingPages(content: ProposalContent): LastPages | undefined {
  const pages = last.get(content.kind);
  const stands =
    pages !== undefined &&
    isSameContent(pages.content, content) &&
    pages.paper.ariaBusy === 'false' &&
    !pages.paper.querySelector('[aria-busy=true]');
  return stands ? pages : undefined;
}

/** Pages of the last proposal of this kind: a good guess while those of another one are not counted. */
export function lastCounts(kind: KpKind): KpPageCounts {
  return last.get(kind)?.counts ?? {};
}

/** A sheet that was drawn the same in the same look. */
export function madeBefore(look: string, id: string, markup: string): KeptSheet | undefined {
  return [...last.values()]
    .filter((pages) => pages.look === look)
    .map(({ sheets }) => sheets.get(id))
    .find((sheet) => sheet?.markup === markup);
}
