import { expect, it } from 'vitest';
import { PRICES, project } from '../../../../tools/objects/proposalObjects.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../../plan/building.ts';
import { kpModelOf } from '../../project/derived.ts';
import { productLoad } from '../../room/defaultInput.ts';

it('gives a dispatch area no goods of its own, where those of the stores go through it', () => {
  const dispatch = { equipment: { cooler: { purpose: 'dispatch' } } } as const;
  const rooms = [room('Склад', [0, 0], [9, 6, 5]), room('Экспедиция', [9, 0], [9, 6, 5], dispatch)];
  const { inputs } = kpModelOf(project('Склад', rooms), PRICES);
  const [store, passing] = inputs.flatMap(({ rows }) => rows).filter(({ v }) => v.includes('завоз'));
  expect(store!.v).toMatch(/^\S.*: в камере .* завоз /);
  expect(passing).toMatchObject({ scope: 'Экспедиция', v: expect.stringMatching(/^(в камере .*, )?завоз /) });
});

it('names the street where the neighbour does not reach as far as the door', () => {
  const cold = room('Камера 1', [0, 0], [6, 10, 4]); // its door is in the middle of the wall of 10 m
  cold.input.door.wall = 'wallC';
  const machine = room('Агрегатная', [6, 0], [6, 2, 4], { existingRoom: true, machineRoom: true });
  const { inputs } = kpModelOf(project('Склад', [cold, machine]), PRICES);
  const doors = inputs.flatMap(({ rows }) => rows).find(({ k }) => k === 'Двери');
  expect(doors!.v).toMatch(/; за дверью улица, /);
});

it('names the room behind the wall of the old building, where the street has the rest of that wall', () => {
  const site = {
    kind: 'reconstruction',
    building: { ...DEFAULT_SITE_BUILDING, length: 30, width: 18 },
  } as const;
  // The annexe covers four fifths of the chamber's outer wall.
  const rooms = [room('Камера 1', [21, 0], [9, 10, 5]), room('Склад', [30.15, 0], [9, 8, 5], { tRoom: 4 })];
  const { inputs } = kpModelOf(project('Цех', rooms, { site }), PRICES);
  const behind = inputs.flatMap(({ rows }) => rows).filter(({ k }) => k === 'За стенами');
  expect(behind.map(({ v }) => v)).toEqual(['зал здания +25 °C и склад (через стену здания) +4 °C']);
});

it.each([
  { id: 'tbal:Пиво', tRoom: 3, rhRoom: 75, title: 'Приняли в расчёте: проверьте' }, // no handbook has its humidity
  { id: 'tbal:Пиво', tRoom: 6, rhRoom: 75, title: 'По заданию заказчика' },
  { id: 'usda:apple', tRoom: 1.5, rhRoom: 93, title: 'По нормам и справочникам' },
  { id: 'usda:potato', tRoom: 10, rhRoom: 68, purpose: 'workshop', title: 'По заданию заказчика' },
] as const)('$id at $tRoom °C and $rhRoom %: "$title"', ({ id, tRoom, rhRoom, title, ...use }) => {
  const input = { tRoom, products: [productLoad(id)], equipment: { cooler: use } };
  const store = room('Камера 1', [0, 0], [6, 6, 4], input);
  store.input.room.rhRoom = rhRoom;
  const { inputs } = kpModelOf(project('Склад', [store]), PRICES);
  const groups = inputs.filter(({ rows }) => rows.some(({ k }) => k.startsWith('Режим')));
  expect(groups.map((group) => group.title)).toEqual([title]);
});
