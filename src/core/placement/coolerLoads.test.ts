import { expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { findModel } from '../coolers/coolerCatalog.ts';
import { calculate } from '../loads/calculate.ts';
import { syncLinks } from '../plan/links.ts';
import { applySite } from '../plan/site.ts';
import type { Chamber, ChamberInput, LoadId, PurposeId } from '../records.ts';
import { modelBalanceEffect, syncCoolerLoads, workingChambers } from './coolerLoads.ts';
import { planWarehouse } from './units.ts';

const OTHER_LOADS: LoadId[] = [
  ...(['coldWalls', 'ventilation', 'infiltration', 'coldDoors', 'product', 'coldProduct'] as const),
  ...(['respiration', 'lighting', 'people', 'forklifts', 'doors'] as const),
];

interface Store {
  tRoom: number;
  rhRoom: number;
  purpose: PurposeId;
  wallsKw: number;
}
const FREEZER: Store = { tRoom: -20, rhRoom: 90, purpose: 'frozen', wallsKw: 6 };
const CHILLED: Store = { tRoom: 2, rhRoom: 85, purpose: 'chilled', wallsKw: 10 };

/** A room that takes heat through its walls, and what its coolers bring. */
function store({ tRoom, rhRoom, purpose, wallsKw }: Store, changes: Partial<ChamberInput> = {}): Chamber {
  const chamber = room(purpose, [0, 0], [12, 6, 4], {
    tRoom,
    noDoors: true,
    disabled: OTHER_LOADS,
    overrides: { walls: wallsKw },
    safetyFactor: 1,
    runHours: 24,
    equipment: { cooler: { purpose } },
    ...changes,
  });
  chamber.input.room.rhRoom = rhRoom;
  return chamber;
}

function settled(...chambers: Chamber[]) {
  return workingChambers(syncLinks(chambers), undefined);
}

it.each([
  { what: FREEZER, fanKw: 0.345, heaterKw: 5.2, q0: 6.489 },
  { what: CHILLED, fanKw: 0.648, heaterKw: 0, q0: 10.648 },
])('agrees on fans, defrost and Q0: $what.purpose', ({ what, fanKw, heaterKw, q0 }) => {
  const [chamber] = settled(store(what));
  const { fans, defrost } = chamber!.input;
  expect(fans).toMatchObject({ method: 'detailed', count: 1, powerKwEach: fanKw, manual: false });
  expect(defrost).toMatchObject({ enabled: heaterKw > 0, heaterKw, manual: false });
  expect(calculate(chamber!.input).q0).toBeCloseTo(q0, 3);
});

it('leaves alone what the engineer has set', () => {
  const fans = { method: 'detailed', percent: 10, count: 3, powerKwEach: 0.5, manual: true } as const;
  const defrost = {
    enabled: true,
    heaterKw: 4,
    cyclesPerDay: 2,
    minutesPerCycle: 20,
    fractionToRoom: 0.5,
    manual: true,
  };
  const [ownFans] = settled(store(FREEZER, { fans }));
  expect(ownFans!.input.fans).toBe(fans);
  expect(ownFans!.input.defrost.heaterKw).toBeGreaterThan(5.2);
  const [ownDefrost] = settled(store(FREEZER, { defrost }));
  expect(ownDefrost!.input.defrost).toBe(defrost);
  expect(ownDefrost!.input.fans.count).toBe(1);
});

it('gives rooms without coolers to follow back as they are', () => {
  const manual = {
    fans: { ...store(CHILLED).input.fans, manual: true },
    defrost: { ...store(CHILLED).input.defrost, manual: true },
  };
  const office = { ...store(CHILLED, { equipment: { cooler: { purpose: 'none' } } }), id: 'office' };
  const old = { ...store(CHILLED, { existingRoom: true }), id: 'old' };
  const byHand = { ...store(CHILLED, manual), id: 'by hand' };
  const still = applySite(syncLinks([office, old, byHand]));
  expect(syncCoolerLoads(still)).toBe(still);
  const mixed = applySite(syncLinks([office, store(FREEZER), byHand]));
  const synced = syncCoolerLoads(mixed);
  expect(synced[0]).toBe(mixed[0]);
  expect(synced[2]).toBe(mixed[2]);
  expect(synced[1]).not.toBe(mixed[1]);
});

it('works out again only what an edit has changed', () => {
  const rooms = syncLinks([store(CHILLED), { ...store(FREEZER), place: { x: 30, y: 0 } }]);
  const before = workingChambers(rooms, undefined);
  expect(workingChambers(rooms, undefined)).toBe(before);
  // The plan made for the coolers serves the result too: a copy is planned anew.
  expect(planWarehouse(before)).toEqual(planWarehouse([...before]));
  const [first, second] = rooms as [Chamber, Chamber];
  const warmer = { ...first, input: { ...first.input, room: { ...first.input.room, tRoom: 4 } } };
  const after = workingChambers(syncLinks([warmer, second]), undefined);
  expect(after[0]).not.toBe(before[0]);
  expect(after[1]).toBe(before[1]);
});

it('keeps the settings of a room whose balance gives no number', () => {
  const [chamber] = settled(store(FREEZER, { runHours: 0 }));
  expect(chamber!.input.fans).toEqual(store(FREEZER).input.fans);
});

it('says what a model does to the balance, as if it had been chosen', () => {
  const model = findModel('SBE-66-250L')!;
  const rooms = settled(store(FREEZER));
  const cooler = { purpose: 'frozen', catalogBrand: model.brand, catalogModel: model.model } as const;
  const [chosen] = settled(store(FREEZER, { equipment: { cooler } }));
  const { fans, defrost } = chosen!.input;
  expect(modelBalanceEffect(rooms, 'frozen', model)).toEqual({
    q0: calculate(chosen!.input).q0,
    fansKw: fans.powerKwEach,
    defrostKw: defrost.heaterKw,
    follows: true,
  });
  expect(fans.powerKwEach).not.toBe(rooms[0]!.input.fans.powerKwEach);
  expect(modelBalanceEffect(rooms, '?', model)).toBeUndefined();
});
