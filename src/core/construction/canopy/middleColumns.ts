// Where the canopy's columns stand across its width: at its edges, and between them along the walls of a corridor or at
// equal spans.
import { roundCm } from '../../plan/rects.ts';
import type { BuildSettings } from '../../records.ts';
import { leastPanelM } from '../steel/trusses.ts';

/** What is known of a canopy before its columns: its rooms, and how it lies over them (`CanopyLayout`). */
export interface CanopyExtent {
  out: readonly { c: { id: string }; x: number; y: number; l: number; w: number }[];
  alongX: boolean;
  x0: number;
  y0: number;
  Braw: number;
}

/** Places of the middle columns across the width: two rows along the walls of the corridor, one in a narrow one. */
export function middleRows(
  { out, alongX, x0, y0, Braw: B }: CanopyExtent,
  settings: BuildSettings,
): number[] | undefined {
  const { colRoom, offsetM } = settings;
  const corridor = out.find(({ c }) => c.id === colRoom);
  if (!corridor) return undefined;
  const { x, y, l, w } = corridor;
  const [across, along] = alongX ? [w, l] : [l, w];
  if (across > along + 1e-9) return undefined;
  const start = alongX ? y - y0 + offsetM : B - (x - x0 + offsetM + l);
  const least = leastPanelM(settings);
  const hasTwo = across >= Math.max(1.1, 2 * IN_CORRIDOR_M + least) - 1e-9;
  const places = hasTwo ? [start + IN_CORRIDOR_M, start + across - IN_CORRIDOR_M] : [start + across / 2];
  const fromEdge = Math.max(FROM_EDGE_M, least) - 1e-9;
  const rows = places.filter((at) => at > fromEdge && at < B - fromEdge).map(roundCm);
  return rows.length > 0 ? rows : undefined;
}

/** Distance from the outline of the corridor to the axis of a row. */
const IN_CORRIDOR_M = 0.3;
/**
 * Least distance from a row to the edge columns. Nearer, as at the outer wall of a corridor at the edge, both would need
 * one footing, and the long span beside them would lift the row.
 */
const FROM_EDGE_M = 2;

/** Places of all columns across the width, from edge to edge. `rows`: those along a corridor. */
export function columnPlaces(rows: readonly number[] | undefined, spans: number, B: number): number[] {
  return rows ? [0, ...rows, B] : Array.from({ length: spans + 1 }, (_, i) => (B * i) / spans);
}

/** Spans of a truss between the edge columns and the rows. */
export function betweenRows(rows: readonly number[], B: number): number[] {
  return [...rows, B].map((at, i) => at - (rows[i - 1] ?? 0));
}
