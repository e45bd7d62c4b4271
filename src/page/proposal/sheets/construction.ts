// What the construction part of a project builds, and what its sheet is called.
import { type CanopyDesign, designCanopy } from '../../../core/construction/canopy/canopy.ts';
import { canopyEnabled, framesEnabled } from '../../../core/construction/construction.ts';
import type { FrameDesign } from '../../../core/construction/frames/frame.ts';
import { designFrames } from '../../../core/construction/frames/frames.ts';
import type { BuildSettings, WorkingChamber } from '../../../core/records.ts';

/** What its figures are good for. */
export const SIZING_NOTE =
  'Предварительный подбор сечений по СП 16.13330 и СП 20.13330; ветер — средняя составляющая. Рабочий проект КМ и КЖ выполняется отдельно и добавляет пульсации ветра.';

export interface Construction {
  canopy?: CanopyDesign;
  frames: readonly FrameDesign[];
}

export function constructionOf(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
): Construction {
  return {
    ...(canopyEnabled(chambers, build) && { canopy: designCanopy(chambers, build) }),
    frames: framesEnabled(chambers, build) ? designFrames(chambers, build).frames : [],
  };
}

export function constructionTitle({ canopy, frames }: Construction): string {
  if (canopy && frames.length > 0) return 'Строительная часть: навес и каркас здания';
  return canopy ? 'Строительная часть и навес' : 'Строительная часть и каркас здания';
}
