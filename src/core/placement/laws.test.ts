// What holds for the equipment on every plan that can be drawn. More by hand:
// PLANS=5000 vitest run src/core/placement/laws
import { describe, expect, it } from 'vitest';
import { randomFrom, randomPlan, redrawn } from '../../../tools/objects/randomPlans.ts';
import { projectLoads } from '../loads/projectLoads.ts';
import { DEFAULT_SITE_BUILDING } from '../plan/building.ts';
import { syncLinks } from '../plan/links.ts';
import type { Chamber, EquipmentInput, PlanPoint, PurposeId } from '../records.ts';
import { isCooled } from '../room/purpose.ts';
import { syncCoolerLoads, workingChambers } from './coolerLoads.ts';
import { dropCondenser, dropCooler, dropUnit } from './dragging.ts';
import { planWarehouse, type UnitPlan } from './units.ts';
import { pipeDistance } from './wallRuns.ts';

const PLANS = Number(process.env.PLANS ?? 40);
const PURPOSES: PurposeId[] = ['auto', 'chilled', 'produce', 'frozen', 'blastFreeze', 'workshop', 'none'];

describe.each(Array.from({ length: PLANS }, (_, seed) => seed + 1))('plan %i', (seed) => {
  const random = randomFrom(seed);
  const rooms = syncLinks(equipped(randomPlan(random), random));
  const building = { ...DEFAULT_SITE_BUILDING, length: 30, width: 20 };
  const site = random(4) === 0 ? ({ kind: 'reconstruction', building } as const) : undefined;
  const given = JSON.stringify(rooms);
  const working = workingChambers(rooms, site);
  const { plans } = planWarehouse(working);

  it('gives every cooled room its equipment and leaves the rooms as they were', () => {
    expect(plans.map(({ chamberId }) => chamberId)).toEqual(
      rooms.filter(({ input }) => isCooled(input)).map(({ id }) => id),
    );
    expect(JSON.stringify(rooms)).toBe(given);
    const everyLength = plans.flatMap(({ routeM, pipeM, branchM, throwM }) => [
      routeM,
      pipeM,
      throwM,
      branchM + 1,
    ]);
    expect(everyLength.every((length) => length > 0 && length < 1000)).toBe(true);
  });

  it('runs pipes along x and y only', () => {
    for (const path of plans.flatMap(({ route }) => route)) {
      for (const [i, { x, y }] of path.slice(1).entries()) {
        expect(Math.min(Math.abs(x - path[i]!.x), Math.abs(y - path[i]!.y))).toBeLessThan(0.011);
      }
    }
  });

  it('keeps the units that it places apart, or says where they are not', () => {
    const ground = plans.filter(({ outdoor }) => outdoor.kind !== 'roof');
    // In the order of planning: what was placed by hand comes first.
    const inTurn = [
      ...ground.filter(({ auto }) => !auto.outdoor),
      ...ground.filter(({ auto }) => auto.outdoor),
    ];
    for (const [i, { auto, remarks, outdoor, machine }] of inTurn.entries()) {
      const isCrowded = inTurn
        .slice(0, i)
        .some((other) => pipeDistance(other.outdoor, outdoor) < 1.79 - 1e-9);
      if (!auto.outdoor || !isCrowded) continue;
      expect(remarks.map(({ code }) => code)).toContain(machine ? 'machineRoomFull' : 'unitAtUnit');
    }
  });

  it('finds a dragged piece where it was let go, and the others where they were', () => {
    const plan = plans[random(plans.length)];
    if (!plan) return;
    const { chamberId: id, coolers } = plan;
    const point = { x: random(400) / 10 - 10, y: random(400) / 10 - 10 };
    const replanned = (equipment: EquipmentInput): UnitPlan => {
      const edited = rooms.map((one) =>
        one.id === id ? { ...one, input: { ...one.input, equipment } } : one,
      );
      return planWarehouse(workingChambers(edited, site)).plans.find(({ chamberId }) => chamberId === id)!;
    };
    // Shares are stored to 0.01 of a wall, offsets to 0.1 m.
    const isAt = (found: PlanPoint, wanted: PlanPoint) =>
      expect(pipeDistance(found, wanted)).toBeLessThan(0.31);

    const moved = random(coolers.length);
    const withCooler = replanned(dropCooler(working, id, moved, point)!);
    // In a machine room the unit keeps to that room, not to its point.
    if (!plan.machine) isAt(withCooler.outdoor, plan.outdoor);
    for (const [i, cooler] of withCooler.coolers.entries()) if (i !== moved) isAt(cooler, coolers[i]!);

    const stored = dropUnit(working, id, point)!;
    const withUnit = replanned(stored);
    for (const [i, cooler] of withUnit.coolers.entries()) isAt(cooler, coolers[i]!);
    if ('x' in (stored.outdoorUnit as object)) isAt(withUnit.outdoor, point);
    else expect(withUnit.outdoor.anchor).toEqual(stored.outdoorUnit);

    const withCondenser = dropCondenser(working, id, point);
    expect(withCondenser !== undefined).toBe(plan.machine !== undefined);
    if (withCondenser) isAt(replanned(withCondenser).outdoor, plan.outdoor);
  });

  it('gives every room the same load, however the plan is drawn', () => {
    // The first of two old walls behind one new wall, equally long, counts where nothing else stands.
    const plain = equipped(randomPlan(randomFrom(seed)), random).map(
      ({ input: { existingRoom: _, ...input }, ...chamber }) => ({ ...chamber, input }),
    );
    const loadsOf = (chambers: Chamber[]) =>
      projectLoads(workingChambers(syncLinks(chambers), undefined)).rows.map(
        ({ id, result }): [string, number] => [id, result.q0],
      );
    const expected = loadsOf(plain);
    for (const other of [redrawn(plain, 'turned'), redrawn(plain, 'mirrored'), plain.toReversed()]) {
      const loads = new Map(loadsOf(other));
      for (const [id, q0] of expected) expect(loads.get(id), id).toBeCloseTo(q0, 6);
    }
  });

  it('changes nothing when the balance with its coolers is worked out again', () => {
    expect(syncCoolerLoads(working)).toEqual(working);
  });
});

/** The rooms with purposes, a few with settings of their own, sometimes with a machine room. */
function equipped(chambers: Chamber[], random: (n: number) => number): Chamber[] {
  const withMachineRoom = random(3) === 0;
  return chambers.map(({ input, ...chamber }, i) => {
    const equipment: EquipmentInput = {
      cooler: { purpose: PURPOSES[random(PURPOSES.length)]! },
      ...(random(5) === 0 && { evaporators: 1 + random(6) }),
      ...(random(8) === 0 && { outdoorUnit: { x: random(20) - 5, y: -2 - random(5) } }),
      ...(random(8) === 0 && { unitPlace: 'outdoor' }),
    };
    const isMachineRoom = withMachineRoom && i === 0;
    const marks = isMachineRoom ? ({ existingRoom: true, machineRoom: true } as const) : {};
    return { ...chamber, input: { ...input, equipment, ...marks } };
  });
}
