// What every sheet gets. It stays the same while texts are typed: whoever shows those asks `useProposal`.
import type { ReactNode } from 'react';
import type { KpModel } from '../../../core/proposal/content/kpModel.ts';
import type { KpKind } from '../../../core/proposal/kpPdfName.ts';
import type { KpNoteSection, KpSectionId } from '../../../core/proposal/kpSections.ts';
import type { BuildSettings } from '../../../core/records.ts';
import type { KpPageCounts } from '../pages/pageKeeper.ts';
import type { AppendixEntry, SheetNumbers } from './sheetSet.ts';

/** One drawing of the sheets: their numbers, and how they are laid out. */
export interface SheetDoc extends SheetNumbers {
  /** The proposal that was asked for. */
  kind: KpKind;
  /** Length of the sales sheets: the long proposal of a combined look has the short ones, and appendices. */
  variant: KpKind;
  isCombined: boolean;
  /** The sheets have fields and buttons. */
  editing: boolean;
  /** While editing: how many pages each sheet takes on paper. */
  pages?: KpPageCounts;
  appendices: readonly AppendixEntry[];
  /** The letter of each appendix. */
  appx: Readonly<Record<string, string>>;
}

export interface SheetProps {
  doc: SheetDoc;
  m: KpModel;
  build: BuildSettings | undefined;
  /** Whether a section of `KP_SECTIONS` is shown. */
  on: (section: KpSectionId) => boolean;
  /** While editing, the button that hides the section. */
  hide: (section: KpSectionId) => ReactNode;
  /** The engineer's note to the section; while editing, its field. */
  note: (section: KpNoteSection) => ReactNode;
}

/** "на листе 5": where a reader finds what stands on another sheet. */
export function sheetRef({ no, appendices }: SheetDoc, sheet: Parameters<SheetDoc['no']>[0]): string {
  const page = no(sheet);
  if (page) return `на листе ${page}`;
  return appendices.length > 0 ? 'в приложениях' : 'в развёрнутой версии КП';
}
