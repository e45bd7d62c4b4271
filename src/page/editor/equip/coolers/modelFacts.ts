// What the card of a catalogue cooler tells: terms with their values, and the maker's pages that can be opened.
import type { CoolerModel } from '../../../../core/data/coolerModels.ts';
import type { ModelRating } from '../../../../core/placement/modelRating.ts';
import { basisWord } from '../../../../core/refrigeration/unit/unitWords.ts';
import { decimalText, numFixed } from '../../../../core/text/numbers.ts';
import { figureOrDash } from '../coolerTexts.ts';

export type Fact = readonly [term: string, value: string];

export const ESTIMATED_SOURCE = 'оценка по ряду, не данные производителя';

/** What the model gives in the room, and on what that rests. */
export function roomCapacityFact({ m, capW, calculated }: ModelRating, tRoom: number, t0: number): Fact {
  // Nothing is calculated from `tRoom` and `t0`: they are printed beside `capW`, so the caller has
  // to pass the temperatures that the rating was worked out for.
  return [
    'Мощность в режиме камеры',
    `${numFixed(capW / 1000)} кВт при ${numFixed(tRoom, 1)} °C, кипение ${numFixed(t0, 1)} °C (${basisWord(m, calculated)})`,
  ];
}

export function techFacts(m: CoolerModel): Fact[] {
  // A figure of 0 W counts as unstated, like null, and both give a dash.
  const kw = (watts: number | null) => (watts ? `${numFixed(watts / 1000)} кВт` : '—');
  // The table of regimes goes before the single SC2 figure, which is read where `qScW` is missing;
  // with neither, the card has no rows from these two.
  const rated: Fact[] = m.qScW
    ? Object.entries(m.qScW).map(([regime, watts]) => [`${regime} (Eurovent)`, kw(watts)])
    : m.qSc2W
      ? [['SC2 (0 °C, ΔT1 8 К)', kw(m.qSc2W)]]
      : [];
  // A gap in the catalogue either drops the row, by spreading an empty list, or leaves it with a
  // dash. `tcMinC` is compared with null because 0 °C is a real limit; a truth test would lose
  // that row.
  return [
    ...rated,
    ...(m.qTc25Dt10W ? [['2,5 °C, ΔT1 10 К', kw(m.qTc25Dt10W)] as const] : []),
    ['Площадь поверхности', `${numFixed(m.areaM2, 1)} м²`],
    ['Шаг ламелей', `${numFixed(m.finMm, 1)} мм`],
    ...(m.tcMinC === null ? [] : [['Для камер', `от ${decimalText(m.tcMinC)} °C`] as const]),
    ['Расход воздуха', airText(m)],
    ['Продув', m.throwM ? `${figureOrDash(m.throwM, 1)} м` : '—'],
    ['ТЭНы оттайки', kw(m.defrostW)],
    [
      'Шум',
      m.soundDbA === null
        ? '—'
        : [`${decimalText(m.soundDbA)} дБ(А)`, m.soundKind].filter(Boolean).join(', '),
    ],
    ...(m.priceEur ? [['Цена каталога', `${numFixed(m.priceEur, 0)} €`] as const] : []),
    ...(m.extra ?? []).map(({ label, value }) => [label, value] as const),
    ...(m.noDefrostData ? [['Оттайка', 'в каталоге нет данных — в балансе оценка'] as const] : []),
  ];
}

export function fanFacts(m: CoolerModel): Fact[] {
  // A null motor becomes false and is filtered out before joining: a model with both kinds lists
  // AC and EC, one with neither gets the note about the estimate.
  const motors = [
    m.motorAcW !== null && `AC ${decimalText(m.motorAcW)} Вт`,
    m.motorEcW !== null && `EC ${decimalText(m.motorEcW)} Вт`,
  ];
  return [
    ['Вентиляторы', `${m.fans} × Ø ${m.fanDiaMm ?? '—'} мм`],
    [
      'Мощность двигателей',
      motors.filter(Boolean).join(', ') || 'в каталоге нет — в балансе оценка по расходу',
    ],
    ['Ток одного', `${numFixed(m.fanCurrentA)} А`],
    ['Обороты', m.fanRpm ? `${m.fanRpm} об/мин` : '—'],
    ['Расход воздуха', airText(m)],
  ];
}

function airText({ airM3h }: CoolerModel): string {
  return `${numFixed(airM3h, 0)} м³/ч`;
}

/** Whether an address of the catalogue leads somewhere: to a web page, and not to the stand-in for a host. */
export function isOpenable(url: string): boolean {
  // The URL constructor throws on text that is no absolute address, such as a bare file name, so
  // parsing is tried first.
  if (!URL.canParse(url)) return false;
  const { protocol, hostname } = new URL(url);
  // `javascript:` addresses parse too, hence the check of the protocol, which includes its colon.
  return (protocol === 'https:' || protocol === 'http:') && !hostname.endsWith('.example');
}
