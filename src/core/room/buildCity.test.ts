import { expect, it } from 'vitest';
import { DEFAULT_BUILD } from '../construction/buildSettings.ts';
import { applyCity, cityFrostMt } from './buildCity.ts';

const tver = {
  ...DEFAULT_BUILD,
  city: 'Тверь',
  snow: 'III',
  wind: 'I',
  sgKPa: 1.8,
  w0KPa: 0.3,
  frostMt: 25,
} as const;

it('takes districts and loads of the new locality, and none of the former', () => {
  // No frost is a value; a snow load of its own Сочи has none.
  expect(applyCity(tver, 'сочи')).toEqual({
    ...DEFAULT_BUILD,
    city: 'Сочи',
    snow: 'II',
    wind: 'IV',
    frostMt: 0,
  });
});

it('keeps the districts for a locality that nobody knows', () => {
  expect(applyCity(tver, 'Нигде')).toEqual({ ...DEFAULT_BUILD, city: 'Нигде', snow: 'III', wind: 'I' });
  expect([cityFrostMt('Нигде'), cityFrostMt(''), cityFrostMt('Сочи')]).toEqual([undefined, undefined, 0]);
});
