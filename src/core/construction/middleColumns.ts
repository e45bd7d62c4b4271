// The canopy's columns between its edges: in rows along the walls of a corridor, or at equal spans.
import { roundCm } from '../plan/rects.ts';
import type { BuildSettings } from '../records.ts';
import type { CanopyLayout } from './trussLayout.ts';

/** Two rows of columns along the walls of the corridor, one in a narrow one. Places across the width. */
export function middleRows(
  { out, alongX, x0, y0, Braw: B }: CanopyLayout,
  { colRoom, offsetM }: BuildSettings,
): number[] | undefined {
  const corridor = out.find(({ c }) => c.id === colRoom);
  if (!corridor) return undefined;
  const { x, y, l, w } = corridor;
  const [across, along] = alongX ? [w, l] : [l, w];
  if (across > along + 1e-9) return undefined;
  const start = alongX ? y - y0 + offsetM : B - (x - x0 + offsetM + l);
  const places = across >= 1.1 - 1e-9 ? [start + 0.3, start + across - 0.3] : [start + across / 2];
  const rows = places.filter((at) => at > 1 + 1e-9 && at < B - 1 - 1e-9).map(roundCm);
  return rows.length > 0 ? rows : undefined;
}

/** Spans of a truss between the edge columns and the rows. */
export function betweenRows(rows: readonly number[], B: number): number[] {
  return [...rows, B].map((at, i) => at - (rows[i - 1] ?? 0));
}
