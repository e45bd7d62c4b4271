// What holds on every plan that can be drawn.
import { describe, expect, it } from 'vitest';
import { randomFrom, randomPlan } from '../../../tools/objects/randomPlans.ts';
import type { Chamber, ChamberInput, WallId } from '../records.ts';
import { roofGeom } from '../room/roof.ts';
import { isAlongX, OPPOSITE, surfaceOf, WALLS, wallLen } from '../room/surfaces.ts';
import { DEFAULT_SITE_BUILDING } from './building.ts';
import { contactsOf, key } from './contacts.ts';
import { boundaryWalls, hostsOf } from './innerRooms.ts';
import { syncLinks } from './links.ts';
import { setChamberName } from './names.ts';
import { absoluteRects } from './places.ts';
import { placeCopy, placeNewRoom } from './roomLayout.ts';
import {
  addRoom,
  copyChamberTo,
  moveChamberTo,
  removeChamber,
  setExistingRoom,
  setRects,
} from './roomOperations.ts';
import { applySite } from './site.ts';
import { wallOwnership } from './wallOwnership.ts';

const PLANS = Number(process.env.PLANS ?? 40);

describe.each(Array.from({ length: PLANS }, (_, seed) => seed + 1))('plan %i', (seed) => {
  const random = randomFrom(seed);
  const drawn = randomPlan(random);
  const rooms = syncLinks(drawn);

  it('stays as it is when it is worked out again', () => {
    const again = syncLinks(rooms);
    expect(again).toEqual(rooms);
    expect(again.every((chamber, i) => chamber === rooms[i])).toBe(true);
  });

  it('covers no wall more than once, in the open and in an old building', () => {
    const length = 6 + 3 * random(6);
    const building = { ...DEFAULT_SITE_BUILDING, length, width: 6 + 3 * random(6), height: 4 + random(4) };
    const inBuilding = applySite(rooms, { kind: 'reconstruction', building });
    for (const { name, input } of [...rooms, ...inBuilding]) {
      for (const { id, parts = [] } of input.surfaces) {
        const sum = parts.reduce((total, { share }) => total + share, 0);
        expect(sum, `${name} ${id}`).toBeLessThan(1 + 1e-9);
      }
    }
  });

  it('has every stretch of a new wall bought once or standing already, whatever the order of the rooms', () => {
    const marked = structuredClone(drawn);
    for (const { input } of marked) {
      if (random(3) === 0) input.surfaces[random(4)]!.noPanels = true;
      const highM = input.room.height + 1;
      if (!input.existingRoom && random(3) === 0) {
        input.roof = { kind: 'gable', highM, lowWall: WALLS[random(4)]!, eaveM: 0.25, vergeM: 0.1 };
      }
    }
    for (const list of [marked, marked.toReversed()]) {
      for (const { what, builders } of newStretches(syncLinks(list))) expect(builders, what).toHaveLength(1);
    }
  });

  it('leaves all rooms but one where they stand, and the old list as it was', () => {
    const old = structuredClone(rooms);
    const rects = [...absoluteRects(rooms).values()];
    const { id } = rooms[random(rooms.length)]!;
    const spot = placeNewRoom({ x: random(40), y: random(40) }, 5, 3, rects)!.r;
    const copySpot = placeCopy(absoluteRects(rooms).get(id)!, rects)!;
    const host = { ...absoluteRects(rooms).get(id)!, x: 100, y: -50 };
    const results = {
      add: addRoom(rooms, (['chamber', 'corridor', 'machine'] as const)[random(3)]!, spot).chambers,
      copy: copyChamberTo(rooms, id, copySpot).chambers,
      move: setRects(rooms, [{ id, r: host }]),
      remove: removeChamber(rooms, id),
      reorder: moveChamberTo(rooms, id, random(rooms.length)),
      existing: setExistingRoom(rooms, id, random(2) === 0),
      rename: setChamberName(rooms, id, `Камера ${random(5)}`),
    };
    for (const [what, after] of Object.entries(results)) {
      for (const { id: other, at } of after) {
        const before = rooms.find((chamber) => chamber.id === other);
        if (before && other !== id) expect(at, `${what}: ${other}`).toEqual(before.at);
      }
      const names = after.filter(({ input, named }) => !input.existingRoom && !named).map(({ name }) => name);
      expect(new Set(names).size, `${what}: ${names.join(', ')}`).toBe(names.length);
    }
    expect(rooms).toEqual(old);
  });
});

/** Every stretch of the new rooms' walls where no old wall stands, and the rooms that put panels there. */
function newStretches(rooms: readonly Chamber[]): { what: string; builders: string[] }[] {
  const hosts = hostsOf(rooms);
  const contacts = contactsOf(rooms);
  const rects = absoluteRects(rooms);
  const byId = new Map(rooms.map((chamber) => [chamber.id, chamber]));
  const startOf = (id: string, wall: WallId) => (isAlongX(wall) ? rects.get(id)!.x : rects.get(id)!.y);
  const builds = (id: string, wall: WallId, at: number) => {
    const { input } = byId.get(id)!;
    const { skip, walls } = wallOwnership(rooms, id);
    if (input.existingRoom || surfaceOf(input, wall)!.noPanels || skip.includes(wall)) return false;
    const along = at - startOf(id, wall);
    return walls[wall]?.own.some(([from, to]) => along > from && along < to) ?? true;
  };
  return rooms.flatMap(({ id, input }) =>
    WALLS.flatMap((wall) => {
      const host = hosts.get(id);
      const isOnHost = host !== undefined && boundaryWalls(rects.get(id)!, rects.get(host)!).includes(wall);
      if (input.existingRoom || surfaceOf(input, wall)!.noPanels || isOnHost) return [];
      const touching = contacts.get(key(id, wall)) ?? [];
      const ends = [0, wallLen(wall, input.room), ...touching.flatMap(({ a0, a1 }) => [a0, a1])];
      const cuts = ends.sort((a, b) => a - b);
      return cuts.slice(1).flatMap((to, i) => {
        if (to - cuts[i]! < 0.1) return [];
        const along = (cuts[i]! + to) / 2;
        const beyond = touching.filter(({ a0, a1 }) => a0 < along && along < a1).map((contact) => contact.id);
        const isOld = beyond.some((other) => {
          const isTogether = hosts.get(other) === host;
          const theirs = byId.get((!isTogether && hosts.get(other)) || other)!.input;
          const own = byId.get((!isTogether && host) || id)!.input;
          return theirs.existingRoom && theirs.room.height >= heightOver(own, wall, along);
        });
        if (isOld) return [];
        const at = startOf(id, wall) + along;
        const builders = beyond.filter((other) => builds(other, OPPOSITE[wall], at));
        if (builds(id, wall, at)) builders.push(id);
        return [{ what: `${id} ${wall} at ${along} m`, builders }];
      });
    }),
  );
}

/** Height of a wall over a place on it, counted from its end nearer the room's origin. */
function heightOver({ room, roof }: ChamberInput, wall: WallId, along: number): number {
  const [x, y] = isAlongX(wall)
    ? [along, wall === 'wallD' ? room.width : 0]
    : [wall === 'wallC' ? room.length : 0, along];
  return roofGeom(room, roof).h(x, y);
}
