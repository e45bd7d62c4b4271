// What lies behind each wall of a room, stretch by stretch, as the plan and the engineer say it.
import { neighboursOf } from '../../../core/plan/contacts.ts';
import { HALL } from '../../../core/plan/throughBuilding.ts';
import { formatMeters } from '../../../core/project/edits/planEdits.ts';
import type { Adjacency, Surface, WallId, WorkingChamber } from '../../../core/records.ts';
import { outdoorT } from '../../../core/room/outdoorAir.ts';
import { surfaceOf, WALLS, wallLen } from '../../../core/room/surfaces.ts';
import { sumOf } from '../../../core/text/numbers.ts';

export interface BehindRow {
  wall: WallId;
  name: string;
  t: number;
  /** Part of the wall that it covers, or where it was entered. */
  note: string;
}

const BEYOND_NAMES: Readonly<Record<Adjacency, string>> = {
  outdoor: 'Улица',
  adjacentRoom: 'Соседнее помещение',
  corridor: 'Коридор или помещение',
  ground: 'Грунт',
};

/** Less of a wall is not worth a row, m. */
const REST_M = 0.05;
/** A neighbour that covers more of the height is as high as the wall. */
const FULL_HEIGHT = 0.995;

export function behindWalls(rooms: readonly WorkingChamber[], id: string): BehindRow[] {
  const room = rooms.find((one) => one.id === id);
  if (!room) return [];
  const contacts = neighboursOf(rooms, id);
  return WALLS.flatMap((wall): BehindRow[] => {
    const surface = surfaceOf(room.input, wall);
    if (!surface) return [];
    const { manual, inHost, parts = [] } = surface;
    const host = room.input.inside;
    if (manual) {
      const name = manual.adjacentName || BEYOND_NAMES[manual.adjacency];
      return [{ wall, name, t: manual.tOutside, note: 'задано вручную на шаге «Ограждения»' }];
    }
    if (inHost && host) {
      return [{ wall, name: `«${host.name}»`, t: surface.tOutside, note: 'внутри него, в его воздухе' }];
    }

    const touching = contacts.filter((contact) => contact.wall === wall);
    const through = parts.filter(({ via }) => via);
    const hall = through.filter(({ chamberId }) => !chamberId);
    const rows = [
      ...touching.map((contact) => {
        const neighbour = rooms.find((one) => one.id === contact.id)!;
        return {
          wall,
          name: `«${neighbour.name}»`,
          t: neighbour.input.room.tRoom,
          note: stretchText(contact),
        };
      }),
      ...through
        .filter(({ chamberId }) => chamberId)
        .map((part) => {
          const height = part.share / part.lenShare;
          const low = height < FULL_HEIGHT ? `, ${Math.round(100 * height)} % высоты` : '';
          const note = `через стену здания, ${stretchText(part)}${low}`;
          return { wall, name: `«${part.name}»`, t: part.tOutside, note };
        }),
    ];
    if (hall[0]) {
      const share = sumOf(hall.map((part) => part.share));
      const note = `через стену здания, ${Math.round(100 * share)} % площади`;
      rows.push({ wall, name: HALL, t: hall[0].tOutside, note });
    }
    const free = wallLen(wall, room.input.room) - coveredM([...touching, ...through]);
    return free > REST_M ? [...rows, restOf(room, surface, wall, rows.length > 0)] : rows;
  });
}

/** What is left of a wall that others cover in part, or the whole wall. */
function restOf({ input }: WorkingChamber, surface: Surface, wall: WallId, isRest: boolean): BehindRow {
  if (isRest) {
    const { rest } = surface;
    const name = rest ? rest.adjacentName || BEYOND_NAMES[rest.adjacency] : BEYOND_NAMES.outdoor;
    return { wall, name, t: rest?.tOutside ?? outdoorT(input.climate, wall), note: 'остальная часть' };
  }
  const { adjacency = 'outdoor', adjacentName, tOutside, byBuilding } = surface;
  const isOwnWord = (adjacency === 'adjacentRoom' || adjacency === 'corridor') && !byBuilding;
  return {
    wall,
    name: adjacentName || BEYOND_NAMES[adjacency],
    t: tOutside,
    note: isOwnWord ? 'задано на шаге «Ограждения», на плане нет' : '',
  };
}

interface Stretch {
  a0: number;
  a1: number;
}

function stretchText({ a0, a1 }: Stretch): string {
  return `${formatMeters(a0)}–${formatMeters(a1)} м`;
}

/** Metres of wall under at least one of the stretches. */
function coveredM(stretches: readonly Stretch[]): number {
  let end = 0;
  let sum = 0;
  for (const { a0, a1 } of stretches.toSorted((a, b) => a.a0 - b.a0)) {
    sum += Math.max(0, a1 - Math.max(a0, end));
    end = Math.max(end, a1);
  }
  return sum;
}
