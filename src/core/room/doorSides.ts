// The two sides of a door: where it lies on its wall, which air lies beyond it, and through which doors a
// room exchanges air.
import type {
  CalcMethod,
  ChamberInput,
  ClimateInput,
  Door,
  Opening,
  SharedDoor,
  Surface,
  SurfacePart,
} from '../records.ts';
import { doorsOf } from './doorTypes.ts';
import { alongOf, surfaceOf, wallLen } from './surfaces.ts';

/** The air beyond a door. */
export interface DoorAir {
  t: number;
  rh: number;
  /** Name of the room it opens into. */
  chamber?: string;
}

export interface ExchangeDoor {
  d: Door;
  air: DoorAir;
  label: string;
  /** The same door, when it belongs to a neighbour. */
  shared?: SharedDoor;
}

export interface DoorExchangeList {
  /** The own doors, then those of the neighbours. */
  doors: ExchangeDoor[];
  /** Neighbours' doors that are the same opening as an own one, with the number of that one from 0. */
  duplicates: { own: number; shared: SharedDoor }[];
}

/** Humidity taken for an indoor space of which only the temperature is known, %. */
const INDOOR_RH = 60;
/** m: a door on the very end of a stretch belongs to it. */
const EDGE = 1e-6;

/** Metres from the wall's end nearer the room's origin to the middle of the door. */
export function doorAlong(input: ChamberInput, door: Pick<Door, 'wall' | 'position'>): number {
  const wall = door.wall ?? 'wallA';
  return alongOf(wall, door.position ?? 0.5, wallLen(wall, input.room));
}

/** Metres that a wall shares with its linked neighbour, from its end nearer the room's origin. */
function sharedSpan(surface: Surface, length: number): [from: number, to: number] {
  const from = Math.max(0, surface.linkOffset ?? 0);
  return [from, Math.min(length, from + (surface.linkShare ?? 1) * length)];
}

/** The part of the surface at so many metres from the wall's end nearer the room's origin. */
export function partAt({ parts = [] }: Surface, along: number): SurfacePart | undefined {
  return stretchAt(parts, along);
}

/**
 * The stretch into which a door at this place opens. Where a room and one inside it stand at the same wall, it is
 * the inner room's: the shorter one.
 */
export function stretchAt<S extends { a0: number; a1: number }>(
  stretches: readonly S[],
  along: number,
): S | undefined {
  const here = stretches.filter(({ a0, a1 }) => along >= a0 - EDGE && along <= a1 + EDGE);
  return here.reduce<S | undefined>(
    (best, one) => (best && best.a1 - best.a0 <= one.a1 - one.a0 + EDGE ? best : one),
    undefined,
  );
}

/** Whether the door opens into the room that its wall is linked to, or into another neighbour along it. */
export function opensToLinked(input: ChamberInput, door: Door): boolean {
  const surface = wallOfDoor(input, door);
  if (!surface?.adjacentChamberId || surface.manual) return false;
  const along = doorAlong(input, door);
  if (surface.parts) {
    const part = partAt(surface, along);
    return part !== undefined && part.via === undefined;
  }
  const [from, to] = sharedSpan(surface, wallLen(door.wall ?? 'wallA', input.room));
  return along >= from - EDGE && along <= to + EDGE;
}

/** Name of the room that the door reaches through the wall of the existing building. */
export function viaBuildingChamber(input: ChamberInput, door: Door): string | undefined {
  const surface = wallOfDoor(input, door);
  if (!surface || surface.manual) return undefined;
  const part = partAt(surface, doorAlong(input, door));
  return part?.via && part.chamberId ? part.name : undefined;
}

/** The air beyond a door: what the door itself says about it wins over what its wall says. */
export function doorAir(input: ChamberInput, door: Door, method: CalcMethod): DoorAir {
  const beyond = airBeyond(input, door);
  const rh = method === 'modern' ? beyond.rh : input.climate.rhOutside;
  return { ...beyond, t: door.tBeyond ?? beyond.t, rh: door.rhBeyond ?? rh };
}

/** What the wall says about the air beyond the door. */
function airBeyond(input: ChamberInput, door: Door): DoorAir {
  const { climate } = input;
  const street = { t: climate.tOutside, rh: climate.rhOutside };
  const surface = wallOfDoor(input, door);
  if (!surface) return street;
  const { manual, rest } = surface;
  const beside = rest ? { t: rest.tOutside, rh: rest.rhOutside ?? usualRh(rest.adjacency, climate) } : street;
  if (manual) {
    const air = { t: manual.tOutside, rh: usualRh(manual.adjacency, climate) };
    return manual.adjacency === 'adjacentRoom' ? named(air, manual.adjacentName) : air;
  }
  if (surface.parts) {
    const part = partAt(surface, doorAlong(input, door));
    if (part) return named({ t: part.tOutside, rh: part.rhOutside }, part.chamberId && part.name);
    return beside;
  }
  const linked = surface.adjacentChamberId !== undefined;
  if (linked && surface.linkShare !== undefined && !opensToLinked(input, door)) return beside;
  const air = { t: surface.tOutside, rh: surface.rhOutside ?? usualRh(surface.adjacency, climate) };
  return linked ? named(air, surface.adjacentName) : air;
}

function usualRh(adjacency: Surface['adjacency'], climate: ClimateInput): number {
  return adjacency && adjacency !== 'outdoor' ? INDOOR_RH : climate.rhOutside;
}

function named(air: DoorAir, chamber: string | undefined): DoorAir {
  return chamber ? { ...air, chamber } : air;
}

/** The temperature on the colder side of the door, which decides its class, leaf and heaters. */
export function doorDesignT(input: ChamberInput, door: Door): number {
  return Math.min(input.room.tRoom, doorAir(input, door, 'modern').t);
}

/** Whether two doors of the room are one opening. */
export function overlap(input: ChamberInput, a: Opening, b: Opening): boolean {
  const wall = a.wall ?? 'wallA';
  if (wall !== (b.wall ?? 'wallA')) return false;
  const apart = Math.abs((a.position ?? 0.5) - (b.position ?? 0.5)) * wallLen(wall, input.room);
  return apart < (a.width + b.width) / 2 - EDGE;
}

/** The doors through which the room exchanges air, every opening once. */
export function exchangeDoors(input: ChamberInput, method: CalcMethod): DoorExchangeList {
  const own = doorsOf(input);
  const neighbours = input.sharedDoors ?? [];
  const many = own.length + neighbours.length > 1;
  const doors: ExchangeDoor[] = own.map((d, i) => ({
    d,
    air: doorAir(input, d, method),
    label: many ? `Дверь ${i + 1}` : 'Дверь',
  }));
  const duplicates: DoorExchangeList['duplicates'] = [];
  for (const shared of neighbours) {
    const same = own.findIndex((door) => overlap(input, door, shared));
    if (same >= 0) {
      duplicates.push({ own: same, shared });
      continue;
    }
    const rh = method === 'modern' ? shared.rhBeyond : input.climate.rhOutside;
    doors.push({
      d: shared,
      shared,
      air: { t: shared.tBeyond, rh, chamber: shared.fromName },
      label: `Дверь ${shared.fromIndex + 1} камеры «${shared.fromName}»`,
    });
  }
  return { doors, duplicates };
}

function wallOfDoor(input: ChamberInput, door: Door): Surface | undefined {
  return surfaceOf(input, door.wall ?? 'wallA');
}
