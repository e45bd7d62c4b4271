// Copper cables: their marks, and their sections by the current that they carry, the voltage that they lose and the
// current that a fault at their end draws.
import { roundTo, TOLERANCE } from '../../text/numbers.ts';
import { type Phases, U1, U3 } from './currents.ts';

export const POWER_CABLE = 'ВВГнг(А)-LS';
export const SHIELDED_POWER_CABLE = 'ВВГЭнг(А)-LS';
export const CONTROL_CABLE = 'КВВГнг(А)-LS';
export const SHIELDED_CONTROL_CABLE = 'КВВГЭнг(А)-LS';

/**
 * Permissible currents of copper with PVC insulation, laid on a wall (method C), A: for two loaded cores and
 * for three. ГОСТ Р 50571.5.52 (IEC 60364-5-52), table B.52.4.
 */
const SECTIONS: readonly { mm2: number; two: number; three: number }[] = [
  { mm2: 1.5, two: 19.5, three: 17.5 },
  { mm2: 2.5, two: 27, three: 24 },
  { mm2: 4, two: 36, three: 32 },
  { mm2: 6, two: 46, three: 41 },
  { mm2: 10, two: 63, three: 57 },
  { mm2: 16, two: 85, three: 76 },
  { mm2: 25, two: 112, three: 96 },
  { mm2: 35, two: 138, three: 119 },
  { mm2: 50, two: 168, three: 144 },
  { mm2: 70, two: 213, three: 184 },
  { mm2: 95, two: 258, three: 223 },
  { mm2: 120, two: 299, three: 259 },
  { mm2: 150, two: 344, three: 299 },
  { mm2: 185, two: 392, three: 341 },
  { mm2: 240, two: 461, three: 403 },
];

/** Resistance of copper, Ω·mm²/m, and reactance of a cable, Ω/m. */
const RESISTIVITY = 0.0225;
const REACTANCE = 0.00008;
/** Share of the voltage that is left at the panel during an earth fault behind it. */
const FAULT_VOLTAGE_SHARE = 0.8;

export interface CableRequest {
  /** Current of the protective device, A. */
  protect: number;
  /** Current that causes the voltage drop, A. */
  ib: number;
  lengthM: number;
  phases: Phases;
  cos: number;
  /** Share of the permissible current that heat and neighbours leave. */
  k: number;
  /** Highest voltage drop, %. */
  duMax: number;
  /** Thinnest section allowed, mm². */
  min?: number;
  /** An earth fault at the far end has to draw this, or the device does not switch off at once, A. */
  tripA?: number;
}

export interface CableSection {
  mm2: number;
  /** Permissible current where it lies, A. */
  iz: number;
  /** Voltage drop. */
  duPct: number;
  /** Even the thickest section does not suffice. */
  beyond?: true;
}

/** The thinnest section that suffices; where none does, the thickest with its true figures. */
export function cableSection(request: CableRequest): CableSection {
  const { protect, phases, k, duMax, min = 1.5, tripA = 0, lengthM } = request;
  const allowed = SECTIONS.filter(({ mm2 }) => mm2 >= min).map(({ mm2, two, three }) => ({
    mm2,
    iz: (phases === 3 ? three : two) * k,
    duPct: voltageDropPct(request, mm2),
  }));
  const sufficient = allowed.find(
    (cable) =>
      cable.iz >= protect - TOLERANCE &&
      cable.duPct <= duMax + TOLERANCE &&
      earthFaultA(cable.mm2, lengthM) >= tripA - TOLERANCE,
  );
  const { mm2, iz, duPct } = sufficient ?? allowed.at(-1)!;
  return {
    mm2,
    iz: roundTo(iz, 0.1),
    duPct: roundTo(duPct, 0.01),
    ...(!sufficient && { beyond: true }),
  };
}

function voltageDropPct({ ib, lengthM, phases, cos }: CableRequest, mm2: number): number {
  const sin = Math.sqrt(1 - cos ** 2);
  const ohm = ((RESISTIVITY * cos) / mm2 + REACTANCE * sin) * lengthM;
  return phases === 3 ? (Math.sqrt(3) * ib * ohm * 100) / U3 : (2 * ib * ohm * 100) / U1;
}

/**
 * Current of an earth fault at the far end, A: through one core there and through the protective one back, which is as
 * thick.
 */
function earthFaultA(mm2: number, lengthM: number): number {
  return (FAULT_VOLTAGE_SHARE * U1) / (2 * lengthM * Math.hypot(RESISTIVITY / mm2, REACTANCE));
}
