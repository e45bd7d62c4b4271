/*
 * Draws a title block from a form, which holds the lines and cells, and a stamp, which holds the
 * values. White ground comes first, then the lines, then the text that cellLines lays out for each
 * cell; the whole is moved to its corner by one transform.
 */
import { SheetText } from './SheetText.tsx';
import { cellLines, type TitleForm } from './titleForm.ts';

export interface TitleBlockProps<Stamp> {
  form: TitleForm<Stamp>;
  stamp: Stamp;
  /** Upper left corner, in the millimetres of the drawing around it. */
  x?: number;
  y?: number;
}

/** The title block of any form. */
export function TitleBlock<Stamp>({ form, stamp, x = 0, y = 0 }: TitleBlockProps<Stamp>) {
  const { width, height, ink, font, italic, lines, cells } = form;
  return (
    <g transform={`translate(${x} ${y})`} fontFamily={font} {...(italic && { fontStyle: 'italic' })}>
      <rect width={width} height={height} fill="#fff" />
      {lines.map(({ weight, path }) => (
        <path key={path} d={path} fill="none" stroke={ink} strokeWidth={weight} />
      ))}
      {cells.map((cell) => {
        const { align, turned } = cell;
        // Middle of the cell, the pivot for turned text: a quarter turn anticlockwise about it
        // makes the lines read upwards.
        const [cx, cy] = [cell.x + cell.w / 2, cell.y + cell.h / 2];
        const texts = cellLines(cell, stamp, form).map(({ text, ...line }) => (
          <SheetText key={line.y} {...line} ink={ink} anchor={align === 'left' ? 'start' : 'middle'}>
            {text}
          </SheetText>
        ));
        // The corner of a cell is its key, so no two cells of a form may share one.
        return (
          <g key={`${cell.x} ${cell.y}`} {...(turned && { transform: `rotate(-90 ${cx} ${cy})` })}>
            {texts}
          </g>
        );
      })}
    </g>
  );
}
