import { DEFAULT_COST_SETTINGS } from '../../estimate/cost.ts';
import type { CostSettings, ProjectMeta } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import { CURRENCY_SIGN, countryOf, currencySignOf } from '../../text/region.ts';

/**
 * All prices are in roubles, and with the Russian VAT. The country of the object only changes the sign behind them, which
 * makes other prices.
 */
export function currencyChecks(
  meta: Pick<ProjectMeta, 'country' | 'currency'>,
  { vatPct }: Pick<CostSettings, 'vatPct'> = DEFAULT_COST_SETTINGS,
): Remark[] {
  const sign = currencySignOf(meta);
  const country = countryOf(meta.country);
  const isForeign = country.code !== 'RU' && vatPct === DEFAULT_COST_SETTINGS.vatPct;
  return [
    ...(sign === CURRENCY_SIGN.RUB
      ? []
      : [remark('currencySign', `суммы посчитаны в рублях, а подписаны «${sign}»: выберите валюту ₽`)]),
    ...(isForeign
      ? [
          remark(
            'foreignVat',
            `НДС ${vatPct} % — российский, а страна объекта — ${country.name}: проверьте ставку`,
          ),
        ]
      : []),
  ];
}
