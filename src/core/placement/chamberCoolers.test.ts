import { expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { brief } from '../../../tools/testing/remarks.ts';
import { balanceFromCoolers, type CoolerDesign } from '../coolers/design.ts';
import { syncLinks } from '../plan/links.ts';
import type { ChamberInput, CompressorChoice } from '../records.ts';
import { balanceMatchesCoolers, chamberCoolerDesign } from './chamberCoolers.ts';
import { resolveEquipment } from './resolvedEquipment.ts';

/** At 2 °C with a temperature difference of 7 K. */
function designWith(catalogModel?: string, compressor?: CompressorChoice) {
  const cooler = { purpose: 'chilled', ...(catalogModel && { catalogModel }) } as const;
  const chambers = syncLinks([
    room('к', [0, 0], [12, 6, 4], { equipment: { cooler, ...(compressor && { compressor }) } }),
  ]);
  return chamberCoolerDesign(chambers[0]!.input, { q0: 9 }, resolveEquipment(chambers, 'к'));
}

it('holds the coolers against the condensing unit', () => {
  const unit = (model: string) => ({ brand: 'Bitzer', model });
  const held = ({ remarks }: CoolerDesign) =>
    remarks
      .filter(({ code }) => code === 'coolersWeakerThanUnit')
      .map((one) => `${one.level}: ${brief(one)}`);
  // 18.62 kW are less than 18.70, but by no more than half a per cent.
  expect(held(designWith('F45HC 1108-4', unit('4DES-5Y')))).toEqual([
    'ok: coolersWeakerThanUnit 18,62 18,70 5,0',
  ]);
  expect(held(designWith('SBE-44-240', unit('2CES-4Y')))).toEqual([
    'warn: coolersWeakerThanUnit 1 44 240 9,97 11,42 5,0',
  ]);
  expect(held(designWith('SBE-44-240'))).toEqual([]);
  expect(held(designWith(undefined, unit('2CES-4Y')))).toEqual([]);
});

it('compares the balance with the designed coolers', () => {
  const design = { ...designWith(), fanKwEach: 0.31 };
  const { fans, defrost } = balanceFromCoolers(design);
  const matches = (changes: Partial<Pick<ChamberInput, 'fans' | 'defrost'>>) =>
    balanceMatchesCoolers({ fans, defrost, ...changes }, design);
  expect(matches({})).toBe(true);
  expect(matches({ fans: { ...fans, powerKwEach: 0.3 } })).toBe(true);
  expect(matches({ fans: { ...fans, powerKwEach: 0.33 } })).toBe(false);
  expect(matches({ fans: { ...fans, count: 2 } })).toBe(false);
  expect(matches({ fans: { ...fans, method: 'percent' } })).toBe(false);
  expect(matches({ defrost: { ...defrost, cyclesPerDay: 9 } })).toBe(true); // none of them defrosts
  expect(matches({ defrost: { ...defrost, enabled: !defrost.enabled } })).toBe(false);
});
