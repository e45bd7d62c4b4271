// The construction set of the proposal: general data first, then the sheets that a price is made from, numbered as one.
import { designCanopy } from '../../../core/construction/canopy/canopy.ts';
import { canopyEnabled, hasConstruction } from '../../../core/construction/construction.ts';
import type { BuildSettings, WorkingChamber } from '../../../core/records.ts';
import type { DrawingSheetSpec } from '../sheet/DrawingSheet.tsx';
import type { SheetNumbering } from '../sheet/stamp.ts';
import { canopySheets } from './canopy/canopySheets.tsx';
import { frameSets } from './frames/frameSets.ts';
import { FRAME_SHEET_KINDS, frameSheetId, frameSheets } from './frames/frameSheets.tsx';
import { GENERAL_SHEET_ID, generalSheet } from './generalSheet.tsx';
import { inRoomWords } from './inRoomWords.tsx';
import type { SheetMeta } from './sheetMeta.ts';

/** Sheets of the canopy's own set: plan, cross section and nodes. */
export const KR_CANOPY_SHEETS = ['dwg-plan', 'dwg-sec1', 'dwg-nodes'];

/**
 * The numbering is settled before any sheet is built, because each sheet receives it through its
 * meta. The general sheet is made last, since it takes the finished list of the others, yet it
 * goes first in the result.
 */
export function krSheets(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
  meta: Omit<SheetMeta, 'kr'>,
): DrawingSheetSpec[] {
  // Without build settings or anything to construct the set is empty, with no general sheet
  // either.
  if (!build || !hasConstruction(chambers, build)) return [];
  const canopy = canopyEnabled(chambers, build) ? designCanopy(chambers, build) : undefined;
  const frames = frameSets(chambers, build);
  const numbered = {
    ...meta,
    kr: numberingOf(
      canopy !== undefined,
      frames.map(({ chamber }) => chamber.id),
    ),
  };
  // The filter holds the canopy to the ids that numberingOf has counted; another sheet let through
  // here would have no number. The note tells the general sheet which structure a sheet belongs
  // to, and is taken off again before the sheets are returned.
  const sheets: DrawingSheetSpec[] = [
    ...(canopy ? canopySheets(canopy, build, numbered) : [])
      .filter(({ id }) => KR_CANOPY_SHEETS.includes(id))
      .map((sheet) => ({ ...sheet, note: 'навес' })),
    ...frames.flatMap((set) =>
      frameSheets(set, build, numbered).map((sheet) => ({ ...sheet, note: set.frame.name })),
    ),
  ];
  return inRoomWords(chambers, [
    generalSheet(
      { chambers, build, sheets, ...(canopy && { canopy }), frames: frames.map(({ frame }) => frame) },
      numbered,
    ),
    ...sheets.map(({ note: _, ...sheet }) => sheet),
  ]);
}

function numberingOf(hasCanopy: boolean, frameIds: readonly string[]): SheetNumbering {
  // This order must match that of the sheets returned by krSheets: general, canopy, then frame by
  // frame.
  const order = [
    GENERAL_SHEET_ID,
    ...(hasCanopy ? KR_CANOPY_SHEETS : []),
    ...frameIds.flatMap((id) => FRAME_SHEET_KINDS.map((kind) => frameSheetId(id, kind))),
  ];
  // Numbers begin at 1. With a canopy, dwg-plan is 2 and the first frame sheet is 5; without one
  // that frame sheet is 2.
  return { code: 'КР', total: order.length, no: new Map(order.map((id, i) => [id, i + 1])) };
}
