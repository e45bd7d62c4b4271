/*
 * Draws a table, or the rows of it that fall on one page, with its caption, head and note. The
 * pieces of a split table share one `table` object and differ only in `from`, `to` and `cont`. The
 * `data-part` marks must stay on the caption, the head and the note, since measuring relies on
 * them.
 */
import { Fragment } from 'react';
import { typographyRu } from '../../../core/text/typography.ts';
import { classes } from '../../kit/classes.ts';
import { KpRichText } from '../sheets/sheetParts.tsx';
import styles from './tkp.module.css';
import type { TkpCell, TkpColumn, TkpRow, TkpTable } from './tkpBlock.ts';

export interface TablePieceProps {
  table: TkpTable;
  /** Rows to draw, the last one not included; else all. */
  from?: number | undefined;
  /**
   * The next piece starts at this number: 0 to 4 draws rows 0–3, and 4 to 9 goes on with row 4.
   * The note appears only where `to` equals the number of rows, under the end of the table.
   */
  to?: number | undefined;
  /** The table began on an earlier page. */
  cont?: boolean | undefined;
}

/** A table or some of its rows. `measureBlocks` finds its parts by `data-part`. */
export function TablePiece({ table, from = 0, to = table.rows.length, cont = false }: TablePieceProps) {
  // The head is repeated on each piece unless `noHead` is set. Without a title there is no
  // caption, even on a continued piece.
  const { cols, rows, no, title, cls, noHead, note } = table;
  return (
    <div className={classes(styles.tablePiece, cls && styles[cls])}>
      {title && <TableCaption>{cont ? continuationText(no) : `Таблица ${no} — ${title}`}</TableCaption>}
      <table>
        <colgroup>
          {cols.map(({ w }, i) => (
            <col key={i} style={{ width: `${w}%` }} />
          ))}
        </colgroup>
        {!noHead && (
          <thead data-part="head">
            <tr>
              {cols.map(({ h }, i) => (
                <th key={i}>{typographyRu(h)}</th>
              ))}
            </tr>
          </thead>
        )}
        <tbody>
          {rows.slice(from, to).map((row, i) => (
            <Row key={from + i} row={row} cols={cols} />
          ))}
        </tbody>
      </table>
      {note && to === rows.length && (
        <p className={styles.tableNote} data-part="note">
          {typographyRu(note)}
        </p>
      )}
    </div>
  );
}

export function TableCaption({ children }: { children: string }) {
  return (
    <p className={styles.tableCaption} data-part="cap">
      {typographyRu(children)}
    </p>
  );
}

/**
 * The default number is for the sample in `MeasuringCopy`, which belongs to no table.
 */
export function continuationText(no = '10.1'): string {
  return `Продолжение таблицы ${no}`;
}

function Row({ row: { c, cls }, cols }: { row: TkpRow; cols: readonly TkpColumn[] }) {
  return (
    <tr className={cls && styles[cls]}>
      {c.map((cell, i) => {
        // The last cell takes up the columns that are left, so a row may have fewer cells than the
        // table has columns. With 5 columns and 3 cells the last has index 2 and spans 5 − 2 = 3;
        // in a full row it spans 1.
        const span = i === c.length - 1 ? cols.length - i : 1;
        // A cell over several columns belongs to none of them, so it takes no column's alignment.
        const align = span === 1 ? cols[i]?.a : undefined;
        return (
          <td key={i} className={align && styles[align]} colSpan={span}>
            <Cell cell={cell} />
          </td>
        );
      })}
    </tr>
  );
}

function Cell({ cell }: { cell: TkpCell }) {
  if (typeof cell === 'string') return typographyRu(cell);
  // Rich text is handed to `KpRichText` as it is; other text and the small note go through
  // `typographyRu`.
  const { text, note, rich } = cell;
  return (
    <Fragment>
      {rich ? <KpRichText text={text} /> : typographyRu(text)}
      {note && <small>{typographyRu(note)}</small>}
    </Fragment>
  );
}
