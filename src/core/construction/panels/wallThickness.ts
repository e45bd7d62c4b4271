// How thick the panels of a wall are along it: towards a neighbour with thicker ones, as thick as there.
import type { ThickerSpan } from '../../plan/wallOwnership.ts';
import type { ChamberInput, WallId } from '../../records.ts';
import { wallLen } from '../../room/surfaces.ts';
import { fillerOf, panelFiller, panelMm } from './surfacePanels.ts';

/** A stretch of a wall, in metres from its end nearer the room's origin. */
export interface EqualPanels {
  a0: number;
  a1: number;
  thicknessMm: number;
  filler: string;
  /** The neighbours that need them; none where the room's own panels stand. */
  names: string[];
}

/** Shortest stretch for which the thickness changes, m: about one panel. */
const SHORTEST_M = 1;

/** The panels of the whole wall from end to end. */
export function panelsAlong(
  input: ChamberInput,
  wall: WallId,
  thicker: readonly ThickerSpan[] = [],
): EqualPanels[] {
  const length = wallLen(wall, input.room);
  const own = { thicknessMm: panelMm(input, wall), filler: panelFiller(input, wall), names: [] };
  const ends = [0, ...thicker.flatMap(({ a0, a1 }) => [a0, a1]), length].toSorted((a, b) => a - b);
  const stretches = ends.slice(1).map((a1, i): EqualPanels => {
    const a0 = ends[i]!;
    const here = thicker.filter((span) => span.a0 <= a0 && span.a1 >= a1);
    const thickest = here.toSorted((a, b) => b.panel.thicknessMm - a.panel.thicknessMm)[0];
    if (!thickest) return { ...own, a0, a1 };
    const { panel, name } = thickest;
    return { a0, a1, thicknessMm: panel.thicknessMm, filler: fillerOf(panel.material), names: [name] };
  });
  const joint = joined(stretches);
  return joined(
    joint.map((one, i) => (one.a1 - one.a0 < SHORTEST_M ? asThickAs(one, joint[i - 1], joint[i + 1]) : one)),
  );
}

/** Neighbouring stretches of equal panels as one. */
function joined(stretches: readonly EqualPanels[]): EqualPanels[] {
  const joint: EqualPanels[] = [];
  for (const one of stretches) {
    const last = joint.at(-1);
    if (last?.thicknessMm === one.thicknessMm && last.filler === one.filler) {
      joint[joint.length - 1] = { ...last, a1: one.a1, names: [...new Set([...last.names, ...one.names])] };
    } else if (one.a1 > one.a0) {
      joint.push(one);
    }
  }
  return joint;
}

/** The stretch with the panels of the thickest one beside it, if those are thicker. */
function asThickAs(one: EqualPanels, ...beside: (EqualPanels | undefined)[]): EqualPanels {
  const { a0, a1 } = one;
  return beside.reduce<EqualPanels>(
    (thickest, other) =>
      other && other.thicknessMm > thickest.thicknessMm ? { ...other, a0, a1 } : thickest,
    one,
  );
}
