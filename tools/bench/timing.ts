/** One line of the table that `npm run bench` prints. */
export interface BenchRow {
  what: string;
  ms: number;
}

/** Milliseconds of one call: the median of several runs, each long enough for the clock. */
export function timeOf(run: () => unknown): number {
  // Code that runs often gets compiled on the way: short calls are measured after that.
  const warm = performance.now() + 50;
  for (let i = 0; i < 3 || performance.now() < warm; i++) run();
  const start = performance.now();
  run();
  const once = Math.max(performance.now() - start, 1e-4);
  const calls = Math.max(1, Math.min(20_000, Math.round(15 / once)));
  const samples = Array.from({ length: 9 }, () => {
    const begin = performance.now();
    for (let i = 0; i < calls; i++) run();
    return (performance.now() - begin) / calls;
  });
  return samples.sort((a, b) => a - b)[4]!;
}
