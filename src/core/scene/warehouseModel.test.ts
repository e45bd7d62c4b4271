import { describe, expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { steelOnPlan } from '../construction/steelOnPlan.ts';
import { workingChambers } from '../placement/coolerLoads.ts';
import { syncLinks } from '../plan/links.ts';
import type { ModelBar, ModelBox, ModelElement, ModelLayer } from '../plan/modelElement.ts';
import { applySite } from '../plan/site.ts';
import type { Chamber, ChamberInput } from '../records.ts';
import { storageElements } from './storageElements.ts';
import { besideCanopyElements, warehouseExtraElements, warehouseModel } from './warehouseModel.ts';

/** One cooler on wall B at a quarter of its run, the unit on the ground beside the room. */
const equipment = {
  cooler: { purpose: 'chilled' },
  coolers: [{ wall: 'wallB', pos: 0.25 }],
  outdoorUnit: { x: 14, y: 3 },
} as const satisfies ChamberInput['equipment'];
const gable = { kind: 'gable', highM: 5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;

function modelOf(changes: Partial<ChamberInput> = {}, others: Chamber[] = []) {
  const chamber = room('Камера 1', [0, 0], [12, 6, 4], { equipment: { ...equipment }, ...changes });
  return warehouseModel(syncLinks([chamber, ...others]), '');
}

function on<Kind extends ModelElement['kind']>(els: readonly ModelElement[], layer: ModelLayer, kind: Kind) {
  return els.filter(
    (one): one is Extract<ModelElement, { kind: Kind }> => one.layer === layer && one.kind === kind,
  );
}

const close = (point: readonly number[]) => point.map((value) => expect.closeTo(value, 3));
const uprights = (els: readonly ModelElement[]) =>
  on(els, 'route', 'bar')
    .filter(({ a, b }) => a[2] !== b[2])
    .map(({ a, b }) => [a[2], b[2]]);

describe('one room', () => {
  it('has its cooler, its unit and the pipe between them', () => {
    const { els, box } = modelOf();
    const [cooler] = on(els, 'coolers', 'box');
    expect([cooler!.min, cooler!.max]).toEqual([close([2.3, 0.2, 3.35]), close([3.7, 0.8, 3.9])]);
    const [unit] = on(els, 'units', 'box');
    expect([unit!.min, unit!.max]).toEqual([close([13.3, 2.6, 0]), close([14.7, 3.4, 1.15])]);
    expect([box.min, box.max]).toEqual([close([-1.5, -1.5, 0]), close([16.2, 7.5, 5])]);
    expect(uprights(els)).toEqual([close([1.15, 4.5]), close([4.5, 3.9])]);
    expect(on(els, 'route', 'bar').every((bar) => lengthOf(bar) > 0)).toBe(true);
  });

  it('has its pipe above the higher room between it and its unit', () => {
    const { els } = modelOf({}, [room('Камера 2', [12, 0], [1, 6, 6], { existingRoom: true })]);
    expect(uprights(els)).toEqual([close([1.15, 6.5]), close([6.5, 3.9])]);
  });

  it('hangs its cooler under the slope of its roof', () => {
    const { els } = modelOf({ roof: gable });
    expect(on(els, 'coolers', 'box')[0]!.max[2]).toBeCloseTo(4.067, 3);
    expect(uprights(els)).toEqual([close([1.15, 3.95]), close([3.95, 4.067])]);
    expect(on(els, 'chambers', 'face')).toHaveLength(6);
    expect(on(els, 'chambers', 'box')).toEqual([]);
  });

  it.each([
    { width: 12, kind: 'gable', highM: 7, tops: [6.4, 6.4] }, // between beams
    // Under purlins of 200 mm the trusses are 0.6 m deep at their lower ends.
    { width: 18, kind: 'gable', highM: 8, tops: [5.1, 5.1] },
    { width: 36, kind: 'shed', highM: 10, tops: [5.1, 7.1] },
  ] as const)('hangs its coolers clear of the trusses over $width m', ({ width, kind, highM, tops }) => {
    const coolers = [0.25, 0.75].map((across) => ({ wall: 'wallB' as const, pos: 0.5, across }));
    const hall = room('Камера 1', [0, 0], [24, width, 6], {
      roof: { ...gable, kind, highM },
      equipment: { cooler: { purpose: 'dispatch' }, coolers },
    });
    const steel = steelOnPlan(applySite(syncLinks([hall])), undefined);
    const { els } = warehouseModel(workingChambers(syncLinks([hall]), undefined, steel), '');
    expect(on(els, 'coolers', 'box').map(({ max }) => max[2])).toEqual(close(tops));
  });

  it('carries its unit on the roof, without a pipe up to it', () => {
    const { els } = modelOf({ equipment: { ...equipment, outdoorUnit: 'roof' } });
    const [unit] = on(els, 'units', 'box') as [ModelBox];
    expect([unit.min[2], unit.max[2]]).toEqual(close([4.2, 5.35]));
    expect(uprights(els)).toEqual([close([4.5, 3.9])]);
  });

  it('says what it is and how far its pipe runs', () => {
    const { els } = modelOf();
    const tips = (layer: ModelLayer) => on(els, layer, 'box').map(({ title, info }) => [title, info]);
    expect(tips('chambers')).toEqual([
      ['Камера «Камера 1»', expect.stringMatching(/^12,0 × 6,0 × 4,0 м · 2,0 °C · Q0 = \d+,\d\d кВт$/)],
    ]);
    // 11 m along, 2.5 m across and 5 m up and down.
    expect(tips('units')).toEqual([
      [
        'Компрессорно-конденсаторный агрегат, камера «Камера 1»',
        expect.stringMatching(/^на площадке · трасса \d+,\d м до дальнего воздухоохладителя$/),
      ],
    ]);
    const warm = modelOf({ equipment: { cooler: { purpose: 'none' } } }).els;
    expect(on(warm, 'chambers', 'box')[0]!.info).toMatch(/без холода$/);
  });
});

it('stands a condenser on the roof of the machine room, joined to its unit', () => {
  // Without an outer wall the machine room has no place beside it.
  const machine = room('Агрегатная', [12, 0], [4, 6, 3], { existingRoom: true, machineRoom: true });
  const around = [
    room('Юг', [12, -5], [4, 5, 4]),
    room('Север', [12, 6], [4, 5, 4]),
    room('Восток', [16, 0], [5, 6, 4]),
  ];
  const { els } = modelOf({ equipment: { cooler: { purpose: 'chilled' } } }, [machine, ...around]);
  const condenser = on(els, 'units', 'box').find(({ item }) => item?.kind === 'condenser')!;
  expect(condenser.info).toMatch(/^на кровле над агрегатной · трасса от агрегата \d+,\d м$/);
  expect(condenser.min[2]).toBeCloseTo(3.2, 6);
  const line = on(els, 'route', 'bar').filter(({ title }) => title.startsWith('Трасса к конденсатору'));
  expect(line.map(({ a, b }) => [a[2], b[2]]).slice(0, 2)).toEqual([close([1.15, 1.45]), close([1.45, 3.2])]);
});

it('draws an existing room in grey and without goods', () => {
  const { els } = modelOf({ existingRoom: true, storage: { kind: 'pallets' }, roof: gable });
  expect(els.filter(({ layer }) => layer === 'storage')).toEqual([]);
  expect(on(els, 'chambers', 'box')[0]).toMatchObject({
    tone: 'existing',
    title: '«Камера 1» — существующее',
  });
});

describe('goods', () => {
  const goods = (size: [number, number, number], storage: ChamberInput['storage']) =>
    storageElements(room('Склад', [0, 0], size, { storage: storage! }), 100, 50);

  it('stand place by place, and band by band where they are many', () => {
    const few = goods([12, 6, 4], { kind: 'bins' });
    expect(few.length).toBeGreaterThan(20);
    expect(Math.min(...few.map(({ min }) => min[0]))).toBeGreaterThan(100);
    expect(few[0]).toMatchObject({
      title: 'Склад: контейнеры-боксы штабелем',
      tone: 'stack-bins',
      group: 's-Склад',
    });
    expect(few[0]!.info).toMatch(/^Деревянный бокс 1200×1000×760 · \d+ бокс(а|ов)? · \d+,\d т$/);
    expect(goods([40, 22, 6], { kind: 'bins' })).toHaveLength(1);
    expect(goods([12, 6, 4], { kind: 'bulk' })).toHaveLength(1);
    expect(goods([12, 6, 2.2], { kind: 'pallets' })).toEqual([]); // no room for one under the ceiling
  });

  it('hang under the ceiling', () => {
    const [carcass] = goods([12, 6, 3], { kind: 'hanging' });
    expect([carcass!.min[2], carcass!.max[2]]).toEqual(close([0.4, 2.7]));
    expect(carcass!.info).toMatch(/м пути/);
  });
});

it('gives other pictures all but the volumes of the rooms to be built', () => {
  const old = room('Цех', [20, 0], [5, 5, 4], { existingRoom: true });
  const chambers = syncLinks([room('Камера 1', [0, 0], [12, 6, 4], { equipment }), old]);
  const volumes = warehouseExtraElements(chambers).filter(({ layer }) => layer === 'chambers');
  expect(volumes.map(({ title }) => title)).toEqual(['«Цех» — существующее']);
});

it('shows rooms with a roof of their own beside the model of a canopy', () => {
  const roofed = room('Сарай', [20, 0], [5, 5, 4], { roof: gable });
  const chambers = syncLinks([room('Камера 1', [0, 0], [12, 6, 4]), roofed]);
  const volumes = besideCanopyElements(chambers).filter(({ layer }) => layer === 'chambers');
  expect(new Set(volumes.map(({ title }) => title))).toEqual(new Set(['Камера «Сарай»']));
});

function lengthOf({ a, b }: ModelBar): number {
  return Math.hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]);
}
