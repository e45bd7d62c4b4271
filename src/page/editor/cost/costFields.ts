// The markups, rates and percentages that price a project, in the order in which they are read.
import { GROUP_TITLES } from '../../../core/estimate/cost.ts';
import { GAS_TIGHT_INSTALL_PCT, ROOF_INSTALL_FACTOR } from '../../../core/estimate/works.ts';
import type { CostSettings, EstimateGroup } from '../../../core/records.ts';
import type { NumberRange } from '../../../core/text/numbers.ts';
import { currencySign } from '../../../core/text/region.ts';
import { lowerFirst } from '../../../core/text/words.ts';
import { translate } from '../../kit/texts/translate.ts';

export interface CostField {
  label: string;
  value: number;
  range: NumberRange;
  /** The settings with a typed value. */
  set: (settings: CostSettings, value: number) => CostSettings;
  /** The settings without the typed value, where the program has one of its own. */
  unset?: (settings: CostSettings) => CostSettings;
  isAuto?: boolean;
}

const PERCENT: NumberRange = [0, 100];
const MARKUP: NumberRange = [0, 1000];
const MONEY: NumberRange = [0, 1e6];

export function costFields(settings: CostSettings): CostField[] {
  const { markup, installPanels, roofInstallFactor, gasTightInstallPct } = settings;
  const plain = (
    label: string,
    name: 'panelAccessoriesPct' | 'installEquipmentPct' | 'overheadPct' | 'vatPct',
  ): CostField => ({
    label,
    value: settings[name],
    range: PERCENT,
    set: (now, value) => ({ ...now, [name]: value }),
  });
  return [
    ...(Object.keys(GROUP_TITLES) as EstimateGroup[]).map(
      (group): CostField => ({
        label: `Наценка: ${lowerFirst(GROUP_TITLES[group])}, %`,
        value: markup[group],
        range: MARKUP,
        set: (now, value) => ({ ...now, markup: { ...now.markup, [group]: value } }),
      }),
    ),
    plain('Доборные элементы панелей, % от панелей', 'panelAccessoriesPct'),
    ...installPanels.map(
      ({ thicknessMm, perM2 }): CostField => ({
        label: `Монтаж панелей ${thicknessMm} мм, ${currencySign()}/м² без НДС`,
        value: perM2,
        range: MONEY,
        set: (now, value) => ({
          ...now,
          installPanels: now.installPanels.map((row) =>
            row.thicknessMm === thicknessMm ? { ...row, perM2: value } : row,
          ),
        }),
      }),
    ),
    {
      label: 'Монтаж кровельных панелей, × ставка стеновых',
      value: roofInstallFactor ?? ROOF_INSTALL_FACTOR,
      range: [0, 10],
      set: (now, value) => ({ ...now, roofInstallFactor: value }),
      unset: ({ roofInstallFactor: _, ...now }) => now,
      isAuto: roofInstallFactor === undefined,
    },
    {
      label: `${translate('cost.gasTightInstall')}, ${translate('cost.gasTightInstallUnit')}`,
      value: gasTightInstallPct ?? GAS_TIGHT_INSTALL_PCT,
      range: MARKUP,
      set: (now, value) => ({ ...now, gasTightInstallPct: value }),
      unset: ({ gasTightInstallPct: _, ...now }) => now,
      isAuto: gasTightInstallPct === undefined,
    },
    plain('Монтаж и ПНР оборудования, % от оборуд. с наценкой', 'installEquipmentPct'),
    plain('Транспорт, командировочные, накладные, % от КП', 'overheadPct'),
    plain('НДС, %', 'vatPct'),
  ];
}

/** Currencies of price lists; the project's own needs no rate. */
export function rateFields({ rates }: CostSettings): CostField[] {
  return ['EUR', 'USD', 'CNY'].map((code) => ({
    label: `Курс ${code}, ${currencySign()}`,
    value: rates[code] ?? 1,
    range: [0.0001, 1e6],
    set: (now, value) => ({ ...now, rates: { ...now.rates, [code]: value } }),
  }));
}
