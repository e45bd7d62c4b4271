import { expect, it } from 'vitest';
import { editEquipment } from '../refrigeration/equipment.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { checkInput } from './checks.ts';

// 72 m² and 288 m³, whose air is usually changed 70/√288 = 4.1 times a day.
it.each([
  { purpose: 'workshop', work: { people: 14 }, air: 48, says: '' },
  { purpose: 'frozen', work: { people: 14 }, air: 48, says: 'персонал (14 чел.), воздухообмен (48 в сутки)' },
  { purpose: 'frozen', work: { people: 3, forkliftKw: 4 }, air: 20, says: '' },
  { purpose: 'auto', work: { forkliftKw: 10 }, air: undefined, says: 'погрузчики (10 кВт)' },
] as const)('$purpose, $work, air $air times a day: "$says"', ({ purpose, work, air, says }) => {
  const input = defaultInput();
  Object.assign(input.internal, work);
  if (air !== undefined) input.ventilation.airChangesPerDay = air;
  input.equipment = editEquipment(undefined, { cooler: { purpose } });
  expect(checkInput(input)).toEqual(
    says ? [{ area: 'internal', text: expect.stringContaining(`много тепла дают: ${says}. `) }] : [],
  );
});
