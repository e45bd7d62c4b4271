import type { home as russian } from '../ru/home.ts';
import type { Translated } from '../text.ts';

export const home: Translated<typeof russian> = {};
