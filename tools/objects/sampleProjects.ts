// Made-up warehouses for benches and for looking at: as the user would have drawn and filled them, before
// the plan works out what the rooms share.
import type { Chamber, ChamberInput, PurposeId, StackKindId, WallId } from '../../src/core/records.ts';
import { DEFAULT_EQUIPMENT } from '../../src/core/refrigeration/equipment.ts';
import { outdoorInput, productLoad } from '../../src/core/room/defaultInput.ts';

export const SAMPLE_SIZES = [1, 10, 30, 60] as const;
export type SampleSize = (typeof SAMPLE_SIZES)[number];

/** One room alone in the open, or rows of ten: chambers on both sides of a corridor, dispatch at its end. */
export function sampleRooms(size: SampleSize): Chamber[] {
  if (size === 1) return [{ id: 'c1', name: 'Камера 1', input: outdoorInput(), place: { x: 0, y: 0 } }];
  const rooms = Array.from({ length: size / 10 }, (_, row) => corridorRow(row)).flat();
  let chambers = 0;
  return rooms.map(({ name = `Камера ${++chambers}`, input, box: { x, y } }, i) => ({
    id: `c${i + 1}`,
    name,
    input,
    place: { x, y },
  }));
}

interface RoomUse {
  t: number;
  rh: number;
  purpose: PurposeId;
  product: string;
  /** Temperature of the goods as they arrive. */
  tIn: number;
  storage?: StackKindId;
}

const USES = {
  apples: { t: 1.5, rh: 93, purpose: 'produce', product: 'usda:apple', tIn: 6, storage: 'bins' },
  potatoes: { t: 4, rh: 93, purpose: 'produce', product: 'usda:potato', tIn: 10, storage: 'bins' },
  meat: { t: 0, rh: 85, purpose: 'chilled', product: 'tbal:Свинина', tIn: 4, storage: 'hanging' },
  dairy: { t: 3, rh: 85, purpose: 'chilled', product: 'tbal:Сметана (40%)', tIn: 6, storage: 'racks' },
  frozen: { t: -20, rh: 90, purpose: 'frozen', product: 'tbal:Говядина постная', tIn: -15, storage: 'racks' },
  blast: { t: -30, rh: 90, purpose: 'blastFreeze', product: 'tbal:Говядина постная', tIn: 8 },
  workshop: { t: 10, rh: 70, purpose: 'workshop', product: 'tbal:Свинина', tIn: 4 },
  dispatch: { t: 5, rh: 80, purpose: 'dispatch', product: 'tbal:Свинина', tIn: 8 },
} as const satisfies Record<string, RoomUse>;

interface SampleRoom {
  /** Absent: a chamber, which gets a number. */
  name?: string;
  input: ChamberInput;
  box: Box;
}

/** A place on the plan, in metres. */
interface Box {
  x: number;
  y: number;
  length: number;
  width: number;
}

/** Rows stand back to back, three to a building, and the next building across the yard. */
const ROWS_DEEP = 3;
const ROW = { length: 44, width: 26 };
const YARD_M = 20;

function corridorRow(row: number): SampleRoom[] {
  const x0 = Math.floor(row / ROWS_DEEP) * (ROW.length + YARD_M);
  const y0 = (row % ROWS_DEEP) * ROW.width;
  const boxAt = (x: number, y: number, length: number, width: number): Box => ({
    x: x0 + x,
    y: y0 + y,
    length,
    width,
  });
  const below = (x: number, length: number) => boxAt(x, 0, length, 10);
  const above = (x: number, length: number) => boxAt(x, 14, length, 12);
  return [
    chamber(USES.meat, below(0, 9), 'wallD'),
    chamber(USES.dairy, below(9, 9), 'wallD'),
    chamber(USES.blast, below(18, 6), 'wallD'),
    chamber(USES.workshop, below(24, 12), 'wallD'),
    chamber(USES.apples, above(0, 12), 'wallB'),
    chamber(USES.potatoes, above(12, 9), 'wallB'),
    chamber(USES.frozen, above(21, 9), 'wallB'),
    row === 0 ? machineRoom(above(30, 6)) : chamber(USES.frozen, above(30, 6), 'wallB'),
    dispatch(boxAt(36, 0, 8, 26)),
    corridor(row === 0 ? 'Коридор' : `Коридор ${row + 1}`, boxAt(0, 10, 36, 4)),
  ];
}

function chamber(use: RoomUse, box: Box, doorWall: WallId): SampleRoom {
  const input = roomInput(box, use.t, use.rh);
  const area = box.length * box.width;
  const freezing = use.purpose === 'blastFreeze';
  const goods = { storedMass: area * 500, mass: area * 50, tIn: use.tIn, tOut: freezing ? -18 : use.t };
  if (use.t < -10) {
    for (const surface of input.surfaces) {
      surface.layers.at(-1)!.thicknessMm = surface.id === 'floor' ? 200 : 150;
      if (surface.id === 'floor') Object.assign(surface, { baseHeating: true, tOutside: 3 });
    }
  }
  return {
    box,
    input: {
      ...input,
      door: { ...input.door, wall: doorWall },
      mode: freezing ? 'freezing' : 'storage',
      products: [productLoad(use.product, { ...goods, ...(freezing && { processHours: 14 }) })],
      equipment: { ...DEFAULT_EQUIPMENT, cooler: { purpose: use.purpose } },
      ...(use.storage && { storage: { kind: use.storage } }),
    },
  };
}

/** A gate towards the yard and a door onto the corridor. */
function dispatch(box: Box): SampleRoom {
  const { input } = chamber(USES.dispatch, box, 'wallA');
  const gate = {
    ...input.door,
    wall: 'wallC',
    kind: 'СВ',
    width: 3,
    height: 3.5,
    secondsPerPass: 45,
  } as const;
  return { box, input: { ...input, door: gate, moreDoors: [input.door] } };
}

/** A corridor: the chambers' doors open into it and count there. */
function corridor(name: string, box: Box): SampleRoom {
  const input = roomInput(box, 15, 60);
  return { name, box, input: { ...input, products: [], existingRoom: true, noDoors: true } };
}

function machineRoom(box: Box): SampleRoom {
  const input = roomInput(box, 30, 50);
  const door = { ...input.door, wall: 'wallB' } as const;
  return {
    name: 'Агрегатная',
    box,
    input: { ...input, door, products: [], existingRoom: true, machineRoom: true },
  };
}

function roomInput({ length, width }: Box, tRoom: number, rhRoom: number): ChamberInput {
  return { ...outdoorInput(), room: { length, width, height: 6, tRoom, rhRoom } };
}
