// What has to be bought for a warehouse, line by line. Titles and texts are more than words here: the prices
// that a user has chosen are remembered under them.
import { type BuildItem, buildPrice } from '../construction/buildItems.ts';
import type { DoorToSupply } from '../plan/doorsToSupply.ts';
import type { BuildPrices } from '../records.ts';
import { num, price, roundTo } from '../text/numbers.ts';
import { coolingLines, type RoomCooling, type RoomOfLines } from './coolingLines.ts';
import { doorLines } from './doorLines.ts';
import { type EstimateLine, type PanelArea, panelKey } from './line.ts';
import { type EstimateWork, workOf } from './works.ts';

/** A room that is to be built. */
export interface ChamberEstimateInput extends RoomOfLines {
  /** Doors that are bought for this room, not for a neighbour. */
  doors: readonly DoorToSupply[];
  /** Absent: the room is not cooled. */
  cooling?: RoomCooling;
}

export function estimateLines(
  panels: readonly PanelArea[],
  rooms: readonly ChamberEstimateInput[],
): EstimateLine[] {
  const cooling = rooms.flatMap(({ id, name, tRoom, cooling }) =>
    cooling ? coolingLines(cooling, id, name, tRoom) : [],
  );
  return [...panelLines(panels), ...doorLines(rooms), ...cooling];
}

function panelLines(panels: readonly PanelArea[]): EstimateLine[] {
  return [...Map.groupBy(panels, panelKey)].map(([key, same]) => {
    const { kind, filler, thicknessMm } = same[0]!;
    return {
      key,
      matchKey: key,
      group: 'panels',
      title: ['Панель', kind.toLowerCase(), filler, thicknessMm, 'мм']
        .filter((word) => word !== '')
        .join(' '),
      spec: 'по спецификации раскроя',
      qty: panelQty(same),
      unit: 'м²',
      thicknessMm,
    };
  });
}

/** The area that a line of panels sells, m². */
export function panelQty(panels: readonly Pick<PanelArea, 'areaM2'>[]): number {
  return panels.reduce((sum, { areaM2 }) => roundTo(sum + areaM2, 0.01), 0);
}

/** What is bought becomes lines, what is done becomes works at the price for the customer. */
export function constructionLines(
  items: readonly BuildItem[],
  prices: Partial<BuildPrices> = {},
): { lines: EstimateLine[]; works: EstimateWork[] } {
  const lines: EstimateLine[] = [];
  const works: EstimateWork[] = [];
  for (const { key, title, spec, qty, unit, kind, price: priceKey } of items) {
    const unitCost = buildPrice(prices, priceKey);
    if (kind === 'supply') {
      lines.push({
        key,
        matchKey: key,
        group: 'construction',
        title,
        spec,
        qty,
        unit,
        defaultCost: unitCost,
      });
    } else {
      const note = `${num(qty, 2)} ${unit} × ${price(unitCost)}${spec && `; ${spec}`}`;
      works.push({ ...workOf('construction', title, qty * unitCost, note), key });
    }
  }
  return { lines, works };
}
