// What each room needs and what its equipment gives, in a row for each group.
import { roundTo } from '../../text/numbers.ts';
import type { KpContext } from './context.ts';
import { isTooWeak, reserveText } from './facts.ts';
import { groupChambers } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';
import { coolerNeed, kwText } from './vocabulary.ts';

export interface SummaryRow {
  label: string;
  /**
   * Capacity asked of the compressor, from which its reserve is counted: more than Q0 by the losses of the suction
   * line.
   */
  need: string;
  comp: string;
  /** Note on the compressors; empty where none is chosen. */
  compNote: string;
  coolers: string;
  coolersNote: string;
  /** Compressor or coolers fall short. */
  bad: boolean;
}

export function chamberSummary({ cold }: Pick<KpContext, 'cold'>): SummaryRow[] {
  const groups = groupChambers(cold, ({ r, comp, cd }) => [
    roundTo(r.q0, 0.01),
    comp?.model,
    comp?.count,
    cd.model?.m.model,
    cd.count,
  ]);
  return groups.map(({ label, top }) => ({ label, ...rowOf(top) }));
}

function rowOf({ comp, eq, cd }: KpColdChamber): Omit<SummaryRow, 'label'> {
  const eachKw = cd.model ? cd.model.capW / 1000 : coolerNeed(cd);
  return {
    need: kwText(eq.qComp),
    comp: comp ? kwText(comp.totalKw) : 'не выбран',
    compNote: comp ? reserveText(comp.reservePct) : '',
    coolers: `${cd.count} × ${kwText(eachKw)}`,
    coolersNote: cd.model ? reserveText(cd.model.reservePct) : 'по требованиям',
    bad: isTooWeak(comp?.reservePct) || isTooWeak(cd.model?.reservePct),
  };
}
