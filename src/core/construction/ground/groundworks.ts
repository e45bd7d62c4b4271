// What is built on the ground under the rooms: the plinth below their outer walls, earth works and floors.
import { roundCm } from '../../plan/rects.ts';
import type { AnyChamber, BuildSettings } from '../../records.ts';
import { decimalText, roundTo, sumOf } from '../../text/numbers.ts';
import type { BuildItem } from '../buildItems.ts';
import { usableBuild } from '../buildSettings.ts';
import { inMm, panelSettings } from '../panels/panelCut.ts';
import { panelMm } from '../panels/surfacePanels.ts';
import { type FloorArea, floorAreas, outerWallRun } from './floorAreas.ts';
import { isBaseHeated } from './floorHeating.ts';
import { floorLayers, layersMm } from './floorLayers.ts';
import { floorBuildUpMm, type GroundLevels, levelText } from './groundLevels.ts';

/** Band around the rooms that loses its topsoil too. */
const STRIP_BAND_M = 1;

/** A plinth that stands higher above the ground holds back the fill behind it. */
const RETAINING_M = 0.5;
const LOOSE_FACTOR = 1.2;

export interface PlinthWall {
  /** Length of the outer walls. */
  run: number;
  wallM: number;
  footM: number;
  footH: number;
  retaining: boolean;
  /** Height from the underside of its footing. */
  height: number;
  concreteM3: number;
  rebarKg: number;
  excavationM3: number;
  backfillM3: number;
}

export interface Earthworks {
  stripAreaM2: number;
  stripM3: number;
  /** Soil dug out where the floor reaches below the stripped ground. */
  cutM3: number;
  fillFloorM3: number;
  fillBandM3: number;
  fillPitsM3: number;
  /** Volume of the fill once it is compacted, and as it is brought. */
  fillM3: number;
  fillLooseM3: number;
}

/** The underside of a floor. */
interface FloorPiece {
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

/** Thickness of the plinth, width and height of its footing, m. */
export function plinthSizes({
  plinthAbove,
}: Pick<GroundLevels, 'plinthAbove'>): Pick<PlinthWall, 'wallM' | 'footM' | 'footH' | 'retaining'> {
  const retaining = plinthAbove > RETAINING_M;
  return { ...(retaining ? { wallM: 0.4, footM: 1 } : { wallM: 0.3, footM: 0.6 }), footH: 0.3, retaining };
}

/** The wall that carries the outer panels; nothing where there are no outer walls. */
function plinthWall(
  levels: GroundLevels,
  run: number,
  { rebarKgM3 }: Pick<BuildSettings, 'rebarKgM3'>,
): PlinthWall | undefined {
  if (run <= 0) return undefined;
  const { plinthAbove, depth } = levels;
  const { wallM, footM, footH, retaining } = plinthSizes(levels);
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

/**
 * The earth works: topsoil goes, compacted sand and gravel comes. `run`: length of the outer walls; `pits`: m³ around
 * the foundations.
 */
function earthworks(
  levels: GroundLevels,
  pieces: readonly FloorPiece[],
  run: number,
  pits: number,
  { topsoilMm }: Pick<BuildSettings, 'topsoilMm'>,
): Earthworks {
  const topsoil = Math.max(0, topsoilMm) / 1000;
  const band = run * STRIP_BAND_M + 4 * STRIP_BAND_M ** 2;
  const contour = sumOf(pieces.map(({ area }) => area));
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

/**
 * Floors, plinth and earth works of these rooms, among `all` of the project. `pits`: m³ to fill around their
 * footings.
 */
export function floorWorks(
  rooms: readonly AnyChamber[],
  all: readonly AnyChamber[],
  build: BuildSettings,
  levels: GroundLevels,
  pits: number,
): FloorWorks {
  const settings = usableBuild(build);
  const { prepMm, sandMm, slabMm } = settings;
  const floors = floorAreas(rooms, all);
  const sum = (some: readonly FloorArea[], figure: (floor: FloorArea) => number) => sumOf(some.map(figure));
  const area = sum(floors, ({ floor }) => floor);
  const heated = floors.filter(({ chamber }) => isBaseHeated(chamber, settings));
  const heatedArea = sum(heated, ({ floor }) => floor);
  const xpsM3 = sum(floors, ({ chamber, floor }) => floor * xpsMm(chamber)) / 1000;
  const underneathMm = layersMm(floorLayers(settings, 0, false), false);
  const pieces = floors.map(({ chamber, base }) => ({
    area: base,
    bottom: -(floorBuildUpMm(settings, chamber) + underneathMm) / 1000,
  }));
  const base = sumOf(pieces.map((piece) => piece.area));
  const run = outerWallRun(rooms, all);
  const plinth = plinthWall(levels, run, settings);
  const works: Omit<FloorWorks, 'items'> = {
    area,
    heated: heated.map(({ chamber }) => chamber),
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
      note: `гидроизоляция, утеплитель XPS по толщине пола камеры (вплотную к утеплителю стеновых панелей), плёнка, армированная плита ${decimalText(slabMm)} мм с топпингом`,
    },
    ground: levels,
    ...(plinth && { plinth }),
    earth: earthworks(levels, pieces, run, pits + (plinth?.backfillM3 ?? 0), settings),
  };
  return { ...works, items: floorItems(works, settings) };
}

/** Thickness of the insulation to lay, mm: 0 for a floor of sandwich panels, which is bought with the panels. */
function xpsMm({ input }: AnyChamber): number {
  return panelSettings(input).floorPanels ? 0 : panelMm(input, 'floor');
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
          `${decimalText(earth.stripAreaM2)} м² × ${decimalText(build.topsoilMm)} мм (контур камер и ${STRIP_BAND_M} м вокруг)`,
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
      spec: `${decimalText(plinth.run)} м, стенка ${inMm(plinth.wallM)} мм, подошва ${inMm(plinth.footM)}×${inMm(plinth.footH)} мм, верх ${levelText(ground.plinthTop)}, низ ${levelText(ground.bottom)}`,
      qty: plinth.concreteM3,
      unit: 'м³',
      kind: 'work',
      price: 'foundationPerM3',
    },
    {
      key: 'build|curb',
      title: 'Подбетонка под камеры (под полом и перегородками) по уплотнённой песчаной подушке',
      spec: `${decimalText(base.areaM2)} м² × ${decimalText(build.prepMm)} мм, песок ${decimalText(build.sandMm)} мм (${decimalText(base.sandM3)} м³)`,
      qty: base.m3,
      unit: 'м³',
      kind: 'work',
      price: 'curbPerM3',
    },
    {
      key: 'build|floor',
      title: 'Пол камер: гидроизоляция, укладка XPS, плёнка, армированная плита с топпингом',
      spec: `плита ${decimalText(build.slabMm)} мм`,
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
