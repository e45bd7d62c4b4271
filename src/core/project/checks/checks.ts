// What is wrong with the project: one list, from which the line at the foot and every badge are counted.
import { buildRemarks } from '../../construction/buildChecks.ts';
import { hallHangerRemarks } from '../../construction/panels/hallHangers.ts';
import type { CalcResult } from '../../loads/calculate.ts';
import { balanceRemarks } from '../../loads/projectLoads.ts';
import { memoByRef } from '../../memo.ts';
import { roomSystems } from '../../placement/roomSystems.ts';
import { overlappingChambers, tooHighInside } from '../../plan/innerRooms.ts';
import { standingRooms } from '../../plan/standingRooms.ts';
import { isNamedIn } from '../../proposal/ownLines.ts';
import type { CostSettings, KpState, ProjectMeta, ProjectState, WorkingChamber } from '../../records.ts';
import { inRoom, isFault, REMARK_SCREENS, type Remark, remark } from '../../remark.ts';
import { SCREEN_TITLES, type ScreenId } from '../../screens.ts';
import { storageLayout } from '../../storage/storage.ts';
import { sumOf } from '../../text/numbers.ts';
import { sentence } from '../../text/words.ts';
import { isBuilt, type StageId } from '../objectTypes.ts';
import { workingRooms } from '../workingRooms.ts';
import { type ChamberStep, isChamberStep, LOAD_STEP, stageById } from '../workspace.ts';
import { arrivalChecks } from './arrivalChecks.ts';
import { currencyChecks } from './currencyChecks.ts';
import { placeChecks } from './placeChecks.ts';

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
): readonly Remark[] {
  const { build, cost } = project;
  const rooms = workingRooms(project);
  const { plan, steps, general } = balanceChecks(rooms);
  return [
    ...plan,
    ...overlapChecks(rooms),
    ...unsoldRooms(rooms, cost?.kp.extra),
    ...placeChecks(project, rooms),
    ...steps,
    ...arrivalChecks(rooms),
    ...storageChecks(rooms),
    ...equipmentChecks(rooms),
    ...general,
    ...hallHangerRemarks(rooms, build),
    ...missingPrices(unpriced),
    ...currencyChecks(project.meta, cost?.settings),
    ...stale,
    ...(build && isBuilt(project) ? buildRemarks(rooms, build) : []),
  ].filter(isFault);
}

/** The place of a remark as the user reads it: "Камера 1 · Ограждения и двери". */
export function whereOf({ code, chamberId }: Remark, rooms: readonly { id: string; name: string }[]): string {
  const screen = REMARK_SCREENS[code];
  const room = rooms.find(({ id }) => id === chamberId);
  if (!room) return SCREEN_TITLES[screen];
  return `${room.name} · ${screen === 'rooms' ? 'Планировка' : SCREEN_TITLES[screen]}`;
}

/** How many faults of a room, a screen or a stage there are. */
export function countChecks(
  checks: readonly Remark[],
  of: { chamberId?: string; screen?: ScreenId; stage?: StageId },
): number {
  const screens = of.screen ? [of.screen] : of.stage && stageById(of.stage).screens;
  return sumOf(
    checks
      .filter(({ chamberId }) => of.chamberId === undefined || chamberId === of.chamberId)
      .filter(({ code }) => screens === undefined || screens.includes(REMARK_SCREENS[code]))
      .map(({ count = 1 }) => count),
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

/** What the balances of the rooms to be built say: on the plan, in their steps, and once for the whole object. */
const balanceChecks = memoByRef((rooms: readonly WorkingChamber[]) => {
  const all = newRooms(rooms).flatMap((room) => inRoom(room.id, balanceRemarks(room.input)));
  const plan = all.filter(({ code }) => REMARK_SCREENS[code] === 'rooms');
  const steps = all.filter(({ code }) => isChamberStep(REMARK_SCREENS[code]));
  const others = all.filter((one) => !plan.includes(one) && !steps.includes(one));
  const general = new Map(others.map(({ chamberId: _, ...one }) => [one.text, one]));
  return { plan, steps, general: [...general.values()] };
});

const overlapChecks = memoByRef((rooms: readonly WorkingChamber[]): Remark[] =>
  overlappingChambers(rooms).flatMap(([one, other]) => {
    const [inner, around] = tooHighInside(one, other, rooms) ?? [];
    const fault = around
      ? remark('roomNotLower', `стоит внутри «${around.name}», но не ниже: сделайте ниже или передвиньте`)
      : remark('roomsOverlap', `стоит на плане поверх «${other.name}»: передвиньте одно из помещений`);
    return inRoom((inner ?? one).id, [fault]);
  }),
);

/** Goods that have no place, or that nobody gets at. */
const storageChecks = memoByRef((rooms: readonly WorkingChamber[]): Remark[] =>
  newRooms(rooms).flatMap((room) =>
    inRoom(room.id, storageLayout(room.input)?.remarks ?? []).map((one) => ({
      ...one,
      text: sentence(one.text),
    })),
  ),
);

function newRooms(rooms: readonly WorkingChamber[]): WorkingChamber[] {
  return rooms.filter(({ input }) => !input.existingRoom);
}

/** How many checks fail for the coolers of each room, and what is said of its condensing unit. */
const equipmentChecks = memoByRef((rooms: readonly WorkingChamber[]): Remark[] =>
  [...roomSystems(rooms)].flatMap(([id, { coolers, design }]) => {
    const count = coolers.remarks.filter(isFault).length;
    const text = `не пройдено проверок воздухоохладителей: ${count}`;
    const ofCoolers = count > 0 ? [{ ...remark('coolersNotInOrder', text), count }] : [];
    return inRoom(id, [...ofCoolers, ...design.unit.remarks]);
  }),
);

/** Rooms that count as built, unless lines of the engineer's own sell them. */
function unsoldRooms(rooms: readonly WorkingChamber[], extra: KpState['extra']): Remark[] {
  const unsold = standingRooms(rooms).filter(({ room }) => !isNamedIn(extra, room));
  return unsold.flatMap(({ room, sharesWalls }) => {
    const lacks = sharesWalls ? 'ни его, ни стен к нему в цене нет' : 'в цене его нет';
    const sell = room.input.machineRoom
      ? `добавьте его в КП позицией вне расчёта: «${room.name}: контейнер»`
      : 'выберите в «Что это» «без холода (наши панели)»';
    const text = `помещение считается построенным: ${lacks}. Если строим мы, ${sell}.`;
    return inRoom(room.id, [remark('roomNotSold', text)]);
  });
}

function missingPrices(unpriced: number): Remark[] {
  return unpriced === 0 ? [] : [remark('noPrice', `нет цены у ${unpriced} поз., сумма КП занижена`)];
}
