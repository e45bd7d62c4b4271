// Old project files place rooms by their links alone; a room that nothing linked would stand apart.
import { copyRecord } from '../plainRecords.ts';
import type { Chamber, PlannedSurface, WallId } from '../records.ts';
import { isWall, OPPOSITE, surfaceOf, WALL_LETTERS } from '../room/surfaces.ts';
import { syncLinks } from './links.ts';

export interface RelinkResult {
  chambers: Chamber[];
  /** What the user should know, a sentence for each new link. */
  fixes: string[];
}

/** Puts every room that the first one does not reach behind a free wall of those it reaches. */
export function relinkLegacy(chambers: readonly Chamber[]): RelinkResult {
  const copy = copyRecord(chambers) as Chamber[];
  const fixes: string[] = [];
  for (let loose = firstLoose(copy); loose; loose = firstLoose(copy)) {
    const joint = freeJoint(linkedGroup(copy), loose);
    if (!joint) break;
    link(joint.theirs, loose.id);
    link(joint.own, joint.target.id);
    const wall = WALL_LETTERS[joint.wall];
    fixes.push(`«${loose.name}» была не связана — пристроена к стене ${wall} камеры «${joint.target.name}».`);
  }
  return { chambers: syncLinks(copy), fixes };
}

const TRIED_WALLS: readonly WallId[] = ['wallC', 'wallD', 'wallA', 'wallB'];

function firstLoose(chambers: readonly Chamber[]): Chamber | undefined {
  const group = new Set(linkedGroup(chambers));
  return chambers.find((chamber) => !group.has(chamber));
}

/** The rooms that the links lead to from the first one, in list order. */
function linkedGroup(chambers: readonly Chamber[]): Chamber[] {
  const group = new Set(chambers.slice(0, 1));
  for (const { input } of group) {
    for (const { id, adjacentChamberId } of input.surfaces) {
      const neighbour = chambers.find((chamber) => chamber.id === adjacentChamberId);
      if (isWall(id) && neighbour) group.add(neighbour);
    }
  }
  return chambers.filter((chamber) => group.has(chamber));
}

function freeJoint(group: readonly Chamber[], loose: Chamber) {
  for (const target of group) {
    for (const wall of TRIED_WALLS) {
      const theirs = surfaceOf(target.input, wall);
      const own = surfaceOf(loose.input, OPPOSITE[wall]);
      if (theirs && own && !theirs.adjacentChamberId && !own.adjacentChamberId)
        return { target, wall, theirs, own };
    }
  }
  return undefined;
}

function link(surface: PlannedSurface, id: string): void {
  surface.adjacentChamberId = id;
  delete surface.linkOffset;
}
