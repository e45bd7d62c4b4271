import { EXTRA_LINE_NOTE, GROUP_TITLES } from '../../../../core/estimate/cost.ts';
import { listedQtyText, saleOf, vatFactorOf } from '../../../../core/proposal/content/priceRows.ts';
import type { EstimateGroup, KpExtraLine } from '../../../../core/records.ts';
import { int, money } from '../../../../core/text/numbers.ts';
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
  const withVat = kp.vatIncl !== false;
  const rows = kp.priceView === 'spec' ? rowsByEstimate(c) : rowsBySystems(c);
  return [
    table(
      withVat ? `Стоимость с НДС ${vatPct} %, ${currencySign()}` : `Стоимость без НДС, ${currencySign()}`,
      [
        ['Система и состав', 64],
        ['Количество', 16, 'r'],
        [withVat ? 'Сумма с НДС' : 'Сумма без НДС', 20, 'r'],
      ],
      [...rows, ...extraRows(c), ...totalRows(c, withVat)],
      { cls: 'price', note: `Цена действительна до ${until}.` },
    ),
  ];
}

function rowsBySystems(c: TkpContext): TkpRow[] {
  const sum = sumText(c);
  const blocks = c.priceBlocks.filter(({ kind }) => kind !== 'extra');
  const lastCold = blocks.findLast(({ kind, aux }) => kind === 'cold' && !aux);
  return blocks.flatMap((block) => [
    headRow(
      block.kind === 'envelope' ? 'Ограждения: панели и двери' : block.title,
      sum(block.sale),
      block.rows,
    ),
    ...block.rows.map(({ title, note, qty = '', noPrice, sale }) =>
      itemRow(note ? `${title}. ${upperFirst(note)}` : title, qty, noPrice ? NO_PRICE : sum(sale)),
    ),
    ...(block === lastCold ? onRequestRows(c) : []),
  ]);
}

function rowsByEstimate(c: TkpContext): TkpRow[] {
  const { lines, works, saleByGroup } = c.estimate;
  const { showLinePrices } = c.kp;
  const sum = sumText(c);
  const groups = (Object.keys(GROUP_TITLES) as EstimateGroup[]).flatMap((group) => {
    const own = lines.filter((line) => line.group === group);
    const sold = own.filter(({ source }) => source !== 'included');
    if (own.length === 0) return [];
    return [
      headRow(GROUP_TITLES[group], sum(saleByGroup[group]), sold),
      ...sold.map((line) => {
        const { title, chamber, key, source, sale } = line;
        const name = chamber && !key.startsWith('door') ? `${title} · ${chamber}` : title;
        const amount = source === 'none' ? NO_PRICE : sum(sale);
        return itemRow(name, listedQtyText(line), showLinePrices ? amount : '');
      }),
      ...(group === 'equipment' ? onRequestRows(c) : []),
    ];
  });
  // The engineer's own lines stand under "Дополнительно".
  const ownWorks = works.filter(({ note }) => note !== EXTRA_LINE_NOTE);
  return [
    ...groups,
    ...(ownWorks.length > 0 ? [headRow('Работы', sum(saleOf(ownWorks)), ownWorks)] : []),
    ...ownWorks.map(({ title, sale }) => itemRow(title, '', showLinePrices ? sum(sale) : '')),
  ];
}

function onRequestRows({ on, m }: TkpContext): TkpRow[] {
  if (!on('priceNotes')) return [];
  const each = m.cold.length > 1 ? 'на камеру' : '';
  return m.onRequest.map(({ title }) => itemRow(optionText(lowerFirst(title)), each, NO_PRICE));
}

function extraRows(c: TkpContext): TkpRow[] {
  const { lines, options, sum: total } = extraLines(c.kp, false);
  const sum = sumText(c);
  const shown = [...lines, ...options];
  if (shown.length === 0) return [];
  const rowOf = (line: KpExtraLine) => {
    const title = extraTitle(line);
    const amount = line.price === 0 ? NO_PRICE : sum(line.qty * line.price);
    return itemRow(line.option ? optionText(title) : title, extraQtyText(line), amount);
  };
  return [headRow('Дополнительно', sum(total), shown), ...shown.map(rowOf)];
}

function totalRows({ estimate, vatPct }: TkpContext, withVat: boolean): TkpRow[] {
  const { saleNet, vat, saleGross } = estimate;
  const total = (title: string, amount: number): TkpRow => ({ c: [title, '', money(amount)], cls: 'sum' });
  const gross = total(`Итого с НДС ${vatPct} %`, saleGross);
  if (withVat) return [gross, itemRow('в том числе НДС', '', money(vat))];
  return [total('Итого без НДС', saleNet), total(`НДС ${vatPct} %`, vat), gross];
}

function sumText({ project }: TkpContext): (net: number) => string {
  const factor = vatFactorOf(project.cost);
  return (net) => int(net * factor);
}

function optionText(title: string): string {
  return `Опция: ${title} (в итог не входит)`;
}

function headRow(title: string, amount: string, items: readonly unknown[]): TkpRow {
  return { c: [title, '', amount], cls: 'grp', ...(items.length > 0 && { glue: true }) };
}

function itemRow(title: string, qty: string, amount: string): TkpRow {
  return { c: [title, qty, amount], cls: 'sub' };
}
