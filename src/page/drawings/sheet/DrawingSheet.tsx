import type { ReactNode } from 'react';
import { useBrand } from '../../company/brandContext.ts';
import { CONSTRUCTION_FORM } from './constructionForm.ts';
import { FRAME, INK, LINE_WEIGHTS, SHEET_FONT, SHEET_SIZE } from './paper.ts';
import type { SheetStamp } from './stamp.ts';
import { TitleBlock } from './TitleBlock.tsx';

/** One finished sheet of a set. */
export interface DrawingSheetSpec {
  /** Id of the sheet's root element; the name of its file too. */
  id: string;
  title: string;
  svg: ReactNode;
  /** What it belongs to, in the list of sheets. */
  note?: string;
}

export interface DrawingSheetProps {
  id: string;
  stamp: SheetStamp;
  children: ReactNode;
}

/**
 * A framed sheet with its title block. It leaves the page as a file: looks are attributes, and nothing comes from
 * outside. Its size on screen is the caller's, who finds it by its class.
 */
export function DrawingSheet({ id, stamp, children }: DrawingSheetProps) {
  const company = useBrand().brand.name ?? '';
  const { width, height } = SHEET_SIZE;
  return (
    <svg
      xmlns="http://www.w3.org/2000/svg"
      id={id}
      className="dwg-sheet"
      viewBox={`0 0 ${width} ${height}`}
      fontFamily={SHEET_FONT}
      role="img"
      aria-label={stamp.sheetTitle}
    >
      <rect width={width} height={height} fill="#fff" />
      <rect
        x={FRAME.x}
        y={FRAME.y}
        width={FRAME.w}
        height={FRAME.h}
        fill="none"
        stroke={INK}
        strokeWidth={LINE_WEIGHTS.main}
      />
      {children}
      <TitleBlock form={CONSTRUCTION_FORM} stamp={{ company, ...stamp }} {...TITLE_CORNER} />
    </svg>
  );
}

const TITLE_CORNER = {
  x: FRAME.x + FRAME.w - CONSTRUCTION_FORM.width,
  y: FRAME.y + FRAME.h - CONSTRUCTION_FORM.height,
};
