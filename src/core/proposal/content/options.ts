// The options of the systems: why some are included, and when the others would be needed.
import type { KpContext } from './context.ts';
import type { DecisionCard } from './groups.ts';

/** Options that no group of rooms has, with the rule by which they are chosen. */
export interface SkippedGroup {
  /** Name of the group where there are several, or of the machine room. */
  scope?: string;
  rows: { title: string; when: string; here: string }[];
}

export function optionsCard(_context: KpContext): DecisionCard[] {
  return [];
}

/** Leak detectors of the machine room. */
export function leakDetectorsCard(_context: KpContext): DecisionCard[] {
  return [];
}

export function skippedOptions(_context: KpContext): SkippedGroup[] {
  return [];
}
