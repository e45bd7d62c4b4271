// Goods that one room cools and that come warm into the next one all the same.
import { arrivesHot } from '../loads/product.ts';
import { memoByRef } from '../memo.ts';
import type { ProductLoad, WorkingChamber } from '../records.ts';
import { isCooled, purposeIn, storesGoods } from '../room/purpose.ts';
import { decimalText } from '../text/numbers.ts';
import { type CheckItem, ofRoom } from './checkItem.ts';

/** On their way from one room to the next, goods get no warmer than this, K. */
const ON_THE_WAY_K = 5;

/** Goods that are too hot for such a room are named by its heat balance. */
export const arrivalChecks = memoByRef((rooms: readonly WorkingChamber[]): CheckItem[] => {
  const cold = rooms.filter(({ input }) => isCooled(input));
  const goods = cold.flatMap((other) => other.input.products.map((one) => ({ other, one })));
  return cold.flatMap((room) => {
    const { input } = room;
    if (input.mode !== 'storage') return [];
    return input.products.flatMap((product) => {
      const isCooledHere = product.tIn > product.tOut + ON_THE_WAY_K;
      if (!isCooledHere || arrivesHot(product, purposeIn(input))) return [];
      const cooled = goods.find(({ other, one }) => {
        const comesFirst =
          other.input.mode === 'cooling' ||
          (!storesGoods(input) && storesGoods(other.input) && isAsWarm(product, one));
        return comesFirst && one.key === product.key && product.tIn > one.tOut + ON_THE_WAY_K;
      });
      if (!cooled) return [];
      const text = `${product.name}: поступает при ${decimalText(product.tIn)} °C, хотя «${cooled.other.name}» охлаждает до ${decimalText(cooled.one.tOut)} °C. Проверьте t поступающей продукции: новая камера берёт её у первой.`;
      return [ofRoom(room, 'product', text)];
    });
  });
});

/** Whether goods come into a hall as they come into the store, rather than as they leave it. */
function isAsWarm({ tIn }: ProductLoad, stored: ProductLoad): boolean {
  return tIn - stored.tOut > (stored.tIn - stored.tOut) / 2;
}
