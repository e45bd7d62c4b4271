import { expect, it } from 'vitest';
import { checkValue, enumValue, type FieldKind, fmtV, numFieldKind } from './fieldKinds.ts';
import { CHAMBER_FIELDS } from './fieldTable.ts';

const length = numFieldKind(0.5, 300);
const yesNo: FieldKind = { type: 'boolean' };
const material = CHAMBER_FIELDS['surface.insulationMaterial']!.kind;

it.each([
  [length, '12,5', 12.5],
  [length, ' 7 ', 7],
  [length, '+1.2e2', 120],
  [length, 300, 300],
  [yesNo, 'Да', true],
  [yesNo, 1, true],
  [yesNo, 'FALSE', false],
  [{ type: 'text' }, ' Сад ', 'Сад'],
  [CHAMBER_FIELDS.mode!.kind, 'Хранение', 'storage'],
  [CHAMBER_FIELDS['door.protection']!.kind, ' пвх-завеса', 'stripCurtain'],
  [material, '', ''],
  [material, '— НЕТ —', ''],
  [material, 'pir плита', 'PIR плита'],
] as const)('%o reads %o as %o', (kind, value, read) => {
  expect(checkValue(kind, value)).toBe(read);
});

it.each([
  [length, '12 м', 'Нужно число, получено «12 м».'],
  [length, '0x10', 'Нужно число, получено «0x10».'],
  [length, '1,000,5', 'Нужно число, получено «1,000,5».'],
  [length, true, 'Нужно число, получено «true».'],
  [length, Number.POSITIVE_INFINITY, 'Нужно число, получено «Infinity».'],
  [length, '', 'Значение 0 вне допустимого диапазона 0,5…300.'],
  [length, 0.2, 'Значение 0,2 вне допустимого диапазона 0,5…300.'],
  [length, 300.001, 'Значение 300,001 вне допустимого диапазона 0,5…300.'],
  [yesNo, ' да', 'Нужно да/нет, получено « да».'],
  [{ type: 'text' }, '  ', 'Пустое значение.'],
  [{ type: 'text' }, undefined, 'Пустое значение.'],
  [
    CHAMBER_FIELDS['roof.kind']!.kind,
    'вальмовая',
    'Недопустимое значение «вальмовая». Возможные: flat (плоский потолок); shed (односкатная из сэндвич-панелей); gable (двухскатная из сэндвич-панелей).',
  ],
] as const)('%o refuses %o', (kind, value, reason) => {
  expect(() => checkValue(kind, value)).toThrow(new Error(reason));
});

it('offers every material once, after the choice of none', () => {
  const choices = (field: string) => {
    const { kind } = CHAMBER_FIELDS[field]!;
    return kind.type === 'enum' ? Object.keys(kind.values).length : 0;
  };
  expect(choices('surface.insulationMaterial')).toBe(1 + 45);
  expect(choices('surface.baseMaterial')).toBe(1 + 39);
  expect(() => enumValue({ '': '— нет —', Дерево: 'Дерево' }, 'x')).toThrow('Возможные:  (— нет —); Дерево.');
});

it.each([
  [2.1245, '2,125'],
  [-0.0004, '0'],
  [-18, '-18'],
  [100_000_000, '100000000'],
  ['', '—'],
  [undefined, '—'],
  [false, 'нет'],
])('writes %o as "%s"', (value, text) => {
  expect(fmtV(value)).toBe(text);
});
