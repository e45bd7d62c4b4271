import { describe, expect, it } from 'vitest';
import { choiceBy, randomFrom } from '../../../tools/objects/randomPlans.ts';
import { room } from '../../../tools/objects/testRooms.ts';
import { syncLinks } from '../plan/links.ts';
import type { ChamberInput, Door } from '../records.ts';
import { isFault } from '../remark.ts';
import { WALLS } from '../room/surfaces.ts';
import { doorsInto } from './floor.ts';
import { storageLayout } from './storage.ts';
import { blockPlaces, type StorageAisle, type StorageLayout } from './storageLayout.ts';

/** A store with up to three doors of its own or of a corridor, often with a freezer inside, its rows chosen or not. */
function randomStore(seed: number): { input: ChamberInput; hasBox: boolean } {
  const random = randomFrom(seed + 1);
  const oneOf = choiceBy(random);
  const [length, width] = [6 + random(32) / 2, 6 + random(32) / 2];
  const kind = oneOf(['pallets', 'racks', 'driveIn', 'shelves', 'bins', 'bulk', 'hanging'] as const);
  const store = room('Склад', [0, 0], [length, width, 6], {
    storage: { kind, ...(random(4) === 0 && { along: oneOf(['x', 'y'] as const) }) },
  });
  const doorIn = (wall = oneOf(WALLS)): Door => {
    const half = 0.5 + random(4) / 4;
    const size = wall === 'wallA' || wall === 'wallC' ? width : length;
    const position = (half + (random(101) / 100) * (size - 2 * half)) / size;
    return { ...store.input.door, wall, position, width: 2 * half };
  };
  store.input.door = doorIn();
  if (random(2)) store.input.moreDoors = [doorIn()];
  const rooms = [store];
  if (random(2)) {
    const corridor = room('Коридор', [length, 0], [3, width, 4]);
    corridor.input.door = doorIn('wallA');
    rooms.push(corridor);
  }
  const hasBox = random(2) === 0;
  if (hasBox) {
    const [l, w] = [2 + random(length - 4), 2 + random(width - 4)];
    const box = room('Бокс', [oneOf([0, length - l]), oneOf([0, width - w])], [l, w, 3], { tRoom: -18 });
    box.input.door = { ...box.input.door, wall: oneOf(WALLS), width: 1 };
    rooms.push(box);
  }
  return { input: syncLinks(rooms)[0]!.input, hasBox };
}

describe.each(Array.from({ length: 8 }, (_, i) => i * 60))('stores from number %i', (first) => {
  it('keep goods out of inner rooms, clear of doors and within reach, or say what is wrong', () => {
    for (let seed = first; seed < first + 60; seed++) {
      const { input, hasBox } = randomStore(seed);
      const layout = storageLayout(input)!;
      const goods = layout.blocks.flatMap((block) => blockPlaces(block, layout));
      const boxes = (input.innerRooms ?? []).map((box) => ({ ...box, l: box.length, w: box.width }));
      const faults = layout.remarks.filter(isFault);
      const what = `${seed}: ${layout.kind}, ${input.room.length} × ${input.room.width} m`;
      expect(goods, what).toHaveLength(layout.floorPlaces);
      expect(
        goods.filter((place) => boxes.some((box) => meet(place, box))),
        what,
      ).toEqual([]);
      if (!hasBox && goods.length > 0) expect(faults, what).toEqual([]);
      if (faults.length > 0 || goods.length === 0) continue;
      expect(unreached(input, layout, goods, boxes), what).toEqual([]);
    }
  });
});

const STEP = 0.1;
/** Half the width of the smallest truck, m. */
const HALF = 0.3;

/**
 * Doors with goods right before them and places without a way to the first door, found on squared paper. Where no
 * aisles are, only the doors of inner rooms need a way, to any other door.
 */
function unreached(
  input: ChamberInput,
  layout: StorageLayout,
  goods: readonly StorageAisle[],
  boxes: readonly StorageAisle[],
): unknown[] {
  const { length, width } = input.room;
  const [nx, ny] = [Math.round(length / STEP), Math.round(width / STEP)];
  const free = new Uint8Array(nx * ny).fill(1);
  for (const { x, y, l, w } of [...goods, ...boxes]) {
    for (let i = Math.max(0, Math.round((x - HALF) / STEP)); i < Math.min(nx, (x + l + HALF) / STEP); i++) {
      for (let j = Math.max(0, Math.round((y - HALF) / STEP)); j < Math.min(ny, (y + w + HALF) / STEP); j++) {
        free[i * ny + j] = 0;
      }
    }
  }
  const cell = (x: number, y: number) => Math.floor(x / STEP) * ny + Math.floor(y / STEP);
  const inside = (x: number, y: number) => x > 0 && y > 0 && x < length && y < width;
  const doors = doorsInto(input).map(({ wall = 'wallA', position = 0.5 }) => {
    const [across, along] = [(1 - position) * width, position * length];
    if (wall === 'wallA') return { x: HALF, y: across };
    if (wall === 'wallB') return { x: along, y: HALF };
    return wall === 'wallC'
      ? { x: length - HALF, y: width - across }
      : { x: length - along, y: width - HALF };
  });
  const inner = (input.innerRooms ?? []).flatMap((box) =>
    box.doors.map(({ wall, along }) => {
      const out = HALF + STEP / 2;
      if (wall === 'wallA') return { x: box.x - out, y: box.y + along };
      if (wall === 'wallB') return { x: box.x + along, y: box.y - out };
      return wall === 'wallC'
        ? { x: box.x + box.length + out, y: box.y + along }
        : { x: box.x + along, y: box.y + box.width + out };
    }),
  );
  const next = (layout.dense ? doors : doors.slice(0, 1)).map(({ x, y }) => cell(x, y));
  while (next.length > 0) {
    const at = next.pop()!;
    if (free[at] !== 1) continue;
    free[at] = 2;
    const j = at % ny;
    next.push(at - ny, at + ny, ...(j > 0 ? [at - 1] : []), ...(j < ny - 1 ? [at + 1] : []));
  }
  const isReached = (x: number, y: number) => inside(x, y) && free[cell(x, y)] === 2;
  const closed = inner.filter(({ x, y }) => !isReached(x, y));
  if (layout.dense) return closed;
  const isX = layout.along === 'x';
  // A stack is taken down from its aisle: one of its two ends has to lie there. Of racks back to back each has its own.
  const isRack = layout.kind === 'racks' || layout.kind === 'shelves';
  const stacks = layout.blocks.flatMap((block) =>
    blockPlaces({ ...block, rows: 1 }, layout).flatMap((place) => {
      const [u, from] = isX ? [place.x + place.l / 2, block.y] : [place.y + place.w / 2, block.x];
      const ends = [from - 0.5, from + (isX ? block.w : block.l) + 0.5];
      return isRack && block.rows > 1 ? ends.map((end) => ({ u, ends: [end] })) : [{ u, ends }];
    }),
  );
  return [
    ...closed,
    ...doors.filter(({ x, y }) => !isReached(x, y)),
    ...stacks.filter(({ u, ends }) => !ends.some((v) => (isX ? isReached(u, v) : isReached(v, u)))),
  ];
}

function meet(a: StorageAisle, b: StorageAisle): boolean {
  return (
    Math.min(a.x + a.l, b.x + b.l) - Math.max(a.x, b.x) > 1e-6 &&
    Math.min(a.y + a.w, b.y + b.w) - Math.max(a.y, b.y) > 1e-6
  );
}
