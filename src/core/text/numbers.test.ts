import { expect, it } from 'vitest';
import {
  addingUp,
  decimalText,
  fixed,
  fmtMetres,
  fmtMoneyThousands,
  fmtPct,
  fmtSigned,
  fmtSignedTemp,
  fmtSize,
  fmtTonnes,
  fmtUsd,
  inRange,
  int,
  money,
  num,
  numDisplay,
  numFixed,
  numShort,
  parseDecimal,
  price,
  rangeText,
  roundTo,
  roundUp,
  sumAsWritten,
  timesWordRu,
  typedNumber,
  wholePercentages,
} from './numbers.ts';
import { setRegion } from './region.ts';

const NBSP = '\u00a0';

it.each([
  [num(12.34, 1), '12,3'],
  [num(12.34), '12'],
  [num(3.15, 1), '3,2'], // toFixed says 3.1
  [num(999.4), '999'],
  [num(1234567.5, 1), `1${NBSP}234${NBSP}567,5`],
  [num(2, 2), '2'],
  [num(-2.5), '-3'],
  [int(-2.5), '-2'],
  [int(-0.4), '0'],
  [num(-0.04, 1), '0'],
  [num(Number.NaN), '—'],
  [money(12.5), '13 ₽'],
  [money(Number.POSITIVE_INFINITY), '— ₽'],
  [price(12.5), '12,5 ₽'],
  [price(1 / 3), '0,333 ₽'],
  [price(undefined), '— ₽'],
  [numFixed(0.3), '0,30'],
  [numFixed(1234, 0), `1${NBSP}234`],
  [numFixed(-0.001), '0,00'],
  [numDisplay(-0.001), '0,00'],
  [numDisplay(-2.5, 1), '−2,5'],
  [numShort(3.04), '3'],
  [numShort(3.06), '3,1'],
  [numShort(-18), '−18'],
  [decimalText(9.5), '9,5'],
  [decimalText(-0), '0'],
  [decimalText(Number.NaN), ''],
  [fixed(12.3, 2), '12,30'],
  [fixed(3.15, 1), '3,2'],
  [fixed(-12345.5, 0), '-12346'],
  [fixed(-0.01, 1), '0,0'],
  [rangeText([0.5, 300], 'м'), 'от 0,5 до 300 м'],
  [rangeText([0, 1]), 'от 0 до 1'],
  [fmtSigned(0.26), '+0,3'],
  [fmtSigned(-2), '−2,0'],
  [fmtSigned(-0.04), '0,0'],
  [fmtSignedTemp(-18), '−18 °C'],
  [fmtSignedTemp(4.25), '+4,3 °C'],
  [fmtSignedTemp(0), '0 °C'],
  [fmtPct(12.5), '13 %'],
  [fmtUsd(0.5), '$0,50'],
  [fmtUsd(12.345), '$12,35'],
  [fmtSize(1), '1 КБ'],
  [fmtSize(22 * 1024 ** 2), '22,0 МБ'],
  [fmtMoneyThousands(-192_600), '193 тыс. ₽'],
  [fmtMetres(2), '2,0'],
  [fmtMetres(2.75), '2,75'],
  [fmtTonnes(49), '49 кг'],
  [fmtTonnes(150), '150 кг'],
  [fmtTonnes(300), '0,3 т'],
  [fmtTonnes(1500), '1,5 т'],
  [fmtTonnes(12_000), '12 т'],
  [timesWordRu(1.95), 'вдвое'],
  [timesWordRu(1.9), 'в 1,9 раза'],
  [timesWordRu(3.05), 'втрое'],
  [timesWordRu(3.1), 'в 3,1 раза'],
])('writes %s', (text, expected) => {
  expect(text).toBe(expected);
});

it.each([
  { meta: { country: 'KZ' }, text: '5 ₸', region: ['KZ', 'KZT'] },
  { meta: { country: 'KZ', currency: 'EUR' }, text: '5 €', region: ['KZ', 'EUR'] },
  { meta: { country: 'XX' }, text: '5 $', region: ['XX', 'USD'] },
  { meta: { country: 'ZZ' }, text: '5 ₽', region: ['RU', 'RUB'] },
  { meta: { currency: 'toString' }, text: '5 ₽', region: ['RU', 'RUB'] },
  { meta: undefined, text: '5 ₽', region: ['RU', 'RUB'] },
])('writes money of $region', ({ meta, text, region }) => {
  const { country, currency } = setRegion(meta);
  expect([country, currency]).toEqual(region);
  expect(money(5)).toBe(text);
  expect(num(0.5, 1)).toBe('0,5');
});

it.each([
  [' 1 234,5 ', 1234.5],
  [`12${NBSP}500,5`, 12500.5],
  [',5', 0.5],
  ['5.', 5],
  ['+7', 7],
  ['-0', 0],
  ['1,2,3', undefined],
  ['1.250,5', undefined],
  ['5 м', undefined],
  ['1e3', undefined],
  ['-', undefined],
  ['', undefined],
])('reads "%s" as %s', (text, value) => {
  expect(parseDecimal(text)).toBe(value);
});

it.each([
  ['12,5 м', 'м', 12.5],
  [`1${NBSP}200 кг`, 'кг', 1200],
  ['1200 ₽', '₽/шт с НДС', 1200],
  ['3 %', '% каркаса', 3],
  ['-18 °С', '°C', -18], // the letter of a Russian keyboard
  ['40 м2', 'м²', 40],
  ['500 мм', 'м', undefined],
  ['5 м', 'мм', undefined],
  ['м', 'м', undefined],
  ['7', undefined, 7],
])('reads "%s" in a field of "%s" as %s', (text, unit, value) => {
  expect(typedNumber(text, unit)).toBe(value);
});

it.each([
  [-0.25, 0.1, -0.2],
  [-0.5, 1, 0],
  [0.3, 0.1, 0.3],
  [1.005, 0.01, 1.01],
  [72.5, 5, 75],
  [1249, 500, 1000],
  [0.74, 0.3, 0.6],
])('rounds %s to steps of %s: %s', (value, step, expected) => {
  expect(roundTo(value, step)).toBe(expected);
});

it.each([
  [1.61, 0.05, 1.65],
  [4.03 * 1000, 10, 4030], // a hair more than 4030
  [12 / 6, 1, 2],
  [-0.3, 1, 0],
])('rounds %s up in steps of %s: %s', (value, step, expected) => {
  expect(roundUp(value, step)).toBe(expected);
});

it('forgives a hair beyond the ends of a range', () => {
  expect([300.0000000005, 300.01, 0.5, 0.4, Number.NaN].map((value) => inRange(value, [0.5, 300]))).toEqual([
    true,
    false,
    true,
    false,
    false,
  ]);
  expect(inRange(1e9)).toBe(true);
});

it.each([
  [
    [2, 2, 2, 1],
    [29, 29, 28, 14],
  ],
  [
    [1, 1, 1],
    [34, 33, 33],
  ],
  [
    [0, 0],
    [0, 0],
  ],
])('gives %j whole percentages that add up', (values, percent) => {
  expect(wholePercentages(values)).toEqual(percent);
});

it('adds up numbers as they are written', () => {
  // "1,2 + 1,2 + 1,9"
  expect(sumAsWritten([1.24, 1.24, 1.94], 1)).toBe(4.3);
  const moved = 0.32499999999999996; // meant to be 0.325, and written "0,32"
  expect([numFixed(moved, 2), sumAsWritten([moved, 1], 2)]).toEqual(['0,32', 1.32]);
  expect(addingUp([1.16, 1.16, 1.16], 0.1)).toEqual([1.2, 1.2, 1.1]);
});
