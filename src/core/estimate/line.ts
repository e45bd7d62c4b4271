// One line of the estimate: what has to be bought, how much of it, and what it costs while nobody chose a price.
import type { PanelKind, PanelSpecRow } from '../construction/panels/panelSpec.ts';
import type { DoorKind, EstimateGroup } from '../records.ts';
import type { SystemNode } from '../refrigeration/systemNodes.ts';
import { roundTo } from '../text/numbers.ts';
import type { GateToBuy, PriceEstimate } from './materialPrices.ts';

export interface EstimateLine {
  /** Unique in the estimate. */
  key: string;
  /** A key that is the same for this position in every room and project: chosen prices are remembered under it. */
  matchKey: string;
  /** The requirement that tells the sizes of a part apart, where its match key does not. */
  size?: string;
  /** Within a project, the article that was chosen for one size also prices the others. */
  coversSizes?: true;
  group: EstimateGroup;
  title: string;
  spec: string;
  /** Maker and name of the compressors or the cooler, once they are chosen. */
  model?: string;
  qty: number;
  unit: string;
  /** Names of the rooms that it is for. */
  chamber?: string;
  thicknessMm?: number;
  gate?: GateToBuy;
  door?: DoorClass;
  /** The part comes inside the condensing unit as a rule. */
  inUnit?: true;
  /** A unit whose condenser stands apart, or that condenser. */
  remoteCondenser?: true;
  /** How many compressors a unit takes, while none are chosen. */
  carrying?: number;
  cooler?: NonNullable<SystemNode['cooler']>;
  condenser?: NonNullable<SystemNode['condenser']>;
  digital?: NonNullable<SystemNode['digital']>;
  /** How much of a pipe route runs to single coolers, and how many there are. */
  route?: { branchM: number; coolers: number };
  /** Sizes of the pipes of a route, where the cycle gives them. */
  tubes?: NonNullable<SystemNode['tubes']>;
  /** Roubles without VAT for one. */
  defaultCost?: number;
  /** Where the default price comes from; absent: the settings of the project. */
  priceStatus?: PriceStatus;
  priceNote?: string;
}

/** What the price of a swing or sliding door depends on, with its thickness. */
export interface DoorClass {
  kind: DoorKind;
  /** Low-temperature. */
  lt: boolean;
  areaM2: number;
}

/** How a default price came about: worked out, a median of past proposals, or a supplier's invoice. */
export type PriceStatus = 'оценка' | 'архив' | 'счёт';

export interface DefaultPrice extends PriceEstimate {
  status: PriceStatus;
}

export function estimated(cost: number, note: string): DefaultPrice {
  return { unitCost: roundTo(cost, 1), status: 'оценка', note };
}

/** A default price as a line carries it. */
export function defaultPriceOf(
  { unitCost, note }: PriceEstimate,
  status: PriceStatus = 'оценка',
): Required<Pick<EstimateLine, 'defaultCost' | 'priceStatus' | 'priceNote'>> {
  return { defaultCost: unitCost, priceStatus: status, priceNote: note };
}

/** Panels to buy. */
export type PanelArea = Pick<PanelSpecRow, 'kind' | 'filler' | 'thicknessMm' | 'areaM2'>;

/** The line that is a share of the panels: it has no price of its own, and cannot be taken out. */
export const PANEL_ACCESSORIES = 'panel|acc';

const ROOF: PanelKind = 'Кровельная';
const FLOOR: PanelKind = 'Напольная';

export function panelKey({ kind, filler, thicknessMm }: PanelArea): string {
  return `panel|${kind}|${filler}|${thicknessMm}`;
}

/** Whether panels, by the key of their line, are those of a pitched roof. */
export function isRoofPanel(key: string): boolean {
  return key.startsWith(`panel|${ROOF}|`);
}

/** Whether panels, by the key of their line, are those of a floor. */
export function isFloorPanel(key: string): boolean {
  return key.startsWith(`panel|${FLOOR}|`);
}

/** The key of a line of the refrigeration. `owner`: the id of its room. */
export function equipmentLineKey(owner: string, node: number | string): string {
  return `eq|${owner}|${node}`;
}

/** Room and specification number of a line of the refrigeration, as its key holds them. */
export function equipmentKey(key: string): { owner: string; node: number } | undefined {
  const [, owner, node] = /^eq\|(.*)\|([\d.]+)$/.exec(key) ?? [];
  return owner === undefined ? undefined : { owner, node: Number(node) };
}
