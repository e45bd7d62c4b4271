// The proposal that is being drawn, for every part of its sheets. Typing changes this record; sheets that only show the
// content (`SheetProps`) do not read it, so that a letter typed into the terms draws no plan anew.
import { createContext, useContext } from 'react';
import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import type { CompanyBrand } from '../../core/proposal/company.ts';
import type { KpState, ProjectState } from '../../core/records.ts';
import type { Draft } from '../assistant/draft.ts';

export interface ProposalInHand {
  project: ProjectState;
  prices: Prices;
  kp: KpState;
  brand: CompanyBrand;
  /** Days in words: of the proposal, and the last one on which its price holds. */
  date: string;
  until: string;
  /** How the sheets are changed; only where they can be written on. */
  edit?: KpEditHooks | undefined;
}

export interface KpEditHooks {
  /** Every edit on the sheets: a function over the newest proposal, which may have moved on since the last drawing. */
  change: (change: (kp: KpState) => KpState) => void;
  /** Opens the assistant's panel with a question. */
  askAi?: ((text: string, files?: Draft['files']) => void) | undefined;
  /** Opens the dialog in which the picture of the first sheet is turned. */
  turnPicture?: (() => void) | undefined;
}

export const ProposalContext = createContext<ProposalInHand | undefined>(undefined);

export function useProposal(): ProposalInHand {
  return useContext(ProposalContext)!;
}
