// How the estimate turns costs into prices.
import { DEFAULT_BUILD_PRICES } from '../construction/buildSettings.ts';
import type { CostSettings } from '../records.ts';

/** Every project gets a copy of its own. */
export const DEFAULT_COST_SETTINGS: Readonly<CostSettings> = {
  markup: { equipment: 60, panels: 35, doors: 35, materials: 60, construction: 25 },
  panelAccessoriesPct: 12,
  installPanels: [
    { thicknessMm: 80, perM2: 700 },
    { thicknessMm: 100, perM2: 800 },
    { thicknessMm: 120, perM2: 900 },
    { thicknessMm: 150, perM2: 1000 },
  ],
  installEquipmentPct: 10,
  overheadPct: 5,
  vatPct: 22,
  rates: { RUB: 1, EUR: 100, USD: 90, CNY: 12.5 },
  build: DEFAULT_BUILD_PRICES,
};
