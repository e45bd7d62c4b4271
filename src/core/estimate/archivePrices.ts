// What the firm's past proposals say a line costs, and why.
import { ARCHIVE_PRICES } from '../data/prices/archive.ts';
import { decimalText, money } from '../text/numbers.ts';
import { archiveDoorPrice, archivePriceByOpening } from './doorPrices.ts';
import { type DefaultPrice, type EstimateLine, equipmentKey, estimated, isRoofPanel } from './line.ts';
import { SYSTEM_PARTS } from './systemParts.ts';
import type { UnitContext } from './unitPrices.ts';

/** The price by the archive of proposals; nothing where it has no such position. */
export function archivePrice(line: EstimateLine, unit?: UnitContext): DefaultPrice | undefined {
  const { group, thicknessMm, door, spec } = line;
  if (group === 'panels' && thicknessMm !== undefined) return panelPrice(line, thicknessMm);
  if (group === 'doors') return door ? archiveDoorPrice(door, thicknessMm) : archivePriceByOpening(spec);
  const part = equipmentKey(line.key);
  return part && SYSTEM_PARTS[part.node]?.price?.(line, unit);
}

/** Price of roof panels against wall panels of the same thickness. */
const ROOF_PANEL = 1.06;

function panelPrice(line: EstimateLine, thicknessMm: number): DefaultPrice {
  const { base, perUnit, n } = ARCHIVE_PRICES.panels;
  const wall = base + perUnit * thicknessMm;
  const note =
    `панель по толщине: ${money(base)} + ${decimalText(perUnit)} ₽ × мм; ${n} строк ТКП 2023–2026, ` +
    'закупка = цена ТКП / коэффициент группы (×1,3; с 2026 г. ×1,25)';
  if (!isRoofPanel(line.key)) return estimated(wall, note);
  const factor = decimalText(ROOF_PANEL);
  return estimated(
    wall * ROOF_PANEL,
    `кровельная = стеновая той же толщины × ${factor} (медиана 6 пар кровля/стена в ТКП 2022–2024, разброс 1,0–1,21); ${note}`,
  );
}
