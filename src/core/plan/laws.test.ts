// What holds on every plan that can be drawn.
import { describe, expect, it } from 'vitest';
import { randomFrom, randomPlan } from '../../../tools/randomPlans.ts';
import type { WallId } from '../records.ts';
import { isAlongX, OPPOSITE, WALLS } from '../room/surfaces.ts';
import { DEFAULT_SITE_BUILDING } from './building.ts';
import { contactsOf, key } from './contacts.ts';
import { hostsOf } from './innerRooms.ts';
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

  it('has one builder for every stretch between two rooms that are built', () => {
    const hosts = hostsOf(rooms);
    const contacts = contactsOf(rooms);
    const rects = absoluteRects(rooms);
    const byId = new Map(rooms.map((chamber) => [chamber.id, chamber]));
    const builds = (id: string, wall: WallId, at: number) => {
      const { skip, walls } = wallOwnership(rooms, id);
      const rect = rects.get(id)!;
      const along = at - (isAlongX(wall) ? rect.x : rect.y);
      const length = isAlongX(wall) ? rect.length : rect.width;
      if (skip.includes(wall) || along < 0 || along > length) return false;
      return walls[wall]?.own.some(([from, to]) => along >= from && along <= to) ?? true;
    };
    for (const { id, input } of rooms) {
      for (const wall of WALLS) {
        for (const contact of contacts.get(key(id, wall)) ?? []) {
          if (input.existingRoom || byId.get(contact.id)!.input.existingRoom) continue;
          const [ownHost, theirHost] = [hosts.get(id), hosts.get(contact.id)];
          const [a, b] = ownHost === theirHost ? [id, contact.id] : [ownHost ?? id, theirHost ?? contact.id];
          if (byId.get(a)!.input.existingRoom || byId.get(b)!.input.existingRoom) continue;
          const rect = rects.get(id)!;
          const at = (isAlongX(wall) ? rect.x : rect.y) + (contact.a0 + contact.a1) / 2;
          const builders = [builds(a, wall, at), builds(b, OPPOSITE[wall], at)].filter(Boolean);
          expect(builders, `${id} ${wall} ${contact.id}`).toHaveLength(1);
        }
      }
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
