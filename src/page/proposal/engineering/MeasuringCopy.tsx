/*
 * Renders the blocks once more through a portal on the body, where their sizes can be read through
 * the `copy` ref. Each block stands in a column as wide as the content of its paper, because the
 * width decides how text wraps and so how high it is. `data-block` ties an element to the key of
 * its block.
 */
import { memo, type RefObject } from 'react';
import { createPortal } from 'react-dom';
import { BesideWindow } from '../../kit/print/PrintArea.tsx';
import { FlowBlock } from './FlowBlock.tsx';
import { contentBox, type PaperSize } from './gostPaper.ts';
import { continuationText, TableCaption, TablePiece } from './TablePiece.tsx';
import styles from './tkp.module.css';
import type { TkpBlock } from './tkpBlock.ts';

export interface MeasuringCopyProps {
  blocks: readonly TkpBlock[];
  copy: RefObject<HTMLDivElement | null>;
}

/**
 * A block of a size not listed here would not be rendered, and so not measured.
 */
const SIZES: readonly PaperSize[] = ['a4', 'a3'];

/** All blocks beside the window, each whole and as wide as on its page. */
export const MeasuringCopy = memo(function MeasuringCopy({ blocks, copy }: MeasuringCopyProps) {
  // The sample comes first because tables are whole here, so none of them shows the caption of a
  // continued piece.
  return createPortal(
    <BesideWindow>
      <div ref={copy} className={styles.tkp}>
        <div className={styles.tablePiece} data-sample="">
          <TableCaption>{continuationText()}</TableCaption>
        </div>
        {SIZES.map((size) => (
          <div key={size} style={{ width: `${contentBox(size, '2a').w}mm` }}>
            {blocks
              .filter((block) => block.size === size)
              .map((block) => (
                <div key={block.key} className={styles.block} data-block={block.key}>
                  {block.kind === 'table' ? (
                    <TablePiece table={block} />
                  ) : (
                    <FlowBlock node={block.node} measuring />
                  )}
                </div>
              ))}
          </div>
        ))}
      </div>
    </BesideWindow>,
    document.body,
  );
});
