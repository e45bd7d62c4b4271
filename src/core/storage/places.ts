// How large a place is, and how many of them fit into a length.
import { TOLERANCE } from '../text/numbers.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { UnitGeometry } from './storageLayout.ts';

/** Size and pitch of the places in a row that runs along u. */
export function geometry(settings: ResolvedStorage): UnitGeometry {
  const { a, b, gap } = settings;
  switch (settings.kind.id) {
    case 'driveIn': {
      // Pallets follow each other into a channel, which is wider than they are by the room for the rails.
      const channel = b + 0.25;
      return { sizeU: channel, sizeV: a, pitchU: channel, pitchV: a + gap };
    }
    case 'hanging':
      return { sizeU: a, sizeV: 0.5, pitchU: a, pitchV: b };
    default:
      return { sizeU: a, sizeV: b, pitchU: a + gap, pitchV: b + gap };
  }
}

/** Places of a size that fit into a span. */
export function fit(span: number, pitch: number, size: number): number {
  return span < size - TOLERANCE ? 0 : Math.max(0, wholeSteps((span - size) / pitch) + 1);
}

/** Metres that n places take. */
export function bandW(n: number, pitch: number, size: number): number {
  return n > 0 ? (n - 1) * pitch + size : 0;
}

/** The value as a whole number of steps; what fits exactly must not be lost. */
export function wholeSteps(value: number): number {
  return Math.floor(value + TOLERANCE);
}
