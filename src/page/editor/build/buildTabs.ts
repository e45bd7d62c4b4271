import type { BuildDesigns } from '../../../core/construction/buildDesigns.ts';
import { translate } from '../../kit/texts/translate.ts';

/** The canopy's tab; a frame has that of its room. */
export const CANOPY_TAB = 'canopy';

/** What is designed, each with a picture of its own. */
export function buildTabs({ r, pb }: BuildDesigns): { id: string; title: string }[] {
  return [
    ...(r ? [{ id: CANOPY_TAB, title: translate('build.canopy') }] : []),
    ...(pb?.frames ?? []).map(({ chamberId, name }) => ({
      id: chamberId,
      title: translate('build.frameOf', { name }),
    })),
  ];
}
