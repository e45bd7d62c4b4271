import type { NumberRange } from '../text/numbers.ts';

export interface StorageRegime {
  /** Recommended temperature, or with `max` the highest that is allowed. */
  t: number;
  rh?: number;
  range?: NumberRange;
  rhRange?: NumberRange;
  /** Frozen goods: any lower temperature fits. */
  max?: true;
  /** Absent: the usual air, by estimate. */
  source?: string;
}
