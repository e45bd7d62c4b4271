// The engineering proposal as a list of plain blocks: sections write it, the pages lay it out, and only `Figure` knows
// the drawings. Texts hold plain blanks; the typography is added where they are drawn.
import type { CuttingNotes } from '../../../core/proposal/content/cuttingNotes.ts';
import type { StorageGroup } from '../../../core/proposal/content/storageFacts.ts';
import type { KpNumberedSection } from '../../../core/proposal/kpSheets.ts';
import type { BuildSettings, KpView3d, WorkingChamber } from '../../../core/records.ts';
import type { ElectricalScheme } from '../../../core/refrigeration/electrical/electrical.ts';
import type { SystemDesign } from '../../../core/refrigeration/systemDesign.ts';
import type { PaperSize } from './gostPaper.ts';

export type TkpBlock = TkpFlow | TkpTable;

interface Placed {
  key: string;
  size: PaperSize;
}

export interface TkpFlow extends Placed {
  kind: 'flow';
  /** Stays with what follows. */
  keepNext?: boolean;
  breakBefore?: boolean;
  /** Shrinks where it is higher than a page. */
  scalable?: boolean;
  /** A drawing that takes the rest of its page. */
  fill?: boolean;
  /** Name of the drawing, for the title block of its page. */
  sheet?: string;
  /** The section that begins here. */
  sec?: KpNumberedSection;
  node: TkpNode;
}

export interface TkpTable extends Placed, TableContent {
  kind: 'table';
  /** "4.2"; only with a title. */
  no?: string;
}

export interface TableContent {
  title?: string;
  cols: readonly TkpColumn[];
  rows: readonly TkpRow[];
  /** A look of its own. */
  cls?: 'calc' | 'price' | 'contents';
  noHead?: boolean;
  /** Note under the last row. */
  note?: string;
}

export interface TkpColumn {
  h: string;
  /** Width in per cent. */
  w: number;
  /** Right or centred; else left. */
  a?: 'r' | 'c';
}

export interface TkpRow {
  /** Cells of the row. The last one reaches over the columns that are left. */
  c: readonly TkpCell[];
  /** Heading of a group, total, or one of its items. */
  cls?: 'grp' | 'sum' | 'sub';
  /** The row must not end a page. */
  glue?: boolean;
}

/** `rich`: runs between double asterisks are bold. */
export type TkpCell = string | { text: string; note?: string; rich?: boolean };

export interface TkpFigure {
  /** "4.1". */
  no: string;
  title: string;
  drawing: TkpDrawing;
  /** Note under the caption. */
  note?: string;
}

/** What a flow block draws. */
export type TkpNode =
  | {
      draw: 'title';
      company: string;
      number: string;
      object: string;
      lines: readonly string[];
      dates: string;
    }
  | { draw: 'contents' }
  | { draw: 'section'; no: string; title: string }
  | { draw: 'appendix'; no: string; status: 'обязательное' | 'справочное'; title: string }
  | { draw: 'subheading'; no: string; title: string }
  | { draw: 'paragraph'; text: string }
  | { draw: 'note'; text: string }
  | { draw: 'figure'; figure: TkpFigure }
  /** A drawing with its tables on one page. */
  | { draw: 'sheet'; figure: TkpFigure; tables: readonly TkpTable[] }
  | { draw: 'agreement'; contractor: string }
  | { draw: 'requisites'; lines: readonly string[] }
  | { draw: 'signature'; post: string; name: string };

export type TkpDrawing =
  | {
      drawing: 'view3d';
      chambers: readonly WorkingChamber[];
      build: BuildSettings | undefined;
      view3d: KpView3d | undefined;
    }
  | {
      drawing: 'equipmentPlan';
      chambers: readonly WorkingChamber[];
      maxH: number;
      named: readonly string[] | undefined;
    }
  | { drawing: 'storage'; group: StorageGroup }
  | { drawing: 'refrigeration'; eq: SystemDesign; nodes: readonly number[]; plain: boolean }
  | { drawing: 'electric'; scheme: ElectricalScheme }
  | { drawing: 'cutting'; cut: CuttingNotes; chambers: readonly WorkingChamber[]; text: string };
