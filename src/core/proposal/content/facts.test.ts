/*
 * Gives customerDuties one excluded item at a time and lists the duties it switches on; near
 * misses, such as shelves beside floors or a condenser beside condensate, must switch on none.
 */
import { expect, it } from 'vitest';
import { customerDuties } from './facts.ts';

it.each([
  { item: 'Полы камер и их утепление', duties: ['floor'] },
  { item: 'Наливной пол', duties: ['floor'] },
  { item: 'Исполнительная документация', duties: [] },
  { item: 'Полки и стеллажи', duties: [] },
  { item: 'Отвод конденсата до канализации', duties: ['drain'] },
  { item: 'Выносной конденсатор', duties: [] },
  { item: 'Основание и площадка под агрегаты', duties: ['site'] },
])('$item: $duties', ({ item, duties }) => {
  const given = Object.entries(customerDuties([item])).filter(([, isGiven]) => isGiven);
  expect(given.map(([duty]) => duty)).toEqual(duties);
});
