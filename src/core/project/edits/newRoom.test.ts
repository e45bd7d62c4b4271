// A new room goes on like the first one until it is for something else: then its load is its own, or its checks say why
// not, whatever was entered for the first one.
import { expect, it } from 'vitest';
import { catalogProducts } from '../../data/catalog.ts';
import type { ChamberInput, PurposeId } from '../../records.ts';
import { REMARK_SCREENS } from '../../remark.ts';
import { layerOf } from '../../room/materials.ts';
import { collectChecks } from '../checks/checks.ts';
import { balanceOf, planOfRoom, systemOf } from '../derived.ts';
import { newProject } from '../file/projectFile.ts';
import { editChamberInput } from './editInputs.ts';
import { manualOverrides } from './overrides.ts';
import { addRoomAt } from './planEdits.ts';
import { chooseProduct, setArrival, setHumidity, setMode, setPurpose, setRoomT } from './regimeSetters.ts';

type Change = (input: ChamberInput) => void;

/** Derived, or of a room's place alone. */
type NotTakenOver =
  | 'noDoors'
  | 'sharedDoors'
  | 'partitionOff'
  | 'panelsOff'
  | 'existingRoom'
  | 'machineRoom'
  | 'existingBuilding'
  | 'inside'
  | 'inner'
  | 'innerRooms'
  | 'heatedFloor'
  | 'like';
type ForWholeObject = 'climate' | 'method' | 'psychrometrics' | 'runHours' | 'safetyFactor';
type WithoutLoad = 'typed' | 'panels' | 'sameInsulation';

/** What is ordinary in one room or another, by the field that holds it. */
const ORDINARY: Record<Exclude<keyof ChamberInput, NotTakenOver | ForWholeObject | WithoutLoad>, Change[]> = {
  room: [({ room }) => Object.assign(room, { length: 60, width: 30, height: 12 })],
  surfaces: [
    ({ surfaces }) => surfaces.at(-1)!.layers.pop(), // a bare floor
    ({ surfaces }) =>
      surfaces.slice(0, 5).map((one) => Object.assign(one, { layers: [layerOf('Сэндвич-панель PIR', 60)] })),
    ({ surfaces }) => surfaces.map((one) => Object.assign(one, { finish: 'dark' })),
    ({ surfaces }) => Object.assign(surfaces.at(-1)!, { baseHeating: true, tOutside: 5 }),
  ],
  sun: [({ sun }) => (sun.enabled = false)],
  ventilation: [0, 10, 48].map((airChangesPerDay) => (input) => (input.ventilation = { airChangesPerDay })),
  door: [
    ({ door }) => Object.assign(door, { width: 3, height: 3.5, passesPerDay: 250, secondsPerPass: 30 }),
    ({ door }) => (door.openMinutesPerDay = 240),
    ({ door }) => (door.protection = 'none'),
    ({ door }) => (door.kind = 'ПР'),
    ({ door }) => Object.assign(door, { tBeyond: 5, rhBeyond: 90 }),
  ],
  moreDoors: [
    (input) => (input.moreDoors = [0.2, 0.8].map((position) => ({ ...input.door, wall: 'wallC', position }))),
  ],
  mode: [(input) => setMode(input, 'cooling'), (input) => setMode(input, 'freezing')],
  products: [
    ({ products }) => products.push({ ...products[0]!, mass: 15_000, storedMass: 50_000 }),
    ({ products }) => (products[0]!.tIn = 35),
    (input) => {
      setMode(input, 'freezing');
      Object.assign(input.products[0]!, { processHours: 4, batchesPerDay: 4 });
    },
  ],
  packaging: [
    ({ packaging }) => packaging.push({ material: 'Дерево', cp: 2.5, mass: 4000, tIn: 20, tOut: 2 }),
  ],
  internal: [
    ({ internal }) => (internal.people = 14),
    ({ internal }) => (internal.forkliftKw = 10),
    ({ internal }) => Object.assign(internal, { lightingWPerM2: 20, lightingHours: 16 }),
  ],
  operations: [
    ({ operations }) => Object.assign(operations!, { shiftHours: 24, forkliftHours: 24 }),
    ({ operations }) => (operations!.productInflowHours = 6),
  ],
  fans: [({ fans }) => Object.assign(fans, { count: 6, powerKwEach: 0.8 })],
  defrost: [({ defrost }) => Object.assign(defrost, { enabled: true, heaterKw: 20 })],
  disabled: [
    (input) => (input.disabled = ['walls']),
    (input) => (input.disabled = ['product', 'infiltration']),
  ],
  overrides: [
    (input) => (input.overrides = { walls: 10 }),
    (input) => (input.overrides = { infiltration: 0 }),
  ],
  roof: [(input) => (input.roof = { kind: 'gable', highM: 7, lowWall: 'wallB', eaveM: 0.3, vergeM: 0.3 })],
  equipment: (['workshop', 'dispatch', 'frozen', 'blastFreeze', 'blastChill', 'none'] as const).map(
    (purpose) => (input) => setPurpose(input, purpose),
  ),
  storage: (['pallets', 'racks'] as const).map((kind) => (input) => (input.storage = { kind })),
};

const firstWith = (change: Change) => {
  const blank = newProject();
  return editChamberInput(blank, blank.activeId, change);
};

it.each<PurposeId>(['chilled', 'workshop', 'blastFreeze'])(
  'has the load of an equal one for %s',
  (purpose) => {
    const project = firstWith((input) => {
      setPurpose(input, purpose);
      Object.assign(input.products[0]!, { tIn: 25, batchesPerDay: 2 });
      Object.assign(input.internal, { people: 6, forkliftKw: 3 });
      input.door.passesPerDay = 100;
    });
    const { length, width } = project.chambers[0]!.input.room;
    const drawn = addRoomAt(project, 'chamber', { x: 100, y: 0, length, width }).project;
    const [first, second] = drawn.chambers.map(({ id }) => balanceOf(drawn, id).q0);
    expect(second).toBeCloseTo(first!, 6);
  },
);

it.each<[string, Change, like: object]>([
  ['usual work', () => {}, { store: {} }],
  ['two people', ({ internal }) => (internal.people = 2), { store: { people: 2 } }],
])('notes of a first room with %s no more than that', (_, change, like) => {
  const { chambers } = addRoomAt(firstWith(change), 'chamber', {
    x: 100,
    y: 0,
    length: 12,
    width: 9,
  }).project;
  expect(chambers[1]!.input.like).toEqual(like);
});

it('has the refrigerant of the first one, but a charge and pipes of its own', () => {
  const project = firstWith((input) => {
    input.equipment = { refrigerant: 'R449A', chargeKg: 25, pipeAuto: false, pipeLength: 45 };
  });
  const drawn = addRoomAt(project, 'chamber', { x: 100, y: 0, length: 4, width: 3 }).project;
  const { design, equipment } = systemOf(drawn, drawn.activeId);
  expect(equipment.refrigerant).toBe('R449A');
  expect(equipment.pipeLength).toBe(planOfRoom(drawn, drawn.activeId).routeM);
  expect(design.leak).toMatchObject({ byPassport: false, chargeKg: design.charge.kg });
});

it.each([
  { goods: 'tbal:Сыры', storage: undefined, kg: 137_000 },
  { goods: 'usda:carrot', storage: undefined, kg: 20_000 },
  { goods: 'tbal:Сыры', storage: { kind: 'racks', massManual: true }, kg: 137_000 },
  { goods: 'usda:carrot', storage: { kind: 'racks' }, kg: 20_880 }, // as much as the racks hold
  { goods: 'tbal:Сыры', storage: undefined, mode: 'cooling', kg: 137_000 },
  { goods: 'usda:carrot', storage: undefined, mode: 'cooling', kg: 20_000 },
] as const)(
  'after 137 t of cheese, $storage $mode, has $kg kg of $goods',
  ({ goods, storage, kg, ...one }) => {
    const project = firstWith((input) => {
      chooseProduct(input, 'tbal:Сыры');
      if ('mode' in one) setMode(input, one.mode);
      input.products[0]!.storedMass = 137_000;
      if (storage) input.storage = { kind: 'racks', massManual: true };
    });
    const drawn = addRoomAt(project, 'chamber', { x: 100, y: 0, length: 12, width: 8 }).project;
    const { chambers } = editChamberInput(drawn, drawn.activeId, (input) => chooseProduct(input, goods));
    expect(chambers[1]!.input.storage).toEqual(storage);
    expect(chambers[1]!.input.products[0]!.storedMass).toBe(kg);
  },
);

it('has the work of the last room for the same, whatever the first one is for', () => {
  const rect = { x: 100, y: 0, length: 12, width: 9 };
  const withWorkshop = (project: ReturnType<typeof newProject>, x: number, change: Change) => {
    const drawn = addRoomAt(project, 'chamber', { ...rect, x }).project;
    return editChamberInput(drawn, drawn.activeId, (input) => {
      setPurpose(input, 'workshop');
      change(input);
    });
  };
  const store = firstWith(({ internal }) => (internal.forkliftKw = 3));
  const one = withWorkshop(store, 100, ({ internal, door }) => {
    internal.people = 12;
    door.passesPerDay = 90;
  });
  const { internal, door } = withWorkshop(one, 200, () => {}).chambers[2]!.input;
  expect([internal.people, internal.forkliftKw, door.passesPerDay]).toEqual([12, 0, 90]);
});

it.each<[what: string, kw: number, rooms: [PurposeId, typedKw?: number][]]>([
  ['a store after a dispatch room', 0, [['dispatch', 10], ['frozen']]],
  ['the second store after a dispatch room', 10, [['dispatch'], ['frozen', 10], ['frozen']]],
  ['a dispatch room after a store', 10, [['frozen', 10], ['dispatch']]],
  ['the second dispatch room after a store', 0, [['frozen', 10], ['dispatch', 0], ['dispatch']]],
])('%s has %d kW of forklifts', (_, kw, rooms) => {
  let project = newProject();
  for (const [i, [purpose, typedKw]] of rooms.entries()) {
    if (i > 0) project = addRoomAt(project, 'chamber', { x: 100 * i, y: 0, length: 12, width: 9 }).project;
    project = editChamberInput(project, project.activeId, (input) => {
      setPurpose(input, purpose);
      if (typedKw !== undefined) input.internal.forkliftKw = typedKw;
    });
  }
  expect(project.chambers.at(-1)!.input.internal.forkliftKw).toBe(kw);
});

it.each<[PurposeId, forkliftKw: number]>([
  ['frozen', 3],
  ['dispatch', 3],
  ['workshop', 0],
])('after a store with a forklift, a room for other goods, %s, has %d kW', (purpose, forkliftKw) => {
  const project = firstWith(({ internal }) => Object.assign(internal, { forkliftKw: 3 }));
  const { project: drawn } = addRoomAt(project, 'chamber', { x: 100, y: 0, length: 12, width: 9 });
  const { chambers } = editChamberInput(drawn, drawn.activeId, (input) => {
    setPurpose(input, purpose);
    chooseProduct(input, 'tbal:Свинина');
  });
  expect(chambers[1]!.input.internal.forkliftKw).toBe(forkliftKw);
});

it.each([
  ['СВ', 'СВ'], // of the building
  ['ПР', undefined], // of the work
] as const)('after a store with %s a workshop has %s', (kind, expected) => {
  const { project } = addRoomAt(
    firstWith(({ door }) => (door.kind = kind)),
    'chamber',
    { x: 100, y: 0, length: 12, width: 9 },
  );
  const { chambers } = editChamberInput(project, project.activeId, (input) => setPurpose(input, 'workshop'));
  expect(chambers[1]!.input.door.kind).toBe(expected);
});

it.each<[PurposeId, hours?: number, batches?: number]>([
  ['blastFreeze', 4, 5],
  ['blastChill', 8],
  ['frozen'],
])('after a blast freezer, a room for %s treats a batch for %d h', (purpose, hours, batches) => {
  const project = firstWith((input) => {
    setPurpose(input, 'blastFreeze');
    Object.assign(input.products[0]!, { processHours: 4, batchesPerDay: 5 });
  });
  const drawn = addRoomAt(project, 'chamber', { x: 100, y: 0, length: 6, width: 6 }).project;
  const { chambers } = editChamberInput(drawn, drawn.activeId, (input) => setPurpose(input, purpose));
  const { processHours, batchesPerDay } = chambers[1]!.input.products[0]!;
  expect([processHours, batchesPerDay]).toEqual([hours, batches]);
});

it.each([
  { choices: ['purpose', 'product'], air: { tRoom: 0.5, rhRoom: 99 } },
  { choices: ['product', 'purpose'], air: { tRoom: 0.5, rhRoom: 99 } },
  { choices: ['product'], air: { tRoom: 12, rhRoom: 68 } },
])('after a workshop at 12 °C has the air of a store or of a workshop: $choices', ({ choices, air }) => {
  const project = firstWith((input) => {
    setPurpose(input, 'workshop');
    setRoomT(input, 12);
  });
  const drawn = addRoomAt(project, 'chamber', { x: 100, y: 0, length: 12, width: 9 }).project;
  const { chambers } = editChamberInput(drawn, drawn.activeId, (input) => {
    for (const choice of choices) {
      if (choice === 'purpose') setPurpose(input, 'produce');
      else chooseProduct(input, 'usda:carrot');
    }
  });
  expect(chambers[1]!.input.room).toMatchObject(air);
});

it.each([
  ['tbal:Рыба постная', -21],
  ['tbal:Молоко', 4],
])('after fish at -21 °C in a room "by temperature", has %s at %d °C', (key, tRoom) => {
  const project = firstWith((input) => {
    chooseProduct(input, 'tbal:Рыба постная');
    setRoomT(input, -21);
  });
  const drawn = addRoomAt(project, 'chamber', { x: 100, y: 0, length: 12, width: 9 }).project;
  const { chambers } = editChamberInput(drawn, drawn.activeId, (input) => {
    setHumidity(input, 80);
    if (key !== input.products[0]!.key) chooseProduct(input, key);
  });
  expect(chambers[1]!.input.room.tRoom).toBe(tRoom);
});

it('takes goods cold and with the same forklifts from the room that cools them', () => {
  const project = firstWith((input) => {
    setPurpose(input, 'produce');
    setMode(input, 'cooling');
    input.products[0]!.tIn = 25;
    input.internal.forkliftKw = 3;
  });
  const { chambers } = addRoomAt(project, 'chamber', { x: 100, y: 0, length: 12, width: 6 }).project;
  const { mode, products, internal } = chambers[1]!.input;
  expect([mode, products[0]!.tIn, products[0]!.storedMass, internal.forkliftKw]).toEqual([
    'storage',
    4,
    20_000,
    3,
  ]);
});

it('takes wine no colder into its store than usual after a dispatch room to which it comes cold', () => {
  const project = firstWith((input) => {
    chooseProduct(input, 'own:Вино');
    setPurpose(input, 'dispatch');
    setArrival(input, 5);
  });
  const drawn = addRoomAt(project, 'chamber', { x: 100, y: 0, length: 12, width: 6 }).project;
  const { chambers } = editChamberInput(drawn, drawn.activeId, (input) => setPurpose(input, 'auto'));
  expect(chambers[1]!.input.products[0]).toMatchObject({ tIn: 15, tOut: 12 });
});

it.each([
  [-60, -50],
  [-25, -18],
  [2, 4],
])('after a store at -60 °C with goods at -50 °C, one at %d °C gets them at %d °C', (tRoom, tIn) => {
  const project = firstWith((input) => {
    chooseProduct(input, 'tbal:Тунец');
    setRoomT(input, -60);
    input.products[0]!.tIn = -50;
  });
  const drawn = addRoomAt(project, 'chamber', { x: 100, y: 0, length: 12, width: 9 }).project;
  const { chambers } = editChamberInput(drawn, drawn.activeId, (input) => {
    if (tRoom > -60) setPurpose(input, tRoom < 0 ? 'frozen' : 'chilled');
    setRoomT(input, tRoom);
  });
  expect(chambers[1]!.input.products[0]!.tIn).toBe(tIn);
});

it.each([
  { length: 12, width: 9, kind: 'pallets' },
  { length: 3, width: 2.5, kind: 'shelves' },
])('puts goods on $kind in $length × $width m after a store with pallets', ({ length, width, kind }) => {
  const project = firstWith((input) => (input.storage = { kind: 'pallets' }));
  const { chambers } = addRoomAt(project, 'chamber', { x: 100, y: 0, length, width }).project;
  expect(chambers[1]!.input.storage).toEqual({ kind });
  expect(chambers[1]!.input.products[0]!.storedMass).toBeGreaterThan(0);
});

/** Off by more than this, a load spoils the choice of the equipment. */
const MOST = { share: 0.35, kw: 2 };

it.each<[PurposeId, product: string, length: number, width: number, storedKg: number, dailyKg: number]>([
  ['frozen', 'говяд', 6, 6, 10_000, 1000],
  ['chilled', 'говяд', 9, 6, 10_000, 1500],
  ['auto', 'говяд', 9, 6, 10_000, 1500],
  ['chilled', 'молоко', 4, 3, 2000, 600],
  ['workshop', 'говяд', 8, 6, 0, 1000],
])(
  '%s, %s, %d × %d m: its load is its own, or its checks say why not',
  (purpose, name, length, width, storedMass, mass) => {
    const { key } = catalogProducts.find(({ nameRu }) => nameRu.toLowerCase().includes(name))!;
    const drawBeside = (change: Change) => {
      const added = addRoomAt(firstWith(change), 'chamber', { x: 100, y: 0, length, width }).project;
      return editChamberInput(added, added.activeId, (input) => {
        setPurpose(input, purpose);
        chooseProduct(input, key);
        Object.assign(input.products[0]!, { storedMass, mass });
        if (input.storage) input.storage.massManual = true;
      });
    };
    const remarksOf = (project: ReturnType<typeof drawBeside>) =>
      [
        ...collectChecks(project, 0).filter(({ code }) => code !== 'coolersNotInOrder'),
        ...manualOverrides(project),
      ]
        .filter((one) => ('code' in one ? REMARK_SCREENS[one.code] : one.screen) !== 'equipment')
        .filter(({ chamberId }) => chamberId === project.activeId)
        .map(({ text }) => text);
    const usual = drawBeside(() => {});
    const { q0 } = balanceOf(usual, usual.activeId);
    const known = remarksOf(usual);
    const silent = Object.entries(ORDINARY).flatMap(([field, changes]) =>
      changes.flatMap((change) => {
        const project = drawBeside(change);
        const kw = balanceOf(project, project.activeId).q0;
        const isOff = Math.abs(kw - q0) > Math.max(MOST.kw, MOST.share * q0);
        const isNamed = remarksOf(project).some((text) => !known.includes(text));
        return isOff && !isNamed
          ? [`${field}: ${kw.toFixed(1)} kW instead of ${q0.toFixed(1)}, ${change}`]
          : [];
      }),
    );
    expect(silent).toEqual([]);
  },
);
