// Values between the rows of a table.

/**
 * The value at `x` on the straight lines through the points (xs[i], ys[i]), `xs` rising. Beyond the ends
 * the first and the last line go on.
 */
export function interp(xs: readonly number[], ys: readonly number[], x: number): number {
  if (xs.length === 0 || xs.length !== ys.length) throw new Error('interp: пустые или несогласованные узлы');
  if (xs.length === 1) return ys[0]!;
  let i = 0;
  while (i < xs.length - 2 && x > xs[i + 1]!) i += 1;
  return ys[i]! + ((ys[i + 1]! - ys[i]!) * (x - xs[i]!)) / (xs[i + 1]! - xs[i]!);
}
