// The existing building of a reconstruction: its record, its grid of axes and columns, its walls. The hall is
// the plan's rectangle from (0, 0) to (length, width); the walls stand outside it.
import { wallBaseByName } from '../data/wallBases.ts';
import { copyRecord, isNumber, isRecord } from '../plainRecords.ts';
import type { AnyChamber, BuildingPart, Layer, PlacedRoom, PlanPoint, SiteBuilding } from '../records.ts';
import { decimalText } from '../text/numbers.ts';
import type { ModelBox } from './modelElement.ts';
import { type PlanRect, pointInRoom, rightOf, roundCm, topOf } from './rects.ts';

export const DEFAULT_SITE_BUILDING: Readonly<SiteBuilding> = {
  length: 48,
  width: 24,
  height: 6,
  wall: { material: 'Сэндвич-панель здания ПИР', thicknessMm: 150 },
  roof: { material: 'Сэндвич-панель здания ПИР', thicknessMm: 150 },
  floor: { material: 'Железобетон', thicknessMm: 200 },
  stepX: 6,
  stepY: 12,
  columnMm: 400,
  tHall: 25,
  rhHall: 60,
};

/** The building of a project file, whatever is missing or wrong in it replaced by the defaults. */
export function normalizeBuilding(stored: unknown): SiteBuilding {
  const building: SiteBuilding = copyRecord(DEFAULT_SITE_BUILDING);
  if (!isRecord(stored)) return building;
  for (const [key, most] of NUMBERS) {
    const value = stored[key];
    if (isNumber(value) && Math.abs(value) <= most) building[key] = value;
  }
  for (const key of ['wall', 'roof', 'floor'] as const) {
    const part = stored[key];
    if (!isRecord(part)) continue;
    if (typeof part.material === 'string') building[key].material = part.material;
    if (isNumber(part.thicknessMm)) building[key].thicknessMm = part.thicknessMm;
  }
  // Older files hold a list of equal steps.
  for (const [key, older] of [
    ['stepX', 'stepsX'],
    ['stepY', 'stepsY'],
  ] as const) {
    const steps = stored[older];
    const step: unknown = Array.isArray(steps) ? steps[0] : undefined;
    if (!isNumber(stored[key]) && isNumber(step) && step > 0) building[key] = step;
  }
  return withColumns(building);
}

/**
 * Least distance between columns, m. A smaller one counts as no columns: a half-typed number must not fill the hall
 * with them.
 */
const MIN_COLUMN_STEP_M = 1;

export function withColumns(building: SiteBuilding): SiteBuilding {
  const stepOf = (step: number) => (step < MIN_COLUMN_STEP_M ? 0 : step);
  return { ...building, stepX: stepOf(building.stepX), stepY: stepOf(building.stepY) };
}

/**
 * The numbers of a building with their limits. Beyond its limit a number has zeros too many, and the hall more columns
 * than anybody can draw.
 */
const NUMBERS = [
  ['length', 1000],
  ['width', 1000],
  ['height', 1000],
  ['stepX', 1000],
  ['stepY', 1000],
  ['columnMm', 5000],
  ['tHall', 100],
  ['rhHall', 100],
] as const;

/** A wall of the building as a layer that heat passes through. */
export function buildingLayer({ material, thicknessMm }: BuildingPart): Layer {
  return { material, lambda: wallBaseByName.get(material)?.lambda ?? CONCRETE_LAMBDA, thicknessMm };
}

const CONCRETE_LAMBDA = 2.04;

/** Distances between axes; what the last full step leaves joins it or, from half a step on, stands alone. */
export function gridSpans(total: number, step: number): number[] {
  if (!(total > 0)) return [];
  if (!(step > 0) || step >= total - SAME_SPAN) return [roundCm(total)];
  const spans = Array.from({ length: Math.floor(total / step + 1e-6) }, () => step);
  const rest = roundCm(total - spans.length * step);
  if (rest > SAME_SPAN) {
    if (rest < step / 2) spans.push(roundCm(spans.pop()! + rest));
    else spans.push(rest);
  }
  return spans;
}

/** The spans as a text: "6 × 2 + 8". */
export function spansText(spans: readonly number[]): string {
  const runs: { span: number; count: number }[] = [];
  for (const span of spans) {
    const run = runs.at(-1);
    if (run && Math.abs(run.span - span) < SAME_SPAN) run.count += 1;
    else runs.push({ span, count: 1 });
  }
  return runs
    .map(({ span, count }) => decimalText(roundCm(span)) + (count > 1 ? ` × ${count}` : ''))
    .join(' + ');
}

const SAME_SPAN = 0.005;

/** Letters that drawings use for axes; past the last one it gets a number. */
export function axisLabel(index: number): string {
  return AXIS_LETTERS[index] ?? `Я${index - AXIS_LETTERS.length + 1}`;
}

const AXIS_LETTERS = 'АБВГДЕЖИКЛМНПРСТУФШЭЮЯ';

export interface Axis {
  at: number;
  label: string;
}

/** Numbered axes along the length, lettered ones along the width. */
export function buildingAxes(building: SiteBuilding): { xs: Axis[]; ys: Axis[] } {
  const axes = (total: number, step: number, labelOf: (index: number) => string): Axis[] => {
    let at = 0;
    const ends = gridSpans(total, step).map((span) => {
      at = roundCm(at + span);
      return at;
    });
    return [0, ...ends].map((place, i) => ({ at: place, label: labelOf(i) }));
  };
  return {
    xs: axes(building.length, building.stepX, (i) => String(i + 1)),
    ys: axes(building.width, building.stepY, axisLabel),
  };
}

export function buildingWallM(building: SiteBuilding): number {
  return Math.max(0.05, building.wall.thicknessMm / 1000);
}

/** The four walls: below, above, left and right of the hall. */
export function buildingWallRects(building: SiteBuilding): PlanRect[] {
  return wallRects(building, buildingWallM(building));
}

function wallRects({ length, width }: SiteBuilding, thickness: number): PlanRect[] {
  const level = { x: -thickness, length: length + 2 * thickness, width: thickness };
  const upright = { y: 0, length: thickness, width };
  return [
    { ...level, y: -thickness },
    { ...level, y: width },
    { ...upright, x: -thickness },
    { ...upright, x: length },
  ];
}

/** The columns that stand free in the hall. */
export function buildingColumns(building: SiteBuilding): PlanPoint[] {
  const { xs, ys } = buildingAxes(building);
  const inner = (axes: Axis[], end: number) => axes.filter(({ at }) => at > 0.01 && at < end - 0.01);
  return inner(xs, building.length).flatMap((x) =>
    inner(ys, building.width).map((y) => ({ x: x.at, y: y.at })),
  );
}

/** The same columns with their section. */
export function columnRects(building: SiteBuilding): PlanRect[] {
  const side = building.columnMm / 1000;
  return buildingColumns(building).map(({ x, y }) => ({
    x: x - side / 2,
    y: y - side / 2,
    length: side,
    width: side,
  }));
}

/** The columns that a room would have inside. */
export function columnsInside(room: PlanRect, building: SiteBuilding): PlanPoint[] {
  return buildingColumns(building).filter((column) => pointInRoom(column, room, 0.1));
}

/** The building that the rooms stand in, and what turns plan coordinates into those from the first room's corner. */
export function buildingOf(
  rooms: readonly PlacedRoom[],
  rootId: string,
): { b: SiteBuilding; ox: number; oy: number } | undefined {
  const root = rooms.find((room) => room.id === rootId);
  const b = rooms.find(({ building }) => building)?.building;
  if (!root || !b) return undefined;
  return { b, ox: 0 - (root.at?.x ?? 0), oy: 0 - (root.at?.y ?? 0) };
}

/** The walls and the free columns of the building around the rooms, from the first room's corner. */
export function buildingBoxes(rooms: readonly AnyChamber[]): ModelBox[] {
  const found = buildingOf(rooms, rooms[0]?.id ?? '');
  if (!found) return [];
  const { b, ox, oy } = found;
  const box = (r: PlanRect, title: string, info: string): ModelBox => ({
    kind: 'box',
    layer: 'chambers',
    min: [ox + r.x, oy + r.y, 0],
    max: [ox + rightOf(r), oy + topOf(r), b.height],
    title,
    info,
    tone: 'existing',
  });
  const { xs, ys } = buildingAxes(b);
  const size = `здание ${decimalText(b.length)} × ${decimalText(b.width)} м, до низа ферм ${decimalText(b.height)} м`;
  const wallInfo = `${b.wall.material} ${decimalText(b.wall.thicknessMm)} мм · ${size}`;
  const wallAxes = [ys[0], ys.at(-1), xs[0], xs.at(-1)];
  const walls = wallRects(b, b.wall.thicknessMm / 1000).map((r, i) =>
    box(r, `Стена здания по оси ${wallAxes[i]!.label}`, wallInfo),
  );
  const columns = columnRects(b).map((r) =>
    box(r, 'Колонна здания', `${decimalText(b.columnMm)} × ${decimalText(b.columnMm)} мм`),
  );
  return [...walls, ...columns];
}
