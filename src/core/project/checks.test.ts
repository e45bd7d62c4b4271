import { expect, it } from 'vitest';
import { named, room } from '../../../tools/testRooms.ts';
import { projectLoads } from '../loads/projectLoads.ts';
import { workingChambers } from '../placement/coolerLoads.ts';
import { syncLinks } from '../plan/links.ts';
import type { Chamber } from '../records.ts';
import { collectChecks, countChecks, stepLoadKw } from './checks.ts';

function checksOf(activeId: string, ...rooms: Chamber[]) {
  const working = workingChambers(syncLinks(rooms), undefined);
  return collectChecks(working, projectLoads(working), activeId, 2);
}
/** A door higher than its room. */
const HIGH = { door: { ...room('А', [0, 0], [6, 6, 4]).input.door, height: 5 } };

it('lists warnings in the order of the work, and counts the badges from the same list', () => {
  const rooms = [
    room('А', [0, 0], [6, 6, 4], HIGH),
    room('Б', [5, 0], [6, 6, 4], { ...HIGH, existingRoom: true, products: [] }),
    room('В', [20, 0], [6, 6, 4], HIGH),
  ];
  const checks = checksOf('А', ...rooms).filter(({ screen }) => screen !== 'coolers');
  expect(checks.map(({ where, text }) => `${where}: ${text}`)).toEqual([
    'А · Планировка: стоит на плане поверх «Б»: передвиньте одно из помещений',
    'А · Ограждения и двери: Дверь выше камеры: 5 м при высоте 4 м.',
    'В · Ограждения и двери: Дверь выше камеры: 5 м при высоте 4 м.',
    'Стоимость и КП: нет цены у 2 поз., сумма КП занижена',
  ]);
  expect(countChecks(checks, { chamberId: 'А' })).toBe(2);
  expect(countChecks(checks, { chamberId: 'Б' })).toBe(0);
  expect(countChecks(checks, { chamberId: 'А', screen: 'walls' })).toBe(1);
  const stages = (['layout', 'envelope', 'cost'] as const).map((stage) => countChecks(checks, { stage }));
  expect(stages).toEqual([1, 2, 1]);
});

it('counts every failed check of the coolers, of the active room only', () => {
  // Coolers for frozen goods in a warm room.
  const warm = { equipment: { cooler: { purpose: 'frozen' } as const }, tRoom: 10 };
  const rooms = [room('А', [0, 0], [12, 12, 6], warm), room('Б', [20, 0], [12, 12, 6], warm)];
  const ofCoolers = checksOf('Б', ...rooms).filter(({ screen }) => screen === 'coolers');
  expect(ofCoolers.map(({ chamberId }) => chamberId)).toEqual(['Б']);
  const [{ text, count }] = ofCoolers as [(typeof ofCoolers)[0]];
  expect([text, count > 0]).toEqual([`не пройдено проверок воздухоохладителей: ${count}`, true]);
});

it('splits the heat load of a room among its steps', () => {
  const working = workingChambers(syncLinks([room('А', [0, 0], [6, 6, 4])]), undefined);
  const { result } = projectLoads(working).rows[0]!;
  const steps = ['product', 'walls', 'ops', 'coolers'] as const;
  const sum = steps.reduce((kw, step) => kw + stepLoadKw(named(working, 'А'), result, step)!, 0);
  expect(sum).toBeCloseTo(result.sumAsTbal, 9);
  expect(stepLoadKw(named(working, 'А'), result, 'storage')).toBeUndefined();
});
