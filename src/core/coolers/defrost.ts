// Which defrost a room's coolers have: the heat balance, the coolers and the system design ask here.
import type { CoolerSettings } from '../records.ts';
import { type DefrostKind, defrostOf, purposeOf } from './purposes.ts';

/** The defrost kind in force at a room temperature: the engineer's choice, else that of the purpose. */
export function defrostInForce(settings: CoolerSettings | undefined, tRoom: number): DefrostKind {
  return defrostOf(settings?.defrost) ?? defrostOf(purposeOf(settings?.purpose).defrost(tRoom))!;
}

/** Whether the kind brings heat of its own into the cooler: heaters, hot gas, water, reversed cycle. */
export function drawsPower(kind: DefrostKind): boolean {
  return kind.kwPerKw(0) > 0;
}
