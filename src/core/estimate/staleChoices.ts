// Choices of prices that have outlived their reason: only people change them, so what is left is to say so.
import type { ChosenFor, PriceChoice, ProjectCost } from '../records.ts';
import { NODE } from '../refrigeration/nodeNumbers.ts';
import { type Remark, remark } from '../remark.ts';
import { parseDecimal } from '../text/numbers.ts';
import type { PricedLine } from './cost.ts';
import { type EstimateLine, equipmentKey } from './line.ts';
import { chosenFor, isPriced } from './lineChoices.ts';
import { SYSTEM_PARTS } from './systemParts.ts';
import { unitsIn } from './units.ts';

export interface StaleChoices {
  /** What a price was chosen for, by the key of a line that has become another part or another size since. */
  changed: Readonly<Record<string, ChosenFor>>;
  /** Parts that are no longer in the estimate while others have taken their place, as the user reads them by key. */
  gone: Readonly<Record<string, string>>;
  /** What the project has to know next time: its `amounts` of now, but for parts that others have replaced since. */
  amounts: NonNullable<ProjectCost['amounts']>;
  remarks: readonly Remark[];
}

/**
 * Looks through the project's choices and the lines that were taken out. `lines`: everything that is needed; `sold`: the same
 * without what was taken out, as the choices `inForce` price it; `choices`: the project's own; `amounts`: those of the
 * project.
 */
export function staleChoices(
  lines: readonly EstimateLine[],
  sold: readonly PricedLine[],
  inForce: Readonly<Record<string, PriceChoice>>,
  choices: ProjectCost['choices'],
  hidden: readonly string[],
  amounts: ProjectCost['amounts'] = {},
): StaleChoices {
  const needed = new Map(lines.map((line) => [line.key, line]));
  const changed = sold.filter(({ key, source }) => {
    const reason = choices[key]?.chosenFor;
    // The title of a sold line also says what was taken out beside it: that makes no other part of it.
    return reason && (source === 'manual' || source === 'price') && !isSamePart(needed.get(key)!, reason);
  });
  // Whoever has priced the new part, or taken it out, has seen it.
  const unseen = sold.filter(({ key }) => !choices[key]);
  const byProgram = unseen.filter(({ source }) => source === 'archive' || source === 'none');
  /** What has come in place of a part since. */
  const insteadOf = (key: string, others: readonly PricedLine[]) => {
    const then = amounts[key];
    const now = needed.get(key)?.qty ?? 0;
    const beside = others.filter((other) => isBeside(key, other));
    if (!then) return now > 0 ? [] : beside;
    const { [key]: before = 0 } = then;
    const isFewer = before === REPLACED || isLess(now, before);
    return beside.filter((other) => {
      const added = other.qty - (then[other.key] ?? 0);
      // One wall of a large object is few of its panels, but most of the new ones.
      return isLess(then[other.key], other.qty) && (isFewer || before - now > added / 2);
    });
  };
  const priced = Object.keys(choices).filter((key) => isPriced(choices[key]!));
  const unused = priced.filter((key) => !needed.has(key) && insteadOf(key, byProgram).length > 0);
  const back = hidden.filter((key) => insteadOf(key, unseen).length > 0);
  const soldAgain = new Set(back.flatMap((key) => insteadOf(key, unseen)).map(({ key }) => key));
  const replaced = new Set([...unused, ...back]);
  const gone = [...replaced].filter((key) => !needed.has(key));
  const noted = [...priced, ...hidden].flatMap((key) => {
    const then = amounts[key] && { ...amounts[key], [key]: REPLACED };
    const known = replaced.has(key) ? then : amountsBeside(key, lines);
    return known ? [[key, known] as const] : [];
  });
  const named = (keys: Iterable<string>) => [...keys].map(partName).join('; ');
  const byOtherUnit = sold.filter(isByOtherUnit);
  const unlisted = sold.flatMap((line) => unlistedArticle(line, inForce[line.key]) ?? []);
  return {
    changed: Object.fromEntries(changed.map(({ key }) => [key, choices[key]!.chosenFor!])),
    gone: Object.fromEntries(gone.map((key) => [key, partName(key)])),
    amounts: Object.fromEntries(noted),
    remarks: [
      unlisted.length > 0 &&
        remark(
          'articleGone',
          `выбранных позиций нет в прайсах (${unlisted.length} поз. сметы): ${[...new Set(unlisted)].join('; ')}. Вместо них стоят цены программы: загрузите прайс снова или выберите другую цену`,
        ),
      byOtherUnit.length > 0 &&
        remark(
          'priceOfOtherUnit',
          `выбранное прайс продаёт за другую единицу (${byOtherUnit.length} поз.): ${byOtherUnit.map((line) => `${lineName(line)} — за «${line.item!.unit}», а считается за «${line.unit}»`).join('; ')}. Выберите другую позицию или введите цену вручную`,
        ),
      changed.length > 0 &&
        remark(
          'priceOfOtherPart',
          `цены выбраны до изменения объекта, теперь это другой размер или другое изделие (${changed.length} поз.): ${changed.map(lineName).join('; ')}. Проверьте их в смете`,
        ),
      unused.length > 0 &&
        remark(
          'priceNotUsed',
          `цены были выбраны для позиций, которых больше нет: ${named(unused)}. У таких же с другими размерами — цены программы`,
        ),
      back.length > 0 &&
        remark(
          'replacedByOthers',
          `из сметы убраны: ${named(back)}. После изменения объекта вместо них в цене стоят: ${named(soldAgain)}. Если они у заказчика, уберите и их, если нет — укажите им цену`,
        ),
    ].filter((one) => one !== false),
  };
}

/** The chosen article of a line that does without it, because no price list has it any more. */
function unlistedArticle(
  { title, source }: PricedLine,
  { sku, supplier, manualPrice, included }: PriceChoice = {},
): string | undefined {
  const isGone = sku !== undefined && source !== 'price' && manualPrice === undefined && !included;
  return isGone ? `${title} — ${sku} (${supplier})` : undefined;
}

/**
 * Whether the line cannot be counted in what its article is sold by: kilograms in cylinders. A list without units sells all by
 * the piece, which says nothing.
 */
function isByOtherUnit({ unit, item }: PricedLine): boolean {
  return item !== undefined && ['шт', unit].every((one) => unitsIn(one, item.unit) === undefined);
}

/** How far the program's price, or the size in the requirement, may move before it is another size. */
const SAME_SIZE = 0.1;

/** Whether a price that was chosen for one part still fits the line. Doors and panels of another size have other keys. */
function isSamePart(line: EstimateLine, then: ChosenFor): boolean {
  const { node } = equipmentKey(line.key) ?? {};
  if (node === undefined) return true;
  const now = chosenFor(line);
  if (now.title !== then.title || marksIn(now.spec) !== marksIn(then.spec)) return false;
  // Any model may meet a requirement that named none.
  if (now.model && then.model) {
    if (now.model !== then.model) return false;
    // A cooler costs the same whatever it has to give; a unit has more in it than its compressors.
    if (node === NODE.cooler) return true;
  }
  // The same requirement may have another price in a newer version of the program.
  if (now.spec === then.spec) return true;
  const hasCosts = now.cost !== undefined && then.cost !== undefined;
  if (hasCosts && !isSameSize(now.cost!, then.cost!)) return false;
  const isPricedBySize = hasCosts && !SYSTEM_PARTS[node]?.pricedAlike;
  return isPricedBySize || isSameSize(sizeIn(now.spec), sizeIn(then.spec));
}

/** Whether two prices of the program, or two sizes, are those of one part. */
export function isSameSize(now: number, then: number): boolean {
  return now === then || Math.abs(now / then - 1) <= SAME_SIZE;
}

const REFRIGERANT = /(?<![\p{L}\d])R\d{3}[A-Z]?/u;

/** What makes another part of the same size: the refrigerant, the frost that a light has to bear, a cooler's heaters. */
function marksIn(spec: string): string {
  return `${REFRIGERANT.exec(spec)?.[0]} ${spec.includes('до −40 °C')} ${spec.includes('электрическая')}`;
}

/** The size that a requirement begins with: "жидкостный, под R507A и 12,3 кВт". 0 for one without. */
function sizeIn(spec: string): number {
  const [, number = '0'] = /(?<![\p{L}\d])(\d+(?:,\d+)?)/u.exec(spec.replace(REFRIGERANT, '')) ?? [];
  return parseDecimal(number)!;
}

/** Without what the part consists of. */
function lineName({ title, chamber }: EstimateLine): string {
  const name = title.split(' (')[0]!;
  return chamber ? `${name} · ${chamber}` : name;
}

// ---------------------------------------------------------------- parts whose size is in their key

/** How much there is of a door or panel and of others in its place; nothing for other lines. */
function amountsBeside(key: string, lines: readonly EstimateLine[]): Record<string, number> | undefined {
  if (placeOf(key) === undefined) return undefined;
  const same = lines.filter((line) => line.key === key || isBeside(key, line));
  return Object.fromEntries(same.map((line) => [line.key, line.qty]));
}

function isBeside(key: string, other: EstimateLine): boolean {
  return other.key !== key && placeOf(other.key) !== undefined && placeOf(other.key) === placeOf(key);
}

/** Stands in place of a part's own amount once others have replaced some of it, even if more is needed elsewhere. */
const REPLACED = -1;

/** Each wall that moves changes the panels a little. */
const SAME_AMOUNT = 0.03;

function isLess(one = 0, other = 0): boolean {
  return one < other * (1 - SAME_AMOUNT);
}

/** What a door or panel stands for, whatever its size: another one in its place has the same. */
function placeOf(key: string): string | undefined {
  const [part, kind] = key.split('|');
  if (part === 'panel') return `${part}|${kind}`;
  return part === 'door' || part === 'gate' ? 'opening' : part === 'gateframe' ? part : undefined;
}

/** A door or panel as its key names it. */
function partName(key: string): string {
  const [part, ...words] = key.split('|');
  if (part === 'panel') {
    const [kind = '', filler, thicknessMm] = words;
    return ['Панель', kind.toLowerCase(), filler, thicknessMm, 'мм'].filter(Boolean).join(' ');
  }
  const [thicknessMm, size = ''] = words.slice(-2);
  const opening = `${(size || words.join()).replaceAll('.', ',').replace('x', '×')} м`;
  if (part === 'gateframe') return `Рама ворот ${opening}`;
  return part === 'gate'
    ? `Ворота ${opening}`
    : `Дверь ${words[1]} ${words[0]} ${thicknessMm} мм, ${opening}`;
}
