// Numbers as the user reads and types them, their rounding and their sums. Nothing here gives −0.
import { isNumber } from '../plainRecords.ts';
import { currencySign, getRegion } from './region.ts';

/** A number that may be missing: it is shown as a dash. */
type MaybeNumber = number | null | undefined;

const NO_NUMBER = '—';

/**
 * Takes up the error of binary numbers, here and at every limit that the program compares with: 1.005 is stored
 * as a hair less, and 1.005 · 100 too.
 */
export const TOLERANCE = 1e-9;

/** A number with at most `digits` decimals, halves away from zero: 1 234,5. */
export function num(value: MaybeNumber, digits = 0): string {
  return isNumber(value) ? formatter(getRegion().numLocale, 0, digits).format(value) : NO_NUMBER;
}

/** A whole number, halves upwards: −2,5 becomes -2. */
export function int(value: MaybeNumber): string {
  return num(isNumber(value) ? roundTo(value, 1) : value);
}

/** A whole sum with the sign of the project's currency. It has a true minus: sums are read, not typed. */
export function money(value: MaybeNumber): string {
  return `${withMinus(int(value))} ${currencySign()}`;
}

/** A sum to the thousandth, as unit prices need it, with the sign of the project's currency. */
export function price(value: MaybeNumber): string {
  return `${withMinus(num(value, 3))} ${currencySign()}`;
}

/** A number with exactly `decimals` decimals: 0,30. */
export function numFixed(value: MaybeNumber, decimals = 2): string {
  return isNumber(value) ? formatter(getRegion().numLocale, decimals, decimals).format(value) : NO_NUMBER;
}

/** Metres of an opening: 2,0, and centimetres where there are any: 2,75. */
export function fmtMetres(value: number): string {
  return formatter(getRegion().numLocale, 1, 2).format(value);
}

/** `numFixed` with a true minus sign, for drawings and labels: −2,50. */
export function numDisplay(value: MaybeNumber, decimals = 2): string {
  return withMinus(numFixed(value, decimals));
}

function withMinus(text: string): string {
  return text.replace(/^-/, '−');
}

/** A whole number where that is close enough to 0.05, else one decimal. */
export function numShort(value: number): string {
  return numDisplay(value, Math.abs(value - Math.round(value)) <= 0.05 + TOLERANCE ? 0 : 1);
}

/** The shortest text with a comma, as it stands in a field: 9,5. */
export function decimalText(value: MaybeNumber): string {
  return isNumber(value) ? String(value).replace('.', ',') : '';
}

/** The shortest text of a value rounded to `digits` decimals, halves upwards: 9,5 for 9.45. */
export function rounded(value: number, digits = 1): string {
  return decimalText(roundTo(value, 10 ** -digits));
}

/** A change, with its sign: +0,3 or −2,0. What rounds to zero has none. */
export function fmtSigned(value: number, decimals = 1): string {
  return signed(value, numFixed(Math.abs(value), decimals));
}

/** "−18 °C", "+4 °C", "0 °C". */
export function fmtSignedTemp(celsius: number): string {
  return `${signed(celsius, num(Math.abs(celsius), 1))} °C`;
}

function signed(value: number, magnitude: string): string {
  if (!/[1-9]/.test(magnitude)) return magnitude;
  return `${value < 0 ? '−' : '+'}${magnitude}`;
}

/** "13 %": a share within a sentence. */
export function fmtPct(percent: number): string {
  return `${decimalText(roundTo(percent, 1))} %`;
}

/** "193 тыс. ₽": the size of a difference in price, without its sign. */
export function fmtMoneyThousands(amount: number): string {
  return `${int(Math.abs(amount) / 1000)} тыс. ${currencySign()}`;
}

/** "12,5 т"; below a tonne kilograms wherever a tenth of a tonne is not exact: "0,3 т", but "150 кг". */
export function fmtTonnes(kg: number): string {
  const isInTenths = Math.abs(kg - roundTo(kg, 100)) < TOLERANCE && kg > 0;
  return kg >= 1000 || isInTenths ? `${num(kg / 1000, 1)} т` : `${num(kg)} кг`;
}

/** The sum of masses as `fmtTonnes` writes each of them, kg. */
export function massAsWritten(kilograms: readonly number[]): number {
  return sumOf(kilograms.map((kg) => roundTo(kg, kg >= 1000 ? 100 : 1)));
}

const MB = 1024 ** 2;

/** The size of a file: "350 КБ", "22,0 МБ". */
export function fmtSize(bytes: number): string {
  return bytes < MB ? `${Math.max(1, Math.round(bytes / 1024))} КБ` : `${numFixed(bytes / MB, 1)} МБ`;
}

/** What a model costs, always in dollars: "$0,50". */
export function fmtUsd(dollars: number): string {
  return `$${numFixed(dollars, 2)}`;
}

/** How many times more: "вдвое", "втрое" or "в 1,5 раза". */
export function timesWordRu(ratio: number): string {
  if (Math.abs(ratio - 2) < 0.06) return 'вдвое';
  if (Math.abs(ratio - 3) < 0.08) return 'втрое';
  return `в ${numFixed(roundTo(ratio, 0.1), 1)} раза`;
}

/** Whole percentages of the total that add up to 100. */
export function wholePercentages(values: readonly number[]): number[] {
  const total = sumOf(values);
  if (!(total > 0)) return values.map(() => 0);
  return addingUp(
    values.map((value) => (value / total) * 100),
    1,
  );
}

/**
 * Multiples of `step` that add up to the rounded sum: each is the next one below or above its value, and what remains
 * goes to the largest remainders.
 */
export function addingUp(values: readonly number[], step: number): number[] {
  const perUnit = 1 / step;
  const rows = values.map((value) => {
    // Equal values must have equal remainders, whatever binary numbers make of them.
    const exact = Math.round(value * perUnit * 1e6) / 1e6;
    return { exact, steps: Math.floor(exact) };
  });
  const left = halfUp(sumOf(rows.map(({ exact }) => exact))) - sumOf(rows.map(({ steps }) => steps));
  const byRemainder = rows.toSorted((a, b) => b.exact - b.steps - (a.exact - a.steps));
  for (const row of byRemainder.slice(0, left)) row.steps += 1;
  return rows.map(({ steps }) => steps / perUnit);
}

/** The sum of the values as they are written beside it: by `numFixed` with so many decimals, whole ones by `int`. */
export function sumAsWritten(values: readonly number[], decimals: number): number {
  const step = 10 ** -decimals;
  const written = values.map((value) =>
    decimals > 0 ? Number(formatter('en-US', decimals, decimals).format(value)) : roundTo(value, step),
  );
  return roundTo(sumOf(written), step);
}

/** A number with exactly `decimals` decimals, the digits not in groups, as formulas have them: 1234,50. */
export function fixed(value: number, decimals: number): string {
  return formatter('en-US', decimals, decimals).format(value).replace('.', ',');
}

/** The number a person typed: comma or point, blanks anywhere. Nothing when it is not one number. */
export function parseDecimal(text: string): number | undefined {
  const plain = text.replace(/\s/g, '').replace(',', '.');
  if (!/^[+-]?(\d+\.?\d*|\.\d+)$/.test(plain)) return undefined;
  const value = Number(plain);
  return Number.isFinite(value) ? value + 0 : undefined;
}

/**
 * The number typed or pasted into a field. Its own unit may stand behind it, whole or up to the first blank or slash:
 * "12,5 м", "1 200 ₽" where prices are in "₽/шт с НДС".
 */
export function typedNumber(text: string, unit = ''): number | undefined {
  const written = plainUnit(text);
  const units = [unit, unit.split(/[\s/]/, 1)[0]!].map(plainUnit);
  const own = units.find((one) => written.endsWith(one)) ?? '';
  return parseDecimal(written.slice(0, written.length - own.length));
}

/** The same for "м²" and "м2", and for "°C" with a Russian or a Latin letter. */
function plainUnit(text: string): string {
  return text.normalize('NFKC').replace(/\s/g, '').toLowerCase().replaceAll('с', 'c');
}

/** Lowest and highest value that a field takes. */
export type NumberRange = readonly [low: number, high: number];

export function rangeText([low, high]: NumberRange, unit = ''): string {
  return `от ${decimalText(low)} до ${decimalText(high)}${unit && ` ${unit}`}`;
}

export function inRange(value: number, range?: NumberRange): boolean {
  if (!Number.isFinite(value)) return false;
  return range === undefined || (value >= range[0] - TOLERANCE && value <= range[1] + TOLERANCE);
}

export function sumOf(values: readonly number[]): number {
  return values.reduce((sum, value) => sum + value, 0);
}

/** The value between both limits; the low one wins when they cross. */
export function clamp(value: number, low: number, high: number): number {
  return Math.max(low, Math.min(high, value));
}

/** The nearest multiple of `step`, halves upwards also below zero: −0.25 becomes −0.2. */
export function roundTo(value: number, step: number): number {
  return inSteps(value, step, halfUp);
}

/** The next multiple of `step` upwards; what binary numbers leave a hair above one stays there. */
export function roundUp(value: number, step: number): number {
  return inSteps(value, step, (steps) => Math.ceil(steps - TOLERANCE));
}

function inSteps(value: number, step: number, round: (steps: number) => number): number {
  // 1 / 0.1 is exactly 10, while 3 · 0.1 is a hair more than 0.3: decimal steps are divided, not multiplied.
  const perUnit = 1 / step;
  const rounded = Number.isInteger(perUnit) ? round(value * perUnit) / perUnit : round(value / step) * step;
  return rounded + 0;
}

function halfUp(value: number): number {
  return Math.floor(value + 0.5 + TOLERANCE);
}

// A new formatter takes 15 µs, a kept one 0.3.
const formatters = new Map<string, Intl.NumberFormat>();

function formatter(locale: string, minDecimals: number, maxDecimals: number): Intl.NumberFormat {
  const key = `${locale} ${minDecimals} ${maxDecimals}`;
  let known = formatters.get(key);
  if (!known) {
    known = new Intl.NumberFormat(locale, {
      minimumFractionDigits: minDecimals,
      maximumFractionDigits: maxDecimals,
      useGrouping: locale !== 'en-US',
      signDisplay: 'negative', // no sign on what rounds to zero
    });
    formatters.set(key, known);
  }
  return known;
}
