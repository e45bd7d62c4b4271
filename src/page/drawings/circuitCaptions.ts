// What the scheme of the refrigerant circuit says and where its numbers stand.
import { NODE } from '../../core/refrigeration/nodeNumbers.ts';
import type { SystemDesign } from '../../core/refrigeration/systemDesign.ts';
import { compressorsWord } from '../../core/refrigeration/unitWords.ts';
import { num, numFixed } from '../../core/text/numbers.ts';

/** The lines of the circuit; the hot gas runs only with its defrost. */
export const SCHEME_COLOURS = {
  discharge: 'var(--scheme-discharge)',
  liquid: 'var(--scheme-liquid)',
  suction: 'var(--scheme-suction)',
  hotGas: 'var(--scheme-hot-gas)',
};

/** Where the number of a node stands. Controller and remote monitoring are no part of the circuit. */
export const NODE_MARKERS: readonly (readonly [n: number, x: number, y: number])[] = [
  [NODE.unit, 52, 270],
  [NODE.oilSeparator, 58, 192],
  [NODE.highPressureSwitch, 166, 92],
  [NODE.condenser, 322, 84],
  [NODE.receiver, 404, 182],
  [NODE.shutOffValve, 404, 304],
  [NODE.filterDrier, 493, 304],
  [NODE.sightGlass, 530, 304],
  [NODE.solenoidValve, 561, 304],
  [NODE.expansionValve, 576, 222],
  [NODE.cooler, 706, 112],
  [NODE.accumulator, 225, 408],
  [NODE.lowPressureSwitch, 176, 396],
  [NODE.gauges, 36, 232],
  [NODE.crankcaseHeater, 140, 300],
  [NODE.vibrationDampers, 118, 258],
  [NODE.pipes, 445, 348],
  [NODE.condensingPressureRegulator, 275, 70],
  [NODE.frequencyConverter, 96, 396],
  [NODE.hotGasDefrost, 676, 86],
  [NODE.leakDetector, 476, 400],
  [NODE.heatRecovery, 138, 139],
];

/** Under the compressor, in one or two lines. */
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

/** Under the condenser: what its duty rests on, and the margin that it is chosen with. */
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
