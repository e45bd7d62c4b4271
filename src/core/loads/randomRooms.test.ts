// Rooms of all sizes, kinds and surroundings that the fields of the editor allow. More by hand:
// ROOMS=100000 vitest run src/core/loads/randomRooms
import { expect, it } from 'vitest';
import { catalogProducts } from '../data/catalog.ts';
import type { ChamberInput, Door, LoadId, ProductLoad, SharedDoor, Surface, WallId } from '../records.ts';
import { defaultInput, productLoad } from '../room/defaultInput.ts';
import { WALLS } from '../room/surfaces.ts';
import { type CalcResult, calculate } from './calculate.ts';
import { checkBalance } from './checks.ts';

const ROOMS = Number(process.env.ROOMS ?? 1000);

it(`gives ${ROOMS} rooms a finite balance that adds up, and leaves them as they were`, () => {
  for (let seed = 1; seed <= ROOMS; seed++) {
    const input = randomRoom(seed);
    const before = JSON.stringify(input);
    const result = calculate(input);
    const problem =
      problemOf(result) ??
      problemOf(checkBalance(input, result), 'remarks') ??
      brokenLaw(result) ??
      (JSON.stringify(input) === before ? undefined : 'the input was changed');
    if (problem) expect.fail(`room ${seed}: ${problem}\n${before}`);
  }
});

function brokenLaw(result: CalcResult): string | undefined {
  const { loads, sumAsTbal, credit, q0, q0Daily, peak = 0, qMin = 0 } = result;
  const sum = loads.reduce((kw, item) => kw + item.kw, 0);
  if (Math.abs(sum - sumAsTbal) > 1e-6) return `the items give ${sum}, not ${sumAsTbal} kW`;
  if (credit > 0) return `credits of ${credit} kW`;
  if (q0 !== Math.max(q0Daily, peak) || q0Daily < qMin) return `Q0 is ${q0} kW`;
  const wrongSign = loads.find((item) => (item.credit ? item.kw > 0 : item.kw < 0));
  return wrongSign && `${wrongSign.id} has ${wrongSign.kw} kW`;
}

/** Where a number is not finite or a text shows one that is missing. */
function problemOf(value: unknown, path = 'result'): string | undefined {
  if (typeof value === 'number') return Number.isFinite(value) ? undefined : `${path} is ${value}`;
  if (typeof value === 'string')
    return /undefined|NaN|Infinity|∞|null/.test(value) ? `${path}: ${value}` : undefined;
  if (value === undefined) return `${path} is undefined`;
  for (const [key, inner] of Object.entries(value as object)) {
    const problem = problemOf(inner, `${path}.${key}`);
    if (problem) return problem;
  }
  return undefined;
}

function randomRoom(seed: number): ChamberInput {
  let state = seed * 2_654_435_761;
  const random = () => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return state / 2 ** 32;
  };
  for (let i = 0; i < 5; i++) random();
  /** Often the ends of the range, where faults sit. */
  const within = (low: number, high: number, step = 0.1) => {
    const r = random();
    if (r < 0.1) return low;
    if (r < 0.2) return high;
    return Math.round((low + random() * (high - low)) / step) * step;
  };
  const oneOf = <T>(values: readonly T[]): T => values[Math.floor(random() * values.length)]!;
  const maybe = <T extends object>(fields: T): T | Record<never, never> => (random() < 0.4 ? fields : {});

  const adjacency = () => oneOf(['outdoor', 'adjacentRoom', 'corridor', 'ground'] as const);
  const layers = () => [{ material: 'Сэндвич-панель PIR', lambda: 0.024, thicknessMm: within(0, 400, 10) }];
  const part = (share: number) => ({
    chamberId: oneOf(['c2', '']),
    name: 'Сосед',
    tOutside: within(-60, 40),
    rhOutside: within(10, 100, 1),
    a0: 0,
    a1: within(0, 6),
    lenShare: share,
    share,
    ...maybe({ layers: layers() }),
    ...maybe({ via: 'building' as const }),
  });
  const surface = (known: Surface): Surface => ({
    ...known,
    adjacency: adjacency(),
    tOutside: within(-60, 80),
    layers: layers(),
    ...maybe({
      finish: oneOf(['dark', 'light'] as const),
      sunProtection: oneOf(['cladding', 'shaded'] as const),
    }),
    ...maybe({
      adjacentChamberId: 'c2',
      adjacentName: 'Сосед',
      linkShare: random(),
      linkOffset: within(0, 3),
    }),
    ...maybe({ parts: [part(random() / 2), part(random() / 2)] }),
    ...maybe({ rest: { adjacency: adjacency(), tOutside: within(-60, 40) } }),
    ...maybe({ existingLayers: layers() }),
    ...(random() < 0.1 && { manual: { adjacency: adjacency(), tOutside: within(-60, 80) } }),
    ...(random() < 0.2 && { noPanels: true }),
  });
  const door = (): Door => ({
    width: within(0.5, 10),
    height: within(1, 10),
    protection: oneOf(['none', 'stripCurtain', 'airCurtain']),
    passesPerDay: within(0, 5000, 1),
    secondsPerPass: within(0, 600, 1),
    openMinutesPerDay: within(0, 1440, 1),
    wall: oneOf<WallId>(WALLS),
    position: random(),
    ...maybe({ kind: oneOf(['РДО', 'РДД', 'ОД', 'СВ', 'ПР'] as const) }),
    ...maybe({ byOthers: true as const, gasTight: random() < 0.5 }),
    ...maybe({ tBeyond: within(-60, 40), rhBeyond: within(10, 100, 1) }),
  });
  const shared = (): SharedDoor => ({
    ...door(),
    tBeyond: within(-60, 40),
    rhBeyond: within(10, 100, 1),
    fromId: 'c2',
    fromName: 'Сосед',
    fromIndex: 0,
  });
  const product = (): ProductLoad =>
    productLoad(oneOf(catalogProducts).key, {
      storedMass: within(0, 1e8, 1),
      mass: within(0, 1e7, 1),
      tIn: within(-60, 90),
      tOut: within(-60, 40),
      ...maybe({ processHours: within(0.1, 240), batchesPerDay: within(0, 48, 1) }),
    });
  const ids: LoadId[] = ['walls', 'coldWalls', 'infiltration', 'product', 'lighting', 'coldProduct', 'fans'];

  const base = defaultInput();
  const height = within(1.5, 30);
  return {
    ...base,
    room: {
      length: within(0.5, 300),
      width: within(0.5, 300),
      height,
      tRoom: within(-60, 40),
      rhRoom: within(10, 100, 1),
    },
    climate: { region: '', tOutside: within(-60, 60), rhOutside: within(10, 100, 1) },
    surfaces: base.surfaces.map(surface),
    sun: { enabled: random() < 0.7, wallAAzimuth: within(0, 360, 45) },
    ventilation: maybe({ airChangesPerDay: within(0.1, 50) }),
    door: door(),
    mode: oneOf(['storage', 'cooling', 'freezing']),
    products: [[], [product()], [product(), product()]][Math.floor(random() * 3)]!,
    packaging:
      random() < 0.3 ? [{ material: 'Дерево', cp: 2.72, mass: 1000, tIn: within(-60, 90), tOut: 0 }] : [],
    internal: {
      lightingWPerM2: within(0, 50),
      lightingHours: within(0, 24),
      people: within(0, 500, 1),
      forkliftKw: within(0, 500),
      forkliftFactor: random(),
    },
    fans: { ...base.fans, method: oneOf(['detailed', 'percent']), count: within(0, 20, 1) },
    method: oneOf(['modern', 'tbal']),
    operations: {
      shiftHours: within(1, 24),
      productInflowHours: within(1, 24),
      forkliftHours: within(0, 24),
    },
    defrost: { ...base.defrost, enabled: random() < 0.5 },
    runHours: within(1, 24),
    safetyFactor: within(1, 2, 0.05),
    disabled: random() < 0.2 ? [oneOf(ids)] : [],
    ...maybe({ moreDoors: [door(), door()] }),
    ...(random() < 0.1 && { noDoors: true }),
    ...maybe({ sharedDoors: [shared()] }),
    ...maybe({
      roof: {
        kind: oneOf(['flat', 'shed', 'gable'] as const),
        highM: within(1.5, 30),
        lowWall: oneOf<WallId>(WALLS),
        eaveM: 0.25,
        vergeM: 0.1,
      },
    }),
    ...maybe({ overrides: { [oneOf(ids)]: within(0, 50) } }),
    ...maybe({ inner: { volumeM3: within(0, 1000), floorM2: 0 } }),
    ...maybe({ psychrometrics: oneOf(['ashrae', 'tbalTable'] as const) }),
  };
}
