// The steel frames under pitched roofs of sandwich panels: purlins, rafters, columns, and brackets where a wall of
// an existing building carries them. A first sizing for the proposal; every doubt becomes a warning.
import { memoByRef } from '../memo.ts';
import { roundCm } from '../plan/rects.ts';
import type { BuildSettings, ChamberInput, WallId, WorkingChamber } from '../records.ts';
import { DEFAULT_ROOF_EAVE_M, type RoofGeometry, roofGeom } from '../room/roof.ts';
import { surfaceOf } from '../room/surfaces.ts';
import { fixed, num, numFixed, roundTo, sumOf } from '../text/numbers.ts';
import { DEFAULT_BUILD, usableBuild } from './buildSettings.ts';
import { designFooting, type Footing } from './footings.ts';
import { type GroundLevels, projectGroundLevels } from './groundLevels.ts';
import {
  type Column,
  cladColumnMoment,
  columnLength,
  type Purlin,
  pickColumn,
  pickPurlin,
  purlinWarning,
} from './members.ts';
import { panelWeight, purlinPlaces, purlinStep } from './roofPurlins.ts';
import {
  carriesBeam,
  deflectionLimit,
  G,
  IBEAMS,
  LOAD_FACTORS,
  pickSection,
  type SectionBrief,
  type SteelSection,
  sectionBrief,
} from './sections.ts';
import { snowLoad, windLoad } from './siteLoads.ts';
import { bracingRow, type LoadRow, loadRow, type MemberRow, massOf, memberRow } from './steelTables.ts';
import { panelFiller } from './surfacePanels.ts';
import { designTruss, stepsIn, type TrussDesign } from './trusses.ts';

/** Lengths in m, on the plan between the room's walls; heights from the finished floor. */
export interface FrameDesign {
  chamberId: string;
  name: string;
  geo: Pick<RoofGeometry, 'kind' | 'L' | 'W' | 'low' | 'high' | 'run' | 'pct' | 'deg' | 'cos'> & {
    axis: 'x' | 'y';
  };
  /** Along the ridge. */
  frames: FrameLine[];
  step: number;
  bays: number;
  /** Across the ridge. */
  rows: ColumnRow[];
  spans: number;
  span: number;
  purlinAt: number[];
  /** Along the slope. */
  purlinStep: number;
  rafter: Rafter;
  purlin: SectionBrief;
  column: SectionBrief & { embed: number };
  columns: number;
  /** Brackets on walls of the building, under rafters and under purlins. */
  supports: { rafter: number; purlin: number };
  panel: RoofPanel;
  loads: LoadRow[];
  members: MemberRow[];
  steelKg: number;
  foundations: Footing[];
  ground: GroundLevels;
  warnings: string[];
}

export interface FrameLine {
  at: number;
  /** False: the purlins rest on the gable wall, and no frame stands there. */
  kept: boolean;
  /** The gable wall at the first and the last frame. */
  wall?: WallId;
}

export interface ColumnRow {
  at: number;
  /** The wall at the first and the last row. */
  wall?: WallId;
  /** The wall carries the rafters: the row has no columns. */
  onWall: boolean;
  /** Under the roof, and to the top of the columns. */
  h: number;
  colH: number;
}

export interface Rafter {
  kind: 'beam' | 'truss';
  section: string;
  /** Of one frame, kg. */
  mass: number;
  depth: number;
  truss?: TrussDesign;
}

export interface RoofPanel {
  thicknessMm: number;
  filler: string;
  kgM2: number;
  /** Design snow, and what the panel carries at the chosen purlin step, kgf/m². */
  qKgf: number;
  allowKgf: number;
  /** The panel lies on three purlins or more. */
  twoSpan: boolean;
}

/** The longest span of a rolled beam; beyond it rafters are trusses. */
const MAX_BEAM_SPAN_M = 12;
const TRUSS_END_M = 0.6;
/** Purlins and rafters carry themselves too: both are chosen again with their weight. */
const ROUNDS = 3;
/** Plates and offcuts of rafters, and of purlins and columns. */
const RAFTER_FITTINGS = 1.1;
const FITTINGS = 1.05;
/** Steel of one bracket, kg. */
const WALL_SUPPORT_KG = { rafter: 22, purlin: 7 };

/** Whether the frame may rest on that wall: one of an existing building that the user has not ruled out. */
export function isBearingWall({ input }: { input: ChamberInput }, wall: WallId): boolean {
  const surface = surfaceOf(input, wall);
  return surface?.noPanels === true && surface.bearing !== false;
}

/** The directions of a frame: `S` and its walls across the ridge, `F` and the gable walls along it. */
export function frameAxes(roof: RoofGeometry) {
  const { L, W } = roof;
  return roof.axis === 'x'
    ? {
        axis: 'x' as const,
        S: L,
        F: W,
        hAt: (s: number) => roof.h(s, 0),
        sWalls: ['wallA', 'wallC'] as [WallId, WallId],
        fWalls: ['wallB', 'wallD'] as [WallId, WallId],
      }
    : {
        axis: 'y' as const,
        S: W,
        F: L,
        hAt: (s: number) => roof.h(0, s),
        sWalls: ['wallB', 'wallD'] as [WallId, WallId],
        fWalls: ['wallA', 'wallC'] as [WallId, WallId],
      };
}

/** The frame of one room. `ground`: that of the project; without it the room stands alone. */
export const designFrame = memoByRef(
  (
    chamber: WorkingChamber,
    build: BuildSettings = DEFAULT_BUILD,
    ground: GroundLevels = projectGroundLevels([chamber], build),
  ): FrameDesign => {
    const settings = usableBuild(build);
    const { input } = chamber;
    const warnings: string[] = [];
    const roof = roofGeom(input.room, input.roof);
    const { axis, S, F, sWalls, fWalls, hAt } = frameAxes(roof);
    const { cos } = roof;
    const snow = snowLoad(settings);

    const panel = roofPanel(input, (snow * LOAD_FACTORS.snow) / G);
    const slopeM = roof.run / cos;
    const chosen = purlinStep(panel.thicknessMm, slopeM, panel.snowKgf);
    if (!chosen.carries) {
      warnings.push(
        `Кровельная панель ${panel.thicknessMm} мм не несёт расчётный снег ${fixed(panel.snowKgf, 0)} кгс/м² даже при шаге прогонов ${numFixed(chosen.stepM, 1)} м (${fixed(chosen.allowKgf, 0)} кгс/м²): возьмите панель толще.`,
      );
    }
    const { places, spacing } = purlinPlaces(roof, chosen.stepM, input.roof?.lowWall);

    const bays = stepsIn(F, settings.stepM);
    const step = F / bays;
    const frames = frameLines(chamber, F, bays, fWalls);
    const kept = frames.filter((frame) => frame.kept).length;
    let spans = stepsIn(S, settings.maxSpanM);
    if (roof.kind === 'gable' && spans > 1 && spans % 2 === 1) spans += 1; // a row stands under the ridge
    const span = S / spans;

    // Loads, kPa on the plan.
    const panels = (panel.kgM2 * G) / cos;
    const purlin = pickPurlin(step, spacing, { roofing: panels, snow }, ROUNDS);
    if (!purlin.carries) warnings.push(purlinWarning(purlin, 'рам', step));
    const roofing = panels + (purlin.section.mass * G) / spacing;
    const { rafter, beam, own } = sizeRafter({ roof, span, spans, step, S }, roofing, snow, chosen.stepM);
    warnings.push(...rafterWarnings(beam, span));
    const design = roofing * LOAD_FACTORS.roofing + own * LOAD_FACTORS.steel + snow * LOAD_FACTORS.snow;

    const structureM = purlin.section.h / 1000 + rafter.depth;
    const rows = columnRowsOf(chamber, S, spans, sWalls, (at) => ({
      h: roundCm(hAt(at)),
      colH: roundCm(Math.max(1, hAt(at) - structureM)),
    }));
    const columnRows = rows.filter(({ onWall }) => !onWall);
    if (columnRows.length === 0) {
      warnings.push(
        'Каркас опирается на стены здания с двух сторон: колонн нет, ригели на столиках — проверьте стены здания на эту нагрузку.',
      );
    }
    const H = Math.max(1, ...columnRows.map(({ colH }) => colH));
    const windM = roof.high + panel.thicknessMm / 1000;
    const wind = windLoad(settings, windM);
    const push = wind.kPa * LOAD_FACTORS.wind * step; // kN on a metre of height of one frame
    const moment = cladColumnMoment(push, H, 0, Math.max(1, columnRows.length));
    const eave = input.roof?.eaveM ?? DEFAULT_ROOF_EAVE_M;
    const axialOf = (row: ColumnRow) =>
      design * step * ((row === rows[0] ? eave : span / 2) + (row === rows.at(-1) ? eave : span / 2));
    const axial = Math.max(0, ...columnRows.map(axialOf));
    const column = pickColumn(H, axial, moment, warnings);

    const footings = (mark: string, under: ColumnRow[]) => {
      if (under.length * kept === 0) return [];
      const forces = { axial: Math.max(...under.map(axialOf)), moment, uplift: 0 };
      const { section, embed } = column;
      const count = under.length * kept;
      return [designFooting(mark, count, forces, section, embed, settings, warnings, ground.depth)];
    };
    const outer = columnRows.filter(({ wall }) => wall);
    const inner = columnRows.filter(({ wall }) => !wall);
    const foundations = [...footings('ФК1', outer), ...footings('ФК2', inner)];
    const supports = {
      rafter: kept * (rows.length - columnRows.length),
      purlin: (frames.length - kept) * places.length,
    };

    const slopeStep = spacing / cos;
    const members = [
      beam
        ? memberRow('Ригели рам', beam, (span / cos) * spans, kept, RAFTER_FITTINGS, {
            force: `пролёт ${numFixed(span, 1)} м, q = ${numFixed(design * step, 1)} кН/м`,
          })
        : trussRow(rafter, span, kept * spans, kept),
      memberRow('Прогоны', purlin.section, F, places.length, FITTINGS, {
        force: `пролёт ${numFixed(step, 1)} м, шаг по скату ${numFixed(slopeStep, 1)} м`,
      }),
      ...columnMembers(column, columnRows, kept, ground, { axial, moment }),
      ...supportMembers(supports),
    ];
    members.push(bracingRow(members, settings.bracingPct));
    warnings.push(...siteWarnings(input, kept * columnRows.length, rows, supports));

    return {
      chamberId: chamber.id,
      name: chamber.name,
      geo: {
        kind: roof.kind,
        L: roof.L,
        W: roof.W,
        low: roof.low,
        high: roof.high,
        axis,
        run: roof.run,
        pct: roof.pct,
        deg: roof.deg,
        cos,
      },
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
      columns: kept * columnRows.length,
      supports,
      panel: {
        thicknessMm: panel.thicknessMm,
        filler: panel.filler,
        kgM2: roundCm(panel.kgM2),
        qKgf: roundTo(panel.snowKgf, 1),
        allowKgf: roundTo(chosen.allowKgf, 1),
        twoSpan: chosen.continuous,
      },
      loads: loadTable({ panel, purlin, rafter, roofing, own, snow, wind, windM }, settings),
      members,
      steelKg: massOf(members),
      foundations,
      ground,
      warnings,
    };
  },
);

function frameLines(
  chamber: WorkingChamber,
  F: number,
  bays: number,
  [first, last]: [WallId, WallId],
): FrameLine[] {
  return Array.from({ length: bays + 1 }, (_, i) => {
    const wall = i === 0 ? first : i === bays ? last : undefined;
    const at = (F * i) / bays;
    return wall ? { at, kept: !isBearingWall(chamber, wall), wall } : { at, kept: true };
  });
}

function columnRowsOf(
  chamber: WorkingChamber,
  S: number,
  spans: number,
  [first, last]: [WallId, WallId],
  heightsAt: (at: number) => Pick<ColumnRow, 'h' | 'colH'>,
): ColumnRow[] {
  return Array.from({ length: spans + 1 }, (_, i) => {
    const wall = i === 0 ? first : i === spans ? last : undefined;
    const at = (S * i) / spans;
    const row = { at, ...heightsAt(at) };
    return wall ? { ...row, onWall: isBearingWall(chamber, wall), wall } : { ...row, onWall: false };
  });
}

/** The roof panel of the room under a design snow in kgf/m². */
function roofPanel(input: ChamberInput, snowKgf: number) {
  const thicknessMm = surfaceOf(input, 'ceiling')?.layers.at(-1)?.thicknessMm ?? 100;
  const filler = panelFiller(input, 'ceiling');
  return { thicknessMm, filler, kgM2: panelWeight(filler, thicknessMm), snowKgf };
}

/** `beam`: absent where the rafters are trusses. `own`: their weight, kPa on the plan. */
function sizeRafter(
  frame: { roof: RoofGeometry; span: number; spans: number; step: number; S: number },
  roofing: number,
  snow: number,
  purlinStepM: number,
): { rafter: Rafter; beam?: SteelSection; own: number } {
  const { roof, span, spans, step, S } = frame;
  const weightOf = ({ mass }: Rafter) => (mass * G) / (S * step);
  const sizeUnder = (own: number): { rafter: Rafter; beam?: SteelSection } => {
    const design =
      (roofing * LOAD_FACTORS.roofing + own * LOAD_FACTORS.steel + snow * LOAD_FACTORS.snow) * step;
    const normative = (roofing + own + snow) * step;
    if (span <= MAX_BEAM_SPAN_M + 1e-9) {
      const beam = pickSection(IBEAMS, (one) =>
        carriesBeam(one, span, { design, normative }, deflectionLimit(span)),
      );
      const mass = (span / roof.cos) * spans * beam.mass * RAFTER_FITTINGS;
      return { beam, rafter: { kind: 'beam', section: beam.name, mass, depth: beam.h / 1000 } };
    }
    const truss = designTruss(span, design, {
      roof: roof.kind === 'gable' && spans === 1 ? 'gable' : 'shed',
      slopePct: roof.pct,
      purlinStepM: purlinStepM * roof.cos,
      trussEndM: TRUSS_END_M,
      overhangM: 0,
    });
    const section = `${truss.top.name} / ${truss.bot.name}`;
    const mass = truss.mass * spans;
    return { rafter: { kind: 'truss', section, mass, depth: TRUSS_END_M, truss } };
  };
  let sized = sizeUnder(0.12);
  for (let round = 1; round < ROUNDS; round++) sized = sizeUnder(weightOf(sized.rafter));
  return { ...sized, own: weightOf(sized.rafter) };
}

function rafterWarnings(beam: SteelSection | undefined, span: number): string[] {
  const spanText = numFixed(span, 1);
  if (!beam) {
    return [
      `Пролёт ${spanText} м больше 12 м: ригели — фермы высотой от 0,6 м на опоре; низ фермы занимает высоту внутри камеры (проверьте место под воздухоохладители и стеллажи).`,
    ];
  }
  if (beam !== IBEAMS.at(-1)) return [];
  return [
    `Ригель ${beam.name} на пределе сортамента при пролёте ${spanText} м — уменьшите шаг рам или поставьте средний ряд колонн.`,
  ];
}

interface FrameLoads {
  panel: ReturnType<typeof roofPanel>;
  purlin: Purlin;
  rafter: Rafter;
  /** kPa on the plan, the rafters' own weight last. */
  roofing: number;
  snow: number;
  own: number;
  wind: ReturnType<typeof windLoad>;
  /** The height at which the wind counts. */
  windM: number;
}

function loadTable(loads: FrameLoads, { snow, wind, terrain }: BuildSettings): LoadRow[] {
  const { panel, purlin, rafter, windM } = loads;
  const { w0, k, kPa } = loads.wind;
  const panels = `${panel.filler} ${panel.thicknessMm} мм ≈ ${numFixed(panel.kgM2, 1)} кг/м²`;
  const site = `район ${wind}, w0 = ${num(w0, 2)} кПа, тип местности ${terrain}`;
  return [
    loadRow(
      'Кровельные панели и прогоны',
      loads.roofing,
      LOAD_FACTORS.roofing,
      `${panels}, прогоны ${purlin.section.name}`,
    ),
    loadRow(
      'Ригели (собственный вес)',
      loads.own,
      LOAD_FACTORS.steel,
      `${rafter.section}, ${fixed(rafter.mass, 0)} кг на раму`,
    ),
    loadRow('Снег', loads.snow, LOAD_FACTORS.snow, `район ${snow}, Sg = ${num(loads.snow, 2)} кПа, μ = 1`),
    loadRow('Ветер', kPa, LOAD_FACTORS.wind, `${site}, k(${numFixed(windM, 1)} м) = ${num(k, 2)}`),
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
  column: Column,
  rows: readonly ColumnRow[],
  frames: number,
  ground: GroundLevels,
  { axial, moment }: { axial: number; moment: number },
): MemberRow[] {
  if (rows.length * frames === 0) return [];
  const lengths = rows.map(({ colH }) => columnLength(column, colH, ground));
  const total = sumOf(lengths);
  return [
    {
      role: 'Колонны',
      section: column.section.name,
      length: roundCm(Math.max(...lengths)),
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

/** What the engineer must look at besides the sections. */
function siteWarnings(
  { room }: ChamberInput,
  columns: number,
  rows: readonly ColumnRow[],
  supports: FrameDesign['supports'],
): string[] {
  const warnings: string[] = [];
  if (room.tRoom < 0 && columns > 0) {
    warnings.push(
      `Камера ${numFixed(room.tRoom, 1)} °C: колонны внутри проходят через утеплённый пол — нужен терморазрыв в базе колонны (опорная плита на термовкладыше) или колонны вынести наружу.`,
    );
  }
  const highest = Math.max(...rows.map(({ h }) => h));
  if (highest > 6.5) {
    warnings.push(
      `Стены выше 6,5 м (${numFixed(highest, 1)} м): стеновым панелям нужны ригели фахверка — в каркас не включены, уточните у проектировщика.`,
    );
  }
  if (supports.rafter + supports.purlin > 0) {
    warnings.push(
      'Опора на стену существующего здания: нужна проверка стены (обследование, расчёт закладных и анкеров) — без неё опорные узлы не применять.',
    );
  }
  return warnings;
}
