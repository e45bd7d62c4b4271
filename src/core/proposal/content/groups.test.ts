import { expect, it } from 'vitest';
import { twoFreezers } from '../../../../tools/objects/proposalObjects.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import { workingChambers } from '../../placement/coolerLoads.ts';
import { syncLinks } from '../../plan/links.ts';
import { numFixed } from '../../text/numbers.ts';
import { decisionCards, groupChambers, groupLabel, groupRangeText } from './groups.ts';
import { kpChamberRecords } from './rooms.ts';

const named = (...names: string[]) =>
  names.map((name) => ({ c: { name } }) as Parameters<typeof groupLabel>[0][0]);

it.each([
  { names: ['Камера 1', 'Камера 2', 'Камера 3'], label: 'Камеры 1–3' },
  { names: ['Камера 1', 'Камера 2'], label: 'Камеры 1 и 2' },
  { names: ['Камера 1', 'Камера 3', 'Камера 4'], label: 'Камеры 1, 3 и 4' },
  { names: ['Камера 1', 'Склад'], label: 'Камера 1 и Склад' },
  { names: ['Камера 7'], label: 'Камера 7' },
])('calls a group $label', ({ names, label }) => {
  expect(groupLabel(named(...names))).toBe(label);
});

it('tells equal rooms once, and says of which rooms only where there are several groups', () => {
  const warm = room('Камера 3', [60, 0], [6, 6, 4], { tRoom: 4 });
  const cold = kpChamberRecords(workingChambers(syncLinks([...twoFreezers(), warm]), undefined)).filter(
    (one) => one.cooled,
  );
  const groups = groupChambers(cold, ({ c }) => c.input.room.tRoom);
  expect(groups.map(({ label, top }) => [label, top.c.name])).toEqual([
    ['Камеры 1 и 2', 'Камера 1'], // the first of equals
    ['Камера 3', 'Камера 3'],
  ]);
  const kw = (value: number) => `${numFixed(value, 1)} кВт`;
  expect(groupRangeText(groups[0]!, ({ r }) => r.q0, kw, 'на камеру')).toMatch(/^\d+,\d кВт на камеру$/);
  expect(groupRangeText({ rooms: cold }, ({ r }) => r.q0, kw)).toMatch(/^до \d+,\d кВт$/);

  const brief = { title: '', why: 'Аппарат даёт 5 кВт.', alt: '' };
  const card = { id: 'power', title: '', val: '', why: 'Нужно 5 кВт.', src: '', alt: '', brief } as const;
  const told = (key: (room: (typeof cold)[0]) => unknown) =>
    decisionCards({ cold }, key, () => card).map((one) => [one.scope, one.why, one.brief!.why]);
  expect(told(({ c }) => c.input.room.tRoom)).toEqual([
    [
      'Камеры 1 и 2',
      'Нужно 5 кВт. Числа: на каждую камеру.',
      'Камеры 1 и 2: аппарат даёт 5 кВт. Числа: на каждую камеру.',
    ],
    ['Камера 3', 'Нужно 5 кВт.', 'Камера 3: аппарат даёт 5 кВт.'],
  ]);
  expect(told(() => 0)).toEqual([
    [
      undefined,
      'Нужно 5 кВт. Числа: камера 1, самая нагруженная.',
      'Самая нагруженная, камера 1: аппарат даёт 5 кВт.',
    ],
  ]);
});
