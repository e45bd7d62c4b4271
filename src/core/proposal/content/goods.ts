// What the cooled rooms are for, as the first page says it: in a sentence, and in a line of what the customer gets.
import { batchesADay, batchHours } from '../../loads/freezing.ts';
import type { ProductLoad } from '../../records.ts';
import { storesGoods } from '../../room/purpose.ts';
import { fmtSignedTemp, fmtTonnes, massAsWritten, num } from '../../text/numbers.ts';
import { joinAnd, lowerFirst, upperFirst } from '../../text/words.ts';
import { commonHumidity } from './facts.ts';
import { groupChambers } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';

/** Names that a sentence, and a line, has room for. */
const MOST_NAMES = { sentence: 4, line: 3 };

/** "Картофель: влажность 85 %, хранение 40 т, приёмка 5 т в сутки."; empty where no room has goods. */
export function goodsSentence(cold: readonly KpColdChamber[]): string {
  const names = namesOf(cold);
  if (names.length === 0) return '';
  const rooms = roomsOfOneProduct(cold);
  const figures = rooms ? figuresOf(rooms) : [];
  if (figures.length > 0) return `${names[0]}: ${figures.join(', ')}.`;
  return `${title(names)}: ${someOf(names.map(lowerFirst), MOST_NAMES.sentence)}.`;
}

/** The goods with what one room takes, where all rooms take the same. */
export function goodsLine(
  cold: readonly KpColdChamber[],
): { k: string; v: string; note?: string } | undefined {
  const names = namesOf(cold);
  if (names.length === 0) return undefined;
  const rooms = roomsOfOneProduct(cold);
  const note = rooms && loadOfEach(rooms);
  return {
    k: title(names),
    v: upperFirst(someOf(names.map(lowerFirst), MOST_NAMES.line)),
    ...(note && { note }),
  };
}

/** "а, б и в", or "а, б и другие" where there are more than `most`. */
export function someOf(items: readonly string[], most: number): string {
  return joinAnd(items.length > most ? [...items.slice(0, most), 'другие'] : items);
}

function title(names: readonly string[]): string {
  return names.length > 1 ? 'Продукты' : 'Продукт';
}

function namesOf(cold: readonly KpColdChamber[]): string[] {
  const names = cold.flatMap(({ c }) => c.input.products.map(({ name }) => name.trim()));
  return [...new Set(names)].filter(Boolean);
}

/** The rooms with goods, where they all treat a single product in the same way. */
function roomsOfOneProduct(cold: readonly KpColdChamber[]): readonly KpColdChamber[] | undefined {
  const stocked = cold.filter(({ c }) => c.input.products.length > 0);
  const groups = groupChambers(stocked, ({ c: { input } }) => [
    input.mode,
    input.products.map(({ name }) => name),
  ]);
  return groups.length === 1 && namesOf(cold).length === 1 ? stocked : undefined;
}

/** Figures of all rooms together. What passes through one room on its way into a store counts in the store. */
function figuresOf(rooms: readonly KpColdChamber[]): string[] {
  const { mode } = rooms[0]!.c.input;
  const stores = rooms.filter(({ c }) => storesGoods(c.input));
  const products = (stores.length > 0 ? stores : rooms).flatMap(({ c }) => c.input.products);
  const total = (mass: (product: ProductLoad) => number) => massAsWritten(products.map(mass));
  if (mode !== 'storage') {
    const daily = massAsWritten(
      rooms.flatMap(({ c }) =>
        c.input.products.map((product) => product.mass * batchesADay(product, c.input)),
      ),
    );
    return daily > 0
      ? [`${mode === 'freezing' ? 'заморозка' : 'охлаждение'} ${fmtTonnes(daily)} в сутки`]
      : [];
  }
  const humidity = commonHumidity(rooms);
  const stored = total(({ storedMass }) => storedMass);
  const daily = total(({ mass }) => mass);
  return [
    ...(humidity === undefined ? [] : [`влажность ${num(humidity)} %`]),
    ...(stored > 0 ? [`хранение ${fmtTonnes(stored)}`] : []),
    ...(daily > 0 ? [`приёмка ${fmtTonnes(daily)} в сутки`] : []),
  ];
}

function loadOfEach(rooms: readonly KpColdChamber[]): string | undefined {
  const loads = groupChambers(rooms, ({ c }) =>
    c.input.products.map(({ storedMass, mass, tIn, tOut, processHours, batchesPerDay }) => [
      storedMass,
      mass,
      tIn,
      tOut,
      processHours,
      batchesPerDay,
    ]),
  );
  const { input } = rooms[0]!.c;
  const { mode, products } = input;
  const [product, ...others] = products;
  if (loads.length > 1 || !product || others.length > 0) return undefined;
  const { storedMass, mass, tIn, tOut } = product;
  if (mode !== 'storage') {
    const batch = `партия ${fmtTonnes(mass)} с ${fmtSignedTemp(tIn)} до ${fmtSignedTemp(tOut)}`;
    return mass > 0 ? `${batch} за ${num(batchHours(product, input), 1)} ч` : undefined;
  }
  const where = rooms.length > 1 ? 'в каждой камере' : 'в камере';
  const parts = [
    ...(storedMass > 0 ? [`${where} ${fmtTonnes(storedMass)}`] : []),
    ...(mass > 0 ? [`приёмка ${fmtTonnes(mass)} в сутки с ${fmtSignedTemp(tIn)}`] : []),
  ];
  return parts.join(', ') || undefined;
}
