// Breakers and contactors of a control panel, by the current that they carry.
import { num, roundUp, TOLERANCE } from '../text/numbers.ts';
import type { ConsumerGroup } from './panelGroups.ts';

/** A motor-protection breaker with its range and setting, or a circuit breaker. Currents in A. */
export type Device =
  | {
      type: 'mpcb';
      rating: number;
      range: readonly [low: number, high: number];
      setting: number;
      text: string;
    }
  | { type: 'mcb'; rating: number; curve: 'B' | 'C'; text: string };

const BREAKERS: readonly number[] = [
  6, 10, 13, 16, 20, 25, 32, 40, 50, 63, 80, 100, 125, 160, 200, 250, 320, 400, 500, 630,
];
/** Setting ranges of motor-protection breakers. */
const MOTOR_RANGES: readonly (readonly [low: number, high: number])[] = [
  [0.4, 0.63],
  [0.63, 1],
  [1, 1.6],
  [1.6, 2.5],
  [2.5, 4],
  [4, 6.3],
  [6, 10],
  [9, 14],
  [13, 18],
  [17, 23],
  [20, 25],
  [24, 32],
  [30, 40],
  [37, 50],
  [48, 65],
  [55, 70],
  [62, 80],
  [70, 90],
  [80, 100],
];
/** Contactors by their AC-3 current. */
const CONTACTORS: readonly number[] = [9, 12, 18, 25, 32, 38, 50, 65, 80, 95, 115, 150, 185, 225, 265, 330];

/** What guards a group. */
export function deviceOf({ kind, guard, phases, iMax }: ConsumerGroup): Device {
  if (guard === 'motor') {
    const needed = roundUp(iMax, 0.1);
    const range = MOTOR_RANGES.find(([, high]) => high >= needed - TOLERANCE) ?? MOTOR_RANGES.at(-1)!;
    const [low, high] = range;
    const setting = Math.max(low, needed);
    const text = `АЗД ${num(low, 2)}–${num(high, 2)} А, уставка ${num(setting, 1)} А`;
    return { type: 'mpcb', rating: high, range, setting, text };
  }
  const isMotor = kind === 'compressor' || kind === 'condFans' || kind === 'coolerFans';
  const least = kind === 'lighting' || kind === 'doorHeat' ? 10 : 6;
  const rating = pick(BREAKERS, Math.max(isMotor ? 1.25 * iMax : iMax, least));
  return { type: 'mcb', rating, curve: guard, text: `${phases}P ${guard}${rating}` };
}

/** AC-3 current of the contactor for a motor or heater, A. */
export function contactorFor(iMax: number): number {
  return pick(CONTACTORS, iMax);
}

/** One step above the largest group, so that a fault there does not switch off the whole panel. */
export function supplyBreaker(ib: number, groups: readonly Device[]): number {
  const largest = pick(BREAKERS, Math.max(...groups.map(({ rating }) => rating)));
  return pick(BREAKERS, Math.max(ib, BREAKERS[BREAKERS.indexOf(largest) + 1] ?? largest));
}

/** The first rating that is not below the value; the largest when all are. */
function pick(ratings: readonly number[], value: number): number {
  return ratings.find((rating) => rating >= value - TOLERANCE) ?? ratings.at(-1)!;
}
