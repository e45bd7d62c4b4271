// What the rooms stand on: the height of the floor above the ground, footings, the plinth under the outer walls,
// earth works and floors. Levels count from the finished floor, depths from the ground; both in metres.
import { roundCm, roundMm } from '../plan/rects.ts';
import type { AnyChamber, BuildSettings, SoilId, Surface } from '../records.ts';
import { isWall, WALLS, wallLen } from '../room/surfaces.ts';
import { decimalText, fixed, numFixed, roundTo, roundUp } from '../text/numbers.ts';
import { type BuildItem, SOILS, usableBuild } from './buildSettings.ts';
import type { SteelSection } from './sections.ts';
import { panelMm } from './surfacePanels.ts';

/** Floor above the ground for a truck at the dock. */
export const DOCK_RISE_M = 1.2;
/** Band around the rooms that loses its topsoil too. */
export const STRIP_BAND_M = 1;
export const STRIP_BAND_LABEL = '1 м';

const MIN_RISE_M = 0.3;
const MIN_PLINTH_M = 0.15;
/** A plinth that stands higher above the ground holds back the fill behind it. */
const RETAINING_M = 0.5;
/** Without a frost sum, and the least one at all. */
const FALLBACK_DEPTH_M = 1.5;
const MIN_DEPTH_M = 0.5;
/** Of СП 22.13330.2016. */
const FROST_FACTOR = 1.1;
const LOOSE_FACTOR = 1.2;
/** Weights, kN/m³. */
const CONCRETE_KN = 24;
const SOIL_KN = 18;

/** Layers of the floor besides slab and insulation, mm. */
const TOPPING_MM = 3;
const FILM_MM = 1;
const WATERPROOFING_MM = 8;

/** What set the depth of the foundations. */
export type DepthBy = 'manual' | 'frost' | 'fallback' | 'bearing' | 'min';

export interface GroundLevels {
  /** Of the floor above the ground. */
  rise: number;
  riseManual: boolean;
  /** Of the ground: −rise. */
  z: number;
  plinthTop: number;
  /** Negative where the plinth ends in the ground. */
  plinthAbove: number;
  /** How deep the ground freezes; absent without a frost sum. */
  frost?: number;
  soil: SoilId;
  heaving: boolean;
  depth: number;
  depthBy: DepthBy;
  /** Level of the foundations' underside. */
  bottom: number;
}

/** Footings of one kind, each with a socket for a column. */
export interface Footing {
  mark: string;
  qty: number;
  /** Side and thickness of the base plate, and side of the pedestal on it. */
  B: number;
  hPlate: number;
  bColumn: number;
  depth: number;
  /** Of one footing; 0 where no base is wide enough. */
  concreteM3: number;
  rebarKg: number;
  excavationM3: number;
  pressure: string;
  uplift?: string;
}

/** What a column brings down to its footing, design values in kN and kN·m. */
export interface FootingForces {
  axial: number;
  moment: number;
  uplift: number;
}

export interface PlinthWall {
  /** Of the outer walls. */
  run: number;
  wallM: number;
  footM: number;
  footH: number;
  retaining: boolean;
  /** From the underside of its footing. */
  height: number;
  concreteM3: number;
  rebarKg: number;
  excavationM3: number;
  backfillM3: number;
}

export interface Earthworks {
  stripAreaM2: number;
  stripM3: number;
  /** Dug out where the floor reaches below the stripped ground. */
  cutM3: number;
  fillFloorM3: number;
  fillBandM3: number;
  fillPitsM3: number;
  /** Compacted, and as it is brought. */
  fillM3: number;
  fillLooseM3: number;
}

/** The underside of a floor. */
export interface FloorPiece {
  area: number;
  bottom: number;
}

export interface FloorWorks {
  area: number;
  /** The rooms with a heated base. */
  heated: AnyChamber[];
  heatedArea: number;
  xpsM3: number;
  base: { areaM2: number; m3: number; sandM3: number };
  floor: { area: number; heatedArea: number; xpsM3: number; slabM3: number; note: string };
  ground: GroundLevels;
  plinth?: PlinthWall;
  earth: Earthworks;
  items: BuildItem[];
}

/** From the floor down to the waterproofing, mm. 0 where the construction part builds no floor. */
export function floorBuildUpMm(build: BuildSettings, { input }: AnyChamber): number {
  const { enabled, slabMm } = usableBuild(build);
  if (!enabled || input.existingBuilding) return 0;
  return TOPPING_MM + slabMm + FILM_MM + panelMm(input, 'floor');
}

/** The rooms that are built on the ground. */
export function groundChambers<C extends AnyChamber>(chambers: readonly C[]): C[] {
  return chambers.filter(({ input }) => !input.existingBuilding && !input.existingRoom && !input.inside);
}

/** Design depth of frost by СП 22.13330.2016; nothing without a frost sum. */
export function frostDepth(build: BuildSettings): number | undefined {
  const { frostMt, soil } = usableBuild(build);
  return frostMt === undefined ? undefined : roundCm(FROST_FACTOR * SOILS[soil].d0 * Math.sqrt(frostMt));
}

/** The rise that keeps water out of the rooms and the panels off the ground. */
export function defaultFloorRise(buildUp: number): number {
  return Math.max(MIN_RISE_M, roundUp(buildUp + MIN_PLINTH_M, 0.05));
}

/** `buildUp` of the thickest floor, m. Doubts go into `warnings`. */
export function groundLevels(build: BuildSettings, buildUp: number, warnings?: string[]): GroundLevels {
  const settings = usableBuild(build);
  const { soil, floorRiseM } = settings;
  const rise = roundCm(floorRiseM === undefined ? defaultFloorRise(buildUp) : Math.max(0, floorRiseM));
  const plinthAbove = roundMm(rise - buildUp);
  const frost = frostDepth(settings);
  const { depth, depthBy } = foundationDepth(settings, frost);
  if (warnings) {
    if (rise < MIN_RISE_M) {
      warnings.push(`Пол на ${wholeMm(rise)} мм над землёй — меньше 300 мм: камеры заливает водой.`);
    }
    if (plinthAbove < MIN_PLINTH_M) {
      warnings.push(
        `Низ стеновых панелей на ${wholeMm(plinthAbove)} мм над землёй — меньше 150 мм: поднимите пол или опустите пирог пола.`,
      );
    }
    if (depthBy === 'fallback') {
      warnings.push(
        'Сумма морозов Mt для города не задана: глубина заложения 1,5 м принята условно — задайте Mt или глубину на «Стройке».',
      );
    }
    if (isEstimate(depthBy, settings)) {
      warnings.push(
        'Без инженерно-геологических изысканий глубина заложения и сопротивление грунта — оценка.',
      );
    }
  }
  return {
    rise,
    riseManual: floorRiseM !== undefined,
    z: 0 - rise,
    plinthTop: roundMm(-buildUp),
    plinthAbove,
    ...(frost !== undefined && { frost }),
    soil,
    heaving: SOILS[soil].heaving,
    depth,
    depthBy,
    bottom: roundMm(-rise - depth),
  };
}

function foundationDepth(
  { soil, foundationDepthM = 0, bearingDepthM = 0 }: BuildSettings,
  frost: number | undefined,
): { depth: number; depthBy: DepthBy } {
  if (foundationDepthM > 0) return { depth: roundCm(foundationDepthM), depthBy: 'manual' };
  let depth = MIN_DEPTH_M;
  let depthBy: DepthBy = 'min';
  if (SOILS[soil].heaving && frost === undefined) [depth, depthBy] = [FALLBACK_DEPTH_M, 'fallback'];
  else if (SOILS[soil].heaving && frost! > MIN_DEPTH_M) [depth, depthBy] = [frost!, 'frost'];
  if (bearingDepthM > depth) [depth, depthBy] = [bearingDepthM, 'bearing'];
  return { depth: roundCm(roundUp(depth, 0.05)), depthBy };
}

/** Nobody has looked into the ground. */
function isEstimate(depthBy: DepthBy, { bearingDepthM = 0 }: BuildSettings): boolean {
  return depthBy !== 'manual' && bearingDepthM === 0;
}

/** The one ground of a project: canopy and frames stand on the same floor. Ask with all rooms. */
export function projectGroundLevels(
  chambers: readonly AnyChamber[],
  build: BuildSettings,
  warnings?: string[],
): GroundLevels {
  const buildUps = groundChambers(chambers).map((chamber) => floorBuildUpMm(build, chamber));
  return groundLevels(build, Math.max(0, ...buildUps) / 1000, warnings);
}

/** Sizes a footing against the pressure on the soil, the tilt and the lift of the wind. */
export function designFooting(
  mark: string,
  qty: number,
  forces: FootingForces,
  column: Pick<SteelSection, 'h'>,
  embedment: number,
  { soilKPa, rebarKgM3 }: Pick<BuildSettings, 'soilKPa' | 'rebarKgM3'>,
  warnings: string[],
  foundationDepthM: number,
): Footing {
  const columnM = column.h / 1000;
  const axial = forces.axial / 1.25;
  const moment = forces.moment / 1.3;
  const bColumn = Math.max(0.9, roundUp(columnM + 2 * (0.075 + 0.2), 0.1));
  const depth = Math.max(foundationDepthM, embedment + 0.25 + 0.3);
  const kind = { mark, qty, bColumn, depth: roundCm(depth) };
  for (let B = Math.max(1.2, roundCm(bColumn + 0.3)); B <= MAX_BASE_M; B = roundTo(B + 0.1, 0.1)) {
    const hPlate = B <= 1.8 ? 0.3 : 0.45;
    const socket = (columnM + 0.15) ** 2 * embedment;
    const concrete = B ** 2 * hPlate + bColumn ** 2 * (depth - hPlate) - socket;
    const weight = CONCRETE_KN * concrete + SOIL_KN * (B ** 2 - bColumn ** 2) * (depth - hPlate);
    const mean = (axial + weight) / B ** 2;
    const eccentricity = moment / (axial + weight);
    const edge = mean * (1 + (6 * eccentricity) / B);
    const holds = mean <= soilKPa && edge <= 1.2 * soilKPa && eccentricity <= B / 4;
    if (!holds || 0.9 * weight < forces.uplift) continue;
    const concreteM3 = roundCm(concrete);
    return {
      ...kind,
      B,
      hPlate,
      concreteM3,
      rebarKg: roundTo(concreteM3 * rebarKgM3, 1),
      excavationM3: roundCm((B + 0.6) ** 2 * (depth + 0.1)),
      pressure: `p = ${fixed(mean, 0)} кПа, pmax = ${fixed(edge, 0)} кПа при R = ${soilKPa} кПа`,
      ...(forces.uplift > 0 && {
        uplift: `отрыв ${fixed(forces.uplift, 1)} кН < 0,9·G = ${fixed(0.9 * weight, 1)} кН`,
      }),
    };
  }
  warnings.push(`${mark}: подошва больше 4 м — нужен индивидуальный расчёт фундамента.`);
  const unknown = { concreteM3: 0, rebarKg: 0, excavationM3: 0, pressure: 'не подобран' };
  return { ...kind, B: MAX_BASE_M, hPlate: 0.45, ...unknown };
}

const MAX_BASE_M = 4;

/** Concrete of all footings, m³. */
export function footingConcrete(footings: readonly Footing[]): number {
  return footings.reduce((sum, { qty, concreteM3 }) => sum + qty * concreteM3, 0);
}

/** What must be filled again around the footings, m³. */
export function pitsFill(footings: readonly Footing[]): number {
  return footings.reduce(
    (sum, { qty, B, excavationM3, concreteM3 }) =>
      sum + qty * Math.max(0, excavationM3 - concreteM3 - blinding(B)),
    0,
  );
}

/** m³ under a square base: 0.1 m thick, 0.1 m wider on every side. */
function blinding(B: number): number {
  return (B + 0.2) ** 2 * 0.1;
}

/** The wall that carries the outer panels; nothing where there are no outer walls. */
export function plinthWall(
  levels: GroundLevels,
  run: number,
  { rebarKgM3 }: Pick<BuildSettings, 'rebarKgM3'>,
): PlinthWall | undefined {
  if (run <= 0) return undefined;
  const { plinthAbove, depth } = levels;
  const retaining = plinthAbove > RETAINING_M;
  const [wallM, footM, footH] = retaining ? [0.4, 1, 0.3] : [0.3, 0.6, 0.3];
  const height = plinthAbove + depth;
  const sectionOf = (tall: number) => wallM * Math.max(0, tall - footH) + footM * footH;
  const trench = (footM + 0.6) * (depth + 0.1);
  const concreteM3 = roundCm(run * sectionOf(height));
  return {
    run: roundCm(run),
    wallM,
    footM,
    footH,
    retaining,
    height: roundCm(height),
    concreteM3,
    rebarKg: roundTo(concreteM3 * rebarKgM3, 1),
    excavationM3: roundCm(run * trench),
    backfillM3: roundCm(run * Math.max(0, trench - sectionOf(depth) - (footM + 0.2) * 0.1)),
  };
}

/** Topsoil goes, compacted sand and gravel comes. `run` of the outer walls, `pits`: m³ around the foundations. */
export function earthworks(
  levels: GroundLevels,
  pieces: readonly FloorPiece[],
  run: number,
  pits: number,
  { topsoilMm }: Pick<BuildSettings, 'topsoilMm'>,
): Earthworks {
  const topsoil = Math.max(0, topsoilMm) / 1000;
  const band = run * STRIP_BAND_M + 4 * STRIP_BAND_M ** 2;
  const contour = pieces.reduce((sum, { area }) => sum + area, 0);
  const stripArea = topsoil > 0 ? contour + band : 0;
  const stripped = levels.z - topsoil;
  let cut = 0;
  let fillFloor = 0;
  for (const { area, bottom } of pieces) {
    if (bottom > stripped) fillFloor += area * (bottom - stripped);
    else cut += area * (stripped - bottom);
  }
  const fillBand = band * topsoil;
  // Soil that heaves would lift the foundations: it does not go back.
  const fillPits = levels.heaving ? Math.max(0, pits) : 0;
  const fill = fillFloor + fillBand + fillPits;
  return {
    stripAreaM2: roundCm(stripArea),
    stripM3: roundCm(stripArea * topsoil),
    cutM3: roundCm(cut),
    fillFloorM3: roundCm(fillFloor),
    fillBandM3: roundCm(fillBand),
    fillPitsM3: roundCm(fillPits),
    fillM3: roundCm(fill),
    fillLooseM3: roundCm(fill * LOOSE_FACTOR),
  };
}

/** How much of a wall the room shares with other rooms of the set, m. */
export function sharedWallLength(
  { input }: AnyChamber,
  surface: Surface,
  chambers: readonly AnyChamber[],
): number {
  if (!isWall(surface.id)) return 0;
  const isOurs = (id: string | undefined) => chambers.some((chamber) => chamber.id === id);
  const length = wallLen(surface.id, input.room);
  if (surface.parts) {
    return surface.parts
      .filter(({ via, chamberId }) => !via && isOurs(chamberId))
      .reduce((sum, { lenShare }) => sum + lenShare * length, 0);
  }
  return isOurs(surface.adjacentChamberId) ? length * (surface.linkShare ?? 1) : 0;
}

/** Length of the walls that no two rooms of the set share, m. */
export function outerWallRun(chambers: readonly AnyChamber[]): number {
  let run = 0;
  for (const chamber of chambers) {
    const { room, surfaces } = chamber.input;
    run += 2 * (room.length + room.width);
    for (const surface of surfaces) run -= sharedWallLength(chamber, surface, chambers);
  }
  return Math.max(0, run);
}

/** Floors, plinth and earth works of these rooms. `pits`: m³ to fill around their footings. */
export function floorWorks(
  chambers: readonly AnyChamber[],
  build: BuildSettings,
  levels: GroundLevels = groundLevels(build, 0),
  pits = 0,
): FloorWorks {
  const settings = usableBuild(build);
  const { prepMm, sandMm, slabMm, heatBelowC } = settings;
  const areaOf = ({ input: { room } }: AnyChamber) => room.length * room.width;
  const sum = (rooms: readonly AnyChamber[], figure: (room: AnyChamber) => number) =>
    rooms.reduce((total, room) => total + figure(room), 0);
  const area = sum(chambers, areaOf);
  const heated = chambers.filter(({ input }) => input.room.tRoom < heatBelowC);
  const heatedArea = sum(heated, areaOf);
  const xpsM3 = sum(chambers, (room) => (areaOf(room) * panelMm(room.input, 'floor')) / 1000);
  const pieces = chambers.map((chamber) => ({
    area: baseArea(chamber, chambers),
    bottom: -(floorBuildUpMm(settings, chamber) + WATERPROOFING_MM + prepMm + sandMm) / 1000,
  }));
  const base = pieces.reduce((total, piece) => total + piece.area, 0);
  const run = outerWallRun(chambers);
  const plinth = plinthWall(levels, run, settings);
  const works: Omit<FloorWorks, 'items'> = {
    area,
    heated,
    heatedArea,
    xpsM3,
    base: {
      areaM2: roundCm(base),
      m3: roundCm((base * prepMm) / 1000),
      sandM3: roundCm((base * sandMm) / 1000),
    },
    floor: {
      area: roundCm(area),
      heatedArea: roundCm(heatedArea),
      xpsM3: roundCm(xpsM3),
      slabM3: roundCm((area * slabMm) / 1000),
      note: `гидроизоляция, утеплитель XPS по толщине пола камеры (вплотную к утеплителю стеновых панелей), плёнка, армированная плита ${slabMm} мм с топпингом`,
    },
    ground: levels,
    ...(plinth && { plinth }),
    earth: earthworks(levels, pieces, run, pits + (plinth?.backfillM3 ?? 0), settings),
  };
  return { ...works, items: floorItems(works, settings) };
}

/** m² under a room and its walls; what two rooms share counts half for each. */
function baseArea(chamber: AnyChamber, chambers: readonly AnyChamber[]): number {
  const { room, surfaces } = chamber.input;
  const [a, b, c, d] = WALLS.map((wall) => panelMm(chamber.input, wall) / 1000);
  const shared = surfaces.reduce(
    (sum, surface) =>
      sum + (sharedWallLength(chamber, surface, chambers) * panelMm(chamber.input, surface.id)) / 1000,
    0,
  );
  return (room.length + a! + c!) * (room.width + b! + d!) - shared / 2;
}

function floorItems(works: Omit<FloorWorks, 'items'>, build: BuildSettings): BuildItem[] {
  const { base, earth, floor, ground, heated, plinth } = works;
  const dug = roundCm(earth.stripM3 + earth.cutM3);
  const items: (BuildItem | false | undefined)[] = [
    floor.xpsM3 > 0 && {
      key: 'build|xps',
      title: 'Утеплитель пола XPS',
      spec: 'по толщине пола камер',
      qty: floor.xpsM3,
      unit: 'м³',
      kind: 'supply',
      price: 'xpsPerM3',
    },
    dug > 0 && {
      key: 'build|strip',
      title: `Срезка растительного слоя (чернозёма)${earth.cutM3 > 0 ? ' и выемка грунта под пирог пола' : ''} с погрузкой и вывозом`,
      spec: joined([
        earth.stripM3 > 0 &&
          `${decimalText(earth.stripAreaM2)} м² × ${build.topsoilMm} мм (контур камер и ${STRIP_BAND_LABEL} вокруг)`,
        earth.cutM3 > 0 && `выемка ${decimalText(earth.cutM3)} м³`,
      ]),
      qty: dug,
      unit: 'м³',
      kind: 'work',
      price: 'stripPerM3',
    },
    earth.fillM3 > 0 && {
      key: 'build|fill',
      title: 'Обратная отсыпка ПГС слоями 0,2–0,3 м с уплотнением (Kупл ≥ 0,95)',
      spec: joined([
        earth.fillFloorM3 > 0 && `под полом до низа песчаной подушки ${decimalText(earth.fillFloorM3)} м³`,
        earth.fillBandM3 > 0 && `вместо чернозёма у стен ${decimalText(earth.fillBandM3)} м³`,
        earth.fillPitsM3 > 0 && `пазухи фундаментов и цоколя ${decimalText(earth.fillPitsM3)} м³`,
        `привезти ≈ ${decimalText(earth.fillLooseM3)} м³`,
      ]),
      qty: earth.fillM3,
      unit: 'м³',
      kind: 'work',
      price: 'fillPerM3',
    },
    plinth && {
      key: 'build|plinth',
      title: `Цоколь под наружными стенами камер${plinth.retaining ? ' — подпорная стенка засыпки' : ''}: монолитная стенка на ленточной подошве (земляные работы, подготовка, опалубка, армирование, бетон)`,
      spec: `${decimalText(plinth.run)} м, стенка ${wholeMm(plinth.wallM)} мм, подошва ${wholeMm(plinth.footM)}×${wholeMm(plinth.footH)} мм, верх ${levelText(ground.plinthTop)}, низ ${levelText(ground.bottom)}`,
      qty: plinth.concreteM3,
      unit: 'м³',
      kind: 'work',
      price: 'foundationPerM3',
    },
    {
      key: 'build|curb',
      title: 'Подбетонка под камеры (под полом и перегородками) по уплотнённой песчаной подушке',
      spec: `${base.areaM2} м² × ${build.prepMm} мм, песок ${build.sandMm} мм (${base.sandM3} м³)`,
      qty: base.m3,
      unit: 'м³',
      kind: 'work',
      price: 'curbPerM3',
    },
    {
      key: 'build|floor',
      title: 'Пол камер: гидроизоляция, укладка XPS, плёнка, армированная плита с топпингом',
      spec: `плита ${build.slabMm} мм`,
      qty: floor.area,
      unit: 'м²',
      kind: 'work',
      price: 'floorPerM2',
    },
    floor.heatedArea > 0 && {
      key: 'build|heat',
      title: 'Обогрев основания пола (греющий кабель в подбетонке)',
      spec: heated.map(({ name }) => name).join(', '),
      qty: floor.heatedArea,
      unit: 'м²',
      kind: 'work',
      price: 'floorHeatingPerM2',
    },
  ];
  return items.filter((item) => typeof item === 'object');
}

function joined(texts: readonly (string | false)[]): string {
  return texts.filter((text) => text !== false).join('; ');
}

/** Why the foundations go as deep as they do, for the notes of the drawings. */
export function groundText(levels: GroundLevels, build: BuildSettings): string {
  const settings = usableBuild(build);
  const { depth, depthBy, bottom, soil, heaving, frost } = levels;
  const { d0, text } = SOILS[soil];
  const byFrost =
    frost !== undefined &&
    `расчётная глубина промерзания df = kh·d0·√Mt = ${numFixed(FROST_FACTOR, 1)}·${numFixed(d0)}·√${numFixed(settings.frostMt, 1)} = ${numFixed(frost)} м (СП 22.13330.2016 п. 5.5)`;
  const reasons: Record<DepthBy, (string | false)[]> = {
    manual: ['задана вручную'],
    frost: [`по промерзанию: ${byFrost}`],
    fallback: ['сумма морозов Mt не задана — принято условно 1,50 м'],
    bearing: ['до несущего слоя по изысканиям', byFrost],
    min: [
      `${heaving ? 'промерзание меньше' : 'грунт непучинистый —'} конструктивно ${numFixed(depth)} м`,
      byFrost,
    ],
  };
  const survey = isEstimate(depthBy, settings)
    ? '. Без инженерно-геологических изысканий глубина и сопротивление грунта — оценка, уточняются по отчёту изысканий'
    : '';
  return `Глубина заложения фундаментов и цоколя — ${numFixed(depth)} м от планировочной отметки (подошва ${levelText(bottom)}); грунт основания — ${text}; ${joined(reasons[depthBy])}${survey}.`;
}

/** A level as drawings write it: −1,950. */
export function levelText(level: number): string {
  const sign = level > 1e-9 ? '+' : level < -1e-9 ? '−' : '±';
  return sign + numFixed(Math.abs(level), 3);
}

function wholeMm(metres: number): number {
  return roundTo(metres * 1000, 1);
}
