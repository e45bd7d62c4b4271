// The construction drawings of the canopy.
import type { ComponentType } from 'react';
import type { CanopyDesign } from '../../../../core/construction/canopy/canopy.ts';
import type { BuildSettings } from '../../../../core/records.ts';
import { DrawingSheet, type DrawingSheetSpec } from '../../sheet/DrawingSheet.tsx';
import { type SheetMeta, stampOf } from '../sheetMeta.ts';
import { ColumnPlan } from './ColumnPlan.tsx';
import { CrossSection } from './CrossSection.tsx';
import { type CanopySheetProps, canopyView } from './canopyView.ts';
import { LongSection } from './LongSection.tsx';
import { NodesSheet } from './NodesSheet.tsx';
import { RoofPlan } from './RoofPlan.tsx';
import { TrussDrawing } from './TrussDrawing.tsx';

const SHEETS: readonly { id: string; title: string; Drawing: ComponentType<CanopySheetProps> }[] = [
  { id: 'dwg-plan', title: 'Схема расположения колонн, фундаментов и камер', Drawing: ColumnPlan },
  { id: 'dwg-roof', title: 'Схема расположения элементов покрытия', Drawing: RoofPlan },
  { id: 'dwg-sec1', title: 'Разрез 1-1 (поперечный)', Drawing: CrossSection },
  { id: 'dwg-sec2', title: 'Разрез 2-2 (продольный)', Drawing: LongSection },
  { id: 'dwg-truss', title: 'Ферма Ф1', Drawing: TrussDrawing },
  { id: 'dwg-nodes', title: 'Узлы. Ведомость металлоконструкций', Drawing: NodesSheet },
];

/** Ids of the sheets in their order. */
export const CANOPY_SHEET_IDS = SHEETS.map(({ id }) => id);

export function canopySheets(
  canopy: CanopyDesign,
  build: BuildSettings,
  meta: SheetMeta,
): DrawingSheetSpec[] {
  const view = canopyView(canopy, build);
  const stamps = SHEETS.map(({ id, title: sheetTitle }, i) =>
    stampOf(meta, id, {
      object: 'Навес над холодильными камерами',
      sheetTitle,
      sheet: i + 1,
      sheets: SHEETS.length,
    }),
  );
  const nodesSheet = stamps[CANOPY_SHEET_IDS.indexOf('dwg-nodes')]!.sheet;
  const hasLongSection = !meta.kr || meta.kr.no.has('dwg-sec2');
  return SHEETS.map(({ id, title, Drawing }, i) => ({
    id,
    title,
    svg: (
      <DrawingSheet id={id} stamp={stamps[i]!}>
        <Drawing view={view} nodesSheet={nodesSheet} hasLongSection={hasLongSection} />
      </DrawingSheet>
    ),
  }));
}
