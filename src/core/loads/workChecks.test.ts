import { expect, it } from 'vitest';
import type { InternalLoads, PurposeId } from '../records.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { infiltration } from './airExchange.ts';
import { forklifts, people } from './internal.ts';
import { contextOf, type LoadItem } from './items.ts';
import { checkWork } from './workChecks.ts';

interface Case {
  purpose: PurposeId;
  internal?: Partial<InternalLoads>;
  passesPerDay?: number;
  /** Heat of all that is not work, kW. */
  rest: number;
  says?: string;
}

// At 2 °C each person gives 0.26 kW, one of them as usual. Of 0.69 kW through a door that is open for 200 passes
// instead of 20, nine tenths are beyond the usual.
it.each<Case>([
  { purpose: 'chilled', internal: { forkliftKw: 2 }, rest: 2.7, says: 'погрузчики (2 кВт)' },
  { purpose: 'chilled', internal: { forkliftKw: 2 }, rest: 2.8 },
  { purpose: 'dispatch', internal: { forkliftKw: 2 }, rest: 1, says: 'погрузчики (2 кВт)' },
  { purpose: 'dispatch', internal: { forkliftKw: 2 }, rest: 1.1 },
  { purpose: 'none', internal: { forkliftKw: 2 }, rest: 1 },
  { purpose: 'chilled', internal: { people: 11 }, rest: 3.6, says: 'персонал (11 чел.)' },
  { purpose: 'chilled', internal: { people: 11 }, rest: 3.7 },
  { purpose: 'workshop', internal: { people: 11 }, rest: 0.1 },
  { purpose: 'chilled', passesPerDay: 200, rest: 0.5, says: 'двери (открыты 0,8 ч в сутки)' },
  { purpose: 'chilled', passesPerDay: 200, rest: 0.7 },
  {
    purpose: 'chilled',
    internal: { people: 6, forkliftKw: 2 },
    rest: 3,
    says: 'персонал (6 чел.), погрузчики (2 кВт)',
  },
])(
  '$purpose, $internal, $passesPerDay passes and $rest kW of other heat: "$says"',
  ({ purpose, internal, passesPerDay = 0, rest, says }) => {
    const input = defaultInput();
    input.room.tRoom = 2;
    input.equipment = { cooler: { purpose } };
    Object.assign(input.internal, internal);
    input.door.passesPerDay = passesPerDay;
    const ctx = contextOf(input);
    const walls: LoadItem = { id: 'walls', title: '', kw: rest, enabled: true, steps: [] };
    const loads = [walls, people(input, ctx), forklifts(input, ctx), infiltration(input, ctx)];
    expect(checkWork(input, loads).map(({ text }) => text)).toEqual(
      says ? [`Для такой камеры много тепла дают: ${says}. Проверьте эти данные.`] : [],
    );
  },
);
