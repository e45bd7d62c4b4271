// Recent invoices of suppliers. A data pack fills the table before anything else reads it, and is refused when
// it lacks a key of this record.
import type { DoorKind } from '../../records.ts';

export interface InvoicePrices {
  /** Day of the last change, as year-month-day. */
  updated: string;
  note: string;
  lines: InvoiceLine[];
}

export interface InvoiceLine {
  /** Day of the invoice, as year-month-day. */
  date: string;
  supplier: string;
  /** Number and date of the invoice. */
  doc: string;
  name: string;
  /** "door", "compressor", "fan" … */
  kind: string;
  door?: InvoiceDoor;
  qty: number;
  unit: string;
  /** Roubles with VAT for one; the supplier's discount is in it. */
  priceGross: number;
  vatPct: number;
  discountPct?: number;
}

export interface InvoiceDoor {
  kind: DoorKind;
  /** Low-temperature. */
  lt: boolean;
  /** Size of the opening, m. */
  width: number;
  height: number;
  thicknessMm: number;
}

export const INVOICE_PRICES: InvoicePrices = {
  updated: '2026-12-02',
  note: 'Закупочные цены из счетов поставщиков: за единицу, с НДС и со скидкой, как в счёте',
  lines: [],
};
