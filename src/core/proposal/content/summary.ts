// What each room needs and what its equipment gives, in a row for each group.
import { NODE } from '../../refrigeration/nodeNumbers.ts';
import { roundTo } from '../../text/numbers.ts';
import type { KpContext } from './context.ts';
import { isTooWeak, reserveText } from './facts.ts';
import { groupChambers } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';
import { isPartSold } from './supply.ts';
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
  /** Empty where the customer has them. */
  coolers: string;
  coolersNote: string;
  /** Compressor or coolers fall short. */
  bad: boolean;
}

export function chamberSummary({ cold }: Pick<KpContext, 'cold'>): SummaryRow[] {
  const hasUnit = (room: KpColdChamber) => isPartSold(room, NODE.unit);
  const hasCoolers = (room: KpColdChamber) => isPartSold(room, NODE.cooler);
  const groups = groupChambers(cold, (room) => [
    roundTo(room.r.q0, 0.01),
    ...[room.comp?.model, room.comp?.count, hasUnit(room)],
    ...[room.cd.model?.m.model, room.cd.count, hasCoolers(room)],
  ]);
  return groups.map(({ label, top }) => ({
    label,
    need: kwText(top.eq.qComp),
    ...(hasUnit(top) ? compressorOf(top) : { comp: '—', compNote: '' }),
    ...(hasCoolers(top) ? coolersOf(top) : { coolers: '', coolersNote: '' }),
    bad:
      (hasUnit(top) && isTooWeak(top.comp?.reservePct)) ||
      (hasCoolers(top) && isTooWeak(top.cd.model?.reservePct)),
  }));
}

function compressorOf({ comp }: KpColdChamber): Pick<SummaryRow, 'comp' | 'compNote'> {
  if (!comp) return { comp: 'не выбран', compNote: '' };
  return { comp: kwText(comp.totalKw), compNote: reserveText(comp.reservePct) };
}

function coolersOf({ cd }: KpColdChamber): Pick<SummaryRow, 'coolers' | 'coolersNote'> {
  const eachKw = cd.model ? cd.model.capW / 1000 : coolerNeed(cd);
  return {
    coolers: `${cd.count} × ${kwText(eachKw)}`,
    coolersNote: cd.model ? reserveText(cd.model.reservePct) : 'по требованиям',
  };
}
