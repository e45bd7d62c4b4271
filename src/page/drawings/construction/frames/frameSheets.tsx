// The construction drawings of a building with its own frame.
import type { ComponentType } from 'react';
import type { BuildSettings } from '../../../../core/records.ts';
import { DrawingSheet, type DrawingSheetSpec } from '../../sheet/DrawingSheet.tsx';
import { type SheetMeta, stampOf } from '../sheetMeta.ts';
import { FramePanels } from './FramePanels.tsx';
import { FramePlan } from './FramePlan.tsx';
import { FrameSection } from './FrameSection.tsx';
import type { FrameSet } from './frameSets.ts';
import { type FrameView, frameView, restsOnWalls } from './frameView.ts';

const SHEETS = [
  {
    kind: 'plan',
    title: (view) =>
      restsOnWalls(view) ? 'Схема колонн, фундаментов и опор на стену здания' : 'Схема колонн и фундаментов',
    Drawing: FramePlan,
  },
  { kind: 'sec', title: () => 'Разрез 1-1 поперёк конька', Drawing: FrameSection },
  { kind: 'panels', title: () => 'Раскладка кровельных и стеновых панелей', Drawing: FramePanels },
] as const satisfies FrameSheet[];

interface FrameSheet {
  kind: string;
  title: (view: FrameView) => string;
  Drawing: ComponentType<{ view: FrameView }>;
}

export type FrameSheetKind = (typeof SHEETS)[number]['kind'];

/** Kinds of sheets in their order. */
export const FRAME_SHEET_KINDS: readonly FrameSheetKind[] = SHEETS.map(({ kind }) => kind);

/** Ids of rooms may hold anything, a file name may not: what does not fit in becomes its number, as in "a_w.b". */
export function frameSheetId(chamberId: string, kind: FrameSheetKind): string {
  const safe = chamberId.replace(/[^\p{L}\p{N}_-]/gu, (sign) => `_${sign.codePointAt(0)!.toString(36)}.`);
  return `frm-${safe}-${kind}`;
}

export function frameSheets(set: FrameSet, build: BuildSettings, meta: SheetMeta): DrawingSheetSpec[] {
  const view = frameView(set, build);
  const { chamber } = set;
  const object = `${chamber.name}: здание из сэндвич-панелей со скатной кровлей`;
  return SHEETS.map(({ kind, title: titleOf, Drawing }, i) => {
    const id = frameSheetId(chamber.id, kind);
    const title = titleOf(view);
    const stamp = stampOf(meta, id, { object, sheetTitle: title, sheet: i + 1, sheets: SHEETS.length });
    return {
      id,
      title,
      svg: (
        <DrawingSheet id={id} stamp={stamp}>
          <Drawing view={view} />
        </DrawingSheet>
      ),
    };
  });
}
