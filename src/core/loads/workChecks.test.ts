import { expect, it } from 'vitest';
import type { Door, InternalLoads, PurposeId } from '../records.ts';
import { editEquipment } from '../refrigeration/equipment.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { checkInput } from './checks.ts';

interface Case {
  purpose: PurposeId;
  work?: Partial<InternalLoads>;
  door?: Partial<Door>;
  air?: number;
  t?: number;
  says: string;
}

const gate = { width: 3, height: 3.5, secondsPerPass: 30 };

// 72 m² and 288 m³, whose air is usually changed 70/√288 = 4.1 times a day.
it.each([
  { purpose: 'workshop', work: { people: 14 }, air: 48, says: '' },
  { purpose: 'workshop', work: { people: 17 }, says: 'персонал (17 чел.)' },
  { purpose: 'workshop', work: { people: 2 }, air: 48, says: 'воздухообмен (48 в сутки)' },
  { purpose: 'frozen', work: { people: 14 }, air: 48, says: 'персонал (14 чел.), воздухообмен (48 в сутки)' },
  { purpose: 'frozen', work: { people: 3, forkliftKw: 3 }, air: 12, says: '' },
  { purpose: 'auto', work: { people: 14, forkliftKw: 10 }, says: 'персонал (14 чел.), погрузчики (10 кВт)' },
  { purpose: 'auto', t: 12, work: { people: 14 }, air: 48, says: '' },
  // 10.5 m² for 100 minutes.
  { purpose: 'frozen', door: { ...gate, passesPerDay: 200 }, says: 'двери (открыты 1,7 ч в сутки)' },
  { purpose: 'frozen', door: { ...gate, passesPerDay: 100 }, says: '' },
  { purpose: 'frozen', door: { ...gate, passesPerDay: 200, tBeyond: -18 }, says: '' },
  { purpose: 'dispatch', door: { ...gate, passesPerDay: 200 }, says: '' },
  { purpose: 'dispatch', door: { kind: 'ПР' }, says: 'двери (открыты 24 ч в сутки)' },
  { purpose: 'dispatch', door: { kind: 'ПР', byOthers: true }, says: '' },
] satisfies Case[])(
  '$purpose, $t °C, $work, door $door, air $air times a day: "$says"',
  ({ purpose, work, door, air, t = 1.5, says }: Case) => {
    const input = defaultInput();
    input.room.tRoom = t;
    Object.assign(input.internal, work);
    Object.assign(input.door, door);
    if (air !== undefined) input.ventilation.airChangesPerDay = air;
    input.equipment = editEquipment(undefined, { cooler: { purpose } });
    expect(checkInput(input)).toEqual(
      says ? [{ area: 'internal', text: expect.stringContaining(`много тепла дают: ${says}. `) }] : [],
    );
  },
);
