/*
 * Checks what `syncLinks` derives from where rooms stand: the neighbour a wall is linked to, the
 * split of its area, the doors seen from the other side, the layers behind it, and which records
 * survive a second run. The tests draw rooms, pass them through `syncLinks` and read walls back by
 * room name. Some feed one result into another call, since the link already stored on a wall
 * affects the outcome.
 */
import { describe, expect, it } from 'vitest';
import { named, room, surface } from '../../../tools/objects/testRooms.ts';
import type { Chamber, Surface } from '../records.ts';
import { isSynced, syncLinks } from './links.ts';

/** What the plan wrote into a wall: [neighbour, from, to, share of the area]. */
function partsOf({ parts }: Surface) {
  // Rounding to six decimals keeps floating-point noise in the shares out of the exact comparison.
  return parts?.map(({ chamberId, a0, a1, share }) => [chamberId, a0, a1, Number(share.toFixed(6))]);
}

describe('neighbours along one wall', () => {
  // Q covers wall C of P from 0 to 3 m and R from 3 to 8 m, but R is only 3.5 m high against the 5
  // m of P.
  const drawn = [
    room('P', [0, 0], [10, 8, 5]),
    room('Q', [10, 0], [4, 3, 5], { tRoom: -18 }),
    room('R', [10, 3], [4, 5, 3.5], { tRoom: 5 }),
  ];

  it('links the wall to the longest one and splits it among all', () => {
    const wall = surface(syncLinks(drawn), 'P', 'wallC');
    expect(wall).toMatchObject({
      adjacency: 'adjacentRoom',
      adjacentChamberId: 'R',
      adjacentName: 'R',
      tOutside: 5,
      linkOffset: 3,
      linkShare: 0.625,
    });
    // These are shares of area, while `linkShare` is one of length: R takes 5 of 8 m, and 0.625 ×
    // 3.5 / 5 = 0.4375.
    expect(partsOf(wall)).toEqual([
      ['Q', 0, 3, 0.375],
      ['R', 3, 8, 0.4375],
    ]);
  });

  it('shows a neighbour the doors that open into it', () => {
    const [p, q, r] = drawn as [Chamber, Chamber, Chamber];
    const door = { ...q.input.door, position: 0.25 };
    const rooms = syncLinks([p, { ...q, input: { ...q.input, door } }, r]);
    // A quarter of 3 m from the far end of wall A, so 2.25 of the 8 m of wall C.
    expect(named(rooms, 'P').input.sharedDoors).toMatchObject([
      { wall: 'wallC', position: 0.281, tBeyond: -18, fromId: 'Q', fromIndex: 0 },
      { wall: 'wallC', position: 0.688, tBeyond: 5, fromId: 'R', fromIndex: 0 },
    ]);
    expect(named(rooms, 'Q').input.sharedDoors).toBeUndefined();
  });

  it('forgets a neighbour that moved away, and keeps what was known of one that was deleted', () => {
    // The first run stores the link to R on P's wall. Without this former id, `linkByPlan` could
    // not tell a neighbour that moved from one that was deleted.
    const [p, q, r] = syncLinks(drawn) as [Chamber, Chamber, Chamber];
    const away = syncLinks([p, { ...q, place: { x: 30, y: 0 } }, { ...r, place: { x: 30, y: 10 } }]);
    expect(surface(away, 'P', 'wallC')).toMatchObject({ adjacency: 'outdoor', tOutside: 28 });
    expect(surface(away, 'P', 'wallC')).not.toHaveProperty('adjacentName');
    const alone = syncLinks([p]);
    expect(surface(alone, 'P', 'wallC')).toMatchObject({
      adjacency: 'adjacentRoom',
      tOutside: 5,
      adjacentName: 'R',
    });
    expect(surface(alone, 'P', 'wallC')).not.toHaveProperty('adjacentChamberId');
  });
});

// Wall C of A is 4 m long. An offset of 0 and a full share are not stored, hence undefined for
// flush rooms. At 3.95 m, 0.05 m is in common, and 0.05 / 4 = 0.0125.
it.each([
  { what: 'flush', at: [6, 0], width: 4, link: { linkOffset: undefined, linkShare: undefined } },
  { what: 'half the wall', at: [6, 1], width: 2, link: { linkOffset: 1, linkShare: 0.5 } },
  { what: '1 cm apart', at: [6.01, 0], width: 4, link: { linkOffset: undefined, linkShare: undefined } },
  { what: '2 cm apart', at: [6.02, 0], width: 4, link: undefined },
  { what: '5 cm in common', at: [6, 3.95], width: 4, link: { linkOffset: 3.95, linkShare: 0.0125 } },
  { what: '4 cm in common', at: [6, 3.96], width: 4, link: undefined },
] as const)('links rooms that touch: $what', ({ at, width, link }) => {
  const rooms = syncLinks([room('A', [0, 0], [6, 4, 4]), room('B', [...at], [5, width, 4])]);
  const wall = surface(rooms, 'A', 'wallC');
  expect(wall.adjacentChamberId).toBe(link && 'B');
  expect(wall.linkOffset).toBe(link?.linkOffset);
  if (link?.linkShare) expect(wall.linkShare).toBeCloseTo(link.linkShare, 9);
  else expect(wall).not.toHaveProperty('linkShare');
  // B sees the same shift with the opposite sign, 1 becoming -1; `&&` passes undefined through.
  expect(surface(rooms, 'B', 'wallA').linkOffset).toBe(link?.linkOffset && -link.linkOffset);
});

it('puts an existing wall behind the own panels, or in their place when it is as high', () => {
  const brick = { material: 'Кирпич', lambda: 0.7, thicknessMm: 380 };
  const old = room('Цех', [6, 0], [5, 4, 4], { existingRoom: true });
  for (const wall of old.input.surfaces) wall.layers = [brick];
  const layersBehind = (height: number) => {
    const rooms = syncLinks([room('Камера', [0, 0], [6, 4, height]), old]);
    return surface(rooms, 'Камера', 'wallC').existingLayers?.map(({ material }) => material);
  };
  // 4 m against 4.02 m lies within the tolerance of `isLower`, so the brick replaces the panels;
  // against 5 m it is lower and they stay in front.
  expect(layersBehind(4.02)).toEqual(['Кирпич']);
  expect(layersBehind(5)).toEqual(['Сэндвич-панель PIR', 'Кирпич']);
});

it('leaves a wall of the existing building to what lies beyond it, but shares its doors', () => {
  const left = room('Камера', [0, 0], [6, 4, 4]);
  Object.assign(surface([left], 'Камера', 'wallC'), { noPanels: true, adjacency: 'corridor', tOutside: 12 });
  left.input.door = { ...left.input.door, wall: 'wallC' };
  // The 3 m neighbour is lower than the 4 m room, which would give a panelled wall `parts`.
  // `noPanels` skips that, while `shareDoors` goes by the contacts alone.
  const rooms = syncLinks([left, room('Склад', [6, 0], [5, 4, 3])]);
  const wall = surface(rooms, 'Камера', 'wallC');
  expect(wall).toMatchObject({ adjacency: 'corridor', tOutside: 12 });
  expect(wall).not.toHaveProperty('parts');
  expect(named(rooms, 'Склад').input.sharedDoors).toHaveLength(1);
});

it('gives a room to everybody who asks for it only as long as it stays what it was', () => {
  const drawn = [room('A', [0, 0], [6, 4, 4]), room('B', [6, 0], [5, 4, 4]), room('C', [30, 0], [5, 4, 4])];
  const before = structuredClone(drawn);
  const first = syncLinks(drawn);
  expect(drawn).toEqual(before);
  const second = syncLinks(first);
  expect(second).toEqual(first);
  expect(second).not.toBe(first);
  // Membership goes by identity, so a spread copy with the same rooms counts as not synced.
  expect([isSynced(second), isSynced([...second])]).toEqual([true, false]);

  const [a, b, c] = first as [Chamber, Chamber, Chamber];
  const warmer = syncLinks([{ ...a, input: { ...a.input, room: { ...a.input.room, tRoom: 8 } } }, b, c]);
  expect(surface(warmer, 'B', 'wallA').tOutside).toBe(8);
  // C touches neither room, so its very record must come back, not an equal one.
  expect(warmer[2]).toBe(c);
});
