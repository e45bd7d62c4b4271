// Goods that one room cools and that come warm into the store beside it all the same.
import { arrivesHot } from '../loads/product.ts';
import { memoByRef } from '../memo.ts';
import type { ProductLoad, WorkingChamber } from '../records.ts';
import { isCooled, storesGoods } from '../room/purpose.ts';
import { decimalText } from '../text/numbers.ts';
import { type CheckItem, ofRoom } from './checkItem.ts';

/** On their way from one room to the next, goods get no warmer than this, K. */
const ON_THE_WAY_K = 5;

/** Goods that are too hot for any store are named by its heat balance. */
export const arrivalChecks = memoByRef((rooms: readonly WorkingChamber[]): CheckItem[] => {
  const chillers = rooms.filter(({ input }) => isCooled(input) && input.mode === 'cooling');
  const cooledIn = ({ key, tIn }: ProductLoad) =>
    chillers
      .flatMap(({ name, input }) => input.products.map((product) => ({ name, product })))
      .find(({ product }) => product.key === key && tIn > product.tOut + ON_THE_WAY_K);
  return rooms
    .filter(({ input }) => isCooled(input) && input.mode === 'storage' && storesGoods(input))
    .flatMap((room) =>
      room.input.products.flatMap((product) => {
        const cooled = arrivesHot(product) ? undefined : cooledIn(product);
        if (!cooled) return [];
        const text = `${product.name}: поступает при ${decimalText(product.tIn)} °C, хотя «${cooled.name}» охлаждает до ${decimalText(cooled.product.tOut)} °C. Проверьте t поступающей продукции: новая камера берёт её у первой.`;
        return [ofRoom(room, 'product', text)];
      }),
    );
});
