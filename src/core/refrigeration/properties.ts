// Properties of the refrigerants, read from compact tables. How these are built stands beside them, in
// data/refrigerants/FORMAT.md; "dew" is the dew temperature that stands for a pressure, °C.
import r134a from '../data/refrigerants/R134a.json' with { type: 'json' };
import r290 from '../data/refrigerants/R290.json' with { type: 'json' };
import r404a from '../data/refrigerants/R404A.json' with { type: 'json' };
import r448a from '../data/refrigerants/R448A.json' with { type: 'json' };
import r449a from '../data/refrigerants/R449A.json' with { type: 'json' };
import r507a from '../data/refrigerants/R507A.json' with { type: 'json' };

/**
 * One property from two others, in SI units: T, P, H, S, D (density), V (viscosity), Q (0 boiling liquid,
 * 1 dry vapour). NaN for what it cannot tell.
 */
export type PropertyFunction = (
  output: string,
  name1: string,
  value1: number,
  name2: string,
  value2: number,
  fluid: string,
) => number;

/** Rows by dew temperature, columns along the isobar from the saturation line. */
interface Phase {
  /** Spacing of the columns. */
  k: number;
  H: number[][];
  S: number[][];
  /** P / (ρ · T). */
  R: number[][];
  /** Fluidity, 1/μ. */
  F: number[][];
}

interface Fluid {
  dew: number[];
  lnP: number[];
  vapour: Phase & { top: number };
  liquid: Phase & { dew: number[]; sub: number; glide: number[] };
}

const FLUIDS = new Map<string, Fluid>(
  [r507a, r404a, r290, r134a, r448a, r449a].map((row) => [row.fluid, row]),
);

const KELVIN = 273.15;
/** How far a temperature may lie on the wrong side of the saturation line, K. */
const SAME_T = 1e-4;

/** A state of one phase: its pressure, and its place along the isobar, 0 on the saturation line to 1. */
interface State {
  phase: 'vapour' | 'liquid';
  dew: number;
  along: number;
}

export const PropsSI: PropertyFunction = (output, name1, value1, name2, value2, fluidName) => {
  const fluid = FLUIDS.get(fluidName);
  const state = fluid && stateAt(fluid, name1 + name2, value1, value2);
  return state ? propertyOf(fluid, state, output) : Number.NaN;
};

function stateAt(fluid: Fluid, inputs: string, first: number, second: number): State | undefined {
  if (inputs === 'TQ' || inputs === 'PQ') {
    if (second !== 0 && second !== 1) return undefined;
    const phase = second === 1 ? 'vapour' : 'liquid';
    const dew = inputs === 'PQ' ? dewAt(fluid, first) : dewOfSaturation(fluid, phase, first - KELVIN);
    return isCovered(fluid, phase, dew) ? { phase, dew, along: 0 } : undefined;
  }
  const dew = dewAt(fluid, first);
  if (inputs === 'PT') return stateAtT(fluid, dew, second - KELVIN);
  if (inputs === 'PH') return stateBy('H', fluid, dew, second);
  if (inputs === 'PS') return stateBy('S', fluid, dew, second);
  return undefined;
}

function dewAt({ dew, lnP }: Fluid, pressure: number): number {
  return solve((t) => mix(weightsAt(t, lnP.length), lnP), Math.log(pressure), dew);
}

/** State of dry vapour or boiling liquid of this temperature. */
function dewOfSaturation({ liquid }: Fluid, phase: State['phase'], temp: number): number {
  if (phase === 'vapour') return temp;
  const [low, high] = liquid.dew as [number, number];
  return solve(
    (t) => low + t * (high - low) - mix(weightsAt(t, liquid.glide.length), liquid.glide),
    temp,
    liquid.dew,
  );
}

function stateAtT(fluid: Fluid, dew: number, temp: number): State | undefined {
  const phase = temp >= dew - SAME_T ? 'vapour' : 'liquid';
  if (!isCovered(fluid, phase, dew)) return undefined;
  const { start, end } = isobar(fluid, phase, dew);
  const u = (temp - start) / (end - start);
  if (u < 0 && Math.abs(temp - start) > SAME_T) return undefined;
  const { k } = fluid[phase];
  const along = Math.log(1 + k * Math.max(0, u)) / Math.log(1 + k);
  return along <= 1 ? { phase, dew, along } : undefined;
}

/** The state with this enthalpy or entropy: both rise with the temperature. */
function stateBy(key: 'H' | 'S', fluid: Fluid, dew: number, value: number): State | undefined {
  for (const phase of ['vapour', 'liquid'] as const) {
    if (!isCovered(fluid, phase, dew)) continue;
    const values = rowAt(fluid, phase, dew, key);
    const beyond = (value - values[0]!) * (phase === 'vapour' ? 1 : -1);
    if (beyond < -1e-6) continue;
    const sign = Math.sign(values.at(-1)! - values[0]!);
    const along = solve((t) => sign * mix(weightsAt(t, values.length), values), sign * value, [0, 1]);
    return Number.isNaN(along) ? undefined : { phase, dew, along };
  }
  return undefined;
}

function propertyOf(fluid: Fluid, state: State, output: string): number {
  const { phase, dew, along } = state;
  const read = (key: 'H' | 'S' | 'R' | 'F') => {
    const values = rowAt(fluid, phase, dew, key);
    return along === 0 ? values[0]! : mix(weightsAt(along, values.length), values);
  };
  const pressure = () => Math.exp(mix(weightsAt(share(dew, fluid.dew), fluid.lnP.length), fluid.lnP));
  const temp = () => {
    const { start, end } = isobar(fluid, phase, dew);
    const { k } = fluid[phase];
    return start + ((end - start) * ((1 + k) ** along - 1)) / k + KELVIN;
  };
  switch (output) {
    case 'T':
      return temp();
    case 'P':
      return pressure();
    case 'H':
    case 'S':
      return read(output);
    case 'D':
      return pressure() / (read('R') * temp());
    case 'V':
      return 1 / read('F');
    default:
      return Number.NaN;
  }
}

function isCovered(fluid: Fluid, phase: State['phase'], dew: number): boolean {
  const [low, high] = phase === 'vapour' ? fluid.dew : fluid.liquid.dew;
  return dew >= low! && dew <= high!;
}

/** Where an isobar starts on the saturation line and where the table ends it, °C. */
function isobar(
  { vapour, liquid }: Fluid,
  phase: State['phase'],
  dew: number,
): { start: number; end: number } {
  if (phase === 'vapour') return { start: dew, end: vapour.top };
  const bubble = dew - mix(weightsAt(share(dew, liquid.dew), liquid.glide.length), liquid.glide);
  return { start: bubble, end: bubble - liquid.sub };
}

/** The values of one property along the isobar. */
function rowAt(fluid: Fluid, phase: State['phase'], dew: number, key: 'H' | 'S' | 'R' | 'F'): number[] {
  const rows = fluid[phase][key];
  const weights = weightsAt(share(dew, phase === 'vapour' ? fluid.dew : fluid.liquid.dew), rows.length);
  const values = new Array<number>(rows[0]!.length).fill(0);
  for (let i = 0; i < rows.length; i += 1) {
    const row = rows[i]!;
    for (let j = 0; j < values.length; j += 1) values[j]! += weights[i]! * row[j]!;
  }
  return values;
}

function share(value: number, [low, high]: number[]): number {
  return (value - low!) / (high! - low!);
}

// ---------------------------------------------------------------- interpolation

/** Chebyshev points from 0 to 1, by their number. */
const nodes = new Map<number, number[]>();

/** What each node counts for at `t`, on the one polynomial through all of them; the sum is 1. */
function weightsAt(t: number, count: number): number[] {
  let places = nodes.get(count);
  if (!places) {
    places = Array.from({ length: count }, (_, i) => (1 - Math.cos((Math.PI * i) / (count - 1))) / 2);
    nodes.set(count, places);
  }
  const weights = new Array<number>(count);
  let sum = 0;
  for (let i = 0; i < count; i += 1) {
    const distance = t - places[i]!;
    if (Math.abs(distance) < 1e-14) return weights.fill(0).with(i, 1);
    const isEnd = i === 0 || i === count - 1;
    weights[i] = ((i % 2 === 0 ? 1 : -1) * (isEnd ? 0.5 : 1)) / distance;
    sum += weights[i]!;
  }
  for (let i = 0; i < count; i += 1) weights[i]! /= sum;
  return weights;
}

function mix(weights: number[], values: number[]): number {
  let sum = 0;
  for (let i = 0; i < weights.length; i += 1) sum += weights[i]! * values[i]!;
  return sum;
}

/**
 * The value between `low` and `high` whose share 0 … 1 of the way gives `target`, for a function that rises;
 * NaN when it lies outside. False position, with the side that stays put weighed less each time.
 */
function solve(f: (share: number) => number, target: number, [low, high]: number[]): number {
  let a = 0;
  let b = 1;
  let fa = f(a) - target;
  let fb = f(b) - target;
  if (!(fa <= 0 && fb >= 0)) return Number.NaN;
  for (let i = 0; i < 60 && Math.abs(b - a) > 1e-13 && fb !== 0; i += 1) {
    const x = (a * fb - b * fa) / (fb - fa);
    const fx = f(x) - target;
    if (fx * fb < 0) {
      a = b;
      fa = fb;
    } else {
      fa /= 2;
    }
    const isSettled = Math.abs(x - b) < 1e-13;
    b = x;
    fb = fx;
    if (isSettled) break;
  }
  return low! + b * (high! - low!);
}
