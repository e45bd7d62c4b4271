// Which stretches of which walls touch a neighbour. Rooms must have their positions: normalise first.
import type { AnyChamber, WallId } from '../records.ts';
import { isAlongX, WALLS } from '../room/surfaces.ts';
import { type ChamberRect, isNear, placeChambers } from './places.ts';
import { areaOf, rightOf, roundMm, TINY, topOf } from './rects.ts';

/** A stretch of wall that touches a neighbour, in metres from the wall's end nearer the room's origin. */
export interface WallContact {
  /** The neighbour. */
  id: string;
  a0: number;
  a1: number;
  /** Distance from the room's origin to the neighbour's, along the wall. */
  offset: number;
}

/** The contacts of every wall that touches anything, in ascending `a0`, by `key`. */
export type Contacts = ReadonlyMap<string, readonly WallContact[]>;

/** Shortest stretch that is a shared wall, m: a corner or a sliver that touches is none. */
export const SHORTEST_STRETCH = 0.05;

export function key(id: string, wall: WallId): string {
  return `${id}|${wall}`;
}

export function contactsOf(chambers: readonly AnyChamber[]): Contacts {
  const contacts = new Map<string, WallContact[]>();
  const rects = chambers[0] ? placeChambers(chambers, chambers[0].id) : [];
  const add = (p: ChamberRect, q: ChamberRect, wall: WallId) => {
    const [start, neighbourStart] = isAlongX(wall) ? [p.x, q.x] : [p.y, q.y];
    const from = Math.max(start, neighbourStart);
    const to = isAlongX(wall) ? Math.min(rightOf(p), rightOf(q)) : Math.min(topOf(p), topOf(q));
    if (to - from < SHORTEST_STRETCH - TINY) return;
    const contact = {
      id: q.id,
      a0: roundMm(from - start),
      a1: roundMm(to - start),
      offset: roundMm(neighbourStart - start),
    };
    const list = contacts.get(key(p.id, wall));
    if (!list) contacts.set(key(p.id, wall), [contact]);
    else list.splice(list.findLastIndex((one) => one.a0 <= contact.a0) + 1, 0, contact);
  };
  // A room inside another one comes before it where both begin at the same point of a wall.
  const smallestFirst = rects.toSorted((a, b) => areaOf(a) - areaOf(b));
  for (const p of rects) {
    for (const q of smallestFirst) {
      if (p === q) continue;
      if (isNear(q.x, rightOf(p))) add(p, q, 'wallC');
      if (isNear(rightOf(q), p.x)) add(p, q, 'wallA');
      if (isNear(topOf(q), p.y)) add(p, q, 'wallB');
      if (isNear(q.y, topOf(p))) add(p, q, 'wallD');
    }
  }
  return contacts;
}

/** The contacts of one room with the wall each lies on, wall by wall. */
export function neighboursOf(
  chambers: readonly AnyChamber[],
  id: string,
): (WallContact & { wall: WallId })[] {
  return neighboursIn(contactsOf(chambers), id);
}

/** The same for whoever asks about many rooms of a list. */
export function neighboursIn(contacts: Contacts, id: string): (WallContact & { wall: WallId })[] {
  return WALLS.flatMap((wall) =>
    (contacts.get(key(id, wall)) ?? []).map((contact) => ({ ...contact, wall })),
  );
}

/** The longest contact; of equal ones the first. */
export function longestContact<C extends WallContact>(contacts: readonly C[]): C | undefined {
  let best: C | undefined;
  for (const contact of contacts) {
    if (!best || contact.a1 - contact.a0 > best.a1 - best.a0 + 1e-6) best = contact;
  }
  return best;
}
