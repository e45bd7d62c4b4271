// Things side by side that would touch stand in rows.

export interface Stretch {
  from: number;
  to: number;
  /** The first row it may stand in. */
  least?: number;
}

/** The row of each, the first where it has room beside those before it. */
export function rowsOf(stretches: readonly Stretch[]): number[] {
  const taken: number[] = []; // how far each row is full
  return stretches.map(({ from, to, least = 0 }) => {
    let row = least;
    while (from < (taken[row] ?? Number.NEGATIVE_INFINITY) - 1e-9) row += 1;
    taken[row] = to;
    return row;
  });
}
