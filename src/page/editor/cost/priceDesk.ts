// What the price cells of the estimate ask for and tell. They are a thousand, and the editor's record is new with
// every edit: so they hold on to this one.
import { createContext, useRef, useState } from 'react';
import { DEFAULT_COST_SETTINGS } from '../../../core/estimate/cost.ts';
import type { EstimateLine } from '../../../core/estimate/line.ts';
import { type PriceOption, priceOptions } from '../../../core/estimate/priceOptions.ts';
import { estimateOf } from '../../../core/project/derived.ts';
import { choosePrice, typePrice } from '../../../core/project/edits/costEdits.ts';
import { keepPrices } from '../../../core/project/edits/keepPrices.ts';
import type { SetMode } from '../../../core/project/history.ts';
import type { PriceChoice, ProjectState } from '../../../core/records.ts';
import type { Editor } from '../editor.ts';

export interface PriceDesk {
  /** The entries of a line's list. */
  offer: (key: string, search: string) => PriceOption[];
  hasPriceLists: () => boolean;
  /** Chooses a price; nothing leaves the line to the program. */
  choose: (key: string, choice: PriceChoice | undefined) => void;
  /** Says that the price in force fits what the line is now. */
  confirm: (key: string) => void;
  /** Sets a price that was typed with VAT. */
  type: (key: string, gross: number) => void;
}

/** What prices are chosen with; absent on paper: there a price is only read. */
export const PriceDeskContext = createContext<PriceDesk | undefined>(undefined);

/** The same desk for as long as the screen is open. */
export function usePriceDesk(editor: Editor): PriceDesk {
  const latest = useRef(editor);
  latest.current = editor;
  // The choice also goes into the firm's memory: all other lines keep what they have from there.
  const edit = (
    key: string,
    change: (now: ProjectState, line: EstimateLine) => ProjectState,
    mode?: SetMode,
  ) =>
    latest.current.edit((now) => {
      const { prices } = latest.current;
      const line = estimateOf(now, prices).bom.find((one) => one.key === key);
      return line ? change(keepPrices(now, prices), line) : now;
    }, mode);
  const [desk] = useState<PriceDesk>(() => ({
    offer(key, search) {
      const { project, prices } = latest.current;
      const { res, choices } = estimateOf(project, prices);
      const line = res.lines.find((one) => one.key === key);
      const { settings = DEFAULT_COST_SETTINGS } = project.cost ?? {};
      return line ? priceOptions(line, choices[key], prices.book, settings, search) : [];
    },
    hasPriceLists: () => latest.current.prices.book.items.length > 0,
    choose: (key, choice) => edit(key, (now, line) => choosePrice(now, line, choice), 'push'),
    confirm: (key) => edit(key, (now, line) => choosePrice(now, line, now.cost?.choices[key]), 'push'),
    type: (key, gross) => edit(key, (now, line) => typePrice(now, line, gross)),
  }));
  return desk;
}
