import { sumOf } from '../../../core/text/numbers.ts';
import type { MeasuredBlock, MeasuredTable } from './paginateBlocks.ts';
import type { TkpBlock, TkpTable } from './tkpBlock.ts';

/** Reads the heights of all blocks from the copy in which they are drawn whole (`MeasuringCopy`). */
export function measureBlocks(copy: HTMLElement, blocks: readonly TkpBlock[]): MeasuredBlock[] {
  const drawn = new Map(
    [...copy.querySelectorAll<HTMLElement>('[data-block]')].map((element) => [
      element.dataset.block,
      element,
    ]),
  );
  const continuation = heightOf(copy.querySelector('[data-sample]'));
  return blocks.map((block): MeasuredBlock => {
    const { key, size } = block;
    const element = drawn.get(key);
    const h = heightOf(element);
    if (block.kind === 'flow') {
      const { keepNext, breakBefore, scalable, fill } = block;
      return {
        key,
        size,
        h,
        ...(keepNext && { keepNext }),
        ...(breakBefore && { breakBefore }),
        ...(scalable && { scalable }),
        ...(fill && { fill }),
      };
    }
    return { key, size, h, ...(element && { table: tableParts(element, h, block, continuation) }) };
  });
}

function tableParts(
  element: HTMLElement,
  h: number,
  { rows, title }: TkpTable,
  continuation: number,
): MeasuredTable {
  const part = (name: string) => heightOf(element.querySelector(`[data-part=${name}]`));
  const [cap, head, note] = [part('cap'), part('head'), part('note')];
  const heights = [...element.querySelectorAll('tbody > tr')].map(heightOf);
  const known = cap + head + note + sumOf(heights);
  return {
    pad: Math.max(0, h - known),
    cap,
    contCap: title ? continuation : 0,
    head,
    rows: heights,
    glue: rows.map(({ glue = false }) => glue),
    note,
  };
}

function heightOf(element: Element | null | undefined): number {
  return element?.getBoundingClientRect().height ?? 0;
}
