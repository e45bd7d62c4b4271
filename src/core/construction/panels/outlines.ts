// The rooms with their panels, as they stand on the plan.
import { placeChambers } from '../../plan/places.ts';
import type { PlanRect } from '../../plan/rects.ts';
import type { AnyChamber, PlanPoint, WallId } from '../../records.ts';
import { surfaceOf, WALLS } from '../../room/surfaces.ts';
import { panelMm } from './surfacePanels.ts';

/** A room with its panels, in metres from the first room's corner. */
export interface ChamberOutline {
  c: AnyChamber;
  name: string;
  x: number;
  y: number;
  /** Size along x and y. */
  l: number;
  w: number;
  /** Height to the top of the ceiling panels. */
  h: number;
  /** Corner of the space between its panels, nearest to x and y. */
  corner: PlanPoint;
}

/** The outlines of these rooms, with their place among all of them. A wall that two of them share counts half. */
export function chamberOutlines(
  subset: readonly AnyChamber[],
  all: readonly AnyChamber[] = subset,
): ChamberOutline[] {
  const byId = new Map(subset.map((chamber) => [chamber.id, chamber]));
  const rects = subset.length > 0 ? placeChambers(all, all[0]!.id) : [];
  return rects.flatMap(({ id, x, y, length, width, height }) => {
    const c = byId.get(id);
    if (!c) return [];
    const thickness = (wall: WallId) => {
      const shared = byId.has(surfaceOf(c.input, wall)?.adjacentChamberId ?? '');
      return panelMm(c.input, wall) / (shared ? 2000 : 1000);
    };
    const [a, b, c2, d] = WALLS.map(thickness) as [number, number, number, number];
    return {
      c,
      name: c.name,
      x: x - a,
      y: y - b,
      l: length + a + c2,
      w: width + b + d,
      h: height + panelMm(c.input, 'ceiling') / 1000,
      corner: { x, y },
    };
  });
}

/** An outline as other things on the plan have theirs. */
export function outlineRect({ name, x, y, l, w }: ChamberOutline): PlanRect & { name: string } {
  return { name, x, y, length: l, width: w };
}
