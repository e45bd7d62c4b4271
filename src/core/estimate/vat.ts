// How prices tell of VAT. A firm that pays none sells "без НДС": "НДС 0 %" is the rate of exports.
import { decimalText } from '../text/numbers.ts';
import type { Totals } from './cost.ts';
import { wholeTotals } from './wholeSums.ts';

/** "с НДС 22 %", or "без НДС" where there is none. */
export function vatWords(vatPct: number): string {
  return vatPct > 0 ? `с ${vatRate(vatPct)}` : 'без НДС';
}

function vatRate(vatPct: number): string {
  return `НДС ${decimalText(vatPct)} %`;
}

export interface TotalRow {
  /** `included`: the VAT within the total above it. */
  id: 'net' | 'vat' | 'total' | 'included';
  title: string;
  sum: number;
}

/** The last rows of a price. `inParts`: net sum, VAT and total; else the total and the VAT in it. */
export function totalRows(
  totals: Pick<Totals, 'saleGross' | 'vat'>,
  vatPct: number,
  inParts: boolean,
): TotalRow[] {
  const { net, vat, gross } = wholeTotals(totals);
  const total: TotalRow = { id: 'total', title: `Итого ${vatWords(vatPct)}`, sum: gross };
  if (!(vatPct > 0)) return [total];
  if (!inParts) return [total, { id: 'included', title: 'в том числе НДС', sum: vat }];
  return [
    { id: 'net', title: 'Итого без НДС', sum: net },
    { id: 'vat', title: vatRate(vatPct), sum: vat },
    total,
  ];
}
