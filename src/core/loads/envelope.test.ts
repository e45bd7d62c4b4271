import { describe, expect, it } from 'vitest';
import type { ChamberInput, RoofInput, Surface, SurfaceId, SurfacePart } from '../records.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { parseDecimal } from '../text/numbers.ts';
import { coldWalls, surfaceArea, uValue, walls } from './envelope.ts';
import { contextOf } from './items.ts';

const modern = () => contextOf({});
const tbal = () => contextOf({ method: 'tbal' });

/** The default room, 12 × 6 × 4 m at 1.5 °C, with nothing but one surface. */
function roomWith(id: SurfaceId, change: Partial<Surface>, input: Partial<ChamberInput> = {}): ChamberInput {
  const base = defaultInput();
  const surface = base.surfaces.find((known) => known.id === id)!;
  return { ...base, surfaces: [{ ...surface, ...change }], ...input };
}

it('knows the resistances of both methods', () => {
  const panel = { material: 'PIR', lambda: 0.022, thicknessMm: 100 };
  const wall = { adjacency: 'outdoor', layers: [panel, { ...panel, thicknessMm: 0 }] } as const;
  const s = { ...wall, layers: [...wall.layers] };
  expect(uValue(s, 'modern')).toBeCloseTo(0.21259, 5);
  expect(uValue(s, 'tbal')).toBeCloseTo(0.21294, 5);
  expect(uValue({ ...s, adjacency: 'ground', layers: [] }, 'modern')).toBeCloseTo(8.7, 9);
});

it('measures flat and pitched rooms', () => {
  const { room } = defaultInput();
  const ids = ['wallA', 'wallB', 'ceiling', 'floor'] as const;
  expect(ids.map((id) => surfaceArea(id, room))).toEqual([24, 48, 72, 72]);
  const shed: RoofInput = { kind: 'shed', highM: 5, lowWall: 'wallB', eaveM: 0, vergeM: 0 };
  // 72 m² along a slope of 1 in 6.
  expect(surfaceArea('ceiling', room, shed)).toBeCloseTo(72.993, 3);
  expect(surfaceArea('wallA', room, shed)).toBeCloseTo(27, 9);
});

it('counts a wall with its formula', () => {
  const item = walls(roomWith('wallA', {}), modern());
  // 100 mm of λ 0.024 between two indoor spaces; 23.5 K to the corridor.
  expect(item.kw).toBeCloseTo(0.12828, 5);
  expect(item.steps).toEqual([
    { label: 'Стена А', formula: 'k·F·Δt = 0,227 · 24,00 · 23,5', value: item.kw, unit: 'кВт' },
  ]);
  const sunny = walls(roomWith('wallB', {}), modern());
  expect(sunny.steps[0]!.formula).toBe('k·F·Δt = 0,231 · 48,00 · 29,5 (в т. ч. солнце +3,0 К)');
});

const part = (name: string, share: number, change: Partial<SurfacePart> = {}): SurfacePart => ({
  chamberId: name && 'c2',
  name,
  tOutside: 20,
  rhOutside: 60,
  a0: 0,
  a1: 0,
  lenShare: share,
  share,
  ...change,
});
const brick = [{ material: 'Кирпич', lambda: 0.79, thicknessMm: 380 }];
const linked = {
  adjacency: 'adjacentRoom',
  tOutside: 20,
  adjacentName: 'Цех',
  adjacentChamberId: 'c2',
} as const;

describe('what lies beyond a wall', () => {
  const cases: { name: string; wall: Partial<Surface>; steps: [string, number][] }[] = [
    {
      name: 'a neighbour along a part of it, and the street',
      wall: { ...linked, linkShare: 0.6 },
      steps: [
        ['Стена Б — у смежной камеры, 60 %', 18.5],
        ['Стена Б — вне смежной камеры (улица)', 29.5],
      ],
    },
    {
      name: 'several neighbours and the street',
      wall: {
        ...linked,
        parts: [part('Цех', 0.3), part('Склад', 0.5, { layers: brick, tOutside: 10 })],
      },
      steps: [
        ['Стена Б — у «Цех», 30 % площади', 18.5],
        ['Стена Б — у «Склад», 50 % площади (стена существующего помещения)', 8.5],
        ['Стена Б — остальная часть (улица), 20 % площади', 29.5],
      ],
    },
    {
      name: 'neighbours that leave a thousandth',
      wall: { parts: [part('Цех', 0.999)] },
      steps: [['Стена Б — у «Цех», 100 % площади', 18.5]],
    },
    {
      name: 'the hall of a building, a room behind its wall, and the hall again',
      wall: {
        parts: [
          part('', 0.25, { adjacency: 'corridor' }),
          part('Цех', 0.25, { via: 'building', layers: brick }),
        ],
        rest: { adjacency: 'corridor', tOutside: 12.5, adjacentName: 'Зал здания' },
      },
      steps: [
        ['Стена Б — зал здания через стену здания, 25 % площади', 18.5],
        ['Стена Б — у «Цех» через стену здания, 25 % площади', 18.5],
        ['Стена Б — остальная часть (зал здания), 50 % площади', 11],
      ],
    },
    {
      name: 'the street behind the wall of a building',
      wall: { ...linked, linkShare: 0.5, rest: { adjacency: 'outdoor', tOutside: 28, layers: brick } },
      steps: [
        ['Стена Б — у смежной камеры, 50 %', 18.5],
        ['Стена Б — вне смежной камеры (улица через стену здания)', 29.5],
      ],
    },
    {
      name: 'an existing room',
      wall: { ...linked, existingLayers: brick },
      steps: [['Стена Б (стена существующего помещения)', 18.5]],
    },
    {
      name: 'the existing building',
      wall: { existingLayers: brick, byBuilding: true },
      steps: [['Стена Б (через стену здания)', 29.5]],
    },
    {
      name: 'what was set by hand',
      wall: {
        ...linked,
        linkShare: 0.5,
        parts: [part('Цех', 0.3)],
        manual: { adjacency: 'corridor', tOutside: 11.5 },
      },
      steps: [['Стена Б — задано вручную', 10]],
    },
  ];
  it.each(cases)('$name', ({ wall, steps }) => {
    const item = walls(roomWith('wallB', wall), modern());
    expect(
      item.steps.map(({ label, formula }) => [
        label,
        parseDecimal(/ · ([\d,]+)( \(.*)?$/.exec(formula!)![1]!),
      ]),
    ).toEqual(steps);
  });

  it('takes the construction of the existing wall', () => {
    const step = walls(roomWith('wallB', { ...linked, existingLayers: brick }), modern()).steps[0]!;
    expect(step.formula).toContain('k·F·Δt = 1,407 · 48,00'); // 1 / (2/8.7 + 0.38/0.79)
  });
});

it('leaves the rest of a floor with rooms on it on the ground', () => {
  const parts = [part('Бокс', 0.125, { tOutside: 1.5 })];
  const item = walls(roomWith('floor', { parts }), modern());
  expect(item.steps.map(({ label }) => label)).toEqual([
    'Пол — у «Бокс», 13 % площади',
    'Пол — остальная часть (грунт), 88 % площади',
  ]);
  expect(item.kw).toBeCloseTo(0.2896, 4);
});

describe('colder spaces', () => {
  const freezer = { ...linked, adjacentName: 'Мороз', tOutside: -18 };

  it('are a credit of the modern method and nothing in the table method', () => {
    const input = roomWith('wallC', freezer);
    expect(walls(input, modern()).steps).toEqual([]);
    const item = coldWalls(input, modern())!;
    expect(item).toMatchObject({ peakKw: 0, credit: true });
    expect(item.kw).toBeCloseTo(-0.10645, 5); // 0.22745 · 24 · 19.5 W
    expect(item.steps[0]).toMatchObject({
      label: 'Стена В → Мороз',
      formula: 'k·F·Δt = 0,227 · 24,00 · (-18,0 − 1,5)',
    });
    expect(coldWalls(input, tbal())).toBeUndefined();
    expect(walls(input, tbal()).steps).toMatchObject([{ label: 'Стена В', value: 0 }]);
  });

  it('are named by what really lies there', () => {
    const hot = { room: { ...defaultInput().room, tRoom: 35 } };
    const item = coldWalls(roomWith('wallA', { ...freezer, linkShare: 0.5 }, hot), modern())!;
    expect(item.steps.map(({ label }) => label)).toEqual([
      'Стена А — у смежной камеры, 50 % → Мороз',
      'Стена А — вне смежной камеры (улица)',
    ]);
  });

  it('are none while the sun warms the wall above the room', () => {
    const warm = { room: { ...defaultInput().room, tRoom: 30 } };
    expect(coldWalls(roomWith('wallB', {}, warm), modern())).toBeUndefined(); // 28 °C and 3 K of sun
    expect(coldWalls(roomWith('wallD', {}, warm), modern())).toBeDefined(); // north
    const hot = { room: { ...warm.room, tRoom: 40 } };
    const [sunny] = coldWalls(roomWith('wallB', {}, hot), modern())!.steps;
    expect(sunny!.formula).toBe('k·F·Δt = 0,231 · 48,00 · (31,0 − 40,0) (в т. ч. солнце +3,0 К)');
    expect(sunny!.value).toBeCloseTo((0.231 * 48 * (31 - 40)) / 1000, 3);
  });
});
