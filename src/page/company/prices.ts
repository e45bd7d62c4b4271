// The firm's price lists and remembered choices, and the prices that the estimates of this window are made with.
import { useSyncExternalStore } from 'react';
import type { PriceBook, PriceMemory } from '../../core/estimate/priceBook.ts';
import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import type { RememberedPrice } from '../../core/records.ts';
import { readPart, writePart } from './companyParts.ts';
import { touchCompany } from './companySync.ts';

/**
 * The prices in force: the same record until something in it changes, so that an unchanged project is not priced anew.
 */
let inForce: Prices | undefined;
const subscribers = new Set<() => void>();

export function pricesOfToday(): Prices {
  const now = new Date();
  inForce ??= { book: loadPriceBook(), memory: loadPriceMemory(), now };
  if (inForce.now.toDateString() !== now.toDateString()) inForce = { ...inForce, now };
  return inForce;
}

/** The prices of today; the component is drawn again when they change. */
export function usePrices(): Prices {
  return useSyncExternalStore(subscribe, pricesOfToday);
}

/** Reads the stored prices anew. To be called when they were replaced as a whole. */
export function readPricesAnew(): void {
  putInForce(undefined);
}

export function loadPriceBook(): PriceBook {
  return readPart('priceBook') ?? { suppliers: [], items: [] };
}

/** Stores the price book. Answers what the user has to know when that fails: the book counts all the same. */
export function savePriceBook(book: PriceBook): string | null {
  const isStored = writePart('priceBook', book);
  putInForce({ ...pricesOfToday(), book });
  if (!isStored) {
    return 'Прайс-лист слишком большой для хранилища браузера — он работает до закрытия вкладки.';
  }
  touchCompany();
  return null;
}

export function loadPriceMemory(): PriceMemory {
  return readPart('memory') ?? {};
}

/** Keeps the article chosen for a line, by the line's match key; a choice without one is forgotten. */
export function rememberPrice(key: string, { supplier, sku, included, size }: RememberedPrice): void {
  const { [key]: known, ...others } = loadPriceMemory();
  const isEmpty = !sku && !included;
  if (isEmpty && !known?.sku && !known?.included) return; // a typed price comes with every digit
  const before = known?.before ?? known ?? {}; // stays as it was at the first choice
  const choice = {
    ...(supplier && { supplier }),
    ...(sku && { sku }),
    ...(included && { included }),
    ...(sku && size && { size }),
    before,
  };
  const memory = isEmpty && Object.keys(before).length === 0 ? others : { ...others, [key]: choice };
  if (!writePart('memory', memory)) return;
  putInForce({ ...pricesOfToday(), memory });
  touchCompany();
}

function putInForce(prices: Prices | undefined): void {
  inForce = prices;
  for (const redraw of [...subscribers]) redraw();
}

function subscribe(redraw: () => void): () => void {
  subscribers.add(redraw);
  return () => subscribers.delete(redraw);
}
