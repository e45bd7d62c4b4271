// The proposal that is being drawn, for every part of its sheets. Typing changes this record; sheets that only show the
// content (`SheetProps`) do not read it, so that a letter typed into the terms draws no plan anew.
import { createContext, useContext, useLayoutEffect, useMemo } from 'react';
import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import type { CompanyBrand } from '../../core/proposal/company.ts';
import type { KpState, ProjectState } from '../../core/records.ts';
import type { Draft } from '../assistant/draft.ts';
import { type PageState, pageState } from '../kit/pageState.ts';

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

/** It tells its readers by itself what is written: React would look for them in every row of all sheets. */
export const ProposalContext = createContext<PageState<ProposalInHand> | undefined>(undefined);

export function useProposal(): ProposalInHand {
  return useContext(ProposalContext)!.use();
}

/** For `ProposalContext`, where the sheets are written on. What changes the calculation begins with a new state. */
export function useWrittenProposal(now: ProposalInHand): PageState<ProposalInHand> {
  const { project, prices, brand, edit } = now;
  const { meta, chambers, build, site, cost } = project;
  const state = useMemo(
    () => pageState(now),
    [meta, chambers, build, site, cost?.settings, cost?.choices, prices, brand, edit],
  );
  useLayoutEffect(() => state.set(now), [state, now]);
  return state;
}
