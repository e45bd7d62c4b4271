// Rooms that follow other rooms, and the plan as a whole.
import type { Chamber, PlanPoint, WallId } from '../records.ts';
import { OPPOSITE } from '../room/surfaces.ts';
import { longestContact, neighboursOf } from './contacts.ts';
import { syncLinks } from './links.ts';
import { dependents, freeze, isAnchored, placedCopy } from './places.ts';
import { roundMm } from './rects.ts';

/** Puts a room behind a wall of another one, `offset` metres along it; from then on it follows that room. */
export function placeBehind(
  chambers: Chamber[],
  id: string,
  toId: string,
  wall: WallId,
  offset = 0,
): Chamber[] {
  const known = (one: string) => chambers.some((chamber) => chamber.id === one);
  if (id === toId || !known(id) || !known(toId)) return chambers;
  const copy = placedCopy(chambers);
  if (dependents(copy, id).has(toId)) freeze(copy, [toId]); // two rooms cannot follow each other
  copy.find((chamber) => chamber.id === id)!.place = { to: toId, wall, offset: roundMm(offset) };
  return syncLinks(copy);
}

/** Lets a room follow the neighbour that it touches longest, but none of those excepted. */
export function anchorToNeighbour(
  chambers: Chamber[],
  id: string,
  except: ReadonlySet<string> = new Set(),
): Chamber[] {
  const best = longestContact(neighboursOf(chambers, id).filter((contact) => !except.has(contact.id)));
  return best ? placeBehind(chambers, id, best.id, OPPOSITE[best.wall], -best.offset) : chambers;
}

/** Shifts the whole plan. */
export function moveAll(chambers: Chamber[], dx: number, dy: number): Chamber[] {
  if (dx === 0 && dy === 0) return chambers;
  const shifted = ({ x, y }: PlanPoint) => ({ x: roundMm(x + dx), y: roundMm(y + dy) });
  const copy = placedCopy(chambers);
  for (const chamber of copy) {
    if (!isAnchored(chamber.place)) chamber.place = shifted(chamber.place!);
    if (chamber.at) chamber.at = shifted(chamber.at);
  }
  return syncLinks(copy);
}
