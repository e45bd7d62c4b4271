// A made-up object with one of everything that is priced: two freezers and an apple store with a roof of its own,
// a warm corridor with a gate, and a machine room, under a canopy.
import { DEFAULT_BUILD } from '../../src/core/construction/buildSettings.ts';
import { workingChambers } from '../../src/core/placement/coolerLoads.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import type { BuildSettings, Chamber, ChamberInput, WorkingChamber } from '../../src/core/records.ts';
import { productLoad } from '../../src/core/room/defaultInput.ts';
import { room, thickWalled } from './testRooms.ts';

export const SAMPLE_BUILD: BuildSettings = { ...DEFAULT_BUILD, enabled: true };

/**
 * Neighbours are linked first, because the working chambers are made from the linked rooms.
 */
export function sampleObject(): readonly WorkingChamber[] {
  return workingChambers(syncLinks(sampleObjectRooms()), undefined);
}

/**
 * The freezers end at y = 9, where the corridor begins, and the apple store starts at y = 13,
 * where it ends. Doors on wall D below and wall B above therefore open into the corridor; moving a
 * room means checking its door wall too.
 */
export function sampleObjectRooms(): Chamber[] {
  const roof = { kind: 'gable', highM: 7.5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  // Shared by both freezers. Камера 1 lists `equipment` again after `...meat`, and the later value
  // replaces the earlier one whole, so it has to spread `frozen` once more to keep the cooler.
  const frozen = { cooler: { purpose: 'frozen', catalogModel: 'SBE-66-250L' } } as const;
  const meat = { products: [productLoad('tbal:Говядина постная', goods(-15, -18))], equipment: frozen };
  const apples = { products: [productLoad('usda:apple', goods(12, 1))] };
  const options = { inverter: true, leakDetector: true };
  const rooms = [
    room('Камера 1', [0, 0], [12, 9, 5], {
      tRoom: -18,
      ...meat,
      equipment: { ...frozen, compressor: { brand: 'Bitzer', model: '4HE-18Y' }, options },
      ...doorOn('wallD'),
    }),
    room('Камера 2', [12, 0], [9, 9, 5], { tRoom: -18, ...meat, ...doorOn('wallD') }),
    room('Коридор', [0, 9], [27, 4, 5], {
      tRoom: 12,
      products: [],
      equipment: { cooler: { purpose: 'none' } },
      ...gate(),
    }),
    room('Камера 3', [0, 13], [21, 12, 6], {
      tRoom: 1,
      ...apples,
      equipment: {
        cooler: { purpose: 'produce' },
        compressor: { brand: 'Copeland', model: 'ZB45KQE', count: 3 },
        options,
      },
      ...doorOn('wallB'),
      roof,
    }),
    room('Агрегатная', [21, 0], [4, 3, 3], {
      tRoom: 25,
      products: [],
      existingRoom: true,
      machineRoom: true,
    }),
  ];
  // Only rooms at −10 °C or colder get the 150 mm panels, which here means the two freezers at
  // −18.
  return rooms.map((one) => (one.input.room.tRoom > -10 ? one : thickWalled(one)));
}

/**
 * A tenth of the stored mass is handled: 6 t of 60 t. Only the temperatures differ between goods.
 */
function goods(tIn: number, tOut: number) {
  return { storedMass: 60_000, mass: 6000, tIn, tOut };
}

/**
 * The room is built just to borrow its default door and is then thrown away; its size has no
 * effect on that door.
 */
function doorOn(wall: 'wallB' | 'wallD'): Pick<ChamberInput, 'door'> {
  return { door: { ...room('', [0, 0], [1, 1, 1]).input.door, wall, width: 1.8, height: 2.4 } };
}

/** A gate to the street. */
function gate(): Pick<ChamberInput, 'door'> {
  // Starts from the ordinary door for the remaining fields; its wall, width and height are all
  // replaced.
  return { door: { ...doorOn('wallB').door, wall: 'wallC', kind: 'СВ', width: 3, height: 3.5 } };
}
