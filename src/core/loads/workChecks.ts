// People, forklifts, busy doors and fresh air that do not suit a room. A new room takes them over from the first one:
// those of a workshop or of a large store would warm the small freezer beside it, too.
import type { ChamberInput, PurposeId } from '../records.ts';
import { doorAir } from '../room/doorSides.ts';
import { alwaysOpen, doorsOf } from '../room/doorTypes.ts';
import { isCooled, purposeIn } from '../room/purpose.ts';
import { floorM2, roomVolume } from '../room/roof.ts';
import { num, sumOf } from '../text/numbers.ts';
import { autoAirChanges } from './airExchange.ts';

/** Purposes of rooms that people only come into for a while. */
const HARDLY_ENTERED: readonly PurposeId[] = ['chilled', 'produce', 'frozen', 'blastChill', 'blastFreeze'];
/** Where no purpose was chosen, it is warmer than this in rooms where people work, °C. */
const WORK_T = 6;
/** More people than this, with less floor for each, work in a workshop. */
const FEW_PEOPLE = { most: 3, m2Each: 20 };
/** Nobody works on less floor. */
const CROWD = { most: 3, m2Each: 4.5 };
/** More kW than a pallet truck has, with less floor for each, belong to the forklifts of a larger room. */
const PALLET_TRUCK = { most: 2, m2Each: 22 };
/** Forklifts only cross a workshop. */
const WORKSHOP_TRUCK = { most: 2, m2Each: 40 };
/** Doors that stand open for more m²·h a day, with less floor for each, lead into a larger room. */
const BUSY_DOORS = { most: 5, m2Each: 6 };
/** From air that is no warmer than this, a door lets in little heat, K. */
const DOOR_K = 10;
/** No store is given fresh air this many times as often as is usual for its volume. */
const MOST_AIR = 3;
/** Fresh air for each person where people work: the usual 60 m³/h, and some more. */
const M3_PER_PERSON = 100;

export function checkWork(input: ChamberInput): string[] {
  if (!isCooled(input)) return [];
  const { people, forkliftKw } = input.internal;
  const { airChangesPerDay = 0 } = input.ventilation;
  const purpose = purposeIn(input);
  const isStore = purpose === 'auto' ? input.room.tRoom <= WORK_T : HARDLY_ENTERED.includes(purpose);
  const isPassedThrough = purpose === 'dispatch' || (purpose === 'auto' && !isStore);
  const floor = floorM2(input);
  const doors = doorsOf(input)
    .filter((door) => alwaysOpen(door) || !isPassedThrough)
    .filter((door) => doorAir(input, door, 'modern').t > input.room.tRoom + DOOR_K)
    .map((door) => ({
      m2: door.width * door.height,
      hours: alwaysOpen(door)
        ? 24
        : (door.passesPerDay * door.secondsPerPass) / 3600 + door.openMinutesPerDay / 60,
    }));
  const openM2h = sumOf(doors.map(({ m2, hours }) => m2 * hours));
  const volume = roomVolume(input);
  const airForPeople = isStore ? 0 : (people * M3_PER_PERSON * 24) / volume;
  const isMuch = (amount: number, { most, m2Each }: typeof FEW_PEOPLE) =>
    amount > most && floor < amount * m2Each;
  const found = [
    ...(isMuch(people, isStore ? FEW_PEOPLE : CROWD) ? [`персонал (${num(people)} чел.)`] : []),
    ...(isMuch(forkliftKw, purpose === 'workshop' ? WORKSHOP_TRUCK : PALLET_TRUCK)
      ? [`погрузчики (${num(forkliftKw, 1)} кВт)`]
      : []),
    ...(isMuch(openM2h, BUSY_DOORS)
      ? [`двери (открыты ${num(sumOf(doors.map(({ hours }) => hours)), 1)} ч в сутки)`]
      : []),
    ...(airChangesPerDay > Math.max(MOST_AIR * autoAirChanges(volume), airForPeople)
      ? [`воздухообмен (${num(airChangesPerDay, 1)} в сутки)`]
      : []),
  ];
  return found.length > 0
    ? [
        `Для такой камеры много тепла дают: ${found.join(', ')}. Проверьте эти данные: новая камера берёт их у первой.`,
      ]
    : [];
}
