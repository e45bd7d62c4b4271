// Things side by side that would touch stand in rows.

/** The row of each, 0 where it has room beside those before it. */
export function rowsOf(stretches: readonly { from: number; to: number }[]): number[] {
  const taken: number[] = []; // how far each row is full
  return stretches.map(({ from, to }) => {
    const free = taken.findIndex((end) => from >= end - 1e-9);
    const row = free === -1 ? taken.length : free;
    taken[row] = to;
    return row;
  });
}
