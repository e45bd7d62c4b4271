/*
 * Draws one sheet in two layers: an SVG with the frame, the title block, the record cells and the
 * strip below, and an HTML box with the content. The view box is the paper in millimetres, and the
 * box is placed in CSS millimetres, so both layers share one scale as long as the SVG covers the
 * whole page. Form "1" also gets a box with the document's code in the upper left corner.
 */
import type { ReactNode } from 'react';
import { SheetText } from '../../drawings/sheet/SheetText.tsx';
import { TitleBlock } from '../../drawings/sheet/TitleBlock.tsx';
import { classes } from '../../kit/classes.ts';
import styles from './GostPage.module.css';
import { GostTitleBlock, type GostTitleBlockProps } from './GostTitleBlock.tsx';
import { contentBox, frameBox, PAPERS, type PaperSize } from './gostPaper.ts';
import { GOST_FONT, GOST_INK, RECORD_CELLS, THICK, TITLE_FORMS } from './titleBlocks.ts';

/**
 * The code is turned by 180°, so the shift that centres it is subtracted, not added: 14 / 2 − 0.35
 * × 4.2 = 5.53 mm below the top of the frame.
 */
const CODE_BOX = { w: 70, h: 14, size: 4.2 };
/** The strip under the frame. */
const STRIP = { h: 4.6, size: 2.6 };

/**
 * `x` and `y` of the title block are left out, as they are worked out here from the frame.
 */
export interface GostPageProps extends Pick<GostTitleBlockProps, 'form' | 'stamp' | 'logo'> {
  size: PaperSize;
  children: ReactNode;
}

/** One framed sheet. It is as large as its paper, and cuts off what is larger. */
export function GostPage({ size, form, stamp, logo, children }: GostPageProps) {
  const { width, height, format } = PAPERS[size];
  const frame = frameBox(size);
  // Depends on the form as well as the paper, so the content must have been laid out for the same
  // pair.
  const box = contentBox(size, form);
  // The title block is set back from this edge and from the bottom one by its own width and
  // height, so it stays in the corner whatever the paper or form.
  const right = frame.x + frame.w;
  const bottom = frame.y + frame.h;
  const title = TITLE_FORMS[form];
  const titleX = right - title.width;
  // Half the strip plus 0.35 of the letter size puts the middle of the letters near the middle of
  // the strip: 2.3 + 0.91 = 3.21 mm under the frame.
  const stripY = bottom + STRIP.h / 2 + 0.35 * STRIP.size;
  return (
    <section className={classes(styles.page, styles[size])} aria-label={`Лист ${stamp.sheet}`}>
      <svg viewBox={`0 0 ${width} ${height}`} className={styles.frame} aria-hidden="true">
        <g fill="none" stroke={GOST_INK} strokeWidth={THICK}>
          <rect x={frame.x} y={frame.y} width={frame.w} height={frame.h} />
          {form === '1' && <rect x={frame.x} y={frame.y} width={CODE_BOX.w} height={CODE_BOX.h} />}
        </g>
        <TitleBlock
          form={RECORD_CELLS}
          stamp={undefined}
          x={frame.x - RECORD_CELLS.width}
          y={bottom - RECORD_CELLS.height}
        />
        <GostTitleBlock form={form} stamp={stamp} logo={logo} x={titleX} y={bottom - title.height} />
        <g fontFamily={GOST_FONT} fontStyle="italic">
          {form === '1' && (
            <SheetText
              x={frame.x + CODE_BOX.w / 2}
              y={frame.y + CODE_BOX.h / 2 - 0.35 * CODE_BOX.size}
              size={CODE_BOX.size}
              anchor="middle"
              turn={180}
              ink={GOST_INK}
            >
              {stamp.code}
            </SheetText>
          )}
          <SheetText x={titleX + 65 + 25} y={stripY} size={STRIP.size} anchor="middle" ink={GOST_INK}>
            Копировал
          </SheetText>
          <SheetText x={right} y={stripY} size={STRIP.size} anchor="end" ink={GOST_INK}>
            {`Формат ${format}`}
          </SheetText>
        </g>
      </svg>
      <div
        className={styles.content}
        style={{ left: `${box.x}mm`, top: `${box.y}mm`, width: `${box.w}mm`, height: `${box.h}mm` }}
      >
        {children}
      </div>
    </section>
  );
}
