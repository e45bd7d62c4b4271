// What the compressors of a unit are chosen for.
import type { SystemDesign } from '../../../../core/refrigeration/systemDesign.ts';
import { BRANDS, type CompressorBrand } from '../../../../core/refrigeration/unit/compressors.ts';

export function makerOf({ type, brand }: SystemDesign['unit']): CompressorBrand {
  return BRANDS[type].find(({ name }) => name === brand) ?? BRANDS[type][0]!;
}

/** What each compressor of the unit has to give. */
export function dutyEachW({ qComp, unit }: SystemDesign): number {
  return (qComp * 1000) / unit.count;
}
