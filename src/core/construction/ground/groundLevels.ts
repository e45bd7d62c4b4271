// The heights of a site: the floor above the ground, the top of the plinth, the underside of the foundations. Levels
// count from the finished floor, depths from the ground; both in metres.
import { roundCm, roundMm } from '../../plan/rects.ts';
import type { AnyChamber, BuildSettings, SoilId } from '../../records.ts';
import { type Remark, type RemarkCode, remark } from '../../remark.ts';
import { numFixed, roundUp } from '../../text/numbers.ts';
import { usableBuild } from '../buildSettings.ts';
import { inMm } from '../panels/panelCut.ts';
import { panelMm } from '../panels/surfacePanels.ts';
import { SOILS } from '../siteLoads.ts';
import { siteRemarks } from '../siteSources.ts';
import { floorLayers, layersMm } from './floorLayers.ts';

/** Floor above the ground for a truck at the dock. */
export const DOCK_RISE_M = 1.2;

const MIN_RISE_M = 0.3;
const MIN_PLINTH_M = 0.15;
/** Depth of the foundations without a frost sum, and the least depth in any case. */
const FALLBACK_DEPTH_M = 1.5;
const MIN_DEPTH_M = 0.5;
/** СП 22.13330.2016. */
const FROST_FACTOR = 1.1;

/** What set the depth of the foundations. */
export type DepthBy = 'manual' | 'frost' | 'fallback' | 'bearing' | 'min';

export interface GroundLevels {
  /** Height of the floor above the ground. */
  rise: number;
  riseManual: boolean;
  /** Level of the ground: −rise. */
  z: number;
  plinthTop: number;
  /** Height of the plinth above the ground; negative where it ends in the ground. */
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

/** Depth from the floor to the waterproofing, mm. 0 where the construction part builds no floor. */
export function floorBuildUpMm(build: BuildSettings, { input }: AnyChamber): number {
  if (!build.enabled || input.existingBuilding) return 0;
  return layersMm(floorLayers(build, panelMm(input, 'floor'), false), true);
}

/** The rooms that are built on the ground: by themselves, or inside a room that is. */
export function groundChambers<C extends AnyChamber>(chambers: readonly C[]): C[] {
  const built = chambers.filter(({ input }) => !input.existingBuilding && !input.existingRoom);
  const byThemselves = new Set(built.filter(({ input }) => !input.inside).map(({ id }) => id));
  return built.filter(({ input }) => !input.inside || byThemselves.has(input.inside.id));
}

/** Design depth of frost by СП 22.13330.2016; nothing without a frost sum. */
function frostDepth(build: BuildSettings): number | undefined {
  const { frostMt, soil } = usableBuild(build);
  return frostMt === undefined ? undefined : roundCm(FROST_FACTOR * SOILS[soil].d0 * Math.sqrt(frostMt));
}

/** The rise that keeps water out of the rooms and the panels off the ground. */
export function defaultFloorRise(buildUp: number): number {
  return Math.max(MIN_RISE_M, roundUp(buildUp + MIN_PLINTH_M, 0.05));
}

/** The levels of ground, plinth and foundations. `buildUp`: that of the thickest floor, m. */
export function groundLevels(build: BuildSettings, buildUp: number): GroundLevels {
  const settings = usableBuild(build);
  const { soil, floorRiseM } = settings;
  const rise = roundCm(floorRiseM === undefined ? defaultFloorRise(buildUp) : Math.max(0, floorRiseM));
  const plinthAbove = roundMm(rise - buildUp);
  const frost = frostDepth(settings);
  const { depth, depthBy } = foundationDepth(settings, frost);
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

/** What is doubtful about these levels. */
export function groundRemarks(
  { rise, plinthAbove, depthBy }: GroundLevels,
  settings: BuildSettings,
): Remark[] {
  const remarks: Remark[] = [];
  const say = (code: RemarkCode, text: string) => remarks.push(remark(code, text));
  if (rise < MIN_RISE_M) {
    say('floorLow', `Пол на ${inMm(rise)} мм над землёй — меньше 300 мм: камеры заливает водой.`);
  }
  if (plinthAbove < MIN_PLINTH_M) {
    say(
      'panelsNearGround',
      `Низ стеновых панелей на ${inMm(plinthAbove)} мм над землёй — меньше 150 мм: поднимите пол или опустите пирог пола.`,
    );
  }
  if (depthBy === 'fallback') {
    say(
      'frostNotKnown',
      'Сумма морозов Mt для города не задана: глубина заложения 1,5 м принята условно — задайте Mt или глубину на «Стройке».',
    );
  }
  remarks.push(...siteRemarks(settings));
  if (isEstimate(depthBy, settings)) {
    say(
      'soilNotKnown',
      'Без инженерно-геологических изысканий глубина заложения и сопротивление грунта — оценка.',
    );
  }
  return remarks;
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

/** Whether the depth is an estimate, because nobody has looked into the ground. */
function isEstimate(depthBy: DepthBy, { bearingDepthM = 0 }: BuildSettings): boolean {
  return depthBy !== 'manual' && bearingDepthM === 0;
}

/** The one ground of a project: canopy and frames stand on the same floor. Ask with all rooms. */
export function projectGroundLevels(chambers: readonly AnyChamber[], build: BuildSettings): GroundLevels {
  const buildUps = groundChambers(chambers).map((chamber) => floorBuildUpMm(build, chamber));
  return groundLevels(build, Math.max(0, ...buildUps) / 1000);
}

/** Where wall panels stand: "−0,334", or "−0,284…−0,334" where floors differ. `buildUpsMm`: thickness of the floors. */
export function plinthTopText(buildUpsMm: readonly number[]): string {
  const levels = [Math.min(...buildUpsMm), Math.max(...buildUpsMm)].map((mm) => levelText(-mm / 1000));
  return [...new Set(levels)].join('…');
}

/**
 * Why the foundations go as deep as they do, for the notes of the drawings. `footings`: depths of those under columns,
 * whose sockets may need more than the ground asks for.
 */
export function groundText(
  levels: GroundLevels,
  build: BuildSettings,
  footings: readonly { depth: number }[] = [],
): string {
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
  const deepest = Math.max(depth, ...footings.map((footing) => footing.depth));
  const isDeeper = deepest > depth + 0.005;
  const sockets = `, фундаментов колонн — ${numFixed(deepest)} м по высоте стакана (подошва ${levelText(levels.z - deepest)})`;
  return `Глубина заложения ${isDeeper ? '' : 'фундаментов и '}цоколя — ${numFixed(depth)} м от планировочной отметки (подошва ${levelText(bottom)})${isDeeper ? sockets : ''}; грунт основания — ${text}; ${reasons[depthBy].filter((part) => part !== false).join('; ')}${survey}.`;
}

/** A level as drawings write it: −1,950. */
export function levelText(level: number): string {
  const sign = level > 1e-9 ? '+' : level < -1e-9 ? '−' : '±';
  return sign + numFixed(Math.abs(level), 3);
}
