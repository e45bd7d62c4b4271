// Whole objects for tests of what holds for every proposal; a seed always gives the same one.
import { DEFAULT_BUILD } from '../../src/core/construction/buildSettings.ts';
import { COOLERS } from '../../src/core/coolers/coolerCatalog.ts';
import { catalogProducts } from '../../src/core/data/catalog.ts';
import { COMPRESSORS } from '../../src/core/data/compressors/catalog.ts';
import { CITIES } from '../../src/core/data/ru/climate.ts';
import { DEFAULT_SITE_BUILDING } from '../../src/core/plan/building.ts';
import { pickCity } from '../../src/core/project/edits/projectCity.ts';
import { newProject } from '../../src/core/project/file/projectFile.ts';
import type { Chamber, ChamberInput, ProjectState, PurposeId } from '../../src/core/records.ts';
import { productLoad } from '../../src/core/room/defaultInput.ts';
import { hasPanelRoof } from '../../src/core/room/roof.ts';
import { WALLS } from '../../src/core/room/surfaces.ts';
import { choiceBy, type Random, randomFrom, randomPlan } from './randomPlans.ts';

/**
 * What a cooler may be for; `furnish` draws one without regard to the room's temperature or mode.
 */
const PURPOSES: readonly PurposeId[] = [
  ...(['none', 'auto', 'chilled', 'produce', 'frozen', 'blastChill', 'blastFreeze'] as const),
  ...(['workshop', 'dispatch'] as const),
];

/**
 * Plans the rooms, fills them, perhaps makes them alike, and only then sets the city over the
 * finished rooms.
 */
export function randomObject(seed: number): ProjectState {
  const random = randomFrom(seed);
  // Keeps one to nine rooms, or fewer if the plan has fewer. At least one is needed, as the first
  // becomes the active room.
  const rooms = randomPlan(random).slice(0, 1 + random(9));
  for (const room of rooms) furnish(room.input, random);
  // Has to follow the filling, which would otherwise overwrite the shared content.
  if (random(3) === 0) makeAlike(rooms);
  const build = {
    ...DEFAULT_BUILD,
    enabled: random(2) === 0,
    ...(random(3) === 0 && { ceiling: 'contour' as const }),
  };
  const isOld = random(4) === 0;
  // Later parts win over the blank project, so the order of the spreads matters.
  return {
    ...newProject(),
    ...pickCity(rooms, build, CITIES[random(CITIES.length)]!.name),
    activeId: rooms[0]!.id,
    ...(isOld && { site: { kind: 'reconstruction', building: { ...DEFAULT_SITE_BUILDING, length: 30 } } }),
  };
}

/** Fills a room at random. Changes `input`. */
function furnish(input: ChamberInput, random: Random): void {
  const oneOf = choiceBy(random);
  const { tRoom } = input.room;
  // From 60 to 95 in steps of 5.
  input.room.rhRoom = 60 + 5 * random(8);
  input.mode = oneOf(['storage', 'storage', 'cooling', 'freezing']);
  // None to three products, each leaving at the room's temperature and entering up to 19 degrees
  // warmer. The masses may be 0.
  input.products = Array.from({ length: random(4) }, () =>
    productLoad(oneOf(catalogProducts).key, {
      storedMass: random(50) * 700,
      mass: random(30) * 90,
      tIn: tRoom + random(20),
      tOut: tRoom,
      ...(random(2) && { processHours: 2 + random(30), batchesPerDay: 1 + random(3) }),
    }),
  );
  if (random(5) === 0) input.method = 'tbal';
  input.door.protection = oneOf(['none', 'stripCurtain', 'airCurtain']);
  input.door.passesPerDay = random(30);
  const kinds = ['РДО', 'РДД', 'ОД', 'СВ', 'ПР'] as const;
  if (random(3) === 0) input.door.kind = oneOf(kinds);
  // Copies the first door, so its protection, passes and kind must be settled before this line.
  if (random(3) === 0) input.moreDoors = [{ ...input.door, wall: oneOf(WALLS), kind: oneOf(kinds) }];
  if (random(4) === 0) {
    // The high side lies 1 or 2 m above the room's height, so the roof never falls below it.
    const highM = input.room.height + 1 + random(2);
    input.roof = { kind: oneOf(['shed', 'gable']), highM, lowWall: oneOf(WALLS), eaveM: 0.25, vergeM: 0.1 };
  }
  // Picks among the first four surfaces only.
  if (random(6) === 0) Object.assign(input.surfaces[random(4)]!, { noPanels: true });
  // Asked after the roof and the surfaces are drawn, so that the answer fits the finished room.
  if (hasPanelRoof(input) && random(2)) input.panelsOff = ['ceiling'];
  if (random(3) === 0) input.storage = { kind: oneOf(['bins', 'racks', 'bulk', 'hanging', 'shelves']) };
  // Drawn even when the room then gets no compressor, so it always uses up a number of the
  // sequence.
  const { brand, model, type } = oneOf(COMPRESSORS);
  // Replaces the whole equipment; nothing that the plan had put there remains.
  input.equipment = {
    refrigerant: oneOf(['R507A', 'R448A', 'R290', 'R134a']),
    cooler: { purpose: oneOf(PURPOSES), ...(random(2) && { catalogModel: oneOf(COOLERS).model }) },
    ...(random(2) && { compressor: { brand, model, type, count: 1 + random(3) } }),
    ...(random(3) === 0 && { options: { leakDetector: true, heatRecovery: true, eev: false } }),
    ...(random(5) === 0 && { pipeLength: 10 + random(40), pipeAuto: false }),
    ...(random(5) === 0 && { dtEvap: 3 + random(9) }),
  };
  // Only an existing room can become the machine room.
  if (input.existingRoom && random(2)) input.machineRoom = true;
}

/** Gives all rooms the content of the first: equal ones are told of together. */
function makeAlike(rooms: readonly Chamber[]): void {
  const [first] = rooms;
  for (const { input } of rooms.slice(1)) {
    // Existing rooms stay as they are, and if the first is one, nothing changes at all.
    if (input.existingRoom || first!.input.existingRoom) continue;
    const { mode, products, equipment } = first!.input;
    // The rooms then share the same product and equipment objects, so a later change in place
    // would show in all of them.
    Object.assign(input, { mode, products, equipment });
    // The temperature has to come along, because the copied products leave at that of the first
    // room.
    input.room.tRoom = first!.input.room.tRoom;
  }
}
