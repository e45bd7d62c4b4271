// The steel canopy over the rooms that stand in the open: profiled sheet on purlins, trusses across the rooms,
// columns in socket footings. A first sizing for the proposal; every doubt becomes a warning beside the result.
import { memoByRef } from '../memo.ts';
import { roundCm, roundMm } from '../plan/rects.ts';
import type { AnyChamber, BuildSettings, WorkingChamber } from '../records.ts';
import { isCooled } from '../room/purpose.ts';
import { surfaceOf, WALLS } from '../room/surfaces.ts';
import { decimalText, fixed, roundTo } from '../text/numbers.ts';
import type { BuildItem } from './buildItems.ts';
import { DEFAULT_BUILD, usableBuild } from './buildSettings.ts';
import { canopyItems } from './canopyItems.ts';
import { type CanopyRoof, canopyRoof } from './canopyRoof.ts';
import { columnWarnings, footingWarnings } from './columnWarnings.ts';
import { contourCeilingOf } from './commonCeilings.ts';
import { isBaseHeated } from './floorHeating.ts';
import { designFooting, type Footing, pitsFill } from './footings.ts';
import { type GroundLevels, groundChambers, projectGroundLevels } from './groundLevels.ts';
import { type Earthworks, type FloorWorks, floorWorks, type PlinthWall } from './groundworks.ts';
import { type CeilingHangers, canopyHangers, type HangerLine, hangerLines } from './hangers.ts';
import {
  type Column,
  cladColumnMoment,
  columnLength,
  FITTINGS,
  girtWarnings,
  pickColumn,
  purlinWarning,
} from './members.ts';
import { betweenRows, columnPlaces, middleRows } from './middleColumns.ts';
import { LOAD_FACTORS, type SectionBrief, sectionBrief, TUBES } from './sections.ts';
import { windLoad } from './siteLoads.ts';
import { bracingRow, type LoadRow, loadRow, type MemberRow, massOf, memberRow } from './steelTables.ts';
import { panelMm } from './surfacePanels.ts';
import { GUSSETS, type TrussDesign } from './trusses.ts';
import {
  type CanopyLayout,
  type ChamberOutline,
  chamberOutlines,
  stepsIn,
  trussLayout,
} from './trussLayout.ts';
import { thickestWallMm, type WallGap, wallGaps } from './wallGaps.ts';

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
  step: number;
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
  /**
   * The rooms from the corner of the column grid, and `beside` them the other ones that are built on the ground and
   * the walls of an old building; x0 and y0 are the corner of the outline on the plan.
   */
  plan: { chambers: RoomOnGrid[]; beside: RectOnGrid[]; x0: number; y0: number; alongX: boolean };
  items: BuildItem[];
  warnings: string[];
  design: CanopyDrawing;
}

export type RoomOnGrid = Omit<ChamberOutline, 'c' | 'corner'> & {
  id: string;
  /** The room has no ceiling panels of its own. */
  isOpenAbove: boolean;
  gaps: WallGap[];
};
/** A rectangle along x and y, without any height. */
export type RectOnGrid = Pick<RoomOnGrid, 'x' | 'y' | 'l' | 'w'>;

/** What only the drawings need. */
export interface CanopyDrawing {
  truss: {
    nP: number;
    p: number;
    /** Places of the nodes from the left end; only for a truss over middle columns. */
    nodes?: number[];
    sup?: number[];
    middle?: number;
    mass: number;
    top: SectionBrief;
    bot: SectionBrief;
    dE: SectionBrief;
    dI: SectionBrief;
    post: SectionBrief;
  };
  purlin: SectionBrief;
  column: SectionBrief & { embed: number; length: number };
  purlinLines: number;
  hangers: HangerLine[];
  /** The thickest panels of the rooms. */
  wallMm: number;
  ceilMm: number;
  floorMm: number;
  chambers: RoomPanels[];
}

export interface RoomPanels {
  id: string;
  name: string;
  tRoom: number;
  heated: boolean;
  floorMm: number;
  ceilMm: number;
  /** Thickness of its thickest wall. */
  wallMm: number;
  /** Length between its walls. */
  inL: number;
  inW: number;
}

/** The canopy over all rooms that need one. */
export const designCanopy = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings = DEFAULT_BUILD): CanopyDesign => {
    const settings = usableBuild(build);
    const { overhangM } = settings;
    const warnings: string[] = [];
    const layout = trussLayout(chambers, settings);
    const { chambers: under, out, bays, step, Lraw: L, Braw: B } = layout;
    const rows = middleRows(layout, settings);
    const spans = rows ? 1 : stepsIn(B, settings.maxSpanM);
    const span = B / spans;
    const groups = contourCeilingOf(chambers, settings);
    const hung = groups.length > 0 || under.some((room) => hangerLines(room, settings).lines > 0);
    const roof = canopyRoof(span, step, rows, hung ? settings.ceilingKPa : 0, settings);
    const { truss, purlin, spacing, cos } = roof;
    const chambersTop = Math.max(...out.map(({ h }) => h));
    const H = chambersTop + settings.clearanceM;
    const ridge = H + truss.hMax;
    const wind = windLoad(settings, ridge);
    const isCold = chambers.some(({ input }) => isCooled(input));

    const columns = sizeColumns({ roof, bays, step, spans, span, rows, H }, wind.kPa, settings, warnings);
    const { column } = columns;
    const ground = projectGroundLevels(chambers, settings, warnings);
    const columnM = columnLength(column, H, ground);
    const foundations = footingsOf(columns, roof, wind.kPa, settings, ground, warnings);
    warnings.push(
      ...footingWarnings(columnPlaces(rows, spans, B), step, foundations),
      ...columnWarnings(layout, chambers, settings, rows, spans),
    );

    const trusses = (bays + 1) * spans;
    // Under a single slope two spans meet at different heights: each ends on a purlin of its own.
    const lowEdges = settings.roof === 'gable' ? 0 : spans - 1;
    const purlinLines = spans * 2 * truss.nP + 1 + lowEdges + (overhangM > 0.3 ? 2 : 0);
    const purlinLength = L + 2 * overhangM;
    const members = [
      ...trussMembers(truss, trusses, cos),
      memberRow('Прогоны', purlin.section, purlinLength, purlinLines, FITTINGS, {
        force: `пролёт ${fixed(step, 2)} м, шаг ${decimalText(roundCm(spacing))} м`,
      }),
      memberRow('Колонны', column.section, columnM, columns.count, FITTINGS, {
        force: `N = ${fixed(columns.axial, 0)} кН, M = ${fixed(columns.moment, 1)} кН·м`,
        use: column.use,
      }),
    ];
    members.push(bracingRow(members, settings.bracingPct));
    const steelKg = massOf(members);
    const hangers = canopyHangers(layout, groups, H, truss.p, settings);
    const works = floorWorks(under, chambers, settings, ground, pitsFill(foundations));
    warnings.push(
      ...roofWarnings(roof, step, settings),
      ...girtWarnings(Math.max(...under.map(({ input }) => input.room.height))),
    );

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
      columns: columns.count,
      trusses,
      H: roundCm(H),
      ridge: roundCm(ridge),
      chambersTop: roundCm(chambersTop),
      roofArea,
      coveredArea: roundCm(roofWidth * purlinLength),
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
      plan: planFromGrid(layout, chambers, settings),
      items: canopyItems({ roof, column: column.section, steelKg, roofArea, hangers, foundations, works }),
      warnings,
      design: {
        truss: trussDrawing(truss, rows !== undefined),
        purlin: sectionBrief(purlin.section),
        column: { ...sectionBrief(column.section), embed: roundCm(column.embed), length: roundCm(columnM) },
        purlinLines,
        hangers: hangers.lines,
        ...roomPanels(under, settings),
      },
    };
  },
);

/** The truss spans from one column row to the next. */
export function spanList({ rows, B, spans, span }: CanopyDesign): number[] {
  return rows ? betweenRows(rows, B).map(roundCm) : Array.from({ length: spans }, () => span);
}

// ---------------------------------------------------------------- columns

/** The columns, all of one section, with the forces at the foot of the most loaded one, kN and kN·m. */
interface CanopyColumns {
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

/** Chooses the columns. `windKPa`: wind on the walls or on the edge of the roof. */
function sizeColumns(
  frame: Pick<CanopyDesign, 'bays' | 'step' | 'spans' | 'span' | 'H'> & {
    roof: CanopyRoof;
    rows: readonly number[] | undefined;
  },
  windKPa: number,
  settings: BuildSettings,
  warnings: string[],
): CanopyColumns {
  const { roof, bays, step, spans, span, rows, H } = frame;
  const { reactions, hMax } = roof.truss;
  const columnRows = rows ? rows.length + 2 : spans + 1;
  const edgeSpan = rows ? Math.max(reactions[0]!, reactions.at(-1)!) : span / 2;
  const edgeArea = step * (edgeSpan + settings.overhangM);
  const middleArea = step * (rows ? Math.max(...reactions.slice(1, -1)) : span);
  const axial = roof.design * (columnRows > 2 ? Math.max(middleArea, edgeArea) : edgeArea);
  const moment = columnMoment(windKPa * LOAD_FACTORS.wind * step, H, hMax, columnRows, settings);
  const column = pickColumn(H, axial, moment, warnings);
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

function footingsOf(
  columns: CanopyColumns,
  roof: CanopyRoof,
  windKPa: number,
  settings: BuildSettings,
  ground: GroundLevels,
  warnings: string[],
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
    return designFooting(mark, qty, forces, section, embed, settings, warnings, ground.depth);
  };
  const atEdge = footing('Ф1', atEdges, columns.edgeArea, columns.edgeLifted);
  if (count === atEdges) return [atEdge];
  return [atEdge, footing('Ф2', count - atEdges, columns.middleArea, columns.middleLifted)];
}

/** Moment at the foot of a column, kN·m. `wind`: kN on a metre of height of one frame. */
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

// ---------------------------------------------------------------- tables and warnings

function roofWarnings({ truss, purlin }: CanopyRoof, step: number, { slopePct }: BuildSettings): string[] {
  const warnings: string[] = [];
  if (slopePct < 8) {
    warnings.push(
      'Уклон кровли из профлиста меньше 8 % — нужен профлист с высокой волной и герметизация стыков.',
    );
  }
  if ([truss.top, truss.bot].includes(TUBES.at(-1)!)) {
    warnings.push('Пояс фермы на пределе сортамента — уменьшите пролёт или шаг ферм.');
  }
  if (!purlin.carries) warnings.push(purlinWarning(purlin, 'ферм', step));
  return warnings;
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
  const { len, N, Fd } = truss;
  const row = (role: string, section: TrussDesign['top'], length: number, force?: string) =>
    memberRow(`Фермы: ${role}`, section, length, trusses, GUSSETS, force === undefined ? {} : { force });
  return [
    row('верхний пояс', truss.top, len.top, `N = −${fixed(N / cos, 0)} кН`),
    row('нижний пояс', truss.bot, len.bot, `N = +${fixed(N, 0)} кН`),
    row('опорные раскосы', truss.secE, len.dE, `N = ${fixed(Fd, 0)} кН`),
    ...(len.dI > 0 ? [row('раскосы', truss.secI, len.dI)] : []),
    row('стойки', truss.secP, len.posts),
  ];
}

// ---------------------------------------------------------------- for the drawings

function trussDrawing(truss: TrussDesign, overRows: boolean): CanopyDrawing['truss'] {
  return {
    nP: truss.nP,
    p: truss.p,
    ...(overRows && { nodes: truss.nodes.map(roundMm), sup: truss.sup, middle: truss.middle }),
    mass: roundTo(truss.mass, 1),
    top: sectionBrief(truss.top),
    bot: sectionBrief(truss.bot),
    dE: sectionBrief(truss.secE),
    dI: sectionBrief(truss.secI),
    post: sectionBrief(truss.secP),
  };
}

function planFromGrid(
  { chambers: under, out, x0, y0, alongX }: CanopyLayout,
  all: readonly AnyChamber[],
  { offsetM }: BuildSettings,
): CanopyDesign['plan'] {
  const others = groundChambers(all).filter((one) => !one.input.inside && !under.includes(one));
  const rooms = chamberOutlines([...under, ...others], all).filter(({ c }) => others.includes(c));
  const onGrid = <Rect extends RectOnGrid>(rect: Rect): Rect => ({
    ...rect,
    x: rect.x - x0 + offsetM,
    y: rect.y - y0 + offsetM,
  });
  const chambers = out.map((outline): RoomOnGrid => {
    const { c, corner: _, ...rect } = outline;
    const isOpenAbove = c.input.panelsOff?.includes('ceiling') === true;
    return { ...onGrid(rect), id: c.id, isOpenAbove, gaps: wallGaps(outline, all).map(onGrid) };
  });
  const beside = [...rooms, ...out.flatMap(oldWalls)].map(({ x, y, l, w }) => onGrid({ x, y, l, w }));
  return { chambers, beside, x0, y0, alongX };
}

/** The walls of an old building that a room has for its own. */
function oldWalls({ c, x, y, l, w }: ChamberOutline): RectOnGrid[] {
  const depth = 0.1;
  const walls = {
    wallA: { x: x - depth, y, l: depth, w },
    wallB: { x, y: y - depth, l, w: depth },
    wallC: { x: x + l, y, l: depth, w },
    wallD: { x, y: y + w, l, w: depth },
  };
  return WALLS.filter((wall) => surfaceOf(c.input, wall)?.noPanels).map((wall) => walls[wall]);
}

function roomPanels(
  chambers: readonly AnyChamber[],
  settings: BuildSettings,
): Pick<CanopyDrawing, 'chambers' | 'wallMm' | 'ceilMm' | 'floorMm'> {
  const rooms = chambers.map((chamber): RoomPanels => {
    const { id, name, input } = chamber;
    return {
      id,
      name,
      tRoom: input.room.tRoom,
      heated: isBaseHeated(chamber, settings),
      floorMm: panelMm(input, 'floor'),
      ceilMm: panelMm(input, 'ceiling'),
      wallMm: thickestWallMm(input),
      inL: input.room.length,
      inW: input.room.width,
    };
  });
  const thickest = (key: 'wallMm' | 'ceilMm' | 'floorMm') => Math.max(...rooms.map((room) => room[key]));
  return {
    wallMm: thickest('wallMm'),
    ceilMm: thickest('ceilMm'),
    floorMm: thickest('floorMm'),
    chambers: rooms,
  };
}
