// People, forklifts and fresh air that do not suit a room. A new room takes them over from the first one: those of a
// workshop or of a large store would warm the small freezer beside it, too.
import type { ChamberInput, PurposeId } from '../records.ts';
import { isCooled, purposeIn } from '../room/purpose.ts';
import { floorM2, roomVolume } from '../room/roof.ts';
import { num } from '../text/numbers.ts';
import { autoAirChanges } from './airExchange.ts';

/** Purposes of rooms that people only come into for a while. */
const HARDLY_ENTERED: readonly PurposeId[] = ['chilled', 'produce', 'frozen', 'blastChill', 'blastFreeze'];
/** More people than this, with less floor for each, work in a workshop. */
const FEW_PEOPLE = { most: 3, m2Each: 20 };
/** More kW than a pallet truck has, with less floor for each, belong to the forklifts of a larger room. */
const PALLET_TRUCK = { most: 2, m2Each: 15 };
/** No store is given fresh air this many times as often as is usual for its volume. */
const MOST_AIR = 5;

export function checkWork(input: ChamberInput): string[] {
  const { people, forkliftKw } = input.internal;
  const { airChangesPerDay = 0 } = input.ventilation;
  const isStore = HARDLY_ENTERED.includes(purposeIn(input));
  const floor = floorM2(input);
  const isMuch = (amount: number, { most, m2Each }: typeof FEW_PEOPLE) =>
    amount > most && floor < amount * m2Each;
  const found = [
    ...(isStore && isMuch(people, FEW_PEOPLE) ? [`персонал (${num(people)} чел.)`] : []),
    ...(isCooled(input) && isMuch(forkliftKw, PALLET_TRUCK)
      ? [`погрузчики (${num(forkliftKw, 1)} кВт)`]
      : []),
    ...(isStore && airChangesPerDay > MOST_AIR * autoAirChanges(roomVolume(input))
      ? [`воздухообмен (${num(airChangesPerDay, 1)} в сутки)`]
      : []),
  ];
  return found.length > 0
    ? [
        `Для такой камеры много тепла дают: ${found.join(', ')}. Проверьте эти данные: новая камера берёт их у первой.`,
      ]
    : [];
}
