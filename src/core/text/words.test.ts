import { expect, it } from 'vitest';
import {
  chamberGenitive,
  chamberInstrumental,
  joinAnd,
  lowerFirst,
  plural,
  roomInText,
  roomQuoted,
} from './words.ts';

it.each([
  { word: 'камера', numbers: [1, 21, 101] },
  { word: 'камеры', numbers: [2, 4, 22, 104] },
  { word: 'камер', numbers: [0, 5, 11, 12, 14, 20, 111, 113] },
])('$word after $numbers', ({ word, numbers }) => {
  for (const n of numbers) expect(plural(n, 'камера', 'камеры', 'камер')).toBe(word);
});

it('takes a title into a sentence', () => {
  expect(['Стена А', 'ПВХ-завеса', ''].map(lowerFirst)).toEqual(['стена А', 'ПВХ-завеса', '']);
});

it('joins a list as one says it', () => {
  expect([[], ['А'], ['А', 'Б'], ['А', 'Б', 'В']].map((items) => joinAnd(items))).toEqual([
    '',
    'А',
    'А и Б',
    'А, Б и В',
  ]);
});

it.each([
  { name: 'Камера 2', forms: ['камера 2', 'камера 2', 'камеры 2', 'камерой 2'] },
  { name: 'Камеры 1–3', forms: ['камеры 1–3', 'камеры 1–3', 'камеры «Камеры 1–3»', 'камерой «Камеры 1–3»'] },
  { name: 'Склад', forms: ['Склад', '«Склад»', 'камеры «Склад»', 'камерой «Склад»'] },
])('speaks of $name', ({ name, forms }) => {
  expect([roomInText, roomQuoted, chamberGenitive, chamberInstrumental].map((form) => form(name))).toEqual(
    forms,
  );
});

it('speaks of several rooms at once', () => {
  expect(roomInText('Камера 3, Склад и Камера ягод')).toBe('камера 3, Склад и камера ягод');
});
