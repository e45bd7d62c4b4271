/*
 * Builds the price table in one of two views, by systems from the price blocks or line by line
 * from the estimate, and closes both with the same extra lines and totals. Both views produce a
 * heading row with its sum and then item rows, and each finds its own place for the options on
 * request. Amounts in the extras and the estimate view go through the project's VAT factor, so
 * they match the way VAT is shown in the heading.
 */
import { type TotalRow, totalRows, vatWords } from '../../../../core/estimate/vat.ts';
import {
  blockHeading,
  extraLineSum,
  listedQtyText,
  shownVatPct,
  vatFactorOf,
} from '../../../../core/proposal/content/priceRows.ts';
import { specificationOf } from '../../../../core/proposal/content/specification.ts';
import type { KpExtraLine } from '../../../../core/records.ts';
import { int, money, numDisplay } from '../../../../core/text/numbers.ts';
import { currencySign } from '../../../../core/text/region.ts';
import { lowerFirst, upperFirst } from '../../../../core/text/words.ts';
import { extraLines, extraQtyText, extraTitle } from '../../sheets/extraLines.ts';
import type { TkpContext } from '../context.ts';
import { type TkpPart, table } from '../parts.ts';
import type { TkpRow } from '../tkpBlock.ts';

const NO_PRICE = 'по запросу';

/** The price as the engineer shows it: by systems, or line by line. */
export function priceSection(c: TkpContext): TkpPart[] {
  const { kp, vatPct, until } = c;
  // The rate as shown decides the title, the heading of the sum column and the form of the totals.
  // At zero the column says the sums are without VAT.
  const shownVat = shownVatPct(c.project.cost);
  const rows = kp.priceView === 'spec' ? rowsByEstimate(c) : rowsBySystems(c);
  return [
    table(
      `Стоимость ${vatWords(shownVat)}, ${currencySign()}`,
      [
        ['Система и состав', 64],
        ['Количество', 16, 'r'],
        [shownVat > 0 ? 'Сумма с НДС' : 'Сумма без НДС', 20, 'r'],
      ],
      [...rows, ...extraRows(c), ...totalRows(c.estimate, vatPct, shownVat === 0).map(totalRow)],
      { cls: 'price', note: `Цена действительна до ${until}.` },
    ),
  ];
}

function rowsBySystems(c: TkpContext): TkpRow[] {
  // Extra blocks are left out because extraRows adds those lines for both views; kept here, they
  // would appear twice.
  const blocks = c.priceBlocks.filter(({ kind }) => kind !== 'extra');
  // Options on request follow the last main cold block, after its items. If there is no such
  // block, nothing matches below and the options aren't listed in this view.
  const lastCold = blocks.findLast(({ kind, aux }) => kind === 'cold' && !aux);
  return blocks.flatMap((block) => [
    headRow(blockHeading(block), int(block.sum), block.rows),
    ...block.rows.map(({ title, note, qty = '', noPrice, sum }) =>
      itemRow(note ? `${title}. ${upperFirst(note)}` : title, qty, noPrice ? NO_PRICE : int(sum)),
    ),
    ...(block === lastCold ? onRequestRows(c) : []),
  ]);
}

function rowsByEstimate(c: TkpContext): TkpRow[] {
  const { groups, works, worksSum } = specificationOf(c.estimate, vatFactorOf(c.project.cost));
  const { showLinePrices } = c.kp;
  return [
    ...groups.flatMap(({ id, title: heading, sum: ofGroup, rows }) => [
      headRow(heading, int(ofGroup), rows),
      ...rows.map(({ line, title, sum }) => {
        // With line prices off the items are blank and the group heading alone carries the sum. A
        // line without a price source still says that its price is on request.
        const amount = showLinePrices ? int(sum) : '';
        return itemRow(title, listedQtyText(line), line.source === 'none' ? NO_PRICE : amount);
      }),
      ...(id === 'equipment' ? onRequestRows(c) : []),
    ]),
    ...(works.length > 0 ? [headRow('Работы', int(worksSum), works)] : []),
    ...works.map(({ title, sum }) => itemRow(title, '', showLinePrices ? int(sum) : '')),
  ];
}

function onRequestRows({ on, m }: TkpContext): TkpRow[] {
  if (!on('priceNotes')) return [];
  // With several cold rooms the quantity says that the option is counted per room; with one it
  // stays empty.
  const each = m.cold.length > 1 ? 'на камеру' : '';
  return m.onRequest.map(({ title }) => itemRow(optionText(lowerFirst(title)), each, NO_PRICE));
}

function extraRows(c: TkpContext): TkpRow[] {
  const vatFactor = vatFactorOf(c.project.cost);
  const { lines, options, sum: total } = extraLines(c.kp, false, vatFactor);
  const shown = [...lines, ...options];
  // Without extra lines or options there is no heading either.
  if (shown.length === 0) return [];
  const rowOf = (line: KpExtraLine) => {
    const title = extraTitle(line);
    // A price of exactly zero means that it is on request, not free of charge.
    const amount = line.price === 0 ? NO_PRICE : numDisplay(extraLineSum(line, vatFactor), 0);
    return itemRow(line.option ? optionText(title) : title, extraQtyText(line), amount);
  };
  return [headRow('Дополнительно', numDisplay(total, 0), shown), ...shown.map(rowOf)];
}

function totalRow({ id, title, sum }: TotalRow): TkpRow {
  // The included row is set as an ordinary item, since it is already part of a total; the other
  // rows stand out as sums.
  return { c: [title, '', money(sum)], cls: id === 'included' ? 'sub' : 'sum' };
}

function optionText(title: string): string {
  return `Опция: ${title} (в итог не входит)`;
}

function headRow(title: string, amount: string, items: readonly unknown[]): TkpRow {
  // A heading is glued to what follows just when it has items; without them the key is absent
  // altogether.
  return { c: [title, '', amount], cls: 'grp', ...(items.length > 0 && { glue: true }) };
}

function itemRow(title: string, qty: string, amount: string): TkpRow {
  return { c: [title, qty, amount], cls: 'sub' };
}
