// The price by systems: the estimate cut into a block for each system and kind of work, equal rooms in one. Each line
// and work goes into one block, so that the blocks add up to the price of the object.
import type { Estimate, PricedLine } from '../../estimate/cost.ts';
import { equipmentKey, PANEL_ACCESSORIES } from '../../estimate/line.ts';
import type { EstimateView } from '../../estimate/warehouseEstimate.ts';
import { wholeTotals } from '../../estimate/wholeSums.ts';
import type { EstimateWork, WorkPart } from '../../estimate/works.ts';
import type { EstimateGroup } from '../../records.ts';
import {
  type PriceBlock,
  type PriceRow,
  type PrintedBlock,
  printedBlocks,
  qtyText,
  saleOf,
  sharedTitleOpening,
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
  const worksOf = (part: WorkPart) => res.works.filter((work) => work.part === part);
  // Where the customer buys the equipment himself, it is still put up.
  const isEquipmentSold = cooling.some(({ group, sale }) => group === 'equipment' && sale > 0);
  const startUp = worksOf('startUp');
  return [
    ...systemBlocks(cooling, rooms, saleOf(isEquipmentSold ? startUp : []), vatFactor),
    ...blockOf('envelope', envelopeTitle(envelope), [
      ...envelopeRows(envelope),
      ...worksOf('panels').map(workRow),
    ]),
    ...blockOf('build', constructionTitle(construction), [
      ...construction.map(lineRow),
      ...worksOf('construction').map(workRow),
    ]),
    ...blockOf('other', 'Прочие работы', isEquipmentSold ? [] : startUp.map(workRow)),
    ...blockOf(
      'delivery',
      'Доставка, командировочные и накладные расходы',
      worksOf('delivery').map(workRow),
    ).map((block) => ({
      ...block,
      rows: [],
    })),
    ...blockOf('extra', 'Дополнительно', worksOf('extra').map(workRow)),
  ];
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

function envelopeRows(lines: readonly PricedLine[]): PriceRow[] {
  return lines.map((line) => {
    const note = sharedTitleOpening(line, lines);
    return { ...lineRow(line), ...(note && { note }) };
  });
}

function workRow({ title, shortTitle = title, sale }: EstimateWork): PriceRow {
  return { title: shortTitle, sale };
}

/** The customer may have the panels or the doors himself. */
function envelopeTitle(lines: readonly PricedLine[]): string {
  const has = (group: EstimateGroup) => lines.some((line) => line.group === group);
  if (has('panels') === has('doors')) return 'Панели и двери';
  return has('doors') ? 'Двери' : 'Панели';
}

function constructionTitle(lines: readonly PricedLine[]): string {
  const has = (part: string) => lines.some(({ key }) => key === part);
  return buildTitle({ canopy: has('build|steel'), frame: has('build|frame') });
}
