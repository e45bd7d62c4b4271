// Whose snow and wind the settings have. Localities abroad have no districts: those of the locality before stay.
import { findCity } from '../data/ru/climate.ts';
import type { BuildSettings } from '../records.ts';
import { type Remark, remark } from '../remark.ts';
import { joinAnd } from '../text/words.ts';

/** By the locality's district, as typed, or for want of anything better. */
export type LoadSource = 'district' | 'typed' | 'assumed';

export function siteSources({ city, sgKPa, w0KPa }: BuildSettings): Record<'snow' | 'wind', LoadSource> {
  const found = findCity(city);
  const sourceOf = (district: string | undefined, typed: number | undefined) =>
    district ? 'district' : typed === undefined ? 'assumed' : 'typed';
  return { snow: sourceOf(found?.snow, sgKPa), wind: sourceOf(found?.wind, w0KPa) };
}

/** Asks for what is assumed; nothing where all is known. */
export function siteRemarks(build: BuildSettings): Remark[] {
  const { snow, wind } = siteSources(build);
  const assumed = [
    ...(snow === 'assumed' ? [{ district: `снеговой ${build.snow}`, ask: 'вес снега Sg' }] : []),
    ...(wind === 'assumed' ? [{ district: `ветровой ${build.wind}`, ask: 'давление ветра w0' }] : []),
  ];
  if (assumed.length === 0) return [];
  const place = build.city ? `для города «${build.city}»` : 'без города';
  const districts = joinAnd(assumed.map(({ district }) => district));
  const text = `Районы по СП 20.13330 ${place} не известны, приняты условно: ${districts}. Задайте ${joinAnd(assumed.map(({ ask }) => ask))} на «Стройке».`;
  return [remark('districtsNotKnown', text)];
}
