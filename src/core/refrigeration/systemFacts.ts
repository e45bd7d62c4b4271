// What options and specification read of a refrigeration system in the making.
import type { ChamberInput } from '../records.ts';
import type { CycleState } from './cycle.ts';
import type { Equipment } from './equipment.ts';
import type { LeakCheck } from './leakDetection.ts';
import type { OrderedTubes, PipeLine } from './pipeSizing.ts';
import type { SystemRegime } from './unit/regime.ts';
import type { Modulation } from './unit/unitChoice.ts';

/** What options and specification read of a system in the making. */
export interface SystemFacts {
  input: ChamberInput;
  equipment: Equipment;
  regime: SystemRegime;
  q0: number;
  qComp: number;
  power: number;
  coolerCount: number;
  /** Load of one cooler. */
  qEvap: number;
  /** The model chosen for the room, and what one gives there. */
  chosenCooler?: { brand: string; model: string; capW: number };
  /** Length of all pipes with the branches. */
  routeM: number;
  inMachineRoom: boolean;
  condenserLineM: number;
  leak: LeakCheck;
  modulation: Modulation;
  hasVariableLoad: boolean;
  exact?: ExactCycle;
  /** Tubes of the route; only with the exact cycle. */
  tubes?: RouteTubes;
}

/** Tubes of the main line, and of a branch to a single cooler. */
export interface RouteTubes {
  main: OrderedTubes;
  branch: OrderedTubes;
}

/** Heat at the condenser, kW. */
export interface CondenserDuty {
  qk: number;
  qkSel: number;
  marginPct: number;
  /** Where `qk` comes from. */
  why: string;
}

/** The cycle by the properties of the refrigerant, and the lines sized by it. */
export interface ExactCycle {
  cycle: CycleState;
  pipes: PipeLine[];
}
