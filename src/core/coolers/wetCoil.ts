// How much more heat a coil takes when moisture settles on it than when it stays dry.
import { interp } from '../data/interp.ts';

/** Factor by temperature of the room air, °C. */
const LATENT = { t: [-25, -18, 0, 2.5, 10], factor: [1.01, 1.05, 1.15, 1.25, 1.35] };

/** How much more heat a wet coil takes than a dry one; 1 for a temperature that is not a number. */
export function latentFactor(t: number): number {
  if (Number.isNaN(t)) return 1;
  return interp(LATENT.t, LATENT.factor, Math.min(10, Math.max(-25, t)));
}
