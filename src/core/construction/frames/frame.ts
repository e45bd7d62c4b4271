// The steel frames under pitched roofs of sandwich panels: purlins, rafters, columns, and brackets where a wall of
// an existing building carries them. A first sizing for the proposal; every doubt about it becomes a remark.
import { memoByRef } from '../../memo.ts';
import { roundCm } from '../../plan/rects.ts';
import type { BuildSettings, ChamberInput, WorkingChamber } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import { DEFAULT_ROOF_EAVE_M, type RoofGeometry, roofGeom } from '../../room/roof.ts';
import { fixed, num, numFixed, roundTo, sumOf } from '../../text/numbers.ts';
import { DEFAULT_BUILD, usableBuild } from '../buildSettings.ts';
import { type Footing, footingRemarks } from '../ground/footings.ts';
import { type GroundLevels, projectGroundLevels } from '../ground/groundLevels.ts';
import { type SiteLoads, snowLoad, windLoad } from '../siteLoads.ts';
import { stepText } from '../steel/bays.ts';
import { columnLength, columnRemarks, FITTINGS, girtRemarks } from '../steel/members.ts';
import { LOAD_FACTORS, type SectionBrief, sectionBrief } from '../steel/sections.ts';
import {
  bracingRow,
  type LoadRow,
  loadRow,
  type MemberRow,
  massOf,
  memberRow,
} from '../steel/steelTables.ts';
import { type FrameColumns, frameFootings, sizeColumns } from './frameColumns.ts';
import { type ColumnRow, columnRows, type FrameGrid, type FrameLine, frameGrid } from './frameGrid.ts';
import {
  type FrameRoof,
  frameRoof,
  frameRoofRemarks,
  RAFTER_FITTINGS,
  type Rafter,
  type RoofPanel,
} from './frameRoof.ts';

/** The frame of one room. Lengths in m, on the plan between the room's walls; heights from the finished floor. */
export interface FrameDesign {
  chamberId: string;
  name: string;
  geo: Pick<RoofGeometry, 'kind' | 'L' | 'W' | 'low' | 'high' | 'run' | 'pct' | 'deg' | 'cos'> & {
    axis: 'x' | 'y';
  };
  /** The frames, one after the other along the ridge. */
  frames: FrameLine[];
  /** The longest bay. */
  step: number;
  bays: number;
  /** The rows of columns, one after the other across the ridge. */
  rows: ColumnRow[];
  spans: number;
  span: number;
  purlinAt: number[];
  /** Distance between the purlins along the slope. */
  purlinStep: number;
  rafter: Rafter;
  purlin: SectionBrief;
  column: SectionBrief & { embed: number };
  columns: number;
  /** Brackets on walls of the building, under rafters and under purlins. */
  supports: { rafter: number; purlin: number };
  panel: RoofPanel;
  /** Snow and wind that it is sized for. */
  site: SiteLoads;
  loads: LoadRow[];
  members: MemberRow[];
  steelKg: number;
  foundations: Footing[];
  ground: GroundLevels;
  remarks: Remark[];
}

/** Steel of one bracket, kg. */
const WALL_SUPPORT_KG = { rafter: 22, purlin: 7 };

/** The frame of one room. `ground`: that of the project; without it the room stands alone. */
export const designFrame = memoByRef(
  (
    chamber: WorkingChamber,
    build: BuildSettings = DEFAULT_BUILD,
    ground: GroundLevels = projectGroundLevels([chamber], build),
  ): FrameDesign => {
    const settings = usableBuild(build);
    const { id: chamberId, name, input } = chamber;
    const roof = roofGeom(input.room, input.roof);
    const grid = frameGrid(chamber, roof, settings);
    const { axis, frames, kept, bays, step, spans, span } = grid;
    const top = frameRoof(input, roof, grid, snowLoad(settings));
    const { panel, purlin, places, spacing, rafter } = top;

    const rows = columnRows(chamber, roof, grid, purlin.section.h / 1000 + rafter.depth);
    const standing = rows.filter(({ onWall }) => !onWall);
    const windM = roof.high + panel.thicknessMm / 1000;
    const wind = windLoad(settings, windM);
    const eave = input.roof?.eaveM ?? DEFAULT_ROOF_EAVE_M;
    const carried = (row: ColumnRow) =>
      step * ((row === rows[0] ? eave : span / 2) + (row === rows.at(-1) ? eave : span / 2));
    const columns = sizeColumns(standing, carried, top, wind.kPa * LOAD_FACTORS.wind * step);
    const foundations = frameFootings(standing, carried, top, columns, kept, settings, ground);
    const supports = {
      rafter: kept * (rows.length - standing.length),
      purlin: (frames.length - kept) * places.length,
    };

    const slopeStep = spacing / roof.cos;
    const members = [
      ...roofMembers(top, grid, roof.cos),
      ...columnMembers(columns, standing, kept, ground),
      ...supportMembers(supports),
    ];
    members.push(bracingRow(members, settings.bracingPct));

    const { kind, L, W, low, high, run, pct, deg, cos } = roof;
    const { column } = columns;
    return {
      chamberId,
      name,
      geo: { kind, L, W, low, high, axis, run, pct, deg, cos },
      frames,
      step: roundCm(step),
      bays,
      rows,
      spans,
      span: roundCm(span),
      purlinAt: places.map(roundCm),
      purlinStep: roundCm(slopeStep),
      rafter,
      purlin: sectionBrief(purlin.section),
      column: { ...sectionBrief(column.section), embed: roundCm(column.embed) },
      columns: kept * standing.length,
      supports,
      panel: {
        ...panel,
        kgM2: roundCm(panel.kgM2),
        qKgf: roundTo(panel.qKgf, 1),
        allowKgf: roundTo(panel.allowKgf, 1),
      },
      site: { snowKPa: top.snow, windKPa: wind.kPa },
      loads: loadTable(top, wind, windM, settings),
      members,
      steelKg: massOf(members),
      foundations,
      ground,
      remarks: [
        ...frameRoofRemarks(top, grid),
        ...columnRemarks(column),
        ...footingRemarks(foundations),
        ...siteRemarks(input, kept * standing.length, rows, supports),
      ],
    };
  },
);

/** The distance between frames as it is written, or the least and the greatest one: "4,1–5,9". */
export function frameStepText(
  { frames, step: rounded }: FrameDesign,
  write: (m: number) => string,
  step = rounded,
): string {
  return stepText(
    step,
    frames.map(({ at }) => at),
    write,
  );
}

// ---------------------------------------------------------------- tables

function loadTable(
  { panel, purlin, rafter, roofing, own, snow }: FrameRoof,
  { w0, k, kPa }: ReturnType<typeof windLoad>,
  windM: number,
  settings: BuildSettings,
): LoadRow[] {
  const panels = `${panel.filler} ${panel.thicknessMm} мм ≈ ${numFixed(panel.kgM2, 1)} кг/м²`;
  const rafters = `${rafter.section}, ${fixed(rafter.mass, 0)} кг на раму`;
  const site = `район ${settings.wind}, w0 = ${num(w0, 2)} кПа, тип местности ${settings.terrain}`;
  return [
    loadRow(
      'Кровельные панели и прогоны',
      roofing,
      LOAD_FACTORS.roofing,
      `${panels}, прогоны ${purlin.section.name}`,
    ),
    loadRow('Ригели (собственный вес)', own, LOAD_FACTORS.steel, rafters),
    loadRow('Снег', snow, LOAD_FACTORS.snow, `район ${settings.snow}, Sg = ${num(snow, 2)} кПа, μ = 1`),
    loadRow('Ветер', kPa, LOAD_FACTORS.wind, `${site}, k(${numFixed(windM, 1)} м) = ${num(k, 2)}`),
  ];
}

function roofMembers(
  { rafter, beam, purlin, places, spacing, design }: FrameRoof,
  { F, kept, step, spans, span }: FrameGrid,
  cos: number,
): MemberRow[] {
  return [
    beam
      ? memberRow('Ригели рам', beam, (span / cos) * spans, kept, RAFTER_FITTINGS, {
          force: `пролёт ${numFixed(span, 1)} м, q = ${numFixed(design * step, 1)} кН/м`,
        })
      : trussRow(rafter, span, kept * spans, kept),
    memberRow('Прогоны', purlin.section, F, places.length, FITTINGS, {
      force: `пролёт ${numFixed(step, 1)} м, шаг по скату ${numFixed(spacing / cos, 1)} м`,
    }),
  ];
}

function trussRow({ section, mass, truss }: Rafter, span: number, qty: number, frames: number): MemberRow {
  return {
    role: 'Ригели рам — фермы',
    section: `${section}, решётка ${truss!.secE.name}`,
    length: roundCm(span),
    qty,
    massKg: roundTo(mass * frames, 1),
    force: `N = ${fixed(truss!.N, 0)} кН`,
  };
}

function columnMembers(
  { column, axial, moment }: FrameColumns,
  rows: readonly ColumnRow[],
  frames: number,
  ground: GroundLevels,
): MemberRow[] {
  if (rows.length * frames === 0) return [];
  const lengths = rows.map(({ colH }) => columnLength(column, colH, ground));
  const total = sumOf(lengths);
  const [shortest, longest] = [Math.min(...lengths), Math.max(...lengths)].map(roundCm) as [number, number];
  return [
    {
      role: 'Колонны',
      section: column.section.name,
      length: longest,
      ...(shortest < longest && { shortest }),
      qty: rows.length * frames,
      massKg: roundTo(frames * total * column.section.mass * FITTINGS, 1),
      force: `N = ${fixed(axial, 0)} кН, M = ${fixed(moment, 1)} кН·м`,
      use: column.use,
    },
  ];
}

function supportMembers({ rafter, purlin }: FrameDesign['supports']): MemberRow[] {
  if (rafter + purlin === 0) return [];
  return [
    {
      role: 'Опорные столики на стену здания (под ригели и прогоны)',
      section: 'лист 16 мм, консоль, рёбра',
      length: 0,
      qty: rafter + purlin,
      massKg: WALL_SUPPORT_KG.rafter * rafter + WALL_SUPPORT_KG.purlin * purlin,
    },
  ];
}

// ---------------------------------------------------------------- remarks

/** What the engineer must look at besides the sections. */
function siteRemarks(
  { room }: ChamberInput,
  columns: number,
  rows: readonly ColumnRow[],
  supports: FrameDesign['supports'],
): Remark[] {
  const remarks: Remark[] = [];
  if (columns === 0) {
    const text =
      'Каркас опирается на стены здания с двух сторон: колонн нет, ригели на столиках — проверьте стены здания на эту нагрузку.';
    remarks.push(remark('frameOnOldWalls', text));
  }
  if (room.tRoom < 0 && columns > 0) {
    const text = `Камера ${numFixed(room.tRoom, 1)} °C: колонны внутри проходят через утеплённый пол — нужен терморазрыв в базе колонны (опорная плита на термовкладыше) или колонны вынести наружу.`;
    remarks.push(remark('columnThroughColdFloor', text));
  }
  remarks.push(...girtRemarks(Math.max(...rows.map(({ h }) => h))));
  if (supports.rafter + supports.purlin > 0) {
    const text =
      'Опора на стену существующего здания: нужна проверка стены (обследование, расчёт закладных и анкеров) — без неё опорные узлы не применять.';
    remarks.push(remark('frameOnOldWalls', text));
  }
  return remarks;
}
