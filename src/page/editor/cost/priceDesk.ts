// What the price cells of the estimate ask for and tell. They are a thousand, and the editor's record is new with
// every edit: so they hold on to this one.
import { createContext, useRef, useState } from 'react';
import { DEFAULT_COST_SETTINGS } from '../../../core/estimate/cost.ts';
import { type PriceOption, priceOptions } from '../../../core/estimate/priceOptions.ts';
import { choosePrice, typePrice } from '../../../core/project/costEdits.ts';
import { estimateOf } from '../../../core/project/derived.ts';
import type { PriceChoice } from '../../../core/records.ts';
import type { Editor } from '../editor.ts';

export interface PriceDesk {
  /** The entries of a line's list. */
  offer: (key: string, search: string) => PriceOption[];
  hasPriceLists: () => boolean;
  /** Nothing leaves the line to the program. */
  choose: (key: string, choice: PriceChoice | undefined) => void;
  /** A price with VAT. */
  type: (key: string, gross: number) => void;
}

/** Absent on paper: there a price is only read. */
export const PriceDeskContext = createContext<PriceDesk | undefined>(undefined);

/** The same desk for as long as the screen is open. */
export function usePriceDesk(editor: Editor): PriceDesk {
  const latest = useRef(editor);
  latest.current = editor;
  const [desk] = useState<PriceDesk>(() => ({
    offer(key, search) {
      const { project, prices } = latest.current;
      const { res, choices } = estimateOf(project, prices);
      const line = res.lines.find((one) => one.key === key);
      const { settings = DEFAULT_COST_SETTINGS } = project.cost ?? {};
      return line ? priceOptions(line, choices[key], prices.book, settings, search) : [];
    },
    hasPriceLists: () => latest.current.prices.book.items.length > 0,
    choose: (key, choice) => latest.current.edit((now) => choosePrice(now, key, choice), 'push'),
    type: (key, gross) => latest.current.edit((now) => typePrice(now, key, gross)),
  }));
  return desk;
}
