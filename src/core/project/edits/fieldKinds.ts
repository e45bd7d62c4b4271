// What a field that is edited by name takes: reading a value that a person, a script or the assistant wrote,
// and writing one into a list of changes.
import { textOf } from '../../plainRecords.ts';
import { decimalText, roundTo } from '../../text/numbers.ts';

/** The choices by key, with their titles, in the order in which they are offered. */
export type EnumValues = Readonly<Record<string, string>>;

export type FieldKind =
  | { type: 'number'; min: number; max: number }
  | { type: 'enum'; values: EnumValues }
  | { type: 'text' }
  | { type: 'boolean' };

export type FieldValue = number | string | boolean;

const YES_NO = new Map([
  ['true', true],
  ['да', true],
  ['1', true],
  ['false', false],
  ['нет', false],
  ['0', false],
]);

export function numFieldKind(min: number, max: number): FieldKind {
  return { type: 'number', min, max };
}

/** The value as the field stores it; else an error with the reason for the user. */
export function checkValue(kind: FieldKind, value: unknown): FieldValue {
  switch (kind.type) {
    case 'number':
      return checkNumber(kind, value);
    case 'enum':
      return enumValue(kind.values, value);
    case 'boolean': {
      const yes = YES_NO.get(textOf(value).toLowerCase());
      if (yes === undefined) throw new Error(`Нужно да/нет, получено «${textOf(value)}».`);
      return yes;
    }
    default: {
      const text = textOf(value).trim();
      if (text === '') throw new Error('Пустое значение.');
      return text;
    }
  }
}

/** The key of the choice that the value names by key or title. */
export function enumValue(values: EnumValues, value: unknown): string {
  const wanted = textOf(value).trim().toLowerCase();
  const found = Object.keys(values).find(
    (key) => key.toLowerCase() === wanted || values[key]!.toLowerCase() === wanted,
  );
  if (found !== undefined) return found;
  const choices = Object.entries(values).map(([key, title]) => (key === title ? key : `${key} (${title})`));
  throw new Error(`Недопустимое значение «${textOf(value)}». Возможные: ${choices.join('; ')}.`);
}

/** The number that a value is or spells as a whole, with a comma or a point; an empty text is 0. */
export function numberIn(value: unknown): number | undefined {
  if (typeof value === 'number') return Number.isFinite(value) ? value + 0 : undefined;
  if (typeof value !== 'string') return undefined;
  const text = value.replace(',', '.').trim();
  if (!/^([+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?)?$/i.test(text)) return undefined;
  return numberIn(Number(text));
}

/** A value in a list of changes. */
export function fmtV(value: unknown): string {
  if (value === undefined || value === null || value === '') return '—';
  if (typeof value === 'boolean') return value ? 'да' : 'нет';
  return typeof value === 'number' ? decimalText(roundTo(value, 0.001)) : String(value);
}

function checkNumber({ min, max }: { min: number; max: number }, value: unknown): number {
  const number = numberIn(value);
  if (number === undefined) throw new Error(`Нужно число, получено «${textOf(value)}».`);
  if (number < min || number > max) {
    throw new Error(
      `Значение ${fmtV(number)} вне допустимого диапазона ${decimalText(min)}…${decimalText(max)}.`,
    );
  }
  return number;
}
