import { expect, it } from 'vitest';
import { unitsIn } from './units.ts';

it.each([
  ['шт', 'Шт.', 1],
  ['шт', 'компл.', 1],
  ['шт', 'тыс. шт', 0.001],
  ['шт', '0 шт', 1],
  ['м трассы', 'пог. м', 1],
  ['м', '100 м', 0.01],
  ['м²', 'кв.м', 1],
  ['м²', 'рулон 15 м2', 1 / 15],
  ['кг', 'т', 0.001],
  ['кг', 'баллон (10,9 кг)', 1 / 10.9],
  ['кг', 'баллон', undefined],
  ['м²', 'шт', undefined],
  ['м', 'м2', undefined],
  ['шт', 'шт./pcs', 1],
  ['м²', 'м2/шт', undefined],
])('one %s is so many "%s": %s', (line, article, units) => {
  const found = unitsIn(line, article);
  if (units === undefined) expect(found).toBeUndefined();
  else expect(found).toBeCloseTo(units, 9);
});
