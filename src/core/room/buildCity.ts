// What the construction settings take from the locality: snow, wind and frost.
import { findCity } from '../data/ru/climate.ts';
import type { BuildSettings } from '../records.ts';

/** The settings for a site in that locality. An unknown one leaves the districts as they are. */
export function applyCity(build: BuildSettings, name: string): BuildSettings {
  const found = findCity(name);
  const { sgKPa: _sg, w0KPa: _w0, frostMt: _mt, ...kept } = build; // they belong to the former locality
  const next: BuildSettings = { ...kept, city: found?.name ?? name };
  if (found?.snow) next.snow = found.snow;
  if (found?.wind) next.wind = found.wind;
  if (found?.sgKPa) next.sgKPa = found.sgKPa;
  if (found?.mt !== undefined) next.frostMt = found.mt;
  return next;
}

/** Frost sum of a locality, °C·month. */
export function cityFrostMt(name: string): number | undefined {
  return findCity(name)?.mt;
}
