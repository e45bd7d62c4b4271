// The cost lines of the construction part, their prices, and which rooms need a canopy or a frame.
import type { AnyChamber, BuildPrices } from '../records.ts';
import { hasPanelRoof } from '../room/roof.ts';
import { roundTo } from '../text/numbers.ts';

/** Roubles without VAT. Stored prices may lack the newer ones: these stand in for them. */
export const DEFAULT_BUILD_PRICES: Readonly<BuildPrices> = {
  steelPerT: 170_000,
  roofingPerM2: 1000,
  xpsPerM3: 9000,
  steelInstallPerT: 40_000,
  roofInstallPerM2: 450,
  foundationPerM3: 28_000,
  curbPerM3: 15_000,
  floorPerM2: 3200,
  floorHeatingPerM2: 1800,
  hangersPerT: 60_000,
  wallSupportPerPc: 4500,
  // By excavator, with removal by truck within 10 km.
  stripPerM3: 650,
  // Sand and gravel, delivered and compacted: about 1.2 m³ loose for one compacted.
  fillPerM3: 1700,
};

/** One line of the construction part as the estimate takes it. */
export interface BuildItem {
  /** "build|" and a name. */
  key: string;
  title: string;
  /** May be empty. */
  spec: string;
  qty: number;
  unit: 'т' | 'м²' | 'м³' | 'шт';
  kind: 'supply' | 'work';
  price: keyof BuildPrices;
}

/** Joins several lists into one: lines with the same key add up in the place of the first one. */
export function mergeItems(...lists: readonly (readonly BuildItem[])[]): BuildItem[] {
  const merged = new Map<string, BuildItem>();
  for (const item of lists.flat()) {
    const known = merged.get(item.key);
    if (!known) {
      merged.set(item.key, { ...item });
      continue;
    }
    known.qty = roundTo(known.qty + item.qty, 0.01);
    if (item.spec !== '' && item.spec !== known.spec) {
      known.spec = known.spec === '' ? item.spec : `${known.spec}; ${item.spec}`;
    }
  }
  return [...merged.values()];
}

/** Roubles for a unit of a line. Prices stored before a line existed lack it. */
export function buildPrice(prices: Partial<BuildPrices>, key: keyof BuildPrices): number {
  return prices[key] ?? DEFAULT_BUILD_PRICES[key];
}

/** The rooms that stand in the open and need a canopy. Ask for working rooms: stored ones do not know the site. */
export function canopyChambers<C extends AnyChamber>(chambers: readonly C[]): C[] {
  return chambers.filter(
    ({ input }) => !input.existingBuilding && !input.existingRoom && !input.inside && !hasPanelRoof(input),
  );
}

/** The rooms with a pitched panel roof of their own, which rests on a steel frame. */
export function frameChambers<C extends AnyChamber>(chambers: readonly C[]): C[] {
  return chambers.filter(
    ({ input }) => hasPanelRoof(input) && !input.existingBuilding && !input.existingRoom,
  );
}
