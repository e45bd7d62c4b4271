import type { KpModel } from '../../../core/proposal/content/kpModel.ts';
import { type KpSheetId, layoutSectionTitle } from '../../../core/proposal/kpSheets.ts';
import type { SheetDoc } from './sheetDoc.ts';
import { KpSheetTitle } from './sheetParts.tsx';

export interface LayoutTitleProps extends Pick<KpModel, 'schemes'> {
  doc: SheetDoc;
  id: KpSheetId;
  title: string;
  lead: string;
}

/** Title of a sheet that goes on with the layout; it opens the section where the plan is not shown. */
export function LayoutTitle({ schemes, title, ...props }: LayoutTitleProps) {
  return props.doc.no('layout') ? (
    <KpSheetTitle sec="layout" title={title} cont {...props} />
  ) : (
    <KpSheetTitle sec="layout" title={layoutSectionTitle({ schemes })} {...props} />
  );
}
