// Draws a run of pages a little smaller where that saves its last, nearly empty one.
import type { Capacities } from './gostPaper.ts';
import {
  type MeasuredBlock,
  type MeasuredTable,
  type PaginatedPage,
  paginateBlocks,
  type TkpPage,
} from './paginateBlocks.ts';

const STEPS = [0.97, 0.94, 0.91, 0.88];
/** A page filled more than that stays. */
const NEARLY_EMPTY = 0.4;
const LONGEST_RUN = 4;

export function squeezePages(blocks: readonly MeasuredBlock[], capacities: Capacities): TkpPage[] {
  const byKey = new Map(blocks.map((block) => [block.key, block]));
  const isDrawing = (key: string) => byKey.get(key)?.fill === true;
  const paginate = (scales: ReadonlyMap<string, number>) =>
    paginateBlocks(
      blocks.map((block) => scaledBlock(block, scales.get(block.key))),
      capacities,
    );

  let scales: ReadonlyMap<string, number> = new Map();
  let pages = paginate(scales);
  for (let i = 0; i < pages.length; i++) {
    if (!isNearlyEmptyEnd(pages, i, isDrawing)) continue;
    const run = new Set(
      pages.slice(runStart(pages, i), i + 1).flatMap(({ pieces }) => pieces.map(({ key }) => key)),
    );
    for (const step of STEPS) {
      const smaller = new Map(scales);
      for (const key of run) if (!isDrawing(key)) smaller.set(key, Math.min(scales.get(key) ?? 1, step));
      const fewer = paginate(smaller);
      if (fewer.length >= pages.length) continue;
      scales = smaller;
      pages = fewer;
      i = -1;
      break;
    }
  }
  return pages.map(({ size, pieces }) => ({
    size,
    pieces: pieces.map((piece) => {
      const squeeze = scales.get(piece.key);
      return squeeze === undefined ? piece : { ...piece, squeeze };
    }),
  }));
}

/** Whether the page ends what ran over onto it, and holds little. */
function isNearlyEmptyEnd(
  pages: readonly PaginatedPage[],
  i: number,
  isDrawing: (key: string) => boolean,
): boolean {
  const { flow, used, cap, pieces } = pages[i]!;
  const isEnd = !pages[i + 1]?.flow;
  return flow && isEnd && used <= NEARLY_EMPTY * cap && !pieces.some(({ key }) => isDrawing(key));
}

function runStart(pages: readonly PaginatedPage[], end: number): number {
  let start = end;
  while (start > 0 && pages[start]!.flow && end - start < LONGEST_RUN - 1) start--;
  return start;
}

function scaledBlock(block: MeasuredBlock, scale = 1): MeasuredBlock {
  if (scale === 1) return block;
  const { h, table } = block;
  return { ...block, h: scale * h, ...(table && { table: scaledTable(table, scale) }) };
}

function scaledTable(
  { pad, cap, contCap, head, rows, glue, note }: MeasuredTable,
  scale: number,
): MeasuredTable {
  return {
    pad: scale * pad,
    cap: scale * cap,
    contCap: scale * contCap,
    head: scale * head,
    rows: rows.map((row) => scale * row),
    glue,
    note: scale * note,
  };
}
