import { expect, it } from 'vitest';
import { PRICES, project } from '../../../../tools/objects/proposalObjects.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import { kpModelOf } from '../../project/derived.ts';
import { productLoad } from '../../room/defaultInput.ts';

it.each([
  { id: 'tbal:Пиво', tRoom: 3, rhRoom: 75, title: 'Приняли в расчёте: проверьте' }, // no handbook has its humidity
  { id: 'tbal:Пиво', tRoom: 6, rhRoom: 75, title: 'По заданию заказчика' },
  { id: 'usda:apple', tRoom: 1.5, rhRoom: 93, title: 'По нормам и справочникам' },
])('$id at $tRoom °C and $rhRoom %: "$title"', ({ id, tRoom, rhRoom, title }) => {
  const store = room('Камера 1', [0, 0], [6, 6, 4], { tRoom, products: [productLoad(id)] });
  store.input.room.rhRoom = rhRoom;
  const { inputs } = kpModelOf(project('Склад', [store]), PRICES);
  const groups = inputs.filter(({ rows }) => rows.some(({ k }) => k.startsWith('Режим')));
  expect(groups.map((group) => group.title)).toEqual([title]);
});
