// Plans for tests of what holds on every plan; a seed always gives the same one.
import { isFreeRect, type PlanRect, rightOf, topOf } from '../../src/core/plan/rects.ts';
import type { Chamber, PlanPoint, SurfaceId, WallId } from '../../src/core/records.ts';
import { isWall, WALLS } from '../../src/core/room/surfaces.ts';
import { room } from './testRooms.ts';

/** Rooms flush against each other or apart, a few of them old, some with boxes inside. */
export function randomPlan(random: Random): Chamber[] {
  // Draws a multiple of 0.5 from 0 to n − 0.5. `half(9)` gives 0 to 8.5, so the sides below run
  // from 3 to 11.5 m.
  const half = (n: number) => random(2 * n) / 2;
  const rects: PlanRect[] = [{ x: 0, y: 0, length: 12, width: 10 }];
  // A rectangle that overlaps an earlier one is dropped but still uses up a try, so a plan may end
  // with fewer than nine rooms.
  for (let tries = 0; tries < 40 && rects.length < 9; tries++) {
    const base = rects[random(rects.length)]!;
    const size = { length: 3 + half(9), width: 3 + half(9) };
    const [x, y] = [base.x - 3 + half(12), base.y - 3 + half(12)];
    // One candidate for each side of `base`. The coordinate across that side is exact, while the
    // other slides from 3 m before the corner to 8.5 m past it, so a room can share a whole wall,
    // part of one or none.
    const beside = [
      { x: rightOf(base), y },
      { x: base.x - size.length, y },
      { x, y: topOf(base) },
      { x, y: base.y - size.width },
    ];
    const rect = { ...size, ...beside[random(4)]! };
    if (isFreeRect(rect, rects)) rects.push(rect);
  }
  const outer = rects.map((rect) => ({ rect, height: 4 + half(4) }));
  const boxes = outer.flatMap(({ rect, height }) => {
    // With 6 m each way a pair of boxes fits: two of 3 m take the whole length, and 1 m plus a
    // width of 3.5 m stays within the width.
    if (rect.length < 6 || rect.width < 6 || random(2) === 0) return [];
    const [length, width] = [2 + random(3) / 2, 2 + half(2)];
    const corner = { x: random(2) ? rect.x : rightOf(rect) - length, y: random(2) ? rect.y : rect.y + 1 };
    // The second box stands flush with the first on its inner side, away from the wall that the
    // first one touches.
    const next = { x: corner.x === rect.x ? corner.x + length : corner.x - length, y: corner.y };
    return (random(2) ? [corner, next] : [corner]).map((at) => ({
      rect: { ...at, length, width },
      height: Math.min(height - 0.5, 2.5 + half(3)),
    }));
  });
  const rooms = [...outer, ...boxes].map(({ rect: { x, y, length, width }, height }, i) => {
    const chamber = room(`Камера ${i + 1}`, [x, y], [length, width, height], {
      tRoom: random(30) - 20,
      ...(random(4) === 0 && { existingRoom: true as const }),
      ...(random(3) === 0 && { sameInsulation: true as const }),
    });
    chamber.id = `r${i}`;
    // The last layer becomes 80, 100, 120 or 140 mm.
    for (const { layers } of chamber.input.surfaces) layers.at(-1)!.thicknessMm = 80 + 20 * random(4);
    chamber.input.door = { ...chamber.input.door, wall: WALLS[random(4)]!, position: random(11) / 10 };
    // The draws order the rooms, so the position in the array says nothing about the id, and boxes
    // may come before the rooms around them.
    return { chamber, order: random(1000) };
  });
  return rooms.sort((a, b) => a.order - b.order).map(({ chamber }) => chamber);
}

/**
 * The same object drawn another way, for plans as they come from `randomPlan`: turned by a quarter against the clock,
 * or mirrored from left to right.
 */
export function redrawn(chambers: readonly Chamber[], how: 'turned' | 'mirrored'): Chamber[] {
  const isTurned = how === 'turned';
  // Walls, surfaces, door and azimuth must all go through the same change, or the door would end
  // up on a different side of the object.
  const wallOf = (wall: WallId) => (isTurned ? TURNED : MIRRORED)[wall];
  const surfaceOf = (id: SurfaceId) => (isWall(id) ? wallOf(id) : id);
  return chambers.map((chamber) => {
    const { room: size, surfaces, door, sun } = chamber.input;
    const { length, width } = size;
    const { x, y } = chamber.place as PlanPoint;
    const { wall = 'wallA', position = 0.5 } = door;
    // The new wall A is the old wall D when turned and the old wall C when mirrored. An azimuth of
    // 350 turns into 440, brought back to 80 below; 270 mirrors into −90, which becomes 270.
    const azimuth = isTurned ? sun.wallAAzimuth + 90 : 180 - sun.wallAAzimuth;
    // `place` is the corner with the smallest coordinates, so the far side of the old room
    // supplies it. A room of 4 × 5 at (2; 3) turns into 5 × 4 at (−8; 2) and mirrors to (−6; 3).
    return {
      ...chamber,
      place: isTurned ? { x: -y - width, y: x } : { x: -x - length, y },
      input: {
        ...chamber.input,
        room: isTurned ? { ...size, length: width, width: length } : size,
        surfaces: surfaces.map((surface) => ({ ...surface, id: surfaceOf(surface.id) })),
        door: { ...door, wall: wallOf(wall), position: isTurned ? position : 1 - position },
        sun: { ...sun, wallAAzimuth: (azimuth + 360) % 360 },
      },
    };
  });
}

/**
 * Each wall takes the next letter, so four turns bring back the first names.
 */
const TURNED = { wallA: 'wallB', wallB: 'wallC', wallC: 'wallD', wallD: 'wallA' } as const;
const MIRRORED = { wallA: 'wallC', wallB: 'wallB', wallC: 'wallA', wallD: 'wallD' } as const;

/** Whole numbers below n. */
export type Random = (n: number) => number;

/** Random numbers, the same ones for every seed. */
export function randomFrom(seed: number): Random {
  // The state must not start at zero: seed 0 would give nothing but zeros. The products below stay
  // under 2^53, so they are exact.
  let state = seed * 7919;
  return (n) => {
    // Seed 1 starts at 7919 and moves to 382,258,049, so `random(10)` returns 9 first.
    state = (state * 48_271) % 2_147_483_647;
    return state % n;
  };
}

/** Picks one of some values. */
export function choiceBy(random: Random): <T>(values: readonly T[]) => T {
  // The list must have at least one value; the `!` hides the undefined that an empty one gives.
  return (values) => values[random(values.length)]!;
}
