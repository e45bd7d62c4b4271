// Suppliers' price lists, and the articles chosen from them. Both belong to the company, not to a project.
import type { ProjectCost, RememberedPrice } from '../records.ts';

export interface PriceBook {
  suppliers: Supplier[];
  items: PriceItem[];
}

export interface Supplier {
  /** Unique. */
  name: string;
  discountPct: number;
  pricesWithVat: boolean;
  /** ISO time of the last load. */
  loadedAt: string;
  /** Number of its items. */
  items: number;
}

export const CURRENCIES = ['RUB', 'EUR', 'USD', 'CNY'] as const;
export type PriceCurrency = (typeof CURRENCIES)[number];

export interface PriceItem {
  /** Name of the supplier. */
  supplier: string;
  sku: string;
  name: string;
  unit: string;
  /** Price in the item's currency. */
  price: number;
  currency: PriceCurrency;
}

/** What was chosen for an estimate line, by the line's match key: new projects take it over. */
export type PriceMemory = Readonly<Record<string, FirmChoice>>;

/** Empty but for `before`: the program's price. */
interface FirmChoice extends RememberedPrice {
  /**
   * What held before the first choice that left older projects alone. Their files do not say what they were priced
   * with, so it is theirs for ever. Absent: nothing was chosen since.
   */
  before?: RememberedPrice;
}

/** What a project takes from the firm's memory for a position; `remembered` is its own. */
export function fromMemory(
  memory: PriceMemory,
  matchKey: string,
  remembered: ProjectCost['remembered'],
): RememberedPrice {
  const { before, ...now } = memory[matchKey] ?? {};
  return remembered ? now : (before ?? now);
}

/** The book with a supplier's list loaded anew: its former items are gone, and it stands last. */
export function mergeSupplierPrices(book: PriceBook, supplier: Supplier, items: PriceItem[]): PriceBook {
  return {
    suppliers: [...book.suppliers.filter(({ name }) => name !== supplier.name), supplier],
    items: [...book.items.filter((item) => item.supplier !== supplier.name), ...items],
  };
}
