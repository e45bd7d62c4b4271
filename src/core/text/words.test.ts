import { expect, it } from 'vitest';
import {
  chamberGenitive,
  chamberInstrumental,
  joinAnd,
  lowerFirst,
  plural,
  roomInText,
  roomQuoted,
  roomsForChambers,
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
  // With names of their own "и" no one could tell where the next begins.
  expect(joinAnd(['Заморозка', 'Овощи и фрукты'])).toBe('Заморозка, Овощи и фрукты');
  expect(joinAnd(['«Овощи и фрукты»', '«Заморозка»'])).toBe('«Овощи и фрукты» и «Заморозка»');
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

it.each([
  ['Пол камер: плита', 'Пол помещений: плита'],
  ['Камеры — на подбетонке под камеры', 'Помещения — на подбетонке под помещения'],
  ['Навес над холодильными камерами', 'Навес над помещениями'],
  ['Камера 1, камеры 2 и 3', 'Камера 1, камеры 2 и 3'],
])('says of rooms without cold for "%s": "%s"', (text, said) => {
  expect(roomsForChambers(text)).toBe(said);
});

it('speaks of several rooms at once', () => {
  expect(roomInText('Камера 3, Склад и Камера ягод')).toBe('камера 3, Склад и камера ягод');
});
