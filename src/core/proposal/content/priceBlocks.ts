// The price by systems: the estimate cut into a block for each system and kind of work, equal rooms in one. Each line
// and work goes into one block, so that the blocks add up to the price of the object.
import { type Estimate, EXTRA_LINE_NOTE, type PricedLine } from '../../estimate/cost.ts';
import { equipmentKey, PANEL_ACCESSORIES } from '../../estimate/line.ts';
import type { EstimateView } from '../../estimate/warehouseEstimate.ts';
import { wholeTotals } from '../../estimate/wholeSums.ts';
import { type EstimateWork, WORK_TITLES } from '../../estimate/works.ts';
import {
  type PriceBlock,
  type PriceRow,
  type PrintedBlock,
  printedBlocks,
  qtyText,
  saleOf,
} from './priceRows.ts';
import type { KpChamber } from './rooms.ts';
import { systemBlocks } from './systemBlocks.ts';
import { buildTitle } from './vocabulary.ts';

/**
 * The price in blocks. `vatFactor`: what sums are multiplied with where the proposal shows them; 1 shows them without
 * VAT.
 */
export function kpPriceBlocks(
  { res }: Pick<EstimateView, 'res'>,
  rooms: readonly KpChamber[],
  vatFactor: number,
): PrintedBlock[] {
  const { net, gross } = wholeTotals(res);
  return printedBlocks(soldBlocks(res, rooms, vatFactor), vatFactor, vatFactor === 1 ? net : gross);
}

function soldBlocks(res: Estimate, rooms: readonly KpChamber[], vatFactor: number): PriceBlock[] {
  const lines = res.lines.filter(({ source }) => source !== 'included');
  const cooling = lines.filter(({ key }) => equipmentKey(key));
  const envelope = lines.filter(({ group }) => group === 'panels' || group === 'doors');
  const construction = lines.filter((line) => !cooling.includes(line) && !envelope.includes(line));
  const works = worksByPart(res, cooling);
  const delivery = works.delivery.map(workRow);
  return [
    ...systemBlocks(cooling, rooms, saleOf(works.startUp), vatFactor),
    ...blockOf('envelope', 'Панели и двери', [
      ...envelopeRows(envelope),
      ...works.panels.map((work) => ({ ...workRow(work), title: PANEL_WORKS[work.title]! })),
    ]),
    ...blockOf('build', constructionTitle(construction), [
      ...construction.map(lineRow),
      ...works.construction.map(workRow),
    ]),
    ...blockOf('other', 'Прочие работы', works.other.map(workRow)),
    ...blockOf('delivery', 'Доставка, командировочные и накладные расходы', delivery).map((block) => ({
      ...block,
      rows: [],
    })),
    ...blockOf('extra', 'Дополнительно', works.extra.map(workRow)),
  ];
}

/** The works on panels, as the proposal calls them. */
const PANEL_WORKS: Readonly<Record<string, string>> = {
  [WORK_TITLES.panels]: 'Монтаж панелей и дверей',
  [WORK_TITLES.roofPanels]: 'Монтаж кровельных панелей',
  [WORK_TITLES.gasTight]: 'Газоплотный монтаж под РГС',
};

type WorkPart = 'startUp' | 'panels' | 'construction' | 'delivery' | 'extra' | 'other';

function worksByPart(
  { works }: Pick<Estimate, 'works'>,
  cooling: readonly PricedLine[],
): Record<WorkPart, readonly EstimateWork[]> {
  const isEquipmentSold = cooling.some(({ group, sale }) => group === 'equipment' && sale > 0);
  const partOf = ({ title, note, group }: EstimateWork): WorkPart => {
    if (note === EXTRA_LINE_NOTE) return 'extra';
    if (group === 'construction') return 'construction';
    if (Object.hasOwn(PANEL_WORKS, title)) return 'panels';
    if (title === WORK_TITLES.overhead) return 'delivery';
    return title === WORK_TITLES.startUp && isEquipmentSold ? 'startUp' : 'other';
  };
  const parts = Map.groupBy(works, partOf);
  const of = (part: WorkPart) => parts.get(part) ?? [];
  return {
    startUp: of('startUp'),
    panels: of('panels'),
    construction: of('construction'),
    delivery: of('delivery'),
    extra: of('extra'),
    other: of('other'),
  };
}

/** A block of the price; none where there is nothing to sell. */
function blockOf(kind: PriceBlock['kind'], title: string, rows: PriceRow[]): PriceBlock[] {
  return rows.length > 0 ? [{ id: kind, kind, title, rows, sale: saleOf(rows) }] : [];
}

function lineRow(line: PricedLine): PriceRow {
  const { key, title, sale, source } = line;
  const qty = key === PANEL_ACCESSORIES ? 'компл.' : qtyText(line);
  return { title, qty, sale, ...(source === 'none' && { noPrice: true }) };
}

/** Doors that differ in their opening alone would have one title and two prices: the row says which is which. */
function envelopeRows(lines: readonly PricedLine[]): PriceRow[] {
  return lines.map((line) => {
    const isAlone = lines.every((other) => other === line || other.title !== line.title);
    const [opening = ''] = line.spec.split(';');
    return { ...lineRow(line), ...(!isAlone && opening && { note: opening }) };
  });
}

function workRow({ title, sale }: EstimateWork): PriceRow {
  return { title, sale };
}

function constructionTitle(lines: readonly PricedLine[]): string {
  const has = (part: string) => lines.some(({ key }) => key === part);
  return buildTitle({ canopy: has('build|steel'), frame: has('build|frame') });
}
