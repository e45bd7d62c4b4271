import { expect, it } from 'vitest';
import { stemOf } from './stems.ts';

it.each([
  ['мясо', 'мяса'],
  ['яблоки', 'яблок'],
  ['рыба', 'рыбой'],
  ['шоковая', 'шоковой'],
  ['заморозка', 'заморозку'],
  ['казань', 'казани'],
  ['киров', 'кирове'],
  ['череповец', 'череповце'],
  ['дверь', 'дверей'],
  ['овощи', 'овощей'],
  ['помещение', 'помещений'],
  ['сыр', 'сыры'],
  ['bitzer', 'bitzer'],
])('finds %s in a text with %s', (word, form) => {
  expect(form.startsWith(stemOf(word))).toBe(true);
});

it.each(['еда', 'лук', 'ом'])('leaves the short %s as it is', (word) => {
  expect(stemOf(word)).toBe(word);
});
