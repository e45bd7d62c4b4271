// All construction drawings of a project, each set with its own numbers.
import { designCanopy } from '../../../core/construction/canopy/canopy.ts';
import { canopyEnabled, hasConstruction } from '../../../core/construction/construction.ts';
import type { BuildSettings, WorkingChamber } from '../../../core/records.ts';
import type { DrawingSheetSpec } from '../sheet/DrawingSheet.tsx';
import { canopySheets } from './canopy/canopySheets.tsx';
import { frameSets } from './frames/frameSets.ts';
import { frameSheets } from './frames/frameSheets.tsx';
import { inRoomWords } from './inRoomWords.tsx';
import type { SheetMeta } from './sheetMeta.ts';

/** The sheets of the construction part; none where it is off or has nothing to build. */
export function buildSheets(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
  meta: SheetMeta,
): DrawingSheetSpec[] {
  if (!build || !hasConstruction(chambers, build)) return [];
  return inRoomWords(chambers, [
    ...(canopyEnabled(chambers, build) ? canopySheets(designCanopy(chambers, build), build, meta) : []),
    ...frameSets(chambers, build).flatMap((set) => frameSheets(set, build, meta)),
  ]);
}
