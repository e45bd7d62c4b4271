// The figures of the first sheet: terms as large numbers, and what the price is made of.
import type { PrintedBlock } from '../../../core/proposal/content/priceRows.ts';
import { sumOf } from '../../../core/text/numbers.ts';
import { plural } from '../../../core/text/words.ts';

/** A large number with its unit over a caption; without a number the caption stands alone. */
export interface CoverFact {
  v?: string;
  unit?: string;
  k: string;
}

/** These words belong to the unit together with the next one: "45 рабочих дней". */
const KINDS_OF_DAYS = 'рабочих|календарных|банковских';
const FACT = new RegExp(`^(\\S*\\d\\S*)\\s+((?:(?:${KINDS_OF_DAYS})\\s+)?\\S+)\\s*(.*)$`, 's');

/** Terms with their captions as facts. An emptied one is no promise. */
export function termFacts(...terms: (readonly [text: string, caption: string])[]): CoverFact[] {
  return terms.filter(([text]) => text.trim() !== '').map(([text, caption]) => splitFact(text, caption));
}

/** "6–8 недель с момента предоплаты" as a fact: "6–8", "недель", "срок с момента предоплаты". */
function splitFact(text: string, caption: string): CoverFact {
  const [, v, unit, rest] = FACT.exec(text.trim()) ?? [];
  if (v === undefined || unit === undefined) return { k: `${caption}: ${text.trim()}` };
  return { v, unit, k: rest ? `${caption} ${rest}` : caption };
}

export interface PricePart {
  id: 'env' | 'cold' | 'build' | 'rest';
  title: string;
  /** Sum with VAT. */
  sum: number;
}

/** The price by its largest parts, what remains at the end. A single part says nothing. `blocks` are with VAT. */
export function priceParts(blocks: readonly PrintedBlock[], chambers: number): PricePart[] {
  const priceOf = (...kinds: PrintedBlock['kind'][]) =>
    sumOf(blocks.filter(({ kind }) => kinds.includes(kind)).map(({ sum }) => sum));
  const count = chambers > 1 ? ` ${chambers} ${plural(chambers, 'камеры', 'камер', 'камер')}` : '';
  const main: PricePart[] = [
    { id: 'env', title: 'Ограждения: панели, двери, монтаж', sum: priceOf('envelope') },
    { id: 'cold', title: `Холодоснабжение${count} с монтажом`, sum: priceOf('cold') },
    {
      id: 'build',
      title: blocks.find(({ kind }) => kind === 'build')?.title ?? 'Навес и строительная часть',
      sum: priceOf('build'),
    },
  ];
  const rest: PricePart = {
    id: 'rest',
    title: priceOf('other', 'extra') > 0 ? 'Доставка, накладные и прочее' : 'Доставка и накладные',
    sum: priceOf('delivery', 'other', 'extra'),
  };
  const parts = [...main.toSorted((a, b) => b.sum - a.sum), rest].filter(({ sum }) => sum > 0);
  return parts.length > 1 ? parts : [];
}
