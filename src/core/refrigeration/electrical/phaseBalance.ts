// On which phase each single-phase group of a control panel stands, and what the phases carry.
import { TOLERANCE } from '../../text/numbers.ts';
import type { ConsumerGroup, GroupKind } from './panelGroups.ts';

export type Phase = 'L1' | 'L2' | 'L3';
const PHASES: readonly Phase[] = ['L1', 'L2', 'L3'];

/** What the panel feeds at one time. */
export type Mode = 'cooling' | 'defrost';

/** Whether a group takes power in this mode. While the coolers defrost, the compressors and all fans stand. */
export function runsIn(mode: Mode, kind: GroupKind): boolean {
  if (mode === 'cooling') return kind !== 'defrost';
  return kind === 'defrost' || kind === 'doorHeat' || kind === 'lighting' || kind === 'control';
}

export function hasElectricDefrost(groups: readonly ConsumerGroup[]): boolean {
  return groups.some(({ kind }) => kind === 'defrost');
}

export interface PhaseBalance {
  /** Phases of the single-phase groups. */
  phaseOf: Map<ConsumerGroup, Phase>;
  /** Currents of each phase in both modes, A. */
  currents: Record<Mode, Record<Phase, number>>;
}

/** The largest groups choose first, each the phase that is free longest in either mode. */
export function balancePhases(groups: readonly ConsumerGroup[]): PhaseBalance {
  const currents = { cooling: { L1: 0, L2: 0, L3: 0 }, defrost: { L1: 0, L2: 0, L3: 0 } };
  const modes: Mode[] = hasElectricDefrost(groups) ? ['cooling', 'defrost'] : ['cooling'];
  const modesOf = ({ kind }: ConsumerGroup) => modes.filter((mode) => runsIn(mode, kind));
  const add = (group: ConsumerGroup, phase: Phase) => {
    for (const mode of modesOf(group)) currents[mode][phase] += group.iMax;
  };
  for (const group of groups) if (group.phases === 3) for (const phase of PHASES) add(group, phase);

  const phaseOf = new Map<ConsumerGroup, Phase>();
  const single = groups.filter(({ phases }) => phases === 1).sort((a, b) => b.iMax - a.iMax);
  for (const group of single) {
    const load = (phase: Phase) => Math.max(...modesOf(group).map((mode) => currents[mode][phase]));
    const phase = PHASES.reduce((best, other) => (load(other) < load(best) - TOLERANCE ? other : best));
    phaseOf.set(group, phase);
    add(group, phase);
  }
  return { phaseOf, currents };
}
