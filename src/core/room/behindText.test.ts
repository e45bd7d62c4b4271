import { expect, it } from 'vitest';
import type { Surface, SurfacePart } from '../records.ts';
import { behindText } from './behindText.ts';

function part(name: string, share: number, chamberId = name): SurfacePart {
  return { chamberId, name, share, tOutside: 5, rhOutside: 80, a0: 0, a1: 1, lenShare: share };
}

function linked(linkShare?: number): Partial<Surface> {
  return { adjacentChamberId: 'c2', adjacentName: 'Камера 2', ...(linkShare && { linkShare }) };
}

const HALL = { adjacency: 'corridor', tOutside: 18 } as const;

it.each<[string, Partial<Surface>, string]>([
  [
    'one neighbour twice',
    { parts: [part('Цех', 0.4), part('Цех', 0.35), part('Зал', 0.25, '')] },
    '«Цех» 75 % · зал 25 %',
  ],
  [
    'three sixths',
    { parts: [part('1', 1 / 6), part('2', 1 / 6), part('3', 1 / 6)] },
    '«1» 17 % · «2» 17 % · «3» 16 % · улица 50 %',
  ],
  [
    'two thirds',
    { parts: [part('Камера 2', 0.333), part('Камера 3', 0.333)] },
    '«Камера 2» 33 % · «Камера 3» 33 % · улица 34 %',
  ],
  ['a sliver', { parts: [part('Цех', 0.996)] }, '«Цех» 100 %'],
  ['the hall beside a neighbour', { ...linked(0.6), rest: HALL }, '«Камера 2» 60 % · зал здания 40 %'],
  ['nearly the whole wall', linked(0.996), '«Камера 2»'],
  ['a little less', linked(0.99), '«Камера 2» 99 % · улица 1 %'],
  ['the whole wall', linked(), '«Камера 2»'],
  ['a hall', { byBuilding: true, ...HALL }, 'зал здания'],
  ["a building's wall", { byBuilding: true, adjacency: 'outdoor' }, 'через стену здания'],
  ['nothing known', { adjacency: 'outdoor' }, ''],
])('%s', (_, surface, text) => {
  expect(behindText({ id: 'wallA', tOutside: 0, layers: [], ...surface })).toBe(text);
});
