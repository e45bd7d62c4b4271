// Goods that one room cools and that come warm into the next one: their arrival was typed, or is older than that room.
import type { WorkingChamber } from '../../records.ts';
import { inRoom, type Remark, remark } from '../../remark.ts';
import { isCooled } from '../../room/purpose.ts';
import { decimalText } from '../../text/numbers.ts';

/** On their way from one room to the next, goods get no warmer than this, K. */
const ON_THE_WAY_K = 5;

export function arrivalChecks(rooms: readonly WorkingChamber[]): Remark[] {
  const cold = rooms.filter(({ input }) => isCooled(input));
  const cooled = cold
    .filter(({ input }) => input.mode === 'cooling')
    .flatMap(({ name, input }) => input.products.map(({ key, tOut }) => ({ name, key, tOut })));
  const stores = cold.filter(({ input }) => input.mode === 'storage');
  return stores.flatMap((room) =>
    room.input.products.flatMap(({ key, name, tIn, tOut }) => {
      const isWarm = (t: number) => tIn > t + ON_THE_WAY_K;
      const from = isWarm(tOut) && cooled.find((one) => one.key === key && isWarm(one.tOut));
      if (!from) return [];
      const text = `${name}: поступает при ${decimalText(tIn)} °C, хотя «${from.name}» охлаждает до ${decimalText(from.tOut)} °C. Проверьте t поступающей продукции.`;
      return inRoom(room.id, [remark('warmFromNextRoom', text)]);
    }),
  );
}
