/*
 * Checks the list of localities as it is built from the real data files, and the lookup by name.
 * Some cases pin whole records, so an edit of the data can break them as well as an edit of the
 * code. Others sweep the full list for names that collide or figures out of order.
 */
import { expect, it } from 'vitest';
import { CITIES, findCity } from './climate.ts';
import { REGION_CENTRES } from './regionCentres.ts';

// Blanks around a name are dropped, but a double one inside it is not, so that spelling finds
// nothing.
it.each([
  [' ОРЁЛ ', 'Орел'],
  ['москва', 'Москва'],
  ['горький', 'Нижний Новгород'],
  ['Симферопль', 'Симферополь'],
  ['октябрьское (челябинская область)', 'Октябрьское (Челябинская область)'],
  ['Октябрьское', undefined], // two of them
  ['Нижний  Новгород', undefined],
  ['Другой', undefined],
  ['', undefined],
  [undefined, undefined],
])('finds "%s" as %s', (text, name) => {
  expect(findCity(text)?.name).toBe(name);
});

it('knows all about a Russian town, down to a frost sum of 0', () => {
  expect(findCity('Сочи')).toStrictEqual({
    country: 'RU',
    name: 'Сочи',
    region: 'Краснодарский край',
    tSummer: 28,
    rhSummer: 74,
    tSummer95: 26,
    tWinter92: -2,
    tWinter98: -3,
    tMin: -13,
    pressureHPa: 1009,
    snow: 'II',
    wind: 'IV',
    mt: 0,
    source:
      'климат — СП 131.13330.2025; влажность по табл. 16.2; снег — район II по субъекту (сверить с картой СП 20); ветер — район IV по субъекту (сверить с картой СП 20)',
  });
});

it('names the station whose climate a town takes', () => {
  const [town, station] = [findCity('Прокопьевск')!, findCity('Кемерово')!];
  expect(town.source).toBe(
    'климат — СП 131.13330.2025 по пункту «Кемерово»; влажность в 15 ч наиболее теплого месяца; снег — СП 20, табл. К.1: 1,6 кПа; ветер — район III по субъекту (сверить с картой СП 20)',
  );
  // Name, snow weight and source are the town's own; all its other fields must equal those of the
  // station.
  const { name: _, sgKPa, source: __, ...climate } = town;
  expect(station).toMatchObject(climate);
  expect([sgKPa, station.sgKPa]).toEqual([1.6, 1.8]);
});

it('knows the centres of the regions by the names of the list', () => {
  const names = new Set(CITIES.map(({ name }) => name));
  expect([...REGION_CENTRES].filter((name) => !names.has(name))).toEqual([]);
});

it('knows only the summer air abroad', () => {
  expect(findCity('Минск')).toStrictEqual({
    country: 'XX',
    name: 'Минск',
    tSummer: 27,
    rhSummer: 78,
    source: 'TBAL 2.05',
  });
});

it('lists every locality once, Russia first', () => {
  expect([CITIES.length, CITIES[0]?.name, CITIES[613]?.name, CITIES[614]?.name, CITIES.at(-1)?.name]).toEqual(
    [642, 'Алейская', 'Ярославль', 'Алма-Ата', 'Чернигов'],
  );
  // Compared by identity: a locality whose search key is already taken would get the earlier one
  // back and show up here.
  expect(CITIES.filter((city) => findCity(city.name) !== city)).toEqual([]);
});

it('has figures that can be true', () => {
  const wrong = CITIES.filter(({ tSummer, tSummer95 = tSummer - 1, tWinter92, tWinter98, tMin, mt }) => {
    if (tSummer - tSummer95 < 1 || tSummer - tSummer95 > 7 || tSummer > 40) return true;
    // Without winter figures there must be no frost sum either, as with the localities abroad.
    if (tWinter92 === undefined || tWinter98 === undefined || tMin === undefined) return mt !== undefined;
    return tMin > tWinter98 || tWinter98 > tWinter92 || tWinter92 > 0;
  });
  expect(wrong).toEqual([]);
});
