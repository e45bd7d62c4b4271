// Rooms that follow other rooms, and the plan as a whole.
import type { AnchoredPlace, Chamber, PlanPoint, WallId } from '../records.ts';
import { OPPOSITE } from '../room/surfaces.ts';
import { longestContact, neighboursOf } from './contacts.ts';
import { syncLinks } from './links.ts';
import { dependents, freeze, isAnchored, locate, placedCopy } from './places.ts';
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
  follow(copy, id, { to: toId, wall, offset });
  return syncLinks(copy);
}

/**
 * Lets each of these rooms in turn follow the neighbour that it touches longest, but none of those excepted. The
 * rooms must have their positions.
 */
export function anchorToNeighbours(
  chambers: Chamber[],
  ids: Iterable<string>,
  except: ReadonlySet<string> = new Set(),
): Chamber[] {
  const copy = placedCopy(chambers);
  for (const id of ids) {
    const best = longestContact(neighboursOf(copy, id).filter((contact) => !except.has(contact.id)));
    if (!best) continue;
    follow(copy, id, { to: best.id, wall: OPPOSITE[best.wall], offset: -best.offset });
    locate(copy);
  }
  return syncLinks(copy);
}

/** Lets a room follow another one, in place. */
function follow(chambers: Chamber[], id: string, { to, wall, offset }: AnchoredPlace): void {
  if (dependents(chambers, id).has(to)) freeze(chambers, [to]); // two rooms cannot follow each other
  chambers.find((chamber) => chamber.id === id)!.place = { to, wall, offset: roundMm(offset) };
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
