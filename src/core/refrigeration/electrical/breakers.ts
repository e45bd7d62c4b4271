// Breakers and contactors of a control panel, by the current that they carry.
import { num, roundUp, TOLERANCE } from '../../text/numbers.ts';
import type { ConsumerGroup } from './panelGroups.ts';

/** A motor-protection breaker with its range and setting, or a circuit breaker. Currents in A. */
export type Device = { rating: number; text: string; beyond?: true } & (
  | { type: 'mpcb'; range: readonly [low: number, high: number]; setting: number }
  | { type: 'mcb'; curve: 'B' | 'C' }
);

/**
 * The first size of a table that suffices. `beyond`: even the largest does not, and the device has to be chosen by
 * hand.
 */
export interface Rating {
  rating: number;
  beyond?: true;
}

const BREAKERS: readonly number[] = [
  6, 10, 13, 16, 20, 25, 32, 40, 50, 63, 80, 100, 125, 160, 200, 250, 320, 400, 500, 630,
];
/** Larger breakers have releases that are set on the spot instead of a curve. */
const LARGEST_WITH_CURVE = 125;
/** Times the rating at which devices switch off at once: by curve, motor-protection ones, and those that are set. */
const CURVE_TRIP = { B: 5, C: 10 };
const MOTOR_TRIP = 13;
const LEAST_SET_TRIP = 5;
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
  if (guard === 'motor') return motorBreaker(roundUp(iMax, 0.1));
  const isMotor = kind === 'compressor' || kind === 'condFans' || kind === 'coolerFans';
  const least = kind === 'lighting' || kind === 'doorHeat' ? 10 : 6;
  const size = pick(BREAKERS, Math.max(isMotor ? 1.25 * iMax : iMax, least));
  return { type: 'mcb', ...size, curve: guard, text: breakerText(phases, guard, size.rating) };
}

function motorBreaker(needed: number): Device {
  const range = MOTOR_RANGES.find(([, high]) => high >= needed - TOLERANCE);
  if (!range) {
    const text = `АЗД на ${num(needed, 1)} А`;
    return { type: 'mpcb', rating: needed, range: MOTOR_RANGES.at(-1)!, setting: needed, text, beyond: true };
  }
  const [low, high] = range;
  const setting = Math.max(low, needed);
  const text = `АЗД ${num(low, 2)}–${num(high, 2)} А, уставка ${num(setting, 1)} А`;
  return { type: 'mpcb', rating: high, range, setting, text };
}

/** The current at which the device surely switches off at once, A. */
export function instantTripA(device: Device): number {
  const { type, rating } = device;
  if (type === 'mpcb') return MOTOR_TRIP * rating;
  return (rating > LARGEST_WITH_CURVE ? LEAST_SET_TRIP : CURVE_TRIP[device.curve]) * rating;
}

/** "3P C25", "3P 320 А". */
export function breakerText(poles: number, curve: 'B' | 'C', rating: number): string {
  return `${poles}P ${rating > LARGEST_WITH_CURVE ? `${rating} А` : `${curve}${rating}`}`;
}

/** The contactor for the AC-3 current of a motor or heater, A. */
export function contactorFor(iMax: number): Rating {
  return pick(CONTACTORS, iMax);
}

/**
 * The breaker of the panel's supply: one step above the largest group, so that a fault there does not switch off the
 * whole panel.
 */
export function supplyBreaker(ib: number, groups: readonly Device[]): Rating {
  const largest = pick(BREAKERS, Math.max(...groups.map(({ rating }) => rating))).rating;
  return pick(BREAKERS, Math.max(ib, BREAKERS[BREAKERS.indexOf(largest) + 1] ?? largest));
}

function pick(ratings: readonly number[], value: number): Rating {
  const rating = ratings.find((one) => one >= value - TOLERANCE);
  return rating === undefined ? { rating: ratings.at(-1)!, beyond: true } : { rating };
}
