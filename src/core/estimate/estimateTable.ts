// The estimate as it is read, on the screen and on paper: every text ready, all sums with VAT.
import { memoByRef } from '../memo.ts';
import type {
  ChosenFor,
  CostSettings,
  EstimateGroup,
  PriceChoice,
  ProjectCost,
  RememberedPrice,
} from '../records.ts';
import { type Remark, remark } from '../remark.ts';
import { decimalText, money, num, roundTo } from '../text/numbers.ts';
import { sentence } from '../text/words.ts';
import {
  DEFAULT_COST_SETTINGS,
  type Estimate,
  GROUP_TITLES,
  type PricedLine,
  withRatesNote,
} from './cost.ts';
import { type EstimateLine, PANEL_ACCESSORIES } from './line.ts';
import { priceText } from './priceOptions.ts';
import { isSameSize } from './staleChoices.ts';
import { unitsIn } from './units.ts';
import type { EstimateView } from './warehouseEstimate.ts';
import { wholeColumn } from './wholeSums.ts';

export interface EstimateTable {
  cards: readonly { title: string; value: string; note: string }[];
  remarks: readonly Remark[];
  /** Says of the lines without a price, and how many there are. */
  missing: Remark | undefined;
  /** "22 %" */
  vat: string;
  groups: readonly GroupRows[];
  works: SumRow & { rows: readonly (SumRow & { note: string })[] };
  total: SumRow;
  vatPart: SumRow;
  /** Lines taken out of the estimate and the proposal. */
  hidden: readonly { key: string; title: string }[];
}

/** What the firm pays, and what the customer does. */
export interface SumRow {
  title: string;
  cost: string;
  sale: string;
}

export interface GroupRows extends SumRow {
  group: EstimateGroup;
  rows: readonly LineRow[];
}

export interface LineRow extends SumRow {
  key: string;
  /** " · Камера 1" */
  chamber: string;
  spec: string;
  /** What a price of the program rests on. */
  basis: string;
  qty: string;
  unit: string;
  price: string;
  /** The program chose the price. */
  isAuto: boolean;
  /** The sums of the line are unknown. */
  isMissing: boolean;
  /** The line is counted as a share of others: it has no price to choose. */
  isShare: boolean;
  /** Why its sum may be wrong, "" for most. */
  remark: string;
  /** Typed for this line: with VAT, as in its field. */
  typed: number | undefined;
  /** What its price was chosen for, where that was another part; "" for most. */
  chosenFor: string;
}

export function estimateTable(view: EstimateView, cost: ProjectCost | undefined): EstimateTable {
  return tableOf(view, cost?.settings ?? DEFAULT_COST_SETTINGS, cost?.kp.hidden);
}

const tableOf = memoByRef(makeTable);

function makeTable(
  view: EstimateView,
  { vatPct, markup }: CostSettings,
  hidden: readonly string[] = [],
): EstimateTable {
  const { res, choices, otherSizes, bom, stale } = view;
  const factor = 1 + vatPct / 100;
  const vat = `${decimalText(vatPct)} %`;
  const groupIds = (Object.keys(GROUP_TITLES) as EstimateGroup[]).filter((group) =>
    res.lines.some((line) => line.group === group),
  );
  const column = (groups: Estimate['costByGroup'], works: number[], total: number) =>
    wholeColumn(
      groupIds.map((id) => groups[id] * factor),
      works.map((net) => net * factor),
      roundTo(total * factor, 1),
    );
  const costs = column(
    res.costByGroup,
    res.works.map(({ cost }) => cost),
    res.costTotal,
  );
  const sales = column(
    res.saleByGroup,
    res.works.map(({ sale }) => sale),
    res.saleNet,
  );
  const costVat = money(res.costTotal * (factor - 1));
  const taken = new Set(hidden);
  return {
    cards: [
      {
        title: 'Себестоимость с НДС',
        value: money(costs.total),
        note: `закупка + работы, в т. ч. НДС ${costVat}`,
      },
      {
        title: 'Цена для заказчика с НДС',
        value: money(sales.total),
        note: `в т. ч. НДС ${vat} — ${money(res.vat)}`,
      },
      {
        title: 'Маржа с НДС',
        value: money(sales.total - costs.total),
        note: `${num(res.marginPct, 1)} % от цены`,
      },
    ],
    remarks: view.remarks.map((one) => ({ ...one, text: sentence(one.text) })),
    missing: missingPrices(res.missing),
    vat,
    groups: groupIds.map((group, i) => ({
      group,
      title: `${GROUP_TITLES[group]} · наценка ${decimalText(markup[group])} %`,
      cost: money(costs.groups[i]),
      sale: money(sales.groups[i]),
      rows: res.lines
        .filter((line) => line.group === group)
        .map((line) => {
          const then = stale.changed[line.key];
          const needed = then && bom.find(({ key }) => key === line.key);
          return {
            ...lineRow(line, choices[line.key], otherSizes[line.key], vatPct),
            chosenFor: needed ? chosenForText(needed, then, factor) : '',
          };
        }),
    })),
    works: {
      title: 'Работы и накладные расходы',
      cost: money(costs.allWorks),
      sale: money(sales.allWorks),
      rows: res.works.map(({ title, note }, i) => ({
        title,
        note: withRatesNote(note),
        cost: money(costs.works[i]),
        sale: money(sales.works[i]),
      })),
    },
    total: { title: `Итого с НДС ${vat}`, cost: money(costs.total), sale: money(sales.total) },
    vatPart: { title: 'в т. ч. НДС', cost: costVat, sale: money(res.vat) },
    hidden: bom
      .filter(({ key }) => taken.has(key))
      .map((line) => ({ key: line.key, title: line.title + chamberText(line) })),
  };
}

const BASIS = { счёт: 'по счёту поставщика', архив: 'из архива ТКП', оценка: 'оценка' };

function lineRow(
  line: PricedLine,
  choice: PriceChoice | undefined,
  otherSize: RememberedPrice | undefined,
  vatPct: number,
): Omit<LineRow, 'chosenFor'> {
  const { key, title, spec, qty, unit, source, priceStatus, priceNote, cost, sale } = line;
  const isMissing = source === 'none';
  const isShare = key === PANEL_ACCESSORIES;
  const factor = 1 + vatPct / 100;
  const sum = (net: number) => (isMissing ? '—' : money(net * factor));
  const manual = source === 'manual' ? choice?.manualPrice : undefined;
  return {
    key,
    title,
    chamber: chamberText(line),
    spec: isShare ? '' : spec,
    basis:
      source === 'archive' && priceStatus ? `Цена — ${BASIS[priceStatus]}, расчёт без НДС: ${priceNote}` : '',
    qty: `${num(qty, unit === 'шт' ? 0 : 1)} ${unit}`,
    unit,
    price: isShare ? spec : priceText(line, choice, { vatPct }) + (otherSize ? otherSizeText(otherSize) : ''),
    cost: sum(cost),
    sale: sum(sale),
    isAuto: choice === undefined || (source === 'archive' && choice.sku === undefined),
    isMissing,
    isShare,
    remark: unitsText(line),
    typed: manual === undefined ? undefined : roundTo(manual * factor, 0.01),
  };
}

function otherSizeText({ supplier, sku, size }: RememberedPrice): string {
  return ` · ${sku} (${supplier}) не подставлен — он выбран для другого изделия: ${size}`;
}

function chosenForText(
  { title, model, unit, defaultCost }: EstimateLine,
  then: ChosenFor,
  factor: number,
): string {
  if (then.title !== title) return `выбрана для «${then.title}»`;
  if (model && then.model && then.model !== model) return `выбрана для «${then.model}»`;
  if (then.cost === undefined || defaultCost === undefined || isSameSize(defaultCost, then.cost)) {
    // What follows the size, as after "Q ≥ 6,4 кВт", would fill the line.
    const [upToSize = then.spec] = /^.*?кВт/.exec(then.spec) ?? [];
    return `выбрана для другого: ${upToSize}`;
  }
  const [was, is] = [then.cost, defaultCost].map((net) => money(net * factor));
  return `выбрана для другого размера: по расчёту было ${was}/${unit}, теперь ${is}`;
}

function unitsText({ unit, item }: PricedLine): string {
  if (!item || unitsIn(unit, item.unit) !== undefined) return '';
  return `цена за «${item.unit}», а не за «${unit}»`;
}

function chamberText({ chamber }: Pick<EstimateLine, 'chamber'>): string {
  return chamber ? ` · ${chamber}` : '';
}

const NAMED_MISSING = 4;

function missingPrices(missing: readonly PricedLine[]): Remark | undefined {
  if (missing.length === 0) return undefined;
  const titles = [...new Set(missing.map(({ title }) => title))]; // many rooms lack the same thing
  const names = titles.slice(0, NAMED_MISSING);
  const more = titles.length > NAMED_MISSING ? '…' : '';
  const text = `Нет цены у ${missing.length} поз.: ${names.join('; ')}${more}. Себестоимость занижена — укажите цены ниже.`;
  return { ...remark('noPrice', text), count: missing.length };
}
