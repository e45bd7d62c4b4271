// The price line by line, as the customer reads it: whole sums, with VAT where the proposal shows it. Rows add up to
// their groups, groups and works to the total.
import { type Estimate, GROUP_TITLES, type PricedLine } from '../../estimate/cost.ts';
import { wholeColumn, wholeParts, wholeTotals } from '../../estimate/wholeSums.ts';
import { memoByRef } from '../../memo.ts';
import type { EstimateGroup } from '../../records.ts';
import { WITH_BRANCHES } from '../../refrigeration/systemNodes.ts';
import { sumOf } from '../../text/numbers.ts';
import { sharedTitleOpening } from './priceRows.ts';

export interface Specification {
  groups: readonly SpecificationGroup[];
  /** Works without the engineer's own lines, which stand apart. */
  works: readonly { title: string; sum: number }[];
  worksSum: number;
}

export interface SpecificationGroup {
  id: EstimateGroup;
  title: string;
  sum: number;
  /** Rows without what is inside the unit. */
  rows: readonly SpecificationRow[];
}

export interface SpecificationRow {
  line: PricedLine;
  /** Title with the room, and with what its quantity counts. */
  title: string;
  sum: number;
}

/** The specification with its sums. `vatFactor`: 1 shows them without VAT. */
export const specificationOf = memoByRef((estimate: Estimate, vatFactor: number): Specification => {
  const { lines, works, saleByGroup } = estimate;
  const { net, gross } = wholeTotals(estimate);
  const ids = (Object.keys(GROUP_TITLES) as EstimateGroup[]).filter((id) =>
    lines.some(({ group }) => group === id),
  );
  const column = wholeColumn(
    ids.map((id) => saleByGroup[id] * vatFactor),
    works.map(({ sale }) => sale * vatFactor),
    vatFactor === 1 ? net : gross,
  );
  const ownWorks = works.flatMap(({ title, part }, i) =>
    part === 'extra' ? [] : [{ title, sum: column.works[i]! }],
  );
  return {
    groups: ids.map((id, i) => {
      const sold = lines.filter(({ group, source }) => group === id && source !== 'included');
      const sum = column.groups[i]!;
      const sums = wholeParts(
        sold.map(({ sale }) => sale * vatFactor),
        sum,
      );
      const rows = sold.map((line, row) => ({ line, title: titleOf(line, sold), sum: sums[row]! }));
      return { id, title: GROUP_TITLES[id], sum, rows };
    }),
    works: ownWorks,
    worksSum: sumOf(ownWorks.map(({ sum }) => sum)),
  };
});

function titleOf(line: PricedLine, lines: readonly PricedLine[]): string {
  const { key, group, title, chamber, spec } = line;
  const details = [
    spec.includes(WITH_BRANCHES) && WITH_BRANCHES,
    group === 'doors' && sharedTitleOpening(line, lines),
  ];
  const room = chamber && !key.startsWith('door') ? ` · ${chamber}` : '';
  return [title, ...details].filter(Boolean).join(', ') + room;
}
