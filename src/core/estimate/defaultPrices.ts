// Gives every line that still has no price one with its reason: from a recent invoice, else from the archive of
// past proposals.
import { memoByRef } from '../memo.ts';
import { NODE } from '../refrigeration/nodeNumbers.ts';
import { roundTo, sumOf } from '../text/numbers.ts';
import { archivePrice } from './archivePrices.ts';
import { invoiceDoorPrice, USUAL_LEAF_MM } from './doorPrices.ts';
import { defaultPriceOf, type EstimateLine, equipmentKey } from './line.ts';
import type { UnitContext } from './unitPrices.ts';
import { readUnitText } from './unitText.ts';

/** The lines with the program's default prices. `now` decides which invoices are too old. */
export function withDefaultPrices(lines: readonly EstimateLine[], now: Date): EstimateLine[] {
  const units = unitsOf(lines);
  const pricedHere = new Set<string>();
  const priced = lines.map((line) => {
    if (line.defaultCost !== undefined || line.inUnit) return line;
    const known = withPrice(line, units.get(equipmentKey(line.key)?.owner ?? ''), now);
    if (known !== line) pricedHere.add(line.key);
    return known;
  });
  return evenCoolerPrices(priced, pricedHere);
}

/**
 * A line with its default price, remembered because an edit leaves most lines as they are. A line without any price
 * comes back itself.
 */
const withPrice = memoByRef((line: EstimateLine, unit: UnitContext | undefined, now: Date): EstimateLine => {
  const { door, thicknessMm = USUAL_LEAF_MM } = line;
  const price = (door && invoiceDoorPrice(door, thicknessMm, now)) ?? archivePrice(line, unit);
  return price ? { ...line, ...defaultPriceOf(price, price.status) } : line;
});

/** The condensing units by the room that they cool. */
function unitsOf(lines: readonly EstimateLine[]): Map<string, UnitContext> {
  const margins = new Map<string, number>();
  const unitLines = new Map<string, EstimateLine>();
  for (const line of lines) {
    const { owner, node } = equipmentKey(line.key) ?? {};
    if (owner === undefined) continue;
    if (line.condenser) margins.set(owner, line.condenser.marginPct);
    if (node === NODE.unit) unitLines.set(owner, line);
  }
  const units = new Map<string, UnitContext>();
  for (const [owner, line] of unitLines) {
    const unit = unitOf(line, margins.get(owner));
    if (unit) units.set(owner, unit);
  }
  return units;
}

const unitOf = memoByRef((line: EstimateLine, condMarginPct: number | undefined): UnitContext | undefined => {
  const unit = readUnitText(line);
  return unit && { ...unit, ...(condMarginPct !== undefined && { condMarginPct }) };
});

/**
 * One model has one price, although it was worked out from the load of each room: the mean over all coolers of
 * the model. Only the lines whose keys are given take part.
 */
function evenCoolerPrices(lines: readonly EstimateLine[], pricedHere: ReadonlySet<string>): EstimateLine[] {
  const estimated = lines.filter(
    ({ key, cooler, priceStatus }) => cooler && priceStatus === 'оценка' && pricedHere.has(key),
  );
  const byModel = Map.groupBy(estimated, ({ cooler }) => `${cooler!.brand}|${cooler!.model}`);
  const evened = new Map<string, EstimateLine>();
  for (const same of byModel.values()) {
    const count = sumOf(same.map(({ qty }) => qty));
    if (!(count > 0) || same.every(({ defaultCost }) => defaultCost === same[0]!.defaultCost)) continue;
    const total = sumOf(same.map(({ qty, defaultCost }) => qty * defaultCost!));
    const defaultCost = roundTo(total / count, 1);
    for (const line of same) {
      const priceNote = `${line.priceNote}; одна цена на модель: среднее по ${same.length} камерам проекта`;
      evened.set(line.key, { ...line, defaultCost, priceNote });
    }
  }
  return lines.map((line) => evened.get(line.key) ?? line);
}
