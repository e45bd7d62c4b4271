// What the scheme of the refrigerant circuit says and where its numbers stand.
import { NODE } from '../../../core/refrigeration/nodeNumbers.ts';
import type { SystemDesign } from '../../../core/refrigeration/systemDesign.ts';
import { compressorsWord } from '../../../core/refrigeration/unit/unitWords.ts';
import { num, numFixed } from '../../../core/text/numbers.ts';
import { timesText } from './feederTable.ts';

/** Where the number of a node stands. Controller and remote monitoring are no part of the circuit. */
export const NODE_MARKERS: readonly (readonly [n: number, x: number, y: number])[] = [
  [NODE.unit, 50, 284],
  [NODE.oilSeparator, 58, 200],
  [NODE.highPressureSwitch, 120, 82],
  [NODE.condenser, 334, 104],
  [NODE.receiver, 344, 226],
  [NODE.shutOffValve, 408, 312],
  [NODE.filterDrier, 483, 312],
  [NODE.sightGlass, 514, 312],
  [NODE.solenoidValve, 522, 258],
  [NODE.expansionValve, 520, 216],
  [NODE.cooler, 714, 118],
  [NODE.accumulator, 240, 408],
  [NODE.lowPressureSwitch, 204, 397],
  [NODE.gauges, 34, 240],
  [NODE.crankcaseHeater, 54, 320],
  [NODE.vibrationDampers, 116, 258],
  [NODE.pipes, 445, 331],
  [NODE.condensingPressureRegulator, 286, 90],
  [NODE.frequencyConverter, 96, 397],
  [NODE.hotGasDefrost, 574, 92],
  [NODE.leakDetector, 476, 404],
  [NODE.heatRecovery, 154, 102],
];

/** The text under the compressor, in one or two lines. */
export function compressorCaption({
  unit: { count = 1, control },
}: {
  unit: Pick<SystemDesign['unit'], 'control'> & { count?: number };
}): string[] {
  if (count > 1) {
    const lead = { vfd: ['ПЧ на ведущем'], digital: ['ведущий цифровой'], steps: [], onoff: [] };
    return [compressorsWord(count), ...lead[control]];
  }
  const alone = { vfd: 'компрессор + ПЧ', digital: 'цифровой компрессор' };
  return [control === 'vfd' || control === 'digital' ? alone[control] : 'компрессор'];
}

/** The text under the condenser: what its duty rests on, and the margin that it is chosen with. */
export function condenserCaption({
  qkBasis,
  unit,
  qk,
  condMarginPct,
}: Pick<SystemDesign, 'qkBasis' | 'unit' | 'qk' | 'condMarginPct'>): string {
  const byCompressor = unit.count > 1 ? 'по компрессорам' : 'по компрессору';
  const basis = qkBasis.by === 'compressor' ? byCompressor : 'по требуемой';
  return condMarginPct > 0 ? `${basis} ${numFixed(qk, 1)} кВт + ${num(condMarginPct, 1)} %` : basis;
}

/** " × 18": one symbol stands for so many. */
export function timesSymbol({ nodes }: Pick<SystemDesign, 'nodes'>, node: number): string {
  return timesText(nodes.find(({ n }) => n === node)?.qty ?? 1);
}
