import { describe, expect, it } from 'vitest';
import type { ChamberInput, LoadId, SharedDoor, Surface } from '../records.ts';
import { defaultInput, productLoad } from '../room/defaultInput.ts';
import { type CalcResult, calculate } from './calculate.ts';

function roomWith(change: Partial<ChamberInput>): ChamberInput {
  return { ...defaultInput(), ...change };
}

function withSurfaces(change: (surface: Surface) => Partial<Surface>, input = defaultInput()): ChamberInput {
  return { ...input, surfaces: input.surfaces.map((surface) => ({ ...surface, ...change(surface) })) };
}

const itemOf = (result: CalcResult, id: LoadId) => result.loads.find((item) => item.id === id);
const stepOf = (result: CalcResult, label: string) => result.steps.find((step) => step.label === label);
const figures = (result: CalcResult) =>
  Object.fromEntries(result.loads.map(({ id, kw }) => [id, Number(kw.toFixed(4))]));

describe('the default room', () => {
  it('by the modern method', () => {
    const result = calculate(defaultInput());
    expect(figures(result)).toEqual({
      walls: 1.755,
      coldWalls: -0.1064,
      ventilation: 0.9847,
      infiltration: 0.0356,
      product: 0.4456,
      respiration: 0.2184,
      lighting: 0.18,
      people: 0.1315,
      forklifts: 0,
      defrost: 0,
      doors: 0.0042,
      fans: 0.3,
    });
    expect(result.q0).toBeCloseTo(5.791, 4);
    expect(result.peak).toBeCloseTo(5.3323, 4);
    expect(result.qMin).toBeCloseTo(4.7845, 4);
    expect(stepOf(result, 'Qсут')!.formula).toBe('(ΣQ + Qотр + Qво)·K·24/τ = (3,75 − 0,11 + 0,30)·1,1·24/18');
    expect(result.steps.at(-1)!.formula).toBe('определяет суточный баланс');
  });

  it('by the table method', () => {
    const result = calculate(roomWith({ method: 'tbal' }));
    expect(figures(result)).toEqual({
      walls: 1.7559,
      ventilation: 1,
      infiltration: 0.0376,
      product: 0.4456,
      respiration: 1.792,
      lighting: 0.18,
      people: 0.1305,
      forklifts: 0,
      defrost: 0,
      fans: 0.3,
    });
    expect(result.q0).toBeCloseTo(8.1344, 4);
    expect(result.steps.map(({ label }) => label)).toEqual(['ΣQ без вентиляторов', 'Q0']);
    expect(result).not.toHaveProperty('peak');
    expect(result).not.toHaveProperty('qMin');
  });
});

describe('fans', () => {
  it.each([
    { method: 'detailed', count: 0 },
    { method: 'percent', count: 2 },
  ] as const)('$method, $count of them: a share of the gains', (change) => {
    const fans = { ...defaultInput().fans, ...change };
    const result = calculate(roomWith({ fans }));
    // 10 % of 3.7548 kW in 18 of 24 h.
    expect(itemOf(result, 'fans')!.kw).toBeCloseTo(0.5006, 4);
  });
});

it('never sinks below a day without work', () => {
  const { internal, ventilation: _, ...rest } = defaultInput();
  const input = withSurfaces(
    ({ id }) =>
      ['wallA', 'wallB', 'wallD'].includes(id) ? { adjacency: 'adjacentRoom', tOutside: -25 } : {},
    {
      ...rest,
      ventilation: {},
      internal: { ...internal, lightingWPerM2: 0, people: 0 },
      products: [productLoad('usda:apple', { tIn: 4, tOut: 1.5, mass: 0 })],
      noDoors: true,
    },
  );
  const result = calculate(input);
  expect(result.credit).toBeCloseTo(-0.8297, 4);
  expect(result.q0).toBeCloseTo(3.6788, 4);
  expect(result.q0Daily).toBe(result.qMin);
  expect(stepOf(result, 'Qсут, принят')!.value).toBe(result.qMin);
  expect(result.steps.at(-1)!.formula).toBe('определяет день без работы');
});

describe('values of the engineer', () => {
  const products = [productLoad('usda:apple', { tIn: -18, tOut: 2 })];

  it('start from cold apples', () => {
    const result = calculate(roomWith({ products }));
    expect(itemOf(result, 'coldProduct')!.kw).toBeCloseTo(-15.1148, 4);
    expect(itemOf(result, 'product')!.kw).toBe(0);
    const byTable = calculate(roomWith({ products, method: 'tbal' }));
    expect(itemOf(byTable, 'product')!.kw).toBe(0);
    expect(byTable.credit).toBe(0);
  });

  it('take the place of the calculated ones, and switching off wins', () => {
    const overrides = { coldProduct: 1.5, lighting: 3, fans: 7 };
    const result = calculate(roomWith({ products, overrides, disabled: ['fans'] }));
    expect(itemOf(result, 'coldProduct')).toMatchObject({ kw: -1.5, peakKw: 0 });
    expect(itemOf(result, 'coldProduct')!.notes!.at(-1)).toBe(
      'Задано вручную: -1,5 кВт (расчёт: -15,11 кВт).',
    );
    expect(itemOf(result, 'lighting')!.kw).toBe(3);
    expect(itemOf(result, 'lighting')!.steps.at(-1)).toMatchObject({
      label: 'Задано вручную вместо расчёта',
      value: 3,
    });
    expect(itemOf(result, 'lighting')!.peakKw).toBeCloseTo(6, 9);
    expect(itemOf(result, 'fans')).toMatchObject({ kw: 0, enabled: false });
    expect(result.sumAsTbal).toBe(result.base);
    expect(result.q0).toBeCloseTo(10.226, 3);
  });

  it('can be 0, and the only ones there are', () => {
    const result = calculate(roomWith({ overrides: { coldWalls: 0, forklifts: 2 } }));
    expect(itemOf(result, 'coldWalls')!.kw).toBe(0);
    expect(result.credit).toBe(0);
    expect(result.steps[0]!.label).toBe('ΣQ без вентиляторов');
    expect(result).not.toHaveProperty('qMin');
    expect(itemOf(result, 'forklifts')).toMatchObject({ kw: 2, peakKw: 2 });
  });
});

it('gives the colder room what the warmer one loses through a door and a wall', () => {
  const door = defaultInput().door;
  const linked = { adjacency: 'adjacentRoom', adjacentChamberId: 'c' } as const;
  const store = withSurfaces(
    ({ id }) => (id === 'wallA' ? { ...linked, adjacentName: 'Мороз', tOutside: -18, rhOutside: 90 } : {}),
    roomWith({ room: { length: 6, width: 4, height: 4, tRoom: 2, rhRoom: 85 } }),
  );
  const shared: SharedDoor = {
    ...door,
    wall: 'wallC',
    tBeyond: 2,
    rhBeyond: 85,
    fromId: 'c1',
    fromName: 'Фрукты',
    fromIndex: 0,
  };
  const freezer = withSurfaces(
    ({ id }) => (id === 'wallC' ? { ...linked, adjacentName: 'Фрукты', tOutside: 2, rhOutside: 85 } : {}),
    roomWith({
      room: { length: 5, width: 4, height: 4, tRoom: -18, rhRoom: 90 },
      noDoors: true,
      sharedDoors: [shared],
    }),
  );
  const warm = calculate(store);
  const cold = calculate(freezer);
  expect(itemOf(warm, 'coldDoors')!.kw).toBeCloseTo(-0.0231, 4);
  expect(itemOf(cold, 'infiltration')!.kw).toBe(-itemOf(warm, 'coldDoors')!.kw);
  // The heaters count in the freezer.
  expect(itemOf(warm, 'doors')!.kw).toBeCloseTo(0.0015, 4);
  expect(itemOf(cold, 'doors')!.kw).toBeCloseTo(0.3585, 4);
  const wall = (result: CalcResult, id: LoadId, label: string) =>
    itemOf(result, id)!.steps.find((step) => step.label.startsWith(label))!.value;
  expect(wall(cold, 'walls', 'Стена В')).toBeCloseTo(-wall(warm, 'coldWalls', 'Стена А'), 12);
});
