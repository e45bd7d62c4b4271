/*
 * Checks the geometry of a single room in its own metres: outward faces, panel joints, doors
 * fitted to their walls, and the rooms seen around it. Most cases start from one room of 12 × 6 ×
 * 4 m and change only its roof or doors, so expected coordinates can be worked out by hand. Wall B
 * runs along x from 0 to 12, while wall A runs against y, from 6 down to 0, which is why its
 * expectations are mirrored.
 */
import { describe, expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { panelLayout } from '../construction/panels/panelLayout.ts';
import { syncLinks } from '../plan/links.ts';
import type { ChamberInput, SurfaceId } from '../records.ts';
import { roofGeom } from '../room/roof.ts';
import { chamberFaces, panelJointLines, roomsAround, wallDoors } from './roomModel.ts';

const gable = { kind: 'gable', highM: 5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;

function inputOf(changes: Partial<ChamberInput> = {}): ChamberInput {
  return room('Камера', [0, 0], [12, 6, 4], changes).input;
}

describe('faces', () => {
  it('look away from the room', () => {
    const { room: size, roof } = inputOf({ roof: gable });
    const faces = chamberFaces(roofGeom(size, roof));
    expect(faces.map(({ key }) => key)).toEqual([
      ...['wallA', 'wallB', 'wallC', 'wallD'],
      ...['ceiling0', 'ceiling1', 'floor'],
    ]);
    for (const { normal, c } of faces) {
      // From the middle of the room towards the face.
      const out = [0, 1, 2].map((i) => c.reduce((sum, p) => sum + p[i]!, 0) / c.length - [6, 3, 2][i]!);
      // A positive dot product with the direction from the room's middle (6, 3, 2) to the face's
      // centre shows that the normal points outwards, whatever the order of the corners.
      expect(normal.reduce((sum, n, i) => sum + n * out[i]!, 0)).toBeGreaterThan(0);
    }
    // The slopes rise by 1 m over 3 m.
    expect(faces[4]!.normal).toEqual([0, -1, 3].map((n) => expect.closeTo(n / Math.sqrt(10), 9)));
  });
});

describe('joints of panels', () => {
  const jointsOf = (id: SurfaceId, key: string = id, changes: Partial<ChamberInput> = {}) => {
    const input = inputOf(changes);
    // The thickness of the last layer decides how far a wall reaches past the corner, so it is
    // fixed here to keep the numbers below stable.
    for (const { layers } of input.surfaces) layers.at(-1)!.thicknessMm = 100;
    return panelJointLines(panelLayout(input), roofGeom(input.room, input.roof), id, key);
  };

  it('begin outside the corner where the wall runs over its neighbours', () => {
    const along = jointsOf('wallB').map(([[x]]) => x);
    // The first panel starts 0.1 m before the corner: −0.1 + 1.15 = 1.05, and nine more panels
    // lead to 11.4. The next joint, at 12.55, would lie beyond the wall.
    expect([along.length, along[0], along.at(-1)]).toEqual([10, 1.05, expect.closeTo(11.4, 9)]);
    // Subtracting from 6 turns y back into the distance along wall A, which starts at y = 6.
    const across = jointsOf('wallA').map(([[, y]]) => 6 - y);
    expect([across.length, across[0], across.at(-1)]).toEqual([
      5,
      expect.closeTo(1.15, 9),
      expect.closeTo(5.75, 9),
    ]);
  });

  it('follow the slopes of a gable roof', () => {
    const lines = jointsOf('ceiling', 'ceiling1', { roof: gable });
    expect(lines.length).toBeGreaterThan(10);
    for (const [a, b] of lines) {
      // The second slope covers y from 3 to 6, so each joint falls from the ridge at 5 m to the
      // eaves at 4 m at a constant x.
      expect(a.slice(1)).toEqual([3, 5]);
      expect(b.slice(1)).toEqual([6, 4]);
      expect(a[0]).toBe(b[0]);
    }
  });
});

describe('doors', () => {
  const door = { ...inputOf().door, width: 2, height: 3 };

  it('stand on the run of their wall and end under the roof', () => {
    const [onB] = wallDoors(inputOf({ door: { ...door, wall: 'wallB', position: 0.25 } }));
    // The position is that of the door's middle: 0.25 × 12 = 3 m, and half of the 2 m width on
    // either side gives 2 … 4.
    expect(onB!.c).toEqual([
      [2, 0, 0],
      [4, 0, 0],
      [4, 0, 3],
      [2, 0, 3],
    ]);
    const high = { ...door, wall: 'wallA', position: 0.25, height: 4.9 } as const;
    // Wall A runs down from y = 6: the door takes 5.5 … 3.5 m, where the roof is 4.17 m high at its lower end.
    const [underRoof] = wallDoors(inputOf({ door: high, roof: gable }));
    expect(underRoof!.c.map(([, y]) => y)).toEqual([5.5, 3.5, 3.5, 5.5]);
    // The top of a door is level, so the lowest point of the roof over its width limits all of it.
    expect(underRoof!.c[2]![2]).toBeCloseTo(4 + 0.5 / 3, 9);
  });

  it('take no more than their wall, and gates have sections', () => {
    const gate = { ...door, kind: 'СВ', wall: 'wallA', width: 9 } as const;
    // A gate of 9 m is cut to the 6 m of its wall, which leaves no room to slide: the dragged
    // position 0.9 still gives a start at 0.
    const [wide] = wallDoors(inputOf({ door: gate }), { index: 0, position: 0.9 });
    expect(wide!.c.map(([, y]) => y)).toEqual([6, 0, 0, 6]);
    expect(wide!.sections).toHaveLength(4); // 3 m in five sections
  });

  it('of neighbours are counted backwards', () => {
    const shared = { ...door, wall: 'wallC', fromId: 'x', fromName: 'Тамбур', fromIndex: 0 } as const;
    const input = inputOf({ sharedDoors: [{ ...shared, tBeyond: 5, rhBeyond: 80 }] });
    // Negative indexes keep neighbours' doors apart from the room's own, so a dragged index can
    // match only one door.
    expect(wallDoors(input).map(({ index, wall }) => [index, wall])).toEqual([
      [0, 'wallA'],
      [-1, 'wallC'],
    ]);
  });
});

it('sees the rooms that touch it, its hall and those inside it, from its own corner', () => {
  const chambers = syncLinks([
    room('Зал', [0, 0], [40, 20, 8], { existingRoom: true }),
    room('Камера', [10, 5], [12, 6, 4]),
    room('Сосед', [22, 5], [6, 6, 4]),
    room('Дальняя', [30, 12], [5, 5, 4]),
  ]);
  const seen = (id: string) => roomsAround(chambers, id).map(({ name, x, y }) => [name, x, y]);
  // The hall comes first because the order is by area, 800 m² before 36 m². The neighbour starts
  // at x = 22, exactly where the room ends, and so counts as touching; the far room does not.
  expect(seen('Камера')).toEqual([
    ['Зал', -10, -5],
    ['Сосед', 12, 0],
  ]);
  expect(seen('Зал').map(([name]) => name)).toEqual(['Камера', 'Сосед', 'Дальняя']);
});
