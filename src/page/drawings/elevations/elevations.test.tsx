import { renderToStaticMarkup } from 'react-dom/server';
import { describe, expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { workingChambers } from '../../../core/placement/coolerLoads.ts';
import { syncLinks } from '../../../core/plan/links.ts';
import type { Chamber, ChamberInput, WallId } from '../../../core/records.ts';
import { ElevationsView } from './ElevationsView.tsx';
import { elevationPicture, elevationTexts, levelMarks, partsInOrder } from './elevationPicture.ts';
import { type ElevationMode, elevation, facadeAxes, formatLevel, wallThicknessM } from './elevations.ts';

const gable = { kind: 'gable', highM: 5, lowWall: 'wallA', eaveM: 0.25, vergeM: 0.1 } as const;
const roofUnit: Partial<ChamberInput> = {
  equipment: {
    cooler: { purpose: 'chilled' },
    coolers: [{ wall: 'wallB', pos: 0.25 }],
    outdoorUnit: 'roof',
  },
};

const object = (...rooms: Chamber[]) => workingChambers(syncLinks(rooms), undefined);
const seen = (rooms: Chamber[], mode: ElevationMode, active = rooms[0]!.id) =>
  elevation(object(...rooms), mode, active);
const facade = (side: WallId): ElevationMode => ({ kind: 'facade', side });

it('sees every wall from outside, with its first wall at the left', () => {
  const corners = { wallA: [-6, 0], wallB: [0, 12], wallC: [0, 6], wallD: [-12, 0] } as const;
  for (const side of ['wallA', 'wallB', 'wallC', 'wallD'] as const) {
    const { toView, toPlan } = facadeAxes(side);
    const us = [toView({ x: 0, y: 0 }).u, toView({ x: 12, y: 6 }).u].sort((a, b) => a - b);
    expect(us.map((u) => u + 0)).toEqual(corners[side]);
    const { u, d } = toView({ x: 3, y: 2 });
    expect(toPlan(u, d)).toEqual({ x: 3, y: 2 });
  }
});

it('draws a room with its unit on the roof', () => {
  const view = seen([room('Камера 1', [0, 0], [12, 6, 4], roofUnit)], facade('wallB'));
  const picture = elevationPicture(view);
  expect([picture.scale, picture.width, picture.height, picture.y(0)]).toEqual(
    [40, 668, 308, 244].map((value) => expect.closeTo(value, 6)),
  );
  expect(view.units).toMatchObject([{ mark: 'ККБ', z: expect.closeTo(4.1, 9) }]);
});

it('shows the outline of a pitched roof, and a flat one as a line', () => {
  const pitched = room('Скатная', [0, 0], [12, 6, 4], { roof: gable });
  const [fromB] = seen([pitched], facade('wallB')).rooms;
  expect(fromB!.profile).toHaveLength(25);
  expect(fromB!.profile[12]).toEqual([6, 5]);
  const [fromC] = seen([pitched], facade('wallC')).rooms; // along the ridge
  expect([...new Set(fromC!.profile.map(([, z]) => z))]).toEqual([5]);
  const [flat] = seen([room('Плоская', [0, 0], [12, 6, 4])], facade('wallB')).rooms;
  expect(flat!.profile).toEqual([
    [0, 4],
    [12, 4],
  ]);
});

it('has doors only on the wall that is seen, mirrored on facade Г', () => {
  const { door } = room('', [0, 0], [1, 1, 1]).input;
  const withDoor = room('Камера 1', [0, 0], [12, 6, 4], { door: { ...door, wall: 'wallD', position: 0.25 } });
  expect(seen([withDoor], facade('wallB')).rooms[0]!.doors).toEqual([]);
  // Wall D runs from x = 12 down to 0, and is seen from behind: the door is left of the middle.
  expect(seen([withDoor], facade('wallD')).rooms[0]!.doors).toMatchObject([{ name: 'Д1', u: -9 }]);
});

describe('a cut', () => {
  const rooms = [
    room('Дальняя', [0, 0], [8, 6, 4], roofUnit),
    room('Разрезанная', [8, 0], [12, 6, 4], roofUnit),
    room('Ближняя', [20, 0], [10, 6, 4]),
  ];
  const statesAt = (at?: number) => {
    const mode: ElevationMode = { kind: 'cut', axis: 'y', ...(at !== undefined && { at }) };
    const { rooms: shown, units } = seen(rooms, mode, 'Разрезанная');
    return [Object.fromEntries(shown.map(({ chamber, state }) => [chamber.name, state])), units.length];
  };

  it('is seen from the large x, and leaves out what stands before it', () => {
    expect(statesAt()).toEqual([{ Разрезанная: 'cut', Дальняя: 'beyond' }, 2]); // x = 14, the units at 11 and 2
    expect(statesAt(10)).toEqual([{ Разрезанная: 'cut', Дальняя: 'beyond' }, 1]);
  });

  it('leaves out a room that it only touches', () => {
    expect(statesAt(8)).toEqual([{ Дальняя: 'beyond' }, 1]);
  });

  it('shows what stands in a hall, and names it apart', () => {
    const hall = [
      room('Цех', [0, 0], [30, 20, 8], { existingRoom: true }),
      room('Камера', [10, 5], [10, 8, 4]),
      room('Офис', [12, 15], [6, 4, 3]),
    ];
    const view = seen(hall, { kind: 'cut', axis: 'x', at: 9 });
    const order = partsInOrder(view).map((part) =>
      part.kind === 'unit' ? '' : `${part.kind} ${part.room.chamber.name}`,
    );
    expect(order.filter(Boolean)).toEqual([
      'inside Цех',
      'room Офис',
      'inside Камера',
      'walls Цех',
      'walls Камера',
    ]);
    // The office is behind the chamber.
    const names = [...elevationTexts(view, elevationPicture(view), 1).values()].map(({ name }) => name);
    expect(names.sort()).toEqual(['Камера', 'Цех']);
  });
});

it('writes every level, one that is too close to others beside them', () => {
  const heights = [4, 4.05, 6];
  const rooms = heights.map((height, i) => room(`Камера ${i}`, [20 * i, 0], [12, 6, height]));
  const view = seen(rooms, facade('wallB'));
  const marks = levelMarks(view, elevationPicture(view), 1);
  expect(marks.map(({ z, aside }) => [z, aside! > 0])).toEqual([
    [0, false],
    [4, false],
    [4.05, true],
    [6, false],
  ]);
});

it('writes the name of a room beside its door', () => {
  const { door } = room('', [0, 0], [1, 1, 1]).input;
  const onB = room('Камера 1', [0, 0], [12, 6, 4], { door: { ...door, wall: 'wallB', position: 0.5 } });
  const view = seen([onB], facade('wallB'));
  const picture = elevationPicture(view);
  expect(elevationTexts(view, picture, 1).get('Камера 1')!.x).toBe(picture.x(3));
});

it('leaves out names that are too small to read, until one zooms in', () => {
  const rooms = Array.from({ length: 30 }, (_, i) => room(`Камера ${i}`, [6 * i, 0], [6, 6, 4]));
  const view = seen(rooms, facade('wallB'));
  const count = (px: number) =>
    [...elevationTexts(view, elevationPicture(view), px).values()].filter(({ temperature }) => temperature)
      .length;
  expect([count(1), count(1 / 4)]).toEqual([0, 30]);
});

it('limits walls to what can be drawn', () => {
  const [chamber] = object(room('Камера', [0, 0], [12, 6, 4]));
  const { surfaces } = chamber!.input;
  const walls = [20, 150, 900].map((thicknessMm) => {
    const layers = [{ material: 'Бетон', lambda: 1, thicknessMm }];
    const input = { ...chamber!.input, surfaces: surfaces.map((surface) => ({ ...surface, layers })) };
    return wallThicknessM({ ...chamber!, input }, 'wallA');
  });
  expect(walls).toEqual([0.05, 0.15, 0.4]);
  expect([4, 4.25, -3].map(formatLevel)).toEqual(['4,0', '4,25', '−3,0']);
});

it('can be drawn without a page', () => {
  const chambers = object(room('Камера 1', [0, 0], [12, 6, 4], roofUnit));
  const markup = renderToStaticMarkup(
    <ElevationsView chambers={chambers} activeId="" isInHand={false} onPick={() => {}} onEmpty={() => {}} />,
  );
  expect(markup).toContain('aria-label="Фасад Б"');
  expect(markup).toContain('+4,000');
});
