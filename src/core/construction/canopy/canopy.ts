// The steel canopy over the rooms that stand in the open: profiled sheet on purlins, trusses across the rooms,
// columns in socket footings. A first sizing for the proposal; every doubt about them becomes a remark beside the result.
import { memoByRef } from '../../memo.ts';
import { roundCm } from '../../plan/rects.ts';
import type { BuildSettings, WorkingChamber } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import { isCooled } from '../../room/purpose.ts';
import { decimalText, fixed, roundTo } from '../../text/numbers.ts';
import type { BuildItem } from '../buildItems.ts';
import { DEFAULT_BUILD, usableBuild } from '../buildSettings.ts';
import { type Footing, footingRemarks, pitsFill } from '../ground/footings.ts';
import { type GroundLevels, projectGroundLevels } from '../ground/groundLevels.ts';
import { type Earthworks, type FloorWorks, floorWorks, type PlinthWall } from '../ground/groundworks.ts';
import { contourCeilingOf } from '../panels/commonCeilings.ts';
import { type CeilingHangers, canopyHangers, hangerLines } from '../panels/hangers.ts';
import { type SiteLoads, windLoad } from '../siteLoads.ts';
import { areEven, stepText } from '../steel/bays.ts';
import { columnLength, columnRemarks, FITTINGS, girtRemarks, purlinRemarks } from '../steel/members.ts';
import { LOAD_FACTORS, sectionBrief } from '../steel/sections.ts';
import {
  bracingRow,
  type LoadRow,
  loadRow,
  type MemberRow,
  massOf,
  memberRow,
} from '../steel/steelTables.ts';
import { GUSSETS, type TrussDesign, trussPanels, trussRemarks } from '../steel/trusses.ts';
import { canopyFootings, sizeColumns } from './canopyColumns.ts';
import {
  type CanopyDrawing,
  type CanopyPlan,
  canopyPlan,
  roomPanels,
  trussDrawing,
  trussForces,
} from './canopyDrawing.ts';
import { canopyItems } from './canopyItems.ts';
import { type CanopyRoof, canopyRoof } from './canopyRoof.ts';
import { betweenRows } from './middleColumns.ts';
import { type CanopyLayout, trussLayout } from './trussLayout.ts';

/** Lengths in m, heights from the finished floor. */
export interface CanopyDesign {
  /** Size between the outermost column axes. */
  L: number;
  B: number;
  /** Trusses side by side across the width, and the span of one. */
  spans: number;
  span: number;
  /** Middle columns under a truss that reaches over the whole width. */
  rows?: number[];
  bays: number;
  /** The longest bay. */
  step: number;
  /** Places of the trusses from the first one on, where their bays differ: columns stand in no doorway. */
  trussAt?: number[];
  /** The bay with crosses between the columns, at the first and at the last row. */
  crossed: CanopyLayout['crossed'];
  columns: number;
  trusses: number;
  /** Underside and highest point of the trusses. */
  H: number;
  ridge: number;
  /** Top of the highest room. */
  chambersTop: number;
  /** Area of the roof along the slope, and on the plan, m². */
  roofArea: number;
  coveredArea: number;
  /** Snow and wind that it is sized for. */
  site: SiteLoads;
  loads: LoadRow[];
  members: MemberRow[];
  steelKg: number;
  hangersKg: number;
  foundations: Footing[];
  floor: FloorWorks['floor'];
  base: FloorWorks['base'];
  ground: GroundLevels;
  plinth?: PlinthWall;
  earth: Earthworks;
  ceilings: CeilingHangers[];
  plan: CanopyPlan;
  items: BuildItem[];
  remarks: Remark[];
  design: CanopyDrawing;
}

/** The canopy over all rooms that need one. */
export const designCanopy = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings = DEFAULT_BUILD): CanopyDesign => {
    const settings = usableBuild(build);
    const { overhangM } = settings;
    const layout = trussLayout(chambers, settings);
    const { chambers: under, out, bays, step, rows, spans, Lraw: L, Braw: B } = layout;
    const span = B / spans;
    const groups = contourCeilingOf(chambers, settings);
    const hung = groups.length > 0 || under.some((room) => hangerLines(room, settings).lines > 0);
    const chambersTop = Math.max(...out.map(({ h }) => h));
    const H = chambersTop + settings.clearanceM;
    const hangers = canopyHangers(layout, groups, H, trussPanels(span, settings, rows).p, settings);
    const roof = canopyRoof(span, step, rows, hung ? settings.ceilingKPa : 0, hangers.hung, settings);
    const { truss, purlin, spacing, cos } = roof;
    const ridge = H + truss.hMax;
    const wind = windLoad(settings, ridge);
    const isCold = chambers.some(({ input }) => isCooled(input));

    const columns = sizeColumns({ roof, bays, step, spans, span, rows, H }, wind.kPa, settings);
    const { column } = columns;
    const ground = projectGroundLevels(chambers, settings);
    const columnM = columnLength(column, H, ground);
    const places = layout.trussAt.map((at) => at - layout.trussAt[0]!);
    const foundations = canopyFootings(columns, roof, wind.kPa, settings, ground);

    const trusses = (bays + 1) * spans;
    // Under a single slope two spans meet at different heights: each ends on a purlin of its own.
    const lowEdges = settings.roof === 'gable' ? 0 : spans - 1;
    const purlinLines = spans * 2 * truss.nP + 1 + lowEdges + (overhangM > 0.3 ? 2 : 0);
    const purlinLength = L + 2 * overhangM;
    const purlins = memberRow('Прогоны', purlin.section, purlinLength, purlinLines, FITTINGS, {
      force: `пролёт ${fixed(step, 2)} м, шаг ${decimalText(roundCm(spacing))} м`,
    });
    const members = [
      ...trussMembers(truss, trusses, cos),
      purlins,
      memberRow('Колонны', column.section, columnM, columns.count, FITTINGS, {
        force: `N = ${fixed(columns.axial, 0)} кН, M = ${fixed(columns.moment, 1)} кН·м`,
        use: column.use,
      }),
    ];
    members.push(bracingRow(members, settings.bracingPct));
    const steelKg = massOf(members);
    const works = floorWorks(under, chambers, settings, ground, pitsFill(foundations));

    const roofWidth = B + 2 * overhangM;
    const roofArea = roundCm((roofWidth / cos) * purlinLength);
    const { floor, base, plinth, earth } = works;
    return {
      L: roundCm(L),
      B: roundCm(B),
      spans,
      span: roundCm(span),
      ...(rows && { rows }),
      bays,
      step: roundCm(step),
      ...(!areEven(places) && { trussAt: places }),
      crossed: layout.crossed,
      columns: columns.count,
      trusses,
      H: roundCm(H),
      ridge: roundCm(ridge),
      chambersTop: roundCm(chambersTop),
      roofArea,
      coveredArea: roundCm(roofWidth * purlinLength),
      site: { snowKPa: roof.snow, windKPa: wind.kPa },
      loads: loadTable(roof, wind, ridge, settings, isCold),
      members,
      steelKg,
      hangersKg: roundTo(hangers.kg, 1),
      foundations,
      floor,
      base,
      ground,
      ...(plinth && { plinth }),
      earth,
      ceilings: hangers.ceilings,
      plan: canopyPlan(layout, chambers, settings),
      items: canopyItems({ roof, column: column.section, steelKg, roofArea, hangers, foundations, works }),
      remarks: [
        ...columnRemarks(column),
        ...footingRemarks(foundations),
        ...roofRemarks(roof, step, settings),
        ...girtRemarks(Math.max(...under.map(({ input }) => input.room.height))),
      ],
      design: {
        truss: trussDrawing(truss, cos, rows !== undefined),
        purlin: sectionBrief(purlin.section),
        column: { ...sectionBrief(column.section), embed: roundCm(column.embed), length: roundCm(columnM) },
        purlinLines,
        purlinsKg: purlins.massKg,
        hangers: hangers.lines,
        ...roomPanels(under, chambers, settings),
      },
    };
  },
);

/** The distance between trusses as it is written, or the least and the greatest one: "4,1–5,9". */
export function trussStepText({ step, trussAt }: CanopyDesign, write: (m: number) => string): string {
  return stepText(step, trussAt, write);
}

/** The truss spans from one column row to the next. */
export function spanList({ rows, B, spans, span }: CanopyDesign): number[] {
  return rows ? betweenRows(rows, B).map(roundCm) : Array.from({ length: spans }, () => span);
}

// ---------------------------------------------------------------- tables and remarks

function roofRemarks({ truss, purlin }: CanopyRoof, step: number, { slopePct }: BuildSettings): Remark[] {
  const remarks: Remark[] = [];
  if (slopePct < 8) {
    const text =
      'Уклон кровли из профлиста меньше 8 % — нужен профлист с высокой волной и герметизация стыков.';
    remarks.push(remark('sheetSlopeLow', text));
  }
  return [...remarks, ...trussRemarks(truss), ...purlinRemarks(purlin, 'ферм', step)];
}

function loadTable(
  { truss, purlin, roofing, trusses, snow, ceiling }: CanopyRoof,
  { w0, k, kPa }: ReturnType<typeof windLoad>,
  ridge: number,
  settings: BuildSettings,
  isCold: boolean,
): LoadRow[] {
  const sheet = `профлист ${decimalText(settings.roofingKPa)} кПа + прогоны ${purlin.section.name}`;
  const ceilings = `Подвесной потолок ${isCold ? 'камер' : 'помещений'}`;
  const hung = `панели, ${isCold ? 'воздухоохладители, ' : ''}свет на подвесах`;
  const site = `район ${settings.wind}, w0 = ${decimalText(w0)} кПа, тип местности ${settings.terrain}`;
  return [
    loadRow('Кровля и прогоны', roofing, LOAD_FACTORS.roofing, sheet),
    loadRow('Фермы (собственный вес)', trusses, LOAD_FACTORS.steel, `${fixed(truss.mass, 0)} кг на ферму`),
    loadRow('Снег', snow, LOAD_FACTORS.snow, `район ${settings.snow}, Sg = ${decimalText(snow)} кПа, μ = 1`),
    ...(ceiling > 0
      ? [{ ...loadRow(ceilings, ceiling, LOAD_FACTORS.ceiling, hung), normative: ceiling }]
      : []),
    loadRow('Ветер', kPa, LOAD_FACTORS.wind, `${site}, k(${fixed(ridge, 1)} м) = ${fixed(k, 2)}`),
  ];
}

function trussMembers(truss: TrussDesign, trusses: number, cos: number): MemberRow[] {
  const { len } = truss;
  const forces = trussForces(truss, cos);
  const row = (role: string, section: TrussDesign['top'], length: number, force?: string) =>
    memberRow(`Фермы: ${role}`, section, length, trusses, GUSSETS, force === undefined ? {} : { force });
  return [
    row('верхний пояс', truss.top, len.top, forces.top),
    row('нижний пояс', truss.bot, len.bot, forces.bot),
    row('опорные раскосы', truss.secE, len.dE, forces.dE),
    ...(len.dI > 0 ? [row('раскосы', truss.secI, len.dI)] : []),
    row('стойки', truss.secP, len.posts),
  ];
}
