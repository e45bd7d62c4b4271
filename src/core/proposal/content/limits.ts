// How exact the figures of the proposal are.
import type { KpBuildFlags, KpContext } from './context.ts';

export function accuracyLimits(_context: KpContext, flags: KpBuildFlags): string[] {
  return buildLimits(flags);
}

/** Of the construction part. */
export function buildLimits(_flags: KpBuildFlags): string[] {
  return [];
}
