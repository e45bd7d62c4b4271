// What is wrong with the project: one list, from which the line at the foot and every badge are counted.
import { buildRemarks } from '../../construction/buildRemarks.ts';
import { hallHangerRemarks } from '../../construction/panels/hallHangers.ts';
import type { CalcResult } from '../../loads/calculate.ts';
import { balanceRemarks } from '../../loads/projectLoads.ts';
import { memoByRef } from '../../memo.ts';
import { roomSystems } from '../../placement/roomSystems.ts';
import { overlappingChambers, tooHighInside } from '../../plan/innerRooms.ts';
import { type StandingRoom, standingRooms } from '../../plan/standingRooms.ts';
import { isNamedIn } from '../../proposal/ownLines.ts';
import type { CostSettings, KpState, ProjectMeta, ProjectState, WorkingChamber } from '../../records.ts';
import { isFault, REMARK_SCREENS, type Remark, remark } from '../../remark.ts';
import type { ScreenId } from '../../screens.ts';
import { sumOf } from '../../text/numbers.ts';
import { isBuilt, type StageId } from '../objectTypes.ts';
import { workingRooms } from '../workingRooms.ts';
import { type ChamberStep, isChamberStep, LOAD_STEP, stageById } from '../workspace.ts';
import { arrivalChecks } from './arrivalChecks.ts';
import { type CheckItem, listed } from './checkItem.ts';
import { currencyChecks } from './currencyChecks.ts';
import { placeChecks } from './placeChecks.ts';
import { storageChecks } from './storageChecks.ts';

/** The part of a project that is looked at. */
export type CheckedProject = Pick<ProjectState, 'chambers' | 'site' | 'build'> & {
  meta: Pick<ProjectMeta, 'objectType' | 'country' | 'currency'>;
  cost?: { kp: Pick<KpState, 'extra'>; settings?: Pick<CostSettings, 'vatPct'> };
};

/**
 * Everything to look at, in the order of the list. `unpriced` lines of the estimate have no price; `stale`: what is wrong
 * with the prices that were chosen.
 */
export function collectChecks(
  project: CheckedProject,
  unpriced: number,
  stale: readonly Remark[] = [],
): readonly CheckItem[] {
  const { build, cost } = project;
  const rooms = workingRooms(project);
  const { plan, steps, general } = warningsOf(rooms);
  return [
    ...plan,
    ...standingRooms(rooms)
      .filter(({ room }) => !isNamedIn(cost?.kp.extra, room))
      .map((one) => listed(remark('roomNotSold', unsoldText(one)), one.room)),
    ...placeChecks(project, rooms),
    ...steps,
    ...arrivalChecks(rooms).map((one) =>
      listed(
        one,
        rooms.find(({ id }) => id === one.chamberId),
      ),
    ),
    ...storageChecks(rooms),
    ...equipmentChecks(rooms),
    ...general,
    ...[
      ...hallHangerRemarks(rooms, build),
      ...missingPrices(unpriced),
      ...currencyChecks(project.meta, cost?.settings),
      ...stale,
      ...(build && isBuilt(project) ? buildRemarks(rooms, build) : []),
    ].map((one) => listed(one)),
  ];
}

/** How many of the checks belong to a room, a screen or a stage. */
export function countChecks(
  checks: readonly CheckItem[],
  of: { chamberId?: string; screen?: ScreenId; stage?: StageId },
): number {
  const screens = of.screen ? [of.screen] : of.stage && stageById(of.stage).screens;
  return sumOf(
    checks
      .filter(({ chamberId }) => of.chamberId === undefined || chamberId === of.chamberId)
      .filter(({ screen }) => screens === undefined || screens.includes(screen))
      .map(({ count }) => count),
  );
}

/** What a step decides of a room's heat load; nothing for steps without items and for existing rooms. */
export function stepLoadKw(
  room: WorkingChamber,
  { loads }: CalcResult,
  step: ChamberStep,
): number | undefined {
  const decided = loads.filter(({ id }) => LOAD_STEP[id] === step);
  return decided.length === 0 || room.input.existingRoom ? undefined : sumOf(decided.map(({ kw }) => kw));
}

/**
 * Warnings of the rooms to be built: on the plan, in their steps, and of the whole object, each of these named
 * once.
 */
const warningsOf = memoByRef((rooms: readonly WorkingChamber[]) => {
  const plan: CheckItem[] = [];
  const steps: CheckItem[] = [];
  const general = new Map<string, CheckItem>();
  for (const room of rooms) {
    if (room.input.existingRoom) continue;
    for (const one of balanceRemarks(room.input)) {
      const screen = REMARK_SCREENS[one.code];
      if (screen === 'rooms') plan.push(listed(one, room));
      else if (isChamberStep(screen)) steps.push(listed(one, room));
      else general.set(one.text, listed(one));
    }
  }
  for (const [one, other] of overlappingChambers(rooms)) {
    const [inner, around] = tooHighInside(one, other, rooms) ?? [];
    const fault = around
      ? remark('roomNotLower', `стоит внутри «${around.name}», но не ниже: сделайте ниже или передвиньте`)
      : remark('roomsOverlap', `стоит на плане поверх «${other.name}»: передвиньте одно из помещений`);
    plan.push(listed(fault, inner ?? one));
  }
  return { plan, steps, general: [...general.values()] };
});

/** How many checks fail for the coolers of each room, and every error and warning of its condensing unit. */
const equipmentChecks = memoByRef((rooms: readonly WorkingChamber[]): CheckItem[] => {
  const systems = roomSystems(rooms);
  return rooms.flatMap((room): CheckItem[] => {
    const system = systems.get(room.id);
    if (!system) return [];
    const count = system.coolers.remarks.filter(isFault).length;
    const failed = remark('coolersNotInOrder', `не пройдено проверок воздухоохладителей: ${count}`);
    return [
      ...(count > 0 ? [listed({ ...failed, count }, room)] : []),
      ...system.design.unit.remarks.filter(isFault).map((one) => listed(one, room)),
    ];
  });
});

/** What the price lacks, and how it gets there. */
function unsoldText({ room, sharesWalls }: StandingRoom): string {
  const lacks = sharesWalls ? 'ни его, ни стен к нему в цене нет' : 'в цене его нет';
  const sell = room.input.machineRoom
    ? `добавьте его в КП позицией вне расчёта: «${room.name}: контейнер»`
    : 'выберите в «Что это» «без холода (наши панели)»';
  return `помещение считается построенным: ${lacks}. Если строим мы, ${sell}.`;
}

function missingPrices(unpriced: number): Remark[] {
  return unpriced === 0 ? [] : [remark('noPrice', `нет цены у ${unpriced} поз., сумма КП занижена`)];
}
