import type { ProjectMeta } from '../records.ts';
import { CURRENCY_SIGN, currencySignOf } from '../text/region.ts';
import { type CheckItem, ofObject } from './checkItem.ts';

/** All prices are in roubles. The country of the object only changes the sign behind them, which makes other prices. */
export function currencyChecks(meta: Pick<ProjectMeta, 'country' | 'currency'>): CheckItem[] {
  const sign = currencySignOf(meta);
  if (sign === CURRENCY_SIGN.RUB) return [];
  const text = `суммы посчитаны в рублях, а подписаны «${sign}»: выберите валюту ₽`;
  return [ofObject('project', text)];
}
