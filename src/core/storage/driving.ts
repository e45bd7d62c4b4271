// Where a forklift can drive on a floor with goods and walls on it.
import type { StorageAisle } from './storageLayout.ts';

/** Width that a forklift needs to pass, m. */
const FORKLIFT_M = 1;
/** What fits to the centimetre is passed. */
const PLAY = 0.01;

export interface Drive {
  /** The part of the floor that can be driven to from this point, as a number; 0 where nobody can stand. */
  partAt(x: number, y: number): number;
  /** Half the width of what drives. */
  half: number;
}

/**
 * Parts of the floor that are connected for a forklift, or for the hand truck that fits into narrower aisles. Its middle
 * keeps half its width from everything, so the floor falls into a few cells between lines at that distance.
 */
export function driveAround(
  floor: { length: number; width: number },
  obstacles: readonly StorageAisle[],
  aisleM: number,
): Drive {
  const half = Math.min(FORKLIFT_M, aisleM) / 2 - PLAY;
  const xs = linesOf(
    floor.length,
    half,
    obstacles.flatMap(({ x, l }) => [x - half, x + l + half]),
  );
  const ys = linesOf(
    floor.width,
    half,
    obstacles.flatMap(({ y, w }) => [y - half, y + w + half]),
  );
  const [nx, ny] = [xs.length - 1, ys.length - 1];
  const parts = new Int32Array(Math.max(0, nx * ny)).fill(FREE);
  for (const { x, y, l, w } of obstacles) {
    const [i1, j1] = [xs.indexOf(within(xs, x + l + half)), ys.indexOf(within(ys, y + w + half))];
    for (let i = xs.indexOf(within(xs, x - half)); i < i1; i++) {
      for (let j = ys.indexOf(within(ys, y - half)); j < j1; j++) parts[i * ny + j] = 0;
    }
  }
  let part = 0;
  for (let start = 0; start < parts.length; start++) {
    if (parts[start] !== FREE) continue;
    part++;
    const next = [start];
    parts[start] = part;
    for (let cell = next.pop(); cell !== undefined; cell = next.pop()) {
      const j = cell % ny;
      const beside = [cell - ny, cell + ny, j > 0 ? cell - 1 : -1, j < ny - 1 ? cell + 1 : -1];
      for (const one of beside) {
        if (parts[one] !== FREE) continue;
        parts[one] = part;
        next.push(one);
      }
    }
  }
  return {
    half,
    partAt: (x, y) => {
      const [i, j] = [cellAt(xs, x), cellAt(ys, y)];
      return i < 0 || j < 0 ? 0 : parts[i * ny + j]!;
    },
  };
}

const FREE = -1;

/** Lines across the floor in ascending order, from wall to wall. */
function linesOf(size: number, half: number, at: readonly number[]): number[] {
  const [from, to] = [half, size - half];
  if (to <= from) return [from];
  return [...new Set([from, ...at.filter((one) => one > from && one < to), to])].sort((a, b) => a - b);
}

function within(lines: readonly number[], at: number): number {
  return Math.min(Math.max(at, lines[0]!), lines.at(-1)!);
}

/** The cell between two lines; a point beside a wall belongs to the one next to it. */
function cellAt(lines: readonly number[], at: number): number {
  return Math.min(
    Math.max(
      0,
      lines.findLastIndex((line) => line <= at),
    ),
    lines.length - 2,
  );
}
