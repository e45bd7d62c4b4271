// What the object buys, without what the engineer took out of the proposal.
import { mergePanelSpec, type PanelSpecRow } from '../../construction/panels/panelSpec.ts';
import type { ChamberPanels } from '../../construction/panels/panels.ts';
import { doorLineKey } from '../../estimate/doorLines.ts';
import { panelQty } from '../../estimate/estimateLines.ts';
import { equipmentLineKey, panelKey } from '../../estimate/line.ts';
import { doorsToSupply } from '../../plan/doorsToSupply.ts';
import type { WorkingChamber } from '../../records.ts';
import { NODE } from '../../refrigeration/nodeNumbers.ts';
import type { SystemOption } from '../../refrigeration/systemOptions.ts';
import { withoutConverter } from '../../refrigeration/unit/unitConfig.ts';
import { resolveDoor } from '../../room/doorTypes.ts';
import { addingUp, sumOf } from '../../text/numbers.ts';
import type { SoldScope } from '../soldScope.ts';
import type { KpContext } from './context.ts';
import { largestBy } from './groups.ts';
import type { KpChamber, KpColdChamber, KpDoor } from './rooms.ts';

/** `taken`: keys of the estimate's lines that the proposal leaves out. */
export function panelsToBuy(layouts: readonly ChamberPanels[], taken: ReadonlySet<string>): PanelSpecRow[] {
  const spec = mergePanelSpec(layouts.map(({ layout }) => layout.spec));
  return areasAsWritten(spec).filter((row) => !taken.has(panelKey(row)));
}

export function doorsToBuy(chambers: readonly WorkingChamber[], taken: ReadonlySet<string>): KpDoor[] {
  return [...doorsToSupply(chambers).values()]
    .flat()
    .filter((door) => !taken.has(doorLineKey(door)))
    .map(({ tDesign, ...d }) => ({ d, res: resolveDoor(d, tDesign) }));
}

/** The cooled rooms that get their refrigeration from us. */
export function servedRooms(
  cold: readonly KpColdChamber[],
  { cold: isColdSold, ownCold = [] }: Pick<SoldScope, 'cold' | 'ownCold'>,
): readonly KpColdChamber[] {
  return isColdSold ? cold.filter(({ c }) => !ownCold.includes(c.id)) : [];
}

/** Whether the room gets that part of its refrigeration from us. */
export function isPartSold({ c, taken }: Pick<KpColdChamber, 'c' | 'taken'>, node: number): boolean {
  return !taken?.has(equipmentLineKey(c.id, node));
}

/** Options that are a part of their own, although the equipment lists none for them. */
const PART_OF_OPTION: Readonly<Record<string, readonly number[] | undefined>> = {
  acousticHood: [NODE.acousticHood],
  eev: [NODE.expansionValve],
};

/** The room as it is sold: without the options whose parts the engineer took out of the proposal. */
export function asSold(designed: KpChamber, taken: ReadonlySet<string>): KpChamber {
  if (!designed.cooled || taken.size === 0) return designed;
  const room = { ...designed, taken };
  const { eq } = room;
  const isSold = ({ id, nodes }: SystemOption) => {
    const parts = PART_OF_OPTION[id] ?? nodes;
    return parts.length === 0 || parts.some((node) => isPartSold(room, node));
  };
  const options = eq.options.filter((option) => !option.on || isSold(option));
  if (eq.unit.control !== 'vfd' || isPartSold(room, NODE.frequencyConverter)) {
    return { ...room, eq: { ...eq, options } };
  }
  const unit = { ...eq.unit, controlText: `под ${eq.unit.controlText}` };
  const nodes = eq.nodes.map((node) => ({ ...node, title: withoutConverter(node.title) }));
  return { ...room, eq: { ...eq, options, unit, nodes } };
}

/** The context for what is said of that part: with the rooms that get it. Nothing where none does. */
export function contextOfPart(context: KpContext, node: number): KpContext[] {
  const cold = context.cold.filter((room) => isPartSold(room, node));
  if (cold.length === context.cold.length) return [context];
  const top = largestBy(cold, ({ r }) => r.q0);
  return top ? [{ ...context, cold, top }] : [];
}

/** The panels with areas in tenths of a m²: the rows of a kind add up to what its price is for. */
function areasAsWritten(spec: readonly PanelSpecRow[]): PanelSpecRow[] {
  const written = new Map(
    [...Map.groupBy(spec, panelKey).values()].flatMap((rows) => {
      const each = rows.map(({ areaM2 }) => areaM2);
      // The price rounds what it sells to hundredths on its way.
      each[0]! += panelQty(rows) - sumOf(each);
      const areas = addingUp(each, 0.1);
      return rows.map((row, i) => [row, areas[i]!] as const);
    }),
  );
  return spec.map((row) => ({ ...row, areaM2: written.get(row)! }));
}
