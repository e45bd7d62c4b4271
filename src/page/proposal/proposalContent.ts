/*
 * Tells whether a proposal has changed in substance, by checking its kind, prices and brand first
 * and its project last.
 */
import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import { sameHistoryState } from '../../core/project/history.ts';
import type { CompanyBrand } from '../../core/proposal/company.ts';
import type { KpKind } from '../../core/proposal/kpPdfName.ts';
import type { ProjectState } from '../../core/records.ts';

/** All that a proposal is made of. */
export interface ProposalContent {
  project: ProjectState;
  prices: Prices;
  kind: KpKind;
  brand: CompanyBrand;
}

/** Whether two proposals say the same. */
export function isSameContent(a: ProposalContent, b: ProposalContent): boolean {
  // Prices and brand are compared by identity, so a rebuilt brand with equal fields counts as a
  // change.
  const isSame = a.kind === b.kind && a.prices === b.prices && a.brand === b.brand;
  return isSame && sameHistoryState(a.project, b.project);
}
