// Who builds the panels of a wall that two rooms share, and which partitions are left out.
import { memoByRef } from '../memo.ts';
import { copyRecord } from '../plainRecords.ts';
import type { AnyChamber, Chamber, Door, Layer, WallId } from '../records.ts';
import { doorAlong } from '../room/doorSides.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { wallTopM } from '../room/roof.ts';
import { OPPOSITE, surfaceOf, WALLS, wallLen } from '../room/surfaces.ts';
import { type Contacts, contactsOf, key, SHORTEST_STRETCH } from './contacts.ts';
import { boundaryWalls, hostsOf } from './innerRooms.ts';
import { neighbourWins, orderOf, wallHolder } from './links.ts';
import { absoluteRects, isLower, isNear } from './places.ts';
import { type PlanRect, roundMm, TINY } from './rects.ts';

/** Which walls a room builds. Stretches count in metres from the wall's end nearer the room's origin. */
export interface WallOwnership {
  /** Walls on which the room builds no panels at all. */
  skip: WallId[];
  /** Walls of which a neighbour takes something; the room builds all of the others. */
  walls: Partial<Record<WallId, WallSpans>>;
  /** Where the room's panels must reach the height of a higher neighbour. */
  raise: Partial<Record<WallId, RaisedSpan[]>>;
  /** Where a neighbour needs thicker panels than the room itself. */
  thicker: Partial<Record<WallId, ThickerSpan[]>>;
}

export interface WallSpans {
  taken: TakenSpan[];
  own: [a0: number, a1: number][];
}

export interface TakenSpan {
  a0: number;
  a1: number;
  chamberId: string;
  name: string;
  /** The partition is left out: nobody builds it. */
  off?: true;
  /** Top of the lower room beyond a partition left out, m: over it the room's wall stands all the same. */
  overM?: number;
}

export interface RaisedSpan {
  a0: number;
  a1: number;
  hM: number;
  name: string;
}

export interface ThickerSpan {
  a0: number;
  a1: number;
  /** The neighbour's panel. */
  panel: Layer;
  name: string;
}

/** A wall between two rooms that are both built. */
export interface Partition {
  /** Id of the room that carries the panels; of a partition left out, the room earlier in the list. */
  owner: string;
  /** The owner's wall. */
  wall: WallId;
  other: string;
  lengthM: number;
  off: boolean;
  sameHeight: boolean;
}

export function wallOwnership(chambers: readonly AnyChamber[], id: string): WallOwnership {
  return ownershipsOf(chambers).get(id) ?? { skip: [], walls: {}, raise: {}, thicker: {} };
}

/** Panels, drawings, checks and the proposal ask for every room of a plan after every edit. */
const ownershipsOf = memoByRef((chambers: readonly AnyChamber[]): ReadonlyMap<string, WallOwnership> => {
  const plan = neighbourhoodOf(chambers);
  return new Map(chambers.map((chamber) => [chamber.id, ownWalls(chamber, plan)]));
});

export function partitionsOf(chambers: readonly AnyChamber[]): Partition[] {
  const plan = neighbourhoodOf(chambers);
  const partitions = new Map<string, Partition>();
  for (const chamber of chambers) {
    if (chamber.input.existingRoom) continue;
    const { walls } = wallOwnership(chambers, chamber.id);
    for (const wall of WALLS) {
      for (const { a0, a1, chamberId, off = false } of walls[wall]?.taken ?? []) {
        const neighbour = plan.byId.get(chamberId)!;
        if (neighbour.input.existingRoom) continue;
        const isFirst = plan.order.get(chamber.id)! < plan.order.get(chamberId)!;
        const pair = isFirst ? `${chamber.id}|${chamberId}` : `${chamberId}|${chamber.id}`;
        const lengthM = roundMm(a1 - a0);
        const known = partitions.get(pair);
        if (known) {
          known.lengthM = Math.max(known.lengthM, lengthM);
          continue;
        }
        const own = off && isFirst; // else the neighbour carries the wall
        partitions.set(pair, {
          owner: own ? chamber.id : chamberId,
          wall: own ? wall : OPPOSITE[wall],
          other: own ? chamberId : chamber.id,
          lengthM,
          off,
          sameHeight: isNear(chamber.input.room.height, neighbour.input.room.height),
        });
      }
    }
  }
  return [...partitions.values()];
}

/** Leaves a partition out or puts it back; the rest of the list is the same. */
export function setPartitionOff(
  chambers: readonly Chamber[],
  ownerId: string,
  otherId: string,
  off: boolean,
): Chamber[] {
  return chambers.map((chamber) => {
    const isOwner = chamber.id === ownerId;
    if (!isOwner && chamber.id !== otherId) return chamber;
    const beyond = isOwner ? otherId : ownerId;
    const { partitionOff = [], ...input } = copyRecord(chamber.input);
    const left = partitionOff.filter((id) => id !== beyond);
    if (off && isOwner) left.push(beyond);
    return { ...chamber, input: left.length > 0 ? { ...input, partitionOff: left } : input };
  });
}

/** Whether a door stands in a partition that is left out: no wall is there to hold it. */
export function isInLeftOut(chambers: readonly AnyChamber[], { id, input }: AnyChamber, door: Door): boolean {
  if (!chambers.some((chamber) => chamber.input.partitionOff)) return false;
  const along = doorAlong(input, door);
  const taken = wallOwnership(chambers, id).walls[door.wall ?? 'wallA']?.taken ?? [];
  return taken.some(({ a0, a1, off }) => off && along > a0 && along < a1);
}

/** The own doors of a room that have a wall. */
export function doorsInWalls(chambers: readonly AnyChamber[], room: AnyChamber): Door[] {
  return doorsOf(room.input).filter((door) => !isInLeftOut(chambers, room, door));
}

interface Neighbourhood {
  rects: ReadonlyMap<string, PlanRect>;
  byId: ReadonlyMap<string, AnyChamber>;
  contacts: Contacts;
  order: ReadonlyMap<string, number>;
  hosts: ReadonlyMap<string, AnyChamber>;
}

const neighbourhoodOf = memoByRef((chambers: readonly AnyChamber[]): Neighbourhood => {
  const byId = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  const hosts = new Map([...hostsOf(chambers)].map(([id, host]) => [id, byId.get(host)!]));
  const rects = absoluteRects(chambers);
  return { rects, byId, contacts: contactsOf(chambers), order: orderOf(chambers), hosts };
});

function ownWalls(chamber: AnyChamber, plan: Neighbourhood): WallOwnership {
  const ownership: WallOwnership = { skip: [], walls: {}, raise: {}, thicker: {} };
  const host = plan.hosts.get(chamber.id);
  const onHostWalls = host ? boundaryWalls(plan.rects.get(chamber.id)!, plan.rects.get(host.id)!) : [];
  for (const wall of WALLS) {
    if (surfaceOf(chamber.input, wall)?.noPanels) continue;
    if (onHostWalls.includes(wall)) {
      ownership.skip.push(wall);
      continue;
    }
    const { taken, raised, thicker } = spansOf(chamber, wall, plan);
    if (raised.length > 0) ownership.raise[wall] = raised;
    if (thicker.length > 0) ownership.thicker[wall] = thicker;
    if (taken.length === 0) continue;
    const own = freeSpans(taken, wallLen(wall, chamber.input.room));
    ownership.walls[wall] = { taken, own };
    if (own.length === 0) ownership.skip.push(wall);
  }
  return ownership;
}

/** What neighbours take of a wall, and what those need for whom the room builds it. */
function spansOf(
  chamber: AnyChamber,
  wall: WallId,
  plan: Neighbourhood,
): { taken: TakenSpan[]; raised: RaisedSpan[]; thicker: ThickerSpan[] } {
  const length = wallLen(wall, chamber.input.room);
  const taken: TakenSpan[] = [];
  const raised: RaisedSpan[] = [];
  const thicker: ThickerSpan[] = [];
  const ownMm = panelOf(chamber, wall)?.thicknessMm ?? 0;
  for (const contact of plan.contacts.get(key(chamber.id, wall)) ?? []) {
    const neighbour = plan.byId.get(contact.id)!;
    const { id: chamberId, name } = neighbour;
    const span = { a0: Math.max(0, contact.a0), a1: Math.min(length, contact.a1) };
    const off = isLeftOut(chamber, neighbour);
    if (!off && hasOldWall(wallHolder(neighbour, chamber, plan.hosts), OPPOSITE[wall])) continue;
    if (off || neighbourWins(neighbour, chamber, wall, plan.order, plan.hosts)) {
      const overM = wallTopM(neighbour.input, OPPOSITE[wall]);
      const standsOver = off && isLower(overM, wallTopM(chamber.input, wall));
      if (isLong(span.a1 - span.a0)) {
        taken.push({ ...span, chamberId, name, ...(off && { off }), ...(standsOver && { overM }) });
      }
    } else if (!neighbour.input.existingRoom) {
      const hM = wallTopM(neighbour.input, OPPOSITE[wall]);
      if (isLower(wallTopM(chamber.input, wall), hM)) raised.push({ ...span, hM, name });
      const panel = panelOf(neighbour, OPPOSITE[wall]);
      if (panel && panel.thicknessMm > ownMm) thicker.push({ ...span, panel, name });
    }
  }
  return { taken, raised, thicker };
}

/**
 * Whether a new room has a wall of an existing building there: it builds no panels, neither for itself nor for others.
 */
function hasOldWall({ input }: AnyChamber, wall: WallId): boolean {
  return !input.existingRoom && surfaceOf(input, wall)?.noPanels === true;
}

/** The panel of a wall: its last layer. A wall of an existing building has none. */
function panelOf({ input }: AnyChamber, wall: WallId): Layer | undefined {
  const surface = surfaceOf(input, wall);
  return surface?.noPanels ? undefined : surface?.layers.at(-1);
}

/** What the taken spans, in ascending order, leave of a wall. */
function freeSpans(taken: readonly TakenSpan[], length: number): [number, number][] {
  const free: [number, number][] = [];
  let from = 0;
  for (const { a0, a1 } of [...taken, { a0: length, a1: length }]) {
    if (isLong(a0 - from)) free.push([roundMm(from), roundMm(a0)]);
    from = Math.max(from, a1);
  }
  return free;
}

function isLong(metres: number): boolean {
  return metres > SHORTEST_STRETCH + TINY;
}

function isLeftOut(a: AnyChamber, b: AnyChamber): boolean {
  return [a.input.partitionOff?.includes(b.id), b.input.partitionOff?.includes(a.id)].includes(true);
}
