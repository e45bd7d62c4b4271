// The summary that a saved project carries for the projects list, which never reads whole projects.
import { isNumber, isRecord, onlyText } from '../plainRecords.ts';
import { absoluteRects } from '../plan/places.ts';
import type { ChamberInput, DigestRoom, ProjectDigest, ProjectState, RoomClass } from '../records.ts';
import { isCooled } from '../room/purpose.ts';
import { roundTo } from '../text/numbers.ts';
import { objectTypeId } from './objectTypes.ts';

/** Goods are frozen at this temperature and below, °C. */
const FROZEN_T = -5;

/**
 * What the projects list shows of a project. `q0Kw` is the duty of all cooled rooms, `saleGross` the price with VAT
 * where it is known.
 */
export function projectDigest(project: ProjectState, q0Kw: number, saleGross?: number): ProjectDigest {
  const { meta, chambers, site } = project;
  const type = objectTypeId(meta);
  const building = site?.kind === 'reconstruction' ? site.building : undefined;
  return {
    kind: site?.kind ?? 'new',
    ...(type !== 'warehouse' && { type }),
    city: chambers[0]?.input.climate.region ?? '',
    chambers: chambers.filter(({ input }) => isCooled(input)).length,
    rooms: chambers.length,
    q0Kw: roundTo(q0Kw, 0.01),
    ...(isNumber(saleGross) && saleGross !== 0 && { saleGross: Math.round(saleGross) }),
    plan: {
      ...(building && { building: [building.length, building.width] }),
      rooms: planRows(project),
    },
  };
}

/** A digest as a file holds it; nothing when it has none that can be read. */
export function readDigest(stored: unknown): ProjectDigest | undefined {
  if (!isRecord(stored) || !isRecord(stored.plan) || !Array.isArray(stored.plan.rooms)) return undefined;
  const { kind, type, city, chambers, rooms, q0Kw, saleGross } = stored;
  const { building } = stored.plan;
  const rows = stored.plan.rooms.filter(isPlanRow);
  return {
    kind: kind === 'reconstruction' ? kind : 'new',
    ...((type === 'inside' || type === 'outdoor' || type === 'dry') && { type }),
    city: onlyText(city),
    chambers: isNumber(chambers) ? chambers : 0,
    rooms: isNumber(rooms) ? rooms : rows.length,
    q0Kw: isNumber(q0Kw) ? q0Kw : 0,
    ...(isNumber(saleGross) && { saleGross }),
    plan: { ...(isSize(building) && { building }), rooms: rows },
  };
}

function planRows({ chambers }: ProjectState): DigestRoom[] {
  try {
    const rects = absoluteRects(chambers);
    const inputs = new Map(chambers.map(({ id, input }) => [id, input]));
    return Array.from(rects, ([id, { x, y, length, width }]) => {
      const [x0, y0, l, w] = [x, y, length, width].map((value) => roundTo(value, 0.01));
      return [x0!, y0!, l!, w!, roomClass(inputs.get(id)!)];
    });
  } catch {
    return []; // a project whose plan cannot be drawn must be saved all the same
  }
}

function roomClass(input: ChamberInput): RoomClass {
  if (input.machineRoom) return 'machine';
  if (input.existingRoom) return 'existing';
  if (!isCooled(input)) return 'warm';
  return input.room.tRoom <= FROZEN_T ? 'frozen' : 'cold';
}

/** The class may be one that only a newer version knows. */
function isPlanRow(row: unknown): row is DigestRoom {
  return Array.isArray(row) && row.length === 5 && row.slice(0, 4).every(isNumber);
}

function isSize(value: unknown): value is [number, number] {
  return Array.isArray(value) && value.length === 2 && value.every(isNumber);
}
