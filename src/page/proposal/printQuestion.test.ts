import { expect, it } from 'vitest';
import { PRICES, potatoes, project } from '../../../tools/objects/proposalObjects.ts';
import { estimateOf } from '../../core/project/derived.ts';
import { newProjectCost } from '../../core/project/file/projectFile.ts';
import type { KpPitch } from '../../core/records.ts';
import { money } from '../../core/text/numbers.ts';
import { printQuestion } from './printQuestion.ts';

const PITCH: KpPitch = { lead: 'За 2,97 млн ₽ под ключ', basis: '1 кВт · 2970 тыс. ₽' };

it.each([
  { what: 'nothing is wrong', asked: undefined },
  {
    what: 'a compressor is too weak',
    model: '2KES-05Y',
    asked: /^Выбранное оборудование слабее нужного \(камера 1\)/,
  },
  { what: 'texts name an old price', pitch: PITCH, asked: /^Расчёт изменился .*2970 тыс\. ₽ → / },
  { what: 'there are no such texts', pitch: { basis: PITCH.basis! }, asked: undefined },
])('asks before printing only where $what is to be told', ({ model, pitch, asked }) => {
  const cost = newProjectCost();
  if (pitch) cost.kp.pitch = pitch;
  const room = potatoes(model === undefined ? undefined : { brand: 'Bitzer', model });
  const question = printQuestion(project('Склад', [room], { cost }), PRICES);
  if (asked) expect(question).toMatch(asked);
  else expect(question).toBeUndefined();
});

it.each([
  { title: 'Скидка 5 %', share: 0.05, asked: undefined },
  { title: 'Скидка 5%', share: 0.0384, asked: '«Скидка 5%» — сейчас 3,8 % цены, а 5 % — это 5 % без НДС.' },
  { title: 'Скидка 5 % на монтаж', share: 0.01, asked: undefined },
])('asks what is true of "$title" that is $share of the price', ({ title, share, asked }) => {
  const cost = newProjectCost();
  const rooms = [potatoes()];
  const { saleNet } = estimateOf(project('Склад', rooms, { cost }), PRICES).res;
  cost.kp.extra = [{ id: 'x', title, qty: 1, unit: 'шт', price: -share * saleNet }];
  const question = printQuestion(project('Склад', rooms, { cost }), PRICES);
  expect(question).toBe(
    asked && `${asked.replace('это 5 %', `это ${money(0.05 * saleNet)}`)} Всё равно сформировать КП?`,
  );
});
