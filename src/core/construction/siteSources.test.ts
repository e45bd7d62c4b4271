/*
 * Sets a city on the default settings, lays typed loads over it, then checks where snow and wind
 * come from and whether a remark asks for them.
 */
import { expect, it } from 'vitest';
import { applyCity } from '../room/buildCity.ts';
import { DEFAULT_BUILD } from './buildSettings.ts';
import { siteRemarks, siteSources } from './siteSources.ts';

// Липецк has districts of its own, Минск has none.
it.each([
  { city: 'Липецк', typed: {}, snow: 'district', wind: 'district', remarks: [] },
  { city: 'Минск', typed: {}, snow: 'assumed', wind: 'assumed', remarks: ['districtsNotKnown'] },
  {
    city: 'Минск',
    typed: { sgKPa: 1.4 },
    snow: 'typed',
    wind: 'assumed',
    remarks: ['districtsNotKnown'],
  },
  { city: 'Минск', typed: { sgKPa: 1.4, w0KPa: 0.23 }, snow: 'typed', wind: 'typed', remarks: [] },
])(
  'asks for snow and wind that stayed from another city: $city, $typed',
  ({ city, typed, snow, wind, remarks }) => {
    // Typed loads are spread last, so they win over whatever the city set.
    const build = { ...applyCity(DEFAULT_BUILD, city), ...typed };
    expect(siteSources(build)).toEqual({ snow, wind });
    // Both loads share one remark, so typing only the snow still leaves it for the wind.
    expect(siteRemarks(build).map(({ code }) => code)).toEqual(remarks);
  },
);
