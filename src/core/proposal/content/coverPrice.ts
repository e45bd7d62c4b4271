// What the price on the first page is made of.
import { sumOf } from '../../text/numbers.ts';
import { lowerFirst, plural } from '../../text/words.ts';
import type { PrintedBlock } from './priceRows.ts';

export interface PricePart {
  id: 'env' | 'cold' | 'build' | 'extra' | 'rest' | 'discount';
  title: string;
  /** Sum with VAT. Only a discount is negative. */
  sum: number;
}

/**
 * The price by its largest parts, then what remains, at the end the discount. The parts add up to the price; a single
 * one says nothing. `blocks` are with VAT.
 */
export function priceParts(blocks: readonly PrintedBlock[], chambers: number): PricePart[] {
  const priceOf = (...kinds: PrintedBlock['kind'][]) =>
    sumOf(blocks.filter(({ kind }) => kinds.includes(kind)).map(({ sum }) => sum));
  const count = chambers > 1 ? ` ${chambers} ${plural(chambers, 'камеры', 'камер', 'камер')}` : '';
  const titleOf = (kind: PrintedBlock['kind']) => blocks.find((block) => block.kind === kind)?.title ?? '';
  const envelope = lowerFirst(titleOf('envelope')).replace(' и ', ', ');
  const main: PricePart[] = [
    { id: 'env', title: `Ограждения: ${envelope}, монтаж`, sum: priceOf('envelope') },
    { id: 'cold', title: `Холодоснабжение${count} с монтажом`, sum: priceOf('cold') },
    { id: 'build', title: titleOf('build'), sum: priceOf('build') },
  ];
  const discounts = blocks
    .filter(({ kind }) => kind === 'extra')
    .flatMap(({ rows }) => rows.filter(({ sum }) => sum < 0));
  const discount = sumOf(discounts.map(({ sum }) => sum));
  const other = priceOf('other');
  return withoutEmpty([
    ...main.toSorted((a, b) => b.sum - a.sum),
    { id: 'extra', title: 'Дополнительные позиции', sum: priceOf('extra') - discount },
    {
      id: 'rest',
      title: other > 0 ? 'Доставка, накладные и прочее' : 'Доставка и накладные',
      sum: priceOf('delivery') + other,
    },
    { id: 'discount', title: discounts.length === 1 ? discounts[0]!.title : 'Скидки', sum: discount },
  ]);
}

function withoutEmpty(parts: readonly PricePart[]): PricePart[] {
  const sold = parts.filter(({ sum }) => sum !== 0);
  return sold.length > 1 ? sold : [];
}
