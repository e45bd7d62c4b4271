import { describe, expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { brief } from '../../../tools/testing/remarks.ts';
import { syncLinks } from '../plan/links.ts';
import type { ChamberInput, Door, StorageSettings } from '../records.ts';
import { isFault } from '../remark.ts';
import { productLoad } from '../room/defaultInput.ts';
import { WALLS } from '../room/surfaces.ts';
import { applyStorage, storageLayout } from './storage.ts';
import type { StorageAisle, StorageLayout } from './storageLayout.ts';

type Size = [length: number, width: number, height: number];

/** A room of apples (380 kg/m³) with one door 2 m wide. */
function store(size: Size, storage: StorageSettings, door: Partial<Door> = {}): ChamberInput {
  const { input } = room('Камера', [0, 0], size, { storage });
  return { ...input, door: { ...input.door, ...door } };
}

const said = (layout: StorageLayout) => layout.remarks.map(brief);
const faultsOf = (layout: StorageLayout) => layout.remarks.filter(isFault).map(brief);

describe('a room of 12 × 6 × 4 m', () => {
  const size: Size = [12, 6, 4];

  it('holds boxes densely', () => {
    const layout = storageLayout(store(size, { kind: 'bins' }))!;
    expect(layout).toMatchObject({
      along: 'x',
      dense: true,
      floorPlaces: 45,
      tiers: 3,
      places: 135,
      kgPerUnit: 290,
      capacityKg: 39150,
      aisles: [],
    });
    expect(said(layout)).toEqual(['fewTiers 3']);
    const [block] = layout.blocks;
    expect(block).toMatchObject({ cols: 9, rows: 5 });
    expect([block!.x, block!.y, block!.l, block!.w, layout.stackH, layout.floorUse].map(rounded)).toEqual([
      ...[0.4, 0.4, 11.2, 5.2, 2.28, 0.809],
    ]);
  });

  it('turns stacked pallets away from a door that would leave too few', () => {
    const layout = storageLayout(store(size, { kind: 'pallets' }))!;
    expect(layout).toMatchObject({
      along: 'y',
      floorPlaces: 36,
      tiers: 1,
      kgPerUnit: 600,
      capacityKg: 21600,
    });
    // Six rows deep behind the aisle at the door: 3.5 + 6 × 1.3 − 0.1 of 11.4 m.
    expect(layout.blocks.map(({ x, cols, rows }) => [rounded(x), cols, rows])).toEqual([[3.9, 6, 6]]);
    expect(layout.aisles.map(({ x, l }) => [rounded(x), l])).toEqual([[0.4, 3.5]]);
  });

  it('keeps racks out of the way of a side door', () => {
    const layout = storageLayout(store(size, { kind: 'racks' }, { wall: 'wallB' }))!;
    expect(layout).toMatchObject({ along: 'x', floorPlaces: 20, capacityKg: 12000 });
    // Four pallets less from 4.7 to 7.3 m, before the door.
    expect(layout.blocks.map(({ cols, rows }) => [cols, rows])).toEqual([
      [4, 1],
      [4, 1],
      [12, 1],
    ]);
    expect(said(storageLayout(store(size, { kind: 'racks', along: 'y' }))!)).toContain('narrowerAisle 1,3 2');
  });

  it('hangs carcasses on the longer sum of tracks', () => {
    const layout = storageLayout(store(size, { kind: 'hanging' }))!;
    expect(layout).toMatchObject({ along: 'y', places: 70, tiers: 1, capacityKg: 17500, stackH: 3 });
  });
});

it('has pallets on both sides of the aisle, also where no three rows of them stand there', () => {
  // 9.4 m are two rows of 6, 3.5 m of aisle before the door, and two rows more.
  const layout = storageLayout(store([10, 6, 4], { kind: 'pallets' }, { wall: 'wallB' }))!;
  expect(layout).toMatchObject({ along: 'y', floorPlaces: 24 });
  expect(faultsOf(layout)).toEqual([]);
  // Here they would stand before the door.
  const door = { wall: 'wallD', position: 0.25 } as const;
  expect(faultsOf(storageLayout(store([7.25, 8, 5], { kind: 'pallets' }, door))!)).toEqual([]);
});

it('needs no aisle along a wall where a rack may stand as well', () => {
  // Four rows of 7 pallets either way: 1 + 2 + 1 with two aisles, or 2 + 2 with three.
  const layout = storageLayout(store([15, 10, 4], { kind: 'racks' }, { wall: 'wallB' }))!;
  expect(layout.blocks.map(({ cols, rows }) => [cols, rows])).toEqual([
    [7, 1],
    [7, 2],
    [7, 1],
  ]);
});

it('has shelves at the walls of a small room, beside a wide door', () => {
  // The door takes from 1 to 3 m of the long wall: no shelf of 0.6 m stands before it.
  const layout = storageLayout(store([4, 3, 2.6], { kind: 'shelves' }, { wall: 'wallD' }))!;
  expect(layout.blocks.map(({ x, cols, rows }) => [rounded(x), cols, rows])).toEqual([
    [0.1, 2, 1],
    [3.3, 2, 1],
  ]);
});

it('lays a cross aisle at a door in an end wall', () => {
  const layout = storageLayout(store([24, 18, 9], { kind: 'racks' }))!;
  expect(layout).toMatchObject({ along: 'x', floorPlaces: 132, tiers: 4, capacityKg: 316_800 });
  expect(said(layout)[0]).toBe('narrowerAisle 1,8 2');
  expect(layout.aisles.at(-1)).toMatchObject({ x: 0.3, y: 0.3, l: 3, w: 17.4 });
});

it('leaves a way to both gates of a store', () => {
  // Four rows of 22 pallets: (24 − 0.6 − an aisle of 3 − 0.8) / 0.9 + 1 = 22.8. The second gate takes 3 from two of them.
  const input = store([24, 12, 6], { kind: 'racks' }, { width: 3 });
  input.moreDoors = [{ ...input.door, wall: 'wallC' }];
  const layout = storageLayout(input)!;
  expect(layout).toMatchObject({ floorPlaces: 82, capacityKg: 98_400 });
  expect(faultsOf(layout)).toEqual([]);
  // The second gate may as well be a corridor's.
  const corridor = room('Коридор', [24, 0], [3, 12, 6]);
  corridor.input.door.width = 3;
  const { moreDoors: _, ...alone } = input;
  const [rack] = syncLinks([{ ...room('Склад', [0, 0], [24, 12, 6]), input: alone }, corridor]);
  expect(storageLayout(rack!.input)!.capacityKg).toBe(98_400);
});

it('heaps potatoes around a freezer and leaves the way to its door', () => {
  // 10 × 6 heaps of 1 m², 0.3 m off every wall; a box in the corner takes 3 × 3 of them.
  const heaps = (change: Partial<ChamberInput>) => {
    const hall = room('Склад', [0, 0], [10.6, 6.6, 6], { storage: { kind: 'bulk' } });
    hall.input.door.position = 1.5 / 6.6; // 1.5 m below the upper corner, as the middle of the box
    const box = room('Бокс', [7.6, 3.6], [3, 3, 3], change);
    return storageLayout(syncLinks([hall, box])[0]!.input)!.floorPlaces;
  };
  expect(heaps({ noDoors: true })).toBe(51);
  // From door to door 1.6 m stay free: two rows of 8, two heaps of which the box had taken already.
  const { door } = room('', [0, 0], [3, 3, 3]).input;
  expect(heaps({ door: { ...door, width: 1 } })).toBe(51 - 14);
});

it.each([
  { kind: 'pallets', height: 2.7, tiers: 1, topGapM: 0.9 },
  { kind: 'pallets', height: 2.3, tiers: 1, topGapM: 0.5 },
  { kind: 'pallets', height: 2.25, tiers: 0, topGapM: 1 },
  { kind: 'pallets', height: 2.8, tiers: 1, topGapM: 1 },
  { kind: 'racks', height: 2.5, tiers: 1, topGapM: 0.7 },
  { kind: 'pallets', height: 2.7, typed: 1000, tiers: 0, topGapM: 1 },
] as const)(
  '$kind in $height m, $typed mm of air typed: $tiers',
  ({ kind, height, tiers, topGapM, ...of }) => {
    const storage = { kind, ...('typed' in of && { topGapMm: of.typed }) };
    const layout = storageLayout(store([12, 6, height], storage))!;
    expect(layout.tiers).toBe(tiers);
    expect(layout.topGapM).toBeCloseTo(topGapM, 9);
  },
);

it('puts nothing in the way between two gates of a narrow store', () => {
  // Between the walls' gaps of 0.3 m, a pallet of 0.8 m leaves 3.35 m; the usual aisle has 3.5 m.
  const input = store([34, 4.75, 5], { kind: 'pallets' }, { width: 3 });
  input.moreDoors = [{ ...input.door, wall: 'wallC' }];
  const layout = storageLayout(input)!;
  expect([layout.places, faultsOf(layout)]).toEqual([0, [expect.stringMatching(/^noPlace /)]]);
});

it('says that a box stands before the door', () => {
  const hall = room('Склад', [0, 0], [18, 12, 6], { storage: { kind: 'pallets' } });
  const box = room('Бокс', [1, 3], [4, 6, 3], { noDoors: true });
  expect(faultsOf(storageLayout(syncLinks([hall, box])[0]!.input)!)).toEqual(['doorWithoutWay']);
});

it('holds no less where the door is a little off the middle', () => {
  const places = (position: number) =>
    storageLayout(store([18, 6, 6], { kind: 'pallets' }, { wall: 'wallB', position }))!.places;
  expect([0.5, 0.45, 0.4].map(places)).toEqual([120, 120, 120]);
  // Racks of 9 pallets along both walls: the aisle of 3 m moves from the middle of 8 m to before the gate of 2 m.
  const gate = { wall: 'wallA', position: 0.6 } as const;
  expect(storageLayout(store([9, 8, 6], { kind: 'racks' }, gate))!.floorPlaces).toBe(18);
});

it('fills a narrow store from its far end, ten pallets deep at most', () => {
  // 17.4 m without an aisle of 3.5 m take ten rows of 1.3 m, less 0.1 m; in 5.4 m stand six pallets.
  const blocks = (length: number) =>
    storageLayout(store([length, 6, 5], { kind: 'pallets' }))!.blocks.map(({ cols, rows }) => [cols, rows]);
  expect(blocks(18)).toEqual([[6, 10]]);
  // Of two rows more, the way to the aisle takes four pallets each.
  expect(blocks(20).toSorted((a, b) => a[1]! - b[1]!)).toEqual([
    [1, 2],
    [1, 2],
    [6, 10],
  ]);
});

it('holds no less when it grows, wherever its door is', () => {
  // 7 + 7 rows of 6 pallets, two high; two aisles would leave 12 rows of 2 beside the one at the door.
  const places = (size: Size, storage: StorageSettings, door?: Partial<Door>) =>
    storageLayout(store(size, storage, door))!.places;
  expect(places([6, 22.75, 6], { kind: 'pallets' })).toBe(168);
  expect(places([6, 23, 6], { kind: 'pallets' })).toBe(168);
  for (const kind of ['pallets', 'racks', 'driveIn', 'shelves'] as const) {
    for (const along of ['x', 'y'] as const) {
      for (const length of [4, 7, 10, 24]) {
        let before = 0;
        for (let width = 4; width < 32; width += 0.5) {
          const now = places([length, width, 6], { kind, along }, { wall: 'wallB' });
          expect(now, `${kind} along ${along}, ${length} × ${width} m`).toBeGreaterThanOrEqual(before);
          before = now;
        }
      }
    }
  }
});

it('holds the same whichever way it is turned', () => {
  const places = (size: Size, kind: StorageSettings['kind'], door: Partial<Door>) =>
    storageLayout(store(size, { kind }, door))!.places;
  expect(places([10, 6, 6], 'pallets', { wall: 'wallD', position: 0.74 })).toBe(48);
  for (const kind of ['pallets', 'racks', 'driveIn', 'shelves'] as const) {
    for (let length = 4; length <= 20; length += 2) {
      for (let width = 4; width <= 14; width += 1) {
        for (const position of [0.26, 0.5]) {
          const turns = WALLS.flatMap((wall, i) =>
            [position, 1 - position].map((at) =>
              places(i % 2 ? [width, length, 6] : [length, width, 6], kind, { wall, position: at }),
            ),
          );
          expect(new Set(turns).size, `${kind}, ${length} × ${width} m, ${position}: ${turns}`).toBe(1);
        }
      }
    }
  }
});

it.each([
  // Two rows of 18 pallets with the aisle between them, less two before the door.
  { size: [6.5, 17.5, 5], at: 2.31, width: 1, floorPlaces: 34 },
  // One row opposite the door, with the gate at the very edge of its aisle.
  { size: [5.5, 19, 5], at: 4.19, width: 2.4, floorPlaces: 20 },
] as const)(
  '$size m hold the same whichever long wall has the second door',
  ({ size, at, width, floorPlaces }) => {
    const along = at / size[1];
    for (const [wall, position] of [
      ['wallA', 1 - along],
      ['wallC', along],
    ] as const) {
      const input = store([...size], { kind: 'pallets' }, { wall: 'wallD', width: 2.4 });
      input.moreDoors = [{ ...input.door, wall, position, width }];
      const layout = storageLayout(input)!;
      expect([layout.floorPlaces, faultsOf(layout)], wall).toEqual([floorPlaces, []]);
    }
  },
);

it('has a way from each aisle to the others, whatever wall its door is in', () => {
  const meet = (a: StorageAisle, b: StorageAisle) =>
    a.x < b.x + b.l && b.x < a.x + a.l && a.y < b.y + b.w && b.y < a.y + a.w;
  for (const kind of ['pallets', 'racks', 'driveIn', 'shelves'] as const) {
    for (const wall of WALLS) {
      for (let length = 6; length <= 36; length += 3) {
        for (const width of [6, 10, 12, 18, 22]) {
          const { aisles } = storageLayout(store([length, width, 6], { kind }, { wall }))!;
          const apart = aisles.filter((one) => !aisles.some((other) => other !== one && meet(one, other)));
          expect(aisles.length > 1 ? apart : [], `${kind}, ${length} × ${width} m, ${wall}`).toEqual([]);
        }
      }
    }
  }
});

it('has as many aisles as make it hold most', () => {
  // Pallets of 0.8 × 1.2 m with 0.1 m between them, 0.3 m from the walls, and aisles of 3.5 m.
  const deep = (rows: number) => 1.3 * rows - 0.1;
  const most = (width: number) => {
    let rows = 0;
    for (let aisles = 1; aisles < 10; aisles++) {
      for (let first = 3; first <= 7; first++) {
        for (let last = 3; last <= 7; last++) {
          const needed = deep(first) + deep(last) + (aisles - 1) * deep(6) + aisles * 3.5;
          if (needed <= width - 0.6 + 1e-9) rows = Math.max(rows, first + last + (aisles - 1) * 6);
        }
      }
    }
    return rows * 10; // in 9.5 m
  };
  for (let width = 12; width < 60; width += 0.25) {
    const input = { ...store([9.5, width, 3], { kind: 'pallets', along: 'x' }), noDoors: true as const };
    expect(storageLayout(input)!.floorPlaces, `${width} m`).toBe(most(width));
  }
});

it.each([
  [[4, 4, 4], 'pallets', 'noPlace 2,2 5,3'],
  [[1, 6, 4], 'bins', 'noPlace 1,4'],
  [[0.5, 0.5, 4], 'shelves', 'noPlace'],
] as const)('%j m, %s: says what would make a place fit', (size, kind, advice) => {
  const layout = storageLayout(store([...size], { kind }))!;
  expect([layout.capacityKg, said(layout)[0]]).toEqual([0, advice]);
});

const SMALL_DOOR = { width: 1, position: 0.2 };

it.each([
  { kind: 'pallets', size: [16, 9, 7], door: { wall: 'wallC' }, rows: [9], places: 81 * 2 },
  { kind: 'bins', size: [9, 7, 5.56], door: {}, rows: [8], places: 40 * 6 }, // six tiers to the millimetre
  { kind: 'shelves', size: [4, 3, 3], door: { wall: 'wallB', ...SMALL_DOOR }, rows: [1, 1], places: 4 * 6 },
  { kind: 'pallets', size: [2, 2, 2], door: SMALL_DOOR, rows: [], places: 0 },
  // The door and what stays free beside it take two shelves to the millimetre.
  {
    kind: 'shelves',
    size: [7, 2.4, 3],
    door: { wall: 'wallB', width: 1.4 },
    rows: [1, 1, 1],
    places: 10 * 6,
  },
] as const)('$kind in $size m: $places places', ({ size, kind, door, rows, places }) => {
  const layout = storageLayout(store([...size], { kind }, door))!;
  expect(layout.blocks.map((block) => block.rows)).toEqual(rows);
  expect(layout.places).toBe(places);
});

it('piles potatoes no higher than the room allows', () => {
  const input = store([6, 4, 3], { kind: 'bulk', pileMm: 5000 });
  input.products = [productLoad('usda:potato', { name: 'Картофель' })];
  expect(storageLayout(input)).toMatchObject({ places: 15, kgPerUnit: 975, capacityKg: 14625, stackH: 1.5 });
});

it('reads a place without size from a file as the smallest one', () => {
  const layout = storageLayout(store([2, 2, 4], { kind: 'bins', a: 0, b: -5, gapMm: -100, h: 0 }))!;
  expect(layout.floorPlaces).toBe(16 * 16);
});

describe('the stored product', () => {
  const stored = (storage: Partial<StorageSettings>) => {
    const input = store([12, 6, 4], { kind: 'bins', ...storage });
    applyStorage(input);
    return { mass: input.products[0]!.storedMass, packaging: input.packaging };
  };

  it('follows the layout, its tare the daily inflow', () => {
    const wood = { material: 'Дерево', cp: 2.72, mass: 828, tIn: 4, tOut: 1.5 };
    expect(stored({})).toEqual({ mass: 39150, packaging: [wood] });
    expect(stored({ fillPct: 80 })).toEqual({ mass: 31320, packaging: [wood] });
  });

  it('stays what the engineer typed', () => {
    expect(stored({ massManual: true, tareManual: true })).toEqual({ mass: 20000, packaging: [] });
  });
});

function rounded(value: number): number {
  return Math.round(value * 1000) / 1000;
}
