// Which choice prices a line of the estimate: the engineer's own, else what was chosen for such a position before.
import type { ChosenFor, PriceChoice, ProjectCost, RememberedPrice } from '../records.ts';
import type { EstimateLine } from './line.ts';
import { fromMemory, type PriceMemory } from './priceBook.ts';

export interface LineChoices {
  /** Choices by line key; nothing where the program's price holds. */
  choices: Readonly<Record<string, PriceChoice>>;
  /** Articles that were remembered for parts of another size, by the key of the line that does without them. */
  otherSizes: Readonly<Record<string, RememberedPrice>>;
}

/**
 * The choices in force for these lines. `own` and `remembered` are the project's; the memory of the firm is asked only
 * for positions that the project does not know yet.
 */
export function lineChoices(
  lines: readonly EstimateLine[],
  own: ProjectCost['choices'],
  remembered: ProjectCost['remembered'],
  memory: PriceMemory,
): LineChoices {
  const choices: Record<string, PriceChoice> = {};
  const otherSizes: Record<string, RememberedPrice> = {};
  for (const line of lines) {
    const { key, matchKey, size } = line;
    const known =
      remembered?.[sizeKey(line)] ?? remembered?.[matchKey] ?? fromMemory(memory, matchKey, remembered);
    const isOtherSize = known.size !== undefined && known.size !== size;
    if (own[key]) choices[key] = own[key];
    else if (isOtherSize) otherSizes[key] = known;
    else if (known.sku !== undefined || known.included) choices[key] = known;
  }
  return { choices, otherSizes };
}

/** The key under which a project remembers what was chosen for one size of a position. */
export function sizeKey({ matchKey, size }: EstimateLine): string {
  return `${matchKey}|${size}`;
}

/** Whether something was chosen that fits one part and not another. */
export function isPriced({ manualPrice, sku }: PriceChoice): boolean {
  return manualPrice !== undefined || sku !== undefined;
}

/** What has to be known later of the part that a price is chosen for. */
export function chosenFor({ title, spec, model, defaultCost, priceStatus }: EstimateLine): ChosenFor {
  // A median of past proposals is the same for every size.
  const tellsSize = defaultCost !== undefined && priceStatus !== 'архив';
  return { title, spec, ...(model && { model }), ...(tellsSize && { cost: defaultCost }) };
}
