// What a room has before anybody chose anything.
import type { DefrostInput, FansInput, OperationsInput } from '../records.ts';

/** A room whose fans equal these lets them follow its coolers. */
export const DEFAULT_FANS: Readonly<FansInput> = {
  method: 'detailed',
  percent: 10,
  count: 2,
  powerKwEach: 0.15,
};

/** A room whose defrost equals this lets it follow its coolers. */
export const DEFAULT_DEFROST: Readonly<DefrostInput> = {
  enabled: false,
  heaterKw: 3,
  cyclesPerDay: 4,
  minutesPerCycle: 30,
  fractionToRoom: 0.3,
};

/** The working pattern, also of a room whose record has none. */
export const DEFAULT_OPERATIONS: Readonly<OperationsInput> = {
  shiftHours: 12,
  productInflowHours: 12,
  forkliftHours: 6,
};
