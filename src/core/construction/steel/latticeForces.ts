// What the diagonals and posts of a truss carry under its sloping top chord.
import { sumOf } from '../../text/numbers.ts';
import type { BeamSolution } from './continuousBeam.ts';

/** Two diagonals that meet at the top chord. Lengths in m, forces in kN. */
export interface TrussPanel {
  /** Where they meet. */
  mid: number;
  /** Length of each. */
  length: number;
  atSupport: boolean;
  /** Their force by the shear alone. What the chord takes off it is not relied on. */
  force: number;
  /** Their force together with the chord, which may add to the shear. */
  chordForce: number;
}

/** Forces under `load`, kN/m, in a truss that bends like `beam`. `posts`: what presses on each; less than 0 pulls. */
export function latticeForces(
  load: number,
  nodes: readonly number[],
  depthAt: (x: number) => number,
  beam: BeamSolution,
): { panels: TrussPanel[]; posts: number[] } {
  /** How hard the top chord presses on its node at x, from the side of its next node; under 1 kN/m. */
  const chordOn = (x: number, next: number) =>
    ((beam.M(x) / depthAt(x)) * (depthAt(next) - depthAt(x))) / Math.abs(next - x);
  const panels = nodes.slice(1).map((b, i): TrussPanel => {
    const a = nodes[i]!;
    const mid = (a + b) / 2;
    const length = Math.hypot((b - a) / 2, depthAt(mid));
    const forceBy = (...shears: number[]) =>
      (load * Math.max(...shears.map(Math.abs)) * length) / depthAt(mid);
    return {
      mid,
      length,
      atSupport: beam.at.some((x) => Math.abs(x - a) < 0.001 || Math.abs(x - b) < 0.001),
      force: forceBy(beam.V(a, 1), beam.V(b, -1)),
      chordForce: forceBy(
        beam.V((a + mid) / 2, 1) - chordOn(a, mid),
        beam.V((mid + b) / 2, -1) + chordOn(b, mid),
      ),
    };
  });
  // A post carries half of the load up to the next nodes. The chord runs straight over it, but bends at a ridge: there it
  // pulls the post up, or presses it down where the truss hogs over a column.
  const posts = nodes.map((x, i) => {
    const beside = panels.slice(Math.max(0, i - 1), i + 1);
    return load * sumOf(beside.map(({ mid }) => Math.abs(mid - x) / 2 + chordOn(x, mid)));
  });
  return { panels, posts };
}
