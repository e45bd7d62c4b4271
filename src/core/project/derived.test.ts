import { expect, it } from 'vitest';
import { PRICES, potatoes, project } from '../../../tools/objects/proposalObjects.ts';
import { room } from '../../../tools/objects/testRooms.ts';
import { brief } from '../../../tools/testing/remarks.ts';
import { DEFAULT_BUILD } from '../construction/buildSettings.ts';
import { DEFAULT_COST_SETTINGS } from '../estimate/cost.ts';
import { DEFAULT_KP } from '../proposal/kpDefaults.ts';
import type { BuildSettings, KpState, ObjectTypeId } from '../records.ts';
import { REMARK_SCREENS } from '../remark.ts';
import { collectChecks } from './checks/checks.ts';
import { buildDesignsOf, estimateOf, kpModelOf } from './derived.ts';

const store = project('', [potatoes()]);
const cost = { settings: DEFAULT_COST_SETTINGS, choices: {} };
const extra = { id: 'x', title: 'Обучение', qty: 1, unit: 'шт', price: 5000 };

it.each<{ change: Partial<KpState>; isSame: boolean }>([
  { change: { leadTime: '8 недель' }, isSame: true },
  { change: { extra: [extra] }, isSame: true },
  { change: { excluded: ['Полы', 'Площадка', 'Слив', 'Такелаж'] }, isSame: true },
  { change: { excluded: ['Полы'] }, isSame: false }, // the customer now provides less
  { change: { hidden: ['panel|acc'] }, isSame: false },
])('proposal content after $change: remembered $isSame', ({ change, isSame }) => {
  const contentOf = (kp: KpState) => kpModelOf({ ...store, cost: { ...cost, kp } }, PRICES);
  expect(contentOf({ ...DEFAULT_KP, ...change }) === contentOf(DEFAULT_KP)).toBe(isSame);
});

it('warns of the construction part while it is sold and the object has its stage', () => {
  const said = (build: Partial<BuildSettings>, type?: ObjectTypeId) => {
    const settings = { ...DEFAULT_BUILD, enabled: true, floorRiseM: 0.1, ...build };
    const meta = { ...store.meta, ...(type && { objectType: type }) };
    const checks = collectChecks({ ...store, meta, build: settings }, 0);
    return checks.filter(({ code }) => REMARK_SCREENS[code] === 'build').map(brief);
  };
  expect(said({}).filter((text) => text === 'floorLow 100 300')).toHaveLength(1);
  expect([said({ enabled: false }), said({}, 'inside')]).toEqual([[], []]);
});

it.each([
  { build: {}, isHeated: true },
  { build: { heatBelowC: -20 }, isHeated: false },
  { build: { enabled: false }, isHeated: false },
])('warns of frozen ground under a freezer unless its heating is sold: $build', ({ build, isHeated }) => {
  const freezer = room('Морозильная', [0, 0], [12, 6, 5], { tRoom: -18 });
  const sold = { ...project('', [freezer]), build: { ...DEFAULT_BUILD, enabled: true, ...build } };
  const lines = estimateOf(sold, PRICES).res.works.map(({ title }) => title);
  expect(lines.some((title) => title.startsWith('Обогрев основания пола'))).toBe(isHeated);
  const isNamed = collectChecks(sold, 0).some(({ code }) => code === 'frostUnderFloor');
  expect(isNamed).toBe(!isHeated);
});

it('designs what is not sold yet, once a state', () => {
  const { build: _, ...fresh } = store;
  const { r } = buildDesignsOf(fresh);
  expect(r!.ground.rise).toBeGreaterThan(0.4); // it stands on a floor
  expect(buildDesignsOf({ ...fresh, meta: { ...fresh.meta, name: 'Другой' } }).r).toBe(r);
});
