import { expect, it } from 'vitest';
import type { ChamberInput, Door } from '../records.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { doorLoads } from './doorLoads.ts';
import { contextOf } from './items.ts';

/** The default door, 2 × 2.5 m in a panel wall to a corridor of 25 °C: 0.227 W/(m²·K). */
function roomAt(tRoom: number, door: Partial<Door> = {}, change: Partial<ChamberInput> = {}): ChamberInput {
  const input = defaultInput();
  return { ...input, room: { ...input.room, tRoom }, door: { ...input.door, ...door }, ...change };
}

it.each([
  {
    name: 'heated frame and threshold, and a leaf better than its wall',
    input: roomAt(-20),
    steps: [
      ['Дверь (ОД НТ 100 мм): обогрев', 'рама 40·(2H+B) + порог 40·B', 360],
      ['Дверь (ОД НТ 100 мм): полотно', 'A·(Uдв − Uст)·Δt = 5,00·(0,212 − 0,227)·45', -3.4],
    ],
  },
  {
    name: 'heated seals below −25 °C',
    input: roomAt(-30),
    steps: [
      ['Дверь (ОД НТ 120 мм): обогрев', 'рама 40·(2H+B) + порог 40·B + уплотнитель 20·2(H+B)', 540],
      ['Дверь (ОД НТ 120 мм): полотно', 'A·(Uдв − Uст)·Δt = 5,00·(0,178 − 0,227)·55', -13.6],
    ],
  },
  {
    name: 'a leaf alone',
    input: roomAt(2),
    steps: [['Дверь (ОД СТ 80 мм): полотно', 'A·(Uдв − Uст)·Δt = 5,00·(0,263 − 0,227)·23', 4.1]],
  },
  {
    name: 'a gate',
    input: roomAt(2, { kind: 'СВ' }),
    steps: [
      [
        'Дверь (ворота DoorHan ISD thermalpro, 80 мм): ворота в сборе',
        'A·(Uворот − Uст)·Δt = 5,00·(0,590 − 0,227)·23',
        41.7,
      ],
    ],
  },
  {
    name: 'no wall where an opening is',
    input: roomAt(2, { kind: 'ПР' }),
    steps: [['Дверь (проём без двери): стены нет', '−A·Uст·Δt = −5,00·0,227·23', -26.2]],
  },
  {
    name: 'a wall where an opening gets its door',
    input: roomAt(2, { kind: 'ПР', byOthers: true }),
    steps: [],
  },
])('$name', ({ input, steps }) => {
  const item = doorLoads(input, contextOf({}));
  expect(
    item.steps.map(({ label, formula, value }) => [label, formula, Number((value * 1000).toFixed(1))]),
  ).toEqual(steps);
  const watts = steps.reduce((sum, step) => sum + Number(step[2]), 0);
  expect(item.kw * 1000).toBeCloseTo(Math.max(0, watts), 0);
});
