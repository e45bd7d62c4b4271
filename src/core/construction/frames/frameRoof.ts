// What lies on the columns under a pitched roof: its panels, the purlins under them, and the rafters.
import type { ChamberInput } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import type { RoofGeometry } from '../../room/roof.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { fixed, numFixed } from '../../text/numbers.ts';
import { panelFiller } from '../panels/surfacePanels.ts';
import { type Purlin, pickPurlin, purlinRemarks } from '../steel/members.ts';
import {
  carriesBeam,
  deflectionLimit,
  G,
  IBEAMS,
  LOAD_FACTORS,
  pickSection,
  type SteelSection,
} from '../steel/sections.ts';
import { designTruss, type TrussDesign, trussRemarks } from '../steel/trusses.ts';
import type { FrameGrid } from './frameGrid.ts';
import { LEAST_PURLIN_STEP_M, panelWeight, purlinPlaces, purlinStep, RIDGE_M } from './roofPurlins.ts';

export interface FrameRoof extends SizedRafter {
  panel: RoofPanel;
  purlin: Purlin;
  /** Places of the purlins across the ridge, and their distance on the plan, m. */
  places: number[];
  spacing: number;
  /** Loads on the plan, kPa: panels and purlins, rafters, snow. */
  roofing: number;
  own: number;
  snow: number;
  /** The whole load with its load factors, and the permanent part of it without them. */
  design: number;
  permanent: number;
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

export interface Rafter {
  kind: 'beam' | 'truss';
  section: string;
  /** Mass of one frame, kg. */
  mass: number;
  depth: number;
  truss?: TrussDesign;
}

interface SizedRafter {
  rafter: Rafter;
  /** The rolled beam; absent where the rafters are trusses. */
  beam?: SteelSection;
}

/** The longest span of a rolled beam; beyond it rafters are trusses. */
const MAX_BEAM_SPAN_M = 12;
const TRUSS_END_M = 0.6;
/** Purlins and rafters carry themselves too: both are chosen again with their weight. */
const ROUNDS = 3;
/** Plates and offcuts of rafters. */
export const RAFTER_FITTINGS = 1.1;

/** Designs the roof on the frames. `snow`: kPa on the plan. */
export function frameRoof(input: ChamberInput, roof: RoofGeometry, grid: FrameGrid, snow: number): FrameRoof {
  const { panel, stepM } = roofPanel(input, roof, (snow * LOAD_FACTORS.snow) / G);
  const { places, spacing } = purlinPlaces(roof, stepM, input.roof?.lowWall, slopeParts(roof, grid));
  const panels = (panel.kgM2 * G) / roof.cos;
  const purlin = pickPurlin(grid.step, spacing, { roofing: panels, snow }, ROUNDS);
  const roofing = panels + (purlin.section.mass * G) / spacing;
  const sized = sizeRafter(roof, grid, { roofing, snow, spacing });
  const design = designLoad({ roofing, snow, own: sized.own });
  const permanent = roofing + sized.own;
  return { panel, purlin, places, spacing, roofing, snow, design, permanent, ...sized };
}

/** The room's panel under that snow, kgf/m², and how far apart its purlins may lie, m along the slope. */
function roofPanel(
  input: ChamberInput,
  { run, cos }: RoofGeometry,
  qKgf: number,
): { panel: RoofPanel; stepM: number } {
  const thicknessMm = surfaceOf(input, 'ceiling')?.layers.at(-1)?.thicknessMm ?? 100;
  const filler = panelFiller(input, 'ceiling');
  const { stepM, allowKgf, continuous } = purlinStep(thicknessMm, run / cos, qKgf);
  const kgM2 = panelWeight(filler, thicknessMm);
  return { panel: { thicknessMm, filler, kgM2, qKgf, allowKgf, twoSpan: continuous }, stepM };
}

function hasBeams(span: number): boolean {
  return span <= MAX_BEAM_SPAN_M + 1e-9;
}

/**
 * Parts of a slope with equally many purlins. Trusses carry them on the ends and in the middle of their panels, as between
 * these the chord would bend: the stretch of a slope over one truss has an even number of steps.
 */
function slopeParts({ run }: RoofGeometry, { span }: FrameGrid): number {
  return hasBeams(span) ? 1 : 2 * Math.max(1, Math.round(run / span));
}

function designLoad({ roofing, own, snow }: Pick<FrameRoof, 'roofing' | 'own' | 'snow'>): number {
  return roofing * LOAD_FACTORS.roofing + own * LOAD_FACTORS.steel + snow * LOAD_FACTORS.snow;
}

/** Chooses the rafter. `own`: the weight of the rafters, kPa on the plan. */
function sizeRafter(
  roof: RoofGeometry,
  { span, spans, step, S }: FrameGrid,
  { roofing, snow, spacing }: Pick<FrameRoof, 'roofing' | 'snow' | 'spacing'>,
): SizedRafter & { own: number } {
  const weightOf = ({ mass }: Rafter) => (mass * G) / (S * step);
  const sizeUnder = (own: number): SizedRafter => {
    const design = designLoad({ roofing, own, snow }) * step;
    const normative = (roofing + own + snow) * step;
    if (hasBeams(span)) {
      const beam = pickSection(IBEAMS, (one) =>
        carriesBeam(one, span, { design, normative }, deflectionLimit(span)),
      );
      const mass = (span / roof.cos) * spans * beam.mass * RAFTER_FITTINGS;
      return { beam, rafter: { kind: 'beam', section: beam.name, mass, depth: beam.h / 1000 } };
    }
    const truss = designTruss(span, design, {
      roof: roof.kind === 'gable' && spans === 1 ? 'gable' : 'shed',
      slopePct: roof.pct,
      purlinStepM: spacing,
      trussEndM: TRUSS_END_M,
      overhangM: 0,
      besideRidgeM: RIDGE_M,
    });
    const section = `${truss.top.name} / ${truss.bot.name}`;
    const mass = truss.mass * spans;
    return { rafter: { kind: 'truss', section, mass, depth: TRUSS_END_M, truss } };
  };
  let sized = sizeUnder(0.12);
  for (let round = 1; round < ROUNDS; round++) sized = sizeUnder(weightOf(sized.rafter));
  return { ...sized, own: weightOf(sized.rafter) };
}

/** What is too weak of a roof, and what its trusses take of the room. */
export function frameRoofRemarks(
  { panel: { thicknessMm, qKgf, allowKgf }, purlin, beam, rafter }: FrameRoof,
  { step, span }: FrameGrid,
): Remark[] {
  const remarks: Remark[] = [];
  if (allowKgf < qKgf) {
    const text = `Кровельная панель ${thicknessMm} мм не несёт расчётный снег ${fixed(qKgf, 0)} кгс/м² даже при шаге прогонов ${numFixed(LEAST_PURLIN_STEP_M, 1)} м (${fixed(allowKgf, 0)} кгс/м²): возьмите панель толще.`;
    remarks.push(remark('roofPanelTooWeak', text));
  }
  remarks.push(...purlinRemarks(purlin, 'рам', step));
  const spanText = numFixed(span, 1);
  if (!beam) {
    const text = `Пролёт ${spanText} м больше 12 м: ригели — фермы высотой от 0,6 м на опоре; низ фермы занимает высоту внутри камеры (проверьте место под воздухоохладители и стеллажи).`;
    remarks.push(remark('wideRafters', text), ...trussRemarks(rafter.truss!));
  } else if (beam === IBEAMS.at(-1)) {
    const text = `Ригель ${beam.name} на пределе сортамента при пролёте ${spanText} м — уменьшите шаг рам или поставьте средний ряд колонн.`;
    remarks.push(remark('steelAtLimit', text));
  }
  return remarks;
}
