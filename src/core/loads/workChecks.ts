// People, forklifts and busy doors that belong to a larger room, or to another one.
import type { ChamberInput } from '../records.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { alwaysOpen, doorsOf } from '../room/doorTypes.ts';
import { isCooled, storesGoods } from '../room/purpose.ts';
import { num, sumOf } from '../text/numbers.ts';
import { infiltration } from './airExchange.ts';
import { forklifts, people } from './internal.ts';
import { type CalcWarning, contextOf, type LoadItem } from './items.ts';

/** Most of a room's heat that work beyond the usual one gives. Through a hall all goods of the object pass. */
const MOST_SHARE = { store: 0.4, hall: 0.6 };
/** What gives less of the heat is not worth a look. */
const LEAST_SHARE = 0.1;

const USUAL = defaultInput();

/** `loads` are the items of the balance. */
export function checkWork(input: ChamberInput, loads: readonly LoadItem[]): CalcWarning[] {
  const { people: workers, forkliftKw } = input.internal;
  const isStore = storesGoods(input);
  const usual = withUsualWork(input);
  const ctx = contextOf(input);
  const all = sumOf(loads.map(peakOf));
  const found = [
    // People work in a hall: that is what it is for.
    ...(isStore ? [{ text: `персонал (${num(workers)} чел.)`, usually: people(usual, ctx) }] : []),
    { text: `погрузчики (${num(forkliftKw, 1)} кВт)`, usually: forklifts(usual, ctx) },
    { text: `двери (открыты ${num(openHours(input), 1)} ч в сутки)`, usually: infiltration(usual, ctx) },
  ].map(({ text, usually }) => {
    const item = loads.find(({ id }) => id === usually.id)!;
    return { text, share: (peakOf(item) - peakOf(usually)) / all };
  });
  const share = sumOf(found.map((one) => Math.max(0, one.share)));
  if (!isCooled(input) || !(share > MOST_SHARE[isStore ? 'store' : 'hall'])) return [];
  const names = found.filter((one) => one.share > LEAST_SHARE).map(({ text }) => text);
  const text = `Для такой камеры много тепла дают: ${names.join(', ')}. Проверьте эти данные.`;
  return [{ area: 'internal', text }];
}

/** Hours a day that the room's own doors stand open, all together. */
function openHours(input: ChamberInput): number {
  return sumOf(
    doorsOf(input).map((door) =>
      alwaysOpen(door) ? 24 : (door.passesPerDay * door.secondsPerPass) / 3600 + door.openMinutesPerDay / 60,
    ),
  );
}

function withUsualWork(input: ChamberInput): ChamberInput {
  const { people: most, forkliftKw } = USUAL.internal;
  const { passesPerDay, secondsPerPass, openMinutesPerDay } = USUAL.door;
  const calm = <D extends ChamberInput['door']>({ kind, ...door }: D) => ({
    ...door,
    ...(kind && kind !== 'ПР' && { kind }),
    passesPerDay,
    secondsPerPass,
    openMinutesPerDay,
  });
  return {
    ...input,
    internal: { ...input.internal, people: Math.min(most, input.internal.people), forkliftKw },
    door: calm(input.door),
    ...(input.moreDoors && { moreDoors: input.moreDoors.map(calm) }),
  };
}

/** Heat in the worst hour of the shift. */
function peakOf({ kw, peakKw = kw, credit }: LoadItem): number {
  return credit ? 0 : peakKw;
}
