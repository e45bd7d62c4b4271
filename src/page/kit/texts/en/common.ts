/*
 * Gives the English room count: “1 room”, but “5 rooms”.
 */
import type { common as russian } from '../ru/common.ts';
import type { Translated } from '../text.ts';

export const common: Translated<typeof russian> = {
  'rooms.count': { one: '{n} room', other: '{n} rooms' },
};
