// Fans and defrost heat the room that their coolers cool, and the coolers are sized by that heat. Where the
// balance follows the coolers, both are worked out in turn until they agree.
import { balanceFromCoolers, coolerFigures } from '../coolers/design.ts';
import { defrostFollowsCooler, fansFollowCooler } from '../coolers/settings.ts';
import type { CoolerModel } from '../data/coolerModels.ts';
import { calculate } from '../loads/calculate.ts';
import { memoByContent, memoByRef } from '../memo.ts';
import { applySite } from '../plan/site.ts';
import type { Chamber, ChamberInput, FansInput, Site, Steel, WorkingChamber } from '../records.ts';
import { editEquipment, equipmentOf } from '../refrigeration/equipment.ts';
import { isCooled } from '../room/purpose.ts';
import { TOLERANCE } from '../text/numbers.ts';
import { planWarehouse } from './units.ts';

/** The first balance counts the fans by a share of the other gains. */
const FANS_NOT_KNOWN: FansInput = { method: 'detailed', percent: 10, count: 0, powerKwEach: 0 };
const LEAST_ROUNDS = 4;
const MOST_ROUNDS = 12;
/** Q0 has settled when it changes by no more than this share of itself, or of 1 kW. */
const SETTLED = 0.002;

/** The rooms with the site applied, before anything is placed. */
export const chambersOnSite = memoByRef(
  (chambers: readonly Chamber[], site: Site | undefined): readonly WorkingChamber[] =>
    applySite(chambers, site),
);

/**
 * The working list: the rooms with the site and their own coolers applied. Whatever is shown, priced, drawn or
 * printed reads it; every edit goes to the stored rooms. `steel`: what equipment keeps clear of.
 */
export const workingChambers = memoByContent(
  (chambers: readonly Chamber[], site?: Site, steel?: Steel): readonly WorkingChamber[] => {
    const rooms = chambersOnSite(chambers, site);
    return syncCoolerLoads(steel ? rooms.map((room, i) => (i === 0 ? withSteel(room, steel) : room)) : rooms);
  },
);

/** The first room with the steel around all of them. */
const withSteel = memoByContent((room: WorkingChamber, steel: Steel): WorkingChamber => ({ ...room, steel }));

/** Whether the balance of a room takes its fans or its defrost from the room's coolers. */
export function followsCoolers({ input }: { input: ChamberInput }): boolean {
  return isCooled(input) && (fansFollowCooler(input.fans) || defrostFollowsCooler(input.defrost));
}

/** The rooms with the fans and the defrost of the coolers that their balances ask for. */
export function syncCoolerLoads(chambers: readonly WorkingChamber[]): readonly WorkingChamber[] {
  if (!chambers.some(followsCoolers)) return chambers;
  const plans = new Map(planWarehouse(chambers).plans.map((plan) => [plan.chamberId, plan]));
  return chambers.map((chamber) => {
    const plan = plans.get(chamber.id);
    if (!plan || !followsCoolers(chamber)) return chamber;
    return withInput(chamber, withOwnCoolers(chamber.input, plan.coolers.length, plan.throwM));
  });
}

/**
 * The room with this input. The same input gives the same record, so that what was worked out for a room stays known.
 */
const withInput = memoByRef(
  (chamber: WorkingChamber, input: ChamberInput): WorkingChamber =>
    input === chamber.input ? chamber : { ...chamber, input },
);

/** The input with the loads of its coolers. A room whose balance gives no number keeps its own. */
const withOwnCoolers = memoByRef((input: ChamberInput, count: number, throwM: number): ChamberInput => {
  const { cooler, dtEvap } = equipmentOf(input.equipment);
  let settled = withCoolerLoads(input, { fans: FANS_NOT_KNOWN, defrost: { ...input.defrost, heaterKw: 0 } });
  let { q0 } = calculate(settled);
  for (let round = 1; round <= MOST_ROUNDS; round += 1) {
    const design = coolerFigures(settled, { q0 }, cooler, count, throwM, dtEvap);
    settled = withCoolerLoads(settled, balanceFromCoolers(design));
    const before = q0;
    ({ q0 } = calculate(settled));
    if (!Number.isFinite(q0)) return input;
    if (round >= LEAST_ROUNDS && Math.abs(q0 - before) <= SETTLED * Math.max(1, q0) + TOLERANCE) break;
  }
  return settled;
});

/** The input with these loads where its own follow the coolers; they go on following. */
export function withCoolerLoads(
  input: ChamberInput,
  { fans, defrost }: Pick<ChamberInput, 'fans' | 'defrost'>,
): ChamberInput {
  return {
    ...input,
    ...(fansFollowCooler(input.fans) && { fans: { ...fans, manual: false } }),
    ...(defrostFollowsCooler(input.defrost) && { defrost: { ...defrost, manual: false } }),
  };
}

/** What a catalogue model does to the balance of a room. */
export interface BalanceEffect {
  /** kW, as the powers below. */
  q0: number;
  /** Power of the fans; not a number while the balance counts them by a share. */
  fansKw: number;
  defrostKw: number;
  /** The balance takes its fans or its defrost from the coolers. */
  follows: boolean;
}

export function modelBalanceEffect(
  chambers: readonly WorkingChamber[],
  id: string,
  { brand, model }: CoolerModel,
): BalanceEffect | undefined {
  const chamber = chambers.find((one) => one.id === id);
  if (!chamber) return undefined;
  const { equipment } = chamber.input;
  const cooler = { ...equipment?.cooler, catalogBrand: brand, catalogModel: model };
  const chosen = { ...chamber.input, equipment: editEquipment(equipment, { cooler }) };
  // The model changes neither the place of the coolers nor another room.
  const plan = planWarehouse(chambers).plans.find(({ chamberId }) => chamberId === id);
  const follows = followsCoolers({ input: chosen });
  const input = plan && follows ? withOwnCoolers(chosen, plan.coolers.length, plan.throwM) : chosen;
  const { fans, defrost } = input;
  return {
    q0: calculate(input).q0,
    fansKw: fans.method === 'detailed' ? fans.count * fans.powerKwEach : Number.NaN,
    defrostKw: defrost.enabled ? defrost.heaterKw : 0,
    follows,
  };
}
