import { roomWords } from '../../../core/construction/roomWords.ts';
import type { WorkingChamber } from '../../../core/records.ts';
import type { DrawingSheetSpec } from '../sheet/DrawingSheet.tsx';
import { SheetWords } from '../sheet/sheetWords.ts';

/** The sheets in the words of their object: of a dry store they speak of rooms, not of chambers. */
export function inRoomWords(
  chambers: readonly WorkingChamber[],
  sheets: readonly DrawingSheetSpec[],
): DrawingSheetSpec[] {
  const say = roomWords(chambers);
  return sheets.map(({ svg, ...sheet }) => ({
    ...sheet,
    title: say(sheet.title),
    svg: <SheetWords value={say}>{svg}</SheetWords>,
  }));
}
