// The columns under the trusses of the canopy, and their footings.
import type { BuildSettings } from '../../records.ts';
import { designFooting, type Footing } from '../ground/footings.ts';
import type { GroundLevels } from '../ground/groundLevels.ts';
import { type Column, cladColumnMoment, pickColumn } from '../steel/members.ts';
import { LOAD_FACTORS } from '../steel/sections.ts';
import type { CanopyRoof } from './canopyRoof.ts';

/** The columns, all of one section, with the forces at the foot of the most loaded one, kN and kN·m. */
export interface CanopyColumns {
  column: Column;
  axial: number;
  moment: number;
  count: number;
  /** Number of columns at both ends of the trusses. */
  atEdges: number;
  /** Area of the roof that a column carries there and between, m². The overhang rests on the edge columns. */
  edgeArea: number;
  middleArea: number;
  /** The same of the snow that lifts a column: one beyond a short span, where the truss goes on over a long one. */
  edgeLifted: number;
  middleLifted: number;
}

/** What stands on the columns: the measures of `CanopyDesign` before they are rounded. */
interface CanopyFrame {
  roof: CanopyRoof;
  bays: number;
  step: number;
  spans: number;
  span: number;
  rows: readonly number[] | undefined;
  H: number;
}

/** Chooses the columns. `windKPa`: wind on the walls or on the edge of the roof. */
export function sizeColumns(frame: CanopyFrame, windKPa: number, settings: BuildSettings): CanopyColumns {
  const { roof, bays, step, spans, span, rows, H } = frame;
  const { reactions, hMax } = roof.truss;
  const columnRows = rows ? rows.length + 2 : spans + 1;
  const edgeSpan = rows ? Math.max(reactions[0]!, reactions.at(-1)!) : span / 2;
  const edgeArea = step * (edgeSpan + settings.overhangM);
  const middleArea = step * (rows ? Math.max(...reactions.slice(1, -1)) : span);
  const axial = roof.design * (columnRows > 2 ? Math.max(middleArea, edgeArea) : edgeArea);
  const moment = columnMoment(windKPa * LOAD_FACTORS.wind * step, H, hMax, columnRows, settings);
  const column = pickColumn(H, axial, moment);
  const count = columnRows * (bays + 1);
  const lifted = (spans: readonly number[], by = 0) => step * Math.max(0, -Math.min(...spans) - by);
  return {
    column,
    axial,
    moment,
    count,
    atEdges: 2 * (bays + 1),
    edgeArea,
    middleArea,
    edgeLifted: lifted([reactions[0]!, reactions.at(-1)!], settings.overhangM),
    middleLifted: lifted([0, ...reactions.slice(1, -1)]),
  };
}

/** The footings under them: one size at the edges, one in the middle. */
export function canopyFootings(
  columns: CanopyColumns,
  roof: CanopyRoof,
  windKPa: number,
  settings: BuildSettings,
  ground: GroundLevels,
): Footing[] {
  const { moment, count, atEdges } = columns;
  const { section, embed } = columns.column;
  const lift = settings.cladWalls ? 0 : windKPa;
  const footing = (mark: string, qty: number, area: number, liftedArea: number) => {
    const forces = {
      axial: roof.design * area,
      leastAxial: (roof.permanent - lift) * area,
      moment,
      uplift: Math.max(0, (lift * LOAD_FACTORS.wind - 0.9 * roof.permanent) * area, roof.design * liftedArea),
    };
    return designFooting(mark, qty, forces, section, embed, settings, ground.depth);
  };
  const atEdge = footing('Ф1', atEdges, columns.edgeArea, columns.edgeLifted);
  if (count === atEdges) return [atEdge];
  return [atEdge, footing('Ф2', count - atEdges, columns.middleArea, columns.middleLifted)];
}

/**
 * Moment at the foot of a column, kN·m. `wind`: kN on a metre of height of one frame. Estimates, as in
 * `cladColumnMoment`: under an open canopy the wind meets the trusses only, at half the height that they rise.
 */
function columnMoment(
  wind: number,
  H: number,
  trussM: number,
  columnRows: number,
  { cladWalls, trussEndM }: BuildSettings,
): number {
  if (cladWalls) return cladColumnMoment(wind, H, trussEndM, columnRows);
  const force = wind * 1.3 * (trussEndM + 0.3 + (trussM - trussEndM) / 2);
  return (force / columnRows) * H;
}
