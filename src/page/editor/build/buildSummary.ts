import type { BuildDesigns } from '../../../core/construction/buildDesigns.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { translate } from '../../kit/texts/translate.ts';

/** "4,78 т". */
export function tonnesText(kg: number): string {
  return `${numFixed(kg / 1000)} т`;
}

/** Size, steel and columns of all that is designed, in one line. */
export function buildSummaryLine({ r, pb }: BuildDesigns): string {
  const canopy = r && {
    size: `${numFixed(r.L, 1)} × ${numFixed(r.B, 1)}`,
    steel: tonnesText(r.steelKg + r.hangersKg),
    columns: r.columns,
  };
  return [
    translate('build.results'),
    ...(canopy ? [translate('build.sumCanopy', canopy)] : []),
    ...(pb?.frames ?? []).map(({ name, steelKg, columns }) =>
      translate('build.sumFrame', { name, steel: tonnesText(steelKg), columns }),
    ),
  ].join(' · ');
}
