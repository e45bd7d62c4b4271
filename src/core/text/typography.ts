// Typography of Russian running text: numbers stay with their units, short words with the next one. It runs where
// a sheet draws a text; the texts themselves hold plain blanks.
import { roundTo } from './numbers.ts';
import { CURRENCY_SIGN } from './region.ts';

const NBSP = '\u00a0';
/** Forbids a line break where it stands. */
const WORD_JOINER = '\u2060';

const LETTER = 'а-яА-ЯёЁa-zA-Z';

const UNITS = [
  ...['кВт·ч', 'кВт', 'мм', 'м²', 'м³', 'м³/ч', 'м/с', 'м', 'К', '%', '°C', 'ч', 'т', 'шт'],
  ...Object.values(CURRENCY_SIGN),
  ...['мин', 'с', 'Вт/м²', 'Вт', 'л.с.', 'кг', 'дБ'],
];
/** What stays on one line with the number after it; also at the end of a longer word. */
const BEFORE_NUMBER = 'ΔT|Ø|№|около|более|менее|вместо|против|до|от|на|по|при|за|из|не|с|в|к|и|а|у';
const SHORT_WORDS = [
  'в',
  'на',
  'по',
  'с',
  'к',
  'у',
  'и',
  'а',
  'о',
  'из',
  'за',
  'от',
  'до',
  'не',
  'ни',
  'во',
  'со',
];
const MONTHS = 'января|февраля|марта|апреля|мая|июня|июля|августа|сентября|октября|ноября|декабря';

/** The rules are applied in this order; what one match took cannot begin the next one of the same rule. */
const RULES: readonly [pattern: RegExp, replacement: string][] = [
  [new RegExp(`(\\d) (${UNITS.map(escaped).join('|')})(?![${LETTER}\\d])`, 'g'), `$1${NBSP}$2`],
  [new RegExp(`(${BEFORE_NUMBER}) ([+−]?\\d)`, 'g'), `$1${NBSP}$2`],
  [
    new RegExp(`(^|[ («„])(${SHORT_WORDS.map(withCapital).join('|')}) ([${LETTER}«„\\d+−])`, 'g'),
    `$1$2${NBSP}$3`,
  ],
  [/ (бы|же|ли)(?=[ ,.:;!?)]|$)/g, `${NBSP}$1`],
  [/ ([—–−] )(?!\d)/g, `${NBSP}$1`],
  [new RegExp(`(\\d) (${MONTHS})`, 'g'), `$1${NBSP}$2`],
  [new RegExp(`(${MONTHS}) (\\d{4})`, 'g'), `$1${NBSP}$2`],
  [/([Лл]ист[а-я]*|[Кк]амер[а-я]*|гл\.|табл\.|с\.) (\d)/g, `$1${NBSP}$2`],
  [/(\d–)(\d)/g, `$1${WORD_JOINER}$2`],
  [/(\d) × (?=\d)/g, `$1${NBSP}×${NBSP}`],
  [/ = (?=[−\d])/g, `${NBSP}=${NBSP}`],
  // A number that begins a sentence, or what stands between commas.
  [/(^|[.:;,] )(\d{1,3}) (?=[а-яё])/g, `$1$2${NBSP}`],
  [/(^|[ («„])(г|ул|д|пос)\. (?=[А-ЯЁ\d])/g, `$1$2.${NBSP}`],
  // "СП 131.13330", "Лосев П. А."
  [/(СП|ГОСТ) (?=\d)/g, `$1${NBSP}`],
  [/([а-яё]|[А-ЯЁ]\.) (?=[А-ЯЁ]\.)/g, `$1${NBSP}`],
  [new RegExp(`(\\d) А(?![${LETTER}\\d])`, 'g'), `$1${NBSP}А`],
  // "р-н", "пр-т".
  [/([а-яё]-)(?=[а-яё]{1,2}(?![а-яё]))/gi, `$1${WORD_JOINER}`],
];

/** The text with blanks that do not break a line where none may. */
export function typographyRu(text: string): string {
  return RULES.reduce((typeset, [pattern, replacement]) => typeset.replace(pattern, replacement), text);
}

/** A technical text the Russian way: "t = -5.5" becomes "t = −5,5". Points in names of models stay. */
export function decimalComma(text: string): string {
  return text
    .replace(/(?<![\d.])(\d+)\.(\d+)(?!\d|\.\d|[a-z])/gi, '$1,$2')
    .replace(/(?<=^|[\s=(…])-(?=\d)/g, '−');
}

/**
 * A formula with at most three decimals in its figures, and in brackets what is negative and taken away or multiplied.
 */
export function formulaText(formula: string): string {
  const shorter = formula.replace(/\d+[.,]\d{4,}/g, (figure) =>
    String(roundTo(Number(figure.replace(',', '.')), 0.001)),
  );
  return decimalComma(shorter).replace(/(?<=− |· ?)[-−]([\d,]+)/g, '(−$1)');
}

function escaped(token: string): string {
  return token.replace(/[.$]/g, '\\$&');
}

function withCapital(word: string): string {
  const [first = ''] = word;
  return `[${first}${first.toUpperCase()}]${word.slice(1)}`;
}
