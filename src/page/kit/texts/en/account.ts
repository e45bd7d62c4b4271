import type { account as russian } from '../ru/account.ts';
import type { Translated } from '../text.ts';

export const account: Translated<typeof russian> = {};
