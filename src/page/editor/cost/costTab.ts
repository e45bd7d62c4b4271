// What the stage of estimate and proposal shows. Kept while the window is open: whoever looks after a plan comes back.
import type { KpKind } from '../../../core/proposal/kpPdfName.ts';
import { pageState } from '../../kit/pageState.ts';

export type CostTab = KpKind | 'estimate';

export const costTab = pageState<CostTab>('short');
