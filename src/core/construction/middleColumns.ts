// The canopy's columns between its edges: in rows along the walls of a corridor, or at equal spans.
import { roundCm } from '../plan/rects.ts';
import type { BuildSettings } from '../records.ts';
import { fixed } from '../text/numbers.ts';
import type { CanopyLayout } from './trusses.ts';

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

/** What is wrong with the spans, and with columns that have no wall to stand at. */
export function spanWarnings(
  layout: CanopyLayout,
  settings: BuildSettings,
  rows: number[] | undefined,
  spans: number,
): string[] {
  const { colRoom, maxSpanM } = settings;
  const B = layout.Braw;
  const warnings: string[] = [];
  if (rows) {
    const widest = Math.max(...betweenRows(rows, B));
    if (widest > maxSpanM + 1e-9) {
      warnings.push(`Пролёт между колоннами ${fixed(widest, 1)} м больше ${maxSpanM} м.`);
    }
  } else if (colRoom) {
    warnings.push(
      'Помещение для средних колонн не под навесом или идёт поперёк конька — колонны равными пролётами.',
    );
  }
  const middle = rows ?? Array.from({ length: spans - 1 }, (_, i) => ((i + 1) * B) / spans);
  const inRooms = columnsInRooms(layout, middle, settings);
  if (inRooms.length > 0) {
    warnings.push(
      `Средние колонны навеса стоят внутри помещений: ${inRooms.join(', ')} Поставьте средние колонны по стенам прохода (коридора) или разделите помещения по оси колонн.`,
    );
  } else if (spans > 1) {
    warnings.push(`Ширина ${fixed(B, 1)} м больше пролёта ${maxSpanM} м: ${spans - 1} средн. ряд колонн.`);
  }
  return warnings;
}

/** "«Камера 1» — 3 шт.", in the order in which one meets them walking along the rows. */
function columnsInRooms(
  { out, alongX, x0, y0, Braw: B, trussAt }: CanopyLayout,
  middle: readonly number[],
  { colRoom, offsetM }: BuildSettings,
): string[] {
  const rowAt = middle.map((at) => (alongX ? y0 - offsetM + at : x0 - offsetM + B - at));
  const inside = (places: readonly number[], from: number, length: number) =>
    places.flatMap((at, i) => (at - from > WALL_M && from + length - at > WALL_M ? [i] : []));
  return out
    .filter(({ c }) => c.id !== colRoom)
    .map(({ name, x, y, l, w }) => ({
      name,
      rows: alongX ? inside(rowAt, y, w) : inside(rowAt, x, l),
      trusses: alongX ? inside(trussAt, x, l) : inside(trussAt, y, w),
    }))
    .filter(({ rows, trusses }) => rows.length * trusses.length > 0)
    .sort((a, b) => a.rows[0]! - b.rows[0]! || a.trusses[0]! - b.trusses[0]!)
    .map(({ name, rows, trusses }) => `«${name}» — ${rows.length * trusses.length} шт.`);
}

/** A column this near the edge of a room stands in its wall. */
const WALL_M = 0.05 + 1e-9;
