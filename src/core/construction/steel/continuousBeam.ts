// A beam over any number of supports.
import { sumOf } from '../../text/numbers.ts';
import { lengthsOf } from './bays.ts';

/** A beam under 1 kN/m. */
export interface BeamSolution {
  /** Places of the supports. */
  at: number[];
  /** Moment at x, kN·m: positive where the beam sags. */
  M: (x: number) => number;
  /** Shear just right of x (1) or just left of it (−1), kN. */
  V: (x: number, side: 1 | -1) => number;
  /** Reaction of each support, kN. */
  reactions: number[];
}

/** The beam on its ends and on the supports between them, solved by the equations of three moments. */
export function continuousBeam(span: number, supports: readonly number[]): BeamSolution {
  const at = [0, ...supports, span];
  const spans = lengthsOf(at);
  const moments = supportMoments(
    spans,
    spans.map((l) => ({ left: l ** 3 / 4, right: l ** 3 / 4 })),
  );
  const spanAt = (x: number) => {
    const found = at.findIndex((right, i) => i > 0 && right >= x - 1e-9);
    return found === -1 ? spans.length - 1 : found - 1;
  };
  const M = (x: number) => {
    const i = spanAt(x);
    const [l, a] = [spans[i]!, x - at[i]!];
    return (a * (l - a)) / 2 + moments[i]! + ((moments[i + 1]! - moments[i]!) * a) / l;
  };
  const V = (x: number, side: 1 | -1) => {
    const i = spanAt(x + side * 1e-6);
    const l = spans[i]!;
    return l / 2 - (x - at[i]!) + (moments[i + 1]! - moments[i]!) / l;
  };
  const reactions = at.map((x, i) => (i < at.length - 1 ? V(x, 1) : 0) - (i > 0 ? V(x, -1) : 0));
  return { at, M, V, reactions };
}

/** The greatest moment in each span of a beam on the supports `at`, kN·m, under 1 kN at each of the `places`. */
export function momentsUnderPoints(at: readonly number[], places: readonly number[]): number[] {
  const spans = lengthsOf(at).map((l, i) => {
    return { l, points: places.map((x) => x - at[i]!).filter((a) => a > 0 && a < l) };
  });
  const moments = supportMoments(
    spans.map(({ l }) => l),
    spans.map(({ l, points }) => ({
      left: sumOf(points.map((a) => ((l - a) * (l ** 2 - (l - a) ** 2)) / l)),
      right: sumOf(points.map((a) => (a * (l ** 2 - a ** 2)) / l)),
    })),
  );
  return spans.map(({ l, points }, i) => {
    const [left, right] = [moments[i]!, moments[i + 1]!];
    const under = points.map((x) => {
      const alone = sumOf(points.map((a) => (Math.min(a, x) * (l - Math.max(a, x))) / l));
      return alone + left + ((right - left) * x) / l;
    });
    return Math.max(...[left, right, ...under].map(Math.abs));
  });
}

/** What the load of a span turns at its left and at its right end, as the equations of three moments have it. */
interface EndTurns {
  left: number;
  right: number;
}

/** Moments over all supports; those over the ends are 0. */
function supportMoments(spans: readonly number[], loads: readonly EndTurns[]): number[] {
  const moments = spans.map(() => 0);
  moments.push(0);
  // Forward: moment i = load[i] − next[i] · moment i + 1.
  const next = [0];
  const load = [0];
  for (let i = 1; i < spans.length; i++) {
    const [left, right] = [spans[i - 1]!, spans[i]!];
    const pivot = 2 * (left + right) - left * next[i - 1]!;
    next.push(right / pivot);
    load.push((-loads[i - 1]!.right - loads[i]!.left - left * load[i - 1]!) / pivot);
  }
  for (let i = spans.length - 1; i > 0; i--) moments[i] = load[i]! - next[i]! * moments[i + 1]!;
  return moments;
}
