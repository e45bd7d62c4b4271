// Roof panels of a room with a pitched roof of its own: they lie up the slope on the purlins, and the roof
// stands out at the eaves and the verges unless it meets a higher wall.
import type { ChamberInput, WallId } from '../../records.ts';
import type { RoofGeometry } from '../../room/roof.ts';
import { WALL_LETTERS } from '../../room/surfaces.ts';
import { roundTo, roundUp } from '../../text/numbers.ts';
import { areaM2, inMm, orderLength, type PanelSurface, splitPanels } from './panelCut.ts';
import { panelFiller, panelMm } from './surfacePanels.ts';

export const ROOF_PANEL_WIDTH_MM = 1000;
/** A longer slope takes several rows of panels, mm. */
const ROOF_PANEL_MAX_MM = 13_500;
/** Overlap of two rows up the slope, over a purlin, mm. */
const ROOF_OVERLAP_MM = 300;
/** A verge is widened to whole panels up to this overhang, m. */
const MAX_VERGE_M = 0.5;

/** What a wall is to the roof over it. */
export interface RoofEdge {
  wallMm: number;
  /** The roof ends at this wall, which stands higher. */
  abuts: boolean;
}

/** The panels of a pitched roof, one surface for each slope. */
export function roofPanels(
  input: ChamberInput,
  g: RoofGeometry,
  edges: Readonly<Record<WallId, RoofEdge>>,
): PanelSurface[] {
  const { roof } = input;
  if (!roof || g.kind === 'flat') return [];
  const [leftWall, rightWall]: [WallId, WallId] = g.axis === 'y' ? ['wallA', 'wallC'] : ['wallB', 'wallD'];
  const [left, right] = [edges[leftWall], edges[rightWall]];
  const alongRidge = inMm(g.axis === 'y' ? g.L : g.W);
  const underRoof = alongRidge + left.wallMm + right.wallMm;
  const verge = vergeOverhang(underRoof, Math.max(0, roof.vergeM), [left, right]);
  const leftM = left.abuts ? 0 : verge;
  const rightM = right.abuts ? 0 : verge;
  const runMm = roundTo(underRoof + 1000 * (leftM + rightM), 1);
  const pieces = splitPanels(runMm, ROOF_PANEL_WIDTH_MM);
  const u0 = left.wallMm + 1000 * leftM;

  return g.eaveWalls.map((eaveWall, i): PanelSurface => {
    const { topWall } = g;
    const eave = edges[eaveWall];
    const top = topWall && edges[topWall];
    const eaveM = eave.abuts ? 0 : Math.max(0, roof.eaveM);
    const topM = !top || top.abuts ? 0 : Math.max(0, roof.vergeM);
    const toWall = eave.wallMm + 1000 * eaveM;
    const planMm = toWall + 1000 * (g.run + topM) + (top?.wallMm ?? 0);
    const slope = planMm / g.cos;
    const slopeMm = roundTo(slope, 1);
    const rows = rowsUp(slope);
    const area = areaM2(runMm, slope);
    return {
      id: 'ceiling',
      key: `ceiling${i + 1}`,
      title: topWall ? 'Кровля' : `Кровля, скат к стене ${WALL_LETTERS[eaveWall]}`,
      thicknessMm: panelMm(input, 'ceiling'),
      filler: panelFiller(input, 'ceiling'),
      runMm,
      lengthMm: slopeMm,
      startMm: roundTo(-u0, 1),
      pieces: pieces.map((piece) => ({ ...piece })),
      grossAreaM2: area,
      netAreaM2: area,
      roof: {
        kind: topWall ? 'shed' : 'gable',
        eaveWall,
        ...(topWall && { topWall }),
        slopeMm,
        planMm: roundTo(planMm, 1),
        spanM: g.run,
        rows,
        overlapMm: rows.length > 1 ? ROOF_OVERLAP_MM : 0,
        eaveM,
        topM,
        leftM,
        rightM,
        leftWall,
        rightWall,
        abut: {
          eave: eave.abuts,
          top: top?.abuts ?? false,
          left: left.abuts,
          right: right.abuts,
        },
        deg: g.deg,
        pct: g.pct,
        inner: {
          u0: roundTo(u0, 1),
          u1: roundTo(u0 + alongRidge, 1),
          s0: roundTo(toWall / g.cos, 1),
          s1: roundTo((toWall + 1000 * g.run) / g.cos, 1),
        },
      },
    };
  });
}

/** The overhang at the verges that meet no wall, m: widened so that whole panels cover the roof. */
function vergeOverhang(underRoofMm: number, overhangM: number, verges: readonly RoofEdge[]): number {
  const free = verges.filter(({ abuts }) => !abuts).length;
  const run = underRoofMm + 1000 * overhangM * free;
  const missing = roundUp(run, ROOF_PANEL_WIDTH_MM) - run;
  if (free === 0 || missing <= 0.5) return overhangM;
  const widened = overhangM + missing / free / 1000;
  return widened <= MAX_VERGE_M + 1e-9 ? widened : overhangM;
}

/** Lengths of the rows of panels that cover a slope. */
function rowsUp(slopeMm: number): number[] {
  const count =
    slopeMm <= ROOF_PANEL_MAX_MM + 1e-6
      ? 1
      : roundUp((slopeMm - ROOF_OVERLAP_MM) / (ROOF_PANEL_MAX_MM - ROOF_OVERLAP_MM), 1);
  const length = orderLength((slopeMm + (count - 1) * ROOF_OVERLAP_MM) / count);
  return Array.from({ length: count }, () => length);
}
