import { describe, expect, it } from 'vitest';
import { named, room, surface } from '../../../tools/objects/testRooms.ts';
import type { Chamber, ChamberInput } from '../records.ts';
import { moveAll, placeBehind } from './anchoring.ts';
import { syncLinks } from './links.ts';
import { finalName, renumber, setChamberName } from './names.ts';
import {
  type AddedRoom,
  addAdjacent,
  addRoom,
  copyChamberTo,
  moveChamberTo,
  removeChamber,
  setExistingRoom,
  setRect,
  setRects,
} from './roomOperations.ts';

const namesOf = (chambers: readonly Chamber[]) => chambers.map(({ name }) => name);
const corner = (chambers: readonly Chamber[], name: string) => {
  const { x, y } = named(chambers, name).at!;
  return [x, y];
};

describe('names', () => {
  const row = (...names: [name: string, changes?: Partial<ChamberInput>, fixed?: boolean][]) =>
    names.map(([name, changes, fixed], i): Chamber => {
      const chamber = room(name, [i * 10, 0], [5, 5, 4], changes);
      return { ...chamber, id: String(i), ...(fixed && { named: true as const }) };
    });
  const old = { existingRoom: true as const };

  it.each([
    { given: row(['Камера'], ['Склад'], ['Камера']), numbered: ['Камера 1', 'Склад', 'Камера 3'] },
    {
      given: row(['Камера 2', {}, true], ['Камера'], ['Камера']),
      numbered: ['Камера 2', 'Камера 3', 'Камера 4'],
    },
    {
      given: row(['Камера  7'], ['Камера 2', old], ['Камера']),
      numbered: ['Камера 1', 'Камера 2', 'Камера 3'],
    },
  ])('$numbered', ({ given, numbered }) => {
    expect(namesOf(renumber(given))).toEqual(numbered);
  });

  it('numbers chambers around a name that the user gave, until he takes it back', () => {
    const three = row(['Камера 1'], ['Камера 2'], ['Камера 3']);
    const taken = setChamberName(three, '1', 'камера 1');
    expect(namesOf(taken)).toEqual(['Камера 2', 'камера 1', 'Камера 3']);
    const back = setChamberName(taken, '1', ' ');
    expect(namesOf(back)).toEqual(['Камера 1', 'Камера 2', 'Камера 3']);
    expect(back[1]).not.toHaveProperty('named');
    expect(namesOf(setChamberName(three, '1', 'Камера 1 ', false))).toEqual([
      'Камера 1',
      'Камера 1 ',
      'Камера 3',
    ]);
  });

  it('gives a name once, whatever its case', () => {
    const rooms = row(
      ['склад'],
      ['Камера 2'],
      ['Щитовая', { ...old, machineRoom: true }],
      ['агрегатная', old],
    );
    expect(finalName(rooms, '1', 'Склад')).toEqual({ name: 'Склад 2', named: true });
    expect(finalName(rooms, '2', '')).toEqual({ name: 'Агрегатная 2', named: false });
  });
});

describe('a new room', () => {
  const start = syncLinks([room('Камера 1', [0, 0], [10, 8, 5]), room('Камера 2', [10, 0], [6, 8, 5])]);
  const yard = { x: 0, y: 8, length: 16, width: 3 };

  it('joins the plan where it was drawn, with its door into the open', () => {
    const { chambers, newId } = addRoom(start, 'corridor', yard, 'k');
    expect(newId).toBe('k');
    expect(named(chambers, 'Коридор')).toMatchObject({
      place: { to: 'Камера 1', wall: 'wallD', offset: 0 },
      at: { x: 0, y: 8 },
      input: {
        room: { length: 16, width: 3, height: 5, tRoom: 15, rhRoom: 60 },
        existingRoom: true,
        products: [],
      },
    });
    const next = addRoom(chambers, 'chamber', { x: 0, y: 11, length: 6, width: 0.2 });
    const added = next.chambers.at(-1)!;
    expect(added).toMatchObject({
      name: 'Камера 3',
      input: { room: { width: 0.5 }, door: { wall: 'wallA' } },
    });
    expect(added.input).not.toHaveProperty('existingRoom');
  });

  it('is the only machine room', () => {
    const first = addRoom(start, 'machine', yard).chambers;
    const second = addRoom(first, 'machine', { ...yard, y: 20 }).chambers;
    expect(second.map(({ name, input }) => [name, input.machineRoom])).toEqual([
      ['Камера 1', undefined],
      ['Камера 2', undefined],
      ['Агрегатная', undefined],
      ['Агрегатная 2', true],
    ]);
    expect(
      setExistingRoom(second, 'Камера 1', true, true).filter(({ input }) => input.machineRoom),
    ).toHaveLength(1);
  });

  it('behind a corridor is a chamber like any other', () => {
    const { chambers } = addRoom(start, 'machine', yard, 'm');
    const next = addAdjacent(chambers, 'm', 'wallD');
    const added = named(next.chambers, next.newId);
    expect(added).toMatchObject({ name: 'Камера 3', at: { x: 0, y: 11 } });
    expect(added.input).not.toHaveProperty('existingRoom');
    expect(added.input).not.toHaveProperty('machineRoom');
    const withName = addAdjacent(start, 'Камера 1', 'wallA', 'Тамбур').chambers;
    expect(namesOf(withName)).toEqual(['Камера 1', 'Камера 2', 'Тамбур']);
    expect(corner(withName, 'Тамбур')).toEqual([-10, 0]);
  });

  it('copied from another one leaves behind what belongs to the old place', () => {
    const [first, second] = structuredClone(start) as [Chamber, Chamber];
    second.input.partitionOff = ['Камера 1'];
    second.input.equipment = { pipeLength: 20, coolers: [{ wall: 'wallA', pos: 0.5 }], outdoorUnit: 'roof' };
    surface([second], 'Камера 2', 'wallD').manual = { adjacency: 'corridor', tOutside: 12 };
    const { chambers, newId } = copyChamberTo([first, second], 'Камера 2', {
      x: 40,
      y: 0,
      length: 6,
      width: 8,
    });
    const copy = named(chambers, newId).input;
    expect(copy.equipment).toEqual({ pipeLength: 20 });
    expect(copy).not.toHaveProperty('partitionOff');
    for (const wall of copy.surfaces.slice(0, 4)) {
      expect(wall).toMatchObject({ adjacency: 'outdoor', tOutside: 28 });
      expect(wall).not.toHaveProperty('manual');
    }
  });
});

it('begins with panels all round, unless it is drawn along the old wall of the room it is copied from', () => {
  const first = room('Камера 1', [0, 0], [12, 6, 4]);
  const brick = { material: 'Кирпич силикатный', lambda: 0.87, thicknessMm: 380 };
  const beyond = { adjacency: 'corridor', tOutside: 25, adjacentName: 'Цех' } as const;
  Object.assign(first.input.surfaces[0]!, { noPanels: true, bearing: false, layers: [brick], ...beyond });
  const rooms = syncLinks([first]);
  const [oldWall] = rooms[0]!.input.surfaces;
  const rect = { x: 0, y: 6, length: 5, width: 5 };
  const wallA = ({ chambers, newId }: AddedRoom) => surface(chambers, newId, 'wallA');
  for (const along of [addRoom(rooms, 'chamber', rect), addAdjacent(rooms, 'Камера 1', 'wallD')]) {
    expect(wallA(along)).toEqual(oldWall);
  }
  for (const away of [
    addRoom(rooms, 'chamber', { ...rect, x: 36 }),
    addRoom(rooms, 'chamber', { ...rect, y: 30 }),
    copyChamberTo(rooms, 'Камера 1', { ...rect, x: -5, y: 0 }), // behind the old wall
    addAdjacent(rooms, 'Камера 1', 'wallC'),
  ]) {
    const { layers, ...wall } = wallA(away);
    expect(layers).toEqual(surface(rooms, 'Камера 1', 'wallB').layers);
    expect(wall).not.toHaveProperty('noPanels');
    expect(wall).not.toHaveProperty('bearing');
    expect(wall.adjacentName).not.toBe('Цех');
  }
});

describe('a room that others stand behind', () => {
  const rooms = placeBehind(
    syncLinks([room('P', [0, 0], [12, 8, 5]), room('Q', [30, 0], [6, 8, 5]), room('R', [0, 8], [4, 4, 5])]),
    'Q',
    'P',
    'wallC',
  );

  it('takes them along when it is resized, as often as one likes', () => {
    const shorter = setRect(rooms, 'P', { x: 0, y: 0, length: 10, width: 8 });
    expect(corner(shorter, 'Q')).toEqual([10, 0]);
    expect(corner(setRect(shorter, 'P', { x: 0, y: 0, length: 8, width: 8 }), 'Q')).toEqual([8, 0]);
  });

  it('takes them along also after it was slid along them', () => {
    const slid = setRects(rooms, [{ id: 'P', r: { x: 0, y: -1, length: 12, width: 8 } }]);
    expect(corner(setRect(slid, 'P', { x: 0, y: -1, length: 10, width: 8 }), 'Q')).toEqual([10, 0]);
  });

  it('leaves them where they are when it is moved or removed', () => {
    const away = { x: 0, y: -20, length: 12, width: 8 };
    expect(corner(setRects(rooms, [{ id: 'P', r: away }]), 'Q')).toEqual([12, 0]);
    const rest = removeChamber(rooms, 'P');
    expect(corner(rest, 'Q')).toEqual([12, 0]);
    expect(surface(rest, 'Q', 'wallA')).toMatchObject({ adjacency: 'outdoor', tOutside: 28 });
  });

  it('can itself be put behind one of them', () => {
    const turned = placeBehind(rooms, 'P', 'Q', 'wallC');
    expect([corner(turned, 'Q'), corner(turned, 'P')]).toEqual([
      [12, 0],
      [18, 0],
    ]);
  });
});

it('keeps what is known of the rooms that a change does not reach', () => {
  const rooms = syncLinks([room('P', [0, 0], [12, 8, 5]), room('Q', [40, 0], [6, 8, 5])]);
  const away = { x: 0, y: -20, length: 9, width: 8 };
  for (const after of [setRect(rooms, 'P', away), setRects(rooms, [{ id: 'P', r: away }])]) {
    expect(named(after, 'Q').input).toBe(named(rooms, 'Q').input);
  }
});

it('keeps the coolers that were placed by hand until the size changes', () => {
  const coolers = [{ wall: 'wallA' as const, pos: 0.5 }];
  const rooms = syncLinks([room('P', [0, 0], [12, 8, 5], { equipment: { coolers } })]);
  const moved = setRect(rooms, 'P', { x: 5, y: 0, length: 12, width: 8 });
  expect(moved[0]!.input.equipment).toEqual({ coolers });
  expect(setRect(rooms, 'P', { x: 0, y: 0, length: 11, width: 8 })[0]!.input.equipment).toEqual({});
});

it('gives back the list itself where there is nothing to do', () => {
  const rooms = syncLinks([room('P', [0, 0], [12, 8, 5])]);
  const nowhere = { x: 0, y: 0, length: 1, width: 1 };
  for (const same of [
    setRect(rooms, '?', nowhere),
    setRects(rooms, [{ id: '?', r: nowhere }]),
    moveChamberTo(rooms, '?', 0),
    placeBehind(rooms, 'P', 'P', 'wallA'),
    moveAll(rooms, 0, 0),
    addAdjacent(rooms, '?', 'wallA').chambers,
    setChamberName(rooms, '?', 'Склад'),
  ]) {
    expect(same).toBe(rooms);
  }
});
