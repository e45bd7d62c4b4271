import { expect, it } from 'vitest';
import { chooseProduct, setPurpose } from '../../../core/project/edits/regimeSetters.ts';
import type { ChamberInput } from '../../../core/records.ts';
import { defaultInput } from '../../../core/room/defaultInput.ts';
import { regimeChecks } from './regimeChecks.ts';

function said(input: ChamberInput): string[] {
  return regimeChecks(input).map(({ ok, says }) => {
    const words = says.map((part) => (typeof part === 'string' ? part : `[${part.text}]`));
    return (ok ? '✓ ' : '') + words.join('');
  });
}

function apples(tRoom: number, rhRoom: number): ChamberInput {
  const input = defaultInput();
  input.room = { ...input.room, tRoom, rhRoom };
  return input;
}

it.each([
  [1.5, 93, '✓ Режим для «Яблоки» по USDA AH-66: 1,5 °C, 93 % — середина рекомендованных −1…4 °C, 90–95 %.'],
  [4, 95, '✓ В пределах рекомендованного для «Яблоки»: −1…4 °C, 90–95 % (USDA AH-66).'],
  [4, 96, 'Для «Яблоки» рекомендовано −1…4 °C, 90–95 % (USDA AH-66). [поставить 1,5 °C, 93 %]'],
])('apples at %s °C and %s %%', (t, rh, text) => {
  expect(said(apples(t, rh))).toEqual([text]);
});

it.each([
  [
    'usda:cabbage',
    '«Капуста белокочанная» по USDA AH-66: 0 °C, 99 % — середина рекомендованных 0 °C, 98–100 %.',
  ],
  ['usda:artichoke', '«Артишоки» по USDA AH-66: 0 °C, 95 %.'],
])('writes no range of one number: %s', (key, regime) => {
  const input = apples(1.5, 93);
  chooseProduct(input, key);
  expect(said(input)).toEqual([`✓ Режим для ${regime}`]);
});

it('gives and offers tomatoes a temperature that suits them and their room', () => {
  const input = apples(1.5, 93);
  setPurpose(input, 'produce');
  chooseProduct(input, 'usda:tomato');
  expect([input.room.tRoom, said(input)[0]?.[0]]).toEqual([13, '✓']);
  input.room.tRoom = 5;
  expect(said(input)[0]).toContain('[поставить 13 °C, 93 %]');
});

it('offers a fitting temperature or a fitting purpose, and nothing else', () => {
  const input = apples(1.5, 93);
  setPurpose(input, 'chilled');
  input.room.tRoom = 8;
  expect(said(input)).toEqual([
    '8 °C вне диапазона назначения «Хранение охлаждённого (мясо, молочка)» (−2…6 °C): ' +
      '[поставить 1,5 °C] или [сменить назначение на «Овощи и фрукты (аграрная серия)»]',
  ]);
  const [cooler, purpose] = regimeChecks(input)[0]!.says.filter((part) => typeof part !== 'string');
  const cooled = structuredClone(input);
  cooler!.apply(cooled);
  expect([cooled.room.tRoom, said(cooled)[0]?.[0]]).toEqual([1.5, '✓']);
  purpose!.apply(input);
  expect(said(input)).toEqual([
    'Для «Яблоки» рекомендовано −1…4 °C, 90–95 % (USDA AH-66). [поставить 1,5 °C, 93 %]',
  ]);
});

it('keeps the temperature for which it offers a purpose', () => {
  const input = apples(1.5, 93);
  setPurpose(input, 'produce');
  chooseProduct(input, 'usda:banana-and-plantain');
  input.room.tRoom = 13.5;
  const [, purpose] = regimeChecks(input)[0]!.says.filter((part) => typeof part !== 'string');
  expect(purpose!.text).toBe('сменить назначение на «Цех фасовки или разделки»');
  purpose!.apply(input);
  expect(input.room.tRoom).toBe(13.5);
});

it('says how cold frozen goods are kept', () => {
  const input = apples(-20, 90);
  chooseProduct(input, 'tbal:Говядина постная');
  setPurpose(input, 'frozen');
  input.room.tRoom = -20;
  expect(said(input)).toEqual([
    '✓ Подходит для хранения замороженного «Говядина постная»: не выше −18 °C (TBAL 2.05).',
  ]);
  input.room.tRoom = -16;
  expect(said(input)).toEqual([
    'Для хранения замороженного «Говядина постная» рекомендовано не выше −18 °C (TBAL 2.05). [поставить −20 °C]',
  ]);
});
