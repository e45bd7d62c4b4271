// The columns under the steel frame of one room, and their footings.
import type { BuildSettings } from '../../records.ts';
import { designFooting, type Footing } from '../ground/footings.ts';
import type { GroundLevels } from '../ground/groundLevels.ts';
import { type Column, cladColumnMoment, pickColumn } from '../steel/members.ts';
import type { ColumnRow } from './frameGrid.ts';
import type { FrameRoof } from './frameRoof.ts';

/** The columns, all of one section, with the forces at the foot of the most loaded one, kN and kN·m. */
export interface FrameColumns {
  column: Column;
  axial: number;
  moment: number;
}

/**
 * Chooses the columns. `carried`: area of the roof on a column of the row, m². `wind`: kN on a metre of height of one
 * frame.
 */
export function sizeColumns(
  rows: readonly ColumnRow[],
  carried: (row: ColumnRow) => number,
  roof: FrameRoof,
  wind: number,
): FrameColumns {
  const H = Math.max(1, ...rows.map(({ colH }) => colH));
  const moment = cladColumnMoment(wind, H, 0, Math.max(1, rows.length));
  const axial = roof.design * Math.max(0, ...rows.map(carried));
  return { column: pickColumn(H, axial, moment), axial, moment };
}

/** Footings of the rows at the walls and of those between them. */
export function frameFootings(
  rows: readonly ColumnRow[],
  carried: (row: ColumnRow) => number,
  roof: FrameRoof,
  { column: { section, embed }, moment }: FrameColumns,
  frames: number,
  settings: BuildSettings,
  ground: GroundLevels,
): Footing[] {
  const footings = (mark: string, under: readonly ColumnRow[]) => {
    const count = under.length * frames;
    if (count === 0) return [];
    const areas = under.map(carried);
    const axial = roof.design * Math.max(...areas);
    const forces = { axial, leastAxial: roof.permanent * Math.min(...areas), moment, uplift: 0 };
    return [designFooting(mark, count, forces, section, embed, settings, ground.depth)];
  };
  const outer = rows.filter(({ wall }) => wall);
  const inner = rows.filter(({ wall }) => !wall);
  return [...footings('ФК1', outer), ...footings('ФК2', inner)];
}
