import { expect, it } from 'vitest';
import { sampleObject } from '../../../tools/objects/sampleObject.ts';
import { room } from '../../../tools/objects/testRooms.ts';
import { DEFAULT_COST_SETTINGS, priceEstimate } from '../estimate/cost.ts';
import { workOf } from '../estimate/works.ts';
import { workingChambers } from '../placement/coolerLoads.ts';
import { syncLinks } from '../plan/links.ts';
import type { Chamber } from '../records.ts';
import { productLoad } from '../room/defaultInput.ts';
import { costOf, projectSummary } from './assistantProject.ts';

const summaryOf = (...chambers: Chamber[]) =>
  projectSummary('Склад', workingChambers(syncLinks(chambers), undefined));

it('says of rooms without cooling where they stand, and no more', () => {
  const { chambers, traces, cost } = summaryOf(
    room('Цех', [0, 0], [12, 6, 4], { existingRoom: true, machineRoom: true }),
    room('Офис', [12.04, 0], [3, 3, 3], { equipment: { cooler: { purpose: 'none' } } }),
  );
  expect(Object.keys(chambers[0]!).slice(-4)).toEqual(['machine_room', 'existing_room', 'cooled', 'note']);
  expect(chambers[1]).toMatchObject({ cooled: false, plan: { x: 12, y: 0, length: 3, width: 3 } });
  expect(chambers[1]).not.toHaveProperty('q0_kw');
  expect({ traces, cost }).toEqual({ traces: {}, cost: null });
});

it('shows the inputs of a cooled room, masses in kg', () => {
  const goods = { storedMass: 20_000, mass: 2000, tIn: 8, tOut: 2 };
  const roof = { kind: 'shed', highM: 5, lowWall: 'wallA', eaveM: 0.25, vergeM: 0.1 } as const;
  const { chambers } = summaryOf(
    room('Камера 1', [0, 0], [12, 6, 4], {
      roof,
      noDoors: true,
      products: [productLoad('usda:apple', goods)],
    }),
    room('Камера 2', [12, 0], [6, 6, 4], { products: [] }),
  );
  const [first, second] = chambers;
  // A rise of 1 m over the length of 12 m, and a mean height of 4.5 m.
  expect(first!.roof).toMatchObject({ low_wall: 'wallA', high_m: 5, slope_pct: 8.3, volume_m3: 324 });
  expect(first!.roof!.text).toMatch(/вода к стене А$/);
  expect(first!.inputs).toMatchObject({
    doors: [],
    products: [{ stored_t: 20_000, inflow_t_per_day: 2000 }],
  });
  expect(first!.inputs!.surfaces.map(({ behind }) => behind)).toEqual([
    'улица',
    'улица',
    'Камера 2',
    'улица',
    'улица',
    'грунт',
  ]);
  expect(second).toMatchObject({ roof: null, product: null, inputs: { products: [] } });
});

it('keeps a load that is switched off in the traces only, and writes its formulas out', () => {
  const { chambers, traces } = summaryOf(room('Камера 1', [0, 0], [12, 6, 4], { disabled: ['lighting'] }));
  const lighting = traces['Камера 1']!.find(({ id }) => id === 'lighting')!;
  expect(lighting.enabled).toBe(false);
  expect(chambers[0]!.loads_kw).not.toHaveProperty(lighting.title);
  const steps = traces['Камера 1']!.flatMap((item) => item.steps);
  expect(steps).toContainEqual(expect.stringMatching(/^[^=]+ = \S.* = -?\d+(,\d{1,3})? \S+/));
});

it('comes out the same of rooms that were sent as JSON', () => {
  const rooms = sampleObject();
  const sent = JSON.parse(JSON.stringify(rooms));
  expect(projectSummary('Склад', sent)).toEqual(projectSummary('Склад', rooms));
});

it('sums up the estimate as the proposal shows it, without sections that sell nothing', () => {
  const line = { title: 'Панель', spec: '', qty: 1, unit: 'м²', matchKey: 'p' } as const;
  const priced = { ...line, key: 'p', group: 'panels', defaultPrice: undefined } as const;
  const res = priceEstimate([priced] as never, {}, { suppliers: [], items: [] }, DEFAULT_COST_SETTINGS, [
    workOf('extra', 'Навес', 900, ''),
    workOf('extra', 'Навес', 99.5, ''),
  ]);
  const cost = costOf({ res }, 1.22);
  // 999.5 and 5 % of overhead, 49.975; VAT of 22 %.
  expect(cost).toMatchObject({
    sale_by_section_rub: {},
    total_without_vat_rub: 1049,
    vat_rub: 231,
    total_with_vat_rub: 1280,
    internal: { purchase_rub: 1049, margin_rub: 0, margin_pct: 0 },
    lines_without_price: ['Панель'],
  });
  expect(cost.works_rub).toMatchObject({ Навес: 1219 });
  expect(costOf({ res }, 1)).toMatchObject({ shown_with_vat: false, works_rub: { Навес: 1000 } });
});
