// The steel canopy over the rooms that stand in the open: profiled sheet on purlins, trusses across the rooms,
// columns in socket footings. A first sizing for the proposal; every doubt becomes a warning beside the result.
import { memoByRef } from '../memo.ts';
import { roundCm, roundMm } from '../plan/rects.ts';
import type { AnyChamber, BuildSettings, WorkingChamber } from '../records.ts';
import { surfaceOf, WALLS } from '../room/surfaces.ts';
import { decimalText, fixed, roundTo } from '../text/numbers.ts';
import type { BuildItem } from './buildItems.ts';
import { DEFAULT_BUILD, usableBuild } from './buildSettings.ts';
import { columnWarnings } from './columnWarnings.ts';
import { contourCeilingOf } from './commonCeilings.ts';
import { designFooting, type Footing, footingConcrete, pitsFill } from './footings.ts';
import { type GroundLevels, groundChambers, projectGroundLevels } from './groundLevels.ts';
import { type Earthworks, type FloorWorks, floorWorks, type PlinthWall } from './groundworks.ts';
import { type CeilingHangers, canopyHangers, type HangerLine, hangerLines } from './hangers.ts';
import {
  cladColumnMoment,
  columnLength,
  type Purlin,
  pickColumn,
  pickPurlin,
  purlinWarning,
} from './members.ts';
import { betweenRows, middleRows } from './middleColumns.ts';
import { G, LOAD_FACTORS, type SectionBrief, type SteelSection, sectionBrief, TUBES } from './sections.ts';
import { snowLoad, windLoad } from './siteLoads.ts';
import { bracingRow, type LoadRow, loadRow, type MemberRow, massOf, memberRow } from './steelTables.ts';
import { panelMm } from './surfacePanels.ts';
import {
  type CanopyLayout,
  type ChamberOutline,
  chamberOutlines,
  designTruss,
  GUSSETS,
  stepsIn,
  type TrussDesign,
  trussLayout,
} from './trusses.ts';

/** Lengths in m, heights from the finished floor. */
export interface CanopyDesign {
  /** Between the outermost column axes. */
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
  /** m² along the slope, and on the plan. */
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

export type RoomOnGrid = Omit<ChamberOutline, 'c'> & { id: string };
/** Along x and y, without any height. */
export type RectOnGrid = Pick<RoomOnGrid, 'x' | 'y' | 'l' | 'w'>;

/** What only the drawings need. */
export interface CanopyDrawing {
  truss: {
    nP: number;
    p: number;
    /** Only over middle columns. */
    nodes?: number[];
    sup?: number[];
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
  /** Of its thickest wall. */
  wallMm: number;
  /** Between its walls. */
  inL: number;
  inW: number;
}

/** Purlins and trusses carry themselves too: both are chosen again with their weight. */
const ROUNDS = 4;
/** Plates and offcuts of purlins and columns. */
const FITTINGS = 1.05;

/** The canopy over all rooms that need one. */
export const designCanopy = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings = DEFAULT_BUILD): CanopyDesign => {
    const settings = usableBuild(build);
    const { overhangM, slopePct } = settings;
    const warnings: string[] = [];
    const layout = trussLayout(chambers, settings);
    const { chambers: under, out, bays, step, Lraw: L, Braw: B } = layout;
    const rows = middleRows(layout, settings);
    const spans = rows ? 1 : stepsIn(B, settings.maxSpanM);
    const span = B / spans;
    const groups = contourCeilingOf(chambers, settings);
    const hung = groups.length > 0 || under.some((room) => hangerLines(room, settings).lines > 0);
    const roof = sizeRoof(span, step, rows, hung ? settings.ceilingKPa : 0, settings);
    const { truss, purlin, cos } = roof;
    const chambersTop = Math.max(...out.map(({ h }) => h));
    const H = chambersTop + settings.clearanceM;
    const ridge = H + truss.hMax;
    const wind = windLoad(settings, ridge);

    const columnRows = rows ? rows.length + 2 : spans + 1;
    const columns = columnRows * (bays + 1);
    const edgeColumns = 2 * (bays + 1);
    const trusses = (bays + 1) * spans;
    // What a column carries of the roof, m². The overhang rests on the edge columns.
    const { reactions } = truss;
    const edgeArea = step * ((rows ? Math.max(reactions[0]!, reactions.at(-1)!) : span / 2) + overhangM);
    const middleArea = step * (rows ? Math.max(...reactions.slice(1, -1)) : span);
    const axial = roof.design * (columnRows > 2 ? Math.max(middleArea, edgeArea) : edgeArea);
    const moment = columnMoment(wind.kPa * LOAD_FACTORS.wind * step, H, truss.hMax, columnRows, settings);
    const column = pickColumn(H, axial, moment, warnings);
    const { embed } = column;
    const ground = projectGroundLevels(chambers, settings, warnings);
    const columnM = columnLength(column, H, ground);

    const lift = settings.cladWalls ? 0 : wind.kPa * LOAD_FACTORS.wind;
    const footing = (mark: string, qty: number, area: number) => {
      const uplift = Math.max(0, (lift - 0.9 * roof.permanent) * area);
      const forces = { axial: roof.design * area, moment, uplift };
      return designFooting(mark, qty, forces, column.section, embed, settings, warnings, ground.depth);
    };
    const foundations = [footing('Ф1', edgeColumns, edgeArea)];
    if (columns > edgeColumns) foundations.push(footing('Ф2', columns - edgeColumns, middleArea));
    warnings.push(...columnWarnings(layout, chambers, settings, rows, spans));

    const purlinLines = spans * 2 * truss.nP + 1 + (overhangM > 0.3 ? 2 : 0);
    const purlinLength = L + 2 * overhangM;
    const members = [
      ...trussMembers(truss, trusses, cos),
      memberRow('Прогоны', purlin.section, purlinLength, purlinLines, FITTINGS, {
        force: `пролёт ${fixed(step, 2)} м, шаг ${decimalText(settings.purlinStepM)} м`,
      }),
      memberRow('Колонны', column.section, columnM, columns, FITTINGS, {
        force: `N = ${fixed(axial, 0)} кН, M = ${fixed(moment, 1)} кН·м`,
        use: column.use,
      }),
    ];
    members.push(bracingRow(members, settings.bracingPct));
    const steelKg = massOf(members);
    const hangers = canopyHangers(layout, groups, H, truss.p, settings);
    const works = floorWorks(under, chambers, settings, ground, pitsFill(foundations));

    if (slopePct < 8) {
      warnings.push(
        'Уклон кровли из профлиста меньше 8 % — нужен профлист с высокой волной и герметизация стыков.',
      );
    }
    if ([truss.top, truss.bot].includes(TUBES.at(-1)!)) {
      warnings.push('Пояс фермы на пределе сортамента — уменьшите пролёт или шаг ферм.');
    }
    if (!purlin.carries) warnings.push(purlinWarning(purlin, 'ферм', step));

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
      columns,
      trusses,
      H: roundCm(H),
      ridge: roundCm(ridge),
      chambersTop: roundCm(chambersTop),
      roofArea,
      coveredArea: roundCm(roofWidth * purlinLength),
      loads: loadTable(roof, wind, ridge, settings),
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
        truss: {
          nP: truss.nP,
          p: truss.p,
          ...(rows && { nodes: truss.nodes.map(roundMm), sup: truss.sup }),
          mass: roundTo(truss.mass, 1),
          top: sectionBrief(truss.top),
          bot: sectionBrief(truss.bot),
          dE: sectionBrief(truss.secE),
          dI: sectionBrief(truss.secI),
          post: sectionBrief(truss.secP),
        },
        purlin: sectionBrief(purlin.section),
        column: { ...sectionBrief(column.section), embed: roundCm(embed), length: roundCm(columnM) },
        purlinLines,
        hangers: hangers.lines,
        ...roomPanels(under, settings.heatBelowC),
      },
    };
  },
);

/** The truss spans from one column row to the next. */
export function spanList({ rows, B, spans, span }: CanopyDesign): number[] {
  return rows ? betweenRows(rows, B).map(roundCm) : Array.from({ length: spans }, () => span);
}

/** The roof of the canopy with what lies on it, kPa on the plan. */
interface CanopyRoof {
  truss: TrussDesign;
  purlin: Purlin;
  /** Of the slope. */
  cos: number;
  roofing: number;
  trusses: number;
  snow: number;
  ceiling: number;
  /** All of it with its load factors, and what always lies there without them. */
  design: number;
  permanent: number;
}

function sizeRoof(
  span: number,
  step: number,
  rows: readonly number[] | undefined,
  ceiling: number,
  settings: BuildSettings,
): CanopyRoof {
  const { purlinStepM, roofingKPa, slopePct } = settings;
  const cos = 1 / Math.sqrt(1 + (slopePct / 100) ** 2);
  const snow = snowLoad(settings);
  const purlin = pickPurlin(step, purlinStepM, { roofing: roofingKPa, snow }, ROUNDS);
  const roofing = (roofingKPa + (purlin.section.mass * G) / purlinStepM) / cos;
  const others = roofing * LOAD_FACTORS.roofing + snow * LOAD_FACTORS.snow + ceiling * LOAD_FACTORS.ceiling;
  const trussUnder = (own: number) =>
    designTruss(span, (others + own * LOAD_FACTORS.steel) * step, settings, rows);
  const weightOf = ({ mass }: TrussDesign) => (mass * G) / (span * step);
  let truss = trussUnder(0.15);
  for (let round = 1; round < ROUNDS; round++) truss = trussUnder(weightOf(truss));
  const trusses = weightOf(truss);
  const design = others + trusses * LOAD_FACTORS.steel;
  return {
    truss,
    purlin,
    cos,
    roofing,
    trusses,
    snow,
    ceiling,
    design,
    permanent: roofing + trusses + ceiling,
  };
}

/** kN·m at the foot of a column. `wind`: kN on a metre of height of one frame. */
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

function loadTable(
  { truss, purlin, roofing, trusses, snow, ceiling }: CanopyRoof,
  { w0, k, kPa }: ReturnType<typeof windLoad>,
  ridge: number,
  settings: BuildSettings,
): LoadRow[] {
  const sheet = `профлист ${decimalText(settings.roofingKPa)} кПа + прогоны ${purlin.section.name}`;
  const hung = 'панели, воздухоохладители, свет на подвесах';
  const site = `район ${settings.wind}, w0 = ${decimalText(w0)} кПа, тип местности ${settings.terrain}`;
  return [
    loadRow('Кровля и прогоны', roofing, LOAD_FACTORS.roofing, sheet),
    loadRow('Фермы (собственный вес)', trusses, LOAD_FACTORS.steel, `${fixed(truss.mass, 0)} кг на ферму`),
    loadRow('Снег', snow, LOAD_FACTORS.snow, `район ${settings.snow}, Sg = ${decimalText(snow)} кПа, μ = 1`),
    ...(ceiling > 0
      ? [{ ...loadRow('Подвесной потолок камер', ceiling, LOAD_FACTORS.ceiling, hung), normative: ceiling }]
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

function planFromGrid(
  { chambers: under, out, x0, y0, alongX }: CanopyLayout,
  all: readonly AnyChamber[],
  { offsetM }: BuildSettings,
): CanopyDesign['plan'] {
  const others = groundChambers(all).filter((one) => !one.input.inside && !under.includes(one));
  const rooms = chamberOutlines([...under, ...others], all).filter(({ c }) => others.includes(c));
  const beside = [...rooms, ...out.flatMap(oldWalls)].map(({ x, y, l, w }) => ({
    x: x - x0 + offsetM,
    y: y - y0 + offsetM,
    l,
    w,
  }));
  const chambers = out.map(({ c, name, x, y, l, w, h }) => ({
    id: c.id,
    name,
    x: x - x0 + offsetM,
    y: y - y0 + offsetM,
    l,
    w,
    h,
  }));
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
  heatBelowC: number,
): Pick<CanopyDrawing, 'chambers' | 'wallMm' | 'ceilMm' | 'floorMm'> {
  const rooms = chambers.map(
    ({ id, name, input }): RoomPanels => ({
      id,
      name,
      tRoom: input.room.tRoom,
      heated: input.room.tRoom < heatBelowC,
      floorMm: panelMm(input, 'floor'),
      ceilMm: panelMm(input, 'ceiling'),
      wallMm: Math.max(...WALLS.map((wall) => panelMm(input, wall))),
      inL: input.room.length,
      inW: input.room.width,
    }),
  );
  const thickest = (key: 'wallMm' | 'ceilMm' | 'floorMm') => Math.max(...rooms.map((room) => room[key]));
  return {
    wallMm: thickest('wallMm'),
    ceilMm: thickest('ceilMm'),
    floorMm: thickest('floorMm'),
    chambers: rooms,
  };
}

interface CanopyParts {
  roof: CanopyRoof;
  column: SteelSection;
  steelKg: number;
  roofArea: number;
  hangers: ReturnType<typeof canopyHangers>;
  foundations: Footing[];
  works: FloorWorks;
}

function canopyItems(parts: CanopyParts): BuildItem[] {
  const { roof, column, steelKg, roofArea, hangers, foundations, works } = parts;
  const { truss, purlin } = roof;
  const tonnes = (kg: number) => roundCm(kg / 1000);
  const common = hangers.ceilings.filter(({ contour }) => contour);
  const own = hangers.ceilings.filter(({ contour, lines }) => !contour && lines > 0);
  const items: (BuildItem | false)[] = [
    {
      key: 'build|steel',
      title: 'Металлоконструкции навеса (колонны, фермы, прогоны, связи) с изготовлением и окраской',
      spec: `${truss.top.name} / ${truss.bot.name} фермы, колонны ${column.name}, прогоны ${purlin.section.name}`,
      qty: tonnes(steelKg),
      unit: 'т',
      kind: 'supply',
      price: 'steelPerT',
    },
    {
      key: 'build|roof',
      title: 'Кровля: профлист с крепежом и доборными элементами',
      spec: `${decimalText(roofArea)} м² по скату`,
      qty: roofArea,
      unit: 'м²',
      kind: 'supply',
      price: 'roofingPerM2',
    },
    ...works.items.filter(({ key }) => key === 'build|xps'),
    own.length > 0 && {
      key: 'build|hangers',
      title: 'Подвесы потолка из парного уголка 63×5 с балками и креплением',
      spec: own.map(({ name, hangers: count }) => `${name}: ${count} шт`).join('; '),
      qty: tonnes(hangers.kg - hangers.contourKg),
      unit: 'т',
      kind: 'supply',
      price: 'hangersPerT',
    },
    hangers.contourKg > 0 && {
      key: 'build|contourCeiling',
      title:
        'Общий потолок по контуру: спаренный уголок 2∟63×5 под нижним поясом ферм, подвесы и крепление панелей',
      spec: common.map(({ lines, hangers: count }) => `${lines} лин., ${count} подвесов`).join('; '),
      qty: tonnes(hangers.contourKg),
      unit: 'т',
      kind: 'supply',
      price: 'hangersPerT',
    },
    {
      key: 'build|steelInst',
      title: 'Монтаж металлоконструкций навеса',
      spec: `${decimalText(tonnes(steelKg))} т`,
      qty: tonnes(steelKg + hangers.kg),
      unit: 'т',
      kind: 'work',
      price: 'steelInstallPerT',
    },
    {
      key: 'build|roofInst',
      title: 'Монтаж кровли',
      spec: '',
      qty: roofArea,
      unit: 'м²',
      kind: 'work',
      price: 'roofInstallPerM2',
    },
    {
      key: 'build|found',
      title:
        'Фундаменты стаканного типа под колонны (земляные работы, подготовка, опалубка, армирование, бетон)',
      spec: foundations
        .map(({ mark, qty, B }) => `${mark} ${qty} шт ${decimalText(B)}×${decimalText(B)} м`)
        .join('; '),
      qty: roundCm(footingConcrete(foundations)),
      unit: 'м³',
      kind: 'work',
      price: 'foundationPerM3',
    },
    ...works.items.filter(({ key }) => key !== 'build|xps'),
  ];
  return items.filter((item) => item !== false);
}
