// What the scheme of the refrigerant circuit says and where its numbers stand.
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

/** Where the number of a node stands. Controller (16) and remote monitoring (23) are no part of the circuit. */
export const NODE_MARKERS: readonly (readonly [n: number, x: number, y: number])[] = [
  [1, 52, 270],
  [2, 58, 192],
  [3, 166, 92],
  [4, 322, 84],
  [5, 404, 182],
  [6, 404, 304],
  [7, 493, 304],
  [8, 530, 304],
  [9, 561, 304],
  [10, 576, 222],
  [11, 706, 112],
  [12, 225, 408],
  [13, 176, 396],
  [14, 36, 232],
  [15, 140, 300],
  [17, 118, 258],
  [18, 445, 348],
  [19, 275, 70],
  [20, 96, 396],
  [21, 676, 86],
  [22, 476, 400],
  [24, 138, 139],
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
