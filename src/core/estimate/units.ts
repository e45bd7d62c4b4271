// Units of price lists and of the estimate: how much of the one is in the other.
import { parseDecimal } from '../text/numbers.ts';

type Measure = 'piece' | 'metre' | 'm²' | 'm³' | 'kg';

/** The units as they are written, without points and blanks: "пог. м" is "погм". */
const UNITS: readonly { words: RegExp; of: Measure; amount: number }[] = [
  {
    words: /^(?:шт|штук[аи]?|ед|единица|компл|комплект|кт|к-т|ком-т|набор|pcs?|ea|set|pz|adet|ad|stk|stück)$/,
    of: 'piece',
    amount: 1,
  },
  { words: /^(?:тысшт|тшт)$/, of: 'piece', amount: 1000 },
  {
    words: /^(?:м|m|метр|пм|мп|погм|мпог|погметр|погонныйметр|метрпогонный|п\/м|м\/п|мтрассы)$/,
    of: 'metre',
    amount: 1,
  },
  { words: /^(?:км|km)$/, of: 'metre', amount: 1000 },
  { words: /^(?:м2|м²|m2|m²|sqm|квм|мкв|квметр|квадратныйметр)$/, of: 'm²', amount: 1 },
  { words: /^(?:м3|м³|m3|m³|кубм|мкуб|кубметр|кубическийметр)$/, of: 'm³', amount: 1 },
  { words: /^(?:л|литр|l)$/, of: 'm³', amount: 0.001 },
  { words: /^(?:кг|kg|килограмм)$/, of: 'kg', amount: 1 },
  { words: /^(?:г|гр|грамм|g)$/, of: 'kg', amount: 0.001 },
  { words: /^(?:т|тн|тонн[ау]|t)$/, of: 'kg', amount: 1000 },
];

/**
 * How many of an article's units make one of an estimate line, so that its price can be counted for the line. Nothing
 * where neither converts into the other: a cylinder may hold any number of kilograms.
 */
export function unitsIn(ofLine: string, ofArticle: string): number | undefined {
  const line = amountOf(ofLine);
  const article = amountOf(ofArticle);
  return line && article?.of === line.of ? line.amount / article.amount : undefined;
}

export function isUnit(text: string): boolean {
  return amountOf(text) !== undefined;
}

export function isOne(text: string): boolean {
  return amountOf(text)?.amount === 1;
}

/** The amount that a unit stands for: "баллон 10,9 кг" is 10.9 kg, "100 м" a hundred metres. */
function amountOf(unit: string): { of: Measure; amount: number } | undefined {
  const text = unit.toLowerCase().replace(/[\s()]|\.(?!\d)/g, '');
  const known = UNITS.find(({ words }) => words.test(text));
  if (known) return known;
  const [one, other] = text.split('/').map((word) => UNITS.find(({ words }) => words.test(word)));
  if (one && one === other) return one; // "шт./pcs"
  const [, count = '', rest = ''] = /^\D*?(\d+(?:[.,]\d+)?)(\D.*)$/.exec(text) ?? [];
  const packed = UNITS.find(({ words }) => words.test(rest));
  return packed && { of: packed.of, amount: packed.amount * (parseDecimal(count) || 1) };
}
