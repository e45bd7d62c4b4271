// What is wrong with where the columns of the canopy stand.
import { buildingOf } from '../../plan/building.ts';
import { HALL } from '../../plan/throughBuilding.ts';
import type { AnyChamber, BuildSettings } from '../../records.ts';
import { roofGeom } from '../../room/roof.ts';
import { decimalText, fixed } from '../../text/numbers.ts';
import { canopyAxisLetter } from '../frames/frameGeometry.ts';
import { type Footing, footingOfRow, sharedFootingWarning } from '../ground/footings.ts';
import { doorwaysIn, isWithin } from '../steel/bays.ts';
import { blockedWays } from '../steel/doorways.ts';
import type { FootingSpot } from '../steel/oldBuildings.ts';
import { betweenRows, columnPlaces } from './middleColumns.ts';
import { type CanopyLayout, type ChamberOutline, chamberOutlines } from './trussLayout.ts';

/** Spans that are too wide, and columns that stand in rooms or in the old building. `chambers`: all of the project. */
export function columnWarnings(
  layout: CanopyLayout,
  chambers: readonly AnyChamber[],
  settings: BuildSettings,
): string[] {
  const { colRoom, maxSpanM } = settings;
  const { rows, spans, Braw: B } = layout;
  const warnings: string[] = [];
  if (rows) {
    const widest = Math.max(...betweenRows(rows, B));
    if (widest > maxSpanM + 1e-9) {
      warnings.push(`Пролёт между колоннами ${fixed(widest, 1)} м больше ${decimalText(maxSpanM)} м.`);
    }
  } else if (colRoom) {
    warnings.push(
      'Помещение для средних колонн не под навесом или идёт поперёк конька — колонны равными пролётами.',
    );
  }
  const middle = columnPlaces(rows, spans, B).slice(1, -1);
  const obstacles = obstaclesOf(layout, chambers);
  const inRooms = columnsInRooms(obstacles, layout, middle, settings);
  if (inRooms.length > 0) {
    warnings.push(
      `Средние колонны навеса стоят внутри помещений: ${inRooms.join(', ')} Поставьте средние колонны по стенам прохода (коридора) или разделите помещения по оси колонн.`,
    );
  } else if (spans > 1) {
    warnings.push(
      `Ширина ${fixed(B, 1)} м больше пролёта ${decimalText(maxSpanM)} м: ${spans - 1} средн. ряд колонн.`,
    );
  }
  const edgeInRooms = columnsInRooms(obstacles, layout, [0, B], settings);
  if (edgeInRooms.length > 0) {
    warnings.push(
      `Крайние колонны навеса стоят внутри помещений: ${edgeInRooms.join(', ')} Уменьшите расстояние от камер до оси колонн или отодвиньте камеры навеса от этих помещений.`,
    );
  }
  return warnings;
}

/**
 * Neighbours whose footings would lie over each other. `rows`: places across the width; `step`: distance between
 * neighbours in a row.
 */
export function footingWarnings(
  rows: readonly number[],
  step: number,
  foundations: readonly Pick<Footing, 'B'>[],
): string[] {
  const sizes = rows.map((_, i) => footingOfRow(foundations, i, rows.length).B);
  const isOver = rows.some(
    (at, i) => step < sizes[i]! || (i > 0 && at - rows[i - 1]! < (sizes[i - 1]! + sizes[i]!) / 2),
  );
  return isOver ? [sharedFootingWarning('соседних колонн')] : [];
}

/** Rooms beside those of the canopy that reach up into its trusses. `H`: height of the trusses' underside. */
export function trussWarnings(
  { out, alongX, trussAt, rowAt }: CanopyLayout,
  chambers: readonly AnyChamber[],
  H: number,
): string[] {
  const under = new Set(out.map(({ c }) => c));
  const others = chambers.filter((one) => !under.has(one) && !one.input.inside && !('inBuilding' in one));
  const [xs, ys] = alongX ? [trussAt, rowAt] : [rowAt, trussAt];
  const isOver = (places: readonly number[], from: number, length: number) =>
    Math.min(Math.max(...places), from + length) - Math.max(Math.min(...places), from) > WALL_M;
  const high = chamberOutlines(others, chambers).filter(({ c, x, y, l, w }) => {
    const top = roofGeom(c.input.room, c.input.roof).maxH;
    return top > H && isOver(xs, x, l) && isOver(ys, y, w);
  });
  if (high.length === 0) return [];
  return [
    `Фермы навеса проходят через помещения выше него: ${high.map(({ name }) => `«${name}»`).join(', ')}. Отодвиньте их от камер навеса, поднимите навес или выберите им плоскую кровлю.`,
  ];
}

/** The canopy's columns on the plan. */
export function footingSpots(
  { alongX, rowAt, trussAt }: CanopyLayout,
  foundations: readonly Footing[],
): FootingSpot[] {
  return rowAt.flatMap((row, i) =>
    trussAt.map((truss, k) => ({
      ...(alongX ? { x: truss, y: row } : { x: row, y: truss }),
      axis: `${k + 1}/${canopyAxisLetter(i)}`,
      B: footingOfRow(foundations, i, rowAt.length).B,
    })),
  );
}

/** Doors that no choice of bays keeps free. */
export function doorwayWarnings({ trussAt, doorways, crossed }: CanopyLayout): string[] {
  const places = trussAt.map((at) => at - trussAt[0]!);
  const columns = doorways.flatMap((row, i) =>
    row.flatMap((doorway) =>
      places.flatMap((at, truss) =>
        isWithin(at, doorway) ? [`«${doorway.name}» — ось ${truss + 1}/${canopyAxisLetter(i)}`] : [],
      ),
    ),
  );
  const crosses = crossed.flatMap((bay, i) =>
    doorwaysIn(places, bay, (i === 0 ? doorways[0] : doorways.at(-1))!).map(({ name }) => `«${name}»`),
  );
  return [
    ...blockedWays('навеса', columns),
    ...(crosses.length > 0
      ? [
          `Вертикальные связи навеса перекрывают двери: ${[...new Set(crosses)].join(', ')}. Замените кресты портальными связями.`,
        ]
      : []),
  ];
}

/** What a column must not stand in, from the first room's corner. */
type Obstacle = Pick<ChamberOutline, 'name' | 'x' | 'y' | 'l' | 'w'> & { id?: string };

/** The rooms with their panels, and the hall of the existing building with all that stands in it. */
function obstaclesOf({ out }: CanopyLayout, chambers: readonly AnyChamber[]): Obstacle[] {
  const under = new Set(out.map(({ c }) => c));
  const others = chambers.filter((one) => !under.has(one) && !one.input.inside && !('inBuilding' in one));
  const hall = buildingOf(chambers, chambers[0]?.id ?? '');
  return [
    ...[...out, ...chamberOutlines(others, chambers)].map((outline) => ({ ...outline, id: outline.c.id })),
    ...(hall ? [{ name: HALL, x: hall.ox, y: hall.oy, l: hall.b.length, w: hall.b.width }] : []),
  ];
}

/**
 * The rooms with columns in them, "«Камера 1» — 3 шт.", in the order in which a walk along the rows meets them. `rows`:
 * places across the width.
 */
function columnsInRooms(
  obstacles: readonly Obstacle[],
  { alongX, x0, y0, Braw: B, trussAt }: CanopyLayout,
  rows: readonly number[],
  { colRoom, offsetM }: BuildSettings,
): string[] {
  const rowAt = rows.map((at) => (alongX ? y0 - offsetM + at : x0 - offsetM + B - at));
  const inside = (places: readonly number[], from: number, length: number) =>
    places.flatMap((at, i) => (at - from > WALL_M && from + length - at > WALL_M ? [i] : []));
  return obstacles
    .filter(({ id }) => id === undefined || id !== colRoom)
    .map(({ name, x, y, l, w }) => ({
      name,
      rows: alongX ? inside(rowAt, y, w) : inside(rowAt, x, l),
      trusses: alongX ? inside(trussAt, x, l) : inside(trussAt, y, w),
    }))
    .filter((one) => one.rows.length * one.trusses.length > 0)
    .sort((a, b) => a.rows[0]! - b.rows[0]! || a.trusses[0]! - b.trusses[0]!)
    .map((one) => `«${one.name}» — ${one.rows.length * one.trusses.length} шт.`);
}

/** A column this near the edge of a room stands in its wall. */
const WALL_M = 0.05 + 1e-9;
