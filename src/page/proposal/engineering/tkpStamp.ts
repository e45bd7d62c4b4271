// What the title blocks and the contents say of the pages.
import type { TkpContext } from './context.ts';
import type { TkpPage } from './paginateBlocks.ts';
import type { TkpStamp } from './titleBlocks.ts';
import type { TkpBlock, TkpTable } from './tkpBlock.ts';
import { contentsKeys } from './tkpBlocks.ts';

const NAMES = { doc: 'Технико-коммерческое предложение', appendix: 'Приложения к ТКП' };

type Document = Pick<TkpContext, 'kp' | 'company' | 'project' | 'prices' | 'object' | 'mode'>;

/** The title block of every page. */
export function tkpStamps(
  { kp, company, project, prices, object, mode }: Document,
  blocks: readonly TkpBlock[],
  pages: readonly TkpPage[],
): TkpStamp[] {
  const titles = new Map(blocks.map((block) => [block.key, block.kind === 'flow' ? block.sheet : undefined]));
  return pages.map(({ pieces }, i) => ({
    code: kp.number ? `ТКП-${kp.number}` : 'ТКП',
    org: company,
    engineer: project.meta.engineer.trim().split(/\s+/)[0]!,
    date: shortDate(prices.now),
    lit: 'П',
    sheet: i + 1,
    sheets: pages.length,
    project: object,
    name: i === 0 ? NAMES[mode] : (pieces.map(({ key }) => titles.get(key)).find(Boolean) ?? ''),
  }));
}

/** A date as 05.03.26. */
function shortDate(day: Date): string {
  return [day.getDate(), day.getMonth() + 1, day.getFullYear() % 100]
    .map((part) => String(part).padStart(2, '0'))
    .join('.');
}

/** The contents with the pages on which the sections begin. */
export function withPageNumbers(
  contents: TkpTable,
  blocks: readonly TkpBlock[],
  pages: readonly TkpPage[],
): TkpTable {
  const keys = contentsKeys(blocks);
  return {
    ...contents,
    rows: contents.rows.map((row, i) => {
      const page = pages.findIndex(({ pieces }) => pieces.some(({ key }) => key === keys[i]));
      return { ...row, c: [...row.c.slice(0, -1), page < 0 ? '' : String(page + 1)] };
    }),
  };
}
