// What leak detectors and their alarm cost the firm, by the offers of open shops.
import { median } from '../data/median.ts';
import { dayText } from '../text/dates.ts';
import { decimalText, money, roundTo } from '../text/numbers.ts';
import type { LeakGas } from './refrigerants.ts';

/**
 * Each kind needs at least one entry in DETECTOR_OFFERS, because detectorPrice reads the first one
 * without a check.
 */
export type DetectorKind = LeakGas | 'alarm';

interface DetectorOffer {
  kind: DetectorKind;
  /** Offers of one series are named together. */
  series: string;
  /**
   * Shown in the note when the kind has a single offer; with several, the series stands there
   * instead.
   */
  model: string;
  /** Price with VAT, roubles. */
  rub: number;
  store: string;
}

const DISTRIBUTOR = 'дистрибьютор холодильного оборудования';
const ENGINEERING_SHOP = 'магазин инженерного оборудования';
const MAKER = 'магазин производителя';

const DETECTOR_OFFERS: readonly DetectorOffer[] = [
  {
    kind: 'hfc',
    series: 'Danfoss DGS-SC',
    model: 'Danfoss DGS-SC HFC 080Z2804/2805',
    rub: 46_596,
    store: DISTRIBUTOR,
  },
  {
    kind: 'hfc',
    series: 'Danfoss DGS-SC',
    model: 'Danfoss DGS-SC HFC 080Z2804',
    rub: 51_349,
    store: ENGINEERING_SHOP,
  },
  { kind: 'hfc', series: 'Эконикс FR01/FR02', model: 'Эконикс FR01-24', rub: 41_285, store: MAKER },
  { kind: 'hfc', series: 'Эконикс FR01/FR02', model: 'Эконикс FR02-24 (IP54)', rub: 44_896, store: MAKER },
  {
    kind: 'propane',
    series: 'Danfoss DGS-PE',
    model: 'Danfoss DGS-PE Propane 080Z2806',
    rub: 71_656,
    store: ENGINEERING_SHOP,
  },
  {
    kind: 'alarm',
    series: 'МАЯК-24',
    model: 'оповещатель светозвуковой МАЯК-24-КПМ1 (24 В, 105 дБ, IP55, −50…+55 °C)',
    rub: 859,
    store: 'магазин электротоваров',
  },
];

/** The day on which the offers were collected. */
const LEAK_PRICE_DATE = '2026-12-08';
/**
 * Shop prices are divided by this to get the cost without VAT: 859 / 1.22 gives 704 roubles for
 * the alarm.
 */
const VAT = 1.22;

/** A detector comes with one alarm. */
export function detectorPrice(kind: DetectorKind): { unitCost: number; note: string } {
  const date = dayText(LEAK_PRICE_DATE);
  // The first alarm in the table is the one used, both for its own price and within the price of a
  // detector; a second alarm offer would have no effect.
  const alarm = DETECTOR_OFFERS.find((offer) => offer.kind === 'alarm')!;
  if (kind === 'alarm') {
    return {
      unitCost: roundTo(alarm.rub / VAT, 1),
      note: `${alarm.model}: ${money(alarm.rub)} (${alarm.store}, ${date}), цена с НДС / ${decimalText(VAT)}`,
    };
  }
  const offers = DETECTOR_OFFERS.filter((offer) => offer.kind === kind);
  const middle = median(offers.map(({ rub }) => rub));
  const gas = kind === 'hfc' ? 'ГФУ' : 'пропана';
  const [only] = offers;
  // Several offers are summed up by their median and the price range of each series. A single
  // offer is named with its model and shop, as there is nothing to compare it with.
  const basis =
    offers.length > 1
      ? `датчик ${gas}: медиана ${offers.length} цен магазинов на ${date} — ${seriesList(offers)} (${money(middle)})`
      : `датчик ${gas} ${only!.model}: ${money(middle)} (${only!.store}, ${date}; в других магазинах — по запросу)`;
  // VAT comes off the sum of detector and alarm, and rounding to whole roubles is done once, at
  // the end. For propane: (71 656 + 859) / 1.22 gives 59 439.
  return {
    unitCost: roundTo((middle + alarm.rub) / VAT, 1),
    note: `${basis} + оповещатель ${money(alarm.rub)}; цены с НДС, закупка = / ${decimalText(VAT)}`,
  };
}

/** "Danfoss DGS-SC 46 596–51 349 ₽, …". */
function seriesList(offers: readonly DetectorOffer[]): string {
  // Map.groupBy keeps the series in the order in which they first appear in the table.
  return [...Map.groupBy(offers, ({ series }) => series)]
    .map(([series, own]) => {
      const prices = own.map(({ rub }) => rub);
      const [low, high] = [Math.min(...prices), Math.max(...prices)];
      // Drops the first rouble sign, so that a range carries it once, at its end. The pattern has
      // to match the ending that money() writes, its space included, or both signs stay.
      const range = low === high ? money(low) : `${money(low)}–${money(high)}`.replace(' ₽–', '–');
      return `${series} ${range}`;
    })
    .join(', ');
}
