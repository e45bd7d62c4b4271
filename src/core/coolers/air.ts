// Air that the coolers move.
import { roundUp } from '../text/numbers.ts';
import type { CoolerType } from './purposes.ts';

/** Jet constant of a cooler's outlet. */
const JET_M = 3.5;
/** Share of the speed that is left after the jet has turned down at the far wall. */
const JET_TURN = 0.5;
const WORK_ZONE_M = 1.5;

/** Density of air at t °C, kg/m³. */
export function rho(t: number): number {
  return 353 / (t + 273.15);
}

/** An air flow up to the next 100 m³/h. */
export function round100(flow: number): number {
  return roundUp(flow, 100);
}

/** Estimated air speed where people work, m/s, for the flow of one cooler in m³/h. */
export function zoneVelocity(airEach: number, type: CoolerType, throwM: number, height: number): number {
  const outletM2 = airEach / type.jets / 3600 / type.v0;
  const pathM = Math.max(1, throwM + Math.max(0, height - WORK_ZONE_M));
  return ((JET_M * type.v0 * Math.sqrt(outletM2)) / pathM) * JET_TURN;
}
