// What the compressors of a unit are chosen for.
import { BRANDS, type CompressorBrand } from '../../../core/refrigeration/compressors.ts';
import type { SystemDesign } from '../../../core/refrigeration/systemDesign.ts';

export function makerOf({ type, brand }: SystemDesign['unit']): CompressorBrand {
  return BRANDS[type].find(({ name }) => name === brand) ?? BRANDS[type][0]!;
}

/** What each compressor of the unit has to give. */
export function dutyEachW({ qComp, unit }: SystemDesign): number {
  return (qComp * 1000) / unit.count;
}
